/*
 * Checks how an item tag in chat text is read, how the item's picture is cut and shrunk, and how
 * finished and failed icons are remembered.
 */
import { expect, it } from "vitest";
import {
  ChatItemIcons,
  parseChatItemTag,
  shrinkItemIcon,
} from "../../../src/ui/chat/chatItemIcons";
import { solid } from "../widgetDrawing";

// Blanks and a plus sign are accepted. Trailing letters, an empty number and one too large for 32
// bits give -1.
it.each([
  ["itm= 4151 ", 4151],
  ["itm=+7", 7],
  ["itm=4151x", -1],
  ["itm=99999999999", -1],
  ["itm=", -1],
])("%o names item %i", (tag, id) => expect(parseChatItemTag(tag)).toBe(id));

it("icons shrink to what is visible of them, and never grow", () => {
  const pixels = new Int32Array(36 * 32);
  // The visible part is 30 by 10 pixels. Shrunk to 18 by 6, it keeps its proportions.
  for (let y = 4; y < 14; y++) pixels.fill(0x204060, y * 36 + 3, y * 36 + 33);
  const wide = shrinkItemIcon(pixels, 36, 32);
  expect([wide?.width, wide?.height]).toEqual([18, 6]);
  expect(wide?.pixels.every((colour) => colour === 0x204060)).toBe(true);
  const small = solid(10, 4, 0xff000000 | 0);
  // Pixel value 0 stands for transparent, so opaque black is stored as 1.
  const kept = shrinkItemIcon(small.pixels, 10, 4);
  // Black stays visible.
  expect([kept?.width, kept?.height, kept?.pixels[0]]).toEqual([10, 4, 1]);
  expect(shrinkItemIcon(new Int32Array(16), 4, 4)).toBeNull();
});

it("an icon is asked for until it is there, and never again after it has failed", () => {
  const asked: number[] = [];
  const icons = new ChatItemIcons((id) => {
    asked.push(id);
    if (id === 2) throw new Error("damaged");
    // The first request finds nothing yet and the second gets the icon.
    return asked.length < 2 ? null : solid(4, 4, 0x10);
  });
  expect(icons.get(1)).toBeNull();
  expect(icons.get(1)?.width).toBe(4);
  icons.get(1);
  expect([icons.get(2), icons.get(2), icons.get(-1)]).toEqual([null, null, null]);
  // Item 1 is asked for twice and then kept. Item 2 is not retried after its error, and -1 never
  // reaches the loader.
  expect(asked).toEqual([1, 1, 2]);
});
