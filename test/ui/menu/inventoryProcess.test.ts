/*
 * Checks which menu rows an item grid offers at a point, and which slot it reports as hovered.
 * gridOf builds a grid with one item, and hittingGrid puts it in a context whose hit runs
 * processInventory and returns the rows as plain text. What is open, selected or set in that
 * context decides the rows, so tests change it between hits.
 */
import { expect, test } from "vitest";
import { allocateSlots, newWidget, type Widget } from "../../../src/ui/components/widget";
import { processInventory } from "../../../src/ui/menu/inventoryProcess";
import { CANCEL_OPCODE } from "../../../src/ui/menu/menu";
import { hittingOf, rowsOf } from "../hitTesting";
import type { Fields } from "../widgetDrawing";

const [BREAD, SWORD, LOG] = [1, 2, 3];

/** A grid of two columns with an item in its first slot. */
function gridOf(id: number, item: number, fields: Fields = {}): Widget {
  const grid = newWidget(id, 0);
  allocateSlots(grid, 60);
  if (grid.inv && grid.invStackSizes) {
    // A slot holds the item's id plus one, which leaves 0 to mean an empty slot.
    grid.inv[0] = item + 1;
    grid.invStackSizes[0] = 1;
  }
  // Two columns of 30 rows match the 60 slots. The fields come last, so a test can replace the
  // size or the contents.
  return Object.assign(grid, { width: 2, height: 30, ...fields });
}

const INVENTORY: Fields = { isInventoryInterface: true, usableItemInterface: true };
const BANK_ACTIONS = ["Withdraw 1", "Withdraw 5", "Withdraw 10", "Withdraw All", "Withdraw X"];

function hittingGrid(grid: Widget, more: readonly Widget[] = []) {
  const hitting = hittingOf([grid, ...more]);
  const { context } = hitting;
  // The default point lies in the first slot. The menu is emptied before each call, but the
  // selection and the hovered slot stay as they were.
  const hit = (x = 5, y = 5) => {
    context.menu.reset();
    const ends = processInventory(grid, context, 0, 0, x, y);
    const rows = rowsOf(context.menu).map((text) => text.replaceAll("<col=ff9040>", ""));
    // A true result from processInventory is shown as an extra row, so it can be compared along
    // with the rest.
    return ends ? [...rows, "and nothing else"] : rows;
  };
  return { ...hitting, hit };
}

test.each<[string, number, Fields, number, string[]]>([
  ["an item", BREAD, INVENTORY, -1, ["Drop Bread", "Use Bread", "Eat Bread", "Examine Bread"]],
  ["an item without options", LOG, INVENTORY, -1, ["Drop Log", "Use Log", "Examine Log"]],
  ["an item while there is trading", BREAD, INVENTORY, 24700, ["Offer Bread"]],
  ["a thing in a shop", LOG, { parentID: 3822 }, 3824, ["Sell All Log"]],
  [
    "things to offer for their price",
    LOG,
    { parentID: 3321, actions: ["Offer", null, "Offer-X", null, null] },
    42000,
    ["Pricecheck-X Log", "Pricecheck Log", "Examine Log"],
  ],
  [
    "the bank's things",
    LOG,
    { parentID: 5292, actions: BANK_ACTIONS },
    5292,
    [...BANK_ACTIONS.slice(1).reverse(), "Withdraw-28"].map((text) => `${text} Log`),
  ],
  [
    "nothing to withdraw where the bank only shows an item",
    LOG,
    { parentID: 5292, actions: [null, null, null, null, null] },
    5292,
    ["Examine Log"],
  ],
])("the menu offers %s", (_, item, fields, openInterfaceId, rows) => {
  const { hit, ui } = hittingGrid(gridOf(9, item, fields));
  ui.settings[1301] = 3;
  // This is the amount in Withdraw-28, which is expected in the bank's rows where Withdraw 1 is
  // left out.
  ui.settings[1302] = 28;
  ui.stack.openInterfaceId = openInterfaceId;
  expect(hit()).toEqual(rows);
});

test("an item in the middle of its grid answers all over its picture", () => {
  const grid = gridOf(21_377, BREAD, {
    width: 2,
    height: 2,
    inv: Int32Array.of(BREAD + 1, 0, 0, 0),
  });
  const { context, hit } = hittingGrid(grid);
  // From 17 to 48 is 32 pixels, so these are the four corners of the picture. In a plain grid 48,
  // 48 would belong to slot 3, yet here the item answers.
  for (const [x, y] of [
    [17, 17],
    [48, 17],
    [17, 48],
    [48, 48],
  ]) {
    expect(hit(x, y)).toEqual(["Examine Bread"]);
  }
  // The corner beside it is the last slot's.
  expect(hit(50, 50)).toEqual([]);
  expect(context.inventoryHover.slot).toBe(3);
});

test("rows say where the item lies and which it is", () => {
  const { context, hit } = hittingGrid(gridOf(9, SWORD, INVENTORY));
  hit();
  const { arguments1, arguments2, identifiers, opcodes } = context.menu;
  // Row 1 carries the slot in arguments1, the grid's id in arguments2 and the item's own id,
  // without the plus one, in identifiers.
  expect([opcodes[1], arguments1[1], arguments2[1], identifiers[1]]).toEqual([847, 0, 9, SWORD]);
});

