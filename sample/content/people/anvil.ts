// The smith's anvil with a glowing iron on it, which gives off steam. It belongs to the smith, who never
// leaves it.
import { packColour } from "../../encode/colour";
import { block, join } from "../models/mesh";
import { withPoints } from "../models/points";
import { tube } from "../models/surface";

/**
 * Clients know by its number which model gives off particles, and at which of its vertices: those of a
 * cape. Here all of them lie on the iron.
 */
export const ANVIL_MODEL = 64011;
const EMITTERS = [121, 146, 147, 148, 149, 151, 167, 168, 169, 170, 218];

const IRON = 0x575d63;
const NORTH = -46;
const TOP = 62;

const anvil = join(
  tube(
    packColour(0x6b4a30),
    8,
    { up: 0, reach: [19, 19], at: [0, NORTH] },
    { up: 30, reach: [18, 18], at: [0, NORTH] },
  ),
  block({ colour: IRON, from: 30, to: 38, foot: [15, 10], top: [9, 7], at: [0, NORTH] }),
  block({ colour: IRON, from: 38, to: 48, foot: [9, 7], at: [0, NORTH], covered: true }),
  block({ colour: IRON, from: 48, to: TOP - 2, foot: [20, 10], top: [22, 11], at: [0, NORTH] }),
  block({ colour: 0xff9a3c, from: TOP - 2, to: TOP + 2, foot: [13, 3], at: [2, NORTH] }),
);

const hidden = Math.max(...EMITTERS) + 1 - anvil.vertices.length;

export const steamingAnvil = withPoints(
  anvil,
  Array.from({ length: hidden }, (_, at) => {
    const along = at % 25;
    return [along - 10, -TOP - 2 - Math.floor(at / 25), NORTH] as const;
  }),
);
