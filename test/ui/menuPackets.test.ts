// What the server hears of each menu row, byte for byte. Its packets differ in the order of their fields,
// in the order of the bytes of a field, and in whether 128 is added to the low one.
import { expect, test } from "vitest";
import { addNpc, addPlayer, type Clicking, newClicking, type Row } from "./clicking";

/**
 * The body is hexadecimal, with spaces between the fields for the reader; they are removed before
 * comparing.
 */
type Packet = readonly [opcode: number, body: string];
/**
 * A row may have no packet at all, like the map, or two, like adding a friend.
 */
type Case = readonly [name: string, row: Row, ...packets: Packet[]];

/** At 3210 (0x0c8a), 3220 (0x0c94) in the world. */
const TILE = { param0: 10, param1: 20 };
const LOC = { ...TILE, id: 0x04fc };
/**
 * Wider than 16 bits on purpose, which shows the packets that cut the id down: option 1 keeps
 * 04fc, while option 3 sends all of 000104fc.
 */
const GROUND_ITEM = { ...TILE, id: 0x104fc };
const NPC = { ...TILE, id: 0x012c };
const PLAYER = { ...TILE, id: 0x29 };
const GRID = 0x13c8;
const SLOT = { param0: 5, param1: GRID, id: 0x104fc };
/**
 * Also wider than 16 bits. Button packets carry it whole, and continuing a dialogue sends just
 * 1170.
 */
const BUTTON = 0x11170;
/**
 * These rows carry a name instead of an index; the packet has Bob's index, 0x29, found through the
 * name behind the tag.
 */
const TO_BOB = "<col=ffffff>bob";

/** The spell 0x0480 is aimed; the item 0x12345 in slot 7 of 0x0c8e is being used; the trading post shows 0x04d2. */
function newPlayerWhoActs(): Clicking {
  const clicking = newClicking();
  const { addWidget, context, ui, world } = clicking;
  Object.assign(context.selection, {
    selectedItemId: 0x12345,
    lastItemSelectedSlot: 7,
    lastItemSelectedInterface: 0x0c8e,
  });
  context.spells.spellId = 0x0480;
  // This is the last byte of each option packet, 04.
  context.menu.highlightedRow = 4;
  ui.status.energy = 1;
  // Three different values, so that two modes in the wrong order can't go unnoticed.
  Object.assign(ui.chatModes, { publicChatMode: 3, privateChatMode: 1, tradeMode: 2 });
  ui.currentCindermartItem = 0x04d2;
  // The index, 0x012c, and the definition id, 0x10b2, differ, so the examine packet shows which is
  // which.
  addNpc(world, NPC.id, { id: 0x10b2 });
  addPlayer(world, PLAYER.id, { name: "Bob" });
  // Rows that toggle or note a slot throw when their widget is missing, so these have to exist.
  for (const id of [GRID, 38274, BUTTON]) addWidget(id);
  addWidget(0x11171, { ccParentId: 0x11000, ccChildId: 0x0203 });
  return clicking;
}

/**
 * A button packet: four bytes of ff, then the component in four bytes.
 */
const button = (id: string): Packet => [185, `ffffffff ${id}`];

/**
 * Take option 2: the id 04fc has 128 added to its low byte, fc + 80 = 17c, of which 7c stays, and
 * goes out low byte first as 7c04. The y 0c94 is just turned round, 940c, and the x 0c8a just has
 * the 128 added, 0c0a. The other bodies mix the same two changes.
 */
const LOCS: Case[] = [
  ["option 1", { opcode: 502, ...LOC }, [132, "0a0c 04fc 0c14"]],
  ["option 2", { opcode: 900, ...LOC }, [252, "7c04 940c 0c0a"]],
  ["option 3", { opcode: 113, ...LOC }, [70, "0c0a 0c14 047c"]],
  ["option 4", { opcode: 872, ...LOC }, [234, "0c0a 0c14 047c"]],
  ["option 5", { opcode: 1062, ...LOC }, [228, "047c 0c14 0c8a"]],
  ["use", { opcode: 62, ...LOC }, [192, "0c8e 04fc 140c 0700 0a0c 00012345"]],
  ["cast", { opcode: 956, ...LOC }, [35, "8a0c 0400 0c14 fc04"]],
];

/**
 * The index 012c reads 2c01 turned round, 01ac with 128 added and ac01 with both. Opcode 2478 has
 * to give the very packet of 478.
 */
const NPCS: Case[] = [
  ["option 1", { opcode: 20, ...NPC }, [155, "2c01"]],
  ["option 2", { opcode: 412, ...NPC }, [72, "01ac"]],
  ["option 3", { opcode: 225, ...NPC }, [17, "ac01"]],
  ["option 4", { opcode: 965, ...NPC }, [21, "012c"]],
  ["option 5", { opcode: 478, ...NPC }, [18, "2c01"]],
  ["option 5 by a right click", { opcode: 2478, ...NPC }, [18, "2c01"]],
  ["use", { opcode: 582, ...NPC }, [57, "00012345 1032 0700 0c0e"]],
  ["cast", { opcode: 413, ...NPC }, [131, "ac01 0400"]],
  ["examine", { opcode: 1025, ...NPC }, [6, "10b2 2c01"]],
  ["send the familiar", { opcode: 1202, ...NPC }, [231, "01ac"]],
  ["send the familiar again", { opcode: 1203, ...NPC }, [231, "01ac"]],
];

