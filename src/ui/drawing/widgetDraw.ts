// Draws classic interfaces: layers whose children stand at fixed places, each drawn by its type.
import { drawSprite } from "../../rendering/sprites/sprite";
import { aspectStats, noteRoot } from "../components/aspectStats";
import { LayerPath } from "../components/LayerPath";
import {
  drawScrollbar,
  SCROLL_PART_GREY,
  SCROLL_PART_NEW,
  SCROLL_PART_ORDINARY,
} from "../components/scrollbar";
import { type Widget, WidgetType } from "../components/widget";
import { DEAL_CREDIT_CANVAS_ID } from "../panels/dealCreditStore";
import { KESH_STRIP_ID } from "../panels/keshSpinnerDraw";
import { TOWNHALL_TASK_CONTAINER_ID } from "../panels/townhallCards";
import { VOTE_STREAK_CANVAS_ID } from "../panels/voteStreakPanel";
import { drawAspect } from "./aspectDraw";
import { renderDynamicButton } from "./dynamicButtonDraw";
import { drawHoverBox } from "./hoverBox";
import { drawInventory, drawInventoryText } from "./inventoryWidget";
import { drawModelWidget } from "./modelWidget";
import { drawSpellWidget } from "./spellWidget";
import { drawTextWidget } from "./textWidget";
import type { WidgetDrawContext } from "./widgetDrawContext";

/** Drawn even when they are hidden: the inventory and another side panel. */
const ALWAYS_VISIBLE_IDS: readonly number[] = [3213, 35555];
/** The heads on the login screen, which make room for the exchange with the server. */
const LOGIN_SUPPRESSED_ID = 31000;
const NEW_SCROLLBAR_ID = 89100;

const SMALL_FONT = 0;
const BOLD_FONT = 2;

/**
 * The layers being drawn right now, outermost first. Every nested `drawInterface` call shares it,
 * so each successful `enter` needs its `leave`, or a later draw of the same layer would be taken
 * for a loop.
 */
const path = new LayerPath();

/**
 * Draws a layer with its top left corner at (x, y). Its clip rectangle replaces the current one, or
 * with `confineClip` only narrows it.
 */
export function drawInterface(
  root: Widget | null,
  context: WidgetDrawContext,
  x: number,
  y: number,
  scrollX = 0,
  scrollY = 0,
  confineClip = false,
): void {
  // A layer without a list of children draws nothing and leaves the clip rectangle alone.
  if (!root?.children) return;
  const { aspect, raster } = context;
  // With an aspect at hand, a root whose `xMode` isn't -1 goes to `drawAspect` with the whole
  // viewport as its bounds. It returns before the checks for hidden layers, the path and the clip
  // below, and the scroll arguments play no part.
  if (aspect && root.xMode !== -1) {
    aspectStats.draws++;
    noteRoot(aspectStats.drawnRoots, root.id);
    const { width, height } = aspect.viewport;
    drawAspect(root.children, aspect.context, x, y, x + width, y + height, x, y);
    return;
  }
  if (!isShown(root, context)) return;

  // A layer that contains itself would recurse without end. The throw stands before the `try`, so
  // a refused `enter` isn't followed by a `leave` that would take away someone else's entry. For a
  // nested layer, `drawChildren` catches it and reports that layer alone.
  if (!path.enter(root.id)) throw new Error("it lies inside itself");
  // Kept so that the `finally` can give the caller its own clip back, even when a child throws.
  const { clipLeft, clipTop, clipRight, clipBottom } = raster;
  if (confineClip) raster.intersectClip(x, y, x + root.width, y + root.height);
  else raster.setClip(x, y, x + root.width, y + root.height);
  try {
    // Scrolling moves the children against the scroll position: with `scrollY` 30, a child at 50
    // is drawn 20 below the layer's top, while the clip stays where the layer is.
    drawChildren(root, context, x - scrollX, y - scrollY, confineClip);
  } finally {
    path.leave();
    raster.setClip(clipLeft, clipTop, clipRight, clipBottom);
  }
}

/**
 * `realHide` and `tempHide` beat everything, even the ids that are always visible; plain `hide`
 * can still be overruled by that list, by `forceVisible` or by the pointer.
 */
function isShown(root: Widget, context: WidgetDrawContext): boolean {
  if (root.type !== WidgetType.Layer || root.realHide || root.tempHide) return false;
  if (root.id === LOGIN_SUPPRESSED_ID && context.loggingIn()) return false;
  if (!root.hide || ALWAYS_VISIBLE_IDS.includes(root.id)) return true;
  return context.forceVisible.has(root.id) || context.hovered(root);
}

