// The ground of a tile with a floor of one piece: two triangles between its four corners, which are
// projected as four lanes of a vector. The compiled twin of `drawUnderlay`.
import { gouraud, textured } from "./fills";

const TILE_UNITS: i32 = 128;
const NEAR_PLANE: i32 = 50;
/** What `plain` answers. */
const CLICKED: i32 = 1;
const HOVERED: i32 = 2;

// What all tiles of a frame have in common.
let depths: usize = 0;
let width: i32 = 0;
let pixelCount: i32 = 0;
let clipRight: i32 = 0;
let clipBottom: i32 = 0;
let lastX: i32 = 0;
let originX: i32 = 0;
let originY: i32 = 0;
let fieldOfView: i32 = 0;
let pitchSin: i32 = 0;
let pitchCos: i32 = 0;
let yawSin: i32 = 0;
let yawCos: i32 = 0;
let clickX: i32 = 0;
let clickY: i32 = 0;
let mouseX: i32 = 0;
let mouseY: i32 = 0;

/** Begins a frame. */
export function view(
  depthsAt: usize,
  rasterWidth: i32,
  rasterPixels: i32,
  right: i32,
  bottom: i32,
  viewRight: i32,
  axisX: i32,
  axisY: i32,
  focalLength: i32,
  sinOfPitch: i32,
  cosOfPitch: i32,
  sinOfYaw: i32,
  cosOfYaw: i32,
  clickedX: i32,
  clickedY: i32,
  pointerX: i32,
  pointerY: i32,
): void {
  depths = depthsAt;
  width = rasterWidth;
  pixelCount = rasterPixels;
  clipRight = right;
  clipBottom = bottom;
  lastX = viewRight;
  originX = axisX;
  originY = axisY;
  fieldOfView = focalLength;
  pitchSin = sinOfPitch;
  pitchCos = cosOfPitch;
  yawSin = sinOfYaw;
  yawCos = cosOfYaw;
  clickX = clickedX;
  clickY = clickedY;
  mouseX = pointerX;
  mouseY = pointerY;
}

/**
 * Draws the tile whose south-west corner lies so far from the camera. Heights, and colours or light levels,
 * are those of the corners from the south-west one on, by way of the south-east one. Without `texels` it is
 * painted in colours. Answers whether the click and the pointer are on it.
 */
export function plain(
  west: i32,
  south: i32,
  downSW: i32,
  downSE: i32,
  downNE: i32,
  downNW: i32,
  shadeSW: i32,
  shadeSE: i32,
  shadeNE: i32,
  shadeNW: i32,
  texels: usize,
  drawHoles: bool,
  flat: bool,
): i32 {
  const x = i32x4.add(i32x4.splat(west), i32x4(0, TILE_UNITS, TILE_UNITS, 0));
  const z = i32x4.add(i32x4.splat(south), i32x4(0, 0, TILE_UNITS, TILE_UNITS));
  let y = i32x4.splat(downSW);
  y = i32x4.replace_lane(y, 1, downSE);
  y = i32x4.replace_lane(y, 2, downNE);
  y = i32x4.replace_lane(y, 3, downNW);
  const ahead = turned(z, yawCos, x, -yawSin);
  const depth = turned(y, pitchSin, ahead, pitchCos);
  if (v128.any_true(i32x4.lt_s(depth, i32x4.splat(NEAR_PLANE)))) return 0;
  const across = turned(z, yawSin, x, yawCos);
  const down = turned(y, pitchCos, ahead, -pitchSin);
  const screenX = i32x4.add(onScreen(across, depth), i32x4.splat(originX));
  const screenY = i32x4.add(onScreen(down, depth), i32x4.splat(originY));

  const xSW = i32x4.extract_lane(screenX, 0);
  const xSE = i32x4.extract_lane(screenX, 1);
  const xNE = i32x4.extract_lane(screenX, 2);
  const xNW = i32x4.extract_lane(screenX, 3);
  const ySW = i32x4.extract_lane(screenY, 0);
  const ySE = i32x4.extract_lane(screenY, 1);
  const yNE = i32x4.extract_lane(screenY, 2);
  const yNW = i32x4.extract_lane(screenY, 3);
  const zSW = i32x4.extract_lane(depth, 0);
  const zSE = i32x4.extract_lane(depth, 1);
  const zNE = i32x4.extract_lane(depth, 2);
  const zNW = i32x4.extract_lane(depth, 3);
  const acrossSW = i32x4.extract_lane(across, 0);
  const acrossSE = i32x4.extract_lane(across, 1);
  const acrossNE = i32x4.extract_lane(across, 2);
  const acrossNW = i32x4.extract_lane(across, 3);
  const downwardSW = i32x4.extract_lane(down, 0);
  const downwardSE = i32x4.extract_lane(down, 1);
  const downwardNE = i32x4.extract_lane(down, 2);
  const downwardNW = i32x4.extract_lane(down, 3);

  // A texture lies on a flat tile as a whole, and on every triangle of a slope by itself.
  // biome-ignore format: the triangle, then where its texture lies
  const hits = triangle(
    yNE, yNW, ySE, xNE, xNW, xSE, shadeNE, shadeNW, shadeSE, zNE, zNW, zSE, texels, drawHoles,
    flat ? acrossSW : acrossNE, flat ? acrossSE : acrossNW, flat ? acrossNW : acrossSE,
    flat ? downwardSW : downwardNE, flat ? downwardSE : downwardNW, flat ? downwardNW : downwardSE,
    flat ? zSW : zNE, flat ? zSE : zNW, flat ? zNW : zSE,
  );
  // biome-ignore format: the triangle, then where its texture lies
  return hits | triangle(
    ySW, ySE, yNW, xSW, xSE, xNW, shadeSW, shadeSE, shadeNW, zSW, zSE, zNW, texels, drawHoles,
    acrossSW, acrossSE, acrossNW, downwardSW, downwardSE, downwardNW, zSW, zSE, zNW,
  );
}

