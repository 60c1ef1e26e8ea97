// The rows of the party at a floor's end lie one below the other. At most one is open; when another opens,
// all slide to their new places.
import type { Cs2Runtime } from "../Cs2Runtime";
import { SETPOS_ABS_LEFT, SETPOS_ABS_TOP, SETSIZE_2, SETSIZE_ABS } from "../cs2Constants";
import type { Cs2State } from "../cs2State";
import type { ComponentLookup } from "../scriptContext";
import { c } from "./components";
import { FULL_SIZE } from "./FloorEndScreen";
import { PARTY, type PartySlot } from "./party";
import { Varc } from "./variables";

const ROW_X = 1;
const TOP = 4;
const BOTTOM = 255;
const CLOSED_HEIGHT = 18;
const MAX_OPEN_HEIGHT = 105;
/** Of every row while none is open. */
const EVEN_HEIGHT = 48;
const ROW_GAP = 2;
/** The gap below a row that is seen, while none is open. */
const EVEN_GAP = 5;
const STEP = 2;

const CLOSED_ARROW = 2851;
const OPEN_ARROW = 2852;

const isOccupied = (state: Cs2State, { occupied }: PartySlot): boolean =>
  state.getInt(occupied) === 1;

/** Slides the rows a little further. */
export function movePartyPanel(rt: Cs2Runtime, state: Cs2State, widget: ComponentLookup): void {
  const open = state.getInt(Varc.OpenSlot);
  if (open >= 0 && open <= PARTY.length) {
    placeRows(rt, state, widget, open);
    sizeRows(rt, widget, open);
  }
  trimLastRow(rt, state, widget);
}

function placeRows(rt: Cs2Runtime, state: Cs2State, widget: ComponentLookup, open: number): void {
  let members = 0;
  for (const { occupied } of PARTY) members += state.getInt(occupied);
  const openHeight = Math.min(BOTTOM - CLOSED_HEIGHT * members, MAX_OPEN_HEIGHT);

  let target = TOP;
  for (let i = 0; i < PARTY.length; i++) {
    const slot = PARTY[i];
    const row = c(widget, slot.row);
    const isOpen = open === i + 1;
    const y = stepTowards(target, rt.ifGetY(row));
    rt.ifSetPosition(row, ROW_X, y, SETPOS_ABS_LEFT, SETPOS_ABS_TOP);

    const arrow = c(widget, slot.arrow);
    if (isOpen) {
      rt.ifSetOp(row, 1, "Shrink");
      rt.ifSetGraphic(arrow, OPEN_ARROW);
    } else if (isOccupied(state, slot)) {
      rt.ifSetHide(row, false);
      rt.ifSetOp(row, 1, "Expand");
      rt.ifSetGraphic(arrow, CLOSED_ARROW);
    } else {
      rt.ifSetHide(row, true);
      rt.ifSetOp(row, 1, "");
    }
    if (slot.divider !== null) rt.ifSetHide(c(widget, slot.divider), !isOccupied(state, slot));

    if (!isOccupied(state, slot)) continue;
    const height = open === 0 ? EVEN_HEIGHT : isOpen ? openHeight : CLOSED_HEIGHT;
    target += height + ROW_GAP;
  }
}

/** Each row reaches down to the next one. */
function sizeRows(rt: Cs2Runtime, widget: ComponentLookup, open: number): void {
  const gap = open === 0 ? EVEN_GAP : ROW_GAP;
  for (let i = 0; i < PARTY.length; i++) {
    const row = c(widget, PARTY[i].row);
    const end = i + 1 < PARTY.length ? rt.ifGetY(c(widget, PARTY[i + 1].row)) : BOTTOM;
    const height = stepTowards(end - rt.ifGetY(row) - gap, rt.ifGetHeight(row));
    rt.ifSetSize(row, FULL_SIZE, height, SETSIZE_2, SETSIZE_ABS);
  }
}

function trimLastRow(rt: Cs2Runtime, state: Cs2State, widget: ComponentLookup): void {
  for (let i = PARTY.length - 1; i >= 0; i--) {
    if (!isOccupied(state, PARTY[i])) continue;
    const row = c(widget, PARTY[i].row);
    rt.ifSetSize(row, FULL_SIZE, rt.ifGetHeight(row) - 1, SETSIZE_2, SETSIZE_ABS);
    return;
  }
}

const stepTowards = (target: number, current: number): number =>
  Math.min(Math.max(target, current - STEP), current + STEP);

/** Shows how each member stands to the next floor. */
export function showPartyStatus(rt: Cs2Runtime, state: Cs2State, widget: ComponentLookup): void {
  for (const slot of PARTY) {
    if (!isOccupied(state, slot)) continue;
    rt.ifSetHide(c(widget, slot.statusButton), false);
    rt.ifSetHide(c(widget, slot.statusMark), false);
  }
}
