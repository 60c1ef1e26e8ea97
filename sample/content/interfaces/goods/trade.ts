// A shop: its goods with their prices, and beside it what the player can sell.
import type { Part } from "../../../encode/interfaces";
import { slotPlate } from "../../art/slots";
import { AMBER, grid, link, picture, text } from "../parts";
import { WINDOW, WINDOW_TOP, windowOf } from "../window";
import { bagSide } from "./bagSide";

/**
 * The shop's window shows forty slots of goods with a price under each, and a side panel shows
 * what the player can sell. A slot's number ties its plate, its price and its place in the grid
 * together. Title and prices have fixed numbers, so one window can serve for different shops.
 */
export const SHOP = 3824;
export const SHOP_TITLE = 38_501;
/** Only where there are clothes. */
export const TRY_ON = 38_502;
export const ORDER = 38_503;
export const SHOP_GOODS = 3900;
export const SHOP_SIDE = 3822;
export const SHOP_INVENTORY = 3823;
/**
 * The prices take 38_510 to 38_549. The window's other parts are numbered from 38_560, so there is
 * room for 50 slots before the two would meet.
 */
export const FIRST_PRICE = 38_510;

const COLUMNS = 8;
const ROWS = 5;
export const SHOP_SLOTS = COLUMNS * ROWS;
const GAP = [26, 24] as const;
const [LEFT, TOP] = [38, 52];

/**
 * Repeats the grid's own layout for plates and prices. Slot 9 is the second in the second row: x =
 * 38 + 58 = 96 and y = 52 + 56 = 108.
 */
const placeOf = (slot: number) => [
  LEFT + (slot % COLUMNS) * (32 + GAP[0]),
  TOP + Math.floor(slot / COLUMNS) * (32 + GAP[1]),
];

export const shopWindow = windowOf(
  { id: SHOP, firstPart: 38_560, title: "Shop", titleId: SHOP_TITLE },
  [
    [
      12,
      WINDOW_TOP + 10,
      link("Fitting room", "Enter the <col=ff9040>Fitting room", {
        id: TRY_ON,
        colour: AMBER,
        width: 80,
      }),
    ],
    [
      WINDOW.width - 96,
      WINDOW_TOP + 10,
      link("Orders", "Order from the <col=ff9040>Carrier", { id: ORDER, colour: AMBER, width: 60 }),
    ],
    ...Array.from({ length: SHOP_SLOTS }, (_, slot): Part[] => {
      // The price is 56 wide and starts 12 left of the slot, so its middle is that of the slot, x
      // + 16. With slots 58 apart, neighbouring prices keep 2 between them.
      const [x, y] = placeOf(slot);
      return [
        [x - 2, y - 2, picture(slotPlate)],
        [
          x - 12,
          y + 35,
          text("", { id: FIRST_PRICE + slot, font: "small", colour: AMBER, centred: 56 }),
        ],
      ];
    }).flat(),
    [
      LEFT,
      TOP,
      grid({
        id: SHOP_GOODS,
        columns: COLUMNS,
        rows: ROWS,
        gap: GAP,
        looks: { actions: ["Value", "Buy 1", "Buy 5", "Buy 10", "Buy X"] },
      }),
    ],
  ],
);

export const shopSide = bagSide(SHOP_SIDE, 38_700, "Sell", {
  id: SHOP_INVENTORY,
  looks: { actions: ["Value", "Sell 1", "Sell 5", "Sell 10", "Sell X"] },
});
