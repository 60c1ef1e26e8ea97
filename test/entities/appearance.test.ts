/*
 * Writes a player's appearance as bytes, has them decoded into a Player and compares its fields
 * with what went in. `block` supplies a complete block, in which a test replaces only the fields
 * it is about. Several tests decode more than once into the same player, since what remains from
 * the block before is part of what they check. The last test needs no block and looks at colour
 * swaps alone.
 */
import { expect, it } from "vitest";
import { ByteWriter } from "../../sample/encode/ByteWriter";
import {
  type AppearanceContext,
  applyBodyColours,
  decodeAppearance,
} from "../../src/entities/appearance";
import { Player } from "../../src/entities/Player";
import { ByteBuf } from "../../src/io/ByteBuf";

/**
 * A worn item is 512 plus its id and a part of the body 256 plus its number; 0 is an empty slot.
 */
const SHIRT = 512 + 1115;
const BEARD = 256 + 14;

/** A block whose fields are told apart by their values. */
function block({
  bounty = 255,
  worn = [SHIRT],
  colours = [24, 28, 28, 5, 7],
  name = 1901n,
  title = "the Brave",
} = {}): Uint8Array {
  const body = new ByteWriter().byte(1).byte(2).byte(bounty).short(1).byte(1).int(961);
  for (let colour = 1; colour <= 8; colour++) body.int(colour);
  const isDisguised = worn[0] === -1;
  // A disguise is one short list, -1 and the NPC's id, without padding. Otherwise there are two
  // lists of 13: with the defaults 1627 and twelve zeros, then 0, 270 and eleven zeros.
  for (const list of isDisguised ? [worn] : [worn, [0, BEARD]]) {
    for (const value of list) body.int(value);
    for (let slot = list.length; slot < 13 && !isDisguised; slot++) body.int(0);
  }
  body.bytes(colours);
  // 65535 is -1 in 16 bits, and `seqRun` comes out as that.
  for (const animation of [808, 823, 819, 820, 821, 822, 65535]) body.short(animation);
  // The name is a number in base 37 with a as 1: 1 * 37 * 37 + 14 * 37 + 14 = 1901 is "Ann".
  return body.byte(1).long(name).byte(126).short(2).text(title).toBytes();
}

const decode = (player: Player, bytes: Uint8Array, context?: AppearanceContext) =>
  decodeAppearance(player, ByteBuf.wrap(bytes), context);

it("reads all of a player's looks", () => {
  const player = new Player();
  decode(player, block());
  expect(player).toMatchObject({
    gender: 1,
    headIcon: 2,
    bountyIcon: 255,
    skulled: true,
    modelColourOverride: 961,
    name: "Ann",
    combatLevel: 126,
    rights: 2,
    title: "the Brave",
    visible: true,
    seqStand: 808,
    seqTurn: 823,
    seqWalk: 819,
    seqTurnAround: 820,
    seqTurnLeft: 821,
    seqTurnRight: 822,
    seqRun: -1,
    varnMovementAnims: true,
  });
  expect([...player.componentColours]).toEqual([1, 2, 3, 4, 64639, 961, 5683]);
  expect([...player.maxColours]).toEqual([5, 6, 7, 8, 64639, 961, 5683]);
  expect([...player.realEquipment.slice(0, 3)]).toEqual([SHIRT, 0, 0]);
  expect([...player.equipment.slice(0, 3)]).toEqual([0, BEARD, 0]);
  expect([...player.colours]).toEqual([24, 28, 28, 5, 7]);
  expect([...player.recolourableRefresh.keys()]).toEqual([20767, 20769, 20770]);
});

it("keeps to what exists", () => {
  const player = new Player();
  const icons = [4, 5, 254, 255].map((bounty) => {
    decode(player, block({ bounty, colours: [25, 29, 28, 6, 8], name: 0n, title: "" }));
    return player.bountyIcon;
  });
  expect(icons).toEqual([4, 4, 4, 255]);
  // The first test uses the highest values that are taken: 24 stays, but 25 becomes 0 here. Only
  // the third colour, 28, is within its range.
  expect([...player.colours]).toEqual([0, 0, 28, 0, 0]);
  expect([player.name, player.title]).toEqual(["Invalid Name", ""]);
});

it("leaves the equipment alone under a disguise and moves like the NPC", () => {
  const player = new Player();
  decode(player, block());
  const npc = { idle: 1, walk: 2, back: 3, left: 4, right: 5 };
  const disguise = () => ({ ...npc, combatLevel: 7, size: 2, turnSpeed: 8 });
  decode(player, block({ worn: [-1, 7] }), { disguise });
  expect([...player.realEquipment.slice(0, 2)]).toEqual([-1, 0]);
  expect(player.equipment[1]).toBe(BEARD);
  // 7 is the second value of the list. The combat level is the NPC's and not the block's 126, its
  // walk serves for running too, and the title is dropped.
  expect(player).toMatchObject({ npcId: 7, seqTurn: 1, seqRun: 2, combatLevel: 7, title: "" });
  expect(player).toMatchObject({ size: 2, turnSpeed: 8, seqTurnRight: 5 });
  decode(player, block());
  expect(player.npcId).toBe(-1);
});

it("takes the team from the last item that has one", () => {
  const player = new Player();
  const worn = [512 + 10, 512 + 11, 512 + 12, 512 + 90];
  // Item 12 has no team and 90 is beyond the 50 items, so 11 is the last that counts.
  const itemTeam = (id: number) => (id === 12 ? 0 : id);
  decode(player, block({ worn }), { itemTeam, totalItems: 50 });
  expect(player.team).toBe(11);
});

it("forgets a body only when the looks have changed", () => {
  const player = new Player();
  const evicted: bigint[] = [];
  const evict = (uid: bigint) => evicted.push(uid);
  decode(player, block(), { evict });
  const first = player.modelUid;
  decode(player, block(), { evict });
  // The uid from before the change is the one to evict. In the new one slot 1 has ten slots of 4
  // bits below it, hence 40, and the first colour has four of 3 bits, hence 12.
  decode(player, block({ colours: [1, 0, 0, 0, 0] }), { evict });
  expect(evicted).toEqual([first]);
  // 14 in slot 1 of 12, then 3 bits for each colour and one for the gender.
  expect(player.modelUid).toBe((((14n << 40n) << 15n) + (1n << 12n)) * 2n + 1n);
});

it("gives a body the colours that were chosen for it", () => {
  // Six swaps come of five choices, so they don't match one to one, and their order counts.
  const swaps: number[][] = [];
  applyBodyColours([1, 24, 0, 99, 7], (...swap) => swaps.push(swap));
  expect(swaps).toEqual([
    [6798, 107],
    [-10304, 115],
    [8741, 908],
    [9104, 412],
    [25238, 25238],
    [4550, 4574],
  ]);
});
