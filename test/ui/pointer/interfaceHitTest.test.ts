/*
 * Points at components and checks what follows: the rows offered in the menu, the hover, and the
 * movement of scrollbars. The harness puts a component into a root layer and runs processInterface
 * over it, and the rows are read from the menu in its context. The scrollbar tests call
 * scrollInterfaceInput directly, with plain objects for the content and the drag. The spell tests
 * at the end need no component at all.
 */
import { expect, test } from "vitest";
import { newScrollDrag, scrollInterfaceInput } from "../../../src/ui/components/scrollInput";
import type { Widget } from "../../../src/ui/components/widget";
import { isAutocastable, isAutocastableSpell } from "../../../src/ui/menu/componentRows";
import { processInterface } from "../../../src/ui/pointer/interfaceHitTest";
import { hittingOf, rowsOf } from "../hitTesting";
import { type Fields, layerOf, widgetOf } from "../widgetDrawing";

/** A component of 20 by 20 pixels, without anything to light up. */
const part = (id: number, fields: Fields = {}) =>
  widgetOf(id, { type: 4, width: 20, height: 20, hoverType: -1, ...fields });

/** A root at (10, 10) with the component at its (5, 5). */
function hittingPart(child: Widget, more: readonly Widget[] = []) {
  const root = layerOf(1, [[child.id, 5, 5]]);
  const hitting = hittingOf([root, child, ...more]);
  const hit = (x = 20, y = 20) => {
    // Rows pile up in the menu, so it is emptied before each try.
    hitting.context.menu.reset();
    processInterface(root, hitting.context, 10, 10, x, y);
    return rowsOf(hitting.context.menu);
  };
  return { ...hitting, hit };
}

test.each<[string, Fields, string[]]>([
  [
    "a button's options from the last to the first, then its tooltip",
    { atActionType: 1, actions: ["Wield", null, "Drop"], tooltip: "@or2@Take @lre@it" },
    ["Drop", "Wield", "<col=ff7000>Take <col=ff9040>it"],
  ],
  [
    "no tooltip that is a mark",
    { atActionType: 1, actions: ["Wield"], tooltip: "[CM]" },
    ["Wield"],
  ],
  ["nothing for a button without a tooltip", { atActionType: 1 }, []],
  [
    "a classic spell",
    { atActionType: 2, selectedActionName: "Cast on", spellName: "Ice Barrage" },
    ["Autocast <col=65280>Ice Barrage", "Cast <col=65280>Ice Barrage"],
  ],
  [
    "a spell of the book",
    { atActionType: 100, contentType: 1016, spellName: "Wind surge", actions: ["Cast"] },
    ["Autocast <col=65280>Wind surge", "Cast"],
  ],
  [
    "an entry of the book with its tooltip as it stands",
    { atActionType: 100, actions: ["Sort"], tooltip: "@or2@Filter" },
    ["Sort", "@or2@Filter"],
  ],
  ["the way out", { atActionType: 3 }, ["Close"]],
  ["a switch", { atActionType: 4, tooltip: "Run" }, ["Run"]],
  ["a choice", { atActionType: 5, tooltip: "Walk" }, ["Walk"]],
  ["the next page", { atActionType: 6, tooltip: "Continue" }, ["Continue"]],
])("the menu offers %s", (_, fields, rows) => {
  const { hit } = hittingPart(part(2, fields));
  expect(hit()).toEqual(rows);
  // The component ends before its right edge.
  expect(hit(35, 20)).toEqual([]);
});

test("what the player is doing hides rows, and staff see the component's id", () => {
  const spell = hittingPart(part(2, { atActionType: 2, spellName: "Magic Dart" }));
  // With a spell already selected, the next click is for its target, and another spell isn't
  // offered.
  spell.context.selection.spellSelected = 1;
  expect(spell.hit()).toEqual([]);

  const more = hittingPart(part(2, { atActionType: 6, tooltip: "Continue" }));
  // "Continue" has been sent and not answered, so it can't be chosen twice.
  more.ui.stack.awaitingServer = true;
  expect(more.hit()).toEqual([]);

  const button = hittingPart(part(98304, { atActionType: 5, tooltip: "Walk" }));
  button.ui.session.rights = 4;
  // The number in brackets is the id cut to 16 signed bits: 98304 - 65536 = 32768, which wraps to
  // -32768.
  expect(button.hit()).toEqual(["Walk - Id: 98304(-32768)"]);
});

