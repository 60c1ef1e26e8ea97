/*
 * Tests bitmap fonts from glyph metrics through marked-up lines to wrapped paragraphs and moving
 * chat effects. Random text is drawn twice from equal rasters, once by Font and once by PlainFont,
 * and compared pixel by pixel. The remaining tests mostly use a font of equal blocks, where widths
 * are multiples of 6 and positions can be worked out by hand. Fonts keep their colours between
 * calls, and the justification remainder is shared by the whole module, so the order of draws
 * matters in the comparisons.
 */
import { describe, expect, test } from "vitest";
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";
import { imageSprite, type Sprite } from "../../../src/rendering/sprites/spriteRecord";
import type { FontIcons } from "../../../src/rendering/text/BitmapFont";
import { justification } from "../../../src/rendering/text/BitmapFont";
import { AlignH, AlignV, Font, ParagraphGlyphError } from "../../../src/rendering/text/font";
import { decodeTagColour, decodeVmInteger } from "../../../src/rendering/text/fontMarkup";
import { firstDifference } from "../firstDifference";
import { fontFiles, type GlyphShape, PlainFont, randomGlyphs, STYLES } from "../plainFont";
import { type Random, seededRandom } from "../random";

function icon(random: Random): Sprite {
  const [width, height] = [random.between(1, 9), random.between(1, 9)];
  // A quarter of the pixels are 0 or -1, values that random words would hardly ever hit.
  const pixels = Int32Array.from({ length: width * height }, () =>
    random.oneIn(4) ? -random.between(0, 1) : random.word(),
  );
  return { ...imageSprite({ width, height, pixels }), offsetX: 1, offsetY: 2 };
}

/** A picture for every second number, so that some tags resolve to nothing. */
function randomIcons(random: Random): Required<FontIcons> {
  const pictures = Array.from({ length: 8 }, () => icon(random));
  // Odd numbers resolve to nothing, and since 8 is even only the pictures at even places get used.
  const pick = (number: number) => (number % 2 === 0 ? pictures[number % 8] : null);
  return {
    storeSprite: (id, type) => (type === 1 ? pick(id + 1) : null),
    emoji: (name) => pick(name.length),
    rankIcon: pick,
    chatItem: (tag) => pick(tag.length),
  };
}

/**
 * The list mixes references that resolve with some that don't: the emoji hi has two letters and
 * gets a picture, odd has three and gets none.
 */
const IMAGES = [
  "img=0",
  "img=64",
  "img=358",
  "img=8",
  "img=5",
  "emi=hi",
  "emi=odd",
  "itm=4151",
  "itm=99",
  "aico=2",
  "aico=3",
];
const TAGS = [...Object.keys(STYLES), ...IMAGES, "lt", "gt", "nbsp", "times", "euro"];

function randomText(random: Random, length: number): string {
  // Length counts pieces rather than characters, since one piece may be a whole tag. Of 20 kinds,
  // four are spaces, one a hyphen, one a special character, three are tags and the other eleven
  // plain characters.
  const piece = () => {
    const kind = random.between(0, 19);
    if (kind < 4) return " ";
    if (kind === 4) return "-";
    // These take in characters beyond Latin-1, a control character and a closing bracket without
    // an opening one.
    if (kind === 5) return ["€", "é", ">", "…", "一", "\u0085"][random.between(0, 5)];
    if (kind < 9) return `<${TAGS[random.between(0, TAGS.length - 1)]}>`;
    return String.fromCharCode(random.between(65, 122));
  };
  const text = Array.from({ length }, piece).join("");
  // Now and then the text ends in a tag that is never closed, and that holds a second copy of all
  // its pieces.
  return random.oneIn(12) ? `${text}<unclosed ${text}` : text;
}

function randomRaster(random: Random): Raster2D {
  const raster = new Raster2D(random.between(20, 90), random.between(10, 40));
  for (let i = 0; i < raster.pixels.length; i++) raster.pixels[i] = random.word();
  // The right and bottom edges may lie beyond the raster, so clips larger than the picture are
  // tried as well.
  raster.setClip(random.between(0, 8), random.between(0, 8), random.between(15, 90), 38);
  return raster;
}

