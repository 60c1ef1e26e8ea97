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

const ALL_AXES = 7;