function drawChildren(
  root: Widget,
  context: WidgetDrawContext,
  x: number,
  y: number,
  confineClip: boolean,
): void {
  const { children, childX, childY } = root;
  const { raster } = context;
  const { clipLeft, clipTop, clipRight, clipBottom } = raster;
  if (!children || !childX || !childY) return;
  // Children are painted in the order of the list, so later ones cover earlier ones. The three
  // arrays run in parallel: index i gives the id and its place.
  for (let i = 0; i < children.length; i++) {
    const child = context.widget(children[i]);
    if (!child || child.realHide || child.tempHide) continue;
    // `| 0` makes the place a whole 32-bit number.
    const drawX = (childX[i] + x) | 0;
    const drawY = (childY[i] + y) | 0;
    // One broken component must not cost the rest of the interface, so its error is reported and
    // the loop goes on with the next child.
    try {
      drawPanel(child, context, drawX, drawY);
      // This has to precede `drawChild`, which then shows in the same frame what was filled in
      // here.
      if (child.contentType > 0) context.processContentType(child, drawX, drawY);
      drawChild(child, root, context, drawX, drawY, confineClip);
    } catch (error) {
      context.report(child, error);
      // The failed child may have left a clip of its own; the next siblings need the one that held
      // when this layer began.
      raster.setClip(clipLeft, clipTop, clipRight, clipBottom);
    }
  }
}

/** Some components name a hint, or a hidden layer with one, that is shown while the pointer is on them. */
function drawHint({ text }: Widget, context: WidgetDrawContext, x: number, y: number): void {
  const bold = context.font(BOLD_FONT);
  const small = context.font(SMALL_FONT);
  if (text && bold && small) drawHoverBox(context.raster, bold, small, x, y, text);
}

/** Some widgets are canvases for pictures that no widget has. */
function drawPanel(child: Widget, context: WidgetDrawContext, x: number, y: number): void {
  switch (child.id) {
    case TOWNHALL_TASK_CONTAINER_ID:
      context.townhall?.(child, context, x, y);
      break;
    case VOTE_STREAK_CANVAS_ID:
      context.voteStreak?.(child, context, x, y);
      break;
    case DEAL_CREDIT_CANVAS_ID:
      context.dealCredit?.(child, context, x, y);
      break;
    case KESH_STRIP_ID:
      context.kesh?.(child, context, x, y);
      break;
  }
}

/**
 * Picks the painter by the widget's type; a type without a case draws nothing here. `root` is the
 * layer around the child: its scroll height, id and hover state matter to some of the cases.
 */
function drawChild(
  child: Widget,
  root: Widget,
  context: WidgetDrawContext,
  x: number,
  y: number,
  confineClip: boolean,
): void {
  switch (child.type) {
    case WidgetType.Layer:
      // Inside a scrolling layer, a child layer may only narrow the clip; replacing it would let a
      // half scrolled-out child paint beyond its parent. The flag is handed down, so it holds at
      // every depth below: a root 100 high with a `scrollHeight` of 300 sets it for all layers
      // within.
      drawLayer(child, context, x, y, confineClip || root.scrollHeight > root.height);
      break;
    case WidgetType.Inventory:
      drawInventory(child, context, x, y);
      break;
    case WidgetType.Rectangle:
      drawRectangle(child, context, x, y);
      break;
    case WidgetType.Text:
      drawTextWidget(child, context, x, y, root.id);
      break;
    case WidgetType.Sprite:
      drawSpriteWidget(child, context, x, y);
      break;
    case WidgetType.Model:
      drawModelWidget(child, context, x, y);
      break;
    case WidgetType.ItemText:
      drawInventoryText(child, context, x, y);
      break;
    case WidgetType.HoverBox:
      // The pointer may be on the hint's own component or on the layer that holds it.
      if (context.hovered(child) || context.hovered(root)) drawHint(child, context, x, y);
      break;
    case WidgetType.ColourBox:
      drawColourBox(child, context, x, y);
      break;
    case WidgetType.HoverButton:
      drawHoverButton(child, context, x, y);
      break;
    case WidgetType.Dropdown:
      context.dropdown?.(child, context, x, y);
      break;
    case WidgetType.DynamicButton: {
      const components = context.dynamicButton(child.id);
      // Dynamic buttons compare ids, as `hovered` doesn't answer for them.
      const hovered = context.hoveredWidgetId() === child.id;
      if (components) renderDynamicButton(context, components, hovered, child.toggled, x, y);
      break;
    }
    case WidgetType.Spell:
      drawSpellWidget(child, context, x, y);
      break;
    case WidgetType.Wheel:
      context.wheel?.(child, context, x, y);
      break;
    case WidgetType.AlphaRectangle: {
      const { layoutWidth, layoutHeight, enabledColor, customOpacity } = child;
      context.raster.alphaFillRect(x, y, layoutWidth, layoutHeight, enabledColor, customOpacity);
      break;
    }
  }
}

function drawLayer(
  layer: Widget,
  context: WidgetDrawContext,
  x: number,
  y: number,
  confineClip: boolean,
): void {
  const { width, height, scrollWidth, scrollHeight } = layer;
  // The clamped position is stored in the widget itself. The outer `Math.max` settles content
  // smaller than the layer: 80 high in 100 gives a limit of -20, which becomes 0. With 300 in 100,
  // a `scrollY` of 250 falls back to 200.
  layer.scrollX = Math.max(Math.min(layer.scrollX, scrollWidth - width), 0);
  layer.scrollY = Math.max(Math.min(layer.scrollY, scrollHeight - height), 0);
  drawInterface(layer, context, x, y, layer.scrollX, layer.scrollY, confineClip);
  // The bar comes after the layer because it stands at `x + width`, just outside the layer's clip,
  // which `drawInterface` has undone by now.
  const bars = scrollHeight > height ? context.scrollbarSprites() : null;
  if (!bars) return;
  drawScrollbar(
    context.raster,
    bars,
    height,
    layer.scrollY,
    y,
    x + width,
    scrollHeight,
    scrollbarVariant(layer),
  );
}

