// Who lives in the village and who comes by, each on a round of their own, and what can be found
// there. Tiles count from the south-western corner.
import { encodeAppearance } from "../encode/appearance";
import type { Item, Npc } from "../encode/configs";
import type { Mesh } from "../encode/model";
import type { Place } from "../server/GameSession";
import type { Tile } from "../server/packets/packet";
import { block, join } from "./models/mesh";
import { dressed, plainClothes } from "./models/people";
import { pointOf, villageMap } from "./village";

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

const BAKER = 0;
const GARDENER = 1;
const HEN = 2;

const FIRST_MODEL = 200;
const APPLE_MODEL = 210;

export const villagerModels: ReadonlyMap<number, Mesh> = new Map([
  [FIRST_MODEL + BAKER, dressed({ hair: 0x7a5230, shirt: 0xe6dfd0, trousers: 0x7d6a58 })],
  [FIRST_MODEL + GARDENER, dressed({ hair: 0xb9b2a6, shirt: 0x5c7a3a, trousers: 0x5a4632 })],
  [FIRST_MODEL + HEN, hen],
  [APPLE_MODEL, apple],
]);

export const villagerKinds: ReadonlyMap<number, Npc> = new Map([
  [BAKER, { name: "Baker", model: FIRST_MODEL + BAKER, options: ["Talk-to"] }],
  [GARDENER, { name: "Gardener", model: FIRST_MODEL + GARDENER, options: ["Talk-to"] }],
  [HEN, { name: "Hen", model: FIRST_MODEL + HEN }],
]);

const APPLE = 0;
export const items: ReadonlyMap<number, Item> = new Map([
  [APPLE, { name: "Apple", model: APPLE_MODEL, zoom: 500, options: ["Eat"] }],
]);

/** Where the client keeps the records of this world's cache, which counts them from 0. */
const FIRST_NPC = 20000;
const FIRST_ITEM = 30000;

const at = (x: number, y: number): Tile => ({ x, y });

const villagers: Place["villagers"] = [
  {
    arrival: { index: 1, kind: FIRST_NPC + BAKER },
    round: [
      { at: at(28, 23), waits: 6 },
      {
        at: at(31, 29),
        waits: 12,
        news: { says: "Fresh bread, still warm!", looksAt: pointOf(32, 32) },
      },
      { at: at(35, 33), waits: 12, news: { says: "Who wants a bun?" } },
    ],
  },
  {
    arrival: { index: 2, kind: FIRST_NPC + GARDENER },
    round: [
      { at: at(28, 31), waits: 8, news: { looksAt: pointOf(27, 30) } },
      { at: at(28, 35), waits: 8, news: { says: "These need water.", looksAt: pointOf(27, 34) } },
      { at: at(31, 34), waits: 5 },
    ],
  },
  {
    arrival: { index: 3, kind: FIRST_NPC + HEN },
    round: [at(34, 27), at(36, 26), at(33, 25), at(35, 29)].map((place, turn) => ({
      at: place,
      waits: 2 + turn,
      ...(turn === 1 && { news: { says: "Cluck." } }),
    })),
  },
];

/** Comes down the lane from the north, rests in the middle of the village, and goes on to the west. */
const travellers: Place["travellers"] = [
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
      { at: at(33, 60) },
      { at: at(33, 33), waits: 10, news: { exclaims: "What a quiet place." } },
      { at: at(14, 32), waits: 20 },
      { at: at(30, 32), waits: 4 },
    ],
  },
];

export const arrivalPlace: Place = {
  ...villageMap,
  arrival: at(32, 31),
  appearance: (name) => encodeAppearance({ name, combatLevel: 3, kits: plainClothes }),
  villagers,
  travellers,
  find: { item: FIRST_ITEM + APPLE, at: at(34, 31), gone: 8, lies: 60 },
};
