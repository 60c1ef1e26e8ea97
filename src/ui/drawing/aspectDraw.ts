// Draws the interfaces that scripts lay out. Layers, rectangles, texts and sprites have pictures there.
import { BlendMode, type Raster2D } from "../../rendering/pixels/Raster2D";
import type { Ev5DrawTarget, Ev5Sprite } from "../../rendering/sprites/ev5Sprite";
import { ColourMode, Coverage } from "../../rendering/sprites/ev5Writers";
import { RasterDrawTarget } from "../../rendering/sprites/rasterTarget";
import type { Font } from "../../rendering/text/font";
import { clipToLayer, LAYER_LISTS, seenPart } from "../components/aspectClip";
import { aspectStats } from "../components/aspectStats";
import { LayerPath } from "../components/LayerPath";
import { formatAmount } from "../components/numberFormat";
import { type Widget, WidgetType } from "../components/widget";

/**
 * Walks a tree of components depth first and paints the visible ones into a raster, later siblings
 * over earlier ones. drawAspect goes through one list, drawComponent clips a component and picks
 * the painter by its type, and a layer hands its own lists back to drawAspect with a new rectangle
 * and origin. The raster's clip is shared state that painters may narrow, so it is set again after
 * a component and put back at the end of a list. A component that throws is reported, and its
 * siblings are still drawn.
 */
export interface AspectDrawContext {
  readonly raster: Raster2D;
  /** Draws sprites into the raster. */
  readonly target: Ev5DrawTarget;
  widget(id: number): Widget | null;
  font(index: number): Font | null;
  item(id: number): { readonly name: string | null; readonly stackable: boolean } | null;
  itemSprite(id: number, count: number): Ev5Sprite | null;
  groupSprite(group: number, flipH: boolean, flipV: boolean): Ev5Sprite | null;
  /** Hears of every component that can't be drawn, in each frame anew. */
  report(component: Widget, error: unknown): void;
}

export const aspectDrawContext = (
  raster: Raster2D,
  rest: Omit<AspectDrawContext, "raster" | "target">,
): AspectDrawContext => ({ ...rest, raster, target: new RasterDrawTarget(raster) });

const NONE = -1;
/**
 * Zoom is fixed point: a box of 100 over a sprite 50 wide gives 8192, twice the size.
 */
const ZOOM_ONE = 4096;
const WHITE = 0xffffff;
/**
 * The bitwise operators give signed 32-bit numbers, so (255 << 24) | 0xffffff is -1 and would not
 * equal 0xffffffff.
 */
const OPAQUE_WHITE = -1;

/**
 * Shared by the nested calls, it holds the layers that are being drawn at the moment, so an enter
 * that succeeds needs its leave.
 */
const path = new LayerPath();

/**
 * Draws sibling components inside a clip rectangle; (layerX, layerY) is where their layer's content
 * begins. Among components that a script created, the id 0 marks an unused place.
 */
export function drawAspect(
  components: readonly number[] | null,
  context: AspectDrawContext,
  left: number,
  top: number,
  right: number,
  bottom: number,
  layerX: number,
  layerY: number,
  areCreated = false,
): void {
  if (!components) return;
  const { raster } = context;
  // A nested call finds the clip of the layer around it, which has to be there again when the call
  // returns.
  const { clipLeft, clipTop, clipRight, clipBottom } = raster;
  raster.setClip(left, top, right, bottom);
  for (const id of components) {
    const component = id === 0 && areCreated ? null : context.widget(id);
    if (!component || component.realHide) continue;
    // Counted before clipping, so components that turn out to be out of sight or fail are
    // included.
    aspectStats.componentsDrawn++;
    const x = component.aspectX + layerX;
    const y = component.aspectY + layerY;
    // A failure inside a layer is caught by the nested drawAspect, so it costs one child and not
    // the whole layer.
    try {
      drawComponent(component, context, left, top, right, bottom, x, y);
    } catch (error) {
      context.report(component, error);
    }
    // Tiled sprites narrow the clip to their own box. Without this line the next sibling would be
    // cut to that box too.
    raster.setClip(left, top, right, bottom);
  }
  raster.setClip(clipLeft, clipTop, clipRight, clipBottom);
}

function drawComponent(
  component: Widget,
  context: AspectDrawContext,
  left: number,
  top: number,
  right: number,
  bottom: number,
  x: number,
  y: number,
): void {
  if (!clipToLayer(component, x, y, left, top, right, bottom)) return;
  const { type } = component;
  // Only the low byte counts: -1 becomes 255, which is invisible, and 256 becomes 0, which is
  // opaque.
  const transparency = component.trans & 0xff;
  if (type === WidgetType.Rectangle) {
    drawAspectRectangle(component, context.raster, x, y, transparency);
  } else if (type === WidgetType.Text) {
    drawAspectText(component, context, x, y, transparency);
  } else if (type === WidgetType.Sprite) {
    drawAspectSprite(component, context, x, y, transparency);
  } else if (type === WidgetType.Layer) {
    // Copied out because seenPart is one shared object: drawing a child goes through clipToLayer
    // again, while the second list still needs the bounds of this layer.
    const { left: innerLeft, top: innerTop, right: innerRight, bottom: innerBottom } = seenPart;
    // Content moves against the scroll position: with scrollY at 30, a child whose aspectY is 30
    // lies at the layer's top edge.
    const contentX = x - component.scrollX;
    const contentY = y - component.scrollY;
    // A layer reached again through its own content would recurse without end. The check stands
    // before the try, so that a refused enter is not followed by a leave.
    if (!path.enter(component.id)) throw new Error("it lies inside itself");
    try {
      for (const areCreated of LAYER_LISTS) {
        drawAspect(
          areCreated ? component.cc : component.children,
          context,
          innerLeft,
          innerTop,
          innerRight,
          innerBottom,
          contentX,
          contentY,
          areCreated,
        );
      }
    } finally {
      path.leave();
    }
  }
}

