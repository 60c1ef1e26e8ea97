// Deal credits, the money of one shop at the fair. The client knows their number, which belongs to the newest
// edition's items.
import { packColour } from "../../encode/colour";
import type { Item } from "../../encode/items";
import type { Mesh } from "../../encode/model";
import { laidDown } from "../models/placed";
import * as wares from "./wares";

export const DEAL_CREDIT = 115_489;
/** The client counts the newest edition's items from here. */
const FIRST_OF_EDITION = 60_000;
const FIRST_MODEL = 100;
/** Fewer lie loose, and are seen from nearer by. */
const HEAP = 25;

/** Coins of another metal, by their heaps. */
const dyes = new Map([
  [packColour(0xe0b030), packColour(0x7fc8c0)],
  [packColour(0xb98a1e), packColour(0x3f8f90)],
]);

const numberAt = (at: number) => DEAL_CREDIT - FIRST_OF_EDITION + at;

export const creditModels: ReadonlyMap<number, Mesh> = new Map(
  wares.coins.map(({ mesh }, at) => [FIRST_MODEL + at, laidDown(mesh)]),
);

/** By their numbers in their edition. */
export const credits: ReadonlyMap<number, Item> = new Map(
  wares.coins.map(({ from, zoom = from < HEAP ? 500 : 760 }, at) => [
    numberAt(at),
    {
      name: "Deal credit",
      model: FIRST_MODEL + at,
      view: { tipped: 150, turned: 200, zoom },
      stacks: true,
      dyes,
      ...(at === 0 && {
        heaps: wares.coins
          .slice(1)
          .map((heap, next) => ({ item: numberAt(next + 1), from: heap.from })),
      }),
    },
  ]),
);
