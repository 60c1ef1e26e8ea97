import type { Tile } from "../packets/packet";

/** In steps, which may go across. */
export const distance = (a: Tile, b: Tile): number =>
  Math.max(Math.abs(a.x - b.x), Math.abs(a.y - b.y));
