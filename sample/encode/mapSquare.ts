// The two files of a map square of 64 x 64 tiles: its ground, and the things placed on it.
import { ByteWriter } from "./ByteWriter";

export const SQUARE = 64;
const PLANES = 4;

/** What is special about a tile; together they are a sum. */
export const MARK = {
  /** Nobody can walk here. */
  blocked: 1,
  /** On the first upper plane: one walks there as if it were the ground. */
  bridge: 2,
  /** A roof lies above, which is left out while the player is below it. */
  roofed: 4,
  /** On upper planes: seen from below, too. */
  alwaysShown: 8,
} as const;

/** How an overlay covers its tile; other than whole, turned by quarters from the south-west on. */
export const COVER = { whole: 0, half: 6, corner: 7, allButCorner: 8 } as const;

export interface Overlay {
  /** The number of the floor's record. */
  readonly floor: number;
  readonly cover?: number;
  readonly turned?: number;
}

export interface Ground {
  /**
   * Of the south-western corner, in steps of 1/16 tile: above the lowest ground, or above the plane
   * below. Upper planes lie a storey above that one unless they say otherwise.
   */
  readonly height?: number;
  /** The number of the floor's record. */
  readonly underlay?: number;
  readonly overlay?: Overlay;
  readonly marks?: number;
}

// What the fields of a tile begin with.
const A_STOREY_UP = 0;
const HEIGHT = 1;
const FIRST_OVERLAY = 2;
const MARKS = 49;
const UNDERLAY = 81;

export function encodeGround(
  ground: (plane: number, x: number, y: number) => Ground | undefined,
): Uint8Array {
  const file = new ByteWriter();
  for (let plane = 0; plane < PLANES; plane++) {
    for (let x = 0; x < SQUARE; x++) {
      for (let y = 0; y < SQUARE; y++) writeTile(file, ground(plane, x, y) ?? {});
    }
  }
  return file.toBytes();
}

function writeTile(file: ByteWriter, { height, underlay, overlay, marks = 0 }: Ground): void {
  // Floors are stored one higher than their number, 0 being none.
  if (overlay) {
    const { floor, cover = COVER.whole, turned = 0 } = overlay;
    file.short(FIRST_OVERLAY + cover * 4 + turned).short(floor + 1);
  }
  if (marks !== 0) file.short(MARKS + marks);
  if (underlay !== undefined) file.short(UNDERLAY + underlay + 1);
  if (height === undefined) file.short(A_STOREY_UP);
  // A stored 1 would count as 0.
  else file.short(HEIGHT).byte(height === 1 ? 2 : height);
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
