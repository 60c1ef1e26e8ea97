import { PNG } from "pngjs";
import { expect, test, vi } from "vitest";
import { SpriteStore, SpriteStores } from "../../src/cache/sprites/SpriteStore";
import { onlyStored, storeSpriteLookup, widgetStats } from "../../web/storeSprites";

test("a store's sprite is decoded and counted once, and so is one that isn't there", () => {
  const png = PNG.sync.write(new PNG({ width: 3, height: 2 }));
  const entry = [0, 0, 0, png.length >> 16, (png.length >> 8) & 255, png.length & 255, 0, 0, 0, 0];
  const store = new SpriteStore("sprites0", Uint8Array.from(entry), png);
  const lookups = vi.spyOn(store, "lookup");
  let stores: SpriteStores | null = null;
  const storeSprite = storeSpriteLookup(() => stores);

  // Asked before the load has brought the stores: missing, and for good.
  expect(storeSprite(1, 1)).toBeNull();
  stores = new SpriteStores([store]);
  expect(storeSprite(1, 1)).toBeNull();

  const sprite = storeSprite(1, 0);
  expect(sprite).toMatchObject({ width: 3, height: 2, canvasWidth: 3, offsetX: 0 });
  expect(storeSprite(1, 0)).toBe(sprite);
  expect(storeSprite(7, 0)).toBeNull();
  expect(lookups).toHaveBeenCalledTimes(1);
  expect(widgetStats).toEqual({ trees: 0, spritesFound: 1, spritesMissing: 2 });

  // Beyond its end a store shows its first picture, but not in the middle of a text.
  const inText = onlyStored(() => stores, storeSprite);
  expect([storeSprite(1, 99), inText(1, 99), inText(1, 0)]).toMatchObject([
    { width: 3 },
    null,
    { width: 3 },
  ]);
});
