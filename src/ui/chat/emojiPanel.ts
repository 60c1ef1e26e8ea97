// The list of emoji over the chat's lines, while the player types the name of one.
import type { Point } from "../../core/geometry";
import { MouseButton, type MouseState } from "../../input/MouseState";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSpriteBlended, type Sprite } from "../../rendering/sprites/sprite";
import type { Fonts } from "../../rendering/text/fonts";
import { EMOJI_DATA, type EmojiData } from "./generated/emojiData";

export interface EmojiPanelState {
  /** The start of one or more names, in lower case; null while the panel is closed. */
  typedName: string | null;
  /** The line that was looked at last: a choice closes the panel until the line changes again. */
  lastProcessedInput: string;
}

export const newEmojiPanelState = (): EmojiPanelState => ({
  typedName: null,
  lastProcessedInput: "",
});

const EMOJI_PATTERN = /:(\w+)/g;

/** Opens or closes the panel for what the player has typed. */
export function hasEmojiCheck(state: EmojiPanelState, input: string): void {
  if (input === state.lastProcessedInput) return;
  state.lastProcessedInput = input;
  state.typedName = input.includes(":") ? unfinishedName(input) : null;
}

function unfinishedName(input: string): string | null {
  const code = [...input.matchAll(EMOJI_PATTERN)].at(-1);
  if (!code) return null;
  const next = input[code.index + code[0].length];
  if (next === " " || next === ":") return null;
  const typed = code[1].toLowerCase();
  return emojiFor(typed).length > 0 ? typed : null;
}

const emojiFor = (typed: string): readonly EmojiData[] =>
  EMOJI_DATA.filter(({ name }) => name.toLowerCase().startsWith(typed));

export interface EmojiPanelContext {
  readonly raster: Raster2D;
  readonly fonts: Fonts;
  /** The chat box's top-left corner. */
  readonly origin: Point;
  readonly mouse: Pick<MouseState, "frameClick" | "sampled">;
  emoji(name: string): Sprite | null;
  /** Adds to the line that the player types. */
  appendInput(text: string): void;
}

const BACKDROP_COLOUR = 0x000000;
const PANEL_COLOUR = 0xceba9c;
const HOVERED_COLOUR = 0xafa28a;
const PANEL = { x: 10, y: 10, width: 156, height: 110 } as const;
const BORDER = 1;
const ROWS = { x: 12, y: 12, width: 152, height: 20, step: 21 } as const;
const MAX_ROWS = 5;
const PICTURE = { x: 2, y: 2 } as const;
const NAME = { x: 20, y: 4 } as const;

/** A click on an emoji completes its name. */
export function drawEmojiPanel(context: EmojiPanelContext, state: EmojiPanelState): void {
  const typed = state.typedName;
  if (typed === null) return;
  const { fonts, mouse, origin, raster } = context;
  const { frameClick, sampled } = mouse;
  const x = origin.x + PANEL.x;
  const y = origin.y + PANEL.y;
  const { width, height } = PANEL;
  raster.fillRect(x, y, width, height, BACKDROP_COLOUR);
  raster.fillRect(x + BORDER, y + BORDER, width - 2 * BORDER, height - 2 * BORDER, PANEL_COLOUR);
  const shown = emojiFor(typed).slice(0, MAX_ROWS);
  shown.forEach(({ name }, i) => {
    const row = { x: origin.x + ROWS.x, y: origin.y + ROWS.y + i * ROWS.step };
    if (isInRow(sampled, row)) {
      raster.fillRect(row.x, row.y, ROWS.width, ROWS.height, HOVERED_COLOUR);
    }
    if (frameClick.button === MouseButton.Left && isInRow(frameClick, row)) {
      const rest = name.toLowerCase().slice(typed.length);
      if (rest !== "") context.appendInput(`${rest}: `);
      state.typedName = null;
    }
    const picture = context.emoji(name);
    if (picture) drawSpriteBlended(raster, picture, row.x + PICTURE.x, row.y + PICTURE.y);
    fonts.regular.drawTop(raster, `:${name}:`, row.x + NAME.x, row.y + NAME.y, 0);
  });
}

const isInRow = (point: Point, row: Point): boolean =>
  point.x >= row.x &&
  point.x <= row.x + ROWS.width &&
  point.y >= row.y &&
  point.y <= row.y + ROWS.height;

/** Whether the panel lies over the chat's lines at this point. */
export const isOverEmojiPanel = (
  { typedName }: EmojiPanelState,
  origin: Point,
  { x, y }: Point,
): boolean =>
  typedName !== null &&
  x >= origin.x + PANEL.x &&
  x < origin.x + PANEL.x + PANEL.width &&
  y >= origin.y + PANEL.y &&
  y < origin.y + PANEL.y + PANEL.height;
