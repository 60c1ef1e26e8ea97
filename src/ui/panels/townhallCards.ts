// Shows the townhall's tasks as cards. A click turns one over; one on its padlock asks the server to keep
// the task, or to let it go.
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSpriteBlended } from "../../rendering/sprites/sprite";
import type { Font } from "../../rendering/text/font";
import type { PanelStages } from "./panelStages";
import {
  LINE_BREAK,
  TOWNHALL_STATE_ACTIVE,
  TOWNHALL_STATE_COMPLETED,
  TOWNHALL_STATE_LEVEL_LOCKED,
  type TownhallBoard,
  type TownhallTask,
} from "./townhall";

type TownhallStages = Pick<PanelStages, "fonts" | "storeSprite">;

/** The component that shows the board. */
export const TOWNHALL_TASK_CONTAINER_ID = 163020;

/** One card for each difficulty. */
const CARD_SPRITE_BASE = 1884;
const LOCK_ICON_SPRITE = 1889;
const UNLOCK_ICON_SPRITE = 1890;
const LOCKED_CARD_SPRITE = 1891;

const COLUMNS = 4;
/**
 * Two more than CARD_SIZE, which leaves a gap between neighbouring cards.
 */
const CELL_PITCH = 102;
const CARD_SIZE = 100;
const CENTRE_X = 51;
const LINE_HEIGHT = 13;
/**
 * The padlock's place counts from the card's corner. Drawing and clicks both use it, so they stay
 * together when it changes.
 */
const LOCK_X = 80;
const LOCK_Y = 6;
const LOCK_W = 16;
const LOCK_H = 12;
const BAR_X = 5;
const BAR_Y = 80;
const BAR_WIDTH = 90;
const BAR_HEIGHT = 13;

const BLACK = 0;
const WHITE = 0xffffff;
const GREEN = 0x00ff00;
const YELLOW = 0xffff00;
const BAR_COLOUR = 0xf3c265;

/**
 * The index is a task's difficulty, the same number that is added to CARD_SPRITE_BASE, so the
 * order here has to match the order of the card sprites.
 */
const DIFFICULTIES: readonly Coloured[] = [
  { text: "Easy", colour: GREEN },
  { text: "Medium", colour: YELLOW },
  { text: "Hard", colour: 0xff0000 },
  { text: "Elite", colour: 0xff00ff },
];
const UNKNOWN_DIFFICULTY: Coloured = { text: "", colour: WHITE };
const COMPLETED: Coloured = { text: "Completed!", colour: GREEN };
const LOCKED_IN: Coloured = { text: "Locked in", colour: GREEN };
const NOT_LOCKED_IN: Coloured = { text: "Not locked in", colour: YELLOW };
/**
 * The blank at the end parts it from the words that follow, as writePair adds no space of its own.
 */
const IT_IS: Coloured = { text: "It is ", colour: WHITE };
const FULL_STOP: Coloured = { text: ".", colour: WHITE };

interface Coloured {
  readonly text: string;
  readonly colour: number;
}

/** What a card says of its task's numbers and words. */
interface CardTexts {
  readonly lines: readonly string[];
  readonly percent: string;
  readonly exp: string;
  readonly points: string;
  readonly unlockLevel: string;
}

/** Made when a card is first drawn; a task's fields don't change. */
const cardTexts = new WeakMap<TownhallTask, CardTexts>();

/**
 * The key is the task object itself, so a new board with new task objects gets new texts, while
 * those of dropped tasks can be collected. `flipped`, the one field that changes, must stay out of
 * these texts. With a progress of 30 out of 40, the percentage is 3000 / 40 = 75; progress beyond
 * the goal stays at 100%.
 */
function textsOf(task: TownhallTask): CardTexts {
  let texts = cardTexts.get(task);
  if (!texts) {
    texts = {
      lines: task.description.split(LINE_BREAK),
      percent: `${Math.min(100, shareOf(task, 100))}%`,
      exp: `It awards ${task.exp} XP`,
      points: `and ${task.points} points.`,
      unlockLevel: `Townhall Level ${task.unlockLevel}`,
    };
    cardTexts.set(task, texts);
  }
  return texts;
}

