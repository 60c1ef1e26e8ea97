/*
 * Draws the phone's tabs, buttons and device signs and checks two things: which parts of the
 * screen differ between two states, and which sprite numbers are asked for. Sprites are noted and
 * never supplied, so the differences come from what is drawn without them. The last tests cover
 * the tiled background and the sign for a host's dungeon.
 */
import { expect, test } from "vitest";
import { type Rectangle, rectContains } from "../../../src/core/geometry";
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";
import { imageSprite } from "../../../src/rendering/sprites/sprite";
import {
  drawMobileHud,
  type MobileHudState,
  type ShownDevice,
} from "../../../src/ui/phone/mobileHud";
import { computeMobileLayout, NO_SAFE_AREA } from "../../../src/ui/phone/mobileLayout";
import { tileSpriteBlended } from "../../../src/ui/phone/tiledSprite";
import { newPanelState } from "../../../src/ui/state/panels";

const WIDTH = 1038;
const LAYOUT = computeMobileLayout({
  canvasWidth: WIDTH,
  canvasHeight: 480,
  safeArea: NO_SAFE_AREA,
  panelOpen: true,
  centralOpen: false,
  centralUnscaled: false,
  chatVisible: true,
});
const DEVICE: ShownDevice = { batteryLevel: 80, charging: false, wifi: true };

/**
 * A change names only what differs from the usual state. A device of null stands for a phone that
 * reports nothing, unlike one left out, which gets the usual values.
 */
interface Changes {
  readonly tabId?: number;
  readonly showTab?: boolean;
  readonly showsChat?: boolean;
  readonly device?: Partial<ShownDevice> | null;
}

function draw(
  { device = {}, showsChat = true, ...tabs }: Changes,
  revision = 0,
  isDelvingTab?: (id: number) => boolean,
) {
  // The given fields come last, so a test can close the panel that is open here by default.
  const panels = { ...newPanelState("mobile"), showTab: true, ...tabs };
  panels.tabInterfaceIds.fill(5000);
  // Tab 15, summoning, starts without an interface, to show in which look the drawing supplies
  // one.
  panels.tabInterfaceIds[15] = -1;
  const state = {
    panels,
    settings: { numbers: { GAME_FRAME_REVISION: revision } },
    showsChat,
    device: device && { ...DEVICE, ...device },
  } as MobileHudState;
  const raster = new Raster2D(WIDTH, 480);
  const icons: number[] = [];
  const sprite = (id: number) => {
    icons.push(id);
    return null;
  };
  // The test for dungeon tabs is left out entirely when none is given, rather than passed as
  // undefined.
  drawMobileHud(raster, LAYOUT, state, { sprite, ...(isDelvingTab && { isDelvingTab }) });
  return { icons, panels, raster };
}

/** The parts of the screen that look different. */
function changed(from: Changes, to: Changes): string[] {
  const before = draw(from).raster.pixels;
  const after = draw(to).raster.pixels;
  const { battery, chatButton, logoutButton, tabVisualRects, wifi } = LAYOUT;
  const parts: [string, Rectangle][] = [
    ...tabVisualRects.map((rect, slot): [string, Rectangle] => [`tab ${slot}`, rect]),
    ["chat", chatButton],
    ["logout", logoutButton],
    ["wifi", wifi],
    ["battery", battery],
  ];
  const found = new Set<string>();
  before.forEach((pixel, at) => {
    if (pixel === after[at]) return;
    const [x, y] = [at % WIDTH, Math.floor(at / WIDTH)];
    const part = parts.find(([, box]) => rectContains(box, x, y));
    found.add(part?.[0] ?? `something at ${x}, ${y}`);
  });
  return [...found].sort();
}

