// The kinds of components that this world's interfaces are put together from, with their colours and
// letters.
import type { ButtonPart } from "../../encode/dynamicButtons";
import type { Component, Condition, Looks, Part } from "../../encode/interfaces";
import type { Painting } from "../../paint/Painting";
import { hollow } from "../art/windows";
import { LINE_GAP } from "../fonts/fonts";

export const INK = 0x2a1c12;
export const CREAM = 0xf3e5c6;
export const GOLD = 0xffd98c;
export const AMBER = 0xe9a857;
export const DIM = 0xa5978f;
export const WHITE = 0xfefefe;
const RED_INK = 0x7a2f1c;

const KIND = {
  layer: 0,
  grid: 2,
  rectangle: 3,
  text: 4,
  picture: 5,
  model: 6,
  hint: 8,
  colourBox: 19,
  button: 42,
  dropDown: 69,
  dynamicButton: 79,
  spell: 100,
  fortuneWheel: 150,
} as const;

export const ACTION = {
  button: 1,
  close: 3,
  toggle: 4,
  choose: 5,
  continue: 6,
  dropDown: 69,
  spell: 100,
} as const;

export const FONTS = { small: 0, regular: 1, bold: 2, fancy: 3 } as const;

/** What the scripts of components can read. */
export const READ = {
  level: (skill: number) => [1, skill],
  fullLevel: (skill: number) => [2, skill],
  experience: (skill: number) => [3, skill],
  variable: (index: number) => [5, index],
  combatLevel: [8],
  energy: [11],
  weight: [12],
  partOf: (part: number) => [14, part],
  /** After a value, whose share it takes. */
  dividedBy: (divisor: number) => [16, 20, divisor],
} as const;

export const isOn = (variable: number, value = 1): readonly Condition[] => [
  { reads: READ.variable(variable), is: "equal", value },
];

export interface Lettering {
  readonly id?: number;
  readonly font?: keyof typeof FONTS;
  readonly colour?: number;
  /** The width in which the text stands in the middle. */
  readonly centred?: number;
  readonly shadow?: boolean;
  readonly values?: Component["values"];
  readonly conditions?: readonly Condition[];
  readonly looks?: Looks;
}

export function text(words: string, lettering: Lettering = {}): Component {
  const { id, font = "regular", colour = CREAM, centred, shadow = true, looks } = lettering;
  const { values, conditions } = lettering;
  return {
    type: KIND.text,
    rise: LINE_GAP[font],
    ...(id !== undefined && { id }),
    ...(values && { values }),
    ...(conditions && { conditions }),
    looks: {
      text: words,
      font: FONTS[font],
      disabledColor: colour,
      enabledColor: colour,
      textShadow: shadow,
      width: centred ?? 0,
      centerText: centred !== undefined,
      ...looks,
    },
  };
}

/** On paper, in the middle of so many pixels. Headings are red. */
export const written = (
  words: string,
  width: number,
  { font = "regular", ...lettering }: Lettering = {},
): Component =>
  text(words, {
    font,
    colour: font === "regular" ? INK : RED_INK,
    centred: width,
    shadow: false,
    ...lettering,
  });

/** A text that answers a click, and lights up under the pointer. */
export const link = (
  words: string,
  tooltip: string,
  { width, height = 15, ...lettering }: Lettering & { width: number; height?: number },
): Component =>
  text(words, {
    ...lettering,
    looks: {
      width,
      height,
      atActionType: ACTION.button,
      tooltip,
      disabledMouseOverColor: WHITE,
      enabledMouseOverColor: WHITE,
      ...lettering.looks,
    },
  });

/** Shows its caption until the player types into it. */
export const textField = (
  id: number,
  caption: string,
  { looks, ...lettering }: Lettering & { width: number },
): Component =>
  link(caption, caption, { ...lettering, id, looks: { hasTextInput: true, ...looks } });

/** Answers clicks over something that the client draws. */
export const hotspot = (
  width: number,
  height: number,
  tooltip: string,
  { id, atActionType = ACTION.button }: { id?: number; atActionType?: number } = {},
): Component =>
  // There are no letters to make room for.
  ({
    ...text("", {
      ...(id !== undefined && { id }),
      looks: { width, height, atActionType, tooltip },
    }),
    rise: 0,
  });

/** Shown while the pointer is on a component whose `hoverType` names it. */
export const hint = (id: number, ...lines: readonly string[]): Component => ({
  type: KIND.hint,
  id,
  looks: { text: lines.join("\n") },
});

/** Told only to the client, which draws from it. */
export const unseen = (id: number): Component => text("", { id, looks: { realHide: true } });

/** The client draws and turns it. */
export const fortuneWheel = (id: number): Component => ({
  type: KIND.fortuneWheel,
  id,
  looks: { width: 214, height: 214 },
});

