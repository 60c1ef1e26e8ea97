/*
 * Brings the tally to its end in one call: it works out the totals first, then plays PHASES in
 * order, each at its last tick.
 */
import type { Cs2Runtime } from "../Cs2Runtime";
import type { Cs2State } from "../cs2State";
import type { ComponentLookup } from "../scriptContext";
import { COVERS, Part } from "./components";
import { floorEndScreen } from "./FloorEndScreen";
import { showPartyStatus } from "./partyPanel";
import { PHASES, showParts } from "./phases";
import { Varc } from "./variables";

/** Later than any phase. */
const SKIPPED = 2000;

/** Shows at once what the tally would have come to. */
export function skipTally(rt: Cs2Runtime, state: Cs2State, widget: ComponentLookup): void {
  const screen = floorEndScreen(rt, state, widget);
  // The phases add up to 1650 ticks, so at 2000 playPhase finds none left and count pulls the
  // clock back to its end.
  state.setInt(Varc.Clock, SKIPPED);
  screen.uncover();
  for (const cover of COVERS) screen.setTrans(cover, 0);

  screen.workOutTotals();
  for (const phase of PHASES) {
    showParts(screen, phase);
    // At its last tick playTier draws nothing for a tier below 3, hence its own skip.
    if (phase.skip) phase.skip(screen);
    else phase.play?.(screen, 100, phase.ticks - 1);
  }

  screen.setTrans(Part.PrestigeLight, 255);
  screen.setTrans(Part.BaseLight, 0);
  for (const burst of [Part.FloorBurst, Part.PrestigeBurst, Part.BaseBurst]) screen.hide(burst);
  showPartyStatus(rt, state, widget);
}
