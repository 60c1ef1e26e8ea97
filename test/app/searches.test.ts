/*
 * Runs the searches behind text fields on widgets held in plain maps. searching supplies the
 * context that the search functions share, with their state, the widgets, the item names and a
 * list of failures; type then puts text into a field and runs its search. The tests check which
 * entries remain, where they move to, and that an empty or refreshed field brings the rest back.
 * Positions are compared as numbers, so they pin down the layout as well as the matching.
 */
import { expect, test } from "vitest";
import {
  newFieldSearchState,
  refreshListSearch,
  refreshSearchBox,
  runFieldSearch,
} from "../../src/app/fieldSearchRoot";
import type { ButtonComponent } from "../../src/ui/components/DynamicButtons";
import { setTotalChildren } from "../../src/ui/components/fieldSearches";
import { allocateSlots, newWidget, type Widget } from "../../src/ui/components/widget";

const ITEMS: Record<number, string> = { 1: "Iron axe", 2: "Rune axe", 3: "Rune pick", 5: "Rope" };

function searching() {
  const widgets = new Map<number, Widget>();
  const buttons = new Map<number, ButtonComponent[]>();
  const failures: string[] = [];
  const context = {
    state: newFieldSearchState(),
    widget: (id: number) => widgets.get(id) ?? null,
    itemName: (id: number) => ITEMS[id] ?? null,
    dynamicButton: (id: number) => buttons.get(id) ?? null,
    // An error is kept as text behind its field's id, so a test can compare plain strings and see
    // that other searches failed nowhere.
    onFailure: (field: number, error: unknown) => failures.push(`${field} ${error}`),
  };
  const add = (id: number, fields: Partial<Widget> = {}) => {
    const widget = Object.assign(newWidget(id, 0), fields);
    widgets.set(id, widget);
    return widget;
  };
  const type = (field: Widget, text: string) => {
    field.secondaryText = text;
    runFieldSearch(context, field.id);
  };
  return { add, buttons, context, failures, type, widgets };
}

/**
 * Sets up a page where slot i of the grid holds an item and child 500 + i of the scroll belongs to
 * that slot.
 */
function resale(slots: number) {
  const page = searching();
  const field = page.add(81052, { textInputId: 81052, text: "Search" });
  const scroll = page.add(81055);
  const grid = page.add(81056);
  allocateSlots(grid, slots);
  setTotalChildren(scroll, slots);
  scroll.children = Array.from({ length: slots }, (_, i) => page.add(500 + i).id);
  const refill = (ids: readonly number[], amounts: readonly number[]) => {
    // The grid stores an item's id plus one, so that 0 can mean an empty slot: item 1 becomes 2,
    // and id && id + 1 leaves a 0 alone.
    grid.inv?.fill(0).set(ids.map((id) => id && id + 1));
    grid.invStackSizes?.fill(0).set(amounts);
    refreshSearchBox(page.context);
  };
  const shown = () => ({ ids: [...(grid.inv ?? [])], amounts: [...(grid.invStackSizes ?? [])] });
  return { ...page, field, refill, scroll, shown };
}

test("items to sell again close up with their amounts, and come back when the search is gone", () => {
  const { failures, field, refill, scroll, shown, type, widgets } = resale(6);
  // Item 4 has no name in ITEMS and drops out together with the empty slot, while 10, 20 and 30
  // stay with their items. The slots freed at the end hold -1.
  refill([1, 4, 2, 0, 3], [10, 40, 20, 0, 30]);
  expect(shown()).toEqual({ ids: [2, 3, 4, -1, -1, -1], amounts: [10, 20, 30, 0, 0, 0] });
  // Child 501 goes with slot 1, where item 4 was: children are hidden by the slot an item came
  // from, not by where it ends up.
  expect(widgets.get(501)?.realHide).toBe(true);
  expect(field.secondaryText).toBe("Search");

  type(field, "RUNE");
  expect(shown()).toEqual({ ids: [3, 4, -1, -1, -1, -1], amounts: [20, 30, 0, 0, 0, 0] });
  // The matches came from slots 2 and 4, so these children take the first two places, at 5 and 5 +
  // 53 = 58.
  expect([scroll.childX?.[2], scroll.childX?.[4]]).toEqual([5, 58]);
  // The grid itself has been closed up by now, so the full list must come from what the search
  // kept aside.
  type(field, "");
  expect(shown().ids).toEqual([2, 3, 4, -1, -1, -1]);

  // A refill replaces what was kept, so nothing of the earlier items may return.
  refill([5], [1]);
  expect(shown()).toEqual({ ids: [6, -1, -1, -1, -1, -1], amounts: [1, 0, 0, 0, 0, 0] });
  expect(failures).toEqual([]);
});

