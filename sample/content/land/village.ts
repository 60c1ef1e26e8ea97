// The village where players arrive: houses around a market place.
import { circle } from "../../paint/shapes";
import { FLOOR } from "./floors";
import { type House, house } from "./house";
import { enclose, put, SIDE } from "./layout";
import { type Area, type Place, together } from "./Place";

/**
 * Builds the village from house plans, gardens and the market place, and merges them into one
 * place. Houses and market are levelled to the same height, so where their levels overlap the
 * ground has no step between them. Gardens set no level of their own and take the ground as it
 * comes.
 */
const GROUND = 14;

/**
 * The corner x, y is the south-western one after turning, while width, depth, door and inside are
 * counted before it. The house at 100, 111 is 4 by 3 but turned once, so it takes 3 tiles eastward
 * and 4 northward. A door must lie from 1 to width - 2, because corners are always wall.
 */
const HOUSES: readonly Omit<House, "height">[] = [
  {
    // The inn, with stairs to its cellar.
    x: 102,
    y: 102,
    width: 6,
    depth: 4,
    roof: "tiles",
    door: 1,
    doorStandsOpen: true,
    inside: [
      put("cellarStairs", 4, 1),
      put("table", 2, 2),
      put("barrel", 4, 3),
      put("barrel", 5, 3),
      put("bed", 0, 2),
    ],
  },
  {
    // The bakery. Its door can be opened.
    x: 84,
    y: 101,
    width: 5,
    depth: 4,
    roof: "tiles",
    door: 3,
    entered: true,
    inside: [put("table", 1, 2), put("crate", 0, 3), put("barrel", 4, 3)],
  },
  { x: 85, y: 87, width: 5, depth: 3, turned: 2, roof: "slates", door: 2 },
  { x: 103, y: 86, width: 4, depth: 4, turned: 2, roof: "tiles", door: 1 },
  { x: 106, y: 117, width: 4, depth: 3, roof: "slates", door: 1 },
  { x: 100, y: 111, width: 4, depth: 3, turned: 1, roof: "slates", door: 2 },
  { x: 84, y: 110, width: 5, depth: 3, roof: "tiles", door: 2 },
  { x: 87, y: 78, width: 4, depth: 4, turned: 3, roof: "tiles", door: 2 },
];

/** A fenced garden with a bed of earth, its gate to the south. */
function garden(area: Area, gate: number): Place {
  const { x, y, width, depth } = area;
  // One row inside the southern railing stays free as a path from the gate. At a depth of 5 the
  // bed is 2 rows deep, which is just what gets planted; in a shallower garden the second row
  // would land on the northern railing.
  const bed = { x: x + 1, y: y + 2, width: width - 2, depth: depth - 3 };
  // Columns as the land counts them, so the pattern of plants depends on where the garden lies:
  // from 105 to 109, flowers stand at 106 and 108, bushes at 105 and 108.
  const rows = Array.from({ length: bed.width }, (_, at) => bed.x + at);
  return {
    paved: [{ area: bed, floor: FLOOR.field }],
    things: [
      ...enclose(area, "railing", (side, at) =>
        side === SIDE.south && at === gate ? "gap" : undefined,
      ),
      ...rows.map((column) => put(column % 2 === 0 ? "flowers" : "tuft", column, bed.y)),
      ...rows.map((column) => put(column % 3 === 0 ? "bush" : "tuft", column, bed.y + 1)),
    ],
  };
}

/**
 * The roads start from this same point, the middle of tile 96, 96.
 */
const plaza = circle(96.5, 96.5, 6);

export const village: Place = together(
  ...HOUSES.map((plan) => house({ ...plan, height: GROUND })),
  garden({ x: 104, y: 110, width: 7, depth: 5 }, 2),
  garden({ x: 77, y: 101, width: 6, depth: 5 }, 3),
  garden({ x: 91, y: 78, width: 6, depth: 5 }, 1),
  {
    levels: [{ shape: circle(96.5, 96.5, 9), height: GROUND, slope: 8 }],
    floors: [{ shape: plaza, floor: FLOOR.cobbles }],
    tended: [circle(96.5, 96.5, 21)],
    things: [
      put("well", 96, 99),
      put("signpost", 94, 90),
      put("stall", 93, 98),
      put("stall", 92, 94, 1),
      put("stall", 100, 98, 3),
      put("barrel", 101, 99),
      put("crate", 91, 95),
      put("chest", 92, 97),
      put("mirror", 99, 100),
      put("noticeBoard", 94, 101),
      put("bookStand", 96, 102),
      put("forge", 101, 96),
      put("bankMat", 92, 96),
      put("shopMat", 99, 98),
      ...[
        [92, 92],
        [101, 92],
        [92, 101],
        [101, 101],
        [98, 85],
        [99, 117],
        [112, 98],
        [80, 97],
      ].map(([x, y]) => put("lantern", x, y)),
      ...[
        [91, 100],
        [83, 100],
        [90, 91],
        [102, 91],
        [108, 101],
        [99, 110],
        [90, 109],
        [110, 93],
      ].map(([x, y]) => put("flowers", x, y)),
      put("bush", 90, 102),
      put("bush", 101, 106),
      put("bush", 108, 87),
      put("tree", 91, 107),
      put("appleTree", 104, 92),
      put("log", 105, 93),
      put("bell", 105, 97),
      put("birch", 88, 93),
    ],
  },
);
