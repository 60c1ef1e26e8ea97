// The ground as the session's writer knows it: items, locs and effects, changed at random.
import type { GamePacket, Tile } from "../../../sample/server/packets/packet";
import * as zone from "../../../sample/server/packets/zone";
import { anyTile, type Moment, pick, type Random } from "./Person";
import type { Call } from "./players";

/**
 * In tiles along each side, which is 13 chunks of 8.
 */
export const SCENE = 104;

/** The ground falls to the north-east; heights count downwards. */
export const groundHeight = (plane: number, x: number, y: number): number =>
  x * 8 + y * 4 - plane * 240 - 1200;

/** At the middle of a tile; the last row and column have no far corner to measure by. */
const heightAt = (plane: number, { x, y }: Tile): number =>
  Math.max(x, y) > SCENE - 2 ? 0 : groundHeight(plane, x, y) + 6;

interface Stack {
  readonly id: number;
  readonly amount: number;
}

/** What a loc is to its tile; each tile holds one of each. */
const layerOf = (type: number): number => [3, 8, 21, 22].findIndex((last) => type <= last);

/** Every map has these. */
export const MAP_LOC = { id: 9, type: 10, quarterTurns: 0, edition: 0 };
export const hasMapLoc = (x: number, y: number): boolean => x % 8 === 0 && y % 8 === 0;

/**
 * Null is an empty slot.
 */
type Standing = typeof MAP_LOC | null;

/**
 * One slot's difference from the map: what stood there first and what shall stand there now.
 * Clearing brings back the first, a new map repeats the second.
 */
interface LocChange {
  readonly plane: number;
  readonly layer: number;
  readonly x: number;
  readonly y: number;
  /**
   * Callers pass null here; changeLoc fills in the real value.
   */
  before: Standing;
  readonly after: Standing;
}

const inScene = ({ x, y }: Tile): boolean => Math.min(x, y) >= 0 && Math.max(x, y) < SCENE;
const plus = (a: Tile, b: Tile): Tile => ({ x: a.x + b.x, y: a.y + b.y });
const middle = ({ x, y }: Tile): Tile => ({ x: x * 128 + 64, y: y * 128 + 64 });
/**
 * Compares text, so the fields must come in the same order on both sides: id, type, quarterTurns,
 * edition, as in MAP_LOC and in the locs of locPacket.
 */
const isSame = (a: Standing, b: Standing) => JSON.stringify(a) === JSON.stringify(b);
const key = (plane: number, { x, y }: Tile) => `${plane},${x},${y}`;

/** Where most changes are made, so that they meet. */
const BUSY_CORNERS: readonly Tile[] = [
  { x: 50, y: 50 },
  { x: 8, y: 8 },
];

/**
 * So few kinds that piles soon hold the same item more than once.
 */
const ITEMS = [0, 995, 31_000];
/**
 * Above 65535, so it does not fit two bytes; itemChange never recounts it.
 */
const WIDE_ITEM = 70_001;
/** What the server calls the player. */
export const OWN_INDEX = 1;

/**
 * Keeps the expected ground in step with the packets. A method that makes a packet draws the
 * change, applies it here and returns what the server sends for it, so state and packet come from
 * the same numbers. After shift(), repeat() has to follow, since it puts the remembered changes of
 * locs onto the new map. A `packet` argument is the number of the first packet that the method
 * returns.
 */
export class Scenery {
  plane = 0;
  /**
   * Where the latest zone packet pointed; locPacket also takes from it the chunk to forget.
   */
  corner: Tile = { x: 0, y: 0 };
  /**
   * Keyed by plane and tile; a tile without items has no entry at all.
   */
  items: Record<string, readonly Stack[]> = {};
  /** Every slot that was ever changed on this map, by plane, layer and tile. */
  locs: Record<string, Standing> = {};
  graphics: object[] = [];
  projectiles: object[] = [];
  /**
   * Holds at most one change for a slot, because changeLoc takes out the former one before it adds
   * another.
   */
  private changes: LocChange[] = [];

  /** A new map, whose origin lies further on; the client forgets the effects and changes of locs. */
  shift(by: Tile): void {
    // With by = (8, 0) the key "0,50,50" becomes plane 0 and tile (42, 50).
    const moved = (place: string) => {
      const [plane, x, y] = place.split(",").map(Number);
      return { plane, tile: { x: x - by.x, y: y - by.y } };
    };
    this.items = Object.fromEntries(
      Object.entries(this.items)
        .map(([place, pile]) => ({ ...moved(place), pile }))
        .filter(({ tile }) => inScene(tile))
        .map(({ plane, tile, pile }) => [key(plane, tile), pile]),
    );
    // Changes that leave the scene are lost for good, even if a later map covers their tiles
    // again.
    this.changes = this.changes
      .map((change) => ({ ...change, x: change.x - by.x, y: change.y - by.y }))
      .filter(inScene);
    // The new map starts with its own locs; repeat() fills this again.
    this.locs = {};
    this.graphics = [];
    this.projectiles = [];
  }

