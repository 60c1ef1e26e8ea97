/*
 * Plays one player through the packets that a client would send, and looks at what becomes of the
 * player and what is sent back. Before each test a new Play gets a small world of plain functions,
 * which write into the variables sent, spot, worn, looks and fallen. Short helpers build the
 * packets, each with its own order of fields and bytes. Some packets act at once, while others,
 * such as the use of a thing or a talk, need a tick afterwards.
 */
import { beforeEach, describe, expect, it } from "vitest";
import {
  BANK_INVENTORY,
  BANK_SLOTS,
  FIRST_BANK_TAB,
  FIRST_QUANTITY,
} from "../../sample/content/interfaces/goods/bank";
import { INVENTORY, WORN } from "../../sample/content/interfaces/goods/belongings";
import { ORDER_ONE } from "../../sample/content/interfaces/goods/orders";
import { ORDER, SHOP_GOODS, SHOP_INVENTORY } from "../../sample/content/interfaces/goods/trade";
import { WORN_SLOTS } from "../../sample/content/interfaces/goods/wornSlots";
import { EMOTES_TAB } from "../../sample/content/interfaces/self/emotes";
import { COME_CLOSER, edgeOf, ROOM, SHEET } from "../../sample/content/interfaces/square/landMap";
import { askerOf, slipOf } from "../../sample/content/interfaces/square/notices";
import { answerOf } from "../../sample/content/interfaces/talk/dialogues";
import { COINS, itemNumber } from "../../sample/content/items/items";
import { inWorld } from "../../sample/content/land/squares";
import { thingId } from "../../sample/content/models/things";
import { identityKits } from "../../sample/content/people/kits";
import { sequence } from "../../sample/content/people/sequences";
import { newcomer } from "../../sample/content/people/travellers";
import { villagerKind } from "../../sample/content/people/villagers";
import { message } from "../../sample/server/packets/chat";
import { moveComponent } from "../../sample/server/packets/components";
import { followWithCamera, releaseCamera } from "../../sample/server/packets/guidance";
import { type GamePacket, NONE, type Tile } from "../../sample/server/packets/packet";
import { poison } from "../../sample/server/packets/status";
import { Play } from "../../sample/server/play/Play";
import type { Looks } from "../../sample/server/world/World";
import { standIn } from "./standIn";

const [APPLE, BREAD, HAT] = [itemNumber("apple"), itemNumber("bread"), itemNumber("strawHat")];
const [BAKER, SMITH] = [1, 3];
const HAMMER = EMOTES_TAB + 5;

let sent: GamePacket[];
let spot: Tile;
let worn: ReadonlyMap<number, number>;
let looks: Looks | undefined;
let fallen: (readonly [item: number, amount: number])[];
let play: Play;

beforeEach(() => {
  sent = [];
  fallen = [];
  spot = inWorld({ x: 96, y: 95 });
  // The functions given here replace those of standIn, as they come after it. They read and write
  // the outer variables at each call, so a test moves the player simply by setting spot.
  play = new Play({
    ...standIn(),
    send: (packet) => sent.push(packet),
    spot: () => spot,
    // Walking is done at once, so what waits for the player to arrive can happen in the next tick.
    goTo(tile) {
      spot = tile;
    },
    teleport(tile) {
      spot = tile;
    },
    // The baker is always right where the player is, and no other number has a villager.
    villagerAt: (index) =>
      index === BAKER ? { kind: villagerKind("baker"), at: spot } : undefined,
    // Only the smith can be found by kind, so anybody else counts as not about.
    findVillager: (kind) => (kind === villagerKind("smith") ? SMITH : undefined),
    leave: (item, amount) => fallen.push([item, amount]),
    pickUp: () => 1,
    show: () => undefined,
    lead: (_, to) => to,
    pointOn: () => undefined,
    looks(shown) {
      looks = shown;
      worn = shown.worn ?? new Map();
      return new Uint8Array();
    },
  });
  play.begin();
});

const carried = (item: number) => play.player.carried.count(item);
/**
 * Gives -1 for what isn't carried, so the tests ask for slots only while the thing is there.
 */
const slotOf = (item: number) => play.player.carried.slots.findIndex((slot) => slot?.item === item);

