// The Delving rewards shop: a grid of what tokens buy, and the details of what the player has chosen.
import type { Widget } from "../components/widget";
import type { Cs2Runtime } from "./Cs2Runtime";
import {
  CS2_RED,
  FONT_P11_FULL,
  IF_TYPE_GRAPHIC,
  IF_TYPE_TEXT,
  SETPOS_ABS_LEFT,
  SETPOS_ABS_TOP,
  SETSIZE_ABS,
  SKILL_DELVING,
} from "./cs2Constants";
import { RAND_REWARDS, type Reward } from "./generated/randRewards";
import type { ComponentLookup } from "./scriptContext";
import { scrollbarVertical } from "./scriptScrollbar";

/**
 * Cells are created under CELLS, while GRID has the scroll size and position that the bar in
 * SCROLLBAR follows.
 */
const GRID = 79833;
const CELLS = 79834;
const SCROLLBAR = 79869;

const DESCRIPTION = 79840;
const DETAILS = 79841;
const ITEM_NAME = 79867;
const ITEM = 79868;
/** Shown until something is chosen. */
const HINT = 79859;
const PRICE = 79852;
/**
 * After a click exactly one of the two groups is shown, this one or REQUIREMENT_GROUP, so a
 * component listed in both would end up as the later call leaves it.
 */
const PRICE_GROUP = [79856, 79854, PRICE, 79853];
const REQUIREMENT = 79858;
const REQUIREMENT_GROUP = [79857, REQUIREMENT];

/** The row that trades tokens for experience. */
const RAND_REWARDS_XP_TRADE = 41;

const COLUMNS = 5;
const COLUMN_WIDTH = 60;
const ROW_HEIGHT = 67;
/** What a reward's cell is made of; the first is its highlight. */
const PIECES_PER_CELL = 5;

const HIGHLIGHT_SPRITE = 2206;
const BACK_SPRITE = 2205;
const TOKEN_SPRITE = 2184;
const SCROLLBAR_ART = [
  "scrollbar_dragger_v2,3",
  "scrollbar_dragger_v2,0",
  "scrollbar_dragger_v2,1",
  "scrollbar_dragger_v2,2",
  "scrollbar_v2,0",
  "scrollbar_v2,1",
] as const;

/** Builds the grid anew, as the player's level may have changed. */
export function randRewardsPopulate(runtime: Cs2Runtime, widget: ComponentLookup): void {
  const grid = widget(GRID);
  const cells = widget(CELLS);
  const scrollbar = widget(SCROLLBAR);
  if (!grid || !cells || !scrollbar) return;
  // Pieces get the same child indices on each build, so the old ones go first.
  runtime.ccDeleteAll(cells);
  // A last row that is only partly filled still needs its full height: 11 rewards would take 3
  // rows, 201 pixels.
  const rows = Math.ceil(RAND_REWARDS.length / COLUMNS);
  runtime.ifSetScrollSize(grid, COLUMNS * COLUMN_WIDTH, rows * ROW_HEIGHT);
  const level = runtime.statBase(SKILL_DELVING);
  for (const [row, reward] of RAND_REWARDS.entries()) {
    createCell(runtime, widget, cells, row, reward, level < reward.level);
  }
  // The bar is made anew only while the grid is at its top; a scrolled grid keeps the bar it has,
  // with the thumb where it stands.
  if (runtime.ifGetScrollY(grid) !== 0) return;
  runtime.ccDeleteAll(scrollbar);
  scrollbarVertical(runtime, scrollbar, grid, ...SCROLLBAR_ART);
}

/**
 * Makes the five pieces of one cell. Each ccCreate makes its piece the current component, and the
 * calls after it act on that piece, so they can't move past the next ccCreate.
 */
