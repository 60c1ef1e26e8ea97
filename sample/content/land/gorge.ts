// The gorge in the north: a long wooden bridge leads over it, and a path beside the river below.
import { circle } from "../../paint/shapes";
import { FLOOR } from "./floors";
import { put, SIDE } from "./layout";
import { course } from "./near";
import type { Deck, Place } from "./Place";

/**
 * Describes two raised banks, the bridge between them and the path below. Banks and deck share
 * this height, so that one walks across without a step.
 */
const RIM = 44;

/**
 * As a high deck it leaves the ground below open, except where headroom falls under 26: with the
 * deck at 44, where the ground is above 18.
 */
const bridge: Deck = {
  area: { x: 120, y: 150, width: 20, depth: 2 },
  height: () => RIM,
  floor: FLOOR.planks,
  high: true,
};
/**
 * One x for each tile of the bridge's length, 120 to 139, so the railings follow when it changes.
 */
const columns = Array.from({ length: bridge.area.width }, (_, at) => bridge.area.x + at);

export const gorge: Place = {
  levels: [
    { shape: circle(117, 151, 4), height: RIM, slope: 6 },
    { shape: circle(143, 151, 4), height: RIM, slope: 6 },
  ],
  floors: [
    {
      shape: course(1.6, [118, 99], [116.6, 114], [121, 134], [124.4, 152], [122, 163]),
      floor: FLOOR.gravel,
    },
  ],
  decks: [bridge],
  things: [
    ...columns.flatMap((x) => [
      put("railing", x, 150, SIDE.south, 1),
      put("railing", x, 151, SIDE.north, 1),
    ]),
    put("trestle", 126, 150, 1),
    put("trestle", 126, 151, 1),
    put("trestle", 133, 150, 1),
    put("trestle", 133, 151, 1),
    put("boulder", 123, 165),
    put("boulder", 121, 164, 1),
    put("boulder", 122, 165, 2),
    put("boulder", 124, 166, 3),
    put("crate", 123, 162),
  ],
};
