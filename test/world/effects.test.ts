/*
 * Checks how projectiles and tile graphics are advanced and handed to the scene graph for one
 * frame. Two factories build the effects, `setUp` builds a world and a context around a mocked
 * `addForFrame`, and a `pass` helper in each group runs one frame and reports what is left in the
 * list and how often something was drawn. The processing functions change the lists and the
 * effects in place, so the tests read their results from the same objects they passed in. A fresh
 * world for each pass keeps the cases independent.
 */
import { describe, expect, test, vi } from "vitest";
import { SequenceDefinition } from "../../src/definitions/sequence";
import { Npc } from "../../src/entities/Npc";
import { Player } from "../../src/entities/Player";
import {
  type EffectContext,
  processAreaGraphics,
  processProjectiles,
} from "../../src/scene/graph/effectInsertion";
import { type AreaGraphic, NEW_PROJECTILE_MOTION, type Projectile } from "../../src/world/effects";
import { trackProjectile } from "../../src/world/projectileMotion";
import { World } from "../../src/world/World";

/**
 * Both ends of the flight count, so a projectile is in the air for 110 - 100 + 1 = 11 ticks. The
 * divisions by eleven further down depend on this.
 */
const START = 100;
const ARRIVAL = 110;

/** Flies five tiles to the east, at one height. */
function launch(changes: Partial<Projectile> = {}): Projectile {
  const projectile: Projectile = {
    ...NEW_PROJECTILE_MOTION,
    plane: 0,
    x: 1344,
    y: 1344,
    height: -100,
    targetX: 1984,
    targetY: 1344,
    targetHeight: -100,
    lockOn: 0,
    spotAnimId: 1,
    itemId: -1,
    varn: true,
    startTick: START,
    arriveTick: ARRIVAL,
    slopeHeight: 0,
    radius: 0,
    endHeight: 20,
    recolour: -1,
    scale: 128,
    rotationSpeedX: 0,
    rotationSpeedY: 0,
    rotationSpeedZ: 0,
    ...changes,
  };
  const { targetX, targetY, targetHeight } = projectile;
  // The target is read after `changes` were merged, so a test that moves the target gets a course
  // towards the new one. Without this call the projectile would have no speed yet, just the values
  // of `NEW_PROJECTILE_MOTION`.
  trackProjectile(projectile, START, targetY, targetHeight, targetX);
  return projectile;
}
const play = (changes: Partial<AreaGraphic> = {}): AreaGraphic => ({
  plane: 0,
  x: 1344,
  y: 1472,
  height: -30,
  spotAnimId: 1,
  startTick: START,
  varn: true,
  scale: 128,
  rotation: 0,
  startFrame: 0,
  flow: 0,
  duration: 0,
  expired: false,
  ...changes,
});
const sequenceOf = (delays: number[], changes: Partial<SequenceDefinition> = {}) =>
  Object.assign(new SequenceDefinition(), {
    frameCount: delays.length,
    delays: Int32Array.from(delays),
    primaryFrameIds: new Int32Array(delays.length),
    ...changes,
  });

/**
 * Describes one frame. Fields left out take the defaults in `setUp`.
 */
interface Moment {
  readonly tick?: number;
  readonly plane?: number;
  readonly elapsed?: number;
  readonly sequence?: EffectContext["sequence"];
  /** Whom a projectile may follow, and where that is; the local player has the index 7. */
  readonly npc?: readonly [index: number, x: number];
  readonly player?: readonly [index: number, x: number];
}

function setUp(moment: Moment = {}) {
  // `tick` is derived from `elapsed`, so it must come after it in this pattern. With `elapsed` 3
  // the tick is 102, the third one of an effect that starts at 100, so by default the effect has
  // lived exactly as long as the frame took.
  const { plane = 0, elapsed = 1, tick = START + elapsed - 1, sequence, npc, player } = moment;
  const addForFrame = vi.fn(
    (..._: Parameters<EffectContext["maps"]["graph"]["addForFrame"]>) => true,
  );
  // One function instance is shared by the context and the tests, so the expected calls can name
  // it as an argument.
  const renderable = () => null;
  const world = new World();
  Object.assign(world, { tick, plane, localPlayerIndex: 7 });
  if (npc) world.npcs[npc[0]] = Object.assign(new Npc(), { x: npc[1], y: 1344 });
  // The local player is a separate object on the world and is not put into `players`; other
  // indices go there. A projectile locked on index 7 has to find him through `localPlayer`.
  if (player?.[0] === 7) Object.assign(world.localPlayer, { x: player[1], y: 1344 });
  else if (player)
    world.players[player[0]] = Object.assign(new Player(), { x: player[1], y: 1344 });
  const context: EffectContext = {
    world,
    maps: { graph: { addForFrame } },
    sequence: sequence ?? (() => null),
    renderable: () => renderable,
    tileHeight: () => -40,
  };
  return { addForFrame, renderable, context, elapsed };
}

