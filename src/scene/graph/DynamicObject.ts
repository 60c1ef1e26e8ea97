// A loc that moves, or that appears as one of several others: the scene asks for its model at every draw.
import {
  getObjectChild,
  type ObjectChildPorts,
  type ObjectDefinition,
} from "../../definitions/object";
import type { SequenceDefinition } from "../../definitions/sequence";
import type { HeightGrid } from "../../map/groundHeight";
import { turnedSize } from "../../map/placedLocs";
import { TILE_SHIFT } from "../../map/sceneSize";
import type { Model } from "../../rendering/models/model";
import type { Renderable } from "./sceneTile";

/** A loc that nobody has seen for long goes on from where it would have been so many ticks ago. */
const CATCH_UP_LIMIT = 100;
const STILL = -1;

/** The one animation whose record has the wrong times. */
export const PATCHED_SEQUENCE = 3230;
const SEQUENCE_3230_DELAYS: readonly number[] = [15, 14, 14, 14, 14, 14, 14, 14];

export interface DynamicObjectPorts extends ObjectChildPorts {
  /** A record that all locs with this animation share. */
  sequence(id: number, varn: boolean): SequenceDefinition | null;
  loopCycle(): number;
  /** `frame` counts the frames of a skeletal animation, whose id is then `frameId`. */
  model(
    definition: ObjectDefinition,
    type: number,
    face: number,
    x: number,
    height: number,
    y: number,
    plane: number,
    frameId: number,
    sequence: SequenceDefinition | null,
    frame: number,
  ): Model | null;
  /** From 0 up to 1. */
  random?(): number;
}

interface DynamicObjectPlace {
  readonly type: number;
  readonly face: number;
  /** The plane whose heights it stands on. */
  readonly plane: number;
  readonly x: number;
  readonly y: number;
  heights(plane: number): HeightGrid;
  /** So that a row of the same locs doesn't move in step. */
  readonly randomStart: boolean;
}

export interface AnimationState {
  frame: number;
  /** The cycle in which the frame began. */
  cycleDelay: number;
  /** Null without an animation, and once it has ended. */
  sequence: SequenceDefinition | null;
}

export class DynamicObject {
  readonly state: AnimationState;
  private readonly ports: DynamicObjectPorts;
  private readonly base: ObjectDefinition;
  private readonly at: DynamicObjectPlace;

  constructor(ports: DynamicObjectPorts, base: ObjectDefinition, at: DynamicObjectPlace) {
    this.ports = ports;
    this.base = base;
    this.at = at;
    const sequence = base.sequence === -1 ? null : ports.sequence(base.sequence, base.varnic);
    if (sequence !== null && base.sequence === PATCHED_SEQUENCE) {
      sequence.delays = Int32Array.from(SEQUENCE_3230_DELAYS);
    }
    this.state = { frame: 0, cycleDelay: ports.loopCycle(), sequence };
    if (at.randomStart) startAnywhere(this.state, ports.random ?? Math.random);
  }

  renderable(): Renderable {
    return () => this.build();
  }

  /** The model to show now. */
  build(): Model | null {
    const { ports, at, state } = this;
    const frameId = advanceAnimation(state, ports.loopCycle());
    const definition = getObjectChild(this.base, ports);
    if (definition === null) return null;
    const [width, depth] = turnedSize(definition, at.face);
    return ports.model(
      definition,
      at.type,
      at.face,
      (at.x << TILE_SHIFT) + (width << (TILE_SHIFT - 1)),
      middleHeight(at, width, depth),
      (at.y << TILE_SHIFT) + (depth << (TILE_SHIFT - 1)),
      at.plane,
      frameId,
      state.sequence,
      state.frame,
    );
  }
}

function startAnywhere(state: AnimationState, random: () => number): void {
  const { sequence } = state;
  if (sequence === null || sequence.frameStep === -1) return;
  state.frame = Math.floor(random() * sequence.frameCount);
  state.cycleDelay -= Math.floor(random() * frameLength(sequence, state.frame));
}

function middleHeight(at: DynamicObjectPlace, width: number, depth: number): number {
  const grid = at.heights(at.plane);
  const west = grid[at.x + (width >> 1)];
  const east = grid[at.x + ((width + 1) >> 1)];
  const south = at.y + (depth >> 1);
  const north = at.y + ((depth + 1) >> 1);
  const height = (column: Int32Array | undefined, y: number) => column?.[y] ?? 0;
  return (
    (height(east, north) + height(west, north) + height(east, south) + height(west, south)) >> 2
  );
}

/**
 * Moves an animation on to a cycle; answers the frame to show, the id of a skeletal animation, or -1 for
 * none. Skeletal animations go on by a frame at each call, and never start over.
 */
export function advanceAnimation(state: AnimationState, loopCycle: number): number {
  const { sequence } = state;
  if (sequence === null) return STILL;
  if (sequence.isSkeletalAnimation) {
    state.frame++;
    if (state.frame < sequence.skeletalLength) return sequence.skeletalId;
    state.sequence = null;
    return STILL;
  }

  let step = (loopCycle - state.cycleDelay) | 0;
  if (step > CATCH_UP_LIMIT && sequence.frameStep > 0) step = CATCH_UP_LIMIT;
  while (step > frameLength(sequence, state.frame)) {
    step -= frameLength(sequence, state.frame);
    state.frame++;
    if (state.frame < sequence.frameCount) continue;
    state.frame -= sequence.frameStep;
    if (state.frame >= 0 && state.frame < sequence.frameCount) continue;
    state.sequence = null;
    return STILL;
  }
  state.cycleDelay = (loopCycle - step) | 0;
  return sequence.primaryFrameIds?.[state.frame] ?? STILL;
}

/** Never less than a tick: an animation without frames has a length below 0. */
const frameLength = (sequence: SequenceDefinition, frame: number): number =>
  Math.max(1, sequence.getFrameLength(frame));
