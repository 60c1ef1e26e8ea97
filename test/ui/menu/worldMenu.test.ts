/*
 * Checks which rows the world under the pointer puts into the menu, and in what order. Each test
 * builds a small world, hands the builder a list of picks as if the scene had just been drawn, and
 * compares the rows from the top of the box to its bottom. A pick is a pair of numbers that names
 * an NPC, a player, a loc or a pile, and the builder looks the thing up in the world or in the
 * definitions that the test supplies. The context is shared by all looks of one view, so a
 * selection or setting changed between two looks affects the second.
 */
import { describe, expect, test } from "vitest";
import { newUiRootState } from "../../../src/app/uiRoot";
import {
  groundItemPickKeyLow,
  locPickKeyHigh,
  locPickKeyLow,
  NPC_KIND_LOW,
} from "../../../src/core/pickKey";
import { ItemDefinition } from "../../../src/definitions/item";
import { NpcDefinition } from "../../../src/definitions/npc";
import { ObjectDefinition } from "../../../src/definitions/object";
import { idlePicking } from "../../../src/scene/frame/scenePicking";
import { Menu } from "../../../src/ui/menu/menu";
import { buildWorldMenu, type WorldMenuContext } from "../../../src/ui/menu/worldMenu";
import { newSelection } from "../../../src/ui/state/selection";
import { World } from "../../../src/world/World";
import { addNpc, addPlayer } from "../clicking";
import { mouseAt } from "../mouse";

const LOCAL = 2047;
/**
 * The middle of tile 10, at 128 units to a tile: 1344. Things placed here stand squarely on one
 * tile, and the tests for shared tiles depend on that.
 */
const CENTRE = 10 * 128 + 64;

type Pick = readonly [low: number, high: number];
/**
 * NPCs and players carry their index in the high number and are told apart by the low one. A loc
 * has its tile in the low number and its id in the high one.
 */
const npcPick = (index: number): Pick => [NPC_KIND_LOW, index];
const playerPick = (index: number): Pick => [0, index];
const locPick = (id: number, x = 5, y = 6): Pick => [
  locPickKeyLow(x, y, 10, 0, false),
  locPickKeyHigh(id, 0, true),
];

/**
 * Makes a context whose definitions are all null and whose scene is current; changes are spread
 * last and so override these. The returned world is the one made here, even if changes bring
 * another.
 */
function newView(changes: Partial<WorldMenuContext> = {}) {
  const world = new World();
  world.localPlayer.combatLevel = 20;
  // The local player needs an entry in the list as well, so that a pick of LOCAL finds the same
  // object.
  world.players[LOCAL] = world.localPlayer;
  const context: WorldMenuContext = {
    menu: new Menu(),
    selection: newSelection(),
    world,
    picked: idlePicking(),
    mouse: mouseAt(100, 60),
    ui: newUiRootState(),
    npcOptionsOrder: 0,
    playerOptionsOrder: 0,
    summonNpcOption: false,
    sceneMatches: () => true,
    locDefinition: () => null,
    itemDefinition: () => null,
    ...changes,
  };
  /** The menu over these things, from the top of the box to its bottom. */
  const look = (...picks: Pick[]) => {
    const { menu, picked } = context;
    picks.forEach(([low, high], i) => {
      picked.pickedLow[i] = low;
      picked.pickedHigh[i] = high;
    });
    // Entries of an earlier, longer look stay in the arrays, so the count has to say how many of
    // them belong to this one.
    Object.assign(picked, { pickedCount: picks.length });
    menu.reset();
    buildWorldMenu(context);
    // The builder leaves its rows unsorted. Without this step, rows with opcodes above 1000 would
    // stay among those that a plain click may run.
    menu.partition();
    // Colour tags are cut out for reading. The arrow in a spell's tooltip survives, because it has
    // no opening bracket before it.
    const rows = menu.actions.slice(0, menu.count).map((text, row) => ({
      text: text.replace(/<[^>]*>/g, ""),
      opcode: menu.opcodes[row],
      id: menu.identifiers[row],
      place: [menu.arguments1[row], menu.arguments2[row]],
    }));
    // The last row is drawn at the top of the box.
    return rows.reverse();
  };
  return { context, world, look, texts: (...picks: Pick[]) => look(...picks).map((r) => r.text) };
}

