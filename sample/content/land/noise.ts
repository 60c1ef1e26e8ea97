// Smooth chance, the same every time: for hills, woods and all that should look grown.

/** From 0 to 1, for a tile by itself. */
export function chance(x: number, y: number): number {
  let mixed = Math.imul(x + 101, 0x27d4eb2d) ^ Math.imul(y + 57, 0x165667b1);
  mixed = Math.imul(mixed ^ (mixed >>> 15), 0x2c1b3c6d);
  return ((mixed ^ (mixed >>> 13)) >>> 0) / 2 ** 32;
}

/** From 0 to 1, without a corner at either end. */
export function smooth(t: number): number {
  const within = Math.min(Math.max(t, 0), 1);
  return within * within * (3 - 2 * within);
}

const mix = (a: number, b: number, t: number): number => a + (b - a) * t;

/** From 0 to 1, with hills and hollows about as wide as `size`. */
export function noise(x: number, y: number, size: number): number {
  const left = Math.floor(x / size);
  const bottom = Math.floor(y / size);
  const across = smooth(x / size - left);
  return mix(
    mix(chance(left, bottom), chance(left + 1, bottom), across),
    mix(chance(left, bottom + 1), chance(left + 1, bottom + 1), across),
    smooth(y / size - bottom),
  );
}
