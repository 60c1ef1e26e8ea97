// The calendar of the vote streak: a cell for each day, seven in a row. The last day has a great reward,
// whose cell fills the rest of its row.
import { amountColour, intToKOrMil } from "../components/numberFormat";
import { lerp, type PanelCanvas, PanelColour, type PanelStages } from "./canvasPanel";
import { centredText, cutToFit, type PanelText, textAt } from "./panelText";
import { VoteStatus, type VoteStreak, WEEK } from "./voteStreak";
import {
  CHECK,
  CLAIMED_EDGE,
  DARK_GREY,
  drawSection,
  LOADING,
  LOCK,
  STAR,
  sectionTitle,
  UNNAMED_REWARD,
} from "./voteStreakLook";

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
const LEGEND_BASELINE = CAL_Y + 15;
/** Between a mark of the legend and its word, and before the next mark. */
const MARK_ROOM = 11;
const MARK_GAP = 9;

const cellX = (index: number): number => GRID_X + (index % WEEK) * (DAY_W + DAY_GAP_X);
const cellY = (index: number): number => GRID_Y + Math.trunc(index / WEEK) * (DAY_H + DAY_GAP_Y);
const cellSpan = (index: number, days: number): number =>
  index === days - 1 ? WEEK - (index % WEEK) : 1;
const cellWidth = (span: number): number => span * (DAY_W + DAY_GAP_X) - DAY_GAP_X;

// ── What is drawn in each frame. ──

/** `legend` has the words that the marks stand before. */
export function drawCalendar(
  canvas: PanelCanvas,
  state: VoteStreak,
  legend: readonly PanelText[],
): void {
  drawSection(canvas, CAL_X, CAL_Y, CAL_W, CAL_H);
  const [locked, next, claimed] = legend;
  canvas.iconWithShadow(LOCK, locked.x - MARK_ROOM, CAL_Y + 6, Grey);
  canvas.outline(next.x - MARK_ROOM, CAL_Y + 6, 8, 8, Yellow);
  canvas.iconWithShadow(CHECK, claimed.x - MARK_ROOM - 1, CAL_Y + 7, Green);
  for (let index = 0; index < state.days; index++) {
    const span = cellSpan(index, state.days);
    const x = cellX(index);
    const y = cellY(index);
    if (span >= GRAND_SPAN) drawGrandDay(canvas, state, index, x, y, cellWidth(span));
    else drawDay(canvas, state, index, x, y, cellWidth(span));
  }
}

function drawDay(
  canvas: PanelCanvas,
  state: VoteStreak,
  index: number,
  x: number,
  y: number,
  width: number,
): void {
  const isClaimed = index < state.streak;
  const isNext = index === state.streak;
  const isMilestone = state.isMilestone(index + 1);
  const openDarkness = isNext ? 90 : 120;
  canvas.inset(x, y, width, DAY_H, isClaimed ? 70 : openDarkness);
  if (isClaimed) canvas.fill(x + 1, y + 1, width - 2, DAY_H - 2, Green, 14);
  if (isNext) {
    drawNextEdge(canvas, x, y, width);
  } else if (isMilestone) {
    canvas.outline(x - 1, y - 1, width + 2, DAY_H + 2, isClaimed ? CLAIMED_EDGE : Orange);
  }

  const { icon } = state.rewards[index];
  const iconX = x + ((width - ICON_SIZE) >> 1);
  if (isClaimed) canvas.spriteWithOpacity(icon, iconX, y + 2, 110);
  else if (isNext || isMilestone) canvas.sprite(icon, iconX, y + 2);
  else canvas.spriteWithOpacity(icon, iconX, y + 2, 190);

  canvas.fill(x + 1, y + STRIP_Y, width - 2, 1, PanelColour.EdgeDark);
  canvas.fill(x + 1, y + STRIP_Y + 1, width - 2, STRIP_H - 1, PanelColour.Black, 90);
  if (isNext) return;
  if (isClaimed) canvas.iconWithShadow(CHECK, x + 3, y + 37, Green);
  else canvas.iconWithShadow(LOCK, x + 3, y + 37, isMilestone ? Orange : DARK_GREY);
  if (isMilestone) {
    canvas.iconWithShadow(STAR, x + width - 10, y + 37, isClaimed ? CLAIMED_STAR : Yellow);
  }
}

function drawNextEdge(canvas: PanelCanvas, x: number, y: number, width: number): void {
  const colour = lerp(Orange, Yellow, canvas.pulse);
  canvas.outline(x - 1, y - 1, width + 2, DAY_H + 2, colour);
  canvas.outline(x, y, width, DAY_H, colour);
}