/**
 * Accepting by name reuses the packets of plain options: a trade is option 4 and a challenge
 * option 1. A friend's name travels as a number in base 37 with a as 1: ann is 1 * 1369 + 14 * 37
 * + 14 = 1901, or 076d. The second packet is text, whose length of 9 counts the five characters of
 * the prefix, the three of the name and the closing 0a.
 */
const PLAYERS: Case[] = [
  ["option 1", { opcode: 561, ...PLAYER }, [128, "0029"]],
  ["option 2", { opcode: 779, ...PLAYER }, [153, "2900"]],
  ["option 3", { opcode: 27, ...PLAYER }, [73, "2900"]],
  ["option 4", { opcode: 577, ...PLAYER }, [139, "2900"]],
  ["option 5", { opcode: 729, ...PLAYER }, [39, "2900"]],
  ["use", { opcode: 491, ...PLAYER }, [14, "0c0e 0029 2345 0700"]],
  ["cast", { opcode: 365, ...PLAYER }, [249, "00a9 8004"]],
  ["send the familiar", { opcode: 1201, ...PLAYER }, [232, "00a9"]],
  ["accept a trade", { opcode: 484, text: TO_BOB }, [139, "2900"]],
  ["accept a gamble", { opcode: 485, text: TO_BOB }, [142, "2900"]],
  ["accept a challenge", { opcode: 6, text: TO_BOB }, [128, "0029"]],
  ["view an invite", { opcode: 486, text: TO_BOB }, [134, "0029"]],
  ["view another invite", { opcode: 487, text: TO_BOB }, [134, "0029"]],
  [
    "add a friend",
    { opcode: 337, text: "<col=ffffff>ann" },
    [188, "000000000000076d"],
    // "[FRI]Ann"
    [103, "09 5b4652495d 416e6e 0a"],
  ],
  ["ignore", { opcode: 42, text: "<col=ffffff>ann" }, [133, "000000000000076d"]],
];

/**
 * The used item 0x12345 is cut to 2345, and 128 on its low byte makes that 23c5. Examining needs
 * no tile and sends the whole id.
 */
const GROUND_ITEMS: Case[] = [
  ["option 1", { opcode: 652, ...GROUND_ITEM }, [156, "0c0a 940c 7c04"]],
  ["option 2", { opcode: 567, ...GROUND_ITEM }, [23, "940c fc04 8a0c"]],
  ["option 3", { opcode: 234, ...GROUND_ITEM }, [236, "940c 000104fc 8a0c"]],
  ["option 4", { opcode: 244, ...GROUND_ITEM }, [253, "8a0c 140c 047c"]],
  ["option 5", { opcode: 213, ...GROUND_ITEM }, [79, "940c 04fc 0c0a"]],
  ["use", { opcode: 511, ...GROUND_ITEM }, [25, "8e0c 23c5 04fc 0c14 8700 0c8a"]],
  ["cast", { opcode: 94, ...GROUND_ITEM }, [181, "940c 04fc 8a0c 0400"]],
  ["examine", { opcode: 1448, ...GROUND_ITEM }, [2, "000104fc"]],
];

/**
 * Comparing and viewing stats borrow the packet of use, 53, with a fixed number in a slot field:
 * 0039 plus 128 gives 00b9 where the used slot 7 would be, and 0037 replaces the clicked slot 5.
 * Component option 6 likewise shares 135 with option 5 but names component 0b. On component 38274,
 * or 9582, examining sends the packet of option 1.
 */
