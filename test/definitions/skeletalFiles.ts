// Writes the files of skeletal animations.
import { ByteWriter } from "../../sample/encode/ByteWriter";
import type { Rows } from "../rendering/plainMatrix";

/** A tangent goes so far in time and in value. */
export type Tangent = readonly [run: number, rise: number];
export const HOLD: Tangent = [0, 0];
/**
 * The largest finite number that a 32-bit float can hold, so it can be stored as a float without
 * becoming infinite.
 */
export const STEP: Tangent = [3.4028234663852886e38, 3.4028234663852886e38];

export interface CurveKeyframe {
  readonly tick: number;
  readonly value: number;
  readonly in?: Tangent;
  readonly out?: Tangent;
}

/**
 * Each keyframe becomes its tick and five floats: the value, then run and rise of the incoming
 * tangent, then those of the outgoing one. A missing tangent counts as `HOLD`.
 */
export function curveFile(keyframes: readonly CurveKeyframe[], bezier = false): ByteWriter {
  const file = new ByteWriter().short(keyframes.length).bytes([9, 9, 9, bezier ? 1 : 0]);
  for (const { tick, value, in: before = HOLD, out: after = HOLD } of keyframes) {
    file.short(tick).float(value);
    for (const part of [...before, ...after]) file.float(part);
  }
  return file;
}

/** One value at all ticks up to 100. */
export const constant = (value: number): ByteWriter =>
  curveFile([
    { tick: 0, value },
    { tick: 100, value },
  ]);

export interface TestBone {
  readonly parent: number;
  /** Its place at rest within its parent, one for each rest frame. */
  readonly rest: readonly Rows[];
}

export interface TestSkeleton {
  readonly groups?: readonly { readonly type: number; readonly labels: readonly number[] }[];
  readonly bones?: readonly TestBone[];
}

/**
 * Groups are written column by column: two groups of types 1 and 2 with labels [4, 5] and [6] give
 * 2, 1, 2, 2, 1, 4, 5, 6.
 */
export function skeletonFile({ groups = [], bones }: TestSkeleton): Uint8Array {
  const file = new ByteWriter().byte(groups.length);
  for (const { type } of groups) file.byte(type);
  for (const { labels } of groups) file.byte(labels.length);
  for (const { labels } of groups) file.bytes(labels);
  // Without bones the file ends after the labels. The number of rest frames is taken from the
  // first bone, so all bones must have equally many.
  if (bones) file.short(bones.length).byte(bones[0]?.rest.length ?? 0);
  for (const { parent, rest } of bones ?? []) {
    file.short(parent);
    // Three filler floats follow each matrix.
    for (const rows of rest) for (const value of [...rows.flat(), 7, 7, 7]) file.float(value);
  }
  return file.toBytes();
}

export interface Transform {
  readonly type: number;
  /** A bone for type 1, else a group of labels. */
  readonly target: number;
  readonly component: number;
  readonly curve: ByteWriter;
}

/**
 * Curves are embedded whole and without a length in front; a reader finds the end of one by its
 * keyframe count.
 */
export function frameSetFile(transforms: readonly Transform[], frame = 0, baseId = 0): Uint8Array {
  const file = new ByteWriter().byte(9).short(baseId).short(9).short(9).byte(frame);
  file.short(transforms.length);
  for (const { type, target, component, curve } of transforms) {
    file.byte(type).signedSmart(target).byte(component).bytes(curve.toBytes());
  }
  return file.toBytes();
}
