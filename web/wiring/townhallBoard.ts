// The townhall's board of tasks on this page.
import type { WidgetPainter } from "../../src/ui/drawing/widgetDrawContext";
import { processTownhallClick, renderTownhallBoard } from "../../src/ui/panels/townhallCards";
import type { InterfaceHitContext } from "../../src/ui/pointer/interfaceHitTest";
import type { Host } from "../host";
import { type PanelHost, panelStages } from "./panelStages";

/**
 * Paints the townhall board and handles clicks on it, both over the one state in ui.townhall. The
 * painter takes its stages from the panels' common ones, and a click may end in a packet with a
 * slot.
 */
const TOWNHALL_ACTION_OPCODE = 175;

export function townhallPainter(host: PanelHost & Pick<Host, "ui">): WidgetPainter {
  const stages = panelStages(host);
  return (_, { raster }, x, y) => renderTownhallBoard(raster, host.ui.townhall, x, y, stages);
}

export function townhallClick({
  game,
  ui,
}: Pick<Host, "game" | "ui">): NonNullable<InterfaceHitContext["clickTownhall"]> {
  const sendLock = (slot: number) => {
    // Asked at sending time, because the client may come or go after the handler was made.
    if (!game.client?.connected) return;
    game.client.out.sendFixed(TOWNHALL_ACTION_OPCODE, (buf) => buf.writeByte(slot));
  };
  return (...click) => processTownhallClick(ui.townhall, ...click, sendLock);
}
