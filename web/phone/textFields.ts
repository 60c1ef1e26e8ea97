// Where the player of a phone can type, and what is there already.

import type { LoginRoot } from "../../src/app/loginRoot";
import { type Point, rectContains } from "../../src/core/geometry";
import type { MouseSample } from "../../src/input/MouseState";
import type { SoftKeyboardProfile } from "../../src/platform/browser/softKeyboard";
import { isQuickChatShown } from "../../src/ui/chat/chatArea";
import { pinPromptLength } from "../../src/ui/chat/pinPrompt";
import { typedText } from "../../src/ui/components/fieldSelection";
import type { Widget } from "../../src/ui/components/widget";
import { computeLoginHovers } from "../../src/ui/login/loginHovers";
import { CURSOR_PASSWORD, CURSOR_USERNAME } from "../../src/ui/login/loginScreenState";
import { InputDialog, isAnswerTyped } from "../../src/ui/state/prompts";
import type { Host } from "../host";
import { type WidgetHost, widgetLookup } from "../wiring/widgetLookup";
import type { Phone } from "./phone";

const USERNAME_LENGTH = 12;
const PASSWORD_LENGTH = 20;
const CODE_LENGTH = 4;
const LINE_LENGTH = 80;
const NAME_LENGTH = 40;
const INTERFACE_FIELD = "interface-field";
const FIELD_LENGTH = 40;
const AMOUNT_LENGTH = 10;
const LONG_AMOUNT_LENGTH = 19;
const NONE = -1;

type TypingHost = WidgetHost &
  Pick<Host, "chatView" | "menu" | "panels" | "phone" | "ui"> & {
    readonly game: { readonly client: object | null };
    readonly login: Pick<LoginRoot, "loggedIn" | "state"> | null;
    readonly screen: Pick<Host["screen"], "layout">;
  };

/** The text field under a point of the canvas. */
export function softKeyTargetAt(
  host: TypingHost,
  x: number,
  y: number,
): SoftKeyboardProfile | null {
  const { game, login, menu, phone } = host;
  if (login && !login.loggedIn) return loginField(host, x, y);
  // While the menu's box is open, a touch goes nowhere else.
  if (!game.client || !phone || menu.open) return null;
  const { chat, chatStones, keyboardButtonTouch, keypad } = phone.mobileUiLayout();
  if (keypad && rectContains(keypad.bounds, x, y)) return null;
  if (rectContains(keyboardButtonTouch, x, y)) return chatBlockProfile(host);
  const field = fieldAt(host, phone, { x, y });
  if (field) return fieldProfile(host, field);
  const isOnText = chat && rectContains(chat, x, y) && y >= chatStones.y + chatStones.height;
  return isOnText && !isQuickChatShown(host.ui, host.chatView) ? chatBlockProfile(host) : null;
}

// ── The login screen ──

type LoginHost = Pick<TypingHost, "login">;

function loginField(host: TypingHost, x: number, y: number): SoftKeyboardProfile | null {
  const { login, screen } = host;
  if (!login || login.state.isLoading) return null;
  const { canvasHeight, canvasWidth } = screen.layout;
  const { input1Hover, input2Hover } = computeLoginHovers({
    pointer: { x, y },
    withoutForm: false,
    canvasWidth,
    canvasHeight,
    accountPresent: [],
  });
  if (!input1Hover && !input2Hover) return null;
  if (login.state.twoFactor) return loginCode(host);
  return input1Hover ? loginUsername(host) : loginPassword(host);
}

const isAtLogin = ({ login }: LoginHost): boolean =>
  login !== null && !login.loggedIn && !login.state.isLoading;

const loginUsername = (host: LoginHost): SoftKeyboardProfile => ({
  kind: "login-username",
  maxLength: USERNAME_LENGTH,
  value: () => host.login?.state.username ?? "",
  active: () => isAtLogin(host),
  next: () => loginPassword(host),
});

const loginPassword = (host: LoginHost): SoftKeyboardProfile => ({
  kind: "login-password",
  inputType: "password",
  maxLength: PASSWORD_LENGTH,
  value: () => host.login?.state.password ?? "",
  active: () => isAtLogin(host),
});

const loginCode = (host: LoginHost): SoftKeyboardProfile => ({
  kind: "login-2fa",
  maxLength: CODE_LENGTH,
  value: () => host.login?.state.pin ?? "",
  active: () => isAtLogin(host),
});

/** The field that has what is typed there, for the diagnostics. */
export function loginTextOwner(host: LoginHost): string {
  if (!host.login || !isAtLogin(host)) return "none";
  const { cursor, twoFactor } = host.login.state;
  if (twoFactor) return "login-2fa";
  if (cursor === CURSOR_USERNAME) return "login-username";
  return cursor === CURSOR_PASSWORD ? "login-password" : "login-unfocused";
}

// ── The chat box ──

/** The texts of a game go with it. */
const isPlaying = ({ game, login }: TypingHost): boolean =>
  game.client !== null && login?.loggedIn === true;

/** What the player types there now; null while a dialogue has taken the place of everything. */
export function chatBlockProfile(host: TypingHost): SoftKeyboardProfile | null {
  const { prompt, stack } = host.ui;
  const asked = dialogProfile(host);
  if (asked) return asked;
  if (prompt.showInput) {
    return {
      kind: "show-input",
      maxLength: LINE_LENGTH,
      value: () => prompt.promptInput,
      active: () => isPlaying(host) && prompt.showInput,
    };
  }
  return stack.backDialogId === NONE ? chatLine(host) : null;
}

