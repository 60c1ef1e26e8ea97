// Menu rows of the money pouch.
import { abbreviateAmount, insertCommasToNumber } from "../components/numberFormat";
import { type ButtonContext, pressToggleButton } from "../menu/buttonActions";
import { InputDialog, POUCH_WITHDRAW_BUTTON } from "../state/prompts";

/**
 * Turns a chosen pouch row's opcode into its effect: a button press, a flipped display flag, a
 * chat message or an amount prompt. The handler's boolean tells the caller whether the opcode was
 * one of these, and withdrawal leaves its state in the shared `ui` for whatever reads the typed
 * amount.
 */
export const POUCH_OPCODES = {
  withdraw: 72666,
  toggle: 72667,
  priceCheck: 72668,
  examine: 72669,
  deposit: 72670,
  bags: 72671,
} as const;

export interface PouchContext extends ButtonContext {
  pushMessage(text: string): void;
}

const AMOUNT_WIDGET = 8135;
/** The components that the server is told of. */
const BUTTONS: Readonly<Partial<Record<number, number>>> = {
  [POUCH_OPCODES.priceCheck]: 27653,
  [POUCH_OPCODES.deposit]: 12,
  [POUCH_OPCODES.bags]: 15891,
};
/** Main interfaces that may stay open during a withdrawal. */
const WITHDRAW_EXEMPT: readonly number[] = [3323, 6575];

export function doPouchAction(context: PouchContext, opcode: number): boolean {
  const { panels, ui } = context;
  // Opcode 72668, for example, finds 27653 here; toggle, examine and withdraw have no entry and
  // fall through to their own branches.
  const button = BUTTONS[opcode];
  if (button !== undefined) {
    pressToggleButton(context, button);
  } else if (opcode === POUCH_OPCODES.toggle) {
    panels.coinToggle = !panels.coinToggle;
  } else if (opcode === POUCH_OPCODES.examine) {
    examine(context);
  } else if (opcode === POUCH_OPCODES.withdraw) {
    withdraw(context);
  } else {
    // An opcode from outside the pouch ends a pending withdrawal; the pouch's other rows leave the
    // flag as it is.
    ui.withdrawingMoneyFromPouch = false;
    return false;
  }
  return true;
}

function examine({ widget, pushMessage }: PouchContext): void {
  const amount = widget(AMOUNT_WIDGET)?.text ?? "";
  // BigInt throws on text such as "1,000", so a missing widget or anything but plain digits ends
  // quietly here.
  if (!/^-?\d+$/.test(amount)) return;
  const short = abbreviateAmount(BigInt(amount));
  pushMessage(
    `Your money pouch currently contains ${short} (${insertCommasToNumber(amount)}) coins.`,
  );
}

function withdraw({ pushMessage, ui }: PouchContext): void {
  const { stack } = ui;
  const { openInterfaceId } = stack;
  // Ids of 0 and below count as nothing open. A refusal still reports the opcode as handled.
  if (openInterfaceId > 0 && !WITHDRAW_EXEMPT.includes(openInterfaceId)) {
    pushMessage("Please close the interface you have open before opening another one.");
    return;
  }
  ui.prompt.inputTitle = "Enter amount of coins to withdraw:";
  ui.prompt.amountOrNameInput = "";
  ui.prompt.showInput = false;
  ui.prompt.providingLong = false;
  ui.interfaceButtonAction = POUCH_WITHDRAW_BUTTON;
  ui.withdrawingMoneyFromPouch = true;
  stack.inputDialogState = InputDialog.AMOUNT;
  stack.inputTaken = true;
}
