// What the game asks of the player, and what else comes and goes with the open interfaces.
import type { Sprite } from "../../rendering/sprites/sprite";
import { type ChatPrompt, newChatPrompt } from "./chatPrompt";
import type { InterfaceStackState } from "./interfaceStack";

/** Values of the stack's `inputDialogState`. */
export const InputDialog = { AMOUNT: 1, NAME: 2, ITEM_SEARCH: 3, COMMAND: 5 } as const;

/** Whether a question stands in the chat box whose answer is typed, so that a click there is for it. */
export const isAnswerTyped = ({
  fullscreenInterfaceId,
  inputDialogState,
}: InterfaceStackState): boolean =>
  // What the search for items has found can be clicked.
  inputDialogState !== 0 &&
  inputDialogState !== InputDialog.ITEM_SEARCH &&
  // Such an interface covers the question.
  fullscreenInterfaceId === -1;

/** The trading post, whose buttons let the player search all items. */
export const TRADING_POST = 24_600;

/** Stands for the pouch's question, which is the client's own. */
export const POUCH_WITHDRAW_BUTTON = 557;

/** What the player types into the chat box when the game asks for something. */
export interface PromptState extends ChatPrompt {
  amountOrNameInput: string;
  savedInt: string;
  savedString: string;
  /** Above the text; there is another one for each kind of input when this is empty. */
  inputTitle: string;
  /** The amount may pass 32 bits. */
  providingLong: boolean;
  playerCommand: number;
}

export const newPromptState = (): PromptState => ({
  ...newChatPrompt(),
  amountOrNameInput: "",
  savedInt: "",
  savedString: "",
  inputTitle: "",
  providingLong: false,
  playerCommand: 0,
});

/** What the server tells the player as he logs in. */
interface WelcomeFields {
  daysSinceRecoveryChange: number;
  unreadMessages: number;
  members: number;
  recoveryChangeToken: number;
  daysSinceLastLogin: number;
}

export interface InterfaceUpdateState {
  readonly stack: InterfaceStackState;
  readonly prompt: PromptState;
  /** Of an item that leaves the bank. */
  bankItemDragSprite: Sprite | null;
  /** The next amount is money to take from the pouch. */
  withdrawingMoneyFromPouch: boolean;
  reportAbuseInput: string;
  canMute: boolean;
  /** A button of the trading post, since that has opened. */
  buttonClicked: boolean;
  interfaceButtonAction: number;
  welcome: WelcomeFields;
}

/** The player is asked for something to type, in place of whatever else the chat box has open. */
export const isAsked = ({
  prompt,
  stack,
}: Pick<InterfaceUpdateState, "prompt" | "stack">): boolean =>
  prompt.showInput || stack.inputDialogState !== 0;

/** What it has found can be clicked. */
export const isItemSearchShown = ({
  prompt,
  stack,
}: Pick<InterfaceUpdateState, "prompt" | "stack">): boolean =>
  !prompt.showInput && stack.inputDialogState === InputDialog.ITEM_SEARCH;
