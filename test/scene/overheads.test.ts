/*
 * Builds small scenes with overheadScene, runs overheadWalk over them and reads back what was
 * drawn: text from the lines of each font, sprites through placeOf, and bar pixels from the
 * raster. Expected places are offsets from the constants for the head and the middle, and y grows
 * downward, so a larger subtraction is higher up. Entities have to be added before the walk. Hits
 * keep their state on the entity between walks, so a test that walks again with the same context
 * sees it advance.
 */
import { describe, expect, test } from "vitest";
import { HIT_SLOTS } from "../../src/entities/Entity";
import { Hm3Hitsplats } from "../../src/ui/overheads/hm3Hitsplats";
import { overheadStats } from "../../src/ui/overheads/overheadStats";
import { overheadWalk } from "../../src/ui/overheads/overheadWalk";
import { HINT_NPC, HINT_PLAYER, newHintTarget } from "../../src/world/hintTarget";
import { solid } from "../ui/widgetDrawing";
import {
  archived,
  GROUND,
  HEIGHT,
  headIcon,
  npcAt,
  overheadScene,
  playerAt,
  stored,
} from "./overheadScene";

/** The rows of the screen above a head, in its middle, and where names stand. */
const HEAD = GROUND.y - HEIGHT - 15;
/**
 * Hits are placed from here, so they move by half of whatever the entity's height changes.
 */
const MIDDLE = GROUND.y - HEIGHT / 2;

describe("names", () => {
  test("stand above players and NPCs, with the level of those who fight", () => {
    const { context, fonts, addNpc, addPlayer } = overheadScene();
    addPlayer(5, playerAt(0, { name: "Ann" }));
    addPlayer(6, playerAt(0, { name: "Unseen", visible: false }));
    addNpc(3, npcAt(60, { name: "Rat", combatLevel: 4 }));
    addNpc(4, npcAt(60, { name: "null" }));
    addNpc(5, npcAt(60));
    overheadWalk(context);
    expect(fonts.regular.lines.map(([text, , baseline]) => [text, baseline])).toEqual([
      ["Ann", HEAD - 6],
      ["Rat<col=ff0000> (Level-4)", HEAD - 7],
    ]);
    // Five entities are added, four are visited and two get a name. An NPC whose name is the
    // string "null" writes nothing, like the one left with the defaults of npcAt.
    expect(overheadStats).toMatchObject({ visited: 4, names: 2 });
  });

  test("the player's own is gone while the camera is with somebody else", () => {
    for (const hidingEntities of [false, true]) {
      const { context, fonts, world } = overheadScene({ hidingEntities });
      // The world has a local player from the start, so its fields are overwritten in place
      // instead of going through addPlayer.
      Object.assign(world.localPlayer, playerAt(0, { name: "Me" }));
      overheadWalk(context);
      // The pass with false proves that the name would be there, so the empty list in the other
      // pass comes from the flag.
      expect(fonts.regular.lines).toHaveLength(hidingEntities ? 0 : 1);
    }
  });

  test("a shape that shows nothing has nothing above it either", () => {
    const { context, fonts, addNpc } = overheadScene({ hasShape: () => false });
    addNpc(3, npcAt(0, { name: "Ghost" }));
    overheadWalk(context);
    expect(fonts.regular.lines).toEqual([]);
  });
});

describe("icons", () => {
  test("of a player are stacked: the skull, the prayer, and the arrow of a hint", () => {
    const hintTarget = Object.assign(newHintTarget(), { type: HINT_PLAYER, player: 7 });
    // Tick 15 lies between 10 and 19, at both of which the arrow above an NPC is hidden, so a
    // player's arrow does not follow that rhythm.
    const { context, addPlayer, placeOf } = overheadScene({ hintTarget, tick: 15 });
    addPlayer(7, playerAt(0, { name: "Ann", skulled: true, headIcon: 2 }));
    overheadWalk(context);
    const x = GROUND.x - 12;
    // From the head upward the offsets are 32, 51 and 79, so the icons stand 19 and then 28 pixels
    // apart, with the same 9 taken off each.
    expect(placeOf(headIcon("headicons_pk", 0))).toEqual([x, HEAD - 32 - 9]);
    expect(placeOf(headIcon("headicons_prayer", 2))).toEqual([x, HEAD - 51 - 9]);
    expect(placeOf(headIcon("headicons_hint", 0))).toEqual([x, HEAD - 79 - 9]);
  });

  test("the arrow above an NPC comes and goes", () => {
    // These are the first and last ticks of two spans of ten, so a change that comes one tick
    // early or late is caught.
    const shown = [0, 9, 10, 19].map((tick) => {
      const hintTarget = Object.assign(newHintTarget(), { type: HINT_NPC, npc: 3 });
      const { context, addNpc, placeOf } = overheadScene({ hintTarget, tick });
      addNpc(3, npcAt(0));
      overheadWalk(context);
      return placeOf(headIcon("headicons_hint", 0));
    });
    const place = [GROUND.x - 12, HEAD - 28];
    expect(shown).toEqual([place, place, null, null]);
  });
});

