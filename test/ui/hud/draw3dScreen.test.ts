/*
 * Runs passes of the HUD against callbacks that write down their calls, then compares the lines
 * with the expected order, places and text. newState builds a whole state for a test to change,
 * and passOf turns one pass into strings such as "interface 5292 0 0". The pass also writes to the
 * state it is given, so some tests read that state afterwards or run many passes over it. The
 * tables at the end call the layout helpers directly, without a pass.
 */
import { describe, expect, test } from "vitest";
import { newUiRootState } from "../../../src/app/uiRoot";
import { draw3dScreen } from "../../../src/ui/hud/draw3dScreen";
import {
  amountColour,
  specialOrbColour,
  updateCountdownText,
  walkableInterfacePosition,
} from "../../../src/ui/hud/hudLayout";
import type { Draw3dScreenState } from "../../../src/ui/hud/hudState";
import { Menu } from "../../../src/ui/menu/menu";
import { CrossType, newClickCross } from "../../../src/ui/state/clickCross";
import { frameLayoutForMode } from "../../../src/ui/state/frameLayout";
import { newPanelState } from "../../../src/ui/state/panels";
import { World } from "../../../src/world/World";

const NONE = -1;
const FIXED = frameLayoutForMode("fixed", { width: 0, height: 0 });
const RESIZED = frameLayoutForMode("resizable", { width: 1000, height: 700 });

/** The HUD of a player who has done nothing yet; the last click was at 100, 100. */
const newState = (changes: Partial<Draw3dScreenState> = {}) => {
  // Everything is built anew on each call, because the pass and the tests change nested objects
  // such as cross and ui.stack in place. The changes replace whole top-level fields, so a test
  // that wants one nested value assigns it afterwards.
  return {
    layout: FIXED,
    chrome: { frameRevision: 0 },
    phoneHud: null,
    centralOrigin: null,
    mouse: { x: 0, y: 0 },
    menu: new Menu(),
    panels: newPanelState("fixed"),
    ui: newUiRootState(),
    world: new World(),
    cross: { ...newClickCross(), x: 100, y: 100 },
    cycleTimer: 1,
    bankItemDragSpriteX: 0,
    bankItemDragSpriteY: 0,
    hoverTooltip: false,
    drawToolbelt: false,
    slayerOverlay: false,
    slayerTaskUpdateTime: 0,
    now: 0,
    slayerPusherShown: false,
    crossCounter: 0,
    hasSpecWeapon: false,
    specialButton: false,
    specRequired: 0,
    pouchText: null,
    updateMinutes: 0,
    updateCounter: 0,
    broadcastMinutes: 0,
    broadcastMessage: null,
    fpsOn: false,
    clientData: false,
    fps: 0,
    ...changes,
  } satisfies Draw3dScreenState;
};

/** What a pass drew and sent, in order. */
function passOf(state: Draw3dScreenState): string[] {
  const done: string[] = [];
  // Arguments are joined in the order of the call, so an expected line can be read as the call
  // itself.
  const note =
    (name: string) =>
    (...values: unknown[]) =>
      void done.push([name, ...values].join(" "));
  draw3dScreen(state, {
    effectTimers: note("timers"),
    drawSplitPrivateChat: note("private chat"),
    dungeonOverlay: note("dungeon"),
    fadeInterface: note("fade"),
    drawInterface: note("interface"),
    interfaceAnimation: note("animate"),
    drawCross: note("cross"),
    drawMapSprite: note("sprite"),
    drawRegular: (text, x, y) => void done.push(`${text} ${x} ${y}`),
    // The colour comes out in decimal, so 0xff80 appears in a line as 65408.
    drawRegularRight: (text, x, y, colour) => void done.push(`${text} ${x} ${y} ${colour}`),
    moneyInPouch: () => "12M",
    sendPacket: note("packet"),
    drawTooltip: note("tooltip"),
  });
  return done;
}