export interface PictureOptions {
  readonly id?: number;
  /** Shown in its place while all conditions hold. */
  readonly lit?: Painting;
  readonly conditions?: readonly Condition[];
  readonly looks?: Looks;
}

export function picture(painting: Painting, options: PictureOptions = {}): Component {
  const { id, lit, conditions, looks } = options;
  return {
    type: KIND.picture,
    ...(id !== undefined && { id }),
    ...(conditions && { conditions }),
    pictures: { disabledSprite: painting, ...(lit && { enabledSprite: lit }) },
    looks: { width: painting.width, height: painting.height, ...looks },
  };
}

export const layer = (
  width: number,
  height: number,
  parts: readonly Part[],
  looks: Looks & { readonly id?: number } = {},
): Component => {
  const { id, ...others } = looks;
  return {
    type: KIND.layer,
    ...(id !== undefined && { id }),
    parts,
    looks: { width, height, ...others },
  };
};

export interface ButtonOptions {
  readonly id?: number;
  readonly tooltip?: string;
  /** In place of the tooltip, for buttons that tell the server which of their options it was. */
  readonly option?: string;
  readonly looks?: Looks;
}

/** A button with a picture for itself and one for the pointer upon it. */
export const button = (
  [plain, hovered]: readonly [Painting, Painting],
  label: string,
  { id, tooltip, option, looks }: ButtonOptions,
): Component => ({
  type: KIND.button,
  ...(id !== undefined && { id }),
  pictures: { sprite1: plain, sprite2: hovered },
  looks: {
    width: plain.width,
    height: plain.height,
    atActionType: ACTION.button,
    ...(tooltip !== undefined && { tooltip }),
    ...(option !== undefined && { actions: [option] }),
    text: label,
    font: FONTS.regular,
    centerText: true,
    disabledColor: CREAM,
    messageOffsetX: plain.width >> 1,
    messageOffsetY: (plain.height >> 1) + 5,
    ...looks,
  },
});

export interface GridOptions {
  readonly id: number;
  readonly columns: number;
  readonly rows: number;
  readonly gap?: readonly [number, number];
  readonly slotPictures?: Component["slotPictures"];
  readonly looks?: Looks;
}

/** Drawn from parts that the server can change one by one. */
export const dynamicButton = (
  id: number,
  [width, height]: readonly [number, number],
  tooltip: string,
  drawnFrom: readonly ButtonPart[],
  spares: readonly Painting[] = [],
): Component => ({
  type: KIND.dynamicButton,
  id,
  drawnFrom,
  spares,
  looks: { width, height, atActionType: ACTION.button, tooltip },
});

/** Slots for items, 32 pixels either way. */
export const grid = ({
  id,
  columns,
  rows,
  gap = [0, 0],
  slotPictures,
  looks,
}: GridOptions): Component => ({
  type: KIND.grid,
  id,
  ...(slotPictures && { slotPictures }),
  looks: {
    width: columns,
    height: rows,
    invLength: columns * rows,
    invSpritePadX: gap[0],
    invSpritePadY: gap[1],
    ...looks,
  },
});

export const model = (id: number, width: number, height: number, looks: Looks = {}): Component => ({
  type: KIND.model,
  id,
  looks: { width, height, disabledAnimation: -1, enabledAnimation: -1, ...looks },
});

const ITEM_MEDIA = 4;

/** The model of an item as it is worn. */
export const itemModel = (
  id: number,
  item: number,
  width: number,
  height: number,
  looks: Looks = {},
): Component =>
  model(id, width, height, { disabledMediaType: ITEM_MEDIA, disabledMedia: item, ...looks });

const boxFrames = new Map<number, Painting>();

/** Shows a colour that the client puts there. */
export function colourBox(id: number, size: number): Component {
  const frame = boxFrames.get(size) ?? hollow(size + 4, size + 4);
  boxFrames.set(size, frame);
  return {
    type: KIND.colourBox,
    id,
    pictures: { sprite1: frame },
    looks: { width: size, height: size },
  };
}

export const spell = (id: number, looks: Looks): Component => ({ type: KIND.spell, id, looks });

export const rectangle = (
  width: number,
  height: number,
  colour: number,
  looks: Looks = {},
): Component => ({
  type: KIND.rectangle,
  looks: { width, height, fill: true, disabledColor: colour, enabledColor: colour, ...looks },
});

export const dropDown = (
  id: number,
  kind: string | null,
  options: readonly string[],
  {
    width,
    selected = options[0],
    columns = 1,
  }: { width: number; selected?: string; columns?: 1 | 2 },
): Component => ({
  type: KIND.dropDown,
  id,
  looks: {
    atActionType: ACTION.dropDown,
    width,
    height: 20,
    dropDown: {
      open: false,
      splits: columns === 2,
      width,
      height: Math.ceil(options.length / columns) * 14 + 10,
      options,
      selected,
      kind,
    },
  },
});
