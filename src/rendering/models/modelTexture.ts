// Puts textures on faces that had a colour or another texture.
import { toVmShort } from "../../core/vmMath";
import type { Model } from "./model";

/** The textures of the game's own follow the stock ones. */
const NON_CUSTOM_TEXTURES = 61;

/** The three vertices of the texture triangle through which all faces are to map a texture. */
type TextureFlow = ArrayLike<number>;

/** What `applyCustomTexture` reads of an item's definition. */
interface CustomTextured {
  readonly customTexture: number | null;
  readonly oldTextures: ArrayLike<number> | null;
  readonly textureFlow: TextureFlow | null;
}

export function retexture(
  model: Model,
  found: number,
  replace: number,
  flow: TextureFlow | null = null,
): void {
  if (flow === null) setTexture(model, found, replace);
  else setTextureFlow(model, found, replace, flow);
}

/** Replaces the textures of one list by those of the other, as far as both go. */
export function retexturePairs(
  model: Model,
  found: ArrayLike<number> | null,
  replace: ArrayLike<number> | null,
  flow: TextureFlow | null = null,
): void {
  if (found === null || replace === null) return;
  for (let i = 0; i < Math.min(found.length, replace.length); i++) {
    retexture(model, found[i], replace[i], flow);
  }
}

/** Replaces a texture or, in a model without any, a colour. */
function setTexture(model: Model, found: number, tex: number): void {
  const { materials, colours, trianglesCount } = model;
  if (materials === null) {
    rebuild(model, found, tex, null);
    return;
  }
  for (let face = 0; face < trianglesCount; face++) {
    if (materials[face] !== toVmShort(found)) continue;
    materials[face] = tex;
    if (colours !== null) colours[face] = tex;
  }
}

function setTextureFlow(model: Model, found: number, tex: number, flow: TextureFlow): void {
  rebuild(model, found, tex, flow);
}

/**
 * Textures the faces of one colour, and only them: all earlier textures go. Without a flow the faces
 * map the texture on the first corner of the first of them, which gives them a single shade.
 */
function rebuild(model: Model, found: number, tex: number, flow: TextureFlow | null): void {
  const { trianglesCount, trianglesX, colours } = model;
  const { texturesX, texturesY, texturesZ, materials, drawType } = freshTextures(model);
  materials.fill(-1);
  let matched = 0;
  for (let face = 0; face < trianglesCount; face++) {
    if (colours === null || colours[face] !== toVmShort(found)) continue;
    colours[face] = tex;
    materials[face] = tex;
    drawType[face] = 0;
    texturesX[matched] = flow === null ? trianglesX[face] : flow[0];
    texturesY[matched] = flow === null ? trianglesX[face] : flow[1];
    texturesZ[matched] = flow === null ? trianglesX[face] : flow[2];
    matched++;
  }
  model.texturesCount = flow === null ? matched : Math.min(matched, 1);
}

/** Textures all faces, each through the corners of the first. */
function setTextureAll(model: Model, tex: number): void {
  const { texturesX, texturesY, texturesZ, materials, drawType } = freshTextures(model);
  model.colours ??= new Int16Array(model.trianglesCount);
  model.colours.fill(tex);
  materials.fill(tex);
  drawType.fill(0);
  texturesX.set(model.trianglesX.subarray(0, model.trianglesCount));
  texturesY.set(model.trianglesY.subarray(0, model.trianglesCount));
  texturesZ.set(model.trianglesZ.subarray(0, model.trianglesCount));
  model.texturesCount = model.trianglesCount;
}

/** New arrays in which all faces map their texture through the first texture triangle. */
function freshTextures(model: Model) {
  const count = model.trianglesCount;
  const fresh = {
    texturesX: new Int16Array(count),
    texturesY: new Int16Array(count),
    texturesZ: new Int16Array(count),
    textures: new Int8Array(count),
    materials: new Int16Array(count),
    drawType: model.drawType ?? new Int32Array(count),
  };
  Object.assign(model, fresh);
  return fresh;
}

/** Gives an item the texture of the game's own that its definition names. */
export function applyCustomTexture(model: Model, definition: CustomTextured): void {
  const { customTexture, oldTextures, textureFlow } = definition;
  if (customTexture === null) return;
  const texture = NON_CUSTOM_TEXTURES + customTexture;
  if (oldTextures === null) {
    setTextureAll(model, texture);
    return;
  }
  for (let i = 0; i < oldTextures.length; i++) {
    retexture(model, oldTextures[i], texture, textureFlow);
  }
}
