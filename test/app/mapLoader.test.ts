/*
 * Runs a map loader on archives in memory and checks what becomes of a region, from the first
 * request for its files to the finished scene. A test sets files to be there, late or damaged,
 * calls begin with the squares, and then drives the loader by hand with ticks. Results are read
 * from the loader's diagnostics, graph and counters, from the world's locs and collision, and from
 * the opcodes and log lines the fixture collects. Each test makes a fixture of its own, so no
 * loader, clock or archive state passes from one to the next.
 */
import { describe, expect, it, vi } from "vitest";
import { encodePlacements } from "../../sample/encode/mapSquare";
import { CollisionFlag } from "../../src/map/CollisionMap";
import { regionId } from "../../src/map/mapIndex";
import { emptyModel } from "../../src/rendering/models/model";
import { createLocSpawnRequest, updateLocSpawnRequests } from "../../src/world/locSpawnRequests";
import { gridSquareIds } from "../../src/world/packets/regionUpdate";
import { olderCounts } from "../definitions/records";
import { mapWorld, OFFSET, REGION, terrainFile, tileAt } from "./mapWorld";

/**
 * The opcode the loader passes to sendFixed when a region is there; the fixture's sent list
 * collects it, so its length tells how often the server was told.
 */
const MAPS_LOADED = 121;
const SCENERY = 10;
/** The bits of a tile's flags, as they are stored. */
const flags = (bits: number) => [0, 49 + bits, 0, 0];

/**
 * Coordinates are within the square, not the scene. Loc 5 has model 1 unless a test defines it
 * otherwise.
 */
const tree = (x: number, y: number, plane = 0, loc = 5) => ({ loc, x, y, plane, type: SCENERY });
/**
 * The same tile as tree(10, 12), in scene coordinates: 20 + 10 = 30 and 20 + 12 = 32.
 */
const [X, Y] = [OFFSET + 10, OFFSET + 12];