test("hidden components are neither offered nor lit up, and a damaged one stops no other", () => {
  const hidden = part(2, { atActionType: 3, realHide: true });
  const filtered = part(3, { atActionType: 3, tempHide: true });
  const shown = part(4, { atActionType: 3, hoverType: 9 });
  // The root lists its own id among its children. Component 4 comes after it and must still be
  // reached, which shows that the error ends just that child. They all lie at the same place, so a
  // hidden one would add a second "Close".
  const root = layerOf(
    1,
    [2, 3, 1, 4].map((id) => [id, 0, 0]),
  );
  const { context, errors } = hittingOf([root, hidden, filtered, shown]);
  context.menu.reset();
  processInterface(root, context, 0, 0, 5, 5);
  expect(rowsOf(context.menu)).toEqual(["Close"]);
  expect(context.hover).toMatchObject({ hoveredInterface: 9, hoverSpriteId: 9 });
  expect(errors).toEqual(["1: Error: it lies inside itself"]);
});

test("a scrolled layer moves what is hit, and its bar scrolls it", () => {
  const list = layerOf(2, [[3, 0, 60]], { height: 40, width: 50, scrollHeight: 80, scrollY: 40 });
  const { context, hit } = hittingPart(list, [part(3, { atActionType: 3 })]);
  // The list begins at y 15, and its child at 15 + 60 - 40 = 35, so 36 hits it thanks to the
  // scrolling.
  expect(hit(20, 36)).toEqual(["Close"]);
  context.scroll.mouseHeld = 2;
  // The list is 50 wide, so its bar begins at x 65. The point is 35 down a bar 40 high, on the
  // lower arrow, and moves the content by 8, from 40 to 48.
  hit(70, 50);
  expect(list.scrollY).toBe(48);
});

// The bar is 100 high for content of 400, which leaves 300 to scroll. An arrow moves by 8 from 50,
// to 42 or 58, whereas a point in the trough sets the position outright: halfway down, at 50, it
// gives 152.
test.each([
  // Under the bar's arrows, in its trough, and beside it.
  ["up", 0, 5, 42],
  ["down", 0, 95, 58],
  ["to the pointer", 5, 50, 152],
  ["nowhere", 20, 50, 50],
])("a scrollbar moves its content %s", (_, x, y, scrollY) => {
  const widget = { scrollY: 50 };
  const drag = { gripped: null, mouseHeld: 2 };
  scrollInterfaceInput(drag, 0, 100, x, y, widget, 0, 400);
  expect(widget.scrollY).toBe(scrollY);
});

test("a drag of a scrollbar goes on beside it, whatever other bars there are", () => {
  const widget = { scrollY: 0 };
  const drag = newScrollDrag();
  drag.mouseHeld = 1;
  const pull = (x: number, y: number) => {
    // The second bar, at x 200, gets the same pointer with the same drag. It must neither take the
    // grip over nor let it go.
    scrollInterfaceInput(drag, 0, 100, x, y, widget, 0, 400);
    scrollInterfaceInput(drag, 200, 100, x, y, { scrollY: 0 }, 0, 400);
    return widget.scrollY;
  };
  // The first pull grips the bar. At x 36 the pointer has left it but still drags, and at 56 it is
  // too far away, so the content stays at 211 although y went on to 70.
  expect([pull(5, 50), pull(36, 60), pull(56, 70)]).toEqual([152, 211, 211]);
});

// 22 pixels are the box itself, and the list begins under it. The point is 30 pixels down the list
// and, at 40 of 60, in its right half, which gives row 5. Off the list the hover is -1. The row
// follows from the position alone, as there are no options here.
test.each([
  ["closed, on its box", false, 5, ["Show other options"], -1],
  ["open, on its list", true, 22 + 30, ["Select"], 5],
  ["open, on its box", true, 5, ["Hide other options"], -1],
])("a dropdown %s", (_, open, y, rows, row) => {
  const dropDown = {
    open,
    splits: true,
    width: 60,
    height: 90,
    options: [],
    selected: "",
    kind: null,
  };
  const child = part(2, { atActionType: 69, dropDown });
  const { hit } = hittingPart(child);
  expect(hit(15 + 40, 15 + y)).toEqual(rows);
  expect(child.dropDownHover).toBe(row);
});

test("the two kinds of spell icons disagree on what can be cast by itself", () => {
  const names = ["Ice Barrage", "Wind surge", "magic dart", "Home Teleport"];
  // "Wind surge" and the lower-case "magic dart" pass the second check but not the first, so one
  // can't replace the other.
  expect(names.map(isAutocastable)).toEqual([true, false, false, false]);
  expect(names.map(isAutocastableSpell)).toEqual([true, true, true, false]);
});
