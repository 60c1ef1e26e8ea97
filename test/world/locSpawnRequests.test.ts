/*
 * Exercises the requests by which single locs in the scene are changed, for good or for a time. A
 * request remembers the new loc and the one it replaces; each update counts its timers down and,
 * when they run out, swaps the loc in the grid, the collision map and the scene together. The
 * tests share a world that is rebuilt before each of them, with a log in place of the renderer.
 * `request` queues a change, `ticks` runs updates and reports what stands in the slot afterwards.
 */
import { beforeEach, describe, expect, it } from "vitest";
import { CollisionMap } from "../../src/map/CollisionMap";
import { LocGrid, type LocSlot, layerForLocType } from "../../src/map/LocGrid";
import {
  clearLocSpawnRequests,
  clearLocSpawnRequestsInChunk,
  createLocSpawnRequest,
  type LocWorld,
  placeLoc,
  updateLocSpawnRequests,
} from "../../src/world/locSpawnRequests";

const WALL = 0;
const SCENERY = 10;
const CLOSED_DOOR = 100;
const OPEN_DOOR = 101;
const SOFT_WALL = 102;
const TABLE = 103;
const DAMAGED = 999;

interface TestWorld extends LocWorld {
  missingModels: Set<number>;
  /** What the scene was told. */
  drawn: string[];
}

let world: TestWorld;

beforeEach(() => {
  const drawn: string[] = [];
  const missingModels = new Set<number>();
  world = {
    locs: new LocGrid(),
    collision: Array.from({ length: 4 }, () => new CollisionMap()),
    requests: [],
    // The table is larger than one tile and the soft wall has no clipping, which lets the tests
    // see footprints and collision apart from the grid. The damaged id throws as a definition that
    // can't be read would.
    resolve(id) {
      if (id === DAMAGED) throw new Error("damaged loc");
      const size = id === TABLE ? { sizeX: 2, sizeY: 3 } : { sizeX: 1, sizeY: 1 };
      return { ...size, clipType: id === SOFT_WALL ? 0 : 2, solid: false, disable: false };
    },
    modelReady: (id) => !missingModels.has(id),
    render: {
      // A minus marks a loc taken from the scene, a plus one put in; the order of the log is the
      // order of the calls.
      remove: (layer, plane, x, y, { id }) => drawn.push(`-${id} ${layer} ${plane},${x},${y}`),
      insert: (plane, x, y, { id }) => drawn.push(`+${id} ${plane},${x},${y}`),
    },
    missingModels,
    drawn,
  };
  // Cleared so that flags found later come from the locs a test placed.
  for (const map of world.collision) map.flags.fill(0);
});

const loc = (id: number, type = WALL): LocSlot => ({ id, type, rotation: 0, dataType: 0 });

/**
 * By default the change is due at once and lasts, as `removeTime` -1 means no end. `timers` comes
 * last in the spread and overrides both.
 */
function request(id: number, timers: { spawnTime?: number; removeTime?: number } = {}, x = 10) {
  const change = { plane: 0, layer: 0, x, y: 20, id, type: WALL, face: 0, dataType: 0 };
  return createLocSpawnRequest(world, { ...change, spawnTime: 0, removeTime: -1, ...timers });
}

const standing = (x = 10) => world.locs.get(0, 0, x, 20)?.id ?? null;

/** What stands in the slot after each of so many ticks. */
const ticks = (count: number) =>
  Array.from({ length: count }, () => {
    updateLocSpawnRequests(world);
    return standing();
  });

it("replaces a loc in the grid, the collision and the scene", () => {
  placeLoc(world, 0, 10, 20, loc(CLOSED_DOOR));
  expect(world.collision[0].at(10, 20)).toBe(0x80);
  request(SOFT_WALL);
  updateLocSpawnRequests(world);
  expect(standing()).toBe(SOFT_WALL);
  expect(world.collision[0].at(10, 20)).toBe(0);
  // The old loc must leave the scene before the new one enters, and its collision must go too:
  // 0x80 falls back to 0 because the soft wall sets no flag.
  expect(world.drawn).toEqual([
    `+${CLOSED_DOOR} 0,10,20`,
    `-${CLOSED_DOOR} 0 0,10,20`,
    `+${SOFT_WALL} 0,10,20`,
  ]);
});

it("counts a change down, and back", () => {
  placeLoc(world, 0, 10, 20, loc(CLOSED_DOOR));
  request(OPEN_DOOR, { spawnTime: 3, removeTime: 5 });
  // Both timers run from the first tick: the door opens on the third and closes on the fifth, not
  // five ticks after opening. The finished request is then dropped.
  expect(ticks(5)).toEqual([CLOSED_DOOR, CLOSED_DOOR, OPEN_DOOR, OPEN_DOOR, CLOSED_DOOR]);
  expect(world.requests).toEqual([]);
});

it("keeps one request for a slot, with what was there first", () => {
  placeLoc(world, 0, 10, 20, loc(CLOSED_DOOR));
  const first = request(OPEN_DOOR);
  updateLocSpawnRequests(world);
  // A second change to the same slot reuses the request. Its `objectId` must stay the closed door;
  // if the open door were recorded instead, the original could not be restored.
  expect(request(SOFT_WALL)).toBe(first);
  expect(first.objectId).toBe(CLOSED_DOOR);
  updateLocSpawnRequests(world);
  expect(world.requests).toEqual([first]);
  // Once it asks for what was there anyway, there is nothing left to remember.
  request(CLOSED_DOOR);
  updateLocSpawnRequests(world);
  expect(world.requests).toEqual([]);
});

