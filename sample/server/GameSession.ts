// One logged-in player: sends what puts it into the world, then, every server tick, where it has gone
// and what happens around. The client's packets are read by their known sizes; one that isn't known
// ends the session.

import { type Company, lineOf } from "./Company";
import { type ByteStream, Violation } from "./network/ByteStream";
import type { Guest } from "./network/loginServer";
import { message } from "./packets/chat";
import { bodySize, CLIENT } from "./packets/clientPackets";
import type { Stack } from "./packets/items";
import { type NewNpc, type NpcNews, npcUpdate } from "./packets/npcs";
import { framed, type GamePacket, type Tile } from "./packets/packet";
import {
  type NewPlayer,
  type PlayerNews,
  type PlayerUpdate,
  playerUpdate,
} from "./packets/players";
import { LOGOUT_OPCODE, logout, memberAndIndex } from "./packets/session";
import { clearZone, fullDetail, repeatLocs, zoneCorner } from "./packets/zone";
import type { Body } from "./play/Body";
import { type Lesson, Training } from "./play/fighting/Training";
import { Play } from "./play/Play";
import type { Badge } from "./play/talk/badges";
import { SmallTalk } from "./play/talk/SmallTalk";
import { Changes } from "./world/Changes";
import { GroundView, ZONE } from "./world/Ground";
import { Neighbours } from "./world/Neighbours";
import { Presence } from "./world/Presence";
import { Whereabouts } from "./world/Whereabouts";
import type { World } from "./world/World";

export interface ClientPacket {
  readonly opcode: number;
  readonly body: Buffer;
}

/** What a tick has brought the player, until the client is told. */
interface Turn {
  readonly self: NonNullable<PlayerUpdate["self"]>;
  readonly lesson: Lesson;
}

/** More than any test asks for. Players may stay for days. */
const MOST_RECEIVED = 10_000;

export class GameSession {
  /** What the client has sent lately. */
  readonly received: ClientPacket[] = [];
  readonly name: string;
  /** How others see the player. */
  readonly presence: Presence;
  private stream: ByteStream;
  private ciphers: Guest["ciphers"];
  private hasLeft = false;
  private readonly world: World;
  private readonly company: Company;
  private readonly whereabouts: Whereabouts;
  private readonly villagers: Neighbours<Omit<NewNpc, "away">>;
  private readonly travellers: Neighbours<Omit<NewPlayer, "away">>;
  private readonly changes: Changes;
  private readonly ground: GroundView;
  private readonly training: Training;
  private readonly smallTalk: SmallTalk;
  private readonly play: Play;
  /** What the player has said: a line for each tick. */
  private readonly lines: NonNullable<PlayerNews["says"]>[] = [];

  constructor(
    stream: ByteStream,
    { name, ciphers }: Guest,
    index: number,
    world: World,
    company: Company,
  ) {
    this.stream = stream;
    this.ciphers = ciphers;
    this.world = world;
    this.name = name;
    this.company = company;
    this.changes = new Changes(world.changes);
    this.whereabouts = new Whereabouts(world, this.changes, (packet) => this.send(packet));
    this.ground = new GroundView(company.ground, index);
    this.smallTalk = new SmallTalk(world.answers);
    const { arrival } = world;
    this.presence = new Presence(index, { appearance: world.appearance(name) }, arrival);
    const mapAt = (tile: Tile) => this.whereabouts.mapAt(tile);
    this.villagers = new Neighbours(world.villagers, mapAt);
    this.travellers = new Neighbours(world.travellers, mapAt);
    this.play = new Play(this.body());
    this.training = new Training(world.training, this.play.player.skills, this.play.arms);
  }

  get index(): number {
    return this.presence.index;
  }

  get badge(): Badge {
    return this.play.player.badge;
  }

  get open(): boolean {
    return this.stream.open;
  }

  /** Whether the player may come back, having lost the connection in the middle of the game. */
  get isAwaited(): boolean {
    return !this.hasLeft && !this.open && this.stream.brokenOff;
  }

  /** Whether the player has left over this connection, and not come back over another. */
  isOver(stream: ByteStream): boolean {
    return stream === this.stream && !stream.open;
  }

  /** Takes the player on over another connection. */
  connect(stream: ByteStream, { ciphers }: Guest): void {
    this.stream = stream;
    this.ciphers = ciphers;
    this.hasLeft = false;
    this.travellers.forget();
    this.villagers.forget();
  }

