/*
 * Checks which parts of the phone layout are open and where they lie. The opened helper builds the
 * state and the phone over it, and the tests then change that state directly and ask for the
 * layout again. This works because the phone keeps reading the objects it was given.
 */
import { expect, test } from "vitest";
import { newUiRootState } from "../../src/app/uiRoot";
import { newWidget } from "../../src/ui/components/widget";
import { NO_SAFE_AREA } from "../../src/ui/phone/mobileLayout";
import { frameLayoutForMode } from "../../src/ui/state/frameLayout";
import { newPanelState } from "../../src/ui/state/panels";
import { newPhone } from "../../web/phone/phone";
import { mobileRegions } from "../../web/phone/regions";

const SCRIPTED = 933;

function opened(width = 1038) {
  const ui = newUiRootState();
  const panels = newPanelState("mobile");
  const layout = frameLayoutForMode("mobile", { width, height: 480 });
  const phone = newPhone({
    panels,
    ui,
    screen: { layout, safeArea: NO_SAFE_AREA },
    // For other ids the last argument is false, and Object.assign copies nothing from it.
    widget: (id) => Object.assign(newWidget(id, 0), id === SCRIPTED && { xMode: 0 }),
  });
  if (!phone) throw new Error("this is a phone's layout");
  return { panels, phone, ui };
}

test("the layout stays the same record until something opens", () => {
  const { panels, phone, ui } = opened();
  const first = phone.mobileUiLayout();
  expect(first).toMatchObject({ sidePanelVisible: false, minimapVisible: true });
  expect(first.chat).not.toBeNull();
  // The very same object, so a caller can tell by identity that nothing has changed.
  expect(phone.mobileUiLayout()).toBe(first);

  ui.stack.openInterfaceId = 5292;
  expect(phone.mobileUiLayout()).toMatchObject({ chat: null, minimapVisible: false });
  // A question needs an answer typed in, so the chat box returns along with the keypad even though
  // an interface is open.
  ui.stack.inputDialogState = 1;
  const asked = phone.mobileUiLayout();
  expect([asked.chat, asked.keypad]).not.toContain(null);

  // The panel stays visible with the tabs collapsed: the two are set apart from each other.
  panels.showTab = true;
  phone.mobileTabsCollapsed = true;
  const { sidePanelVisible, tabsCollapsed } = phone.mobileUiLayout();
  expect([sidePanelVisible, tabsCollapsed]).toEqual([true, true]);
});

test("on tablets, what scripts lay out stays as large as it is, beside the side tabs", () => {
  // A width of 640 gives the tablet arrangement.
  const { phone, ui } = opened(640);
  ui.stack.openInterfaceId = SCRIPTED;
  const { central, centralScale, tabBlockBounds } = phone.mobileUiLayout();
  // Drawn at its own 512 pixels; the check below keeps its right edge from running under the tabs.
  expect([central.width, centralScale]).toEqual([512, 1]);
  expect(central.x + central.width).toBeLessThanOrEqual(tabBlockBounds.x);
});

test("what takes the place of the inventory opens the side panel, a dialogue the chat box", () => {
  const { panels, phone, ui } = opened();
  // The player has closed the chat box, and the dialogue below has to open it all the same.
  panels.showChat = false;
  expect(phone.mobileUiLayout().chat).toBeNull();
  ui.stack.invOverlayInterfaceId = 5063;
  ui.stack.backDialogId = 4882;
  expect(phone.mobileUiLayout()).toMatchObject({ sidePanelVisible: true });
  expect(phone.mobileUiLayout().chat).not.toBeNull();
});

test("a tap between two keys of the keypad doesn't reach the panel under it", () => {
  const { phone, ui } = opened(640);
  Object.assign(ui.stack, {
    openInterfaceId: 5292,
    invOverlayInterfaceId: 5063,
    inputDialogState: 1,
  });
  const { keypad, sidePanelBounds } = phone.mobileUiLayout();
  if (!keypad || !sidePanelBounds) throw new Error("both are open");
  // A point that lies in the side panel and also within the keypad laid over it.
  const mouse = { x: sidePanelBounds.x + 100, y: sidePanelBounds.y + 20 };
  const regions = mobileRegions(mouse, phone);
  expect(regions.panel).toBeNull();
  // The regions were made before this move, so they must look at the mouse each time they are
  // read. One pixel left of the keypad, the panel is reached again.
  mouse.x = keypad.bounds.x - 1;
  expect(regions.panel).toEqual(sidePanelBounds);
});
