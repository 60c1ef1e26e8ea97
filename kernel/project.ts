import { firstLanes } from "./pixels";

/** Nothing is projected that lies nearer than this. */
const NEAR_PLANE: i32 = 50;

/**
 * Projects the vertices of a model that stands in the scene, the compiled twin of `projectPlaced` in
 * `ModelProjector`. Their x, y and z are read from three columns at `model`, `stride` bytes apart. At
 * `view` are written: column and row on the screen, the depth from the model's origin, the depth, and
 * the place in view space. Tells whether all of them lie behind the near plane, else those are no good.
 */
export function project(
  model: usize,
  view: usize,
  stride: usize,
  count: i32,
  isTurned: bool,
  sine: i32,
  cosine: i32,
  offsetX: i32,
  offsetY: i32,
  offsetZ: i32,
  originDepth: i32,
  pitchSin: i32,
  pitchCos: i32,
  yawSin: i32,
  yawCos: i32,
  fieldOfView: i32,
  originViewX: i32,
  originViewY: i32,
): bool {
  let tooNear = i32x4.splat(0);
  for (let vertex = 0; vertex < count; vertex += 4) {
    const at = (<usize>vertex) << 2;
    let x = v128.load(model + at);
    let y = v128.load(model + stride + at);
    let z = v128.load(model + 2 * stride + at);
    if (isTurned) {
      const turned = mulAddShift16(z, sine, x, cosine);
      z = mulSubShift16(z, cosine, x, sine);
      x = turned;
    }
    x = i32x4.add(x, i32x4.splat(offsetX));
    y = i32x4.add(y, i32x4.splat(offsetY));
    z = i32x4.add(z, i32x4.splat(offsetZ));
    const viewX = mulAddShift16(z, yawSin, x, yawCos);
    z = mulSubShift16(z, yawCos, x, yawSin);
    const viewY = mulSubShift16(y, pitchCos, z, pitchSin);
    const viewZ = mulAddShift16(y, pitchSin, z, pitchCos);
    const isNear = i32x4.lt_s(viewZ, i32x4.splat(NEAR_PLANE));
    tooNear = v128.or(tooNear, firstLanes(isNear, count - vertex));

    const into = view + at;
    v128.store(into, onScreen(viewX, fieldOfView, viewZ, originViewX));
    v128.store(into + stride, onScreen(viewY, fieldOfView, viewZ, originViewY));
    v128.store(into + 2 * stride, i32x4.sub(viewZ, i32x4.splat(originDepth)));
    v128.store(into + 3 * stride, viewZ);
    v128.store(into + 4 * stride, viewX);
    v128.store(into + 5 * stride, viewY);
    v128.store(into + 6 * stride, viewZ);
  }
  return !v128.any_true(tooNear);
}

function mulAddShift16(a: v128, b: i32, c: v128, d: i32): v128 {
  const sum = i32x4.add(i32x4.mul(a, i32x4.splat(b)), i32x4.mul(c, i32x4.splat(d)));
  return i32x4.shr_s(sum, 16);
}

function mulSubShift16(a: v128, b: i32, c: v128, d: i32): v128 {
  const difference = i32x4.sub(i32x4.mul(a, i32x4.splat(b)), i32x4.mul(c, i32x4.splat(d)));
  return i32x4.shr_s(difference, 16);
}

/** Doubles are fine enough to divide whole numbers and round them towards zero. */
function onScreen(offsets: v128, fieldOfView: i32, depths: v128, origin: i32): v128 {
  const scaled = i32x4.mul(offsets, i32x4.splat(fieldOfView));
  const low = f64x2.div(f64x2.convert_low_i32x4_s(scaled), f64x2.convert_low_i32x4_s(depths));
  const high = f64x2.div(
    f64x2.convert_low_i32x4_s(upper(scaled)),
    f64x2.convert_low_i32x4_s(upper(depths)),
  );
  const pixels = i64x2.shuffle(
    i32x4.trunc_sat_f64x2_s_zero(low),
    i32x4.trunc_sat_f64x2_s_zero(high),
    0,
    2,
  );
  return i32x4.add(pixels, i32x4.splat(origin));
}

/** The last two lanes in the place of the first two. */
function upper(lanes: v128): v128 {
  return i64x2.shuffle(lanes, lanes, 1, 1);
}
