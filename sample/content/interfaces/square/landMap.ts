// A map of the land. All of it keeps its place upon the sheet, however large the server makes that, and the
// sheet can be moved below its frame.
import type { Interface, Part } from "../../../encode/interfaces";
import type { Area } from "../../land/Place";
import { LAND, places } from "../../land/places";
import { type Kind, patches } from "../../land/plan";
import {
  allBut,
  around,
  arranged,
  atFirst,
  centred,
  fill,
  fromEnd,
  fromStart,
  group,
  label,
  outline,
  pixels,
  shareFromStart,
  shareOf,
} from "../arranged";
import { CREAM, GOLD, INK } from "../parts";
import { CROSS, WINDOW, WINDOW_TOP } from "../window";

/**
 * Builds the map window as nested groups: the land is painted on a sheet, the sheet lies in a
 * large layer, and that layer is seen through a small view inside the frame. Everything painted on
 * the land is placed by shares of the sheet, so a change of the sheet's size carries it along.
 * Shaded edges over the view and a list of landmarks beside it take the clicks, and each has an id
 * counted from its place in DIRECTIONS or LANDMARKS.
 */
export const LAND_MAP = 39_400;
export const SHEET = 39_401;
/** Where the player is upon the sheet. */
export const HERE = 39_402;
export const HERE_SIZE = 9;
/** The edges, which move the sheet, in the order of `DIRECTIONS`. */
export const EDGES = 39_403;
const FIRST_EDGE = 39_404;
export const edgeOf = (direction: number): number => FIRST_EDGE + direction;
export const COME_CLOSER = 39_410;
export const STEP_BACK = 39_411;
export const FOLD_UP = 39_412;
/**
 * There are ten numbers before those of lookOf begin, so an eleventh landmark would share 39_430
 * with the first one's other button.
 */
export const showOf = (landmark: number): number => 39_420 + landmark;
export const lookOf = (landmark: number): number => 39_430 + landmark;

/** What is seen of the sheet, in pixels. */
export const VIEW = { width: 300, height: 274 } as const;
/**
 * The client moves components to the right and down only, so the sheet lies in a layer that begins this far
 * to the left and above of what is seen.
 */
export const ROOM = 800;
/**
 * The larger size must fit ROOM. To show the east end of 832 pixels in a view of 300, the sheet
 * moves 532 to the left, which is 800 - 532 = 268 within its layer and so not below zero.
 */
export const SHEET_SIZES = { whole: 320, close: 832 } as const;

/** By their tiles of the land; the name stands so far to the north. */
export const LANDMARKS = [
  { name: "The village", x: 96, y: 96, nameAbove: 23 },
  { name: "The mill", x: 73, y: 86, nameAbove: -7 },
  { name: "The farm", x: 151, y: 104, nameAbove: 7 },
  { name: "The gorge", x: 135, y: 151, nameAbove: 7 },
  { name: "The ruin", x: 157, y: 155, nameAbove: 9 },
  { name: "The old stones", x: 39, y: 113, nameAbove: 7 },
  { name: "The jetty", x: 92, y: 42, nameAbove: 7 },
] as const;
/**
 * Painted with a roof like the houses. Its middle is 73, 86, where the landmark of the mill
 * stands.
 */
const MILL: Area = { x: 72, y: 85, width: 2, depth: 2 };

/**
 * Here y grows to the north, as on the land, while on the screen it grows downwards. The order
 * gives the edges their ids, from 39_404 for north to 39_407 for west.
 */
export const DIRECTIONS = [
  { name: "north", x: 0, y: 1 },
  { name: "east", x: 1, y: 0 },
  { name: "south", x: 0, y: -1 },
  { name: "west", x: -1, y: 0 },
] as const;

const PAPER = 0xe2d2a4;
/**
 * The type asks for a colour for each Kind, so a new kind of ground doesn't compile until it has
 * one here.
 */