describe("what flies", () => {
  const pass = (projectile: Projectile, changes: Moment) => {
    const { addForFrame, context, elapsed } = setUp(changes);
    const projectiles = [projectile];
    processProjectiles(projectiles, context, elapsed);
    return [projectiles.length, addForFrame.mock.calls.length];
  };

  test.each<[string, Moment, number[]]>([
    ["waits for its start", { tick: START - 1 }, [1, 0]],
    ["is drawn from then on", { tick: START }, [1, 1]],
    ["up to its last tick", { tick: ARRIVAL }, [1, 1]],
    ["and not after it", { tick: ARRIVAL + 1 }, [0, 0]],
    ["is gone once the player changes planes", { plane: 1 }, [0, 0]],
  ])("%s", (_, changes, expected) => {
    const projectile = launch();
    expect(pass(projectile, changes)).toEqual(expected);
    // `moving` is set on the way to being drawn, so it stays false both for a projectile that
    // still waits and for one that is dropped.
    expect(projectile.moving).toBe(expected[1] === 1);
  });

  test("those that stay keep their order", () => {
    const over = { arriveTick: START - 1 };
    const all = [launch(over), launch(), launch(over), launch(), launch()];
    // Taken before the pass, because the pass shortens `all` itself.
    const kept = [all[1], all[3], all[4]];
    processProjectiles(all, setUp().context, 1);
    expect(all).toEqual(kept);
    // The launched projectiles have equal fields, so `toEqual` can't tell one from another;
    // identity shows that the first survivor is really the second one launched.
    expect(all[0]).toBe(kept[0]);
  });

  test("moves by the cycles since the last frame, and faces where it goes", () => {
    const { addForFrame, context, renderable } = setUp({ elapsed: 2 });
    // 640 * 2 / 11 is 116.36, so the first is drawn at x 1460 and the second at y 1460: positions
    // are cut to whole units for the scene. The facing is 1535 along x and 1024 along y.
    processProjectiles([launch(), launch({ targetX: 1344, targetY: 1984 })], context, 2);
    // Two parts of eleven.
    const moved = 1344 + Math.trunc((640 * 2) / 11);
    expect(addForFrame.mock.calls).toEqual([
      [0, moved, 1344, -100, 60, renderable, 1535, false, -1, -1],
      [0, 1344, moved, -100, 60, renderable, 1024, false, -1, -1],
    ]);
  });

  // A positive `lockOn` means the NPC at `lockOn - 1`, a negative one the player at `-lockOn - 1`:
  // 6 gives NPC 5, -6 player 5 and -8 player 7. With 7 the slot of NPC 6 is empty, and 13,312 is
  // 104 tiles of 128 units, just past the last tile; both keep the old target at 1984.
  test.each<[string, number, Moment, number]>([
    ["an NPC", 6, { npc: [5, 2624] }, 2624],
    ["a player", -6, { player: [5, 2624] }, 2624],
    ["the local player", -8, { player: [7, 2624] }, 2624],
    ["nobody who has left", 7, { npc: [5, 2624] }, 1984],
    ["nobody beyond the scene", 6, { npc: [5, 13_312] }, 1984],
  ])("follows %s", (_, lockOn, changes, end) => {
    const projectile = launch({ lockOn });
    pass(projectile, changes);
    // One of the eleven cycles has passed, so ten more at the present speed must end at the
    // target.
    expect(projectile.currentX + 10 * projectile.speedX).toBeCloseTo(end, 6);
    // The ground there, less the height at which it arrives.
    const { currentZ, speedZ, acceleration } = projectile;
    // Over ten cycles the acceleration adds half of ten squared, hence the 50. A followed target
    // gives -40 - 20 = -60, an unfollowed one keeps the launch target's -100.
    expect(currentZ + 10 * speedZ + 50 * acceleration).toBeCloseTo(end === 1984 ? -100 : -60, 6);
  });

  // With a delay of 2 a projectile's frame takes three cycles: after 3 it is at frame 1 with
  // nothing left over, and after 10 the nine cycles of the loop are used up and one is left in
  // frame 0.
  test.each<[string, SequenceDefinition, number, number[]]>([
    ["a frame lasts a tick longer than it says", sequenceOf([2, 2, 2]), 3, [1, 0]],
    ["the first frame follows the last", sequenceOf([2, 2, 2]), 10, [0, 1]],
    ["bones move to the end", sequenceOf([-1], { skeletalId: 4, rangeEnd: 9 }), 12, [6, 0]],
    ["an animation without frames stands still", sequenceOf([-1]), 3, [0, 1]],
  ])("%s", (_, sequence, elapsed, expected) => {
    // The longest case has 12 cycles and so ends at tick 111, past the usual arrival; the later
    // one keeps the projectile in flight.
    const projectile = launch({ arriveTick: START + 20 });
    pass(projectile, { elapsed, sequence: () => sequence });
    expect([projectile.frame, projectile.frameTick]).toEqual(expected);
  });
});

