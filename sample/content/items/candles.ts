// The two candles by which one sees below the inn. Their numbers are the client's, which shows what is left
// of them.
import { packColour } from "../../encode/colour";
import type { Item } from "../../encode/items";
import type { Mesh } from "../../encode/model";
import { join } from "../models/mesh";
import { tube } from "../models/surface";

const CANDLES = [
  { number: 1042, model: 541, wax: 0xf0e2b8 },
  { number: 1038, model: 542, wax: 0xc4553c },
] as const;

const FLAME = packColour(0xffc23c);
const PEWTER = packColour(0x8f9396);

const candle = (wax: number): Mesh =>
  join(
    tube(PEWTER, 10, { up: 0, reach: [20, 20] }, { up: 5, reach: [23, 23] }),
    tube(packColour(wax), 8, { up: 5, reach: [8, 8] }, { up: 52, reach: [7, 7] }),
    tube(FLAME, 6, { up: 54, reach: [2, 2] }, { up: 61, reach: [6, 6] }, { up: 76, reach: [1, 1] }),
  );

export const candleModels: ReadonlyMap<number, Mesh> = new Map(
  CANDLES.map(({ model, wax }) => [model, candle(wax)]),
);

export const candles: ReadonlyMap<number, Item> = new Map(
  CANDLES.map(({ number, model }) => [
    number,
    { name: "Candle", model, view: { tipped: 90, turned: 0, zoom: 620 } },
  ]),
);