function scrollbarVariant({ id, greyScroll }: Widget): number {
  // Grey goes first, so it holds for the layer with the new bar too.
  if (greyScroll) return SCROLL_PART_GREY;
  return id === NEW_SCROLLBAR_ID ? SCROLL_PART_NEW : SCROLL_PART_ORDINARY;
}

// ── Widgets of one shape or picture. ──

function drawRectangle(widget: Widget, context: WidgetDrawContext, x: number, y: number): void {
  const { raster } = context;
  const { width, height, trans, fill } = widget;
  const selected = context.isSelected(widget);
  const hoverColour = selected ? widget.enabledMouseOverColor : widget.disabledMouseOverColor;
  const ownColour = selected ? widget.enabledColor : widget.disabledColor;
  // A hover colour of 0 means that there is none, so black can't serve as one.
  const colour = hoverColour !== 0 && context.hovered(widget) ? hoverColour : ownColour;
  // `trans` counts the other way round: 0 gives the full 256, 64 gives 192 and 255 leaves 1.
  const opacity = 256 - (trans & 0xff);
  if (fill) raster.fillRect(x, y, width, height, colour, opacity);
  else if (trans === 0) raster.outlineRect(x, y, width, height, colour);
  else raster.drawRect(x, y, width, height, colour, opacity);
}

/** A picture that the game shows only once it has one. */
const REFUSED_SPRITE_ID = 140040;

function drawSpriteWidget(widget: Widget, context: WidgetDrawContext, x: number, y: number): void {
  if (widget.id === REFUSED_SPRITE_ID && !widget.disabledSprite) return;
  // The server's picture goes before the widget's own, whatever its selected or hovered state.
  const sprite = context.displayedSprite(widget) ?? ownSprite(widget, context);
  if (sprite) drawSprite(context.raster, sprite, x, y);
}

function ownSprite(widget: Widget, context: WidgetDrawContext) {
  const selected = context.isSelected(widget) || context.spriteHovered(widget);
  const id = selected ? widget.enabledSpriteId : widget.disabledSpriteId;
  const ref = selected ? widget.enabledSprite : widget.disabledSprite;
  // The numeric id has precedence; the reference steps in when the id is -1 or yields no sprite.
  return (id === -1 ? null : context.spriteById(id)) ?? context.sprite(ref);
}

function drawColourBox(widget: Widget, context: WidgetDrawContext, x: number, y: number): void {
  const { raster } = context;
  const frame = context.sprite(widget.sprite1);
  // The frame begins 2 pixels up and left of the box, and the colour is then filled in over it.
  if (frame) drawSprite(raster, frame, x - 2, y - 2);
  raster.fillRect(x, y, widget.width, widget.height, widget.colourCompCape);
}

/** Buttons whose caption changes its colour with the pointer. */
const HOVER_BUTTON_REPAINTED_IDS: readonly number[] = [90015, 90106, 144020, 144512];
const HOVER_BUTTON_HOVERED_COLOUR = 0x81c006;
const HOVER_BUTTON_IDLE_COLOUR = 0x33cc00;
const SHADOW = 0;

function drawHoverButton(button: Widget, context: WidgetDrawContext, x: number, y: number): void {
  const { raster } = context;
  // `buttonHovered` must be read here, before it is cleared below, since the sprite and the
  // caption's colour depend on it.
  const { buttonHovered, text, messageOffsetX, messageOffsetY } = button;
  // The hit-test says it anew in every tick.
  button.buttonHovered = false;
  const sprite = context.sprite(buttonHovered ? button.sprite2 : button.sprite1);
  if (sprite) drawSprite(raster, sprite, x, y);
  if (HOVER_BUTTON_REPAINTED_IDS.includes(button.id)) {
    // This overwrites the widget's own colour, and has to happen before the caption is drawn with
    // it.
    button.disabledColor = buttonHovered ? HOVER_BUTTON_HOVERED_COLOUR : HOVER_BUTTON_IDLE_COLOUR;
  }
  const font = context.font(button.font);
  // The sprite is already drawn at this point; only the caption is left out.
  if (!font || text === null) return;
  const left = x + messageOffsetX;
  const baseline = y + messageOffsetY;
  if (button.centerText) {
    const isBold = button.font === BOLD_FONT;
    font.drawEffectCentered(
      raster,
      text,
      left - (isBold ? 2 : 1),
      baseline - (isBold ? 1 : 0),
      button.disabledColor,
      SHADOW,
    );
  } else {
    // A caption that isn't centred starts 5 pixels right of its offset.
    font.drawEffect(raster, text, left + 5, baseline, button.disabledColor, SHADOW);
  }
}
