/*
 * Asks which text field, if any, a tap at a canvas position brings up the keyboard for, on the
 * login screen, in the chat box and in an open interface. A target that has been found is kept and
 * asked again through active() after the state has changed, since the keyboard must go away once
 * its field no longer takes text. Each test builds its own host of real state objects and changes
 * them directly.
 */
import { expect, test } from "vitest";
import { newUiRootState } from "../../src/app/uiRoot";
import { newChatViewState } from "../../src/ui/chat/chatView";
import { newWidget, type Widget } from "../../src/ui/components/widget";
import { newLoginRootState } from "../../src/ui/login/loginScreenState";
import { Menu } from "../../src/ui/menu/menu";
import { NO_SAFE_AREA } from "../../src/ui/phone/mobileLayout";
import { frameLayoutForMode } from "../../src/ui/state/frameLayout";
import { newPanelState } from "../../src/ui/state/panels";
import { newPhone } from "../../web/phone/phone";
import { isForAnswer, softKeyTargetAt } from "../../web/phone/textFields";

/**
 * Builds just the parts of the client that the lookups read. The game's client and the login flag
 * follow the same argument, so the two agree at the start.
 */
function phone(loggedIn: boolean) {
  const widgets = new Map<number, Widget>();
  // Looks in the map at each call, so a test can add widgets after the phone has been made.
  const widget = (id: number) => widgets.get(id) ?? null;
  const ui = newUiRootState();
  const panels = newPanelState("mobile");
  const layout = frameLayoutForMode("mobile", { width: 1038, height: 480 });
  const screen = { layout, safeArea: NO_SAFE_AREA };
  return {
    boot: { assets: { interfaces: { widget } } },
    chatView: newChatViewState(),
    game: { client: loggedIn ? {} : null },
    login: { loggedIn, state: newLoginRootState() },
    menu: new Menu(true),
    panels,
    phone: newPhone({ panels, screen, ui, widget }),
    screen,
    ui,
    widgets,
  };
}

test.each([
  ["username", 519, 200, false, "login-username", undefined],
  ["password", 519, 250, false, "login-password", "password"],
  ["code", 519, 250, true, "login-2fa", undefined],
  ["button", 519, 320, false, undefined, undefined],
])("the login screen's %s", (_, x, y, twoFactor, kind, inputType) => {
  const host = phone(false);
  host.login.state.twoFactor = twoFactor;
  const field = softKeyTargetAt(host, x, y);
  expect([field?.kind, field?.inputType]).toEqual([kind, inputType]);
  // Loading must both refuse new targets and end one that was found before. The button's row has
  // no field at all, which counts as inactive.
  host.login.state.isLoading = true;
  expect(softKeyTargetAt(host, x, y)).toBeNull();
  expect(field?.active() ?? false).toBe(false);
});

/** In the chat box, below its buttons. */
const CHAT = [200, 100] as const;

test.each([
  ["", 0, "chat", 80, undefined],
  ["How many?", 1, "amount", 10, undefined],
  ["Enter your bank PIN", 1, "amount", 10, "password"],
  ["Pinecones?", 1, "amount", 10, undefined],
  ["Whose?", 2, "name", 40, undefined],
])("the question %j (%i) is answered in the chat box", (title, dialog, kind, length, inputType) => {
  const host = phone(true);
  // "Pinecones?" starts with the letters of PIN, yet its answer must stay readable; only the
  // question that has PIN as a word hides what is typed.
  host.ui.prompt.inputTitle = title;
  host.ui.stack.inputDialogState = dialog;
  const field = softKeyTargetAt(host, ...CHAT);
  expect([field?.kind, field?.maxLength, field?.inputType]).toEqual([kind, length, inputType]);
  expect(field?.active()).toBe(true);

  // The box of a menu lies over the chat.
  host.menu.open = true;
  expect(softKeyTargetAt(host, ...CHAT)).toBeNull();
  host.login.loggedIn = false;
  // The target found before the logout is asked here, not a new one: it reads the current state
  // each time.
  expect(field?.active()).toBe(false);
});