describe("text walks against a font that sets single pixels", () => {
  const random = seededRandom(3113);
  const glyphs = randomGlyphs(random);
  const icons = randomIcons(random);
  const font = new Font("p12_full", ...fontFiles(glyphs), icons);

  /** Draws with both fonts from the same state and compares every pixel. */
  function compare(
    draw: (raster: Raster2D) => void,
    plainly: (raster: Raster2D, plain: PlainFont) => void,
  ) {
    const raster = randomRaster(random);
    // The copy needs its own pixels and the same clip, or the two drawings would not start alike.
    const copy = new Raster2D(raster.width, raster.height, raster.pixels.slice());
    copy.setClip(...raster.getClip());
    const plain = new PlainFont(glyphs, icons);
    // The remainder left by earlier justified text is read before the real font draws, because
    // that drawing may change it.
    plain.justifyRest = justification.accumulator;
    plainly(copy, plain);
    draw(raster);
    expect(firstDifference(raster.pixels, copy.pixels)).toBe("none");
  }

  test("marked-up lines, and the state that one leaves for the next", () => {
    for (let round = 0; round < 250; round++) {
      // These draws share one generator with the glyphs and icons, so a failing round can be
      // reached only by running the earlier ones.
      const [first, second] = [randomText(random, 12), randomText(random, 8)];
      const [x, y] = [random.between(-30, 30), random.between(0, 40)];
      const [colour, shadow] = [random.word() | 0, random.oneIn(2) ? -1 : 0x102030];
      expect(font.measure(first)).toBe(new PlainFont(glyphs, icons).measure(first));
      compare(
        (raster) => {
          font.drawEffect(raster, first, x, y, colour, shadow);
          // The second line passes no colours, so it shows whatever colour, shadow or style the
          // first line's tags left behind.
          font.drawEffect(raster, second, x + 3, y + 9);
        },
        (raster, plain) => {
          plain.reset(colour, shadow);
          plain.drawEffect(raster, first, x, y);
          plain.drawEffect(raster, second, x + 3, y + 9);
        },
      );
    }
  });

  test("displaced lines", () => {
    for (let round = 0; round < 250; round++) {
      const text = randomText(random, 12);
      const [x, y] = [random.between(-30, 30), random.between(0, 40)];
      // There may be fewer moves than characters, or none at all, so characters past the end of a
      // list are covered too.
      const moves = () =>
        Array.from({ length: random.between(0, 12) }, () => random.between(-5, 5));
      const [dx, dy] = [moves(), moves()];
      compare(
        (raster) => {
          font.setColourAndShadow(0xabcdef, 0);
          // An absent list of horizontal moves must act like an empty one; the vertical list is
          // passed even when empty.
          font.drawEffectOffset(raster, text, x, y, dx.length ? dx : null, dy);
        },
        (raster, plain) => {
          plain.reset(0xabcdef, 0);
          plain.drawEffect(raster, text, x, y, { dx, dy });
        },
      );
    }
  });

  test("wrapped and justified paragraphs", () => {
    for (let round = 0; round < 250; round++) {
      const text = randomText(random, 45);
      const width = random.between(10, 90);
      compare(
        (raster) =>
          font.drawParagraph(
            raster,
            text,
            2,
            3,
            width,
            900,
            7,
            -1,
            AlignH.Justify,
            AlignV.Top,
            9,
            0,
          ),
        (raster, plain) => {
          // The plain font gets the same colour 7 and no shadow once, before the first line, so
          // that styles carry on from line to line.
          plain.reset(7, -1);
          const lines = plain.lines(text, width);
          for (const [i, line] of lines.entries()) {
            // Tags are stripped first, including an unclosed one that runs to the end, so that
            // spaces inside them don't count.
            const spaces = line.replace(/<[^>]*(>|$)/g, "").split(" ").length - 1;
            const free = (width - plain.measure(line)) * 256;
            // The step is in 256ths of a pixel: 10 free pixels over 4 spaces give 640, or 2.5
            // pixels each. The last line and lines without spaces stay as they are.
            plain.justifyStep = i < lines.length - 1 && spaces ? Math.trunc(free / spaces) : 0;
            plain.drawEffect(raster, line, 2, 3 + font.aboveAscent + i * 9);
          }
        },
      );
    }
  });
});

