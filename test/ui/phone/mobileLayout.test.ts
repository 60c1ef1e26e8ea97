/*
 * Compares the places that a phone's screen gives its parts with numbers worked out beforehand.
 * The tests that need a layout spread one shared input, replace a few fields and hand the copy to
 * computeMobileLayout, so no test changes what another one sees. The last two pass a finished
 * layout on to the functions that turn a tap into a control or a point on the map, and so rely on
 * the coordinates that the earlier tests pin down.
 */
import { expect, test } from "vitest";
import { sharedArea } from "../../../src/core/geometry";
import {
  centralInterfaceScale,
  computeMobileLayout,
  type MobileLayout,
  type MobileLayoutInput,
  NO_SAFE_AREA,
} from "../../../src/ui/phone/mobileLayout";
import {
  clusterButtonPoint,
  clusterMapPoint,
  hudControlAt,
} from "../../../src/ui/phone/mobileMinimap";
import { rect } from "./rect";

/**
 * tabsCollapsed, amountPromptOpen and panelRequired are left out here, so a case that depends on
 * one of them has to name it. A change to these values moves the expected numbers of the tests
 * that spread them.
 */
const INPUT: MobileLayoutInput = {
  canvasWidth: 1038,
  canvasHeight: 480,
  safeArea: NO_SAFE_AREA,
  panelOpen: true,
  centralOpen: false,
  centralUnscaled: false,
  chatVisible: true,
};

// toMatchObject compares just the fields that a case lists. In the first case the side panel ends
// at 743 + 204 = 947, where the tab block begins, and both end at 473, hence the two zero
// distances in checks. Folding the tabs narrows the block by 85 - 58 = 27 pixels: the panel moves
// right by 27 and the available width grows from 737 to 764.
test.each<[string, Partial<MobileLayoutInput>, Partial<MobileLayout>]>([
  [
    "with panel and chat",
    {},
    {
      minimap: rect(862, 17, 152, 152),
      minimapVisible: true,
      tabBlockBounds: rect(947, 193, 85, 280),
      expandStone: rect(950, 430, 40, 40),
      sidePanelBounds: rect(743, 198, 204, 275),
      panelDrawOrigin: { x: 750, y: 205 },
      availableInterfaceBounds: rect(2, 2, 737, 476),
      chat: rect(66, 3, 519, 165),
      chatTextOrigin: { x: 66, y: 26 },
      chatButton: rect(6, 7, 58, 40),
      chatButtonTouch: rect(0, 7, 70, 40),
      keyboardButton: rect(6, 46, 58, 40),
      logoutButton: rect(6, 85, 58, 40),
      wifi: rect(989, 2, 24, 24),
      battery: rect(1009, 13, 24, 24),
      central: rect(114, 73, 512, 334),
      centralScale: 1,
      keypad: null,
      checks: {
        stripRightInset: 0,
        sidePanelToTabGap: 0,
        sidePanelBottomDelta: 0,
        shortFrame: true,
        anchored: true,
      },
    },
  ],
  [
    "with one column of tabs",
    { tabsCollapsed: true },
    {
      tabBlockBounds: rect(974, 193, 58, 280),
      sidePanelBounds: rect(770, 198, 204, 275),
      availableInterfaceBounds: rect(2, 2, 764, 476),
    },
  ],
  [
    "whose panel makes room for a main interface",
    { canvasWidth: 640, centralOpen: true, amountPromptOpen: true },
    {
      centralScale: 640 / 765,
      central: rect(60, 100, 428, 279),
      sidePanelBounds: null,
      sidePanelCollapsed: true,
      availableInterfaceBounds: rect(2, 2, 545, 476),
      minimapVisible: false,
    },
  ],
  [
    "whose main interface needs the panel",
    { canvasWidth: 640, centralOpen: true, panelOpen: false, panelRequired: true },
    {
      sidePanelVisible: true,
      availableInterfaceBounds: rect(2, 2, 341, 476),
      central: rect(2, 129, 341, 222),
    },
  ],
  [
    "with a notch",
    { safeArea: { left: 58, right: 58, top: 0, bottom: 26 } },
    {
      minimap: rect(810, 17, 152, 152),
      tabBlockBounds: rect(889, 167, 85, 280),
      sidePanelBounds: rect(685, 172, 204, 275),
      chat: rect(123, 3, 519, 165),
      chatButton: rect(63, 7, 58, 40),
      availableInterfaceBounds: rect(60, 2, 621, 450),
      central: rect(114, 73, 512, 334),
    },
  ],
])("a phone %s", (_, input, places) => {
  // On a canvas of 640 the scale is 640 / 765, so a main interface of 512 by 334 becomes 428 by
  // 279. If the panel must stay, 341 pixels are left, and the interface shrinks further to fill
  // them: 341 * 334 / 512 gives a height of 222.
  expect(computeMobileLayout({ ...INPUT, ...input })).toMatchObject(places);
});

