// How far the walk is with a tile, as the bits of one number, so that the walk's many questions about
// neighbours are one load each. A tile that is finished, or takes no part in the frame, has the state 0.
import { TileSide } from "./tileSides";

/** In the lowest bits, the sides that lie farther from the camera. */
export const ALL_SIDES = TileSide.WEST | TileSide.NORTH | TileSide.EAST | TileSide.SOUTH;
export const UNFINISHED = 16;
/** The ground is yet to be drawn. */
export const GROUND_DUE = 32;
/** Things on the tile are yet to be drawn. */
export const THINGS_DUE = 64;
/** The ground is due, and nothing else. */
export const BARE = 128;

/** On these sides things go on to the next tile. */
const SHARED_SHIFT = 8;
/** The two sides that a held wall touches. */
const HELD_SHIFT = 12;
/** The one of them, if any, to which things in front of the wall go on. */
const FRONT_SHIFT = 16;

export const newTileState = (fartherSides: number, sharedSides: number, due: number): number =>
  UNFINISHED | GROUND_DUE | due | fartherSides | (sharedSides << SHARED_SHIFT);

/** `behind` are those of the sides to which things behind the wall go on. */
export const heldWall = (sides: number, behind: number): number =>
  (sides << HELD_SHIFT) | ((sides - behind) << FRONT_SHIFT);
/** What is in front of the wall is still told by its sides. */
export const releasedWall = (state: number): number => state & ~(ALL_SIDES << HELD_SHIFT);

export const fartherSides = (state: number): number => state & ALL_SIDES;
export const nearerSides = (state: number): number => ~state & ALL_SIDES;
export const sharedSides = (state: number): number => (state >> SHARED_SHIFT) & ALL_SIDES;
export const heldSides = (state: number): number => (state >> HELD_SHIFT) & ALL_SIDES;
export const frontSides = (state: number): number => (state >> FRONT_SHIFT) & ALL_SIDES;
