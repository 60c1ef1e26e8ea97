// Shows developers what the GPU makes of the textures in a frame, by the same sums.
import { mulAddShift16, mulSubShift16 } from "../../core/trig";
import { NEAR_PLANE, onScreen } from "../models/drawing/projection";
import { type GeometryBuffer, POSITION_STRIDE, TriangleFlag, unpackFlags } from "./geometryBuffer";
import type { FrameUniforms } from "./SceneGlRenderer";

/**
 * A power of two, since `texelOf` wraps rows with a mask. The shader asks the atlas for its side
 * instead, so the texels agree with it only for layers of this size.
 */
const TEXTURE_SIDE = 128;
/** The screen position of a point before the near plane. */
const CLIPPED = -5000;

type ViewTransform = Pick<
  FrameUniforms,
  "pitchSin" | "pitchCos" | "yawSin" | "yawCos" | "fieldOfView" | "originViewX" | "originViewY"
>;

interface ProjectedVertex {
  screenX: number;
  screenY: number;
  /**
   * The same value as `viewZ`, also when the point lies before the near plane.
   */
  depth: number;
  viewX: number;
  viewY: number;
  viewZ: number;
}

interface TextureSample {
  readonly index: number;
  readonly texture: number;
  /**
   * The texture's number is past the last layer; the shader discards all pixels of such a
   * triangle.
   */
  readonly layerOut: boolean;
  /**
   * All nine coordinates are 0, so the texture has no plane to lie on and w comes out as 0.
   */
  readonly cornersZero: boolean;
  /** The triangle's vertices on the screen. */
  readonly screen: readonly number[];
  /** The points that the texture lies on, in view space. */
  readonly corners: readonly number[];
  /**
   * Already rounded down, as the shader does before it divides.
   */
  readonly wAtFov: number;
  readonly wDiscardAtFov: boolean;
  /**
   * Null exactly when `wDiscardAtFov` is set.
   */
  readonly texelAtFov: readonly [u: number, v: number] | null;
  readonly wAtProjection: number;
  readonly wDiscardAtProjection: boolean;
  readonly texelAtProjection: readonly [u: number, v: number] | null;
}

/**
 * The counts cover all textured triangles in the buffer, while `samples` stops at the limit. One
 * triangle can add to several counts.
 */
export interface TextureProbe {
  readonly textured: number;
  readonly wDiscards: number;
  readonly layerOuts: number;
  readonly cornersZeroes: number;
  readonly textureFov: number;
  readonly projectionFov: number;
  readonly atlasLayers: number;
  readonly samples: readonly TextureSample[];
}

interface Vector {
  readonly x: number;
  readonly y: number;
  readonly z: number;
}

export const newProjectedVertex = (): ProjectedVertex => ({
  screenX: 0,
  screenY: 0,
  depth: 0,
  viewX: 0,
  viewY: 0,
  viewZ: 0,
});

/** Turns an offset from the camera into what the camera sees. */
export function toViewSpace(
  x: number,
  y: number,
  z: number,
  { pitchSin, pitchCos, yawSin, yawCos, fieldOfView, originViewX, originViewY }: ViewTransform,
  into: ProjectedVertex,
): ProjectedVertex {
  // Yaw comes first, because the pitch below works on the distance ahead that it yields. The
  // shader's `toView` keeps the same order, and rounding after each turn makes the order matter
  // for the result.
  const ahead = mulSubShift16(z, yawCos, x, yawSin);
  into.viewX = mulAddShift16(z, yawSin, x, yawCos);
  into.viewY = mulSubShift16(y, pitchCos, ahead, pitchSin);
  into.viewZ = mulAddShift16(y, pitchSin, ahead, pitchCos);
  into.depth = into.viewZ;
  // Nearer points get a fixed place in place of a division by a depth that may be zero or
  // negative. The view coordinates are still filled in for them.
  const isVisible = into.depth >= NEAR_PLANE;
  into.screenX = isVisible ? originViewX + onScreen(into.viewX, fieldOfView, into.depth) : CLIPPED;
  into.screenY = isVisible ? originViewY + onScreen(into.viewY, fieldOfView, into.depth) : CLIPPED;
  return into;
}

/** The values whose quotients u / w and v / w are the place in the texture at an offset on the screen. */
function planeAt(cols: number, rows: number, fov: number, a: Vector, u: Vector, v: Vector) {
  const across = cols / fov;
  const down = rows / fov;
  // This is the dot product of the ray (across, down, 1) with the cross product of p and q,
  // written out. Swapping p and q flips the sign, so the order of the arguments below has to match
  // the shader's.
  const along = (p: Vector, q: Vector) =>
    p.x * q.y - p.y * q.x + down * (p.z * q.x - p.x * q.z) + across * (p.y * q.z - p.z * q.y);
  return { u: along(v, a), v: along(u, a), w: along(v, u) };
}

