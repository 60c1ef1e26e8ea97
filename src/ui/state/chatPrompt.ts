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

export interface PromptHolders {
  readonly stack: Pick<InterfaceStackState, "inputTaken" | "inputDialogState">;
  readonly prompt: ChatPrompt;
  /** The button that the text is for. */
  interfaceButtonAction: number;
}

/** Closes any other input dialog. */
export function raisePrompt(holders: PromptHolders, action: number, caption: string): void {
  const { stack, prompt } = holders;
  holders.interfaceButtonAction = 0;
  stack.inputTaken = true;
  stack.inputDialogState = 0;
  prompt.showInput = true;
  prompt.promptInput = "";
  prompt.friendsListAction = action;
  prompt.promptMessage = caption;
}

export const CLAN_CHAT_PROMPT = "Enter a name for the clan chat:";

/** Buttons whose text follows them to the server, with what they ask. */
export const TextButton = { NOTE: 6651, CLAN_NAME: 6199, CLAN_OWNER: 6200 } as const;
const QUESTIONS: Readonly<Partial<Record<number, string>>> = {
  [TextButton.NOTE]: "Enter your note:",
  [TextButton.CLAN_NAME]: CLAN_CHAT_PROMPT,
  [TextButton.CLAN_OWNER]: "Enter the name of the new owner:",
};

/** Does nothing for a button that needs no text. */
export function askForButtonText(holders: PromptHolders, button: number): void {
  const question = QUESTIONS[button];
  if (question === undefined) return;
  raisePrompt(holders, PromptAction.NONE, question);
  holders.interfaceButtonAction = button;
}
