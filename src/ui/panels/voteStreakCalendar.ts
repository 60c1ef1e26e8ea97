// The calendar of the vote streak: a cell for each day, seven in a row. The last day has a great reward,
// whose cell fills the rest of its row.
import type { Font } from "../../rendering/text/font";
import { cutToFit, lerp, type PanelCanvas, PanelColour } from "./canvasPanel";
import type { PanelStages } from "./panelStages";
import { VoteStatus, type VoteStreak, WEEK } from "./voteStreak";
import {
  CHECK,
  CLAIMED_EDGE,
  DARK_GREY,
  LOADING,
  LOCK,
  paintSection,
  STAR,
  UNNAMED_REWARD,
  writeAmount,
} from "./voteStreakPieces";

/**
 * Lays out and paints the reward cells on the panel's canvas, and draws a pulsing edge around the
 * next one. paintCalendar goes through the days once and sends each index to paintDay or
 * paintGrandDay, depending on how many columns its cell spans. Both take the cell's place from
 * cellX, cellY and drawnWidth, and so does drawNextEdge, so the edge meets the painted cell
 * exactly. Indices count from 0 and the day numbers shown from 1: an index below the streak is
 * claimed, and the one equal to it is next.
 */
const { Green, Grey, Orange, White, Yellow } = PanelColour;
const CLAIMED_STAR = 0x8c8c00;

const [CAL_X, CAL_Y, CAL_W, CAL_H] = [185, 25, 305, 288];
const [GRID_X, GRID_Y] = [195, 51];
const [DAY_W, DAY_H] = [38, 46];
const DAY_GAP_X = 3;
const DAY_GAP_Y = 6;
/** The label at the foot of a cell. */
const [STRIP_Y, STRIP_H] = [35, 10];
const ICON_SIZE = 32;
/** From so many cells on there is room to say what the last reward is. */
const GRAND_SPAN = 3;

const LEGEND_END = CAL_X + CAL_W - 7;

/**
 * A cell and its gap take 41 by 52 pixels. With seven in a row, index 9 is in column 2 of row 1,
 * so it starts at x 195 + 2 * 41 = 277 and y 51 + 52 = 103.
 */
const cellX = (index: number): number => GRID_X + (index % WEEK) * (DAY_W + DAY_GAP_X);
const cellY = (index: number): number => GRID_Y + Math.trunc(index / WEEK) * (DAY_H + DAY_GAP_Y);
/**
 * Of 30 days the last has index 29 in column 1 and spans 6 columns; of 28 days it has column 6 and
 * spans just 1.
 */
const cellSpan = (index: number, days: number): number =>
  index === days - 1 ? WEEK - (index % WEEK) : 1;

/**
 * The gap after the last column isn't part of the cell: 6 columns give 6 * 41 - 3 = 243 pixels,
 * one gives 38.
 */
const drawnWidth = (index: number, days: number): number =>
  cellSpan(index, days) * (DAY_W + DAY_GAP_X) - DAY_GAP_X;

export function paintCalendar(canvas: PanelCanvas, state: VoteStreak, stages: PanelStages): void {
  const { bold, small } = stages.fonts;
  paintSection(canvas, CAL_X, CAL_Y, CAL_W, CAL_H, "Reward Calendar", bold);
  paintLegend(canvas, small);
  if (state.days === 0) canvas.writeCentred(small, LOADING, CAL_X + 152, CAL_Y + 144, Orange);
  for (let index = 0; index < state.days; index++) {
    // A last day of one or two columns is painted like the others, only wider, as paintDay also
    // asks drawnWidth.
    if (cellSpan(index, state.days) >= GRAND_SPAN) paintGrandDay(canvas, state, index, stages);
    else paintDay(canvas, state, index, small);
  }
}

/** The edge of the day whose reward is next. */
export function drawNextEdge(canvas: PanelCanvas, { days, streak }: VoteStreak): void {
  // With the whole calendar claimed there is no next cell. This also covers a calendar of 0 days.
  if (streak >= days) return;
  const x = cellX(streak);
  const y = cellY(streak);
  const width = drawnWidth(streak, days);
  const colour = lerp(Orange, Yellow, canvas.pulse);
  // Two nested outlines make an edge two pixels thick, whose outer ring lies in the gap between
  // the cells.
  canvas.outline(x - 1, y - 1, width + 2, DAY_H + 2, colour);
  canvas.outline(x, y, width, DAY_H, colour);
}

/** From the right to the left, each mark before its word. */
function paintLegend(canvas: PanelCanvas, small: Font): void {
  // The left end of what is written so far. Each word moves it left by its own width and 11 more
  // for the mark, and the 9 after a mark keep it off the next word.
  let x = LEGEND_END;
  const write = (word: string, colour: number) => {
    x -= small.measure(word);
    canvas.write(small, word, x, CAL_Y + 15, colour);
    x -= 11;
  };
  write("Locked", Grey);
  canvas.iconWithShadow(LOCK, x, CAL_Y + 6, Grey);
  x -= 9;
  write("Next", Yellow);
  canvas.outline(x, CAL_Y + 6, 8, 8, Yellow);
  x -= 9;
  write("Claimed", Green);
  canvas.iconWithShadow(CHECK, x - 1, CAL_Y + 7, Green);
}

