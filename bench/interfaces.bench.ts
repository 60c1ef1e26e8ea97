// Interfaces: loading tens of thousands of components, and the drawing of a busy frame: an open bank of
// 800 slots, a window of mixed components, and the side panel with the items and the spells.

import { newUiRootState } from "../src/app/uiRoot";
import { type WidgetDrawConfig, widgetDrawContext } from "../src/app/widgetDrawRoot";
import { Raster2D } from "../src/rendering/pixels/Raster2D";
import { imageSprite, type Sprite } from "../src/rendering/sprites/sprite";
import { Font } from "../src/rendering/text/font";
import type { BuiltWidget } from "../src/ui/components/builtInterfaces";
import { SPELL_BY_WIDGET } from "../src/ui/components/generated/spellDefinitions";
import { InterfaceStore } from "../src/ui/components/InterfaceStore";
import { evaluateScript, isSelected, type ScriptContext } from "../src/ui/components/valueScripts";
import type { Widget } from "../src/ui/components/widget";
import { INVENTORY, isSpellCastable } from "../src/ui/drawing/spellRunes";
import { drawInterface } from "../src/ui/drawing/widgetDraw";
import { World } from "../src/world/World";
import { fontFiles, randomGlyphs } from "../test/rendering/plainFont";
import { seededRandom } from "../test/rendering/random";
import { check, checkHeap, nameOf, time } from "./drawing";

const RECORDS = 50_000;
const LOADS = 9;
const FRAMES = 1000;
/** What the bank and the side panel may take of a tick of 20 ms. */
const BUDGET_MS = 2;

const [BANK, BANK_SLOTS, BANK_LAYER] = [5292, 5382, 5385];
const [PANEL, SPELLBOOK] = [3213, 1151];
const WINDOW = 100_000;
const FILLER = 200_000;

/**
 * Icons, stack sizes and glyphs all draw from this one sequence. An added or moved draw changes
 * what follows it, and with it the picture names printed below.
 */
const random = seededRandom(17);

/** An icon with nothing around it. */
function icon(size: number): Sprite {
  // For a size of 32 the middle is 15.5. The corner pixel lies about 21.9 from it and stays 0,
  // while covered pixels get a random colour with the top byte set.
  const middle = (size - 1) / 2;
  const isCovered = (at: number) =>
    Math.hypot((at % size) - middle, Math.trunc(at / size) - middle) < middle;
  const pixels = Int32Array.from({ length: size * size }, (_, at) =>
    isCovered(at) ? random.word() | 0xff000000 : 0,
  );
  return { ...imageSprite({ width: size, height: size, pixels }), canvasWidth: size + 1 };
}

// ── The components. ──

const layer = (id: number, children: number[], fields: Partial<BuiltWidget> = {}): BuiltWidget => ({
  id,
  type: 0,
  width: 512,
  height: 334,
  children,
  childX: children.map((_, i) => (i % 20) * 25),
  childY: children.map((_, i) => Math.trunc(i / 20) * 25),
  ...fields,
});

/**
 * Counts slots, not pixels: the bank's 8 by 100 gives an invLength of 800.
 */
const grid = (id: number, width: number, height: number): BuiltWidget => ({
  id,
  type: 2,
  width,
  height,
  invLength: width * height,
});

/** The value of a varp, and a look that depends on it. */
const scripted = { valueIndexArray: [[5, 7, 0]], valueCompareType: [1], requiredValues: [1] };

/**
 * Gives one of five kinds by the remainder of the id, so consecutive ids alternate between boxes,
 * texts, sprites and type 831. The 400 parts of the window hold 80 of each kind. Sprite ids stay
 * below 8, the number of small icons.
 */
function mixed(id: number): BuiltWidget {
  const kinds: BuiltWidget[] = [
    { id, type: 3, width: 24, height: 24, fill: true, disabledColor: 0x333333, ...scripted },
    { id, type: 4, font: 1, text: "Level: %1", disabledColor: 0xff981f, ...scripted },
    {
      id,
      type: 4,
      font: 0,
      width: 90,
      text: "<col=ff9040>Owner</col>\\nof this",
      centerText: true,
    },
    { id, type: 5, disabledSpriteId: id % 8 },
    { id, type: 831, layoutWidth: 20, layoutHeight: 20, customOpacity: 90 },
  ];
  return kinds[id % kinds.length];
}

const range = (first: number, count: number) => Array.from({ length: count }, (_, i) => first + i);
const spells = Object.keys(SPELL_BY_WIDGET).map(Number);
const inner = range(WINDOW + 1, 10);
/**
 * Ten inner layers share these 400 ids, 40 each: the layer at index 3 takes the parts from 120 to
 * 159. A change to either count has to be carried into the slices below.
 */
const parts = range(WINDOW + 100, 400);

/**
 * Layers name their children by id, so the order of the records is free, but each id must be
 * unique. WINDOW and FILLER start far above the ids of the bank, the panel and the spells, and far
 * enough apart not to overlap.
 */
