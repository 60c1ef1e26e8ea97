// The board of the village's tasks. They count what players do anyway, from when they were put up.
import { HOLDS, OTHER_TASKS, STANDING, TASK_BOARD } from "../../../content/interfaces/fair/tasks";
import type { Deed } from "../../../content/interfaces/journal/deeds";
import { componentText } from "../../packets/components";
import { type TownTask, townTasks } from "../../packets/panels";
import type { Player } from "../Player";
import { oneOf } from "./Prizes";

interface Task {
  readonly deed: Deed;
  readonly words: string;
  readonly times: number;
  /** Easy, medium, hard, and more than that. */
  readonly difficulty: 0 | 1 | 2 | 3;
  /** Which gets the experience. */
  readonly skill: number;
}

const SKILL = { strength: 2, prayer: 5, cooking: 7, crafting: 12, agility: 16, thieving: 17 };

/**
 * Several entries ask for the same deed in different amounts. putUp hangs at most one card for
 * each deed, so no deed advances two cards at once.
 */
const TASKS: readonly Task[] = [
  { deed: "ate", words: "Eat something", times: 1, difficulty: 0, skill: SKILL.cooking },
  { deed: "ate", words: "Eat until nothing fits", times: 6, difficulty: 2, skill: SKILL.cooking },
  { deed: "dressed", words: "Put on two things", times: 2, difficulty: 0, skill: SKILL.crafting },
  { deed: "dressed", words: "Dress ten times", times: 10, difficulty: 3, skill: SKILL.crafting },
  {
    deed: "pickedUp",
    words: "Pick up what others drop",
    times: 4,
    difficulty: 1,
    skill: SKILL.agility,
  },
  { deed: "dropped", words: "Drop three things", times: 3, difficulty: 0, skill: SKILL.strength },
  { deed: "talked", words: "Listen to five people", times: 5, difficulty: 1, skill: SKILL.prayer },
  {
    deed: "talked",
    words: "Listen to twelve people",
    times: 12,
    difficulty: 3,
    skill: SKILL.prayer,
  },
  { deed: "bought", words: "Buy three things", times: 3, difficulty: 1, skill: SKILL.thieving },
  { deed: "sold", words: "Sell five things", times: 5, difficulty: 2, skill: SKILL.thieving },
  {
    deed: "saved",
    words: "Put two things in the bank",
    times: 2,
    difficulty: 0,
    skill: SKILL.thieving,
  },
  { deed: "prayed", words: "Say four prayers", times: 4, difficulty: 1, skill: SKILL.prayer },
  { deed: "waved", words: "Wave eight times", times: 8, difficulty: 2, skill: SKILL.agility },
];

/**
 * This and POINTS are indexed by difficulty, so both need an entry for each value from 0 to 3:
 * difficulty 2 brings 400 experience and 8 points.
 */
const EXPERIENCE = [50, 150, 400, 1000] as const;
const POINTS = [3, 5, 8, 12] as const;
const POINTS_FOR_LEVEL = 12;

/**
 * OPENS needs as many entries as this, since putUp walks through OPENS and show looks up each bare
 * place in it.
 */
const SLOTS = 8;
/** From which level on a place of the board is open. */
const OPENS = [1, 1, 1, 1, 1, 1, 2, 3] as const;
const MOST_KEPT = 2;

/** A task as it hangs on the board. */
interface Card {
  readonly task: Task;
  /** How often the player had done it before. */
  readonly before: number;
  /**
   * Only unpaid cards are kept: hold refuses paid ones, and pay lets go, which frees one of the
   * MOST_KEPT.
   */
  isKept: boolean;
  isPaid: boolean;
}

export class TaskBoard {
  private readonly player: Player;
  /**
   * null is a bare place, locked or waiting for putUp. All are bare until the board is first
   * opened, so nothing done before that counts.
   */
  private readonly cards = Array<Card | null>(SLOTS).fill(null);
  private points = 0;
  private changesLeft = 3;
  /** What the board has last shown of how far the player is. */
  private shown = "";

  constructor(player: Player) {
    this.player = player;
  }

  open(): void {
    this.putUp();
    this.show();
    this.player.screens.open(TASK_BOARD);
  }

