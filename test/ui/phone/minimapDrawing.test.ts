/*
 * Draws the phone's minimap with flat coloured squares in place of its pictures and then looks at
 * single pixels to tell what was painted where. The ground and the mark have colours of their own,
 * and each store sprite is painted in its own number, so a pixel's colour names its source. The
 * draw helper builds a fresh world and state each time and returns the raster together with one
 * sampled pixel per control.
 */
import { expect, test } from "vitest";
import { newUiRootState } from "../../../src/app/uiRoot";
import { rectContains } from "../../../src/core/geometry";
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";
import { imageSprite, type Sprite } from "../../../src/rendering/sprites/sprite";
import { Font } from "../../../src/rendering/text/font";
import { newMapHoverState } from "../../../src/ui/minimap/mapHover";
import {
  drawMobileMinimap,
  type MobileMinimapAssets,
  type MobileMinimapState,
} from "../../../src/ui/phone/minimapDrawing";
import { computeMobileLayout, NO_SAFE_AREA } from "../../../src/ui/phone/mobileLayout";
import { MOBILE_CHROME } from "../../../src/ui/phone/mobileMinimap";
import { defaultSettings } from "../../../src/ui/settings/settingsFile";
import { newPanelState } from "../../../src/ui/state/panels";
import { World } from "../../../src/world/World";
import { fontFiles, randomGlyphs } from "../../rendering/plainFont";
import { seededRandom } from "../../rendering/random";
import { fontsOf } from "../widgetDrawing";

const WIDTH = 1038;
const LAYOUT = computeMobileLayout({
  canvasWidth: WIDTH,
  canvasHeight: 480,
  safeArea: NO_SAFE_AREA,
  panelOpen: false,
  centralOpen: false,
  centralUnscaled: false,
  chatVisible: false,
});
const GROUND = 0x5f8f4a;
const MARK = 0x123456;
const MONEY = 592;
const MONEY_HOVERED = 630;

const square = (size: number, colour: number): Sprite =>
  imageSprite({ width: size, height: size, pixels: new Int32Array(size * size).fill(colour) });

/** Draws the minimap with a mark on its rim, and finds what is where. */
function draw(image: Sprite | null, pointer = { x: 0, y: 0 }) {
  const world = new World();
  Object.assign(world.localPlayer, { x: 6464, y: 6464 });
  // The map and the orbs get this same object, so both work from one hover state.
  const hover = newMapHoverState();
  const ui = newUiRootState();
  const font = new Font("b12_full", ...fontFiles(randomGlyphs(seededRandom(3))));
  const raster = new Raster2D(WIDTH, 480);
  // Both masks start at column 0 and let 150 pixels through in rows 0 to 149; the last six rows
  // stay closed.
  const row = { start: new Int32Array(156), length: new Int32Array(156).fill(150, 0, 150) };
  const assets: MobileMinimapAssets = {
    sprite: (id) => square(28, id),
    orb: () => null,
    image: () => image,
    compass: () => null,
    mapEdge: () => null,
    masks: () => ({ minimap: row, compass: row }),
    fonts: fontsOf(() => font),
  };
  const state: MobileMinimapState = {
    map: {
      chrome: MOBILE_CHROME,
      origin: LAYOUT.minimapOrigin,
      camera: { angles: { yaw: 0 } },
      minimapRotation: 0,
      minimapZoom: 0,
      settings: defaultSettings(),
      panels: newPanelState("mobile"),
      world,
      hover,
      destination: { x: 72, y: 0, sprite: square(12, MARK) },
      hint: null,
    },
    orbs: { chrome: MOBILE_CHROME, hover, ui, x10Hits: false },
    pointer,
  };
  // The status orbs are switched off in the settings, and the tests still expect them: on the
  // phone they depend on there being a map.
  state.map.settings.flags.DISPLAY_STATUS_ORBS = false;
  drawMobileMinimap(raster, LAYOUT, assets, () => {}, state);
  // The sample lies 14 down from the control's top and 12 in from its right edge. Masking off the
  // opacity leaves the plain sprite number.
  const controls = new Map(
    LAYOUT.hudControls.map(({ id, rect: { width, x, y } }) => [
      id,
      raster.pixels[(y + 14) * WIDTH + x + width - 12] & 0xffffff,
    ]),
  );
  return { raster, controls };
}

// The destination mark sits near the rim, where part of it could easily be painted past the map's
// box.
test("the map fills its box and no more, whatever is marked on its rim", () => {
  const { raster } = draw(square(512, GROUND));
  const found = { ground: 0, marks: 0, outside: 0 };
  raster.pixels.forEach((pixel, at) => {
    if (pixel !== GROUND && pixel !== MARK) return;
    found[pixel === GROUND ? "ground" : "marks"]++;
    // The position comes back from the pixel's index: the remainder gives the column, the quotient
    // the row.
    if (!rectContains(LAYOUT.minimap, at % WIDTH, Math.floor(at / WIDTH))) found.outside++;
  });
  expect(found.outside).toBe(0);
  // Without these two lower bounds a drawing that left the map out altogether would pass the check
  // above.
  expect(found.ground).toBeGreaterThan(10_000);
  expect(found.marks).toBeGreaterThan(0);
});

test("each control is in its place, the orbs only with a map, and the pouch lights up", () => {
  const shown = [...draw(square(512, GROUND)).controls];
  // The experience, pouch and teleport controls show known sprites. For the orbs any number does
  // here, as the check below only asks that they aren't blank.
  expect(shown).toEqual([
    ["xp", 38],
    ...["hp", "prayer", "run", "summoning"].map((orb) => [orb, expect.any(Number)]),
    ["coin", MONEY],
    ["tele", 971],
  ]);
  expect(shown.every(([, pixel]) => pixel !== 0)).toBe(true);

  // The corner of the pouch's own hit area serves as the pointer, so the test keeps up if the
  // layout moves it. The default pointer at 0, 0 leaves the pouch in its plain look.
  const [{ hitSource }] = LAYOUT.hudControls.filter(({ id }) => id === "coin");
  const { controls } = draw(null, hitSource);
  // Without a map image the four orbs stay blank, while the other three controls are still drawn.
  expect([...controls.values()]).toEqual([38, 0, 0, 0, 0, MONEY_HOVERED, 971]);
});
