// Draws the Kesh prize strip. Where the row stands depends on the time alone, so that it stops on time
// however often it is drawn.
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSprite, drawSpriteWithOpacity } from "../../rendering/sprites/sprite";
import type { Font } from "../../rendering/text/font";
import { amountColour, groupThousands } from "../components/numberFormat";
import {
  type KeshSpin,
  type KeshSpinner,
  type KeshTile,
  TILE_PITCH,
  TILE_WIDTH,
} from "./keshSpinner";
import type { PanelStages } from "./panelStages";

/**
 * Without widget: the drawing takes all it needs to know of the row from the spinner.
 */
type KeshStages = Omit<PanelStages, "widget">;

/** The component that shows the strip. */
export const KESH_STRIP_ID = 166010;

const WIDTH = 456;
const HEIGHT = 93;
const INNER_HEIGHT = HEIGHT - 2;
const MARKER_X = WIDTH / 2;
const BLACK = 0;
const BACKDROP_OPACITY = 100;
const OUTLINE_COLOUR = 0x1d1812;

/**
 * The row lands when this has passed since startedAt; scrollAt and the landing in
 * renderKeshSpinner must share it, or the row would jump at the end.
 */
const KESH_SPIN_MS = 6000;
const EASE_POWER = 2.5;

const FRAME_SPRITE = 1432;
const TILE_Y = 4;
const GEM_INSET = 3;
const GEM_OPACITY = 100;
const ITEM_X = 13;
const ITEM_Y = 26;
const AMOUNT_BASELINE = 35;

/**
 * Two such margins just fill the 4 pixels between neighbouring tiles (62 - 58), so the halo
 * doesn't touch the next tile.
 */
const HALO = 2;
const PULSE_MS = 180;
const DIM_MS = 350;
const DIM_OPACITY = 130;
/** Both ends of a running row fade out in bands. */
const BANDS = 5;
const BAND_WIDTH = 8;
const BAND_OPACITY = 150;
const BAND_FADE = 30;

const MARKER_COLOUR = 0xffd700;
const MARKER_OPACITY = 110;
const MARKER_ROWS = 6;
const TEXT_COLOUR = 0xffb000;
const SPINNING = "Spinning...";
const RECEIVED = "You received:";
const UNKNOWN_PRIZE = "Reward";
const WHITE = 0xffffff;

/**
 * The time must come from the same clock as the one given to handleKeshMessage, as the position
 * follows from the difference. Without a spin, just the empty box and its marker are drawn.
 */
