// Runes, which spells are made of. The client knows them by their numbers.
import type { Item } from "../../encode/items";
import type { Mesh } from "../../encode/model";
import { block, join } from "../models/mesh";
import { laidDown } from "../models/placed";

/**
 * Turns one table of rune kinds into two maps, one from model number to mesh and one from item
 * number to item. Both walk the same list of entries, so an entry's position ties an item to its
 * model.
 */
const FIRST_MODEL = 520;
const STONE = 0x8d8880;

/**
 * The item's number, then the colour of the sign on the stone.
 */
const KINDS = {
  fire: [554, 0xe0642c],
  water: [555, 0x4f8fd6],
  air: [556, 0xe6eef4],
  earth: [557, 0x7f9c48],
  mind: [558, 0xe8a23c],
  body: [559, 0x5a70c0],
  death: [560, 0x30303a],
  nature: [561, 0x4fa044],
  chaos: [562, 0xd8b63c],
  law: [563, 0x4a62c8],
  cosmic: [564, 0xd9d060],
  blood: [565, 0xa02c2c],
  soul: [566, 0x9a8fc0],
} as const;

export type RuneName = keyof typeof KINDS;
export const runeNumber = (name: RuneName): number => KINDS[name][0];

/** A flat stone with a sign let into it. */
const rune = (colour: number): Mesh =>
  join(
    block({ colour: STONE, from: 0, to: 9, foot: [26, 26], top: [22, 22], sides: 8 }),
    block({ colour, from: 9, to: 12, foot: [12, 12], top: [9, 9], sides: 4 }),
  );

/**
 * Position counts here: fire at 0 gets model 520, soul at 12 gets 532. A kind put in between
 * shifts the model numbers of those after it, in both maps alike.
 */
const all = Object.entries(KINDS);

export const runeModels: ReadonlyMap<number, Mesh> = new Map(
  all.map(([, [, colour]], at) => [FIRST_MODEL + at, laidDown(rune(colour))]),
);

export const runes: ReadonlyMap<number, Item> = new Map(
  all.map(([name, [id]], at) => [
    id,
    {
      name: `${name[0].toUpperCase()}${name.slice(1)} rune`,
      model: FIRST_MODEL + at,
      view: { tipped: 190, turned: 240, zoom: 760 },
      stacks: true,
    },
  ]),
);
