// The bare and the clothed parts of a body below the head, for both builds. Their colours are those
// that the client swaps for what a player has chosen.
import type { Mesh } from "../../encode/model";
import { join } from "../models/mesh";
import { type Ring, tube } from "../models/surface";
import { BONE, jointed, otherSide } from "./rig";

/**
 * These are already packed, so they go into a mesh as they are, without packColour. A face in a
 * slightly different shade would not be swapped.
 */
export const DYE = {
  hair: 6798,
  /** Lighter strands. */
  strands: 55232,
  shirt: 8741,
  /** Collars and seams. */
  trim: 9104,
  trousers: 25238,
  shoes: 4626,
  skin: 4550,
} as const;

export type Build = "broad" | "slender";

/**
 * Limbs are modelled once, on the left, which is positive x.
 */
const bothSides = (left: Mesh): Mesh => join(left, otherSide(left));

/**
 * The middle two are how far the ring reaches from its centre; `atZ` moves that centre, forwards
 * if negative.
 */
type Row = readonly [up: number, x: number, z: number, atZ?: number];

const rings = (group: number, rows: readonly Row[]): Ring[] =>
  rows.map(([up, x, z, atZ = 0]) => ({ up, reach: [x, z], at: [0, atZ], group }));

/**
 * Both builds need seven rings, because the torso finds its belt and collar by row number, and the
 * apron follows these rings too. Both start with the same ring at 92, so one seat of the trousers
 * fits either.
 */
export const SHAPES: Readonly<Record<Build, readonly Row[]>> = {
  broad: [
    [92, 19, 13],
    [100, 18, 12],
    [112, 18, 12],
    [128, 23, 13],
    [139, 26, 13],
    [148, 20, 10, 1],
    [153, 9, 9, 1],
  ],
  slender: [
    [92, 19, 13],
    [100, 16, 11],
    [109, 15, 10],
    [124, 19, 12, -1],
    [133, 20, 13, -2],
    [146, 17, 9, 1],
    [153, 8, 8, 1],
  ],
};

const SIDES = 10;
/**
 * Columns count round from the middle of the front, so the first and the last lie on either side
 * of it.
 */
const FRONT = [0, SIDES - 1];
const BELT = 0;
/**
 * A row is the band from its ring to the next: this one goes from 148 to 153 on the broad build.
 */
const COLLAR = 5;

/** An open collar shows the neck; a buttoned front has a seam in the other colour. */
export function torso(build: Build, cut: "collar" | "tunic"): Mesh {
  // The neck shows skin at the two front columns in either cut. `collar` also gives those columns
  // trim one row lower, while `tunic` has its belt in the trim instead of the colour of the shoes.
  const colour = (row: number, column: number) => {
    if (row === BELT) return cut === "tunic" ? DYE.trim : DYE.shoes;
    if (row === COLLAR) return FRONT.includes(column) ? DYE.skin : DYE.trim;
    return cut === "collar" && row === COLLAR - 1 && FRONT.includes(column) ? DYE.trim : DYE.shirt;
  };
  return jointed(
    tube(colour, SIDES, ...rings(BONE.torso, SHAPES[build])),
    "neck",
    "leftShoulder",
    "rightShoulder",
    "waist",
    "middle",
    "cape",
  );
}

type LimbRow = readonly [up: number, atX: number, atZ: number, x: number, z: number, bone: number];

/**
 * A narrower limb also moves inwards, three times as far as it thins, to stay at a slimmer body.
 * With 1, a ring at x 34 reaching 5 becomes one at 31 reaching 4.
 */
const limb = (rows: readonly LimbRow[], narrower = 0): Ring[] =>
  rows.map(([up, atX, atZ, x, z, group]) => ({
    up,
    at: [atX - narrower * 3, atZ],
    reach: [x - narrower, z - narrower],
    group,
  }));

const { upperArm, forearm, hand, thigh, shin, foot } = BONE;
const LIMB_SIDES = 6;

