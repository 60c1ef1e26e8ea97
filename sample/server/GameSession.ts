// One logged-in player: sends what puts it into the village, then, every server tick, where it has
// gone and what happens around. The client's packets are read by their known sizes; one that isn't
// known ends the session.
import { type ByteStream, Violation } from "./ByteStream";
import { bodySize, CLIENT } from "./clientPackets";
import type { Ciphers } from "./loginServer";
import { type Neighbour, Neighbours } from "./Neighbours";
import { message } from "./packets/chat";
import { type NewNpc, npcUpdate } from "./packets/npcs";
import { framed, type GamePacket, type Tile } from "./packets/packet";
import { type NewPlayer, playerUpdate } from "./packets/players";
import { loadRegion, type Square } from "./packets/region";
import { memberAndIndex } from "./packets/session";
import { runEnergy, SKILL, skillLevel } from "./packets/status";
import { addItem, removeItem, zoneCorner } from "./packets/zone";
import { Walker } from "./Walker";

/** Where players arrive and what they see there. */
export interface Place {
  /** The scene's centre in chunks of 8 tiles. */
  readonly centre: Tile;
  /** Its map squares, column by column. */
  readonly squares: readonly Square[];
  readonly arrival: Tile;
  /** Whether a tile of the scene can be stood on. */
  isFree(tile: Tile): boolean;
  /** What a player looks like, as the client reads it. */
  appearance(name: string): Uint8Array;
  readonly villagers: readonly Neighbour<Omit<NewNpc, "away">>[];
  readonly travellers: readonly Neighbour<Omit<NewPlayer, "away">>[];
  readonly find: Find;
}

/** An item that turns up on the ground, lies there for a while, and turns up again. */
export interface Find {
  readonly item: number;
  readonly at: Tile;
  /** In server ticks. */
  readonly gone: number;
  readonly lies: number;
}

export interface ClientPacket {
  readonly opcode: number;
  readonly body: Buffer;
}

const PLAYER_INDEX = 1;
const SCENE_CENTRE_CHUNK = 6;

export class GameSession {
  readonly received: ClientPacket[] = [];
  private readonly stream: ByteStream;
  private readonly ciphers: Ciphers;
  private readonly place: Place;
  private readonly name: string;
  private readonly walker: Walker;
  private readonly villagers: Neighbours<Omit<NewNpc, "away">>;
  private readonly travellers: Neighbours<Omit<NewPlayer, "away">>;
  private age = 0;

  constructor(stream: ByteStream, ciphers: Ciphers, place: Place, name: string) {
    this.stream = stream;
    this.ciphers = ciphers;
    this.place = place;
    this.name = name;
    this.walker = new Walker(place.arrival, place.isFree);
    this.villagers = new Neighbours(place.villagers, place.isFree);
    this.travellers = new Neighbours(place.travellers, place.isFree);
  }

  get open(): boolean {
    return this.stream.open;
  }

  /** Puts the player into the world. The region comes first, because it moves whoever is there. */
  enter(): void {
    const { centre, squares, arrival, appearance } = this.place;
    this.send(memberAndIndex(true, PLAYER_INDEX));
    this.send(loadRegion(centre, squares));
    const news = { appearance: appearance(this.name) };
    this.send(playerUpdate({ self: { placed: arrival, plane: 0, news } }));
    this.send(runEnergy(100));
    this.send(skillLevel(SKILL.hitpoints, 10, 1154));
    this.send(skillLevel(SKILL.prayer, 1, 0));
    this.send(message("Welcome to Vestrel."));
  }

  send(packet: GamePacket): void {
    this.stream.write(framed(packet, this.ciphers.outgoing.next()));
  }

  tick(): void {
    const steps = this.walker.walk();
    const { tile } = this.walker;
    this.send(playerUpdate({ self: { steps }, ...this.travellers.tick(tile) }));
    this.send(npcUpdate(this.villagers.tick(tile)));
    this.lookForFind();
    this.age++;
  }

  private lookForFind(): void {
    const { item, at, gone, lies } = this.place.find;
    const time = this.age % (gone + lies);
    if (time !== gone && (time !== 0 || this.age === 0)) return;
    const here = { x: 0, y: 0 };
    this.send(zoneCorner(at));
    this.send(time === gone ? addItem(here, item, 1) : removeItem(here, item));
  }

  /** Reads the client's packets until it leaves. */
  async listen(): Promise<void> {
    for (;;) {
      const opcode = ((await this.stream.readByte()) - this.ciphers.incoming.next()) & 255;
      const size = bodySize(opcode);
      if (size === undefined) throw new Violation(`unknown client packet ${opcode}`);
      const body = await this.stream.read(size === "counted" ? await this.stream.readByte() : size);
      this.received.push({ opcode, body });
      if (opcode === CLIENT.walk || opcode === CLIENT.walkOnMap) this.walk(body);
    }
  }

  private walk(body: Buffer): void {
    const { centre } = this.place;
    this.walker.goal = {
      x: body.readUInt16BE(0) - (centre.x - SCENE_CENTRE_CHUNK) * 8,
      y: body.readUInt16BE(2) - (centre.y - SCENE_CENTRE_CHUNK) * 8,
    };
    this.walker.running = body.readUInt8(4) === 1;
  }
}
