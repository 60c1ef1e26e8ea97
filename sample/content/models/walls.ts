// What houses, bridges and fences are put together from, tile by tile. Walls stand on the western
// edge of their tile and are turned to the others.
import type { Mesh, Vertex } from "../../encode/model";
import { PATTERN } from "../patterns";
import { face, HALF, ledge, rectangle, type Sheet, TILE, type WallPoint, wall } from "./faces";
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

const DOOR_TOP = 172;
/** From the middle of the door to where its posts begin and end, which bear the beam above, too. */
const [INNER, OUTER] = [30, 38];
const LINTEL_TOP = DOOR_TOP + 8;
/** What stands around the frame, and the frame itself, between its two sides. They meet at whole edges only. */
const opening = [
  rectangle(-HALF, -OUTER, 0, STOREY),
  rectangle(OUTER, HALF, 0, STOREY),
  rectangle(-INNER, INNER, LINTEL_TOP, STOREY),
];
const [OUTSIDE, INSIDE] = [-HALF, -HALF + THICKNESS];
const framed = [
  rectangle(-OUTER, -INNER, 0, STOREY),
  rectangle(INNER, OUTER, 0, STOREY),
  rectangle(-INNER, INNER, DOOR_TOP, LINTEL_TOP),
];
const frame = join(
  ...framed.flatMap((piece) => [
    face(
      WOOD,
      piece.map(([along, up]): Vertex => [INSIDE, -up, along]),
    ),
    face(WOOD, piece.map(([along, up]): Vertex => [OUTSIDE, -up, along]).reverse()),
  ]),
  ...[-INNER, INNER].map((z) => {
    const [left, right] = z < 0 ? [INSIDE, OUTSIDE] : [OUTSIDE, INSIDE];
    return face(WOOD, [
      [left, -DOOR_TOP, z],
      [right, -DOOR_TOP, z],
      [right, 0, z],
      [left, 0, z],
    ]);
  }),
  face(WOOD, [
    [INSIDE, -DOOR_TOP, INNER],
    [OUTSIDE, -DOOR_TOP, INNER],
    [OUTSIDE, -DOOR_TOP, -INNER],
    [INSIDE, -DOOR_TOP, -INNER],
  ]),
);
const leaf: Sheet = { pattern: PATTERN.boards, top: DOOR_TOP, height: 128, thickness: 4, inset: 2 };
/** Reaches a little behind the frame, or one would see through the gap. */
const closedLeaf = wall(leaf, rectangle(-INNER - 1, INNER + 1, 0, DOOR_TOP + 1));
/** Swung inwards, on its southern hinge. */
const openLeaf: Mesh = {
  ...closedLeaf,
  vertices: closedLeaf.vertices.map(([x, y, z]) => [z + INNER + MIDDLE, y, MIDDLE - x - INNER]),
};

const timbered = housePart(PATTERN.timberWall, whole);
const doorway = join(housePart(PATTERN.timberWall, ...opening), frame);

/** How far it is to the ridge of a house that one can enter. */
const TO_RIDGE = 2 * TILE;
const BEAM = 0x7d5a3a;
/** Seen without its roof, such a house shows what bears it: beams from wall to wall, and one along them. */
const beams = join(
  block({
    colour: BEAM,
    from: STOREY - 14,
    to: STOREY,
    foot: [TO_RIDGE - THICKNESS, 6],
    at: [TO_RIDGE - HALF, 0],
  }),
  block({
    colour: BEAM,
    from: STOREY,
    to: STOREY + 12,
    foot: [6, TILE],
    at: [TO_RIDGE - HALF, 0],
  }),
);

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
  beamedWall: { mesh: join(timbered, beams), ...EDGE },
  beamedWindow: { mesh: join(housePart(PATTERN.timberWindow, whole), beams), ...EDGE },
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
