// Effects of magic: a spark that flies, a burst of stars around whom it hits, and a glimmer above the ground.
// Both editions have them: some packets know only those of the oldest.
import { packColour } from "../../encode/colour";
import type { Animation } from "../../encode/configs";
import {
  encodeFrame,
  encodeFrameGroup,
  encodeJoints,
  type Joint,
  type Move,
} from "../../encode/frames";
import type { Effect } from "../../encode/items";
import type { Mesh } from "../../encode/model";
import { grouped, join } from "../models/mesh";
import { placed } from "../models/placed";
import { tube } from "../models/surface";

/**
 * Two four-sided spikes joined at the waist: the end rings have no width, so each closes to a
 * point.
 */
const star = (rgb: number, size: number): Mesh =>
  tube(
    packColour(rgb),
    4,
    { up: -size, reach: [0, 0] },
    { up: 0, reach: [size * 0.4, size * 0.4] },
    { up: size, reach: [0, 0] },
  );

/**
 * The same star three times at right angles, so that it shows its points from any side.
 */
const spark = grouped(
  1,
  join(
    star(0xfff0a8, 15),
    placed(star(0x9fe0ff, 15), { rolled: 90 }),
    placed(star(0xbfa8ff, 15), { tipped: 90 }),
  ),
);

const RING = [0, 1, 2, 3, 4, 5, 6, 7];
/**
 * Eight stars on a circle of radius 34, in turn large and low at 30, and small and high at 62. The
 * third, for example, has an angle of a quarter turn and lies at x 34, height 30, z 0.
 */
const burst = grouped(
  1,
  join(
    ...RING.map((at) => {
      const angle = (at / RING.length) * 2 * Math.PI;
      const colour = [0xfff0a8, 0xbfa8ff, 0x9fe0ff][at % 3];
      return placed(star(colour, at % 2 === 0 ? 11 : 7), {
        at: [34 * Math.sin(angle), at % 2 === 0 ? 30 : 62, 34 * Math.cos(angle)],
      });
    }),
  ),
);

const glimmer = grouped(
  1,
  join(
    ...[
      [-38, 20, -22],
      [26, 44, 34],
      [8, 8, -40],
      [-14, 62, 30],
    ].map(([x, up, z]) => placed(star(0xffe9a0, 9), { at: [x, up, z] })),
  ),
);

/**
 * Each frame below holds one move for each of these, in this order, with null where a joint does
 * nothing.
 */
const joints: readonly Joint[] = [
  { kind: "pivot", groups: [] },
  { kind: "turn", groups: [1] },
  { kind: "stretch", groups: [1] },
  { kind: "move", groups: [1] },
];

const whole = 2048;
/**
 * Divides by `count`, not by one less, because the spark repeats: eight frames are 256 steps
 * apart, and the one after the last would equal the first.
 */
const spins = (count: number) =>
  Array.from({ length: count }, (_, at): (Move | null)[] => [
    null,
    [0, Math.round((at / count) * whole), Math.round((at / count) * whole)],
    null,
    null,
  ]);
/** Widens while it turns and climbs, then shrinks away. */
const bursts = (count: number) =>
  Array.from({ length: count }, (_, at): (Move | null)[] => {
    // Here the last frame gets an age of exactly 1, as the burst plays once and has to reach its
    // end.
    const age = at / (count - 1);
    // Begins at 73 rather than at nothing, peaks at 160 around the ninth of the 20 frames and ends
    // at 0.
    const size = Math.round(160 * Math.sin(Math.PI * Math.min(1, 0.15 + age * 0.85)));
    return [
      null,
      [0, Math.round(age * 900), 0],
      [size, size, size],
      [0, -Math.round(age * 110), 0],
    ];
  });

/** Climbs slowly and fades by shrinking. */
const rises = (count: number) =>
  Array.from({ length: count }, (_, at): (Move | null)[] => {
    const age = at / (count - 1);
    // Only the width changes, from 40 up to about 128 and down to 0, while the height keeps its
    // 128.
    const size = Math.round(128 * Math.sin(Math.PI * (0.1 + age * 0.9)));
    return [null, [0, Math.round(age * 600), 0], [size, 128, size], [0, -Math.round(age * 150), 0]];
  });

const FIRST = 40;
/**
 * SPARK, BURST and GLIMMER count from FIRST in this order, so the entries must not change places.
 */
const EFFECTS = [
  { mesh: spark, frames: spins(8), once: false },
  { mesh: burst, frames: bursts(20), once: true },
  { mesh: glimmer, frames: rises(30), once: true },
];
export const SPARK = FIRST;
export const BURST = FIRST + 1;
export const GLIMMER = FIRST + 2;

/** Each has the same number for its model, its animation, its frames and itself. */
const numbered = <T>(make: (effect: (typeof EFFECTS)[number], number: number) => T) =>
  new Map(EFFECTS.map((effect, at) => [FIRST + at, make(effect, FIRST + at)]));

export const effectModels = numbered(({ mesh }) => mesh);
export const effectFrames = numbered(({ frames }) => encodeFrameGroup(joints, frames));
export const effectMotions = numbered(
  ({ frames, once }, group): Animation => ({ group, frames: frames.length, delay: 2, once }),
);
export const effects = numbered(
  (_, number): Effect => ({ model: number, animation: number, glow: 60 }),
);

// ── The oldest edition keeps joints apart from frames, and counts 256 steps for a whole turn. ──

const JOINTS = FIRST;
const coarse = (moves: readonly (Move | null)[]) =>
  moves.map((move, at): Move | null => {
    // Stretches and moves are the same in both editions; only turns need converting. The index has
    // to line up with `joints` to tell them apart.
    if (!move || joints[at].kind !== "turn") return move;
    // An eighth of 2048 is 256: the spark's last frame, at 1792, becomes 224. The remainder brings
    // a full turn back to 0.
    const [x, y, z] = move.map((turn) => Math.round(turn / 8) % 256);
    return [x, y, z];
  });

/**
 * One set of joints serves all three effects, and each of their frames refers to it by this
 * number.
 */
export const vintageEffectJoints = new Map([[JOINTS, encodeJoints(joints)]]);
export const vintageEffectFrames = numbered(
  ({ frames }) =>
    new Map(frames.map((moves, frame) => [frame, encodeFrame(JOINTS, coarse(moves))])),
);