/**
 * The fields go into the definition. The NPC's own place is changed by spreading over the result,
 * as the tests do with x.
 */
const goblin = (combatLevel: number, fields: Partial<NpcDefinition> = {}) => ({
  name: "Goblin",
  combatLevel,
  x: CENTRE,
  y: CENTRE,
  definition: Object.assign(new NpcDefinition(), {
    id: 100,
    options: ["Talk-to", "Attack", null, null, null],
    ...fields,
  }),
});

describe("NPCs", () => {
  // The local player has level 20. At 15 Attack is the top row; at 25 it sinks below Walk here and
  // Examine, so that a plain click talks.
  test("a plain click attacks the weaker and talks to the stronger", () => {
    const { world, texts, context } = newView();
    addNpc(world, 7, goblin(15));
    expect(texts(npcPick(7))).toEqual([
      "Attack Goblin (level: 15)",
      "Talk-to Goblin (level: 15)",
      "Walk here",
      "Examine Goblin (level: 15)",
      "Cancel",
    ]);
    // Read straight from the menu, this text still has its colour tags.
    expect(context.menu.actions[context.menu.leftClickRow()]).toBe(
      "Attack <col=ffff00>Goblin<col=80ff00> (level: 15)",
    );
    // Placed at x 0, away from goblin 7, which is still in the world and would add rows of its own
    // if it shared the tile.
    addNpc(world, 8, { ...goblin(25), x: 0 });
    expect(texts(npcPick(8))).toEqual([
      "Talk-to Goblin (level: 25)",
      "Walk here",
      "Examine Goblin (level: 25)",
      "Attack Goblin (level: 25)",
      "Cancel",
    ]);
  });

  test("who can't fight has no level, and familiars keep their options to themselves", () => {
    const { world, texts } = newView();
    addNpc(world, 7, goblin(-1));
    expect(texts(npcPick(7))[0]).toBe("Attack Goblin");
    const pet = goblin(0, { options: ["Pick-up", null, "Talk-to", null, null] });
    const familiar = goblin(0, { id: 6830, options: ["Talk-to", null, null, null, null] });
    // Each stands at its own x, off the middle of a tile, so neither brings in the other or goblin
    // 7.
    [pet, familiar].forEach((npc, index) => {
      addNpc(world, index, { ...npc, x: index });
      expect(texts(npcPick(index))).toEqual(["Walk here", "Examine Goblin", "Cancel"]);
    });
  });

  test("everybody on a tile has rows once, and whoever is seen has the top ones", () => {
    const { world, look } = newView();
    for (const index of [7, 8]) addNpc(world, index, goblin(5));
    addNpc(world, 9, { ...goblin(5), x: CENTRE + 128 });
    addPlayer(world, 3, { name: "Ann", x: CENTRE, y: CENTRE });
    // The same pick twice running counts once. Goblin 7 and Ann weren't picked at all: they get in
    // by standing on the tile of goblin 8, and goblin 7 lands below it.
    const rows = look(npcPick(8), npcPick(8));
    const attacks = rows.filter(({ text }) => text.startsWith("Attack")).map(({ id }) => id);
    expect(attacks).toEqual([8, 7]);
    expect(rows.find(({ opcode }) => opcode === 516)?.text).toBe("Walk here Ann (level-0)");
    // Drawn apart, it counts twice.
    const again = look(npcPick(9), npcPick(8), npcPick(9));
    // Opcode 412 is the goblin's Attack. Goblin 9 is alone on its tile, so its two rows come from
    // its own two picks, which the pick of 8 keeps apart.
    expect(again.filter(({ id, opcode }) => id === 9 && opcode === 412)).toHaveLength(2);
  });

  test("a full menu takes no more of them, but still takes locs", () => {
    const rock = Object.assign(new ObjectDefinition(), { name: "Rock" });
    const { world, look } = newView({ locDefinition: () => rock });
    // Two hundred goblins at three rows each would make 600. The limit on them leaves room, so the
    // rock, which is picked after them, still gets its row.
    for (let index = 0; index < 200; index++) addNpc(world, index, goblin(5));
    const rows = look(npcPick(0), locPick(1));
    expect(rows.filter(({ text }) => text.includes("Goblin")).length).toBeLessThan(405);
    expect(rows.some(({ text }) => text === "Examine Rock")).toBe(true);
  });
});