function drawGrandDay(
  canvas: PanelCanvas,
  state: VoteStreak,
  index: number,
  x: number,
  y: number,
  width: number,
): void {
  const isClaimed = index < state.streak;
  canvas.inset(x, y, width, DAY_H, isClaimed ? 70 : 110);
  canvas.fill(x + 1, y + 1, width - 2, DAY_H - 2, isClaimed ? Green : Orange, isClaimed ? 14 : 12);
  if (index === state.streak) drawNextEdge(canvas, x, y, width);
  else canvas.outline(x - 1, y - 1, width + 2, DAY_H + 2, isClaimed ? CLAIMED_EDGE : Orange);

  const { icon } = state.rewards[index];
  canvas.inset(x + 5, y + 5, ICON_SIZE + 4, ICON_SIZE + 4, 120);
  if (isClaimed) canvas.spriteWithOpacity(icon, x + 7, y + 7, 110);
  else canvas.sprite(icon, x + 7, y + 7);
  if (isClaimed) canvas.iconWithShadow(CHECK, x + width - 13, y + 6, Green);
  else canvas.iconWithShadow(STAR, x + width - 12, y + 5, Yellow);
}

// ── The texts. ──

/** The words of the legend, from the right to the left. */
export function legendTexts({ fonts: { small } }: PanelStages): PanelText[] {
  let end = LEGEND_END;
  const word = (text: string, colour: number) => {
    const x = end - small.measure(text);
    end = x - MARK_ROOM - MARK_GAP;
    return textAt(small, text, x, LEGEND_BASELINE, colour);
  };
  return [word("Locked", Grey), word("Next", Yellow), word("Claimed", Green)];
}

export function calendarTexts(state: VoteStreak, stages: PanelStages): PanelText[] {
  const { bold, small } = stages.fonts;
  const title = sectionTitle(bold, "Reward Calendar", CAL_X, CAL_Y);
  if (state.days === 0) return [title, centredText(small, LOADING, 337, 169, Orange)];
  const days = Array.from({ length: state.days }, (_, index) => {
    const isGrand = cellSpan(index, state.days) >= GRAND_SPAN;
    return isGrand ? grandDayTexts(state, index, stages) : dayTexts(state, index, stages);
  });
  return [title, ...days.flat()];
}

function dayTexts(state: VoteStreak, index: number, stages: PanelStages): PanelText[] {
  const { small } = stages.fonts;
  const x = cellX(index);
  const width = cellWidth(cellSpan(index, state.days));
  const isClaimed = index < state.streak;
  const isNext = index === state.streak;
  const nextLabel = state.status === VoteStatus.Ready ? "Claim" : "Next";
  const label = isNext ? nextLabel : String(index + 1);
  const lockedColour = state.isMilestone(index + 1) ? Orange : Grey;
  const openColour = isNext ? Yellow : lockedColour;
  const labelX = x + ((width - small.measure(label)) >> 1) + (isNext ? 0 : 1);
  const iconX = x + ((width - ICON_SIZE) >> 1);
  return [
    ...amountTexts(state, index, iconX, cellY(index) + 11, stages),
    textAt(small, label, labelX, cellY(index) + 44, isClaimed ? Green : openColour),
  ];
}

/** How many of an item, where it is more than one; rewards that are claimed have none. */
function amountTexts(
  state: VoteStreak,
  index: number,
  x: number,
  baseline: number,
  { fonts: { small } }: PanelStages,
): PanelText[] {
  const { amount } = state.rewards[index];
  if (amount <= 1 || index < state.streak) return [];
  return [textAt(small, intToKOrMil(amount), x, baseline, amountColour(amount))];
}

function grandDayTexts(state: VoteStreak, index: number, stages: PanelStages): PanelText[] {
  const { bold, small } = stages.fonts;
  const x = cellX(index);
  const y = cellY(index);
  const room = cellWidth(cellSpan(index, state.days)) - 66;
  const isClaimed = index < state.streak;
  const name = stages.itemName(state.rewards[index].itemId) ?? UNNAMED_REWARD;
  const openColour = index === state.streak ? Yellow : Grey;
  const day = `Day ${index + 1} - ${grandDayState(state, index)}`;
  return [
    ...amountTexts(state, index, x + 7, y + 16, stages),
    textAt(bold, cutToFit(bold, "Grand Reward", room), x + 48, y + 15, isClaimed ? Green : Orange),
    textAt(small, cutToFit(small, name, room), x + 48, y + 28, White),
    textAt(small, cutToFit(small, day, room), x + 48, y + 41, isClaimed ? Green : openColour),
  ];
}

function grandDayState({ status, streak }: VoteStreak, index: number): string {
  if (index < streak) return "claimed";
  if (index > streak) return `${index - streak + 1} to go`;
  return status === VoteStatus.Ready ? "claim it now!" : "up next!";
}
