/*
 * Checks four conversions of sprite data: reading palette sprites from a data file and an index
 * file, spreading them over their canvas, making them from plain colours, and turning archive
 * pictures into colours with one keyed out. The reading cases build both files with
 * legacyPictureFiles and compare decoded pixels, in row order, with hand-worked values. Panel
 * building is tested apart, on nine sprites each filled with its own id.
 */
import { describe, expect, test } from "vitest";
import { decodeArchiveSprite } from "../../../src/rendering/sprites/archiveSprite";
import {
  BackgroundTooSmall,
  buildBackground,
} from "../../../src/rendering/sprites/backgroundSprite";
import {
  decodePaletteSprite,
  flipPaletteSprite,
  PaletteSpriteError,
  processSprite,
} from "../../../src/rendering/sprites/paletteSprite";
import { imageSprite, type Sprite } from "../../../src/rendering/sprites/spriteRecord";
import { legacyPictureFiles } from "../pictureFiles";

describe("decodePaletteSprite", () => {
  // Reading frame 1 means stepping over frame 0's two bytes first. The two colours listed come out
  // at palette indices 1 and 2, behind slot 0.
  const { data, index } = legacyPictureFiles(
    [8, 6],
    [0, 0xff00ff],
    [
      { width: 2, height: 1, bytes: [1, 2] },
      { width: 2, height: 3, layout: 1, left: 2, top: 1, bytes: [1, 2, 0, 2, 1, 0] },
      { width: 2, height: 1, layout: 2, bytes: [1, 1] },
    ],
  );

  test("reads a frame behind others, column by column", () => {
    // The bytes 1, 2, 0 fill the left column and 2, 1, 0 the right one, which read row by row
    // gives 1, 2, 2, 1, 0, 0.
    expect(decodePaletteSprite(data, index, 1)).toEqual({
      palette: Int32Array.of(0, 0, 0xff00ff),
      pixels: Uint8Array.of(1, 2, 2, 1, 0, 0),
      width: 2,
      height: 3,
      maxWidth: 8,
      maxHeight: 6,
      leftPadding: 2,
      topPadding: 1,
    });
  });

  test("an unknown layout stores nothing", () => {
    expect([...decodePaletteSprite(data, index, 2).pixels]).toEqual([0, 0]);
  });

  test("an empty palette takes no bytes", () => {
    // The palette count here is 0, so the next bytes, 3 and 4, must already be the left and top
    // padding. The data file's two zeros are the header position, leaving 9 as the pixel.
    const header = Uint8Array.of(0, 1, 0, 1, 0, 3, 4, 0, 1, 0, 1, 0);
    const sprite = decodePaletteSprite(Uint8Array.of(0, 0, 9), header, 0);
    expect([sprite.palette.length, sprite.leftPadding, sprite.pixels[0]]).toEqual([0, 3, 9]);
  });

  // Dropping three bytes takes frame 2's two pixels and the last one of frame 1. The final case
  // shows that an unknown layout still needs its bytes to be there.
  test.each([
    ["no header position", data.slice(0, 1), index, 0],
    ["a header outside the index file", Uint8Array.of(255, 0), index, 0],
    ["a frame that isn't there", data, index, 3],
    ["pixels cut short", data.slice(0, -3), index, 1],
    ["pixels cut short in an unknown layout", data.slice(0, -1), index, 2],
  ])("%s", (_, dataFile, indexFile, frame) => {
    expect(() => decodePaletteSprite(dataFile, indexFile, frame)).toThrow(PaletteSpriteError);
  });
});

test("flipPaletteSprite spreads the image over its canvas", () => {
  const { data, index } = legacyPictureFiles(
    [4, 3],
    [7],
    [{ width: 2, height: 2, left: 1, top: 1, bytes: [1, 2, 3, 4] }],
  );
  const sprite = flipPaletteSprite(decodePaletteSprite(data, index, 0));
  // The image isn't mirrored: its rows 1, 2 and 3, 4 land at column 1, row 1, and the padding
  // becomes pixels of value 0.
  expect([...sprite.pixels]).toEqual([0, 0, 0, 0, 0, 1, 2, 0, 0, 3, 4, 0]);
  expect([sprite.width, sprite.height, sprite.leftPadding, sprite.topPadding]).toEqual([
    4, 3, 0, 0,
  ]);
});

test("flipPaletteSprite refuses a canvas that would take gigabytes", () => {
  const { data, index } = legacyPictureFiles(
    [65535, 65535],
    [7],
    [{ width: 1, height: 1, bytes: [1] }],
  );
  // Decoding has to succeed, as it holds a single pixel; the flipped canvas would need 65535 times
  // 65535 bytes, about 4.29 billion.
  const sprite = decodePaletteSprite(data, index, 0);
  expect(() => flipPaletteSprite(sprite)).toThrow(PaletteSpriteError);
});

