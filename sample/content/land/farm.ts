// The farm and its orchard east of the river.
import { box } from "../../paint/shapes";
import { house } from "./house";
import { enclose, put, SIDE } from "./layout";
import { type Place, together } from "./Place";

/**
 * Puts together a house and a railed orchard. The house and the levelled ground beside it share
 * one height, so both move with this number.
 */
const GROUND = 16;

/**
 * Used both ways: 16 trees, two tiles apart, from 137, 104 to 143, 110.
 */
const rows = [0, 1, 2, 3];

export const farm: Place = together(
  house({ x: 148, y: 102, width: 6, depth: 4, roof: "slates", door: 2, height: GROUND }),
  {
    levels: [{ shape: box(136, 102, 12, 12), height: GROUND, slope: 6 }],
    tended: [box(134, 100, 22, 16)],
    things: [
      ...enclose({ x: 135, y: 102, width: 11, depth: 11 }, "railing", (side, at) =>
        side === SIDE.south && at === 8 ? "gap" : undefined,
      ),
      ...rows.flatMap((x) => rows.map((y) => put("tree", 137 + x * 2, 104 + y * 2))),
      put("barrel", 147, 103),
      put("crate", 155, 103),
      put("well", 150, 99),
    ],
  },
);
