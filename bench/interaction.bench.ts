// What a tick spends on the pointer: testing the open bank and the spellbook for what lies under it, and
// building the menu of a crowd in the world.
import { locPickKeyHigh, locPickKeyLow, NPC_KIND_LOW } from "../src/core/pickKey";
import { NpcDefinition } from "../src/definitions/npc";
import { ObjectDefinition } from "../src/definitions/object";
import { idlePicking } from "../src/scene/frame/scenePicking";
import { SPELL_BY_WIDGET } from "../src/ui/components/generated/spellDefinitions";
import { allocateSlots } from "../src/ui/components/widget";
import { buildWorldMenu } from "../src/ui/menu/worldMenu";
import { processRightClick } from "../src/ui/pointer/rightClick";
import { World } from "../src/world/World";
import { addNpc, addPlayer } from "../test/ui/clicking";
import { pointingAt } from "../test/ui/pointing";
import { layerOf, widgetOf } from "../test/ui/widgetDrawing";
import { check, checkHeap, time } from "./drawing";

const HIT_TEST_BUDGET_MS = 0.2;
const PASS_BUDGET_MS = 0.5;
const TICKS = 1000;

const [BANK, BANK_LAYER, BANK_SLOTS, SPELLBOOK] = [5292, 5385, 5382, 1151];

// ── What is on the screen. ──

const spells = Object.keys(SPELL_BY_WIDGET).map(Number);
/**
 * Width and height count slots here: 8 by 100 gives the 800 that allocateSlots is asked for, so
 * these numbers have to change together. Each slot then gets an item and a stack, so no part of
 * the grid is empty.
 */
const slots = widgetOf(BANK_SLOTS, { type: 2, width: 8, height: 100 }, BANK);
allocateSlots(slots, 800);
slots.inv?.fill(2);
slots.invStackSizes?.fill(1);
slots.actions = ["Withdraw 1", "Withdraw 5", "Withdraw 10", "Withdraw All", "Withdraw X"];
const interfaces = [
  layerOf(BANK, [[BANK_LAYER, 20, 40]], { width: 512, height: 334 }),
  layerOf(BANK_LAYER, [[BANK_SLOTS, 0, 0]], { width: 460, height: 250, scrollHeight: 3200 }),
  slots,
  layerOf(
    SPELLBOOK,
    spells.map((id, i) => [id, (i % 7) * 25, Math.trunc(i / 7) * 25]),
    { width: 190, height: 261 },
  ),
  ...spells.map((id) =>
    widgetOf(id, { type: 100, width: 24, height: 24, atActionType: 100, actions: ["Cast"] }),
  ),
];

// ── A crowd on one tile, and the locs around it. ──

const [LOCS, PEOPLE] = [400, 50];
/**
 * Tile 10 at 128 units a tile, plus half a tile: 1344, the middle of the tile.
 */
const CENTRE = 10 * 128 + 64;
const world = new World();
const picked = idlePicking();
/**
 * Both halves of a key go to the same index, so the count may rise only with the second write.
 */
const pick = (low: number, high: number) => {
  picked.pickedLow[picked.pickedCount] = low;
  picked.pickedHigh[picked.pickedCount++] = high;
};
const definition = Object.assign(new NpcDefinition(), { id: 1, options: ["Talk-to", "Attack"] });
const loc = Object.assign(new ObjectDefinition(), { name: "Door", options: ["Open", "Knock"] });
// The first coordinate starts again after 104 locs. Loc 104 has the same low half as loc 0, and i
// in the high half tells them apart.
for (let i = 0; i < LOCS; i++)
  pick(locPickKeyLow(i % 104, 5, 10, 0, false), locPickKeyHigh(i, 0, true));
for (let i = 0; i < PEOPLE; i++) {
  addNpc(world, i, { name: "Guard", combatLevel: i, x: CENTRE, y: CENTRE, definition });
  addPlayer(world, i, { name: "Somebody", combatLevel: i, x: CENTRE, y: CENTRE });
  pick(NPC_KIND_LOW, i);
  pick(0, i);
}

/**
 * The callback reads context, which this very statement defines. That works because the menu is
 * built only once the pointer is processed; a call from within pointingAt would throw.
 */
const { context, press } = pointingAt(interfaces, {
  buildWorldMenu: () =>
    buildWorldMenu({
      menu: context.menu,
      selection: context.selection,
      world,
      picked,
      mouse: context.mouse,
      ui: context.ui,
      npcOptionsOrder: 0,
      playerOptionsOrder: 0,
      summonNpcOption: false,
      sceneMatches: () => true,
      locDefinition: () => loc,
      itemDefinition: () => null,
    }),
});
context.panels.tabInterfaceIds[context.panels.tabId] = SPELLBOOK;

let tick = 0;
/**
 * Moves the pointer on each call, so that successive ticks test different places. In the bank's
 * area of 400 by 200 at (30, 50), tick 1 presses at (37, 53) and tick 100 at (330, 150). The
 * remainders keep it inside the area, and the tick runs on from one measurement to the next.
 */
function pointAt(x: number, y: number, width: number, height: number): void {
  tick++;
  press(x + ((tick * 7) % width), y + ((tick * 3) % height));
  processRightClick(context);
}

/**
 * Runs once before timing, because a pointer that hits nothing would be fast and meet any budget.
 * A single entry still counts as an empty menu.
 */
async function budgeted(name: string, budget: number, run: () => void): Promise<void> {
  run();
  check(context.menu.count > 1, `${name}: the menu is empty`);
  const median = await time(name, run);
  check(median < budget, `${name} takes more than ${budget} ms`);
}

context.ui.stack.openInterfaceId = BANK;
const overBank = () => pointAt(30, 50, 400, 200);
await budgeted("the pointer over an open bank", HIT_TEST_BUDGET_MS, overBank);
checkHeap(TICKS, overBank);
await budgeted("over the spellbook", HIT_TEST_BUDGET_MS, () => pointAt(550, 210, 150, 200));
// With no interface open, the same kind of pointer move reaches the world and its 500 picked keys:
// 400 locs, 50 NPCs and 50 players.
context.ui.stack.openInterfaceId = -1;
await budgeted(`over ${picked.pickedCount} things`, PASS_BUDGET_MS, () =>
  pointAt(20, 20, 400, 200),
);
