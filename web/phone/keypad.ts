import { KEYPAD_BACKSPACE, KEYPAD_ENTER, keypadKeyAt } from "../../src/ui/phone/pinKeypad";
import type { Host } from "../host";

/** Types the key under a point of the canvas into the question for an amount or a PIN; -1 for no key. */
export function pressKeypadAt(
  { input, menu, phone }: Pick<Host, "input" | "menu" | "phone">,
  x: number,
  y: number,
): number {
  const keypad = phone?.mobileUiLayout().keypad;
  // The menu's box has the screen to itself.
  if (!keypad || menu.open) return -1;
  const key = keypadKeyAt(keypad, x, y);
  const { uiKeySink } = input;
  if (key === KEYPAD_BACKSPACE) uiKeySink.backspace();
  else if (key === KEYPAD_ENTER) uiKeySink.enter();
  else if (key >= 0) uiKeySink.char(String.fromCharCode(key));
  return key;
}
