// Reproducible bytes for the decoders' tests.

/** A generator of whole numbers from 0 up to, not including, `limit`: the same for the same seed. */
export function seededRandom(seed: number): (limit: number) => number {
  let state = seed;
  return (limit) => {
    state = (Math.imul(state, 1_103_515_245) + 12_345) | 0;
    return Math.floor(((state >>> 8) * limit) / 2 ** 24);
  };
}

export function noise(size: number, seed = 1): Uint8Array {
  const random = seededRandom(seed);
  return Uint8Array.from({ length: size }, () => random(256));
}

/** Text-like words, repeats from near and far, runs of one byte and noise, in turn. */
export function mixedData(size: number, seed = 1): Uint8Array {
  const random = seededRandom(seed);
  const data = new Uint8Array(size);
  let pos = 0;
  while (pos < size) {
    const end = Math.min(size, pos + 1 + random(random(8) === 0 ? 600 : 60));
    const kind = random(4);
    const byte = random(256);
    const distance = 1 + random(Math.min(pos, 40_000) + 1);
    for (; pos < end; pos++) {
      if (kind === 0) data[pos] = 97 + (random(26) & random(26));
      else if (kind === 1) data[pos] = pos < distance ? 0 : data[pos - distance];
      else if (kind === 2) data[pos] = byte;
      else data[pos] = random(256);
    }
  }
  return data;
}
