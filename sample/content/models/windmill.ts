// The windmill on the hill, whose sails go round.
import { packColour } from "../../encode/colour";
import type { Animation } from "../../encode/configs";
import { encodeFrame, encodeJoints } from "../../encode/frames";
import type { Mesh, Vertex } from "../../encode/model";
import { block, grouped, join, upon } from "./mesh";

const PLASTER = 0xd8c3a0;
const STONE = 0x8f8a80;
const ROOF = 0x7a4a38;
const WOOD = 0x6b4a30;
const CANVAS = 0xefe6d0;

/** The middle of the sails. */
const HUB = 230;
const FRONT = -66;
const SAILS = 1;

const sail = join(
  block({ colour: WOOD, from: HUB, to: HUB + 124, foot: [4, 3], top: [3, 2], at: [0, FRONT] }),
  block({ colour: CANVAS, from: HUB + 28, to: HUB + 120, foot: [13, 1], at: [18, FRONT] }),
);

const quarterTurned = ({ vertices, faces }: Mesh): Mesh => ({
  vertices: vertices.map(([x, y, z]): Vertex => [-(y + HUB), x - HUB, z]),
  faces,
});

const sails = [1, 2, 3].reduce<Mesh[]>(
  (all) => [...all, quarterTurned(all[all.length - 1])],
  [sail],
);

const tower = join(
  block({ colour: STONE, from: 0, to: 34, foot: [74, 74], top: [70, 70], sides: 8 }),
  block({
    colour: PLASTER,
    from: 34,
    to: 222,
    foot: [66, 66],
    top: [46, 46],
    sides: 8,
    covered: true,
  }),
  block({ colour: ROOF, from: 218, to: 290, foot: [52, 52], top: [6, 6], sides: 8 }),
);

/** It has no back, so that it doesn't show through the tower. */
const door: Mesh = {
  vertices: [
    [-18, -84, -62],
    [18, -84, -62],
    [18, 0, -76],
    [-18, 0, -76],
  ],
  faces: (
    [
      [2, 1, 0],
      [3, 2, 0],
    ] as const
  ).map((corners) => ({ corners, colour: packColour(WOOD) })),
};
const axle = block({ colour: WOOD, from: HUB - 6, to: HUB + 6, foot: [6, 16], at: [0, -54] });

export const windmill = join(tower, axle, grouped(SAILS, join(...sails)), upon(door));

// ── The animation: a quarter of a turn, after which the sails look as before. ──

const JOINTS = 1;
const FRAMES_GROUP = 1;
const FRAMES = 16;
const QUARTER = 64;

/** By their numbers, as are the frames. */
export const windmillJoints = new Map([
  [
    JOINTS,
    encodeJoints([
      { kind: "pivot", groups: [SAILS] },
      { kind: "turn", groups: [SAILS] },
    ]),
  ],
]);

export const windmillFrames = new Map([
  [
    FRAMES_GROUP,
    new Map(
      Array.from({ length: FRAMES }, (_, frame) => [
        frame,
        encodeFrame(JOINTS, [null, [0, 0, (frame * QUARTER) / FRAMES]]),
      ]),
    ),
  ],
]);

export const windmillTurns: Animation = { group: FRAMES_GROUP, frames: FRAMES, delay: 3 };
