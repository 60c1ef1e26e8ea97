// Makes sprites of the legacy archives' pictures: plain RGB with one colour keyed out.
import { keyOut, MAGENTA, WHITE } from "../pixels/colourKey";
import { decodePaletteSprite } from "./paletteSprite";
import type { Sprite } from "./spriteRecord";

/**
 * The test is for equality: a picture exactly this wide skips the keying, so its magenta pixels
 * stay visible.
 */
const FULL_SCREEN_WIDTH = 765;
const WHITE_KEYED_NAME = "mod_icons";
/**
 * In these frames white is keyed out instead of magenta, so any magenta in them is kept.
 */
const WHITE_KEYED_INDICES: readonly number[] = [7, 8, 9];

/** What a sprite needs of its archive: the bytes of a named file, or null. */
export interface NamedFiles {
  getFile(name: string): Uint8Array | null;
}

class ArchiveSpriteError extends Error {
  override readonly name = "ArchiveSpriteError";
}

/**
 * Both files are fetched before any decoding, so a missing one throws and no partial sprite
 * results.
 */
export function decodeArchiveSprite(archive: NamedFiles, name: string, frame: number): Sprite {
  const data = requiredFile(archive, `${name}.dat`);
  const index = requiredFile(archive, "index.dat");
  const {
    palette,
    pixels: indexes,
    width,
    height,
    ...place
  } = decodePaletteSprite(data, index, frame);
  const pixels = new Int32Array(indexes.length);
  for (let i = 0; i < pixels.length; i++) {
    const index = indexes[i];
    // An index past the palette's end leaves the array's initial 0, the same word that `keyOut`
    // writes for transparent pixels.
    if (index < palette.length) pixels[i] = palette[index];
  }
  if (width !== FULL_SCREEN_WIDTH) {
    const isWhiteKeyed = name === WHITE_KEYED_NAME && WHITE_KEYED_INDICES.includes(frame);
    keyOut(pixels, isWhiteKeyed ? WHITE : MAGENTA);
  }
  return {
    width,
    height,
    canvasWidth: place.maxWidth,
    canvasHeight: place.maxHeight,
    offsetX: place.leftPadding,
    offsetY: place.topPadding,
    pixels,
  };
}

function requiredFile(archive: NamedFiles, file: string): Uint8Array {
  const bytes = archive.getFile(file);
  // Only a missing file is refused; an empty array is truthy and goes on to the decoder.
  if (!bytes) throw new ArchiveSpriteError(`the archive has no ${file}`);
  return bytes;
}
