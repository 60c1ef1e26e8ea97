/*
 * Checks what a text component finally writes: its lines, their places and their colours, and the
 * numbers put into them. Most component tests draw a single text through the whole interface and
 * read the lines back from a font that notes them. The number formats are called directly, with
 * values on both sides of the points where their notation changes.
 */
import { describe, expect, it } from "vitest";
import {
  formatAmount,
  formatNumberToLetter,
  groupThousandsSpaced,
  interfaceIntToString,
  intToKOrMil,
  intToKOrMilLongName,
} from "../../../src/ui/components/numberFormat";
import { substituteValues } from "../../../src/ui/drawing/textWidget";
import { drawInterface } from "../../../src/ui/drawing/widgetDraw";
import { ADVANCE, drawingOf, type Fields, layerOf, widgetOf } from "../widgetDrawing";

/** The lines of one text widget at (10, 20), as they are written. */
function written(fields: Fields, inputs: Parameters<typeof drawingOf>[1] = {}, id = 2) {
  // Colours 1 and 2 are there to be told apart: the noted colour shows which of the two looks was
  // chosen.
  const widget = widgetOf(id, { type: 4, width: 60, disabledColor: 1, enabledColor: 2, ...fields });
  const { context, font } = drawingOf([layerOf(1, [[id, 10, 20]]), widget], inputs);
  drawInterface(context.widget(1), context, 0, 0);
  // Taking off the component's top and the font's ascent puts the first line at 0, whatever the
  // font.
  return font.lines.map(([text, x, y, colour]) => [text, x, y - 20 - font.ascent, colour]);
}

describe("text widgets", () => {
  it("breaks lines one ascent apart, and centres them", () => {
    // The text contains a backslash and an n, not a real line break. Lines are centred on 10 + 60
    // / 2 = 40, and the empty one still takes a full line of height.
    const [first, empty, last] = written({ text: "ab\\n\\nc", centerText: true });
    const pitch = Number(empty[2]);
    expect(pitch).toBeGreaterThan(5);
    expect(first).toEqual(["ab", 40 - ADVANCE, 0, 1]);
    expect(last).toEqual(["c", 40 - ADVANCE / 2, 2 * pitch, 1]);
  });

  it("leaves an image its room and no more", () => {
    // A tag that is closed moves the text 14 pixels to the right, even when its number can't be
    // read and the tag is written out. One that is never closed moves nothing.
    expect(written({ text: "<img=3>Bob</img>" })).toEqual([["Bob", 24, 0, 1]]);
    expect(written({ text: "<img=x>Bob" })).toEqual([["<img=x>Bob", 24, 0, 1]]);
    expect(written({ text: "<img=3" })).toEqual([["<img=3", 10, 0, 1]]);
  });

  it("follows the player's state", () => {
    const selected = { isSelected: () => true };
    const fields = { text: "off", enabledMouseOverColor: 9 };
    expect(written({ ...fields, enabledMessage: "on" }, selected)).toEqual([["on", 10, 0, 2]]);
    // An empty message falls back to the normal text, but the enabled colour stays.
    expect(written({ ...fields, enabledMessage: "" }, selected)).toEqual([["off", 10, 0, 2]]);
    expect(written(fields, { ...selected, hovered: () => true })).toEqual([["off", 10, 0, 9]]);
    // Waiting for the server wins over the selection: both the text and the colour change back
    // from the enabled look.
    const waiting = { ...selected, awaitingServer: () => true };
    expect(written({ ...fields, atActionType: 6 }, waiting)).toEqual([
      ["Please wait...", 10, 0, 1],
    ]);
  });

  it("changes bright colours in the chat box", () => {
    // The root layer has id 1, so naming it as the back dialog makes the text count as part of the
    // chat box.
    const inChatBox = { backDialogId: () => 1 };
    const colours = [0xffff00, 0x00c000, 0x123456].map(
      (disabledColor) => written({ text: "a", disabledColor }, inChatBox)[0][3],
    );
    expect(colours).toEqual([0x0000ff, 0xffffff, 0x123456]);
  });
});

describe("values in texts", () => {
  const values = [15_000, 15_000, -1];
  const show = (text: string, id: number) =>
    substituteValues(text, widgetOf(id, {}), (_, index) => values[index] ?? 0);

  it("abbreviates the first, but not everywhere", () => {
    // %10 is read as %1 with a 0 behind it, hence 15K0, and %6 stays as it is written.
    expect(show("%1 of %2, %3 %10 %6", 100)).toBe("15K of 15000, -1 15K0 %6");
    // These ids keep the first value in full, with 5000 still among them and 5001 no longer.
    expect([4000, 5000, 12171, 5001].map((id) => show("%1", id))).toEqual([
      ...["15000", "15000", "15000", "15K"],
    ]);
  });
});

describe("numbers", () => {
  // Thousands are cut off and not rounded, so 9,999,999 becomes 9999K and not 10M. The first two
  // formats write 999,999,999 as a star, but only the first turns -1 into a question mark.
  it.each([
    [formatNumberToLetter, [-1, 9999, 10_000, 10_000_000, 999_999_999], "? 9999 10K 10M *"],
    [interfaceIntToString, [-1, 10_000_000, 999_999_999], "-1 10000000 *"],
    [intToKOrMil, [99_999, 100_000, 9_999_999, 10_000_000], "99999 100K 9999K 10M"],
  ])("%o", (format, values, texts) => {
    expect(values.map(format).join(" ")).toBe(texts);
  });

  it("writes amounts short and in full", () => {
    expect([999, 12_345, 1_234_567].map(intToKOrMilLongName)).toEqual([
      " 999",
      " <col=65535>12K <col=ffffff>(12,345)",
      " <col=65280>1 million <col=ffffff>(1,234,567)",
    ]);
    expect([1000, 100_000, 10_000_000].map(formatAmount)).toEqual([
      " <col=ffff00>1,000</col>",
      " <col=ffffff>100K (100,000)</col>",
      " <col=00ff80>10M (10,000,000)</col>",
    ]);
    // One place is kept for the sign: a space for 7, the minus for the negative number.
    expect([-123_456, 7].map(groupThousandsSpaced)).toEqual(["-123,456", " 7"]);
  });
});
