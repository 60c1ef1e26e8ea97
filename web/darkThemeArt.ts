// Fetches the dark skin's pictures. Each one that is missing or damaged just stays as it was.
import type { DecodedImage } from "../src/images/image";
import { decodePng } from "../src/images/png";
import {
  DARK_THEME_MEDIA,
  DARK_THEME_SPRITES,
  type DarkThemeArt,
  darkThemeMediaPath,
  darkThemeSpritePath,
} from "../src/ui/settings/darkTheme";

const FOLDER = "./resources/darktheme/";

/**
 * Tries all pictures at the same time and resolves once each has been tried. The two helpers below
 * turn a failed request or a damaged file into null, so a single bad picture doesn't reject the
 * whole.
 */
export async function fetchDarkThemeArt(shipped = true): Promise<DarkThemeArt> {
  if (!shipped) return { spriteOverride: () => null, mediaOverride: () => null };
  const sprites = new Map<number, Uint8Array>();
  const media = new Map<string, DecodedImage>();
  await Promise.all([
    ...[...DARK_THEME_SPRITES].map(async (id) => {
      const bytes = await fetchBytes(FOLDER + darkThemeSpritePath(id));
      // Decoding is only a test here: the map keeps the file's bytes, while the media below are
      // kept decoded.
      if (bytes && decodedOrNull(bytes)) sprites.set(id, bytes);
    }),
    ...[...DARK_THEME_MEDIA].map(async (key) => {
      // The last underscore separates name and index, so a name may hold underscores itself:
      // "a_b_3" gives "a_b" and 3.
      const split = key.lastIndexOf("_");
      const path = darkThemeMediaPath(key.slice(0, split), Number(key.slice(split + 1)));
      const bytes = await fetchBytes(FOLDER + path);
      const image = bytes && decodedOrNull(bytes);
      if (image) media.set(key, image);
    }),
  ]);
  return {
    spriteOverride: (id) => sprites.get(id) ?? null,
    mediaOverride: (name, index) => media.get(`${name}_${index}`) ?? null,
  };
}

async function fetchBytes(path: string): Promise<Uint8Array | null> {
  try {
    const response = await fetch(path);
    // An HTTP error doesn't make `fetch` reject, so the status has to be asked for.
    return response.ok ? new Uint8Array(await response.arrayBuffer()) : null;
  } catch {
    return null;
  }
}

function decodedOrNull(bytes: Uint8Array): DecodedImage | null {
  try {
    return decodePng(bytes);
  } catch {
    return null;
  }
}
