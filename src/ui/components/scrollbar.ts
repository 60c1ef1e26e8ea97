// The bars of scrolled content: an arrow at each end, a trough, and a grip as long as the visible share.
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSprite, type Sprite } from "../../rendering/sprites/sprite";

/** The pieces of all kinds of bars; null for one that is missing. */
export interface ScrollbarSprites {
  /** Per kind the grip's bottom end, the trough, the grip's top end and its middle. */
  readonly part: readonly (Sprite | null)[];
  /** Per kind the up and the down arrow. */
  readonly bar: readonly (Sprite | null)[];
}

// The kinds of bars, each by its first piece.
export const SCROLL_PART_ORDINARY = 0;
export const SCROLL_PART_NEW = 4;
export const SCROLL_PART_TRANSPARENT = 8;
export const SCROLL_PART_GREY = 12;

export const CAP_HEIGHT = 16;
const PIECE_STEP = 5;
const MIN_GRIP = 10;

/**
 * Draws a bar at (x, y) for content that is scrolled down by `scrollPosition` pixels. Without any height
 * there is none.
 */
export function drawScrollbar(
  raster: Raster2D,
  { part, bar }: ScrollbarSprites,
  barHeight: number,
  scrollPosition: number,
  y: number,
  x: number,
  contentHeight: number,
  variant: number,
): void {
  if (barHeight <= 0) return;
  const trough = barHeight - 2 * CAP_HEIGHT;
  const grip = Math.max(Math.trunc((trough * barHeight) / contentHeight), MIN_GRIP);
  const hidden = contentHeight - barHeight;
  const gripTop = y + CAP_HEIGHT + Math.trunc(((trough - grip) * scrollPosition) / hidden);

  // The last piece may reach under the arrow, which comes later.
  const troughPieces = Math.trunc(trough / PIECE_STEP) + 1;
  drawPieces(raster, part[variant + 1], x, y + CAP_HEIGHT, troughPieces);
  draw(raster, part[variant + 2], x, gripTop);
  drawPieces(raster, part[variant + 3], x, gripTop + PIECE_STEP, Math.trunc(grip / PIECE_STEP) - 1);
  draw(raster, part[variant], x, gripTop + grip - PIECE_STEP);

  const arrows = variant / 2;
  draw(raster, bar[arrows], x, y);
  draw(raster, bar[arrows + 1], x, y + barHeight - CAP_HEIGHT);
}

function drawPieces(
  raster: Raster2D,
  piece: Sprite | null | undefined,
  x: number,
  y: number,
  count: number,
): void {
  for (let i = 0; i < count; i++) draw(raster, piece, x, y + i * PIECE_STEP);
}

function draw(raster: Raster2D, piece: Sprite | null | undefined, x: number, y: number): void {
  if (piece) drawSprite(raster, piece, x, y);
}
