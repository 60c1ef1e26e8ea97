// Skeletons, the animations that move their bones, and the store of both.
//
// An animation has a skeleton of its own, and the skeleton remembers the last pose: whoever uses it
// poses the bones first.
import { ByteBuf } from "../../../io/ByteBuf";
import { Matrix4f, Quaternionf } from "./matrix4f";
import {
  TO_TYPE_DIMENSIONS,
  TO_TYPE_TT,
  TO_TYPE_TV,
  TransformCurve,
  toComponentOf,
  toTypeOf,
} from "./transformCurve";

export class SkeletonError extends Error {
  override readonly name = "SkeletonError";
}

/** Changed by nobody. */
const IDENTITY = new Matrix4f();

/** Sixteen elements and three unused numbers. */
const REST_FRAME_BYTES = 19 * 4;

// ── Bones. ──

/** The parts of a pose, as curves number them: angles, place and size along each axis. */
const POSE_PARTS = 9;
const PLACE = 3;
const SIZE = 6;
const NO_POSE = new Float32Array(POSE_PARTS).fill(1, SIZE);

class Bone {
  readonly parentIndex: number;
  parent: Bone | null = null;
  /** One for each rest frame, as are the next three. */
  readonly local: readonly Matrix4f[];
  private readonly restParts: readonly Float32Array[];
  private readonly global: (Matrix4f | undefined)[] = [];
  private readonly inverseGlobal: (Matrix4f | undefined)[] = [];

  private readonly current = new Matrix4f();
  private readonly currentGlobal = new Matrix4f();
  private readonly bind = new Matrix4f();
  private globalStale = true;
  private bindStale = true;

  constructor(buffer: ByteBuf, frames: number) {
    this.parentIndex = buffer.readShort();
    this.local = Array.from({ length: frames }, () => {
      const matrix = new Matrix4f().readFloats(buffer);
      buffer.pos += 3 * 4;
      return matrix;
    });
    this.restParts = this.local.map(partsOf);
  }

  /**
   * The parts of the pose at rest. An animation may count on more rest frames than the skeleton has:
   * the last one serves for them.
   */
  restAt(frame: number): Float32Array {
    return this.restParts[this.frameFor(frame)] ?? NO_POSE;
  }

  /** In radians. */
  eulersAt(frame: number): Float32Array {
    return this.restAt(frame).subarray(0, PLACE);
  }

  translationAt(frame: number): Float32Array {
    return this.restAt(frame).subarray(PLACE, SIZE);
  }

  scaleAt(frame: number): Float32Array {
    return this.restAt(frame).subarray(SIZE);
  }

  private frameFor(frame: number): number {
    return Math.min(frame, this.local.length - 1);
  }

  /** From the bone's space to the skeleton's, at rest. */
  globalAt(frame: number): Matrix4f {
    const at = this.frameFor(frame);
    if (at < 0) return IDENTITY;
    this.global[at] ??= new Matrix4f()
      .setFrom(this.local[at])
      .multiply(this.parent?.globalAt(frame) ?? IDENTITY);
    return this.global[at];
  }

  inverseGlobalAt(frame: number): Matrix4f {
    const at = this.frameFor(frame);
    if (at < 0) return IDENTITY;
    this.inverseGlobal[at] ??= new Matrix4f().setFrom(this.globalAt(frame)).invert();
    return this.inverseGlobal[at];
  }

  setPose(pose: Matrix4f): void {
    this.current.setFrom(pose);
    this.globalStale = true;
    this.bindStale = true;
  }

  /** From the bone's space to the skeleton's, in the pose. It changes with the bone's own pose only. */
  steppedGlobal(): Matrix4f {
    if (this.globalStale) {
      this.currentGlobal.setFrom(this.current);
      if (this.parent) this.currentGlobal.multiply(this.parent.steppedGlobal());
      this.globalStale = false;
    }
    return this.currentGlobal;
  }

  /** Moves a vertex from its place at rest to that in the pose. The first call after a pose settles it. */
  bindMatrix(frame: number): Matrix4f {
    if (this.bindStale) {
      this.bind.setFrom(this.inverseGlobalAt(frame)).multiply(this.steppedGlobal());
      this.bindStale = false;
    }
    return this.bind;
  }
}

function partsOf(local: Matrix4f): Float32Array {
  const parts = new Float32Array(POSE_PARTS);
  const inverse = Matrix4f.take().setFrom(local).invert();
  inverse.eulerAngles(parts);
  inverse.release();
  parts.set(local.values.subarray(12, 15), PLACE);
  local.scales(parts.subarray(SIZE));
  return parts;
}

