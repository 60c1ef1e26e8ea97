// A made-up session: everything that a server may send, tick by tick, and what the client must hold
// after each of them.
import { ByteWriter } from "../../../sample/encode/ByteWriter";
import { Isaac } from "../../../sample/server/network/Isaac";
import { npcUpdate, stopAnimations, turnNpc } from "../../../sample/server/packets/npcs";
import { framed, type GamePacket, type Tile } from "../../../sample/server/packets/packet";
import { type PlayerNews, playerUpdate } from "../../../sample/server/packets/players";
import {
  buildRegion,
  changePlane,
  loadRegion,
  markDestination,
} from "../../../sample/server/packets/region";
import { logout, memberAndIndex } from "../../../sample/server/packets/session";
import { fullDetail } from "../../../sample/server/packets/zone";
import { newCameraControl } from "../../../src/world/cameraControl";
import { newHintTarget } from "../../../src/world/hintTarget";
import { seededRandom } from "../../cache/sampleData";
import { Crowd } from "./Crowd";
import { damages } from "./damage";
import { anyKind, anyNpcNews, BAD_RECORD, DAMAGED, hearNpc, kindOf, newNpc } from "./npcs";
import { anyTile, pick, place, type Random, shift, step } from "./Person";
import { anyPlayerNews, type Call, hearPlayer, newPlayer } from "./players";
import { OWN_INDEX, Scenery } from "./Scenery";
import { GUIDANCE_PACKETS, type Outcome, SCREEN_PACKETS } from "./screens";

/** How the update tells of the player who looks on. */
const SELF = 2047;
const SCENE_CHUNKS = 13;

export interface ServerTick {
  readonly bytes: Uint8Array;
  readonly opcodes: readonly number[];
  /** What the client must hold then. Times are moments. */
  readonly state: ReturnType<Session["state"]>;
  readonly calls: readonly Call[];
  readonly outcomes: readonly Outcome[];
  readonly reports: readonly string[];
}

/** A square's key and edition, so that a mix-up shows. */
const squareAt = (x: number, y: number) => ({
  key: [x, y, x * y, -1] as const,
  edition: (x + y) % 3,
});

/**
 * Call tick() over and over and end() last. The draws come from one generator with a fixed seed,
 * which the helpers share, so an added, dropped or reordered draw changes what is made up after
 * it. The seed given to the constructor reaches only the numbers that packets are framed with.
 */
export class Session {
  private readonly random: Random = seededRandom(7);
  private readonly keys: Isaac;
  private readonly self = newPlayer();
  private readonly scenery = new Scenery();
  private centre: Tile = { x: 6, y: 6 };
  private distanceBits = 5;
  private destination: Tile | null = null;
  private arrow: object = newHintTarget();
  private camera: object = newCameraControl();
  private calls: Call[] = [];
  private outcomes: Outcome[] = [];
  private reports: string[] = [];
  private frames = new ByteWriter();
  /**
   * The two -1 entries are no packets. They give the first packets two forerunners for the report
   * of a damaged one, and next takes them off again: after three packets the length is 5 and the
   * next number is 3.
   */
  private readonly opcodes: number[] = [-1, -1];
  private ticks = 0;

  private readonly players = new Crowd({
    indices: 2047,
    create: newPlayer,
    news: anyPlayerNews,
    // Looks up this.calls at the time of each call, because record() puts a new array there after
    // every tick.
    hear: (player, index, news: PlayerNews, packet) =>
      this.calls.push(...hearPlayer(player, index, news, packet)),
    introduce: () => ({}),
  });
  private readonly npcs = new Crowd({
    indices: 16383,
    create: newNpc,
    news: anyNpcNews,
    hear: (npc, _, news: ReturnType<typeof anyNpcNews>, packet) => hearNpc(npc, news, packet),
    // What is written into the NPC and what is returned for the packet must agree, so kind and
    // prayer are drawn once and used for both.
    introduce: (random, npc) => {
      const kind = anyKind(random);
      Object.assign(npc, kindOf(kind));
      npc.prayer = random(20) - 1;
      return { kind, prayer: npc.prayer };
    },
  });

  constructor(seed: readonly number[]) {
    this.keys = new Isaac(seed);
  }

  /** The number of the next packet. */
  private get next(): number {
    return this.opcodes.length - 2;
  }

  /**
   * One number of the stream goes to one packet, so keys, opcodes and bytes have to advance
   * together. A packet framed elsewhere would put the rest of the session out of step.
   */
  private send(...packets: readonly GamePacket[]): void {
    for (const packet of packets) {
      this.opcodes.push(packet.opcode);
      this.frames.bytes(framed(packet, this.keys.next()));
    }
  }

