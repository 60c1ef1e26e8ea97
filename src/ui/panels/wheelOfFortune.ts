// A wheel of fortune with an item on each of its segments. The server says where it stops; the client
// only makes it turn, slower and slower, until it is there.
import type { Wheel } from "../components/widget";

export const WHEEL_SEGMENTS = 10;
export const ARC_LENGTH = 360 / WHEEL_SEGMENTS;

const DEFAULT_ITEMS: readonly number[] = [
  57275, 52325, 608, 786, 93614, 274, 28001, 115111, 36, 28000,
];

/** What the speed is multiplied with in each step: first, and from the cutoff down. */
const INITIAL_DRAG = 0.993;
const LATER_DRAG = 0.988;
// Speeds, in degrees for each step.
const DRAG_CHANGE_CUTOFF = 3.5;
const END_SPIN_CUTOFF = 0.4;
/** How far it turns from the cutoff on. */
const LATER_DISTANCE = (DRAG_CHANGE_CUTOFF - END_SPIN_CUTOFF) / (1 - LATER_DRAG);
/** The wheel stops at least that far from the segment's borders. */
const BORDER = 5;

interface WheelRandom {
  /** Whole turns. */
  turns(): number;
  /** From `low` up to but not including `high`. */
  offset(low: number, high: number): number;
}

const DEFAULT_WHEEL_RANDOM: WheelRandom = {
  turns: () => 3 + Math.floor(4 * Math.random()),
  offset: (low, high) => low + (high - low) * Math.random(),
};

export const newWheel = (): Wheel => ({
  items: DEFAULT_ITEMS,
  angle: 0,
  angleVel: 0,
  drag: INITIAL_DRAG,
  active: false,
});

/** The component's wheel, which it gets when it is first needed. */
export function wheelOf(component: { wheel: Wheel | null }): Wheel {
  component.wheel ??= newWheel();
  return component.wheel;
}

/** Starts a spin from the angle 0 that ends with the item `index` under the marker. */
export function initSpin(
  wheel: Wheel,
  index: number,
  random: WheelRandom = DEFAULT_WHEEL_RANDOM,
): void {
  // Any number names a segment, as if the items went round and round.
  const item = ((index % WHEEL_SEGMENTS) + WHEEL_SEGMENTS) % WHEEL_SEGMENTS;
  const toMarker = 90 + ARC_LENGTH / 2;
  const offset = random.offset(BORDER - ARC_LENGTH / 2, ARC_LENGTH / 2 - BORDER);
  const distance = random.turns() * 360 - toMarker - item * ARC_LENGTH - offset;
  wheel.angle = 0;
  wheel.angleVel = DRAG_CHANGE_CUTOFF + (distance - LATER_DISTANCE) * (1 - INITIAL_DRAG);
  wheel.drag = INITIAL_DRAG;
  wheel.active = true;
}

/** One step of a spin; answers whether it has just ended. */
export function updateWheel(wheel: Wheel): boolean {
  if (!wheel.active) return false;
  if (wheel.angleVel < END_SPIN_CUTOFF) {
    wheel.angleVel = 0;
    wheel.active = false;
    return true;
  }
  if (wheel.angleVel < DRAG_CHANGE_CUTOFF) wheel.drag = LATER_DRAG;
  wheel.angle += wheel.angleVel;
  wheel.angleVel *= wheel.drag;
  return false;
}
