// What the server says of the party at a floor's end shows at once: the names, the titles and how each
// member stands.
import type { Cs2Runtime } from "../Cs2Runtime";
import type { Cs2State } from "../cs2State";
import type { ComponentLookup } from "../scriptContext";
import { c } from "./components";
import type { PartySlot } from "./party";
import { script2276 } from "./partySlots";

const STATUS_COLOURS = [0xffb400, 0x00ff00, 0xff0000];

export function showName(
  rt: Cs2Runtime,
  state: Cs2State,
  widget: ComponentLookup,
  { name, nameVarc, occupied }: PartySlot,
): void {
  if (state.getInt(occupied) === 1) rt.ifSetText(c(widget, name), state.getString(nameVarc));
}

/** Titles count from 0. */
export function showTitle(
  rt: Cs2Runtime,
  state: Cs2State,
  widget: ComponentLookup,
  { name, occupied, titleVarc }: PartySlot,
  title: number,
): void {
  const component = c(widget, name + 1 + title);
  script2276(rt, component, state.getInt(occupied), state.getInt(titleVarc + title));
}

export function showStatus(
  rt: Cs2Runtime,
  state: Cs2State,
  widget: ComponentLookup,
  { statusMark, statusVarc }: PartySlot,
): void {
  const colour = STATUS_COLOURS[state.getInt(statusVarc)];
  if (colour !== undefined) rt.ifSetColour(c(widget, statusMark), colour);
}