  /**
   * Players go before NPCs, since the NPCs' turn is given the tile where our own player ends up.
   * Damage goes last, so that its counts are those of the crowds after this tick's updates. The
   * tick number rises only after that, because the helpers choose by it too.
   */
  tick(): ServerTick {
    const { random, scenery } = this;
    const first = this.opcodes.length;
    if (this.ticks === 0) this.send(memberAndIndex(true, OWN_INDEX));
    // Locs have to wait for a new map, so a tick that loads one leaves them alone.
    if (this.ticks % 25 === 0) this.moveScene();
    else {
      this.send(...scenery.locPacket(random));
      if (random(4) === 0) this.send(scenery.clear(random));
    }
    this.updatePlayers();
    this.updateNpcs();
    for (let change = random(3); change > 0; change--) {
      this.send(...scenery.packets(random, this.next, this.calls));
    }
    this.send(...this.seldom());
    this.sendScreens();
    if (this.ticks % 3 === 2) this.sendDamage();
    this.ticks++;
    return this.record(first);
  }

  end(): ServerTick {
    const first = this.opcodes.length;
    this.send(logout());
    this.reports.push("the server logged us out (opcode 109)");
    return this.record(first);
  }

  /**
   * The caller keeps the old arrays, so they are replaced and not emptied. The opcodes stay whole,
   * because next counts them and sendDamaged() may look back past the start of a tick.
   */
  private record(first: number): ServerTick {
    const { calls, outcomes, reports } = this;
    const bytes = this.frames.toBytes();
    this.calls = [];
    this.outcomes = [];
    this.reports = [];
    this.frames = new ByteWriter();
    const opcodes = this.opcodes.slice(first);
    // The state is made of live objects that later ticks go on changing. Without the deep copy a
    // recorded tick would change along with them.
    return { bytes, opcodes, state: structuredClone(this.state()), calls, outcomes, reports };
  }

  state() {
    const { centre, scenery, destination, self, players, npcs, arrow, camera } = this;
    const { plane, corner, items, locs, graphics, projectiles } = scenery;
    return {
      centre,
      distanceBits: this.distanceBits,
      destination,
      plane,
      corner,
      self,
      players: [...players.people],
      npcs: [...npcs.people],
      items,
      locs,
      graphics,
      projectiles,
      arrow,
      camera,
    };
  }

  private moveScene(): void {
    const { random } = this;
    const former = this.centre;
    this.centre = { x: 400 + random(9), y: 400 + random(9) };
    this.distanceBits = pick(random, [5, 8]);
    // Centres count chunks of 8 tiles, while positions are relative to the scene. A centre that
    // goes from 400 to 403 gives by.x = 24, so a destination at 30 is expected at 6, the same spot
    // of the world.
    const by = { x: (this.centre.x - former.x) * 8, y: (this.centre.y - former.y) * 8 };
    for (const crowd of [this.players, this.npcs]) crowd.shift(by);
    shift(this.self, by);
    this.scenery.shift(by);
    if (this.destination) {
      this.destination = { x: this.destination.x - by.x, y: this.destination.y - by.y };
    }

    if (random(2) === 0) this.loadSquares();
    else this.buildFromChunks();
    this.send(this.scenery.repeat());
  }

  /**
   * The scene reaches 6 chunks to either side of the centre. With x = 404 it spans 398 to 410,
   * thus squares 49 to 51; with x = 400 it spans 394 to 406, only 49 and 50. The blocks carry no
   * coordinates, so their order, column by column and row by row within one, is what ties a key to
   * its square.
   */
  private loadSquares(): void {
    const { x, y } = this.centre;
    const [left, right, bottom, top] = [x - 6, x + 6, y - 6, y + 6].map(squareOf);
    const squares: Tile[] = [];
    for (let column = left; column <= right; column++) {
      for (let row = bottom; row <= top; row++) squares.push({ x: column, y: row });
    }
    const blocks = squares.map((square) => squareAt(square.x, square.y));
    this.send(loadRegion(this.centre, blocks, this.distanceBits));
    this.calls.push(["onRegionLoad", new Map(), squareMap(squares)]);
  }

  private buildFromChunks(): void {
    const { random } = this;
    const chunks = Array.from({ length: 40 }, (_, at) => ({
      to: { x: at % SCENE_CHUNKS, y: Math.floor(at / SCENE_CHUNKS), plane: random(4) },
      from: { x: 100 + random(60), y: 1000 + random(30), plane: random(4) },
      quarterTurns: random(4),
    }));
    this.send(buildRegion(this.centre, chunks, squareAt, this.distanceBits));
    // A target becomes an index and its source a packed word. Target plane 1, x 2, y 3 gives (13 +
    // 2) * 13 + 3 = 198. Source plane 1, x 100, y 1000 with 2 quarter turns gives 16777216 +
    // 1638400 + 8000 + 4 = 18423620.
    const words = chunks.map(
      ({ to, from, quarterTurns }) =>
        [
          (to.plane * SCENE_CHUNKS + to.x) * SCENE_CHUNKS + to.y,
          (from.plane << 24) | (from.x << 14) | (from.y << 3) | (quarterTurns << 1),
        ] as const,
    );
    const squares = chunks.map(({ from }) => ({ x: squareOf(from.x), y: squareOf(from.y) }));
    this.calls.push(["onRegionLoad", new Map(words), squareMap(squares)]);
  }

