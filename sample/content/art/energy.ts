// The cells of the bar that tells how soon a special attack can be had.
import { downwards, rgb } from "../../paint/Painting";
import { fillArea, INK, inset, picture, sunk } from "./materials";

const CELL = { x: 0, y: 0, width: 15, height: 7 };

const cell = (top: number, foot: number) =>
  picture(CELL.width, CELL.height, (on) => {
    fillArea(on, CELL, INK);
    fillArea(on, inset(CELL, 1), downwards(1, rgb(top), CELL.height - 1, rgb(foot)));
    sunk(on, CELL);
  });

/** Spent and filled. */
export const energyCells = [cell(0x1b1419, 0x33272f), cell(0x9fe070, 0x3f8a34)] as const;
