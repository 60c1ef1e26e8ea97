// The dialog that asks for an amount. A letter after the digits stands for zeros: "15k" is 15,000.
import { sendAmountReply, sendPouchWithdraw } from "../../protocol/amountInput";
import type { OutboundWriter } from "../../protocol/OutboundWriter";
import { pinPromptLength } from "../chat/pinPrompt";
import {
  type InterfaceUpdateState,
  POUCH_WITHDRAW_BUTTON,
  type PromptState,
} from "../state/prompts";
import { BACKSPACE_KEY, isDigit, isEnter } from "./lineEditing";

export interface InputDialogContext {
  readonly ui: InterfaceUpdateState;
  readonly out: OutboundWriter;
}

const MAX_INT = 2_147_483_647n;
const MAX_LONG = 9_223_372_036_854_775_807n;
const MAX_DIGITS = 10;
const MAX_DIGITS_LONG = 19;

/** The letters, with the largest number that each may follow in an amount of 32 bits. */
const SUFFIXES: ReadonlyMap<string, { readonly factor: bigint; readonly cap: bigint }> = new Map([
  ["k", { factor: 1000n, cap: 2_147_000n }],
  ["m", { factor: 1_000_000n, cap: 2147n }],
  ["b", { factor: 1_000_000_000n, cap: 2n }],
  ["t", { factor: 1_000_000_000_000n, cap: 0n }],
]);

/** Their dialogs begin anew after each amount. */
const CLEARING_INTERFACES: readonly number[] = [24_600, 24_700];

export function amountDialogKey(context: InputDialogContext, key: number): void {
  const { prompt } = context.ui;
  const isPin = pinPromptLength(prompt.inputTitle) !== null;
  if (!isEnter(key)) prompt.amountOrNameInput = editAmount(prompt, key);
  else if (!answer(context)) return;
  // A PIN is nobody's business once it has been typed.
  if (!isPin) prompt.savedInt = prompt.amountOrNameInput;
  else if (isEnter(key)) prompt.amountOrNameInput = "";
}

/** Null for what is no amount, or takes more than 64 bits. */
function readAmount(text: string): bigint | null {
  const [, digits, letter = ""] = /^(\d+)([kmbt]?)$/.exec(text) ?? [];
  if (digits === undefined) return null;
  const amount = BigInt(digits) * (SUFFIXES.get(letter)?.factor ?? 1n);
  return amount <= MAX_LONG ? amount : null;
}

function editAmount({ amountOrNameInput: text, providingLong }: PromptState, key: number): string {
  if (key === BACKSPACE_KEY) return text.slice(0, -1);
  const longer = text + String.fromCharCode(key);
  if (isDigit(key)) {
    if (text.length >= (providingLong ? MAX_DIGITS_LONG : MAX_DIGITS)) return text;
    // Neither a leading zero stays, nor digits behind a letter.
    return readAmount(longer) ? longer : "";
  }
  const suffix = SUFFIXES.get(String.fromCharCode(key));
  const amount = /^\d+$/.test(text) ? readAmount(text) : null;
  if (!suffix || amount === null) return text;
  if (providingLong) return longer;
  if (amount > MAX_INT) return String(MAX_INT);
  return amount <= suffix.cap ? longer : text;
}

/** Closes the dialog, unless the amount can't be read. Answers whether to remember the text. */
function answer({ out, ui }: InputDialogContext): boolean {
  const { prompt, stack } = ui;
  stack.inputTaken = true;
  if (prompt.amountOrNameInput !== "") {
    const typed = readAmount(prompt.amountOrNameInput);
    if (typed === null) {
      prompt.amountOrNameInput = "";
      return false;
    }
    const amount = prompt.providingLong || typed <= MAX_INT ? typed : MAX_INT;
    prompt.amountOrNameInput = String(amount);
    if (ui.interfaceButtonAction === POUCH_WITHDRAW_BUTTON && ui.withdrawingMoneyFromPouch) {
      sendPouchWithdraw(out, Number(amount));
      close(ui);
      return false;
    }
    sendAmountReply(out, prompt.providingLong, amount);
    if (CLEARING_INTERFACES.includes(stack.openInterfaceId)) prompt.amountOrNameInput = "";
    prompt.inputTitle = "";
    ui.interfaceButtonAction = 0;
  }
  close(ui);
  return true;
}

function close(ui: InterfaceUpdateState): void {
  ui.stack.inputDialogState = 0;
  ui.withdrawingMoneyFromPouch = false;
}
