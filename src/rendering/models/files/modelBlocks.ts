// What all model files share: columns of data for the vertices and faces, laid end to end up to a
// footer that tells their lengths. Every column is read on its own.
import { ByteBuf } from "../../../io/ByteBuf";
import { type Model, ModelError } from "../model";
import { readSkeletalWeights, type SkeletalWeights } from "../skeletalWeights";

/** In the footer's place for the model's priority: every face has its own. */
const PRIORITY_PER_FACE = 255;
const NO_GROUP = 255;

/** Hands out the blocks of a file in their order. */
export class ModelBlocks {
  readonly footer: ByteBuf;
  readonly footerStart: number;
  /** Where the next block starts. */
  pos: number;
  private readonly data: Uint8Array;
  private readonly cursors: ByteBuf[] = [];

  constructor(data: Uint8Array, footerSize: number, start = 0) {
    this.data = data;
    this.pos = start;
    this.footerStart = data.length - footerSize;
    if (this.footerStart < start) {
      throw new ModelError(`${data.length} bytes are too few for a model file`);
    }
    this.footer = this.at(this.footerStart);
  }

  /** The next block as it lies in the file; don't write to it. */
  bytes(size: number): Uint8Array {
    const start = this.pos;
    this.advance(size);
    return this.data.subarray(start, this.pos);
  }

  /** A cursor over the next block, whose entries vary in length. `finish` checks where it ends. */
  cursor(size: number): ByteBuf {
    const cursor = this.at(this.pos);
    this.advance(size);
    this.cursors.push(cursor);
    return cursor;
  }

  shorts(count: number): Int16Array {
    const bytes = this.bytes(2 * count);
    const shorts = new Int16Array(count);
    for (let i = 0; i < count; i++) shorts[i] = (bytes[2 * i] << 8) | bytes[2 * i + 1];
    return shorts;
  }

  advance(size: number): void {
    const end = this.pos + size;
    if (end > this.footerStart) {
      throw new ModelError(
        `model data reach up to byte ${end}, but the footer is at ${this.footerStart}`,
      );
    }
    this.pos = end;
  }

  /** The byte so far in front of the footer. */
  beforeFooter(distance: number): ByteBuf {
    return this.at(this.footerStart - distance);
  }

  /** Refuses a file in which a column of varying entries ran into the footer. */
  finish(): void {
    for (const { pos } of this.cursors) {
      if (pos > this.footerStart) throw new ModelError("a column of model data has no end");
    }
  }

  private at(pos: number): ByteBuf {
    const cursor = ByteBuf.wrap(this.data);
    cursor.pos = pos;
    return cursor;
  }
}

/** The footer's flags count as set when they are exactly 1. */
export const readFlag = (footer: ByteBuf): boolean => footer.readUByte() === 1;

/** Takes the block of face priorities if the footer's value says that there is one. */
export function readPriorities(model: Model, blocks: ModelBlocks, priority: number): void {
  if (priority === PRIORITY_PER_FACE) {
    model.renderPriorities = new Int8Array(blocks.bytes(model.trianglesCount));
  } else {
    model.priority = (priority << 24) >> 24;
  }
}

/**
 * How the animation groups of vertices or faces are written: as a byte, as a byte of which 255 means
 * none, or as 1 + the group in a smart.
 */
export type LabelCoding = "byte" | "nullableByte" | "smart";

export function readLabels(labels: ByteBuf, count: number, coding: LabelCoding): Int32Array {
  const groups = new Int32Array(count);
  for (let i = 0; i < count; i++) {
    groups[i] = coding === "smart" ? labels.readUSmartSub() : labels.readUByte();
    if (coding === "nullableByte" && groups[i] === NO_GROUP) groups[i] = -1;
  }
  return groups;
}

/** The vintage formats have the bones' weights behind the vertex labels, in the same block. */
export function readWeights(labels: ByteBuf, verticesCount: number): SkeletalWeights {
  return readSkeletalWeights(() => labels.readUByte(), verticesCount);
}

/** Each vertex is given by its distance from the one before; `flags` tell the axes on which it moved. */
export function readVertices(
  model: Model,
  flags: Uint8Array,
  deltaX: ByteBuf,
  deltaY: ByteBuf,
  deltaZ: ByteBuf,
): void {
  const count = flags.length;
  const verticesX = new Int32Array(count);
  const verticesY = new Int32Array(count);
  const verticesZ = new Int32Array(count);
  let x = 0;
  let y = 0;
  let z = 0;
  for (let vertex = 0; vertex < count; vertex++) {
    const moved = flags[vertex];
    if (moved & 1) x += deltaX.readSmart();
    if (moved & 2) y += deltaY.readSmart();
    if (moved & 4) z += deltaZ.readSmart();
    verticesX[vertex] = x;
    verticesY[vertex] = y;
    verticesZ[vertex] = z;
  }
  model.verticesX = verticesX;
  model.verticesY = verticesY;
  model.verticesZ = verticesZ;
}

/**
 * Faces come as strips: a face of type 1 has three new corners, one of type 2 to 4 shares an edge
 * with the face before it and adds a corner. A corner is given by its distance from the last one.
 *
 * `indexBits` is 16 in the formats whose vertex numbers wrap as shorts, the ones that have `highest`.
 */
export function readFaces(
  model: Model,
  types: Uint8Array,
  deltas: ByteBuf,
  indexBits: 16 | 32,
): void {
  const count = types.length;
  const trianglesX = new Int32Array(count);
  const trianglesY = new Int32Array(count);
  const trianglesZ = new Int32Array(count);
  const shift = 32 - indexBits;
  let a = 0;
  let b = 0;
  let c = 0;
  let greatest = -1;
  for (let face = 0; face < count; face++) {
    switch (types[face]) {
      case 1:
        a = ((c + deltas.readSmart()) << shift) >> shift;
        b = ((a + deltas.readSmart()) << shift) >> shift;
        if (a > greatest) greatest = a;
        if (b > greatest) greatest = b;
        c = b;
        break;
      case 2:
        b = c;
        break;
      case 3:
        a = c;
        break;
      case 4: {
        const swapped = a;
        a = b;
        b = swapped;
        break;
      }
      default:
        continue;
    }
    c = ((c + deltas.readSmart()) << shift) >> shift;
    if (c > greatest) greatest = c;
    trianglesX[face] = a;
    trianglesY[face] = b;
    trianglesZ[face] = c;
  }
  model.trianglesX = trianglesX;
  model.trianglesY = trianglesY;
  model.trianglesZ = trianglesZ;
  if (indexBits === 16) model.highest = greatest + 1;
}

/** Kind 0 has its corners in one block, kinds 1 to 3 in another; where there is none they stay 0. */
export function readTextureTriangles(
  model: Model,
  kinds: Int8Array,
  simple: ByteBuf,
  complex: ByteBuf | null,
): void {
  const texturesX = new Int16Array(kinds.length);
  const texturesY = new Int16Array(kinds.length);
  const texturesZ = new Int16Array(kinds.length);
  for (let texture = 0; texture < kinds.length; texture++) {
    const kind = kinds[texture];
    const corners = kind === 0 ? simple : complex;
    if (corners === null || (kind !== 0 && !isComplex(kind))) continue;
    texturesX[texture] = corners.readUShort();
    texturesY[texture] = corners.readUShort();
    texturesZ[texture] = corners.readUShort();
  }
  model.texturesX = texturesX;
  model.texturesY = texturesY;
  model.texturesZ = texturesZ;
}

export const isComplex = (kind: number): boolean => kind >= 1 && kind <= 3;