describe("health", () => {
  const [BACK, FILL] = [0x0000bb, 0x0000ff];
  // Sprite 33 gets the fill colour and any other id the back colour, which lets barOf tell the two
  // parts apart. The width of 56 is the full length of an ordinary bar.
  const archiveSprite = (id: number) => solid(56, 5, 0xff000000 | (id === 33 ? FILL : BACK));
  /** The left edge and the width of a colour in the bar's row. */
  function barOf(health: number, full: number, size = 1) {
    const { context, raster, addNpc } = overheadScene({ archiveSprite });
    // One tick past the present, so the bar is still due when the walk runs.
    const healthBarUntil = context.world.tick + 1;
    addNpc(3, npcAt(0, { currentHealth: health, maxHealth: full, healthBarUntil, size }));
    overheadWalk(context);
    const row = raster.pixels.subarray((HEAD - 3) * raster.width, (HEAD - 2) * raster.width);
    return [FILL, BACK].map((colour) => {
      const found = [...row.keys()].filter((x) => (row[x] & 0xffffff) === colour);
      // The width is a count of matching pixels, and the edge is relative to the entity's centre.
      // A colour that does not occur gives null instead of a width of 0.
      return found.length > 0 ? [found[0] - GROUND.x, found.length] : null;
    });
  }

  // Half of 56 is 28, so 10 of 20 fills from -28 up to 0 and the back takes the other 28. Health
  // above the maximum is held at 56, and a maximum of 0 draws neither colour. In the large case,
  // 40,000,000 times 56 is 2,240,000,000, past the signed limit of 2,147,483,647.
  test.each([
    ["half", 10, 20, [-28, 28], [0, 28]],
    ["none", 0, 20, null, [-28, 56]],
    ["more than full", 30, 20, [-28, 56], null],
    // As a product of 32 bits this would be negative.
    ["a lot", 40_000_000, 80_000_000, [-28, 28], [0, 28]],
    ["of an unknown whole", 5, 0, null, null],
  ])("%s", (_, health, full, fill, back) => {
    expect(barOf(health, full)).toEqual([fill, back]);
  });

  test("giants have a bar of twice the width, over their middle", () => {
    // Both halves are 55 pixels, so the bar covers 110 in all, from -56 to 53.
    expect(barOf(10, 20, 5)).toEqual([
      [-56, 55],
      [-1, 55],
    ]);
  });

  test("other bars are stacked above it", () => {
    const { context, addNpc, placeOf } = overheadScene();
    const bar = { backColour: 1, borderColour: 2, width: 20, height: 5, currentWidth: 8 };
    const overheadProgressBars = [
      { ...bar, progressColour: 3, render: true },
      { ...bar, progressColour: 4, render: false },
      { ...bar, progressColour: 5, render: true },
    ];
    addNpc(3, npcAt(0, { healthBarUntil: context.world.tick + 1, overheadProgressBars }));
    overheadWalk(context);
    const x = GROUND.x - 10;
    // The bar with render set to false takes up no room: the two others are 8 pixels apart, which
    // is their height of 5 and a gap of 3.
    expect([3, 4, 5].map(placeOf)).toEqual([[x, HEAD - 20], null, [x, HEAD - 28]]);
  });
});

