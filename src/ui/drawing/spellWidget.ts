// The icons of the spellbook: in colour while the player can cast them, framed when he has chosen them.
import {
  drawSpriteBlended,
  drawSpritePacked,
  drawSpriteWithOpacity,
  type Sprite,
} from "../../rendering/sprites/sprite";
import type { Widget } from "../components/widget";
import type { WidgetDrawContext } from "./widgetDrawContext";

/** Its icons are as large as their pictures; all others stand in square cells. */
const MODERN_SPELLBOOK_ID = 1151;
/**
 * Side of the square that an icon outside the modern spellbook is centred in, in pixels.
 */
const CELL = 20;
const WHITE = 0xffffff;

type SpellWidgetContext = Pick<
  WidgetDrawContext,
  "raster" | "spellSprite" | "canCastSpell" | "autocastId" | "aimedSpellId"
>;

export function drawSpellWidget(
  widget: Widget,
  context: SpellWidgetContext,
  x: number,
  y: number,
): void {
  const { disabledSpriteId, enabledSpriteId } = widget;
  // An `enabledSpriteId` of -1 means there is no lit picture, so `canCastSpell` isn't even asked.
  const isLit = enabledSpriteId > -1 && context.canCastSpell(widget);
  const icon = context.spellSprite(isLit ? enabledSpriteId : disabledSpriteId);
  if (!icon) return;

  const { raster } = context;
  if (widget.id === context.autocastId()) {
    // Two nested frames: around a widget of 20 by 20 they measure 24 and 26 pixels a side,
    // starting 2 and 3 pixels up and left.
    for (const gap of [2, 3]) {
      const width = widget.width + 2 * gap;
      const height = widget.height + 2 * gap;
      raster.outlineRect(x - gap, y - gap, width, height, WHITE);
    }
  }

  let left = x;
  let top = y;
  if (widget.parentID === MODERN_SPELLBOOK_ID) {
    widget.width = icon.width;
    widget.height = icon.height;
  } else {
    widget.width = CELL;
    widget.height = CELL;
    // An icon 15 wide moves right by 2, as 2.5 is cut toward zero; one 24 wide gives -2 and juts
    // out on both sides.
    left += Math.trunc((CELL - icon.width) / 2);
    top += Math.trunc((CELL - icon.height) / 2);
  }
  drawIcon(widget, context, icon, left, top);
}

function drawIcon(
  { id, drawsTransparent, trans }: Widget,
  { raster, aimedSpellId }: SpellWidgetContext,
  icon: Sprite,
  x: number,
  y: number,
): void {
  const aimed = aimedSpellId();
  // 0 stands for no aimed spell, so a widget whose id is 0 must not match it. Being aimed wins
  // over transparency.
  if (aimed !== 0 && id === aimed) drawSpritePacked(raster, icon, x, y, WHITE);
  else if (drawsTransparent || trans !== 0) drawSpriteWithOpacity(raster, icon, x, y, trans);
  else drawSpriteBlended(raster, icon, x, y);
}
