// The panel of the daily vote streak: how far the player is, the next reward, and the calendar of all.
import type { Point } from "../../core/geometry";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSpriteBlendedPadded } from "../../rendering/sprites/sprite";
import type { Font } from "../../rendering/text/font";
import { cutToFit, lerp, PANEL_HEIGHT, PANEL_WIDTH, PanelCanvas, PanelColour } from "./canvasPanel";
import { bigNumber } from "./panelSprites";
import type { PanelStages } from "./panelStages";
import { VoteStatus, VoteStreak } from "./voteStreak";
import { drawNextEdge, paintCalendar } from "./voteStreakCalendar";
import {
  DARK_GREY,
  LOADING,
  paintSection,
  STAR,
  UNNAMED_REWARD,
  writeAmount,
} from "./voteStreakPieces";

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
const STAR_Y = TRACK_Y - 9;
/**
 * Day numbers may reach 5 pixels past the track, which ends at 20 + 150 = 170.
 */
const TRACK_TEXT_END = 175;

const [SPOT_X, SPOT_Y, SPOT_W, SPOT_H] = [10, 151, 170, 162];
const SPOT_MIDDLE = SPOT_X + SPOT_W / 2;
const SPOT_TEXT_WIDTH = 158;
const [SHOW_X, SHOW_Y, SHOW_SIZE] = [61, 175, 68];
const SHOW_INSET = 2;
const [CLAIM_X, CLAIM_Y, CLAIM_W, CLAIM_H] = [20, 282, 149, 25];
const CLAIM_TEXT_WIDTH = 137;

/**
 * Keeps the still parts of the panel on a canvas of its own and paints them again only when the
 * state or the icons change. Each frame then shows that canvas and draws what pulses or follows
 * the mouse over it. What paint works out for the claim button stays in fields for the frames
 * between.
 */
export class VoteStreakPanel {
  private readonly canvas = new PanelCanvas();
  private readonly state = new VoteStreak();
  private isPainted = false;
  /**
   * This label, its x and the tooltip are set by paint and read in each frame. The empty values
   * are never shown, as the first render has to paint before it gets that far.
   */
  private claimLabel = "";
  private claimX = 0;
  private tooltip = "";

  render(
    raster: Raster2D,
    x: number,
    y: number,
    now: number,
    mouse: Point | null,
    stages: PanelStages,
  ): void {
    const { canvas, state } = this;
    canvas.look(x, y, now, mouse);
    const hasNewState = state.read(stages.widget, now);
    // Both calls are made before the test: inside it, a new state would short-circuit the
    // condition and the icons wouldn't be loaded in that frame.
    const hasNewIcons = state.loadIcons(stages, now);
    if (hasNewState || hasNewIcons || !this.isPainted) {
      // What fails half-way is tried again.
      this.isPainted = false;
      // If this throws, the flag stays false, so the next frame paints even when neither read nor
      // loadIcons reports a change again.
      this.paint(stages);
      this.isPainted = true;
    }

    // The raster is shared with its other users, so the clip is kept here and put back once the
    // glow is drawn.
    const { clipLeft, clipTop, clipRight, clipBottom } = raster;
    raster.intersectClip(x, y, x + PANEL_WIDTH, y + PANEL_HEIGHT);
    canvas.show(raster, x, y, stages);
    // Has to follow show, which would otherwise cover the glow with the still picture.
    this.drawGlow(stages);
    raster.setClip(clipLeft, clipTop, clipRight, clipBottom);

    const claim = stages.widget(VOTE_STREAK_CLAIM_ID);
    if (claim) claim.tooltip = this.tooltip;
  }

  // ── What is painted when something has changed. ──