/** Long sleeves, or rolled up ones. */
export function arms(build: Build, sleeves: "long" | "short"): Mesh {
  // The bone changes between 119 and 126, so the band there is what stretches when the elbow
  // bends.
  const rows = limb(
    [
      [102, 34, -1, 5, 6, forearm],
      [113, 33, 0, 6, 7, forearm],
      [119, 32, 1, 6, 7, forearm],
      [126, 31, 1, 7, 7, upperArm],
      [137, 28, 0, 7.5, 8.5, upperArm],
      [146, 25, 0, 7, 8.5, upperArm],
      [150, 20, 1, 4, 6, upperArm],
    ],
    build === "slender" ? 1 : 0,
  );
  // Short sleeves leave rows 0 to 2 bare, up to 126, and have their hem in row 3; long ones have
  // it at the wrist, in row 0.
  const colour = (row: number) => {
    if (sleeves === "short" && row < 3) return DYE.skin;
    return row === (sleeves === "short" ? 3 : 0) ? DYE.trim : DYE.shirt;
  };
  return bothSides(jointed(tube(colour, LIMB_SIDES, ...rows), "leftShoulder", "leftElbow"));
}

/**
 * The top ring at 104 reaches into the sleeve, which begins at 102, so the wrist has no gap.
 */
export function hands(build: Build, colour: number = DYE.skin): Mesh {
  const rows = limb(
    [
      [86, 34, -4, 3, 5, hand],
      [91, 35, -3, 4, 7, hand],
      [97, 35, -2, 4, 6, hand],
      [104, 34, -1, 4, 5, hand],
    ],
    build === "slender" ? 0.5 : 0,
  );
  // Takes no `narrower`, so the thumb is the same for both builds.
  const thumb = limb([
    [90, 33, -10, 1.5, 2, hand],
    [99, 33, -6, 2, 2, hand],
  ]);
  return bothSides(jointed(join(tube(colour, 5, ...rows), tube(colour, 3, ...thumb)), "leftWrist"));
}

/**
 * Ends at 95, inside the torso's wider first ring at 92, which hides the seam.
 */
const SEAT: readonly Row[] = [
  [82, 12, 9],
  [89, 18, 12],
  [95, 16, 10],
];

export function trousers(build: Build): Mesh {
  const rows = limb(
    [
      [9, 11, 1, 6, 7, shin],
      [28, 11, 2, 7, 8, shin],
      [46, 11, 0, 7, 8, shin],
      [54, 11, -1, 8, 9, thigh],
      [74, 10, 0, 9, 11, thigh],
      [92, 9, 0, 9, 11, thigh],
    ],
    build === "slender" ? 0.5 : 0,
  );
  return join(
    jointed(tube(DYE.trousers, SIDES, ...rings(BONE.torso, SEAT)), "waist", "middle"),
    bothSides(jointed(tube(DYE.trousers, LIMB_SIDES, ...rows), "leftHip", "leftKnee", "leftAnkle")),
  );
}

/** Its halves go with the legs. */
export function skirt(): Mesh {
  const rows: readonly Row[] = [
    [22, 27, 24],
    [27, 26, 23],
    [60, 22, 18],
    [88, 18, 13],
    [96, 14, 9],
  ];
  const cloth = tube(
    (row) => (row === 0 ? DYE.trim : DYE.trousers),
    12,
    ...rings(BONE.torso, rows),
  );
  // Replaces the torso group that all rings were given. Above 80 the cloth stays with the torso;
  // below, each half follows the thigh on its side, and points at x 0 stay with the torso since
  // they belong to neither leg.
  const groups = cloth.vertices.map(([x, y]) => {
    if (y < -80 || x === 0) return BONE.torso;
    return x > 0 ? thigh : thigh + 1;
  });
  // Bare shins need to reach only 30, as the hem hangs down to 22.
  const legs = limb([
    [9, 10, 1, 5, 6, shin],
    [30, 10, 2, 6, 7, shin],
  ]);
  return join(
    jointed({ ...cloth, groups }, "waist", "middle"),
    bothSides(jointed(tube(DYE.skin, 6, ...legs), "leftHip", "leftKnee", "leftAnkle")),
  );
}

/**
 * `shaft` is the height of the top ring and has to exceed 8, the ring below it. The usual 13
 * overlaps the trouser legs, which end at 9.
 */
export function shoes(colour: number = DYE.shoes, shaft = 13): Mesh {
  const rows = limb([
    [0, 11, -5, 7, 14, foot],
    [4, 11, -5, 7, 14, foot],
    [8, 11, -3, 6, 11, foot],
    [shaft, 11, 1, 7, 8, foot],
  ]);
  return bothSides(jointed(tube(colour, 7, ...rows), "leftAnkle"));
}
