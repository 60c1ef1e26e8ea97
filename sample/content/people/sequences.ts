// The animations of people, under the numbers by which NPCs and players name them.
import type { Animation } from "../../encode/configs";
import { encodeFrameGroup } from "../../encode/frames";
import type { Gait } from "../../encode/people";
import { type Motion, run, stand, turn, walk } from "./gaits";
import { joints, LEGS, movesOf } from "./rig";
import * as work from "./work";

/** The client has NPCs of its own that stand and walk by these two numbers. */
const STANDS = 808;
const WALKS = 819;

const MOTIONS = {
  stand,
  walk,
  turn,
  run,
  hammering: work.hammering,
  raking: work.raking,
  onGuard: work.onGuard,
  lunge: work.lunge,
  retreat: work.retreat,
  casting: work.casting,
  waving: work.waving,
  punch: work.punch,
} as const satisfies Record<string, Motion>;

export type MotionName = keyof typeof MOTIONS;

const names = Object.keys(MOTIONS);
export function sequence(name: MotionName): number {
  if (name === "stand") return STANDS;
  return name === "walk" ? WALKS : WALKS + names.indexOf(name);
}

/** Whatever people do while they stand, all walk alike. */
export const gaitOf = (stands: MotionName): number => names.indexOf(stands);
export const gaits: ReadonlyMap<number, Gait> = new Map(
  Object.keys(MOTIONS).map((name, at) => [
    at,
    { stands: sequence(name as MotionName), walks: WALKS },
  ]),
);

export const isEndless = (name: MotionName): boolean => !MOTIONS[name].once;

const FIRST_GROUP = 1;
const motions = Object.entries<Motion>(MOTIONS);

/** A pose that comes again is one frame all the same. */
const framesOf = ({ poses }: Motion) => [...new Set(poses)];

export const bodyFrames: ReadonlyMap<number, Uint8Array> = new Map(
  motions.map(([, motion], at) => [
    FIRST_GROUP + at,
    encodeFrameGroup(joints, framesOf(motion).map(movesOf)),
  ]),
);

export const bodyMotions: ReadonlyMap<number, Animation> = new Map(
  motions.map(([name, motion], at) => {
    const frames = framesOf(motion);
    const { poses, ticks, once, walks } = motion;
    return [
      sequence(name as MotionName),
      {
        group: FIRST_GROUP + at,
        frames: poses.map((pose) => frames.indexOf(pose)),
        delay: ticks,
        ...(once && { once }),
        ...(walks && { leaves: LEGS }),
      },
    ];
  }),
);

/** How players move, in the order in which their looks name it. */
export const PLAYER_MOVES = (["stand", "turn", "walk", "walk", "walk", "walk", "run"] as const).map(
  sequence,
);
