// One logged-in player: sends what puts it into the village, then, every server tick, where it has
// gone. The client's packets are read by their known sizes; one that isn't known ends the session.
import { ByteWriter } from "../encode/ByteWriter";
import type { Key } from "../encode/xtea";
import { type ByteStream, Violation } from "./ByteStream";
import { bodySize, CLIENT } from "./clientPackets";
import {
  DIRECTIONS,
  type GamePacket,
  loadRegion,
  memberAndIndex,
  message,
  playerUpdate,
  runEnergy,
  SKILL,
  skillLevel,
  type Tile,
} from "./gamePackets";
import type { Ciphers } from "./loginServer";

/** Where players arrive and what they see there. */
export interface Place {
  /** The scene's centre in chunks of 8 tiles. */
  readonly centre: Tile;
  /** How to read its map squares, column by column. */
  readonly keys: readonly Key[];
  readonly arrival: Tile;
  /** Whether a tile of the scene can be stood on. */
  isFree(tile: Tile): boolean;
  /** What a player looks like, as the client reads it. */
  appearance(name: string): Uint8Array;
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
  private tile: Tile;
  private goal: Tile;
  private running = false;

  constructor(stream: ByteStream, ciphers: Ciphers, place: Place, name: string) {
    this.stream = stream;
    this.ciphers = ciphers;
    this.place = place;
    this.name = name;
    this.tile = place.arrival;
    this.goal = place.arrival;
  }

  get open(): boolean {
    return this.stream.open;
  }

  /** Puts the player into the world. The region comes first, because it moves whoever is there. */
  enter(): void {
    const { centre, keys, arrival, appearance } = this.place;
    this.send(memberAndIndex(true, PLAYER_INDEX));
    this.send(loadRegion(centre.x, centre.y, keys));
    const placed = { kind: "placed", tile: arrival, plane: 0 } as const;
    this.send(playerUpdate(placed, appearance(this.name)));
    this.send(runEnergy(100));
    this.send(skillLevel(SKILL.hitpoints, 10, 1154));
    this.send(skillLevel(SKILL.prayer, 1, 0));
    this.send(message("Welcome to Vestrel."));
  }

  send({ opcode, length, body }: GamePacket): void {
    const packet = new ByteWriter().byte((opcode + this.ciphers.outgoing.next()) & 255);
    if (length === "byte") packet.byte(body.length);
    if (length === "short") packet.short(body.length);
    this.stream.write(packet.bytes(body).toBytes());
  }

  tick(): void {
    const steps: number[] = [];
    while (steps.length < (this.running ? 2 : 1)) {
      const direction = this.nextStep();
      if (direction === undefined) break;
      this.tile = moved(this.tile, DIRECTIONS[direction]);
      steps.push(direction);
    }
    this.send(playerUpdate(steps.length > 0 ? { kind: "steps", steps } : { kind: "none" }));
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
    this.goal = {
      x: body.readUInt16BE(0) - (centre.x - SCENE_CENTRE_CHUNK) * 8,
      y: body.readUInt16BE(2) - (centre.y - SCENE_CENTRE_CHUNK) * 8,
    };
    this.running = body.readUInt8(4) === 1;
  }

  /** The direction of a free tile nearer to the goal, straight towards it if possible. */
  private nextStep(): number | undefined {
    const distance = ({ x, y }: Tile) => Math.hypot(this.goal.x - x, this.goal.y - y);
    const here = distance(this.tile);
    const [best] = DIRECTIONS.map((step, direction) => ({ direction, to: moved(this.tile, step) }))
      .filter(({ to }) => distance(to) < here && this.place.isFree(to))
      .sort((a, b) => distance(a.to) - distance(b.to));
    return best?.direction;
  }
}

const moved = (tile: Tile, step: Tile): Tile => ({ x: tile.x + step.x, y: tile.y + step.y });
