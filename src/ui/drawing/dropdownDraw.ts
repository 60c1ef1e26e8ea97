// Draws dropdowns: the closed box with its caption, and below it the open list.
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSpriteBlended, type Sprite } from "../../rendering/sprites/sprite";
import type { Dropdown, Widget } from "../components/widget";
import { DROPDOWN_BOX_HEIGHT, DROPDOWN_LIST_TOP, DROPDOWN_ROW_HEIGHT } from "../settings/dropdown";
import { KEY_BIND_INTERFACE } from "../settings/keyBinds";
import type { WidgetDrawContext } from "./widgetDrawContext";

/** What dropdowns show that isn't in their components. */
export interface DropdownPictures {
  /** A sprite of the first store. */
  arrow(spriteId: number): Sprite | null;
  openInterfaceId(): number;
  caption(dropDown: Dropdown): string;
  /** The key of a component in the interface of key binds. */
  keyBinding(componentId: number): string;
}

const SMALL_FONT = 0;
const REGULAR_FONT = 1;

const Colour = {
  Edge: 0x0e0e0c,
  HoveredEdge: 0xaea600,
  PanelEdge: 0x1f1b16,
  Inset: 0x474745,
  Face: 0x483e33,
  Text: 0xffa500,
  Shadow: 0,
  Highlight: 0x777067,
} as const;

const CLOSED_ARROW = 1114;
const OPEN_ARROW = 1115;

const TEXT_INSET = 4;
const CAPTION_BASELINE = 14;
const HIGHLIGHT_HEIGHT = 13;
/** Lists of two columns stand a little lower than those of one. */
const LIST_LAYOUT = {
  single: { panelTop: 15, baseline: 33 },
  split: { panelTop: 19, baseline: 34 },
} as const;

/**
 * The order of drawing matters: the panel of an open list comes first, so that the closed box lies
 * over it wherever they overlap, and the options come last, on top of the panel.
 */
export function drawDropdown(
  widget: Widget,
  context: Pick<WidgetDrawContext, "raster" | "font">,
  pictures: DropdownPictures,
  x: number,
  y: number,
): void {
  const { dropDown } = widget;
  if (!dropDown) return;
  const { raster } = context;
  const { height, open, splits, width } = dropDown;
  if (open) {
    const { panelTop } = splits ? LIST_LAYOUT.split : LIST_LAYOUT.single;
    // The height in dropDown is that of the open panel; the closed box has a fixed one.
    drawFrame(raster, x, y + panelTop, width, height, Colour.PanelEdge);
  }
  const edge = widget.hovered ? Colour.HoveredEdge : Colour.Edge;
  drawFrame(raster, x, y, width, DROPDOWN_BOX_HEIGHT, edge);
  drawCaption(widget, dropDown, context, pictures, x, y);
  const arrow = pictures.arrow(open ? OPEN_ARROW : CLOSED_ARROW);
  if (arrow) drawSpriteBlended(raster, arrow, x + width - 18, y + 2);
  if (open) drawOptions(widget, dropDown, context, x, y);
}

/**
 * Fills three rectangles over one another, each a pixel further in on every side, which leaves a
 * one-pixel edge and a one-pixel inset around the face.
 */
function drawFrame(
  raster: Raster2D,
  x: number,
  y: number,
  width: number,
  height: number,
  edge: number,
): void {
  raster.fillRect(x, y, width, height, edge);
  raster.fillRect(x + 1, y + 1, width - 2, height - 2, Colour.Inset);
  raster.fillRect(x + 2, y + 2, width - 4, height - 4, Colour.Face);
}

/**
 * The functions are taken out of their objects and called bare, so whoever supplies font, caption,
 * keyBinding or openInterfaceId must not rely on "this" in them.
 */
function drawCaption(
  { centerText, id }: Widget,
  dropDown: Dropdown,
  { font, raster }: Pick<WidgetDrawContext, "raster" | "font">,
  { caption, keyBinding, openInterfaceId }: DropdownPictures,
  x: number,
  y: number,
): void {
  const regular = font(REGULAR_FONT);
  if (!regular) return;
  const baseline = y + CAPTION_BASELINE;
  // In this interface the text belongs to the component's id rather than to the dropdown, and it
  // stays on the left even if centerText is set.
  const isKeyBind = openInterfaceId() === KEY_BIND_INTERFACE;
  const text = isKeyBind ? keyBinding(id) : caption(dropDown);
  if (centerText && !isKeyBind) {
    const middle = x + Math.trunc(dropDown.width / 2);
    regular.drawEffectCentered(raster, text, middle, baseline, Colour.Text, Colour.Shadow);
  } else {
    regular.drawEffect(raster, text, x + TEXT_INSET, baseline, Colour.Text, Colour.Shadow);
  }
}

function drawOptions(
  { centerText, dropDownHover }: Widget,
  { options, splits, width }: Dropdown,
  { font, raster }: Pick<WidgetDrawContext, "raster" | "font">,
  x: number,
  y: number,
): void {
  const small = font(SMALL_FONT);
  if (!small) return;
  const half = Math.trunc(width / 2);
  const { baseline } = splits ? LIST_LAYOUT.split : LIST_LAYOUT.single;
  for (let i = 0; i < options.length; i++) {
    // Two columns fill across before they go down: option 5 lands in row 2 on the right, option 4
    // beside it on the left.
    const row = (splits ? i >> 1 : i) * DROPDOWN_ROW_HEIGHT;
    const isRight = splits && (i & 1) === 1;
    const left = isRight ? x + half : x;
    // Drawn before the option's text, which would otherwise be covered.
    if (i === dropDownHover) {
      const top = y + DROPDOWN_LIST_TOP + row;
      // With a width of 100 the left highlight is 49 long from x + 2 and the right one 46 from x +
      // 52. They never overlap, and the right one ends two pixels before the edge, as the 96 of a
      // single column does.
      const length = splits && !isRight ? width - half - 1 : width - 4 - (isRight ? half : 0);
      raster.fillRect(left + 2, top, length, HIGHLIGHT_HEIGHT, Colour.Highlight);
    }
    const text = options[i];
    const at = y + baseline + row;
    // Centring applies to single columns only; split lists write from the left of their column.
    if (centerText && !splits) {
      small.drawEffectCentered(raster, text, x + half, at, Colour.Text, Colour.Shadow);
    } else {
      small.drawEffect(raster, text, left + TEXT_INSET, at, Colour.Text, Colour.Shadow);
    }
  }
}
