// A lookout on four legs at the edge of the village, with a ladder at its side.
import { box } from "../../paint/shapes";
import { FLOOR } from "./floors";
import { enclose, put, SIDE } from "./layout";
import type { Area, Place } from "./Place";

const GROUND = 14;
const TOP = GROUND + 34;
const platform: Area = { x: 107, y: 91, width: 2, depth: 2 };

export const LADDER = { x: 106, y: 91 };
/** Where one comes out. */
export const HATCH = { x: 107, y: 91 };

export const lookout: Place = {
  levels: [{ shape: box(105, 89, 6, 6), height: GROUND, slope: 4 }],
  decks: [{ area: platform, height: () => TOP, floor: FLOOR.planks, high: true, byLadder: true }],
  tended: [box(105, 89, 6, 6)],
  things: [
    put("lookoutLadder", LADDER.x, LADDER.y, SIDE.north),
    put("stilts", platform.x, platform.y),
    put("lookoutHatch", HATCH.x, HATCH.y, 0, 1),
    ...enclose(platform, "railing", undefined, 1),
  ],
};
