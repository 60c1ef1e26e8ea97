// What houses, bridges and fences are put together from, tile by tile. Walls stand on the western
// edge of their tile and are turned to the others.
import type { Mesh } from "../../encode/model";
import { PATTERN } from "../patterns";
import { HALF, ledge, rectangle, type Sheet, type WallPoint, wall } from "./faces";
import { block, join } from "./mesh";

const WOOD = 0x6b4a30;
const STONE = 0x8b857b;

/** How high a storey is: planes of the world lie that far apart. */
const STOREY = 240;
const THICKNESS = 8;
/** Between the two sides of a wall. */
const MIDDLE = -HALF + THICKNESS / 2;

const housePart = (pattern: number, ...pieces: readonly WallPoint[][]): Mesh =>
  join(wall({ pattern, lying: true, top: STOREY }, ...pieces), ledge(WOOD, STOREY, THICKNESS));

const whole = rectangle(-HALF, HALF, 0, STOREY);

const DOOR = 34;
const DOOR_TOP = 176;
const opening = [
  rectangle(-HALF, -DOOR, 0, STOREY),
  rectangle(DOOR, HALF, 0, STOREY),
  rectangle(-DOOR, DOOR, DOOR_TOP, STOREY),
];
const frame = join(
  ...[-DOOR, DOOR].map((z) =>
    block({ colour: WOOD, from: 0, to: DOOR_TOP, foot: [4, 4], at: [MIDDLE, z], covered: true }),
  ),
  block({
    colour: WOOD,
    from: DOOR_TOP - 4,
    to: DOOR_TOP + 4,
    foot: [4, DOOR + 4],
    at: [MIDDLE, 0],
  }),
);
const leaf: Sheet = { pattern: PATTERN.boards, top: DOOR_TOP, height: 128, thickness: 4, inset: 2 };
const closedLeaf = wall(leaf, rectangle(-DOOR, DOOR, 0, DOOR_TOP));
/** Swung inwards, on its southern hinge. */
const openLeaf: Mesh = {
  ...closedLeaf,
  vertices: closedLeaf.vertices.map(([x, y, z]) => [z + DOOR + MIDDLE, y, MIDDLE - x - DOOR]),
};

const timbered = housePart(PATTERN.timberWall, whole);
const doorway = join(housePart(PATTERN.timberWall, ...opening), frame);

const masonry = (...pieces: readonly WallPoint[][]) =>
  wall({ pattern: PATTERN.stoneWall, top: STOREY, height: 128, thickness: 16 }, ...pieces);
const stone = join(masonry(whole), ledge(STONE, STOREY, 16));
const stoneDoorway = join(masonry(...opening), ledge(STONE, STOREY, 16), frame);
const ruined = (south: number, middle: number, north: number) =>
  masonry([
    [HALF, 0],
    [-HALF, 0],
    [-HALF, south],
    [-10, middle],
    [HALF, north],
  ]);

/** Of a fence or a bridge. The post at the northern end belongs to the next one. */
const POST = 5;
const railing = join(
  ...[30, 62].map((from) =>
    block({ colour: 0x8c6a44, from, to: from + 8, foot: [2, HALF], at: [-HALF + POST, 0] }),
  ),
  ...[-HALF, 0].map((z) =>
    block({ colour: WOOD, from: 0, to: 74, foot: [POST, POST], at: [-HALF + POST, z + POST] }),
  ),
);

const parapetSide = { pattern: PATTERN.stoneWall, top: 40, height: 128, thickness: 20 };
const parapet = join(
  // Outside it reaches below the bridge; inside that would show through the pavement.
  wall({ ...parapetSide, sides: [-1] }, rectangle(-HALF, HALF, -22, 40)),
  wall({ ...parapetSide, sides: [1] }, rectangle(-HALF, HALF, 0, 40)),
  ledge(0xa19b90, 40, 22),
);

/** Both kinds of models that walls need: one for an edge, one for each half of a corner. */
const EDGE_AND_CORNER = { shapes: [0, 2], shadeless: true } as const;
const EDGE = { shapes: [0], shadeless: true } as const;

export const WALLS = {
  timberWall: { mesh: timbered, ...EDGE_AND_CORNER },
  timberWindow: { mesh: housePart(PATTERN.timberWindow, whole), ...EDGE },
  door: { name: "Door", mesh: join(doorway, closedLeaf), ...EDGE, options: ["Open"] },
  openDoor: {
    name: "Door",
    mesh: join(doorway, openLeaf),
    ...EDGE,
    options: ["Close"],
    passable: true,
  },
  stoneWall: { mesh: stone, ...EDGE_AND_CORNER },
  lockedDoor: {
    name: "Heavy door",
    mesh: join(stoneDoorway, closedLeaf),
    ...EDGE,
    options: ["Open"],
  },
  unlockedDoor: { mesh: join(stoneDoorway, openLeaf), ...EDGE, passable: true },
  brokenWall: { mesh: ruined(200, 130, 160), ...EDGE_AND_CORNER },
  lowWall: { mesh: ruined(70, 96, 34), ...EDGE_AND_CORNER },
  railing: { mesh: railing, ...EDGE_AND_CORNER, onSlope: true },
  parapet: { mesh: parapet, ...EDGE, onSlope: true },
} as const;
