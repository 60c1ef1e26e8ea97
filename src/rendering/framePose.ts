// Poses the model of an NPC or a player by the frames of its animations.
import type { SeqFrame } from "../definitions/seqFrame";
import type { Model } from "./model";
import { applyFrame, blendFrames, mixFrames, type Skeleton } from "./modelAnimate";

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

/** A step of a pose that failed; the model stays as far as it got, or shows the plain frame. */
export type PoseFailure = "mix-threw" | "blend-threw";

/** `interleave` lists the transforms that the secondary frame keeps. */
export function poseByFrames(
  model: Model,
  skeleton: Skeleton,
  pose: Readonly<FramePose>,
  interleave: ArrayLike<number> | null,
  frame: FrameLookup,
  varn: boolean,
  onFailure: (step: PoseFailure, error: unknown) => void,
): void {
  const { primaryFrame, secondaryFrame } = pose;
  const primary = primaryFrame === -1 ? null : frame(primaryFrame, varn);
  if (primary === null) return;
  if (secondaryFrame === -1) {
    poseByPrimary(model, skeleton, pose, frame, varn, onFailure);
    return;
  }
  const secondary = frame(secondaryFrame, varn);
  const onError = (error: unknown) => onFailure("mix-threw", error);
  mixFrames(model, skeleton, interleave, secondary, primary, onError);
}

/** Leaves out how the entity moves meanwhile. */
export function poseByPrimary(
  model: Model,
  skeleton: Skeleton,
  { primaryFrame, nextFrame, cycle1, cycle2 }: Readonly<FramePose>,
  frame: FrameLookup,
  varn: boolean,
  onFailure: (step: PoseFailure, error: unknown) => void,
): void {
  const primary = primaryFrame === -1 ? null : frame(primaryFrame, varn);
  if (primary === null) return;
  if (nextFrame !== -1) {
    const next = frame(nextFrame, varn);
    const onError = (error: unknown) => onFailure("blend-threw", error);
    blendFrames(model, skeleton, primary, next, cycle1, cycle2, onError);
  } else {
    applyFrame(model, skeleton, primary);
  }
}
