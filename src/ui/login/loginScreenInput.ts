// One tick of the login screen's clicks and keys.
import { optimizeText } from "../../io/base37";
import { PASSWORD_MAX, USERNAME_MAX } from "../../protocol/login";
import type { SavedAccount } from "./accounts";
import {
  VALID_AUTH_KEYS,
  VALID_CC_NAME_KEYSOTHER,
  validUserPassChars,
} from "./generated/loginKeys";
import {
  CURSOR_PASSWORD,
  CURSOR_USERNAME,
  type LoginRootState,
  PLATE_SLOTS,
} from "./loginScreenState";

/**
 * Ends the key loop: a tick reads until `readChar` answers this, so several typed keys can be
 * handled in one tick.
 */
const NO_KEY = -1;
const KEY_BACKSPACE = 8;
const KEY_TAB = 9;
const KEY_ENTER = 10;
const KEY_RETURN = 13;
const PIN_LENGTH = 4;

type Credentials = Pick<SavedAccount, "username" | "password">;

export interface LoginInputStages {
  /** The next typed character, or `NO_KEY`. */
  readChar(): number;
  /**
   * Callers look at `state.loggedIn` right after this returns, so a login that completes later
   * doesn't end the tick's typing.
   */
  login(username: string, password: string): void;
  /** The account of a plate. */
  account(plate: number): Credentials | null;
  removeAccount(plate: number): void;
  /** Asks for a redraw. */
  drawLoginScreen?(): void;
}

/**
 * The click goes first, even while loading. If it leaves the player logged in, no key is read in
 * this tick; while loading, none is read either. `clickPending` is only read here, not cleared.
 */
export function processLoginScreenInput(state: LoginRootState, stages: LoginInputStages): void {
  if (state.clickPending && clickHalf(state, stages)) return;
  if (state.isLoading) return;
  for (let key = stages.readChar(); key !== NO_KEY; key = stages.readChar()) {
    // Cleared before the key acts, so a message set by a login that this key starts isn't wiped by
    // the same key. In two-factor mode the message stays while the PIN is typed.
    if (!state.twoFactor) clearMessage(state);
    if (typeKey(state, stages, key)) return;
  }
}

/** Acts on what the pointer is over now, and answers whether the player is logged in. */
function clickHalf(state: LoginRootState, stages: LoginInputStages): boolean {
  clickAccount(state, stages);
  // The form's fields can't take the focus in two-factor mode, and the remember-me box can't be
  // switched there.
  if (!state.twoFactor) {
    if (state.input1Hover) state.cursor = CURSOR_USERNAME;
    else if (state.input2Hover) state.cursor = CURSOR_PASSWORD;
    else if (state.rememberMeHover) state.rememberMe = !state.rememberMe;
  }
  if (state.loginButtonHover) stages.login(state.username, state.password);
  if (state.otherHover) {
    state.twoFactor = false;
    state.loggingIn = false;
    state.message = "";
  }
  return state.loggedIn;
}

/** Logs in with the account under the pointer, or forgets it. */
function clickAccount(state: LoginRootState, stages: LoginInputStages): void {
  for (let plate = 0; plate < PLATE_SLOTS; plate++) {
    if (!state.accountHovers[plate] && !state.accountDeletion[plate]) continue;
    const account = stages.account(plate);
    // An empty plate does nothing, and the search goes on.
    if (!account) continue;
    // Tested before the login, because the delete box lies on the plate: a click there must not
    // log in as well.
    if (state.accountDeletion[plate]) {
      stages.removeAccount(plate);
      return;
    }
    // Copied into the form as well, because a later submit by button, password or PIN sends what
    // the state holds.
    state.username = account.username;
    state.password = account.password;
    stages.login(account.username, account.password);
    return;
  }
}

/** Answers true when the key ends the tick's typing. */
function typeKey(state: LoginRootState, stages: LoginInputStages, key: number): boolean {
  if (state.cursor === CURSOR_USERNAME) {
    if (state.twoFactor) return submitPin(state, stages, key);
    typeUsername(state, key);
  } else if (state.cursor === CURSOR_PASSWORD) {
    if (state.twoFactor) return submitPin(state, stages, key);
    return typePassword(state, stages, key);
  }
  return false;
}

function typeUsername(state: LoginRootState, key: number): void {
  // Enter only moves on to the password here; it doesn't submit.
  if (key === KEY_BACKSPACE) state.username = state.username.slice(0, -1);
  else if (key === KEY_TAB || isEnter(key)) state.cursor = CURSOR_PASSWORD;
  else if (accepted(VALID_CC_NAME_KEYSOTHER, key)) {
    const typed = state.username + String.fromCharCode(key);
    // The whole name is converted again with every key, and the cut comes last, so whatever the
    // conversion returns stays within `USERNAME_MAX`.
    state.username = optimizeText(typed.toLowerCase()).slice(0, USERNAME_MAX);
  }
}

function typePassword(state: LoginRootState, stages: LoginInputStages, key: number): boolean {
  if (key === KEY_BACKSPACE) {
    state.password = state.password.slice(0, -1);
    stages.drawLoginScreen?.();
  } else if (key === KEY_TAB) state.cursor = CURSOR_USERNAME;
  else if (isEnter(key)) {
    // Zeroed before the attempt, so that a rejection counted during it is kept. Logins by click
    // leave the count alone.
    state.loginFailures = 0;
    stages.login(state.username, state.password);
    return state.loggedIn;
  } else if (accepted(validUserPassChars, key)) {
    // Letters keep their case here, unlike in the username. A character beyond `PASSWORD_MAX` is
    // cut off again.
    state.password = (state.password + String.fromCharCode(key)).slice(0, PASSWORD_MAX);
  }
  return false;
}

/** Types into the PIN, and logs in when it is complete. */
function submitPin(state: LoginRootState, stages: LoginInputStages, key: number): boolean {
  if (!pinKey(state, key)) return false;
  state.loginFailures = 0;
  // The PIN isn't passed along; it stays in `state.pin`.
  stages.login(state.username, state.password);
  return state.loggedIn;
}

/** Answers true for an enter after all four digits. */
function pinKey(state: LoginRootState, key: number): boolean {
  if (key === KEY_BACKSPACE) state.pin = state.pin.slice(0, -1);
  else if (accepted(VALID_AUTH_KEYS, key)) {
    // With "123" typed, "4" makes "1234"; a further "5" makes "12345", which is cut back to
    // "1234". An enter after only three digits submits nothing.
    state.pin = (state.pin + String.fromCharCode(key)).slice(0, PIN_LENGTH);
  }
  return isEnter(key) && state.pin.length === PIN_LENGTH;
}

const accepted = (table: string, key: number): boolean => table.includes(String.fromCharCode(key));

const isEnter = (key: number): boolean => key === KEY_ENTER || key === KEY_RETURN;

function clearMessage(state: LoginRootState): void {
  state.message = "";
}