  private paint(stages: PanelStages): void {
    const { canvas, state } = this;
    const { bold, small } = stages.fonts;
    canvas.paint("Daily Vote Streak", stages);
    if (state.reset) canvas.write(small, state.reset, 9, 14, Orange);
    this.paintStreak(stages);
    this.paintTrack(small);
    this.paintNextReward(stages);
    paintCalendar(canvas, state, stages);

    const label = claimLabel(state);
    // A label wider than 137 pixels gives way to a short one without the day, which keeps at least
    // 6 pixels free on each side of the 149 wide button.
    this.claimLabel = bold.measure(label) > CLAIM_TEXT_WIDTH ? "Claim Reward" : label;
    this.claimX = CLAIM_X + ((CLAIM_W - bold.measure(this.claimLabel)) >> 1);
    this.tooltip = claimTooltip(state);
  }

  private paintStreak({ fonts: { bold, small } }: PanelStages): void {
    const { canvas, state } = this;
    const { streak } = state;
    const unit = streak === 1 ? "day" : "days";
    paintSection(canvas, HERO_X, HERO_Y, HERO_W, HERO_H, "Your Streak", bold);
    canvas.inset(NUMBER_BOX_X, NUMBER_BOX_Y, NUMBER_BOX, NUMBER_BOX, 110);
    const number = bigNumber(bold, String(streak), NUMBER_SCALE);
    // Without a picture of the number the box stays empty, but the streak can still be read beside
    // it.
    if (number) {
      const x = NUMBER_BOX_X + ((NUMBER_BOX - number.width) >> 1);
      // Centred in the 40 pixels from y 56 on, which leaves the foot of the box to the unit.
      canvas.sprite(number, x, 56 + ((40 - number.height) >> 1), drawSpriteBlendedPadded);
    }
    canvas.writeCentred(small, unit, NUMBER_BOX_X + NUMBER_BOX / 2, 106, Orange);
    canvas.write(small, "Current streak:", FACTS_X, 61, Orange);
    canvas.write(bold, `${streak} ${unit}`, FACTS_X, 75, Yellow);
    const next = state.nextMilestone();
    // -1 means that no milestone lies ahead, and the lines about it are left out.
    if (next === -1) return;
    const ahead = next - streak;
    canvas.write(small, "Next milestone:", FACTS_X, 92, Orange);
    if (ahead === 1) canvas.write(small, `Day ${next} (next!)`, FACTS_X, 105, Yellow);
    else canvas.write(small, `Day ${next} (${ahead} to go)`, FACTS_X, 105, White);
  }

  private paintTrack(small: Font): void {
    const { canvas, state } = this;
    const { days, streak } = state;
    canvas.fill(TRACK_X - 1, TRACK_Y - 1, TRACK_W + 2, TRACK_H + 2, Black);
    canvas.fill(TRACK_X, TRACK_Y, TRACK_W, TRACK_H, GROUND.face);
    canvas.fill(TRACK_X, TRACK_Y, TRACK_W, 1, GROUND.top);
    // Without days there is only the empty track; going on would divide by zero.
    if (days === 0) return;
    // A streak of 10 in 30 days fills round(150 * 10 / 30) = 50 pixels.
    const done = Math.round((TRACK_W * streak) / days);
    canvas.fill(TRACK_X, TRACK_Y, done, TRACK_H, PROGRESS.face);
    canvas.fill(TRACK_X, TRACK_Y, done, 1, PROGRESS.top);
    canvas.fill(TRACK_X, TRACK_Y + TRACK_H - 1, done, 1, PROGRESS.bottom);

    const next = state.nextMilestone();
    // From the last day on: a number that would run into the next one is left out.
    let end = TRACK_TEXT_END;
    for (let day = days; day > 0; day--) {
      if (!state.isMilestone(day)) continue;
      const x = trackX(day, days);
      canvas.fill(x, TRACK_Y, 1, TRACK_H, Black);
      canvas.iconWithShadow(STAR, x - 3, STAR_Y, day <= streak ? Yellow : DARK_GREY);
      const width = small.measure(String(day));
      // Centred under its star, but never past the text's end. The last day's mark is at x 169, so
      // a number 14 pixels wide would start at 162 and is moved to 161.
      const textX = Math.min(x - (width >> 1), TRACK_TEXT_END - width);
      // Only the number is dropped, as the mark and star are already drawn. The end stays where it
      // is, so the next number to the left is tested against the last one written.
      if (textX + width > end) continue;
      end = textX;
      const aheadColour = day === next ? Orange : Grey;
      canvas.write(small, String(day), textX, 139, day <= streak ? Yellow : aheadColour);
    }
  }

