// Frames of animations. A frame moves, turns, scales and fades groups of a model's vertices and faces, by
// a list of transforms. Which groups each transform slot moves stands in the frame's base.
//
// The middle editions keep a base and all of its frames in one file, the vintage edition one frame in each.
import { ByteBuf } from "../../../io/ByteBuf";

export const FRAME_FORMAT_667 = 0;
export const FRAME_FORMAT_VARN = 1;
export const FRAME_FORMAT_742 = 2;

/** From this group on, frames of the middle editions are those of the newer build. */
export const FRAME_742_BOUNDARY = 3781;

/** What a transform does. Other kinds do nothing. */
export const TRANSFORM_ORIGIN = 0;
export const TRANSFORM_MOVE = 1;
export const TRANSFORM_ROTATE = 2;
export const TRANSFORM_SCALE = 3;
export const TRANSFORM_FADE = 5;
/** Another number for `TRANSFORM_ROTATE`. */
const ROTATE_ALIAS = 6;
/** Kinds whose values are stored as those of the above. */
const ROTATE_LIKE = 9;
const SCALE_LIKE = 10;

const UNSCALED = 128;
/** The most transforms that a frame has; any more are dropped. */
const MAX_TRANSFORMS = 500;

const HAS_X = 1;
const HAS_Y = 2;
const HAS_Z = 4;

export interface SeqBase {
  /** The kind of each transform slot. */
  readonly types: Int32Array;
  /** The groups of vertices or faces that each slot moves. */
  readonly labels: readonly Int32Array[];
}

export interface SeqFrame {
  /** Frames can be blended when they share this very object. */
  readonly base: SeqBase;
  /** How many transforms there are: each has a slot of the base and three values. */
  readonly count: number;
  readonly bases: Int32Array;
  readonly x: Int32Array;
  readonly y: Int32Array;
  readonly z: Int32Array;
}

export class SeqFrameError extends Error {
  override readonly name = "SeqFrameError";
}

// A frame's id: its group in the upper 16 bits, which may make it negative, and its file in the lower.
export const frameGroupOf = (frameId: number): number => frameId >>> 16;
export const frameFileOf = (frameId: number): number => frameId & 0xffff;

/** `wide` bases have 16-bit counts and labels. */
export function decodeSeqBase(buf: ByteBuf, wide: boolean): SeqBase {
  const read = (): number => (wide ? buf.readUShort() : buf.readUByte());
  const numberSize = wide ? 2 : 1;
  const count = read();
  requireBytes(buf, count * (1 + numberSize));
  const types = new Int32Array(count);
  for (let slot = 0; slot < count; slot++) {
    const type = buf.readUByte();
    types[slot] = type === ROTATE_ALIAS ? TRANSFORM_ROTATE : type;
  }
  const sizes = Array.from(types, read);
  requireBytes(buf, sizes.reduce((sum, size) => sum + size, 0) * numberSize);
  const labels = sizes.map((size) => {
    const list = new Int32Array(size);
    for (let i = 0; i < size; i++) list[i] = read();
    return list;
  });
  return { types, labels };
}

function requireBytes(buf: ByteBuf, size: number): void {
  if (buf.pos + size > buf.capacity) {
    throw new SeqFrameError(
      `a frame base of at least ${buf.pos + size} bytes in a file of ${buf.capacity}`,
    );
  }
}

/** Decodes a base and its frames, by their ids. A file that is cut short lacks its last frames. */
export function decodeFrameGroup(
  group: number,
  bytes: Uint8Array,
  wide: boolean,
): Map<number, SeqFrame> {
  const buf = ByteBuf.wrap(bytes);
  const base = decodeSeqBase(buf, wide);
  const frameIds: number[] = [];
  transforms.clear();
  for (let left = buf.readUShort(); left > 0; left--) {
    const file = buf.readUShort();
    transforms.startFrame(base);
    readGroupFrame(buf, base, wide ? buf.readUShort() : buf.readUByte());
    if (buf.pos > bytes.length) break;
    frameIds.push((group << 16) + file);
  }
  const frames = transforms.takeFrames(base, frameIds.length);
  return new Map(frames.map((frame, i) => [frameIds[i], frame]));
}

function readGroupFrame(buf: ByteBuf, { types }: SeqBase, slots: number): void {
  for (let slot = 0; slot < slots; slot++) {
    const axes = buf.readUByte();
    if (axes === 0) continue;
    const type = types[slot];
    const absent = type === TRANSFORM_SCALE || type === SCALE_LIKE ? UNSCALED : 0;
    let x = axes & HAS_X ? buf.readShort() : absent;
    let y = axes & HAS_Y ? buf.readShort() : absent;
    let z = axes & HAS_Z ? buf.readShort() : absent;
    if (type === TRANSFORM_ROTATE || type === ROTATE_LIKE) {
      x = groupAngle(x);
      y = groupAngle(y);
      z = groupAngle(z);
    }
    // A slot that the base lacks has nothing to move.
    if (slot < types.length) transforms.add(slot, x, y, z);
  }
}

