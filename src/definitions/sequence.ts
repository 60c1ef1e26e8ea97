// Animations: which frames they show and for how long, and how they give way to others and to movement.

/** What a hand adds to the id of the item that it holds. */
export const HAND_ITEM_BASE = 512;

/** Not said; it follows from other fields. */
export const UNSET_STYLE = -1;

/** A sound that a frame sets off. The client plays none. */
export interface FrameSound {
  readonly id: number;
  readonly loops: number;
  readonly location: number;
  readonly retain: number;
  readonly weight: number;
}

/** An animation. Those who play it share one record, in which a frame's length may be settled late. */
export class SequenceDefinition {
  id = -1;
  /** It comes from the vintage edition, and its frames with it. */
  varnic = false;
  frameCount = 0;
  /** The frame to show: its group in the upper 16 bits, its file in the lower. */
  primaryFrameIds: Int32Array | null = null;
  secondaryFrameIds: Int32Array | null = null;
  /** For how many ticks each frame is shown; see `getFrameLength`. */
  delays: Int32Array | null = null;
  /** How many frames playback goes back at the end. */
  frameStep = -1;
  /** The transform slots that this animation keeps while another moves the rest; ends with a mark. */
  masks: Int32Array | null = null;
  stretches = false;
  /** A new animation of lower priority doesn't replace this one. */
  forcedPriority = 5;
  /** What the hands show meanwhile: -1 what they hold, 0 nothing, else an item's id + 512. */
  leftHandItem = -1;
  rightHandItem = -1;
  loopCount = 99;
  /** While steps remain; 0: the walk waits, 1: the animation waits, 2: neither. */
  moveStyle = UNSET_STYLE;
  /** How the animation behaves while its entity stands; 1: it ends as soon as the entity moves. */
  idleStyle = UNSET_STYLE;
  /** What a repeated request does; 1: it starts over, 2: only its loops count anew. */
  replayMode = 2;
  chatFrameIds: Int32Array | null = null;
  /** The set of skeletal frames, -1 for an animation by single frames. */
  skeletalId = -1;
  rangeBegin = 0;
  rangeEnd = 0;
  /** `masks` by transform slot. */
  booleanMasks: readonly boolean[] | null = null;
  /** By frame. */
  soundRelated: ReadonlyMap<number, FrameSound | null> | null = null;

  get isSkeletalAnimation(): boolean {
    return this.skeletalId >= 0;
  }

  get skeletalLength(): number {
    return this.rangeEnd - this.rangeBegin;
  }

  /**
   * For how many ticks a frame is shown; -1 for the only frame of an empty animation. Where the record
   * leaves it open, the frame itself may tell.
   */
  getFrameLength(index: number, resolveFrameCount?: (frameId: number) => number | null): number {
    const { delays, primaryFrameIds } = this;
    if (this.isSkeletalAnimation || !delays || index < 0 || index >= delays.length) return 1;
    if (delays[index] === 0 && resolveFrameCount && primaryFrameIds) {
      delays[index] = resolveFrameCount(primaryFrameIds[index]) ?? 0;
    }
    return delays[index] || 1;
  }
}