describe("players", () => {
  test("others have what the server allows; a click on oneself walks", () => {
    const { context, world, look, texts } = newView();
    Object.assign(world.localPlayer, { name: "Me", x: CENTRE, y: CENTRE });
    addPlayer(world, 3, { name: "Ann", title: "Sir", combatLevel: 20 });
    // A title with a leading space goes behind the name, and its own space adds to the separator,
    // hence the two spaces in the expected text. What follows ## is cut off.
    addPlayer(world, 4, { name: "Bob", title: " the Wise##x", combatLevel: 20 });
    const { actions, rightClickOnly } = context.ui.playerOptions;
    actions[0] = "Follow";
    actions[2] = "Attack";
    rightClickOnly[2] = true;
    expect(texts(playerPick(3))).toEqual([
      "Follow Sir Ann (level-20)",
      "Walk here Sir Ann (level-20)",
      "Attack Sir Ann (level-20)",
      "Cancel",
    ]);
    expect(texts(playerPick(4))[0]).toBe("Follow Bob  the Wise (level-20)");
    // The third slot has opcode 27. Being for right clicks alone adds 2000, and 2027 is above
    // 1000, so the partition puts the row under Walk here.
    expect(look(playerPick(3))[2]).toMatchObject({ opcode: 2027, id: 3 });

    addNpc(world, 7, goblin(5));
    // A pick of oneself gives no rows about oneself, but still brings in whoever shares the tile.
    expect(texts(playerPick(LOCAL))[0]).toBe("Attack Goblin (level: 5)");
    world.npcIndices.length = 0;
    expect(texts(playerPick(LOCAL))).toEqual(["Walk here", "Cancel"]);
  });
});

describe("locs", () => {
  const loc = (fields: Partial<ObjectDefinition>) => {
    const definition = Object.assign(new ObjectDefinition(), { interactive: 1, ...fields });
    return newView({ locDefinition: () => definition });
  };

  test("their rows carry their tile; one that is gone has none", () => {
    const door = { name: "Door", options: ["Open", null, null, null, "Knock"] };
    expect(loc(door).look(locPick(1276)).slice(0, 3)).toEqual([
      { text: "Open Door", opcode: 502, id: 1276, place: [5, 6] },
      { text: "Walk here", opcode: 516, id: -1, place: [100, 60] },
      { text: "Knock Door", opcode: 1062, id: 1276, place: [5, 6] },
    ]);
    const { context, texts } = loc(door);
    // The tiles in the rows are counted from a base, so the menu has to note the base of the scene
    // that was picked.
    Object.assign(context.picked, { baseX: 3200, baseY: 3400 });
    texts(locPick(1276));
    expect(context.menu).toMatchObject({ baseX: 3200, baseY: 3400 });
    Object.assign(context, { sceneMatches: () => false });
    expect(texts(locPick(1276))).toEqual(["Walk here", "Cancel"]);
    expect(newView().texts(locPick(1276))).toEqual(["Walk here", "Cancel"]);
  });

  test.each([
    ["Bank booth", ["Bank", "Collect", "Presets", "Load Last Preset"]],
    ["Closed bank booth", ["Use"]],
    ["Bank deposit box", ["Use"]],
  ])("%s offers %j", (name, expected) => {
    const options = ["Use", null, null, null, null];
    const { texts } = loc({ name, options });
    const offered = texts(locPick(1)).filter((text) => !/Walk|Examine|Cancel/.test(text));
    expect(offered).toEqual(expected.map((option) => `${option} ${name}`));
    // The four bank rows must not be written into the definition's own array, which every later
    // look at this loc reads again.
    expect(options[0]).toBe("Use");
  });

  test("a house that can't be rebuilt doesn't offer it", () => {
    const { context, texts } = loc({
      name: "Chair",
      options: ["Sit", "Remove", "Upgrade", null, null],
    });
    // With this setting at 1, Remove and Upgrade are left out and Sit stays.
    context.ui.settings[8000] = 1;
    expect(texts(locPick(1))).toEqual(["Sit Chair", "Walk here", "Examine Chair", "Cancel"]);
  });
});