/** (a x b + c x d) / 65536: a turn by a fixed-point sine and cosine. */
function turned(a: v128, b: i32, c: v128, d: i32): v128 {
  const sum = i32x4.add(i32x4.mul(a, i32x4.splat(b)), i32x4.mul(c, i32x4.splat(d)));
  return i32x4.shr_s(sum, 16);
}

/** Offsets from the view axis in pixels. Two lanes at a time, since only floats can be divided. */
function onScreen(offsets: v128, depth: v128): v128 {
  const scaled = i32x4.mul(offsets, i32x4.splat(fieldOfView));
  const west = quotients(scaled, depth);
  const east = quotients(i64x2.shuffle(scaled, scaled, 1, 1), i64x2.shuffle(depth, depth, 1, 1));
  return i64x2.shuffle(west, east, 0, 2);
}

function quotients(values: v128, divisors: v128): v128 {
  return i32x4.trunc_sat_f64x2_s_zero(
    f64x2.div(f64x2.convert_low_i32x4_s(values), f64x2.convert_low_i32x4_s(divisors)),
  );
}

function triangle(
  yA: i32,
  yB: i32,
  yC: i32,
  xA: i32,
  xB: i32,
  xC: i32,
  shadeA: i32,
  shadeB: i32,
  shadeC: i32,
  zA: i32,
  zB: i32,
  zC: i32,
  texels: usize,
  drawHoles: bool,
  xP: i32,
  xM: i32,
  xN: i32,
  yP: i32,
  yM: i32,
  yN: i32,
  zP: i32,
  zM: i32,
  zN: i32,
): i32 {
  const isFront = (xA - xB) * (yC - yB) - (yA - yB) * (xC - xB) > 0;
  if (!isFront) return 0;
  const clicked = isInside(clickX, clickY, yA, yB, yC, xA, xB, xC) ? CLICKED : 0;
  const hovered = isInside(mouseX, mouseY, yA, yB, yC, xA, xB, xC) ? HOVERED : 0;
  const hits = clicked | hovered;
  if (isBeside(xA, xB, xC, lastX) || isBeside(yA, yB, yC, clipBottom)) return hits;
  const restrictEdges = min(xA, min(xB, xC)) < 0 || max(xA, max(xB, xC)) > lastX;
  if (texels === 0) {
    // biome-ignore format: the raster, then the triangle
    gouraud(
      depths, width, pixelCount, clipRight, clipBottom, restrictEdges, false, 0,
      yA, yB, yC, xA, xB, xC, shadeA, shadeB, shadeC, zA, zB, zC,
    );
  } else {
    // biome-ignore format: the raster, then the triangle
    textured(
      depths, width, pixelCount, clipRight, clipBottom, restrictEdges, false,
      originX, originY, fieldOfView, texels, drawHoles,
      yA, yB, yC, xA, xB, xC, shadeA, shadeB, shadeC,
      xP, xM, xN, yP, yM, yN, zP, zM, zN, zA, zB, zC,
    );
  }
  return hits;
}

/** Whether a triangle lies before 0 or beyond the limit as a whole. */
function isBeside(a: i32, b: i32, c: i32, limit: i32): bool {
  return max(a, max(b, c)) < 0 || min(a, min(b, c)) > limit;
}

/** Whether a point lies in a triangle or on its edge. */
function isInside(x: i32, y: i32, yA: i32, yB: i32, yC: i32, xA: i32, xB: i32, xC: i32): bool {
  const ab = sideOf(x, y, xA, yA, xB, yB);
  const bc = sideOf(x, y, xB, yB, xC, yC);
  const ca = sideOf(x, y, xC, yC, xA, yA);
  return (ab >= 0 && bc >= 0 && ca >= 0) || (ab <= 0 && bc <= 0 && ca <= 0);
}

/** In 64 bits: corners next to the camera lie far outside of the view. */
function sideOf(x: i32, y: i32, xA: i32, yA: i32, xB: i32, yB: i32): i64 {
  return i64(xB - xA) * i64(y - yA) - i64(yB - yA) * i64(x - xA);
}