describe("a region's load", () => {
  it("waits for every file and model, and tells the server once it is there", () => {
    const { maps, archives, sent, begin, ticks, log } = mapWorld({ locs: [tree(10, 12)] });
    const { groups: files } = archives.maps_vn;
    const { groups: models } = archives.models_vn;
    const [map, model] = [files.get(7), models.get(1)];
    if (!map || !model) throw new Error("the fixture has lost its files");
    // A late file exists but can't be read yet, so the loader has to wait for it. The real bytes
    // are kept above and put back one at a time, to show which wait comes first.
    files.set(7, "late");
    models.set(1, "late");
    begin();
    ticks(5);
    expect(maps.diagnostics()).toMatchObject({ settled: 0, reason: /still downloading: 50,50/ });
    files.set(7, map);
    ticks(5);
    // The terrain has come by now, so the reason changes from the download to the loc's model,
    // which is still late.
    expect(maps.diagnostics().reason).toContain("landLoaded is still false: 50,50");
    expect([maps.ready, sent]).toEqual([false, []]);
    models.set(1, model);
    ticks(5);
    expect([maps.ready, sent, maps.sceneGeneration]).toEqual([true, [MAPS_LOADED], 1]);
    // The triangle's highest corner is at y = -100, which gives the model height of 100.
    expect(maps.graph.tile(0, X, Y)?.entities[0]?.renderable()?.modelHeight).toBe(100);
    // However long it waits, a load says each thing once.
    expect(new Set(log).size).toBe(log.length);
  });

  it("looks at each loc only until its models are there", () => {
    const asked: number[] = [];
    // The first, second and fourth share loc 5 and so model 1; the third is loc 6, which has model
    // 2.
    const locs = [tree(1, 1), tree(2, 1), tree(3, 1, 0, 6), { ...tree(60, 60), x: 63 }];
    const { archives, begin, ticks } = mapWorld({
      locs,
      definitions: { 6: { models: [Int32Array.of(2)] } },
    });
    const { loadFile } = archives.models_vn;
    // The wrapper notes each request and still answers as the archive would. It must be in place
    // before begin, or the first requests are missed.
    archives.models_vn.loadFile = (group) => {
      asked.push(group);
      return loadFile(group);
    };
    archives.models_vn.groups.set(2, "late");
    begin();
    ticks(3);
    // Model 1 is there at the first look and isn't asked for again, though three locs use it.
    // Model 2 stays late and is asked for in each of the three ticks.
    expect(asked).toEqual([1, 2, 2, 2]);
  });

  it.each([
    { has: "few models", parts: 10, readAgain: 0 },
    { has: "more than are kept", parts: 7000, readAgain: 7000 },
  ])("shares models with the one before, unless that $has", ({ parts, readAgain }) => {
    // Ids 1 to parts, all in one shape of loc 5, so a single tree makes the loader read that many
    // models.
    const models = [Int32Array.from({ length: parts }, (_, at) => at + 1)];
    const { archives, maps, begin, ticks } = mapWorld({
      locs: [tree(10, 12)],
      definitions: { 5: { models } },
    });
    const { groups } = archives.models_vn;
    // Takes the bytes of the first entry, model 1, and skips its id; every id then gets the same
    // bytes.
    const [, model] = [...groups][0];
    for (const id of models[0]) groups.set(id, model);
    begin();
    ticks(2);
    // Starting again from 0 leaves only what the second load reads: none if the models were kept,
    // all 7000 if there were too many to keep.
    archives.models_vn.reads = 0;
    begin();
    ticks(2);
    expect([maps.ready, archives.models_vn.reads]).toEqual([true, readAgain]);
  });

  it("keeps the squares of the one before that it has as well, as long as their files are the same", () => {
    const { archives, maps, begin, ticks, square } = mapWorld({ locs: [tree(10, 12)] });
    const { maps_vn: files } = archives;
    files.groups.set(9, terrainFile());
    begin();
    ticks(2);
    files.reads = 0;
    begin([square(), square({ region: regionId(51, 50), mapFileId: 9, locFileId: -1 })]);
    ticks(2);
    // Files 7 and 8 of the first square are not read again. The one read is file 9, the terrain of
    // the new neighbour, which has no loc file.
    expect([files.reads, maps.locsPlaced, maps.diagnostics().settled]).toEqual([1, 1, 2]);
    begin([square({ mapFileId: 9 })]);
    ticks(2);
    // The region is the same but its terrain file is now 9 instead of 7, so nothing of it is kept:
    // files 9 and 8 are both read, and the count goes from 1 to 3.
    expect([files.reads, maps.locsPlaced]).toEqual([3, 1]);
  });

  it.each([
    { ahead: "is made ready while the player walks there", moved: 24, builds: 0 },
    { ahead: "is built at once if it isn't the expected one", moved: 32, builds: 1 },
  ])("$ahead", ({ moved, builds }) => {
    // Called when a scene is built, so its calls tell whether a build took place in a given tick.
    const sizes = vi.fn(() => olderCounts(0));
    // Serves both as the loader's port and for the test's own begin, so the two agree on the files
    // of a region. Only region 50, 50 has any; the others get -1 for both.
    const resolveSquares = (regions: readonly number[]) =>
      regions.map((region) => {
        const [mapFileId, locFileId] = region === regionId(50, 50) ? [7, 8] : [-1, -1];
        return { region, mapFileId, locFileId, varn: true };
      });
    const ports = { sizes, resolveSquares };
    const { maps, world, ticks, square } = mapWorld({ locs: [tree(60, 12)], ports });
    // Does what a move to a new region does, with the world's region set before begin. The base is
    // (regionX - 6) * 8, so 406 gives 3200, the first tile of square 50, and the tree at 60 in the
    // square is at 60 in the scene too.
    const moveScene = (regionX: number) => {
      Object.assign(world, { regionX, regionY: 406 });
      const squares = resolveSquares(gridSquareIds(regionX, 406)).map(square);
      maps.begin(squares, (regionX - 6) * 8, 3200, 0);
      world.localPlayer.setPosition(50, 50, true);
    };
    moveScene(406);
    ticks(1);
    // Walking towards the edge gives the loader a reason to prepare the next scene. The checks
    // below make sure that the present one stays in use meanwhile.
    world.localPlayer.setPosition(70, 50, true);
    ticks(2);
    expect(maps.sceneGeneration).toBe(1);
    expect(maps.graph.tile(0, 60, 12)?.entityCount).toBe(1);

    // Forgets the calls made so far, including those for the scene prepared ahead.
    sizes.mockClear();
    // A move of 24 tiles is 3 chunks, to regionX 409, and finds its scene ready. One of 32 goes to
    // 410, which was not expected and is built in this tick.
    moveScene(406 + moved / 8);
    ticks(1);
    expect([maps.sceneGeneration, sizes.mock.calls.length]).toEqual([2, builds]);
    // The tree stays where it is in the world while the base moves on, so its scene x drops by as
    // much: 60 - 24 = 36, or 60 - 32 = 28.
    expect(maps.graph.tile(0, 60 - moved, 12)?.entityCount).toBe(1);
    expect(world.locs.get(2, 0, 60 - moved, 12)?.id).toBe(5);
  });

  it("leaves nothing behind once its game has ended", () => {
    const { archives, maps, begin, ticks } = mapWorld({ locs: [tree(10, 12)] });
    begin();
    ticks(2);
    maps.close();
    expect([maps.ready, maps.graph.tile(0, X, Y)]).toEqual([false, null]);
    archives.models_vn.reads = 0;
    begin();
    ticks(2);
    // The single read shows that closing also dropped the models kept from the first load; the
    // same loader can still begin again.
    expect([maps.ready, archives.models_vn.reads]).toEqual([true, 1]);
  });

  it("knows what its ground and its locs block, each with the other", () => {
    // Ground flags are set on the tree's tile and on the one next to it, so one tile is blocked by
    // both causes and the other by its ground alone.
    const map = terrainFile({ [tileAt(0, 10, 12)]: flags(1), [tileAt(0, 11, 12)]: flags(1) });
    const definitions = { 5: { clipType: 2 } };
    const { begin, ticks, world } = mapWorld({ map, definitions, locs: [tree(10, 12)] });
    begin();
    ticks(2);
    const { BLOCKED, OBJECT, SOLID_OBJECT, UNLOADED } = CollisionFlag;
    // Collision is stored by x * 104 + y. The last tile, at 30 + 70 = 100, is inside the scene but
    // beyond the square, which ends at 20 + 63 = 83.
    const words = [X, X + 1, X + 2, X + 70].map((x) => world.collision[0].flags[x * 104 + Y]);
    expect(words).toEqual([BLOCKED | OBJECT | SOLID_OBJECT, BLOCKED, 0, UNLOADED]);
  });

  it("shows at once what the server has changed in it", () => {
    const clock = { now: 0 };
    const sizes = () => {
      // Each build asks, and takes longer than a tick has for reading.
      clock.now += 50;
      return olderCounts(0);
    };
    const ports = { now: () => clock.now, sizes };
    const { maps, world, begin, ticks } = mapWorld({ locs: [tree(10, 12)], ports });
    begin();
    ticks(3);
    const change = { plane: 0, layer: 2, type: SCENERY, face: 0, dataType: 0 };
    // Both changes are due from the start and have no time of removal, so they must still hold in
    // the region's next load.
    const lasting = { ...change, spawnTime: 0, removeTime: -1 };
    // An id of -1 takes the tree away; the request after it puts loc 6 on the next tile.
    createLocSpawnRequest(world, { ...lasting, x: X, y: Y, id: -1 });
    createLocSpawnRequest(world, { ...lasting, x: X + 1, y: Y, id: 6 });
    begin();
    // One tick has to be enough for the build and the changes together, although the build alone
    // moves the clock by 50. The test doesn't run updateLocSpawnRequests itself, so the changes
    // come from the load.
    ticks(1);
    expect(maps.ready).toBe(true);
    expect([X, X + 1].map((x) => world.locs.get(2, 0, x, Y)?.id)).toEqual([undefined, 6]);
    expect([X, X + 1].map((x) => maps.graph.tile(0, x, Y)?.entityCount ?? 0)).toEqual([0, 1]);
  });

  it("is replaced by the next one", () => {
    const { maps, begin, ticks, square, world } = mapWorld({ map: "late" });
    begin();
    ticks(1);
    // An empty list of squares is a valid load: it has nothing to wait for and finishes in the
    // next tick, although the terrain of the load before never came.
    begin([]);
    ticks(1);
    expect([maps.ready, maps.diagnostics().total, world.scene]).toEqual([true, 0, maps.scene]);
    begin([square({ mapFileId: -1, locFileId: -1 })]);
    expect(maps.ready).toBe(false);
    ticks(1);
    // The generation counts scenes that were built. Three loads were begun, but the first was
    // replaced before it had one.
    expect(maps.sceneGeneration).toBe(2);
  });
});

