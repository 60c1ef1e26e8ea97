import { describe, expect, it } from "vitest";
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";
import { imageSprite, type Sprite } from "../../../src/rendering/sprites/sprite";
import { Font } from "../../../src/rendering/text/font";
import {
  drawCoinOrb,
  drawMapOrb,
  type MinimapIconState,
} from "../../../src/ui/minimap/minimapIcons";
import {
  drawHitpointsOrb,
  drawPrayerOrb,
  drawRunOrb,
  type StatusOrbState,
} from "../../../src/ui/minimap/statusOrbs";
import { fontFiles } from "../../rendering/plainFont";
import { fontsOf } from "../widgetDrawing";

const STATE: StatusOrbState = {
  canvasWidth: 765,
  resized: false,
  frameRevision: 0,
  mobileCluster: false,
  hoverPos: -1,
  hitpoints: 10,
  maxHitpoints: 10,
  x10Hits: false,
  poisoned: false,
  venom: false,
  prayer: 1,
  maxPrayer: 1,
  quickPrayersActive: false,
  energy: 100,
  running: false,
  summoning: 0,
  maxSummoning: 0,
  hasFamiliar: false,
};
const DARKENING = 1;

const dot = { top: 0, width: 1, height: 1, mask: [1] };
const small = new Font("p11_full", ...fontFiles(new Array(256).fill(dot)));

const column = (colour: number): Sprite =>
  imageSprite({ width: 1, height: 27, pixels: new Int32Array(27).fill(colour) });

/** Draws an orb whose pictures are columns in the colour of their number. */
function drawn(draw: typeof drawRunOrb, also: Partial<StatusOrbState>) {
  const raster = new Raster2D(765, 200);
  const asked: number[] = [];
  const sprite = (id: number) => {
    asked.push(id);
    return id === DARKENING ? column(99) : null;
  };
  draw(raster, { orb: sprite, sprite, fonts: fontsOf(() => small) }, { ...STATE, ...also }, 520);
  const { pixels } = raster;
  return {
    asked,
    darkened: pixels.filter((pixel) => pixel === 99).length,
    darkenedFrom: pixels.indexOf(99),
    text: [0x00ff00, 0xffff00, 0xfca607, 0xf50d0d].filter((colour) => pixels.includes(colour)),
  };
}

describe("the status orbs", () => {
  it.each([
    [100, 0, 0x00ff00],
    [75, 7, 0x00ff00],
    [74, 8, 0xffff00],
    [50, 14, 0xffff00],
    [49, 14, 0xfca607],
    [24, 21, 0xf50d0d],
    [0, 27, 0xf50d0d],
  ])("at %i percent", (energy, rows, colour) => {
    const orb = drawn(drawRunOrb, { energy });
    expect([orb.darkened, orb.text]).toEqual([rows, [colour]]);
    if (rows > 0) expect(orb.darkenedFrom).toBe((93 + 3) * 765 + 520 + 188 + 3);
  });

  it("without a maximum", () => {
    const none = drawn(drawHitpointsOrb, { hitpoints: 0, maxHitpoints: 0 });
    expect([none.darkened, none.text]).toEqual([0, []]);
    const some = drawn(drawHitpointsOrb, { hitpoints: 5, maxHitpoints: 0 });
    expect([some.darkened, some.text]).toEqual([0, [0x00ff00]]);
  });

  it.each([
    ["run", drawRunOrb, {}, [0, 6, 1, 7]],
    ["running", drawRunOrb, { running: true, hoverPos: 2 }, [12, 8, 1, 9]],
    ["quick prayers", drawPrayerOrb, { quickPrayersActive: true }, [0, 10, 1, 5]],
    ["poisoned", drawHitpointsOrb, { poisoned: true }, [1029, 0, 2, 1, 3]],
    ["venom", drawHitpointsOrb, { venom: true }, [1030, 0, 2, 1, 3]],
    ["both", drawHitpointsOrb, { poisoned: true, venom: true, hoverPos: 0 }, [0, 2, 1, 3]],
  ])("pictures: %s", (_, draw, also, asked) => {
    expect(drawn(draw, also).asked).toEqual(asked);
  });
});

describe("the buttons beside the minimap", () => {
  const at = (draw: typeof drawCoinOrb, also: Partial<MinimapIconState>) => {
    const raster = new Raster2D(1000, 200);
    const state = { resized: false, gameFrameRevision: 0, canvasWidth: 765, mouseX: 0, mouseY: 0 };
    const sprite = (id: number) => imageSprite({ width: 1, height: 1, pixels: Int32Array.of(id) });
    draw(raster, { sprite }, { ...state, ...also }, also.resized ? 0 : 520);
    const place = raster.pixels.findIndex((pixel) => pixel !== 0);
    return place < 0 ? null : [raster.pixels[place], place % 1000, Math.trunc(place / 1000)];
  };
  const WIDE = { resized: true, canvasWidth: 1000 };

  it.each([
    ["coins", drawCoinOrb, { mouseX: 550, mouseY: 119 }, [592, 518, 84]],
    ["coins, hovered", drawCoinOrb, { mouseX: 549, mouseY: 119 }, [630, 518, 84]],
    [
      "coins, resizable and newer",
      drawCoinOrb,
      { ...WIDE, gameFrameRevision: 2, mouseX: 919, mouseY: 194 },
      [1184, 885, 160],
    ],
    ["map, older look", drawMapOrb, { gameFrameRevision: 1, mouseX: 725, mouseY: 35 }, null],
    ["map", drawMapOrb, { gameFrameRevision: 2, mouseX: 725, mouseY: 35 }, [1181, 725, 35]],
  ])("%s", (_, draw, also, expected) => {
    expect(at(draw, also)).toEqual(expected);
  });
});
