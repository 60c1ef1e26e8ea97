/*
 * Checks the scripts that set up the screen at a floor's end and those that answer clicks and
 * hovering. `screenOf` makes the components from the id table, so that a place in `components` is
 * the component's number, and adds the runtime and the lookup which the scripts take. The tests
 * set variables or fields, call a script and read what it left; the text "old" marks what it
 * didn't touch.
 */
import { expect, test } from "vitest";
import { Cs2State } from "../../../src/ui/scripts/cs2State";
import { script3284 } from "../../../src/ui/scripts/floorEnd/floorList";
import { IF_933 } from "../../../src/ui/scripts/floorEnd/generated/if933";
import { PARTY } from "../../../src/ui/scripts/floorEnd/party";
import { partySlot, script2276, script3272 } from "../../../src/ui/scripts/floorEnd/partySlots";
import { script2275, script4224 } from "../../../src/ui/scripts/floorEnd/setUp";
import { type Fields, widgetOf } from "../widgetDrawing";
import { scriptsOf } from "./scripting";

/** The screen's components by their numbers, with some fields of the first ones. */
function screenOf(...fields: Fields[]) {
  const state = new Cs2State();
  const components = IF_933.map((id, number) => widgetOf(id, { text: "old", ...fields[number] }));
  const { runtime, widget } = scriptsOf(components);
  return { components, runtime, state, widget };
}

test("a member's name and titles are written, or cleared when nobody is there", () => {
  const { components, runtime, state, widget } = screenOf();
  const texts = () => components.slice(277, 284).map(({ text }) => text);
  // The third member's six titles lie in 1215 to 1220; 0 and 51 have no title and come out as
  // null.
  for (const [i, title] of [1, 0, 50, 2, 2, 51].entries()) state.setInt(1215 + i, title);
  state.setInt(1200, 1);
  partySlot(runtime, state, widget, PARTY[2]);
  const titles = ["M.V.P.", null, "It's Too Easy!", "Leecher", "Leecher", null];
  expect(texts()).toEqual([null, ...titles]);
  // A state of 2 clears the seven texts as well: it doesn't count as somebody being there.
  state.setInt(1200, 2);
  partySlot(runtime, state, widget, PARTY[2]);
  expect(texts()).toEqual(new Array(7).fill(""));
  // The neighbours on both sides keep their text, so the writing stays within 277 to 283.
  expect([components[276].text, components[284].text]).toEqual(["old", "old"]);
});

test.each([
  [1, 1, "M.V.P.", 0x00a000],
  [1, 2, "Leecher", 0xa00000],
  [1, 50, "It's Too Easy!", 0x909000],
  [1, 51, null, 5],
  [0, 1, "", 5],
])("with the slot's state %i, title %i is %s", (occupied, title, text, colour) => {
  const component = widgetOf(1, { colour: 5 });
  script2276(scriptsOf([]).runtime, component, occupied, title);
  expect(component).toMatchObject({ text, colour });
});

test("a click opens a member's row and closes it again; an empty one closes any", () => {
  const { components, state } = screenOf();
  state.setInt(1199, 1);
  // 266 is the row of slot 2: it opens, closes and opens again. 286 belongs to slot 4, where
  // nobody is, and closes it; component 0 is no row and leaves the open one as it is.
  const open = [266, 266, 266, 286, 266, 0].map((row) => {
    script3272(state, components[row]);
    return state.getInt(1184);
  });
  expect(open).toEqual([2, 0, 2, 0, 2, 2]);
});

// The light stands at 51 + 10 * floor, so floor 30 is at 351.
test.each([
  [1, 61, "Frozen"],
  [30, 351, "Abandoned"],
  [60, 651, "Warped"],
  [61, 661, "Dungeon"],
])("floor %i is lit up at %i and called %s", (floor, aspectY, name) => {
  const [row, number, theme] = [1, 2, 3].map((id) => widgetOf(id));
  script3284(scriptsOf([row]).runtime, floor, row, number, theme);
  expect([row.aspectY, number.text, theme.text]).toEqual([aspectY, String(floor), name]);
});

test("the screen starts anew, whatever the last opening left", () => {
  const { components, runtime, state, widget } = screenOf();
  const numbers = Array.from(components.keys());
  for (const varc of [1184, 1186, 1397, 1401]) state.setInt(varc, 3);
  // 77 is none of the values looked for below, so what the script doesn't fade can't be counted.
  for (const component of components) runtime.ifSetTrans(component, 77);
  script2275(runtime, state, widget, false);
  expect([1184, 1185, 1186, 1189, 1397, 1401].map((id) => state.getInt(id))).toEqual([
    ...[0, 255, 0, 5, 0, 0],
  ]);
  const hidden = numbers.filter((number) => components[number].realHide);
  expect(hidden).toEqual([
    ...[17, 18, 19, 20, 21, 22, 54, 55, 56, 57, 58, 59, 60, 61, 62, 63, 64, 65, 66, 67, 68, 69],
    ...[70, 71, 72, 73, 74, 75, 76, 77, 78, 79, 80, 81, 82, 83, 84],
    ...[146, 147, 148, 149, 150, 151, 152, 153, 154, 155, 156, 157, 158, 159, 160],
    ...[187, 188, 189, 190, 191, 192, 214, 215, 227, 228, 240, 241],
    ...[318, 319, 320, 321, 322, 323, 324, 325, 326, 327],
  ]);
  const transparent = (trans: number) =>
    numbers.filter((number) => runtime.ifGetTrans(components[number]) === trans);
  expect(transparent(0)).toEqual([23, 24, 25, 297, 298, 299]);
  expect(transparent(200)).toEqual([68, 69, 70]);
  expect(transparent(255)).toEqual([37, 53, 186]);
});

// At a fixed size the screen is centred: (765 - 300) / 2 is 232 without the half. Otherwise it is
// measured from the right and bottom edges, with at least 223 and 165 between: 765 - 300 - 232 =
// 233, and 600 - 300 - 223 = 77.
test.each([
  [false, [765, 503], [232, 151]],
  [true, [765, 503], [233, 138]],
  [true, [600, 400], [77, 35]],
])("the screen stands in the view (any size: %s)", (resized, [width, height], place) => {
  const { components, runtime, state, widget } = screenOf({ width, height });
  const [root, screen] = components;
  screen.parentID = root.id;
  runtime.ifSetSize(screen, 300, 200, 0, 0);
  script2275(runtime, state, widget, resized);
  expect([screen.aspectX, screen.aspectY]).toEqual(place);
});

test("one image takes the other's place while the pointer is over it", () => {
  const { components, runtime, widget } = screenOf();
  const [hovered, image] = components.slice(329, 331);
  // The script hides the component it is called for and shows the other one.
  const seen = [image, hovered].map((component) => {
    script4224(runtime, component, widget);
    return [image.realHide, hovered.realHide];
  });
  expect(seen).toEqual([
    [true, false],
    [false, true],
  ]);
});
