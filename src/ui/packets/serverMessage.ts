// The server's messages: most are lines for the chat box, some are commands that the player never sees.
import { applyRequestsAndMessage, type ChatRequestContext } from "./chatRequests";
import {
  type MessageCommandContext,
  PLAIN_COMMANDS,
  type RaidState,
  WORD_COMMANDS,
} from "./messageCommands";
import { CommandError, CommandFields, parseFlag, parseInteger } from "./textCommands";

/**
 * Sorts each text from the server into command or message. It is first tried as a command, by the
 * word before the separator, by the whole text or by a prefix, and the first match consumes it.
 * Whatever matches nothing goes on to the requests and the chat box. A command that fails is
 * reported together with its text, and the flags set here are kept in `ui.message`.
 */
const SEPARATOR = "##";
/** It counts wherever it stands, but not in the commands of these words. */
const QUICK_PRAYERS = "QUICKPRAYERS";
const FIRST_WORDS: readonly string[] = ["Clipboard", "Keshwheel", "keshspin", "clogunlock"];
/**
 * Has no S after PRAYER, so the search for the quick prayers' word doesn't take it first.
 */
const QUICK_PRAYERS_OFF = "[QUICKPRAYEROFF]";
const POUCH = "[SUMOO";
const FAMILIAR = "[SUMMO";
const DEATH_MESSAGE = "alas, you have died!";

export interface ServerMessageState extends RaidState {
  /** The player has chosen quick prayers, and has them on. */
  hasPrayersSet: boolean;
  quickPrsActive: boolean;
  hasFamiliar: boolean;
  pouchId: number;
}

export const newServerMessageState = (): ServerMessageState => ({
  hasPrayersSet: false,
  quickPrsActive: false,
  hasFamiliar: false,
  pouchId: 0,
  raidPercentage: 0,
  raidPhase: 0,
  raidHpBar: false,
});

export interface ServerMessageContext extends MessageCommandContext, ChatRequestContext {
  readonly ui: MessageCommandContext["ui"] &
    ChatRequestContext["ui"] & { readonly message: ServerMessageState };
}

/** A command that can't be obeyed. */
class ServerMessageFailure extends Error {
  override readonly name = "ServerMessageFailure";
  readonly text: string;
  readonly detail: string;

  constructor(text: string, detail: string) {
    super(`opcode 253 ${JSON.stringify(text)}: ${detail}`);
    this.text = text;
    this.detail = detail;
  }
}

export function applyServerMessage(context: ServerMessageContext, text: string): void {
  try {
    if (runCommand(context, text)) return;
  } catch (error) {
    // Only a CommandError is wrapped with the text; other errors pass on unchanged.
    if (error instanceof CommandError) throw new ServerMessageFailure(text, error.message);
    throw error;
  }
  applyRequestsAndMessage(context, text);
  if (text.toLowerCase() === DEATH_MESSAGE) context.ui.message.quickPrsActive = false;
}

/** Answers whether the text was a command. */
function runCommand(context: ServerMessageContext, text: string): boolean {
  const { message } = context.ui;
  const wordEnd = text.indexOf(SEPARATOR);
  const word = wordEnd < 0 ? "" : text.slice(0, wordEnd);
  if (text.includes(QUICK_PRAYERS) && !FIRST_WORDS.includes(word)) {
    // For example `QUICKPRAYERS##true` sets the flag; without a second piece it is cleared.
    message.hasPrayersSet = new CommandFields(text, SEPARATOR).flag(1);
    return true;
  }
  const command = WORD_COMMANDS.get(word);
  if (command) {
    command(context, new CommandFields(text, SEPARATOR), text);
    return true;
  }
  const plainCommand = PLAIN_COMMANDS.get(text);
  if (plainCommand) {
    plainCommand(context);
  } else if (text === QUICK_PRAYERS_OFF) {
    message.quickPrsActive = false;
  } else if (text.startsWith(POUCH)) {
    // All that follows the prefix must be an integer: `[SUMOO12` gives 12, and an empty rest
    // fails.
    message.pouchId = parseInteger(text.slice(POUCH.length));
  } else if (text.startsWith(FAMILIAR)) {
    // Doesn't fail on odd text: all but `true`, in whatever case, counts as false.
    message.hasFamiliar = parseFlag(text.slice(FAMILIAR.length));
  } else {
    return false;
  }
  return true;
}
