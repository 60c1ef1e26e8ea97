/*
 * Switches a stone button between its two looks and compares the created border pieces with the
 * expected frame.
 */
import { expect, test } from "vitest";
import { v2StoneButton, v2StoneButtonIn } from "../../../src/ui/scripts/stoneButtons";
import { widgetOf } from "../widgetDrawing";
import { scriptsOf } from "./scripting";

/**
 * Sprite number, x, y, width and height for a button of 60 by 30 with corners of 9: the right side
 * starts at 60 - 9 = 51, and the upright edges are 30 - 18 = 12 high.
 */
const box = [
  ["0", 0, 0, 9, 9],
  ["1", 51, 0, 9, 9],
  ["2", 0, 21, 9, 9],
  ["3", 51, 21, 9, 9],
  ["4", 0, 9, 9, 12],
  ["5", 9, 0, 42, 9],
  ["6", 51, 9, 9, 12],
  ["7", 9, 21, 42, 9],
];

test("a stone button goes in and out, and keeps one border", () => {
  const button = widgetOf(1, { width: 60, height: 30 });
  const { created, runtime, sprites } = scriptsOf([button]);
  const frame = () =>
    created(button).map((piece) => {
      const { aspectX, aspectY, height, spriteGroup, width } = piece ?? button;
      return [sprites[spriteGroup], aspectX, aspectY, width, height];
    });
  const art = (name: string) => box.map(([number, ...place]) => [`${name},${number}`, ...place]);
  // Pieces left over from any one change would pile up here and make the frame longer.
  for (let hover = 0; hover < 300; hover++) {
    v2StoneButtonIn(runtime, button);
    v2StoneButton(runtime, button);
  }
  expect(frame()).toEqual(art("v2_stone_button"));
  v2StoneButtonIn(runtime, button);
  expect(frame()).toEqual([[undefined, 0, 0, 60, 30], ...art("v2_stone_button_in")]);
});
