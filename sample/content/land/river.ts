// The river, which leaves the lake in the south and runs north through a gorge, the stone bridge on
// the road to the east, and the jetty.
import { ellipse, type Shape, union, without } from "../../paint/shapes";
import { FLOOR } from "./floors";
import { put, SIDE } from "./layout";
import { course, scattered } from "./near";
import type { Deck, Place } from "./Place";

/** How high the water stands, and the banks beside it. */
export const WATER = 8;
export const BANK = WATER + 1;

export const water: Shape = scattered(
  without(
    union(ellipse(92, 14, 58, 32), ellipse(134, 20, 34, 18), ellipse(56, 24, 30, 17)),
    ellipse(113, 30, 5.5, 4),
  ),
  course(5, [104, 40], [112, 58], [121, 76], [124, 96], [122, 114], [127, 134], [130, 152]),
  course(5, [130, 152], [127, 170], [133, 200]),
);

const bridge: Deck = {
  area: { x: 119, y: 95, width: 11, depth: 3 },
  height: (x) => BANK + Math.round(6 * (1 - ((x - 124.5) / 5.5) ** 2)),
  floor: FLOOR.cobbles,
};

const jetty: Deck = {
  area: { x: 91, y: 37, width: 2, depth: 10 },
  height: () => BANK,
  floor: FLOOR.planks,
};

export const river: Place = {
  floors: [{ shape: water, floor: FLOOR.water }],
  decks: [bridge, jetty],
  things: [
    ...Array.from({ length: bridge.area.width }, (_, at) => [
      put("parapet", bridge.area.x + at, 95, SIDE.south, 1),
      put("parapet", bridge.area.x + at, 97, SIDE.north, 1),
    ]).flat(),
    put("lantern", 92, 37, 0, 1),
    put("barrel", 90, 48),
    put("crate", 93, 48),
    put("crate", 93, 49, 1),
  ],
};