test("of a pile, the best item is on top", () => {
  const { world, look } = newView({
    itemDefinition: (id) =>
      id === 3 ? null : Object.assign(new ItemDefinition(), { name: `item ${id}` }),
  });
  // Item 3 has no definition and gets no rows. The other two differ just in id and name, and the
  // one added first ends on top. A single pick of the tile stands for the whole pile.
  for (const id of [1, 2, 3]) world.groundItems.add(0, 5, 6, { id, amount: 1 });
  const rows = look([groundItemPickKeyLow(5, 6), 0]);
  expect(rows.map(({ text }) => text)).toEqual([
    "Take item 1",
    "Take item 2",
    "Walk here",
    "Examine item 1",
    "Examine item 2",
    "Cancel",
  ]);
  expect(rows[0]).toMatchObject({ opcode: 234, id: 1, place: [5, 6] });
});

test("an item or a spell is offered to its targets alone", () => {
  const { context, world, texts } = newView({
    locDefinition: () => Object.assign(new ObjectDefinition(), { name: "Range" }),
    itemDefinition: () => Object.assign(new ItemDefinition(), { name: "Log" }),
  });
  addNpc(world, 7, { ...goblin(0), x: 0 });
  addPlayer(world, 3, { name: "Ann", combatLevel: 20 });
  world.groundItems.add(0, 5, 6, { id: 1, amount: 1 });
  const everything = [
    locPick(1),
    npcPick(7),
    playerPick(3),
    [groundItemPickKeyLow(5, 6), 0] as const,
  ];
  // While something is chosen, Walk here and Examine are gone and each target has one row. The
  // last pick is on top, so the order of the list is turned round.
  Object.assign(context.selection, { itemSelected: 1, selectedItemName: "Rope" });
  expect(texts(...everything)).toEqual([
    "Use Rope with Log",
    "Use Rope with Ann (level-20)",
    "Use Rope with Goblin",
    "Use Rope with Range",
    "Cancel",
  ]);
  const spell = { itemSelected: 0, spellSelected: 1, spellTooltip: "Cast Curse ->" };
  // Each bit admits one kind of target: 1 items on the ground, 2 NPCs, 4 locs, 8 players. A spell
  // with 10 would fit NPCs and players; 16 fits nothing in the world.
  const targets = [1, 2, 4, 8, 16].map((spellUsableOn) => {
    Object.assign(context.selection, spell, { spellUsableOn });
    return texts(...everything);
  });
  expect(targets).toEqual([
    ["Cast Curse -> Log", "Cancel"],
    ["Cast Curse -> Goblin", "Cancel"],
    ["Cast Curse -> Range", "Cancel"],
    ["Cast Curse -> Ann (level-20)", "Cancel"],
    ["Cancel"],
  ]);
});
