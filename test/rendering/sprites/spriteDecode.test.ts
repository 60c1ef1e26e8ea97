/*
 * Pins how indexed sprite files, PNGs and store images become ARGB pixel arrays, and what a trip
 * through premultiplied alpha does to colours. The indexed files come from one 2 by 3 frame with
 * single fields changed, so expected pixels can be traced by hand. The PNGs are encoded in memory
 * with three known pixels in front. The alpha tests compare with wider arithmetic done here and
 * with fixed numbers.
 */
import { PNG } from "pngjs";
import { describe, expect, test } from "vitest";
import { UNPREMULTIPLY_16_16 } from "../../../src/rendering/sprites/generated/premultiplyTable";
import {
  convertThroughPremultiplied,
  decodePngSprite,
  decodeSprite,
  roundTrip,
  SpriteError,
  storeImageDecoder,
} from "../../../src/rendering/sprites/sprite";
import { type IndexedFrameFile, indexedGroupFile } from "../pictureFiles";

describe("decodeSprite", () => {
  const frame: IndexedFrameFile = {
    flags: 0,
    left: 2,
    top: 1,
    width: 2,
    height: 3,
    bytes: [0, 1, 2, 3, 1, 2],
  };
  const file = (changes: Partial<IndexedFrameFile>) =>
    indexedGroupFile([0xffff, 8], [0, 0x102030], [{ ...frame, ...changes }]);
  // Pixels are signed 32-bit numbers; without the unsigned shift an opaque one would print as a
  // negative number.
  const hex = (data: Uint8Array) =>
    Array.from(decodeSprite(data).pixels, (pixel) => (pixel >>> 0).toString(16));

  test("indexes, alphas and both orders of storage", () => {
    // Index 0 gives 0, and index n takes palette entry n - 1. A black entry becomes 1, so that it
    // differs from the transparent 0, while index 3, past the two entries, gives opaque black.
    expect(hex(file({}))).toEqual([
      "0",
      "ff000001",
      "ff102030",
      "ff000000",
      "ff000001",
      "ff102030",
    ]);
    // Flag 1 stores column after column: 0, 1, 2 fill the left column and 3, 1, 2 the right, so
    // the first row reads 0, 3.
    expect(hex(file({ flags: 1 }))).toEqual([
      "0",
      "ff000000",
      "ff000001",
      "ff000001",
      "ff102030",
      "ff102030",
    ]);
    // Flag 2 adds one alpha byte for each pixel after the indexes. The alpha is used even where
    // the index is 0 (9 gives 9000000), and alpha 0 keeps its colour.
    expect(hex(file({ flags: 2, bytes: [0, 0, 2, 3, 1, 2, 0, 9, 255, 128, 0, 1] }))).toEqual([
      "0",
      "9000000",
      "ff102030",
      "80000000",
      "1",
      "1102030",
    ]);
  });

  test("the canvas is signed, the offsets are not", () => {
    // A canvas width of 0xffff reads as -1, but the offset 0x8002 stays 32770.
    const sprite = decodeSprite(file({ left: 0x8002 }));
    expect([sprite.canvasWidth, sprite.canvasHeight, sprite.offsetX, sprite.offsetY]).toEqual([
      -1, 8, 0x8002, 1,
    ]);
  });

  test("refuses groups and files cut short", () => {
    expect(() => decodeSprite(indexedGroupFile([4, 4], [], [frame, frame]))).toThrow(
      new SpriteError("only one sprite per group is supported, got 2"),
    );
    const cut = [
      new Uint8Array(1),
      Uint8Array.of(0, 1),
      file({ width: 65535, height: 65535 }),
      file({}).slice(1),
    ];
    for (const data of cut) expect(() => decodeSprite(data)).toThrow(SpriteError);
  });
});

