// Models colour their faces by hue, saturation and lightness, packed into 16 bits.

export function packColour(rgb: number): number {
  const [red, green, blue] = [16, 8, 0].map((shift) => ((rgb >> shift) & 255) / 255);
  const most = Math.max(red, green, blue);
  const least = Math.min(red, green, blue);
  const spread = most - least;
  const lightness = (most + least) / 2;
  const saturation = spread === 0 ? 0 : spread / (1 - Math.abs(2 * lightness - 1));
  const sixth = spread === 0 ? 0 : sixths(red, green, blue, most, spread);
  // When red is strongest and blue exceeds green, the sixth is negative and wraps round: -1
  // becomes 5, which gives hue 53. The remainder stays below 6, so the hue never passes 63 and
  // fits its six bits.
  const hue = Math.floor((((sixth + 6) % 6) / 6) * 64);
  // Pure red, 0xff0000, has hue 0, saturation 7 and lightness 64, packed as 960.
  return (hue << 10) | (Math.round(saturation * 7) << 7) | Math.round(lightness * 127);
}

function sixths(red: number, green: number, blue: number, most: number, spread: number): number {
  if (most === red) return (green - blue) / spread;
  if (most === green) return 2 + (blue - red) / spread;
  return 4 + (red - green) / spread;
}
