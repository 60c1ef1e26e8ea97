/*
 * Draws the orbs and buttons onto a bare raster and reads the outcome back from its pixels. The
 * pictures handed in are tiny and coloured by their number, so a pixel's value tells which picture
 * was drawn and its index tells where. For the orbs the list of requested numbers is kept as well,
 * since most of those pictures are missing and leave no pixels. The state is changed before
 * drawing, as each orb is drawn once per case.
 */
import { describe, expect, it } from "vitest";
import { newUiRootState, type UiRootState } from "../../../src/app/uiRoot";
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";
import { imageSprite, type Sprite } from "../../../src/rendering/sprites/sprite";
import { Font } from "../../../src/rendering/text/font";
import { drawCoinOrb, drawMapOrb } from "../../../src/ui/minimap/minimapIcons";
import type { ChromeLook } from "../../../src/ui/minimap/orbLayout";
import { drawHitpointsOrb, drawPrayerOrb, drawRunOrb } from "../../../src/ui/minimap/statusOrbs";
import { fontFiles } from "../../rendering/plainFont";
import { fontsOf } from "../widgetDrawing";

const FIXED: ChromeLook = {
  canvasWidth: 765,
  resized: false,
  frameRevision: 0,
  mobileCluster: false,
};
const HITPOINTS = 3;
const DARKENING = 1;

/**
 * Every character is a single dot, so text leaves its colour behind whatever it says, and the
 * tests need only look for that colour.
 */
const dot = { top: 0, width: 1, height: 1, mask: [1] };
const small = new Font("p11_full", ...fontFiles(new Array(256).fill(dot)));

/**
 * One pixel wide, so the number of darkened pixels is the number of darkened rows, up to 27 for an
 * empty orb.
 */
const column = (colour: number): Sprite =>
  imageSprite({ width: 1, height: 27, pixels: new Int32Array(27).fill(colour) });

/** Draws an orb whose pictures are columns in the colour of their number. */
function drawn(draw: typeof drawRunOrb, change: (ui: UiRootState) => void, hoverPos = -1) {
  const raster = new Raster2D(765, 200);
  const asked: number[] = [];
  const sprite = (id: number) => {
    asked.push(id);
    // Only the darkening gets a picture. All others are null, which keeps the raster free of
    // pixels that could hide it.
    return id === DARKENING ? column(99) : null;
  };
  const ui = newUiRootState();
  ui.status.energy = 100;
  change(ui);
  const state = { ui, chrome: FIXED, hover: { hoverPos, runHover: false }, x10Hits: false };
  draw(raster, { orb: sprite, sprite, fonts: fontsOf(() => small) }, state, 520);
  const { pixels } = raster;
  return {
    asked,
    darkened: pixels.filter((pixel) => pixel === 99).length,
    darkenedFrom: pixels.indexOf(99),
    text: [0x00ff00, 0xffff00, 0xfca607, 0xf50d0d].filter((colour) => pixels.includes(colour)),
  };
}

