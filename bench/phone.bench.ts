// What a phone's screen has over the world in every frame: the minimap with its controls, the side panel's
// ground, the buttons, and at times the keypad. And the question where everything is, which all who draw
// there or test the pointer ask many times.
import { newUiRootState } from "../src/app/uiRoot";
import { allocatePixels } from "../src/rendering/pixels/PixelKernel";
import { Raster2D } from "../src/rendering/pixels/Raster2D";
import { imageSprite, keepSprite } from "../src/rendering/sprites/sprite";
import { Font } from "../src/rendering/text/font";
import { newMapHoverState } from "../src/ui/minimap/mapHover";
import { drawPinKeypad } from "../src/ui/phone/keypadDrawing";
import { drawMobileMinimap } from "../src/ui/phone/minimapDrawing";
import { drawMobileHud, drawMobilePanelBacking } from "../src/ui/phone/mobileHud";
import { NO_SAFE_AREA } from "../src/ui/phone/mobileLayout";
import { MOBILE_CHROME } from "../src/ui/phone/mobileMinimap";
import { defaultSettings } from "../src/ui/settings/settingsFile";
import { frameLayoutForMode } from "../src/ui/state/frameLayout";
import { newPanelState } from "../src/ui/state/panels";
import { World } from "../src/world/World";
import { fontFiles, randomGlyphs } from "../test/rendering/plainFont";
import { seededRandom } from "../test/rendering/random";
import { fontsOf } from "../test/ui/widgetDrawing";
import { newPhone } from "../web/phone/phone";
import { check, checkHeap, nameOf, time } from "./drawing";

const WIDTH = 1038;
const HEIGHT = 480;
const FRAMES = 1000;
const BUDGET_MS = 0.5;
const QUESTIONS = 100_000;

const random = seededRandom(29);
const font = new Font("b12_full", ...fontFiles(randomGlyphs(random)));
/**
 * The pixels come from allocatePixels, the kind of memory for which kernelOf finds a kernel, and
 * not from a plain array.
 */
const raster = new Raster2D(WIDTH, HEIGHT, allocatePixels(WIDTH * HEIGHT));
const icon = imageSprite({
  width: 22,
  height: 21,
  pixels: Int32Array.from({ length: 22 * 21 }, () => random.word() | 0xff000000),
});

const ui = newUiRootState();
/**
 * The phone is given this same object below, so a later change of showTab reaches its layout at
 * once.
 */
const panels = { ...newPanelState("mobile"), showTab: true };
panels.tabInterfaceIds.fill(1);
const layout = frameLayoutForMode("mobile", { width: WIDTH, height: HEIGHT });
const phone = newPhone({
  panels,
  ui,
  screen: { layout, safeArea: NO_SAFE_AREA },
  widget: () => null,
});
// newPhone may answer with nothing. Stopping here lets all the closures below use the phone
// without asking again.
if (!phone) throw new Error("this is a phone's layout");

const device = { batteryLevel: 80, charging: true, wifi: true };
const state = { panels, settings: defaultSettings(), showsChat: true, device };
const stages = { sprite: () => icon };

/**
 * Upright stripes, 16 pixels wide: pixel 40 has 40 >> 4 = 2 and so the colour 0x507032. The
 * pattern repeats after 256 pixels, which divides the width of 512, so all rows are alike.
 */
const map = keepSprite(
  imageSprite({
    width: 512,
    height: 512,
    pixels: Int32Array.from({ length: 512 * 512 }, (_, at) => 0x507030 + ((at >> 4) & 15)),
  }),
);
/**
 * A mask of 156 rows, each starting at column 3. With 146 a row covers columns 3 to 148.
 */
const row = (length: number) => ({
  start: new Int32Array(156).fill(3),
  length: new Int32Array(156).fill(length),
});
const masks = { minimap: row(146), compass: row(30) };
const world = new World();
Object.assign(world.localPlayer, { x: 6464, y: 6464 });
const beside = { chrome: MOBILE_CHROME, hover: newMapHoverState() };
const mapState = {
  ...beside,
  panels,
  world,
  settings: defaultSettings(),
  destination: null,
  hint: null,
  camera: { angles: { yaw: 300 } },
  minimapRotation: 0,
  minimapZoom: 0,
  // A getter, since the origin belongs to the current layout. A value copied once would stay
  // behind when the side panel opens or closes.
  get origin() {
    return phone.mobileUiLayout().minimapOrigin;
  },
};
const minimap = {
  map: mapState,
  orbs: { ...beside, ui, x10Hits: false },
  pointer: { x: 0, y: 0 },
};
const assets = {
  sprite: () => icon,
  orb: () => icon,
  image: () => map,
  compass: () => map,
  mapEdge: () => null,
  masks: () => masks,
  fonts: fontsOf(() => font),
};

const drawMap = () => drawMobileMinimap(raster, phone.mobileUiLayout(), assets, () => {}, minimap);
const drawPanel = () => {
  // The bounds may be missing, and then nothing is drawn. The measurement relies on showTab being
  // true, as set above.
  const { sidePanelBounds } = phone.mobileUiLayout();
  if (sidePanelBounds) drawMobilePanelBacking(raster, sidePanelBounds);
};
const drawButtons = () => drawMobileHud(raster, phone.mobileUiLayout(), state, stages);
/**
 * Kept apart from the whole frame because the heap is checked for these parts alone as well as for
 * everything.
 */
const drawPanels = () => {
  drawPanel();
  drawButtons();
};
const drawFrame = () => {
  drawMap();
  drawPanels();
};
const status = { text: "120", pinLength: null };
const drawKeypad = () => {
  const { keypad } = phone.mobileUiLayout();
  if (keypad) drawPinKeypad(raster, keypad, font, status);
};

// The ground is painted just once. Later frames go over the earlier ones, so the picture is named
// after the first and before any timing.
raster.clear(0x4a6a3a);
drawFrame();
console.log(`a phone's screen: picture ${nameOf(raster.pixels)}`);
await time("the minimap", drawMap);
await time("the side panel's ground", drawPanel);
await time("the buttons", drawButtons);
const frame = await time("all of them", drawFrame);
check(frame < BUDGET_MS, `over the budget of ${BUDGET_MS} ms`);
checkHeap(FRAMES, drawPanels, false);
checkHeap(FRAMES, drawFrame);

// The layout has a place for the keypad only while an input dialog is open; without this the
// drawing would return at once and the time would mean nothing. It is set back to 0 afterwards so
// that the questions below are asked without a dialog.
ui.stack.inputDialogState = 1;
await time("the keypad", drawKeypad);
ui.stack.inputDialogState = 0;

/**
 * The panel opens or closes at every thousandth question, beginning with the first, so a layout
 * kept from an earlier question has to be renewed 100 times in a run. The number of changes is
 * even, so each run leaves showTab as it found it.
 */
const ask = () => {
  for (let question = 0; question < QUESTIONS; question++) {
    if (question % 1000 === 0) panels.showTab = !panels.showTab;
    phone.mobileUiLayout();
  }
};
await time(`${QUESTIONS} times where everything is`, ask);
