// A slow second version of the triangle fills, to check the fast ones against. A triangle becomes a
// list of rows first, then each pixel is worked out on its own; whole-number steps go through big
// integers and are cut to 32 bits afterwards.

export interface Scene {
  width: number;
  height: number;
  pixels: Int32Array;
  depths: Float32Array;
  /**
   * The first column not drawn; it counts only while `restrictEdges` is set, unlike `clipBottom`,
   * which cuts the rows of each outline.
   */
  clipRight: number;
  clipBottom: number;
  originX: number;
  originY: number;
  fieldOfView: number;
  palette: Int32Array;
  restrictEdges: boolean;
  /**
   * The weight of the pixel beneath, out of 256: 0 replaces it, 64 keeps a quarter of it.
   */
  alpha: number;
  /**
   * With false, hidden pixels are drawn too, and their depths are still stored if `withDepth` is
   * set.
   */
  depthCheck: boolean;
  drawHoles: boolean;
  /** False: nothing of the scene's depths is read or written. */
  withDepth: boolean;
}

export type Three = readonly [number, number, number];

export interface Triangle {
  y: Three;
  x: Three;
  z: Three;
}

const single = Math.fround;
/**
 * Wraps to a signed 32-bit number, so 2 ** 31 becomes -(2 ** 31). BigInt throws on a fraction, so
 * only whole numbers may come in.
 */
const int = (value: bigint | number) => Number(BigInt.asIntN(32, BigInt(value)));
const big = (value: number) => BigInt(value);
/**
 * The shift is exact before the cut: 40000 by 16 bits is 2621440000, which wraps to -1673527296.
 */
const shifted = (value: number, bits: number) => int(big(value) << big(bits));
/**
 * Rounds towards zero, so -7 by 2 is -3. A divisor of zero gives 0, which is what level edges in
 * `outline` rely on.
 */
const quotient = (value: number, by: number) => (by === 0 ? 0 : int(big(value) / big(by)));
const product = (a: number, b: number) => int(big(a) * big(b));

class LeftTheBuffer extends Error {}

/** Runs a fill; one that leaves the pixels or a table ends there, with what it has drawn. */
function untilItLeaves(fill: () => void): void {
  try {
    fill();
  } catch (error) {
    if (!(error instanceof LeftTheBuffer)) throw error;
  }
}

// ── The outline ────────────────────────────────────────────────────────────────────────────────

interface Row {
  y: number;
  /** What the left and the right edge carry on this row: the column first. */
  left: number[];
  right: number[];
}

interface Outline {
  /** 0, 1 or 2: the vertex that the rows start from. */
  top: number;
  /** Rows cut off above the buffer. */
  cut: number;
  rows: Row[];
}

/** For each top vertex and sub-case: middle and last vertex, the two upper and the lower edges. */
const AB = 0;
/**
 * These number the entries of `slopes` in `outline`, so both must keep the order 0 to 1, 1 to 2, 2
 * to 0.
 */
const BC = 1;
const CA = 2;
const cases = [
  { top: 0, middle: 1, last: 2, first: CA, second: AB, firstBelow: CA, secondBelow: BC },
  { top: 0, middle: 2, last: 1, first: CA, second: AB, firstBelow: BC, secondBelow: AB },
  { top: 1, middle: 2, last: 0, first: AB, second: BC, firstBelow: AB, secondBelow: CA },
  { top: 1, middle: 0, last: 2, first: AB, second: BC, firstBelow: CA, secondBelow: BC },
  { top: 2, middle: 0, last: 1, first: BC, second: CA, firstBelow: BC, secondBelow: AB },
  { top: 2, middle: 1, last: 0, first: BC, second: CA, firstBelow: AB, secondBelow: CA },
];

/**
 * The rows of a triangle whose vertices carry a column and any number of further values, each with
 * its own number of fraction bits.
 */
