// One logged-in player: sends what puts it into the world, then, every server tick, where it has gone
// and what happens around. The client's packets are read by their known sizes; one that isn't known
// ends the session.
import { type ByteStream, Violation } from "./ByteStream";
import { Changes } from "./Changes";
import { type Company, lineOf } from "./Company";
import { bodySize, CLIENT } from "./clientPackets";
import { GroundView, ZONE } from "./Ground";
import type { Guest } from "./loginServer";
import { Neighbours } from "./Neighbours";
import { Presence } from "./Presence";
import { message } from "./packets/chat";
import type { Stack } from "./packets/items";
import { type NewNpc, npcUpdate } from "./packets/npcs";
import { framed, type GamePacket, type Tile } from "./packets/packet";
import {
  type NewPlayer,
  type PlayerNews,
  type PlayerUpdate,
  playerUpdate,
} from "./packets/players";
import { changePlane, markDestination, noDestination } from "./packets/region";
import { LOGOUT_OPCODE, logout, memberAndIndex } from "./packets/session";
import { runEnergy } from "./packets/status";
import { screenShadow } from "./packets/variables";
import { clearZone, fullDetail, repeatLocs, zoneCorner } from "./packets/zone";
import { Play } from "./play/Play";
import type { Body } from "./play/Player";
import { SmallTalk } from "./play/smallTalk";
import { type Lesson, Training } from "./play/training";
import { Scene } from "./Scene";
import { Walker } from "./Walker";
import type { Spot } from "./WalkMap";
import type { Realm, World } from "./World";

export interface ClientPacket {
  readonly opcode: number;
  readonly body: Buffer;
}

/** How dark it gets before eyes that come from the daylight see again, and for how many ticks. */
const DUSK = { strength: 110, ticks: 4 } as const;

/** What a tick has brought the player, until the client is told. */
interface Turn {
  readonly self: NonNullable<PlayerUpdate["self"]>;
  readonly lesson: Lesson;
}

