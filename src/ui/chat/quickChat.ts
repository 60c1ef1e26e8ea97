// Ready-made lines in place of the chat's own: a menu of categories, one of topics, and the lines of a topic.
// A right-click on the player's own name, before the line that he types, opens it.
import type { Point } from "../../core/geometry";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSprite, type Sprite } from "../../rendering/sprites/sprite";
import { NO_SHADOW } from "../../rendering/text/BitmapFont";
import type { Font } from "../../rendering/text/font";
import {
  QUICK_CHAT_MENU,
  QUICK_CHAT_MESSAGE_MENU,
  QUICK_CHAT_SELECTIONS,
  type QuickChatRows,
} from "./generated/quickChatMenus";

/** Rows of the menu. */
export const QUICK_CHAT_OPEN = 1003;
export const CHAT_PANEL_CLOSE = 1004;

const NONE = -1;

/** Rows are counted from the top, -1 for none. */
export interface QuickChatSelectionState {
  open: boolean;
  /** The chosen rows of the first two columns. */
  category: number;
  topic: number;
  hoveredColumn: number;
  hoveredRow: number;
  isCloseHovered: boolean;
}

export const newQuickChatSelectionState = (): QuickChatSelectionState => ({
  open: false,
  category: NONE,
  topic: NONE,
  hoveredColumn: NONE,
  hoveredRow: NONE,
  isCloseHovered: false,
});

/** The only topic with lines. */
const LINES_OF = { category: 0, topic: 1 } as const;

/** What the columns show, from the left; columns without rows have nothing to choose. */
const columnsOf = ({ category, topic }: QuickChatSelectionState): readonly QuickChatRows[] => [
  QUICK_CHAT_MENU,
  QUICK_CHAT_SELECTIONS[category] ?? [],
  category === LINES_OF.category && topic === LINES_OF.topic ? QUICK_CHAT_MESSAGE_MENU : [],
];

// Places are counted from the chat box's top-left corner.
const COLUMNS = [
  { x: 7, width: 109, textX: 10 },
  { x: 118, width: 156, textX: 118 },
  { x: 276, width: 156, textX: 277 },
] as const;
const FIRST_ROW_Y = 25;
const ROW_HEIGHT = 14;
const BASELINE = 11;
const CLOSE_BUTTON = { x: 7, y: 7, size: 16 } as const;

const PANEL_SPRITE = 65;
const CLOSE_HOVERED_SPRITE = 66;

const DIRECTORY_COLOUR = 0x0000ff;
const KEY_COLOUR = 0x555555;
const LABEL_COLOUR = 0x000000;
const SEPARATOR_COLOUR = 0x847963;
const HOVERED_COLOUR = 0x577e45;
const SELECTED_COLOUR = 0x969777;

interface QuickChatAssets {
  readonly font: Font;
  sprite(id: number): Sprite | null;
}

export function displayQuickChat(
  raster: Raster2D,
  { font, sprite }: QuickChatAssets,
  state: QuickChatSelectionState,
  { x, y }: Point,
  hasShadow: boolean,
): void {
  for (const id of state.isCloseHovered ? [PANEL_SPRITE, CLOSE_HOVERED_SPRITE] : [PANEL_SPRITE]) {
    const picture = sprite(id);
    if (picture) drawSprite(raster, picture, x + 7, y + 7);
  }
  raster.fillRect(x + 7, y + 23, 506, 2, SEPARATOR_COLOUR);
  const shadow = hasShadow ? 0 : NO_SHADOW;
  font.drawEffect(raster, directoryOf(state), x + 45, y + 20, DIRECTORY_COLOUR, shadow);

  const chosen = [state.category, state.topic, NONE];
  columnsOf(state).forEach((rows, column) => {
    if (rows.length === 0) return;
    const place = COLUMNS[column];
    if (column > 0) raster.fillRect(x + place.x - 2, y + FIRST_ROW_Y, 2, 111, SEPARATOR_COLOUR);
    const bar = (row: number, colour: number) => {
      const top = y + FIRST_ROW_Y + row * ROW_HEIGHT;
      if (row !== NONE) raster.fillRect(x + place.x, top, place.width, ROW_HEIGHT, colour);
    };
    if (state.hoveredColumn === column) bar(state.hoveredRow, HOVERED_COLOUR);
    bar(chosen[column], SELECTED_COLOUR);
    drawRows(raster, font, rows, column, x + place.textX, y + FIRST_ROW_Y + BASELINE);
  });
}