  private paintNextReward({ fonts: { bold, small }, itemName }: PanelStages): void {
    const { canvas, state } = this;
    const heading = HEADINGS[state.status];
    paintSection(canvas, SPOT_X, SPOT_Y, SPOT_W, SPOT_H, heading, bold);
    // Has to come before rewards is read at the streak, where there may be no entry.
    if (!state.hasNext) {
      canvas.writeCentred(small, LOADING, SPOT_MIDDLE, 231, Orange);
      return;
    }
    // The streak is the number of days claimed and thus also the index of the next reward: with a
    // streak of 4, day 5 is at index 4.
    const day = state.streak + 1;
    const reward = state.rewards[state.streak];
    // The title starts 8 pixels into the section, so 14 leaves a gap of 6 behind it.
    this.writeNextDay(day, SPOT_X + 14 + bold.measure(heading), bold);

    canvas.inset(SHOW_X, SHOW_Y, SHOW_SIZE, SHOW_SIZE, 120);
    // The still edge. While a reward is ready, drawGlow draws over the same pixels in each frame.
    this.drawShowEdge(state.isMilestone(day) ? Orange : EdgeLighter);
    canvas.bigIcon(reward.icon, SHOW_X + SHOW_INSET, SHOW_Y + SHOW_INSET);
    writeAmount(canvas, reward, small, SHOW_X + 3, SHOW_Y + 11);

    const name = itemName(reward.itemId) ?? UNNAMED_REWARD;
    // A long name first gets the smaller font, and is cut only if it is too wide for that as well.
    const nameFont = bold.measure(name) <= SPOT_TEXT_WIDTH ? bold : small;
    const [status, colour] = statusLine(state, day);
    const write = (font: Font, text: string, baseline: number, textColour: number) => {
      const cut = cutToFit(font, text, SPOT_TEXT_WIDTH);
      canvas.writeCentred(font, cut, SPOT_MIDDLE, baseline, textColour);
    };
    write(nameFont, name, 258, White);
    write(small, status, 272, colour);
  }

  /** Beside the heading, as far as there is room: the day, and before it a milestone's star. */
  private writeNextDay(day: number, headingEnd: number, bold: Font): void {
    const { canvas, state } = this;
    const isMilestone = state.isMilestone(day);
    let end = SPOT_X + SPOT_W - 8;
    const x = end - bold.measure(`Day ${day}`);
    // A milestone's star needs 11 pixels, 3 of them as a gap, so the day is written only if both
    // fit. If they don't, the end stays at the right edge and the star may still find room there
    // alone.
    if (x - (isMilestone ? 11 : 0) >= headingEnd) {
      canvas.write(bold, `Day ${day}`, x, SPOT_Y + 15, Yellow);
      end = x - 3;
    }
    if (isMilestone && end - 8 >= headingEnd) {
      canvas.iconWithShadow(STAR, end - 8, SPOT_Y + 6, Yellow);
    }
  }

  private drawShowEdge(colour: number): void {
    this.canvas.outline(SHOW_X - 1, SHOW_Y - 1, SHOW_SIZE + 2, SHOW_SIZE + 2, colour);
  }

  // ── What glows, in each frame. ──

