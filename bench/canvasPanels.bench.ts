// The panels that the client draws by itself: the store with all its goods, and the longest vote streak.
import { Raster2D } from "../src/rendering/pixels/Raster2D";
import { imageSprite, type Sprite } from "../src/rendering/sprites/sprite";
import { Font } from "../src/rendering/text/font";
import { allocateSlots, newWidget, type Widget } from "../src/ui/components/widget";
import { DealCreditStore } from "../src/ui/panels/dealCreditStore";
import type { PanelStages } from "../src/ui/panels/panelStages";
import { VoteStreakPanel } from "../src/ui/panels/voteStreakPanel";
import { fontFiles, randomGlyphs } from "../test/rendering/plainFont";
import { seededRandom } from "../test/rendering/random";
import { fontsOf } from "../test/ui/widgetDrawing";
import { check, checkLitter, nameOf, time } from "./drawing";

const BUDGET_MS = 1;
const FRAME_MS = 20;

/**
 * With a fixed seed the sprites and glyphs are the same in each run, so the picture names printed
 * below can be compared.
 */
const random = seededRandom(28);

function picture(width: number, height: number): Sprite {
  // The top byte is forced to 0xff, whatever the random word holds there.
  const pixels = Int32Array.from({ length: width * height }, () => random.word() | 0xff000000);
  return imageSprite({ width, height, pixels });
}

const window = picture(500, 323);
const sign = picture(16, 16);
const button = picture(149, 25);
const icons = Array.from({ length: 40 }, () => picture(32, 32));
const font = new Font("p12_full", ...fontFiles(randomGlyphs(random)));

const widgets = new Map<number, Widget>();
function component(id: number, text: string | null, slots = 0): void {
  const widget = newWidget(id, 0);
  widget.text = text;
  allocateSlots(widget, slots);
  // Items are numbered from 1, so no slot holds 0. The slots must be allocated before this, and a
  // widget without them is passed over.
  widget.inv?.forEach((_, slot, items) => {
    items[slot] = slot + 1;
  });
  widget.invStackSizes?.fill(150);
  widgets.set(id, widget);
}
component(167000, null);
// The widget has to be registered first; otherwise the children would land in the throwaway
// object.
Object.assign(widgets.get(167000) ?? {}, {
  children: [167002, 167010, 167017],
  childX: [0, 0, 0],
  childY: [0, 0, 0],
});
component(167002, null, 8);
component(167021, "1500,3,100,2000,30,4000000,5,60,700,8000");
// Gives ids 167010 to 167017, the first and last of which are named as children above.
for (let slot = 0; slot < 8; slot++) component(167010 + slot, null);
component(28222, null, 35);
component(28287, "12,35,ready,0");
component(28217, "Next reset: 3 hours");
component(28210, null);

const stages: PanelStages = {
  fonts: fontsOf(() => font),
  widget: (id) => widgets.get(id) ?? null,
  storeSprite(id) {
    if (id === 1028) return window;
    return id === 1144 || id === 1307 ? button : sign;
  },
  // Forty icons serve any item number by wrapping round: item 41 shows icon 1.
  itemIcon: (id) => icons[id % icons.length],
  itemName: () => "Potion",
};

for (const [name, panel] of [
  ["the full store", new DealCreditStore()],
  ["a vote streak of 35 days", new VoteStreakPanel()],
] as const) {
  const raster = new Raster2D(765, 503);
  const mouse = { x: 100, y: 150 };
  let now = 0;
  // The clock moves on 20 ms with each draw, so whatever depends on the time is drawn as it would
  // be in play.
  const draw = () => {
    now += FRAME_MS;
    panel.render(raster, 10, 9, now, mouse, stages);
  };
  // The first draw stays outside the timing and leaves the picture that is named next.
  draw();
  console.log(`  picture ${nameOf(raster.pixels)} of ${name}`);
  check((await time(name, draw)) < BUDGET_MS, `over the budget of ${BUDGET_MS} ms`);
  checkLitter(draw);
}

/**
 * A new store, so nothing is left over from the panel timed above.
 */
const store = new DealCreditStore();
const raster = new Raster2D(765, 503);
let frame = 0;
await time("the store when the pointer goes to another card", () => {
  // The pointer jumps between x = 50 and 200 while the clock stands still, so the move is all that
  // differs from one frame to the next. This time is reported without being held to the budget.
  const x = frame++ % 2 === 0 ? 50 : 200;
  store.render(raster, 10, 9, 0, { x, y: 150 }, stages);
});
