import { type Cs2Runtime, rescale } from "../Cs2Runtime";
import type { Cs2State } from "../cs2State";
import type { ComponentLookup } from "../scriptContext";
import { COVERS, Part } from "./components";
import { type FloorEndScreen, floorEndScreen } from "./FloorEndScreen";
import { movePartyPanel } from "./partyPanel";
import { penaltyIconTicks } from "./penaltyIcons";
import { PHASES, showParts } from "./phases";
import { Varc } from "./variables";

const TALLY_TICKS = PHASES.reduce((sum, { ticks }) => sum + ticks, 0);

/** The highlights that pulse one after another, each until a tick of the clock. */
const PULSES = [
  { until: 350, part: Part.AmountsHighlight },
  { until: 400, part: Part.ResultHighlight },
  { until: 1350, part: Part.ModifiersHighlight },
  { until: 1600, part: Part.ResultHighlight },
];
const PULSE_STEP = 7;
const PULSE_MIN = 31;
const PULSE_MAX = 220;

/** One tick of the screen: it appears, counts, and slides the rows of the party. */
export function playTally(rt: Cs2Runtime, state: Cs2State, widget: ComponentLookup): void {
  const screen = floorEndScreen(rt, state, widget);
  const fade = screen.uncover();
  for (const cover of COVERS) screen.setTrans(cover, 255 - fade);
  if (fade === 0 && state.getInt(Varc.Ready) !== 0) count(screen);
  movePartyPanel(rt, state, widget);
}

function count(screen: FloorEndScreen): void {
  const clock = screen.varc(Varc.Clock);
  pulse(screen, clock);
  screen.workOutTotals();
  const passed = playPhase(screen, clock);
  // At the end it rests for as long as the icons of the penalties have taken.
  const end = TALLY_TICKS + penaltyIconTicks();
  screen.state.setInt(Varc.Clock, Math.min(clock + passed, end));
}

/** Answers how many ticks of the clock have passed. */
function playPhase(screen: FloorEndScreen, clock: number): number {
  let start = 0;
  for (const phase of PHASES) {
    const elapsed = clock - start;
    if (elapsed < phase.ticks) {
      showParts(screen, phase);
      phase.play?.(screen, rescale(elapsed + 1, phase.ticks, 100), elapsed);
      return phase.isEmpty?.(screen) ? 3 : 1;
    }
    start += phase.ticks;
  }
  return 1;
}

function pulse(screen: FloorEndScreen, clock: number): void {
  for (let i = 0; i < PULSES.length; i++) {
    const { until, part } = PULSES[i];
    if (clock >= until) continue;
    if (i > 0 && clock === PULSES[i - 1].until) screen.setTrans(PULSES[i - 1].part, 255);
    const trans = screen.trans(part);
    if (trans <= PULSE_MIN) screen.state.setInt(Varc.PulseStep, PULSE_STEP);
    else if (trans > PULSE_MAX) screen.state.setInt(Varc.PulseStep, -PULSE_STEP);
    screen.setTrans(part, trans + screen.varc(Varc.PulseStep));
    return;
  }
}
