// Changes models in place: turns and moves them, replaces their colours, and measures them.
//
// Coordinates are 32-bit integers that wrap. Angles are in 2048ths of a turn.
import { ANGLE_MASK, COSINE, mulAddShift16, mulSubShift16, SINE } from "../../core/trig";
import { toVmByte, toVmInt, toVmShort } from "../../core/vmMath";
import { FLAT_FACE, HIDDEN_FACE, type Model } from "./model";

// ── Bounds. ──

/** Rounds radii up, save those that pass a whole number by less than a hundredth. */
const CEIL_BIAS = 0.99;
const LEAST_PICK_EXTENT = 32;
const SINGLE_TILE_MARGIN = 8;

/** Marks the bounds as stale; to be called whenever vertices have moved. */
export function resetBounds(model: Model): void {
  model.boundsType = 0;
  model.extremeX = -1;
}

/** Measures height and radii, unless they are up to date. */
export function calculateDiagonals(model: Model): void {
  if (model.boundsType === 1) return;
  model.boundsType = 1;
  const { verticesCount, verticesX, verticesZ } = model;
  let greatest = 0;
  for (let vertex = 0; vertex < verticesCount; vertex++) {
    const x = verticesX[vertex];
    const z = verticesZ[vertex];
    const square = (Math.imul(x, x) + Math.imul(z, z)) | 0;
    if (square > greatest) greatest = square;
  }
  model.diagonal2DAboveOrigin = radius(greatest);
  normalise(model);
}

/** Measures heights and radii anew after the vertices moved up or down only. */
export function normalise(model: Model): void {
  const { verticesCount, verticesY, diagonal2DAboveOrigin } = model;
  let lowest = 0;
  let highest = 0;
  for (let vertex = 0; vertex < verticesCount; vertex++) {
    const y = verticesY[vertex];
    if (y > lowest) lowest = y;
    if (y < highest) highest = y;
  }
  model.modelHeight = -highest | 0;
  model.maxY = lowest;
  const flat = Math.imul(diagonal2DAboveOrigin, diagonal2DAboveOrigin);
  const above = radius((flat + Math.imul(highest, highest)) | 0);
  model.diagonal3DAboveOrigin = above;
  model.diagonal3D = (above + radius((flat + Math.imul(lowest, lowest)) | 0)) | 0;
}

/** The root of a sum that may have wrapped to a negative one, which counts as 0. */
const radius = (square: number): number => toVmInt(Math.sqrt(square) + CEIL_BIAS);

/**
 * Measures how far the vertices below `highest` reach, or all of them where it isn't known. The `max`
 * fields take the least values.
 */
export function calculateBounds(model: Model): void {
  const { highest, verticesCount, verticesX, verticesY, verticesZ } = model;
  const count = highest === 0 ? verticesCount : Math.min(highest, verticesCount);
  model.maxX667 = leastOf(verticesX, count);
  model.minX667 = greatestOf(verticesX, count);
  model.maxY667 = leastOf(verticesY, count);
  model.minY667 = greatestOf(verticesY, count);
  model.maxZ667 = leastOf(verticesZ, count);
  model.minZ667 = greatestOf(verticesZ, count);
}

function leastOf(values: Int32Array, count: number): number {
  let least = 32767;
  for (let i = 0; i < count; i++) if (values[i] < least) least = values[i];
  return toVmShort(least);
}

function greatestOf(values: Int32Array, count: number): number {
  let greatest = -32768;
  for (let i = 0; i < count; i++) if (values[i] > greatest) greatest = values[i];
  return toVmShort(greatest);
}

/** Measures the box in which the pointer picks the model, unless it fits and was turned like this. */
export function calculateBoundingBox(model: Model, orientation: number): void {
  if (model.extremeX !== -1 && model.boxOrientation === orientation) return;
  model.boxOrientation = orientation;
  const { verticesCount, verticesX, verticesY, verticesZ } = model;
  const sine = SINE[orientation & ANGLE_MASK];
  const cosine = COSINE[orientation & ANGLE_MASK];
  let minX = 0;
  let maxX = 0;
  let minY = 0;
  let maxY = 0;
  let minZ = 0;
  let maxZ = 0;
  for (let vertex = 0; vertex < verticesCount; vertex++) {
    const x = mulAddShift16(verticesX[vertex], cosine, verticesZ[vertex], sine);
    const y = verticesY[vertex];
    const z = mulSubShift16(verticesZ[vertex], cosine, verticesX[vertex], sine);
    if (x < minX) minX = x;
    if (x > maxX) maxX = x;
    if (y < minY) minY = y;
    if (y > maxY) maxY = y;
    if (z < minZ) minZ = z;
    if (z > maxZ) maxZ = z;
  }
  const margin = model.singleTile ? SINGLE_TILE_MARGIN : 0;
  model.centerX = half(maxX + minX);
  model.centerY = half(maxY + minY);
  model.centerZ = half(maxZ + minZ);
  model.extremeX = Math.max(half(maxX - minX + 1), LEAST_PICK_EXTENT) + margin;
  model.extremeY = half(maxY - minY + 1);
  model.extremeZ = Math.max(half(maxZ - minZ + 1), LEAST_PICK_EXTENT) + margin;
}

