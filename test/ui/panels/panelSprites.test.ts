/*
 * Checks three helpers that panels draw with: cutting a text to a width, widening a button's
 * picture and writing large numbers. They are called directly, with a noting font and small
 * pictures whose pixels can be told apart.
 */
import { expect, it, test } from "vitest";
import { imageSprite } from "../../../src/rendering/sprites/sprite";
import { cutToFit } from "../../../src/ui/panels/canvasPanel";
import { bigNumber, resizeButton } from "../../../src/ui/panels/panelSprites";
import { NotingFont } from "../widgetDrawing";

// The dots count as letters: 8 + 3 fill a room of 11. In a room of 10 the cut would fall after the
// space, which is dropped. At least one letter stays, even where "P..." is wider than the room.
test.each([
  ["Potion", 6, "Potion"],
  ["Potion of life", 11, "Potion o..."],
  ["Potion of life", 10, "Potion..."],
  ["Potion", 3, "P..."],
])("%s in the room of %i letters", (text, letters, expected) => {
  const font = new NotingFont();
  expect(cutToFit(font, text, letters * font.measure("o"))).toBe(expected);
});

test("a button keeps its border, and repeats what lies between", () => {
  const columns = Array.from({ length: 30 }, (_, column) => column + 1);
  const art = imageSprite({ width: 30, height: 1, pixels: Int32Array.from(columns) });
  const [border, middle, end] = [0, 10, 20].map((from) => columns.slice(from, from + 10));
  // Between the two borders of 10 lie 76 - 20 = 56 columns: five whole middles and the first six
  // columns of another.
  expect([...resizeButton(art, 76, 1).pixels]).toEqual([
    ...border,
    ...[1, 2, 3, 4, 5].flatMap(() => middle),
    ...middle.slice(0, 6),
    ...end,
  ]);
  expect([...resizeButton(art, 20, 1).pixels]).toEqual([...border, ...end]);
});

it("writes large numbers that fade, with a shadow", () => {
  // A character is a box of 4 x 8.
  const number = bigNumber(new NotingFont(), "1", 2);
  // Twice the size gives 8 x 16, and the shadow adds 2 both ways.
  expect([number?.width, number?.height]).toEqual([10, 18]);
  const row = (y: number) => Array.from(number?.pixels.slice(y * 10, y * 10 + 10) ?? []);
  // Pixels are signed, and an opaque one is negative; the shift makes it comparable with
  // 0xff000000.
  const ends = (pixels: number[]) => [pixels[0] >>> 0, pixels[9] >>> 0];
  expect([0, 2, 15, 16].map((y) => ends(row(y)))).toEqual([
    [0xffffff00, 0],
    [expect.any(Number), 0xff000000],
    [0xffff981f, 0xff000000],
    [0, 0xff000000],
  ]);
});
