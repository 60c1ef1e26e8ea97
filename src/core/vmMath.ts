// Fixed-width arithmetic: the conversions, the division and the number text that the game's data and
// its server count on, bit for bit.

export const INT_MAX = 2147483647;
export const INT_MIN = -2147483648;

/** Truncates toward zero and saturates at the 32-bit limits; NaN gives 0. */
export function toVmInt(value: number): number {
  if (value >= INT_MAX) return INT_MAX;
  if (value <= INT_MIN) return INT_MIN;
  return value | 0;
}

/** The low 16 bits as a signed number. */
export function toVmShort(value: number): number {
  return (value << 16) >> 16;
}

/** The low 8 bits as a signed number. */
export function toVmByte(value: number): number {
  return (value << 24) >> 24;
}

/** Divides two 32-bit integers, truncating toward zero; the quotient wraps to 32 bits. */
export function idiv(numerator: number, denominator: number): number {
  if (denominator === 0) throw new RangeError("/ by zero");
  return (numerator / denominator) | 0;
}

/** A double as text: always with a decimal point, and as "1.5E7" outside 0.001 to 10^7. */
export function vmDoubleString(value: number): string {
  if (Number.isNaN(value)) return "NaN";
  const sign = value < 0 || Object.is(value, -0) ? "-" : "";
  const magnitude = Math.abs(value);
  if (magnitude === Number.POSITIVE_INFINITY) return `${sign}Infinity`;
  if (magnitude === 0 || (magnitude >= 0.001 && magnitude < 1e7)) {
    return sign + withDecimalPoint(String(magnitude));
  }
  const [mantissa = "", exponent = ""] = magnitude.toExponential().split("e");
  return `${sign}${withDecimalPoint(mantissa)}E${exponent.replace("+", "")}`;
}

function withDecimalPoint(digits: string): string {
  return digits.includes(".") ? digits : `${digits}.0`;
}

export const clampByte = (value: number): number => Math.min(255, Math.max(0, value));