function dialogProfile(host: TypingHost): SoftKeyboardProfile | null {
  const { prompt, stack } = host.ui;
  const state = stack.inputDialogState;
  const profile = (kind: string, maxLength: number): SoftKeyboardProfile => ({
    kind,
    maxLength,
    value: () => prompt.amountOrNameInput,
    active: () => isPlaying(host) && stack.inputDialogState === state,
  });
  switch (state) {
    case InputDialog.AMOUNT: {
      const amount = profile("amount", prompt.providingLong ? LONG_AMOUNT_LENGTH : AMOUNT_LENGTH);
      const isPin = pinPromptLength(prompt.inputTitle) !== null;
      return isPin ? { ...amount, inputType: "password" } : amount;
    }
    case InputDialog.NAME:
      return profile("name", NAME_LENGTH);
    case InputDialog.ITEM_SEARCH:
      return profile("item-search", NAME_LENGTH);
    case InputDialog.COMMAND:
      return profile("player-command", LINE_LENGTH);
    default:
      return null;
  }
}

function chatLine(host: TypingHost, value = () => host.chatView.inputString): SoftKeyboardProfile {
  const { chatView, panels, ui } = host;
  const { prompt, stack } = ui;
  // The first letter closes the ready-made lines.
  const isTypedOverQuickChat = chatView.quickChat.open;
  return {
    kind: "chat",
    maxLength: LINE_LENGTH,
    value,
    active: () =>
      isPlaying(host) &&
      panels.showChat &&
      (isTypedOverQuickChat || !chatView.quickChat.open) &&
      stack.openInterfaceId === NONE &&
      stack.backDialogId === NONE &&
      stack.inputDialogState === 0 &&
      !prompt.showInput,
    // The game has yet to read the Enter that empties its line.
    next: () => chatLine(host, () => ""),
  };
}

/**
 * Whether a tap was for the answer to what the server asks: where the phone's keyboard comes up, or on the
 * keypad, be it between two keys. Any other tap takes the question back.
 */
export function isForAnswer(
  host: TypingHost,
  { clickX, clickY }: Readonly<Pick<MouseSample, "clickX" | "clickY">>,
): boolean {
  const { menu, phone, ui } = host;
  if (!phone || menu.open || !isAnswerTyped(ui.stack)) return false;
  const { keypad } = phone.mobileUiLayout();
  const isOnKeypad = keypad !== null && rectContains(keypad.bounds, clickX, clickY);
  const field = softKeyTargetAt(host, clickX, clickY);
  return isOnKeypad || (field !== null && field.kind !== INTERFACE_FIELD);
}

// ── The text fields of interfaces ──

/** In the open interface, which narrow phones show smaller. */
function fieldAt(host: TypingHost, phone: Phone, { x, y }: Point): Widget | null {
  const widget = widgetLookup(host);
  const { central, centralScale } = phone.mobileUiLayout();
  const { children, childX, childY } = widget(host.ui.stack.openInterfaceId) ?? {};
  if (!children || !childX || !childY) return null;
  const [atX, atY] = [(x - central.x) / centralScale, (y - central.y) / centralScale];
  for (const [i, id] of children.entries()) {
    const field = widget(id);
    if (!field || field.textInputId === -1) continue;
    const { height, width } = field;
    if (rectContains({ x: childX[i], y: childY[i], width, height }, atX, atY)) return field;
  }
  return null;
}

/** The tap that raises the keyboard selects the field only in the next tick; Enter ends its typing. */
function fieldProfile(host: TypingHost, field: Widget): SoftKeyboardProfile {
  const { stack } = host.ui;
  const { openInterfaceId } = stack;
  let wasSelected = false;
  return {
    kind: INTERFACE_FIELD,
    maxLength: FIELD_LENGTH,
    value: () => typedText(field) ?? "",
    active() {
      wasSelected ||= field.toggled;
      const isOpen = isPlaying(host) && stack.openInterfaceId === openInterfaceId;
      return isOpen && (field.toggled || !wasSelected);
    },
  };
}

// ── From tick to tick ──

/** Keeps the phone's keyboard with what the game asks for. */
export function tickSoftKeyboard(host: TypingHost & Pick<Host, "input">): void {
  const { softKeyboard } = host.input;
  const heir = softKeyboard && heirOf(host, softKeyboard.profile());
  if (heir) softKeyboard.open(heir);
  softKeyboard?.tick();
}

/** What has taken the place of the text that was typed into, when it can do with the same keyboard. */
function heirOf(host: TypingHost, profile: SoftKeyboardProfile | null): SoftKeyboardProfile | null {
  const { login, ui } = host;
  if (profile?.kind === "chat" && !profile.active() && ui.prompt.showInput) {
    const asked = chatBlockProfile(host);
    return asked?.active() ? asked : null;
  }
  const wasLoggingIn = profile?.kind === "login-username" || profile?.kind === "login-password";
  return wasLoggingIn && isAtLogin(host) && login?.state.twoFactor ? loginCode(host) : null;
}
