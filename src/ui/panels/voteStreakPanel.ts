// The panel of the daily vote streak: how far the player is, the next reward, and the calendar of all.
import type { Point } from "../../core/geometry";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSpriteBlendedPadded, type Sprite } from "../../rendering/sprites/sprite";
import { amountColour, intToKOrMil } from "../components/numberFormat";
import {
  lerp,
  PanelCanvas,
  PanelColour,
  type PanelStages,
  TITLE_BASELINE,
  TITLE_X,
} from "./canvasPanel";
import { bigNumber } from "./panelSprites";
import { centredText, cutToFit, type PanelText, textAt } from "./panelText";
import { VoteStatus, VoteStreak } from "./voteStreak";
import { calendarTexts, drawCalendar, legendTexts } from "./voteStreakCalendar";
import {
  DARK_GREY,
  drawSection,
  LOADING,
  STAR,
  sectionTitle,
  UNNAMED_REWARD,
} from "./voteStreakLook";

/** The component that shows the panel. */
export const VOTE_STREAK_CANVAS_ID = 28286;
/** The server's button, which lies over the one that the panel draws. */
const VOTE_STREAK_CLAIM_ID = 28210;

const { Black, EdgeLighter, Green, Grey, Orange, White, Yellow } = PanelColour;
const GROUND = { face: 0x8c0000, top: 0xb01818 } as const;
const PROGRESS = { face: 0x00a000, top: 0x40d040, bottom: 0x007000 } as const;

const BUTTON_SPRITE = 1144;
const BUTTON_HOVER_SPRITE = 1145;
const TICK_SPRITE = 1120;

const [HERO_X, HERO_Y, HERO_W, HERO_H] = [10, 25, 170, 121];
const [NUMBER_BOX_X, NUMBER_BOX_Y, NUMBER_BOX] = [18, 50, 62];
const NUMBER_SCALE = 3;
const FACTS_X = 88;
const [TRACK_X, TRACK_Y, TRACK_W, TRACK_H] = [20, 120, 150, 7];

const [SPOT_X, SPOT_Y, SPOT_W, SPOT_H] = [10, 151, 170, 162];
const SPOT_MIDDLE = SPOT_X + SPOT_W / 2;
const SPOT_TEXT_WIDTH = 158;
const [SHOW_X, SHOW_Y, SHOW_SIZE] = [61, 175, 68];
const [CLAIM_X, CLAIM_Y, CLAIM_W, CLAIM_H] = [20, 282, 149, 25];
const CLAIM_TEXT_WIDTH = 137;

/** All that is written, for as long as the server tells nothing new. */
interface StreakTexts {
  readonly lines: readonly PanelText[];
  readonly legend: readonly PanelText[];
  readonly streak: Sprite | null;
  readonly claim: PanelText;
  /** As the claim button shows it: without a reward there is nothing to claim, whatever the server says. */
  readonly claimStatus: VoteStreak["status"];
  readonly tooltip: string;
  /** Where the star of the next reward stands; null for none. */
  readonly starX: number | null;
}

export class VoteStreakPanel {
  private readonly canvas = new PanelCanvas();
  private readonly state = new VoteStreak();
  private texts: StreakTexts | null = null;

  render(
    raster: Raster2D,
    x: number,
    y: number,
    now: number,
    mouse: Point | null,
    stages: PanelStages,
  ): void {
    const { canvas, state } = this;
    const hasChanged = state.read(stages.widget, now);
    if (hasChanged || !this.texts) this.texts = writeTexts(state, stages);
    const { texts } = this;
    for (let index = 0; index < state.days; index++) state.rewards[index].load(stages, now);

    canvas.begin(raster, x, y, now, mouse);
    canvas.drawWindow(stages);
    this.drawStreak(texts);
    this.drawNextReward(texts);
    this.drawClaimButton(texts, stages);
    drawCalendar(canvas, state, texts.legend);
    for (const line of texts.lines) canvas.write(line);
    canvas.end();

    const claim = stages.widget(VOTE_STREAK_CLAIM_ID);
    if (claim) claim.tooltip = texts.tooltip;
  }

  private drawStreak({ streak }: StreakTexts): void {
    const { canvas } = this;
    drawSection(canvas, HERO_X, HERO_Y, HERO_W, HERO_H);
    canvas.inset(NUMBER_BOX_X, NUMBER_BOX_Y, NUMBER_BOX, NUMBER_BOX, 110);
    if (streak) {
      const x = NUMBER_BOX_X + ((NUMBER_BOX - streak.width) >> 1);
      canvas.sprite(streak, x, 56 + ((40 - streak.height) >> 1), drawSpriteBlendedPadded);
    }
    this.drawTrack();
  }