function createCell(
  runtime: Cs2Runtime,
  widget: ComponentLookup,
  cells: Widget,
  row: number,
  { cost, item }: Reward,
  levelIsTooLow: boolean,
): void {
  // Row 7 starts at child 35 and lies in the third column of the second row, at x 120 and y 67.
  const highlight = row * PIECES_PER_CELL;
  const x = COLUMN_WIDTH * (row % COLUMNS);
  const y = ROW_HEIGHT * Math.trunc(row / COLUMNS);

  runtime.ccCreate(cells, IF_TYPE_GRAPHIC, highlight);
  runtime.ccSetOp(1, runtime.ocName(item));
  // The index of the highlight is all that the click passes on; the row is worked out from it
  // again.
  runtime.ccSetOnOp(() => randRewardsClickInformation(runtime, widget, highlight));
  runtime.ccSetGraphic(HIGHLIGHT_SPRITE);
  if (levelIsTooLow) runtime.ccSetColour(CS2_RED);
  place(runtime, x, y - 1, 52, 55);
  // Hidden until the pointer is over the background, so the red of a level not reached shows only
  // then.
  runtime.ccSetHide(true);

  runtime.ccCreate(cells, IF_TYPE_GRAPHIC, highlight + 1);
  runtime.ccSetGraphic(BACK_SPRITE);
  place(runtime, x + 2, y + 1, 48, 52);
  // The background listens, as the highlight starts out hidden.
  runtime.ccSetOnMouseOver(() => hideHighlight(runtime, widget, highlight, false));
  runtime.ccSetOnMouseLeave(() => hideHighlight(runtime, widget, highlight, true));

  runtime.ccCreate(cells, IF_TYPE_GRAPHIC, highlight + 2);
  runtime.ccSetGraphic(TOKEN_SPRITE);
  runtime.ccSetColour(0xc80000);
  place(runtime, x + 5, y + 40, 12, 12);

  runtime.ccCreate(cells, IF_TYPE_TEXT, highlight + 3);
  runtime.ccSetColour(0xe2e2a2);
  runtime.ccSetTextFont(FONT_P11_FULL);
  runtime.ccSetTextShadow(true);
  runtime.ccSetTextAlign(1, 1, 0);
  runtime.ccSetText(script940(cost));
  place(runtime, x + 18, y + 40, 31, 12);

  runtime.ccCreate(cells, IF_TYPE_GRAPHIC, highlight + 4);
  runtime.ccSetObject(item, -1);
  place(runtime, x + 13, y + 9, 25, 25);
}

/**
 * Sizes and places the current component, so it must follow the ccCreate of its piece.
 */
function place(runtime: Cs2Runtime, x: number, y: number, width: number, height: number): void {
  runtime.ccSetSize(width, height, SETSIZE_ABS, SETSIZE_ABS);
  runtime.ccSetPosition(x, y, SETPOS_ABS_LEFT, SETPOS_ABS_TOP);
}

/** A price as short as the cell needs it. */
function script940(amount: number): string {
  if (amount < 0) return "";
  // 9999 is written out, 12,999 becomes 12K, and 10,000,000 is the first to become 10M. Fractions
  // are cut off, never rounded up.
  if (amount < 10_000) return String(amount);
  if (amount < 10_000_000) return `${Math.trunc(amount / 1000)}K`;
  return `${Math.trunc(amount / 1_000_000)}M`;
}

function hideHighlight(
  runtime: Cs2Runtime,
  widget: ComponentLookup,
  highlight: number,
  hide: boolean,
): void {
  const cells = widget(CELLS);
  // By the time the pointer moves, another component may be current, so ccFind has to select the
  // highlight before it is hidden or shown.
  if (cells && runtime.ccFind(cells, highlight)) runtime.ccSetHide(hide);
}

/** Tells of the reward that the player has chosen, and whether he can have it. */
function randRewardsClickInformation(
  runtime: Cs2Runtime,
  widget: ComponentLookup,
  componentIndex: number,
): void {
  // Undoes the multiplication in createCell: 35 gives row 7 again.
  const row = Math.trunc(componentIndex / PIECES_PER_CELL);
  const { cost, description, item, level } = RAND_REWARDS[row];
  const hide = (ids: readonly number[], hidden: boolean) => {
    for (const id of ids) {
      const component = widget(id);
      if (component) runtime.ifSetHide(component, hidden);
    }
  };
  const write = (id: number, text: string) => {
    const component = widget(id);
    if (component) runtime.ifSetText(component, text);
  };

  // Nothing here shows the hint again, so it stays away after the first choice.
  hide([HINT], true);
  hide([DETAILS, ITEM_NAME, ITEM], false);
  write(DESCRIPTION, description);
  write(ITEM_NAME, runtime.ocName(item));
  const model = widget(ITEM);
  if (model) runtime.ifSetObject(model, item, -1);

  const isTrade = row === RAND_REWARDS_XP_TRADE;
  // The trade row is open at any level, and its price is a rate instead of the reward's cost.
  const canHave = isTrade || runtime.statBase(SKILL_DELVING) >= level;
  hide(PRICE_GROUP, !canHave);
  hide(REQUIREMENT_GROUP, canHave);
  // Only the text of the group on show is written; the hidden one keeps what it said before.
  if (canHave) write(PRICE, isTrade ? "1 : 10xp" : String(cost));
  else write(REQUIREMENT, `Delving ${level} required`);
}
