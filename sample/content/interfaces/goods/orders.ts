// Where players order what no stall has. The client finds things by their names, and asks for one of them.
import { slotPlate } from "../../art/slots";
import { buttonPair, hollow } from "../../art/windows";
import { AMBER, button, CREAM, GOLD, grid, picture, text } from "../parts";
import { WINDOW, windowOf } from "../window";

/**
 * A single slot shows the thing ordered, with its name and price beneath it and buttons to search
 * and to order. Slot, name and price start out empty and have fixed numbers by which they can be
 * filled.
 */
export const ORDERS = 24_600;
export const ORDERED = 24_601;
export const ORDERED_NAME = 24_602;
export const ORDERED_PRICE = 24_603;
const SEARCH = 24_604;
export const ORDER_ONE = 24_605;

const SHELF = { width: 260, height: 128 } as const;
/**
 * The shift halves and drops any fraction, so the shelf starts on a whole pixel.
 */
const LEFT = (WINDOW.width - SHELF.width) >> 1;
const TOP = 88;
const wide = buttonPair(126, 26);

/**
 * The slot starts 16 left of the window's middle, half its width of 32; its plate starts 2 further
 * out, at 18.
 */
export const ordersWindow = windowOf({ id: ORDERS, firstPart: 24_620, title: "The Carrier" }, [
  [
    0,
    64,
    text("Whatever it is, the cart brings it.", {
      font: "small",
      colour: AMBER,
      centred: WINDOW.width,
    }),
  ],
  [LEFT, TOP, picture(hollow(SHELF.width, SHELF.height))],
  [(WINDOW.width >> 1) - 18, TOP + 16, picture(slotPlate)],
  [(WINDOW.width >> 1) - 16, TOP + 18, grid({ id: ORDERED, columns: 1, rows: 1 })],
  [
    LEFT,
    TOP + 80,
    text("", { id: ORDERED_NAME, font: "bold", colour: GOLD, centred: SHELF.width }),
  ],
  [LEFT, TOP + 102, text("", { id: ORDERED_PRICE, colour: CREAM, centred: SHELF.width })],
  [LEFT, 240, button(wide, "Search", { id: SEARCH, tooltip: "Search for something" })],
  [LEFT + SHELF.width - 126, 240, button(wide, "Order it", { id: ORDER_ONE, option: "Order it" })],
]);