export class BoneSet {
  readonly frames: number;
  readonly bones: readonly Bone[];

  constructor(buffer: ByteBuf, count: number) {
    this.frames = buffer.readUByte();
    const size = count * (2 + this.frames * REST_FRAME_BYTES);
    if (buffer.pos + size > buffer.capacity) {
      throw new SkeletonError(`${count} bones in a file that ends before the last`);
    }
    this.bones = Array.from({ length: count }, () => new Bone(buffer, this.frames));
    for (const bone of this.bones) bone.parent = this.at(bone.parentIndex) ?? null;
    this.checkAncestry();
  }

  at(index: number): Bone | undefined {
    return this.bones[index];
  }

  /** Poses the bones whose entry in `mask` is `state`, or all without a mask. */
  step(
    frameSet: SkeletalFrameSet,
    tick: number,
    mask: readonly boolean[] | null,
    state: boolean,
  ): void {
    const { bones } = this;
    for (let i = 0; i < bones.length; i++) {
      if (mask === null || mask[i] === state) frameSet.stepBone(tick, bones[i], i);
    }
  }

  /** Poses are put together from the root on, so every bone must have one. */
  private checkAncestry(): void {
    /** From which bone each was reached first. */
    const reachedFrom = new Map<Bone, Bone>();
    for (const bone of this.bones) {
      let ancestor: Bone | null = bone;
      while (ancestor && !reachedFrom.has(ancestor)) {
        reachedFrom.set(ancestor, bone);
        ancestor = ancestor.parent;
      }
      if (ancestor && reachedFrom.get(ancestor) === bone) {
        throw new SkeletonError(`bone ${this.bones.indexOf(ancestor)} is its own ancestor`);
      }
    }
  }
}

// ── The skeleton file. ──

export interface SkeletonBase {
  /** The transform type of each group of labels. */
  readonly types: Uint8Array;
  readonly groupLabels: readonly Uint8Array[];
  readonly length: number;
  readonly boneSet: BoneSet | null;
}

export function decodeSkeletonBase(data: Uint8Array): SkeletonBase {
  const buffer = new ByteBuf(data);
  const length = buffer.readUByte();
  const types = buffer.readSlice(length);
  const counts = buffer.readSlice(length);
  const groupLabels = Array.from(counts, (count) => buffer.readSlice(count));
  const boneCount = buffer.pos < data.length ? buffer.readUShort() : 0;
  const boneSet = boneCount > 0 ? new BoneSet(buffer, boneCount) : null;
  return { types, groupLabels, length, boneSet };
}

// ── Animations. ──

type Curves = readonly (TransformCurve | null)[];

export class SkeletalFrameSet {
  readonly base: SkeletonBase & { readonly boneSet: BoneSet };
  /** The rest frame of the bones from which the animation starts. */
  readonly frame: number;
  /** By bone: rotation, translation and scale, three curves each. */
  readonly poseCurves: readonly (Curves | null)[];
  /** By group of labels. */
  readonly alphaCurves: readonly (Curves | null)[];
  readonly hasAlpha: boolean;

  constructor(base: SkeletonBase, frameData: Uint8Array, offset: number) {
    const { boneSet } = base;
    if (!boneSet) throw new SkeletonError("a skeletal frame set whose base carries no bones");
    this.base = { ...base, boneSet };

    const buffer = new ByteBuf(frameData);
    buffer.pos = offset + 4;
    this.frame = buffer.readUByte();
    const count = buffer.readUShort();
    const poseCurves = new Array<(TransformCurve | null)[] | null>(boneSet.bones.length).fill(null);
    const alphaCurves = new Array<(TransformCurve | null)[] | null>(base.length).fill(null);
    let hasAlpha = false;
    for (let i = 0; i < count; i++) {
      const type = toTypeOf(buffer.readUByte());
      const target = buffer.readSmart();
      const component = toComponentOf(buffer.readUByte());
      const curve = new TransformCurve();
      curve.decode(buffer);

      const targets = type === TO_TYPE_TV ? poseCurves : alphaCurves;
      if (target < 0 || target >= targets.length) {
        throw new SkeletonError(`transform target ${target} outside the frame set`);
      }
      targets[target] ??= new Array<TransformCurve | null>(TO_TYPE_DIMENSIONS[type]).fill(null);
      const slots = targets[target];
      if (component < 0 || component >= slots.length) {
        throw new SkeletonError(
          `transform component ${component} outside a ${slots.length}-slot type`,
        );
      }
      slots[component] = curve;
      if (type === TO_TYPE_TT) hasAlpha = true;
    }
    this.poseCurves = poseCurves;
    this.alphaCurves = alphaCurves;
    this.hasAlpha = hasAlpha;
  }