export function renderKeshSpinner(
  raster: Raster2D,
  { spin }: KeshSpinner,
  x: number,
  y: number,
  now: number,
  stages: KeshStages,
): void {
  raster.fillRect(x, y, WIDTH, HEIGHT, BLACK, BACKDROP_OPACITY);
  raster.outlineRect(x, y, WIDTH, HEIGHT, OUTLINE_COLOUR);
  if (!spin) {
    drawMarker(raster, x, y, true);
    return;
  }
  const elapsed = Math.trunc(now - spin.startedAt);
  const landedFor = elapsed - KESH_SPIN_MS;
  const hasLanded = landedFor >= 0;
  const scroll = hasLanded ? spin.endScroll : scrollAt(spin, elapsed);
  // Puts pixel scroll of the row under the marker. For winner 10 the row ends at 10 * 62 + 29 =
  // 649, so it begins at x - 421 and tile 10 covers x + 199 to x + 257, with its middle at x +
  // 228.
  const rowX = x + MARKER_X - scroll;

  const { clipLeft, clipTop, clipRight, clipBottom } = raster;
  // One pixel inside the outline, so that tiles cut off at the ends don't paint over it.
  raster.intersectClip(x + 1, y + 1, x + WIDTH - 1, y + HEIGHT - 1);
  // Only tiles near the visible part are drawn, with a spare one at the edges, and never beyond
  // the row. A scroll of 649 gives first 5 and end 16, so tiles 5 to 15.
  const first = Math.max(0, Math.trunc((scroll - MARKER_X) / TILE_PITCH) - 1);
  const end = Math.min(spin.tiles.length, Math.trunc((scroll + MARKER_X) / TILE_PITCH) + 2);
  for (let i = first; i < end; i++) {
    const tile = spin.tiles[i];
    const tileX = rowX + i * TILE_PITCH;
    const isWinner = hasLanded && i === spin.winIndex;
    // It goes from 0 to 1 and back.
    const pulse = isWinner ? (Math.sin(landedFor / PULSE_MS) + 1) / 2 : 0;
    // The winner's gem swings between 130 and 230, and its halo between 60 and 150, both with the
    // same pulse.
    const gemOpacity = isWinner ? 130 + Math.trunc(100 * pulse) : GEM_OPACITY;
    const haloOpacity = 60 + Math.trunc(90 * pulse);
    // Before the tile, which then lies on top and leaves the halo visible around it.
    if (isWinner) drawHalo(raster, tileX, y, rarityColour(tile, stages), haloOpacity);
    drawTile(raster, tile, tileX, y + TILE_Y, gemOpacity, stages);
  }
  // Has to follow the tiles, as it darkens what is already there.
  if (hasLanded) dimOthers(raster, x, y, rowX + spin.winIndex * TILE_PITCH, landedFor);
  else fadeEnds(raster, x, y);
  // Must come before the texts: they stand below the box, which is 93 high, and would be clipped
  // away.
  raster.setClip(clipLeft, clipTop, clipRight, clipBottom);

  drawMarker(raster, x, y, !hasLanded);
  if (hasLanded) drawPrize(raster, spin, x + MARKER_X, y, stages);
  else write(raster, stages.fonts.regular, SPINNING, x + MARKER_X, y + 114, TEXT_COLOUR);
}

/** Quick at first, slower and slower towards the end. */
function scrollAt({ startScroll, endScroll }: KeshSpin, elapsed: number): number {
  // Half of the time covers 1 - 0.5 ** 2.5, about 82% of the way. Past the end the base would be
  // negative and its power NaN, so this is called only before the landing.
  const covered = 1 - (1 - elapsed / KESH_SPIN_MS) ** EASE_POWER;
  // Rounds to whole pixels. If the winner is among the first tiles, both ends are equal and the
  // row stands still.
  return startScroll + Math.floor((endScroll - startScroll) * covered + 0.5);
}

function drawTile(
  raster: Raster2D,
  tile: KeshTile,
  x: number,
  y: number,
  gemOpacity: number,
  stages: KeshStages,
): void {
  // Frame, gem, icon and amount are laid over each other in this order. Each picture that isn't
  // there yet is left out without holding up the rest.
  const frame = stages.storeSprite(FRAME_SPRITE);
  const gem = stages.storeSprite(tile.raritySprite);
  const icon = stages.itemIcon(tile.itemId, tile.amount);
  if (frame) drawSprite(raster, frame, x, y);
  if (gem) drawSpriteWithOpacity(raster, gem, x + GEM_INSET, y + GEM_INSET, gemOpacity);
  if (icon) drawSprite(raster, icon, x + ITEM_X, y + ITEM_Y);
  const { amount, amountText } = tile;
  const baseline = y + AMOUNT_BASELINE;
  stages.fonts.small.draw(raster, amountText, x + ITEM_X, baseline, amountColour(amount), BLACK);
}

/** The colour in the middle of the gem. */
function rarityColour({ raritySprite }: KeshTile, stages: KeshStages): number {
  const gem = stages.storeSprite(raritySprite);
  if (!gem) return WHITE;
  const middle = (gem.height >> 1) * gem.width + (gem.width >> 1);
  // The mask keeps the 24 bits of the colour. A middle pixel of 0 would give a black halo and
  // black text, so white takes its place.
  return gem.pixels[middle] & WHITE || WHITE;
}

