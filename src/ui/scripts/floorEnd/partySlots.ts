// The members of the party at the end of a dungeon floor: their names, their titles, and which of their
// rows is open.
import type { Widget } from "../../components/widget";
import type { Cs2Runtime } from "../Cs2Runtime";
import type { Cs2State } from "../cs2State";
import { CS2_TITLE_CATEGORIES, CS2_TITLES } from "../generated/cs2Enums";
import { IF_933 } from "../generated/if933";
import { type ComponentLookup, c2 } from "../scriptContext";

const TITLES_PER_MEMBER = 6;
const OPEN_SLOT_VARC = 1184;
const FIRST_OCCUPIED_VARC = 1198;
/** By the title's category. */
const TITLE_COLOURS = [0xa00000, 0x909000, 0x00a000];
/** The rows that open on a click, by slot. */
const ROWS = [265, 266, 276, 286, 296].map((row) => IF_933[row]);

/** Writes a member's name and titles into components that follow each other, or clears them. */
function partySlot(
  runtime: Cs2Runtime,
  state: Cs2State,
  widget: ComponentLookup,
  occupiedVarc: number,
  nameVarc: number,
  firstTitleVarc: number,
  firstComponent: number,
): void {
  const occupied = state.getInt(occupiedVarc) === 1;
  runtime.ifSetText(c2(widget, IF_933[firstComponent]), occupied ? state.getString(nameVarc) : "");
  for (let i = 0; i < TITLES_PER_MEMBER; i++) {
    const title = occupied ? titleOf(state.getInt(firstTitleVarc + i)) : "";
    runtime.ifSetText(c2(widget, IF_933[firstComponent + 1 + i]), title);
  }
}

/** Null for a number that stands for none. */
const titleOf = (index: number): string | null => CS2_TITLES[index] ?? null;

const filler =
  (...slot: [occupiedVarc: number, nameVarc: number, titleVarc: number, component: number]) =>
  (runtime: Cs2Runtime, state: Cs2State, widget: ComponentLookup): void =>
    partySlot(runtime, state, widget, ...slot);

export const script2278 = filler(1198, 310, 1203, 309);
export const script2938 = filler(1199, 311, 1209, 267);
export const script3184 = filler(1200, 312, 1215, 277);
export const script3248 = filler(1201, 313, 1221, 287);
export const script3257 = filler(1202, 314, 1227, 301);

/** Writes one title in the colour of its kind. */
export function script2276(
  runtime: Cs2Runtime,
  component: Widget,
  occupied: number,
  titleIndex: number,
): void {
  if (occupied !== 1) {
    runtime.ifSetText(component, "");
    return;
  }
  runtime.ifSetText(component, titleOf(titleIndex));
  const category = CS2_TITLE_CATEGORIES[titleIndex];
  if (category !== undefined) runtime.ifSetColour(component, TITLE_COLOURS[category]);
}

/** A click on a member's row opens it, or closes the one that is open. */
export function script3272(state: Cs2State, component: Widget): void {
  const index = ROWS.indexOf(component.id);
  if (index === -1) return;
  const slot = index + 1;
  const opens =
    state.getInt(OPEN_SLOT_VARC) !== slot && state.getInt(FIRST_OCCUPIED_VARC + index) === 1;
  state.setInt(OPEN_SLOT_VARC, opens ? slot : 0);
}
