// Which of its lines the chat box shows, the buttons under it that say so, and what helps the player to type.
import type { UiState } from "../state/uiState";
import type { ChatScrollback } from "./chatScrollback";
import { type EmojiPanelState, newEmojiPanelState } from "./emojiPanel";
import { newQuickChatSelectionState, type QuickChatSelectionState } from "./quickChat";
import type { SocialState } from "./socialLists";

/** What the chat reads and changes of the game. */
export interface ChatUiState extends UiState {
  readonly chat: ChatScrollback;
  readonly social: SocialState;
}

export interface ChatViewState {
  /** The button under the pointer and the selected one, counted from the left; -1 for none. */
  cButtonHPos: number;
  cButtonCPos: number;
  /** The button that was last clicked. */
  channel: number;
  chatTypeView: number;
  /** A game message in place of the open dialog, until the player clicks. */
  dialoguePrompt: string | null;
  /** The line that the player types. */
  inputString: string;
  /** How far the player's own name reaches before it, from the chat box's left edge. */
  speakerWidth: number;
  readonly emojiPanel: EmojiPanelState;
  readonly quickChat: QuickChatSelectionState;
}

export const newChatViewState = (): ChatViewState => ({
  cButtonHPos: -1,
  cButtonCPos: 0,
  channel: 0,
  chatTypeView: 0,
  dialoguePrompt: null,
  inputString: "",
  speakerWidth: 0,
  emojiPanel: newEmojiPanelState(),
  quickChat: newQuickChatSelectionState(),
});
