// What is worn over the body, by players as items and by villagers as part of them.
import { packColour } from "../../encode/colour";
import type { Mesh } from "../../encode/model";
import * as tools from "../items/tools";
import { grouped } from "../models/mesh";
import { placed } from "../models/placed";
import { type Paint, surface, tube } from "../models/surface";
import { type Build, SHAPES, shoes } from "./body";
import { IN_CHAT } from "./head";
import { BONE, jointed } from "./rig";

type HatRow = readonly [up: number, x: number, z: number, atZ?: number];

/**
 * All rings belong to the head, so a hat turns with it as one stiff piece.
 */
const hat = (colour: Paint, ...rows: readonly HatRow[]): Mesh =>
  jointed(
    tube(
      colour,
      10,
      ...rows.map(([up, x, z, atZ = 1]) => ({
        up,
        reach: [x, z] as const,
        at: [0, atZ] as const,
        group: BONE.head,
      })),
    ),
    "neck",
  );

const STRAW = packColour(0xdcb96a);
const RIBBON = packColour(0xa8402f);
const LINEN = packColour(0xece6d8);
const IRON = packColour(0x9aa2a8);

/**
 * The brim comes from the sudden step between 187 and 189, where the reach falls from 30 to 18.
 * The ribbon is row 2, just above it.
 */
const strawHat = hat(
  (row) => [STRAW, STRAW, RIBBON, STRAW, STRAW][row],
  [184, 31, 32],
  [187, 30, 31],
  [189, 18, 19],
  [194, 17, 18],
  [202, 14, 15],
);
const bakersHat = hat(
  LINEN,
  [182, 18, 18],
  [192, 18, 18],
  [196, 23, 23],
  [205, 22, 22],
  [209, 14, 14],
);
/**
 * The last two rings have their centres 4 and 12 to the back, so that the tip droops.
 */
const pointedHat = hat(
  (row) => packColour(row === 2 ? 0xd8b45a : 0x4a3f78),
  [183, 32, 33],
  [186, 31, 32],
  [187, 19, 20],
  [193, 17, 18],
  [214, 9, 9, 4],
  [232, 1, 1, 12],
);
const helm = hat(
  (row, column) => {
    // Row 4 is the gilded rim. In row 2, columns 0, 1, 8 and 9 of the ten lie round the front and
    // make the dark slit for the eyes.
    if (row !== 2) return row === 4 ? packColour(0xc49a3c) : IRON;
    return column < 2 || column > 7 ? packColour(0x1c1e22) : IRON;
  },
  [153, 14, 16],
  [163, 18, 19],
  [173, 20, 20],
  [177, 20, 21],
  [187, 20, 21],
  [190, 19, 20],
  [201, 8, 8],
);

/**
 * A flat tube behind the back, whose centre goes from 24 at the hem to 8 at the collar. The two
 * rings above 130 hold to the torso and the others swing with the cape's bone.
 */
const CAPE: readonly HatRow[] = [
  [42, 33, 2, 24],
  [47, 32, 2, 24],
  [84, 28, 2, 21],
  [118, 25, 2, 19],
  [140, 24, 3, 16],
  [151, 17, 5, 8],
];

/** The client looks for these colours in the cape that players dye: from the collar down. */
export const DYES = [65_214, 65_200, 65_186, 62_995];

/** Its colours from the hem up; the last one goes on to the collar. */
const cape = (...cloth: readonly number[]): Mesh =>
  jointed(
    tube(
      (row) => cloth[Math.min(row, cloth.length - 1)],
      8,
      ...CAPE.map(([up, x, z, atZ = 0]) => ({
        up,
        reach: [x, z] as const,
        at: [0, atZ] as const,
        group: up > 130 ? BONE.torso : BONE.cape,
      })),
    ),
    "cape",
  );

