// The wizard's cat. It moves by bones, so that its back and its tail bend without a fold. Some spell or other has
// caught it: now and then it is hardly there.
import {
  type Bone,
  type Curve,
  encodeMovement,
  encodeSkeleton,
  type Keys,
  type Movement,
} from "../../encode/bones";
import { packColour } from "../../encode/colour";
import type { BoneAnimation } from "../../encode/configs";
import type { Mesh, Pull } from "../../encode/model";
import { block, join } from "../models/mesh";
import { placed } from "../models/placed";
import { tube } from "../models/surface";
import { along } from "./beasts";

/**
 * A bone's number is its place in this list, and pulls, curves and parents all use it. Places are
 * measured from the model's origin, not from the parent, with heights counting upwards.
 */
const BONES = {
  hips: { at: [0, 27, 13] },
  chest: { at: [0, 27, -3], on: "hips" },
  neck: { at: [0, 31, -15], on: "chest" },
  head: { at: [0, 38, -21], on: "neck" },
  tail: { at: [0, 31, 18], on: "hips" },
  tailsMiddle: { at: [0, 42, 24], on: "tail" },
  tailsTip: { at: [0, 55, 26], on: "tailsMiddle" },
  leftShoulder: { at: [6, 22, -12], on: "chest" },
  leftPaw: { at: [6, 10, -12], on: "leftShoulder" },
  rightShoulder: { at: [-6, 22, -12], on: "chest" },
  rightPaw: { at: [-6, 10, -12], on: "rightShoulder" },
  leftHip: { at: [6, 22, 13], on: "hips" },
  leftFoot: { at: [6, 10, 15], on: "leftHip" },
  rightHip: { at: [-6, 22, 13], on: "hips" },
  rightFoot: { at: [-6, 10, 15], on: "rightHip" },
} as const satisfies Record<string, Omit<Bone, "on"> & { readonly on?: string }>;

type BoneName = keyof typeof BONES;
const names = Object.keys(BONES);
/**
 * Gives -1 for a name that is not in BONES, so each `on` has to be one of its keys.
 */
const bone = (name: string): number => names.indexOf(name);

/**
 * The hips hang on nothing and get no `on` at all, rather than an undefined one.
 */
const bones: readonly Bone[] = Object.values<Omit<Bone, "on"> & { readonly on?: string }>(
  BONES,
).map(({ at, on }) => ({ at, ...(on !== undefined && { on: bone(on) }) }));

// ── What the bones move ──

const WHOLE = 255;

/** Each point goes with the two joints that it lies between. */
function bending(axis: 1 | 2, ...chain: readonly BoneName[]) {
  // `axis` picks the coordinate along which the chain runs: 1 for height, 2 for z.
  const joints = chain.map((name) => ({ bone: bone(name), place: BONES[name].at[axis] }));
  // Is -1 for chains that run downwards or forwards, so that one comparison serves both
  // directions. For a chain of one bone it is 0: no joint then counts as further on, and that bone
  // takes every point whole.
  const way = Math.sign(joints[joints.length - 1].place - joints[0].place);
  return (place: number): readonly Pull[] => {
    // Finds the first joint beyond the point. Points past the last joint, or before the first, go
    // wholly with that end of the chain.
    const next = joints.findIndex((joint) => (joint.place - place) * way > 0);
    if (next < 0) return [[joints[joints.length - 1].bone, WHOLE]];
    if (next === 0) return [[joints[0].bone, WHOLE]];
    const [from, to] = [joints[next - 1], joints[next]];
    // At height 36, between the tail's joints at 31 and 42, this is 5/11 of 255, rounded to 116,
    // and the lower bone keeps 139. Taking the rest by subtraction makes the two add up to 255
    // whatever the rounding.
    const strength = Math.round(((place - from.place) / (to.place - from.place)) * WHOLE);
    return [
      [from.bone, WHOLE - strength],
      [to.bone, strength],
    ];
  };
}

const boned = (mesh: Mesh, axis: 1 | 2, ...chain: readonly BoneName[]): Mesh => {
  const pullsAt = bending(axis, ...chain);
  // Vertices have y growing downwards but joints have heights, hence the minus for axis 1.
  return {
    ...mesh,
    pulls: mesh.vertices.map((vertex) => pullsAt(axis === 1 ? -vertex[1] : vertex[2])),
  };
};

/**
 * The meshes and the skeleton are both given this number, and the fades of a movement are encoded
 * for that skeleton.
 */
const FADING = 1;
/**
 * Pulls are strung together in the order of the parts, to match the vertices that `join` puts
 * together. A part without pulls would add vertices but no entries and shift those of all parts
 * after it, so each part has to go through `boned` first.
 */
