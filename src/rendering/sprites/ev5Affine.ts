// The quad that a turned sprite covers, and the walk over it. The corners are worked out in single
// precision, rounded after every operation, and the walk steps through the sprite in 12-bit fixed
// point: the pictures depend on both.
import { toVmInt } from "../../core/vmMath";
import type { Ev5DrawTarget, Ev5Sprite } from "./ev5Sprite";
import type { SpanWriter } from "./ev5Writers";

const single = Math.fround;

/** Fractional bits of a position in the sprite. */
const TEXEL_BITS = 12;
const TEXEL = 1 << TEXEL_BITS;

/** The quad that was set up last: one record for all sprites, read by the walk that follows at once. */
const affineState = {
  /** Where the first row starts in the target. */
  rowOffset: 0,
  /** How the position in the sprite moves for each column and each row of the target. */
  uPerColumn: 0,
  vPerColumn: 0,
  uPerRow: 0,
  vPerRow: 0,
  /** The position at the first pixel of the first row. */
  startU: 0,
  startV: 0,
  columns: 0,
  rows: 0,
};

/**
 * Sets up the quad whose corners show the padded rectangle's top-left (origin), top-right (top) and
 * bottom-left (left). Answers whether any of it lies in the clip; if not, the state stays.
 */
export function setupAffine(
  sprite: Ev5Sprite,
  target: Ev5DrawTarget,
  originX: number,
  originY: number,
  topX: number,
  topY: number,
  leftX: number,
  leftY: number,
): boolean {
  const { width, height, paddedWidth, paddedHeight } = sprite;
  let ox = originX;
  let oy = originY;
  let tx = topX;
  let ty = topY;
  let lx = leftX;
  let ly = leftY;
  if (paddedWidth !== width || paddedHeight !== height) {
    const { padLeft, padTop, padRight, padBottom } = sprite;
    // From the padded rectangle to the pixels, along the quad's own edges.
    const acrossX = single(single(tx - ox) / paddedWidth);
    const acrossY = single(single(ty - oy) / paddedWidth);
    const downX = single(single(lx - ox) / paddedHeight);
    const downY = single(single(ly - oy) / paddedHeight);
    ox = moved(ox, acrossX, padLeft, downX, padTop);
    oy = moved(oy, acrossY, padLeft, downY, padTop);
    tx = moved(tx, acrossX, -padRight, downX, padTop);
    ty = moved(ty, acrossY, -padRight, downY, padTop);
    lx = moved(lx, acrossX, padLeft, downX, -padBottom);
    ly = moved(ly, acrossY, padLeft, downY, -padBottom);
  }
  const topEdgeX = single(tx - ox);
  const topEdgeY = single(ty - oy);
  const leftEdgeX = single(lx - ox);
  const leftEdgeY = single(ly - oy);
  const farX = single(lx + topEdgeX);
  const farY = single(ty + leftEdgeY);

  const minX = Math.max(Math.min(ox, tx, lx, farX), target.leftX);
  const maxX = Math.min(Math.max(ox, tx, lx, farX), target.bottomX);
  const minY = Math.max(Math.min(oy, ty, ly, farY), target.topY);
  const maxY = Math.min(Math.max(oy, ty, ly, farY), target.bottomY);
  if (minX >= maxX || minY >= maxY) return false;

  const areaTop = single(single(topEdgeX * leftEdgeY) - single(topEdgeY * leftEdgeX));
  const areaLeft = single(single(leftEdgeX * topEdgeY) - single(leftEdgeY * topEdgeX));
  const uPerColumn = texelStep(leftEdgeY, width, areaTop);
  const vPerColumn = texelStep(topEdgeY, height, areaLeft);
  const uPerRow = texelStep(leftEdgeX, width, areaLeft);
  const vPerRow = texelStep(topEdgeX, height, areaTop);

  const startX16 = fromCentre16(minX, ox, tx, lx, farX);
  const startY16 = fromCentre16(minY, oy, ty, ly, farY);
  const rowU = ((width >> 1) << TEXEL_BITS) + (Math.imul(startY16, uPerRow) >> 4);
  const rowV = ((height >> 1) << TEXEL_BITS) + (Math.imul(startY16, vPerRow) >> 4);

  affineState.rowOffset = toVmInt(single(Math.imul(toVmInt(minY), target.width) + minX));
  affineState.uPerColumn = uPerColumn;
  affineState.vPerColumn = vPerColumn;
  affineState.uPerRow = uPerRow;
  affineState.vPerRow = vPerRow;
  affineState.startU = (rowU + (Math.imul(startX16, uPerColumn) >> 4)) | 0;
  affineState.startV = (rowV + (Math.imul(startX16, vPerColumn) >> 4)) | 0;
  affineState.columns = -toVmInt(single(minX - maxX));
  affineState.rows = -toVmInt(single(minY - maxY));
  return true;
}

function moved(
  corner: number,
  across: number,
  columns: number,
  down: number,
  rows: number,
): number {
  return single(corner + single(single(across * columns) + single(down * rows)));
}

function texelStep(edge: number, size: number, area: number): number {
  return toVmInt(single(single(single(edge * TEXEL) * size) / area));
}

/** How far the centre of the first pixel lies from the middle of the four corners, in sixteenths. */
function fromCentre16(start: number, a: number, b: number, c: number, d: number): number {
  const middle = single(single(single(single(a + b) + c) + d) / 4);
  return toVmInt(single(single(single(start * 16) + 8) - single(middle * 16)));
}

/** Draws the quad that `setupAffine` left, `width` x `height` being the size of the source. */
export function affineBlit(
  target: Ev5DrawTarget,
  source: Int32Array,
  width: number,
  height: number,
  write: SpanWriter,
): void {
  const { uPerColumn: uStep, vPerColumn: vStep, uPerRow, vPerRow, columns, rows } = affineState;
  const { pixels, width: stride } = target;
  const endU = width << TEXEL_BITS;
  const endV = height << TEXEL_BITS;
  const walk = { u: 0, v: 0, uStep, vStep, bits: TEXEL_BITS, width };
  let { startU, startV, rowOffset } = affineState;
  for (let row = 0; row < rows; row++) {
    const first = Math.max(firstInside(startU, uStep, endU), firstInside(startV, vStep, endV));
    const end = Math.min(columns, endInside(startU, uStep, endU), endInside(startV, vStep, endV));
    if (first < end) {
      walk.u = startU + first * uStep;
      walk.v = startV + first * vStep;
      write(pixels, rowOffset + first, rowOffset + end, source, walk);
    }
    if (vStep !== 0 || uStep > 0) startU = (startU + uPerRow) | 0;
    if (uStep !== 0) startV = (startV + vPerRow) | 0;
    rowOffset += stride;
  }
}

/** The first step at which a position has come within 0 to `end`; it may leave again at once. */
function firstInside(start: number, step: number, end: number): number {
  if (step > 0) return start < 0 ? Math.ceil(-start / step) : 0;
  if (step < 0) return start >= end ? Math.floor((start - end) / -step) + 1 : 0;
  return 0;
}

/** The step at which it has left on the other side. */
function endInside(start: number, step: number, end: number): number {
  if (step > 0) return Math.ceil((end - start) / step);
  if (step < 0) return Math.floor(start / -step) + 1;
  return start >= 0 && start < end ? Number.POSITIVE_INFINITY : 0;
}