const records: BuiltWidget[] = [
  layer(BANK, [BANK_LAYER], { childX: [20], childY: [40] }),
  layer(BANK_LAYER, [BANK_SLOTS], { width: 460, height: 250, scrollHeight: 3800 }),
  grid(BANK_SLOTS, 8, 100),
  layer(PANEL, [INVENTORY], { width: 190, height: 261 }),
  grid(INVENTORY, 4, 7),
  layer(SPELLBOOK, spells, { width: 190, height: 261 }),
  ...spells.map((id) => ({ id, parentID: SPELLBOOK, type: 100, enabledSpriteId: id % 8 })),
  layer(WINDOW, inner, { childX: inner.map(() => 0), childY: inner.map((_, i) => i * 33) }),
  ...inner.map((id, i) => layer(id, parts.slice(i * 40, i * 40 + 40), { height: 60 })),
  ...parts.map(mixed),
];
// Fills up to exactly RECORDS. The length is read before anything is pushed, so this has to come
// after the list above is complete.
records.push(...range(FILLER, RECORDS - records.length).map(mixed));

// ── Loading. ──

const load = () => InterfaceStore.load(new Map(), { widgets: records });
const times = range(0, LOADS).map(() => {
  const start = performance.now();
  load();
  return performance.now() - start;
});
/**
 * Nine samples sorted in place; index 4 is the fifth, with four on either side.
 */
const median = times.sort((a, b) => a - b)[LOADS >> 1];
console.log(`  load ${RECORDS} components: median ${median.toFixed(0)} ms`);
// Available only when the engine exposes its collector. Collecting here removes what the timed
// loads left behind, and collecting again after the next load leaves the store itself as the
// growth. The records existed before and aren't counted.
globalThis.gc?.();
const before = heapUsed();
const store = load();
globalThis.gc?.();
const perRecord = (heapUsed() - before) / RECORDS;
// Without a process object both readings are 0, and so is the difference; then nothing is printed.
if (perRecord > 0) console.log(`  ${perRecord.toFixed(0)} bytes each`);

function heapUsed(): number {
  return typeof process === "undefined" ? 0 : process.memoryUsage().heapUsed;
}

// ── Drawing. ──

function component(id: number): Widget {
  const widget = store.widget(id);
  if (!widget) throw new Error(`there is no component ${id}`);
  return widget;
}

// Item ids run from 555 to 594 and repeat after 40 slots. As itemIcon takes the id modulo 40, slot
// 0 shows icon 35 and slot 5 icon 0, and the bank uses all 40 icons.
for (const id of [BANK_SLOTS, INVENTORY]) {
  const { inv, invStackSizes } = component(id);
  inv?.forEach((_, slot) => {
    inv[slot] = 555 + (slot % 40);
    if (invStackSizes) invStackSizes[slot] = random.between(1, 20_000_000);
  });
}

/**
 * Settings of 1 match the required value of the scripted components, and levels of 99 match the
 * magic level given to the spell test, so both tests have real state to read.
 */
const ui = newUiRootState();
ui.skills.currentLevels.fill(99);
ui.settings.fill(1);
ui.status.energy = 100;
const world = new World();
world.localPlayer.combatLevel = 3;
const scripts: ScriptContext = {
  ui,
  world,
  widget: (id) => store.widget(id),
  varbit: () => null,
};
const runes = { container: (id: number) => store.widget(id), magicLevel: 99 };

const font = new Font("p12_full", ...fontFiles(randomGlyphs(random)));
const icons = range(0, 40).map(() => icon(32));
const smallIcons = range(0, 8).map(() => icon(20));
const raster = new Raster2D(765, 503);
const none = () => null;
const inputs: WidgetDrawConfig = {
  raster,
  widget: (id) => store.widget(id),
  font: () => font,
  // A component that fails to draw ends the run here, as its time would otherwise be that of a
  // picture with parts left out.
  report(_, error) {
    throw error;
  },
  sprites: { archive: none, store: none, backgroundPieces: none },
  spriteById: (id) => smallIcons[id],
  spellSprite: (id) => smallIcons[id] ?? null,
  itemIcon: (id) => icons[id % icons.length],
  isSelected: (widget) => isSelected(widget, scripts),
  evaluate: (widget, index) => evaluateScript(widget, index, scripts),
  // The rune test looks up its container in the same store, so it reads the inventory filled
  // above. A widget without an entry in the table can't be cast.
  canCastSpell({ id }) {
    const spell = SPELL_BY_WIDGET[id];
    return spell !== undefined && isSpellCastable(spell, runes);
  },
};
const context = widgetDrawContext(inputs);

/**
 * At (4, 4) a picture of 512 by 334 ends at x 516, left of the panel at 553. Bank and window share
 * one place, panel and spellbook the other.
 */
const drawBank = () => drawInterface(component(BANK), context, 4, 4);
const drawPanel = () => drawInterface(component(PANEL), context, 553, 205);
const drawSpells = () => drawInterface(component(SPELLBOOK), context, 553, 205);
const drawWindow = () => drawInterface(component(WINDOW), context, 4, 4);

// Drawn once untimed, so that the name printed next belongs to the bank and the panel. The later
// name is taken after spells and window were drawn over them, so the order of these calls decides
// both.
drawBank();
drawPanel();
console.log(`  picture ${nameOf(raster.pixels)} with the bank`);
const game = await time("bank of 800 slots and inventory", () => {
  drawBank();
  drawPanel();
});
// Only the bank with the side panel has a budget; spells and window are timed for information.
check(game < BUDGET_MS, `over the budget of ${BUDGET_MS} ms`);
await time("70 spells", drawSpells);
await time("window of 400 components", drawWindow);
console.log(`  picture ${nameOf(raster.pixels)} with the window`);
checkHeap(FRAMES, () => {
  drawBank();
  drawPanel();
});
checkHeap(FRAMES, () => {
  drawSpells();
  drawWindow();
});