  /** What the server sends after a new map. */
  repeat(): GamePacket {
    const { changes } = this;
    // Emptied first, so that changeLoc finds no former change and takes `before` from the new map
    // instead of the old one.
    this.changes = [];
    for (const change of changes) this.changeLoc(change);
    return zone.repeatLocs();
  }

  /** One change of a loc, or one that takes many back. */
  locPacket(random: Random): GamePacket[] {
    const { plane } = this;
    // Forgetting leaves this.locs as it is: the locs stay in place, but a new map will not get
    // these changes again and clear() will not undo them.
    if (random(8) === 0) {
      const chunk = { x: Math.floor(this.corner.x / 8), y: Math.floor(this.corner.y / 8) };
      this.changes = this.changes.filter(
        (change) =>
          change.plane !== plane ||
          Math.floor(change.x / 8) !== chunk.x ||
          Math.floor(change.y / 8) !== chunk.y,
      );
      return [zone.forgetLocs(chunk, plane)];
    }
    // Few tiles, so that changes meet.
    this.corner = { x: 7 + random(3), y: 7 + random(3) };
    // Both coordinates are 7, 8 or 9, so the changes fall on both sides of a chunk border and
    // often on the map's loc at (8, 8).
    const { x, y } = this.corner;
    // One type for each layer: 0, 4, 10 and 22 belong to layers 0 to 3.
    const stance = { type: pick(random, [0, 4, 10, 22]), quarterTurns: random(4) };
    const place = { plane, layer: layerOf(stance.type), x, y };
    // The loc packets are given no tile, so this one has to go first to say where they apply.
    const cursor = zone.zoneCorner(this.corner);
    if (random(3) === 0) {
      this.changeLoc({ ...place, before: null, after: null });
      return [cursor, zone.removeLoc(stance, plane)];
    }
    const loc = { id: 1 + random(60_000), ...stance, edition: random(3) };
    this.changeLoc({ ...place, before: null, after: loc });
    return [cursor, random(2) === 0 ? zone.addLoc(loc) : zone.addLoc(loc, plane)];
  }

  /**
   * Merges a change into what is known of its slot. Take the map's loc 9 at (8, 8): adding 500
   * stores before 9 and after 500, adding 600 keeps before 9, and clearing the zone brings 9 back.
   */
  private changeLoc(change: LocChange): void {
    const { plane, layer, x, y, after } = change;
    const slot = `${plane},${layer},${x},${y}`;
    const isThis = (other: LocChange) =>
      other.plane === plane && other.layer === layer && other.x === x && other.y === y;
    const former = this.changes.find(isThis);
    const onMap = plane === 0 && layer === 2 && hasMapLoc(x, y) ? MAP_LOC : null;
    // Tested with `in` because a recorded null means an emptied slot, which must not fall back to
    // the map's loc.
    const standing = slot in this.locs ? this.locs[slot] : onMap;
    const before = former ? former.before : standing;
    this.changes = this.changes.filter((other) => !isThis(other));
    // At the scene's edge nothing can stand; such a change waits until the scene has moved on.
    const waits = Math.min(x, y) < 1 || Math.max(x, y) > SCENE - 2;
    if (!waits) this.locs[slot] = after;
    // A change that ends where it began is dropped, as nothing is left to repeat or undo. A
    // waiting one is kept in any case.
    if (waits || !isSame(before, after)) this.changes.push({ ...change, before });
  }

  /** Takes the items and the changes of locs from 8 x 8 tiles. */
  clear(random: Random): GamePacket {
    const { x, y } = pick(random, BUSY_CORNERS);
    // Reaches back by up to 7 tiles, so the cleared square holds the busy tile: from 50 it starts
    // between 43 and 50. It also stays off the scene's edge, where waiting changes lie.
    this.corner = { x: x - random(8), y: y - random(8) };
    const { corner, plane } = this;
    const isInside = ({ x, y }: Tile) =>
      x >= corner.x && x < corner.x + 8 && y >= corner.y && y < corner.y + 8;
    for (let x = corner.x; x < corner.x + 8; x++) {
      for (let y = corner.y; y < corner.y + 8; y++) delete this.items[key(plane, { x, y })];
    }
    const isOver = (change: LocChange) => change.plane === plane && isInside(change);
    for (const { layer, x, y, before } of this.changes.filter(isOver)) {
      this.locs[`${plane},${layer},${x},${y}`] = before;
    }
    this.changes = this.changes.filter((change) => !isOver(change));
    return zone.clearZone(corner);
  }

