// What animations move of a person: bones, each a group of a model's vertices, and the joints about
// which they turn. A joint is a vertex without faces, so that it stays in its place whatever
// somebody wears around it.
import type { Joint, Move } from "../../encode/frames";
import type { Mesh } from "../../encode/model";
import { mirrored } from "../models/mesh";
import { withPoints } from "../models/points";

/** Limbs are those of the left side; the right one's numbers are one higher. */
export const BONE = {
  torso: 1,
  head: 2,
  cape: 3,
  upperArm: 10,
  forearm: 12,
  hand: 14,
  thigh: 16,
  shin: 18,
  foot: 20,
} as const;

/** What moves in the face of a head that talks. */
export const FACE = { rest: 0, jaw: 1, lids: 2, brows: 3 } as const;

const ALL = [1, 2, 3, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21];
const UPPER_BODY = ALL.filter((bone) => bone < BONE.thigh);
const FIRST_JOINT = 40;

interface Hinge {
  readonly at: readonly [x: number, up: number, z: number];
  readonly moves: readonly number[];
  /** What it moves hangs down from it. */
  readonly hangs?: boolean;
}

/** From the ends of the limbs inwards: what bends an elbow comes before what lifts the whole arm. */
const HINGES = {
  leftWrist: { at: [34, 101, -1], moves: [14], hangs: true },
  rightWrist: { at: [-34, 101, -1], moves: [15], hangs: true },
  leftElbow: { at: [32, 122, 1], moves: [12, 14], hangs: true },
  rightElbow: { at: [-32, 122, 1], moves: [13, 15], hangs: true },
  leftShoulder: { at: [25, 143, 0], moves: [10, 12, 14], hangs: true },
  rightShoulder: { at: [-25, 143, 0], moves: [11, 13, 15], hangs: true },
  neck: { at: [0, 152, 1], moves: [BONE.head] },
  cape: { at: [0, 147, 11], moves: [BONE.cape], hangs: true },
  leftAnkle: { at: [11, 12, 0], moves: [20], hangs: true },
  rightAnkle: { at: [-11, 12, 0], moves: [21], hangs: true },
  leftKnee: { at: [11, 50, -2], moves: [18, 20], hangs: true },
  rightKnee: { at: [-11, 50, -2], moves: [19, 21], hangs: true },
  leftHip: { at: [10, 92, 0], moves: [16, 18, 20], hangs: true },
  rightHip: { at: [-10, 92, 0], moves: [17, 19, 21], hangs: true },
  waist: { at: [0, 100, 0], moves: UPPER_BODY },
  middle: { at: [0, 94, 0], moves: ALL },
} as const satisfies Record<string, Hinge>;

type JointName = keyof typeof HINGES;

const hinges = Object.entries<Hinge>(HINGES);
const markerOf = (joint: JointName) => FIRST_JOINT + hinges.findIndex(([name]) => name === joint);

/** A part of the body, or of what is worn over it, with the joints around it. */
export function jointed(mesh: Mesh, ...joints: readonly JointName[]): Mesh {
  const groups = mesh.vertices.map((_, at) => mesh.groups?.[at] ?? BONE.torso);
  const markers = joints.map((joint) => {
    const [x, up, z] = HINGES[joint].at;
    return [x, -up, z] as const;
  });
  return withPoints({ ...mesh, groups }, markers, joints.map(markerOf));
}

/** The right limb that goes with a left one. Joints come in pairs, too. */
export function otherSide(mesh: Mesh): Mesh {
  const paired = (group: number) =>
    group >= BONE.upperArm && group !== markerOf("neck") && group !== markerOf("cape");
  const { groups = [], ...rest } = mirrored(mesh);
  return { ...rest, groups: groups.map((group) => (paired(group) ? group + 1 : group)) };
}

// ── Poses ──

/** In degrees: forwards, away from the body (to the left for its middle), and turned that way. */
export type Bend = readonly [forward: number, outward?: number, turned?: number];

export interface Pose extends Partial<Readonly<Record<JointName, Bend>>> {
  /** How far the upper body is lifted. */
  readonly breath?: number;
  /** How far all of it is moved: to the left, up and back. */
  readonly moved?: Move;
}

/** The same pose with left and right exchanged. */
export function mirroredPose({ moved, breath, ...bends }: Pose): Pose {
  const exchanged = Object.entries(bends).map(([name, bend]) => {
    const other = name.replace(/^(left|right)/, (side) => (side === "left" ? "right" : "left"));
    const [forward, outward = 0, turned = 0] = bend;
    return [other, other === name ? [forward, -outward, -turned] : bend];
  });
  return {
    ...Object.fromEntries(exchanged),
    ...(breath !== undefined && { breath }),
    ...(moved && { moved: [-moved[0], moved[1], moved[2]] }),
  };
}

/** What every frame is made of: a turn about each joint, then the breath, then the whole body's way. */
export const joints: readonly Joint[] = [
  ...hinges.flatMap(([name, { moves }]): Joint[] => [
    { kind: "pivot", groups: [markerOf(name as JointName)] },
    { kind: "turn", groups: moves },
  ]),
  { kind: "move", groups: UPPER_BODY },
  { kind: "move", groups: ALL },
];

/** What goes on walking while the rest of the body does something else. */
export const LEGS: readonly number[] = [
  ...hinges.flatMap(([, { moves }], at) => (moves[0] >= BONE.thigh ? [at * 2 + 1] : [])),
  joints.length - 1,
];

export function movesOf(pose: Pose): (Move | null)[] {
  const turns = hinges.flatMap(([name, { hangs, at }]) => {
    const [forward, outward = 0, turned = 0] = pose[name as JointName] ?? [0];
    const side = at[0] < 0 ? -1 : 1;
    const turn = [hangs ? -forward : forward, -side * turned, (hangs ? side : -side) * outward];
    return [null, turn.some((angle) => angle !== 0) ? turn.map(wholeTurns) : null];
  });
  const { breath = 0, moved } = pose;
  return [
    ...(turns as (Move | null)[]),
    breath === 0 ? null : [0, -breath, 0],
    moved ? [moved[0], -moved[1], moved[2]] : null,
  ];
}

const STEPS = 2048;
const wholeTurns = (degrees: number) => (Math.round((degrees / 360) * STEPS) + STEPS) % STEPS;
