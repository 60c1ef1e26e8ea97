// Models made of plain lists, for tests.
import { emptyModel, type Model } from "../../src/rendering/models/model";
import type { Three } from "./modelFiles";
import { seededRandom } from "./random";

/**
 * Spreads the points over parallel arrays, so that vertex i has its x, y and z at index i of three
 * arrays, and face i its corners likewise. The changes come last and win over all else, counts
 * included; nothing checks that their arrays fit.
 */
export function modelOf(
  vertices: readonly Three[],
  faces: readonly Three[],
  changes: Partial<Model> = {},
): Model {
  const axis = (points: readonly Three[], i: 0 | 1 | 2) => Int32Array.from(points, (at) => at[i]);
  return {
    ...emptyModel(),
    verticesCount: vertices.length,
    trianglesCount: faces.length,
    verticesX: axis(vertices, 0),
    verticesY: axis(vertices, 1),
    verticesZ: axis(vertices, 2),
    trianglesX: axis(faces, 0),
    trianglesY: axis(faces, 1),
    trianglesZ: axis(faces, 2),
    colours: new Int16Array(faces.length),
    ...changes,
  };
}

export const verticesOf = (model: Model): Three[] =>
  Array.from({ length: model.verticesCount }, (_, i) => [
    model.verticesX[i],
    model.verticesY[i],
    model.verticesZ[i],
  ]);

export const facesOf = (model: Model): Three[] =>
  Array.from({ length: model.trianglesCount }, (_, i) => [
    model.trianglesX[i],
    model.trianglesY[i],
    model.trianglesZ[i],
  ]);

/** Vertices crowd in a small cube, so that many of them are at one place. */
export function randomModel(seed: number, verticesCount: number, trianglesCount: number): Model {
  const { between } = seededRandom(seed);
  const three = (low: number, high: number): Three => [
    between(low, high),
    between(low, high),
    between(low, high),
  ];
  // Vertices, faces and colours are drawn in this order, so moving one changes what a seed gives.
  // Corners stay within the vertices, though a face may name one twice. Colours wrap into signed
  // 16 bits: 40000 is kept as -25536.
  return modelOf(
    Array.from({ length: verticesCount }, () => three(-4, 4)),
    Array.from({ length: trianglesCount }, () => three(0, verticesCount - 1)),
    { colours: Int16Array.from({ length: trianglesCount }, () => between(0, 65535)) },
  );
}