  /** Several changes at once, or a single one after the corner that it counts from. */
  packets(random: Random, packet: number, calls: Call[]): GamePacket[] {
    // Changes lie up to 7 tiles further on, so from a corner at 103 they can fall outside the
    // scene; those are sent but not recorded.
    this.corner = pick(random, [anyTile(random), ...BUSY_CORNERS]);
    if (random(2) === 0) {
      // The corner takes the first packet number, so the change counts its times from the next
      // one.
      return [zone.zoneCorner(this.corner), this.change(random, packet + 1, calls)];
    }
    // From none to eleven changes travel in a single packet and therefore share its number.
    const changes = Array.from({ length: random(12) }, () => this.change(random, packet, calls));
    return [zone.zoneUpdates(this.corner, changes), ...this.seldom(random, packet + 1)];
  }

  private change(random: Random, packet: number, calls: Call[]): GamePacket {
    const at = { x: random(8), y: random(8) };
    // Picks a function and then calls it, so that just the chosen change draws numbers and alters
    // the state. Items are listed twice to come up more often.
    return pick(random, [
      () => this.itemChange(random, at),
      () => this.itemChange(random, at),
      () => this.graphic(random, at, packet),
      () => this.projectile(random, at, packet),
      () => this.disguise(random, at, packet, calls),
      () => zone.animateLoc(at, { type: 10 }, random(65536)),
      zone.regionSound,
    ])();
  }

  private itemChange(random: Random, at: Tile): GamePacket {
    const tile = plus(this.corner, at);
    const place = key(this.plane, tile);
    const pile = this.items[place] ?? [];
    // An empty pile loses its entry, and a tile outside the scene never gets one.
    const put = (stacks: readonly Stack[]) => {
      if (stacks.length > 0 && inScene(tile)) this.items[place] = stacks;
      else delete this.items[place];
    };
    // On an empty tile the stack is made up, so removing and recounting are also tried on items
    // that are not there.
    const stack = pile.length > 0 ? pick(random, pile) : { id: pick(random, ITEMS), amount: 1 };
    // Removal goes by id and takes the first match: from [995 x 5, 995 x 9] the 5 goes, whichever
    // was picked. Without a match this is -1 and the pile stays whole.
    const first = pile.findIndex(({ id }) => id === stack.id);
    switch (random(5)) {
      case 0: {
        put(pile.filter((_, slot) => slot !== first));
        return zone.removeItem(at, stack.id);
      }
      case 1: {
        // Leaves the switch, so an item is added instead, as for the draws 3 and 4.
        if (stack.id === WIDE_ITEM || stack.amount > 65535) break;
        const amount = random(65536);
        // A recount matches id and amount together, so it can hit a later stack than a removal
        // would.
        const same = pile.findIndex(
          (other) => other.id === stack.id && other.amount === stack.amount,
        );
        put(pile.map((other, slot) => (slot === same ? { ...other, amount } : other)));
        return zone.recountItem(at, stack.id, stack.amount, amount);
      }
      case 2: {
        const dropped = { id: pick(random, ITEMS), amount: random(65536) };
        const player = random(2) === 0 ? OWN_INDEX : 77;
        // What the player drops is sent but not expected on the ground; a drop by anybody else is.
        if (player !== OWN_INDEX) put([...pile, dropped]);
        return zone.dropItem(at, dropped.id, dropped.amount, player);
      }
    }
    const added = { id: pick(random, [...ITEMS, WIDE_ITEM]), amount: random(2 ** 31) };
    put([...pile, added]);
    return zone.addItem(at, added.id, added.amount);
  }

  /**
   * Heights count downwards, so raising a graphic subtracts: on plane 0 at (50, 50) the ground is
   * -594, and a height of 100 gives -694. The looks are spread last to override the usual values.
   */
  private addGraphic(tile: Tile, height: number, starts: Moment, looks: object): void {
    if (!inScene(tile)) return;
    const { plane } = this;
    const ground = heightAt(plane, tile);
    const usual = { vintage: true, scale: 128, turned: 0, firstFrame: 0 };
    this.graphics.push({
      plane,
      at: middle(tile),
      height: ground - height,
      starts,
      ...usual,
      ...looks,
    });
  }

  private graphic(random: Random, at: Tile, packet: number): GamePacket {
    const graphic = {
      id: random(65536),
      vintage: random(2) === 0,
      height: random(256),
      delay: random(65536),
    };
    const { id, vintage, height, delay } = graphic;
    const starts = { packet, later: delay };
    const tile = plus(this.corner, at);
    if (random(2) === 0) {
      this.addGraphic(tile, height, starts, { id, vintage });
      return zone.areaGraphic(at, graphic);
    }
    const shape = { turned: random(4), firstFrame: random(256), scale: random(65536) };
    const extraHeight = random(65536);
    // The packet states the two heights apart; their sum is what counts.
    this.addGraphic(tile, height + extraHeight, starts, { id, vintage, ...shape });
    return zone.shapedGraphic(at, { ...graphic, ...shape, extraHeight });
  }

