/*
 * Presses and hovers over the row of chat buttons and checks what that does to the chat view, the
 * panels and the right-click menu. A fresh context is made before each test, and every click
 * changes its state objects in place, so the clicks within a test build on each other.
 */
import { beforeEach, describe, expect, it } from "vitest";
import { newUiRootState } from "../../../src/app/uiRoot";
import { rightClickChatButtons } from "../../../src/ui/chat/channelMenu";
import {
  type ChatModeClickContext,
  processChatModeClick,
} from "../../../src/ui/chat/chatModeClick";
import { newChatViewState } from "../../../src/ui/chat/chatView";
import { Menu } from "../../../src/ui/menu/menu";
import { frameLayoutForMode } from "../../../src/ui/state/frameLayout";
import { newPanelState } from "../../../src/ui/state/panels";
import { mouseAt } from "../mouse";

const OUTSIDE = { x: 100, y: 100 };
const strip = { x: 0, y: 480 };
const on = (x: number) => ({ x, y: 490 });
const ALL = on(5);
const PUBLIC = on(170);
const DUEL = on(350);
const REPORT = on(500);

describe("the buttons under the chat box", () => {
  let opened: number;
  let context: Omit<ChatModeClickContext, "mouse">;
  // The place of the press and the place of the pointer are given apart, so that selecting and
  // lighting up can be tested one without the other. Without a press the pointer only hovers.
  const click = (press: { x: number; y: number } | null, { x, y } = OUTSIDE) => {
    const pressed = press ? mouseAt(press.x, press.y, 1) : mouseAt(0, 0);
    processChatModeClick({ ...context, mouse: { ...pressed, x, y } });
  };

  beforeEach(() => {
    opened = 0;
    context = {
      chatView: newChatViewState(),
      panels: newPanelState("resizable"),
      strip,
      layout: frameLayoutForMode("resizable", { width: 1000, height: 645 }),
      ui: newUiRootState(),
      openReportPage: () => void opened++,
    };
  });

  it("light up, and pick what the box shows", () => {
    const { chatView } = context;
    click(null, PUBLIC);
    expect([chatView.cButtonHPos, chatView.chatTypeView]).toEqual([2, 0]);
    // The pointer is outside by now, so the light goes out (-1) although the press still selects
    // button 6.
    click(DUEL);
    expect(chatView).toMatchObject({ cButtonHPos: -1, cButtonCPos: 6, chatTypeView: 6 });
    // Reporting opens its page but is no channel: the selection stays at 6 while button 7 lights
    // up.
    click(REPORT, REPORT);
    expect([chatView.cButtonHPos, chatView.cButtonCPos, opened]).toEqual([7, 6, 1]);
  });

  it("close the box and open it again, where it can be closed", () => {
    const { chatView, panels } = context;
    chatView.quickChat.open = true;
    // All is already selected in a new state, so this first click closes the box, and the quick
    // chat with it.
    click(ALL);
    expect([panels.showChat, chatView.cButtonCPos]).toEqual([false, -1]);
    expect(chatView.quickChat.open).toBe(false);
    click(ALL);
    expect([panels.showChat, chatView.cButtonCPos]).toEqual([true, 0]);
    // Only the layout is exchanged. The panels object is carried over, so the variable taken above
    // still shows what the next click does.
    context = { ...context, layout: frameLayoutForMode("fixed", { width: 0, height: 0 }) };
    click(ALL);
    expect(panels.showChat).toBe(true);
  });

  it("do nothing behind a fullscreen interface", () => {
    context.ui.stack.fullscreenInterfaceId = 5;
    // Even the hover must leave no trace, hence the comparison with an untouched state.
    click(DUEL, DUEL);
    expect(context.chatView).toEqual(newChatViewState());
  });

  it.each([
    [5, ["Switch tab"]],
    [118, ["<col=ffff00>Game:</col> Filter", "Switch tab"]],
    [460, ["Walk here"]],
  ])("have rows of their own at %i", (x, rows) => {
    const menu = new Menu();
    menu.reset();
    menu.add("Walk here", 516);
    rightClickChatButtons(menu, x, 10);
    // Row 0 is what reset leaves in the menu. At 5 and 118 the buttons' rows take the place of
    // "Walk here"; at 460 there is no button row, and it stays.
    expect(menu.actions.slice(1, menu.count)).toEqual(rows);
  });
});
