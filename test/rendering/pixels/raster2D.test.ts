/*
 * Checks the raster's drawing in two ways: small cases with the expected result written out, and
 * 2000 random operations repeated by a slow plain version. Many small cases draw through helpers
 * that return text, one pixel or the pixel array. In the random test both sides start from the
 * same pixels and clip, and each operation picks its arguments once and hands them to both.
 */
import { describe, expect, it } from "vitest";
import { BlendMode, Raster2D } from "../../../src/rendering/pixels/Raster2D";
import { firstDifference } from "../firstDifference";
import { type Random, seededRandom } from "../random";
import * as plain from "./plainRaster2D";

const { ALPHA, ADD } = BlendMode;
const WHITE = 0xffffff;

/** The raster as text: a dot for each pixel that is still 0, the pixel's low digit elsewhere. */
function drawn(width: number, height: number, draw: (raster: Raster2D) => void): string[] {
  const raster = new Raster2D(width, height);
  draw(raster);
  // Only the lowest hexadecimal digit shows, so 0x10 would appear as 0, not as a dot.
  const mark = (pixel: number) => (pixel === 0 ? "." : (pixel & 0xf).toString(16));
  return Array.from({ length: height }, (_, y) =>
    Array.from(raster.pixels.subarray(y * width, (y + 1) * width), mark).join(""),
  );
}

/** What one drawing operation makes of a single pixel. */
function onPixel(old: number, draw: (raster: Raster2D) => void): number {
  // The typed array wraps words such as 0x99102030 to negative numbers, and the unsigned shift
  // below turns the result back for comparison with the table.
  const raster = new Raster2D(1, 1, Int32Array.of(old));
  draw(raster);
  return raster.pixels[0] >>> 0;
}

describe("blends", () => {
  // Some rows differ only by rounding or by the stored top byte. Paired white over white at 255
  // gives 254 + 0 per channel, mixed gives (65025 + 255) / 256 = 255. For 0x80000000 rectFill
  // weights the alpha by itself, 128 * 128 / 256 = 64 or 0x40, while rectOutline stores 0x80. In
  // the saturating add 0xf0 + 0x20 is cut to 0xff.
  it.each([
    [
      "fillRect clears the top byte",
      0,
      0x00123456,
      (r: Raster2D) => r.fillRect(0, 0, 1, 1, 0xff123456),
    ],
    [
      "a span keeps the top byte",
      0,
      0x7f123456,
      (r: Raster2D) => r.horizontalLine(0, 0, 1, 0x7f123456),
    ],
    [
      "rectFill keeps the top byte",
      0,
      0x7f123456,
      (r: Raster2D) => r.rectFill(0, 0, 1, 1, 0x7f123456),
    ],
    [
      "alpha 255 copies",
      0x808080,
      0xff102030,
      (r: Raster2D) => r.verticalLine(0, 0, 1, 0xff102030, ALPHA),
    ],
    [
      "alpha 0 only clears the top byte",
      0x99102030,
      0x00102030,
      (r: Raster2D) => r.horizontalLine(0, 0, 1, WHITE, ALPHA),
    ],
    ["saturating add", 0xf08040, 0xffc0c0, (r: Raster2D) => r.rectFill(0, 0, 1, 1, 0x204080, ADD)],
    [
      "paired white over white",
      WHITE,
      0xfefefe,
      (r: Raster2D) => r.alphaFillRect(0, 0, 1, 1, WHITE, 255),
    ],
    ["mixed white over white", WHITE, WHITE, (r: Raster2D) => r.fillRect(0, 0, 1, 1, WHITE, 255)],
    [
      "rectFill scales the alpha",
      0,
      0x40000000,
      (r: Raster2D) => r.rectFill(0, 0, 1, 1, 0x80000000, ALPHA),
    ],
    [
      "rectOutline stores the alpha",
      0,
      0x80000000,
      (r: Raster2D) => r.rectOutline(0, 0, 1, 1, 0x80000000, ALPHA),
    ],
  ])("%s", (_, old, expected, draw) => {
    expect(onPixel(old, draw)).toBe(expected);
  });
});