const half = (sum: number): number => ((sum | 0) / 2) | 0;

// ── Geometry. ──

export function rotateX(model: Model, angle: number): void {
  turn(model, model.verticesZ, model.verticesY, angle);
}

export function rotateY(model: Model, angle: number): void {
  turn(model, model.verticesX, model.verticesZ, angle);
}

export function rotateZ(model: Model, angle: number): void {
  turn(model, model.verticesX, model.verticesY, angle);
}

function turn(model: Model, first: Int32Array, second: Int32Array, angle: number): void {
  const sine = SINE[angle & ANGLE_MASK];
  const cosine = COSINE[angle & ANGLE_MASK];
  for (let vertex = 0; vertex < model.verticesCount; vertex++) {
    const p = first[vertex];
    const q = second[vertex];
    first[vertex] = mulAddShift16(q, sine, p, cosine);
    second[vertex] = mulSubShift16(q, cosine, p, sine);
  }
  resetBounds(model);
}

/** Quarter turns about the vertical axis are exact, unlike those of `rotateY`. */
export function rotate90(model: Model): void {
  const { verticesCount, verticesX, verticesZ } = model;
  for (let vertex = 0; vertex < verticesCount; vertex++) {
    const x = verticesX[vertex];
    verticesX[vertex] = verticesZ[vertex];
    verticesZ[vertex] = -x;
  }
  resetBounds(model);
}

export function rotate180(model: Model): void {
  const { verticesCount, verticesX, verticesZ } = model;
  for (let vertex = 0; vertex < verticesCount; vertex++) {
    verticesX[vertex] = -verticesX[vertex];
    verticesZ[vertex] = -verticesZ[vertex];
  }
  resetBounds(model);
}

export function rotate270(model: Model): void {
  const { verticesCount, verticesX, verticesZ } = model;
  for (let vertex = 0; vertex < verticesCount; vertex++) {
    const x = verticesX[vertex];
    verticesX[vertex] = -verticesZ[vertex];
    verticesZ[vertex] = x;
  }
  resetBounds(model);
}

/** 128 is full size. */
export function scale(model: Model, x: number, y: number, z: number): void {
  scaleAxis(model.verticesX, model.verticesCount, x);
  scaleAxis(model.verticesY, model.verticesCount, y);
  scaleAxis(model.verticesZ, model.verticesCount, z);
  resetBounds(model);
}

/** `scale` with the vertical axis last. */
export function scaleT(model: Model, x: number, z: number, y: number): void {
  scale(model, x, y, z);
}

function scaleAxis(axis: Int32Array, count: number, factor: number): void {
  for (let vertex = 0; vertex < count; vertex++) {
    axis[vertex] = (Math.imul(axis[vertex], factor) / 128) | 0;
  }
}

export function move(model: Model, x: number, y: number, z: number): void {
  const { verticesCount, verticesX, verticesY, verticesZ } = model;
  for (let vertex = 0; vertex < verticesCount; vertex++) {
    verticesX[vertex] += x;
    verticesY[vertex] += y;
    verticesZ[vertex] += z;
  }
  resetBounds(model);
}

/** Mirrors a model that was never measured: this leaves the bounds alone. */
export function mirror(model: Model): void {
  const { verticesCount, verticesZ, trianglesCount, trianglesX, trianglesZ } = model;
  for (let vertex = 0; vertex < verticesCount; vertex++) verticesZ[vertex] = -verticesZ[vertex];
  // Faces show their front only while their corners run the same way round.
  for (let face = 0; face < trianglesCount; face++) {
    const corner = trianglesX[face];
    trianglesX[face] = trianglesZ[face];
    trianglesZ[face] = corner;
  }
}

// ── Faces. ──

/** Bits of what `filter` knows of a vertex, for the first, second and third position in a face. */
const USED = [1, 2, 4] as const;
const USED_AGAIN = [8, 16, 32] as const;
/** Numbers of vertices are shorts in all files, so models that can be lit have no greater ones. */
const VERTEX_MASK = 0xffff;

/** Which vertices are used by the faces of the model at hand, and in which of their positions. */
const uses = new Uint8Array(VERTEX_MASK + 1);

/**
 * Hides faces that share no corner with another one. Corners count as shared only when they stand in
 * the same position in both faces.
 */