describe("damage costs a region only what is damaged:", () => {
  const good = [tree(10, 12)];
  // One byte short, so decoding fails partway through the file.
  const cut = encodePlacements(good).slice(0, -1);
  // An undamaged neighbour with terrain only, there to show that the damage doesn't spread.
  const second = { region: regionId(51, 50), mapFileId: 9, locFileId: -1 };

  it.each([
    {
      what: "a terrain file",
      options: { map: new Uint8Array(9) },
      says: /Bad Region: 12850 — Terrain/,
    },
    {
      what: "a terrain container",
      options: { map: new Error("bad bytes") },
      says: /map fetch failed/,
    },
    { what: "a loc file", options: { locs: cut }, says: /Bad Region: 12850 — LocDecodeError/ },
    { what: "a wrong key", options: { locs: new Error("not gzip") }, says: /loc fetch failed/ },
    {
      what: "a loc's record",
      options: { locs: [...good, tree(3, 3, 0, 9)], definitions: { 9: new Error("cut off") } },
      says: /loc 9 is left out: Error: cut off/,
    },
  ])("$what", ({ options, says }) => {
    const { maps, archives, begin, ticks, square, sent, log } = mapWorld({
      locs: good,
      ...options,
    });
    // File 9 is good in every case; only the files of the first square, or a record it uses, are
    // damaged.
    archives.maps_vn.groups.set(9, terrainFile());
    begin([square(), square(second)]);
    ticks(3);
    expect([maps.ready, sent]).toEqual([true, [MAPS_LOADED]]);
    expect(log.filter((line) => says.test(line))).toHaveLength(1);
    // The neighbour's first tile, at x = 20 + 64 = 84 and y = 20, must be marked as loaded.
    expect(maps.scene.loaded[(OFFSET + 64) * 104 + OFFSET]).toBe(1);
    const hasTree = maps.graph.tile(0, X, Y)?.entityCount === 1;
    // The tree is lost only when its own loc file can't be used. It survives damaged terrain and
    // the bad record of loc 9, since the tree is loc 5.
    expect(hasTree).toBe(!/LocDecode|loc fetch/.test(says.source));
  });

  it("a model that no archive lists", () => {
    const { maps, archives, begin, ticks } = mapWorld({ locs: good });
    // Deleted is not the same as late: groupExists now says no, so the loader counts a miss and
    // finishes in one tick instead of waiting.
    archives.models_vn.groups.delete(1);
    begin();
    ticks(1);
    expect([maps.ready, maps.stats.locModelMisses]).toEqual([true, 1]);
    expect(maps.graph.tile(0, X, Y)).toBeNull();
  });
});