test("a chosen item, spell or familiar takes the place of all other rows", () => {
  const { context, hit } = hittingGrid(gridOf(9, SWORD, INVENTORY));
  const { selection } = context;
  Object.assign(selection, { itemSelected: 1, selectedItemId: BREAD, selectedItemName: "Bread" });
  expect(hit()).toEqual(["Use Bread with Sword"]);
  // The chosen item is now the one in this very slot, so it can't be used here. Grid and slot
  // decide this, as selectedItemId still says bread.
  Object.assign(selection, { lastItemSelectedInterface: 9, lastItemSelectedSlot: 0 });
  expect(hit()).toEqual([]);
  Object.assign(selection, { itemSelected: 0, spellSelected: 1, spellTooltip: "Cast ->" });
  expect(hit()).toEqual([]);
  // Before this the chosen spell already removed the usual rows, but added none of its own.
  selection.spellUsableOn = 16;
  expect(hit()).toEqual(["Cast -> Sword"]);
});

test("what is open can put its own options in place of the items'", () => {
  const open = newWidget(5, 0);
  // The null entry adds no row. Drop, Use and Eat give way to the open interface's options, while
  // Examine stays.
  open.inventoryItemActions = ["Wrap", null];
  open.inventoryItemActionIDs = [632, 78];
  const { hit, ui } = hittingGrid(gridOf(9, BREAD, INVENTORY), [open]);
  ui.stack.openInterfaceId = 5;
  expect(hit()).toEqual(["Examine Bread", "Wrap Bread"]);
});

test("with Shift held a click drops, when the player wants it", () => {
  const { context, hit } = hittingGrid(gridOf(9, BREAD, INVENTORY));
  context.itemSettings.shiftClickDrop = true;
  context.shiftDown = true;
  expect(hit()).toEqual(["Drop Bread", "and nothing else"]);
});

test("the bank's placeholder is alone in the menu", () => {
  const grid = gridOf(9, LOG, { parentID: 5292, actions: BANK_ACTIONS });
  // An amount of 0 with the item's id still in the slot is what makes a placeholder.
  grid.invStackSizes?.fill(0);
  const { context, hit } = hittingGrid(grid);
  expect(hit()).toEqual(["Examine Log", "Release Log"]);
  // Row 0 has the opcode of Cancel but names the log.
  expect([context.menu.opcodes[0], context.menu.identifiers[0]]).toEqual([CANCEL_OPCODE, LOG]);
});

test("the slot under the pointer is known, empty or not", () => {
  const grid = gridOf(9, BREAD, { invSpritePadX: 10, spritesX: [5], spritesY: [7] });
  const { context, hit } = hittingGrid(grid);
  // Columns are 32 + 10 = 42 wide, so slot 1 starts at x 42 and x 41 falls in the gap. The sprite
  // offsets move slot 0 to 5, 7, which is why 4, 7 misses. Row 12 starts at y 384, and its right
  // slot is 12 * 2 + 1 = 25.
  const slots = [
    [4, 7],
    [5, 7],
    [45, 0],
    [45, 32 * 12],
    [41, 32 * 12],
  ].map(([x, y]) => {
    // Set back by hand, so that -1 after the call means that this point hit no slot.
    context.inventoryHover.slot = -1;
    hit(x, y);
    return context.inventoryHover.slot;
  });
  expect(slots).toEqual([-1, 0, 1, 25, -1]);
});

test('a developer\'s own server has the id in "Examine"', () => {
  const { context, hit } = hittingGrid(gridOf(9, LOG, INVENTORY));
  context.itemSettings.localGameServer = true;
  expect(hit()).toEqual(["Drop Log", "Use Log", "Examine Log (3)"]);
});

test("a host's panel hears of each item once, and stays on the canvas", () => {
  const grid = gridOf(9, SWORD, INVENTORY);
  const { context } = hittingGrid(grid);
  const told: (string | null)[] = [];
  const drawn: unknown[][] = [];
  const itemPanel = {
    tooltipHover: true,
    canvasWidth: 800,
    pointer: { x: 100, y: 50 },
    controlDown: true,
    updateItemHoverPanel: ({ name }: { readonly name: string | null }) => told.push(name),
    hoverPanelWidth: () => 120,
    hasWeaponStats: (id: number) => id === SWORD,
    drawItemTooltip: (...place: unknown[]) => drawn.push(place),
  };
  for (const x of [100, 700]) {
    itemPanel.pointer.x = x;
    // The spread copies only the top level, so both calls share the nested state and the same
    // panel, and the sword is told once.
    processInventory(grid, { ...context, itemPanel }, 0, 0, 5, 5);
  }
  expect(told).toEqual(["Sword"]);
  // At x 100 the panel stands 1 right of the pointer and 5 below it. At 700 it would reach 701 +
  // 120 = 821 on a canvas 800 wide, so it goes to 800 - 120 - 15 = 665.
  expect(drawn).toEqual([
    [101, 55, true],
    [665, 55, true],
  ]);
});