/** The progress, when the task is done at `whole`. */
const shareOf = ({ progress, required }: TownhallTask, whole: number): number =>
  Math.trunc((progress * whole) / Math.max(1, required));

/**
 * Slots fill rows of four: slot 5 is in column 5 % 4 = 1 and row 1, so its card starts at (102,
 * 102).
 */
const cellX = (slot: number): number => (slot % COLUMNS) * CELL_PITCH;
const cellY = (slot: number): number => Math.trunc(slot / COLUMNS) * CELL_PITCH;

/** Draws the board with the corner of its first card at (x, y). */
export function renderTownhallBoard(
  raster: Raster2D,
  { tasks }: TownhallBoard,
  x: number,
  y: number,
  stages: TownhallStages,
): void {
  for (let slot = 0; slot < tasks.length; slot++) {
    const task = tasks[slot];
    // An empty place is skipped but keeps its cell, so later cards don't move up.
    if (!task) continue;
    const cardX = x + cellX(slot);
    const cardY = y + cellY(slot);
    if (task.state === TOWNHALL_STATE_LEVEL_LOCKED) {
      renderLockedCard(raster, task, cardX, cardY, stages);
    } else if (isOpen(task)) {
      renderTaskCard(raster, task, cardX, cardY, stages);
    }
  }
}

/**
 * Tells which cards have two sides. A task in a state other than these and the locked one is not
 * drawn, and a click on it changes nothing.
 */
const isOpen = ({ state }: TownhallTask): boolean =>
  state === TOWNHALL_STATE_ACTIVE || state === TOWNHALL_STATE_COMPLETED;

function renderLockedCard(
  raster: Raster2D,
  task: TownhallTask,
  x: number,
  y: number,
  stages: TownhallStages,
): void {
  const { small: font } = stages.fonts;
  drawPicture(raster, LOCKED_CARD_SPRITE, x, y, stages);
  write(raster, font, "LOCKED", x, y + 50);
  write(raster, font, "Unlocks at", x, y + 68);
  write(raster, font, textsOf(task).unlockLevel, x, y + 81);
}

function renderTaskCard(
  raster: Raster2D,
  task: TownhallTask,
  x: number,
  y: number,
  stages: TownhallStages,
): void {
  drawPicture(raster, CARD_SPRITE_BASE + task.difficulty, x, y, stages);
  // Only an active task has a padlock, which matches the clicks that processTownhallClick sends
  // on.
  if (task.state === TOWNHALL_STATE_ACTIVE) {
    const padlock = task.retained ? LOCK_ICON_SPRITE : UNLOCK_ICON_SPRITE;
    drawPicture(raster, padlock, x + LOCK_X, y + LOCK_Y, stages);
  }
  if (task.flipped) drawBack(raster, stages.fonts.small, task, x, y);
  else drawFront(raster, stages.fonts.small, task, x, y);
}

function drawFront(raster: Raster2D, font: Font, task: TownhallTask, x: number, y: number): void {
  const { lines, percent } = textsOf(task);
  // Baselines are at 33, 46, 59 and 72; a fifth line, at 85, would run into the bar. A description
  // whose first word has ten letters or more begins with a break, so its first line is empty.
  for (let line = 0; line < lines.length; line++) {
    write(raster, font, lines[line], x, y + 33 + LINE_HEIGHT * line);
  }
  if (task.state === TOWNHALL_STATE_COMPLETED) {
    write(raster, font, COMPLETED.text, x, y + 86, COMPLETED.colour);
    return;
  }
  // Cut to whole pixels and to the bar's width: 3 of 7 gives 270 / 7, so 38 pixels.
  const filled = Math.min(shareOf(task, BAR_WIDTH), BAR_WIDTH);
  // The order matters: the filled part covers the black ground, and the frame lies one pixel
  // outside both.
  raster.fillRect(x + BAR_X, y + BAR_Y, BAR_WIDTH, BAR_HEIGHT, BLACK);
  raster.fillRect(x + BAR_X, y + BAR_Y, filled, BAR_HEIGHT, BAR_COLOUR);
  raster.drawRect(x + BAR_X - 1, y + BAR_Y - 1, BAR_WIDTH + 2, BAR_HEIGHT + 2, BLACK);
  write(raster, font, percent, x + 2, y + 91);
}

