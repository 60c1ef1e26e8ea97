// The keys on a phone's screen, for an amount or a PIN. They keep clear of the open interface, as far as
// there is room.
import { type Rectangle, rectContains, sharedArea } from "../../core/geometry";

const BUTTON = 40;
const LEAST_BUTTON_HEIGHT = 28;
const COLUMNS = 3;
const ROWS = 4;
const GAP = 8;
const PAD = 8;
/** Between the keypad and the canvas's edges. */
const MARGIN = 2;
/** Between the keypad and what it stands next to. */
const SIDE_GAP = 6;
const STATUS_HEIGHT = 22;

const WIDTH = 2 * PAD + COLUMNS * BUTTON + (COLUMNS - 1) * GAP;
const HEIGHT_WITHOUT_KEYS = 2 * PAD + STATUS_HEIGHT + ROWS * GAP;

export const KEYPAD_BACKSPACE = 8;
export const KEYPAD_ENTER = 13;

const LABELS = ["1", "2", "3", "4", "5", "6", "7", "8", "9", "Del", "0", "Ok"];
const KEYS_BY_LABEL: Readonly<Record<string, number>> = {
  Del: KEYPAD_BACKSPACE,
  Ok: KEYPAD_ENTER,
};

interface KeypadButton {
  /** A digit's character, or one of the two keys above. */
  readonly key: number;
  readonly label: string;
  readonly rect: Rectangle;
}

export interface PinKeypad {
  readonly bounds: Rectangle;
  /** Where what has been typed is shown. */
  readonly status: Rectangle;
  readonly buttons: readonly KeypadButton[];
  /** How high the keys are. */
  readonly buttonSize: number;
}

interface KeypadInput {
  readonly canvasWidth: number;
  readonly canvasHeight: number;
  /** The chat box, which the keypad stands under. */
  readonly chat: Rectangle | null;
  /** What it shouldn't cover. */
  readonly avoid: Rectangle | null;
}

/** The lower bound wins on a canvas that is too small. */
const clamp = (value: number, least: number, most: number): number =>
  Math.max(Math.min(value, most), least);

export function computePinKeypad({
  avoid,
  canvasHeight,
  canvasWidth,
  chat,
}: KeypadInput): PinKeypad {
  const anchorX = chat ? chat.x : MARGIN + 2;
  const anchorY = (chat ? chat.y + chat.height : MARGIN) + SIDE_GAP;
  const room = canvasHeight - anchorY - 2 * MARGIN;
  const buttonSize = clamp(
    Math.floor((room - HEIGHT_WITHOUT_KEYS) / ROWS),
    LEAST_BUTTON_HEIGHT,
    BUTTON,
  );
  const height = HEIGHT_WITHOUT_KEYS + ROWS * buttonSize;
  const lastX = canvasWidth - WIDTH - MARGIN;
  const lastY = canvasHeight - height - MARGIN;

  const bounds = {
    x: clamp(anchorX, MARGIN, lastX),
    y: clamp(anchorY, MARGIN, lastY),
    width: WIDTH,
    height,
  };
  if (avoid && sharedArea(bounds, avoid) > 0) {
    const sides = [avoid.x - SIDE_GAP - WIDTH, avoid.x + avoid.width + SIDE_GAP, MARGIN, lastX];
    for (const side of sides) {
      const x = clamp(side, MARGIN, lastX);
      const gain = sharedArea(bounds, avoid) - sharedArea({ ...bounds, x }, avoid);
      const isNearer = Math.abs(x - anchorX) < Math.abs(bounds.x - anchorX);
      if (gain > 0 || (gain === 0 && isNearer)) bounds.x = x;
    }
    const below = avoid.y + avoid.height + SIDE_GAP;
    if (sharedArea(bounds, avoid) > 0 && below <= lastY) bounds.y = below;
  }
  return { bounds, ...keysIn(bounds, buttonSize), buttonSize };
}

function keysIn({ x, y }: Rectangle, height: number): Pick<PinKeypad, "status" | "buttons"> {
  const left = x + PAD;
  const status = { x: left, y: y + PAD, width: WIDTH - 2 * PAD, height: STATUS_HEIGHT };
  const top = status.y + STATUS_HEIGHT + GAP;
  const buttons = LABELS.map((label, index) => ({
    key: KEYS_BY_LABEL[label] ?? label.charCodeAt(0),
    label,
    rect: {
      x: left + (index % COLUMNS) * (BUTTON + GAP),
      y: top + Math.trunc(index / COLUMNS) * (height + GAP),
      width: BUTTON,
      height,
    },
  }));
  return { status, buttons };
}

/** The key under a point, or -1. */
export const keypadKeyAt = (
  { buttons }: Pick<PinKeypad, "buttons">,
  x: number,
  y: number,
): number => buttons.find(({ rect }) => rectContains(rect, x, y))?.key ?? -1;