  /** Answers whether it was a button of the board. */
  press(button: number): boolean {
    if (button !== OTHER_TASKS) return false;
    if (this.changesLeft === 0) this.player.say("Do something first. Then we'll talk.");
    else {
      this.changesLeft--;
      this.cards.forEach((card, slot) => {
        // Paid cards go too; only an unpaid card that is kept survives. The whole board is cleared
        // before putUp runs, as deeds still hanging would be left out of the draw.
        if (card && (card.isPaid || !card.isKept)) this.cards[slot] = null;
      });
      this.putUp();
      this.show();
    }
    return true;
  }

  /** A click on the padlock of a card: the task stays when others change. */
  hold(slot: number): void {
    const card = this.cards[slot];
    if (!card || card.isPaid || !this.player.screens.isOpen(TASK_BOARD)) return;
    if (!card.isKept && this.kept >= MOST_KEPT) this.player.say("You can't promise everything.");
    else card.isKept = !card.isKept;
    // Sent after a refusal as well. After a change it is needed here, because progress holds only
    // counts and tick wouldn't notice the padlock.
    this.show();
  }

  tick(): void {
    for (const card of this.cards) {
      // doneOf stops at times, so equality holds even when the player has done more than was
      // asked. A card that pay hangs during this loop begins at 0 and isn't paid in it.
      if (card && !card.isPaid && this.doneOf(card) === card.task.times) this.pay(card);
    }
    if (this.player.screens.isOpen(TASK_BOARD) && this.shown !== this.progress) this.show();
  }

  private pay(card: Card): void {
    const { player } = this;
    const { difficulty, skill, words } = card.task;
    card.isPaid = true;
    card.isKept = false;
    // Has to come before putUp, which takes the level from the points: reaching 12 makes level 2
    // and fills the seventh place at once.
    this.points += POINTS[difficulty];
    this.changesLeft++;
    player.send(...player.skills.learn(skill, EXPERIENCE[difficulty]));
    player.say(
      `Task done: ${words.toLowerCase()}. The village gives you ${POINTS[difficulty]} points.`,
    );
    this.putUp();
  }

  /** Fills the places that are open and bare, with tasks that don't hang there yet. */
  private putUp(): void {
    const { cards, level, player } = this;
    for (const [slot, opens] of OPENS.entries()) {
      // Worked out anew for each place, so that a card hung a moment ago counts. Paid cards block
      // their deed, too, until they are taken down.
      const free = TASKS.filter((task) => cards.every((card) => card?.task.deed !== task.deed));
      if (cards[slot] || level < opens || free.length === 0) continue;
      const task = oneOf(free);
      // The count so far is where the card starts: with 7 meals behind the player, a task of 6 is
      // done at 13.
      const before = player.deeds.timesDone(task.deed);
      cards[slot] = { task, before, isKept: false, isPaid: false };
    }
  }

  private show(): void {
    this.shown = this.progress;
    const { cards, changesLeft, kept, level, player, points } = this;
    const tasks = cards.map((card, slot): TownTask | null => {
      if (!card) return level < OPENS[slot] ? { locked: true, townLevel: OPENS[slot] } : null;
      const { difficulty, times, words } = card.task;
      return {
        completed: card.isPaid,
        description: words,
        required: times,
        progress: this.doneOf(card),
        difficulty,
        experience: EXPERIENCE[difficulty],
        points: POINTS[difficulty],
        kept: card.isKept,
      };
    });
    player.send(
      townTasks(tasks, MOST_KEPT - kept, changesLeft),
      componentText(STANDING, `Townhall level ${level}, ${points} points`),
      componentText(
        HOLDS,
        `You can hold on to ${MOST_KEPT - kept} more, and ask for others ${changesLeft} times.`,
      ),
    );
  }

  private get progress(): string {
    // Only compared, never sent. A first card at 2, a bare second place and a third card at 0
    // begin with "2,,0".
    return this.cards.map((card) => (card ? this.doneOf(card) : "")).join();
  }

  private doneOf({ before, isPaid, task }: Card): number {
    if (isPaid) return task.times;
    return Math.min(this.player.deeds.timesDone(task.deed) - before, task.times);
  }

  private get kept(): number {
    return this.cards.filter((card) => card?.isKept).length;
  }

  private get level(): number {
    // 11 points are still level 1, 12 make level 2 and 24 level 3. Points are never taken away, so
    // an open place stays open.
    return 1 + Math.floor(this.points / POINTS_FOR_LEVEL);
  }
}
