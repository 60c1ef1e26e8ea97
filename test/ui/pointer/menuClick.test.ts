/*
 * Clicks are played tick by tick against a menu whose rows are filled in by hand, to pin down what
 * a press runs, opens, drags or leaves alone. `press` only puts the pointer and its button in
 * place; nothing happens until `processMenuClick` or `processDragRelease` reads them. The first
 * deals with the menu and may begin a drag, and the second must then be called once a tick until
 * the item is let go. Rows that run land in a list emptied by `takeRan`, and packets in one
 * emptied by `sent`, so a look at either covers what happened since the last look.
 */
import { expect, test } from "vitest";
import type { Rectangle } from "../../../src/core/geometry";
import { allocateSlots, newWidget, type Widget } from "../../../src/ui/components/widget";
import { processDragRelease } from "../../../src/ui/pointer/dragRelease";
import { DragSurface, processMenuClick, topRowDraggable } from "../../../src/ui/pointer/menuClick";
import type { MobileRegions } from "../../../src/ui/pointer/rightClick";
import { OptionVarp } from "../../../src/ui/settings/settingsActions";
import { frameLayoutForMode } from "../../../src/ui/state/frameLayout";
import { pointingAt } from "../pointing";
import type { Fields } from "../widgetDrawing";

/**
 * The button values that `press` takes. Leaving the button out gives 0, a pointer that is there
 * with nothing pressed in this tick.
 */
const [LEFT, RIGHT] = [1, 2];
const ADD_FRIEND = 2337;

// The last column is the row that must run, or null where the click must open the box instead.
// "Add friend" shows why the number of rows counts: beside "Walk here" it opens the box, alone it
// runs at once.
test.each<[string, [string, number][], boolean, string | null]>([
  ["the top row", [["Walk here", 516]], false, "Walk here"],
  ["Cancel, when it is alone", [], false, "Cancel"],
  // Who has added somebody by mistake has to remove him again.
  [
    "no name out of several",
    [
      ["Walk here", 516],
      ["Add friend", ADD_FRIEND],
    ],
    false,
    null,
  ],
  ["a name that is alone", [["Add friend", ADD_FRIEND]], false, "Add friend"],
  [
    "nothing when the player wants to choose",
    [
      ["Take", 1],
      ["Use", 2],
    ],
    true,
    null,
  ],
])("a left click runs %s", (_, rows, leftClickOpensMenu, ran) => {
  const { context, press, takeRan } = pointingAt([]);
  context.ui.settings[OptionVarp.LeftClickOpensMenu] = Number(leftClickOpensMenu);
  for (const [text, opcode] of rows) context.menu.add(text, opcode);
  press(300, 100, LEFT);
  // The tick in which a click opens the box still returns false. True is for ticks in which the
  // box was open already.
  expect(processMenuClick(context)).toBe(false);
  expect(takeRan()).toEqual(ran === null ? [] : [ran]);
  expect(context.menu.open).toBe(ran === null);
});

test("rows that are kept for the open box change no plain click and no other row's place", () => {
  const { context, press, takeRan } = pointingAt([]);
  const { menu } = context;
  const click = (y: number, button: number) => {
    press(300, y, button);
    processMenuClick(context);
    return takeRan();
  };
  // With this setting two real rows would open the box, so a kept row that was counted as a choice
  // would show up below as a click that runs nothing.
  context.ui.settings[OptionVarp.LeftClickOpensMenu] = 1;
  menu.addAside({ action: "Set a goal", opcode: 1322, identifier: 5 });
  expect(click(100, LEFT)).toEqual(["Cancel"]);
  menu.add("Guide", 222);
  expect(click(100, LEFT)).toEqual(["Guide"]);
  click(100, RIGHT);
  // Opening the box appends the kept row behind the others. It brings its identifier along, so
  // index 2 holds 5.
  expect(menu.actions.slice(0, menu.count)).toEqual(["Cancel", "Guide", "Set a goal"]);
  expect(menu.identifiers[2]).toBe(5);
  menu.open = false;
  menu.reset();
  // The reset has to drop kept rows as well, or this second opening would count two rows instead
  // of Cancel alone.
  click(100, RIGHT);
  expect(menu.count).toBe(1);
});

