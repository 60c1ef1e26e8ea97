/*
 * Checks the steps between triangles and the draw calls on small hand-made input: storing
 * triangles, packing their colour words, planning batches, building texture pixels and probing
 * where texels land. Most cases fill a GeometryBuffer, often through bufferOf, and compare the
 * results with numbers that can be worked out by hand. The probe and near plane tests share one
 * unrotated camera.
 */
import { expect, test } from "vitest";
import { planBatches } from "../../../src/rendering/gl/drawBatches";
import {
  GeometryBuffer,
  NO_TEXTURE,
  packColour,
  TriangleFlag,
  unpackAlpha,
  unpackFlags,
} from "../../../src/rendering/gl/geometryBuffer";
import { buildTextureAtlas } from "../../../src/rendering/gl/textureAtlas";
import {
  newProjectedVertex,
  probeTexturedTriangles,
  toViewSpace,
} from "../../../src/rendering/gl/textureProbe";

const { DEPTH_CHECK, FLAT } = TriangleFlag;

interface Triangle {
  flags?: number;
  alpha?: number;
  texture?: number;
}

/**
 * Every triangle gets the same corners, so that only flags, alpha and texture can make a
 * difference. The texture replaces the one in NO_TEXTURE, whose texture corners stay.
 */
function bufferOf(triangles: readonly Triangle[]): GeometryBuffer {
  const buffer = new GeometryBuffer();
  for (const { flags = 0, alpha = 0, texture = -1 } of triangles) {
    const colour = packColour(40, alpha, flags);
    const attributes = { ...NO_TEXTURE, texture };
    buffer.push(0, 0, 500, 9, 0, 500, 0, 9, 500, colour, colour, colour, attributes);
  }
  return buffer;
}

test("a buffer that is full grows and keeps what it has", () => {
  const buffer = new GeometryBuffer();
  const room = buffer.capacity;
  // The <= pushes one triangle more than fits, which forces exactly one doubling.
  for (let i = 0; i <= room; i++) {
    const attributes = { ...NO_TEXTURE, texture: i % 2, textureCZ: i };
    buffer.push(i, 0, 0, 0, i, 0, 0, 0, i, 1, 2, 3, attributes);
  }
  expect(buffer.capacity).toBe(2 * room);
  // The first triangle, the last before the growth and the first after it.
  for (const i of [0, room - 1, room]) {
    // A triangle takes 12 entries: three corners of x, y, z and colour. Entry 10 is thus the z of
    // the third corner, where textureCZ is expected below.
    const at = i * 12;
    expect([...buffer.positions.subarray(at, at + 12)]).toEqual([
      i,
      0,
      0,
      1,
      0,
      i,
      0,
      2,
      0,
      0,
      i,
      3,
    ]);
    expect(buffer.textureOf(i)).toBe(i % 2);
    expect(buffer.texturePositions[at + 10]).toBe(i);
  }
});

test("the colour word keeps an alpha that reaches its sign bit", () => {
  const packed = packColour(0xffff, 200, DEPTH_CHECK | FLAT);
  // 200 is above 127, so it sets the top bit and the word turns negative. Unpacking must not carry
  // the sign along, or 200 would come back as 200 - 256 = -56.
  expect([packed < 0, unpackAlpha(packed), unpackFlags(packed)]).toEqual([true, 200, 3]);
});

const gouraud = { flags: DEPTH_CHECK };
const flat = { flags: DEPTH_CHECK | FLAT };
const textured = { flags: DEPTH_CHECK, texture: 0 };

