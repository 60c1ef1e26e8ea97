// Tools and weapons, upright, with the grip around the origin and the working side to the front.
import { packColour } from "../../encode/colour";
import type { Mesh } from "../../encode/model";
import { block, join } from "../models/mesh";
import { placed } from "../models/placed";
import { tube } from "../models/surface";

/**
 * Builds the meshes of tools, weapons and a shield once, when the module loads. Most are an ash
 * shaft joined with a head. Tubes are given packed colours and blocks plain ones, so the constants
 * here stay unpacked.
 */
const ASH = 0x8a6238;
/**
 * The rewards pack this same value as the colour to dye on swords, pickaxes and hatchets; changed
 * here alone, it would leave those dyes nothing to match.
 */
const STEEL = 0xa9b0b6;
const DARK_STEEL = 0x6d7479;
const BRASS = 0xc49a3c;

/**
 * Three rings, the middle one 0.85 as thick: 2.6 narrows to 2.21 halfway up.
 */
const shaft = (from: number, to: number, thick = 2.6): Mesh =>
  tube(
    packColour(ASH),
    5,
    { up: from, reach: [thick, thick] },
    { up: (from + to) / 2, reach: [thick * 0.85, thick * 0.85] },
    { up: to, reach: [thick, thick] },
  );

/** Good for throwing and not much else. */
export const stick = join(
  shaft(-34, 34, 4.5),
  placed(shaft(0, 20, 3), { rolled: 42, at: [0, 8, 0] }),
);

export const hammer = join(
  shaft(-12, 30),
  block({ colour: DARK_STEEL, from: 26, to: 38, foot: [6, 11] }),
);

export const rake = join(
  shaft(-34, 84),
  block({ colour: DARK_STEEL, from: 83, to: 87, foot: [20, 2] }),
  ...[-18, -9, 0, 9, 18].map((x) =>
    block({ colour: DARK_STEEL, from: 84, to: 87, foot: [1, 7], at: [x, -8] }),
  ),
);

/**
 * The sign mirrors the two halves: 1 gives a place of 24 and a lean of -15, -1 gives -24 and 15.
 */
export const pickaxe = join(
  shaft(-14, 48),
  ...[-1, 1].map((side) =>
    block({
      colour: STEEL,
      from: 38,
      to: 46,
      foot: [1, 2],
      top: [3, 9],
      at: [0, side * 24],
      lean: [0, side * -15],
    }),
  ),
);

export const hatchet = join(
  shaft(-12, 40),
  block({ colour: STEEL, from: 22, to: 38, foot: [1, 7], top: [1, 5], at: [0, -9] }),
);

/**
 * The parts meet end to end at -9, 6, 9 and 62, so an end that moves must move in its neighbour,
 * too. The blade's top and the point's foot are both [1, 4], which joins them without a step.
 */
export const sword = join(
  tube(packColour(0x5a3a28), 5, { up: -9, reach: [2, 2] }, { up: 6, reach: [2, 2] }),
  tube(packColour(BRASS), 5, { up: -13, reach: [3, 3] }, { up: -9, reach: [3, 3] }),
  block({ colour: BRASS, from: 6, to: 9, foot: [3, 11] }),
  block({ colour: STEEL, from: 9, to: 62, foot: [1, 5], top: [1, 4], covered: true }),
  block({ colour: STEEL, from: 62, to: 74, foot: [1, 4], top: [0, 0] }),
);

export const staff = join(
  shaft(-88, 56, 3),
  tube(
    packColour(0x58c0d8),
    6,
    { up: 56, reach: [3, 3] },
    { up: 64, reach: [8, 8] },
    { up: 72, reach: [7, 7] },
    { up: 80, reach: [1, 1] },
  ),
);

/** Round, with its outer side to the front. */
export const shield = placed(
  tube(
    (row) => packColour([DARK_STEEL, DARK_STEEL, 0x9c3b30, 0xd8b45a][row]),
    10,
    { up: 0, reach: [27, 27] },
    { up: 3, reach: [28, 28] },
    { up: 5, reach: [24, 24] },
    { up: 8, reach: [9, 9] },
    { up: 12, reach: [3, 3] },
  ),
  { tipped: 90 },
);