const COLOURS: Readonly<Record<Kind, number>> = {
  water: 0x86a9ad,
  shore: 0xeee0b6,
  woods: 0xbbb67e,
  heath: 0xd0c590,
  rock: 0xb59f7c,
  road: 0x93704c,
  square: 0xa88b6a,
  field: 0xc9a368,
};
const ROOF = 0x9c4a33;
const WALNUT = 0x4a3021;
const DARK_WALNUT = 0x35211a;
const LEATHER = 0x2c2430;
const BRONZE = 0xc79a5c;
const RED = 0xc9321f;

/** North is up. */
const onSheet = ({ x, y, width, depth }: Area) => ({
  x: shareFromStart(x / LAND),
  y: shareFromStart(1 - (y + depth) / LAND),
  width: shareOf(width / LAND),
  height: shareOf(depth / LAND),
});

/**
 * Painted from the bottom up: paper, ground, roofs with their outlines, then names. Paper put
 * later would cover the rest. A name's height is turned over like the areas: the mill's, with -7,
 * stands at tile 79, below the mill.
 */
const land: readonly Part[] = [
  arranged(fill(PAPER)),
  ...patches().map(({ kind, area }) => arranged(fill(COLOURS[kind]), onSheet(area))),
  ...[...places.houses.map(({ area }) => area), MILL].flatMap((area) => [
    arranged(fill(ROOF), onSheet(area)),
    arranged(outline(INK), onSheet(area)),
  ]),
  ...LANDMARKS.map(({ name, x, y, nameAbove }) =>
    arranged(label(name, "small", INK), {
      x: around(x / LAND),
      y: around(1 - (y + nameAbove) / LAND),
    }),
  ),
];

/**
 * Sized in pixels where it is put on the sheet, unlike the land, so it stays 9 wide when the sheet
 * grows.
 */
const here = group([arranged(fill(RED)), arranged(outline(INK))], { id: HERE });

const SHADE = 0.4;
const EDGE = 18;
const edges = DIRECTIONS.map(({ name, x, y }, at): Part => {
  const letter = arranged(label(name[0].toUpperCase(), "bold", CREAM, true), {
    x: centred(),
    y: centred(1),
  });
  const strip = group([arranged(fill(INK, SHADE)), letter], {
    id: edgeOf(at),
    option: `Look ${name}`,
  });
  // North and south leave 18 pixels free at both ends, so in a view of 300 they are 264 wide and
  // the corners are left to east and west.
  return x === 0
    ? arranged(strip, {
        x: fromStart(EDGE),
        width: allBut(2 * EDGE),
        y: y > 0 ? fromStart(0) : fromEnd(0),
        height: pixels(EDGE),
      })
    : arranged(strip, { x: x > 0 ? fromEnd(0) : fromStart(0), width: pixels(EDGE) });
});

/**
 * The layer is 300 + 2 * 800 = 1900 wide and centred in 300, so it begins at -800, just as ROOM
 * says. The edges come after it and lie over the sheet, in a group of their own that stays in
 * place when the sheet moves.
 */
const view = group([
  arranged(
    group([
      arranged(
        group([...land, arranged(here, { width: pixels(HERE_SIZE), height: pixels(HERE_SIZE) })], {
          id: SHEET,
        }),
        {
          width: atFirst(SHEET_SIZES.whole),
          height: atFirst(SHEET_SIZES.whole),
        },
      ),
    ]),
    {
      x: centred(),
      width: pixels(VIEW.width + 2 * ROOM),
      y: centred(),
      height: pixels(VIEW.height + 2 * ROOM),
    },
  ),
  arranged(group(edges, { id: EDGES })),
]);

/**
 * The options may be left out: the cross in the frame is drawn this way, because the larger group
 * around it has the id and takes the click.
 */
const buttonOf = (words: string, options?: Parameters<typeof group>[1]) =>
  group(
    [
      arranged(fill(WALNUT)),
      arranged(outline(BRONZE)),
      arranged(label(words, "regular", CREAM, true), { x: centred(), y: centred(3) }),
    ],
    options,
  );
