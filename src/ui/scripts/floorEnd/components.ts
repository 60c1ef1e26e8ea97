import type { Widget } from "../../components/widget";
import { type ComponentLookup, requireComponent } from "../scriptContext";
import { IF_933 } from "./generated/if933";

/** The components of the screen at a floor's end that scripts handle one by one, by their numbers. */
export const Part = {
  /** All that the screen shows once it is uncovered. */
  Content: 251,

  // The three amounts: a row, its number, and the burst of light before the number is counted.
  FloorRow: 187,
  FloorText: 240,
  FloorAmount: 241,
  FloorBurst: 22,
  FloorLight: 23,
  FloorSign: 190,
  PrestigeRow: 188,
  PrestigeText: 227,
  PrestigeAmount: 228,
  PrestigeBurst: 21,
  PrestigeLight: 24,
  PrestigeSign: 191,
  BaseRow: 189,
  BaseText: 214,
  BaseAmount: 215,
  BaseBurst: 20,
  BaseLight: 25,

  // What pulses while its part of the screen is counted.
  AmountsHighlight: 186,
  ResultHighlight: 37,
  ModifiersHighlight: 53,

  // Each modifier of the total: the text says by how much.
  TierText: 74,
  /** Shown for low codes only. */
  TierNote: 82,
  RatioText: 75,
  RatioBar: 172,
  CodeDigits: 57,
  CodeSigns: [78, 80],
  CodeText: 59,
  BonusText: 76,
  LevelNumber: 58,
  LevelSigns: [79, 81],
  LevelText: 60,
  ReducedText: 77,
  /** The first of fifteen. */
  PenaltyIcons: 146,
  PenaltyText: 67,
  UnbalancedBox: 84,
  UnbalancedText: 94,

  TotalText: 96,
  TotalBar: 112,

  Result: 19,
  ResultAmount: 39,
  /** Unfolds while the result is counted. */
  ResultPanel: 111,
  SecondResult: 41,
} as const;

/** Covers that fade while the screen appears. */
export const COVERS = [297, 298, 299];
export const TIER_MARKERS = [68, 69, 70];
/** With the button that skips the tally, and what belongs to it. */
export const SKIP_BUTTON = [13, 16, 14, 15];

/** The component with a number, which has to be there. */
export function c(widget: ComponentLookup, index: number): Widget {
  if (!(index in IF_933)) throw new RangeError(`interface 933 has no component ${index}`);
  return requireComponent(widget, IF_933[index]);
}
