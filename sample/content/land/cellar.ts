// The inn's cellar. It is put together for whoever goes there from copies of two corners, each turned
// its own way.
import type { Ground, Placement } from "../../encode/mapSquare";
import type { Tile } from "../../server/packets/packet";
import type { CopiedChunk } from "../../server/packets/region";
import { FLOOR } from "./floors";
import { enclose, movedBy, put, SIDE, turnedBy } from "./layout";

const CHUNK = 8;

/** The map square that holds the corners; nobody ever sees it as it is. */
export const TEMPLATE: Tile = { x: 44, y: 44 };

/** A north-western corner: six of its eight tiles either way belong to the room. */
const corner = { x: 2, y: 0, width: 6, depth: 6 };
const walls = enclose({ ...corner, y: -1, width: 7, depth: 7 }, "stoneWall", (side) =>
  side === SIDE.east || side === SIDE.south ? "gap" : undefined,
).filter(({ x, y }) => x < CHUNK && y >= 0);

/** With the ways up and down, and with what is kept here. */
const CORNERS: readonly (readonly Placement[])[] = [
  [...walls, put("ladder", 4, 5), put("hatch", 6, 3), put("barrel", 2, 2), put("table", 7, 0)],
  [
    ...walls,
    put("barrel", 2, 5),
    put("barrel", 3, 5),
    put("barrel", 2, 4),
    put("crate", 5, 5),
    put("crate", 2, 2, 1),
  ],
];

export const cellarThings: readonly Placement[] = CORNERS.flatMap((things, at) =>
  movedBy(at * CHUNK, 0, things),
);

export function cellarGround(plane: number, x: number, y: number): Ground | undefined {
  if (plane > 0) return undefined;
  const isFloor = x < CORNERS.length * CHUNK && x % CHUNK >= corner.x && y < corner.depth;
  return { height: 0, ...(isFloor && { overlay: { floor: FLOOR.flagstones } }) };
}

/** Where the copies are put together, in chunks of the world: no map lies there. */
const PLACE: Tile = { x: 600, y: 600 };
export const CELLAR = {
  x: PLACE.x * CHUNK,
  y: PLACE.y * CHUNK,
  width: 2 * CHUNK,
  depth: 2 * CHUNK,
};

/** Clockwise from the north-west. */
const COPIES = [
  { x: 0, y: 1, corner: 0 },
  { x: 1, y: 1, corner: 1 },
  { x: 1, y: 0, corner: 1 },
  { x: 0, y: 0, corner: 1 },
];

const SCENE_CENTRE = 6;

export const cellarChunks = (centre: Tile): CopiedChunk[] =>
  COPIES.map(({ x, y, corner: copied }, quarterTurns) => ({
    to: {
      x: PLACE.x + x - centre.x + SCENE_CENTRE,
      y: PLACE.y + y - centre.y + SCENE_CENTRE,
      plane: 0,
    },
    from: { x: TEMPLATE.x * CHUNK + copied, y: TEMPLATE.y * CHUNK, plane: 0 },
    quarterTurns,
  }));

/** What stands in the finished cellar, counted from its corner. */
export const cellarRoom: readonly Placement[] = COPIES.flatMap(({ x, y, corner: copied }, turns) =>
  movedBy(x * CHUNK, y * CHUNK, turnedBy(turns, CHUNK, CHUNK, CORNERS[copied])),
);
