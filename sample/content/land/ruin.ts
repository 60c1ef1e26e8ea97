// A ruined hall in the north-east, beyond the gorge.
import { box } from "../../paint/shapes";
import type { ThingName } from "../models/things";
import { FLOOR } from "./floors";
import { enclose, put, SIDE } from "./layout";
import type { Place } from "./Place";

const hall = { x: 153, y: 151, width: 9, depth: 8 };

/** What time has left of the walls, in turns. */
const LEFT: readonly (ThingName | "gap")[] = [
  "stoneWall",
  "brokenWall",
  "lowWall",
  "gap",
  "lowWall",
];

export const ruin: Place = {
  levels: [{ shape: box(152, 150, 11, 10), height: 48, slope: 6 }],
  paved: [{ area: hall, floor: FLOOR.flagstones }],
  tended: [box(151, 149, 13, 12)],
  things: [
    ...enclose(hall, "brokenWall", (side, at) =>
      side === SIDE.west && (at === 3 || at === 4) ? "gap" : LEFT[(at + side * 2) % LEFT.length],
    ),
    put("standingStone", 157, 156),
    put("boulder", 160, 152),
    put("tree", 155, 157),
  ],
};
