// Poses the model of an NPC or a player by the frames of its animations.

import type { Model } from "../model";
import { applyFrame, blendFrames, mixFrames, type Skeleton } from "./modelAnimate";
import type { SeqFrame } from "./seqFrame";

/** A model at rest, lit and shared: nobody may pose it itself. */
export interface ModelEntry {
  readonly model: Model;
  readonly skeleton: Skeleton;
}

/** Frames are given by id, -1 for none. */
export interface FramePose {
  /** What the entity does or, if it does nothing, how it moves. */
  primaryFrame: number;
  /** How it moves meanwhile. */
  secondaryFrame: number;
  /** What the primary frame is on its way to: `cycle2` of `cycle1` ticks have passed. */
  nextFrame: number;
  cycle1: number;
  cycle2: number;
}

export type FrameLookup = (frameId: number, varn: boolean) => SeqFrame | null;

/** A step of a pose that can fail; the model stays as far as it got, or shows the plain frame. */
export type PoseStep = "mix-threw" | "blend-threw";

interface PoseFault {
  readonly step: PoseStep;
  readonly error: unknown;
}

/** What went wrong with the pose at hand. Kept here, as closures for each pose would litter the heap. */
let fault: PoseFault | null = null;
const onMixError = (error: unknown) => {
  fault = { step: "mix-threw", error };
};
const onBlendError = (error: unknown) => {
  fault = { step: "blend-threw", error };
};

/** `interleave` lists the transforms that the secondary frame keeps. Answers what went wrong. */
export function poseByFrames(
  model: Model,
  skeleton: Skeleton,
  pose: Readonly<FramePose>,
  interleave: ArrayLike<number> | null,
  frame: FrameLookup,
  varn: boolean,
): PoseFault | null {
  const { primaryFrame, secondaryFrame } = pose;
  if (secondaryFrame === -1) return poseByPrimary(model, skeleton, pose, frame, varn);
  const primary = primaryFrame === -1 ? null : frame(primaryFrame, varn);
  if (primary === null) return null;
  fault = null;
  mixFrames(model, skeleton, interleave, frame(secondaryFrame, varn), primary, onMixError);
  return fault;
}

/** Leaves out how the entity moves meanwhile. */
export function poseByPrimary(
  model: Model,
  skeleton: Skeleton,
  { primaryFrame, nextFrame, cycle1, cycle2 }: Readonly<FramePose>,
  frame: FrameLookup,
  varn: boolean,
): PoseFault | null {
  const primary = primaryFrame === -1 ? null : frame(primaryFrame, varn);
  if (primary === null) return null;
  if (nextFrame === -1) {
    applyFrame(model, skeleton, primary);
    return null;
  }
  fault = null;
  blendFrames(model, skeleton, primary, frame(nextFrame, varn), cycle1, cycle2, onBlendError);
  return fault;
}
