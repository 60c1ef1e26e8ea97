import { buildBackground } from "../../rendering/sprites/backgroundSprite";
import { cutSprite, imageSprite, resizeSprite, type Sprite } from "../../rendering/sprites/sprite";
import type { SpriteRef } from "./spriteRef";

/** Where the host finds images; each keeps what it decoded and answers null for what it lacks. */
export interface SpriteSources {
  archive(name: string, index: number): Sprite | null;
  store(store: number, id: number): Sprite | null;
  backgroundPieces(): readonly Sprite[] | null;
  itemIcon?(item: number, count: number, outline: number, zoom: number): Sprite | null;
}

/**
 * Turns sprite references into pixels. What was found is remembered by its reference, which never
 * changes: interfaces ask for all their pictures in every frame.
 */
export function spriteResolver(sources: SpriteSources): (ref: SpriteRef | null) => Sprite | null {
  const found = new WeakMap<SpriteRef, Sprite>();
  return (ref) => {
    if (!ref) return null;
    // Icons change with the brightness.
    if (ref.kind === "itemIcon") {
      return sources.itemIcon?.(ref.item, ref.count, ref.outline, ref.zoom) ?? null;
    }
    const known = found.get(ref);
    if (known) return known;
    const sprite = make(ref, sources);
    if (sprite) found.set(ref, sprite);
    return sprite;
  };
}

function make(
  ref: Exclude<SpriteRef, { kind: "itemIcon" }>,
  sources: SpriteSources,
): Sprite | null {
  if (ref.kind === "archive") return sources.archive(ref.name, ref.index);
  if (ref.kind === "composed") {
    const pieces = sources.backgroundPieces();
    return pieces && imageSprite(buildBackground(pieces, ref.width, ref.height, ref.divider));
  }
  const image = sources.store(ref.store, ref.id);
  if (!image || ref.kind === "store") return image;
  // Bars are cut to what is left, which the server may count below nothing.
  if (ref.width < 0 || ref.height < 0) return null;
  return ref.kind === "cut"
    ? cutSprite(image, ref.width, ref.height)
    : resizeSprite(image, ref.width, ref.height);
}
