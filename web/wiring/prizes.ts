// What players win and find, on this page: the wheel of fortune, the Kesh prize strip, and the news of the
// collection log.
import type { WidgetPainter } from "../../src/ui/drawing/widgetDrawContext";
import {
  type CollectionLogPorts,
  drawCollectionLogNotification,
} from "../../src/ui/panels/collectionLogNotification";
import { type KeshStages, renderKeshSpinner } from "../../src/ui/panels/keshSpinnerDraw";
import { renderWheel, type WheelStages } from "../../src/ui/panels/wheelDraw";
import { wheelOf } from "../../src/ui/panels/wheelOfFortune";
import type { Host } from "../host";
import { MAIN_STORE } from "../storeSprites";

const WHEEL_STOPPED_OPCODE = 225;
const WHEEL_ICON_SPRITE = 1679;

/** Over the middle of the fixed layout's view. */
const FIXED_CENTRE_X = 256;

export function wheelPainter({
  game,
  icons,
  storeSprite,
}: Pick<Host, "game" | "icons" | "storeSprite">): WidgetPainter {
  const stages: WheelStages = {
    itemSprite: (id) => icons.icon(id, 1, 0),
    markerSprite: () => storeSprite(MAIN_STORE, WHEEL_ICON_SPRITE),
    wheelStopped() {
      if (game.client?.connected) game.client.out.sendFixed(WHEEL_STOPPED_OPCODE, () => {});
    },
  };
  return (widget, { raster }, x, y) => renderWheel(raster, wheelOf(widget), x, y, stages);
}

export function keshPainter({
  fonts,
  icons,
  storeSprite,
  ui,
}: Pick<Host, "fonts" | "icons" | "storeSprite" | "ui">): WidgetPainter {
  const stages: KeshStages = {
    fonts,
    storeSprite: (id) => storeSprite(MAIN_STORE, id),
    itemIcon: (id, amount) => icons.icon(id, amount, 0),
    itemName: (id) => icons.item(id)?.name ?? null,
  };
  return (_, { raster }, x, y) => renderKeshSpinner(raster, ui.kesh, x, y, Date.now(), stages);
}

export function collectionLogDraw({
  fonts,
  icons,
  screen,
  ui,
}: Pick<Host, "fonts" | "icons" | "screen" | "ui">): () => void {
  const { canvasWidth, resized } = screen.layout;
  const ports: CollectionLogPorts = {
    fonts,
    itemName: (id) => icons.item(id)?.name ?? null,
    itemIcon: (id) => icons.icon(id, 1, 0),
    centreX: resized ? canvasWidth >> 1 : FIXED_CENTRE_X,
  };
  return () => drawCollectionLogNotification(screen.raster, ui.collectionLog, Date.now(), ports);
}
