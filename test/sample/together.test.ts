import { beforeEach, describe, expect, it } from "vitest";
import {
  ACCEPT_BARTER,
  BARTER_INVENTORY,
  OWN_GOODS,
} from "../../sample/content/interfaces/together/barter";
import { AGREE, DUEL_INVENTORY, FOR_A_STAKE } from "../../sample/content/interfaces/together/duel";
import { COINS, itemNumber } from "../../sample/content/items/items";
import { inWorld } from "../../sample/content/land/squares";
import { Company } from "../../sample/server/Company";
import type { GamePacket } from "../../sample/server/packets/packet";
import { duelRequest, tradeRequest } from "../../sample/server/packets/requests";
import { MOST } from "../../sample/server/play/goods/Container";
import { Play } from "../../sample/server/play/Play";
import { standIn } from "./standIn";

const [APPLE, BREAD, PIE] = [itemNumber("apple"), itemNumber("bread"), itemNumber("pie")];
/**
 * Ben's index is above 255, so it fills both bytes of a request and a wrong byte order would show.
 */
const [WANDERER, ANNA, BEN] = [2, 4, 300];
/** More than a change has to be looked at. */
const A_WHILE = 6;

interface Somebody {
  readonly play: Play;
  readonly heard: GamePacket[];
}

let anna: Somebody;
let ben: Somebody;
let annasSpot: { x: number; y: number };

beforeEach(() => {
  const { crowd } = new Company();
  annasSpot = { ...inWorld({ x: 96, y: 95 }) };
  const enter = (name: string, index: number): Somebody => {
    const heard: GamePacket[] = [];
    // Anna's tile is the shared object, so adding to annasSpot.x moves her in the middle of a
    // test. Ben's stays put.
    const spot = index === ANNA ? annasSpot : inWorld({ x: 96, y: 95 });
    const send = (packet: GamePacket) => heard.push(packet);
    // The tile is copied at each call, so that a tile the play has kept doesn't change when Anna
    // is moved.
    const play = new Play(standIn({ name, index, crowd, send, spot: () => ({ ...spot }) }));
    play.begin();
    return { play, heard };
  };
  anna = enter("Anna", ANNA);
  ben = enter("Ben", BEN);
});

const wait = (ticks = A_WHILE) => {
  // Both plays advance by one tick in turn, Anna's first, as neither may run ahead of the other.
  for (let tick = 0; tick < ticks; tick++) for (const { play } of [anna, ben]) play.tick();
};
const bytes = (size: number, write: (body: Buffer) => void): Buffer => {
  const body = Buffer.alloc(size);
  write(body);
  return body;
};
const has = ({ play }: Somebody, item: number) => play.player.carried.count(item);
const press = ({ play }: Somebody, button: number) =>
  play.receive(
    185,
    bytes(8, (body) => body.writeInt32BE(button, 4)),
  );
/** The first option of a slot's item, and the fourth, which means all. */
const moveOne = ({ play }: Somebody, grid: number, item: number) =>
  play.receive(
    145,
    bytes(10, (body) => {
      // The grid comes first here and the item in the last four bytes; the two bytes between stay
      // zero.
      body.writeInt32BE(grid);
      body.writeInt32BE(item, 6);
    }),
  );
const moveAll = ({ play }: Somebody, grid: number, item: number) =>
  play.receive(
    129,
    bytes(10, (body) => {
      // This packet has its grid two bytes further on than the one for a single item.
      body.writeInt32BE(grid, 2);
      body.writeInt32BE(item, 6);
    }),
  );
/**
 * The index is written with its low byte first, unlike in a challenge. The tick afterwards gives
 * the request time to take effect.
 */
const askToTrade = ({ play }: Somebody, index: number) => {
  play.receive(
    139,
    bytes(2, (body) => body.writeUInt16LE(index)),
  );
  wait(1);
};
const challenge = ({ play }: Somebody, index: number) => {
  play.receive(
    128,
    bytes(2, (body) => body.writeUInt16BE(index)),
  );
  wait(1);
};