test("the ninth item to sell begins a new row", () => {
  const { refill, scroll } = resale(9);
  refill(Array(9).fill(1), Array(9).fill(1));
  // Places begin at 5 and are 53 apart: the eighth is at 5 + 7 * 53 = 376, and the ninth starts
  // again at 5, further down.
  expect([scroll.childX?.[7], scroll.childX?.[8], scroll.childY?.[8]]).toEqual([376, 5, 62]);
});

test("teleports are listed without gaps", () => {
  const { add, context, failures, type, widgets } = searching();
  const field = add(79499, { textInputId: 79499, text: "Find" });
  const scroll = add(79037);
  const rows: [id: number, fields: Partial<Widget>][] = [
    [79044, { text: "Old mine" }],
    [79051, { text: "Harbour" }],
    [79058, { text: null }],
    [79065, { text: "New Mine" }],
    [79072, { text: "Secret mine", realHide: true }],
  ];
  for (const [id, fields] of rows) {
    // A row takes seven ids, six parts and then the caption that is searched.
    for (let part = id - 6; part < id; part++) add(part);
    add(id, fields);
  }
  type(field, "mine");
  // The list has six children a row with the caption last. Harbour doesn't match, 79058 has no
  // text, and Secret mine matches but is hidden by realHide.
  expect(scroll.children?.filter((_, i) => i % 6 === 5)).toEqual([79044, 79065]);
  expect(scroll.childY?.filter((_, i) => i % 6 === 5)).toEqual([4, 24]);
  expect(scroll.scrollHeight).toBe(200);
  expect(widgets.get(79045)?.tempHide).toBe(true);

  refreshListSearch(context, 79499, 79044, 79388);
  // Three rows of six: Harbour is back, but the row without text and the hidden one still stay
  // out.
  expect(scroll.children).toHaveLength(18);
  expect([field.secondaryText, widgets.get(79045)?.tempHide, failures]).toEqual([
    "Find",
    false,
    [],
  ]);
});

test("upgrades close up with their items, and those without a name stay", () => {
  const { add, buttons, failures, type, widgets } = searching();
  const field = add(135599);
  const scroll = add(135600);
  setTotalChildren(scroll, 300);
  // The 7 is a marker: a child that still has it was not moved by the search.
  scroll.childY?.fill(7);
  for (let i = 0; i < 150; i++) {
    const { id } = add(135601 + i);
    add(135751 + i);
    // From the fifth on, buttons get no caption and so have no name to search.
    if (i > 3) continue;
    const caption = { kind: "text", text: i % 2 ? "Sharp Blade" : "Shield" } as ButtonComponent;
    buttons.set(id, [caption, caption, caption, caption]);
  }
  type(field, "blade");
  // Buttons 1 and 3 match and stand 44 apart, at 0 and 44. Their items are children 151 and 153
  // and sit 6 lower, at 6 and 50.
  expect(scroll.childY?.slice(0, 5)).toEqual([7, 0, 7, 44, 7]);
  expect(scroll.childY?.slice(150, 154)).toEqual([7, 6, 7, 50]);
  expect([widgets.get(135753)?.tempHide, widgets.get(135754)?.tempHide]).toEqual([true, false]);
  expect([scroll.scrollHeight, failures]).toEqual([160, []]);
});

test("what a field can't do is told", () => {
  const { add, context, failures, type } = searching();
  const field = add(26310);
  const preview = add(26309);
  type(field, "+12");
  type(field, "12a");
  runFieldSearch(context, 9);
  // The text 12a fails without touching the preview, which keeps the 12 of the search before.
  expect(preview.npcDisplay).toBe(12);
  expect(failures).toEqual([
    expect.stringMatching(/^26310 .*12a/),
    "9 Error: no handleInput body for field 9",
  ]);
});