describe("the HUD pass", () => {
  test("draws the interfaces over the dungeon's overlay, and the open one last", () => {
    const state = newState();
    Object.assign(state.cross, { type: CrossType.WALK });
    Object.assign(state.ui.stack, { walkableInterfaceId: 21119, openInterfaceId: 5292 });
    expect(passOf(state)).toEqual([
      "timers",
      "private chat",
      "cross 0 88 88",
      "dungeon",
      "animate 1 21119",
      "interface 21119 0 0",
      "animate 1 5292",
      "interface 5292 0 0",
      "tooltip",
    ]);
  });

  test("a curtain lies under all else, in tiles that cover any screen", () => {
    const ui = { ...newUiRootState(), shadow: { opacity: 100, visible: true } };
    const pass = passOf(newState({ ui }));
    // The opacity goes to fade first, then the curtain's interface fills indexes 1 to 8. Tiles 512
    // apart up to x 1536, in rows at 0 and 700, give 4 * 2 = 8.
    expect(pass.slice(0, 3)).toEqual([
      "fade 35555 100",
      "interface 35555 0 0",
      "interface 35555 512 0",
    ]);
    expect(pass.slice(8)).toEqual([
      "interface 35555 1536 700",
      "timers",
      "private chat",
      "dungeon",
      "tooltip",
    ]);
  });

  test("a deed's cross lies over the dungeon's overlay; the open menu takes the tooltip's place", () => {
    const state = newState({ layout: RESIZED });
    Object.assign(state.cross, { type: CrossType.ACTION, index: 399 });
    // No callback here records the menu, so an open one shows only by the missing tooltip line.
    Object.assign(state.menu, { open: true });
    expect(passOf(state)).toEqual(["timers", "private chat", "dungeon", "cross 7 92 92"]);
  });

  test.each([
    ["in the middle", { layout: RESIZED }, "interface 300 140 115"],
    ["where the layout says", { centralOrigin: { x: 4, y: 4 } }, "interface 300 4 4"],
  ])("the open interface stands %s", (_, layout, drawn) => {
    const state = newState(layout);
    state.ui.stack.openInterfaceId = 300;
    expect(passOf(state)).toContain(drawn);
  });

  test("the chat line is free again unless an interface with a field of its own is open", () => {
    for (const [openInterfaceId, locked] of [
      [95000, true],
      [140000, true],
      [300, false],
      [NONE, false],
    ] as const) {
      // The flag starts as true, so the rows with false prove that the pass clears it. A new state
      // for each id keeps one result from reaching the next.
      const state = newState();
      Object.assign(state.ui.stack, { openInterfaceId, disableChatting: true });
      passOf(state);
      expect(state.ui.stack.disableChatting).toBe(locked);
    }
  });

  test("the server hears of walks and of the countdown once in so many passes", () => {
    const state = newState({ updateMinutes: 3000 });
    Object.assign(state.cross, { type: CrossType.WALK });
    // All 76 passes share one state, since the counts towards the next packet are kept there
    // between passes. With at + 1 the passes are numbered from 1.
    const packets = Array.from({ length: 76 }, () => passOf(state)).flatMap((pass, at) =>
      pass.filter((line) => line.startsWith("packet")).map((line) => `${line} at ${at + 1}`),
    );
    expect(packets).toEqual(["packet 78 at 68", "packet 148 at 76"]);
  });

  test("news wait until the countdown is over, and go with their timer", () => {
    const news = { broadcastMessage: "News", broadcastMinutes: 1 };
    // There are 50 units to a second, so 49 reads 0:00 although the countdown is still running.
    expect(passOf(newState({ ...news, updateMinutes: 49 }))).toContain(
      "System update in: 0:00 4 329",
    );
    expect(passOf(newState(news))).toContain("News 4 333");
    // With its timer at 0 the message isn't merely hidden: the pass sets it to null in the state.
    const old = newState({ ...news, broadcastMinutes: 0 });
    expect(passOf(old)).not.toContain("News 4 333");
    expect(old.broadcastMessage).toBeNull();
  });

  test("the money pouch shows what it holds beside its orb", () => {
    const panels = { ...newPanelState("fixed"), coinToggle: true };
    const pouch = { panels, pouchText: "12000000" };
    // The amount of 12,000,000 is past the limit of 10,000,000, so its colour is 0xff80, or 65408,
    // while the text itself is the fixed answer of moneyInPouch.
    expect(passOf(newState({ layout: RESIZED, ...pouch }))).toEqual(
      expect.arrayContaining(["sprite 647 866 167", "sprite 592 933 165", "12M 927 186 65408"]),
    );
    expect(passOf(newState(pouch))).toContain("12M 507 105 65408");
    const newer = { ...pouch, chrome: { frameRevision: 2 } };
    expect(passOf(newState(newer))).toContain("12M 507 105 65408");
    // Comparing the filtered list as a whole proves that frameRevision 2 draws one sprite here,
    // where revision 0 draws both 647 and 592.
    const wide = passOf(newState({ layout: RESIZED, ...newer }));
    expect(wide.filter((step) => step.startsWith("sprite"))).toEqual(["sprite 647 869 196"]);
  });
});

// Neighbouring widths mark the jumps: for 16210 one pixel more takes x from 189 to 240, and later
// from 273 to 424. An x may be negative, as for 25347.
test.each([
  [16210, 943, [189, 28]],
  [16210, 944, [240, 28]],
  [16210, 998, [273, 28]],
  [16210, 999, [424, 28]],
  [37200, 919, [306, 55]],
  [37200, 920, [407, 55]],
  [37200, 1357, [843, 55]],
  [25347, 1000, [-331, 30]],
  [4, 1000, [140, 115]],
])("walkable interface %i stands on a canvas %i wide at %j", (id, width, place) => {
  const { x, y } = walkableInterfacePosition(id, width, 700, true);
  expect([x, y]).toEqual(place);
});

test("numbers of the HUD have the colours of their size", () => {
  // Neighbours stand on both sides of a limit: 99,999 is yellow and 100,000 is white again. Hex
  // text loses its leading zeros, so ff80 is 0x00ff80.
  const amounts = [0, 1, 99_999, 100_000, 9_999_999, 10_000_000, 9_999_999_999, 10_000_000_000];
  expect(amounts.map((amount) => amountColour(amount).toString(16))).toEqual(
    "ffffff ffff00 ffff00 ffffff ffffff ff80 ff80 ffff".split(" "),
  );
  expect([100, 75, 74].map((current) => specialOrbColour(100, current))).toEqual([
    0x00ff00, 0xffff00, 0xff0000,
  ]);
  // 2999 / 50 is 59.98, and the fraction is dropped to give 0:59. Minutes aren't turned into
  // hours: 3,000,000 / 50 is 60,000 seconds, which reads 1000:00.
  expect([3000, 2999, 3_000_000].map(updateCountdownText)).toEqual([
    "System update in: 1:00",
    "System update in: 0:59",
    "System update in: 1000:00",
  ]);
});
