// The commands that show how far something has come.
import type { SpriteRef } from "../components/spriteRef";
import { type Widget, WidgetType } from "../components/widget";
import { CommandError, type CommandFields, requireWidget } from "./textCommands";

/**
 * Turns progress figures from the server into the look of bar components. The command handlers
 * read their integers from the text fields, find their component and write its progress in pixels;
 * a missing field, component or needed bar raises a CommandError. The gods' display takes another
 * path: its percentages come as arguments, a missing text component is skipped, and its pictures
 * are put into freshly replaced components.
 */
interface WidgetContext {
  widget(id: number): Widget | null;
}

export interface GodsContext extends WidgetContext {
  /** Puts a fresh component in the place of one. */
  replaceWidget(id: number): Widget;
}

/** The bar of a diary, which has no more pixels than this. */
const DIARY_WIDTH = 35;
const DIARY_FULL = 100;
const GREEN = 0x37b514;
const YELLOW = 0xd4b700;
const ORANGE_YELLOW = 0xd36500;
const LIGHT_ORANGE = 0xd45c00;
const RED = 0xd43900;

/** By how many times the whole is what is done. */
const DIARY_COLOURS: Readonly<Record<number, number>> = {
  1: YELLOW,
  2: YELLOW,
  3: ORANGE_YELLOW,
  4: LIGHT_ORANGE,
};

/** The width of the bar that a component doesn't have. */
const NO_BAR = -1;
const DAILY_LEVEL_WIDTH = 263;
const WELL_WIDGET = 101_006;
const WELL_PIXELS = 2;

const SPRITE_STORE = 1;
const SOLAMIR = { text: 144_906, picture: 144_902, item: 1042, bar: 144_904, barSprite: 1691 };
const ZERAKH = { text: 144_907, picture: 144_903, item: 1038, bar: 144_905, barSprite: 1692 };
const GOD_ZOOM = 70;
const GOD_BAR_WIDTH = 169;
const GOD_BAR_HEIGHT = 24;

export function applyDiary(context: WidgetContext, fields: CommandFields): void {
  const [id, amount, total] = fields.integers(1, 3);
  checkDivisor(DIARY_WIDTH, total);
  // Zero needs only the component, not a bar on it, and leaves the colour as it was.
  if (amount === 0) {
    requireWidget(context, id).progress = 0;
    return;
  }
  const widget = requireBar(context, id);
  widget.progressBarCompleteColour = diaryColour(amount, total);
  const tasks = amount >= total ? DIARY_FULL : amount;
  // The pixels per task are rounded down first: with 10 tasks each is worth 3, so 3 done give 9.
  // All 10 count as 100, and 100 * 3 is cut to 35, where 10 * 3 would stop at 30.
  widget.progress = Math.min(tasks * Math.trunc(DIARY_WIDTH / total), DIARY_WIDTH);
}

/**
 * The order of the tests matters: 1 of 2 is half and so yellow, 1 of 1 is green, and only then is
 * a single task red. After that 3 of 10 gives 3, orange-yellow, while 2 of 10 gives 5, which has
 * no entry and falls back to red.
 */
function diaryColour(amount: number, total: number): number {
  if (amount * 2 === total) return YELLOW;
  if (amount >= total) return GREEN;
  if (amount === 1) return RED;
  return DIARY_COLOURS[Math.trunc(total / amount)] ?? RED;
}

export function applyDaily(context: WidgetContext, fields: CommandFields): void {
  const [id, amount, total] = fields.integers(1, 3);
  const widget = requireBar(context, id);
  const width = widget.progressBarWidth;
  checkDivisor(width, total);
  if (amount <= 0) widget.progress = 0;
  else widget.progress = amount >= total ? width : (amount / total) * width;
}

/**
 * Measured against a fixed width, so the component's own bar width isn't consulted; 50 percent
 * gives 131.5.
 */
export function applyDailyLevel(context: WidgetContext, fields: CommandFields): void {
  const percentage = fields.integer(2);
  const widget = requireWidget(context, fields.integer(1));
  widget.progress = (DAILY_LEVEL_WIDTH * percentage) / 100;
}

export function applyProgressBar(context: WidgetContext, fields: CommandFields): void {
  const percentage = fields.integer(2);
  const widget = requireBar(context, fields.integer(1));
  widget.progress = (widget.progressBarWidth * percentage) / 100;
}

export function applyWellOfGoodwill(context: WidgetContext, fields: CommandFields): void {
  const amount = fields.integer(1);
  requireWidget(context, WELL_WIDGET).progress = WELL_PIXELS * amount;
}

function requireBar(context: WidgetContext, id: number): Widget {
  const widget = requireWidget(context, id);
  if (widget.progressBarWidth === NO_BAR) {
    throw new CommandError(`interface ${id} has no progress bar`);
  }
  return widget;
}

/**
 * JavaScript would carry on with Infinity or NaN, so a zero total is refused before it reaches a
 * progress value.
 */
function checkDivisor(dividend: number, divisor: number): void {
  if (divisor === 0) throw new CommandError(`${dividend} / 0 would throw`);
}

/** Shows what two gods have left, in percent: a number, a picture and a bar for each. */
export function updateGodsHitpoints(context: GodsContext, solamir: number, zerakh: number): void {
  for (const { god, left } of [
    { god: SOLAMIR, left: solamir },
    { god: ZERAKH, left: zerakh },
  ]) {
    const text = context.widget(god.text);
    if (text) text.text = `${left}%`;
    setPicture(context, god.picture, {
      kind: "itemIcon",
      item: god.item,
      count: 1,
      outline: 0,
      zoom: GOD_ZOOM,
    });
    // The picture is cut to the share that is left: 50 percent of 169 gives 84, and more than 100
    // percent is held at 169.
    setPicture(context, god.bar, {
      kind: "cut",
      store: SPRITE_STORE,
      id: god.barSprite,
      width: Math.min(Math.trunc((GOD_BAR_WIDTH * left) / 100), GOD_BAR_WIDTH),
      height: GOD_BAR_HEIGHT,
    });
  }
}

function setPicture(context: GodsContext, id: number, sprite: SpriteRef): void {
  const widget = context.replaceWidget(id);
  widget.type = WidgetType.Sprite;
  widget.disabledSprite = sprite;
  widget.enabledSprite = sprite;
}