describe("shapes", () => {
  it.each([
    ["a circle", ["..1..", ".111.", "..1.."], (r: Raster2D) => r.fillCircle(2, 1, 1, 1)],
    ["a line", ["11..", "..11"], (r: Raster2D) => r.line(0, 0, 3, 1, 1)],
    ["the same line backwards", ["11..", "..11"], (r: Raster2D) => r.line(3, 1, 0, 0, 1)],
    [
      "a hollow rounded rectangle",
      ["..111..", ".1...1.", "1.....1", "1.....1", ".1...1.", "..111.."],
      (r: Raster2D) => r.roundedRect(0, 0, 7, 6, 1, -1, false, false),
    ],
    [
      "a filled rounded rectangle",
      ["..11..", ".1111.", "111111", ".1111.", "..11.."],
      (r: Raster2D) => r.roundedRect(0, 0, 6, 5, 1, 256, true, false),
    ],
    ["drawRect", ["1111", "1..1", "1111"], (r: Raster2D) => r.drawRect(0, 0, 4, 3, 1)],
  ])("%s", (_, picture, draw) => {
    expect(drawn(picture[0].length, picture.length, draw)).toEqual(picture);
  });

  it("blends each pixel of an outline once, except where its rows coincide", () => {
    const half = (r: Raster2D, height: number) => r.drawRect(0, 0, 3, height, 0x80, 128);
    // 128 at opacity 128 over 0 gives 64; a corner blended by two edges would show 96.
    expect([...drawPixels(3, 3, (r) => half(r, 3))]).toEqual([64, 64, 64, 64, 0, 64, 64, 64, 64]);
    // In a single row the top and bottom edges fall together, and the second blend gives (128 *
    // 128 + 64 * 128) / 256 = 96.
    expect([...drawPixels(3, 1, (r) => half(r, 1))]).toEqual([96, 96, 96]);
  });

  it("lays the shadow of a rounded rectangle under its body", () => {
    const pixels = drawPixels(7, 7, (r) => {
      // A background other than 0 tells the shadow, which leaves 0, from pixels that nothing
      // touched.
      r.clear(0x10);
      r.roundedRect(0, 0, 6, 6, 0x20, 256, true, true);
    });
    // Column 6 lies just right of the body, which is 6 wide, so only the shadow reaches it.
    expect(pixels[3 * 7 + 6]).toBe(0);
    expect(pixels[3 * 7 + 5]).toBe(0x20);
    // The shadow's corner is rounded too, so the last pixel keeps the background.
    expect(pixels[6 * 7 + 6]).toBe(0x10);
  });
});

describe("clip rectangle", () => {
  it("stays inside the raster and only shrinks by intersection", () => {
    const raster = new Raster2D(20, 10);
    raster.setClip(-5, 2, 99, 8);
    expect(raster.getClip()).toEqual([0, 2, 20, 8]);
    // Each side takes the tighter value: left 4 over 0, top 2 over 0, right 20 over 30, bottom 6
    // over 8.
    raster.intersectClip(4, 0, 30, 6);
    expect(raster.getClip()).toEqual([4, 2, 20, 6]);
    // This shares nothing with the clip, which becomes empty, so neither the fill nor the line
    // leaves a pixel.
    raster.intersectClip(40, 40, 50, 50);
    raster.fillRect(0, 0, 20, 10, 1);
    raster.line(0, 0, 19, 9, 1);
    expect(raster.pixels.every((pixel) => pixel === 0)).toBe(true);
  });

  it("refuses an unknown blend mode only where something could be drawn", () => {
    // The cast gets a number that isn't one of the modes past the type checker.
    const wrong = Number("7") as BlendMode;
    const raster = new Raster2D(4, 4);
    // Row 0 is clipped, so the first two calls return without refusing the mode.
    raster.setClip(0, 1, 4, 4);
    expect(() => raster.horizontalLine(0, 0, 4, 1, wrong)).not.toThrow();
    expect(() => raster.rectFill(0, 0, 4, 1, 1, wrong)).not.toThrow();
    // Column 9 is outside a raster 4 wide, yet the row is visible, and that is enough for the mode
    // to be refused.
    expect(() => raster.horizontalLine(9, 1, 4, 1, wrong)).toThrow(
      new RangeError("unrecognised blend mode 7"),
    );
    expect(() => raster.rectFill(0, 1, 4, 1, 1, wrong)).toThrow(
      new RangeError("unknown blend function 7"),
    );
  });
});

