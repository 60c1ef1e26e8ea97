// The tally at a floor's end: first the three amounts are counted, then one modifier after another changes
// the total, last the result is counted.
import { idiv } from "../../../core/vmMath";
import { rescale } from "../Cs2Runtime";
import { SETPOS_ABS_LEFT, SETPOS_ABS_TOP, SETSIZE_2, SETSIZE_ABS } from "../cs2Constants";
import { c, Part, SKIP_BUTTON, TIER_MARKERS } from "./components";
import { type FloorEndScreen, FULL_SIZE, hundredths, tenths } from "./FloorEndScreen";
import { penaltyIconAt, showPenaltyIcons } from "./penaltyIcons";
import { codeTens, codeUnits, Modifier, TIER_BONUS, WHOLE } from "./totals";
import { getvar, getvarpbit, Varc } from "./variables";

interface Phase {
  readonly ticks: number;
  readonly hides?: readonly number[];
  readonly shows?: readonly number[];
  /** One tick, which reaches `percent` of the phase. */
  play?(screen: FloorEndScreen, percent: number, elapsed: number): void;
  /** What stays of the phase when the player skips it, where that isn't its last tick. */
  skip?(screen: FloorEndScreen): void;
  /** There is nothing to see, so it passes three times as fast. */
  isEmpty?(screen: FloorEndScreen): boolean;
}

const RED = 0xa00000;
const HIGHEST_PRESTIGE = 60;
/** Larger results have no second number. */
const SECOND_RESULT_LIMIT = 2_000_000_000;
const TIER_TICKS = 50;
/** The transparency of a marker that isn't lit. */
const DIMMED = 200;
const RESULT_PANEL_WIDTH = 183;
const RESULT_PANEL_HEIGHT = 80;
/** Where the box of the party's penalty comes to rest. */
const UNBALANCED_BOX_Y = 138;

const countAmount = (part: number, amount: number): Phase => ({
  ticks: 50,
  shows: [part],
  play: (screen, percent) => screen.countUp(part, tenths(screen.varc(amount)), percent),
});

const showSign = (part: number): Phase => ({
  ticks: 25,
  shows: [part],
  play: (screen, percent) => screen.fadeIn(part, percent),
});

export const PHASES: readonly Phase[] = [
  { ticks: 25, shows: [192, 17] },
  {
    ticks: 25,
    shows: [Part.FloorRow, Part.FloorText, Part.FloorBurst],
    play(screen) {
      showFloor(screen);
      screen.burst(Part.FloorLight);
    },
  },
  countAmount(Part.FloorAmount, Varc.FloorAmount),
  showSign(Part.FloorSign),
  {
    ticks: 25,
    shows: [Part.PrestigeRow, Part.PrestigeText, Part.PrestigeBurst],
    play(screen) {
      const prestige = Math.min(Math.max(getvarpbit(), getvarpbit()), HIGHEST_PRESTIGE);
      screen.write(Part.PrestigeText, "Prestige ", prestige);
      screen.burst(Part.PrestigeLight);
    },
  },
  countAmount(Part.PrestigeAmount, Varc.PrestigeAmount),
  showSign(Part.PrestigeSign),
  {
    ticks: 25,
    shows: [Part.BaseRow, Part.BaseText, Part.BaseBurst],
    play: (screen) => screen.burst(Part.BaseLight),
  },
  countAmount(Part.BaseAmount, Varc.BaseAmount),
  {
    ticks: 100,
    hides: [Part.AmountsHighlight],
    shows: [Part.Result],
    play: (screen, percent) =>
      screen.countUp(Part.ResultAmount, tenths(screen.varc(Varc.BaseAmount)), percent),
  },

  // The modifiers. Before most of them their row shows for a moment without its number.
  {
    ticks: 50,
    shows: [83, 18, Part.ModifiersHighlight],
    play: (screen) => screen.setTrans(Part.ResultHighlight, 255),
  },
  { ticks: 25, shows: [54] },
  {
    ticks: 150,
    shows: [...TIER_MARKERS, 71, 72, 73, Part.TierText],
    play: playTier,
    skip: skipTier,
  },
  { ticks: 25, shows: [55] },
  {
    ticks: 100,
    shows: [64, Part.RatioText],
    play(screen, percent) {
      const width = rescale(screen.varc(Varc.Ratio), WHOLE, FULL_SIZE);
      screen.setSize(Part.RatioBar, rescale(width, 100, percent), FULL_SIZE, SETSIZE_2);
      screen.modifyTotal(Modifier.Ratio, percent, Part.RatioText);
    },
  },
  { ticks: 25, shows: [56] },
  {
    ticks: 100,
    shows: [Part.CodeDigits, ...Part.CodeSigns, Part.CodeText],
    play(screen, percent) {
      for (const sign of Part.CodeSigns) screen.fadeIn(sign, percent);
      screen.write(Part.CodeDigits, codeTens(screen.state), " : ", codeUnits(screen.state));
      screen.modifyTotal(Modifier.Code, percent, Part.CodeText);
    },
  },
  { ticks: 25, shows: [61] },
  {
    ticks: 50,
    shows: [Part.BonusText],
    play: (screen, percent) => screen.modifyTotal(Modifier.Bonus, percent, Part.BonusText),
  },
  { ticks: 25, shows: [62] },
  {
    ticks: 50,
    shows: [Part.LevelNumber, ...Part.LevelSigns, Part.LevelText],
    play(screen, percent) {
      for (const sign of Part.LevelSigns) screen.fadeIn(sign, percent);
      screen.countUp(Part.LevelNumber, screen.varc(Varc.Level), percent);
      screen.modifyTotal(Modifier.Level, percent, Part.LevelText);
    },
  },
  { ticks: 25, shows: [63] },
  {
    ticks: 25,
    shows: [Part.ReducedText],
    play: (screen, percent) => screen.modifyTotal(Modifier.Reduced, percent, Part.ReducedText),
  },
  { ticks: 25, shows: [65] },
  {
    ticks: 150,
    shows: [66, Part.PenaltyText],
    isEmpty: () => getvarpbit() === 0,
    play(screen, percent, elapsed) {
      showPenaltyIcons(screen, penaltyIconAt(elapsed));
      screen.modifyTotal(Modifier.Penalty, percent, Part.PenaltyText);
    },
    skip(screen) {
      showPenaltyIcons(screen, getvarpbit() - 1);
      screen.modifyTotal(Modifier.Penalty, 100, Part.PenaltyText);
    },
  },
  {
    ticks: 100,
    hides: [Part.ModifiersHighlight],
    shows: [Part.ResultHighlight],
    isEmpty: (screen) => screen.varc(Varc.Unbalanced) <= 0,
    play(screen, percent) {
      const penalty = screen.varc(Varc.Unbalanced);
      if (penalty > 0) {
        screen.show(Part.UnbalancedBox);
        const factor = hundredths((WHOLE - penalty) | 0);
        screen.write(Part.UnbalancedText, "Unbalanced party penalty: x", factor, "%");
      }
      screen.modifyTotal(Modifier.Unbalanced, percent);
    },
  },

  // The result.
  {
    ticks: 200,
    hides: SKIP_BUTTON,
    play(screen, percent) {
      if (percent % 5 === 0) lowerUnbalancedBox(screen);
      const height = rescale(RESULT_PANEL_HEIGHT, 100, percent);
      screen.setSize(Part.ResultPanel, RESULT_PANEL_WIDTH, height, SETSIZE_ABS);
      screen.write(Part.ResultAmount, tenths(screen.resultAmount(percent)), "%");
    },
  },
  {
    ticks: 100,
    play(screen, percent) {
      if (getvar() < SECOND_RESULT_LIMIT) {
        screen.write(Part.SecondResult, hundredths(screen.resultAmount(percent)), "%");
      } else {
        screen.write(Part.SecondResult, "n/a");
      }
    },
  },
];