/** A PNG of one row of the colours given, padded with grey. */
function png(width: number, height: number, ...colours: number[]): Uint8Array {
  const image = new PNG({ width, height });
  image.data.fill(0x80);
  // Colours are written as RGBA, unlike the ARGB of decoded pixels.
  for (const [at, colour] of colours.entries()) image.data.writeUInt32BE(colour, at * 4);
  return PNG.sync.write(image);
}

const MAGENTA = 0xff00ffff;
const FAINT_MAGENTA = 0xff00ff80;
const WHITE = 0xffffffff;

describe("colour keys", () => {
  const kept = (pixels: Int32Array | undefined) =>
    Array.from(pixels?.subarray(0, 3) ?? [], (pixel) => (pixel === 0 ? "-" : "+")).join("");

  // The width picks the rule: at 504 magenta goes whatever its alpha and white stays, while at 800
  // and 20 white goes too.
  test.each([
    [765, "+++"],
    [383, "+++"],
    [504, "--+"],
    [800, "---"],
    [20, "---"],
  ])("a PNG sprite %i wide", (width, expected) => {
    const sprite = decodePngSprite(png(width, 1, MAGENTA, FAINT_MAGENTA, WHITE));
    expect(kept(sprite.pixels)).toBe(expected);
  });

  // Store images have rules of their own: 800 keeps everything here, 504 loses white as well, and
  // at a width of 218 one more row, 62 instead of 61, changes the outcome.
  test.each([
    [765, 1, "+++"],
    [800, 1, "+++"],
    [383, 1, "+++"],
    [218, 61, "+++"],
    [218, 62, "---"],
    [504, 1, "---"],
  ])("a store image of %i by %i", (width, height, expected) => {
    const image = storeImageDecoder(png(width, height, MAGENTA, FAINT_MAGENTA, WHITE));
    expect(kept(image?.pixels)).toBe(expected);
  });

  test("a store entry that is no PNG is none", () => {
    expect(storeImageDecoder(Uint8Array.of(1, 2, 3, 4, 5, 6, 7, 8, 9))).toBeNull();
  });
});

describe("the way through premultiplied alpha", () => {
  test("every channel at every alpha comes back as from 8.24 reciprocals", () => {
    for (let alpha = 1; alpha < 255; alpha++) {
      // Adding half of alpha before the division rounds the reciprocal to nearest. The products
      // stay below 2 ** 53, so doubles hold them exactly.
      const reciprocal = Math.floor((255 * 2 ** 24 + Math.floor(alpha / 2)) / alpha);
      for (let channel = 0; channel < 256; channel++) {
        const premultiplied = Math.round((channel * alpha) / 255);
        const expected = Math.floor((2 ** 23 + premultiplied * reciprocal) / 2 ** 24);
        // Calling expect only on a mismatch spares some 65000 assertions; an array is never
        // identical to a number, so this one fails and names the pair.
        if (roundTrip(channel, alpha) !== expected) expect([channel, alpha]).toBe(expected);
      }
    }
    // 100 at alpha 14 premultiplies to 5.49, so 5, and returns as 5 * 255 / 14 = 91. At alpha 1,
    // 127 rounds down to 0 and 128 up to 1, which returns as 255.
    expect([roundTrip(100, 14), roundTrip(127, 1), roundTrip(128, 1)]).toEqual([91, 0, 255]);
  });

  test("the table holds the multipliers closest to 255 / alpha", () => {
    // Entries are in 16.16 fixed point: alpha 2 gives 127.5 * 65536 = 8355840.
    const telling = [1, 2, 7, 14, 22, 128, 254].map((alpha) => UNPREMULTIPLY_16_16[alpha]);
    expect(telling).toEqual([16711680, 8355840, 2387383, 1193692, 759621, 130560, 65794]);
  });

  test("opaque pixels stay, invisible ones lose their colour", () => {
    const pixels = Int32Array.of(0xff123456 | 0, 0x00123456, 0x0e646464);
    convertThroughPremultiplied(pixels);
    expect([...pixels]).toEqual([0xff123456 | 0, 0, 0x0e5b5b5b]);
  });
});