  private drawTrack(): void {
    const { canvas, state } = this;
    const { days, streak } = state;
    canvas.fill(TRACK_X - 1, TRACK_Y - 1, TRACK_W + 2, TRACK_H + 2, Black);
    canvas.fill(TRACK_X, TRACK_Y, TRACK_W, TRACK_H, GROUND.face);
    canvas.fill(TRACK_X, TRACK_Y, TRACK_W, 1, GROUND.top);
    if (days === 0) return;
    const done = Math.round((TRACK_W * streak) / days);
    canvas.fill(TRACK_X, TRACK_Y, done, TRACK_H, PROGRESS.face);
    canvas.fill(TRACK_X, TRACK_Y, done, 1, PROGRESS.top);
    canvas.fill(TRACK_X, TRACK_Y + TRACK_H - 1, done, 1, PROGRESS.bottom);
    const next = state.nextMilestone();
    for (let day = 1; day <= days; day++) {
      if (!state.isMilestone(day)) continue;
      const x = trackX(day, days);
      const aheadColour = day === next ? lerp(Orange, Yellow, canvas.pulse) : DARK_GREY;
      canvas.fill(x, TRACK_Y, 1, TRACK_H, Black);
      canvas.iconWithShadow(STAR, x - 3, TRACK_Y - 9, day <= streak ? Yellow : aheadColour);
    }
  }

  private drawNextReward({ starX }: StreakTexts): void {
    const { canvas, state } = this;
    drawSection(canvas, SPOT_X, SPOT_Y, SPOT_W, SPOT_H);
    if (state.streak >= state.days) return;
    if (starX !== null) canvas.iconWithShadow(STAR, starX, 157, Yellow);
    canvas.inset(SHOW_X, SHOW_Y, SHOW_SIZE, SHOW_SIZE, 120);
    canvas.outline(SHOW_X - 1, SHOW_Y - 1, SHOW_SIZE + 2, SHOW_SIZE + 2, this.showEdge());
    const { bigIcon } = state.rewards[state.streak];
    if (!bigIcon) return;
    const x = SHOW_X + ((SHOW_SIZE - bigIcon.width) >> 1);
    canvas.sprite(bigIcon, x, SHOW_Y + ((SHOW_SIZE - bigIcon.height) >> 1));
  }

  private showEdge(): number {
    const { canvas, state } = this;
    if (state.status === VoteStatus.Ready) return lerp(Orange, Yellow, canvas.pulse);
    return state.isMilestone(state.streak + 1) ? Orange : EdgeLighter;
  }

  private drawClaimButton(texts: StreakTexts, { storeSprite }: PanelStages): void {
    const { canvas } = this;
    const { claim, claimStatus } = texts;
    const isClaimed = claimStatus === VoteStatus.Claimed;
    const isHovered = canvas.hovering(CLAIM_X, CLAIM_Y, CLAIM_W, CLAIM_H);
    const art = storeSprite(isHovered ? BUTTON_HOVER_SPRITE : BUTTON_SPRITE);
    canvas.drawButton(art, CLAIM_X, CLAIM_Y, CLAIM_W, CLAIM_H);
    if (isClaimed) canvas.sprite(storeSprite(TICK_SPRITE), claim.x - 18, CLAIM_Y + 5);
    const isReady = claimStatus === VoteStatus.Ready;
    const idleColour = isReady ? lerp(Orange, Yellow, canvas.pulse) : claim.colour;
    canvas.write(claim, isHovered && !isClaimed ? White : idleColour);
  }
}

/** Where a day lies on the track of them all. */
const trackX = (day: number, days: number): number =>
  TRACK_X + Math.min(Math.round((TRACK_W * day) / days), TRACK_W - 1);

// ── The texts. ──

function writeTexts(state: VoteStreak, stages: PanelStages): StreakTexts {
  const { bold, small } = stages.fonts;
  const { days, reset, status, streak } = state;
  const claimStatus = streak < days ? status : VoteStatus.Unknown;
  const legend = legendTexts(stages);
  const next = nextRewardTexts(state, stages);
  return {
    lines: [
      centredText(bold, "Daily Vote Streak", TITLE_X, TITLE_BASELINE, Orange),
      ...(reset ? [textAt(small, reset, 9, 14, Orange)] : []),
      ...streakTexts(state, stages),
      ...next.lines,
      ...legend,
      ...calendarTexts(state, stages),
    ],
    legend,
    streak: bigNumber(bold, String(streak), NUMBER_SCALE),
    claim: claimText(state, claimStatus, stages),
    claimStatus,
    tooltip: claimTooltip(state),
    starX: next.starX,
  };
}

const dayUnit = (days: number): string => (days === 1 ? "day" : "days");