test.each([640, 768, 853, 915, 1038])(
  "on a canvas of %i a main interface leaves its side panel and the buttons to be seen",
  (canvasWidth) => {
    const input = { ...INPUT, canvasWidth, centralOpen: true, panelRequired: true };
    const { central, logoutButton, sidePanelBounds } = computeMobileLayout(input);
    // The fallback of 0 makes the test fail if the side panel is missing, since the right edge of
    // the interface can't lie left of 0.
    expect(central.x + central.width).toBeLessThan(sidePanelBounds?.x ?? 0);
    // The button is 58 wide, but 46 of it are enough to be seen and hit, so the interface may
    // cover the last 12 pixels.
    expect(sharedArea(central, { ...logoutButton, width: 46 })).toBe(0);
    expect(central.y + central.height).toBeLessThan(480);
  },
);

test("the touch boxes of the tabs lie side by side, and a folded column has none", () => {
  // Indexes 0 to 6 run down the left column and 7 to 13 down the right one. Rows are 39 apart, 196
  // + 6 * 39 = 430, and the last row and the right column are a pixel larger.
  const open = computeMobileLayout(INPUT).tabTouchRects;
  expect(open[0]).toEqual(rect(950, 196, 39, 39));
  expect(open[6]).toEqual(rect(950, 430, 39, 40));
  expect(open[7]).toEqual(rect(989, 196, 40, 39));
  expect(open[13]).toEqual(rect(989, 430, 40, 40));
  const folded = computeMobileLayout({ ...INPUT, tabsCollapsed: true }).tabTouchRects;
  expect(folded[0]).toEqual(rect(977, 196, 55, 39));
  // A Set tells objects apart by identity, so a single member also means that the folded tabs
  // share one empty rectangle.
  expect(new Set(folded.slice(7))).toEqual(new Set([rect(0, 0, 0, 0)]));
});

// The cases come in pairs one pixel apart, to hold the exact width at which a part disappears.
// With one column of tabs the side panel lasts down to 785 instead of 812, which is the 27 pixels
// that the second column takes.
test.each([
  [{ canvasWidth: 759 }, "minimapVisible", true],
  [{ canvasWidth: 758 }, "minimapVisible", false],
  [{ canvasWidth: 758, chatVisible: false }, "minimapVisible", true],
  [{ canvasWidth: 812, centralOpen: true }, "sidePanelVisible", true],
  [{ canvasWidth: 811, centralOpen: true }, "sidePanelVisible", false],
  [{ canvasWidth: 785, centralOpen: true, tabsCollapsed: true }, "sidePanelVisible", true],
  [{ canvasWidth: 784, centralOpen: true, tabsCollapsed: true }, "sidePanelVisible", false],
] as const)("on a canvas like %o %s is %s", (input, flag, value) => {
  expect(computeMobileLayout({ ...INPUT, ...input })[flag]).toBe(value);
});

test.each([640, 760, 852, 920, 1038, 1280])(
  "on a canvas %i wide the HUD keeps clear of the panels",
  (canvasWidth) => {
    const layout = computeMobileLayout({ ...INPUT, canvasWidth });
    const { chat, hud, hudControls, minimapVisible, sidePanelBounds, tabBlockBounds } = layout;
    // These boxes are built from the anchor points in hud, as the layout gives no rectangles for
    // them. A box whose owner isn't shown is left out, or it would be tested against parts that it
    // never meets.
    const shown = [
      rect(hud.timers.x + 5, hud.timers.y - 21, 63, 28),
      rect(canvasWidth - 335, 12 + hud.xpCounterDrop, 92, 24),
      ...(minimapVisible ? [rect(hud.multiway.x, hud.multiway.y, 28, 26)] : []),
      // On narrower ones the orbs themselves reach over the chat box.
      ...(hud.pouch && canvasWidth >= 920 ? [rect(hud.pouch.x - 67, hud.pouch.y + 2, 67, 30)] : []),
    ];
    const panels = [chat, sidePanelBounds, tabBlockBounds].filter((panel) => panel !== null);
    const orbs = minimapVisible ? hudControls.map((control) => control.rect) : [];
    // One row of shared areas for each box. The largest of them being 0 proves that no pair
    // overlaps.
    const covered = shown.map((box) => [...panels, ...orbs].map((panel) => sharedArea(box, panel)));
    expect(Math.max(...covered.flat())).toBe(0);
  },
);

