// What the game server has to know of the world that it runs. All tiles are the world's.

import type { NewNpc } from "../packets/npcs";
import type { GamePacket, Tile } from "../packets/packet";
import type { NewPlayer } from "../packets/players";
import type { TrainingGround } from "../play/fighting/Training";
import type { Answers } from "../play/talk/SmallTalk";
import type { Change } from "./Changes";
import type { Neighbour } from "./Neighbours";
import type { Spot, WalkMap } from "./WalkMap";

/** A part of the world that one can walk about in. */
export interface Realm {
  readonly map: WalkMap;
  /** The packet that shows it, around a centre in chunks of 8 tiles. */
  load(centre: Tile): GamePacket;
}

/** What players have chosen in the mirror. */
export interface Design {
  readonly female: boolean;
  /** A part of the body of each kind, and the colours of the whole. */
  readonly parts: readonly number[];
  readonly colours: readonly number[];
}

/** All that others see of a player; a newcomer has none of it. */
export interface Looks {
  /** Items by the places where they are worn. */
  readonly worn?: ReadonlyMap<number, number>;
  readonly prayerIcon?: number;
  readonly design?: Design | undefined;
  /** Of the cape that can be dyed, from the collar down. */
  readonly capeColours?: readonly number[];
  /** The kind of NPC that others see instead. */
  readonly disguise?: number | undefined;
}

/** Takes whoever walks onto it elsewhere. */
interface Entrance {
  readonly at: Tile;
  readonly leadsTo: Tile;
  readonly says: string;
}

export interface World {
  readonly realms: readonly Realm[];
  readonly entrances: readonly Entrance[];
  readonly changes: readonly Change[];
  readonly arrival: Spot;
  /** What a player looks like, as the client reads it. */
  appearance(name: string, looks?: Looks): Uint8Array;
  readonly villagers: readonly Neighbour<Omit<NewNpc, "away">>[];
  readonly answers: Answers;
  readonly travellers: readonly Neighbour<Omit<NewPlayer, "away">>[];
  readonly training: TrainingGround;
}