function drawHalo(raster: Raster2D, x: number, y: number, colour: number, opacity: number): void {
  // The wide layer comes first at half the opacity, the narrower one over it at the full: 100
  // gives 50 for a width of 62, then 100 for 60.
  for (let margin = HALO; margin > 0; margin--) {
    const width = TILE_WIDTH + 2 * margin;
    raster.fillRect(x - margin, y + 1, width, INNER_HEIGHT, colour, opacity >> (margin - 1));
  }
}

function dimOthers(
  raster: Raster2D,
  x: number,
  y: number,
  winnerX: number,
  landedFor: number,
): void {
  // Darkens gradually: 65 after 175 ms, and 130 from 350 ms on.
  const opacity = Math.trunc(DIM_OPACITY * Math.min(1, landedFor / DIM_MS));
  const left = x + 1;
  const right = x + WIDTH - 1;
  // The winner always ends centred under the marker, so its halo runs from x + 197 to x + 259 and
  // leaves 196 pixels to darken on either side.
  const haloLeft = winnerX - HALO;
  const haloRight = winnerX + TILE_WIDTH + HALO;
  raster.fillRect(left, y + 1, haloLeft - left, INNER_HEIGHT, BLACK, opacity);
  raster.fillRect(haloRight, y + 1, right - haloRight, INNER_HEIGHT, BLACK, opacity);
}

function fadeEnds(raster: Raster2D, x: number, y: number): void {
  for (let band = 0; band < BANDS; band++) {
    const inset = 1 + BAND_WIDTH * band;
    // From the edge inwards 150, 120, 90, 60 and 30, which takes up 40 pixels at each end.
    const opacity = BAND_OPACITY - BAND_FADE * band;
    const right = x + WIDTH - inset - BAND_WIDTH;
    raster.fillRect(x + inset, y + 1, BAND_WIDTH, INNER_HEIGHT, BLACK, opacity);
    raster.fillRect(right, y + 1, BAND_WIDTH, INNER_HEIGHT, BLACK, opacity);
  }
}

/** Two small triangles that point at the middle, with a line between them. */
function drawMarker(raster: Raster2D, x: number, y: number, hasLine: boolean): void {
  const middle = x + MARKER_X;
  // Fills just the height between the triangles, each of which takes 6 rows.
  if (hasLine) raster.fillRect(middle - 1, y + 6, 2, HEIGHT - 12, MARKER_COLOUR, MARKER_OPACITY);
  for (let row = 0; row < MARKER_ROWS; row++) {
    // The rows narrow from 12 pixels at the edge to 2, for the upper and the lower triangle alike.
    const half = MARKER_ROWS - row;
    raster.horizontalLine(middle - half, y + row, 2 * half, MARKER_COLOUR);
    raster.horizontalLine(middle - half, y + HEIGHT - 1 - row, 2 * half, MARKER_COLOUR);
  }
}

function drawPrize(
  raster: Raster2D,
  spin: KeshSpin,
  x: number,
  y: number,
  stages: KeshStages,
): void {
  const { bold, regular } = stages.fonts;
  const prize = spin.tiles[spin.winIndex];
  // Put together at the first frame after the landing and kept in the spin, so later frames don't
  // look the name up again.
  spin.prizeText ??= `${stages.itemName(prize.itemId) ?? UNKNOWN_PRIZE} x${groupThousands(prize.amount)}`;
  write(raster, regular, RECEIVED, x, y + 110, TEXT_COLOUR);
  write(raster, bold, spin.prizeText, x, y + 129, rarityColour(prize, stages));
}

function write(
  raster: Raster2D,
  font: Font,
  text: string,
  x: number,
  y: number,
  colour: number,
): void {
  font.drawEffectCentered(raster, text, x, y, colour, BLACK);
}
