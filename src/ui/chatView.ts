// Which of its lines the chat box shows, and the buttons under it that say so.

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
}

export const newChatViewState = (): ChatViewState => ({
  cButtonHPos: -1,
  cButtonCPos: 0,
  channel: 0,
  chatTypeView: 0,
  dialoguePrompt: null,
  inputString: "",
});
