// What the pointer meets beside the minimap: the menu's rows there, and what lights up.
import { describe, expect, it } from "vitest";
import { newUiRootState, type UiRootState } from "../../../src/app/uiRoot";
import { Menu } from "../../../src/ui/menu/menu";
import { type MapAreaContext, rightClickMapArea } from "../../../src/ui/minimap/frameMenu";
import {
  minimapHovers,
  newMapHoverState,
  processMapAreaMouse,
} from "../../../src/ui/minimap/mapHover";
import type { ChromeLook } from "../../../src/ui/minimap/orbLayout";
import { newPanelState, PRAYER_TAB } from "../../../src/ui/state/panels";

const FIXED: ChromeLook = {
  canvasWidth: 765,
  resized: false,
  frameRevision: 0,
  mobileCluster: false,
};
const FIXED_VARN: ChromeLook = { ...FIXED, frameRevision: 2 };
/**
 * Resizable layouts have places of their own, so the tests below can't reuse the coordinates of
 * the fixed frame.
 */
const WIDE: ChromeLook = { ...FIXED, canvasWidth: 1000, resized: true };
const WIDE_VARN: ChromeLook = { ...WIDE, frameRevision: 2 };

const WALK_HERE = "Walk here";

interface Playing extends Partial<Pick<MapAreaContext, "familiar" | "panels">> {
  readonly ui?: UiRootState;
}

/** The rows above "Cancel", from the bottom up, with one of the world there before. */
function rowsAt(
  chrome: ChromeLook,
  mouseX: number,
  mouseY: number,
  { familiar = null, panels = newPanelState("fixed"), ui = newUiRootState() }: Playing = {},
): string[] {
  const menu = new Menu();
  menu.reset();
  // This row shows how each spot treats what was there before: the orbs add to it, while the
  // compass, the experience button and a familiar replace it.
  menu.add(WALK_HERE, 516);
  rightClickMapArea({
    familiar,
    chrome,
    menu,
    panels,
    ui,
    mouse: { x: mouseX, y: mouseY },
    xp: { showXp: false },
    xpCounterVarn: false,
  });
  // Row 0 is "Cancel". The count sets the end, so whatever the array may hold beyond it isn't
  // taken for a row.
  return menu.actions.slice(1, menu.count);
}

const PRAYER = ["Select quick prayers", "Turn quick prayers on"];
const RUN = ["Rest", "Turn run mode on"];
const XP = [
  "Examine <col=ff9040>XP Drops",
  "Reset <col=ff9040>XP Drops",
  "Show <col=ff9040>XP Drops",
];

