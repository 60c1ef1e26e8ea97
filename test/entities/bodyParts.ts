// Parts of bodies, and frames that move them, for tests.

import type { Model } from "../../src/rendering/models/model";
import type { SeqFrame } from "../../src/rendering/models/poses/seqFrame";
import { modelOf } from "../rendering/modelOf";

const FIRST_SLOT = 1;
const SECOND_SLOT = 2;
const TRANSLATE = 1;
const base = {
  types: Int32Array.of(0, TRANSLATE, TRANSLATE),
  labels: [Int32Array.of(), Int32Array.of(0), Int32Array.of(1)],
};
/** Leaves the second label to the movement. */
export const SECOND_LABEL_MASK = Int32Array.of(SECOND_SLOT, 9_999_999);

/** A face whose colour is the file's number. Its first two corners have the labels 0 and 1. */
export const partOf = (file: number): Model =>
  modelOf(
    [
      [0, -file, 0],
      [128, 0, 0],
      [0, 0, 128],
    ],
    [[0, 1, 2]],
    { colours: Int16Array.of(file), vertexLabels: Int32Array.of(0, 1, 2) },
  );

/** Moves the vertices of both labels along x by the frame's id. */
export const shiftFrame = (id: number): SeqFrame => ({
  base,
  count: 2,
  bases: Int32Array.of(FIRST_SLOT, SECOND_SLOT),
  x: Int32Array.of(id, id),
  y: new Int32Array(2),
  z: new Int32Array(2),
});
