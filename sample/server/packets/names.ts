// Player names travel as numbers in base 37: a space, the letters, the digits.

const DIGITS = " abcdefghijklmnopqrstuvwxyz0123456789";
const LONGEST = 12;

/** As much of a name as its number tells: two players whose names have the same number are one. */
export const cutName = (name: string): string => name.slice(0, LONGEST).trim();

export function packName(name: string): bigint {
  const digits = [...cutName(name).toLowerCase()].map((character) => {
    const digit = DIGITS.indexOf(character);
    if (digit < 0) throw new Error(`"${character}" has no place in a name`);
    return BigInt(digit);
  });
  return digits.reduce((packed, digit) => packed * 37n + digit, 0n);
}

export function unpackName(packed: bigint): string {
  let name = "";
  for (let rest = packed; rest > 0n; rest /= 37n) name = DIGITS[Number(rest % 37n)] + name;
  return name;
}
