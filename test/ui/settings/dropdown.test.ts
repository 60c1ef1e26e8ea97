/*
 * Follows dropdown lists from opening and choosing to the setting they change and the picture they
 * give. `page` puts lists under one layer and notes each save, button and fog call in `done`, in
 * order, so a test sees both the changed settings and what was sent. The layer remembers its open
 * list, captions are worked out from the stored settings, and the drawing test reads back the text
 * and pixels.
 */
import { expect, test } from "vitest";
import type { Dropdown } from "../../../src/ui/components/widget";
import { drawDropdown } from "../../../src/ui/drawing/dropdownDraw";
import { captionOf, selectDropdownOption, toggleDropdown } from "../../../src/ui/settings/dropdown";
import { keyBindLabel } from "../../../src/ui/settings/keyBinds";
import { defaultSettings } from "../../../src/ui/settings/settingsFile";
import { drawingOf, layerOf, NotingFont, widgetOf } from "../widgetDrawing";

const dropdown = (fields: Partial<Dropdown> = {}): Dropdown => ({
  open: false,
  splits: false,
  width: 100,
  height: 60,
  options: ["a", "b", "c", "d", "e", "f"],
  selected: "a",
  kind: null,
  ...fields,
});

const LAYER = 1;

function page(...dropdowns: readonly (readonly [id: number, dropDown: Dropdown])[]) {
  const parent = layerOf(LAYER, []);
  const widgets = dropdowns.map(([id, dropDown]) => widgetOf(id, { type: 69, dropDown }));
  const done: unknown[][] = [];
  const note =
    (what: string) =>
    (...details: unknown[]) => {
      done.push([what, ...details]);
    };
  const settings = defaultSettings();
  const state = { open: -1 };
  const context = {
    settings,
    saveSettings: note("save"),
    widget: (id: number) => [parent, ...widgets].find((widget) => widget.id === id) ?? null,
    // Read at each call, so a test can set `state.open` after the page is built.
    openInterfaceId: () => state.open,
    sendButtonOp: note("button"),
    sendButtonOpPair: note("pair"),
    resized: () => false,
    drawFog: note("fog"),
  };
  const choose = (id: number, option: number) => selectDropdownOption(context, LAYER, id, option);
  return { choose, context, done, parent, settings, state, widgets };
}

test("of the lists in a layer, one is open at a time", () => {
  const [first, second] = [dropdown(), dropdown()];
  const { choose, context, parent } = page([5, first], [6, second]);
  toggleDropdown(context, LAYER, 5);
  toggleDropdown(context, LAYER, 6);
  expect([first.open, second.open, parent.dropDownOpen?.id]).toEqual([false, true, 6]);
  // The options run from 0 to 5, so 6 is refused and the list stays open with its old choice.
  expect(choose(6, 6)).toBe(false);
  expect([second.open, second.selected]).toEqual([true, "a"]);
  expect(choose(6, 2)).toBe(true);
  expect([second.open, second.selected, parent.dropDownOpen]).toEqual([false, "c", null]);
  toggleDropdown(context, LAYER, 6);
  toggleDropdown(context, LAYER, 6);
  expect([second.open, parent.dropDownOpen]).toEqual([false, null]);
});

// The columns are the kind, the option, the numbers that differ from the defaults afterwards, and
// the calls made. Kinds that send a button don't save, and an unknown kind does nothing.
test.each([
  ["UPGRADE", 3, {}, [["pair", 3, 8]]],
  ["EXPMode", 3, {}, [["button", 8]]],
  ["TASK_DIFFICULTY", 3, {}, [["button", 144053]]],
  ["Colour", 5, { XP_COLOR: 5 }, []],
  ["MENUS", 1, { CONTEXT_MENU_REVISION: 1 }, [["save"]]],
  ["MENUS", 2, {}, [["save"]]],
  ["FOG", 1, { FOG_COLOR: 0x40e0d0 }, [["save"]]],
  ["FOG", 3, {}, [["save"]]],
  ["FOGDISTANCE", 2, { FOG_DISTANCE: 2 }, [["fog", 0, 2750, 3100], ["save"]]],
  ["FOGDISTANCE", 3, { FOG_DISTANCE: 3 }, [["save"]]],
  ["nothing known", 1, {}, []],
])("%s, option %i", (kind, option, numbers, expected) => {
  const { choose, done, settings } = page([5, dropdown({ kind })]);
  choose(5, option);
  expect(settings.numbers).toEqual({ ...defaultSettings().numbers, ...numbers });
  expect(done).toEqual(expected);
});

