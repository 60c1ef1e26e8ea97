// Frames of animations and the joints that they move, each a file of its own.
import { ByteWriter } from "./ByteWriter";

const KINDS = { pivot: 0, move: 1, turn: 2, stretch: 3 } as const;

/** Does one thing to some groups of a model's vertices. A turn goes round the pivot before it. */
export interface Joint {
  readonly kind: keyof typeof KINDS;
  readonly groups: readonly number[];
}

export function encodeJoints(joints: readonly Joint[]): Uint8Array {
  const file = new ByteWriter().byte(joints.length);
  for (const { kind } of joints) file.byte(KINDS[kind]);
  for (const { groups } of joints) file.byte(groups.length);
  for (const { groups } of joints) file.bytes(groups);
  return file.toBytes();
}

/** How far a joint goes along or about each axis; 256 is a whole turn. */
export type Move = readonly [x: number, y: number, z: number];

/** `moves` has an entry for each joint of the file `joints`, or none for those that rest. */
export function encodeFrame(joints: number, moves: readonly (Move | null)[]): Uint8Array {
  const file = new ByteWriter().short(joints).byte(moves.length);
  for (const move of moves) file.byte(move ? ALL_AXES : 0);
  for (const part of moves.flatMap((move) => move ?? [])) file.signedSmart(part);
  return file.toBytes();
}

/**
 * A file of the middle edition: the joints with all frames that move them. Turns are finer here: 2048
 * is a whole one.
 */
export function encodeFrameGroup(
  joints: readonly Joint[],
  frames: readonly (readonly (Move | null)[])[],
): Uint8Array {
  // The client glides only between frames that both move a joint.
  const moved = joints.map((_, joint) => frames.some((moves) => moves[joint]));
  const file = new ByteWriter().bytes(encodeJoints(joints)).short(frames.length);
  frames.forEach((moves, frame) => {
    file.short(frame).byte(joints.length);
    joints.forEach(({ kind }, joint) => {
      file.byte(moved[joint] ? ALL_AXES : 0);
      if (!moved[joint]) return;
      const move = moves[joint] ?? (kind === "stretch" ? FULL_SIZE : AT_REST);
      for (const part of move) file.short(kind === "turn" ? fine(part) : part);
    });
  });
  return file.toBytes();
}

const AT_REST: Move = [0, 0, 0];
const FULL_SIZE: Move = [128, 128, 128];

/** The lowest three bits come last. */
const fine = (turn: number) => (turn >> 3) | ((turn & 7) << 8);

const ALL_AXES = 7;