/** A font whose characters are solid blocks 4 wide and 10 high, so that their advance is 6. */
function blockFont(name = "p12_full", icons: FontIcons = {}): Font {
  const block: GlyphShape = { top: 2, width: 4, height: 10, mask: new Array(40).fill(1) };
  return new Font(name, ...fontFiles(new Array(256).fill(block)), icons);
}

describe("glyph metrics", () => {
  // Despite the name, the values are handed back unchanged, and the mask runs row by row: in a
  // glyph 2 wide, each pair is one row.
  const column = (...ink: number[]) => ink;
  const shapes: GlyphShape[] = new Array(256).fill({ top: 9, width: 0, height: 0, mask: [] });
  // One row is skipped at a height of 7: the first column has one dot below it, the last one two.
  shapes[65] = {
    top: 3,
    width: 2,
    height: 7,
    mask: column(1, 1, 1, 1, 0, 1, 0, 0, 0, 0, 0, 0, 0, 0),
  };
  shapes[105] = { top: 1, width: 3, height: 4, mask: new Array(12).fill(0) };
  shapes[200] = { top: 0, width: 1, height: 20, mask: new Array(20).fill(255) };
  const font = new Font("q8_full", ...fontFiles(shapes));

  test("bearings, the space's width and the reach of the ink", () => {
    expect([font.offsetsX[65], font.advances[65]]).toEqual([0, 3]);
    // Glyph 32 itself has a width of 0, so the advance of a space does not come from its own ink.
    expect(font.advances[32]).toBe(3);
    // A mask byte counts as a signed number: 255 takes ink away.
    expect(font.advances[200]).toBe(1);
    // Glyph 200 reaches from row 0 to row 20. Measured from an ascent of 7, that is 7 rows above
    // and 13 below; its height of 20 does not raise the ascent.
    expect([font.ascent, font.aboveAscent, font.belowAscent]).toEqual([7, 7, 13]);
  });

  test("the hit-splat fonts have 58 glyphs and pass over other characters", () => {
    const digits = blockFont("hit_full");
    expect(digits.glyphCount).toBe(58);
    // Only the digits 1 and 2 have glyphs, at 6 pixels each; the letter and the euro sign add no
    // width.
    expect(digits.measure("1A<euro>2")).toBe(12);
    const raster = new Raster2D(30, 20);
    digits.draw(raster, "A2", 0, 10, 7);
    // The letter leaves no gap: the 2 starts at column 1, the bearing of a first character. Its
    // row is the baseline 10 less the ascent of 10 plus the glyph's top of 2.
    expect(raster.pixels.findIndex((pixel) => pixel !== 0)).toBe(2 * 30 + 1);
    // Codes 0 to 57 have glyphs, so 58 is the first to be refused.
    expect(() => digits.paragraphCharWidth(58)).toThrow(ParagraphGlyphError);
  });

  test("files that end early are refused", () => {
    const [pixels, index] = fontFiles(shapes);
    // A cut in the pixel file is blamed on a glyph, a cut in the index file on the index.
    expect(() => new Font("q8_full", pixels.slice(0, 9), index)).toThrow("font q8_full: glyph");
    expect(() => new Font("q8_full", pixels, index.slice(0, -1))).toThrow(
      "font q8_full: the index",
    );
  });
});

test("a plain line draws its tags as characters", () => {
  const font = blockFont();
  const raster = new Raster2D(100, 20);
  font.drawTop(raster, "<col=ff0000>x", 0, 0, 5, 6);
  // This is row 5, which crosses the ink of all 13 characters.
  const row = raster.pixels.subarray(500, 600);
  expect(row.filter((pixel) => pixel === 5)).toHaveLength(13 * 4);
  // The shadow lies one pixel to the right, so a single column of it shows beside each block; the
  // rest is covered by ink.
  expect(row.filter((pixel) => pixel === 6)).toHaveLength(13);
  // Measuring does read tags, so only the x counts, although the plain drawing shows all 13
  // characters.
  expect(font.measure("<col=ff0000>x")).toBe(6);
  expect(font.measure(null)).toBe(0);
});