describe("what is missing", () => {
  const trees = encodePlacements([tree(10, 12)]);
  const hasTree = ({ maps }: ReturnType<typeof mapWorld>) =>
    maps.graph.tile(0, X, Y)?.entityCount === 1;

  it("is waited for while a good copy may follow a damaged one", () => {
    const told = vi.fn();
    const page = mapWorld({ locs: new Error("bad bytes"), ports: { tell: told } });
    const { archives, maps, begin, ticks } = page;
    // Puts a good copy in place as soon as the loader discards the damaged one. The first tick
    // fails and discards, the second reads the new copy, and tell is never called.
    archives.maps_vn.discardGroup = (group) => {
      archives.maps_vn.groups.set(group, trees);
    };
    begin();
    ticks(1);
    expect(maps.ready).toBe(false);
    ticks(1);
    expect([maps.ready, hasTree(page), told.mock.calls]).toEqual([true, true, []]);
  });

  it.each([
    ["damaged", new Error("wrong key"), 2],
    ["late", "late", 1001],
  ] as const)(
    "holds nobody up when it stays %s, and appears when it comes",
    (_, locs, patience) => {
      const told = vi.fn();
      const page = mapWorld({ locs, ports: { tell: told } });
      const { archives, maps, begin, ticks, clock, sent } = page;
      begin();
      // Stops one tick short of the limit, so that the next tick is the one that lets the region
      // through without its locs.
      ticks(patience - 1);
      expect(maps.ready).toBe(false);
      ticks(1);
      expect([maps.ready, hasTree(page), sent]).toEqual([true, false, [MAPS_LOADED]]);

      ticks(300);
      // The clock stands at 0, so a damaged file isn't tried again: one read of the terrain and
      // two of the locs make 3. A late file is never read, which leaves the terrain's 1.
      expect([maps.sceneGeneration, archives.maps_vn.reads]).toEqual([1, locs === "late" ? 1 : 3]);
      archives.maps_vn.groups.set(8, trees);
      clock.now = 1000;
      ticks(50);
      // The locs arrive through a second build of the same region. The region stays ready, and the
      // server is not told again.
      expect([hasTree(page), maps.sceneGeneration, maps.ready]).toEqual([true, 2, true]);
      ticks(300);
      expect([maps.sceneGeneration, sent.length, told.mock.calls.length]).toEqual([2, 1, 1]);
    },
  );

  it("is given up in time, and asked for once a second, even if asking takes a whole tick", () => {
    const clock = { now: 0 };
    const page = mapWorld({ locs: [tree(10, 12)], ports: { now: () => clock.now } });
    const { archives, maps, begin, ticks } = page;
    // The clock moves only when a model is asked for. The ten calls below advance it by just 100,
    // so it is the ticks that set their pace: 500 ticks with one call in every 50.
    const ask = vi.fn(() => {
      clock.now += 10;
      return false;
    });
    archives.models_vn.loadFile = ask;
    begin();
    ticks(1001);
    expect(maps.ready).toBe(true);
    ask.mockClear();
    ticks(500);
    expect(ask).toHaveBeenCalledTimes(10);
  });

  it("is read a little at a time, and the region built in a tick of its own", () => {
    const clock = { now: 0 };
    const page = mapWorld({ locs: [tree(10, 12)], ports: { now: () => clock.now } });
    const { archives, maps, begin, ticks } = page;
    const { getFile } = archives.maps_vn;
    // Each read costs 10 on the clock, which uses up a tick's time. So the terrain is read in the
    // first tick, the locs in the second, and the build follows in the third.
    archives.maps_vn.getFile = (group) => {
      clock.now += 10;
      return getFile(group);
    };
    begin();
    const progress = [1, 2, 3].map(() => {
      ticks(1);
      return [maps.diagnostics().settled, maps.ready];
    });
    expect(progress).toEqual([
      [0, false],
      [1, false],
      [1, true],
    ]);
  });
});