describe("processSprite", () => {
  test("numbers the colours column by column; black is transparent", () => {
    const pixels = Int32Array.of(0xffff0000 | 0, 0xff00ff00 | 0, 0xff000000 | 0, 0x80ff0000 | 0);
    const sprite = processSprite({
      ...imageSprite({ width: 2, height: 2, pixels }),
      canvasWidth: 5,
    });
    expect([...sprite.palette]).toEqual([0, 0xff0000, 0xff00]);
    expect([...sprite.pixels]).toEqual([1, 2, 0, 1]);
    expect([sprite.maxWidth, sprite.maxHeight]).toEqual([5, 2]);
  });

  test("refuses more colours than a byte can number", () => {
    const coloured = (count: number) =>
      imageSprite({
        width: count,
        height: 1,
        pixels: Int32Array.from({ length: count }, (_, i) => i + 1),
      });
    // Slot 0 uses up one entry, so 255 colours fill all 256. Counting from i + 1 keeps black out,
    // which would share slot 0.
    expect(processSprite(coloured(255)).palette).toHaveLength(256);
    expect(() => processSprite(coloured(256))).toThrow(
      new PaletteSpriteError("sprite has 257 distinct colours, more than a byte index can hold"),
    );
  });
});

describe("decodeArchiveSprite", () => {
  const frames = Array.from({ length: 9 }, () => ({
    width: 4,
    height: 1,
    left: 1,
    bytes: [0, 1, 2, 9],
  }));
  const icons = legacyPictureFiles([6, 2], [0xff00ff, 0xffffff], frames);
  const wide = legacyPictureFiles(
    [765, 1],
    [0xff00ff],
    [{ width: 765, height: 1, bytes: new Array(765).fill(1) }],
  );
  const archive = (files: Record<string, Uint8Array>) => ({
    getFile: (name: string) => files[name] ?? null,
  });

  // Bytes 1 and 2 stand for magenta and white, and 9 lies beyond the palette and comes out as 0.
  // Frame 6 of mod_icons and the other file lose magenta, while frame 8 of mod_icons loses white
  // and keeps magenta.
  test.each([
    ["mod_icons", 6, [0, 0, 0xffffff, 0]],
    ["mod_icons", 8, [0, 0xff00ff, 0, 0]],
    ["other", 8, [0, 0, 0xffffff, 0]],
  ])("%s %i keys out its colour", (name, frame, expected) => {
    const files = archive({ [`${name}.dat`]: icons.data, "index.dat": icons.index });
    const sprite = decodeArchiveSprite(files, name, frame);
    expect([...sprite.pixels]).toEqual(expected);
    expect([sprite.canvasWidth, sprite.canvasHeight, sprite.offsetX]).toEqual([6, 2, 1]);
  });

  test("a full-screen picture keeps every colour", () => {
    const files = archive({ "title.dat": wide.data, "index.dat": wide.index });
    expect(decodeArchiveSprite(files, "title", 0).pixels[764]).toBe(0xff00ff);
  });

  test("names the missing file", () => {
    expect(() => decodeArchiveSprite(archive({}), "a", 0)).toThrow("the archive has no a.dat");
    expect(() => decodeArchiveSprite(archive({ "a.dat": icons.data }), "a", 0)).toThrow(
      "the archive has no index.dat",
    );
  });
});

describe("buildBackground", () => {
  const piece = (id: number, width: number, height: number): Sprite =>
    imageSprite({ width, height, pixels: new Int32Array(width * height).fill(id) });
  const pieces = [
    piece(1, 7, 7),
    ...[2, 3, 4, 5].map((id) => piece(id, 25, 30)),
    ...[6, 7, 8, 9].map((id) => piece(id, 6, 6)),
  ];
  const columnAt = (image: { width: number; pixels: Int32Array }, x: number) =>
    Array.from(
      { length: image.pixels.length / image.width },
      (_, y) => image.pixels[y * image.width + x],
    );
  // Shortens a column to ids with run lengths: 2, 2, 8 becomes "2x2 8x1". Ids must stay single
  // digits, since they are joined without a separator.
  const runs = (ids: number[]) =>
    ids
      .join("")
      .replace(/(.)\1*/g, (run, id) => `${id}x${run.length} `)
      .trim();

  test("borders, corners and divider", () => {
    const panel = buildBackground(pieces, 60, 70, false);
    expect(runs(columnAt(panel, 0))).toBe("2x30 8x10 4x30");
    expect(runs(columnAt(panel, 30))).toBe("6x6 1x58 9x6");
    expect(runs(columnAt(panel, 59))).toBe("3x30 7x10 5x30");
    const titled = buildBackground(pieces, 60, 70, true);
    expect(runs(columnAt(titled, 5))).toBe("2x30 8x10 4x30");
    // The divider is piece 6 laid over rows 29 to 34, so it hides the corners' last row. It begins
    // inside the 6-pixel side border, which is why column 5 above shows none of it.
    expect(runs(columnAt(titled, 6))).toBe("2x29 6x6 1x5 4x30");
    expect(runs(columnAt(titled, 53))).toBe("3x29 6x6 1x5 5x30");
  });

  test("the smallest panel holds the corners", () => {
    // Two corners side by side take 2 times 25 = 50 pixels and two stacked take 2 times 30 = 60,
    // so one pixel less either way is refused.
    expect(buildBackground(pieces, 50, 60, false).width).toBe(50);
    for (const [width, height] of [
      [49, 60],
      [50, 59],
    ]) {
      expect(() => buildBackground(pieces, width, height, false)).toThrow(BackgroundTooSmall);
    }
    expect(() => buildBackground(pieces.slice(1), 50, 60, false)).toThrow(
      new RangeError("buildBackground wants 9 pieces"),
    );
  });
});