test("the open box takes every tick until its row is clicked or the pointer has gone", () => {
  const { context, press, takeRan } = pointingAt([]);
  const { menu } = context;
  menu.add("Take", 1);
  press(300, 100, RIGHT);
  processMenuClick(context);
  // Ten pixels beyond the right edge the box stays open, and at eleven it closes. Both ticks
  // return true, so the tick that closes the box is used up too.
  const right = menu.x + menu.width + 10;
  press(right, 110);
  expect([processMenuClick(context), menu.open]).toEqual([true, true]);
  press(right + 1, 110);
  expect([processMenuClick(context), menu.open]).toEqual([true, false]);

  press(300, 100, RIGHT);
  processMenuClick(context);
  // Five pixels below the top of the box lies above its first row, so this click closes the box
  // and runs nothing.
  press(300, 105, LEFT);
  processMenuClick(context);
  expect([takeRan(), menu.open]).toEqual([[], false]);

  press(300, 100, RIGHT);
  processMenuClick(context);
  // The box opened at y = 100, its rows are 15 pixels apart and the last one added is on top.
  // "Take" is row 1, and 15 pixels further down, at y = 146, is row 0, Cancel. The highlight is
  // put on row 1 on purpose, so that "row 0 of 0" proves it was moved to the clicked row before
  // the action ran.
  press(300, 100 + 31 + 15, LEFT);
  menu.highlightedRow = 1;
  // The box closes although its row fails, and the server would be told the row that was clicked.
  context.runAction = (row) => {
    throw new Error(`row ${row} of ${menu.highlightedRow}`);
  };
  expect(() => processMenuClick(context)).toThrow("row 0 of 0");
  expect(menu.open).toBe(false);
});

const phoneWith = (tabs: Rectangle): MobileRegions => ({
  exclusions: [],
  panel: null,
  panelOrigin: tabs,
  chatOrigin: tabs,
  tabs,
  central: { x: 0, y: 0 },
  centralScale: 1,
});

test("on a phone a tap beside the open box closes it, and does nothing to what lies there", () => {
  const { context, press, takeRan } = pointingAt([]);
  context.mobile = phoneWith({ x: 560, y: 100, width: 80, height: 300 });
  press(300, 100, RIGHT);
  processMenuClick(context);
  // The finger is down.
  press(50, 300);
  // A pointer this far from the box would close it with a mouse. On a phone the box waits for the
  // tap itself.
  expect([processMenuClick(context), context.menu.open]).toEqual([true, true]);
  press(50, 300, LEFT);
  expect([processMenuClick(context), context.menu.open]).toEqual([true, false]);
  expect(takeRan()).toEqual([]);
});

test("a chosen spell outlasts a click on a side tab, and on a phone a chosen item does as well", () => {
  const { context, press, takeRan } = pointingAt([]);
  const { menu, selection } = context;
  const click = (x: number) => {
    press(x, 180, LEFT);
    expect(processMenuClick(context)).toBe(false);
    return takeRan();
  };
  selection.spellSelected = 1;
  // With Cancel as the sole row the click on the tab does run it. What spares the spell is the
  // tab's own row, added next.
  expect(click(600)).toEqual(["Cancel"]);
  menu.add("Inventory", 1076);
  expect(click(600)).toEqual([]);
  Object.assign(selection, { itemSelected: 1, spellSelected: 0 });
  // Without a phone the same row runs when an item is chosen rather than a spell.
  expect(click(600)).toEqual(["Inventory"]);

  menu.reset();
  context.mobile = phoneWith({ x: 560, y: 100, width: 80, height: 300 });
  // x = 600, y = 180 lies in the phone's tabs, which span 560 to 639 and 100 to 399, so not even
  // Cancel runs and the item stays chosen. x = 500 is outside them, and there Cancel runs as
  // usual.
  expect(click(600)).toEqual([]);
  expect(click(500)).toEqual(["Cancel"]);
});

// ── Items. ──

const BANK = 5382;

/** A row of six items, 1 to 6, at (0, 0). The menu offers the first. */
function dragging(fields: Fields = {}, id = 9) {
  const grid: Widget = Object.assign(newWidget(id, 5), { width: 6, height: 1, ...fields });
  allocateSlots(grid, 6);
  for (let slot = 0; slot < 6; slot++) {
    // An optional chain can't be assigned to, so filling a range of one slot does the job. Slot 2,
    // for example, gets item 3 in a stack of 30.
    grid.inv?.fill(slot + 1, slot, slot + 1);
    grid.invStackSizes?.fill(10 * (slot + 1), slot, slot + 1);
  }
  const pointing = pointingAt([grid]);
  const { context, mouse, press } = pointing;
  context.menu.addForItem("Use", 447, 0, id, 0);
  // Takes the place of the real hit test: the hovered slot follows from x alone, 32 pixels to a
  // slot, and the component is the grid wherever the pointer is. A release at x = 96 is therefore
  // over slot 3.
  context.rebuildMenu = () => {
    Object.assign(context.inventoryHover, { slot: Math.trunc(mouse.x / 32), componentId: id });
  };
  // The press on slot 0 begins the drag, so every test that calls this function starts with an
  // item in hand.
  press(10, 10, LEFT);
  processMenuClick(context);
  /** Holds the item for some ticks, and lets it go somewhere. */
  const drop = (ticks: number, x: number, y = 10) => {
    press(x, y, LEFT);
    // Counts from 1 because the release below is a tick as well: `drop(5, …)` holds the item for
    // four ticks and lets go in the fifth.
    for (let tick = 1; tick < ticks; tick++) processDragRelease(context);
    press(x, y);
    processDragRelease(context);
    return [...(grid.inv ?? [])];
  };
  return { ...pointing, drop, grid };
}

const DRAGGABLE: Fields = { deleteOnDrag2: true };

