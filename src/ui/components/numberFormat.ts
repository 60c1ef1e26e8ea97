// Amounts, levels and other numbers as interfaces write them.
import { INT_MAX, INT_MIN } from "../../core/vmMath";

const THOUSAND = 1000;
const MILLION = 1_000_000;
/** From here on a number says no more than that it is large. */
const MAX_DISPLAYED = 999_999_999;

/** With a comma before every three digits. */
export const groupThousands = (value: number): string =>
  String(value).replace(/\B(?=(?:\d{3})+$)/g, ",");

/** The same for digits that are text already; a sign counts as one of them. */
export const insertCommasToNumber = (digits: string): string =>
  digits.replace(/(?<=.)(?=(?:.{3})+$)/g, ",");

/** With room for a sign in front. */
export const groupThousandsSpaced = (value: number): string =>
  (value < 0 ? "" : " ") + groupThousands(value);

/** What a value script computed, shortened. */
export function formatNumberToLetter(value: number): string {
  const number = value | 0;
  if (number < 0) return "?";
  if (number < 10_000) return String(number);
  if (number < 10_000_000) return `${Math.trunc(number / THOUSAND)}K`;
  return number < MAX_DISPLAYED ? `${Math.trunc(number / MILLION)}M` : "*";
}

/** The same in full. */
export const interfaceIntToString = (value: number): string =>
  (value | 0) < MAX_DISPLAYED ? String(value | 0) : "*";

/** The amount of a stack of items, as it stands over its icon. */
export function intToKOrMil(value: number): string {
  const amount = value | 0;
  if (amount < 100_000) return String(amount);
  if (amount < 10_000_000) return `${Math.trunc(amount / THOUSAND)}K`;
  return `${Math.trunc(amount / MILLION)}M`;
}

/** What colour that has. */
export function amountColour(amount: number): number {
  if (amount < 100_000) return 0xffff00;
  return amount < 10_000_000 ? 0xffffff : 0x00ff80;
}

const AMOUNT_UNITS: readonly (readonly [from: bigint, unit: bigint, letter: string])[] = [
  [10n ** 18n, 10n ** 18n, "QT"],
  [10n ** 15n, 10n ** 15n, "QD"],
  [10n ** 12n, 10n ** 12n, "T"],
  [10n ** 9n, 10n ** 9n, "B"],
  [10n ** 6n, 10n ** 6n, "M"],
  [10n ** 5n, 10n ** 3n, "K"],
];

/** A whole amount of up to 64 bits, shortened. One that has become too large for them is negative. */
export function abbreviateAmount(value: number | bigint): string {
  const amount = BigInt(value);
  if (amount < 0n) return "Too high!";
  const scale = AMOUNT_UNITS.find(([from]) => amount >= from);
  return scale ? `${amount / scale[1]}${scale[2]}` : String(amount);
}

/** The amount after an item's name, short and, when that cuts anything off, in full. */
export function intToKOrMilLongName(value: number): string {
  const full = groupThousands(value | 0);
  if (full.length > 8) return ` <col=65280>${full.slice(0, -8)} million <col=ffffff>(${full})`;
  if (full.length > 4) return ` <col=65535>${full.slice(0, -4)}K <col=ffffff>(${full})`;
  return ` ${full}`;
}

/** The same in script-driven interfaces. */
export function formatAmount(value: number): string {
  const full = groupThousands(value);
  if (full.length > 9) return ` <col=00ff80>${full.slice(0, -8)}M (${full})</col>`;
  if (full.length > 6) return ` <col=ffffff>${full.slice(0, -4)}K (${full})</col>`;
  return ` <col=ffff00>${full}</col>`;
}

/** A whole number of 32 bits with an optional sign; null for any other text. */
export function parseVmInt(text: string): number | null {
  if (!/^[+-]?\d+$/.test(text)) return null;
  const value = Number(text);
  return value >= INT_MIN && value <= INT_MAX ? value : null;
}