function drawAspectRectangle(
  { width, height, colour, fill }: Widget,
  raster: Raster2D,
  x: number,
  y: number,
  transparency: number,
): void {
  const mode = transparency === 0 ? BlendMode.OPAQUE : BlendMode.ALPHA;
  // Transparency 55 gives alpha 200 in the top byte. The mask keeps higher bits of the colour from
  // spilling into it.
  const argb = ((255 - transparency) << 24) | (colour & 0xffffff);
  if (fill) raster.rectFill(x, y, width, height, argb, mode);
  else raster.rectOutline(x, y, width, height, argb, mode);
}

function drawAspectText(
  component: Widget,
  context: AspectDrawContext,
  x: number,
  y: number,
  transparency: number,
): void {
  // Goes into the colours as 0 to 255. The last argument stretches it to 256 by adding one from
  // 128 on: 255 becomes 256, 127 stays 127.
  const alpha = 255 - transparency;
  const font = context.font(component.font);
  if (alpha === 0 || !font) return;
  font.drawParagraph(
    context.raster,
    component.objectId === NONE ? component.text : itemText(component, context),
    x,
    y,
    component.width,
    component.height,
    (alpha << 24) | component.colour,
    component.textShadow ? alpha << 24 : NONE,
    component.textAlignH,
    component.textAlignV,
    component.lineHeight,
    component.maxLines,
    // Fonts count up to 256.
    alpha + (alpha >> 7),
  );
}

function itemText({ objectId, objectCount }: Widget, context: AspectDrawContext): string {
  const { name = null, stackable = false } = context.item(objectId) ?? {};
  if (name === null) return "";
  // One item that doesn't stack shows its bare name, five of them show an amount. A count of -1
  // hides the amount even for stackable items.
  const isStack = (stackable || objectCount !== 1) && objectCount !== NONE;
  return isStack ? `<col=ff9040>${name}</col> x${formatAmount(objectCount)}` : name;
}

function drawAspectSprite(
  component: Widget,
  context: AspectDrawContext,
  x: number,
  y: number,
  transparency: number,
): void {
  const { width, height, angle, colour, tiling } = component;
  const alpha = 255 - transparency;
  const sprite = alpha === 0 ? null : spriteOf(component, context);
  if (!sprite) return;
  const { paddedWidth, paddedHeight } = sprite;
  // The sizes serve as loop steps and divisors below; with a step of 0 the tiling loops would
  // never end.
  if (paddedWidth <= 0 || paddedHeight <= 0) return;
  const { target } = context;
  // Both -1 and 0 stand for no tint, so a sprite can't be tinted pure black.
  const tint = colour === NONE ? WHITE : colour & 0xffffff || WHITE;
  const argb = (alpha << 24) | tint;
  // Compares alpha as well, so a translucent sprite takes the colourising path even when its tint
  // is white.
  const isTinted = argb !== OPAQUE_WHITE;
  const mode = isTinted ? ColourMode.Colourise : ColourMode.Plain;

  if (tiling && angle !== 0) {
    // The last tiles may stick out: a width of 50 with tiles of 20 puts them at 0, 20 and 40, and
    // the clip cuts off what lies beyond 50.
    context.raster.intersectClip(x, y, x + width, y + height);
    for (let left = 0; left < width; left += paddedWidth) {
      for (let top = 0; top < height; top += paddedHeight) {
        const centreX = x + left + paddedWidth / 2;
        const centreY = y + top + paddedHeight / 2;
        sprite.drawRotatedColoured(
          target,
          centreX,
          centreY,
          ZOOM_ONE,
          angle,
          mode,
          argb,
          Coverage.Keyed,
        );
      }
    }
  } else if (tiling) {
    context.raster.intersectClip(x, y, x + width, y + height);
    sprite.drawTiled(target, x, y, width, height, mode, argb, Coverage.Keyed);
  } else if (angle !== 0) {
    const zoomX = Math.trunc((width * ZOOM_ONE) / paddedWidth);
    // A shaded sprite keeps its proportions, a plain one fills its box.
    const zoomY = isTinted ? zoomX : Math.trunc((height * ZOOM_ONE) / paddedHeight);
    sprite.drawScaledRotated(
      target,
      x + width / 2,
      y + height / 2,
      paddedWidth / 2,
      paddedHeight / 2,
      zoomX,
      zoomY,
      angle,
      mode,
      argb,
      Coverage.Keyed,
    );
  } else if (width === paddedWidth && height === paddedHeight) {
    sprite.drawWith(target, x, y, mode, argb, Coverage.Keyed);
  } else {
    sprite.drawScaledWith(target, x, y, width, height, mode, argb, Coverage.Keyed);
  }
}

function spriteOf(component: Widget, context: AspectDrawContext): Ev5Sprite | null {
  const { objectId, objectCount, spriteGroup, flipHorizontally, flipVertically } = component;
  // An object id wins over a sprite group when a component has both.
  if (objectId !== NONE) return context.itemSprite(objectId, objectCount);
  return spriteGroup === NONE
    ? null
    : context.groupSprite(spriteGroup, flipHorizontally, flipVertically);
}
