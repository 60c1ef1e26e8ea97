// The dark skin of the interface chrome: which sprites it replaces, and how its pictures take their
// places while the cache loads.
import type { DecodedImage } from "../../images/image";
import type { Sprite } from "../../rendering/sprites/sprite";

const DARK_THEME_ENABLED: boolean = true;

/** Replaced entries of the first sprite store. */
export const DARK_THEME_SPRITES: ReadonlySet<number> = new Set([
  ...[1, 2, 3, 5, 6, 13, 15, 16, 17, 18, 19, 30, 34, 35, 36, 37, 38, 39, 40],
  ...[617, 618, 619, 621, 622, 623, 624, 625, 626, 627, 628, 629],
  ...[1175, 1176, 1177, 1178, 1179, 1180, 1188, 1189],
]);

/** Replaced media sprites, by name and index. */
export const DARK_THEME_MEDIA: ReadonlySet<string> = new Set([
  "compass_0",
  ...["orbs_0", "orbs_1", "orbs_11", "orbs_12", "orbs_13"],
  ...["scrollbar_0", "scrollbar_1", "scrollbar_2", "scrollbar_3"],
  ...["scrollpart_0", "scrollpart_1", "scrollpart_2", "scrollpart_3"],
  ...["scrollpart_4", "scrollpart_5", "scrollpart_6", "scrollpart_7"],
  ...["screenframe_0", "screenframe_1", "screenframe_2"],
  "tradebacking_0",
]);

/** The skin's pictures, as far as they could be loaded. */
export interface DarkThemeArt {
  /** The encoded picture of a store sprite. */
  spriteOverride(id: number): Uint8Array | null;
  mediaOverride(name: string, index: number): DecodedImage | null;
}

const mediaKey = (name: string, index: number) => `${name}_${index}`;

// File names inside the skin's folder.
export const darkThemeSpritePath = (id: number): string => `${id}.png`;
export const darkThemeMediaPath = (name: string, index: number): string =>
  `media/${mediaKey(name, index)}.png`;

export const darkThemePick = <T>(classic: T, dark: T): T => (DARK_THEME_ENABLED ? dark : classic);

/** The encoded picture that replaces an entry of the first sprite store; null keeps its own. */
export function darkThemeSpriteBytes(art: DarkThemeArt | null, id: number): Uint8Array | null {
  if (!DARK_THEME_ENABLED || !art || !DARK_THEME_SPRITES.has(id)) return null;
  return art.spriteOverride(id);
}

/** Paints a media sprite's dark version over its pixels, when there is one of the same size. */
export function applyDarkThemeMedia(
  sprite: Sprite,
  name: string,
  index: number,
  art: DarkThemeArt | null,
): void {
  if (!DARK_THEME_ENABLED || !art || !DARK_THEME_MEDIA.has(mediaKey(name, index))) return;
  const image = art.mediaOverride(name, index);
  if (!image || image.width !== sprite.width || image.height !== sprite.height) return;
  for (let i = 0; i < image.pixels.length; i++) {
    const argb = image.pixels[i];
    // 0 reads as transparent, so opaque black becomes the next darkest colour.
    sprite.pixels[i] = argb >>> 24 === 0 ? 0 : argb & 0xffffff || 1;
  }
}