describe("planes", () => {
  const bridge = terrainFile({ [tileAt(1, 10, 12)]: flags(2) });

  it("above the player are told from the ground", () => {
    const roof = tree(20, 20, 2);
    // The flag on plane 1 puts what stands there at logicHeight 0 instead of 1, while the
    // unflagged roof keeps its own plane, 2.
    const forced = terrainFile({ [tileAt(1, 30, 30)]: flags(8) });
    const { maps, begin, ticks } = mapWorld({ map: forced, locs: [roof, tree(30, 30, 1)] });
    begin();
    ticks(1);
    const heights = [
      maps.graph.tile(2, OFFSET + 20, OFFSET + 20),
      maps.graph.tile(1, OFFSET + 30, OFFSET + 30),
    ];
    expect(heights.map((tile) => tile?.logicHeight)).toEqual([2, 0]);
  });

  it("have bridges where they are walked on, with what stands there and below", () => {
    const gate = 6;
    // The gate is placed on plane 1, on the tile flagged as a bridge, and the tree on the ground
    // beneath it.
    const locs = [tree(10, 12, 1, gate), tree(10, 12)];
    const { maps, world, begin, ticks } = mapWorld({ map: bridge, locs });
    begin();
    ticks(1);
    const tile = maps.graph.tile(0, X, Y);
    // The gate has moved down to plane 0, where the player walks, and the tree hangs below it as
    // bridgeUnder. The world's locs follow the same shift, so plane 1 is empty.
    expect([tile?.entityCount, tile?.bridgeUnder?.entityCount]).toEqual([1, 1]);
    expect(world.locs.get(2, 0, X, Y)?.id).toBe(gate);
    expect(world.locs.get(2, 1, X, Y)).toBeNull();

    // The server opens the gate under the player's feet.
    const opened = { id: 7, type: SCENERY, face: 0, dataType: 0, spawnTime: 0, removeTime: -1 };
    createLocSpawnRequest(world, { plane: 0, layer: 2, x: X, y: Y, ...opened });
    const render = maps.locRenderPorts();
    const resolve = () => ({ sizeX: 1, sizeY: 1, clipType: 2, solid: true, disable: false });
    // The request names plane 0, as the server sees it. The render ports must still put the new
    // gate at the height of the bridge, -240, and in the same tile object.
    updateLocSpawnRequests({ ...world, render, resolve });
    expect(tile?.entityCount).toBe(1);
    expect(tile?.entities[0]).toMatchObject({ tileHeight: -240, plane: 0 });
    expect(maps.stats.runtimeLocs).toMatchObject({ removed: 1, inserted: 1 });
  });
});