  step(tick: number): void {
    this.base.boneSet.step(this, tick, null, false);
  }

  /** Gives a bone, which may be another skeleton's, the pose that this animation has for `target`. */
  stepBone(tick: number, bone: Bone, target: number): void {
    const curves = this.poseCurves[target] ?? null;
    const rest = bone.restAt(this.frame);
    for (let part = 0; part < POSE_PARTS; part++) {
      const curve = curves === null ? null : curves[part];
      parts[part] = curve === null ? rest[part] : curve.valueAt(tick);
    }
    for (let axis = 0; axis < 3; axis++) {
      turns[axis].fromAxisAngle(+(axis === 0), +(axis === 1), +(axis === 2), parts[axis]);
    }
    const [turnX, turnY, turnZ] = turns;
    const scale = Matrix4f.take().setScale(parts[SIZE], parts[SIZE + 1], parts[SIZE + 2]);
    const pose = Matrix4f.take()
      .setFromQuaternion(turnZ.multiply(turnX).multiply(turnY))
      .multiply(scale);
    for (let axis = 0; axis < 3; axis++) pose.values[12 + axis] = parts[PLACE + axis];
    bone.setPose(pose);
    pose.release();
    scale.release();
  }
}

/** The pose of the bone at hand, and its turns about x, y and z. */
const parts = new Float32Array(POSE_PARTS);
const turns = [new Quaternionf(), new Quaternionf(), new Quaternionf()] as const;

// ── The store. ──

/** Where the files come from; null while one isn't there. */
export interface SkeletonSource {
  frame(group: number, file: number): Uint8Array | null;
  base(group: number): Uint8Array | null;
  frameGroupExists?(group: number): boolean;
}

const KEYFRAME_GROUP_BASE = 32768;
const SKELETON_CACHE_CAPACITY = 100;

/** Skeletal ids hold a group and a file. File 0 may have moved to a group of its own. */
function keyframeGroupOf(
  skeletalId: number,
  frameGroupExists?: (group: number) => boolean,
): number {
  const group = skeletalId >>> 16;
  const own = KEYFRAME_GROUP_BASE + group;
  return skeletalFileOf(skeletalId) === 0 && frameGroupExists?.(own) ? own : group;
}

function skeletalFileOf(skeletalId: number): number {
  return skeletalId & 0xffff;
}

/** Keeps the animations that were used last. */
export class SkeletonStore {
  readonly source: SkeletonSource;
  /** The one used last comes last. */
  private readonly frameSets = new Map<number, SkeletalFrameSet>();
  /** Those whose files don't decode, and won't the next time either. */
  private readonly damaged = new Set<number>();

  constructor(source: SkeletonSource) {
    this.source = source;
  }

  get size(): number {
    return this.frameSets.size;
  }

  clear(): void {
    this.frameSets.clear();
    this.damaged.clear();
  }

  /** Null while the files aren't there, and for files that don't decode. */
  get(skeletalId: number): SkeletalFrameSet | null {
    const { frameSets } = this;
    const frameSet = frameSets.get(skeletalId) ?? this.load(skeletalId);
    if (!frameSet) return null;
    if (!frameSets.delete(skeletalId) && frameSets.size >= SKELETON_CACHE_CAPACITY) {
      const [oldest] = frameSets.keys();
      frameSets.delete(oldest);
    }
    frameSets.set(skeletalId, frameSet);
    return frameSet;
  }

  private load(skeletalId: number): SkeletalFrameSet | null {
    const { source, damaged } = this;
    if (damaged.has(skeletalId)) return null;
    const group = keyframeGroupOf(skeletalId, (own) => source.frameGroupExists?.(own) ?? false);
    const data = source.frame(group, skeletalFileOf(skeletalId));
    if (!data || data.length < 3) return null;
    const baseData = source.base((data[1] << 8) | data[2]);
    if (!baseData) return null;
    try {
      return new SkeletalFrameSet(decodeSkeletonBase(baseData), data, 3);
    } catch {
      damaged.add(skeletalId);
      return null;
    }
  }
}
