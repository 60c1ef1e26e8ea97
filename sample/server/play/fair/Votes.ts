// The daily vote, and what a streak of them is worth. A day lasts from midnight to midnight.
import {
  CLAIM,
  DAYS,
  NEXT_RESET,
  REWARDS,
  STREAK,
  VOTE_STATE,
  VOTES,
} from "../../../content/interfaces/fair/panels";
import { componentText } from "../../packets/components";
import { itemContainer } from "../../packets/items";
import type { Player } from "../Player";
import { oneOf, type Prize, type Prizes, stackOf } from "./Prizes";

const DAY = 86_400_000;
const MINUTE = 60_000;
/**
 * Earlier than the day before any present day, so a new player has neither voted nor claimed.
 */
const NEVER = -2;

const ORDINARY: readonly Prize[] = [
  ["apple", 2],
  ["bread", 1],
  ["coins", 15],
  ["carrot", 3],
  ["healing", 1],
  ["coins", 25],
];
/**
 * One for each full week before the last day. Four reach to day 28, so DAYS can't go beyond 35
 * without another.
 */
const MILESTONES: readonly Prize[] = [
  ["coins", 200],
  ["pointedHat", 1],
  ["goldBar", 1],
  ["coins", 1500],
];
const GRAND: Prize = ["dyedCape", 1];
const WEEK = 7;

const rewards = Array.from({ length: DAYS }, (_, at) => {
  // Day 7 gives MILESTONES[0]; day 8, where at is 7, starts again with ORDINARY[0]. The last day
  // is GRAND even if it ends a week.
  const day = at + 1;
  if (day === DAYS) return stackOf(GRAND);
  return stackOf(
    day % WEEK === 0 ? MILESTONES[day / WEEK - 1] : ORDINARY[(at % WEEK) % ORDINARY.length],
  );
});

/** All have been asked before. */
const QUESTIONS = [
  "You vote for a quieter bell.",
  "You vote against the hens. The hens win.",
  "You vote for a second well, beside the first.",
  "You vote for longer evenings.",
];

export class Votes {
  private readonly player: Player;
  private readonly prizes: Prizes;
  /**
   * Counts rewards claimed, not votes, and so is the index of the next reward.
   */
  private streak = 0;
  private votedOn = NEVER;
  private claimedOn = NEVER;

  constructor(player: Player, prizes: Prizes) {
    this.player = player;
    this.prizes = prizes;
  }

  open(): void {
    this.show();
    this.player.screens.open(VOTES);
  }

  /** Answers whether the command was a vote. */
  hear(command: string): boolean {
    if (command !== "vote") return false;
    const { player } = this;
    if (this.votedOn === today()) player.say("You have voted today. Once is enough.");
    else {
      this.votedOn = today();
      player.say(oneOf(QUESTIONS));
    }
    this.show();
    return true;
  }

  /** Answers whether it was the button for today's reward. */
  press(button: number): boolean {
    if (button !== CLAIM) return false;
    const { player, prizes, status } = this;
    if (status === "claimed") player.say("You have had today's. Tomorrow is another day.");
    else if (status === "vote") player.say("Type ::vote first. It doesn't matter for what.");
    else {
      // Relies on hear having run today: its show has already dropped a streak that was broken or
      // full, so the index lies within rewards.
      prizes.win(rewards[this.streak]);
      this.streak++;
      this.claimedOn = today();
    }
    this.show();
    return true;
  }

  private get status(): "ready" | "claimed" | "vote" {
    if (this.claimedOn === today()) return "claimed";
    return this.votedOn === today() ? "ready" : "vote";
  }

  /**
   * After a claim on day 100 the streak lasts through 101 and falls to 0 on 102. A full one still
   * shows until the day of its last claim is over.
   */
  private show(): void {
    // Whoever has missed a day begins anew, and so does who has had everything.
    if (this.claimedOn < today() - 1 || (this.streak === DAYS && this.claimedOn < today())) {
      this.streak = 0;
    }
    // Read after the reset, or the old streak would be sent.
    const { player, status, streak } = this;
    // Rounded up, so the last seconds of a day still show 1.
    const minutesLeft = Math.ceil((DAY - (Date.now() % DAY)) / MINUTE);
    player.send(
      itemContainer(REWARDS, rewards),
      componentText(STREAK, `${streak} days`),
      componentText(NEXT_RESET, "00:00 UTC"),
      componentText(VOTE_STATE, [streak, DAYS, status, minutesLeft].join()),
    );
  }
}

/**
 * The number of the day since the Unix epoch, in UTC whatever the server's time zone.
 */
const today = () => Math.floor(Date.now() / DAY);
