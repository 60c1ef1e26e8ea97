// Where a player is, and how they get elsewhere: on foot, up and down, through entrances, or all at once. The
// client is told what it has to load on the way.

import { message } from "../packets/chat";
import type { GamePacket, Tile } from "../packets/packet";
import type { PlayerUpdate } from "../packets/players";
import { changePlane, markDestination, noDestination } from "../packets/region";
import { screenShadow } from "../packets/variables";
import type { Changes } from "./Changes";
import { Scene } from "./Scene";
import { Walker } from "./Walker";
import type { Spot, WalkMap } from "./WalkMap";
import type { Realm, World } from "./World";

type Moved = NonNullable<PlayerUpdate["self"]>;

/** How dark it gets before eyes that come from the daylight see again, and for how many ticks. */
const DUSK = { strength: 110, ticks: 4 } as const;

export class Whereabouts {
  scene: Scene;
  private readonly entrances: World["entrances"];
  private readonly changes: Changes;
  private readonly send: (packet: GamePacket) => void;
  /** Doors open and close for this player alone. */
  private readonly realms: readonly Realm[];
  private walker: Walker;
  /** Where the player will be in the next tick, whatever way they are on. */
  private sentTo: Tile | undefined;
  private climbsTo: Spot | undefined;
  private dusk = 0;
  /** The client shows where the player is going, until they are there. */
  private isMarked = false;

  constructor(
    { arrival, entrances, realms }: World,
    changes: Changes,
    send: (packet: GamePacket) => void,
  ) {
    this.entrances = entrances;
    this.changes = changes;
    this.send = send;
    this.realms = realms.map((realm) => ({ ...realm, map: realm.map.copy() }));
    const realm = this.realmAt(arrival);
    this.walker = new Walker(arrival, realm.map);
    this.scene = new Scene(realm, arrival);
  }

  get spot(): Spot {
    return this.walker.spot;
  }

  get hasArrived(): boolean {
    return this.walker.hasArrived;
  }

  /** The farthest tile, up to so many away, to which the way straight on is free. */
  ahead(tiles: number): Spot {
    return this.walker.ahead(tiles);
  }

  mapAt(tile: Tile): WalkMap {
    return this.realmAt(tile).map;
  }

  /** The player has clicked there. */
  setOut(goal: Tile, runs: boolean): void {
    this.walker.goTo(goal);
    this.walker.running = runs;
    // Not all that can be clicked can be reached.
    const { destination } = this.walker;
    this.isMarked = this.scene.shows(destination);
    if (this.isMarked) this.send(markDestination(this.scene.tile(destination)));
  }

  /** Lets the player walk the rest of the way. */
  slowDown(): void {
    this.walker.running = false;
  }

  goTo(tile: Tile): void {
    this.walker.goTo(tile);
    this.unmark();
  }

  stepAside(): void {
    this.walker.stepAside();
  }

  teleport(tile: Tile): void {
    this.sentTo = tile;
  }

  climb(spot: Spot): void {
    this.climbsTo = spot;
  }

  /** Puts the player where they were, or beside whoever stands there by now. */
  enter(isTaken: (tile: Tile) => boolean): Moved {
    this.sentTo = undefined;
    this.climbsTo = undefined;
    this.dusk = 0;
    this.isMarked = false;
    const realm = this.realmAt(this.spot);
    const spot = realm.map.nearest(this.spot, (tile) => !isTaken(tile));
    this.walker = new Walker(spot, realm.map);
    this.scene = new Scene(realm, spot);
    this.send(this.scene.load());
    return { placed: this.scene.tile(spot), plane: spot.plane };
  }

  /** Lets the player go on, through an entrance or into the next region if need be. */
  tick(): Moved {
    if (this.dusk > 0 && --this.dusk === 0) this.send(screenShadow(0));
    const { sentTo, climbsTo } = this;
    this.sentTo = undefined;
    this.climbsTo = undefined;
    if (sentTo) return this.arriveAt(sentTo);
    if (climbsTo) return this.arriveAbove(climbsTo);
    return this.walk();
  }

  private walk(): Moved {
    const { steps, climbed } = this.walker.walk();
    const { spot } = this;
    const entrance = this.entrances.find(({ at }) => at.x === spot.x && at.y === spot.y);
    // Others only pass by.
    if (entrance && steps.length > 0 && this.hasArrived) {
      this.send(message(entrance.says));
      this.send(screenShadow(DUSK.strength));
      this.dusk = DUSK.ticks;
      return this.arriveAt(entrance.leadsTo);
    }
    const region = this.scene.follow(spot);
    if (region) this.send(region);
    if (!climbed) return { steps };
    return { placed: this.scene.tile(spot), plane: spot.plane, jumps: false };
  }

  private arriveAbove(spot: Spot): Moved {
    this.walker = new Walker(spot, this.scene.realm.map);
    this.unmark();
    this.send(changePlane(spot.plane));
    return { placed: this.scene.tile(spot), plane: spot.plane };
  }

  private arriveAt(tile: Tile): Moved {
    const realm = this.realmAt(tile);
    this.walker = new Walker({ ...tile, plane: 0 }, realm.map);
    this.unmark();
    // Before the new scene: a client that has built that already would keep what it should forget.
    for (const packet of this.changes.recover(this.scene)) this.send(packet);
    this.scene = new Scene(realm, tile);
    // The region is loaded for the plane where the client is.
    this.send(changePlane(0));
    this.send(this.scene.load());
    return { placed: this.scene.tile(tile), plane: 0 };
  }

  private realmAt(tile: Tile): Realm {
    const realm = this.realms.find(({ map }) => map.has(tile));
    if (realm === undefined) throw new Error(`nothing is at ${tile.x}, ${tile.y}`);
    return realm;
  }

  private unmark(): void {
    if (this.isMarked) this.send(noDestination());
    this.isMarked = false;
  }
}
