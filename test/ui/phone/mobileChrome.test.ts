/*
 * Taps on fixed places of a 1038 by 480 phone and checks what each tap changes and whether it is
 * used up. A result of true means that the chrome took the tap; false leaves it to the world. The
 * screen helper shares one set of panels and one interface stack between the layout and the
 * handler, so that each tap meets the state left by the one before.
 */
import { expect, test } from "vitest";
import { newUiRootState } from "../../../src/app/uiRoot";
import { type MobileChromeContext, processMobileChrome } from "../../../src/ui/phone/mobileChrome";
import { computeMobileLayout, NO_SAFE_AREA } from "../../../src/ui/phone/mobileLayout";
import { newPanelState } from "../../../src/ui/state/panels";
import { mouseAt } from "../mouse";

const INVENTORY = { x: 960, y: 290 };
const WORN = { x: 960, y: 330 };
const EMOTES = { x: 1000, y: 210 };
/**
 * This point lies between the two columns, yet it belongs to the inventory's tab, as the steps
 * below show.
 */
const ACROSS_THE_GAP = { x: 987, y: 290 };
const RAIL_EDGE = { x: 948, y: 194 };
const EXPAND = { x: 960, y: 440 };
const LOGOUT = { x: 30, y: 100 };
const CHAT = { x: 30, y: 20 };
const KEYBOARD = { x: 30, y: 65 };
const SUMMONING = { x: 1000, y: 180 };
const WORLD = { x: 500, y: 300 };
const KEY_5 = { x: 140, y: 280 };
const BETWEEN_KEYS = { x: 118, y: 280 };

function phoneScreen() {
  const { stack } = newUiRootState();
  const panels = newPanelState("mobile");
  // A tab opens only if it has an interface, so each one gets some number here.
  panels.tabInterfaceIds.fill(5000);
  const phone: MobileChromeContext["phone"] = {
    mobileTabsCollapsed: false,
    // The layout is worked out afresh on each call. A stored one would miss the tabs that fold
    // away and the keypad that appears.
    mobileUiLayout: () =>
      computeMobileLayout({
        canvasWidth: 1038,
        canvasHeight: 480,
        safeArea: NO_SAFE_AREA,
        panelOpen: panels.showTab,
        centralOpen: stack.openInterfaceId !== -1,
        centralUnscaled: false,
        chatVisible: panels.showChat,
        tabsCollapsed: phone.mobileTabsCollapsed,
        amountPromptOpen: stack.inputDialogState === 1,
      }),
  };
  const pressed: number[] = [];
  const tap = ({ x, y }: { x: number; y: number }) =>
    processMobileChrome({
      mouse: mouseAt(x, y, 1),
      panels,
      phone,
      ui: { stack },
      keypadPress: (key) => pressed.push(key),
    });
  return { panels, phone, pressed, stack, tap };
}

test("a tab opens the side panel, another one changes it, and a second tap closes it", () => {
  const { panels, tap } = phoneScreen();
  const open = () => panels.showTab && panels.tabId;
  // The second tap closes the tab opened by the first, since both land on tab 3. The next four
  // each show another tab, with logout as tab 10, and the repeated tap on summoning closes the
  // panel.
  const steps = [INVENTORY, ACROSS_THE_GAP, WORN, EMOTES, LOGOUT, SUMMONING, SUMMONING].map(
    (place) => [tap(place), open()],
  );
  expect(steps).toEqual([3, false, 4, 12, 10, 15, false].map((tab) => [true, tab]));
});

test.each([
  ["a tab without an interface", INVENTORY],
  ["the edge of the tabs", RAIL_EDGE],
  ["the button of the keyboard", KEYBOARD],
])("a tap on %s changes nothing and goes nowhere else", (_, place) => {
  const { panels, phone, tap } = phoneScreen();
  panels.tabInterfaceIds.fill(-1);
  // The text is a snapshot taken before the tap. The objects themselves are changed in place, so
  // keeping a reference to them would prove nothing.
  const before = JSON.stringify([panels, phone]);
  expect(tap(place)).toBe(true);
  expect(JSON.stringify([panels, phone])).toBe(before);
});

test("the second column of tabs folds away, and then leaves its place to the world", () => {
  const { panels, phone, tap } = phoneScreen();
  expect([tap(EXPAND), phone.mobileTabsCollapsed]).toEqual([true, true]);
  // The place where the inventory was now belongs to the world, and the button that unfolds the
  // column is found further right, at 1000.
  expect([tap(INVENTORY), panels.showTab]).toEqual([false, false]);
  expect([tap({ x: 1000, y: 440 }), phone.mobileTabsCollapsed]).toEqual([true, false]);
});

test("the chat box comes and goes; other taps are for the world, as all are in a fullscreen interface", () => {
  const { panels, stack, tap } = phoneScreen();
  // The chat is visible at the start, so the first tap hides it.
  expect([tap(CHAT), panels.showChat]).toEqual([true, false]);
  expect([tap(CHAT), panels.showChat]).toEqual([true, true]);
  expect(tap(WORLD)).toBe(false);
  stack.openInterfaceId = 5292;
  // With an interface open in the middle, a tap at the summoning tab's place goes through and
  // opens nothing.
  expect([tap(SUMMONING), panels.showTab]).toEqual([false, false]);
  stack.fullscreenInterfaceId = 5292;
  // The chat button took this same tap before; in a fullscreen interface it no longer does.
  expect(tap(CHAT)).toBe(false);
});

test("the keypad takes every tap on it, also between its keys", () => {
  const { pressed, stack, tap } = phoneScreen();
  // Input state 1 is what makes the layout include the keypad.
  stack.inputDialogState = 1;
  expect([KEY_5, BETWEEN_KEYS].map(tap)).toEqual([true, true]);
  // Both taps are used up, but only the one on a key is reported, as a character code.
  expect(pressed).toEqual(["5".charCodeAt(0)]);
});
