/*
 * Drives one Ground through two views, one for the player who leaves things and one for another,
 * and compares the packets that each view gives per tick. Ground and views are made anew before
 * each test, while the scene and the tile are shared. A view's tick tells what has changed since
 * its own last tick, so every check also uses up the news, and the order of the checks matters.
 */
import { beforeEach, describe, expect, test } from "vitest";
import { world } from "../../sample/content/world";
import type { GamePacket } from "../../sample/server/packets/packet";
import {
  addItem,
  dropItem,
  recountItem,
  removeItem,
  zoneUpdates,
} from "../../sample/server/packets/zone";
import { Ground, GroundView } from "../../sample/server/world/Ground";
import { Scene } from "../../sample/server/world/Scene";

const [OWNER, OTHER] = [1, 2];
const [COINS, STICK] = [70, 50];
const spot = world.arrival;
const scene = new Scene(world.realms[0], spot);
const { x, y } = scene.tile(spot);
/**
 * The place within the zone of 8 by 8 tiles. A scene tile of 52 gives 4, and 52 - 4 = 48 is the
 * zone's corner, as tells works it out.
 */
const inZone = { x: x % 8, y: y % 8 };

let ground: Ground;
let owners: GroundView;
let others: GroundView;

beforeEach(() => {
  // Only coins are heaped up here; sticks stay separate pieces.
  ground = new Ground((item) => item === COINS);
  owners = new GroundView(ground, OWNER);
  others = new GroundView(ground, OTHER);
});

/**
 * Without changes the view must give no packet at all, not an update with nothing in it.
 */
const tells = (view: GroundView, ...changes: readonly GamePacket[]) =>
  expect(view.tick(scene, 0)).toEqual(
    changes.length > 0 ? [zoneUpdates({ x: x - inZone.x, y: y - inZone.y }, changes)] : [],
  );

describe("what players leave on the ground", () => {
  test("is told to all, as a heap that grows", () => {
    ground.leave(spot, { item: COINS, amount: 250 }, OWNER);
    // The player who left it gets addItem, while others get dropItem with that player's number.
    tells(owners, addItem(inZone, COINS, 250));
    tells(others, dropItem(inZone, COINS, 250, OWNER));
    ground.leave(spot, { item: COINS, amount: 50 }, OTHER);
    for (const view of [owners, others]) tells(view, recountItem(inZone, COINS, 250, 300));
    for (const view of [owners, others]) tells(view);

    // More than the short packets can tell.
    ground.leave(spot, { item: COINS, amount: 99_700 }, OTHER);
    // 300 + 99,700 = 100,000 is told as a removal and a new heap instead of a recount. The owner's
    // view isn't asked here, so it later goes from 300 straight to a single removal.
    tells(others, removeItem(inZone, COINS), addItem(inZone, COINS, 100_000));
    // The same tile one plane up holds nothing, so 0 comes back and the heap stays.
    expect(ground.take({ ...spot, plane: 1 }, COINS)).toBe(0);
    expect(ground.take(spot, COINS)).toBe(100_000);
    for (const view of [owners, others]) tells(view, removeItem(inZone, COINS));
  });

  test("lies piece by piece, and is swept up for whoever left it", () => {
    for (const player of [OWNER, OWNER, OTHER]) {
      ground.leave(spot, { item: STICK, amount: 1 }, player);
    }
    owners.tick(scene, 0);
    others.tick(scene, 0);
    expect(ground.sweep(spot, OWNER)).toHaveLength(2);
    // After forget the view starts from nothing: it tells the one stick that is left as new, and
    // no removals for the two that were swept up.
    owners.forget(spot);
    tells(owners, dropItem(inZone, STICK, 1, OTHER));
    tells(others, removeItem(inZone, STICK), removeItem(inZone, STICK));
  });

  test("isn't told again after a look at another plane", () => {
    ground.leave(spot, { item: STICK, amount: 1 }, OWNER);
    tells(owners, addItem(inZone, STICK, 1));
    expect(owners.tick(scene, 1)).toEqual([]);
    tells(owners);
  });

  test("lies on the outermost tiles of the scene, too: clients keep what is there", () => {
    // Taking the scene tile away from the spot gives the world tile at 0, 0 of the scene.
    const corner = { x: spot.x - x, y: spot.y - y, plane: 0 };
    ground.leave(corner, { item: STICK, amount: 1 }, OWNER);
    expect(owners.tick(scene, 0)).toHaveLength(1);
    expect(owners.tick(scene, 0)).toHaveLength(0);
  });
});
