// The things that stand around in the world.
import type { Loc } from "../../encode/configs";
import type { Mesh } from "../../encode/model";
import { MAP_PICTURE } from "../art/mapSigns";
import { STRIPED_CLOTH } from "../textures";
import { COMMONS } from "./commons";
import { FAIR } from "./fair";
import { FURNITURE } from "./furniture";
import { around, block, join, sheet, stack, upon } from "./mesh";
import { ROOFS } from "./roofs";
import { WALLS } from "./walls";
import { WILDS } from "./wilds";
import { windmill } from "./windmill";
import { WORKPLACES } from "./workplaces";

const WOOD = 0x6b4a30;
const PLANKS = 0x8c6a44;
const STONE = 0x8f8a80;
const LEAVES = 0x4c7a35;
const LAMP = 0xffd778;

/**
 * The crown starts at 100, below the trunk's end at 130, so that no gap shows between them. Each
 * tier of leaves begins as wide as the one beneath it ends, 64 and then 45; change one number of
 * such a pair and a step appears.
 */
const tree = join(
  block({ colour: WOOD, from: 0, to: 130, foot: [14, 14], top: [9, 9], sides: 6 }),
  stack(
    { colour: LEAVES, from: 100, to: 190, foot: [38, 38], top: [64, 64], sides: 8 },
    { colour: 0x578a3c, from: 190, to: 265, foot: [64, 64], top: [45, 45], sides: 8 },
    { colour: 0x659a46, from: 265, to: 310, foot: [45, 45], top: [12, 12], sides: 8 },
  ),
);

/**
 * Tiers start 62 apart but are 100 high, so each hides its tip in the next: the first ends at 150,
 * the second begins at 112. Their feet shrink from 64 to 25. Colours are picked by tier, so a
 * fifth tier needs a fifth colour.
 */
const fir = join(
  block({ colour: WOOD, from: 0, to: 60, foot: [11, 11], sides: 6 }),
  ...[0, 1, 2, 3].map((tier) =>
    block({
      colour: [0x2f5a38, 0x35643d, 0x3b6e43, 0x427a4a][tier],
      from: 50 + tier * 62,
      to: 150 + tier * 62,
      foot: [64 - tier * 13, 64 - tier * 13],
      top: [8, 8],
      sides: 8,
    }),
  ),
);

const bush = stack(
  { colour: 0x4f7d39, from: 0, to: 30, foot: [30, 30], top: [42, 42], sides: 7 },
  { colour: 0x5f9044, from: 30, to: 62, foot: [42, 42], top: [18, 18], sides: 7 },
);

/**
 * Each row holds x, z and the colour of the bloom. Blooms start at 16, two below the end of their
 * stems, so that they don't float.
 */
const flowers = join(
  ...[
    [-30, -18, 0xd9604c],
    [-6, 22, 0xf0d9a0],
    [24, -8, 0xc87bb0],
    [34, 28, 0xd9604c],
    [-26, 30, 0xf0d060],
  ].flatMap(([x, z, colour]) => [
    block({ colour: LEAVES, from: 0, to: 18, foot: [2, 2], at: [x, z], sides: 3 }),
    block({ colour, from: 16, to: 23, foot: [3, 3], top: [7, 7], at: [x, z], sides: 5 }),
  ]),
);

/**
 * The posts are cut at 120 so that the middle of the upper part lies at 142.5, close to the beam's
 * 141.5; uncut, from 60 to 165, it would lie at 112.5.
 */
const well = join(
  block({ colour: STONE, from: 0, to: 62, foot: [54, 54], top: [50, 50], sides: 8 }),
  upon(block({ colour: 0x24404f, from: 55, to: 64, foot: [36, 36], sides: 8 })),
  upon(
    join(
      // Faces are sorted by their middles: the upper part of a post is to lie as high as the beam.
      ...[-46, 46].flatMap((x) => [
        block({ colour: WOOD, from: 60, to: 120, foot: [5, 5], at: [x, 0], covered: true }),
        block({ colour: WOOD, from: 120, to: 165, foot: [5, 5], at: [x, 0] }),
      ]),
      block({ colour: PLANKS, from: 138, to: 145, foot: [40, 4] }),
    ),
    2,
  ),
  upon(block({ colour: 0x8a4b3c, from: 168, to: 210, foot: [62, 50], top: [58, 3] }), 3),
);

const lantern = join(
  block({ colour: 0x3f3a3a, from: 0, to: 12, foot: [13, 13], sides: 6 }),
  block({ colour: 0x4a4444, from: 12, to: 170, foot: [5, 5], sides: 6 }),
  block({ colour: LAMP, from: 170, to: 196, foot: [9, 9], top: [13, 13], sides: 6, covered: true }),
  block({ colour: 0x3f3a3a, from: 196, to: 214, foot: [16, 16], top: [2, 2], sides: 6 }),
);

