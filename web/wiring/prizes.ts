// What players win and find, on this page: the wheel of fortune, the Kesh prize strip, and the news of the
// collection log.
import type { WidgetPainter } from "../../src/ui/drawing/widgetDrawContext";
import { drawCollectionLogNotification } from "../../src/ui/panels/collectionLogNotification";
import { renderKeshSpinner } from "../../src/ui/panels/keshSpinnerDraw";
import { renderWheel } from "../../src/ui/panels/wheelDraw";
import { wheelOf } from "../../src/ui/panels/wheelOfFortune";
import type { Host } from "../host";
import { type PanelHost, panelStages } from "./panelStages";

const WHEEL_STOPPED_OPCODE = 225;
/** Over the middle of the fixed layout's view. */
const FIXED_CENTRE_X = 256;

export function wheelPainter(host: PanelHost & Pick<Host, "game">): WidgetPainter {
  const { game } = host;
  const stages = panelStages(host);
  const reportStop = () => {
    if (game.client?.connected) game.client.out.sendFixed(WHEEL_STOPPED_OPCODE, () => {});
  };
  return (widget, { raster }, x, y) =>
    renderWheel(raster, wheelOf(widget), x, y, stages, reportStop);
}

export function keshPainter(host: PanelHost & Pick<Host, "ui">): WidgetPainter {
  const stages = panelStages(host);
  return (_, { raster }, x, y) => renderKeshSpinner(raster, host.ui.kesh, x, y, Date.now(), stages);
}

export function collectionLogDraw(host: PanelHost & Pick<Host, "screen" | "ui">): () => void {
  const { screen, ui } = host;
  const { canvasWidth, resized } = screen.layout;
  const centreX = resized ? canvasWidth >> 1 : FIXED_CENTRE_X;
  const stages = panelStages(host);
  return () =>
    drawCollectionLogNotification(screen.raster, ui.collectionLog, centreX, Date.now(), stages);
}
