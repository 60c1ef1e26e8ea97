// What the result is multiplied by: one modifier after another changes the total, in parts of 10,000.
import { idiv } from "../../../core/vmMath";
import { rescale } from "../Cs2Runtime";
import type { Cs2State } from "../cs2State";
import { getvarpbit, Varc } from "./variables";

export const WHOLE = 10_000;

/** The modifiers in their order. */
export const Modifier = {
  Tier: 0,
  Ratio: 1,
  Code: 2,
  Bonus: 3,
  Level: 4,
  Reduced: 5,
  Penalty: 6,
  Unbalanced: 7,
} as const;

/** By tier; each includes the one before it. */
export const TIER_BONUS = [0, 0, 792, 1583];
const FULL_RATIO = 1267;

/** By the code's first digit, then by its second. */
const CODE_BONUS: Readonly<Record<number, readonly number[]>> = {
  2: [0, -760, 507],
  3: [0, -1520, 190, 950],
  4: [0, -2280, -760, 633, 1457],
  5: [0, -3040, -1267, 380, 1140, 1900],
};

const LEVEL_FACTORS = [WHOLE, 5000, 5500, 6000, 6500, 7000];
const REDUCED_FACTOR = 9500;
const PENALTY = 1000;
const MAX_PENALTIES = 6;

export const codeTens = (state: Cs2State): number => idiv(state.getInt(Varc.Code), 10);
export const codeUnits = (state: Cs2State): number =>
  state.getInt(Varc.Code) - 10 * codeTens(state);

/** Fills in the total after each modifier; the array wraps what is too large. */
export function workOutTotals(state: Cs2State, totals: Int32Array): void {
  const ratioBonus = rescale(state.getInt(Varc.Ratio), WHOLE, FULL_RATIO);
  const codeBonus = CODE_BONUS[codeTens(state)]?.[codeUnits(state)] ?? 0;
  const levelFactor = LEVEL_FACTORS[state.getInt(Varc.Level)] ?? WHOLE;
  const reducedFactor = state.getInt(Varc.Reduced) === 1 ? REDUCED_FACTOR : WHOLE;
  const penaltyFactor = WHOLE - PENALTY * Math.min(getvarpbit(), MAX_PENALTIES);
  const unbalancedFactor = WHOLE - state.getInt(Varc.Unbalanced);

  totals[Modifier.Tier] = WHOLE + (TIER_BONUS[state.getInt(Varc.Tier)] ?? 0);
  totals[Modifier.Ratio] = totals[Modifier.Tier] + ratioBonus;
  totals[Modifier.Code] = totals[Modifier.Ratio] + codeBonus;
  totals[Modifier.Bonus] = totals[Modifier.Code] + state.getInt(Varc.Bonus);
  totals[Modifier.Level] = rescale(totals[Modifier.Bonus], WHOLE, levelFactor);
  totals[Modifier.Reduced] = rescale(totals[Modifier.Level], WHOLE, reducedFactor);
  totals[Modifier.Penalty] = rescale(totals[Modifier.Reduced], WHOLE, penaltyFactor);
  totals[Modifier.Unbalanced] = rescale(totals[Modifier.Penalty], WHOLE, unbalancedFactor | 0);
}
