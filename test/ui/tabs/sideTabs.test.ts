// What the pointer does on the side tabs, and beside the minimap on the pouch and the teleports.
import { describe, expect, it } from "vitest";
import { newUiRootState } from "../../../src/app/uiRoot";
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";
import { imageSprite } from "../../../src/rendering/sprites/sprite";
import { Menu } from "../../../src/ui/menu/menu";
import { defaultSettings } from "../../../src/ui/settings/settingsFile";
import { frameLayoutForMode } from "../../../src/ui/state/frameLayout";
import { newPanelState } from "../../../src/ui/state/panels";
import { processTabAreaClick, toggleTab } from "../../../src/ui/tabs/tabClick";
import { insertMinimapOrbMenus, processTabAreaHovers } from "../../../src/ui/tabs/tabHover";
import { drawTabStrip } from "../../../src/ui/tabs/tabStrip";
import { mouseAt } from "../mouse";

/**
 * The fixed layout ignores the page's size, so zeros will do.
 */
const FIXED = frameLayoutForMode("fixed", { width: 0, height: 0 });
const WIDE = frameLayoutForMode("resizable", { width: 1200, height: 700 });
/**
 * At this width the buttons stand in two rows, where WIDE has them in one.
 */
const NARROW = frameLayoutForMode("resizable", { width: 800, height: 600 });
const NOTHING_OPEN = 10;

const panelsWith = (tabs: readonly number[]) => {
  const panels = newPanelState("fixed");
  panels.tabId = NOTHING_OPEN;
  // Each listed tab gets an interface id of its own; the others keep what newPanelState gave them,
  // which tests use as tabs with nothing in them.
  for (const tab of tabs) panels.tabInterfaceIds[tab] = 1000 + tab;
  return panels;
};
const ALL = Array.from({ length: 17 }, (_, tab) => tab);
const without = (...missing: number[]) => ALL.filter((tab) => !missing.includes(tab));

const settingsWith = (frameRevision: number) => {
  // Only the frame revision differs from the defaults, and spreading into a new object keeps the
  // change out of other cases.
  const { numbers } = defaultSettings();
  return { numbers: { ...numbers, GAME_FRAME_REVISION: frameRevision } };
};

