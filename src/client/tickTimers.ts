// What the game tick counts, and what the server was last told about the camera and the focus.
import type { OutboundWriter } from "../protocol/OutboundWriter";
import { advanceCrossAndLatch, type HostTimers, newHostTimers } from "./hostTimers";

/** The least number of ticks from one camera report to the next. */
const CAMERA_PACKET_INTERVAL = 20;
/** The arrow keys, as characters of the key state. */
const CAMERA_KEYS: readonly number[] = [1, 2, 3, 4];

const CAMERA_OPCODE = 86;
const FOCUS_OPCODE = 3;

export interface TickTimers extends HostTimers {
  /** Logged-in ticks. */
  cycleTimer: number;
  /** Ticks until the camera may be reported again, and whether there is something to report. */
  cameraCooldown: number;
  cameraDirty: boolean;
  reportedFocus: boolean;
}

export const newTickTimerState = (): TickTimers => ({
  ...newHostTimers(),
  cycleTimer: 0,
  cameraCooldown: 0,
  cameraDirty: false,
  reportedFocus: false,
});

/** Tells the server where the camera looks once an arrow key has turned it; answers whether it did. */
export function reportCamera(
  state: TickTimers,
  out: OutboundWriter,
  keyArray: ArrayLike<number>,
  pitch: number,
  yaw: number,
): boolean {
  if (state.cameraCooldown > 0) state.cameraCooldown--;
  if (CAMERA_KEYS.some((key) => keyArray[key] === 1)) state.cameraDirty = true;
  if (!state.cameraDirty || state.cameraCooldown > 0) return false;
  state.cameraCooldown = CAMERA_PACKET_INTERVAL;
  state.cameraDirty = false;
  out.sendFixed(CAMERA_OPCODE, (body) => body.writeShort(pitch).writeShortAdd(yaw));
  return true;
}

/** Tells the server when the page gains or loses the focus; answers whether it did. */
export function reportFocus(state: TickTimers, out: OutboundWriter, hasFocus: boolean): boolean {
  if (hasFocus === state.reportedFocus) return false;
  state.reportedFocus = hasFocus;
  out.sendFixed(FOCUS_OPCODE, (body) => body.writeByte(hasFocus ? 1 : 0));
  return true;
}

export function advanceAnimations(state: TickTimers): void {
  state.cycleTimer = (state.cycleTimer + 1) | 0;
  advanceCrossAndLatch(state);
}
