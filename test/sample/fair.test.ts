// What the fair gives is what the client's pictures show when they come to rest.
import { beforeEach, expect, test } from "vitest";
import { interfaces } from "../../sample/content/interfaces";
import { FIRST_BUY } from "../../sample/content/interfaces/fair/panels";
import {
  KESH_WHEEL,
  PULL,
  PUSH,
  REELS,
  RIM,
  RIM_PRIZES,
  SLOT_MACHINE,
  symbolsOf,
} from "../../sample/content/interfaces/fair/reels";
import { DEAL_CREDIT } from "../../sample/content/items/credits";
import { COINS, itemNumber } from "../../sample/content/items/items";
import type { GamePacket } from "../../sample/server/packets/packet";
import { Fair } from "../../sample/server/play/fair/Fair";
import { Player } from "../../sample/server/play/Player";
import { loadBuiltInterface } from "../../src/ui/components/builtInterfaces";
import type { Widget } from "../../src/ui/components/widget";
import { Keshwheel, SlotMachine } from "../../src/ui/panels/spinners";
import { standIn } from "./standIn";

let sent: GamePacket[];
let player: Player;
let fair: Fair;

// Packets, player and fair are new for each test, so earlier spins and prizes don't count.
beforeEach(() => {
  sent = [];
  player = new Player(standIn({ send: (packet) => sent.push(packet) }));
  fair = new Fair(player);
  player.carried.add(COINS, 1000);
});

const widgets = new Map<number, Widget>(
  interfaces.widgets().widgets.map((record) => {
    const id = Number(record["id"]);
    return [id, loadBuiltInterface({ ...record, id })];
  }),
);
const widget = (id: number) => widgets.get(id) ?? null;
/**
 * The positions of the reels and the wheel are read only after this many ticks, so both must have
 * come to rest by then.
 */
const CLIENT_TICKS = 400;
const ROW = 45;
const PLACE = 63;

const live = (ticks: number) => {
  for (let tick = 0; tick < ticks; tick++) fair.tick();
};

/** What a reel has been told to show in its middle once it has stopped. */
function signOf(reel: number): number {
  // The newest packet 53 for this reel counts, recognised by the component number in its first
  // four bytes.
  const told = sent.findLast(
    ({ opcode, body }) => opcode === 53 && Buffer.from(body).readInt32BE(0) === symbolsOf(reel),
  );
  // Slots take three bytes each after ten bytes of head. A reel that makes 2 moves is read at 10 +
  // 3 * 3 = 19.
  const slot = Buffer.from(told?.body ?? []).subarray(10 + 3 * (REELS[reel].moves + 1));
  // The low byte is sent 128 too high and the item one too high: bytes 133 and 1 give 5 + 256 - 1
  // = 260. With no packet the result is -1, which the check for positive signs catches.
  return (((slot[1] - 128) & 255) | (slot[2] << 8)) - 1;
}

const messages = () =>
  sent
    .filter(({ opcode }) => opcode === 253)
    .map(({ body }) => Buffer.from(body).toString("latin1"));

test("three signs alike are the player's, and nothing else is", () => {
  fair.machine.open();
  for (let pull = 0; pull < 60; pull++) {
    const before = player.carried.copy();
    fair.press(PULL);
    // The outcome is already in the packets when the lever is pulled, but the prize is counted
    // only after 20 ticks.
    const signs = REELS.map((_, reel) => signOf(reel));
    expect(signs.every((sign) => sign > 0)).toBe(true);
    live(20);
    const isWon = signs.every((sign) => sign === signs[0]);
    expect(player.carried.count(signs[0]) - before.count(signs[0])).toBe(isWon ? 3 : 0);
    player.carried.remove(signs[0], 3);
  }
});

test("Kesh's wheel gives what comes to lie below its mark, also when its window was closed", () => {
  fair.wheel.open();
  fair.press(PUSH);
  // Closing the window in mid-spin must not lose the prize; it is still owed after these 30 ticks
  // and arrives once the wheel is opened again.
  player.screens.close();
  live(30);
  // The message ends with the place on the rim that lies below the mark after all moves.
  const lies = `##${RIM.moves + RIM.marked}\n`;
  const told = messages().findLast((line) => line.startsWith("Keshwheel##") && line.endsWith(lies));
  const [, rim, item, amount] = (told ?? "").split("##").map(Number);
  expect(rim).toBe(RIM_PRIZES);
  const before = player.carried.count(item);
  fair.wheel.open();
  live(30);
  expect(player.carried.count(item) - before).toBe(amount);
});

test("the store sells only what it has, to who can pay", () => {
  const CHEESE = itemNumber("cheese");
  const has = () => [player.carried.count(CHEESE), player.carried.count(DEAL_CREDIT)];
  player.creditsEarned = 2;
  // Before the store is opened a press does nothing, and the earned credits aren't carried yet.
  fair.press(FIRST_BUY);
  expect(has()).toEqual([0, 0]);
  fair.store.open();
  // Two clicks, yet one cheese: the second changes nothing, although a credit is left.
  for (let click = 0; click < 2; click++) fair.press(FIRST_BUY);
  fair.press(FIRST_BUY + 7);
  expect(has()).toEqual([1, 1]);
});

test("the client's reels and its wheel go as far as the server counts on", () => {
  const [machine, wheel] = [new SlotMachine(), new Keshwheel()];
  machine.reset(0, widget);
  wheel.reset(widget);
  // Taken before the spin, because the wheel moves this same widget and only the difference tells
  // how far.
  const start = widget(143_100)?.childX?.[100] ?? 0;
  REELS.forEach((_, reel) => {
    machine.requestSpin(reel);
  });
  wheel.requestSpin();
  for (let tick = 0; tick < CLIENT_TICKS; tick++) {
    machine.spin(SLOT_MACHINE, widget);
    wheel.spin(KESH_WHEEL, widget);
  }
  // Reels move upwards, so their offset is negative; dividing by the row height gives the rows
  // passed.
  const rows = REELS.map(({ items }) => -(widget(items)?.childY?.[0] ?? 0) / ROW);
  expect(rows).toEqual(REELS.map(({ moves }) => moves));
  expect((start - (widget(143_100)?.childX?.[100] ?? 0)) / PLACE).toBe(RIM.moves);
});