  /** A field of graphics, which may reach over the scene's edge. */
  private seldom(random: Random, packet: number): GamePacket[] {
    if (random(8) > 0) return [];
    const id = random(65536);
    const further = { x: random(4), y: pick(random, [0, 2, 65535]) };
    for (let x = 0; x <= further.x; x++) {
      // 65535 is cut to 104 rows, which already reach past the scene's edge from any corner. The
      // bounds are inclusive, so 0 still gives one row.
      for (let y = 0; y <= Math.min(further.y, SCENE); y++) {
        this.addGraphic(plus(this.corner, { x, y }), 0, { packet, later: 0 }, { id });
      }
    }
    return [zone.graphicField(id, further)];
  }

  private projectile(random: Random, at: Tile, packet: number): GamePacket {
    const { plane } = this;
    // The target tile counts from the start tile and not from the zone's corner.
    const flight: zone.Flight = {
      from: at,
      to: { x: random(60) - 30, y: random(60) - 30 },
      startHeight: random(256),
      endHeight: random(256),
      starts: random(100),
      arrives: 100 + random(65_000),
      ...pick(random, [{}, { target: { npc: 5 } }, { target: { player: 6 } }]),
    };
    const thrown = {
      slope: random(256),
      distance: random(256),
      item: random(2 ** 31),
      scale: random(65536),
      colour: random(65536),
      spin: [random(256), random(256), random(256)] as const,
    };
    const { slope, distance, item, scale, spin, colour } = thrown;
    const id = random(65535);
    const vintage = random(2) === 0;
    const usual = {
      id,
      item: -1,
      vintage,
      slope,
      distance,
      colour: -1,
      scale: 128,
      spin: [0, 0, 0],
    };
    // Pairs each packet with the looks it leads to. A coloured projectile is sent without slope
    // and distance, so 16 and 64 are expected. The packet is built by the call at the end, from
    // the same numbers.
    const [packetOf, looks] = pick(random, [
      [() => zone.projectile(id, flight, thrown, vintage), usual],
      [
        () => zone.colouredProjectile(id, flight, colour),
        { ...usual, vintage: true, slope: 16, distance: 64, colour },
      ],
      [
        () => zone.throwItem(flight, thrown),
        { id: -1, item, vintage: true, slope, distance, colour, scale, spin },
      ],
    ] as const);

    const from = plus(this.corner, at);
    const to = plus(from, flight.to);
    // A flight with either end outside the scene is still sent, but not expected.
    if (inScene(from) && inScene(to)) {
      const target = flight.target as { npc?: number; player?: number } | undefined;
      // Heights of a flight count fourfold: a startHeight of 10 over ground at -594 gives -634.
      // Its target is stored one further than its index, negative for players, so that 0 can mean
      // none: NPC 5 becomes 6, player 6 becomes -7.
      this.projectiles.push({
        plane,
        from: middle(from),
        to: middle(to),
        ...looks,
        height: heightAt(plane, from) - 4 * flight.startHeight,
        endHeight: heightAt(plane, to) - 4 * flight.endHeight,
        follows: target?.npc !== undefined ? 6 : target?.player !== undefined ? -7 : 0,
        starts: { packet, later: flight.starts },
        arrives: { packet, later: flight.arrives },
      });
    }
    return packetOf();
  }

  private disguise(random: Random, at: Tile, packet: number, calls: Call[]): GamePacket {
    const loc = { id: random(65536), type: random(23), quarterTurns: random(4), edition: 2 };
    const [starts, ends] = [random(65536), random(65536)];
    const tile = plus(this.corner, at);
    // Expected even for a tile outside the scene, since this is passed on as a call and not kept
    // in the scenery.
    calls.push([
      "onPlayerLocTransform",
      {
        playerIndex: 300,
        ...tile,
        plane: this.plane,
        locId: loc.id,
        dataType: 2,
        type: loc.type,
        face: loc.quarterTurns,
        startTick: { packet, later: starts },
        endTick: { packet, later: ends },
        minX: -3,
        maxX: 4,
        minY: -128,
        maxY: 2,
      },
    ]);
    // The corners are sent with the larger values first, while the call above expects them sorted
    // into minimum and maximum.
    const corners = { corner: { x: 4, y: 2 }, farCorner: { x: -3, y: -128 } };
    return zone.disguisePlayer({ at, player: 300, loc, starts, ends, ...corners });
  }
}
