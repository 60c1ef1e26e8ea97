// The map of a dungeon as the client has it: what the party has found, where everybody is, and what they hold.
import type { GamePacket, Tile } from "../../packets/packet";
import {
  dungeonBar,
  dungeonProgress,
  dungeonRoom,
  endDungeon,
  joinDungeon,
  leaveDungeon,
  moveInDungeon,
  type Room,
  startDungeon,
} from "../../packets/panels";

const SMALL = 0;

export class PartyMap {
  private readonly send: (...packets: readonly GamePacket[]) => void;
  private readonly rooms = new Set<Room>();
  /** The room of each, in the order in which they joined. */
  private readonly party = new Map<string, Tile>();
  private deaths = 0;
  private keys: readonly number[] = [];
  private hasBar = false;

  constructor(send: PartyMap["send"]) {
    this.send = send;
  }

  get progress(): { readonly rooms: number; readonly deaths: number } {
    return { rooms: this.rooms.size, deaths: this.deaths };
  }

  /** Tells everything anew. */
  show(): void {
    this.hasBar = false;
    this.send(
      startDungeon(SMALL),
      ...[...this.rooms].map(dungeonRoom),
      ...[...this.party].map(([name, at], place) => joinDungeon(name, place, at)),
      dungeonProgress(this.deaths, this.keys),
    );
  }

  hide(): void {
    this.send(endDungeon());
  }

  /** Somebody is in a room, which may be new to all of them. */
  place(name: string, room: Room): void {
    if (!this.rooms.has(room)) this.send(dungeonRoom(room));
    this.rooms.add(room);
    const before = this.party.get(name);
    this.party.set(name, room.at);
    if (!before) this.send(joinDungeon(name, this.party.size - 1, room.at));
    else if (before !== room.at) this.send(moveInDungeon(name, room.at));
  }

  part(name: string): void {
    if (this.party.delete(name)) this.send(leaveDungeon(name));
  }

  hold(keys: readonly number[]): void {
    this.keys = keys;
    this.send(dungeonProgress(this.deaths, keys));
  }

  countDeath(): void {
    this.deaths++;
    this.hold(this.keys);
  }

  /** The client only takes its bar away together with everything else. */
  showBar(isShown: boolean): void {
    if (isShown === this.hasBar) return;
    if (isShown) this.send(dungeonBar(100));
    else this.show();
    this.hasBar = isShown;
  }
}
