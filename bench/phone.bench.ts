// What a phone's screen has over the world in every frame: the minimap put together anew, the side panel's
// ground, the buttons, and at times the keypad. And the question where everything is, which all who draw
// there or test the pointer ask many times.
import { newUiRootState } from "../src/app/uiRoot";
import { Raster2D } from "../src/rendering/pixels/Raster2D";
import { imageSprite } from "../src/rendering/sprites/sprite";
import { Font } from "../src/rendering/text/font";
import { drawPinKeypad } from "../src/ui/phone/keypadDrawing";
import { createMobileMinimapPresenter } from "../src/ui/phone/minimapPresenter";
import { drawMobileHud, drawMobilePanelBacking } from "../src/ui/phone/mobileHud";
import { NO_SAFE_AREA } from "../src/ui/phone/mobileLayout";
import { defaultSettings } from "../src/ui/settings/settingsFile";
import { frameLayoutForMode } from "../src/ui/state/frameLayout";
import { newPanelState } from "../src/ui/state/panels";
import { fontFiles, randomGlyphs } from "../test/rendering/plainFont";
import { seededRandom } from "../test/rendering/random";
import { newPhone } from "../web/phone/phone";
import { check, checkHeap, nameOf, time } from "./drawing";

const WIDTH = 1038;
const HEIGHT = 480;
const FRAMES = 1000;
const BUDGET_MS = 0.5;
const QUESTIONS = 100_000;

const random = seededRandom(29);
const font = new Font("b12_full", ...fontFiles(randomGlyphs(random)));
const raster = new Raster2D(WIDTH, HEIGHT);
const icon = imageSprite({
  width: 22,
  height: 21,
  pixels: Int32Array.from({ length: 22 * 21 }, () => random.word() | 0xff000000),
});

const ui = newUiRootState();
const panels = { ...newPanelState("mobile"), showTab: true };
panels.tabInterfaceIds.fill(1);
const layout = frameLayoutForMode("mobile", { width: WIDTH, height: HEIGHT });
const phone = newPhone({
  panels,
  ui,
  screen: { layout, safeArea: NO_SAFE_AREA },
  widget: () => null,
});
if (!phone) throw new Error("this is a phone's layout");

const device = { batteryLevel: 80, charging: true, wifi: true };
const state = { panels, settings: defaultSettings(), showsChat: true, device };
const stages = { sprite: () => icon };
const presenter = createMobileMinimapPresenter();

const drawMap = () => {
  const { hudControls, minimap } = phone.mobileUiLayout();
  presenter.prepare();
  presenter.minimap.fillRect(60, 4, 152, 152, 0x6f8f4a);
  presenter.controls.fillRect(0, 0, 60, 160, 0x402020);
  presenter.present(raster, minimap, hudControls);
};
const drawPanel = () => {
  const { sidePanelBounds } = phone.mobileUiLayout();
  if (sidePanelBounds) drawMobilePanelBacking(raster, sidePanelBounds);
};
const drawButtons = () => drawMobileHud(raster, phone.mobileUiLayout(), state, stages);
const drawFrame = () => {
  drawMap();
  drawPanel();
  drawButtons();
};
const status = { text: "120", pinLength: null };
const drawKeypad = () => {
  const { keypad } = phone.mobileUiLayout();
  if (keypad) drawPinKeypad(raster, keypad, font, status);
};

raster.clear(0x4a6a3a);
drawFrame();
console.log(`a phone's screen: picture ${nameOf(raster.pixels)}`);
await time("the minimap", drawMap);
await time("the side panel's ground", drawPanel);
await time("the buttons", drawButtons);
const frame = await time("all of them", drawFrame);
check(frame < BUDGET_MS, `over the budget of ${BUDGET_MS} ms`);
checkHeap(FRAMES, drawFrame, false);

ui.stack.inputDialogState = 1;
await time("the keypad", drawKeypad);
ui.stack.inputDialogState = 0;

const ask = () => {
  for (let question = 0; question < QUESTIONS; question++) {
    if (question % 1000 === 0) panels.showTab = !panels.showTab;
    phone.mobileUiLayout();
  }
};
await time(`${QUESTIONS} times where everything is`, ask);