/** Covers the front of the body, and moves with the legs below. */
function apron(build: Build, colour: number): Mesh {
  // Leaves out the rings of the shoulders and the neck, so the bib ends at the chest.
  const above = SHAPES[build].filter(([up]) => up < 142);
  // The slender one flares more at the hem, to clear the skirt, which reaches 22 by 18 at height
  // 60.
  const below: HatRow[] = build === "broad" ? [[56, 19, 15]] : [[54, 24, 20]];
  const rows = [...below, [82, 20, 15] as const, ...above];
  // As the body's own corners lie, or it would show through.
  const angles = [-72, -36, 0, 36, 72];
  const { vertices, faces } = surface({
    rows: rows.map(([up, x, z, atZ = 0]) =>
      angles.map((angle) => {
        // An angle of 0 is straight ahead, at negative z. The cloth lies 2 off the body sideways
        // and 4 in front: the broad ring at 92 reaches 13 forwards, so its middle point is at z
        // -17.
        const turn = (angle / 180) * Math.PI;
        return [
          Math.round((x + 2) * Math.sin(turn)),
          -up,
          Math.round(atZ - (z + 4) * Math.cos(turn)),
        ] as const;
      }),
    ),
    // A face without a colour is left out. The last column would close the apron round the back,
    // and the side columns above 101 are dropped to leave a narrow bib.
    colour: (row, column) => {
      if (column === angles.length - 1) return undefined;
      const isSide = column === 0 || column === angles.length - 2;
      return isSide && rows[row][0] > 101 ? undefined : colour;
    },
  });
  // Splits the cloth between the legs as the skirt does, so that the two move alike.
  const groups = vertices.map(([x, y]) => {
    if (y < -80 || x === 0) return BONE.torso;
    return x > 0 ? BONE.thigh : BONE.thigh + 1;
  });
  return jointed({ vertices, faces, groups }, "waist");
}

/** Points forwards out of a hanging fist. */
const inHand = (tool: Mesh, tipped = 80): Mesh =>
  jointed(grouped(BONE.hand + 1, placed(tool, { tipped, at: [-35, 94, -4] })), "rightWrist");

/**
 * At x 41 the shield is just outside the sleeve, which reaches about 39 there.
 */
const onArm = (mesh: Mesh): Mesh =>
  jointed(grouped(BONE.forearm, placed(mesh, { turned: -90, at: [41, 112, -2] })), "leftElbow");

/**
 * The order gives each garment its model number, so add new ones at the end. `DYES` runs from the
 * collar down but `cape` wants colours from the hem up; it is copied first because reversing
 * changes an array in place.
 */
const GARMENTS = {
  strawHat,
  bakersHat,
  pointedHat,
  helm,
  redCape: cape(packColour(0xd8b45a), packColour(0xa8352c)),
  greyCape: cape(packColour(0x3d4447), packColour(0x5d6468)),
  linenApron: apron("broad", LINEN),
  slenderApron: apron("slender", LINEN),
  leatherApron: apron("broad", packColour(0x6b4a32)),
  tallBoots: shoes(packColour(0x5a3a26), 30),
  sword: inHand(tools.sword),
  hammer: inHand(tools.hammer),
  rake: inHand(tools.rake, 138),
  staff: inHand(tools.staff, 6),
  shield: onArm(tools.shield),
  dyedCape: cape(...[...DYES].reverse()),
} as const satisfies Record<string, Mesh>;

export type Garment = keyof typeof GARMENTS;

const FIRST_MODEL = 200;
const names = Object.keys(GARMENTS);
/**
 * Counts in the same order as the map below, so `bakersHat` is 201 in both.
 */
export const garmentModel = (name: Garment): number => FIRST_MODEL + names.indexOf(name);
export const garmentModels: ReadonlyMap<number, Mesh> = new Map(
  Object.values<Mesh>(GARMENTS).map((mesh, at) => [FIRST_MODEL + at, mesh]),
);

/**
 * Hats have a second model for the chat box, numbered from 600 by their place in this list, not in
 * GARMENTS.
 */
const HATS = ["strawHat", "bakersHat", "pointedHat", "helm"] as const satisfies Garment[];
const FIRST_HAT = 600;
const isHat = (name: Garment): name is (typeof HATS)[number] =>
  HATS.some((hatName) => hatName === name);

/** What a garment adds to the head in the chat box. */
export const hatInChat = (name: Garment): number | undefined =>
  isHat(name) ? FIRST_HAT + HATS.indexOf(name) : undefined;
export const hatsInChat: ReadonlyMap<number, Mesh> = new Map(
  HATS.map((name, at) => {
    const { vertices, faces } = GARMENTS[name];
    const { scale, base } = IN_CHAT;
    // Lowers the hat by the scaled base, so that what was at height `base` comes to 0. Only
    // vertices and faces are taken, leaving the bone groups behind.
    return [FIRST_HAT + at, placed({ vertices, faces }, { scale, at: [0, -base * scale, 0] })];
  }),
);
