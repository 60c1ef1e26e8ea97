// All textures as layers of one picture: red, green, blue and alpha, a byte each. Holes have no alpha.
const TEXEL_BYTES = 4;
const OPAQUE = 0xff;

interface AtlasSource {
  readonly textureSize: number;
  readonly textureCount: number;
  getTexturePixels(id: number): ArrayLike<number> | null;
}

export interface TextureAtlas {
  /** The side of each layer, in texels. */
  readonly size: number;
  readonly layers: number;
  readonly pixels: Uint8Array;
}

export function buildTextureAtlas(source: AtlasSource): TextureAtlas {
  const { textureSize: size, textureCount: layers } = source;
  const pixels = new Uint8Array(layers * layerBytes(size));
  for (let id = 0; id < layers; id++) {
    packTextureLayer(pixels, id, size, source.getTexturePixels(id));
  }
  return { size, layers, pixels };
}

export const layerBytes = (size: number): number => size * size * TEXEL_BYTES;

/** A texture that can't be had, or the missing end of one, is a hole. */
export function packTextureLayer(
  out: Uint8Array,
  layer: number,
  size: number,
  texels: ArrayLike<number> | null,
): void {
  const start = layer * layerBytes(size);
  const given = texels === null ? 0 : Math.min(texels.length, size * size);
  if (texels !== null) {
    for (let texel = 0, at = start; texel < given; texel++, at += TEXEL_BYTES) {
      const rgb = texels[texel];
      out[at] = rgb >> 16;
      out[at + 1] = rgb >> 8;
      out[at + 2] = rgb;
      out[at + 3] = (rgb & 0xffffff) === 0 ? 0 : OPAQUE;
    }
  }
  out.fill(0, start + given * TEXEL_BYTES, start + layerBytes(size));
}
