/*
 * Draws the phone's keypad and compares whole pictures, to check that a PIN stays hidden and that
 * nothing spills over the keys or changes the raster's clip.
 */
import { expect, test } from "vitest";
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";
import { Font } from "../../../src/rendering/text/font";
import { drawPinKeypad } from "../../../src/ui/phone/keypadDrawing";
import { computePinKeypad } from "../../../src/ui/phone/pinKeypad";
import { fontFiles, randomGlyphs } from "../../rendering/plainFont";
import { seededRandom } from "../../rendering/random";

const [WIDTH, HEIGHT] = [640, 220];
/**
 * Random glyphs make the digits look different from each other, and the fixed seed makes them the
 * same on each run.
 */
const font = new Font("b12_full", ...fontFiles(randomGlyphs(seededRandom(5))));
const keypad = computePinKeypad({
  canvasWidth: WIDTH,
  canvasHeight: HEIGHT,
  chat: null,
  avoid: null,
});

function draw(text: string, pinLength: number | null): Int32Array {
  const raster = new Raster2D(WIDTH, HEIGHT);
  drawPinKeypad(raster, keypad, font, { text, pinLength });
  return raster.pixels;
}

test("a PIN shows how many of its digits are typed and not which, an amount shows itself", () => {
  // The second text has a digit too many, and still looks like four typed digits.
  expect(draw("1234", 4)).toEqual(draw("98765", 4));
  expect(draw("123", 4)).not.toEqual(draw("1234", 4));
  expect(draw("12", null)).not.toEqual(draw("34", null));
});

test("low keys keep to their boxes, and the clip stays as it was", () => {
  const raster = new Raster2D(WIDTH, HEIGHT);
  // The clip is one column narrower than the raster, so resetting it to the full size instead of
  // restoring it would be noticed.
  raster.setClip(0, 0, WIDTH - 1, HEIGHT);
  const { bounds, buttons } = keypad;
  expect(buttons[0].rect.height).toBeLessThan(40);
  drawPinKeypad(raster, keypad, font, { text: "", pinLength: 4 });
  expect(raster.getClip()).toEqual([0, 0, WIDTH - 1, HEIGHT]);
  const { x, y, height } = buttons[0].rect;
  // A point two rows below the first key must have the background colour found near the keypad's
  // corner. A label too tall for its key would paint over it.
  expect(raster.pixels[(y + height + 2) * WIDTH + x + 5]).toBe(
    raster.pixels[(bounds.y + 2) * WIDTH + bounds.x + 2],
  );
});
