// The channels of the chat box: which lines each shows, and whose messages get through.

import { OptionVarp } from "../settings/settingsActions";
import { ChatType } from "./chatScrollback";
import type { ChatUiState, ChatViewState } from "./chatView";

/** What the chat box shows. */
export const ChatView = {
  ALL: 0,
  PUBLIC: 1,
  PRIVATE: 2,
  TRADE: 3,
  /** The same lines as `DUEL`: what the channel's menu selects in place of it. */
  DUEL_FROM_MENU: 4,
  GAME: 5,
  DUEL: 6,
  CLAN: 11,
} as const;

/** Whose messages a chat mode lets through; any other value stands for nobody's. */
const ChatMode = { ALL: 0, FRIENDS: 1, NOBODY: 2 } as const;

export interface ChatFilter {
  readonly ui: ChatUiState;
  readonly chatView: ChatViewState;
  isFriendOrSelf(name: string): boolean;
}

/** Private messages lie over the 3D view. */
export const isChatSplit = ({ settings }: ChatUiState): boolean =>
  settings[OptionVarp.SplitPrivateChat] !== 0;

/** Whether a line lies over the 3D view while private messages do. */
export function isSplitLine(
  type: number,
  name: string,
  filter: Pick<ChatFilter, "isFriendOrSelf" | "ui">,
): boolean {
  const { privateChatMode } = filter.ui.chatModes;
  switch (type) {
    case ChatType.PRIVATE:
      return passes(privateChatMode, name, filter);
    case ChatType.PRIVATE_ALWAYS:
      return true;
    case ChatType.PRIVATE_SENT:
    case ChatType.FRIEND_STATUS:
      return privateChatMode < ChatMode.NOBODY;
    default:
      return false;
  }
}

/** Whether the chat box shows a line of this type and sender. */
export function chatLineVisible(type: number, name: string, filter: ChatFilter): boolean {
  const { chatModes: modes } = filter.ui;
  const { chatTypeView } = filter.chatView;
  switch (type) {
    case ChatType.GAME:
      return isShown(ChatView.GAME, chatTypeView);
    case ChatType.PUBLIC_ALWAYS:
      return isShown(ChatView.PUBLIC, chatTypeView);
    case ChatType.PUBLIC:
      return isShown(ChatView.PUBLIC, chatTypeView) && passes(modes.publicChatMode, name, filter);
    case ChatType.PRIVATE:
      return isPrivateShown(filter) && passes(modes.privateChatMode, name, filter);
    case ChatType.PRIVATE_ALWAYS:
      return isPrivateShown(filter);
    case ChatType.PRIVATE_SENT:
      return isPrivateShown(filter) && modes.privateChatMode < ChatMode.NOBODY;
    case ChatType.FRIEND_STATUS:
      return (
        !isChatSplit(filter.ui) && isPrivateShown(filter) && modes.privateChatMode < ChatMode.NOBODY
      );
    case ChatType.TRADE:
      return isShown(ChatView.TRADE, chatTypeView) && passes(modes.tradeMode, name, filter);
    case ChatType.GAMBLE:
      return isShown(ChatView.TRADE, chatTypeView);
    case ChatType.DUEL:
    case ChatType.DUNGEON:
    case ChatType.PARTY:
      return isShown(ChatView.DUEL, chatTypeView) && passes(modes.duelMode, name, filter);
    case ChatType.CLAN:
      return isShown(ChatView.CLAN, chatTypeView);
    default:
      return false;
  }
}

const isShown = (channel: number, view: number): boolean =>
  view === ChatView.ALL ||
  view === channel ||
  (view === ChatView.DUEL_FROM_MENU && channel === ChatView.DUEL);

const isPrivateShown = ({ chatView, ui }: ChatFilter): boolean =>
  chatView.chatTypeView === ChatView.PRIVATE ||
  (chatView.chatTypeView === ChatView.ALL && !isChatSplit(ui));

/** Asks for friends last, as every line of the chat comes here in every frame. */
const passes = (mode: number, name: string, filter: Pick<ChatFilter, "isFriendOrSelf">): boolean =>
  mode === ChatMode.ALL || (mode === ChatMode.FRIENDS && filter.isFriendOrSelf(name));
