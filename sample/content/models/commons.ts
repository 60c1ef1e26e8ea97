// What belongs to the whole village: an apple tree, a bench, a bell and a lookout.
import { packColour } from "../../encode/colour";
import { MAP_PICTURE } from "../art/mapSigns";
import { FURNITURE } from "./furniture";
import { around, block, join, stack, upon } from "./mesh";
import { placed } from "./placed";
import { tube } from "./surface";

/**
 * Models are put together here from blocks and tubes as the module loads, and end up in one table
 * beside their names, options and map pictures. Parts with a higher layer show over what they lie
 * on. The tree without fruit is built first, since the one with apples is made out of it. Ladder
 * and hatch are the very entries of the furniture table.
 */
const WOOD = 0x6b4a30;
const PLANKS = 0x8c6a44;
const BARK = 0x5d4632;
const HEARTWOOD = 0xc09a66;
const APPLE = 0xc23a2c;
const BRONZE = 0xc49a3c;

/**
 * Each tier of the crown starts with the size at which the one below ends, 78 and then 58. Only so
 * do their corners coincide, and stack can shade them as one surface. The trunk ends at 96, inside
 * the crown that begins at 78.
 */
const bareTree = join(
  block({ colour: WOOD, from: 0, to: 96, foot: [15, 15], top: [10, 10], sides: 6 }),
  upon(
    stack(
      { colour: 0x5a8236, from: 78, to: 140, foot: [44, 44], top: [78, 78], sides: 8 },
      { colour: 0x668f3e, from: 140, to: 196, foot: [78, 78], top: [58, 58], sides: 8 },
      { colour: 0x739c48, from: 196, to: 228, foot: [58, 58], top: [16, 16], sides: 8 },
    ),
  ),
);

const appleTree = join(
  bareTree,
  ...Array.from({ length: 11 }, (_, at) => {
    // In radians, about 138 degrees from one apple to the next, so neighbours in the list hang far
    // apart.
    const angle = at * 2.4;
    // Scatters the heights between 108 and 191 without chance: the first four are 108, 145, 182
    // and 135.
    const up = 108 + ((at * 37) % 84);
    // Keeps the apples just outside the crown, which widens up to 140 and narrows above. At 135
    // the reach is 78.2, at 145 it is 80.5.
    const reach = up < 140 ? 62 + (up - 108) * 0.6 : 82 - (up - 140) * 0.3;
    // With a fixed layer above the crown's, apples on the far side would show through the leaves.
    return around(
      block({
        colour: APPLE,
        from: up,
        to: up + 15,
        foot: [8, 8],
        sides: 5,
        at: [reach * Math.cos(angle), reach * Math.sin(angle)],
      }),
    );
  }),
);

/** Lies across the tile. */
const log = placed(
  join(
    tube(
      (row) => packColour(row % 2 === 0 ? BARK : 0x6a513a),
      8,
      ...[-60, -20, 22, 60].map((up) => ({ up, reach: [19, 19] as const })),
    ),
    ...[-62, 60].map((from) =>
      upon(block({ colour: HEARTWOOD, from, to: from + 2, foot: [14, 14], sides: 8 })),
    ),
  ),
  { rolled: 90, at: [0, 19, 0] },
);

/**
 * The bell ends at 154, just under the beam at 156. Tubes take packed colours, while block packs
 * its own. The roof begins at 174, below the tops of the posts at 176, and so hides them.
 */
const bell = join(
  ...[-40, 40].map((x) => block({ colour: WOOD, from: 0, to: 176, foot: [6, 6], at: [x, 0] })),
  block({ colour: PLANKS, from: 156, to: 166, foot: [40, 5] }),
  upon(
    tube(
      (row) => packColour(row === 0 ? 0x9a7628 : BRONZE),
      8,
      { up: 98, reach: [27, 27] },
      { up: 106, reach: [24, 24] },
      { up: 128, reach: [17, 17] },
      { up: 148, reach: [12, 12] },
      { up: 154, reach: [4, 4] },
    ),
  ),
  upon(block({ colour: 0x8a4b3c, from: 174, to: 204, foot: [56, 26], top: [52, 2] }), 2),
);

/** Carry the lookout. */
const stilts = join(
  ...[-114, 114].flatMap((x) =>
    [-114, 114].map((z) => block({ colour: WOOD, from: 0, to: 272, foot: [9, 9], at: [x, z] })),
  ),
  ...[-114, 114].map((z) =>
    block({ colour: PLANKS, from: 150, to: 162, foot: [122, 4], at: [0, z] }),
  ),
);

/**
 * Both apple trees share trunk and crown, so one can take the other's place and only the fruit
 * changes. The stilts reach 123 from their middle, which fits the 128 that two tiles give to each
 * side.
 */
export const COMMONS = {
  appleTree: {
    name: "Apple tree",
    mesh: appleTree,
    mapPicture: MAP_PICTURE.tree,
    options: ["Pick"],
  },
  bareAppleTree: { name: "Apple tree", mesh: bareTree, mapPicture: MAP_PICTURE.tree },
  log: { name: "Fallen tree", mesh: log, options: ["Chop up"] },
  bell: { name: "Village bell", mesh: bell, options: ["Ring"] },
  stilts: { mesh: stilts, size: [2, 2] },
  lookoutLadder: FURNITURE.ladder,
  lookoutHatch: FURNITURE.hatch,
} as const;