  /** Puts the player into the world, where they were the last time. The client knows nothing of it yet. */
  enter(): void {
    const { index, looks } = this.presence;
    this.received.length = 0;
    this.lines.length = 0;
    this.changes.forget();
    this.ground.forgetAll();
    this.training.forget();
    this.send(memberAndIndex(true, index));
    this.send(fullDetail());
    // The region comes first, because it moves whoever is there.
    const placed = this.whereabouts.enter((tile) => this.company.crowd.isAt(tile));
    this.presence.spot = this.whereabouts.spot;
    this.send(playerUpdate({ self: { ...placed, news: looks } }));
    this.play.begin();
    this.send(this.training.arrow());
    this.send(message("Welcome to Vestrel."));
    this.company.enter(this);
  }

  /** Shows the news, and where there is more to read. */
  greet(guide: string): void {
    this.play.greet(guide);
  }

  /**
   * Lets the player go on over another connection. The client may still have the game, and has to be told
   * where it is; or its page has been loaded anew, and it has nothing.
   */
  resume(stream: ByteStream, guest: Guest): void {
    this.connect(stream, guest);
    const { scene, spot } = this.whereabouts;
    const { index, looks } = this.presence;
    this.send(memberAndIndex(true, index));
    this.send(scene.load());
    this.send(repeatLocs());
    this.send(playerUpdate({ self: { placed: scene.tile(spot), plane: spot.plane, news: looks } }));
    this.play.resume();
    this.send(this.training.arrow());
    this.company.enter(this);
  }

  /** The player is gone, and may come back later. */
  leave(): void {
    this.leaveOff();
    this.play.leave();
  }

  /** Sends the player away. */
  end(): void {
    this.send(logout());
    this.stream.end();
  }

  /** Breaks the game off, because something is wrong with it. */
  refuse(reason: string): void {
    this.stream.refuse(reason);
  }

  send(packet: GamePacket): void {
    this.hasLeft ||= packet.opcode === LOGOUT_OPCODE;
    this.stream.write(framed(packet, this.ciphers.outgoing.next()));
  }

  /** Lets the player go on. All do before the first client is told of it. */
  move(): Turn {
    const moved = this.whereabouts.tick();
    const { breath } = this.play.player;
    breath.tick("steps" in moved && moved.steps.length > 1);
    if (!breath.isLeft) this.whereabouts.slowDown();
    const { spot } = this.whereabouts;
    const lesson = this.training.tick(spot);
    const news = { ...lesson.self, ...this.play.tick() };
    const self = { ...moved, ...(Object.keys(news).length > 0 && { news }) };
    this.presence.follow(spot, self, this.lines.shift());
    return { self, lesson };
  }

  /** Tells the client what it sees, of the other players too. */
  tell({ self, lesson }: Turn, others: readonly Presence[]): void {
    const { scene, spot } = this.whereabouts;
    for (const speaker of [this.presence, ...others]) {
      if (speaker.news?.says) this.smallTalk.hear(speaker.spot, this.villagers.all);
    }
    const told = new Map([...lesson.told, ...this.smallTalk.tick()]);
    const travellers = this.travellers.tick(spot, scene, this.play.together.told, others);
    const villagers = this.villagers.tick(spot, scene, told);
    this.send(playerUpdate({ self, ...travellers }));
    this.send(npcUpdate(villagers));
    for (const packet of [...travellers.shown, ...villagers.shown, ...lesson.shows])
      this.send(packet);
    for (const packet of this.changes.tick(scene, spot.plane)) this.send(packet);
    for (const packet of this.ground.tick(scene, spot.plane)) this.send(packet);
  }

  /** Reads the client's packets until it leaves, or comes back over another connection. */
  async listen(): Promise<void> {
    const { stream, ciphers } = this;
    for (;;) {
      const opcode = ((await stream.readByte()) - ciphers.incoming.next()) & 255;
      const size = bodySize(opcode);
      if (size === undefined) throw new Violation(`unknown client packet ${opcode}`);
      const body = await stream.read(size === "counted" ? await stream.readByte() : size);
      if (stream !== this.stream) return;
      if (this.received.push({ opcode, body }) > MOST_RECEIVED) this.received.shift();
      if (opcode === CLIENT.walk || opcode === CLIENT.walkOnMap) this.setOut(body);
      else if (opcode === CLIENT.npcOption) this.approach(body.readUInt16LE(0));
      else if (opcode === CLIENT.publicChat) this.say(body);
      else if (this.play.receive(opcode, body)) continue;
      else this.company.receive(this, opcode, body);
    }
  }