/** The client's packets, as far as they are needed here. */
const press = (button: number) => {
  // The button fills the last four bytes, and the first four stay at 255.
  const body = Buffer.alloc(8, 255);
  body.writeInt32BE(button, 4);
  play.receive(185, body);
};
const firstOption = (component: number, slot: number, item: number) => {
  const body = Buffer.alloc(8);
  body.writeUInt16BE(component, 0);
  body.writeUInt16BE(slot, 2);
  body.writeInt32BE(item, 4);
  play.receive(122, body);
};
/** With 128 added to the low byte. */
const added = (value: number) => Buffer.of(value >> 8, (value + 128) & 255);
const int = (value: number) => {
  const bytes = Buffer.alloc(4);
  bytes.writeInt32BE(value);
  return bytes;
};
/**
 * Carries the same three values as firstOption, but in reverse order and with the short ones
 * altered.
 */
const secondOption = (component: number, slot: number, item: number) =>
  play.receive(41, Buffer.concat([int(item), added(slot), added(component)]));
/**
 * The two options differ not only in opcode: the slot comes before the item in one and after it in
 * the other.
 */
const ofGrid = {
  first: (component: number, slot: number, item: number) =>
    play.receive(145, Buffer.concat([int(component), added(slot), int(item)])),
  third: (component: number, slot: number, item: number) =>
    play.receive(43, Buffer.concat([int(component), int(item), added(slot)])),
};
const use = (thing: Parameters<typeof thingId>[0], tile: Tile) => {
  const { x, y } = inWorld(tile);
  // The x is turned round, so its altered low byte comes first, while y keeps the usual order. The
  // thing's number goes into a single byte after a 0, which suits numbers up to 255.
  play.receive(132, Buffer.concat([added(x).reverse(), Buffer.of(0, thingId(thing)), added(y)]));
  play.tick();
};