const ITEMS: Case[] = [
  ["option 1", { opcode: 74, ...SLOT }, [122, "13c8 0005 000104fc"]],
  ["option 2", { opcode: 454, ...SLOT }, [41, "000104fc 0085 1348"]],
  ["option 3", { opcode: 539, ...SLOT }, [16, "000104fc 8500 4813"]],
  ["option 4", { opcode: 493, ...SLOT }, [75, "4813 0500 000104fc"]],
  ["drop", { opcode: 847, ...SLOT }, [87, "000104fc 13c8 0085"]],
  ["use", { opcode: 870, ...SLOT }, [53, "0005 0087 7c04 0c8e 4523 13c8"]],
  ["compare", { opcode: 876, ...SLOT }, [53, "0005 00b9 7c04 0c8e 4523 13c8"]],
  ["view stats", { opcode: 877, ...SLOT }, [53, "0037 0087 7c04 0c8e 4523 13c8"]],
  ["cast", { opcode: 543, ...SLOT }, [237, "0005 000104fc 13c8 0400"]],
  ["component option 1", { opcode: 632, ...SLOT }, [145, "000013c8 0085 000104fc"]],
  ["component option 2", { opcode: 78, ...SLOT }, [117, "000013c8 000104fc 0500"]],
  ["component option 3", { opcode: 867, ...SLOT }, [43, "000013c8 000104fc 0085"]],
  ["component option 4", { opcode: 431, ...SLOT }, [129, "0085 000013c8 000104fc"]],
  ["component option 5", { opcode: 53, ...SLOT }, [135, "0500 000013c8 000104fc"]],
  ["component option 6", { opcode: 54, ...SLOT }, [135, "0500 0000000b 000104fc"]],
  ["buy 5", { opcode: 291, ...SLOT }, [140, "c813 047c 0085"]],
  ["buy 10", { opcode: 300, ...SLOT }, [141, "c813 047c 0085"]],
  ["sell all", { opcode: 1126, ...SLOT }, [138, "000013c8 0085 000104fc"]],
  ["examine", { opcode: 1125, ...SLOT }, [2, "000104fc"]],
  [
    "examine where that is option 1",
    { opcode: 1125, ...SLOT, param1: 38274 },
    [122, "9582 0005 000104fc"],
  ],
  ["cast by the familiar", { opcode: 1200, ...SLOT }, [239, "0005 000104fc 13c8"]],
  ["use by the familiar", { opcode: 1016 }, [240, ""]],
  ["ask the trading post", { opcode: 1251 }, [204, "04d2"]],
];

/**
 * The first four rows look alike to the server; they differ in what they change on the client. A
 * component that isn't scripted has ffff for its child.
 */
const COMPONENTS: Case[] = [
  ["click", { opcode: 315, param1: BUTTON }, button("00011170")],
  ["toggle", { opcode: 169, param1: BUTTON }, button("00011170")],
  ["set", { opcode: 646, param1: BUTTON }, button("00011170")],
  ["autocast", { opcode: 104, param1: BUTTON }, button("00011170")],
  ["option", { opcode: 222, param1: BUTTON }, [222, "00011170 ffff 04"]],
  ["option of a scripted child", { opcode: 222, param1: 0x11171 }, [222, "00011000 0203 04"]],
  ["continue", { opcode: 679, param1: BUTTON }, [40, "1170"]],
];

/**
 * These rows have no parameters; those that press a button have its number fixed by their opcode.
 * A chat row changes one of the three modes and sends them all, also when the mode was already
 * set, as in 997, 991 and 987.
 */
const CHROME: Case[] = [
  ["reset the experience counter", { opcode: 1013 }, button("000003f5")],
  ["choose quick prayers", { opcode: 1046 }, button("00001388")],
  ["run", { opcode: 1047 }, button("00004ad6")],
  ["rest", { opcode: 1048 }, button("0000040c")],
  ["map", { opcode: 10003 }],
  ["teleports", { opcode: 10004 }, button("00007570")],
  ["previous teleport", { opcode: 10005 }, button("00007571")],
  ["check prices", { opcode: 72668 }, button("00006c05")],
  ["the pouch's nameless row", { opcode: 72670 }, button("0000000c")],
  ["money bags", { opcode: 72671 }, button("00003e13")],
  ["public chat: filter", { opcode: 997 }, [95, "03 01 02"]],
  ["public chat: off", { opcode: 996 }, [95, "02 01 02"]],
  ["public chat: friends", { opcode: 995 }, [95, "01 01 02"]],
  ["public chat: standard", { opcode: 994 }, [95, "00 01 02"]],
  ["private chat: off", { opcode: 992 }, [95, "03 02 02"]],
  ["private chat: friends", { opcode: 991 }, [95, "03 01 02"]],
  ["private chat: all", { opcode: 990 }, [95, "03 00 02"]],
  ["trade: off", { opcode: 987 }, [95, "03 01 02"]],
  ["trade: friends", { opcode: 986 }, [95, "03 01 01"]],
  ["trade: all", { opcode: 985 }, [95, "03 01 00"]],
];

/**
 * Padding keeps two digits to a byte; without it 0a would shrink to a and shift all that follows.
 */
const hex = (bytes: readonly number[]) =>
  bytes.map((byte) => byte.toString(16).padStart(2, "0")).join("");

test.each([
  ["locs", LOCS],
  ["NPCs", NPCS],
  ["players", PLAYERS],
  ["items on the ground", GROUND_ITEMS],
  ["items in a grid", ITEMS],
  ["components", COMPONENTS],
  ["the chrome", CHROME],
])("rows of %s", (_, cases) => {
  // Gathers the whole group before comparing, so that a failure shows all rows that differ and not
  // just the first.
  const told: Case[] = cases.map(([name, row]) => {
    // Each row gets a new player, since running one may drop the selection or change the chat
    // modes that the next would send.
    const { run, sent } = newPlayerWhoActs();
    run(row);
    return [name, row, ...sent().map(([opcode, ...body]): Packet => [opcode, hex(body)])];
  });
  // The lists are compared whole, so an extra packet fails the test just as a missing one does.
  expect(told).toEqual(
    cases.map(([name, row, ...packets]) => [
      name,
      row,
      ...packets.map(([opcode, body]) => [opcode, body.replaceAll(" ", "")]),
    ]),
  );
});