describe("the menu beside the minimap", () => {
  // The points sit near borders and overlaps. At width 765 the prayer orb reaches the last column,
  // 764, and no longer answers at 706. In the older resizable chrome two orbs that meet both give
  // their rows. In the newer chrome the first one wins: at x 540 the prayer orb answers at y 108
  // and the run orb at 110. The compass likewise wins over the experience button.
  it.each([
    ["prayer orb", FIXED, 764, 88, [WALK_HERE, ...PRAYER]],
    ["beyond the prayer orb", FIXED, 706, 88, [WALK_HERE]],
    ["world map", FIXED, 522, 121, [WALK_HERE, "World Map"]],
    ["experience button", FIXED, 516, 80, XP],
    ["run orb", FIXED, 707, 127, [WALK_HERE, ...RUN]],
    ["compass", FIXED, 531, 7, ["Face North"]],
    ["where two orbs meet", WIDE, 797, 107, [WALK_HERE, ...PRAYER, ...RUN]],
    ["world map, resizable", WIDE, 989, 169, [WALK_HERE, "World Map"]],
    ["compass, resizable", WIDE, 868, 40, ["Face North"]],
    ["where two orbs overlap", FIXED_VARN, 540, 108, [WALK_HERE, ...PRAYER]],
    ["run orb below the overlap", FIXED_VARN, 540, 110, [WALK_HERE, ...RUN]],
    ["compass and experience button", WIDE_VARN, 854, 39, ["Face North"]],
    ["experience button of the newer chrome", WIDE_VARN, 783, 51, XP],
  ])("%s", (_, chrome, x, y, rows) => {
    expect(rowsAt(chrome, x, y)).toEqual(rows);
  });

  it("names the prayer book and says when a selection is under way", () => {
    const panels = newPanelState("fixed");
    // The tab's interface tells that a selection is under way and turns "Select" into "Finish".
    // The word "curses" comes from ui.prayerInterfaceType instead, and "off" from the active flag.
    panels.tabInterfaceIds[PRAYER_TAB] = 17234;
    const ui = newUiRootState();
    ui.prayerInterfaceType = 32500;
    ui.message.quickPrsActive = true;
    const rows = rowsAt(FIXED, 720, 60, { panels, ui });
    expect(rows).toEqual([WALK_HERE, "Finish quick curses selection", "Turn quick curses off"]);
    panels.tabInterfaceIds[PRAYER_TAB] = 69250;
    // Without the changed ui the book goes back to prayers, which shows that 69250 counts as a
    // selection as well as 17234.
    expect(rowsAt(FIXED, 720, 60, { panels })).toContain("Finish quick prayers selection");
  });

  it("puts a familiar's options in the place of all others", () => {
    // The same point without a familiar has no rows of its own, so what appears next comes from
    // the familiar alone.
    expect(rowsAt(FIXED, 700, 140)).toEqual([WALK_HERE]);
    const rows = rowsAt(FIXED, 700, 140, {
      familiar: { options: ["Call", "Special move"], opcodes: [], scrollName: "Howl" },
    });
    // The options are listed from the bottom up, so "Call", the first of them, ends on top.
    // "Special move" appears as the casting of the familiar's scroll.
    expect(rows).toEqual(["Select left-click option", "Cast <col=65280>Howl", "Call"]);
  });

  it("stays away from a fullscreen interface", () => {
    const ui = newUiRootState();
    ui.stack.fullscreenInterfaceId = 5;
    // This point lies on the prayer orb, as the test of the curses shows, so only the fullscreen
    // interface can keep the rows away.
    expect(rowsAt(FIXED, 720, 60, { ui })).toEqual([WALK_HERE]);
  });
});

describe("what lights up beside the minimap", () => {
  const ui = newUiRootState();
  // The last column is the code of what is hovered: 0 to 3 for the button and the orbs, and -1 for
  // nothing.
  it.each([
    ["experience button", FIXED, 550, 46, 0],
    ["prayer orb", FIXED, 707, 54, 1],
    ["run orb", WIDE, 850, 141, 2],
    ["summoning orb", FIXED_VARN, 607, 168, 3],
    ["nothing", FIXED, 600, 80, -1],
  ])("%s", (_, chrome, x, y, hoverPos) => {
    const hover = newMapHoverState();
    processMapAreaMouse({ chrome, hover, ui, mouse: { x, y } });
    expect(hover.hoverPos).toBe(hoverPos);
  });

  it("the run orb's band on the minimap ends above its last line", () => {
    // The state is shared by all the calls below, so every false also proves that a hover from the
    // call before is taken back.
    const hover = newMapHoverState();
    const runHover = (chrome: ChromeLook, x: number, y: number) => {
      minimapHovers({ chrome, hover, ui, mouse: { x, y } });
      return hover.runHover;
    };
    // Row 153 is the last that counts in the fixed frame; the resizable one ends a row earlier.
    expect([runHover(FIXED, 593, 153), runHover(FIXED, 593, 154)]).toEqual([true, false]);
    expect([runHover(WIDE, 807, 152), runHover(WIDE, 807, 153)]).toEqual([true, false]);
    // Column 29 is 193 in from the right edge of a canvas 222 wide, just as 807 is in one of 1000.
    // It is the first column of the band here, as 28 is already outside.
    const cluster = { ...WIDE, canvasWidth: 222, mobileCluster: true };
    expect([runHover(cluster, 29, 108), runHover(cluster, 28, 108)]).toEqual([true, false]);
  });
});
