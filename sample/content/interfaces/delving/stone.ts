// What the windows about the floors below the inn have in common. The client's scripts put stone around
// their buttons, build their scrollbars and light up what the pointer is upon.
import { lineWidth } from "../../../encode/font";
import type { Component, Interface, Part } from "../../../encode/interfaces";
import { stoneCross, stoneFace } from "../../art/stone";
import { bold } from "../../fonts/bold";
import { fancy } from "../../fonts/fancy";
import { regular } from "../../fonts/regular";
import { small } from "../../fonts/small";
import { arranged, at, drawn, group, pixels } from "../arranged";
import { CREAM, FONTS } from "../parts";
import { CROSS, WINDOW, WINDOW_TOP } from "../window";

const [LAYER, RECTANGLE, TEXT, GRAPHIC] = [0, 3, 4, 5];
/**
 * Has the same keys as FONTS. A name picks the face to measure with here and the font the client
 * is told there, so a new font has to be added to both.
 */
const FACES = { small, regular, bold, fancy };
/**
 * The height of a text for which none is given.
 */
const LINE = 16;

export interface Writing {
  readonly id?: number;
  readonly font?: keyof typeof FACES;
  /** Black otherwise, which the client needn't be told. */
  readonly colour?: number;
  readonly shadow?: boolean;
  /** Where the text has room for more lines than one. */
  readonly width?: number;
  readonly height?: number;
  readonly option?: string;
}

/**
 * Builds a text without a place. What is undefined is left out altogether rather than passed on as
 * undefined.
 */
export function words(text: string, writing: Writing = {}): Component {
  const { id, font = "regular", colour, shadow = false, option } = writing;
  // Without a width, the text gets just the room it needs, and at least 1. A text that is to be
  // replaced later should be given a width, since the measured one fits the first text only.
  const { width = Math.max(lineWidth(FACES[font], text), 1), height = LINE } = writing;
  return {
    type: TEXT,
    ...(id !== undefined && { id }),
    ...(colour !== undefined && { colour }),
    looks: {
      text,
      font: FONTS[font],
      textShadow: shadow,
      width,
      height,
      ...(option !== undefined && { actions: [option] }),
    },
  };
}

/** Around the middle of so many pixels. */
export function centredWords(
  x: number,
  y: number,
  width: number,
  text: string,
  writing: Writing = {},
): Part {
  // Measured with the same font that words falls back on. A text of 37 in a width of 100 begins at
  // 31.5, rounded to 32. One that is wider than its room gets a negative start and sticks out on
  // both sides: 120 in 100 begins at -10.
  const left = (width - lineWidth(FACES[writing.font ?? "regular"], text)) / 2;
  return at(x + Math.round(left), y, words(text, writing));
}

/** A layer of a certain size. */
export const area = (
  x: number,
  y: number,
  width: number,
  height: number,
  parts: readonly Part[],
  options: Parameters<typeof group>[1] = {},
): Part =>
  arranged(group(parts, options), {
    x: [0, x],
    y: [0, y],
    width: pixels(width),
    height: pixels(height),
  });

/** Shows only what a script puts there. */
export const graphic = (id: number, width: number, height: number, option?: string): Component => ({
  type: GRAPHIC,
  id,
  looks: { width, height, ...(option !== undefined && { actions: [option] }) },
});

/**
 * Colour and trans are tested against undefined, so a 0 is passed on like another number.
 */
export const block = (
  width: number,
  height: number,
  colour?: number,
  { id, trans }: { readonly id?: number; readonly trans?: number } = {},
): Component => ({
  type: RECTANGLE,
  ...(id !== undefined && { id }),
  ...(colour !== undefined && { colour }),
  looks: { width, height, fill: true, ...(trans !== undefined && { trans }) },
});

/**
 * Keeps the face of each size that has been asked for, so buttons of one size, such as the three
 * doors of the gate, share a picture.
 */
const faces = new Map<string, ReturnType<typeof stoneFace>>();
function faceOf(width: number, height: number) {
  // The space keeps sizes apart: without it, 11 by 1 and 1 by 11 would both be 111.
  const size = `${width} ${height}`;
  const face = faces.get(size) ?? stoneFace(width, height);
  faces.set(size, face);
  return face;
}

export interface StoneButton {
  readonly id: number;
  readonly width: number;
  readonly height: number;
  readonly label?: string;
  readonly labelId?: number;
  readonly colour?: number;
  readonly option?: string;
}

/** What the client changes it to and from under the pointer. */
export const GOLD_TEXT = 0xcc9900;

/**
 * A layer with the face first and the label over it. The number and the option sit on the layer,
 * so they hold for the whole button. Without a label there is just the face, upon which the caller
 * can lay its own text.
 */
export function stoneButton(x: number, y: number, button: StoneButton): Part {
  const { id, width, height, label, labelId, colour = CREAM, option } = button;
  const writing: Writing = {
    font: "bold",
    colour,
    shadow: true,
    ...(labelId !== undefined && { id: labelId }),
  };
  // Face and label are placed from the button's own corner. The label is set in the middle by the
  // height of the bold letters: were that 12, a button 30 high would put it at 9.
  return area(
    x,
    y,
    width,
    height,
    [
      drawn(0, 0, faceOf(width, height)),
      ...(label === undefined
        ? []
        : [centredWords(0, Math.round((height - bold.above) / 2), width, label, writing)]),
    ],
    { id, ...(option !== undefined && { option }) },
  );
}

/**
 * Gives two parts for the same spot, the picture and over it an empty graphic that has the number
 * and answers to Close. Callers spread them into their list, at the end, so that nothing covers
 * them.
 */
export function cross(id: number): readonly Part[] {
  const [x, y] = [WINDOW.width - 24 - CROSS.left, WINDOW_TOP + 7 - CROSS.top];
  return [drawn(x, y, stoneCross[0]), at(x, y, graphic(id, CROSS.width, CROSS.height, "Close"))];
}

/**
 * The four modes and the layout size come after WINDOW is spread and so win over whatever it holds
 * under those names.
 */
export const delvingWindow = (
  id: number,
  parts: readonly Part[],
  firstPart = id + 1,
): Interface => ({
  type: LAYER,
  id,
  firstPart,
  parts,
  looks: {
    ...WINDOW,
    xMode: 0,
    yMode: 0,
    widthMode: 0,
    heightMode: 0,
    layoutWidth: WINDOW.width,
    layoutHeight: WINDOW.height,
  },
});