/** Angles of 2048ths of a turn are stored with their low bits last. */
const groupAngle = (value: number): number => ((value & 255) << 3) + ((value >> 8) & 7);

/** The file of a vintage frame's base. */
export const vnFrameBaseId = (bytes: Uint8Array): number => (bytes[0] << 8) | bytes[1];

export function decodeVnFrame(bytes: Uint8Array, base: SeqBase): SeqFrame {
  const buf = ByteBuf.wrap(bytes);
  buf.pos = 2;
  const slots = buf.readUByte();
  const axesAt = buf.pos;
  buf.pos += slots;
  transforms.clear();
  transforms.startFrame(base);
  for (let slot = 0; slot < slots; slot++) {
    const axes = bytes[axesAt + slot] | 0;
    if (axes === 0) continue;
    if (slot >= base.types.length) {
      throw new SeqFrameError(`vn frame: slot ${slot} lies outside its base`);
    }
    const type = base.types[slot];
    const absent = type === TRANSFORM_SCALE ? UNSCALED : 0;
    let x = axes & HAS_X ? buf.readSmart() : absent;
    let y = axes & HAS_Y ? buf.readSmart() : absent;
    let z = axes & HAS_Z ? buf.readSmart() : absent;
    if (type === TRANSFORM_ROTATE) {
      x = (x & 255) << 3;
      y = (y & 255) << 3;
      z = (z & 255) << 3;
    }
    transforms.add(slot, x, y, z);
  }
  if (buf.pos !== bytes.length) {
    throw new SeqFrameError(
      `vn frame: read ${buf.pos} of ${bytes.length} bytes; the frame is mis-parsed`,
    );
  }
  return transforms.takeFrames(base, 1)[0];
}

/**
 * Collects the transforms of the frames that are being decoded. They end up in four arrays, of which each
 * frame has its part: thousands of small arrays would cost far more than all the rest.
 */
class TransformList {
  private bases: Int32Array = new Int32Array(MAX_TRANSFORMS);
  private x: Int32Array = new Int32Array(MAX_TRANSFORMS);
  private y: Int32Array = new Int32Array(MAX_TRANSFORMS);
  private z: Int32Array = new Int32Array(MAX_TRANSFORMS);
  private count = 0;
  /** Where each frame starts. */
  private starts: number[] = [];
  private end = 0;
  private types: Int32Array = new Int32Array(0);
  private lastSlot = -1;

  clear(): void {
    this.count = 0;
    this.starts = [];
  }

  startFrame({ types }: SeqBase): void {
    this.starts.push(this.count);
    this.end = this.count + MAX_TRANSFORMS;
    if (this.end > this.bases.length) this.grow();
    this.types = types;
    this.lastSlot = -1;
  }

  /** Puts the slot's own origin in front, if there is one that the frame has passed over. */
  add(slot: number, x: number, y: number, z: number): void {
    const { types, lastSlot } = this;
    if (types[slot] !== TRANSFORM_ORIGIN) {
      let origin = slot - 1;
      while (origin > lastSlot && types[origin] !== TRANSFORM_ORIGIN) origin--;
      if (origin > lastSlot) this.push(origin, 0, 0, 0);
    }
    this.push(slot, x, y, z);
    this.lastSlot = slot;
  }

  /** The first so many frames. */
  takeFrames(base: SeqBase, frameCount: number): SeqFrame[] {
    const { starts, count: total } = this;
    const bases = this.bases.slice(0, total).buffer;
    const x = this.x.slice(0, total).buffer;
    const y = this.y.slice(0, total).buffer;
    const z = this.z.slice(0, total).buffer;
    return starts.slice(0, frameCount).map((start, frame) => {
      const count = (starts[frame + 1] ?? total) - start;
      const offset = start * Int32Array.BYTES_PER_ELEMENT;
      return {
        base,
        count,
        bases: new Int32Array(bases, offset, count),
        x: new Int32Array(x, offset, count),
        y: new Int32Array(y, offset, count),
        z: new Int32Array(z, offset, count),
      };
    });
  }

  private push(slot: number, x: number, y: number, z: number): void {
    const at = this.count;
    if (at === this.end) return;
    this.bases[at] = slot;
    this.x[at] = x;
    this.y[at] = y;
    this.z[at] = z;
    this.count = at + 1;
  }

  private grow(): void {
    const size = this.end * 2;
    const grown = (values: Int32Array): Int32Array => {
      const larger = new Int32Array(size);
      larger.set(values);
      return larger;
    };
    this.bases = grown(this.bases);
    this.x = grown(this.x);
    this.y = grown(this.y);
    this.z = grown(this.z);
  }
}

const transforms = new TransformList();