/**
 * The board is 8 deep around -6 and so runs through the front of the post, which is why it gets a
 * layer of its own.
 */
const signpost = join(
  block({ colour: WOOD, from: 0, to: 130, foot: [6, 6] }),
  upon(block({ colour: PLANKS, from: 96, to: 122, foot: [44, 4], at: [10, -6] })),
);

/** A layer above everything else, wherever that stands. */
const ROOF = 5;

/**
 * The cloth falls from 182 at the back to 146 at the front, then hangs down to 128. The posts
 * follow that slope, 168 and 142 high, and end about 11 below it. Sheets take heights as negative
 * numbers, blocks as positive ones.
 */
const stall = join(
  ...[-60, 60].flatMap((x) => [
    around(block({ colour: WOOD, from: 0, to: 142, foot: [4, 4], at: [x, -34] })),
    around(block({ colour: WOOD, from: 0, to: 168, foot: [4, 4], at: [x, 40] })),
  ]),
  block({ colour: PLANKS, from: 0, to: 58, foot: [52, 20], at: [0, -18], covered: true }),
  upon(block({ colour: WOOD, from: 58, to: 63, foot: [56, 24], at: [0, -18] })),
  ...[-34, -12, 10, 32].map((x, at) => {
    // One colour for each of the four places above; the two lists have to stay equally long.
    const colour = [0xb8402f, 0xd9a441, 0x7d9a3c, 0xb8402f][at];
    return upon(block({ colour, from: 63, to: 74, foot: [9, 12], top: [5, 7], at: [x, -18] }), 2);
  }),
  upon(
    join(
      sheet(STRIPED_CLOTH, [
        [-64, -182, 48],
        [64, -182, 48],
        [64, -146, -56],
        [-64, -146, -56],
      ]),
      sheet(STRIPED_CLOTH, [
        [-64, -146, -56],
        [64, -146, -56],
        [64, -128, -56],
        [-64, -128, -56],
      ]),
    ),
    ROOF,
  ),
);

/** The number of the animation that turns the windmill's sails. */
export const WINDMILL_TURNS = 1;

/**
 * A thing brings its mesh along instead of a model number, which it gets further down from its
 * place in the table.
 */
interface Thing extends Omit<Loc, "model"> {
  readonly mesh: Mesh;
}

/**
 * The order counts: a thing's place gives both its numbers, so that an entry put in anywhere but
 * at the end, even inside one of the spread tables, renumbers all that follow. A name that occurs
 * twice keeps its first place but takes the later value.
 */
const THINGS = {
  tree: { name: "Tree", mesh: tree, mapPicture: MAP_PICTURE.tree, options: ["Chop down"] },
  fir: { name: "Fir", mesh: fir, mapPicture: MAP_PICTURE.fir, options: ["Chop down"] },
  bush: { name: "Bush", mesh: bush, mapPicture: MAP_PICTURE.bush },
  flowers: { name: "Flowers", mesh: flowers, shapes: [22], passable: true, onSlope: true },
  well: {
    name: "Well",
    mesh: well,
    mapPicture: MAP_PICTURE.well,
    options: ["Drink", "Throw in a coin"],
  },
  lantern: { name: "Lantern", mesh: lantern },
  signpost: { name: "Signpost", mesh: signpost, options: ["Read"] },
  stall: {
    name: "Market stall",
    mesh: stall,
    mapPicture: MAP_PICTURE.stall,
    options: ["Browse"],
  },
  windmill: {
    name: "Windmill",
    mesh: windmill,
    size: [2, 2],
    animation: WINDMILL_TURNS,
    options: ["Lean on"],
  },
  ...WILDS,
  ...FURNITURE,
  ...COMMONS,
  ...WALLS,
  ...ROOFS,
  ...WORKPLACES,
  ...FAIR,
} as const satisfies Record<string, Thing>;

export type ThingName = keyof typeof THINGS;
/**
 * In the same order as the entries below, on which the numbers from thingId rely.
 */
export const thingNames = Object.keys(THINGS) as readonly ThingName[];

const FIRST_LOC = 1;
const FIRST_MODEL = 100;
const entries = Object.entries<Thing>(THINGS);

/**
 * Has to count just as `things` does below, or locs would show the wrong models.
 */
export const thingModels = new Map(entries.map(([, { mesh }], at) => [FIRST_MODEL + at, mesh]));

/**
 * The mesh is taken out and its number put in. The well, fifth in the table, becomes loc 5 with
 * model 104.
 */
export const things: ReadonlyMap<number, Loc> = new Map(
  entries.map(([, { mesh: _, ...thing }], at) => [
    FIRST_LOC + at,
    { ...thing, model: FIRST_MODEL + at },
  ]),
);

export const thingMesh = (name: ThingName): Mesh => THINGS[name].mesh;
/**
 * A name forced past the type check would give 0, a number that no thing has.
 */
export const thingId = (name: ThingName): number => FIRST_LOC + thingNames.indexOf(name);