  private drawGlow(stages: PanelStages): void {
    const { canvas, state } = this;
    const { days, hasNext, status } = state;
    const colour = lerp(Orange, Yellow, canvas.pulse);
    const next = state.nextMilestone();
    // The same place as in paintTrack, so the pulsing star covers the still one.
    if (next !== -1) canvas.iconWithShadow(STAR, trackX(next, days) - 3, STAR_Y, colour);
    if (hasNext && status === VoteStatus.Ready) this.drawShowEdge(colour);
    drawNextEdge(canvas, state);
    this.drawClaimButton(colour, stages);
  }

  private drawClaimButton(glow: number, { fonts: { bold }, storeSprite }: PanelStages): void {
    const { canvas, claimLabel: label, claimX } = this;
    const { claimStatus } = this.state;
    const isHovered = canvas.hovering(CLAIM_X, CLAIM_Y, CLAIM_W, CLAIM_H);
    const art = storeSprite(isHovered ? BUTTON_HOVER_SPRITE : BUTTON_SPRITE);
    canvas.drawButton(art, CLAIM_X, CLAIM_Y, CLAIM_W, CLAIM_H);
    const baseline = CLAIM_Y + 17;
    // The tick and the label move 9 pixels to either side of the label's centred start. A claimed
    // label stays grey under the mouse, though the button's sprite still changes.
    if (claimStatus === VoteStatus.Claimed) {
      canvas.sprite(storeSprite(TICK_SPRITE), claimX - 9, CLAIM_Y + 5);
      canvas.write(bold, label, claimX + 9, baseline, Grey);
    } else {
      const idleColour = claimStatus === VoteStatus.Ready ? glow : Orange;
      canvas.write(bold, label, claimX, baseline, isHovered ? White : idleColour);
    }
  }
}

/** Where a day lies on the track of them all. */
const trackX = (day: number, days: number): number =>
  TRACK_X + Math.min(Math.round((TRACK_W * day) / days), TRACK_W - 1);

/**
 * Keyed by the status's type, so a status added there won't compile until it has a heading here.
 */
const HEADINGS: Readonly<Record<VoteStreak["status"], string>> = {
  [VoteStatus.Unknown]: "Next Reward",
  [VoteStatus.Ready]: "Today's Reward",
  [VoteStatus.Claimed]: "Up Next",
  [VoteStatus.Vote]: "Next Reward",
};

/**
 * A status that is none of the three falls through to the last line, which tells only what is
 * known of the day. A claimed one with no minutes left asks for a vote, as a wait of 0m would say
 * nothing.
 */
function statusLine(state: VoteStreak, day: number): [text: string, colour: number] {
  const { days, minutesUntilClaim: minutes, status } = state;
  if (status === VoteStatus.Ready) return ["Ready to claim!", Green];
  if (status === VoteStatus.Vote) return ["Type ::vote to unlock it", Yellow];
  if (status === VoteStatus.Claimed) {
    return [minutes > 0 ? `Next claim in ${duration(minutes)}` : "Vote again to continue", Orange];
  }
  return state.isMilestone(day) ? ["Milestone reward!", Yellow] : [`Day ${day} of ${days}`, Orange];
}

/**
 * 125 minutes give "2h 5m", 120 give "2h 0m" and 45 give "45m".
 */
function duration(minutes: number): string {
  const hours = Math.trunc(minutes / 60);
  return hours > 0 ? `${hours}h ${minutes % 60}m` : `${minutes}m`;
}

/**
 * Ready and unknown share the last line; the day is named only if there is a next reward.
 */
function claimLabel({ claimStatus, hasNext, streak }: VoteStreak): string {
  if (claimStatus === VoteStatus.Claimed) return "Claimed";
  if (claimStatus === VoteStatus.Vote) return "Vote to Unlock";
  return hasNext ? `Claim Day ${streak + 1} Reward` : "Claim Reward";
}

function claimTooltip({ hasNext, status, streak }: VoteStreak): string {
  if (status === VoteStatus.Claimed) return "Already claimed";
  if (status === VoteStatus.Vote) return "Vote with ::vote first";
  return hasNext ? `Claim Day ${streak + 1} reward` : "Claim reward";
}