// Each list has "f" as its selected text, so another caption must come from the stored number. A
// number that matches no option, such as fog colour 7, falls back to that text, and so does a kind
// with no stored setting.
test.each([
  ["MENUS", { CONTEXT_MENU_REVISION: 1 }, "b"],
  ["FOG", { FOG_COLOR: 0x1e2222 }, "c"],
  ["FOG", { FOG_COLOR: 7 }, "f"],
  ["FRAME", { GAME_FRAME_REVISION: 9 }, "f"],
  ["UPGRADE", {}, "f"],
  [null, {}, "f"],
])("the caption of %s tells the setting of an earlier visit", (kind, numbers, caption) => {
  const settings = defaultSettings();
  Object.assign(settings.numbers, numbers);
  expect(captionOf(dropdown({ kind, selected: "f" }), settings)).toBe(caption);
});

test("a key belongs to the tab that got it last", () => {
  const [combat, skills, clan] = [35814, 35813, 35815];
  // The options are blank, so "F1" and "None" can't have come from their text.
  const keys = () => dropdown({ options: Array(14).fill(""), kind: "SKILL_TAB" });
  const { choose, done, settings, state } = page([skills, keys()], [clan, keys()], [9, keys()]);
  state.open = 35800;
  choose(skills, 2);
  expect(keyBindLabel(settings, skills)).toBe("F1");
  expect(keyBindLabel(settings, combat)).toBe("None");
  // Key code 112 is F1. It moves to the skills tab's entry, and the combat tab's entry is left
  // with -1, no key.
  expect([settings.keyBindKeys[4], settings.keyBindKeys[0]]).toEqual([112, -1]);
  choose(clan, 0);
  expect(settings.keyBindLabels.filter((label) => label === "None")).toHaveLength(3);
  expect(done).toEqual([["save"], ["save"]]);
  // Component 9 is no tab, so its choice must not take F1 from the skills tab.
  choose(9, 2);
  expect(keyBindLabel(settings, skills)).toBe("F1");
});

// The list is drawn at (10, 5). Its columns start 40 apart and its rows 14, so "b" lies to the
// right of "a" and "c" below it.
test("an open list of two columns lights up the row under the pointer", () => {
  const small = new NotingFont();
  const regular = new NotingFont();
  const { context } = drawingOf([], { font: (index) => [small, regular][index] ?? null });
  const dropDown = dropdown({ open: true, splits: true, width: 81, options: ["a", "b", "c"] });
  const widget = widgetOf(5, { dropDown, dropDownHover: 1 });
  const arrows: number[] = [];
  const pictures = {
    // Notes which arrow is asked for and gives no picture.
    arrow(id: number) {
      arrows.push(id);
      return null;
    },
    openInterfaceId: () => -1,
    caption: ({ selected }: Dropdown) => selected,
    keyBinding: () => "",
  };
  drawDropdown(widget, context, pictures, 10, 5);
  expect(regular.lines).toEqual([["a", 14, 19, 0xffa500]]);
  expect(small.lines.map(([text, x, y]) => [text, x, y])).toEqual([
    ["a", 14, 39],
    ["b", 54, 39],
    ["c", 14, 53],
  ]);
  expect(arrows).toEqual([1115]);
  const { pixels, width } = context.raster;
  const row = [...pixels.subarray(27 * width, 28 * width)];
  // Row 27 of the raster crosses the first line of options. The light runs from x 52 to 88, around
  // "b" at 54, and leaves "a" in the left column dark.
  expect([row.indexOf(0x777067), row.lastIndexOf(0x777067)]).toEqual([52, 88]);
});