function drawBack(raster: Raster2D, font: Font, task: TownhallTask, x: number, y: number): void {
  const { exp, points } = textsOf(task);
  // A difficulty beyond the table gives an empty word, so that only the full stop is written.
  const difficulty = DIFFICULTIES[task.difficulty] ?? UNKNOWN_DIFFICULTY;
  write(raster, font, "This task is", x, y + 32);
  writePair(raster, font, difficulty, FULL_STOP, x, y + 42);
  write(raster, font, exp, x, y + 57);
  write(raster, font, points, x, y + 67);
  if (task.state === TOWNHALL_STATE_COMPLETED) {
    write(raster, font, COMPLETED.text, x, y + 87, COMPLETED.colour);
  } else {
    writePair(raster, font, IT_IS, task.retained ? LOCKED_IN : NOT_LOCKED_IN, x, y + 87);
  }
}

/** Writes across the middle of the card at (x, ...). */
function write(
  raster: Raster2D,
  font: Font,
  text: string,
  x: number,
  baseline: number,
  colour = WHITE,
): void {
  font.drawEffectCentered(raster, text, x + CENTRE_X, baseline, colour, BLACK);
}

/** The same with a line of two colours. */
function writePair(
  raster: Raster2D,
  font: Font,
  first: Coloured,
  second: Coloured,
  x: number,
  baseline: number,
): void {
  // Both parts are centred as one line. With widths of 20 and 31, the first starts at x + 51 - 25
  // = x + 26 and the second at x + 46.
  const width = font.measure(first.text);
  const left = x + CENTRE_X - Math.trunc((width + font.measure(second.text)) / 2);
  font.drawEffect(raster, first.text, left, baseline, first.colour, BLACK);
  font.drawEffect(raster, second.text, left + width, baseline, second.colour, BLACK);
}

function drawPicture(
  raster: Raster2D,
  id: number,
  x: number,
  y: number,
  { storeSprite }: TownhallStages,
): void {
  // Asked for at each drawing, so a card without its sprite still gets its texts, and the picture
  // shows once the lookup has it.
  const sprite = storeSprite(id);
  if (sprite) drawSpriteBlended(raster, sprite, x, y);
}

/** Takes a click at (clickX, clickY) on a board that is drawn at (x, y). */
export function processTownhallClick(
  { tasks }: TownhallBoard,
  x: number,
  y: number,
  clickX: number,
  clickY: number,
  sendLock: (slot: number) => void,
): void {
  // The board's corner must be the one given to renderTownhallBoard, or clicks miss their cards.
  // The first card that is hit ends the search, even when it is locked and nothing happens.
  for (let slot = 0; slot < tasks.length; slot++) {
    const task = tasks[slot];
    const onCardX = clickX - x - cellX(slot);
    const onCardY = clickY - y - cellY(slot);
    if (!task || !isWithin(onCardX, CARD_SIZE) || !isWithin(onCardY, CARD_SIZE)) continue;
    // With the board at x = 5, a click at x = 190 is 83 into slot 1's card and 3 into its padlock.
    // On a completed card this spot turns the card over like the rest of it. Sending changes
    // nothing here: `retained` stays as it is until a new board replaces the tasks, and decoded
    // tasks start with their front up.
    const isOnLock = isWithin(onCardX - LOCK_X, LOCK_W) && isWithin(onCardY - LOCK_Y, LOCK_H);
    // The server answers with a new board.
    if (isOnLock && task.state === TOWNHALL_STATE_ACTIVE) sendLock(slot);
    else if (isOpen(task)) task.flipped = !task.flipped;
    return;
  }
}

/**
 * Both ends count, so a card takes offsets 0 to 100. That is still below the pitch of 102, so no
 * click belongs to two cards.
 */
const isWithin = (offset: number, size: number): boolean => offset >= 0 && offset <= size;