describe("what plays on a tile", () => {
  const pass = (graphic: AreaGraphic, changes: Moment) => {
    const { addForFrame, context, elapsed } = setUp(changes);
    const graphics = [graphic];
    processAreaGraphics(graphics, context, elapsed);
    return [graphics.length, addForFrame.mock.calls.length, graphic.flow, graphic.duration];
  };
  const sequence = () => sequenceOf([2, 2, 2]);
  const bones = () => sequenceOf([-1], { skeletalId: 4, rangeEnd: 9 });

  // Here a frame takes just its delay, unlike a projectile's. After 6 cycles two frames of 2 are
  // used up and the last one has had its 2; the seventh cycle moves `flow` to 3, past the end, and
  // the graphic is removed. Moved by bones, it advances one step a cycle, so 9 cycles reach step
  // 8, the last before `rangeEnd`. A missing sequence leaves both counters at 0, even after 99
  // cycles.
  test.each<[string, Partial<AreaGraphic>, Moment, number[]]>([
    ["waits for its start", {}, { sequence, elapsed: 9, tick: START - 1 }, [1, 0, 0, 0]],
    ["moves on", {}, { sequence, elapsed: 3 }, [1, 1, 1, 1]],
    ["shows its last frame", {}, { sequence, elapsed: 6 }, [1, 1, 2, 2]],
    ["is over after that", {}, { sequence, elapsed: 7 }, [0, 0, 3, 1]],
    ["may start beyond its end", { flow: 8 }, { sequence, elapsed: 2 }, [0, 0, 9, 1]],
    ["moves by bones", {}, { sequence: bones, elapsed: 9 }, [1, 1, 8, 1]],
    ["stays while its animation is missing", {}, { elapsed: 99 }, [1, 1, 0, 0]],
    ["is gone once the player changes planes", {}, { sequence, plane: 1 }, [0, 0, 0, 0]],
  ])("%s", (_, fields, changes, expected) => {
    expect(pass(play(fields), changes)).toEqual(expected);
  });

  test("begins at its beginning, however long nothing was drawn before", () => {
    // Though 500 cycles went by, the effect has existed for ticks 100 to 102, so it may advance by
    // 3 at most. Otherwise a graphic would be over before it was first seen.
    const seen = { tick: START + 2, elapsed: 500 };
    expect(pass(play(), { ...seen, sequence })).toEqual([1, 1, 1, 1]);
    const { context, elapsed } = setUp(seen);
    const projectile = launch();
    processProjectiles([projectile], context, elapsed);
    expect(projectile.currentX).toBeCloseTo(1344 + (640 * 3) / 11);
  });

  test("is placed where the server says", () => {
    const { addForFrame, context, renderable } = setUp();
    processAreaGraphics([play()], context, 1);
    const expected = [0, 1344, 1472, -30, 60, renderable, 0, false, -1, -1];
    expect(addForFrame.mock.calls).toEqual([expected]);
  });
});
