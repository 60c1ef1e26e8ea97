/*
 * Raw zone packets go through `receiveWorldPacket`, and the tests look at what they leave in a
 * `World`: ground items, loc requests, effects and the cursor `zoneX`/`zoneY`. Tiles in the
 * packets are offsets from that cursor, which stands at (40, 48) unless a test or a container
 * moves it. Loc changes wait as requests, so `updateWorld` has to run before `world.locs` shows
 * them. The world, its context and the list of redrawn tiles are shared by the tests and made anew
 * before each.
 */
import { beforeEach, describe, expect, it } from "vitest";
import { RenderFlag } from "../../../src/map/renderFlag";
import { Scene } from "../../../src/map/Scene";
import { sceneIndex } from "../../../src/map/sceneSize";
import { InboundError } from "../../../src/protocol/inboundDispatcher";
import type { InboundContext } from "../../../src/world/packets/inboundContext";
import { updateWorld } from "../../../src/world/packets/worldUpdate";
import type { PlayerLocTransform } from "../../../src/world/packets/zoneContext";
import { ZoneUpdateError } from "../../../src/world/packets/zoneUpdate";
import { World } from "../../../src/world/World";
import { inboundContext, receiveWorldPacket } from "./inboundWorld";

const LOC_ADD = 151;
const LOC_REMOVE = 101;
const LOC_CLEAR = 153;
const CONTAINER = 60;
const CLEAR_ZONE = 64;

let world: World;
let context: InboundContext;
/** The tiles whose items were drawn anew. */
let redrawn: string[];

// Later expectations rest on these numbers: an effect delayed by 30 starts at tick 1030, one
// raised by 50 stands at height -250, and items dropped by player 7 count as the local player's
// own.
beforeEach(() => {
  redrawn = [];
  world = new World();
  world.plane = 1;
  world.tick = 1000;
  world.zoneX = 40;
  world.zoneY = 48;
  world.localPlayerIndex = 7;
  world.scene = new Scene(0, 0);
  world.scene.heights.fill(-200);
  context = {
    ...inboundContext(world),
    // Stands in for the drawing of a tile's items and notes the plane and tile it is called with.
    spawnGroundItem: (...place) => redrawn.push(place.join()),
  };
});

const dispatch = (opcode: number, ...bytes: number[]) =>
  receiveWorldPacket(context, opcode, Uint8Array.from(bytes));

/**
 * The high part isn't masked here because `Uint8Array.from` keeps the low eight bits: -6 becomes
 * -1 and 250, sent as 0xff 0xfa.
 */
const short = (value: number) => [value >> 8, value & 0xff];
/**
 * The unsigned shift lets -1 split into 65535 and 65535, so that it is sent as four bytes of 0xff.
 */
const int = (value: number) => [...short(value >>> 16), ...short(value & 0xffff)];
// The transforms that hide single bytes.
const add = (value: number) => (value + 128) & 0xff;
const neg = (value: number) => -value & 0xff;
/**
 * It undoes itself: tile 53 is sent as 75, and 128 - 75 is 53 again.
 */
const sub = (value: number) => (128 - value) & 0xff;

/** Tile (43, 53), seen from the cursor. */
const TILE = 0x35;

describe("items on the ground", () => {
  // The high four bits of `TILE` are the x offset 3 and the low four the y offset 5, which makes
  // (40 + 3, 48 + 5).
  const pile = () => world.groundItems.get(1, 43, 53);
  /** An item, its tile, who dropped it and how many there are. */
  const added = (id: number, source: number, amount: number) =>
    dispatch(215, id >> 8, add(id), sub(TILE), source >> 8, add(source), ...short(amount));

  it("come, change and go", () => {
    added(4151, 300, 1);
    dispatch(44, ...int(70000), ...int(100000), TILE);
    // The id is sent with its top bit set and still matches item 4151, whose amount goes from 1 to
    // 5.
    dispatch(84, TILE, ...short(4151 + 32768), ...short(1), ...short(5));
    expect(pile()).toEqual([
      { id: 4151, amount: 5 },
      { id: 70000, amount: 100000 },
    ]);
    dispatch(156, add(TILE), ...int(4151));
    dispatch(156, add(TILE), ...int(70000));
    expect(pile()).toBeNull();
    dispatch(156, add(TILE), ...int(1));
    // Six packets make six redraws: the last removal names an item that isn't in the pile, and its
    // tile is drawn anew all the same.
    expect(redrawn).toEqual(new Array(6).fill("1,43,53"));
  });

  it("leaves out what the local player dropped", () => {
    added(4151, 7, 1);
    expect(pile()).toBeNull();
  });

  // The cases sit at the borders of a range: 32000 and 32768 are taken as sent, while 32001 means
  // 32001 + 32768 = 64769.
  it.each([
    [32000, 32000],
    [32001, 64769],
    [32768, 32768],
    [60000, 60000],
  ])("takes %i off the ground as item %i", (raw, id) => {
    world.groundItems.add(1, 43, 53, { id, amount: 1 });
    dispatch(156, add(TILE), ...int(raw));
    expect(pile()).toBeNull();
  });

  it("ignores tiles outside the scene", () => {
    world.zoneX = 100;
    // Offset 4 from a cursor at 100 is x 104, the first column past the scene.
    dispatch(44, ...int(1), ...int(1), 0x40);
    dispatch(84, 0x40, ...short(1), ...short(1), ...short(1));
    expect(redrawn).toEqual([]);
  });
});

