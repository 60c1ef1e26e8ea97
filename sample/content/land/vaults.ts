// The rooms below the inn's cellar. They are copied to where nobody else is, and lie on a grid, as a
// dungeon's map has them.
import type { Ground, Placement } from "../../encode/mapSquare";
import type { Tile } from "../../server/packets/packet";
import type { Room as RoomOnMap } from "../../server/packets/panels";
import type { CopiedChunk } from "../../server/packets/region";
import { FLOOR } from "./floors";
import { enclose, movedBy, put, SIDE } from "./layout";

/** Rooms are as large as the chunks that clients copy. */
const ROOM = 8;

/** The map square that holds the rooms; nobody ever sees it as it is. */
export const VAULTS_TEMPLATE: Tile = { x: 45, y: 44 };

type Side = keyof typeof SIDE;

interface Room {
  /** On the map, counted from the south-west. */
  readonly at: Tile;
  readonly doors: readonly Side[];
  /** It lies on the way to the last one. */
  readonly critical?: boolean;
  /** Counted from the room's corner. */
  readonly things: readonly Placement[];
}

/** The tile of a side where its door is. */
const DOOR = 3;

const ROOMS = {
  landing: {
    at: { x: 1, y: 0 },
    doors: ["west", "north"],
    critical: true,
    things: [put("ladder", 5, 5), put("barrel", 1, 1), put("barrel", 2, 1), put("crate", 6, 1)],
  },
  nook: {
    at: { x: 0, y: 0 },
    doors: ["east"],
    things: [put("bed", 1, 5), put("table", 1, 1), put("crate", 4, 6), put("barrel", 6, 6)],
  },
  crossing: {
    at: { x: 1, y: 1 },
    doors: ["south", "east", "north"],
    critical: true,
    things: [put("letter", 1, 5), put("crate", 1, 2), put("crate", 1, 1, 1)],
  },
  stores: {
    at: { x: 2, y: 1 },
    doors: ["west"],
    things: [...[1, 3, 5].map((y) => put("oldBarrel", 6, y)), put("crate", 2, 6)],
  },
  passage: {
    at: { x: 1, y: 2 },
    doors: ["south", "west"],
    critical: true,
    things: [put("barrel", 6, 6), put("barrel", 5, 6), put("barrel", 6, 5)],
  },
  nest: {
    at: { x: 0, y: 2 },
    doors: ["east"],
    critical: true,
    things: [1, 3, 5].map((y) => put("goodCheese", 1, y)),
  },
} as const satisfies Record<string, Room>;

export type RoomName = keyof typeof ROOMS;
const names = Object.keys(ROOMS) as readonly RoomName[];
const rooms = Object.values<Room>(ROOMS);

const DOORS: Readonly<Record<Side, number>> = { south: 1, west: 2, north: 4, east: 8 };
const SPECIAL: Partial<Readonly<Record<RoomName, number>>> = { landing: 1, nest: 2 };

/** The rooms as the map of a dungeon has them. */
export const roomsOnMap = new Map(
  names.map((name): [RoomName, RoomOnMap] => {
    const { at, doors, critical = false }: Room = ROOMS[name];
    const all = doors.reduce((sum, door) => sum + DOORS[door], 0);
    return [name, { at, doors: all, critical, type: SPECIAL[name] ?? 0 }];
  }),
);

/** Where the rooms are put together, in chunks of the world: no map lies there. */
const PLACE: Tile = { x: 640, y: 600 };
const SIZE = 3;
export const VAULTS = {
  x: PLACE.x * ROOM,
  y: PLACE.y * ROOM,
  width: SIZE * ROOM,
  depth: SIZE * ROOM,
};

/** A tile of a room as the world counts it. */
export function inRoom(name: RoomName, x: number, y: number): Tile {
  const { at } = ROOMS[name];
  return { x: VAULTS.x + at.x * ROOM + x, y: VAULTS.y + at.y * ROOM + y };
}

/** The room in which a tile of the world lies. */
export function roomAt({ x, y }: Tile): RoomName | undefined {
  const [column, row] = [x - VAULTS.x, y - VAULTS.y].map((along) => Math.floor(along / ROOM));
  return names.find((name) => ROOMS[name].at.x === column && ROOMS[name].at.y === row);
}

/** Locked until somebody comes with the key. */
export const LOCKED_DOOR = inRoom("passage", 0, DOOR);

/** Both rooms that a door joins have a wall there; only one of them holds a door that can be shut. */
const walls = ({ at, doors }: Room): Placement[] =>
  enclose({ x: 0, y: 0, width: ROOM, depth: ROOM }, "stoneWall", (side, along) => {
    if (along !== DOOR || !doors.some((door) => SIDE[door] === side)) return undefined;
    const isLocked = at === ROOMS.passage.at && side === SIDE.west;
    return isLocked ? "lockedDoor" : "gap";
  });

/** All that stands in the rooms, counted from the corner of their map. */
export const vaultThings: readonly Placement[] = rooms.flatMap((room) =>
  movedBy(room.at.x * ROOM, room.at.y * ROOM, [...walls(room), ...room.things]),
);

export function vaultGround(plane: number, x: number, y: number): Ground | undefined {
  if (plane > 0) return undefined;
  const isFloor = rooms.some(
    ({ at }) => at.x === Math.floor(x / ROOM) && at.y === Math.floor(y / ROOM),
  );
  return { height: 0, ...(isFloor && { overlay: { floor: FLOOR.flagstones } }) };
}

const SCENE_CENTRE = 6;

export const vaultChunks = (centre: Tile): CopiedChunk[] =>
  rooms.map(({ at }) => ({
    to: {
      x: PLACE.x + at.x - centre.x + SCENE_CENTRE,
      y: PLACE.y + at.y - centre.y + SCENE_CENTRE,
      plane: 0,
    },
    from: { x: VAULTS_TEMPLATE.x * ROOM + at.x, y: VAULTS_TEMPLATE.y * ROOM + at.y, plane: 0 },
  }));