const whole = (...parts: readonly Mesh[]): Mesh => ({
  ...join(...parts),
  pulls: parts.flatMap(({ pulls = [] }) => pulls),
  fades: FADING,
});

const FUR = packColour(0x4c4a55);
const STRIPE = packColour(0x35333d);
const WHITE = packColour(0xe9e4dc);

const leg = (side: number, z: number, upper: BoneName, lower: BoneName): Mesh =>
  boned(
    tube(
      (row) => (row === 0 ? WHITE : FUR),
      6,
      { up: 0, reach: [3, 4], at: [side * 6, z - 1] },
      { up: 4, reach: [3, 4], at: [side * 6, z - 1] },
      { up: 12, reach: [3, 3], at: [side * 6, z + 1] },
      { up: 25, reach: [4, 6], at: [side * 5, z] },
    ),
    1,
    upper,
    lower,
  );

/**
 * The chain runs forwards from z 13 to -15. The rump behind 13 goes wholly with the hips, and the
 * front end, at -19, wholly with the neck.
 */
const body = boned(
  along(
    (row) => (row % 2 === 0 ? FUR : STRIPE),
    9,
    [0, 28, 21],
    [0, 4, 5],
    [4, 8, 9],
    [10, 9, 10],
    [16, 8, 9],
    [22, 8, 9, 1],
    [28, 9, 10, 1],
    [34, 8, 9, 2],
    [40, 5, 6, 5],
  ),
  2,
  "hips",
  "chest",
  "neck",
);

const ear = (side: number) =>
  placed(
    tube(FUR, 4, { up: 0, reach: [4, 2] }, { up: 5, reach: [2, 1] }, { up: 9, reach: [0, 0] }),
    { at: [side * 6, 46, -23], rolled: side * 12 },
  );

/**
 * With a single bone, the ears, eyes and nose keep their places on the head however it turns.
 */
const head = boned(
  join(
    along(
      (row) => (row > 2 ? WHITE : FUR),
      8,
      [0, 41, -16],
      [0, 5, 5, -2],
      [4, 9, 8],
      [10, 9, 8],
      [14, 6, 5, -2],
      [17, 3, 2, -3],
    ),
    ...[-1, 1].flatMap((side) => [
      ear(side),
      block({ colour: 0x9fd05a, from: 41, to: 45, foot: [2, 1], at: [side * 4, -29] }),
      block({ colour: 0x16141a, from: 41, to: 45, foot: [1, 1], at: [side * 4, -30] }),
    ]),
    block({ colour: 0xc98a86, from: 38, to: 40, foot: [1, 1], at: [0, -33] }),
  ),
  2,
  "head",
);

/**
 * Starts at 29, below its first joint at 31, so that its root is inside the body and goes with the
 * first bone alone.
 */
const tail = boned(
  tube(
    (row) => (row > 4 ? WHITE : row % 2 === 0 ? FUR : STRIPE),
    6,
    { up: 29, reach: [3, 3], at: [0, 18] },
    { up: 36, reach: [3, 3], at: [0, 22] },
    { up: 43, reach: [3, 3], at: [0, 25] },
    { up: 50, reach: [3, 3], at: [0, 26] },
    { up: 57, reach: [3, 3], at: [0, 26] },
    { up: 63, reach: [3, 3], at: [0, 24] },
    { up: 68, reach: [2, 2], at: [0, 21] },
  ),
  1,
  "tail",
  "tailsMiddle",
  "tailsTip",
);

/** Its bones hold the two together. */
export const cat: readonly [body: Mesh, tail: Mesh] = [
  whole(
    body,
    head,
    leg(1, -12, "leftShoulder", "leftPaw"),
    leg(-1, -12, "rightShoulder", "rightPaw"),
    leg(1, 13, "leftHip", "leftFoot"),
    leg(-1, 13, "rightHip", "rightFoot"),
  ),
  whole(tail),
];

// ── How it moves ──

const curve = (name: BoneName, changes: Curve["changes"], ...keys: Keys): Curve => ({
  bone: bone(name),
  changes,
  keys,
});

/** Values one after the other in the same time, and back to the first. */
const evenly = (ticks: number, ...values: readonly number[]): Keys =>
  [...values, values[0]].map((value, at) => [Math.round((at / values.length) * ticks), value]);

/** Each part of the tail follows the one before it. */
const swaying = (ticks: number, rounds: number, by: number): readonly Curve[] =>
  (["tail", "tailsMiddle", "tailsTip"] as const).map((name, late) => {
    // Shifts the round by a quarter for each bone further out: the first has 0, by, 0, -by and the
    // second -by, 0, by, 0. The 4 keeps the index from going negative.
    const swing = [0, by, 0, -by].map((_, step, all) => all[(step + 4 - late) % 4]);
    // Three rounds of four values over 400 ticks give keys at 0, 33, 67 and so on, with the first
    // value again at 400.
    return curve(name, "rolls", ...evenly(ticks, ...Array(rounds).fill(swing).flat()));
  });

