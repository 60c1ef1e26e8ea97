// The sample world's land: what its map files say, and journeys through it.
import { afterEach, beforeEach, describe, expect, test } from "vitest";
import { DESTINATIONS } from "../../sample/content/interfaces/square/travel";
import { heightAt } from "../../sample/content/land/heights";
import { footprint } from "../../sample/content/land/layout";
import { inWorld, landThings, squareFiles } from "../../sample/content/land/squares";
import { things } from "../../sample/content/models/things";
import { world as land } from "../../sample/content/world";
import { type SampleWorld, startSampleWorld } from "../../sample/SampleWorld";
import { DIRECTIONS } from "../../sample/server/packets/people";
import { decodeLocs } from "../../src/map/locFile";
import { decodeTerrain } from "../../src/map/terrain";
import { type Received, Traveller } from "./client";

describe("the maps", () => {
  test("are read as they were meant", () => {
    const [, first] = squareFiles();
    const { x, y, edition = 0 } = first;
    // The region's number holds x above the low eight bits and y in them, while regionX and
    // regionY count tiles, 64 to a square.
    const place = { regionId: x * 256 + y, dataType: edition, regionX: x * 64, regionY: y * 64 };
    const ground = decodeTerrain(first.ground, place);
    for (let tile = 0; tile < 64 * 64; tile++) {
      // Tiles are stored column by column: tile 130 is column 2, row 2. Mixing up the two would
      // compare the land with its mirror image.
      const [column, row] = [Math.floor(tile / 64), tile % 64];
      expect(ground.heights[tile]).toBe(-8 * heightAt(column, row));
    }
    const order = (one: object) => JSON.stringify(one);
    const read = decodeLocs(first.placements).map(({ id, x, y, plane, type, rotation }) =>
      order([id, x, y, plane, type, rotation]),
    );
    const meant = first.things.map(({ loc, x, y, plane = 0, type, turned = 0 }) =>
      order([loc, x, y, plane, type, turned]),
    );
    // Both lists are sorted because the file needn't keep the order in which the things were
    // given.
    expect(read.sort()).toEqual(meant.sort());
  });

  test("put no two things into one place", () => {
    // Types up to 3 share layer 0, 4 to 8 layer 1, 9 to 21 layer 2, and 22 has layer 3. Things
    // clash only within a layer, so a wall and a floor decoration may share a tile.
    const layer = (type: number) => [3, 8, 21, 22].findIndex((last) => type <= last);
    const taken = new Map<string, string | undefined>();
    const clashes: string[] = [];
    for (const thing of landThings) {
      const [width, depth] = footprint(thing);
      const name = things.get(thing.loc)?.name;
      for (let tile = 0; tile < width * depth; tile++) {
        // Walks the footprint row by row: with a width of 2, tile 3 is one to the right and one up
        // from the thing's own tile.
        const [x, y] = [thing.x + (tile % width), thing.y + Math.floor(tile / width)];
        const place = `${x}, ${y} on ${thing.plane ?? 0}, layer ${layer(thing.type)}`;
        // Chimneys stand on roofs.
        if (taken.has(place) && thing.plane !== 1) clashes.push(`${name} at ${place}`);
        taken.set(place, name);
      }
    }
    expect(clashes).toEqual([]);
  });

  test("let players reach everything there is", () => {
    const reach = 1; // things may lie on a table
    const doors = land.changes.filter(({ opens }) => opens !== undefined);
    const goals = [
      ...DESTINATIONS.map(inWorld),
      ...land.entrances.map(({ at }) => at),
      ...land.changes.filter((change) => !doors.includes(change)).map(({ at }) => at),
      ...[...land.villagers, ...land.travellers].flatMap(({ round }) => round.map(({ at }) => at)),
    ];
    // Each realm needs one of these on its map, or the test stops with an error: the arrival, or a
    // place that an entrance leads to.
    const starts = [land.arrival, ...land.entrances.map(({ leadsTo }) => leadsTo)];
    for (const realm of land.realms) {
      // The walls of the doors are taken out of a copy, as the realm itself is shared with
      // everything else that uses this world.
      const ground = realm.map.copy();
      // Doors count as open. The default of 0 only satisfies the types, since the filter kept
      // those with a value for opens.
      for (const { at, opens = 0 } of doors) ground.wall(at, opens, false);
      const start = starts.find((one) => ground.has(one));
      if (!start) throw new Error("a part of the world that nobody can enter");
      const outOfReach = goals.filter((goal) => {
        // Goals that aren't on this realm's map are no concern of this round.
        if (!ground.has(goal)) return false;
        const from = { ...start, plane: 0 };
        // Takes the route step by step and stays put where a step isn't possible, so the end is
        // where a walker really gets, not where the route was meant to go.
        const end = ground
          .route(from, goal)
          .reduce((spot, direction) => ground.step(spot, direction) ?? spot, from);
        // A distance of 1 lets a goal be reached from the tile beside it, but not from a diagonal
        // one, which is about 1.41 away.
        return Math.hypot(end.x - goal.x, end.y - goal.y) > reach;
      });
      expect(outOfReach).toEqual([]);
    }
  });
});

const MOVE = 81;
const REGION = 73;
const COPIED_REGION = 241;
const DUNGEON = 62;
const SCENE_REACH = 6;