const button = (id: number, words: string, option: string) => buttonOf(words, { id, option });

const ROW = 26;
const HIGH = pixels(21);
/**
 * Each landmark has a wide button and one of 50 pixels, with 4 between them. The last two buttons
 * take the same place at the foot, so there is room to show only one of them at a time.
 */
const list = group([
  ...LANDMARKS.flatMap(({ name }, at) => {
    const where = { y: fromStart(at * ROW), height: HIGH };
    const inWords = name.replace("The", "the");
    return [
      arranged(button(showOf(at), name, `Show ${inWords}`), { ...where, width: allBut(54) }),
      arranged(button(lookOf(at), "Look", `Look towards ${inWords}`), {
        ...where,
        x: fromEnd(0),
        width: pixels(50),
      }),
    ];
  }),
  arranged(button(COME_CLOSER, "Come closer", "Come closer"), { y: fromEnd(0), height: HIGH }),
  arranged(button(STEP_BACK, "See all of it", "Step back"), { y: fromEnd(0), height: HIGH }),
]);

/**
 * Where a size is given after inside, it replaces the one from there, so the spread has to come
 * first. This is built while the module loads, and inside can be called above its own place only
 * because it is a function declaration; a const would not be set yet.
 */
const frame = group([
  arranged(fill(WALNUT)),
  arranged(outline(INK)),
  arranged(fill(LEATHER), { ...inside(6) }),
  arranged(fill(DARK_WALNUT), { ...inside(6), height: pixels(19) }),
  arranged(outline(BRONZE), { ...inside(5) }),
  arranged(fill(BRONZE), { ...inside(6), y: fromStart(25), height: pixels(1) }),
  arranged(label("The land around", "fancy", GOLD, true), { x: centred(), y: fromStart(9) }),
  arranged(
    group(
      [
        arranged(buttonOf("x"), {
          x: fromStart(CROSS.left),
          width: pixels(CROSS.size),
          y: fromStart(CROSS.top),
          height: pixels(CROSS.size),
        }),
      ],
      { id: FOLD_UP, option: "Close" },
    ),
    {
      x: fromEnd(CROSS.width - CROSS.left - CROSS.size + 1),
      width: pixels(CROSS.width),
      y: fromStart(7 - CROSS.top),
      height: pixels(CROSS.height),
    },
  ),
  arranged(view, {
    x: fromStart(12),
    width: pixels(VIEW.width),
    y: fromStart(32),
    height: pixels(VIEW.height),
  }),
  arranged(outline(INK), {
    x: fromStart(11),
    width: pixels(VIEW.width + 2),
    y: fromStart(31),
    height: pixels(VIEW.height + 2),
  }),
  arranged(list, {
    x: fromEnd(13),
    width: allBut(VIEW.width + 38),
    y: fromStart(96),
    height: allBut(108),
  }),
  ...[
    label("Places", "bold", GOLD, true),
    label("to find up here,", "small", CREAM, true),
    label("or to look at.", "small", CREAM, true),
  ].map((line, at) =>
    arranged(line, { x: fromStart(VIEW.width + 26), y: fromStart(38 + at * 16) }),
  ),
]);

/** Inside the frame, so far from its sides. */
function inside(by: number) {
  // With 6, the width and height shrink by 12, which leaves 6 pixels on each side.
  return { x: centred(), y: fromStart(by), width: allBut(2 * by), height: allBut(2 * by) };
}

/**
 * The frame begins below WINDOW_TOP and is shorter by the same amount, so that it still ends at
 * the window's lower edge.
 */
export const landMap: Interface = {
  type: 0,
  id: LAND_MAP,
  firstPart: LAND_MAP + 50,
  looks: { ...WINDOW, xMode: 0, yMode: 0 },
  parts: [arranged(frame, { y: fromStart(WINDOW_TOP), height: allBut(WINDOW_TOP) })],
};
