// Which bones move each vertex of a model, and how strongly.

/** The weights of vertex v are the entries from `offsets[v]` up to `offsets[v + 1]` of both lists. */
export interface SkeletalWeights {
  readonly offsets: Int32Array;
  readonly bones: Int32Array;
  /** 255 is full weight. */
  readonly scales: Int32Array;
}

/** Collects the weights vertex by vertex. */
export class SkeletalWeightBuilder {
  readonly offsets: number[] = [0];
  readonly bones: number[] = [];
  readonly scales: number[] = [];

  /** The vertices so far. */
  get length(): number {
    return this.offsets.length - 1;
  }

  push(bones: ArrayLike<number>, scales: ArrayLike<number>, from = 0, to = bones.length): void {
    for (let i = from; i < to; i++) {
      this.bones.push(bones[i]);
      this.scales.push(scales[i]);
    }
    this.offsets.push(this.bones.length);
  }

  /** A vertex that isn't there has no weights. */
  copyVertex(weights: SkeletalWeights, vertex: number): void {
    const { offsets, bones, scales } = weights;
    this.push(bones, scales, offsets[vertex] ?? 0, offsets[vertex + 1] ?? 0);
  }

  /** A vertex that no bone moves. */
  pushEmpty(): void {
    this.offsets.push(this.bones.length);
  }

  build(): SkeletalWeights {
    return {
      offsets: Int32Array.from(this.offsets),
      bones: Int32Array.from(this.bones),
      scales: Int32Array.from(this.scales),
    };
  }
}

/** Reads for each vertex a count and that many pairs of bone and scale. */
export function readSkeletalWeights(read: () => number, verticesCount: number): SkeletalWeights {
  const builder = new SkeletalWeightBuilder();
  for (let vertex = 0; vertex < verticesCount; vertex++) {
    const count = read();
    for (let i = 0; i < count; i++) {
      builder.bones.push(read());
      builder.scales.push(read());
    }
    builder.pushEmpty();
  }
  return builder.build();
}
