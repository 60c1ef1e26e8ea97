// Points something out to the player, or takes hold of the camera.
import { fields, fixed, type GamePacket, large, type Tile } from "./packet";

export interface Notice {
  readonly title: string;
  readonly text: string;
  readonly at: Tile;
  readonly speed: number;
  readonly pause: number;
  /** `NONE` takes the notice away. */
  readonly type: number;
}

/** A box upon the game's picture. */
export const notice = ({ title, text, at, speed, pause, type }: Notice): GamePacket => {
  const texts = fields().text(title).text(text);
  return large(179, texts.short(at.x).short(at.y).byte(speed).byte(pause).byte(type));
};

/** Where in a tile the arrow stands. */
const ARROW_PLACES = { centre: 2, west: 3, east: 4, south: 5, north: 6 } as const;

export const arrowAtNpc = (index: number): GamePacket =>
  fixed(254, fields().byte(1).short(index).medium(0));

export const arrowAtPlayer = (index: number): GamePacket =>
  fixed(254, fields().byte(10).short(index).medium(0));

/** Over a tile of the world. */
export const arrowAtTile = (
  tile: Tile,
  height: number,
  place: keyof typeof ARROW_PLACES = "centre",
): GamePacket =>
  fixed(254, fields().byte(ARROW_PLACES[place]).short(tile.x).short(tile.y).byte(height));

export const noArrow = (): GamePacket => fixed(254, fields().byte(0).short(0).medium(0));

export interface Shake {
  readonly axis: number;
  readonly magnitude: number;
  readonly amplitude: number;
  readonly period: number;
}

export const shakeCamera = ({ axis, magnitude, amplitude, period }: Shake): GamePacket =>
  fixed(35, fields().byte(axis).byte(magnitude).byte(amplitude).byte(period));

/** Also ends every shake. */
export const releaseCamera = (): GamePacket => fixed(107);

/** Keeps the camera on somebody else. */
export const followWithCamera = (
  whom: { readonly npc: number } | { readonly player: number },
  distance: number,
): GamePacket => {
  const [index, kind] = "npc" in whom ? [whom.npc, 0] : [whom.player, 1];
  return fixed(174, fields().short(index).byte(kind).short(distance));
};

/** Turns the camera to a point above a tile of the scene: at once if `turning` is 100 or more. */
export const lockCamera = (
  tile: Tile,
  height: number,
  tilting: number,
  turning: number,
): GamePacket =>
  fixed(177, fields().byte(tile.x).byte(tile.y).short(height).byte(tilting).byte(turning));