describe("a player of the sample world", () => {
  it("eats, wears and takes off", () => {
    firstOption(INVENTORY, slotOf(APPLE), APPLE);
    expect(carried(APPLE)).toBe(0);

    secondOption(INVENTORY, slotOf(HAT), HAT);
    // The hat must leave the bag as it is put on; in both places at once it would have been
    // doubled.
    expect([carried(HAT), [...worn]]).toEqual([0, [[WORN_SLOTS.head, HAT]]]);
    ofGrid.first(WORN, WORN_SLOTS.head, HAT);
    expect([carried(HAT), worn.size]).toEqual([1, 0]);
  });

  it("takes what lies on a table from beside it", () => {
    const before = carried(BREAD);
    const table = { x: spot.x + 1, y: spot.y };
    // With walking switched off, the bread can only be had from the tile beside the table, not by
    // stepping onto it.
    play.player.body.goTo = () => undefined;
    // Both places go low byte first, unlike the item between them, and y is sent before x.
    const [x, y] = [table.x, table.y].map((along) => Buffer.of(along & 255, along >> 8));
    play.receive(236, Buffer.concat([y, int(BREAD), x]));
    play.tick();
    expect(carried(BREAD)).toBe(before + 1);
  });

  it("falls ill with a red mushroom until the potion helps", () => {
    const mushroom = itemNumber("redMushroom");
    const { player } = play;
    const live = (ticks: number) => {
      for (let tick = 0; tick < ticks; tick++) play.tick();
    };
    player.carried.add(mushroom, 1);
    firstOption(INVENTORY, slotOf(mushroom), mushroom);
    expect(sent).toContainEqual(poison(1));
    live(10);
    // Ten ticks of poison cost two points of health. The potion ends it, and ten ticks later
    // health is back at 10.
    expect(player.skills.health).toBe(8);
    firstOption(INVENTORY, slotOf(itemNumber("healing")), itemNumber("healing"));
    expect(sent).toContainEqual(poison(0));
    live(10);
    expect(player.skills.health).toBe(10);
  });

  it("takes nothing off without room for it", () => {
    secondOption(INVENTORY, slotOf(HAT), HAT);
    // The hat's old slot is free once it is worn, so the bag is filled with more loaves than it
    // has slots left.
    play.player.carried.add(BREAD, 28);
    ofGrid.first(WORN, WORN_SLOTS.head, HAT);
    // The hat must stay on the head: neither lost nor in both places.
    expect(worn.size).toBe(1);
    expect(carried(HAT)).toBe(0);
  });

  it("finds in its bank what it can't carry, and at its feet what has no room there either", () => {
    const { player } = play;
    const { bank, carried: bag } = player;
    const before = bank.count(APPLE);
    // Coins share one slot, so any left in the bag would take in the 45 coins further down even
    // with the bag full.
    bag.remove(COINS, carried(COINS));
    bag.add(BREAD, 28);
    player.receive(APPLE, 2);
    expect([bank.count(APPLE), fallen]).toEqual([before + 2, []]);
    // Every slot of the bank now holds bread, so no heap of coins or apples is left there to add
    // to.
    bank.slots.fill({ item: BREAD, amount: 1 });
    player.receive(COINS, 45);
    player.receive(APPLE, 2);
    // Coins fall as one heap of 45, but two apples fall as two pieces.
    expect(fallen).toEqual([
      [COINS, 45],
      [APPLE, 1],
      [APPLE, 1],
    ]);
  });

  it("stops hammering when it walks on, as the client would wait for the end", () => {
    const hammering = sequence("hammering");
    press(HAMMER);
    // An animation is told in one tick only. Being at another place cancels it with NONE, which is
    // told just once as well.
    expect(play.tick().animation).toEqual({ id: hammering });
    expect(play.tick().animation).toBeUndefined();
    spot = { x: spot.x + 1, y: spot.y };
    expect(play.tick().animation).toEqual({ id: NONE });
    expect(play.tick().animation).toBeUndefined();
  });

  it("shows others what was chosen in the mirror, as long as it fits together", () => {
    // The client counts a woman's parts from 7 on.
    const parts = Array.from({ length: 7 }, (_, kind) =>
      identityKits.findIndex(({ part }) => part === 7 + kind),
    );
    // The choice travels as a line of text with thirteen numbers: the gender, seven parts and five
    // colours.
    const choice = (gender: number) =>
      Buffer.from(`${[gender, ...parts, 1, 2, 3, 4, 5].join(" ")}\n`);
    play.receive(11, choice(1));
    expect(looks?.design).toEqual({ female: true, parts, colours: [1, 2, 3, 4, 5] });
    expect(() => newcomer("Traveller", looks)).not.toThrow();
    // The same parts with the other gender: the design is passed on as chosen, and newcomer
    // refuses parts that don't belong together.
    play.receive(11, choice(0));
    expect(() => newcomer("Traveller", looks)).toThrow("part");
  });

  it("dyes the cape as others see it, and remembers what its window showed", () => {
    const command = (text: string) => play.receive(103, Buffer.from(`${text}\n`));
    // Of the seven numbers, the first four become the cape's colours. The second command leaves
    // these alone and only fills the boxes that the window remembers.
    command("sendmaxcaperecolour_11_12_13_14_0_0_0");
    command("maxcapergbcolours_-1_-2_-3_-4_");
    expect(looks?.capeColours).toEqual([11, 12, 13, 14]);
    expect(play.player.cape.boxes).toEqual([-1, -2, -3, -4]);
  });

  it("does what the notice board asks for, and is paid once", () => {
    const [coins, hats] = [carried(COINS), carried(HAT)];
    // Three clicks on one slip cost a single hat and bring 30 coins once, so clicking on after the
    // pay changes nothing.
    for (let click = 0; click < 3; click++) press(slipOf(0));
    expect([carried(HAT), carried(COINS) - coins]).toEqual([hats - 1, 30]);
    // The second slip asks for something that the player hasn't done, so clicking it pays nothing.
    press(slipOf(1));
    press(slipOf(1));
    expect(carried(COINS) - coins).toBe(30);
  });

  it("sees who has written a notice, for a moment", () => {
    press(askerOf(1));
    expect(sent.at(-1)).toEqual(followWithCamera({ npc: SMITH }, 0));
    for (let tick = 0; tick < 10; tick++) play.tick();
    // When the time is up, the camera is first taken off the smith and then released, in this
    // order.
    expect(sent.slice(-2)).toEqual([followWithCamera({ npc: 0 }, 0), releaseCamera()]);
    // Nobody but the smith can be found in this world, so asking for Mila gives a message and
    // leaves the camera alone.
    press(askerOf(3));
    expect(sent.at(-1)).toEqual(message("Mila isn't about."));
  });

  it("never looks past the edge of the map", () => {
    use("signpost", { x: 94, y: 90 });
    press(COME_CLOSER);
    // Nine clicks each way are enough to run into the border, where the sheet has to stop at ROOM
    // on both axes.
    for (let step = 0; step < 9; step++) press(edgeOf(0));
    for (let step = 0; step < 9; step++) press(edgeOf(3));
    expect(sent.at(-1)).toEqual(moveComponent(SHEET, { x: ROOM, y: ROOM }));
  });

  it("buys what there is money for, and sells for less", () => {
    use("stall", { x: 93, y: 98 });
    // Leaves exactly 12 coins. Loaves cost 5, so two can be bought and 2 coins remain; with the
    // two from the start that makes four.
    play.player.carried.remove(COINS, carried(COINS) - 12);
    ofGrid.third(SHOP_GOODS, 1, BREAD);
    expect([carried(BREAD), carried(COINS)]).toEqual([4, 2]);
    ofGrid.third(SHOP_INVENTORY, slotOf(BREAD), BREAD);
    // The four loaves bring 3 each: 2 + 12 = 14, less than the 5 apiece that they cost.
    expect([carried(BREAD), carried(COINS)]).toEqual([0, 14]);
  });

  it("orders what it has found, if it can pay", () => {
    const hats = carried(HAT);
    const found = Buffer.of(HAT >> 8, HAT & 255);
    press(ORDER);
    press(ORDER_ONE);
    // Nothing has been searched for yet, so there is nothing to order, and no coins are taken.
    expect(sent.at(-1)).toEqual(message("Search for something first."));
    play.receive(204, found);
    press(ORDER_ONE);
    // The player starts with 250 coins, and the ordered hat costs 21.
    expect([carried(HAT), carried(COINS)]).toEqual([hats + 1, 250 - 21]);
    // 229 - 210 leaves 19, two short of the price, so the last order must change neither hats nor
    // coins.
    play.player.carried.remove(COINS, 210);
    press(ORDER_ONE);
    expect([carried(HAT), carried(COINS)]).toEqual([hats + 1, 19]);
  });

  it("keeps things in the bank, in tabs of their own", () => {
    const { bank } = play.player;
    use("chest", { x: 92, y: 97 });
    const before = bank.count(BREAD);
    ofGrid.third(BANK_INVENTORY, slotOf(BREAD), BREAD);
    // Both loaves from the start go into the bank with a single click.
    expect([carried(BREAD), bank.count(BREAD)]).toEqual([0, before + 2]);

    // The slot is sent below in one byte with 128 added, which works for slots up to 127.
    const slot = bank.slots.findIndex((one) => one?.item === BREAD);
    // Dropped on the first tab after the one for everything.
    play.receive(214, Buffer.of(13 + 128, 0, 0, slot + 128, 0, 0, 0));
    press(FIRST_BANK_TAB + 1);
    // In the new tab the bread is the first thing, so slot 0 now means the bread and not what
    // comes first in the whole bank.
    ofGrid.first(BANK_SLOTS, 0, BREAD);
    expect([carried(BREAD), bank.count(BREAD)]).toEqual([1, before + 1]);
  });

  it("takes out as much as before until it has said how much else", () => {
    const withdraw = () => ofGrid.first(BANK_SLOTS, 0, APPLE);
    const answer = (amount: number) =>
      play.receive(208, Buffer.concat([Buffer.of(0), int(amount), int(0)]));
    use("chest", { x: 92, y: 97 });
    const before = carried(APPLE);
    // Asks for another amount, but no answer follows, so the withdrawal after it still takes 1.
    // The second time 3 is answered before withdrawing, which makes 1 + 3 = 4.
    press(FIRST_QUANTITY + 3);
    withdraw();
    press(FIRST_QUANTITY + 3);
    answer(3);
    withdraw();
    expect(carried(APPLE)).toBe(before + 4);
  });

  it("brings the baker three apples and gets an apron for it", () => {
    const choose = (at: number) => press(answerOf(2469, at));
    const goOn = () => play.receive(40, Buffer.alloc(2));
    const talk = () => {
      // The approach only starts things off; the talk opens in the tick after it, and only then is
      // there a line to go on from.
      play.approach(BAKER);
      play.tick();
      goOn();
    };
    talk();
    choose(1);
    // The number of lines has to match the dialogue, as the next talk can only start afresh once
    // this one is at its end.
    for (let line = 0; line < 4; line++) goOn();
    talk();
    choose(1);
    goOn();
    // One apple isn't enough, and the baker must not keep it. With two more there are three, and
    // he takes them all for the apron.
    expect(carried(APPLE)).toBe(1);

    play.player.carried.add(APPLE, 2);
    talk();
    choose(1);
    for (let line = 0; line < 4; line++) goOn();
    expect([carried(APPLE), carried(itemNumber("apron"))]).toEqual([0, 1]);
  });
});
