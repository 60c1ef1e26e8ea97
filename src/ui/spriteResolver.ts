import { buildBackground } from "../rendering/backgroundSprite";
import { cutSprite, imageSprite, resizeSprite, type Sprite } from "../rendering/sprite";
import type { SpriteRef } from "./spriteRef";

/** Where the host finds images; each keeps what it decoded and answers null for what it lacks. */
export interface SpriteSources {
  archive(name: string, index: number): Sprite | null;
  store(store: number, id: number): Sprite | null;
  backgroundPieces(): readonly Sprite[] | null;
  itemIcon?(item: number, count: number, outline: number, zoom: number): Sprite | null;
}

/** Turns sprite references into pixels. Composed, resized and cut ones are made anew at each call. */
export function spriteResolver(sources: SpriteSources): (ref: SpriteRef | null) => Sprite | null {
  return (ref) => {
    if (!ref) return null;
    switch (ref.kind) {
      case "archive":
        return sources.archive(ref.name, ref.index);
      case "store":
        return sources.store(ref.store, ref.id);
      case "composed": {
        const pieces = sources.backgroundPieces();
        return pieces && imageSprite(buildBackground(pieces, ref.width, ref.height, ref.divider));
      }
      case "resized": {
        const image = sources.store(ref.store, ref.id);
        return image && resizeSprite(image, ref.width, ref.height);
      }
      case "cut": {
        const image = sources.store(ref.store, ref.id);
        return image && cutSprite(image, ref.width, ref.height);
      }
      case "itemIcon":
        return sources.itemIcon?.(ref.item, ref.count, ref.outline, ref.zoom) ?? null;
    }
  };
}