describe("a press on a side tab", () => {
  // The columns are the layout, the frame revision, the pointer, the tabs that have an interface
  // and the tab open afterwards. Where two buttons meet or overlap, the interfaces can decide: at
  // x 590 in the narrow strip tab 0 wins, but without an interface it leaves the press to tab 1.
  // The fixed layout's familiar button opens tab 13, yet depends on tab 15 having an interface.
  it.each([
    ["the first one", FIXED, 0, 521, 169, ALL, 0],
    ["on the edge of two", FIXED, 0, 551, 200, ALL, 1],
    ["a familiar's", FIXED, 0, 530, 480, ALL, 13],
    ["a familiar's, without one", FIXED, 0, 530, 480, without(15), NOTHING_OPEN],
    ["the logout button", FIXED, 0, 750, 21, ALL, 10],
    ["below the strip", FIXED, 0, 530, 206, ALL, NOTHING_OPEN],
    ["between two of the old look", FIXED, 1, 593, 169, ALL, 1],
    ["the last of the old look", FIXED, 2, 763, 500, ALL, 14],
    ["wide", WIDE, 0, 1200 - 480, 663, ALL, 0],
    ["wide, second half", WIDE, 0, 1200 - 240 + 30, 690, ALL, 8],
    ["narrow, where two overlap", NARROW, 0, 800 - 247 + 37, 530, ALL, 0],
    ["narrow, where the first has nothing", NARROW, 0, 800 - 247 + 37, 530, without(0), 1],
    ["narrow, second row with nothing in it", NARROW, 0, 800 - 247 + 69, 590, [], 9],
    ["wide, old look", WIDE, 1, 1200 - 462 + 110, 670, [3], 3],
    ["wide, old look, with nothing in it", WIDE, 1, 1200 - 462 + 110, 670, [], NOTHING_OPEN],
    ["narrow, old look, second row with nothing in it", NARROW, 2, 800 - 231 + 33, 580, [], 8],
  ])("%s", (_, layout, frameRevision, x, y, tabs, tabId) => {
    const panels = panelsWith(tabs);
    const ui = newUiRootState();
    const context = { layout, panels, settings: settingsWith(frameRevision), ui };
    // Any id but -1 means that a full-screen interface is open, and the press below it must do
    // nothing.
    ui.stack.fullscreenInterfaceId = 5;
    processTabAreaClick({ ...context, mouse: mouseAt(x, y, 1) });
    ui.stack.fullscreenInterfaceId = -1;
    processTabAreaClick({ ...context, mouse: mouseAt(x, y) });
    // Covers both calls above: the press under the full-screen interface and the pointer that
    // arrives without a press.
    expect(panels.tabId).toBe(NOTHING_OPEN);
    processTabAreaClick({ ...context, mouse: mouseAt(x, y, 1) });
    expect(panels).toMatchObject({ tabId, showTab: true });
  });

  it("opens the tab that the menu names, all over the resizable strip", () => {
    const panels = panelsWith(ALL);
    const context = { panels, settings: settingsWith(0), ui: newUiRootState() };
    let named = 0;
    for (const layout of [WIDE, NARROW]) {
      // Ten pixels above the canvas's bottom edge, the scan runs through the lowest row of
      // buttons.
      const y = layout.canvasHeight - 10;
      for (let x = 0; x < layout.canvasWidth; x++) {
        // The hover pass writes tabHover into the same panels that the press then changes, so both
        // answers come from one state.
        const { rows, tabHover } = rowsAt(layout, x, y, { panels });
        // A tab's row takes the place of "Walk here"; where that is still first, the menu names no
        // tab and there is nothing to compare.
        if (rows[0] === "Walk here") continue;
        processTabAreaClick({ ...context, layout, mouse: mouseAt(x, y, 1) });
        expect(panels.tabId).toBe(tabHover);
        named++;
      }
    }
    // Some twenty buttons of thirty pixels.
    expect(named).toBe(600);
  });

  it.each([
    ["fixed", FIXED],
    ["wide", WIDE],
    ["narrow", NARROW],
  ])("%s, old look: the picture, the menu and the press agree", (_, layout) => {
    const settings = settingsWith(1);
    const ui = newUiRootState();
    const names = new Set<string>();
    // Tab 10 is left out because the logout tab never gets a selection mark, so there would be no
    // pixel to find.
    for (const tab of [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 11, 12, 13, 14]) {
      const panels = panelsWith(ALL);
      panels.tabId = tab;
      const raster = new Raster2D(layout.canvasWidth, layout.canvasHeight);
      const dot = imageSprite({ width: 1, height: 1, pixels: Int32Array.of(0xff808080) });
      // Only selection marks get a pixel and other sprites are null, so whatever is found on the
      // raster belongs to the selected tab's mark.
      const isLit = (id: number) => id === 12 || (id >= 612 && id <= 616);
      drawTabStrip(
        raster,
        { layout, panels, settings, ui },
        {
          sprite: (id) => (isLit(id) ? dot : null),
        },
      );
      // The first pixel that isn't zero is the mark's top-left corner. Tab 3 of the fixed layout
      // has it at 627, 168, so the pointer goes to 642, 183, well inside the button.
      const corner = raster.pixels.findIndex((pixel) => pixel !== 0);
      const x = (corner % layout.canvasWidth) + 15;
      const y = Math.trunc(corner / layout.canvasWidth) + 15;
      // The drawing needed the tab selected; it is reset so that only the press can select it
      // again.
      panels.tabId = NOTHING_OPEN;
      const { rows, tabHover } = rowsAt(layout, x, y, { frameRevision: 1, panels });
      processTabAreaClick({ layout, panels, settings, ui, mouse: mouseAt(x, y, 1) });
      expect([panels.tabId, tabHover]).toEqual([tab, tab]);
      names.add(rows.join());
    }
    expect(names).toContain("Summoning");
    // Fourteen different names for fourteen tabs prove that no two buttons share a menu row.
    expect(names.size).toBe(14);
  });

  it("closes the panel when the player wants that, and opens it again", () => {
    const panels = panelsWith(ALL);
    const shownAfter = (tab: number, closeTabs: boolean) => {
      toggleTab(panels, tab, closeTabs);
      return panels.showTab;
    };
    // The first press opens tab 3, the second closes its panel, the third opens it again, and
    // another tab opens at once. Without closeTabs, pressing the open tab leaves it open.
    expect([3, 3, 3, 4].map((tab) => shownAfter(tab, true))).toEqual([true, false, true, true]);
    expect([4, 4].map((tab) => shownAfter(tab, false))).toEqual([true, true]);
  });
});