test("a glyph's ink can change what is beneath it, up to the clip's edge", () => {
  const raster = new Raster2D(8, 12);
  raster.clear(40);
  raster.setClip(0, 0, 3, 12);
  blockFont().drawGlyph(raster, 65, 1, 0, 0, (pixel) => pixel + 1);
  // The block would cover columns 1 to 4, but the clip ends before column 3. Each inked pixel is
  // worked out from the one beneath, 40 to 41.
  expect([...raster.pixels.subarray(0, 8)]).toEqual([40, 41, 41, 40, 40, 40, 40, 40]);
});

describe("tag arguments", () => {
  // Six hex digits, with or without 0x, give the bare colour. Other forms are read as integers and
  // get a top byte of ff: #f00 is 0xf00 and not the short form of red, and 010 is octal, so 8.
  test.each([
    ["000000", 0],
    ["ff9040", 0xff9040],
    ["0xff9040", 0xff9040],
    ["ff9040 or so", 0xff9040],
    ["0", 0xff000000 | 0],
    ["-1", -1],
    ["#f00", 0xff000f00 | 0],
    ["0x1F", 0xff00001f | 0],
    ["010", 0xff000008 | 0],
    ["12px", 0xff00000c | 0],
  ])("colour %s", (value, colour) => {
    expect(decodeTagColour(value)).toBe(colour);
  });

  // The leading 0 makes 08 octal, where 8 is no digit.
  test.each(["", "08", "red", "ff80", "#ff0000", "orange"])("%j is no colour", (value) => {
    expect(() => decodeTagColour(value)).toThrow(new RangeError(`not an integer: ${value}`));
    const font = blockFont();
    const raster = new Raster2D(10, 20);
    // Drawing does not throw on a bad colour; the text keeps the 77 it started with.
    font.drawEffect(raster, `<col=${value}>x`, 0, 12, 77);
    expect(raster.pixels).toContain(77);
  });

  test.each([
    ["--5", 5],
    ["+7", 7],
    ["-0x10", -16],
    ["-0", 0],
    ["0", 0],
  ])("integer %s", (value, number) => {
    // The comparison tells -0 from 0, so the integer for "-0" must be a plain 0.
    expect(decodeVmInteger(value)).toBe(number);
  });

  test("an image's number must be whole", () => {
    const asked: number[] = [];
    const picture = imageSprite({ width: 5, height: 1, pixels: new Int32Array(5) });
    const font = blockFont("p12_full", {
      storeSprite: (id) => {
        asked.push(id);
        return picture;
      },
    });
    // An empty number counts as 0, spaces are ignored and 1.0 is whole, so each of the four tags
    // adds the picture's width of 5.
    expect(font.measure("<img=><img= 2 ><img=1.0><img=0x10>")).toBe(20);
    expect(font.measure("<img=1.5><img=x><img=12px>")).toBe(0);
    // The store is asked for 679 plus the tag's number, 0x10 giving 695, and is not asked at all
    // for the three refused tags.
    expect(asked).toEqual([679, 681, 680, 695]);
  });
});