describe("two players who trade", () => {
  beforeEach(() => {
    askToTrade(anna, BEN);
    expect(ben.heard).toContainEqual(tradeRequest("Anna"));
    // Asking back the one who asked is what opens the trade for both.
    askToTrade(ben, ANNA);
  });

  it("get each other's things once both have accepted, and not before", () => {
    moveOne(anna, BARTER_INVENTORY, BREAD);
    moveAll(ben, BARTER_INVENTORY, COINS);
    wait();
    press(anna, ACCEPT_BARTER);
    // One acceptance moves nothing: Anna still has her own 250 coins and Ben his 2 loaves.
    expect([has(anna, COINS), has(ben, BREAD)]).toEqual([250, 2]);
    press(ben, ACCEPT_BARTER);
    // Both began with 2 loaves and 250 coins, so one loaf for all of Ben's coins leaves Anna with
    // 1 and 500, and Ben with 3 and none.
    expect([anna, ben].map((one) => [has(one, BREAD), has(one, COINS)])).toEqual([
      [1, 500],
      [3, 0],
    ]);
  });

  it("have to look at a change and to accept anew", () => {
    moveAll(ben, BARTER_INVENTORY, COINS);
    wait();
    press(anna, ACCEPT_BARTER);
    // Taking the coins back is a change, which cancels the acceptance that Anna has just given.
    moveAll(ben, OWN_GOODS, COINS);
    press(ben, ACCEPT_BARTER);
    // Too quick to have seen it.
    press(anna, ACCEPT_BARTER);
    // The window is still open, so her hasty press didn't count, although Ben had accepted.
    expect(anna.play.player.screens.isAnyOpen).toBe(true);
    wait();
    press(anna, ACCEPT_BARTER);
    expect(anna.play.player.screens.isAnyOpen).toBe(false);
    // Nothing was on the table any more, so the trade closes with both purses as they were.
    expect([has(anna, COINS), has(ben, COINS)]).toEqual([250, 250]);
  });

  it.each([
    ["is out of room", () => anna.play.player.carried.add(PIE, 28)],
    ["no longer has what they laid down", () => ben.play.player.carried.remove(APPLE, 1)],
    ["would have more than can be counted", () => anna.play.player.carried.add(COINS, MOST)],
  ])("keep everything if one of them %s", (_, spoil) => {
    // Goods laid down stay among those carried until the exchange, which is how Ben can still lose
    // the apple in one of the cases.
    moveOne(ben, BARTER_INVENTORY, APPLE);
    moveAll(ben, BARTER_INVENTORY, COINS);
    wait();
    spoil();
    // Taken after the spoiling and copied into new arrays, since the live slots compared with
    // themselves would prove nothing.
    const before = [anna, ben].map(({ play }) => [...play.player.carried.slots]);
    press(anna, ACCEPT_BARTER);
    press(ben, ACCEPT_BARTER);
    expect([anna, ben].map(({ play }) => play.player.carried.slots)).toEqual(before);
  });

  it("stop when one of them closes the window or leaves the world", () => {
    moveAll(ben, BARTER_INVENTORY, COINS);
    wait();
    press(ben, ACCEPT_BARTER);
    // An empty packet 130 closes Ben's window. His earlier acceptance must not let Anna's press
    // complete the trade.
    ben.play.receive(130, Buffer.alloc(0));
    press(anna, ACCEPT_BARTER);
    wait(1);
    expect([has(anna, COINS), anna.play.player.screens.isAnyOpen]).toEqual([250, false]);

    askToTrade(anna, BEN);
    askToTrade(ben, ANNA);
    // Leaving shuts the other's window at once, without a tick in between.
    ben.play.together.leave();
    expect(anna.play.player.screens.isAnyOpen).toBe(false);
  });
});