/** The rows above "Cancel", from the bottom up, with one of the world there before. */
function rowsAt(
  layout: typeof FIXED,
  x: number,
  y: number,
  { frameRevision = 0, panels = panelsWith([]) } = {},
) {
  const menu = new Menu();
  menu.reset();
  menu.add("Walk here", 516);
  const { canvasWidth, resized } = layout;
  const chrome = { canvasWidth, resized, frameRevision, mobileCluster: false };
  const context = { menu, layout, panels, chrome, mouse: { x, y } };
  processTabAreaHovers(context);
  // Row 0 is "Cancel", which the slice drops. Menu and context are returned too, so that a test
  // can go on with the same state.
  return { menu, context, rows: menu.actions.slice(1, menu.count), tabHover: panels.tabHover };
}

describe("the pointer on a side tab", () => {
  // The last two columns are the tab hovered and the menu rows. They are separate answers: a slot
  // can count as hovered and still leave "Walk here" alone, as at 530, 480 in the fixed layout.
  it.each([
    ["on the edge of two", FIXED, 551, 200, 0, ["Combat Styles"]],
    ["the fixed layout's familiar", FIXED, 521 + 185, 480, 13, ["Summoning"]],
    ["the other one's button there", FIXED, 530, 480, 15, ["Walk here"]],
    ["the logout button", FIXED, 744, 0, 10, ["Logout"]],
    ["the logout button, resizable", WIDE, 1179, 21, 10, ["Walk here"]],
    ["the resizable layout's familiar", WIDE, 1200 - 250 + 20, 680, 15, ["Summoning"]],
    ["narrow, first row", NARROW, 800 - 247 + 100, 526, 14, ["Achievements"]],
    ["beside all", FIXED, 300, 200, -1, ["Walk here"]],
  ])("%s", (_, layout, x, y, tab, expected) => {
    const { rows, tabHover } = rowsAt(layout, x, y);
    expect(rows).toEqual(expected);
    expect(tabHover).toBe(tab);
  });

  it("keeps what it was on while it is on a slot without a button", () => {
    const panels = panelsWith(ALL);
    // The slot at x 1140 has no button, so this 12 lasts only if the hover pass leaves the field
    // untouched.
    panels.tabHover = 12;
    expect(rowsAt(WIDE, 1200 - 250 + 190, 680, { panels }).tabHover).toBe(12);
  });
});

describe("the menu of the pouch and the teleports", () => {
  // Listed from the bottom up. The pouch drops "Walk here", while the teleports keep it as their
  // lowest row.
  const POUCH = [
    "Examine Money Pouch",
    "Withdraw Money Bags",
    "Open Pricechecker",
    "Withdraw Money Pouch",
    "Show Money Pouch",
  ];
  const TELEPORTS = ["Walk here", "Previous Teleport", "Teleports"];

  // The first pair of coordinates points at the pouch, the second at the teleports. Both move with
  // the layout and the frame revision.
  it.each([
    ["fixed", FIXED, 0, [515, 119], [586, 136]],
    ["fixed, newer chrome", FIXED, 2, [736, 136], [757, 93]],
    ["resizable", WIDE, 1, [1200 - 33, 199], [1200 - 28, 138]],
    ["resizable, newer chrome", WIDE, 2, [1200 - 120, 165], [1200, 185]],
  ])("%s", (_, layout, frameRevision, [pouchX, pouchY], [teleX, teleY]) => {
    expect(rowsAt(layout, pouchX, pouchY, { frameRevision }).rows).toEqual(POUCH);
    expect(rowsAt(layout, teleX, teleY, { frameRevision }).rows).toEqual(TELEPORTS);
  });

  it("a tap withdraws where a click shows or hides the pouch", () => {
    const panels = panelsWith([]);
    // With the pouch already shown, the top row offers to hide it instead.
    panels.coinToggle = true;
    const { context, menu, rows } = rowsAt(FIXED, 520, 100, { panels });
    expect(rows.at(-1)).toBe("Hide Money Pouch");
    // Runs the menus again with the mobile cluster on, which changes the row that a plain tap
    // takes.
    insertMinimapOrbMenus({ ...context, chrome: { ...context.chrome, mobileCluster: true } });
    expect(menu.actions[menu.leftClickRow()]).toBe("Withdraw Money Pouch");
  });
});