describe("the status orbs", () => {
  // The lit rows are 27 * energy / 100, rounded down, and the rest are dark: 74 percent gives
  // 19.98, so 19 are lit and 8 dark. The text changes colour between 75 and 74, and again between
  // 50 and 49.
  it.each([
    [100, 0, 0x00ff00],
    [75, 7, 0x00ff00],
    [74, 8, 0xffff00],
    [50, 14, 0xffff00],
    [49, 14, 0xfca607],
    [24, 21, 0xf50d0d],
    [0, 27, 0xf50d0d],
  ])("at %i percent", (energy, rows, colour) => {
    const orb = drawn(drawRunOrb, ({ status }) => Object.assign(status, { energy }));
    expect([orb.darkened, orb.text]).toEqual([rows, [colour]]);
    // An index is row * width + column. The darkening starts at row 96 and column 711, which is
    // 191 to the right of the frame's left edge at 520. That start is the same at every level, so
    // the dark part grows downwards from the top.
    if (rows > 0) expect(orb.darkenedFrom).toBe((93 + 3) * 765 + 520 + 188 + 3);
  });

  it("without a maximum", () => {
    const none = drawn(drawHitpointsOrb, () => {});
    expect([none.darkened, none.text]).toEqual([0, []]);
    // fill(5, HITPOINTS) sets every level from index 3 on, not just that one. The maximum stays
    // unset, and the orb must then neither darken nor divide its way to a wrong colour.
    const some = drawn(drawHitpointsOrb, ({ skills }) => skills.currentLevels.fill(5, HITPOINTS));
    expect([some.darkened, some.text]).toEqual([0, [0x00ff00]]);
  });

  // The lists keep the order of the requests, so a swapped or an extra picture fails the case.
  // Poison and venom each put a picture of their own before the usual four, while the last case
  // asks for neither.
  it.each([
    ["run", drawRunOrb, -1, {}, [0, 6, 1, 7]],
    ["running", drawRunOrb, 2, { running: true }, [12, 8, 1, 9]],
    ["quick prayers", drawPrayerOrb, -1, { quickPrsActive: true }, [0, 10, 1, 5]],
    ["poisoned", drawHitpointsOrb, -1, { poisoned: true }, [1029, 0, 2, 1, 3]],
    ["venom", drawHitpointsOrb, -1, { venom: true }, [1030, 0, 2, 1, 3]],
    ["both", drawHitpointsOrb, 0, { poisoned: true, venom: true }, [0, 2, 1, 3]],
  ])("pictures: %s", (_, draw, hoverPos, changes, asked) => {
    const change = ({ message, session, skills, status }: UiRootState) => {
      skills.currentLevels.fill(10);
      skills.maximumLevels.fill(10);
      // The flags live in different records. Writing them to all three spares the cases from
      // saying which, and the levels of 10 out of 10 keep the orbs full.
      for (const record of [message, session, status]) Object.assign(record, changes);
    };
    expect(drawn(draw, change, hoverPos).asked).toEqual(asked);
  });
});

describe("the buttons beside the minimap", () => {
  const at = (draw: typeof drawCoinOrb, chrome: ChromeLook, x: number, y: number) => {
    const raster = new Raster2D(1000, 200);
    // The picture is one pixel whose value is its number. 0 means an untouched pixel, so the first
    // other one gives both the picture and its place.
    const sprite = (id: number) => imageSprite({ width: 1, height: 1, pixels: Int32Array.of(id) });
    draw(raster, { sprite }, { chrome, mouse: { x, y } }, chrome.resized ? 0 : 520);
    const place = raster.pixels.findIndex((pixel) => pixel !== 0);
    return place < 0 ? null : [raster.pixels[place], place % 1000, Math.trunc(place / 1000)];
  };
  const OLDER = { ...FIXED, frameRevision: 1 };
  const NEWER = { ...FIXED, frameRevision: 2 };
  const WIDE_NEWER = { ...NEWER, resized: true, canvasWidth: 1000 };

  // Columns 549 and 550 lie on either side of the coin button's edge, and the picture changes from
  // 630 to 592 between them while its place stays the same. The two map cases differ in the
  // frame's revision alone, and the older one draws nothing.
  it.each([
    ["coins", drawCoinOrb, FIXED, 550, 119, [592, 518, 84]],
    ["coins, hovered", drawCoinOrb, FIXED, 549, 119, [630, 518, 84]],
    ["coins, resizable and newer", drawCoinOrb, WIDE_NEWER, 919, 194, [1184, 885, 160]],
    ["map, older look", drawMapOrb, OLDER, 725, 35, null],
    ["map", drawMapOrb, NEWER, 725, 35, [1181, 725, 35]],
  ])("%s", (_, draw, chrome, x, y, expected) => {
    expect(at(draw, chrome, x, y)).toEqual(expected);
  });
});