test.each<[string, [clickX: number, clickY: number], dialog: number, boolean]>([
  ["on the question itself", [...CHAT], 2, true],
  ["on the keyboard's button", [35, 66], 2, true],
  ["between two keys of the keypad", [116, 230], 1, true],
  ["on the world", [600, 400], 2, false],
  ["on what a search has found", [...CHAT], 3, false],
  ["on the chat, when nothing is asked", [...CHAT], 0, false],
])("a tap %s", (_, [clickX, clickY], dialog, isAnswer) => {
  const host = phone(true);
  // With 1 or 2 a question is open and taps on the chat box belong to it. With 3 the box shows
  // search results that are tapped themselves, and with 0 nothing is asked.
  host.ui.stack.inputDialogState = dialog;
  expect(isForAnswer(host, { clickX, clickY })).toBe(isAnswer);
});

test("ready-made lines are tapped, while the keyboard's button and a question still bring up the keyboard", () => {
  const host = phone(true);
  const line = softKeyTargetAt(host, ...CHAT);
  // Open quick chat takes over the taps on the chat lines, and also ends the target that was found
  // there a moment ago.
  host.chatView.quickChat.open = true;
  expect([softKeyTargetAt(host, ...CHAT), line?.active()]).toEqual([null, false]);
  const button = softKeyTargetAt(host, 35, 66);
  expect([button?.kind, button?.active()]).toEqual(["chat", true]);
  // A question goes before the ready-made lines: the same spot now gives the name field, though
  // quick chat is still open.
  host.ui.stack.inputDialogState = 2;
  expect(softKeyTargetAt(host, ...CHAT)?.kind).toBe("name");
});

test("a dialogue or an open interface leaves nothing to type into", () => {
  const host = phone(true);
  const chat = softKeyTargetAt(host, ...CHAT);
  host.ui.stack.openInterfaceId = 5292;
  expect([softKeyTargetAt(host, ...CHAT), chat?.active()]).toEqual([null, false]);
  // Takes the interface away again, so that the next check rests on the dialogue alone.
  host.ui.stack.openInterfaceId = -1;
  host.ui.stack.backDialogId = 4882;
  expect([softKeyTargetAt(host, ...CHAT), chat?.active()]).toEqual([null, false]);
});

test("a text field of the open interface is typed into until Enter, or until it is gone", () => {
  const host = phone(true);
  // The field is placed at (40, 60) in its parent and is 100 by 20, so it starts at x = 40: a tap
  // at 39 misses it and one at 41 hits.
  const root = Object.assign(newWidget(500, 500), { children: [501], childX: [40], childY: [60] });
  const size = { width: 100, height: 20 };
  const field = Object.assign(newWidget(501, 500), { ...size, textInputId: 501, text: "Search" });
  for (const one of [root, field]) host.widgets.set(one.id, one);
  host.ui.stack.openInterfaceId = 500;
  const { central, centralScale } = host.phone?.mobileUiLayout() ?? {};
  // Takes a point in the interface's own coordinates to the canvas, as the phone moves and scales
  // the open interface.
  const at = (x: number, y: number) =>
    softKeyTargetAt(
      host,
      (central?.x ?? 0) + x * (centralScale ?? 1),
      (central?.y ?? 0) + y * (centralScale ?? 1),
    );
  expect(at(39, 70)).toBeNull();
  const keyboard = at(41, 70);
  expect([keyboard?.kind, keyboard?.active()]).toEqual(["interface-field", true]);
  // From here on the value is the typed "mi" in secondaryText; "Search" in text is not what the
  // keyboard edits.
  Object.assign(field, { toggled: true, secondaryText: "mi" });
  expect([keyboard?.active(), keyboard?.value()]).toEqual([true, "mi"]);
  // The field counted as active before it was ever toggled, so being untoggled isn't enough to end
  // it. What ends it is having been toggled and then no longer being so, as after Enter.
  field.toggled = false;
  expect(keyboard?.active()).toBe(false);
  const next = at(41, 70);
  host.ui.stack.openInterfaceId = -1;
  expect(next?.active()).toBe(false);
});