function directoryOf({ category, topic }: QuickChatSelectionState): string {
  const path = [QUICK_CHAT_MENU[category], QUICK_CHAT_SELECTIONS[category]?.[topic]];
  return `Quick Chat${path.map((row) => (row ? ` <col=0>-> <col=ff0000>${row[1]}` : "")).join("")}`;
}

function drawRows(
  raster: Raster2D,
  font: Font,
  rows: QuickChatRows,
  column: number,
  x: number,
  y: number,
): void {
  rows.forEach(([key, label], row) => {
    const baseline = y + row * ROW_HEIGHT;
    const keyText = `${key}.`;
    // Lines end the path, and so does the last category.
    const opensMore = column === 0 ? row < rows.length - 1 : column === 1;
    font.draw(raster, keyText, x, baseline, KEY_COLOUR);
    const labelX = x + 2 + font.measure(keyText);
    const colour = column === 0 ? KEY_COLOUR : LABEL_COLOUR;
    font.draw(raster, opensMore ? `${label} ->` : label, labelX, baseline, colour);
  });
}

/** (x, y) counts from the chat box's corner. */
export const isOnCloseButton = (x: number, y: number): boolean => {
  const { size, x: left, y: top } = CLOSE_BUTTON;
  return x >= left && x <= left + size && y >= top && y <= top + size;
};

const MUTED_LINE = "I'm muted and I can only use quick chat.";

interface QuickChatPointer {
  readonly origin: Point;
  readonly pointer: Point;
  /** The left button has gone down in this tick. */
  readonly clicked: boolean;
  quickSay(line: string): void;
}

/** Follows the pointer, chooses the row that is clicked, and says its line. */
export function processQuickChatArea(
  state: QuickChatSelectionState,
  { clicked, origin, pointer, quickSay }: QuickChatPointer,
): void {
  const x = pointer.x - origin.x;
  const y = pointer.y - origin.y;
  state.isCloseHovered = isOnCloseButton(x, y);

  const columns = columnsOf(state);
  const column = COLUMNS.findIndex((place) => x >= place.x && x < place.x + place.width);
  const row = Math.floor((y - FIRST_ROW_Y) / ROW_HEIGHT);
  const chosen = columns[column]?.[row];
  state.hoveredColumn = chosen ? column : NONE;
  state.hoveredRow = chosen ? row : NONE;
  if (clicked && chosen) choose(state, column, row, quickSay);
}

/** Chooses the row with that key, in the last column that has one. Answers whether there was any. */
export function quickChatKey(
  state: QuickChatSelectionState,
  key: string,
  quickSay: QuickChatPointer["quickSay"],
): boolean {
  const columns = columnsOf(state);
  for (let column = columns.length - 1; column >= 0; column--) {
    const row = columns[column].findIndex(([rowKey]) => rowKey === key);
    if (row === -1) continue;
    choose(state, column, row, quickSay);
    return true;
  }
  return false;
}

/** A line closes them all. */
function choose(
  state: QuickChatSelectionState,
  column: number,
  row: number,
  quickSay: QuickChatPointer["quickSay"],
): void {
  if (column === 1) {
    state.topic = row;
  } else if (column === 0 && row < QUICK_CHAT_SELECTIONS.length) {
    state.category = row;
    state.topic = NONE;
  } else if (column === 2 || row === QUICK_CHAT_MENU.length - 1) {
    quickSay(column === 2 ? QUICK_CHAT_MESSAGE_MENU[row][1] : MUTED_LINE);
    state.open = false;
  }
}