export function filter(model: Model): void {
  const { trianglesCount, trianglesX, trianglesY, trianglesZ, drawType } = model;
  uses.fill(0);
  for (let face = 0; face < trianglesCount; face++) {
    markUse(trianglesX[face], 0);
    markUse(trianglesY[face], 1);
    markUse(trianglesZ[face], 2);
  }
  for (let face = 0; face < trianglesCount; face++) {
    const isShared =
      uses[trianglesX[face] & VERTEX_MASK] & USED_AGAIN[0] ||
      uses[trianglesY[face] & VERTEX_MASK] & USED_AGAIN[1] ||
      uses[trianglesZ[face] & VERTEX_MASK] & USED_AGAIN[2];
    if (isShared) continue;
    model.triangleAlpha ??= new Int8Array(trianglesCount);
    if (drawType !== null) model.triangleAlpha[face] = -1;
  }
}

function markUse(corner: number, position: 0 | 1 | 2): void {
  const vertex = corner & VERTEX_MASK;
  uses[vertex] |= uses[vertex] & USED[position] ? USED_AGAIN[position] : USED[position];
}

/** The priority of everything but scenery. */
const COMMON_PRIORITY = 10;

export function updatePriorities(model: Model): void {
  model.renderPriorities ??= new Int8Array(model.trianglesCount);
  model.renderPriorities.fill(COMMON_PRIORITY);
}

/** Gives all faces one transparency. The model must have an array for it, and one of its own. */
export function setAlpha(model: Model, alpha: number): void {
  if (model.triangleAlpha === null) throw new TypeError("the model's faces have no transparency");
  model.triangleAlpha.fill(toVmByte(alpha));
}

export function recolour(model: Model, from: number, to: number): void {
  const { colours, trianglesCount } = model;
  if (colours === null) return;
  const found = toVmShort(from);
  for (let face = 0; face < trianglesCount; face++) {
    if (colours[face] === found) colours[face] = to;
  }
}

/** Replaces the colours of one list by those of the other, as far as both go. */
export function recolourPairs(
  model: Model,
  from: ArrayLike<number> | null,
  to: ArrayLike<number> | null,
): void {
  if (from === null || to === null) return;
  for (let i = 0; i < Math.min(from.length, to.length); i++) recolour(model, from[i], to[i]);
}

export function recolourAll(model: Model, colour: number): void {
  model.colours?.fill(colour, 0, model.trianglesCount);
}

// ── Hues: the top 6 bits of packed colours. ──

const HUE_SHIFT = 10;
const HUE_MASK = 63;
const BELOW_HUE = 0x3ff;
const LIGHTNESS = 0x7f;
/** The colour 65535, which keeps its hue. */
const FIXED_COLOUR = -1;

/** The faces of a body whose hue cycles, and the hue offset that they have now. */
export interface AnimatedHueState {
  /** Pairs of a first face and the face after the last. */
  readonly faces: readonly number[];
  /** Negative for a body without such faces. */
  base: number;
}

/** Adds to the hue of all faces without a texture. The lit colours stay as they are. */
export function shiftHue(model: Model, hueOffset: number): void {
  const { colours, trianglesCount } = model;
  if (colours === null) return;
  for (let face = 0; face < trianglesCount; face++) {
    if (hasHue(model, colours, face)) colours[face] = turnHue(colours[face], hueOffset);
  }
}

/** Brings the cycling faces to a hue offset, in their lit colours too. */
export function rotateAnimatedHue(model: Model, state: AnimatedHueState, hue: number): void {
  const { colours, trianglesCount } = model;
  if (state.base < 0 || colours === null) return;
  const delta = (hue - state.base) & HUE_MASK;
  if (delta === 0) return;
  state.base = hue;
  const coloursX = model.coloursX?.slice() ?? null;
  const coloursY = model.coloursY?.slice() ?? null;
  const coloursZ = model.coloursZ?.slice() ?? null;
  Object.assign(model, { coloursX, coloursY, coloursZ });
  for (let pair = 0; pair + 1 < state.faces.length; pair += 2) {
    const end = Math.min(state.faces[pair + 1], trianglesCount);
    for (let face = state.faces[pair]; face < end; face++) {
      if (!hasHue(model, colours, face)) continue;
      colours[face] = turnHue(colours[face], delta);
      if (coloursX === null || coloursZ === null || coloursZ[face] === HIDDEN_FACE) continue;
      coloursX[face] = rotateLitHue(coloursX[face], delta);
      if (coloursY === null || coloursZ[face] === FLAT_FACE) continue;
      coloursY[face] = rotateLitHue(coloursY[face], delta);
      coloursZ[face] = rotateLitHue(coloursZ[face], delta);
    }
  }
}

/** Turns the hue of a lit colour; black has none. */
export function rotateLitHue(lit: number, delta: number): number {
  return (lit & LIGHTNESS) === 0 ? lit : turnHue(lit, delta);
}

const hasHue = (model: Model, colours: Int16Array, face: number): boolean =>
  colours[face] !== FIXED_COLOUR && (model.materials === null || model.materials[face] === -1);

const turnHue = (colour: number, delta: number): number =>
  ((((colour >> HUE_SHIFT) + delta) & HUE_MASK) << HUE_SHIFT) | (colour & BELOW_HUE);
