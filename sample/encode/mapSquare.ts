// The two files of a map square of 64 x 64 tiles: its ground, and the things placed on it.
import { ByteWriter } from "./ByteWriter";

export const SQUARE = 64;
const PLANES = 4;

export interface Ground {
  /** In steps of 1/16 tile above the lowest ground. */
  readonly height: number;
  /** Numbers of the floors' records. */
  readonly underlay: number;
  readonly overlay?: number;
  /** Cuts the overlay from corner to corner: 0 leaves out the north-east, then on clockwise. */
  readonly cut?: number;
  /** Nobody can walk here. */
  readonly blocked?: boolean;
}

// What the fields of a tile begin with.
const FLAT_OVER_LAST_PLANE = 0;
const HEIGHT = 1;
const WHOLE_OVERLAY = 2;
const HALF_OVERLAY = 6;
const FLAGS = 49;
const UNDERLAY = 81;
const BLOCKED = 1;

export function encodeGround(ground: (x: number, y: number) => Ground): Uint8Array {
  const file = new ByteWriter();
  for (let x = 0; x < SQUARE; x++) {
    for (let y = 0; y < SQUARE; y++) {
      const { height, underlay, overlay, cut, blocked } = ground(x, y);
      // Floors are stored one higher than their number, 0 being none.
      if (overlay !== undefined) {
        file.short(cut === undefined ? WHOLE_OVERLAY : HALF_OVERLAY + cut).short(overlay + 1);
      }
      if (blocked) file.short(FLAGS + BLOCKED);
      file.short(UNDERLAY + underlay + 1);
      // A stored 1 would count as 0.
      file.short(HEIGHT).byte(height === 1 ? 2 : height);
    }
  }
  for (let tile = 0; tile < (PLANES - 1) * SQUARE * SQUARE; tile++)
    file.short(FLAT_OVER_LAST_PLANE);
  return file.toBytes();
}

export interface Placement {
  readonly loc: number;
  readonly x: number;
  readonly y: number;
  readonly plane?: number;
  /** Whether it is a wall, a building, a ground decoration… */
  readonly type: number;
  /** In quarter turns. */
  readonly turned?: number;
}

export function encodePlacements(placements: readonly Placement[]): Uint8Array {
  const place = ({ plane = 0, x, y }: Placement) => (plane << 12) | (x << 6) | y;
  const file = new ByteWriter();
  let lastLoc = -1;
  for (const loc of [...new Set(placements.map((placement) => placement.loc))].sort(
    (a, b) => a - b,
  )) {
    file.smart(loc - lastLoc);
    lastLoc = loc;
    let lastPlace = 0;
    const same = placements.filter((placement) => placement.loc === loc);
    for (const placement of same.sort((a, b) => place(a) - place(b))) {
      const { type, turned = 0 } = placement;
      file.smart(place(placement) - lastPlace + 1).byte((type << 2) | turned);
      lastPlace = place(placement);
    }
    file.smart(0);
  }
  return file.smart(0).toBytes();
}
