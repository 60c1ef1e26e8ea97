// What a player carries and wears.
import type { Part } from "../../../encode/interfaces";
import { emptySlots, slotPlate } from "../../art/slots";
import { AMBER, grid, picture, READ, text } from "../parts";
import { sidePanel } from "../window";
import { WORN_SLOTS, type WornSlot } from "./wornSlots";

export const INVENTORY_TAB = 3213;
export const INVENTORY = 3214;
export const INVENTORY_SLOTS = 28;
/** Never seen itself: the client reads off it what the pouch beside the minimap holds. */
export const POUCH_AMOUNT = 8135;
export const WORN_TAB = 36_600;
export const WORN = 1688;

export const inventoryTab = sidePanel(INVENTORY_TAB, INVENTORY_TAB + 2, [
  [0, 0, text("0", { id: POUCH_AMOUNT, looks: { tempHide: true } })],
  [
    16,
    8,
    grid({
      id: INVENTORY,
      columns: 4,
      rows: 7,
      gap: [10, 4],
      looks: { isInventoryInterface: true, usableItemInterface: true, deleteOnDrag2: true },
    }),
  ],
]);

/** On the tab. */
const PLACES: Readonly<Record<WornSlot, readonly [x: number, y: number]>> = {
  head: [77, 10],
  cape: [36, 49],
  neck: [77, 49],
  ammunition: [118, 49],
  weapon: [22, 88],
  body: [77, 88],
  shield: [132, 88],
  legs: [77, 127],
  hands: [22, 166],
  feet: [77, 166],
  ring: [132, 166],
};

const COLUMNS = 4;
const ROWS = 4;
const SLOT = 32;
/** The client has places of their own for so many. */
const PLACED_SLOTS = 20;

const placed = Object.entries(WORN_SLOTS) as [WornSlot, number][];

/** How far a slot lies from where it would be in a plain grid. */
const shift = (axis: 0 | 1) =>
  Array.from({ length: PLACED_SLOTS }, (_, slot) => {
    const [name] = placed.find(([, number]) => number === slot) ?? [];
    const plain = axis === 0 ? (slot % COLUMNS) * SLOT : Math.floor(slot / COLUMNS) * SLOT;
    return name ? PLACES[name][axis] - plain : 0;
  });

const plates = placed.map(([name]): Part => {
  const [x, y] = PLACES[name];
  return [x - 2, y - 2, picture(slotPlate)];
});

export const wornTab = sidePanel(WORN_TAB, WORN_TAB + 1, [
  ...plates,
  [
    0,
    0,
    grid({
      id: WORN,
      columns: COLUMNS,
      rows: ROWS,
      slotPictures: Array.from({ length: PLACED_SLOTS }, (_, slot) => {
        const [name] = placed.find(([, number]) => number === slot) ?? [];
        return name ? emptySlots[name] : null;
      }),
      looks: {
        spritesX: shift(0),
        spritesY: shift(1),
        actions: ["Remove", null, null, null, null],
      },
    }),
  ],
  [
    0,
    214,
    text("Weight: %1 kg", { font: "small", colour: AMBER, centred: 190, values: [READ.weight] }),
  ],
]);
