// What changes in the world by itself: things turn up on the ground and are gone again, doors open and
// close. Clients are told of what they have in their scene, and forget what leaves it.
import type { GamePacket } from "./packets/packet";
import { zoneCorner } from "./packets/zone";
import type { Scene } from "./Scene";
import type { Spot } from "./WalkMap";

export interface Change {
  readonly at: Spot;
  /** For how many server ticks it is as the map has it, before it changes. */
  readonly usual: number;
  /** How many ticks that lasts, before all begins again; forever unless given. */
  readonly changed?: number;
  readonly change: GamePacket;
  readonly undo: GamePacket;
  /** The side of the tile that is open meanwhile. */
  readonly opens?: number;
}

export class Changes {
  private readonly all: readonly Change[];
  private readonly shown = new Set<Change>();
  private age = 0;

  constructor(all: readonly Change[]) {
    this.all = all;
  }

  /** Answers what a player on this plane gets to know. */
  tick(scene: Scene, plane: number): GamePacket[] {
    const news = this.all.flatMap((one) => {
      const { at, usual, changed = Infinity, change, undo, opens } = one;
      const isChanged = this.age % (usual + changed) >= usual;
      if (opens !== undefined) scene.realm.map.wall(at, opens, !isChanged);
      if (!scene.shows(at)) this.shown.delete(one);
      // The client takes these packets to mean the plane where the player is.
      if (!scene.shows(at) || at.plane !== plane || isChanged === this.shown.has(one)) return [];
      if (isChanged) this.shown.add(one);
      else this.shown.delete(one);
      return [zoneCorner(scene.tile(at)), isChanged ? change : undo];
    });
    this.age++;
    return news;
  }
}
