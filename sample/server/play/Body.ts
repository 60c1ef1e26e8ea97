// What the session does for a player: all that play has to do with the world goes through here.
import type { Choirs } from "../Choirs";
import type { Member } from "../Company";
import type { Stack } from "../packets/items";
import type { GamePacket, Tile } from "../packets/packet";
import type { Spot } from "../world/WalkMap";
import type { Looks } from "../world/World";
import type { Crowd } from "./together/Crowd";
import type { Wanderer } from "./together/Traveller";

export interface Body extends Member {
  readonly choirs: Choirs;
  readonly crowd: Crowd;
  /** The player's tile in the world. */
  spot(): Tile;
  /** A tile of the world as the client counts it. */
  inScene(tile: Tile): Tile;
  goTo(tile: Tile): void;
  /** Makes room for somebody on the same tile. */
  stepAside(): void;
  /** Whether the player is as near to there as one can get. */
  hasArrived(): boolean;
  teleport(tile: Tile): void;
  /** Goes straight to another plane. */
  climb(spot: Spot): void;
  /** The farthest tile, up to so many away, to which the way straight on is free. */
  ahead(tiles: number): Spot;
  /** Sends something that happens on a tile of the world. */
  show(at: Tile, packet: GamePacket): void;
  villagerAt(index: number): { readonly kind: number; readonly at: Tile } | undefined;
  /** Sends a traveller to a tile for good, who may say something; answers where they are. */
  lead(traveller: number, to: Tile, words?: string): Tile;
  traveller(index: number): Wanderer | undefined;
  villager(index: number): Wanderer | undefined;
  /** Lets a villager stand still and face the player, or go on. */
  detain(index: number, isDetained: boolean): void;
  /** A spell of the player's is on its way to a villager. */
  awaitSpell(index: number): void;
  /** Points again at whom or what the player was last sent to. */
  pointOn(): void;
  /** The index of a villager of this kind whom the player can see. */
  findVillager(kind: number): number | undefined;
  /** All whom the player can see, and the point of the world, in half tiles, at which they look. */
  onlookers(): readonly { readonly index: number; readonly looksAt: Tile | undefined }[];
  /** Puts something on the ground, where the player stands unless it is to be elsewhere. */
  leave(item: number, amount: number, at?: Spot): void;
  /** Answers how many lay there. */
  pickUp(item: number, at: Tile): number;
  /** Opens a door, or leaves a tree bare; false when nothing there can change, or has already. */
  alter(at: Tile): boolean;
  /** Closes a door again. */
  restore(at: Tile): boolean;
  /** Puts all around the player back in its place, and answers what the player had left there. */
  tidy(): readonly Stack[];
  looks(looks: Looks): Uint8Array;
}
