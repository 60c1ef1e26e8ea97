/*
 * Checks that group files decode into indexed or ARGB sprites, and that damaged or unsupported
 * files fail with a MorvikSpriteError of the right kind. Files are built in memory, by
 * indexedGroupFile or byte by byte, then decoded, and the sprites are compared through toArgb as
 * hex words so that alpha and colour can be read apart.
 */
import { describe, expect, test } from "vitest";
import {
  decodeMorvikSpriteGroup,
  MorvikArgbSprite,
  MorvikIndexedSprite,
} from "../../../src/rendering/sprites/morvikSprite";
import { indexedGroupFile } from "../pictureFiles";

/**
 * The unsigned shift matters: without it an opaque pixel, negative in an Int32Array, would print
 * with a minus sign.
 */
const hex = (pixels: Int32Array) =>
  Array.from(pixels, (pixel) => (pixel >>> 0).toString(16).padStart(8, "0"));

describe("indexed groups", () => {
  const group = () =>
    decodeMorvikSpriteGroup(
      indexedGroupFile(
        [10, 4],
        [0, 0xaabbcc],
        [
          { flags: 0, left: 2, top: 1, width: 3, height: 2, bytes: [0, 1, 2, 2, 1, 0] },
          // Column after column, with alphas.
          { flags: 3, width: 2, height: 2, bytes: [0, 1, 2, 2, 128, 1, 2, 255] },
          { flags: 2, width: 2, height: 1, bytes: [0, 2, 255, 255] },
        ],
      ),
    );

  test("frames, their margins and their colours", () => {
    const [plain, alpha, opaque] = group();
    // Index 0 is transparent, while the palette's own black comes out as colour 1, so the two stay
    // distinct.
    expect(hex(plain.toArgb())).toEqual([
      "00000000",
      "ff000001",
      "ffaabbcc",
      "ffaabbcc",
      "ff000001",
      "00000000",
    ]);
    expect([plain.padLeft, plain.padTop, plain.padRight, plain.padBottom]).toEqual([2, 1, 5, 1]);
    // Both planes run down the columns: indices 0, 1 then 2, 2 and alphas 128, 1 then 2, 255. The
    // first row therefore pairs index 0 with 128 and index 2 with 2. An alpha of its own overrides
    // the transparency of index 0.
    expect(hex(alpha.toArgb())).toEqual(["80000000", "02aabbcc", "01000001", "ffaabbcc"]);
    expect(alpha.hasAlpha).toBe(true);
    // A plane holding nothing but 255 counts as no alpha, so index 0 is transparent again below.
    expect(opaque.hasAlpha).toBe(false);
    expect(hex(opaque.toArgb())).toEqual(["00000000", "ffaabbcc"]);
  });

  test("flips carry the planes and the margins", () => {
    const [plain, alpha] = group();
    plain.flipHorizontally();
    plain.flipVertically();
    expect([plain.padLeft, plain.padTop, plain.padRight, plain.padBottom]).toEqual([5, 1, 2, 1]);
    const canvas = hex(plain.toArgb(true));
    expect(canvas).toHaveLength(40);
    // The canvas is 10 wide and the left margin is now 5, so the image's rows start at 10 + 5 = 15
    // and 20 + 5 = 25.
    expect(canvas.slice(15, 18)).toEqual(["00000000", "ff000001", "ffaabbcc"]);
    expect(canvas.slice(25, 28)).toEqual(["ffaabbcc", "ff000001", "00000000"]);
    alpha.flipHorizontally();
    expect(hex(alpha.toArgb())).toEqual(["02aabbcc", "80000000", "ffaabbcc", "01000001"]);
  });

  test("a frame that overhangs its area is cut when padded", () => {
    const file = indexedGroupFile(
      [2, 1],
      [5],
      [{ flags: 0, left: 1, width: 3, height: 1, bytes: [1, 1, 1] }],
    );
    expect(hex(decodeMorvikSpriteGroup(file)[0].toArgb(true))).toEqual(["00000000", "ff000005"]);
  });

  test("an index outside the palette is refused when the pixels are asked for", () => {
    // The byte -1 has to be read as unsigned 255. Construction accepts it; the check comes with
    // toArgb.
    const sprite = new MorvikIndexedSprite(1, 1, Int8Array.of(-1), null, Int32Array.of(0, 5));
    expect(() => sprite.toArgb()).toThrow("palette index 255 is outside a palette of 2");
  });
});

describe("ARGB groups", () => {
  test("alphas replace the top byte of keyed pixels too", () => {
    const colours = [0xff, 0, 0xff, 1, 2, 3];
    const header = [0, 0, 0, 2, 0, 1];
    const [plain] = decodeMorvikSpriteGroup(Uint8Array.from([...header, ...colours, 0x80, 1]));
    // The magenta pixel 0xff00ff is keyed to 0. With the alpha bytes switched on through header[1]
    // below, it becomes 80000000: the colour stays 0 and the top byte is 128.
    expect(hex(plain.toArgb())).toEqual(["00000000", "ff010203"]);
    expect(plain.hasAlpha).toBe(true);

    header[1] = 1;
    const frame = [...colours, 128, 255];
    const frames = decodeMorvikSpriteGroup(
      Uint8Array.from([...header, ...frame, ...frame, 0x80, 2]),
    );
    expect(frames.map((sprite) => hex(sprite.toArgb()))).toEqual(
      new Array(2).fill(["80000000", "ff010203"]),
    );
  });

  test("only a wholly opaque image has no alpha", () => {
    expect(new MorvikArgbSprite(2, 1, Int32Array.of(-1, -5)).hasAlpha).toBe(false);
  });

  test.each([
    [1, "unsupported", "container format 1 type 1 is unimplemented"],
    [7, "unknown", "unknown container format 1 type 7"],
  ])("type %i is %s", (type, kind, message) => {
    expect(() => decodeMorvikSpriteGroup(Uint8Array.of(type, 0, 0, 0, 0, 0, 0x80, 1))).toThrow(
      expect.objectContaining({ name: "MorvikSpriteError", kind, message }),
    );
  });
});

test("files too short for what their header promises are malformed", () => {
  const whole = indexedGroupFile(
    [9, 9],
    [1, 2],
    [{ flags: 0, width: 60000, height: 60000, bytes: [1, 2, 1] }],
  );
  const argb = Uint8Array.of(0, 1, 255, 255, 255, 255, 1, 2, 3, 0x80, 1);
  // Two of these promise billions of pixels, 60000 by 60000 and 65535 by 65535, with just three
  // bytes to back them, so size has to be checked against the data.
  for (const data of [new Uint8Array(1), Uint8Array.of(0, 1), whole, whole.slice(8), argb]) {
    expect(() => decodeMorvikSpriteGroup(data)).toThrow(
      expect.objectContaining({ name: "MorvikSpriteError", kind: "malformed" }),
    );
  }
});
