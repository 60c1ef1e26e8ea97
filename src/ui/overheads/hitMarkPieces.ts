// The oldest look of hit marks: a plate that is as long as its number, an icon before it, and behind it
// what the armour has soaked up.

import type { Entity } from "../../entities/Entity";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import type { Sprite } from "../../rendering/sprites/sprite";
import type { Font } from "../../rendering/text/font";
import type { ScreenPoint } from "../../scene/frame/scenePoint";
import { blitImage, OPAQUE } from "./fadedBlit";
import type { HitMarkContext } from "./hitMarks";

const WHITE = 0xffffff;
const BLACK = 0;

/** The plate of a type: its left end, what lies between, and its right end. */
const PLATES = 81;
const PLATE_PIECES = 3;
const ICONS = 69;
const NO_ICON = 255;
const HIDDEN_ICON = 8;
const BLOCK_SPRITE = 656;
const SOAK_ICON = 119;
const SOAK_PLATE = 111;

/** Middle pieces are this wide, and each digit needs two. */
const PIECE_WIDTH = 4;
const SOAK_ICON_WIDTH = 20;
/** How far a plate is moved to the right, by the number of its digits. */
const PLATE_SHIFTS: readonly number[] = [0, 8, 4, 1];
/** How much the armour's share moves the hit to the left. */
const SOAK_SHIFT = 16;

/** The hits of this type have larger numbers. */
const CRITICAL = 1;
/** The marks of later slots hang below the first one. */
const SLOT_SPACING = 19;

/** Draws a mark; those of later slots hang on the first one, even when that is over. */
export function drawPiecedMark(
  entity: Entity,
  slot: number,
  middle: Readonly<ScreenPoint>,
  context: HitMarkContext,
): void {
  const { x } = middle;
  const row = middle.y + entity.hitMove[0] + SLOT_SPACING * slot;
  const soak = entity.hitSoak[slot];
  const opacity = Math.min(Math.max(entity.hitTrans[slot], 0), OPAQUE);
  const damage = entity.hitDamage[slot];
  if (damage <= 0) {
    blit(
      context.raster,
      context.storeSprite(BLOCK_SPRITE),
      x - (soak > 0 ? 26 : 12),
      row - 14,
      opacity,
    );
    if (soak > 0) drawSoak(soak, x, row, 4, opacity, context);
    return;
  }

  const type = entity.hitType[slot];
  const icon = entity.hitIcon[slot];
  const digits = String(damage).length;
  const shift = (PLATE_SHIFTS[digits] ?? 0) - (soak > 0 ? SOAK_SHIFT : 0);
  if (icon !== NO_ICON && icon !== HIDDEN_ICON) {
    blit(context.raster, context.storeSprite(ICONS + icon), x - 34 + shift, row - 14, opacity);
  }
  const plate = PLATES + PLATE_PIECES * type;
  const end = drawPlate(plate, digits, x - 12 + shift, row - 12, row - 12, opacity, context);
  const [font, baseline] =
    type === CRITICAL ? [context.fonts.bigHit, row + 2] : [context.fonts.smallHit, row + 32];
  drawNumber(font, damage, x + (soak > 0 ? -13 : 3), baseline, opacity, context);
  if (soak > 0) drawSoak(soak, x, row, end - (x - 12), opacity, context);
}

/** Begins where the hit's plate ends. */
function drawSoak(
  soak: number,
  x: number,
  row: number,
  start: number,
  opacity: number,
  context: HitMarkContext,
): void {
  const { raster, archiveSprite, fonts } = context;
  const left = x + start - 12;
  const digits = String(soak).length;
  blit(raster, archiveSprite(SOAK_ICON), left, row - 12, opacity);
  const plateLeft = left + SOAK_ICON_WIDTH;
  const end = drawPlate(SOAK_PLATE, digits, plateLeft, row - 12, row - 10, opacity, context);
  let textX = end - 8 + (digits === 1 ? 5 : 0);
  if (soak > 99) textX -= 5;
  if (soak > 999) textX -= 5;
  drawNumber(fonts.smallHit, soak, textX, row + 32, opacity, context);
}

/** Answers where the right end begins. */
function drawPlate(
  id: number,
  digits: number,
  left: number,
  top: number,
  endTop: number,
  opacity: number,
  { raster, archiveSprite }: HitMarkContext,
): number {
  blit(raster, archiveSprite(id), left, top, opacity);
  const end = left + PIECE_WIDTH * (1 + 2 * digits);
  const middle = archiveSprite(id + 1);
  for (let x = left + PIECE_WIDTH; x < end; x += PIECE_WIDTH) blit(raster, middle, x, top, opacity);
  blit(raster, archiveSprite(id + 2), end, endTop, opacity);
  return end;
}

function drawNumber(
  font: Font,
  damage: number,
  x: number,
  baseline: number,
  opacity: number,
  { raster, settings }: HitMarkContext,
): void {
  const number = String(settings.flags.X10_HITS ? damage * 10 : damage);
  const text = opacity === OPAQUE ? number : `<trans=${opacity}>${number}`;
  font.drawEffectCentered(raster, text, x, baseline, WHITE, BLACK);
}

function blit(
  raster: Raster2D,
  sprite: Sprite | null,
  x: number,
  y: number,
  opacity: number,
): void {
  if (sprite) blitImage(raster, sprite, x + sprite.offsetX, y + sprite.offsetY, opacity);
}
