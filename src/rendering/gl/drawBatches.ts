// Runs of triangles that the GPU can draw in one go. Their order stays as it is: what comes later covers
// what is there.
import {
  type GeometryBuffer,
  POSITION_STRIDE,
  TriangleFlag,
  unpackAlpha,
  unpackFlags,
} from "./geometryBuffer";

const COLOUR_WORD = 3;

export interface Batch {
  /** The first triangle. */
  first: number;
  count: number;
  /** Drawn only where it is nearer than what is there. */
  depthCheck: boolean;
  /** As near as what is there isn't enough: so the software fills of one colour and of textures do. */
  strictDepth: boolean;
  blend: boolean;
}

/** Writes into the records of an earlier plan, if there is one. */
export function planBatches(buffer: GeometryBuffer, batches: Batch[] = []): Batch[] {
  const { positions, triangles } = buffer;
  let used = 0;
  let batch: Batch | null = null;
  for (let triangle = 0; triangle < triangles; triangle++) {
    const colour = positions[triangle * 3 * POSITION_STRIDE + COLOUR_WORD];
    const flags = unpackFlags(colour);
    const depthCheck = (flags & TriangleFlag.DEPTH_CHECK) !== 0;
    const strictDepth = (flags & TriangleFlag.FLAT) !== 0 || buffer.textureOf(triangle) >= 0;
    const blend = unpackAlpha(colour) !== 0;
    if (
      batch !== null &&
      batch.depthCheck === depthCheck &&
      batch.strictDepth === strictDepth &&
      batch.blend === blend
    ) {
      batch.count++;
      continue;
    }
    batch = batches[used] ?? newBatch();
    batches[used++] = batch;
    batch.first = triangle;
    batch.count = 1;
    batch.depthCheck = depthCheck;
    batch.strictDepth = strictDepth;
    batch.blend = blend;
  }
  batches.length = used;
  return batches;
}

const newBatch = (): Batch => ({
  first: 0,
  count: 0,
  depthCheck: false,
  strictDepth: false,
  blend: false,
});