describe("locs", () => {
  /** Settings are a type and a face. */
  const wall = (face: number) => face;
  const standing = (plane = 1) => world.locs.get(0, plane, 40, 48);
  // The id goes low byte first, unlike in the item packets, and the leading 1 comes back as the
  // loc's `dataType`.
  const addLoc = (id: number, plane: number, face = 2) =>
    dispatch(LOC_ADD, 1, add(plane), id & 0xff, id >> 8, sub(wall(face)));

  it("stand on the cursor from the next world update on", () => {
    // Plane 7 doesn't exist and comes out as plane 1, where the player is, not as 7 & 3 = 3. Plane
    // 3 is taken as sent.
    addLoc(1530, 7);
    addLoc(1531, 3);
    expect(standing()).toBeNull();
    updateWorld(context);
    expect(standing()).toEqual({ id: 1530, type: 0, rotation: 2, dataType: 1 });
    expect(standing(3)?.id).toBe(1531);
    // The removal names face 0 although the loc has face 2, so the face plays no part in finding
    // it. Plane 5 again comes out as plane 1.
    dispatch(LOC_REMOVE, neg(wall(0)), 5);
    updateWorld(context);
    expect(standing()).toBeNull();
  });

  // Neither a missing scene nor one that is still loading may use up the request; it has to
  // survive both updates and be applied by the third.
  it("wait for a whole scene", () => {
    const { scene } = world;
    addLoc(1530, 1);
    world.scene = null;
    updateWorld(context);
    world.scene = scene;
    updateWorld({ ...context, sceneLoaded: () => false });
    expect(standing()).toBeNull();
    updateWorld({ ...context, sceneLoaded: () => true });
    expect(standing()?.id).toBe(1530);
  });

  it("are forgotten by chunk, or all at once", () => {
    addLoc(1530, 1);
    // Tile (40, 48) lies in chunk (5, 6), as 40 / 8 is 5 and 48 / 8 is 6. The first clear has the
    // wrong plane and the second the wrong chunk, so the request survives both.
    dispatch(LOC_CLEAR, 5, 6, 2);
    dispatch(LOC_CLEAR, 5, 5, 1);
    expect(world.requests).toHaveLength(1);
    dispatch(LOC_CLEAR, 5, 6, 1);
    expect(world.requests).toHaveLength(0);
    addLoc(1530, 1);
    // A request that has a `removeTime` is forgotten too. With 10 in place of the plane, the chunk
    // in the packet doesn't matter: it says (0, 0), and the loc is in (5, 6).
    world.requests[0].removeTime = 50;
    dispatch(LOC_CLEAR, 0, 0, 10);
    expect(world.requests).toHaveLength(0);
  });

  it("come back when their zone is cleared, whose items go", () => {
    // This loc stands here before the request does, and is what must return once the zone is
    // cleared.
    world.locs.set(0, 1, 40, 48, { id: 9, type: 0, rotation: 0, dataType: 0 });
    addLoc(1530, 1);
    addLoc(1531, 2);
    updateWorld(context);
    world.groundItems.add(1, 47, 55, { id: 1, amount: 1 });
    world.groundItems.add(1, 48, 55, { id: 1, amount: 1 });
    // The packet carries no plane: the player's plane 1 is cleared, and the loc on plane 2 stays.
    // The zone reaches from (40, 48) to (47, 55), so the item at x 48 is just outside.
    dispatch(CLEAR_ZONE, neg(40), sub(48));
    updateWorld(context);
    expect([standing(1)?.id, standing(2)?.id]).toEqual([9, 1531]);
    expect([world.groundItems.get(1, 47, 55), world.groundItems.get(1, 48, 55)?.length]).toEqual([
      ...[null, 1],
    ]);
    expect(redrawn).toHaveLength(64);
    redrawn = [];
    // Of the 8 by 8 tiles from (100, 100) on, the 4 by 4 up to 103 lie in the scene.
    dispatch(CLEAR_ZONE, neg(100), sub(100));
    expect(redrawn).toHaveLength(16);
  });
});