const IDLE = 400;
/**
 * Each curve, and the fade, ends on the value it began with, so the loop closes without a jump.
 * Keep that when changing keys.
 */
const idle: Movement = {
  curves: [
    ...swaying(IDLE, 3, 16),
    curve(
      "head",
      "turns",
      [0, 0],
      [70, 0],
      [105, 38],
      [165, 34],
      [200, -30],
      [265, -26],
      [IDLE, 0],
    ),
    curve("neck", "tips", ...evenly(IDLE, 0, 5, 0, 14, 0)),
    curve("chest", "up", ...evenly(IDLE, 0, 1, 0, 1, 0, 1, 0, 1)),
  ],
  fades: [
    [0, 0],
    [230, 0],
    [280, 0.75],
    [330, 0.75],
    [380, 0],
    [IDLE, 0],
  ],
};

const STEP = 36;
/**
 * A leg begins with the value that one with `late` 0 reaches that many quarters of a step later, 9
 * ticks each. Hind legs are given 0 and 2 and front legs 1 and 3, so each pair is half a step
 * apart. The lower bone bends by 38 while the upper swings from -26 back to 26, which lifts the
 * paw.
 */
const paces = (late: number, upper: BoneName, lower: BoneName): readonly Curve[] => {
  const from = (values: readonly number[]) => values.map((_, at) => values[(at + late) % 4]);
  return [
    curve(upper, "tips", ...evenly(STEP, ...from([26, 0, -26, -4]))),
    curve(lower, "tips", ...evenly(STEP, ...from([0, 0, 6, 38]))),
  ];
};
const walk: Movement = {
  curves: [
    ...paces(0, "leftHip", "leftFoot"),
    ...paces(1, "leftShoulder", "leftPaw"),
    ...paces(2, "rightHip", "rightFoot"),
    ...paces(3, "rightShoulder", "rightPaw"),
    ...swaying(STEP, 1, 7),
    curve("hips", "rolls", ...evenly(STEP, 0, 3, 0, -3)),
    curve("chest", "turns", ...evenly(STEP, -4, 0, 4, 0)),
  ],
};

/** Lifts its head and its tail to say something, while its legs may go on. */
const CALL = 70;
/**
 * Starts and ends at rest, and has curves only for bones outside LEGS, so that it can be laid over
 * the walk.
 */
const call: Movement = {
  curves: [
    curve("chest", "tips", [0, 0], [22, -8], [48, -8], [CALL, 0]),
    curve("neck", "tips", [0, 0], [22, -24], [48, -24], [CALL, 0]),
    curve("head", "tips", [0, 0], [14, -6], [26, -20], [38, -6], [CALL, 0]),
    curve("tailsTip", "tips", [0, 0], [22, -30], [48, -30], [CALL, 0]),
  ],
};

const SKELETON = 60;
const GROUP = 60;
const FIRST_MOTION = 60;
/**
 * These follow the order of `movements`: standing, walking, calling. Moving an entry there changes
 * what each number plays.
 */
export const CAT = { stands: FIRST_MOTION, walks: FIRST_MOTION + 1 };
export const CAT_CALLS = FIRST_MOTION + 2;

/**
 * Goes by name, and finds the eight bones of the legs. Any other bone whose name began with left
 * or right would be counted among them.
 */
const LEGS = names.filter((name) => /^(left|right)/.test(name)).map(bone);
/**
 * `ticks` has to be the length with which the curves were made, so both use the same constant.
 */
const movements: readonly (Movement & Pick<BoneAnimation, "ticks" | "once" | "leaves">)[] = [
  { ...idle, ticks: IDLE },
  { ...walk, ticks: STEP },
  { ...call, ticks: CALL, once: true, leaves: LEGS },
];

/**
 * The skeleton and the movements are encoded from the same `bones`, as curves refer to them by
 * number.
 */
export const catBones = new Map([[SKELETON, encodeSkeleton(bones, FADING)]]);
export const catFrames = new Map([
  [
    GROUP,
    new Map(movements.map((movement, file) => [file, encodeMovement(SKELETON, bones, movement)])),
  ],
]);
/**
 * The place in `movements` gives both the file within the group and the number of the animation.
 */
export const catMotions = new Map<number, BoneAnimation>(
  movements.map(({ ticks, once, leaves }, file) => [
    FIRST_MOTION + file,
    { group: GROUP, file, ticks, ...(once && { once }), ...(leaves && { leaves }) },
  ]),
);
