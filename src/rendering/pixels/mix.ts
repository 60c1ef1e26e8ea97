/** Mixes two pixels at a weight of 0 to 256; the top byte comes out as 0 or 255. */
export function mix(over: number, under: number, weight: number): number {
  const rest = 256 - weight;
  const redBlue = Math.imul(over & 0xff00ff, weight) + Math.imul(under & 0xff00ff, rest);
  const green = Math.imul(over & 0xff00, weight) + Math.imul(under & 0xff00, rest);
  return ((redBlue & 0xff00ff00) | (green & 0xff0000)) >> 8;
}
