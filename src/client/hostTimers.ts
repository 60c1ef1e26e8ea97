// Only another host than the page starts what is counted here, by writing the fields: countdowns, and short
// animations of the interface. The page has a cross and a latch of its own.
import { CROSS_END, CROSS_STEP } from "../ui/state/clickCross";

const INVENTORY_LATCH_TICKS = 15;

export interface HostTimers {
  /** Until the server restarts for an update. It stays at 1 until something clears it. */
  updateMinutes: number;
  broadcastMinutes: number;
  /** Ticks in which a lost connection means a logout, not another login. */
  logoutCountdown: number;
  /** The cross at the place of a click: its kind, 0 for none, and how far it has got. */
  crossType: number;
  crossIndex: number;
  /** Sets one of the two flags below when it expires: 2 the first, 3 the second; 0 for no latch. */
  inventoryLatchType: number;
  inventoryLatchCycle: number;
  needDrawTabArea: boolean;
  inputTaken: boolean;
}

export const newHostTimers = (): HostTimers => ({
  updateMinutes: 0,
  broadcastMinutes: 0,
  logoutCountdown: 0,
  crossType: 0,
  crossIndex: 0,
  inventoryLatchType: 0,
  inventoryLatchCycle: 0,
  needDrawTabArea: false,
  inputTaken: false,
});

export function advanceCountdowns(state: HostTimers): void {
  if (state.updateMinutes > 1) state.updateMinutes--;
  if (state.broadcastMinutes >= 1) state.broadcastMinutes--;
  if (state.logoutCountdown > 0) state.logoutCountdown--;
}

export function advanceCrossAndLatch(state: HostTimers): void {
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
