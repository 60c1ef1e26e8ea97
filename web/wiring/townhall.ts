// The townhall's board of tasks on this page.
import type { WidgetPainter } from "../../src/ui/drawing/widgetDrawContext";
import {
  processTownhallClick,
  renderTownhallBoard,
  type TownhallStages,
} from "../../src/ui/panels/townhallCards";
import type { InterfaceHitContext } from "../../src/ui/pointer/interfaceHitTest";
import type { Host } from "../host";
import { MAIN_STORE } from "../storeSprites";

/**
 * Joins the townhall board to the page: the painter draws the state in ui.townhall, and the click
 * handler passes clicks on that same state to processTownhallClick, with a callback that sends a
 * slot to the server.
 */
const TOWNHALL_ACTION_OPCODE = 175;

export function townhallPainter({
  fonts,
  storeSprite,
  ui,
}: Pick<Host, "fonts" | "storeSprite" | "ui">): WidgetPainter {
  const stages: TownhallStages = {
    // Looked up at each use, so a font that is set after the painter was made still counts.
    get font() {
      return fonts.small;
    },
    storeSprite: (id) => storeSprite(MAIN_STORE, id),
  };
  return (_, { raster }, x, y) => renderTownhallBoard(raster, ui.townhall, x, y, stages);
}

export function townhallClick({
  game,
  ui,
}: Pick<Host, "game" | "ui">): NonNullable<InterfaceHitContext["clickTownhall"]> {
  const sendLock = (slot: number) => {
    // Without a connection the slot is dropped, not kept for later.
    if (!game.client?.connected) return;
    game.client.out.sendFixed(TOWNHALL_ACTION_OPCODE, (buf) => buf.writeByte(slot));
  };
  return (...click) => processTownhallClick(ui.townhall, ...click, sendLock);
}
