// Who gets what the player types: an interface's text field, a dialogue, a question in the chat box, or the
// chat line. One pass in each tick takes the characters since the last one.
import type { Stopwatch } from "../../core/Stopwatch";
import {
  CONTINUE_FROM_ANY_DIALOGUE,
  CONTINUE_FROM_LISTED_DIALOGUE,
  sendDialogueContinue,
} from "../../protocol/dialogue";
import type { OutboundWriter } from "../../protocol/OutboundWriter";
import { InputDialog } from "../state/prompts";
import type { UiState } from "../state/uiState";
import {
  NUMBERED_OPTION_DIALOGUES,
  SPACE_CONTINUE_ONE_EXCLUSIONS,
  SPACE_CONTINUE_ZERO,
} from "./generated/dialogueKeys";

/** Each takes a character; one that isn't there takes it too, and does nothing. */
export interface TextInputStages {
  consoleToggle?(key: number): void;
  console?(key: number): void;
  reportAbuse?(key: number): void;
  /** The question for a name or a message. */
  showInput?(key: number): void;
  /** The dialogs that the server opens. */
  amountDialog?(key: number): void;
  nameDialog?(key: number): void;
  itemSearchDialog?(key: number): void;
  commandDialog?(key: number): void;
  chat?(key: number): void;

  // These answer whether they have taken it.
  searchFields?(key: number): boolean;
  inputField?(key: number): boolean;
  reportForm?(key: number): boolean;
}

/** What decides who gets the characters of a pass. */
interface InputGates {
  readonly openInterfaceId: number;
  readonly backDialogId: number;
  readonly inputDialogState: number;
  readonly showInput: boolean;
}

export interface TextInputContext {
  readonly out: OutboundWriter;
  readonly ui: UiState;
  readonly consoleOpen: boolean;
  /** -1 for none. */
  readonly reportAbuseInterfaceId: number;
  /** Shared by all keys that act at once, whatever else they type. */
  readonly keyDelay: Stopwatch;
  readonly stages: TextInputStages;
  /** The next character, -1 for none. */
  readChar(): number;
  sendButton(componentId: number): void;
  /** Told who takes a character, never which one: it may be part of a secret. */
  observe?(route: keyof TextInputStages | "dialogue-drop", gates: InputGates): void;
}

const NO_CHAR = -1;
const NONE = -1;
const SEARCH_INTERFACES: readonly number[] = [32600, 46500];
const REPORT_FORM_INTERFACE = 10000;
const CONSOLE_KEYS: readonly number[] = [96, 167];

/** What dialogs are opened and closed on the way counts from the next pass on. */
export function manageTextInput(context: TextInputContext): void {
  let key = context.readChar();
  if (key === NO_CHAR) return;
  const { openInterfaceId, backDialogId, inputDialogState } = context.ui.stack;
  const { prompt } = context.ui;
  const { showInput } = prompt;
  const gates: InputGates = { openInterfaceId, backDialogId, inputDialogState, showInput };
  for (; key !== NO_CHAR; key = context.readChar()) {
    const taker = offerToInterfaces(context, gates, key);
    if (taker) {
      context.observe?.(taker, gates);
      return;
    }
    const isDialogueShown = !showInput && inputDialogState === 0;
    if (isDialogueShown && backDialogId !== NONE) answerDialogue(context, backDialogId, key);
    const route = chatBoxRoute(context, gates);
    context.observe?.(route ?? "dialogue-drop", gates);
    if (route) context.stages[route]?.(key);
    // What follows is for the question that this key has opened: said aloud, it would be no secret any more.
    if (prompt.showInput !== showInput) return;
  }
}

/** Who, of those that come before the chat box, has taken the key. That ends the pass. */
function offerToInterfaces(
  { consoleOpen, stages }: TextInputContext,
  { openInterfaceId }: InputGates,
  key: number,
): keyof TextInputStages | null {
  if (SEARCH_INTERFACES.includes(openInterfaceId) && stages.searchFields?.(key)) {
    return "searchFields";
  }
  if (CONSOLE_KEYS.includes(key)) {
    stages.consoleToggle?.(key);
    return "consoleToggle";
  }
  if (consoleOpen) {
    stages.console?.(key);
    return "console";
  }
  if (stages.inputField?.(key)) return "inputField";
  if (openInterfaceId === REPORT_FORM_INTERFACE && stages.reportForm?.(key)) return "reportForm";
  return null;
}

const SPACE = 32;
const CONTINUE_DELAY_MILLIS = 600;
const OPTION_DELAY_MILLIS = 200;
const FIRST_OPTION_KEY = 49;
const LAST_OPTION_KEY = 53;
/** From a dialogue's own component to that of its first option. */
const FIRST_OPTION = 2;

/** The space bar continues a dialogue, and digits choose. */
function answerDialogue(context: TextInputContext, dialogue: number, key: number): void {
  const { keyDelay, out, ui } = context;
  const isOption = key >= FIRST_OPTION_KEY && key <= LAST_OPTION_KEY;
  if (key === SPACE && !SPACE_CONTINUE_ONE_EXCLUSIONS.has(dialogue)) {
    if (!keyDelay.restartAfter(CONTINUE_DELAY_MILLIS)) return;
    if (SPACE_CONTINUE_ZERO.has(dialogue)) {
      sendDialogueContinue(out, CONTINUE_FROM_LISTED_DIALOGUE);
    } else {
      sendDialogueContinue(out, CONTINUE_FROM_ANY_DIALOGUE);
      ui.stack.awaitingServer = true;
    }
  } else if (isOption && NUMBERED_OPTION_DIALOGUES.has(dialogue)) {
    if (!keyDelay.restartAfter(OPTION_DELAY_MILLIS)) return;
    context.sendButton(dialogue + FIRST_OPTION + key - FIRST_OPTION_KEY);
  }
}

type ChatBoxStage = Exclude<keyof TextInputStages, "searchFields" | "inputField" | "reportForm">;

/** The dialogs of the chat box that ask for something. */
const DIALOG_STAGES: Readonly<Partial<Record<number, ChatBoxStage>>> = {
  [InputDialog.AMOUNT]: "amountDialog",
  [InputDialog.NAME]: "nameDialog",
  [InputDialog.ITEM_SEARCH]: "itemSearchDialog",
  [InputDialog.COMMAND]: "commandDialog",
};

/** Who gets the key there, null while a dialogue has taken the place of everybody. */
function chatBoxRoute(
  { reportAbuseInterfaceId }: TextInputContext,
  { openInterfaceId, backDialogId, inputDialogState, showInput }: InputGates,
): ChatBoxStage | null {
  if (openInterfaceId !== NONE && openInterfaceId === reportAbuseInterfaceId) return "reportAbuse";
  if (showInput) return "showInput";
  return DIALOG_STAGES[inputDialogState] ?? (backDialogId === NONE ? "chat" : null);
}
