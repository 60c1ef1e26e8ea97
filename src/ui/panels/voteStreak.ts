// The daily vote streak as the server tells it: the rewards as the items of one component, how far the
// player is as the text of another.
import { INT_MAX } from "../../core/vmMath";
import { parseVmInt } from "../components/numberFormat";
import type { Widget } from "../components/widget";
import { ItemPicture } from "./panelSprites";
import type { PanelStages } from "./panelStages";

const VOTE_STREAK_STREAK_TEXT_ID = 28215;
const VOTE_STREAK_RESET_TEXT_ID = 28217;
const VOTE_STREAK_REWARDS_ID = 28222;
const VOTE_STREAK_STATE_ID = 28287;

const VOTE_STREAK_MAX_DAYS = 35;
export const WEEK = 7;
const MINUTE_MS = 60_000;

/** What the player can do about the next reward. */
export const VoteStatus = { Unknown: 0, Ready: 1, Claimed: 2, Vote: 3 } as const;
type VoteStatus = (typeof VoteStatus)[keyof typeof VoteStatus];

const STATUS_WORDS: ReadonlyMap<string, VoteStatus> = new Map([
  ["ready", VoteStatus.Ready],
  ["claimed", VoteStatus.Claimed],
  ["vote", VoteStatus.Vote],
]);

const TAGS = /<[^>]*>/g;

export class VoteStreak {
  /** By day from 0 on. */
  readonly rewards = Array.from({ length: VOTE_STREAK_MAX_DAYS }, () => new ItemPicture());
  /** How many there are. */
  days = 0;
  /** Days of the streak, which is also how many rewards the player has claimed. */
  streak = 0;
  status: VoteStatus = VoteStatus.Unknown;
  /** Until the next reward can be claimed. */
  minutesUntilClaim = 0;
  /** Null while nothing is known of it. */
  reset: string | null = null;

  private parsedState: string | null = null;
  private streakText: string | null = null;
  private resetText: string | null = null;
  /** As told: it may be more than the rewards that have arrived so far. */
  private toldStreak = 0;
  private stateDays = 0;
  private minutesLeft = 0;
  private stateMillis = 0;

  /** Answers whether anything has changed that can be seen. */
  read(widget: (id: number) => Widget | null, now: number): boolean {
    const { days, minutesUntilClaim, reset, status, streak } = this;
    const hasNewRewards = this.readRewards(widget(VOTE_STREAK_REWARDS_ID));
    this.readReset(widget(VOTE_STREAK_RESET_TEXT_ID)?.text ?? null);
    const state = widget(VOTE_STREAK_STATE_ID)?.text || null;
    if (state === null) this.readStreak(widget(VOTE_STREAK_STREAK_TEXT_ID)?.text ?? null);
    else if (state !== this.parsedState) this.readState(state, now);
    this.parsedState = state;

    const total = this.days || this.stateDays;
    this.streak = Math.max(total > 0 ? Math.min(this.toldStreak, total) : this.toldStreak, 0);
    const passed = Math.trunc((now - this.stateMillis) / MINUTE_MS);
    this.minutesUntilClaim = Math.max(this.minutesLeft - passed, 0);
    return (
      hasNewRewards ||
      days !== this.days ||
      minutesUntilClaim !== this.minutesUntilClaim ||
      reset !== this.reset ||
      status !== this.status ||
      streak !== this.streak
    );
  }

  /** Answers whether there are new ones. */
  loadIcons(stages: PanelStages, now: number): boolean {
    let hasNewIcons = false;
    for (let index = 0; index < this.days; index++) {
      if (this.rewards[index].load(stages, now)) hasNewIcons = true;
    }
    return hasNewIcons;
  }

  /** The first empty slot ends the list. */
  private readRewards(container: Widget | null): boolean {
    const { rewards } = this;
    const { inv, invStackSizes } = container ?? {};
    let hasChanged = false;
    this.days = 0;
    if (!inv) return false;
    const most = Math.min(inv.length, rewards.length);
    while (this.days < most && inv[this.days] > 0) {
      const amount = invStackSizes?.[this.days] ?? 0;
      if (rewards[this.days].show(inv[this.days] - 1, amount)) hasChanged = true;
      this.days++;
    }
    return hasChanged;
  }

  /** The streak, its days, the status and the minutes. Numbers before one that can't be read count. */
  private readState(text: string, now: number): void {
    const fields = text.split(",").map((field) => field.trim());
    const number = (field: number) => parseVmInt(fields[field] ?? "");
    this.stateMillis = now;
    this.status = VoteStatus.Unknown;
    this.minutesLeft = 0;
    const streak = number(0);
    if (streak === null) return;
    this.toldStreak = streak;
    const days = number(1);
    if (days === null) return;
    this.stateDays = days;
    const minutes = number(3);
    if (minutes === null) return;
    this.status = STATUS_WORDS.get(fields[2]) ?? VoteStatus.Unknown;
    this.minutesLeft = minutes;
  }

  /** Without a state there may be a text with the streak somewhere in it. */
  private readStreak(text: string | null): void {
    if (this.parsedState === null && text === this.streakText) return;
    this.streakText = text;
    this.status = VoteStatus.Unknown;
    this.stateDays = 0;
    this.minutesLeft = 0;
    const streak = Number(text?.replace(TAGS, "").replace(/[^0-9]/g, "") ?? "");
    this.toldStreak = streak > INT_MAX ? 0 : streak;
  }

  private readReset(text: string | null): void {
    if (text === this.resetText) return;
    this.resetText = text;
    const time = text
      ?.replace(TAGS, "")
      .trim()
      .replace(/^next reset:/i, "")
      .trim();
    this.reset = time ? `Next reset: ${time}` : null;
  }

  /** Whether there is a reward left in the cycle. */
  get hasNext(): boolean {
    return this.streak < this.days;
  }

  /** Without a reward there is nothing to claim, whatever the server says. */
  get claimStatus(): VoteStatus {
    return this.hasNext ? this.status : VoteStatus.Unknown;
  }

  isMilestone(day: number): boolean {
    return day % WEEK === 0 || day === this.days;
  }

  /** The first milestone that is still ahead; -1 when there is none. */
  nextMilestone(): number {
    for (let day = this.streak + 1; day <= this.days; day++) {
      if (this.isMilestone(day)) return day;
    }
    return -1;
  }
}
