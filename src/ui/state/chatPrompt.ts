// The prompt that takes over the chat box to ask for a line of text: a name, or a private message.
import type { InterfaceStackState } from "./interfaceStack";

/** What Enter does with the text. */
export const PromptAction = {
  NONE: 0,
  ADD_FRIEND: 1,
  DELETE_FRIEND: 2,
  PRIVATE_MESSAGE: 3,
  ADD_IGNORE: 4,
  DELETE_IGNORE: 5,
  JOIN_CLAN: 6,
  LEVEL_GOAL: 12,
  EXPERIENCE_GOAL: 13,
} as const;

export interface ChatPrompt {
  showInput: boolean;
  promptMessage: string;
  promptInput: string;
  friendsListAction: number;
  /** Who gets the private message, as a base-37 number. */
  messageRecipient: bigint;
}

export const newChatPrompt = (): ChatPrompt => ({
  showInput: false,
  promptMessage: "",
  promptInput: "",
  friendsListAction: PromptAction.NONE,
  messageRecipient: 0n,
});

interface PromptHolders {
  readonly stack: Pick<InterfaceStackState, "inputTaken" | "inputDialogState">;
  readonly prompt: ChatPrompt;
}

/** Closes any other input dialog. */
export function raisePrompt(
  { stack, prompt }: PromptHolders,
  action: number,
  caption: string,
): void {
  stack.inputTaken = true;
  stack.inputDialogState = 0;
  prompt.showInput = true;
  prompt.promptInput = "";
  prompt.friendsListAction = action;
  prompt.promptMessage = caption;
}