function outline(y: Three, carried: Three[], bits: number[], clipBottom: number): Outline {
  // The change per row; swapping the ends changes nothing, as both signs turn. From column 10 on
  // row 5 to column 13 on row 7, with 16 bits, it is 3 * 65536 / 2 = 98304, or one and a half
  // columns.
  const edge = (from: number, to: number) =>
    carried.map((of, i) => quotient(shifted(of[to] - of[from], bits[i]), y[to] - y[from]));
  const slopes = [edge(0, 1), edge(1, 2), edge(2, 0)];
  const at = (vertex: number) => carried.map((of, i) => shifted(of[vertex], bits[i]));

  let top = 2;
  // Of vertices that are equally high, the one with the lower number becomes the top.
  if (y[0] <= y[1] && y[0] <= y[2]) top = 0;
  else if (y[1] <= y[2]) top = 1;
  const nothing = { top, cut: 0, rows: [] };
  if (y[top] >= clipBottom || y[top] === -(2 ** 31)) return nothing;

  // The slopes above come from the uncapped rows, so capping shortens the triangle at the bottom
  // without bending its edges.
  const rowOf = y.map((row) => Math.min(row, clipBottom));
  const [second, third] = [rowOf[(top + 1) % 3], rowOf[(top + 2) % 3]];
  // Even when the vertex after the top is strictly higher than the third, odd otherwise, equal
  // rows included. In even cases the second edge changes at the middle vertex, in odd ones the
  // first.
  const number = top * 2 + (second < third ? 0 : 1);
  const chosen = cases[number];

  // Wrapping once after the multiplication equals wrapping after each added row, so a jump over
  // many rows ends where single steps would.
  const skip = (values: number[], slope: number[], rows: number) =>
    values.map((value, i) => int(big(value) + big(slope[i]) * big(rows)));
  // A top on row -3 gives a cut of 3: both upper edges move on by three rows and the outline
  // starts on row 0.
  const cut = Math.max(0, -rowOf[top]);
  let first = skip(at(top), slopes[chosen.first], cut);
  let other = skip(at(top), slopes[chosen.second], cut);
  rowOf[top] += cut;
  // The lower short edge starts at the middle vertex itself, so it needs a cut of its own if that
  // vertex lies above row 0 as well.
  const cutBelow = Math.max(0, -rowOf[chosen.middle]);
  const shortEdge = number % 2 === 0 ? chosen.secondBelow : chosen.firstBelow;
  const below = skip(at(chosen.middle), slopes[shortEdge], cutBelow);
  rowOf[chosen.middle] += cutBelow;

  const [ab, bc, ca] = slopes.map(([column]) => column);
  const [yA, yB, yC] = rowOf;
  // One test for each case, on column slopes. Where top and middle share a row, the lower edges
  // are compared, and the greater slope is on the left: for (0, 0), (10, 0), (0, 10), CA is 0 and
  // BC is -1 column per row, so the first edge is left. The rows are compared after the cuts, so
  // two vertices above the buffer count as level.
  const firstIsLeft = [
    (yA !== yB && ca < ab) || (yA === yB && ca > bc),
    (yA !== yC && ca < ab) || (yA === yC && bc > ab),
    (yB !== yC && ab < bc) || (yB === yC && ab > ca),
    ab < bc,
    bc < ca,
    bc < ca,
  ][number];

  const rows: Row[] = [];
  // Rows may hold the arrays themselves, because `skip` returns new ones and never changes those
  // already handed out.
  const emit = (row: number) =>
    rows.push({ y: row, left: firstIsLeft ? first : other, right: firstIsLeft ? other : first });
  for (let row = rowOf[top]; row < rowOf[chosen.middle]; row++) {
    emit(row);
    first = skip(first, slopes[chosen.first], 1);
    other = skip(other, slopes[chosen.second], 1);
  }
  // The middle row belongs to the lower part, and the edge that ends there is replaced by one
  // starting exactly at the vertex, free of the rounding gathered above.
  if (number % 2 === 0) other = below;
  else first = below;
  // The last row is left out: a triangle from row 2 to row 5 fills rows 2, 3 and 4.
  for (let row = rowOf[chosen.middle]; row < rowOf[chosen.last]; row++) {
    emit(row);
    first = skip(first, slopes[chosen.firstBelow], 1);
    other = skip(other, slopes[chosen.secondBelow], 1);
  }
  return { top, cut, rows };
}

// ── Depths ─────────────────────────────────────────────────────────────────────────────────────

