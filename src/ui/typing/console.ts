// The console in which staff type commands, and what it remembers. The page draws it and
// has no key that opens it.
import { editLine, isEnter } from "./lineEditing";

const CONSOLE_RING_SIZE = 17;
const CONSOLE_MAX_INPUT = 80;
const STAFF_RIGHTS: readonly number[] = [1, 2, 3, 4, 18];
const RESPONSE_PREFIX = "--> ";

export interface ConsoleState {
  consoleOpen: boolean;
  consoleInput: string;
  /** The newest first. */
  readonly consoleMessages: string[];
}

export const newConsoleState = (): ConsoleState => ({
  consoleOpen: false,
  consoleInput: "",
  consoleMessages: Array<string>(CONSOLE_RING_SIZE).fill(""),
});

export function toggleConsole(state: ConsoleState, rights: number): void {
  if (STAFF_RIGHTS.includes(rights)) state.consoleOpen = !state.consoleOpen;
}

export function consoleKey(
  state: ConsoleState,
  key: number,
  sendCommand: (text: string) => void,
): void {
  const line = state.consoleInput;
  if (!isEnter(key)) {
    state.consoleInput = editLine(line, key, CONSOLE_MAX_INPUT);
  } else if (line !== "") {
    sendConsoleMessage(state, line, true);
    sendCommand(line);
    state.consoleInput = "";
  }
}

/** `response` marks what the player has typed. */
export function sendConsoleMessage(
  { consoleMessages }: ConsoleState,
  text: string,
  response: boolean,
): void {
  consoleMessages.copyWithin(1, 0);
  consoleMessages[0] = response ? RESPONSE_PREFIX + text : text;
}