// Tabs are named by their slot, which isn't the tab number: tab 3 is in slot 2 and tab 4 in slot
// 3. The battery is shown in steps, so 76 to 75 changes the picture while 75 to 51 doesn't. A
// phone that tells nothing looks just like the usual device.
test.each<[string, Changes, Changes, string[]]>([
  ["the open tab", { tabId: 3 }, { tabId: 4 }, ["tab 2", "tab 3"]],
  ["a closed panel", { tabId: 3 }, { tabId: 3, showTab: false }, ["tab 2"]],
  ["the way out", { tabId: 10 }, { tabId: 10, showTab: false }, ["logout"]],
  ["the chat box", { showsChat: true }, { showsChat: false }, ["chat"]],
  [
    "a battery that runs low",
    { device: { batteryLevel: 76 } },
    { device: { batteryLevel: 75 } },
    ["battery"],
  ],
  ["a little less", { device: { batteryLevel: 75 } }, { device: { batteryLevel: 51 } }, []],
  [
    "a battery at its end",
    { device: { batteryLevel: 26 } },
    { device: { batteryLevel: 0 } },
    ["battery"],
  ],
  ["charging", { device: {} }, { device: { charging: true } }, ["battery"]],
  ["no Wi-Fi", { device: {} }, { device: { wifi: false } }, ["wifi"]],
  ["a phone that tells nothing", { device: {} }, { device: null }, []],
])("%s shows in its place alone", (_, from, to, parts) => {
  expect(changed(from, to)).toEqual(parts);
});

test("each tab has its sign, in the old look its own; that of summoning is always there then", () => {
  const present = draw({});
  expect(present.icons).toEqual([
    ...[657, 659, 661, 662, 663, 664],
    ...[670, 658, 666, 667, 668, 669],
  ]);
  expect(present.panels.tabInterfaceIds[15]).toBe(-1);
  const old = draw({}, 1);
  expect(old.icons).toEqual([
    ...[1190, 1192, 1194, 1195, 1196, 1197],
    ...[1203, 1191, 1198, 1199, 1200, 1201, 1202],
  ]);
  // Drawing in the old look writes an interface into the empty summoning tab, which is why this
  // look asks for thirteen icons and the other for twelve.
  expect(old.panels.tabInterfaceIds[15]).toBe(54017);
});

test("a repeated picture begins at the box's corner, whatever the clip leaves of it", () => {
  // A 0 stays fully transparent, while the other colours are made opaque.
  const tile = imageSprite({
    width: 3,
    height: 2,
    pixels: Int32Array.from([1, 2, 0, 4, 5, 6], (colour) => colour && colour | 0xff000000),
  });
  const whole = new Raster2D(12, 9);
  tileSpriteBlended(whole, tile, 2, 1, 8, 7);
  // This is row 1, the box's first. The pattern 1, 2, gap starts at column 2 and its third copy is
  // cut after two pixels, as the box is 8 wide.
  expect([...whole.pixels.subarray(12, 24)].map((pixel) => pixel & 0xff)).toEqual([
    ...[0, 0, 1, 2, 0, 1, 2, 0, 1, 2, 0, 0],
  ]);
  const part = new Raster2D(12, 9);
  part.setClip(4, 4, 9, 7);
  tileSpriteBlended(part, tile, 2, 1, 8, 7);
  const isInside = (at: number) =>
    rectContains({ x: 4, y: 4, width: 5, height: 3 }, at % 12, Math.floor(at / 12));
  // Inside the clip the pixels must match the whole picture. A pattern that started anew at the
  // clip's corner would be shifted, since column 4 falls on the tile's third column.
  expect([...part.pixels]).toEqual(
    [...whole.pixels].map((pixel, at) => (isInside(at) ? pixel : 0)),
  );
  const before = [...whole.pixels];
  // This box ends left of the raster, at -9 + 3 = -6, so nothing may be drawn.
  tileSpriteBlended(whole, tile, -9, 0, 3, 9);
  expect([...whole.pixels]).toEqual(before);
});

test.each([
  [0, 673],
  [1, 1206],
])("a host's dungeon in a side tab has its own sign in look %i", (revision, icon) => {
  const { icons } = draw({}, revision, (id) => id === 5000);
  // The interface number 5000 is in every tab but summoning's, and the dungeon's sign first
  // appears as the second icon, where the usual list has 659 or 1192.
  expect(icons.indexOf(icon)).toBe(1);
});