/** Shows and hides what the phase does, in each of its ticks. */
export function showParts(screen: FloorEndScreen, { hides, shows }: Phase): void {
  if (hides) for (const part of hides) screen.hide(part);
  if (shows) for (const part of shows) screen.show(part);
}

function showFloor(screen: FloorEndScreen): void {
  const floor = screen.varc(Varc.Floor);
  const highest = screen.varc(Varc.HighestFloor);
  screen.write(Part.FloorText, "Floor ", Math.min(floor, highest), ":");
  if (floor < highest) screen.runtime.ifSetColour(c(screen.widget, Part.FloorText), RED);
}

/** The markers light up one after another, as far as the tier goes, each for a third of the phase. */
function playTier(screen: FloorEndScreen, _: number, elapsed: number): void {
  if (codeTens(screen.state) < 3) screen.show(Part.TierNote);
  const marker = idiv(elapsed, TIER_TICKS);
  if (marker > 0 && marker >= screen.varc(Varc.Tier)) return;

  // It goes on from third to third, up to 300. A transparency keeps its low 8 bits, so the later markers
  // light up as the first does.
  const percent = rescale(elapsed + 1, TIER_TICKS, 100);
  const thirds = marker + 1;
  if (marker > 0) {
    const fading = idiv(idiv(percent, thirds) * 255, 100);
    screen.setTrans(TIER_MARKERS[marker - 1], Math.min(DIMMED, fading));
  }
  screen.setTrans(TIER_MARKERS[marker], Math.min(DIMMED, 255 - idiv(percent * 255, 100)));

  const before = TIER_BONUS[marker];
  const bonus = TIER_BONUS[thirds];
  screen.write(Part.TierText, "+", hundredths(idiv(rescale(percent, 100, bonus), thirds)), "%");
  screen.showTotal(WHOLE + before + idiv(rescale(percent, 100, bonus - before), thirds));
}

function skipTier(screen: FloorEndScreen): void {
  const tier = Math.min(Math.max(screen.varc(Varc.Tier), 1), TIER_MARKERS.length);
  screen.setTrans(TIER_MARKERS[tier - 1], 0);
  screen.write(Part.TierText, "+", idiv(TIER_BONUS[tier], 100), "%");
}

function lowerUnbalancedBox({ runtime, widget }: FloorEndScreen): void {
  const box = c(widget, Part.UnbalancedBox);
  const y = runtime.ifGetY(box);
  if (y === UNBALANCED_BOX_Y) return;
  runtime.ifSetPosition(box, runtime.ifGetX(box), y + 1, SETPOS_ABS_LEFT, SETPOS_ABS_TOP);
}