function streakTexts(state: VoteStreak, { fonts: { bold, small } }: PanelStages): PanelText[] {
  const { days, streak } = state;
  const texts = [
    sectionTitle(bold, "Your Streak", HERO_X, HERO_Y),
    centredText(small, dayUnit(streak), NUMBER_BOX_X + NUMBER_BOX / 2, 106, Orange),
    textAt(small, "Current streak:", FACTS_X, 61, Orange),
    textAt(bold, `${streak} ${dayUnit(streak)}`, FACTS_X, 75, Yellow),
  ];
  const next = state.nextMilestone();
  if (next !== -1) {
    const ahead = next - streak;
    const goal = ahead === 1 ? `Day ${next} (next!)` : `Day ${next} (${ahead} to go)`;
    texts.push(
      textAt(small, "Next milestone:", FACTS_X, 92, Orange),
      textAt(small, goal, FACTS_X, 105, ahead === 1 ? Yellow : White),
    );
  }
  for (let day = 1; day <= days; day++) {
    if (!state.isMilestone(day)) continue;
    const width = small.measure(String(day));
    const x = Math.min(trackX(day, days) - (width >> 1), 175 - width);
    const aheadColour = day === next ? Orange : Grey;
    texts.push(textAt(small, String(day), x, 139, day <= streak ? Yellow : aheadColour));
  }
  return texts;
}

const HEADINGS: Readonly<Record<VoteStreak["status"], string>> = {
  [VoteStatus.Unknown]: "Next Reward",
  [VoteStatus.Ready]: "Today's Reward",
  [VoteStatus.Claimed]: "Up Next",
  [VoteStatus.Vote]: "Next Reward",
};

function nextRewardTexts(
  state: VoteStreak,
  { fonts: { bold, small }, itemName }: PanelStages,
): { lines: PanelText[]; starX: number | null } {
  const heading = sectionTitle(bold, HEADINGS[state.status], SPOT_X, SPOT_Y);
  if (state.streak >= state.days) {
    return { lines: [heading, centredText(small, LOADING, SPOT_MIDDLE, 231, Orange)], starX: null };
  }
  const day = state.streak + 1;
  const { amount, itemId } = state.rewards[state.streak];
  const lines = [heading];

  // The day and its star stand beside the heading where there is room.
  const headingEnd = heading.x + bold.measure(heading.text) + 6;
  const isMilestone = state.isMilestone(day);
  let end = SPOT_X + SPOT_W - 8;
  const dayText = `Day ${day}`;
  const dayX = end - bold.measure(dayText);
  if (dayX - (isMilestone ? 11 : 0) >= headingEnd) {
    lines.push(textAt(bold, dayText, dayX, SPOT_Y + 15, Yellow));
    end = dayX - 3;
  }
  const starX = isMilestone && end - 8 >= headingEnd ? end - 8 : null;

  if (amount > 1) {
    const text = intToKOrMil(amount);
    lines.push(textAt(small, text, SHOW_X + 3, SHOW_Y + 11, amountColour(amount)));
  }
  const name = itemName(itemId) ?? UNNAMED_REWARD;
  const nameFont = bold.measure(name) <= SPOT_TEXT_WIDTH ? bold : small;
  const fitted = cutToFit(nameFont, name, SPOT_TEXT_WIDTH);
  const [status, colour] = statusLine(state, day);
  lines.push(
    centredText(nameFont, fitted, SPOT_MIDDLE, 258, White),
    centredText(small, cutToFit(small, status, SPOT_TEXT_WIDTH), SPOT_MIDDLE, 272, colour),
  );
  return { lines, starX };
}

function statusLine(state: VoteStreak, day: number): [text: string, colour: number] {
  const { days, minutesUntilClaim: minutes, status } = state;
  if (status === VoteStatus.Ready) return ["Ready to claim!", Green];
  if (status === VoteStatus.Vote) return ["Type ::vote to unlock it", Yellow];
  if (status === VoteStatus.Claimed) {
    return [minutes > 0 ? `Next claim in ${duration(minutes)}` : "Vote again to continue", Orange];
  }
  return state.isMilestone(day) ? ["Milestone reward!", Yellow] : [`Day ${day} of ${days}`, Orange];
}

function duration(minutes: number): string {
  const hours = Math.trunc(minutes / 60);
  return hours > 0 ? `${hours}h ${minutes % 60}m` : `${minutes}m`;
}

function claimText(
  { days, streak }: VoteStreak,
  status: VoteStreak["status"],
  { fonts: { bold } }: PanelStages,
): PanelText {
  const wanted = claimLabel(status, streak < days ? streak + 1 : null);
  const label = bold.measure(wanted) > CLAIM_TEXT_WIDTH ? "Claim Reward" : wanted;
  const isClaimed = status === VoteStatus.Claimed;
  const x = CLAIM_X + ((CLAIM_W - bold.measure(label)) >> 1) + (isClaimed ? 9 : 0);
  return textAt(bold, label, x, CLAIM_Y + 17, isClaimed ? Grey : Orange);
}

function claimLabel(status: VoteStreak["status"], day: number | null): string {
  if (status === VoteStatus.Claimed) return "Claimed";
  if (status === VoteStatus.Vote) return "Vote to Unlock";
  return day === null ? "Claim Reward" : `Claim Day ${day} Reward`;
}

function claimTooltip({ days, status, streak }: VoteStreak): string {
  if (status === VoteStatus.Claimed) return "Already claimed";
  if (status === VoteStatus.Vote) return "Vote with ::vote first";
  return streak < days ? `Claim Day ${streak + 1} reward` : "Claim reward";
}
