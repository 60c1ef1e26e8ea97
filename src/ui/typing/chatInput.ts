// The line under the chat box. Enter says it, or runs it as a command.
import type { Stopwatch } from "../../core/Stopwatch";
import { nameToLong } from "../../io/base37";
import { sendClanChat } from "../../protocol/chat";
import { sendCommand } from "../../protocol/command";
import { isQuickChatShown } from "../chat/chatArea";
import { ChatType } from "../chat/chatScrollback";
import type { ChatViewState } from "../chat/chatView";
import { quickChatKey } from "../chat/quickChat";
import { PromptAction, raisePrompt } from "../state/chatPrompt";
import { editLine, isEnter, isPrintable, TAB_KEY } from "./lineEditing";
import { type SpeechContext, sendChat } from "./publicSpeech";

export interface ChatInputContext extends SpeechContext {
  readonly chatView: ChatViewState;
  /** The one of all keys that act at once. */
  readonly keyDelay: Stopwatch;
  sendButton(componentId: number): void;
  /** For a host that can do more: the commands that do nothing here, by name and as they were typed. */
  onUnsupported?(name: string, command: string): void;
}

const MAX_CHAT = 80;
const PIPE_KEY = 124;

const isChatCharacter = (key: number): boolean => isPrintable(key) || key === PIPE_KEY;

export function chatInputKey(context: ChatInputContext, key: number): void {
  const { chatView, ui } = context;
  const { stack } = ui;
  if (stack.disableChatting) hotkeys(context, key);
  if (stack.disableChatting) return;
  if (choosesQuickChat(context, key)) {
    stack.inputTaken = true;
  } else if (key === TAB_KEY) {
    tabToReplyPm(context);
  } else if (isEnter(key)) {
    if (chatView.inputString !== "") submit(context);
  } else {
    // What is typed must be seen.
    chatView.quickChat.open = false;
    chatView.inputString = editLine(chatView.inputString, key, MAX_CHAT, isChatCharacter);
    stack.inputTaken = true;
  }
}

function choosesQuickChat(context: ChatInputContext, key: number): boolean {
  const { chatView, ui } = context;
  if (!isQuickChatShown(ui, chatView)) return false;
  const name = isEnter(key) ? "Enter" : String.fromCharCode(key).toUpperCase();
  return quickChatKey(chatView.quickChat, name, (line) => sendChat(context, line));
}

/** Adds a whole word to the line, if there is room for it. */
export function appendToLine(chatView: Pick<ChatViewState, "inputString">, text: string): void {
  const longer = chatView.inputString + text;
  if (longer.length <= MAX_CHAT) chatView.inputString = longer;
}

const HOTKEY_DELAY_MILLIS = 100;
/** The components that keys press while an interface has the keyboard, from the keys "1" and "a" on. */
const HOTKEYS = [
  { first: 49, last: 55, button: 140_017 },
  { first: 97, last: 103, button: 140_010 },
] as const;

/** Enter gives the keyboard back to the chat. */
function hotkeys({ keyDelay, sendButton, ui }: ChatInputContext, key: number): void {
  if (isEnter(key)) ui.stack.disableChatting = false;
  const range = HOTKEYS.find(({ first, last }) => key >= first && key <= last);
  if (range && keyDelay.restartAfter(HOTKEY_DELAY_MILLIS)) {
    sendButton(range.button + key - range.first);
  }
}

/** How many of the newest lines may hold the message that Tab answers. */
const REPLY_SEARCH = 100;

/** Asks for an answer to the newest private message. */
function tabToReplyPm({ pushMessage, ui }: ChatInputContext): void {
  const { messages, names, types } = ui.chat;
  const line = messages
    .slice(0, REPLY_SEARCH)
    .findIndex((message, i) => message !== null && isReceived(types[i]));
  if (line === -1) {
    pushMessage("You have not recieved any messages.");
    return;
  }
  const name = (names[line] ?? "").trim();
  raisePrompt(ui, PromptAction.PRIVATE_MESSAGE, `Enter message to send to ${name}`);
  ui.prompt.messageRecipient = nameToLong(name);
}

const isReceived = (type: number): boolean =>
  type === ChatType.PRIVATE || type === ChatType.PRIVATE_ALWAYS;

const COMMAND_PREFIX = "::";
/** Public chat after all. */
const BRACKETED_PREFIX = "::[";
const CLAN_PREFIX = "/";

function submit(context: ChatInputContext): void {
  const { chatView, out, ui } = context;
  // A blank too many must not have everybody hear what wasn't for them.
  const line = chatView.inputString.trimStart();
  if (line.startsWith(CLAN_PREFIX)) {
    sendClanChat(out, line.slice(CLAN_PREFIX.length));
  } else if (line.startsWith(COMMAND_PREFIX) && !line.startsWith(BRACKETED_PREFIX)) {
    const command = line.slice(COMMAND_PREFIX.length);
    if (!localCommand(context, command)) sendCommand(out, command);
  } else {
    sendChat(context, chatView.inputString);
  }
  chatView.inputString = "";
  ui.stack.inputTaken = true;
}

const CLEAR_COMMAND = "cls";

/** Commands of clients that had more to show. They aren't meant for the server. */
const UNSUPPORTED_COMMANDS: readonly {
  readonly name: string;
  readonly pattern: RegExp;
  readonly isForStaff?: boolean;
}[] = [
  { name: "gatherMachineInfo", pattern: /^info$/i },
  { name: "findHmi", pattern: /^findhmi/ },
  { name: "fps", pattern: /^fps$/i },
  { name: "setDrawDistance", pattern: /^drawdist/, isForStaff: true },
  { name: "reloadInterfaces", pattern: /^rri/, isForStaff: true },
  { name: "brask", pattern: /^brask/, isForStaff: true },
];

/** Answers whether the command is the client's own. */
function localCommand({ onUnsupported, ui }: ChatInputContext, command: string): boolean {
  if (command.startsWith(CLEAR_COMMAND)) {
    ui.chat.messages.fill(null);
    return true;
  }
  const known = UNSUPPORTED_COMMANDS.find(({ pattern }) => pattern.test(command));
  if (!known || (known.isForStaff && ui.session.rights <= 0)) return false;
  onUnsupported?.(known.name, command);
  return true;
}