it("forgets a loc that came to an empty place and went", () => {
  request(OPEN_DOOR);
  expect(ticks(1)).toEqual([OPEN_DOOR]);
  // Id -1 asks for an empty slot. That is what was there before the door came, so the request has
  // nothing to restore and goes.
  request(-1);
  expect(ticks(1)).toEqual([null]);
  expect(world.requests).toEqual([]);
});

it("waits for models, of either loc", () => {
  placeLoc(world, 0, 10, 20, loc(CLOSED_DOOR));
  world.missingModels.add(OPEN_DOOR);
  const door = request(OPEN_DOOR);
  expect(ticks(2)).toEqual([CLOSED_DOOR, CLOSED_DOOR]);
  world.missingModels.clear();
  expect(ticks(1)).toEqual([OPEN_DOOR]);
  // Taking the change back needs the model of the old loc as well. Until it is ready the open door
  // stays, rather than a gap.
  world.missingModels.add(CLOSED_DOOR);
  door.removeTime = 0;
  expect(ticks(1)).toEqual([OPEN_DOOR]);
  world.missingModels.clear();
  expect(ticks(1)).toEqual([CLOSED_DOOR]);
});

it("reports a damaged loc once and goes on with the others", () => {
  placeLoc(world, 0, 10, 20, loc(CLOSED_DOOR));
  request(DAMAGED);
  request(DAMAGED, {}, 11);
  request(OPEN_DOOR, {}, 12);
  // Both damaged requests fail in this update, yet one error comes out, and only after the door in
  // column 12 was placed. The two calls in `ticks` would throw if the failure were reported again.
  // The failed requests stay in the list.
  expect(() => updateLocSpawnRequests(world)).toThrow("damaged loc");
  expect([standing(10), standing(11), standing(12)]).toEqual([CLOSED_DOOR, null, OPEN_DOOR]);
  expect(ticks(2)).toEqual([CLOSED_DOOR, CLOSED_DOOR]);
  expect(world.requests).toHaveLength(3);
});

it("reports a damaged loc that can't be taken away", () => {
  // Written straight into the grid, because `resolve` throws for this id.
  world.locs.set(0, 0, 10, 20, loc(DAMAGED));
  request(-1);
  expect(() => updateLocSpawnRequests(world)).toThrow("damaged loc");
  expect(ticks(2)).toEqual([DAMAGED, DAMAGED]);
});

it("leaves the scene's border alone", () => {
  // Column 103 is the last of the scene. The change isn't made there, but its request is kept.
  request(OPEN_DOOR, {}, 103);
  updateLocSpawnRequests(world);
  expect(standing(103)).toBeNull();
  expect(world.requests).toHaveLength(1);
});

it("places nothing where large scenery reaches beyond the scene", () => {
  const layer = layerForLocType(SCENERY);
  placeLoc(world, 0, 101, 20, loc(TABLE, SCENERY));
  // Copied, as the flags array itself may change during the update.
  const blocked = [...world.collision[0].flags];
  const change = { plane: 0, layer, x: 101, y: 20, id: OPEN_DOOR, type: SCENERY, face: 0 };
  createLocSpawnRequest(world, { ...change, dataType: 0, spawnTime: 0, removeTime: -1 });
  updateLocSpawnRequests(world);
  // The table takes up columns 101 and 102, so 101 + 2 reaches the border column 103. The slot
  // ends up empty without the door, and the collision flags stay as the table left them.
  expect(world.locs.get(layer, 0, 101, 20)).toBeNull();
  expect([...world.collision[0].flags]).toEqual(blocked);
});

describe("clearing", () => {
  it("has lasting changes made again over a new map", () => {
    request(OPEN_DOOR);
    request(OPEN_DOOR, { removeTime: 9 }, 11);
    updateLocSpawnRequests(world);
    // Imitates a newly loaded map: the changed locs are gone and column 10 holds a closed door
    // where there was nothing before.
    for (const x of [10, 11]) world.locs.remove(0, 0, x, 20);
    world.locs.set(0, 0, 10, 20, loc(CLOSED_DOOR));
    clearLocSpawnRequests(world);
    expect(ticks(1)).toEqual([OPEN_DOOR]);
    expect(standing(11)).toBeNull();
    // The lasting request takes its old loc anew from the loaded map, so it now holds the closed
    // door instead of an empty slot. The one with a `removeTime` is dropped.
    expect(world.requests.map((kept) => kept.objectId)).toEqual([CLOSED_DOOR]);
  });

  it("drops the requests of one chunk", () => {
    const places = [7, 8, 15, 16];
    for (const x of places) request(OPEN_DOOR, {}, x);
    // Chunk 1, 2 covers x 8 to 15 and y 16 to 23, so y 20 lies inside it. Plane 1 has no requests
    // and nothing changes; on plane 0 the columns 8 and 15 go, while 7 and 16 just miss the edges.
    clearLocSpawnRequestsInChunk(world, 1, 2, 1);
    expect(world.requests).toHaveLength(4);
    clearLocSpawnRequestsInChunk(world, 1, 2, 0);
    expect(world.requests.map(({ x }) => x)).toEqual([7, 16]);
  });
});
