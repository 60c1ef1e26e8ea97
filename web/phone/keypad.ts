// The keypad of a phone's screen: how it is drawn, and what its keys type.
import type { KeySink } from "../../src/platform/browser/softKeyboard";
import { pinPromptLength } from "../../src/ui/chat/pinPrompt";
import { drawPinKeypad, type KeypadStatus } from "../../src/ui/phone/keypadDrawing";
import { KEYPAD_BACKSPACE, KEYPAD_ENTER, keypadKeyAt } from "../../src/ui/phone/pinKeypad";
import type { Host } from "../host";
import type { Phone } from "./phone";

const NONE = -1;

/** Draws the keypad while the server asks for an amount or a PIN; made once. */
export function keypadDraw(
  { fonts, screen, ui }: Pick<Host, "fonts" | "screen" | "ui">,
  phone: Phone,
): () => void {
  const { prompt } = ui;
  const status: KeypadStatus = {
    get text() {
      return prompt.amountOrNameInput;
    },
    get pinLength() {
      return pinPromptLength(prompt.inputTitle);
    },
  };
  return () => {
    const { keypad } = phone.mobileUiLayout();
    if (keypad) drawPinKeypad(screen.raster, keypad, fonts.bold, status);
  };
}

/** Types the key under a point and answers it, or -1 when there is none. */
export function pressKeypadAt(
  { input, menu, phone }: Pick<Host, "input" | "menu" | "phone">,
  x: number,
  y: number,
): number {
  const keypad = phone?.mobileUiLayout().keypad;
  // The menu's box lies over the keypad.
  const key = keypad && !menu.open ? keypadKeyAt(keypad, x, y) : NONE;
  if (key !== NONE) pressKey(input.uiKeySink, key);
  return key;
}

export function pressKey(sink: KeySink, key: number): void {
  if (key === KEYPAD_BACKSPACE) sink.backspace();
  else if (key === KEYPAD_ENTER) sink.enter();
  else sink.char(String.fromCharCode(key));
}