  private approach(npc: number): void {
    const side = this.training.attack(npc, this.whereabouts.spot);
    if (side) this.whereabouts.goTo(side);
    else this.play.approach(npc);
  }

  /** What the player's play can do in the world. */
  private body(): Body {
    const { name, index, world, company, villagers, travellers, changes, whereabouts } = this;
    const { ground } = company;
    return {
      name,
      index,
      choirs: company.choirs,
      crowd: company.crowd,
      send: (packet) => this.send(packet),
      spot: () => whereabouts.spot,
      inScene: (tile) => whereabouts.scene.tile(tile),
      goTo: (tile) => {
        this.training.walkAway();
        whereabouts.goTo(tile);
      },
      stepAside: () => whereabouts.stepAside(),
      hasArrived: () => whereabouts.hasArrived,
      teleport: (tile) => {
        this.leaveOff();
        whereabouts.teleport(tile);
      },
      show: (at, packet) => {
        this.send(zoneCorner(whereabouts.scene.tile(at)));
        this.send(packet);
      },
      villagerAt(index) {
        const at = villagers.all.find((one) => one.index === index)?.spot;
        const kind = world.villagers.find(({ arrival }) => arrival.index === index)?.arrival.kind;
        return at && kind !== undefined ? { at, kind } : undefined;
      },
      lead(traveller, to, exclaims) {
        const one = travellers.all.find(({ index }) => index === traveller);
        if (!one) throw new Error(`no traveller has the number ${traveller}`);
        one.lead(to, exclaims === undefined ? undefined : { exclaims });
        return one.spot;
      },
      traveller: (index) => travellers.all.find((one) => one.index === index),
      villager: (index) => villagers.all.find((one) => one.index === index),
      detain(villager, isDetained) {
        const known = world.villagers.find(({ arrival }) => arrival.index === villager);
        const { looksAt } = known?.arrival.news ?? {};
        const back: NpcNews = { turnsTo: "nobody", ...(looksAt && { looksAt }) };
        villagers.hold(villager, isDetained, isDetained ? { turnsTo: { player: index } } : back);
      },
      awaitSpell: (villager) => this.training.awaitSpell(villager),
      pointOn: () => this.send(this.training.arrow()),
      findVillager(kind) {
        const known = world.villagers.find(({ arrival }) => arrival.kind === kind);
        return known && villagers.isInSight(known.arrival.index) ? known.arrival.index : undefined;
      },
      climb: (spot) => whereabouts.climb(spot),
      ahead: (tiles) => whereabouts.ahead(tiles),
      onlookers: () =>
        world.villagers.flatMap(({ arrival: { index, news } }) =>
          villagers.isInSight(index) ? { index, looksAt: news?.looksAt } : [],
        ),
      leave: (item, amount, at = whereabouts.spot) => ground.leave(at, { item, amount }, index),
      tidy: () => this.tidy(),
      pickUp: (item, { x, y }) =>
        ground.take({ x, y, plane: whereabouts.spot.plane }, item) || changes.take({ x, y }, item),
      alter: (at) => changes.alter(at),
      restore: (at) => changes.restore(at),
      looks: (looks) => world.appearance(name, looks),
    };
  }

  /** Puts all around the player back in its place, and answers what the player had left there. */
  private tidy(): Stack[] {
    const { x, y, plane } = this.whereabouts.spot;
    const corner = { x: x - ZONE / 2, y: y - ZONE / 2, plane };
    this.send(clearZone(this.whereabouts.scene.tile(corner)));
    this.changes.clear(corner);
    this.ground.forget(corner);
    return this.company.ground.sweep(corner, this.presence.index);
  }

  private say(body: Buffer): void {
    const [effect, colour] = body;
    const text = lineOf(body.subarray(2));
    this.lines.push({ effect, colour, text, ...this.badge });
  }

  /** The player leaves whatever they are doing. */
  private leaveOff(): void {
    this.training.walkAway();
    this.play.walkAway();
  }

  private setOut(body: Buffer): void {
    this.leaveOff();
    const goal = { x: body.readUInt16BE(0), y: body.readUInt16BE(2) };
    const { runs, breath } = this.play.player;
    this.whereabouts.setOut(goal, breath.isLeft && (runs || body.readUInt8(4) === 1));
  }
}
