// The player's variables ("varps"): numbers that the server sets, and that interfaces, settings and locs
// read. A varbit is a part of one.
import { VARBIT_MASKS, type VarbitDefinition } from "../../definitions/varbit";
import type { InterfaceStackState } from "../state/interfaceStack";

export const VARP_COUNT = 9000;

/** The varps that say which curses belong to the quick ones. */
const QUICK_CURSE_CONFIG_BASE = 630;
const QUICK_CURSE_CONFIG_LAST = 649;

const NONE = -1;

export interface VarpState {
  /** The varps: every reader and writer uses this array itself. */
  readonly settings: Int32Array;
  /** What the server last sent for each, whatever the client has made of it since. */
  readonly configs: Int32Array;
  /** 1 for each curse that is switched on with the quick ones. */
  readonly quickCurses: number[];
  readonly stack: Pick<InterfaceStackState, "dialogId" | "inputTaken" | "needDrawTabArea">;
}

export interface VarpStages {
  varbit(id: number): Pick<VarbitDefinition, "setting" | "start" | "end"> | null;
  /** Acts on a varp that holds one of the client's options. */
  handleActions?(index: number): void;
  /** Hears of every varp that the server sends whole, for a host that watches them. */
  varpObserver?(index: number, value: number): void;
}

export function setVarpByte(
  state: VarpState,
  index: number,
  value: number,
  stages: VarpStages,
): void {
  stages.varpObserver?.(index, value);
  if (index >= QUICK_CURSE_CONFIG_BASE && index <= QUICK_CURSE_CONFIG_LAST) {
    state.quickCurses[index - QUICK_CURSE_CONFIG_BASE] = value === 1 ? 1 : 0;
  }
  if (index >= VARP_COUNT) return;
  state.configs[index] = value;
  applyVarp(state, index, value, stages);
}

export function setVarpInt(
  state: VarpState,
  index: number,
  value: number,
  stages: VarpStages,
): void {
  if (!(index >= 0 && index < VARP_COUNT)) {
    throw new RangeError(`varp ${index} is outside the ${VARP_COUNT} varps`);
  }
  state.configs[index] = value;
  stages.varpObserver?.(index, value);
  applyVarp(state, index, value, stages);
}

/** Sets some bits of a varp; a value that they can't hold counts as 0. */
export function setVarbit(state: VarpState, id: number, value: number, stages: VarpStages): void {
  const varbit = stages.varbit(id);
  if (!varbit) throw new Error(`varbit ${id} can't be read`);
  const { setting, start, end } = varbit;
  const size = end - start;
  if (setting >= VARP_COUNT || size < 0 || size >= VARBIT_MASKS.length) return;
  const mask = VARBIT_MASKS[size];
  // The mask of all 32 bits is -1, and lets everything through.
  const fits = mask === -1 || (value >= 0 && value <= mask);
  const others = state.settings[setting] & ~(mask << start);
  applyVarp(state, setting, others | ((fits ? value : 0) << start), stages);
}

/** Stores a varp that changes, and lets everything that shows it follow. */
export function applyVarp(
  state: VarpState,
  index: number,
  value: number,
  stages: Pick<VarpStages, "handleActions">,
): void {
  const { settings, stack } = state;
  if (settings[index] === value) return;
  settings[index] = value;
  stages.handleActions?.(index);
  stack.needDrawTabArea = true;
  if (stack.dialogId !== NONE) stack.inputTaken = true;
}
