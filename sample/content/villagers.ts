// Who lives in the village and who comes by, each on a round of their own, and what can be found
// there. Tiles are those of the land.
import { encodeAppearance } from "../encode/appearance";
import type { Item, Npc } from "../encode/configs";
import type { Mesh } from "../encode/model";
import type { World } from "../server/World";
import { inWorld, middleOf } from "./land/squares";
import { block, join } from "./models/mesh";
import { dressed, plainClothes } from "./models/people";

/**
 * The parts overlap where they meet, so that no gap shows: the legs end at 15 while the body
 * begins at 14, and the next block begins at 30, inside a body that reaches 34. The two legs are
 * one block, set at -4 and at 4.
 */
const hen = join(
  block({ colour: 0xd9c9a8, from: 14, to: 34, foot: [8, 13], top: [10, 16], sides: 6 }),
  block({ colour: 0xd9c9a8, from: 30, to: 50, foot: [5, 5], at: [0, -12], sides: 6 }),
  block({ colour: 0xb8402f, from: 48, to: 56, foot: [1, 4], at: [0, -12] }),
  block({ colour: 0xd9a441, from: 41, to: 44, foot: [2, 4], at: [0, -19] }),
  block({ colour: 0xa8845c, from: 30, to: 46, foot: [6, 4], top: [3, 2], at: [0, 14] }),
  ...[-1, 1].map((side) =>
    block({ colour: 0xd9a441, from: 0, to: 15, foot: [1, 1], at: [side * 4, 0] }),
  ),
);
const apple = join(
  block({ colour: 0xb8402f, from: 0, to: 14, foot: [7, 7], top: [8, 8], sides: 8 }),
  block({ colour: 0x6b4a30, from: 14, to: 20, foot: [1, 1], sides: 3 }),
);

/**
 * These numbers serve three times: as keys of `villagerKinds`, added to `FIRST_MODEL` for the
 * mesh, and added to `FIRST_NPC` where a villager arrives. The gardener, 1, thus has model 201 and
 * arrives as kind 20001.
 */
const BAKER = 0;
const GARDENER = 1;
const HEN = 2;

const FIRST_MODEL = 200;
/**
 * Leaves 203 to 209 for further villagers. A kind numbered 10 would get 210 as well, and of two
 * equal keys a Map keeps the later entry, so one mesh would be lost.
 */
const APPLE_MODEL = 210;

export const villagerModels: ReadonlyMap<number, Mesh> = new Map([
  [FIRST_MODEL + BAKER, dressed({ hair: 0x7a5230, shirt: 0xe6dfd0, trousers: 0x7d6a58 })],
  [FIRST_MODEL + GARDENER, dressed({ hair: 0xb9b2a6, shirt: 0x5c7a3a, trousers: 0x5a4632 })],
  [FIRST_MODEL + HEN, hen],
  [APPLE_MODEL, apple],
]);

/**
 * Keyed from 0, without `FIRST_NPC`. The hen has no options, so it offers no talk.
 */
export const villagerKinds: ReadonlyMap<number, Npc> = new Map([
  [BAKER, { name: "Baker", model: FIRST_MODEL + BAKER, options: ["Talk-to"] }],
  [GARDENER, { name: "Gardener", model: FIRST_MODEL + GARDENER, options: ["Talk-to"] }],
  [HEN, { name: "Hen", model: FIRST_MODEL + HEN }],
]);

export const items: ReadonlyMap<number, Item> = new Map([
  [0, { name: "Apple", model: APPLE_MODEL, zoom: 500, options: ["Eat"] }],
]);

/** Where the client keeps the records of this world's cache, which counts them from 0. */
const FIRST_NPC = 20000;
const FIRST_ITEM = 30000;

/**
 * The apple's key in `items` is 0, so its number is `FIRST_ITEM` itself; an item under key 1 would
 * be 30001.
 */
export const APPLE = FIRST_ITEM;

const at = (x: number, y: number) => inWorld({ x, y });

/**
 * Stops go through `at`, whereas `looksAt` takes its land tile through `middleOf`. The hen's stops
 * are built from bare places: `waits` grows with the turn, 2, 3, 4 and 5, and the second stop
 * alone, at 100, 90, gets news, since spreading `false` adds nothing.
 */
export const villagers: World["villagers"] = [
  {
    arrival: { index: 1, kind: FIRST_NPC + BAKER },
    round: [
      { at: at(88, 99), waits: 6 },
      {
        at: at(95, 93),
        waits: 12,
        news: { says: "Fresh bread, still warm!", looksAt: middleOf(97, 95) },
      },
      { at: at(99, 97), waits: 12, news: { says: "Who wants a bun?" } },
    ],
  },
  {
    arrival: { index: 2, kind: FIRST_NPC + GARDENER },
    round: [
      { at: at(92, 100), waits: 8, news: { looksAt: middleOf(91, 100) } },
      { at: at(90, 92), waits: 8, news: { says: "These need water.", looksAt: middleOf(90, 91) } },
      { at: at(98, 98), waits: 5 },
    ],
  },
  {
    arrival: { index: 3, kind: FIRST_NPC + HEN },
    round: [at(98, 91), at(100, 90), at(97, 89), at(99, 93)].map((place, turn) => ({
      at: place,
      waits: 2 + turn,
      ...(turn === 1 && { news: { says: "Cluck." } }),
    })),
  },
];

/** Comes down the lane from the north, rests in the middle of the village, and goes on to the west. */
export const travellers: World["travellers"] = [
  {
    arrival: {
      index: 2,
      news: {
        appearance: encodeAppearance({
          name: "Wanderer",
          combatLevel: 12,
          kits: plainClothes,
          colours: [3, 4, 2, 1, 0],
        }),
      },
    },
    round: [
      { at: at(97, 118) },
      { at: at(97, 97), waits: 10, news: { exclaims: "What a quiet place." } },
      { at: at(78, 95), waits: 20 },
      { at: at(94, 96), waits: 4 },
    ],
  },
];
