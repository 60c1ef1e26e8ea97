// The map of a dungeon: a square for each room that was found, signs for what is special about it, and a
// marker for each member of the party.
import { type Painting, rgb } from "../../paint/Painting";
import { box, circle, line, polygon, union } from "../../paint/shapes";
import { CREAM, crisp, emboss, GOLD, INK, picture, shade } from "./materials";

const ROOM = 32;
const WALL = 5;
const MIDDLE = ROOM / 2;
const PASSAGE = 8;

type Side = "south" | "west" | "north" | "east";

const FLOOR = rgb(0x8a7a62);
/** Of rooms on the way to the last one. */
const TRODDEN = rgb(0xb08a52);
const UNKNOWN = rgb(0x4f4436);

/** By the doors, in the client's order. */
const ROOMS: readonly (readonly Side[])[] = [
  ["south"],
  ["west"],
  ["north"],
  ["east"],
  ["south", "west"],
  ["north", "west"],
  ["north", "east"],
  ["south", "east"],
  ["south", "west", "north"],
  ["west", "north", "east"],
  ["south", "north", "east"],
  ["south", "west", "east"],
  ["south", "west", "north", "east"],
  ["north", "south"],
  ["west", "east"],
];
const FIRST_ROOM = 2791;
const FIRST_CRITICAL_ROOM = 2810;

const START = (ROOM - PASSAGE) / 2;
const PASSAGES = {
  south: box(START, ROOM - WALL - 1, PASSAGE, WALL + 1),
  west: box(0, START, WALL + 1, PASSAGE),
  north: box(START, 0, PASSAGE, WALL + 1),
  east: box(ROOM - WALL - 1, START, WALL + 1, PASSAGE),
} as const;

function room(doors: readonly Side[], floor: typeof FLOOR): Painting {
  const passages = union(...doors.map((door) => PASSAGES[door]));
  return crisp(
    picture(ROOM, ROOM, (on) => {
      on.fill(box(WALL - 2, WALL - 2, ROOM - 2 * WALL + 4, ROOM - 2 * WALL + 4), INK);
      on.fill(passages, floor);
      on.fill(box(WALL, WALL, ROOM - 2 * WALL, ROOM - 2 * WALL), shade(floor, 0.18));
      on.fill(box(WALL + 1, WALL + 1, ROOM - 2 * WALL - 1, ROOM - 2 * WALL - 1), floor);
    }),
  );
}

/** What lies behind a door on the other side, for all one knows. */
const unknown = (side: Side): Painting =>
  crisp(
    picture(ROOM, ROOM, (on) => {
      on.fill(PASSAGES[side], UNKNOWN).fill(circle(MIDDLE, MIDDLE, 9), UNKNOWN);
      on.fill(line(2, [13, 13.5], [14.5, 11.5], [17.5, 11.5], [19, 13.5], [16, 17]), CREAM);
      on.fill(box(15, 19.5, 2.2, 2.2), CREAM);
    }),
  );

const sign = (draw: (on: Painting) => void): Painting => crisp(picture(ROOM, ROOM, draw));

const ladder = sign((on) => {
  const rungs = [12, 16, 20].map((y) => line(1.6, [13, y], [19, y]));
  emboss(on, union(line(1.8, [13, 9], [13, 23]), line(1.8, [19, 9], [19, 23]), ...rungs), GOLD, 2);
});

const cheese = sign((on) => {
  emboss(on, polygon([9, 17], [22, 10], [23, 17], [23, 22], [9, 22]), rgb(0xf0c050), 2);
  for (const [x, y] of [
    [13, 19],
    [18, 20],
    [20, 15],
  ])
    on.fill(circle(x, y, 1.3), rgb(0xa8752a));
});

const MARKER = 7;
const MEMBERS = [0xffd23c, 0x6fc24a, 0x5a9ade, 0xd8584a, 0xb982d8];
const marker = (colour: number): Painting =>
  crisp(picture(MARKER, MARKER, (on) => void emboss(on, circle(3.5, 3.5, 2.5), rgb(colour), 2)));

const numbered = (first: number, pieces: readonly Painting[]): [number, Painting][] =>
  pieces.map((piece, at) => [first + at, piece]);

/** The sides are those by which one comes in. */
const BEYOND = ["south", "west", "north", "east"] as const satisfies readonly Side[];

export const dungeonMapPieces: readonly (readonly [number, Painting])[] = [
  ...numbered(2787, BEYOND.map(unknown)),
  ...numbered(
    FIRST_ROOM,
    ROOMS.map((doors) => room(doors, FLOOR)),
  ),
  ...numbered(
    FIRST_CRITICAL_ROOM,
    ROOMS.map((doors) => room(doors, TRODDEN)),
  ),
  ...numbered(2825, MEMBERS.map(marker)),
  [2831, ladder],
  [2833, cheese],
];