/** For each row of the outline, the depth of any column: the plane's value one column further on. */
function rowDepths({ x, y, z }: Triangle, { top, cut, rows }: Outline) {
  const baX = single(x[1] - x[0]);
  const baY = single(y[1] - y[0]);
  const caX = single(x[2] - x[0]);
  const caY = single(y[2] - y[0]);
  const baZ = single(z[1] - z[0]);
  const caZ = single(z[2] - z[0]);
  // Every step here is rounded to single precision, so regrouping the terms could change the last
  // bits and with them a depth comparison.
  const div = single(single(baX * caY) - single(caX * baY));
  const slope = single(single(single(baZ * caY) - single(caZ * baY)) / div);
  const increment = single(single(single(caZ * baX) - single(baZ * caX)) / div);
  // With a depth of 100 at column 10 of the top vertex and a slope of 2, this is 82, from which
  // `paintSpan` gets 102 at column 10.
  let depth = single(single(z[top] - single(slope * x[top])) + slope);
  if (cut > 0) depth = single(depth - single(increment * -cut));
  // Adds up row by row, since a multiplication by the row number would round differently.
  const starts = rows.map(() => {
    const start = depth;
    depth = single(depth + increment);
    return start;
  });
  return { slope, starts };
}

// ── Pixels ─────────────────────────────────────────────────────────────────────────────────────

const channelsOf = (rgb: number) => [16, 8, 0].map((bits) => (rgb >> bits) & 0xff);
/**
 * Rounds each channel down on its own, so nothing carries over: 0xff8000 at weight 128 becomes
 * 0x7f4000. The top byte is dropped.
 */
const share = (rgb: number, weight: number) =>
  channelsOf(rgb).reduce((all, channel) => all * 256 + Math.floor((channel * weight) / 256), 0);

interface Paint {
  /** The colour of the next pixel, or null to leave it out. */
  next(): number | null;
  equalDepthPasses: boolean;
  translucent: boolean;
  skipInvisible: boolean;
}

/**
 * Draws the columns from `start` up to but not including `end`; an empty or reversed span draws
 * nothing. `rowDepth` belongs to column 0, not to `start`.
 */
function paintSpan(
  scene: Scene,
  y: number,
  start: number,
  end: number,
  rowDepth: number,
  slope: number,
  paint: Paint,
): void {
  const alpha = paint.translucent ? scene.alpha : 0;
  let depth = single(rowDepth + single(slope * start));
  for (let x = start; x < end; x++) {
    const index = y * scene.width + x;
    // Only the ends of the whole buffer count: without `restrictEdges`, column 105 of a raster 100
    // wide is column 5 of the next row.
    if (index < 0 || index >= scene.pixels.length) throw new LeftTheBuffer();
    // Asked for once per column, hidden or not, because the paints count their pixels in here.
    const rgb = paint.next();
    const stored = scene.depths[index];
    const near = depth < stored || (paint.equalDepthPasses && depth === stored);
    const visible = !scene.withDepth || !scene.depthCheck || near;
    const source = rgb === null ? 0 : share(rgb, 256 - alpha);
    const invisible = paint.skipInvisible && alpha !== 0 && source === 0;
    if (rgb !== null && visible && !invisible) {
      // The weights add up to 256 and both shares round down, so no channel passes 255: at alpha
      // 64, 200 over 100 gives 150 + 25 = 175.
      scene.pixels[index] = alpha === 0 ? rgb : source + share(scene.pixels[index], alpha);
      if (scene.withDepth) scene.depths[index] = depth;
    }
    depth = single(depth + slope);
  }
}

const clampSpan = (scene: Scene, start: number, end: number) =>
  scene.restrictEdges ? [Math.max(start, 0), Math.min(end, scene.clipRight)] : [start, end];

/**
 * Twice the area, signed by the winding of the vertices and cut to 32 bits; 0 when they lie on one
 * line.
 */
const area = ({ x, y }: Triangle) =>
  int(big(x[1] - x[0]) * big(y[2] - y[0]) - big(x[2] - x[0]) * big(y[1] - y[0]));

// ── Fills ──────────────────────────────────────────────────────────────────────────────────────

export function flat(scene: Scene, triangle: Triangle, rgb: number): void {
  if (!scene.withDepth && area(triangle) === 0) return;
  untilItLeaves(() => {
    const shape = outline(triangle.y, [triangle.x], [16], scene.clipBottom);
    const { slope, starts } = rowDepths(triangle, shape);
    shape.rows.forEach(({ y, left, right }, row) => {
      const [start, end] = clampSpan(scene, left[0] >> 16, right[0] >> 16);
      paintSpan(scene, y, start, end, starts[row], slope, {
        next: () => rgb,
        equalDepthPasses: false,
        translucent: true,
        skipInvisible: false,
      });
    });
  });
}

