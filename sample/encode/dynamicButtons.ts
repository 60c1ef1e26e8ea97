// Dynamic buttons are drawn from parts that lie over each other. The server can change each part by its
// number, so that one button tells of many things.
import type { Painting } from "../paint/Painting";

interface At {
  readonly x: number;
  readonly y: number;
}

/** Filled boxes may be seen through, up to an opacity of 256. */
export interface Box extends At {
  readonly width: number;
  readonly height: number;
  readonly colour: number;
  readonly opacity?: number;
  readonly hollow?: boolean;
}

export type ButtonPart =
  | { readonly kind: "picture"; readonly plain: Painting; readonly hovered: Painting }
  | { readonly kind: "plate"; readonly plain: readonly Box[]; readonly hovered: readonly Box[] }
  | ({ readonly kind: "sign"; readonly painting: Painting } & At)
  | ({ readonly kind: "line" } & Omit<Box, "hollow">)
  | ({
      readonly kind: "text";
      readonly text?: string;
      readonly font: number;
      readonly colour: number;
      readonly centred?: boolean;
      readonly shadow?: boolean;
    } & At);

const OPAQUE = 256;
const NONE = -1;

/** A part as the client's data file has it; `shapeOf` answers how the file names a picture. */
export function buttonPart(part: ButtonPart, shapeOf: (painting: Painting) => unknown): object {
  switch (part.kind) {
    case "picture":
      return {
        ...BACKGROUND,
        backgroundType: "SPRITE",
        sprite: shapeOf(part.plain),
        spriteHovered: shapeOf(part.hovered),
      };
    case "plate":
      return {
        ...BACKGROUND,
        backgroundType: "RECTANGLE",
        boxes: part.plain.map(box),
        boxesHovered: part.hovered.map(box),
      };
    case "sign":
      return {
        kind: "sprite",
        ...offset(part),
        sprite: shapeOf(part.painting),
        toggledSprite: null,
      };
    case "line":
      return { kind: "line", ...measured(part) };
    case "text": {
      const { text = "", font, colour, centred = false, shadow = false } = part;
      const look = {
        textStyle: font,
        color: colour,
        toggledColor: NONE,
        centered: centred,
        shadow,
      };
      return { kind: "text", ...offset(part), text, ...look };
    }
  }
}

const BACKGROUND = {
  kind: "background",
  sprite: null,
  spriteHovered: null,
  toggledSprite: null,
  toggledSpriteHovered: null,
  boxes: null,
  boxesHovered: null,
  toggledBoxes: null,
  toggledBoxesHovered: null,
};

const offset = ({ x, y }: At) => ({ offsetX: x, offsetY: y });

const measured = ({ width, height, colour, opacity = OPAQUE, ...at }: Omit<Box, "hollow">) => ({
  ...offset(at),
  width,
  height,
  color: colour,
  opacity,
});

const box = ({ hollow = false, ...one }: Box) => ({ ...measured(one), filled: !hollow });