// After the name come the grid's fields, the insert mode, the target slot, the items afterwards
// and the insert flag that is sent. Moving slot 0 to slot 3 swaps items 1 and 4, or overwrites 4
// and leaves -1 behind, or shifts 2, 3 and 4 down by one.
test.each<[string, Fields, boolean, number, number[], number]>([
  ["changes places", DRAGGABLE, false, 3, [4, 2, 3, 1, 5, 6], 0],
  ["moves alone", { dragDeletes: true }, false, 3, [-1, 2, 3, 1, 5, 6], 0],
  ["is put between others", { ...DRAGGABLE, contentType: 206 }, true, 3, [2, 3, 4, 1, 5, 6], 1],
  // What the grid doesn't hold the server may know.
  ["stays when there is no such slot", DRAGGABLE, false, 7, [1, 2, 3, 4, 5, 6], 0],
])("a dragged item %s", (_, fields, insertMode, to, items, insert) => {
  const { context, drop, grid, sent } = dragging(fields);
  context.ui.settings[OptionVarp.InsertMode] = Number(insertMode);
  expect(drop(5, to * 32)).toEqual(items);
  // The stack goes with its item, so slot 3 now has the 10 of item 1. For the missing slot 7 the
  // last slot is looked at instead, which must still have its 60.
  expect(grid.invStackSizes?.[Math.min(to, 5)]).toBe(to > 5 ? 60 : 10);
  // The flag is sent negated in one byte: 1 becomes 255 and 0 stays 0. Slot 7 is sent like any
  // other target although the grid ends at 5.
  expect(sent()).toEqual([[214, 9 + 128, 0, (256 - insert) & 255, 128, 0, to, 0]]);
  expect(context.drag.activeInterfaceType).toBe(DragSurface.None);
});

test("an item that the phone takes out of the player's hand goes back, and isn't clicked", () => {
  // At x = 100 a normal release would be a drag and at x = 10 a click, so both ways out are
  // covered.
  for (const x of [100, 10]) {
    const { context, grid, mouse, press, sent, takeRan } = dragging(DRAGGABLE);
    press(x, 10, LEFT);
    for (let tick = 1; tick < 9; tick++) processDragRelease(context);
    press(x, 10);
    mouse.cancelled = true;
    processDragRelease(context);
    expect([sent(), takeRan(), grid.inv?.[0]]).toEqual([[], [], 1]);
    expect(context.drag.activeInterfaceType).toBe(DragSurface.None);
  }
});

test("a short press, or one that hardly moves, is a click", () => {
  // Four ticks are too short however far the item goes, and nine ticks don't help when it moves 5
  // pixels, from 10 to 15. Five ticks with a long way are a drag in the tests above.
  for (const [ticks, x] of [
    [4, 100],
    [9, 15],
  ]) {
    const { drop, takeRan, sent } = dragging(DRAGGABLE);
    // The press alone must run nothing, since it may yet become a drag. The click is made up for
    // at the release.
    expect(takeRan()).toEqual([]);
    drop(ticks, x);
    expect([takeRan(), sent()]).toEqual([["Use"], []]);
  }
});

const FIXED = frameLayoutForMode("fixed", { width: 0, height: 0 });
const RESIZED = frameLayoutForMode("resizable", { width: 1000, height: 700 });

/** On a phone, half as large as elsewhere. */
const SMALL = { mobile: { central: { x: 60, y: 100 }, centralScale: 0.5 } };

// Opposite corners of a tab, counted from where the bank's interface begins: 75, 40 and 121, 77.
// At half size these are 37.5, 20 and 60.5, 38.5, so the phone's rows use the nearest whole pixels
// inside.
test.each([
  ["fixed", { layout: FIXED }, 4 + 75, 4 + 40],
  ["fixed", { layout: FIXED }, 4 + 121, 4 + 77],
  ["resizable", { layout: RESIZED }, 140 + 75, 115 + 40],
  ["resizable", { layout: RESIZED }, 140 + 121, 115 + 77],
  ["phone", SMALL, 60 + 38, 100 + 20],
  ["phone", SMALL, 60 + 60, 100 + 38],
])("%s: an item of the bank can go to any corner of one of its tabs", (_, place, x, y) => {
  const { context, drop, sent } = dragging(DRAGGABLE, BANK);
  Object.assign(context, place);
  drop(5, x, y);
  const [tab] = sent();
  expect(tab).toEqual([214, 13 + 128, 0, 0, 128, 0, x >> 5, 0]);
});

test("only rows of items in grids that allow it can be dragged", () => {
  const { context, grid } = dragging(DRAGGABLE);
  const { menu, widget } = context;
  expect(topRowDraggable(menu, widget)).toBe(true);
  menu.add("Walk here", 516);
  expect(topRowDraggable(menu, widget)).toBe(false);
  // Lowering the count is enough to take "Walk here" off again and make the item's row the top
  // one.
  menu.count--;
  grid.deleteOnDrag2 = false;
  expect(topRowDraggable(menu, widget)).toBe(false);
});
