// One texture: its record, its image as the cache stores it, its texels and the way they scroll.
import { ByteBuf } from "../../io/ByteBuf";
import { type IndexedHeader, readIndexedHeader, readPlane } from "../pixels/indexedPlanes";
import { flipPaletteSprite, type PaletteSprite } from "../sprites/paletteSprite";
import { adjustBrightness } from "../triangles/palette";

export interface Texture {
  readonly id: number;
  /** The number of its image in the source it comes from. */
  readonly fileId: number;
  /** 0 stands still; 1 and 3 scroll by rows, 2 and 4 along them. */
  readonly animationDirection: number;
  /** Rows or texels for each step. */
  readonly animationSpeed: number;
  /** With a top byte of 3, the colour that tints the image's greys. */
  colourTransform: number;
  /** Packed RGB, 0 being a hole; null until the texture is first drawn. */
  pixels: Int32Array | null;
  /** Drawn since the last animation pass. */
  isLoaded: boolean;
  readonly averageRGB: number;
  readonly cacheBacked: boolean;
}

/** Textures as groups of a cache archive, each with a definition and an image. */
export interface CacheTextureSource {
  /** -1 until the archive's table is there. */
  groupCapacity(): number;
  fileExists(group: number, file: number): boolean;
  file(group: number, file: number): Uint8Array | null;
}

const DEFINITION_FILE = 0;
export const IMAGE_FILE = 1;
const DEFINITION_SIZE = 12;
const SMALL_SIDE = 64;
const LARGE_SIDE = 128;

export function emptyTexture(
  id: number,
  fileId: number,
  speed: number,
  direction: number,
): Texture {
  return {
    id,
    fileId,
    animationDirection: direction,
    animationSpeed: speed,
    colourTransform: 0,
    pixels: null,
    isLoaded: false,
    averageRGB: 0,
    cacheBacked: false,
  };
}

/** The record of a texture group, or null when the group holds no usable texture. */
export function textureFromCache(id: number, source: CacheTextureSource): Texture | null {
  try {
    if (!source.fileExists(id, IMAGE_FILE)) return null;
    const definition = source.file(id, DEFINITION_FILE);
    if (definition?.length !== DEFINITION_SIZE) return null;
    if (!decodeCacheTextureSprite(source.file(id, IMAGE_FILE))) return null;

    const buf = ByteBuf.wrap(definition);
    const averageRGB = buf.readUShort();
    buf.pos = 3;
    const spriteCount = buf.readUByte();
    const fileId = buf.readUShort();
    buf.pos = 10;
    const direction = buf.readUByte();
    const speed = buf.readUByte();
    if (spriteCount !== 1) return null;
    return { ...emptyTexture(id, fileId, speed, direction), averageRGB, cacheBacked: true };
  } catch {
    return null;
  }
}

/**
 * The first frame of a texture's image file, expanded to its canvas; null when anything is wrong with
 * it. Nothing else in the file counts: neither an alpha plane nor further frames.
 */
export function decodeCacheTextureSprite(bytes: Uint8Array | null): PaletteSprite | null {
  if (bytes === null) return null;
  const picture = readHeader(bytes);
  if (!picture?.places[0]) return null;
  const { areaWidth: maxWidth, areaHeight: maxHeight, palette, planesEnd } = picture;
  const { left: leftPadding, top: topPadding, width, height } = picture.places[0];
  if (maxWidth !== maxHeight || (maxWidth !== SMALL_SIDE && maxWidth !== LARGE_SIDE)) return null;
  if (leftPadding + width > maxWidth || topPadding + height > maxHeight) return null;
  const file = ByteBuf.wrap(bytes);
  const flags = file.readUByte();
  if (file.pos + width * height > planesEnd) return null;
  const pixels = readPlane(file, new Uint8Array(width * height), width, height, flags);
  if (pixels.some((index) => index >= palette.length)) return null;
  return flipPaletteSprite({
    palette,
    pixels,
    width,
    height,
    maxWidth,
    maxHeight,
    leftPadding,
    topPadding,
  });
}

function readHeader(bytes: Uint8Array): IndexedHeader | null {
  const frames = (bytes[bytes.length - 2] << 8) | bytes[bytes.length - 1];
  try {
    return readIndexedHeader(bytes, frames, (message) => new Error(message));
  } catch {
    return null;
  }
}

/** `textureSize` x `textureSize` texels of an image of that size, half of it or twice it. */
export function loadTexturePixels(
  texture: Texture,
  sprite: PaletteSprite,
  brightness: number,
  textureSize: number,
): Int32Array | null {
  const { width, pixels, palette } = flipPaletteSprite(sprite);
  if (width !== SMALL_SIDE && width !== LARGE_SIDE) return null;
  const colours = palette.map((rgb) =>
    adjustBrightness(tintGrey(rgb, texture.colourTransform), brightness),
  );
  const scale = width / textureSize;
  const texels = new Int32Array(textureSize * textureSize);
  for (let y = 0; y < textureSize; y++) {
    const row = Math.trunc(y * scale) * width;
    for (let x = 0; x < textureSize; x++) {
      texels[y * textureSize + x] = colours[pixels[row + Math.trunc(x * scale)]] ?? 0;
    }
  }
  return texels;
}

function tintGrey(rgb: number, transform: number): number {
  const level = rgb & 0xff;
  const isGrey = ((rgb >> 8) & 0xff) === level && ((rgb >> 16) & 0xff) === level;
  if (transform >>> 24 !== 3 || !isGrey) return rgb;
  const red = (((transform >> 16) & 0xff) * level) >> 8;
  const green = (((transform >> 8) & 0xff) * level) >> 8;
  return (red << 16) | (green << 8) | (((transform & 0xff) * level) >> 8);
}

/**
 * Scrolls a texture by so many steps into the spare buffer, which becomes its texels; answers the
 * buffer that is spare now.
 */
export function animateTexture(
  texture: Texture,
  step: number,
  scratch: Int32Array | null,
): Int32Array | null {
  const { pixels, animationDirection: direction, animationSpeed: speed } = texture;
  if (!pixels || direction < 1 || direction > 4) return scratch;
  const count = pixels.length;
  const width = count === SMALL_SIDE * SMALL_SIDE ? SMALL_SIDE : LARGE_SIDE;
  const spare = scratch?.length === count ? scratch : new Int32Array(count);

  // Sides are powers of two: a scroll wraps within the texture by rows, or else within each row.
  const byRows = direction === 1 || direction === 3;
  const distance = Math.imul(byRows ? width * speed : speed, step);
  const shift = direction <= 2 ? -distance : distance;
  const wrap = byRows ? count - 1 : width - 1;
  for (let at = 0; at < count; at++) spare[at] = pixels[(at & ~wrap) | ((at + shift) & wrap)];
  texture.pixels = spare;
  return pixels;
}
