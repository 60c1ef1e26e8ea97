/*
 * Checks where the keypad goes and which key a point belongs to. The place follows from the
 * canvas, the chat box and an interface to avoid; the keys are then found in the coordinates of
 * that finished keypad.
 */
import { expect, test } from "vitest";
import { computePinKeypad, keypadKeyAt } from "../../../src/ui/phone/pinKeypad";
import { rect } from "./rect";

const CHAT = rect(63, 3, 519, 165);

// Four rows of keys at 28 instead of 40 save 48 pixels, 230 - 182. On a canvas 360 high the tall
// keypad would end at 174 + 230 = 404, so the low one is taken. Beside an interface the canvas
// edge decides: 640 - 2 - 152 = 486.
test.each([
  ["under the chat box", [1038, 480], rect(66, 3, 519, 165), null, rect(66, 174, 152, 230), 40],
  ["with low keys on a small phone", [640, 360], CHAT, null, rect(63, 174, 152, 182), 28],
  ["in the corner without a chat box", [1038, 480], null, null, rect(4, 8, 152, 230), 40],
  [
    "beside the main interface",
    [640, 480],
    CHAT,
    rect(60, 100, 428, 279),
    rect(486, 174, 152, 230),
    40,
  ],
  ["below it", [640, 480], null, rect(0, 0, 640, 200), rect(4, 206, 152, 230), 40],
  ["out of a canvas that is too low", [640, 160], null, null, rect(4, 2, 152, 182), 28],
] as const)("the keypad stands %s", (_, [canvasWidth, canvasHeight], chat, avoid, bounds, size) => {
  const keypad = computePinKeypad({ canvasWidth, canvasHeight, chat, avoid });
  expect(keypad.bounds).toEqual(bounds);
  expect(keypad.buttonSize).toBe(size);
});

test("a point finds its key, and none between the keys", () => {
  const keypad = computePinKeypad({
    canvasWidth: 1038,
    canvasHeight: 480,
    chat: rect(66, 3, 519, 165),
    avoid: null,
  });
  expect(keypad.status).toEqual(rect(74, 182, 136, 22));
  // Keys start at (74, 212) and are 48 apart, 40 for the key and 8 for the gap. So 113 is the last
  // column of the first key and 114 belongs to none.
  const points = [
    [74, 212],
    [113, 251],
    [114, 212],
    [74, 356],
    [122, 356],
    [170, 356],
  ];
  const keys = points.map(([x, y]) => keypadKeyAt(keypad, x, y));
  expect(keys).toEqual([0x31, 0x31, -1, 8, 0x30, 13]);
});