/** Interpolates the red, green and blue of the three vertices' palette colours. */
export function gouraud(scene: Scene, triangle: Triangle, hsl: Three): void {
  // With depths, one vertex of negative depth drops the whole triangle, while the area is not
  // looked at.
  if (scene.withDepth ? Math.min(...triangle.z) < 0 : area(triangle) === 0) return;
  untilItLeaves(() => {
    const colours = hsl.map((index) => channelsOf(scene.palette[index]));
    const channels = [0, 1, 2].map((i): Three => [colours[0][i], colours[1][i], colours[2][i]]);
    const shape = outline(
      triangle.y,
      [triangle.x, ...channels],
      [16, 16, 16, 16],
      scene.clipBottom,
    );
    const { slope, starts } = rowDepths(triangle, shape);
    shape.rows.forEach(({ y, left, right }, row) => {
      const from = left[0] >> 16;
      const to = right[0] >> 16;
      if (from >= to) return;
      // Taken over the unclipped width, so that clipping doesn't alter the gradient; `pixel` then
      // starts at the number of columns clipped off on the left.
      const steps = left.map((value, i) => quotient(int(right[i] - value), to - from));
      const [start, end] = clampSpan(scene, from, to);
      let pixel = start - from;
      paintSpan(scene, y, start, end, starts[row], slope, {
        next() {
          const at = (i: number) => (int(big(left[i]) + big(steps[i]) * big(pixel)) >> 16) & 0xff;
          const rgb = at(1) * 65536 + at(2) * 256 + at(3);
          pixel++;
          return rgb;
        },
        equalDepthPasses: true,
        translucent: true,
        skipInvisible: scene.withDepth,
      });
    });
  });
}

/** Interpolates the palette index itself, for every pixel or for bands of four. */
export function hslGouraud(scene: Scene, triangle: Triangle, hsl: Three, banded: boolean): void {
  if (area(triangle) === 0) return;
  // Values carry 8 fraction bits: index 300 leaves the outline as 300 << 15, is 76800 after the
  // shift by 7, and 300 again here. An index outside the palette ends the fill.
  const resolve = (value: number) => {
    const index = value >> 8;
    if (index < 0 || index >= scene.palette.length) throw new LeftTheBuffer();
    return scene.palette[index];
  };
  untilItLeaves(() => {
    const shape = outline(triangle.y, [triangle.x, hsl], [16, 15], scene.clipBottom);
    for (const { y, left, right } of shape.rows) {
      const [from, to] = [left[0] >> 16, right[0] >> 16];
      const [first, last] = [left[1] >> 7, right[1] >> 7];
      if (from >= to) continue;
      const difference = int(last - first);
      let step = quotient(difference, to - from);
      if (banded && scene.restrictEdges && to - from <= 3) step = 0;
      const [start, end] = clampSpan(scene, from, to);
      if (start >= end) continue;
      const value = int(big(first) + big(step) * big(start - from));
      const bands = (end - start) >> 2;
      let bandStep = int(step * 4);
      // Here the difference is spread over the bands by a rounded reciprocal: 1000 over 20 columns
      // is 5 bands, 6553 * 1000 >> 15 = 199, where four plain steps would give 200.
      if (banded && !scene.restrictEdges) {
        if (bands >= 512) throw new LeftTheBuffer();
        bandStep = bands === 0 ? 0 : product(difference, Math.floor(32768 / bands)) >> 15;
      }
      let pixel = 0;
      // The copy shares the pixel array, so the drawing reaches the caller's scene while its
      // depths stay untouched.
      paintSpan({ ...scene, withDepth: false }, y, start, end, 0, 0, {
        next() {
          const [each, count] = banded ? [bandStep, pixel >> 2] : [step, pixel];
          pixel++;
          return resolve(int(big(value) + big(each) * big(count)));
        },
        equalDepthPasses: false,
        translucent: true,
        skipInvisible: false,
      });
    }
  });
}

/** The corners of the texture in view space: origin, end of its columns, end of its rows. */
export interface TextureCorners {
  x: Three;
  y: Three;
  z: Three;
}

