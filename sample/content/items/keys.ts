// Keys of dungeons, which the client shows while their bearers are there.
import { packColour } from "../../encode/colour";
import type { Item } from "../../encode/items";
import type { Mesh } from "../../encode/model";
import { block, join } from "../models/mesh";
import { laidDown, placed } from "../models/placed";
import { tube } from "../models/surface";

const BRASS = 0xc49a3c;
const MODEL = 540;
/** The first of the client's keys. */
const CELLAR_KEY = 18_202;

const bar = (from: number, to: number, foot: readonly [number, number], z = 0): Mesh =>
  block({ colour: BRASS, from, to, foot, at: [0, z] });

/** Upright, with its bow on top. */
const key = join(
  tube(packColour(BRASS), 6, { up: 0, reach: [3, 3] }, { up: 34, reach: [3, 3] }),
  bar(2, 7, [2, 5], 7),
  bar(11, 15, [2, 4], 6),
  bar(34, 40, [2, 11]),
  bar(52, 58, [2, 11]),
  bar(40, 52, [2, 3], -10),
  bar(40, 52, [2, 3], 10),
);

export const keyModels: ReadonlyMap<number, Mesh> = new Map([
  [MODEL, laidDown(placed(placed(key, { turned: 90 }), { tipped: 90 }))],
]);

export const keys: ReadonlyMap<number, Item> = new Map([
  [CELLAR_KEY, { name: "Cellar key", model: MODEL, view: { tipped: 440, turned: 756, zoom: 900 } }],
]);