describe("items on the ground", () => {
  it("lie on tables, and appear when their model arrives", () => {
    // Read each time the model is asked for, so changing it later acts like a download that
    // finishes after the build.
    let arrived = false;
    const shown = { ...emptyModel(), modelHeight: 5 };
    const ports = {
      itemModel: () => (arrived ? () => shown : null),
      itemValue: () => ({ value: 1, stackable: false }),
    };
    const table = { supportsItems: 1 };
    const { maps, world, begin, ticks } = mapWorld({
      locs: [tree(10, 12)],
      definitions: { 5: table },
      ports,
    });
    // Added before begin, so the build itself has to pick the item up from the world.
    world.groundItems.add(0, X, Y, { id: 995, amount: 3 });
    begin();
    ticks(1);
    const pile = maps.graph.tile(0, X, Y)?.groundItem;
    // The table's model is 100 high and supports items, so the pile lies at 100. With a single
    // kind of item there is no middle one.
    expect(pile).toMatchObject({ dropHeight: 100, middle: null });
    expect(pile?.top?.()).toBeNull();
    arrived = true;
    // The same pile now gives the model, without another tick or build.
    expect(pile?.top?.()).toBe(shown);

    world.groundItems.remove(0, X, Y, 995);
    // Taking the item out of the world doesn't touch the graph; this call renews the tile's pile
    // and clears it when no items are left.
    maps.spawnGroundItem(0, X, Y);
    expect(maps.graph.tile(0, X, Y)?.groundItem).toBeNull();
  });

  it("are there for a player who was upstairs when the region loaded", () => {
    const itemModel = () => () => emptyModel();
    const itemValue = () => ({ value: 1, stackable: false });
    const { maps, world, begin, ticks } = mapWorld({ ports: { itemModel, itemValue } });
    world.groundItems.add(0, X, Y, { id: 995, amount: 3 });
    // begin is given this plane. The item lies on plane 0 and has to appear once the player is
    // back there, with no second load.
    world.plane = 1;
    begin();
    ticks(1);
    world.plane = 0;
    ticks(1);
    expect(maps.graph.tile(0, X, Y)?.groundItem).toMatchObject({ x: X * 128 + 64 });
  });
});

