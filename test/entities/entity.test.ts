/*
 * Checks changes made directly on a player or an NPC, with no tick running: the queue of steps,
 * the hits on show, the key of a pet's clothing and the height of floating. Each test makes its
 * own entity, calls a few methods and reads the fields they leave. Steps are whole tiles, while x
 * and y count 128 to a tile.
 */
import { describe, expect, it } from "vitest";
import { SequenceDefinition } from "../../src/definitions/sequence";
import { Npc } from "../../src/entities/Npc";
import { Player } from "../../src/entities/Player";

describe("a path", () => {
  const placed = () => {
    const player = new Player();
    player.setPosition(50, 50, true);
    return player;
  };

  // From (50, 50), a move of 8 tiles on both axes is queued and leaves x where it was; 9 tiles on
  // either axis place the player at once.
  it.each([
    { to: [58, 42], teleport: false, queued: 1, fineX: 50 * 128 + 64 },
    { to: [59, 50], teleport: false, queued: 0, fineX: 59 * 128 + 64 },
    { to: [50, 41], teleport: false, queued: 0, fineX: 50 * 128 + 64 },
    { to: [51, 50], teleport: true, queued: 0, fineX: 51 * 128 + 64 },
  ])("to $to, teleport $teleport, has $queued steps", ({ to, teleport, queued, fineX }) => {
    const player = placed();
    player.setPosition(to[0], to[1], teleport);
    expect([player.pathX[0], player.pathY[0]]).toEqual(to);
    expect([player.pathLength, player.x]).toEqual([queued, fineX]);
  });

  it("drops its oldest steps once it is full", () => {
    const player = placed();
    // Direction 4 adds 1 to x, so eleven steps end at 61. The newest step sits at index 0, and
    // with ten places 50 and 51 fall off the end.
    for (let step = 1; step <= 11; step++) player.moveInDirection(step % 2 === 0, 4);
    expect(player.pathLength).toBe(9);
    expect([...player.pathX]).toEqual([61, 60, 59, 58, 57, 56, 55, 54, 53, 52]);
    expect([...player.pathRun]).toEqual([0, 1, 0, 1, 0, 1, 0, 1, 0, 1]);
  });

  it("ends an animation that is only for standing", () => {
    const idleStyles: Record<number, number> = { 1: 1, 2: 2 };
    const left = [1, 2].map((id) => {
      const find = () => Object.assign(new SequenceDefinition(), { idleStyle: idleStyles[id] });
      const player = new Player(find);
      player.primarySeqId = id;
      player.moveInDirection(false, 0);
      return player.primarySeqId;
    });
    expect(left).toEqual([-1, 2]);
  });
});

it("shows four hits at once and the next when a place is free", () => {
  const npc = new Npc();
  for (let damage = 1; damage <= 5; damage++) npc.addHit(0, damage, 100 + damage, 0, 0);
  expect([...npc.hitDamage]).toEqual([1, 2, 3, 4]);
  // The hit of 101 has made way by 171, the one of 102 has not.
  npc.addHit(0, 6, 171, 0, 0);
  expect([...npc.hitDamage]).toEqual([6, 2, 3, 4]);
});

it("tells pets apart by every bit of what they wear", () => {
  const key = (items: number[]) => {
    const npc = new Npc();
    npc.petItems.set(items);
    npc.recalculateAppearanceOffset();
    return npc.appearanceOffset;
  };
  expect(key([])).toBe(0n);
  expect(key([1 << 20])).toBe(1n << 77n);
  // These differ only above the lowest four bits.
  expect(new Set([key([16]), key([32]), key([0])]).size).toBe(3);
});

it("lifts a player in floating boots, unless disguised", () => {
  const player = new Player();
  expect(player.floatOffset(0)).toBe(0);
  player.realEquipment[10] = 512 + 115488;
  const heights = Array.from({ length: 158 }, (_, tick) => player.floatOffset(tick));
  expect([heights[0], Math.min(...heights), Math.max(...heights)]).toEqual([45, 38, 52]);
  player.npcId = 1;
  expect(player.floatOffset(0)).toBe(0);
});
