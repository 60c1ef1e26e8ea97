// The panels that the client draws itself: a wheel of fortune that turns, the strip of prizes while it runs
// and after it has stopped, a full board of tasks, and the news of the collection log.
import { Raster2D } from "../src/rendering/pixels/Raster2D";
import { imageSprite, type Sprite } from "../src/rendering/sprites/sprite";
import { Font } from "../src/rendering/text/font";
import {
  drawCollectionLogNotification,
  handleCollectionLogMessage,
  newCollectionLogNotificationState,
} from "../src/ui/panels/collectionLogNotification";
import { handleKeshMessage, newKeshSpinner } from "../src/ui/panels/keshSpinner";
import { renderKeshSpinner } from "../src/ui/panels/keshSpinnerDraw";
import { emptyTask, newTownhallBoard } from "../src/ui/panels/townhall";
import { renderTownhallBoard } from "../src/ui/panels/townhallCards";
import { renderWheel } from "../src/ui/panels/wheelDraw";
import { initSpin, newWheel } from "../src/ui/panels/wheelOfFortune";
import { fontFiles, randomGlyphs } from "../test/rendering/plainFont";
import { seededRandom } from "../test/rendering/random";
import { fontsOf } from "../test/ui/widgetDrawing";
import { check, checkLitter, nameOf, time } from "./drawing";

const BUDGET_MS = 1;
const TILES = 128;

const random = seededRandom(28);
const font = new Font("p12_full", ...fontFiles(randomGlyphs(random)));
const raster = new Raster2D(765, 503);

const picture = (width: number, height: number): Sprite =>
  imageSprite({
    width,
    height,
    pixels: Int32Array.from({ length: width * height }, () => random.word() | 0xff000000),
  });
const icon = picture(32, 32);
const card = picture(100, 100);
/**
 * Every item has the same icon and every stored sprite the same card, so the panels' own drawing
 * is measured without any loading.
 */
const ports = {
  fonts: fontsOf(() => font),
  itemIcon: () => icon,
  itemName: () => "Something",
  storeSprite: () => card,
  stop() {},
};

const wheel = newWheel();
const turn = { turns: () => 6, offset: () => 0 };
/**
 * Begins a new spin as soon as the wheel is no longer active, so a long measurement never ends up
 * drawing a wheel at rest. The ports for a spin are constant, 6 turns and offset 0, which makes
 * all spins alike.
 */
function drawWheel(): void {
  if (!wheel.active) initSpin(wheel, 3, turn);
  renderWheel(raster, wheel, 20, 30, ports, ports.stop);
}

const strip = newKeshSpinner();
const tile = "##5,250000,1436";
// The three messages build on each other: the first announces 128 tiles, the second brings them
// all in one text, beginning at 0, and the last sets the strip going. All are handled at time 0,
// and the drawings below give their times from there.
handleKeshMessage(strip, `keshspin##begin##${TILES}##100`, 0);
handleKeshMessage(strip, `keshspin##tiles##0${tile.repeat(TILES)}`, 0);
handleKeshMessage(strip, "keshspin##go", 0);
const drawStrip = (now: number) => renderKeshSpinner(raster, strip, 20, 30, now, ports);

const task = { ...emptyTask(1, 0), description: "Chop 50 _willow logs ", required: 9, progress: 4 };
const board = newTownhallBoard();
// Slots 0, 2, 4 and so on are flipped, so that both sides of a card are part of the measured
// frame.
board.tasks = board.tasks.map((_, slot) => ({ ...task, flipped: slot % 2 === 0 }));

const news = newCollectionLogNotificationState();
handleCollectionLogMessage(news, "clogunlock##5");
const drawNews = (now: number) => drawCollectionLogNotification(raster, news, 256, now, ports);
// The message was handled without a time, unlike those of the strip. This drawing gives the first
// one, 0, so that the measured drawing at 1000 comes after it.
drawNews(0);

const panels: [name: string, draw: () => void][] = [
  ["turning wheel", drawWheel],
  ["running strip", () => drawStrip(1000)],
  ["strip that has stopped", () => drawStrip(9000)],
  ["board of tasks", () => renderTownhallBoard(raster, board, 20, 30, ports)],
  ["collection log", () => drawNews(1000)],
];
for (const [name, draw] of panels) {
  // Without this the panel before would show through in the named picture.
  raster.clear();
  draw();
  console.log(`${name}: picture ${nameOf(raster.pixels)}`);
  const median = await time("a frame", draw);
  // Each panel is held to the budget alone, not their sum.
  check(median < BUDGET_MS, `over the budget of ${BUDGET_MS} ms`);
  checkLitter(draw);
}