/** One random operation, drawn by the raster and by the plain version. */
const operations: ((raster: Raster2D, picture: plain.Picture, random: Random) => void)[] = [
  (raster, picture, { between, word }) => {
    const [x, y, length, mode] = [between(-9, 30), between(-3, 22), between(-2, 40), between(0, 2)];
    const colour = word();
    raster.horizontalLine(x, y, length, colour, mode as BlendMode);
    plain.rectangle(picture, x, y, length, 1, colour, plain.lineModes[mode]);
  },
  (raster, picture, { between, word }) => {
    const [x, y, length, mode] = [between(-3, 30), between(-9, 22), between(-2, 40), between(0, 2)];
    const colour = word();
    raster.verticalLine(x, y, length, colour, mode as BlendMode);
    plain.rectangle(picture, x, y, 1, length, colour, plain.lineModes[mode]);
  },
  (raster, picture, { between, word }) => {
    const [x, y, length, alpha] = [
      between(-9, 30),
      between(-9, 22),
      between(0, 40),
      between(0, 256),
    ];
    const colour = word();
    // Both lines start at the same pixel, which is blended twice if it is visible; the plain
    // version follows the same order.
    raster.alphaHorizontalLine(x, y, length, colour, alpha);
    plain.rectangle(picture, x, y, length, 1, colour, plain.mixed(alpha));
    raster.alphaVerticalLine(x, y, length, colour, alpha);
    plain.rectangle(picture, x, y, 1, length, colour, plain.mixed(alpha));
  },
  (raster, picture, { between, word }) => {
    const box = [between(-9, 30), between(-9, 22), between(-1, 40), between(-1, 30)] as const;
    const [colour, opacity, mode] = [word(), between(0, 256), between(0, 2)];
    raster.fillRect(...box, colour, opacity);
    plain.rectangle(picture, ...box, colour, plain.mixed(opacity));
    // Colour 0 gets a call of its own, as a random word would hardly ever be 0.
    raster.alphaFillRect(...box, 0, opacity);
    plain.rectangle(picture, ...box, 0, plain.paired(opacity));
    raster.rectFill(...box, colour, mode as BlendMode);
    plain.rectangle(picture, ...box, colour, plain.rectangleModes[mode]);
    raster.alphaFillRect(...box, colour, opacity);
    plain.rectangle(picture, ...box, colour, plain.paired(opacity));
  },
  (raster, picture, { between, word }) => {
    const ends = [between(-20, 50), between(-20, 40), between(-20, 50), between(-20, 40)] as const;
    const [colour, mode] = [word(), between(0, 2)];
    raster.line(...ends, colour, mode as BlendMode);
    plain.line(picture, ...ends, colour, plain.lineModes[mode]);
  },
  (raster, picture, { between, word }) => {
    const [x, y, radius] = [between(-9, 40), between(-9, 30), between(0, 12)];
    const [colour, opacity] = [word(), between(0, 256)];
    raster.fillCircle(x, y, radius, colour, opacity);
    plain.circle(picture, x, y, radius, colour, opacity);
  },
];

it("draws what the plain version draws, clipped anywhere", () => {
  const random = seededRandom(1);
  for (let round = 0; round < 2000; round++) {
    const raster = new Raster2D(33, 21);
    // Blends depend on what lies beneath, so the raster starts with random words instead of zeros.
    for (let at = 0; at < raster.pixels.length; at++) raster.pixels[at] = random.word();
    if (!random.oneIn(4)) {
      const [left, top] = [random.between(-2, 20), random.between(-2, 14)];
      // Width or height can come out as 0, which makes an empty clip.
      raster.setClip(left, top, left + random.between(0, 20), top + random.between(0, 14));
    }
    // Taken before the operation runs, and with a copy of the pixels: a shared array would receive
    // both drawings and always match itself.
    const picture = {
      width: 33,
      height: 21,
      pixels: raster.pixels.slice(),
      clip: raster.getClip(),
    };
    // Every operation gets at least 333 rounds. The seed is fixed, so a reported round comes back
    // in the next run.
    const operation = round % operations.length;
    operations[operation](raster, picture, random);
    const wrong = firstDifference(raster.pixels, picture.pixels);
    expect(wrong, `operation ${operation}, round ${round}`).toBe("none");
  }
});

function drawPixels(width: number, height: number, draw: (raster: Raster2D) => void): Int32Array {
  const raster = new Raster2D(width, height);
  draw(raster);
  return raster.pixels;
}
