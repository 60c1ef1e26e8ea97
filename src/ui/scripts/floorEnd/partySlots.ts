// The members of the party at the end of a dungeon floor: their names, their titles, and which of their
// rows is open.
import type { Widget } from "../../components/widget";
import type { Cs2Runtime } from "../Cs2Runtime";
import type { Cs2State } from "../cs2State";
import { CS2_TITLE_CATEGORIES, CS2_TITLES } from "../generated/cs2Enums";
import type { ComponentLookup } from "../scriptContext";
import { c } from "./components";
import { IF_933 } from "./generated/if933";
import { PARTY, type PartySlot } from "./party";
import { Varc } from "./variables";

export const TITLES_PER_MEMBER = 6;
/** By the title's category. */
const TITLE_COLOURS = [0xa00000, 0x909000, 0x00a000];

/** Writes a member's name and titles, or clears them when nobody is there. */
export function partySlot(
  runtime: Cs2Runtime,
  state: Cs2State,
  widget: ComponentLookup,
  { name, nameVarc, occupied, titleVarc }: PartySlot,
): void {
  const isOccupied = state.getInt(occupied) === 1;
  runtime.ifSetText(c(widget, name), isOccupied ? state.getString(nameVarc) : "");
  for (let i = 0; i < TITLES_PER_MEMBER; i++) {
    const title = isOccupied ? titleOf(state.getInt(titleVarc + i)) : "";
    runtime.ifSetText(c(widget, name + 1 + i), title);
  }
}

/** Null for a number that stands for none. */
const titleOf = (index: number): string | null => CS2_TITLES[index] ?? null;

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
  const index = PARTY.findIndex(({ row }) => IF_933[row] === component.id);
  if (index === -1) return;
  const slot = index + 1;
  const opens = state.getInt(Varc.OpenSlot) !== slot && state.getInt(PARTY[index].occupied) === 1;
  state.setInt(Varc.OpenSlot, opens ? slot : 0);
}
