// Where the texture of a face lies: on three vertices of the model, which needn't be the face's own.
import type { Model } from "../model";

/** The texture's columns run from P to M, and its rows from P to N. */
export interface TextureCorners {
  p: number;
  m: number;
  n: number;
}

/**
 * Which texture triangle maps the texture of a face, or -1 if the face's own corners do: because the
 * model says so, or because it names a texture triangle that it doesn't have.
 */
function textureTriangleOf({ textures, texturesCount }: Model, face: number): number {
  if (textures === null || textures[face] === -1) return -1;
  const triangle = textures[face] & 0xff;
  return triangle < texturesCount ? triangle : -1;
}

export function findTextureCorners(model: Model, face: number, corners: TextureCorners): void {
  const { texturesX, texturesY, texturesZ, verticesCount } = model;
  corners.p = model.trianglesX[face];
  corners.m = model.trianglesY[face];
  corners.n = model.trianglesZ[face];
  const triangle = textureTriangleOf(model, face);
  if (triangle === -1 || texturesX === null || texturesY === null || texturesZ === null) return;
  const p = texturesX[triangle] & 0xffff;
  const m = texturesY[triangle] & 0xffff;
  const n = texturesZ[triangle] & 0xffff;
  // Past the model's own vertices lie those of the model before it.
  if (p >= verticesCount || m >= verticesCount || n >= verticesCount) return;
  corners.p = p;
  corners.m = m;
  corners.n = n;
}