describe("paragraphs", () => {
  const font = blockFont();
  function broken(text: string, characters: number | null): string[] {
    const lines = new Array<string>(100).fill("");
    // The lines are written into the list passed in and only their number is returned. A width of
    // null means no limit, leaving only explicit breaks.
    const count = font.prepareParagraph(text, characters === null ? null : [characters * 6], lines);
    return lines.slice(0, count);
  }

  // A space at a break is dropped, but a hyphen or a line-break tag stays with the line it ends.
  // Style tags take no width, while <lt> counts as one character. A character wider than the line
  // still gets placed, after an empty line.
  test.each<[string, number | null, string[]]>([
    ["one two three", 7, ["one two", "three"]],
    ["one two", 3, ["one", "two"]],
    ["well-known", 7, ["well-", "known"]],
    ["well-known", 4, ["well", "-", "know", "n"]],
    ["abcdef", 4, ["abcd", "ef"]],
    ["ab<u>cd<lt>e", 4, ["ab<u>cd", "<lt>e"]],
    ["a<br>b c", null, ["a<br>", "b c"]],
    ["<br>", 5, ["<br>"]],
    ["a", 0.5, ["", "a"]],
    ["a b<c", 9, ["a b<c"]],
  ])("%j in %s characters", (text, characters, lines) => {
    expect(broken(text, characters)).toEqual(lines);
  });

  test("a break that fills the list gives up; the rest of the text may take the last line", () => {
    // The 99 breaks fill 99 lines and the x takes the hundredth, whereas a hundredth break makes
    // the count 0.
    expect(broken(`${"<br>".repeat(99)}x`, 9)).toHaveLength(100);
    expect(broken("<br>".repeat(100), 9)).toHaveLength(0);
  });

  // The dots count toward the width, so 6 characters leave room for three letters. They are kept
  // even where they don't fit, and tags behind the cut are lost, so an underline may stay open.
  test.each([
    ["abcdef", 6, "abcdef"],
    ["abcdefg", 6, "abc..."],
    ["<u>abc</u>defg", 6, "<u>abc..."],
    ["abcdefg", 2, "..."],
    ["<euro>bcdefg", 4, "<euro>..."],
  ])("%j shortened to %i characters", (text, characters, shortened) => {
    expect(font.truncateToWidth(text, characters * 6)).toBe(shortened);
  });

  /** Where blocks of ink start. */
  function corners(draw: (raster: Raster2D) => void): string[] {
    const raster = new Raster2D(80, 100);
    draw(raster);
    const ink = (at: number) => at >= 0 && raster.pixels[at] !== 0;
    // A corner is an inked pixel with nothing inked to its left or above it, so each separate
    // block counts once.
    return Array.from(raster.pixels.keys())
      .filter((at) => ink(at) && !ink(at - 1) && !ink(at - 80))
      .map((at) => `${at % 80},${Math.floor(at / 80)}`);
  }

  // The box is 8 wide and 40 high at (10, 5); a character's ink is 4 by 10, one right of the pen.
  const { Left, Centre, Right } = AlignH;
  const { Top, Middle, Bottom, Spread } = AlignV;
  // Two lines of ink 10 high and 12 apart take 22 of the 40 rows, leaving 18. Middle puts 9 above,
  // Bottom all 18, and Spread shares them as 6 above, between and below, so the second line starts
  // at 11 + 12 + 6 = 29.
  test.each([
    ["a b", Left, Top, 12, -1, "11,5 11,17"],
    ["a b", Centre, Middle, 12, -1, "12,14 12,26"],
    ["a b", Right, Bottom, 12, -1, "13,23 13,35"],
    ["a b", Left, Spread, 12, -1, "11,11 11,29"],
    ["a", Left, Spread, 0, -1, "11,20"],
    ["a b c", Left, Top, 12, 1, "11,5"],
  ])("%j at %i, %i", (text, alignH, alignV, lineHeight, maxLines, expected) => {
    const found = corners((raster) =>
      font.drawParagraph(raster, text, 10, 5, 8, 40, 9, -1, alignH, alignV, lineHeight, maxLines),
    );
    expect(found.join(" ")).toBe(expected);
  });
});

describe("chat effects", () => {
  const font = blockFont();
  /** The vertical displacement of each block of a line. */
  function heights(draw: (raster: Raster2D, text: string) => void, text = "abcdefghij"): number[] {
    const raster = new Raster2D(60, 40);
    draw(raster, text);
    // Ten characters of 6 pixels centred on 30 fill the raster exactly, so character i has ink in
    // column 6 * i + 2. On a baseline of 20 the undisturbed ink starts at row 12, which is taken
    // off.
    return Array.from(
      { length: 10 },
      (_, i) =>
        Array.from({ length: 40 }, (_, y) => raster.pixels[y * 60 + i * 6 + 2]).findIndex(
          (pixel) => pixel !== 0,
        ) - 12,
    );
  }

  test("ripple and die away", () => {
    // The numbers match 5 times the sine of half the index, cut toward zero: character 6 gives 5 *
    // sin(3) = 0.7, so 0.
    expect(heights((raster, text) => font.wave1(raster, text, 30, 20, 5, -1, 0))).toEqual([
      0, 2, 4, 4, 4, 2, 0, -1, -3, -4,
    ]);
    expect(heights((raster, text) => font.shake(raster, text, 30, 20, 5, -1, 0, 0))).toEqual([
      0, 4, 6, 6, 3, -1, -5, -6, -5, -1,
    ]);
    // With 56 as the last argument the shaking has died away, and every block rests at its normal
    // height.
    expect(heights((raster, text) => font.shake(raster, text, 30, 20, 5, -1, 3, 56))).toEqual(
      new Array(10).fill(0),
    );
  });
});
