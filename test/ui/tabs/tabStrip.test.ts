/*
 * Draws the tab strip with one-pixel sprites and reads back where each one landed. A sprite's id
 * is coded in its colour, so the raster alone tells which sprite lies where, and the returned
 * coverage tells which kinds were drawn. The side panel is tested with a stub that records the
 * interface it is asked to draw and its position. Both start from the same screen state, in which
 * tab 3 is selected.
 */
import { describe, expect, test } from "vitest";
import { newUiRootState } from "../../../src/app/uiRoot";
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";
import { imageSprite } from "../../../src/rendering/sprites/sprite";
import { newWidget } from "../../../src/ui/components/widget";
import { defaultSettings } from "../../../src/ui/settings/settingsFile";
import { type FrameLayout, frameLayoutForMode } from "../../../src/ui/state/frameLayout";
import { newPanelState } from "../../../src/ui/state/panels";
import { drawTabArea, MissingTabInterface } from "../../../src/ui/tabs/tabArea";
import { drawTabStrip } from "../../../src/ui/tabs/tabStrip";

const NONE = -1;
const FIXED = frameLayoutForMode("fixed", { width: 0, height: 0 });

/** Blending may take one off each channel, which leaves the upper halves of the channels as they are. */
const colourOf = (id: number) =>
  0xff080808 | ((id & 0xf00) << 12) | ((id & 0xf0) << 8) | ((id & 0xf) << 4);
/**
 * Takes the upper half of each channel. Id 616 is 0x268 and is drawn as 0xff286888; with one taken
 * off each channel, 0x276787 still gives 2, 6 and 8. Ids must therefore fit in twelve bits.
 */
const idOf = (colour: number) =>
  ((colour >> 12) & 0xf00) | ((colour >> 8) & 0xf0) | ((colour >> 4) & 0xf);

/**
 * What a drawing left behind. `tabs` is the very array handed to `draw`, so it shows what the
 * strip changed in it.
 */
interface Drawn {
  readonly tabs: number[];
  readonly coverage: ReturnType<typeof drawTabStrip>;
  /** Where the sprite's one pixel lies, as [x, y]. */
  places(id: number): [x: number, y: number][];
}

/**
 * What a case sets differently; left out, it means the fixed layout, the present look, tab 3, no
 * hover and no overlay.
 */
interface Shown {
  readonly layout?: FrameLayout;
  readonly look?: number;
  readonly tabId?: number;
  readonly tabHover?: number;
  /** Lies over the tabs. */
  readonly overlay?: number;
}

function screenWith({ layout = FIXED, look = 0, tabId = 3, tabHover, overlay }: Shown) {
  const settings = defaultSettings();
  settings.numbers.GAME_FRAME_REVISION = look;
  const ui = newUiRootState();
  ui.stack.invOverlayInterfaceId = overlay ?? NONE;
  const panels = { ...newPanelState("fixed"), tabId, tabHover: tabHover ?? NONE };
  return { layout, panels, settings, ui };
}

/** Draws a strip whose sprites are single pixels, each of a colour of its own. */
function draw(shown: Shown, tabs: number[], missing: number[] = []): Drawn {
  const screen = screenWith(shown);
  const { canvasWidth, canvasHeight } = screen.layout;
  const raster = new Raster2D(canvasWidth, canvasHeight);
  // The array goes in uncopied, because drawing can replace the summoning tab's interface and the
  // tests look for that.
  const state = { ...screen, panels: { ...screen.panels, tabInterfaceIds: tabs } };
  const coverage = drawTabStrip(raster, state, {
    // An id in `missing` has no sprite, which keeps it from covering another one's pixel.
    sprite: (id) =>
      missing.includes(id)
        ? null
        : imageSprite({ width: 1, height: 1, pixels: Int32Array.of(colourOf(id)) }),
  });
  const places = (id: number) => {
    const found: [number, number][] = [];
    raster.pixels.forEach((pixel, at) => {
      // Pixels are stored row by row, so the remainder is x and the whole quotient is y. Places
      // come out from the top down and from left to right.
      if (pixel !== 0 && idOf(pixel) === id) found.push([at % canvasWidth, (at / canvasWidth) | 0]);
    });
    return found;
  };
  return { tabs, coverage, places };
}

/**
 * A new array for each call, since drawing may write to slot 15. The 1 stands for any interface,
 * as only NONE means empty.
 */
const allTabs = () => new Array<number>(17).fill(1);
const wide = { layout: frameLayoutForMode("resizable", { width: 1000, height: 700 }) };
/**
 * One pixel narrower than `wide`, which is enough to split the strip into two rows.
 */
const narrow = { layout: frameLayoutForMode("resizable", { width: 999, height: 700 }) };

