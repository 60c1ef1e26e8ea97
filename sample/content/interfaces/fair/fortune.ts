// The wheel of fortune.
import { buttonPair } from "../../art/windows";
import { AMBER, button, fortuneWheel, text } from "../parts";
import { WINDOW, windowOf } from "../window";

export const FORTUNE = 164_000;
export const FORTUNE_WHEEL = 164_001;
export const TURN = 164_002;
export const FORTUNE_SAYS = 164_003;
/**
 * Also written on the button, so the label follows a change here.
 */
export const PRICE_OF_TURN = 10;

const wide = buttonPair(140, 24);

/**
 * The numbers taken from the window's width are the widths of what is centred: 214 for the wheel
 * and 140 for the button, the latter the same as in its pair of pictures.
 */
export const fortuneWindow = windowOf(
  { id: FORTUNE, firstPart: 164_010, title: "The Wheel of Fortune" },
  [
    [(WINDOW.width - 214) / 2, 64, fortuneWheel(FORTUNE_WHEEL)],
    [
      (WINDOW.width - 140) / 2,
      299,
      button(wide, `Turn it: ${PRICE_OF_TURN} coins`, { id: TURN, tooltip: "Turn" }),
    ],
    [0, 281, text("", { id: FORTUNE_SAYS, font: "small", colour: AMBER, centred: WINDOW.width })],
  ],
);