test("a main interface shrinks with the canvas, to half its size at the least", () => {
  // 300 / 765 would be about 0.39 and is raised to 0.5, while 1000 / 765 is cut to 1, so an
  // interface is never enlarged.
  const scales = [300, 640, 765, 1000].map(centralInterfaceScale);
  expect(scales).toEqual([0.5, 640 / 765, 1, 1]);
});

test("the controls stand around the minimap, each with room for a thumb", () => {
  const { compassDial, hudControls, minimap } = computeMobileLayout(INPUT);
  const places = hudControls.map(({ id, rect: { height, width, x, y } }) => [
    ...[id, x - minimap.x, y - minimap.y],
    ...[width, height],
  ]);
  // Offsets count from the minimap's corner, so they hold for other canvases too. The order
  // matters as well, because the first control is picked by its index below.
  expect(places).toEqual([
    ["xp", -61, -13, 34, 34],
    ["hp", -70, 34, 57, 34],
    ["prayer", -70, 68, 57, 34],
    ["run", -60, 100, 57, 34],
    ["summoning", 115, 140, 57, 34],
    ["coin", -32, 136, 34, 34],
    ["tele", 15, 140, 28, 28],
  ]);
  // The drawn box of "xp" is at (862 - 61, 17 - 13) = (801, 4) with sides of 34. Six more pixels
  // on each side give 46, and the touch box may therefore begin above the canvas, at -2.
  expect(hudControls[0].touch).toEqual(rect(795, -2, 46, 46));
  expect(compassDial).toEqual({ x: 844, y: 15 });
});

// Taps are offsets from the minimap's corner. At (-50, 70) the point is already inside the drawn
// box of "prayer", which begins at 68, but the answer isn't that of the prayer case: the earlier
// of two overlapping touch boxes wins. Points on the map are shifted by (60, 4), so (76, 76)
// becomes (136, 80).
test.each<
  [string, [x: number, y: number], button: [number, number] | null, map: [number, number] | null]
>([
  ["a control", [-50, 10], [22, 20], null],
  ["the first of two controls", [-50, 70], [48, 53], null],
  ["the prayer orb", [-50, 90], [45, 89], null],
  ["a control over the map's edge", [140, 150], [80, 161], null],
  ["the compass beside the map", [-15, 10], [71, 21], null],
  ["the compass over the map's corner", [10, 10], [71, 21], null],
  ["the middle of the map", [76, 76], null, [136, 80]],
  ["the map, where the resizable layout has an orb", [20, 112], null, [80, 116]],
  ["the world", [-100, 76], null, null],
])("a tap on %s is for nothing else", (_, [x, y], button, map) => {
  const layout = computeMobileLayout(INPUT);
  const { minimap } = layout;
  // Both functions get the same tap, and a negative x means that it isn't theirs. Asking both
  // shows that a tap is never answered twice.
  const found = [clusterButtonPoint, clusterMapPoint].map((pointIn) => {
    const point = pointIn(layout, minimap.x + x, minimap.y + y);
    return point.x < 0 ? null : [point.x, point.y];
  });
  expect(found).toEqual([button, map]);
});

test("where the tabs and the side panel reach up to the controls, a tap is for what is seen there", () => {
  const layout = computeMobileLayout({
    ...INPUT,
    safeArea: { left: 58, right: 58, top: 0, bottom: 26 },
  });
  expect(layout.hudControls.map(({ id }) => id)).not.toContain("summoning");
  // The drawn box of the coin reaches down to 187 and the side panel begins at 172. At y 180 the
  // coin is seen and wins; at 190 just its touch margin is left, so the panel takes the tap.
  const coin = { x: 795, y: 180 };
  expect(hudControlAt(layout, coin.x, coin.y)?.id).toBe("coin");
  expect(hudControlAt(layout, coin.x, coin.y + 10)).toBeNull();
  // Only the panel is removed from the copy, the controls stay as they were, so the panel's bounds
  // must be looked up at the time of the tap.
  const closed = { ...layout, sidePanelBounds: null };
  expect(hudControlAt(closed, coin.x, coin.y + 10)?.id).toBe("coin");
});