describe("effects", () => {
  it("plays an animation above a tile", () => {
    dispatch(4, TILE, ...short(369), 50, ...short(30), 1);
    // After the flag come a rotation of 3, a 4 that fills both `startFrame` and `flow`, 300 more
    // units of height and a scale of 64. The height is therefore -200 - 50 - 300 = -550.
    dispatch(225, TILE, ...short(370), 50, ...short(0), 0, 3, 4, ...short(300), ...short(64));
    expect(world.effects.areaGraphics).toEqual([
      {
        plane: 1,
        x: 43 * 128 + 64,
        y: 53 * 128 + 64,
        height: -250,
        spotAnimId: 369,
        startTick: 1030,
        varn: true,
        scale: 128,
        rotation: 0,
        startFrame: 0,
        flow: 0,
        duration: 0,
        expired: false,
      },
      expect.objectContaining({
        height: -550,
        startTick: 1000,
        varn: false,
        scale: 64,
        rotation: 3,
        startFrame: 4,
        flow: 4,
      }),
    ]);
  });

  it("plays it above the bridge that crosses a tile", () => {
    const scene = new Scene(0, 0);
    // Raises the whole of plane 1. With the bridge flag on plane 1, an effect seen from plane 0
    // takes this height: -320 - 50 = -370.
    scene.heights.fill(-320, sceneIndex(1, 0, 0), sceneIndex(2, 0, 0));
    scene.renderFlags[sceneIndex(1, 43, 53)] = RenderFlag.BRIDGE;
    world.scene = scene;
    world.plane = 0;
    dispatch(4, TILE, ...short(369), 50, ...short(30), 1);
    expect(world.effects.areaGraphics[0].height).toBe(-370);
  });

  it("covers a rectangle, as far as the scene goes", () => {
    const tiles = () => world.effects.areaGraphics.map(({ x, y }) => [x >> 7, y >> 7]);
    // The sizes are the last offsets, not counts: 2 and 1 cover three columns and two rows.
    dispatch(30, ...short(1), ...short(2), ...short(1));
    expect(tiles()).toEqual([
      ...[
        [40, 48],
        [40, 49],
        [41, 48],
        [41, 49],
        [42, 48],
        [42, 49],
      ],
    ]);
    world.effects.clear();
    dispatch(30, ...short(1), ...short(65535), ...short(65535));
    // From the cursor on, 104 - 40 = 64 columns and 104 - 48 = 56 rows are left.
    expect(tiles()).toHaveLength(64 * 56);
  });

  /** What all projectiles begin with; the target is 3 tiles east and 2 south. */
  const course = [TILE, 3, 254, ...short(-6)];
  // Heights are sent in steps of four units: 10 puts the start at -200 - 40 = -240, and 20 the end
  // at -200 - 80 = -280. Both delays count from the current tick, giving 1005 and 1040.
  const flight = [10, 20, ...short(5), ...short(40)];
  const common = {
    plane: 1,
    x: 43 * 128 + 64,
    y: 53 * 128 + 64,
    height: -240,
    targetX: 46 * 128 + 64,
    targetY: 51 * 128 + 64,
    targetHeight: -280,
    lockOn: -6,
    endHeight: 80,
    startTick: 1005,
    arriveTick: 1040,
    moving: false,
  };

  // The packets differ in what follows the flight. Packet 235 sends no slope, radius or scale and
  // gets 16, 64 and 128; packet 159 launches an item, so its animation is -1.
  it.each([
    {
      opcode: 117,
      bytes: [...course, ...short(249), ...flight, 15, 11, 0],
      fields: { spotAnimId: 249, itemId: -1, slopeHeight: 15, radius: 11, varn: false },
    },
    {
      opcode: 235,
      bytes: [...course, ...short(249), ...flight, ...short(40000)],
      fields: { recolour: 40000, slopeHeight: 16, radius: 64, varn: true, scale: 128 },
    },
    {
      opcode: 159,
      bytes: [...course, ...int(70000), ...flight, 15, 11, ...short(90), 1, 2, 3, ...int(-1)],
      fields: {
        spotAnimId: -1,
        itemId: 70000,
        slopeHeight: 15,
        radius: 11,
        varn: true,
        scale: 90,
        rotationSpeedX: 1,
        rotationSpeedY: 2,
        rotationSpeedZ: 3,
        recolour: -1,
      },
    },
  ])("launches the projectile of packet $opcode", ({ opcode, bytes, fields }) => {
    dispatch(opcode, ...bytes);
    const [projectile] = world.effects.projectiles;
    expect(projectile).toMatchObject({ ...common, ...fields });
    // Its aim brings it to the target one tick after the last.
    const ticks = projectile.arriveTick + 1 - projectile.startTick;
    // Here that is 1040 + 1 - 1005 = 36 ticks. The speeds are already set although `moving` is
    // still false, as the packet itself takes the first aim.
    expect(projectile.currentX + projectile.speedX * ticks).toBeCloseTo(common.targetX);
    expect(projectile.currentY + projectile.speedY * ticks).toBeCloseTo(common.targetY);
  });

  it("launches nothing without an animation, or out of the scene", () => {
    dispatch(235, ...course, ...short(65535), ...flight, ...short(1));
    // The x offset 128 is read as -128, which puts the source at 43 - 128 = -85.
    dispatch(235, TILE, 128, 0, 0, 0, ...short(249), ...flight, ...short(1));
    expect(world.effects.projectiles).toEqual([]);
  });
});

