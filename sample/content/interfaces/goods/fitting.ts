// Where players try on what the stall with the clothes sells. The client dresses its picture of the player
// as the server says.
import type { Component } from "../../../encode/interfaces";
import { slotPlate } from "../../art/slots";
import { buttonPair, hollow } from "../../art/windows";
import { AMBER, button, CREAM, GOLD, grid, model, picture, text } from "../parts";
import { windowOf } from "../window";

/**
 * The fitting room has a mirror on the left, where the client draws the dressed player, and a
 * shelf on the right with eight slots of clothes. The slots are one grid, laid over plates that
 * are placed one by one with the same columns, rows and gap. Two buttons below take the clothes
 * off or lead back to the stall.
 */
export const FITTING = 46_100;
export const FITTING_CLOTHES = 46_101;
export const FITTING_ALL_OFF = 46_102;
export const FITTING_DONE = 46_103;
/** The player in other clothes. */
const DRESSED_PLAYER = 4206;

const [COLUMNS, ROWS] = [4, 2];
const FITTING_SLOTS = COLUMNS * ROWS;
/**
 * Goes into both the plates and the grid, so a change here keeps them in step.
 */
const GAP = 28;

const [LEFT, RIGHT, TOP] = [14, 214, 54];
const MIRROR = { width: 188, height: 266 } as const;
const SHELF = { width: 284, height: 266 } as const;
/**
 * Centres the slots on the shelf: four of 32 and three gaps of 28 take 212 of 284, which leaves 36
 * on either side.
 */
const [SHELF_X, SHELF_Y] = [RIGHT + 36, TOP + 46];
const wide = buttonPair(126, 26);

/**
 * Centres words across the width of the shelf, so the part has to be placed at x = RIGHT.
 */
const inTheMiddle = (words: string, font: "bold" | "small", colour: number): Component =>
  text(words, { font, colour, centred: SHELF.width });

/**
 * Plates start 2 left of and above their slots. The fifth slot, number 4, begins the second row,
 * 60 below the first.
 */
export const fittingWindow = windowOf(
  { id: FITTING, firstPart: FITTING + 11, title: "The Fitting Room" },
  [
    [LEFT, TOP, picture(hollow(MIRROR.width, MIRROR.height))],
    [RIGHT, TOP, picture(hollow(SHELF.width, SHELF.height))],
    [
      LEFT,
      TOP,
      model(FITTING + 10, MIRROR.width, MIRROR.height, {
        contentType: DRESSED_PLAYER,
        zoom: 500,
        modelOffsetY: 108,
      }),
    ],
    [RIGHT, TOP + 14, inTheMiddle("What would you like to try on?", "bold", GOLD)],
    ...Array.from(
      { length: FITTING_SLOTS },
      (_, slot) =>
        [
          SHELF_X + (slot % COLUMNS) * (32 + GAP) - 2,
          SHELF_Y + Math.floor(slot / COLUMNS) * (32 + GAP) - 2,
          picture(slotPlate),
        ] as const,
    ),
    [
      SHELF_X,
      SHELF_Y,
      grid({
        id: FITTING_CLOTHES,
        columns: COLUMNS,
        rows: ROWS,
        gap: [GAP, GAP],
        looks: { actions: ["Try on", null, null, null, null] },
      }),
    ],
    [RIGHT, TOP + 168, inTheMiddle("It suits you.", "bold", CREAM)],
    [RIGHT, TOP + 188, inTheMiddle("Everything suits everybody here.", "small", AMBER)],
    [
      RIGHT + 12,
      TOP + 226,
      button(wide, "As I came", { id: FITTING_ALL_OFF, tooltip: "Take it all off again" }),
    ],
    [
      RIGHT + 146,
      TOP + 226,
      button(wide, "To the stall", { id: FITTING_DONE, tooltip: "Go back to the stall" }),
    ],
  ],
);
