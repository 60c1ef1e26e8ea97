// The dialogs that ask for a name, an item or what a command lacks.
import { sendClanJoin } from "../../protocol/chat";
import { sendCommand } from "../../protocol/command";
import type { ChatPaneScroll } from "../chat/chatScrollbar";
import { PLAYER_COMMANDS } from "../chat/generated/playerCommands";
import { InputDialog, type InterfaceUpdateState, TRADING_POST } from "../state/prompts";
import type { InputDialogContext } from "./amountDialog";
import { editLine, isEnter } from "./lineEditing";

const NAME_MAX_LENGTH = 40;
const COMMAND_MAX_LENGTH = 12;
/** A guess in a game of words is a single letter. */
const HANGMAN_COMMAND = 1;
const HANGMAN_MAX_LENGTH = 1;
const BUTTONS_WITH_QUESTIONS: readonly number[] = [1557, 1558];

/** Joins the clan chat of that name. */
export function nameDialogKey({ out, ui }: InputDialogContext, key: number): void {
  const { prompt } = ui;
  editAnswer(ui, key, NAME_MAX_LENGTH);
  if (isEnter(key)) {
    if (prompt.amountOrNameInput !== "") sendClanJoin(out, prompt.amountOrNameInput);
    close(ui);
  }
  prompt.savedString = prompt.amountOrNameInput;
}

/**
 * In each tick: from the first click on a button of the trading post on, the search for items stands in the chat
 * box. A question for an amount comes before it, and some buttons have their own question.
 */
export function followTradingPost(ui: InterfaceUpdateState): void {
  const { buttonClicked, interfaceButtonAction, stack } = ui;
  const { inputDialogState: dialog } = stack;
  if (stack.openInterfaceId !== TRADING_POST) {
    // The player has closed it, and nobody else closes its search.
    if (dialog === InputDialog.ITEM_SEARCH) close(ui);
    return;
  }
  if (dialog === InputDialog.AMOUNT) return;
  if (BUTTONS_WITH_QUESTIONS.includes(interfaceButtonAction)) return;
  const wanted = buttonClicked ? InputDialog.ITEM_SEARCH : 0;
  if (dialog === wanted) return;
  stack.inputDialogState = wanted;
  stack.inputTaken = true;
  if (buttonClicked) ui.prompt.amountOrNameInput = "";
}

/** Searches items as long as it is open. */
export function itemSearchDialogKey(
  { chatPane, ui }: Pick<InputDialogContext, "ui"> & { readonly chatPane: ChatPaneScroll },
  key: number,
): void {
  editAnswer(ui, key, NAME_MAX_LENGTH);
  if (!isEnter(key)) return;
  chatPane.totalItemResults = 0;
  ui.prompt.amountOrNameInput = "";
  ui.buttonClicked = false;
  ui.interfaceButtonAction = 0;
  close(ui);
}

/** Completes the command that the server has named. */
export function commandDialogKey({ out, ui }: InputDialogContext, key: number): void {
  const { amountOrNameInput, playerCommand } = ui.prompt;
  editAnswer(ui, key, playerCommand === HANGMAN_COMMAND ? HANGMAN_MAX_LENGTH : COMMAND_MAX_LENGTH);
  if (!isEnter(key)) return;
  const command = PLAYER_COMMANDS[playerCommand - 1];
  if (amountOrNameInput !== "" && command) sendCommand(out, command.prefix + amountOrNameInput);
  close(ui);
}

function editAnswer({ prompt, stack }: InterfaceUpdateState, key: number, maxLength: number): void {
  prompt.amountOrNameInput = editLine(prompt.amountOrNameInput, key, maxLength);
  stack.inputTaken = true;
}

function close({ stack }: InterfaceUpdateState): void {
  stack.inputDialogState = 0;
  stack.inputTaken = true;
}
