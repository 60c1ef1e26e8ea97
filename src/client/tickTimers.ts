// What the game tick counts: countdowns, what the server was last told about the camera and the focus,
// and short animations of the interface. The page has a cross and a latch of its own; here a host starts
// them, and the countdowns, by writing their fields.
import type { OutboundWriter } from "../protocol/OutboundWriter";
import { CROSS_END, CROSS_STEP } from "../ui/state/clickCross";

/** The least number of ticks from one camera report to the next. */
const CAMERA_PACKET_INTERVAL = 20;
/** The arrow keys, as characters of the key state. */
const CAMERA_KEYS: readonly number[] = [1, 2, 3, 4];
const INVENTORY_LATCH_TICKS = 15;

const CAMERA_OPCODE = 86;
const FOCUS_OPCODE = 3;

export interface TickTimers {
  /** Until the server restarts for an update. It stays at 1 until something clears it. */
  updateMinutes: number;
  broadcastMinutes: number;
  /** Ticks in which a lost connection means a logout, not another login. */
  logoutCountdown: number;
  /** Logged-in ticks. */
  cycleTimer: number;
  /** The cross at the place of a click: its kind, 0 for none, and how far it has got. */
  crossType: number;
  crossIndex: number;
  /** Ticks until the camera may be reported again, and whether there is something to report. */
  cameraCooldown: number;
  cameraDirty: boolean;
  reportedFocus: boolean;
  /** Sets one of the two flags below when it expires: 2 the first, 3 the second; 0 for no latch. */
  inventoryLatchType: number;
  inventoryLatchCycle: number;
  needDrawTabArea: boolean;
  inputTaken: boolean;
}

export const newTickTimerState = (): TickTimers => ({
  updateMinutes: 0,
  broadcastMinutes: 0,
  logoutCountdown: 0,
  cycleTimer: 0,
  crossType: 0,
  crossIndex: 0,
  cameraCooldown: 0,
  cameraDirty: false,
  reportedFocus: false,
  inventoryLatchType: 0,
  inventoryLatchCycle: 0,
  needDrawTabArea: false,
  inputTaken: false,
});

export function advanceCountdowns(state: TickTimers): void {
  if (state.updateMinutes > 1) state.updateMinutes--;
  if (state.broadcastMinutes >= 1) state.broadcastMinutes--;
  if (state.logoutCountdown > 0) state.logoutCountdown--;
}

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
  if (state.crossType !== 0) {
    state.crossIndex += CROSS_STEP;
    if (state.crossIndex >= CROSS_END) state.crossType = 0;
  }
  if (state.inventoryLatchType !== 0) {
    state.inventoryLatchCycle++;
    if (state.inventoryLatchCycle >= INVENTORY_LATCH_TICKS) {
      if (state.inventoryLatchType === 2) state.needDrawTabArea = true;
      if (state.inventoryLatchType === 3) state.inputTaken = true;
      state.inventoryLatchType = 0;
    }
  }
}