it("waits for the models of the shape that a loc has now, and for no others", () => {
  const definitions = {
    5: { children: Int32Array.of(6, 7, -1), setting: 1, models: null },
    6: { models: [Int32Array.of(2)] },
    7: { models: [Int32Array.of(3)] },
  };
  // The loc's setting is 1, so varps()[1] = 0 picks child 0, which is loc 6 with model 2.
  const ports = { varps: () => [0, 0] };
  const { archives, maps, begin, ticks } = mapWorld({ locs: [tree(10, 12)], definitions, ports });
  const { groups } = archives.models_vn;
  // Model 3 belongs to the other child and stays late to the end, yet the region becomes ready.
  groups.set(2, "late").set(3, "late");
  begin();
  ticks(1);
  expect(maps.ready).toBe(false);
  groups.set(2, groups.get(1) ?? "late");
  ticks(1);
  expect(maps.ready).toBe(true);
  expect(maps.graph.tile(0, X, Y)?.entities[0]?.renderable()).not.toBeNull();
});

it("shows a loc as the player's progress has it", () => {
  const varps = [0, 1];
  const morphing = { children: Int32Array.of(-1, 6, -1), setting: 1, models: null };
  const { maps, begin, ticks } = mapWorld({
    locs: [tree(10, 12)],
    definitions: { 5: morphing },
    ports: { varps: () => varps },
  });
  begin();
  ticks(1);
  const show = maps.graph.tile(0, X, Y)?.entities[0]?.renderable;
  expect(show?.()).not.toBeNull();
  // The array is changed in place and no tick follows: the renderable looks the value up on each
  // call. With 1 it took child 6, with 0 it finds -1 and shows nothing.
  varps[1] = 0;
  expect(show?.()).toBeNull();
});

it("puts an instanced region together from the chunks of a square", () => {
  const { maps, begin, ticks, square } = mapWorld({
    locs: [tree(10, 12), tree(11, 12, 0, 9)],
    definitions: { 9: new Error("cut off") },
  });
  // Four planes of 13 by 13 chunks, 8 tiles each, cover the scene's 104 tiles a side; -1 leaves a
  // chunk empty.
  const chunks = new Int32Array(4 * 13 * 13).fill(-1);
  // Chunk (1, 1) of the square, twice.
  const copied = ((50 * 8 + 1) << 14) | ((50 * 8 + 1) << 3);
  chunks[5 * 13 + 5] = copied;
  chunks[6 * 13 + 5] = copied;
  begin([square({ region: REGION })], chunks);
  ticks(1);
  // The tree is 2 and 4 tiles into its chunk, and chunk 5 begins at tile 40, hence 42 and 44. Two
  // locs copied twice make 4; loc 9 is counted although its record fails.
  expect([maps.locsPlaced, maps.graph.tile(0, 42, 44)?.entityCount]).toEqual([4, 1]);
  expect(maps.diagnostics()).toMatchObject({ reason: "ready", squares: [{ placed: false }] });
});
