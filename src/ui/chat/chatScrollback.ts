// The lines of the chat box. All of them come in here.
import type { UiState } from "../state/uiState";
import type { ChatRank } from "./chatRank";
import { FILTERED_MESSAGES } from "./generated/chatTables";
import { EMOJI_DATA } from "./generated/emojiData";

export const CHAT_HISTORY = 500;

/** The kinds of chat lines. */
export const ChatType = {
  GAME: 0,
  /** No chat mode hides it. */
  PUBLIC_ALWAYS: 1,
  PUBLIC: 2,
  PRIVATE: 3,
  TRADE: 4,
  FRIEND_STATUS: 5,
  PRIVATE_SENT: 6,
  /** No chat mode hides it. */
  PRIVATE_ALWAYS: 7,
  /** Duels, gambles and challenges. */
  DUEL: 8,
  GAMBLE: 9,
  CLAN: 16,
  DUNGEON: 111,
  PARTY: 137,
} as const;

/** Lines by their age, the newest first; an entry without a message is empty, whatever else it holds. */
export interface ChatScrollback {
  readonly types: Int32Array;
  /** "" for a line that nobody said. */
  readonly names: (string | null)[];
  readonly titles: (string | null)[];
  readonly messages: (string | null)[];
  readonly ranks: (readonly ChatRank[] | null)[];
}

export const newChatScrollback = (): ChatScrollback => ({
  types: new Int32Array(CHAT_HISTORY),
  names: emptyColumn(),
  titles: emptyColumn(),
  messages: emptyColumn(),
  ranks: emptyColumn(),
});

/** Has the lines of another scrollback in place of its own. */
export function copyScrollback(from: ChatScrollback, to: ChatScrollback): void {
  to.types.set(from.types);
  for (const column of ["names", "titles", "messages", "ranks"] as const) {
    Object.assign(to[column], from[column]);
  }
}

const emptyColumn = <T>(): (T | null)[] => new Array<T | null>(CHAT_HISTORY).fill(null);

export interface ChatPushContext {
  readonly ui: UiState & { readonly chat: ChatScrollback };
  readonly chatView: { dialoguePrompt: string | null };
  clearClickMode(): void;
}

export interface PushMessageOptions {
  readonly ranks?: readonly ChatRank[] | null;
  readonly title?: string | null;
  /** The line names the player himself: it is never filtered. */
  readonly senderIsOwnNameReference?: boolean;
}

export function pushMessage(
  context: ChatPushContext,
  text: string,
  type: number,
  sender: string,
  { ranks = null, title = null, senderIsOwnNameReference = false }: PushMessageOptions = {},
): void {
  const { chat, chatModes, stack } = context.ui;
  if (chatModes.filterMessages && !senderIsOwnNameReference && isRepetitive(text)) return;
  if (type === ChatType.GAME && stack.dialogId !== -1) {
    context.chatView.dialoguePrompt = text;
    context.clearClickMode();
  }
  if (stack.backDialogId === -1) stack.inputTaken = true;

  const { types, names, titles, messages, ranks: rankLists } = chat;
  for (const column of [types, names, titles, messages, rankLists]) column.copyWithin(1, 0);
  types[0] = type;
  names[0] = sender;
  titles[0] = title;
  messages[0] = substituteEmoji(text);
  rankLists[0] = ranks;
}

const REPETITIVE = FILTERED_MESSAGES.map((part) => part.toLowerCase());

/** The text alone counts, whoever says it. */
function isRepetitive(text: string): boolean {
  const lower = text.toLowerCase();
  return REPETITIVE.some((part) => lower.includes(part));
}

const EMOJI_BY_NAME = new Map(EMOJI_DATA.map((emoji) => [emoji.name.toLowerCase(), emoji]));

/** Turns the names of emoji between colons into their tags. Colons pair off from the left. */
export function substituteEmoji(text: string): string {
  let result = text;
  for (const [code, name] of text.matchAll(/:([^:]*):/g)) {
    const emoji = EMOJI_BY_NAME.get(name.toLowerCase());
    if (emoji) result = result.replaceAll(code, `<emi=${emoji.name}>`);
  }
  return result;
}