it("who follows somebody stays behind when they are carried off", () => {
  const follow = () => {
    ben.play.receive(
      153,
      bytes(2, (body) => body.writeUInt16LE(ANNA)),
    );
    wait(2);
  };
  // The message is looked for in the raw bytes of any packet, read as text, so its exact wording
  // and packet type don't matter here.
  const isLost = () => ben.heard.some(({ body }) => `${Buffer.from(body)}`.includes("lost sight"));
  follow();
  expect(isLost()).toBe(false);
  // Fifty tiles in one go are too far for Ben to keep after her.
  annasSpot.x += 50;
  wait(1);
  expect(isLost()).toBe(true);
});

it("a traveller gives for things what they are worth", () => {
  const spot = inWorld({ x: 96, y: 95 });
  const nothing = () => undefined;
  const body = { spot, lead: nothing, join: nothing, stepAside: nothing, walkOn: nothing };
  const play = new Play(standIn({ traveller: (index) => (index === WANDERER ? body : undefined) }));
  anna = { play, heard: [] };
  play.begin();
  askToTrade(anna, WANDERER);
  for (const item of [itemNumber("sword"), BREAD]) moveOne(anna, BARTER_INVENTORY, item);
  // The traveller needs time to answer the offer with goods of his own before it can be accepted.
  wait(3 * A_WHILE);
  press(anna, ACCEPT_BARTER);
  // 96 coins in all, of which his cape costs 60.
  expect([has(anna, itemNumber("dyedCape")), has(anna, COINS)]).toEqual([1, 250 + 36]);
  expect([has(anna, itemNumber("sword")), has(anna, BREAD)]).toEqual([0, 1]);
});

describe("a duel", () => {
  beforeEach(() => {
    challenge(anna, BEN);
    expect(ben.heard).toContainEqual(duelRequest("Anna"));
    challenge(ben, ANNA);
  });

  it("gives the winner what was put in", () => {
    // The stake is chosen by Anna alone, and holds for what both put in.
    press(anna, FOR_A_STAKE);
    moveAll(anna, DUEL_INVENTORY, COINS);
    moveOne(ben, DUEL_INVENTORY, BREAD);
    wait();
    press(anna, AGREE);
    press(ben, AGREE);
    // Unlike in a trade, the goods are taken from both as soon as the duel is agreed: Anna's 250
    // coins and one of Ben's 2 loaves.
    expect([has(anna, COINS), has(ben, BREAD)]).toEqual([0, 1]);
    // During the fight Ben's 250 coins are the only ones carried, so a sum of 500 means that the
    // stake was paid out. The limit of ticks keeps an endless duel from hanging the test.
    for (let ticks = 0; has(anna, COINS) + has(ben, COINS) < 500 && ticks < 1000; ticks++) wait(1);
    const winner = has(anna, COINS) === 250 ? anna : ben;
    // Anna as winner gets her coins back and Ben's loaf, 250 and 3. Ben as winner adds her coins
    // to his and has his loaf returned, 500 and 2.
    expect([has(winner, COINS), has(winner, BREAD)]).toEqual(winner === anna ? [250, 3] : [500, 2]);
  });

  it.each([
    ["walks away", () => anna.play.walkAway()],
    ["is carried off", () => (annasSpot.x += 50)],
  ])("is lost by who %s, and waits for who has lost the connection", (_, leave) => {
    press(anna, FOR_A_STAKE);
    moveAll(anna, DUEL_INVENTORY, COINS);
    wait();
    press(anna, AGREE);
    press(ben, AGREE);
    // Ben's play alone is ticked, as if Anna's connection were gone. The sum of 250 afterwards
    // shows that the stake is still held and nobody has won by waiting.
    for (let ticks = 0; ticks < 1000; ticks++) ben.play.tick();
    expect(has(anna, COINS) + has(ben, COINS)).toBe(250);
    leave();
    wait(1);
    expect(has(ben, COINS)).toBe(500);
  });
});
