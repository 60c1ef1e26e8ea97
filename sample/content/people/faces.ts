// How the heads in the chat box move: they look at you, they talk, and they are pleased.
import type { Animation } from "../../encode/configs";
import { encodeFrameGroup, type Joint, type Move } from "../../encode/frames";
import { IN_CHAT } from "./head";
import { FACE } from "./rig";

interface Look {
  /** How far the mouth is open. */
  readonly open?: number;
  /** How far the lids are down. */
  readonly lids?: number;
  readonly brows?: number;
  /** In degrees: nodding, and turned aside. */
  readonly nods?: number;
  readonly aside?: number;
}

const WHOLE_FACE = Object.values(FACE);
const joints: readonly Joint[] = [
  { kind: "move", groups: [FACE.jaw] },
  { kind: "move", groups: [FACE.lids] },
  { kind: "move", groups: [FACE.brows] },
  // No vertices: its place is the head's own origin.
  { kind: "pivot", groups: [] },
  { kind: "turn", groups: WHOLE_FACE },
];

const lowered = (by: number): Move => [0, Math.round(by * IN_CHAT.scale), 0];
const steps = (degrees: number) => (Math.round((degrees / 360) * 2048) + 2048) % 2048;

const movesOf = ({ open = 0, lids = 0, brows = 0, nods = 0, aside = 0 }: Look): (Move | null)[] => [
  lowered(open),
  lowered(lids),
  lowered(-brows),
  null,
  [steps(nods), steps(aside), 0],
];

const CLOSED = 4;
const MOTIONS: readonly {
  readonly number: number;
  readonly looks: readonly Look[];
  readonly delay: readonly number[];
}[] = [
  {
    // At ease.
    number: 9804,
    looks: [{}, { lids: CLOSED }, {}, { nods: 1, aside: 3 }, { lids: CLOSED }, { nods: 1 }],
    delay: [120, 4, 60, 70, 4, 60],
  },
  {
    // Talks; those of the login screen do when the pointer is over them.
    number: 9742,
    looks: [
      { open: 1 },
      { open: 2.4, nods: -1 },
      { open: 0.4 },
      { open: 1.8, brows: 1, nods: 1 },
      { open: 0.2, lids: CLOSED },
      { open: 2, nods: -1, aside: 2 },
      { open: 0.8 },
    ],
    delay: [5, 6, 4, 6, 4, 7, 5],
  },
  { number: 9846, looks: [{}], delay: [50] },
];

const FIRST_GROUP = 20;
export const faceFrames = new Map(
  MOTIONS.map(({ looks }, at) => [FIRST_GROUP + at, encodeFrameGroup(joints, looks.map(movesOf))]),
);
export const faceMotions = new Map<number, Animation>(
  MOTIONS.map(({ number, looks, delay }, at) => [
    number,
    { group: FIRST_GROUP + at, frames: looks.length, delay },
  ]),
);
