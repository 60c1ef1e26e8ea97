// The pictures of the cache's sprite stores, each decoded once: most 2D art of the game comes
// through here.
import type { SpriteStores } from "../src/cache/sprites/SpriteStore";
import { imageSprite, keepSprite, type Sprite } from "../src/rendering/sprites/sprite";
import { storeImageDecoder } from "../src/rendering/sprites/spriteDecode";

export type StoreSprite = (type: number, id: number) => Sprite | null;

/** What the interfaces have drawn: their trees, and the sprites that were there or not. */
export const widgetStats = { trees: 0, spritesFound: 0, spritesMissing: 0 };

/** The store of nearly all pictures of the chrome, the chat box, the minimap and the HUD. */
export const MAIN_STORE = 1;

/** More than there are, so that every picture has a number of its own. */
const STORE_TYPES = 16;

/** The lookup by store type (from 1) and id; what is missing or damaged stays null. */
export function storeSpriteLookup(stores: () => SpriteStores | null): StoreSprite {
  const found = new Map<number, Sprite | null>();
  return (type, id) => {
    const key = id * STORE_TYPES + type;
    let sprite = found.get(key);
    if (sprite === undefined) {
      sprite = decodeOrNull(stores(), type, id);
      found.set(key, sprite);
      if (sprite) widgetStats.spritesFound++;
      else widgetStats.spritesMissing++;
    }
    return sprite;
  };
}

/** The same for numbers out of texts: a store shows its first picture for any that lies beyond its end. */
export const onlyStored =
  (stores: () => SpriteStores | null, storeSprite: StoreSprite): StoreSprite =>
  (type, id) =>
    id < (stores()?.byType(type).entries ?? 0) ? storeSprite(type, id) : null;

function decodeOrNull(stores: SpriteStores | null, type: number, id: number): Sprite | null {
  try {
    const image = stores?.byType(type).lookup(id, storeImageDecoder);
    return image ? keepSprite(imageSprite(image)) : null;
  } catch {
    return null;
  }
}