function paintDay(canvas: PanelCanvas, state: VoteStreak, index: number, small: Font): void {
  const x = cellX(index);
  const y = cellY(index);
  const width = drawnWidth(index, state.days);
  const isClaimed = index < state.streak;
  const isNext = index === state.streak;
  const isMilestone = state.isMilestone(index + 1);
  const openDarkness = isNext ? 90 : 120;
  canvas.inset(x, y, width, DAY_H, isClaimed ? 70 : openDarkness);
  if (isClaimed) canvas.fill(x + 1, y + 1, width - 2, DAY_H - 2, Green, 14);
  // The next day gets no milestone edge here, as drawNextEdge covers the same pixels with its own.
  if (isMilestone && !isNext) {
    canvas.outline(x - 1, y - 1, width + 2, DAY_H + 2, isClaimed ? CLAIMED_EDGE : Orange);
  }

  const { icon } = state.rewards[index];
  const iconX = x + ((width - ICON_SIZE) >> 1);
  if (isClaimed) canvas.spriteWithOpacity(icon, iconX, y + 2, 110);
  else if (isNext || isMilestone) canvas.sprite(icon, iconX, y + 2);
  else canvas.spriteWithOpacity(icon, iconX, y + 2, 190);
  if (!isClaimed) writeAmount(canvas, state.rewards[index], small, iconX, y + 11);

  canvas.fill(x + 1, y + STRIP_Y, width - 2, 1, PanelColour.EdgeDark);
  canvas.fill(x + 1, y + STRIP_Y + 1, width - 2, STRIP_H - 1, PanelColour.Black, 90);
  const write = (label: string, shift: number, colour: number) => {
    const left = x + ((width - small.measure(label)) >> 1) + shift;
    canvas.write(small, label, left, y + 44, colour);
  };
  // The next day's strip holds a word in place of the number, and neither check, lock nor star.
  if (isNext) {
    write(state.status === VoteStatus.Ready ? "Claim" : "Next", 0, Yellow);
    return;
  }
  if (isClaimed) canvas.iconWithShadow(CHECK, x + 3, y + 37, Green);
  else canvas.iconWithShadow(LOCK, x + 3, y + 37, isMilestone ? Orange : DARK_GREY);
  if (isMilestone) {
    canvas.iconWithShadow(STAR, x + width - 10, y + 37, isClaimed ? CLAIMED_STAR : Yellow);
  }
  const lockedColour = isMilestone ? Orange : Grey;
  write(String(index + 1), 1, isClaimed ? Green : lockedColour);
}

function paintGrandDay(
  canvas: PanelCanvas,
  state: VoteStreak,
  index: number,
  { fonts: { bold, small }, itemName }: PanelStages,
): void {
  const x = cellX(index);
  const y = cellY(index);
  const width = drawnWidth(index, state.days);
  const reward = state.rewards[index];
  const isClaimed = index < state.streak;
  canvas.inset(x, y, width, DAY_H, isClaimed ? 70 : 110);
  canvas.fill(x + 1, y + 1, width - 2, DAY_H - 2, isClaimed ? Green : Orange, isClaimed ? 14 : 12);
  canvas.outline(x - 1, y - 1, width + 2, DAY_H + 2, isClaimed ? CLAIMED_EDGE : Orange);

  canvas.inset(x + 5, y + 5, ICON_SIZE + 4, ICON_SIZE + 4, 120);
  if (isClaimed) {
    canvas.spriteWithOpacity(reward.icon, x + 7, y + 7, 110);
    canvas.iconWithShadow(CHECK, x + width - 13, y + 6, Green);
  } else {
    canvas.sprite(reward.icon, x + 7, y + 7);
    canvas.iconWithShadow(STAR, x + width - 12, y + 5, Yellow);
    writeAmount(canvas, reward, small, x + 7, y + 16);
  }

  // Text starts 48 pixels in, past the icon's box, and is cut 18 before the right edge, where the
  // check or star stands. The narrowest grand cell, 3 columns or 120 pixels, leaves 54 for it.
  const write = (font: Font, text: string, baseline: number, colour: number) =>
    canvas.write(font, cutToFit(font, text, width - 66), x + 48, y + baseline, colour);
  const openColour = index === state.streak ? Yellow : Grey;
  const day = `Day ${index + 1} - ${grandDayState(state, index)}`;
  write(bold, "Grand Reward", 15, isClaimed ? Green : Orange);
  write(small, itemName(reward.itemId) ?? UNNAMED_REWARD, 28, White);
  write(small, day, 41, isClaimed ? Green : openColour);
}

/**
 * The count includes the grand day itself: at index 29 with a streak of 27, days 28, 29 and 30 are
 * left, so it says "3 to go".
 */
function grandDayState({ status, streak }: VoteStreak, index: number): string {
  if (index < streak) return "claimed";
  if (index > streak) return `${index - streak + 1} to go`;
  return status === VoteStatus.Ready ? "claim it now!" : "up next!";
}
