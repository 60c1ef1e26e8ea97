// The pictures that models wear, by the numbers under which the client finds them.
import type { Texture } from "../encode/texture";

/** The client's own textures come before. */
const FIRST = 94;
export const STRIPED_CLOTH = FIRST;

const SIDE = 64;
const STRIPE = 16;
const STRIPES = [
  [0xb5453a, 0xa63c33],
  [0xf0e2c4, 0xe2d2b2],
];

/** Broad stripes with a fine weave. */
const stripedCloth: Texture = {
  side: SIDE,
  colours: STRIPES.flat(),
  pixels: Array.from({ length: SIDE * SIDE }, (_, at) => {
    const [x, y] = [at % SIDE, Math.floor(at / SIDE)];
    return (Math.floor(x / STRIPE) % 2) * 2 + ((x + y) % 4 === 0 ? 1 : 0);
  }),
};

export const textures = new Map([[STRIPED_CLOTH, stripedCloth]]);
