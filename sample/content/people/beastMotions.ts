// How animals stand and walk. Hens are of the oldest edition, where nothing glides from pose to pose, so
// that they need more of them.
import type { Animation } from "../../encode/configs";
import {
  encodeFrame,
  encodeFrameGroup,
  encodeJoints,
  type Joint,
  type Move,
} from "../../encode/frames";
import { FIRST_PIVOT, PART } from "./beasts";

/** In degrees: the head downwards, the tail to the side, the legs forwards. */
interface Pose {
  readonly head: number;
  readonly tail: number;
  readonly legs: number;
  readonly up: number;
}

const AT_REST: Pose = { head: 0, tail: 0, legs: 0, up: 0 };
const MOVED = [PART.head, PART.tail, ...PART.legs];

const joints: readonly Joint[] = [
  ...MOVED.flatMap((part): Joint[] => [
    { kind: "pivot", groups: [FIRST_PIVOT + part] },
    { kind: "turn", groups: [part] },
  ]),
  { kind: "move", groups: [PART.body, ...MOVED] },
];

/** `whole` is how many steps an edition counts for a full turn. */
function movesOf({ head, tail, legs, up }: Pose, whole: number): (Move | null)[] {
  const steps = (degrees: number) => (Math.round((degrees / 360) * whole) + whole) % whole;
  const turns: Move[] = [
    [steps(head), 0, 0],
    [0, 0, steps(tail)],
    // Those that stand across from each other go together.
    ...[1, -1, -1, 1].map((way): Move => [steps(-way * legs), 0, 0]),
  ];
  return [...turns.flatMap((turn) => [null, turn]), [0, -Math.round(up), 0]];
}

/** All poses on the way from each to the next, and back to the first. */
function sampled(between: number, ...poses: readonly Partial<Pose>[]): Pose[] {
  const whole = poses.map((pose) => ({ ...AT_REST, ...pose }));
  return whole.flatMap((from, at) => {
    const to = whole[(at + 1) % whole.length];
    return Array.from({ length: between }, (_, step) => {
      const part = (key: keyof Pose) => from[key] + ((to[key] - from[key]) * step) / between;
      return { head: part("head"), tail: part("tail"), legs: part("legs"), up: part("up") };
    });
  });
}

const trot = [{ legs: 28, up: -1 }, { up: 2 }, { legs: -28, up: -1 }, { up: 2 }];

const DOG_MOTIONS = [
  sampled(1, { tail: 24 }, { tail: -24 }, { tail: 24, head: 4 }, { tail: -24, head: 4 }),
  sampled(1, ...trot),
];
const HEN_MOTIONS = [
  sampled(3, {}, { head: 8 }, {}, {}, { head: 78 }, { head: 56 }, { head: 80 }, { head: 10 }),
  sampled(3, { legs: 34, head: 10 }, { up: 1 }, { legs: -34, head: 10 }, { up: 1 }),
];

const FIRST_DOG_GROUP = 30;
const DOG_STANDS = 900;
export const DOG = { stands: DOG_STANDS, walks: DOG_STANDS + 1 };

export const dogFrames = new Map(
  DOG_MOTIONS.map((poses, at) => [
    FIRST_DOG_GROUP + at,
    encodeFrameGroup(
      joints,
      poses.map((pose) => movesOf(pose, 2048)),
    ),
  ]),
);
export const dogMotions = new Map<number, Animation>(
  DOG_MOTIONS.map(({ length }, at) => [
    DOG_STANDS + at,
    { group: FIRST_DOG_GROUP + at, frames: length, delay: 5 },
  ]),
);

// The numbers below these are the windmill's.
const HEN_JOINTS = 2;
const FIRST_HEN_GROUP = 2;
const HEN_STANDS = 2;
export const HEN = { stands: HEN_STANDS, walks: HEN_STANDS + 1 };

export const henJoints = new Map([[HEN_JOINTS, encodeJoints(joints)]]);
export const henFrames = new Map(
  HEN_MOTIONS.map((poses, at) => [
    FIRST_HEN_GROUP + at,
    new Map(poses.map((pose, frame) => [frame, encodeFrame(HEN_JOINTS, movesOf(pose, 256))])),
  ]),
);
export const henMotions = new Map<number, Animation>(
  HEN_MOTIONS.map(({ length }, at) => [
    HEN_STANDS + at,
    { group: FIRST_HEN_GROUP + at, frames: length, delay: 3 },
  ]),
);