/** Looks up the texel in the middle of each textured triangle; the first ones are told in full. */
export function probeTexturedTriangles(
  buffer: GeometryBuffer,
  transform: ViewTransform,
  textureFov: number,
  atlasLayers: number,
  limit = 8,
): TextureProbe {
  const samples: TextureSample[] = [];
  const counts = { textured: 0, wDiscards: 0, layerOuts: 0, cornersZeroes: 0 };
  for (let index = 0; index < buffer.triangles; index++) {
    const texture = buffer.textureOf(index);
    if (texture < 0) continue;
    const sample = sampleTriangle(buffer, index, transform, textureFov, texture >= atlasLayers);
    counts.textured++;
    // Only the outcome at `textureFov` is counted; the one at the projection's focal length is
    // found in the samples alone.
    if (sample.wDiscardAtFov) counts.wDiscards++;
    if (sample.layerOut) counts.layerOuts++;
    if (sample.cornersZero) counts.cornersZeroes++;
    if (samples.length < limit) samples.push(sample);
  }
  return {
    ...counts,
    textureFov,
    projectionFov: transform.fieldOfView,
    atlasLayers,
    samples,
  };
}

function sampleTriangle(
  buffer: GeometryBuffer,
  index: number,
  transform: ViewTransform,
  textureFov: number,
  layerOut: boolean,
): TextureSample {
  const { originViewX, originViewY, fieldOfView } = transform;
  // Offsets of the vertices in the integer arrays: triangle 2 has vertices 6, 7 and 8, at 24, 28
  // and 32. They serve `positions` and `texturePositions` alike, as both have the same stride.
  const vertices = [0, 1, 2].map((vertex) => (3 * index + vertex) * POSITION_STRIDE);
  const screen = vertices.flatMap((at) => screenPlace(buffer.positions, at, transform));
  const corners = vertices.map((at) => {
    const [x, y, z] = buffer.texturePositions.subarray(at, at + 3);
    const { viewX, viewY, viewZ } = toViewSpace(x, y, z, transform, newProjectedVertex());
    return { x: viewX, y: viewY, z: viewZ };
  });
  const [a, b, c] = corners;
  // The directions run from b to a but from a to c, and the signs in `planeAt` rely on that. Point
  // a then falls on (0, 0) of the texture, b on (1, 0) and c on (0, 1).
  const u = minus(a, b);
  const v = minus(c, a);
  // `screen` alternates x and y, so the even places are columns. Corners at 10, 40 and 70 have
  // their mean at 40; with the view axis at 30, that is 10 columns to the right of it.
  const cols = (screen[0] + screen[2] + screen[4]) / 3 - originViewX;
  const rows = (screen[1] + screen[3] + screen[5]) / 3 - originViewY;
  const atFov = texelOf(planeAt(cols, rows, textureFov, a, u, v));
  const atProjection = texelOf(planeAt(cols, rows, fieldOfView, a, u, v));
  return {
    index,
    texture: buffer.textureOf(index),
    layerOut,
    cornersZero: vertices.every((at) =>
      buffer.texturePositions.subarray(at, at + 3).every((value) => value === 0),
    ),
    screen,
    corners: corners.flatMap(({ x, y, z }) => [x, y, z]),
    wAtFov: atFov.w,
    wDiscardAtFov: atFov.texel === null,
    texelAtFov: atFov.texel,
    wAtProjection: atProjection.w,
    wDiscardAtProjection: atProjection.texel === null,
    texelAtProjection: atProjection.texel,
  };
}

function screenPlace(positions: Int32Array, at: number, transform: ViewTransform) {
  const [x, y, z, colour] = positions.subarray(at, at + POSITION_STRIDE);
  // Pieces of cut faces are points of the view already; turning them again would put them
  // elsewhere.
  if ((unpackFlags(colour) & TriangleFlag.ON_SCREEN) !== 0) return [x, y];
  const { viewX, viewY, viewZ } = toViewSpace(x, y, z, transform, newProjectedVertex());
  const depth = Math.max(viewZ, 1);
  return [
    transform.originViewX + onScreen(viewX, transform.fieldOfView, depth),
    transform.originViewY + onScreen(viewY, transform.fieldOfView, depth),
  ];
}

const minus = (a: Vector, b: Vector): Vector => ({ x: a.x - b.x, y: a.y - b.y, z: a.z - b.z });

/** The texel, or null where the GPU draws nothing. */
function texelOf(plane: { u: number; v: number; w: number }): {
  w: number;
  texel: readonly [u: number, v: number] | null;
} {
  // Rounding down comes before the test: 0.9 becomes 0 and draws nothing, while -0.3 becomes -1
  // and does draw.
  const w = Math.floor(plane.w);
  if (Math.abs(w) < 0.5) return { w, texel: null };
  // With u = 30 and w = 100 this is 128 * 0.3 = 38.4, so column 38.
  const column = Math.floor((TEXTURE_SIDE * plane.u) / w);
  const row = Math.floor((TEXTURE_SIDE * plane.v) / w);
  const last = TEXTURE_SIDE - 1;
  // Columns stop at the edge and rows start over: 130 becomes column 127 but row 2, and -1 becomes
  // column 0 but row 127.
  return { w, texel: [Math.min(Math.max(column, 0), last), row & last] };
}