/** Follows the traveller by what the server tells a client. */
class Journey {
  x = 0;
  y = 0;
  plane = 0;
  readonly regions: number[] = [];
  readonly planes = new Set<number>();
  private corner = { x: 0, y: 0 };
  readonly traveller: Traveller;

  constructor(traveller: Traveller) {
    this.traveller = traveller;
  }

  async goTo(goal: { readonly x: number; readonly y: number }): Promise<void> {
    this.traveller.runTo(goal);
    // Position changes only through packets that follow has read, so the loop waits for the
    // server's word and never assumes that the run worked. The plane isn't compared.
    while (this.x !== goal.x || this.y !== goal.y) this.follow(await this.traveller.receive());
  }

  /**
   * The packet that is waited for is followed too, before this returns, so position and regions
   * are up to date. Packets before it are used up and can't be waited for afterwards.
   */
  async until(opcode: number): Promise<void> {
    for (;;) {
      const received = await this.traveller.receive();
      this.follow(received);
      if (received.opcode === opcode) return;
    }
  }

  private follow({ opcode, body }: Received): void {
    if (opcode === REGION || opcode === COPIED_REGION) {
      this.regions.push(opcode);
      // One of the two packets sends the low byte with 128 added: 200 arrives as 72, and (72 -
      // 128) & 255 is 200 again.
      const low = opcode === REGION ? (body[1] - 128) & 255 : body[1];
      const centre = { x: body[0] * 256 + low, y: body.readUInt16BE(2) };
      // The centre counts zones of 8 tiles, and the scene starts six zones before it: a centre of
      // 400 puts the corner at 394 * 8 = 3152. Later placements are relative to this corner, so
      // the region has to be read before the move.
      this.corner = { x: (centre.x - SCENE_REACH) * 8, y: (centre.y - SCENE_REACH) * 8 };
    }
    if (opcode === MOVE) this.move(body);
  }

  private move(body: Buffer): void {
    // Four bytes are enough: the longest form read here takes 1 + 2 + 2 + 2 + 7 + 7 = 21 bits.
    // Each byte is padded to eight digits, or its leading zeros would be lost and all later bits
    // would shift.
    let bits = [...body.subarray(0, 4)].map((byte) => byte.toString(2).padStart(8, "0")).join("");
    const next = (count: number) => {
      const value = Number.parseInt(bits.slice(0, count), 2);
      bits = bits.slice(count);
      return value;
    };
    // A first bit of 0 means no news of the traveller's own movement, so nothing changes.
    if (next(1) === 0) return;
    const kind = next(2);
    // Kind 3 puts the traveller on a tile of the scene, y before x. Otherwise the kind is the
    // number of steps, so 1 and 2 read one or two directions and 0 reads none.
    if (kind === 3) {
      this.plane = next(2);
      next(2);
      this.y = this.corner.y + next(7);
      this.x = this.corner.x + next(7);
    } else {
      for (let step = 0; step < kind; step++) {
        const { x, y } = DIRECTIONS[next(3)];
        this.x += x;
        this.y += y;
      }
    }
    this.planes.add(this.plane);
  }
}

describe("a traveller", () => {
  let world: SampleWorld;
  let journey: Journey;

  beforeEach(async () => {
    world = await startSampleWorld({ tick: 2 });
    journey = new Journey(await Traveller.enter(world));
    // The first move places the traveller. Until then the journey believes itself at 0, 0.
    await journey.until(MOVE);
  });
  afterEach(async () => {
    // Closes the server first, so that violations noted up to the very end are counted.
    await world.close();
    expect(world.violations).toEqual([]);
  });

  test("gets into the next regions and back", async () => {
    await journey.goTo(inWorld({ x: 156, y: 110 }));
    await journey.goTo(land.arrival);
    expect(journey.regions.length).toBeGreaterThan(3);
    // All reloads on the way must be of the plain kind, as the copied one belongs to the cellars.
    expect(new Set(journey.regions)).toEqual(new Set([REGION]));
  });

  test("gets over the gorge and through below the bridge", async () => {
    await journey.goTo(inWorld({ x: 118, y: 151 }));
    // Looks at every plane since the start, not just the last, so a detour over the bridge would
    // show.
    expect([...journey.planes]).toEqual([0]);
    await journey.goTo(inWorld({ x: 131, y: 150 }));
    expect(journey.plane).toBe(1);
    await journey.goTo(inWorld({ x: 142, y: 151 }));
    expect(journey.plane).toBe(0);
    await journey.goTo(inWorld({ x: 124, y: 146 }));
    // Forgets the planes of the way here, the bridge's among them, so that the next check covers
    // only the walk below it.
    journey.planes.clear();
    await journey.goTo(inWorld({ x: 123, y: 160 }));
    expect([...journey.planes]).toEqual([0]);
  });

  test("gets into the inn's cellar, below it, and out again", async () => {
    const [down, up, deeper, back] = land.entrances;
    // Each entrance starts from where the one before it led, and the opcodes are waited for in the
    // order in which they must arrive.
    const steps = [
      [down, [COPIED_REGION, MOVE]],
      [deeper, [COPIED_REGION, DUNGEON, MOVE]],
      [back, [COPIED_REGION, DUNGEON, MOVE]],
      [up, [REGION, MOVE]],
    ] as const;
    for (const [entrance, told] of steps) {
      journey.traveller.runTo(entrance.at);
      for (const opcode of told) await journey.until(opcode);
      expect(journey).toMatchObject(entrance.leadsTo);
    }
  });
});
