import { describe, expect, test, vi } from "vitest";
import {
  initSpriteHm2,
  initSpriteStores,
  newSpriteHm2State,
  SPRITE_FILE_NAMES,
  SpriteBootError,
} from "../../../src/cache/sprites/spriteBoot";

describe("opening the sprite stores", () => {
  /** Each file's bytes tell its place in the list; an index holds one whole entry. */
  const dats = (missing?: string) => ({
    // Filling a file with its own place in the list makes a value read from it tell which file it
    // was.
    getFileFromNamedGroup: (name: string) =>
      name === missing ? null : new Uint8Array(10).fill(SPRITE_FILE_NAMES.indexOf(name)),
  });

  test("reads twelve files and gives the first store the override", () => {
    const onFile = vi.fn();
    const replacement = Uint8Array.of(1);
    const stores = initSpriteStores(dats(), onFile, () => replacement);
    expect(onFile).toHaveBeenCalledTimes(12);
    // The override's array comes back as it is, without a copy.
    expect(stores.byType(1).encoded(0)).toBe(replacement);
    expect(stores.byName("texturescustom")).toBe(stores.byType(6));
    // The offset is a single byte of the index file, so it equals that file's place in the list. A
    // store paired with the wrong index would show another number.
    expect(stores.byType(6).entry(0).offsetX).toBe(SPRITE_FILE_NAMES.indexOf("texturescustom.idx"));
  });

  test("names the missing file", () => {
    expect(() => initSpriteStores(dats("mapfunctions.idx"))).toThrow(
      new SpriteBootError("Missing sprites data: mapfunctions.idx"),
    );
  });
});

describe("the prayer icons", () => {
  const file = Uint8Array.of(1, 2);
  const archive = (changes = {}) => ({
    isReady: () => true,
    groupId: () => 5,
    loadGroup: () => true,
    getFile: (): Uint8Array | null => file,
    ...changes,
  });

  test("wait for the archive's table, then for the group, then are decoded", () => {
    const state = newSpriteHm2State();
    const decode = vi.fn(() => []);
    // The id is -1 here too, but while the table isn't ready that must not count as a missing
    // group.
    const late = archive({ isReady: () => false, groupId: () => -1 });
    expect(initSpriteHm2(state, late, decode)).toBe(false);
    expect(initSpriteHm2(state, archive({ loadGroup: () => false }), decode)).toBe(false);
    expect(decode).not.toHaveBeenCalled();
    expect(initSpriteHm2(state, archive(), decode)).toBe(true);
    expect(decode).toHaveBeenCalledWith(file);
    // The id found on the way is kept in the state next to the decoded icons.
    expect(state).toEqual({ groupId: 5, headiconsPrayer: [] });
  });

  test("fail when the archive has no such group, or the group no file", () => {
    // Unlike the waiting case above, the archive is ready, so -1 is final and throws.
    expect(() => initSpriteHm2(newSpriteHm2State(), archive({ groupId: () => -1 }))).toThrow(
      "the sprite archive has no group headicons_prayer",
    );
    expect(() => initSpriteHm2(newSpriteHm2State(), archive({ getFile: () => null }))).toThrow(
      new SpriteBootError("headicons_prayer group 5 loaded but has no file 0"),
    );
  });
});