export class GameSession {
  readonly received: ClientPacket[] = [];
  readonly name: string;
  /** How others see the player. */
  readonly presence: Presence;
  private stream: ByteStream;
  private ciphers: Guest["ciphers"];
  private isOver = false;
  private readonly world: World;
  private readonly company: Company;
  /** Doors open and close for this player alone. */
  private readonly realms: readonly Realm[];
  private readonly villagers: Neighbours<Omit<NewNpc, "away">>;
  private readonly travellers: Neighbours<Omit<NewPlayer, "away">>;
  private readonly changes: Changes;
  private readonly ground: GroundView;
  private readonly training: Training;
  private readonly smallTalk: SmallTalk;
  private readonly play: Play;
  /** What the player has said: a line for each tick. */
  private readonly lines: NonNullable<PlayerNews["says"]>[] = [];
  private walker: Walker;
  private scene: Scene;
  /** Where the player will be in the next tick, whatever way they are on. */
  private sentTo: Tile | undefined;
  private climbsTo: Spot | undefined;
  private dusk = 0;
  /** The client shows where the player is going, until they are there. */
  private isMarked = false;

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
    this.realms = world.realms.map((realm) => ({ ...realm, map: realm.map.copy() }));
    this.changes = new Changes(world.changes);
    this.ground = new GroundView(company.ground, index);
    this.smallTalk = new SmallTalk(world.answers);
    const { arrival } = world;
    this.presence = new Presence(index, { appearance: world.appearance(name) }, arrival);
    const mapAt = (tile: Tile) => this.realmAt(tile).map;
    this.walker = new Walker(arrival, mapAt(arrival));
    this.scene = new Scene(this.realmAt(arrival), arrival);
    this.villagers = new Neighbours(world.villagers, mapAt);
    this.travellers = new Neighbours(world.travellers, mapAt);
    this.play = new Play(this.body());
    this.training = new Training(world.training, this.play.player.skills, this.play.arms);
  }

  get index(): number {
    return this.presence.index;
  }

  get open(): boolean {
    return this.stream.open;
  }

  /** Whether the player may come back, having lost the connection in the middle of the game. */
  get isAwaited(): boolean {
    return !this.isOver && !this.open && this.stream.brokenOff;
  }

  /** Puts the player into the world. The region comes first, because it moves whoever is there. */
  enter(): void {
    const { arrival } = this.world;
    const { index, looks } = this.presence;
    this.send(memberAndIndex(true, index));
    this.send(fullDetail());
    this.send(this.scene.load());
    const placed = this.scene.tile(arrival);
    this.send(playerUpdate({ self: { placed, plane: arrival.plane, news: looks } }));
    this.send(runEnergy(100));
    this.play.begin();
    this.send(this.training.arrow());
    this.send(message("Welcome to Vestrel."));
    this.company.enter(this);
  }

  /** Shows the news, and where there is more to read. */
  greet(guide: string): void {
    this.play.greet(guide);
  }

  /** Lets the player go on over another connection. The client still has the game, but is told anew where it is. */
  resume(stream: ByteStream, { ciphers }: Guest): void {
    this.stream = stream;
    this.ciphers = ciphers;
    this.travellers.forget();
    this.villagers.forget();
    const { spot } = this.walker;
    this.send(this.scene.load());
    this.send(repeatLocs());
    this.send(playerUpdate({ self: { placed: this.scene.tile(spot), plane: spot.plane } }));
    this.play.resume();
  }

  /** The player is gone for good. */
  leave(): void {
    this.play.together.leave();
  }

  /** Sends the player away. */
  end(): void {
    this.send(logout());
    this.stream.end();
  }

  send(packet: GamePacket): void {
    this.isOver ||= packet.opcode === LOGOUT_OPCODE;
    this.stream.write(framed(packet, this.ciphers.outgoing.next()));
  }

  /** Lets the player go on. All do before the first client is told of it. */
  move(): Turn {
    if (this.dusk > 0 && --this.dusk === 0) this.send(screenShadow(0));
    const walked = this.walk();
    const { spot } = this.walker;
    const lesson = this.training.tick(spot);
    const news = { ...lesson.self, ...this.play.tick() };
    const self = { ...walked, ...(Object.keys(news).length > 0 && { news }) };
    this.presence.follow(spot, self, this.lines.shift());
    return { self, lesson };
  }

  /** Tells the client what it sees, of the other players too. */
  tell({ self, lesson }: Turn, others: readonly Presence[]): void {
    const { spot } = this.walker;
    for (const speaker of [this.presence, ...others]) {
      if (speaker.news?.says) this.smallTalk.hear(speaker.spot, this.villagers.all);
    }
    const told = new Map([...lesson.told, ...this.smallTalk.tick()]);
    const travellers = this.travellers.tick(spot, this.scene, this.play.together.told, others);
    const villagers = this.villagers.tick(spot, this.scene, told);
    this.send(playerUpdate({ self, ...travellers }));
    this.send(npcUpdate(villagers));
    for (const packet of [...travellers.shown, ...villagers.shown, ...lesson.shows])
      this.send(packet);
    for (const packet of this.changes.tick(this.scene, spot.plane)) this.send(packet);
    for (const packet of this.ground.tick(this.scene, spot.plane)) this.send(packet);
  }

  /** Lets the player go on, through an entrance or into the next region if need be. */
  private walk(): NonNullable<PlayerUpdate["self"]> {
    const { sentTo, climbsTo } = this;
    this.sentTo = undefined;
    this.climbsTo = undefined;
    if (sentTo) return this.goElsewhere(sentTo);
    if (climbsTo) return this.climb(climbsTo);
    const { steps, climbed } = this.walker.walk();
    const { spot } = this.walker;
    const entrance = this.world.entrances.find(({ at }) => at.x === spot.x && at.y === spot.y);
    // Others only pass by.
    if (entrance && steps.length > 0 && this.walker.hasArrived) {
      this.send(message(entrance.says));
      this.send(screenShadow(DUSK.strength));
      this.dusk = DUSK.ticks;
      return this.goElsewhere(entrance.leadsTo);
    }
    const region = this.scene.follow(spot);
    if (region) this.send(region);
    if (!climbed) return { steps };
    return { placed: this.scene.tile(spot), plane: spot.plane, jumps: false };
  }

  private climb(spot: Spot): NonNullable<PlayerUpdate["self"]> {
    this.walker = new Walker(spot, this.scene.realm.map);
    this.unmark();
    this.send(changePlane(spot.plane));
    return { placed: this.scene.tile(spot), plane: spot.plane };
  }

  private goElsewhere(tile: Tile): NonNullable<PlayerUpdate["self"]> {
    const realm = this.realmAt(tile);
    this.walker = new Walker({ ...tile, plane: 0 }, realm.map);
    this.unmark();
    this.scene = new Scene(realm, tile);
    // The region is loaded for the plane where the client is.
    this.send(changePlane(0));
    this.send(this.scene.load());
    for (const packet of this.changes.recover(this.scene)) this.send(packet);
    return { placed: this.scene.tile(tile), plane: 0 };
  }

  private realmAt(tile: Tile): Realm {
    const realm = this.realms.find(({ map }) => map.has(tile));
    if (realm === undefined) throw new Error(`nothing is at ${tile.x}, ${tile.y}`);
    return realm;
  }

  /** Reads the client's packets until it leaves. */
  async listen(): Promise<void> {
    for (;;) {
      const opcode = ((await this.stream.readByte()) - this.ciphers.incoming.next()) & 255;
      const size = bodySize(opcode);
      if (size === undefined) throw new Violation(`unknown client packet ${opcode}`);
      const body = await this.stream.read(size === "counted" ? await this.stream.readByte() : size);
      this.received.push({ opcode, body });
      if (opcode === CLIENT.walk || opcode === CLIENT.walkOnMap) this.setOut(body);
      else if (opcode === CLIENT.npcOption) this.approach(body.readUInt16LE(0));
      else if (opcode === CLIENT.publicChat) this.say(body);
      else if (this.play.receive(opcode, body)) continue;
      else this.company.receive(this, opcode, body);
    }
  }

  private approach(npc: number): void {
    const side = this.training.attack(npc, this.walker.spot);
    if (side) this.walker.goTo(side);
    else this.play.approach(npc);
  }

  /** What the player's play can do in the world. */
  private body(): Body {
    const { name, index, world, company, villagers, travellers, changes } = this;
    const { ground } = company;
    return {
      name,
      index,
      choirs: company.choirs,
      crowd: company.crowd,
      send: (packet) => this.send(packet),
      spot: () => this.walker.spot,
      inScene: (tile) => this.scene.tile(tile),
      goTo: (tile) => {
        this.training.walkAway();
        this.walker.goTo(tile);
        this.unmark();
      },
      hasArrived: () => this.walker.hasArrived,
      teleport: (tile) => {
        this.leaveOff();
        this.sentTo = tile;
      },
      show: (at, packet) => {
        this.send(zoneCorner(this.scene.tile(at)));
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
      pointOn: () => this.send(this.training.arrow()),
      findVillager(kind) {
        const known = world.villagers.find(({ arrival }) => arrival.kind === kind);
        return known && villagers.isInSight(known.arrival.index) ? known.arrival.index : undefined;
      },
      climb: (spot) => {
        this.climbsTo = spot;
      },
      ahead: (tiles) => this.walker.ahead(tiles),
      onlookers: () =>
        world.villagers.flatMap(({ arrival: { index, news } }) =>
          villagers.isInSight(index) ? { index, looksAt: news?.looksAt } : [],
        ),
      leave: (item, amount, at = this.walker.spot) => ground.leave(at, { item, amount }, index),
      tidy: () => this.tidy(),
      pickUp: (item, { x, y }) =>
        ground.take({ x, y, plane: this.walker.spot.plane }, item) || changes.take({ x, y }, item),
      alter: (at) => changes.alter(at),
      looks: (looks) => world.appearance(name, looks),
    };
  }

  /** Puts all around the player back in its place, and answers what the player had left there. */
  private tidy(): Stack[] {
    const { x, y, plane } = this.walker.spot;
    const corner = { x: x - ZONE / 2, y: y - ZONE / 2, plane };
    this.send(clearZone(this.scene.tile(corner)));
    this.changes.clear(corner);
    this.ground.forget(corner);
    return this.company.ground.sweep(corner, this.presence.index);
  }

  private say(body: Buffer): void {
    const [effect, colour] = body;
    this.lines.push({ effect, colour, text: lineOf(body.subarray(2)) });
  }

  /** The player leaves whatever they are doing. */
  private leaveOff(): void {
    this.training.walkAway();
    this.play.walkAway();
  }

  private setOut(body: Buffer): void {
    this.leaveOff();
    const goal = { x: body.readUInt16BE(0), y: body.readUInt16BE(2) };
    this.walker.goTo(goal);
    this.walker.running = this.play.player.runs || body.readUInt8(4) === 1;
    // Not all that can be clicked can be reached.
    const { destination } = this.walker;
    this.isMarked = this.scene.shows(destination);
    if (this.isMarked) this.send(markDestination(this.scene.tile(destination)));
  }

  private unmark(): void {
    if (this.isMarked) this.send(noDestination());
    this.isMarked = false;
  }
}