describe("hits", () => {
  // Adds the hits in one tick and walks once before returning, so a test that goes on walking is
  // already one frame in.
  const hits = (changes: Parameters<typeof overheadScene>[0], ...damages: number[]) => {
    const scene = overheadScene(changes);
    const npc = scene.addNpc(3, npcAt(0));
    for (const damage of damages) npc.addHit(0, damage, scene.context.world.tick, 255, 0);
    overheadWalk(scene.context);
    return { ...scene, npc };
  };

  test("are pieced together as long as their number, which hangs below", () => {
    const { fonts, placeOf } = hits({}, 12);
    const row = MIDDLE + 5 - 12;
    // The end pieces start at -8 and 12 with the middle one at -4, which leaves 16 pixels from the
    // start of the middle to the right end.
    expect([81, 82, 83].map((id) => placeOf(archived(id)))).toEqual([
      [GROUND.x - 8, row],
      [GROUND.x - 4, row],
      [GROUND.x + 12, row],
    ]);
    expect(fonts.smallHit.lines.map(([text, , y]) => [text, y])).toEqual([["12", MIDDLE + 5 + 32]]);
  });

  test("rise for a while, then fade", () => {
    const { context, npc } = hits({}, 3);
    // Counting starts at 1 because hits has walked once already, which makes 57 frames in all. The
    // 30 further frames below show that the rise stops at -14.
    for (let frame = 1; frame < 57; frame++) overheadWalk(context);
    expect([npc.hitMove[0], npc.hitTrans[0]]).toEqual([-14, 245]);
    for (let frame = 0; frame < 30; frame++) overheadWalk(context);
    expect(npc.hitMove[0]).toBe(-14);
  });

  test("go with the one who was hit, even when the first is over", () => {
    const { context, fonts, npc } = hits({}, 3, 4);
    npc.hitExpiry[0] = context.world.tick;
    // The middle is half of the height, so 40 more units lift the remaining hit by 20 pixels.
    npc.height += 40;
    overheadWalk(context);
    const second = MIDDLE + 5 + 19 + 32;
    // The slice drops the "3" of the first walk. What is left is the second hit from both walks:
    // it keeps its own slot, 19 pixels down, and does not move into the one that ended.
    expect(fonts.smallHit.lines.slice(1).map(([text, , y]) => [text, y])).toEqual([
      ["4", second],
      ["4", second - 20],
    ]);
  });

  test("a block has a picture and no number, and what armour takes has a box of its own", () => {
    expect(hits({}, 0).placeOf(stored(656))).toEqual([GROUND.x - 12, MIDDLE + 5 - 14]);
    const { context, addPlayer, fonts, placeOf } = overheadScene({ tenfoldHits: true });
    // The last argument is the share that armour takes. With tenfold hits, 5 and 2 are written as
    // 50 and 20.
    addPlayer(7, playerAt(0)).addHit(0, 5, context.world.tick, 255, 2);
    overheadWalk(context);
    expect(fonts.smallHit.lines.map(([text]) => text)).toEqual(["50", "20"]);
    expect(placeOf(archived(119))).not.toBeNull();
  });

  test.each([
    [1, [5, 0], [654, 655]],
    [2, [5, 0], [1130, 1131]],
  ])("look %i has a picture for each, around the middle", (hitMarkRevision, damages, ids) => {
    const { fonts, placeOf } = hits({ hitMarkRevision }, ...damages);
    expect(ids.map((id) => placeOf(stored(id)))).toEqual([
      [GROUND.x - 11, MIDDLE - 12],
      [GROUND.x - 12, MIDDLE - 33],
    ]);
    // These looks write each number twice in the small font, and a hit of 0 gets its number as
    // well.
    expect(fonts.small.lines.map(([text]) => text)).toEqual(["5", "5", "0", "0"]);
  });

  test("the newest look has its pictures before anybody is hit", () => {
    const asked: string[] = [];
    // Answering null stands for a picture that has not arrived. The list shows that a single frame
    // without hits asks for the first picture and no other.
    const hm3Hitsplats = new Hm3Hitsplats((name) => {
      asked.push(name);
      return null;
    });
    overheadWalk(overheadScene({ hm3Hitsplats }).context);
    expect(asked).toEqual(["icon_melee"]);
  });

  test("the newest look waits for all its pictures, then fades after 40 ticks", () => {
    let arrived = false;
    const picture = { width: 20, height: 20, pixels: new Int32Array(400).fill(-1) };
    // One picture is there from the start, so the darkness before the rest arrive proves that a
    // partial set is not drawn.
    const hm3Hitsplats = new Hm3Hitsplats((name) =>
      arrived || name === "icon_melee" ? picture : null,
    );
    const { context, raster, npc } = hits({ hm3Hitsplats }, 7);
    // The pictures are all white, so the brightest blue channel on a cleared raster is a measure
    // of their opacity.
    const brightest = () => {
      raster.clear();
      overheadWalk(context);
      return raster.pixels.reduce((most, pixel) => Math.max(most, pixel & 0xff), 0);
    };
    expect(brightest()).toBe(0);
    arrived = true;
    const shades = [0, 39, 45, 50].map((age) => {
      // Time stands still here, and the age is set through the expiry instead: with a life of 70
      // ticks, an age of 45 leaves 25. All slots are filled, so the next line empties every slot
      // but the first.
      npc.hitExpiry.fill(context.world.tick + 70 - age, 0, HIT_SLOTS);
      npc.hitDamage.fill(0, 1);
      return brightest();
    });
    expect(shades[0]).toBe(255);
    expect(shades[1]).toBe(255);
    // Age 45 is halfway between 40 and 50, so about half of 255 is expected, and by 50 nothing is
    // left.
    expect(shades[2]).toBeGreaterThan(120);
    expect(shades[2]).toBeLessThan(255);
    expect(shades[3]).toBe(0);
  });
});