  private updatePlayers(): void {
    const { random, self, next } = this;
    const news = random(3) === 0 ? anyPlayerNews(random) : undefined;
    const told = news && { news };
    let change: Parameters<typeof playerUpdate>[0]["self"];
    // Steps only move a player on from where it stands, so the first tick must name the tile
    // outright.
    if (this.ticks === 0 || random(8) === 0) {
      const placement = { placed: anyTile(random), plane: random(4), jumps: random(3) > 0 };
      place(self, placement.placed, placement.jumps);
      this.scenery.plane = placement.plane;
      change = { ...placement, ...told };
    } else {
      const steps = Array.from({ length: random(3) }, () => random(8));
      for (const direction of steps) step(self, direction);
      change = { steps, ...told };
    }
    if (news) this.calls.push(...hearPlayer(self, SELF, news, next));
    // The turn of the others runs after our player's own move and news. It therefore gets the new
    // tile, and their calls follow our own in the list.
    this.send(playerUpdate({ self: change, ...this.players.turn(random, next, self.tile, 16) }));
  }

  private updateNpcs(): void {
    const { random, distanceBits, next } = this;
    // A signed number of 5 bits reaches from -16 to 15 and one of 8 bits from -128 to 127, hence a
    // range of 16 or 128.
    const update = this.npcs.turn(random, next, this.self.tile, 2 ** (distanceBits - 1));
    const packet = npcUpdate(update, distanceBits);
    // One newcomer with the unreadable record is enough for the packet to be reported. Its person
    // already has the blank values of kindOf() by then, and nothing here takes them back.
    if (update.added.some(({ kind }) => kind === DAMAGED))
      this.sendDamaged(packet, `Error: ${BAD_RECORD}`);
    else this.send(packet);
  }

  private seldom(): GamePacket[] {
    const { random } = this;
    const plane = random(6);
    const point = anyTile(random, 30_000);
    // The added entry keeps pick() from an empty list when no NPC is about. It can be drawn at
    // other times too; an index without a person still sends the turn but changes nothing.
    const [npc] = pick(random, [...this.npcs.people, [0, null] as const]);
    switch (random(8)) {
      case 0:
        // Planes 4 and 5 are sent as well, but the expected plane then stays as it was.
        if (plane < 4) this.scenery.plane = plane;
        return [changePlane(plane)];
      case 1:
        this.destination = anyTile(random);
        return [markDestination(this.destination)];
      case 2: {
        const person = this.npcs.people.get(npc);
        if (person) person.looksAt = point;
        return [turnNpc(npc, point)];
      }
      case 3: {
        const all = [this.self, ...this.players.people.values(), ...this.npcs.people.values()];
        for (const person of all) person.animation = { ...person.animation, id: -1 };
        return [stopAnimations()];
      }
      case 4:
        return [fullDetail()];
      case 5:
        this.reports.push("deferred opcode 231 (M9): play a song or a sound effect");
        return [{ opcode: 231, length: "short", body: new Uint8Array(300) }];
    }
    return [];
  }

  private sendScreens(): void {
    const { packet, outcome } = SCREEN_PACKETS[this.ticks % SCREEN_PACKETS.length];
    const guidance = GUIDANCE_PACKETS[this.ticks % GUIDANCE_PACKETS.length];
    this.send(packet, guidance.packet);
    this.outcomes.push(outcome);
    if (guidance.outcome) this.outcomes.push(guidance.outcome);
    this.arrow = { ...this.arrow, ...guidance.arrow };
    this.camera = { ...this.camera, ...guidance.camera };
  }

  private sendDamage(): void {
    const { scenery, players, npcs } = this;
    const all = damages(players.people.size, npcs.people.size);
    // Damage comes at ticks 2, 5, 8 and so on, which gives 0, 1, 2: one entry after another, then
    // from the start again.
    const damage = all[Math.floor(this.ticks / 3) % all.length];
    this.sendDamaged(damage.packet, damage.error);
    if (damage.outcome) this.outcomes.push(damage.outcome);
    scenery.corner = damage.corner ?? scenery.corner;
  }

  /** The client must report the packet and go on with the next. */
  private sendDamaged(packet: GamePacket, error: string): void {
    const { opcode, body } = packet;
    // Read before the packet itself is added. The report names opcodes from the newest back: if 10
    // and 20 went before 30, it says 30,20,10.
    const [earlier, before] = this.opcodes.slice(-2);
    this.send(packet);
    this.reports.push(
      `Packet received but exception occurred: ${opcode},${before},${earlier} - ${body.length} - ${error}`,
    );
  }
}

const squareOf = (chunk: number): number => chunk >> 3;

const squareMap = (squares: readonly Tile[]) =>
  new Map(squares.map(({ x, y }) => [`${x},${y}`, squareAt(x, y)]));