// Counts are triangles per batch, in drawing order. In the third case the last flat face can't
// join the first batch, as it would then be drawn before the gouraud face between them.
test.each([
  { name: "each way to test depths apart", triangles: [{}, gouraud, flat], counts: [1, 1, 1] },
  {
    name: "translucent faces together, whatever their alphas",
    triangles: [{ ...gouraud, alpha: 9 }, { ...gouraud, alpha: 99 }, gouraud],
    counts: [2, 1],
  },
  {
    name: "flat and textured faces together, but never across another one",
    triangles: [textured, flat, gouraud, flat],
    counts: [2, 1, 1],
  },
  { name: "nothing of an empty frame", triangles: [], counts: [] },
])("batches draw $name", ({ triangles, counts }) => {
  // A longer plan from the frame before.
  const kept = planBatches(bufferOf([{}, gouraud, {}, gouraud, {}]));
  // The old plan is handed in for reuse, so batches left over from it would show up as extra
  // counts, even for the empty frame.
  const batches = planBatches(bufferOf(triangles), kept);
  expect(batches.map(({ count }) => count)).toEqual(counts);
  // Batches must follow each other without gaps or overlaps, starting at triangle 0.
  let next = 0;
  for (const { first, count } of batches) {
    expect(first).toBe(next);
    next += count;
  }
});

test("textures are packed with their holes; what is missing is a hole as well", () => {
  // Colour 0 is a hole, but 1 is an opaque, nearly black blue. The second picture is missing, and
  // the third has one texel of its four, so the rest become holes.
  const pictures = [[0x123456, 0, 1, 0xffffff], null, [0x010203]];
  const { pixels } = buildTextureAtlas({
    textureSize: 2,
    textureCount: 3,
    getTexturePixels: (id) => pictures[id],
  });
  const hole = [0, 0, 0, 0];
  expect([...pixels]).toEqual([
    ...[0x12, 0x34, 0x56, 255, ...hole, 0, 0, 1, 255, 255, 255, 255, 255],
    ...[...hole, ...hole, ...hole, ...hole],
    ...[1, 2, 3, 255, ...hole, ...hole, ...hole],
  ]);
});

/**
 * Sine 0 and cosine 65536 mean no turn on either axis, so view space keeps the directions of the
 * input.
 */
const ahead = {
  pitchSin: 0,
  pitchCos: 65536,
  yawSin: 0,
  yawCos: 65536,
  fieldOfView: 600,
  originViewX: 256,
  originViewY: 167,
};

test("the probe counts all textured triangles and tells of the first ones", () => {
  const buffer = bufferOf([textured, gouraud, ...Array(4).fill({ ...textured, texture: 3 })]);
  const { samples, ...counts } = probeTexturedTriangles(buffer, ahead, 600, 3, 2);
  // Texture 3 lies outside 3 layers, which are 0 to 2, so four of the five textured triangles
  // count as out. The samples stop at 2 and carry the index in the whole buffer, hence 0 and 2,
  // past the gouraud face at 1.
  expect(counts).toMatchObject({ textured: 5, layerOuts: 4, cornersZeroes: 5, wDiscards: 5 });
  expect(samples.map(({ index }) => index)).toEqual([0, 2]);
});

test("the probe finds the texel in the middle of a triangle", () => {
  const buffer = new GeometryBuffer();
  const attributes = {
    ...NO_TEXTURE,
    texture: 0,
    textureAZ: 600,
    textureBX: 128,
    textureBZ: 600,
    textureCY: 128,
    textureCZ: 600,
  };
  // The middle is at x (0 + 96 + 0) / 3 = 32 and y (0 + 0 + 48) / 3 = 16. The texture spans 128
  // units each way, so a unit is one texel and the answer is [32, 16].
  buffer.push(0, 0, 600, 96, 0, 600, 0, 48, 600, 9, 9, 9, attributes);
  const [sample] = probeTexturedTriangles(buffer, ahead, 600, 1).samples;
  expect(sample.texelAtFov).toEqual([32, 16]);
  expect(sample.texelAtProjection).toEqual([32, 16]);
});

test("a point before the near plane has no place on the screen", () => {
  // Without a turn the depth stays 49, and both coordinates must take the marker value -5000
  // instead of a projected place.
  const { screenX, screenY } = toViewSpace(3, 3, 49, ahead, newProjectedVertex());
  expect([screenX, screenY]).toEqual([-5000, -5000]);
});
