/*
 * Reads sprites out of a small index and data pair, checking how ids map to entries, how decoded
 * images are kept and how an override takes the place of stored bytes. `store` builds a new store
 * on each call, so tests of the kept images must hold on to one instance.
 */
import { expect, test, vi } from "vitest";
import {
  readPngSize,
  SpriteStore,
  SpriteStores,
  SpriteStoreUnderflow,
} from "../../../src/cache/sprites/SpriteStore";
import type { DecodedImage } from "../../../src/images/image";

const data = Uint8Array.of(10, 11, 12, 13, 14);
/** Entry 0 is bytes 1 to 3 at offset (7, 8), entry 1 an empty slot; half an entry follows. */
const index = Uint8Array.of(0, 0, 1, 0, 0, 3, 99, 7, 99, 8, ...Array(15).fill(0));
const store = (override?: (id: number) => Uint8Array | null) =>
  new SpriteStore("sprites0", index, data, override);
const image: DecodedImage = { width: 1, height: 1, pixels: new Int32Array(1) };

// There are 2 entries, so id 3 falls back to entry 0, while id 2 is the one just past the end and
// throws. An id of -1 gives an entry of length 0 and no error.
test("reads entries; an id past the count reads entry 0, the count itself fails", () => {
  const first = { position: 1, length: 3, offsetX: 7, offsetY: 8 };
  expect(store().entries).toBe(2);
  expect(store().entry(0)).toEqual(first);
  expect(store().entry(3)).toEqual(first);
  expect(store().entry(-1).length).toBe(0);
  expect(() => store().entry(2)).toThrow(
    new SpriteStoreUnderflow("sprite 2 is past the 2 entries the index holds"),
  );
  expect([...store().encoded(0)]).toEqual([11, 12, 13]);
});

test("decodes each image once, the ones that fail to decode included", () => {
  const sprites = store();
  const decode = vi.fn(() => image);
  expect(sprites.lookup(0, decode)).toBe(image);
  // Id 7 is past the count and shares entry 0's image, and the empty slot gives null without
  // asking the decoder. That leaves one call for three lookups.
  expect(sprites.lookup(7, decode)).toBe(image);
  expect(sprites.lookup(1, decode)).toBeNull();
  expect(decode).toHaveBeenCalledTimes(1);

  const damaged = store();
  const refuse = vi.fn(() => null);
  // A null from the decoder is remembered like an image, so damaged data isn't decoded again.
  expect([damaged.lookup(0, refuse), damaged.lookup(0, refuse)]).toEqual([null, null]);
  expect(refuse).toHaveBeenCalledTimes(1);
});

test("an error of the decoder is passed on and nothing is kept", () => {
  const sprites = store();
  const fail = () => {
    throw new Error("damaged");
  };
  expect(() => sprites.lookup(0, fail)).toThrow("damaged");
  // A thrown error, unlike a null, leaves the entry open for another attempt.
  expect(sprites.lookup(0, () => image)).toBe(image);
});

test("an override replaces the bytes of the ids that it answers", () => {
  const sprites = store((id) => (id === 1 ? Uint8Array.of(1, 2) : null));
  expect([...sprites.encoded(1)]).toEqual([1, 2]);
  expect([...sprites.encoded(0)]).toEqual([11, 12, 13]);
  // When the override answers null, the id goes through the usual range check.
  expect(() => sprites.encoded(2)).toThrow(SpriteStoreUnderflow);
});

test("reads a PNG's size from its header alone", () => {
  // 24 bytes reach just to the end of the height. The width 0, 0, 1, 2 is 256 + 2; one byte less,
  // or zeros in place of the signature, gives null.
  const header = [
    137, 80, 78, 71, 13, 10, 26, 10, 0, 0, 0, 13, 73, 72, 68, 82, 0, 0, 1, 2, 0, 0, 0, 3,
  ];
  expect(readPngSize(Uint8Array.from(header))).toEqual({ width: 258, height: 3 });
  expect(readPngSize(Uint8Array.from(header.slice(0, 23)))).toBeNull();
  expect(readPngSize(new Uint8Array(24))).toBeNull();
  // Entry 1 is empty in the index, so the size comes from the override's bytes.
  expect(store(() => Uint8Array.from(header)).size(1)).toEqual({ width: 258, height: 3 });
  expect(store().size(1)).toBeNull();
});

test("stores are found by type, from 1 on, and by name", () => {
  const first = store();
  const stores = new SpriteStores([first]);
  expect(stores.byType(1)).toBe(first);
  expect(stores.byName("sprites0")).toBe(first);
  expect(() => stores.byType(0)).toThrow(new RangeError("no sprite store of type 0"));
  expect(() => stores.byName("x")).toThrow(new RangeError("no sprite store named x"));
});
