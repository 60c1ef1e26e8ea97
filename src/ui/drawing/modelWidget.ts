// Widgets that show a model: an item, a speaker's head, a preview.
import { COSINE, SINE } from "../../core/trig";
import type { Widget } from "../components/widget";
import type { WidgetDrawContext } from "./widgetDrawContext";

/** An NPC that stands for none. */
const SUPPRESSED_MODEL_ID = 5090;
const FULL_TURN = 2048;

export function drawModelWidget(
  widget: Widget,
  { models, isSelected }: Pick<WidgetDrawContext, "models" | "isSelected">,
  x: number,
  y: number,
): void {
  if (!models || widget.npcDisplay === SUPPRESSED_MODEL_ID) return;
  const model = models.mediaModel(widget, isSelected(widget));
  if (!model) return;
  if (widget.rotationY <= 0) widget.rotationY += FULL_TURN;
  if (widget.rotationY >= FULL_TURN) widget.rotationY -= FULL_TURN;

  const { rotationX, rotationY, zoom, headZoom } = widget;
  const down = Math.imul(SINE[rotationX], zoom) >> 16;
  const away = Math.imul(COSINE[rotationX], zoom) >> 16;
  const offsetY = down + Math.trunc(headZoom / 10) * 7 + widget.modelOffsetY;
  const { projection, modelRenderer } = models;
  projection.originViewX = x + Math.trunc(widget.width / 2);
  projection.originViewY = y + Math.trunc(widget.height / 2);
  modelRenderer.raster.originViewX = projection.originViewX;
  modelRenderer.raster.originViewY = projection.originViewY;
  modelRenderer.projector.renderSingle(
    model,
    projection,
    rotationX,
    rotationY,
    0,
    0,
    offsetY,
    away + headZoom,
  );
  modelRenderer.drawModel(model, projection, false);
  // The second time makes translucent faces denser, which the art counts on.
  modelRenderer.drawModel(model, projection, false);
}