it("describes a player who turns into a loc", () => {
  const seen: PlayerLocTransform[] = [];
  context = { ...context, onPlayerLocTransform: (transform) => seen.push(transform) };
  // Makes 43: the type 10 sits above the two bits of the face.
  const settings = (10 << 2) | 3;
  // The start delay goes low byte first and the end delay high byte first, so both pairs mean 261
  // and both ticks are 1261.
  const delays = { start: [5, 1], end: [1, 5] };
  // The four bounds arrive apart and out of order: the smallest x, the largest y, the largest x
  // and the smallest y, here -2, 4, 3 and -1.
  dispatch(
    ...([147, 2, sub(TILE), ...short(300), sub(-2), ...delays.start, neg(4)] as const),
    ...[...delays.end, sub(settings), 3, ...short(1530), neg(-1)],
  );
  expect(seen).toEqual([
    {
      playerIndex: 300,
      x: 43,
      y: 53,
      plane: 1,
      locId: 1530,
      dataType: 2,
      type: 10,
      face: 3,
      startTick: 1261,
      endTick: 1261,
      minX: -2,
      maxX: 3,
      minY: -1,
      maxY: 4,
    },
  ]);
});

describe("a container", () => {
  const item = (id: number) => [44, ...int(id), ...int(1), 0];
  const ids = () => world.groundItems.get(1, 16, 24)?.map(({ id }) => id);

  it("moves the cursor and holds any number of changes", () => {
    // These changes leave the items alone, but they have to be read to their exact end, or the
    // item after them would begin at a wrong byte.
    const quiet = [105, 1, 2, 3, 4, 160, 1, 2, 3, 4];
    dispatch(CONTAINER, 16, 24, ...item(1), ...quiet, ...item(2));
    // Sent outside the container, this item still lands on (16, 24), since the cursor stays where
    // a container that was read in full has put it.
    dispatch(44, ...int(3), ...int(1), 0);
    expect(ids()).toEqual([1, 2, 3]);
  });

  it("keeps what came before a damaged change, but not the cursor", () => {
    const request = [LOC_ADD, 0, add(1), 1, 0, sub(0)];
    // Leaves a request at the old cursor, x 40, which the container then clears before it makes
    // its own at x 16. The opcode is cut off because `dispatch` takes it separately.
    dispatch(LOC_ADD, ...request.slice(1));
    world.requests[0].removeTime = 9;
    const clear = [LOC_CLEAR, 0, 0, 10];
    const message = "unknown zone sub-opcode 99";
    expect(() => dispatch(CONTAINER, 16, 24, ...item(1), ...clear, ...request, 99)).toThrow(
      new ZoneUpdateError(message),
    );
    expect(ids()).toEqual([1]);
    expect(world.requests.map(({ x }) => x)).toEqual([16]);
    expect([world.zoneX, world.zoneY]).toEqual([40, 48]);
  });

  it("reports a last change that runs over its end", () => {
    // The container has 2 + 10 + 2 = 14 bytes. Its last change needs nine bytes after its opcode
    // and has one, so the reading ends at 2 + 10 + 1 + 9 = 22.
    expect(() => dispatch(CONTAINER, 16, 24, ...item(1), 44, 0)).toThrow(
      new InboundError("opcode 60 consumed 22 of 14 bytes"),
    );
  });
});

it("finds the ground's height between the corners of a tile", () => {
  const { scene } = world;
  scene?.heights.forEach((_, at, heights) => {
    // Undoes the scene index, in which y runs fastest, then x, then the plane; each plane gets the
    // same slope.
    const [x, y] = [Math.floor(at / 104) % 104, at % 104];
    heights[at] = -8 * x - 16 * y;
  });
  // Graphics stand on the middle of their tile; past the last corner the ground is flat.
  for (const [x, y] of [
    [10, 20],
    [102, 102],
    [103, 5],
  ]) {
    [world.zoneX, world.zoneY] = [x, y];
    dispatch(4, 0, 0, 1, 0, 0, 0, 0);
  }
  // The corner of tile (10, 20) is at -80 - 320 = -400, and half a tile each way adds -4 - 8. Tile
  // (103, 5) has no corner at x 104, and its height is 0.
  expect(world.effects.areaGraphics.map(({ height }) => height)).toEqual([-412, -2460, 0]);
});