describe("the strip of side tabs", () => {
  // Each mark or icon is a sprite id followed by its place. Tab 3 is selected and tab 9 hovered;
  // null means that the old look draws no hover mark.
  test.each([
    // Sprites of the strip and where their top-left pixels go: selected, hovered, an icon.
    ["fixed", {}, 17, [638, 168], 16, [583, 466], 657, [528, 177]],
    ["fixed, old", { look: 1 }, 616, [627, 168], 16, null, 987, [732, 474]],
    ["wide", wide, 17, [635, 663], 16, [820, 663], 666, [796, 671]],
    ["narrow", narrow, 17, [874, 626], 16, [819, 663], 666, [795, 671]],
    ["wide, old", { ...wide, look: 2 }, 12, [637, 664], 16, null, 1198, [807, 671]],
    ["narrow, old", { ...narrow, look: 2 }, 12, [867, 627], 16, null, 1197, [774, 671]],
  ])(
    "%s: marks and icons stand on their buttons",
    (_, layout, selected, at, hover, over, icon, iconAt) => {
      const { places } = draw({ ...layout, tabHover: 9 }, allTabs());
      expect(places(selected)).toEqual([at]);
      expect(places(hover)).toEqual(over ? [over] : []);
      expect(places(icon)).toEqual([iconAt]);
    },
  );

  test("one row of the old look ends with the canvas", () => {
    // Sprite 12 is the selection mark, which would stand on tab 3's button and could hide the
    // pixel counted below.
    const { places } = draw({ ...wide, look: 1 }, allTabs(), [12]);
    const buttons = places(1189).map(([x]) => x);
    // Fourteen buttons 33 pixels apart run from 538 to 538 + 13 * 33 = 967, and the last one ends
    // at 1000, the canvas's width.
    expect([buttons.length, buttons[0], buttons.at(-1)]).toEqual([14, 538, 967]);
  });

  test("an interface over the tabs leaves their buttons bare, and the tabs as they are", () => {
    for (const layout of [{}, wide]) {
      const { coverage, tabs } = draw({ ...layout, tabHover: 3, overlay: 5 }, allTabs());
      expect(coverage).toEqual({ backdrop: true, icons: 0, selection: false, hover: false });
      // Without an overlay the wide strip would have put 54017 into slot 15.
      expect(tabs).toEqual(allTabs());
    }
  });

  // The last two columns are slot 15 before and after drawing. The fixed layout's present look
  // empties it, its old look fills it only when empty, and the resizable layout overwrites it.
  test.each([
    ["goes from the present look of the fixed layout", {}, 77, NONE],
    ["fills an empty one of the old look", { look: 1 }, NONE, 54017],
    ["leaves a filled one of the old look", { look: 1 }, 77, 77],
    ["is always the same in the resizable layout", wide, 77, 54017],
  ])("the summoning tab %s", (_, layout, before, after) => {
    const tabs = allTabs();
    tabs[15] = before;
    expect(draw(layout, tabs).tabs[15]).toBe(after);
  });

  test("tabs without an interface have no mark, and the logout tab never has", () => {
    // Tab 3 is both selected and hovered here, so only the lack of an interface can keep the marks
    // away.
    const empty = new Array<number>(17).fill(NONE);
    expect(draw({ tabHover: 3 }, empty).coverage).toMatchObject({ selection: false, hover: false });
    const logout = draw({ tabId: 10, tabHover: 10 }, allTabs()).coverage;
    expect(logout).toMatchObject({ selection: false, hover: false });
  });
});

describe("the side panel", () => {
  // The columns are the screen, changes to the panels, and the interface drawn with its x and y,
  // or null for none. Two rows of buttons push the panel up from 396 to 359.
  test.each([
    ["the tab's interface", {}, {}, [3213, 548, 205]],
    ["what lies over it", { overlay: 5063 }, {}, [5063, 548, 205]],
    ["over one row of buttons", wide, {}, [3213, 803, 396]],
    ["over two rows", narrow, {}, [3213, 802, 359]],
    ["nothing while it is closed", {}, { showTab: false }, null],
    ["nothing for an empty tab", {}, { tabId: 4 }, null],
  ])("shows %s", (_, screen, panels, shown) => {
    const state = screenWith(screen);
    state.panels.tabInterfaceIds[3] = 3213;
    // Applied last, so that a case can close the panel or turn to tab 4, which has no interface.
    Object.assign(state.panels, panels);
    let drawn: number[] | null = null;
    const drawInterface = ({ id }: { id: number }, x: number, y: number) => {
      drawn = [id, x, y];
    };
    const answer = drawTabArea(state, { drawInterface }, { widget: (id) => newWidget(id, id) });
    expect(drawn).toEqual(shown);
    // The return value is the id of the interface drawn, or null when the stub was not called.
    expect(answer).toBe(shown?.[0] ?? null);
  });

  test("names an interface that the cache lacks", () => {
    const state = screenWith({});
    state.panels.tabInterfaceIds[3] = 3213;
    // An empty drawer will do, because the failed lookup throws before anything is drawn.
    expect(() => drawTabArea(state, {}, { widget: () => null })).toThrow(MissingTabInterface);
  });
});