export function textured(
  scene: Scene,
  triangle: Triangle,
  shades: Three,
  corners: TextureCorners,
  texels: Int32Array,
): void {
  const doubled = area(triangle);
  if (doubled === 0) return;
  const { x, y } = triangle;
  const [dc2, dc3] = [shades[1] - shades[0], shades[2] - shades[0]];
  // The change of light per column or row, with 9 fraction bits. Lights 0, 100, 0 at (0, 0), (10,
  // 0), (0, 10) give 1000 * 512 / 100 = 5120 across, or 10 a column.
  const gradient = (a: number, b: number, c: number, d: number) =>
    quotient(shifted(int(big(a) * big(b) - big(c) * big(d)), 9), doubled);
  const shadeX = gradient(dc2, y[2] - y[0], dc3, y[1] - y[0]);
  const shadeY = gradient(dc3, x[1] - x[0], dc2, x[2] - x[0]);

  const point = (i: number) => [corners.x[i], corners.y[i], corners.z[i]].map(big);
  const [p, m, n] = [point(0), point(1), point(2)];
  const u = p.map((value, i) => value - m[i]);
  const v = n.map((value, i) => value - p[i]);
  const fov = big(scene.fieldOfView);
  // Each cross product is one plane: the two texture positions, then their common divisor.
  // `across` has three more bits than `down` because it is the change over eight columns.
  const planes = [cross(v, p), cross(u, p), cross(v, u)].map(([across, down, base]) => ({
    base: int(base << 14n),
    across: int((across * 2n ** 17n) / fov),
    down: int((down * 2n ** 14n) / fov),
  }));

  untilItLeaves(() => {
    const shape = outline(triangle.y, [triangle.x], [14], scene.clipBottom);
    const { slope, starts } = rowDepths(triangle, shape);
    const { top, cut } = shape;
    const topShade = big(shadeX) + (big(shades[top]) << 9n) - big(triangle.x[top]) * big(shadeX);

    shape.rows.forEach(({ y, left, right }, row) => {
      const [start, end] = clampSpan(scene, left[0] >> 14, right[0] >> 14);
      const rowShade = topShade + big(shadeY) * big(cut + row);
      // The texture position and the light are worked out at every eighth column only.
      const position = (group: number) => {
        const [a, b, w] = planes.map(({ base, across, down }) => {
          const rowStart = big(base) + big(down) * big(y - scene.originY);
          const toStart = big(across >> 3) * big(start - scene.originX);
          return int(rowStart + toStart + big(across) * big(group));
        });
        const column = quotient(a, w >> 14);
        // Columns have 7 fraction bits, so 16256 is column 127. Rows aren't limited here; the mask
        // in `index` wraps them instead.
        return [Math.min(Math.max(column, 0), 16256), quotient(b, w >> 14)];
      };
      let pixel = 0;
      paintSpan(scene, y, start, end, starts[row], slope, {
        next() {
          const group = pixel >> 3;
          const [fromU, fromV] = position(group);
          const [toU, toV] = position(group + 1);
          // Column and row share one word and move by one addition, the column from bit 18 up, so
          // a row that falls below 0 borrows from the column.
          const step = ((toV - fromV) >> 3) + shifted((toU - fromU) >> 3, 18);
          const packed = int((big(fromU) << 18n) + big(fromV) + big(step) * big(pixel - group * 8));
          pixel++;
          const index = ((packed >> 7) & 127) * 128 + (packed >>> 25);
          if (index >= texels.length) throw new LeftTheBuffer();
          if (texels[index] === 0 && !scene.drawHoles) return null;
          // The shift leaves twice the light value: 64 becomes 128, which halves the texel. The
          // level stays the same for eight pixels.
          return shade(texels[index], int(rowShade + big(shadeX) * big(start + group * 8)) >> 8);
        },
        equalDepthPasses: false,
        translucent: false,
        skipInvisible: false,
      });
    });
  });
}

const cross = (a: bigint[], b: bigint[]) => [
  a[1] * b[2] - a[2] * b[1],
  a[2] * b[0] - a[0] * b[2],
  a[0] * b[1] - a[1] * b[0],
];

/** The light may leave 0 to 256 on an edge, so the products are masked as words, not per channel. */
function shade(texel: number, level: number): number {
  const green = int(big(level) * big(texel & 0xff00)) & 0xff0000;
  // Red can reach the sign bit, so the sum may be negative; the unsigned shift afterwards brings
  // back a plain colour.
  const redBlue = int(big(level) * big(texel & 0xff00ff)) & 0xff00ff00;
  return int(green + redBlue) >>> 8;
}
