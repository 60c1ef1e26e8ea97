// The trainer's exercises for the day. They count what the player does anyway.
import { EXERCISES } from "../../../content/interfaces/journal/deeds";
import {
  ALL_TODAY,
  SET_BY,
  TAKE_PAY,
  TASK_GIVER,
  TASKS,
  TODAY,
  taskBarOf,
  taskCountOf,
} from "../../../content/interfaces/square/today";
import { COINS } from "../../../content/items/items";
import { villagerKind } from "../../../content/people/villagers";
import { componentText } from "../../packets/components";
import { dailyLevel, dailyProgress, showNpc } from "../../packets/progress";
import { fillBar } from "../bars";
import type { Player } from "../Player";

const PAY = 60;
const DISTANCE = 620;

export class Today {
  private readonly player: Player;
  private isPaid = false;

  constructor(player: Player) {
    this.player = player;
  }

  private open(): void {
    const { player } = this;
    player.send(
      showNpc(TASK_GIVER, villagerKind("trainer"), DISTANCE),
      componentText(SET_BY, "The trainer has set these.\\nHe has done them all."),
    );
    // The counts are sent before the window opens, as follow() sends them only while it is open.
    this.show();
    player.screens.open(TODAY);
  }

  /** Answers whether the button was of the exercises. */
  press(button: number): boolean {
    if (button === EXERCISES) this.open();
    else if (button === TAKE_PAY) this.pay();
    else return false;
    return true;
  }

  private pay(): void {
    const { player } = this;
    // Whether the pay was given is asked first, since the percentage is still 100 after it and
    // would otherwise pay again.
    if (this.isPaid) player.say("You have had your pay. Tomorrow is another day.");
    else if (this.percentage < 100) player.say("Not yet. The trainer can count.");
    else {
      // Set before the coins are handed over, so that from here on a further press gets no second
      // pay.
      this.isPaid = true;
      player.receive(COINS, PAY);
      player.say(`The trainer pays ${PAY} coins, and nods.`);
    }
  }

  /** The player may do something with the window open. */
  follow(): void {
    // Nothing is sent while the window is closed. The deeds are counted elsewhere, so nothing is
    // lost, and open() shows the current numbers.
    if (this.player.screens.isOpen(TODAY)) this.show();
  }

  /**
   * Each task gets its count and bar, and then the total is worked out from the same capped
   * counts.
   */
  private show(): void {
    TASKS.forEach(({ times }, at) => {
      const bar = taskBarOf(at);
      const done = this.doneOf(at);
      this.player.send(
        componentText(taskCountOf(at), `${done}/${times}`),
        dailyProgress(bar.id, done, times),
        fillBar(bar, done, times),
      );
    });
    const { percentage } = this;
    this.player.send(dailyLevel(ALL_TODAY.id, percentage), fillBar(ALL_TODAY, percentage, 100));
  }

  /**
   * Capped at what the task asks for. Seven times of five counts as five, so the text never says
   * 7/5 and zeal in one task can't make up for another.
   */
  private doneOf(task: number): number {
    const { deed, times } = TASKS[task];
    return Math.min(this.player.deeds.timesDone(deed), times);
  }

  /**
   * The average of the parts, so each task weighs the same however often it has to be done. With
   * two tasks, one finished and one at 1 of 4, it is 100 * 1.25 / 2 = 62.5, rounded to 63.
   */
  private get percentage(): number {
    const parts = TASKS.map(({ times }, at) => this.doneOf(at) / times);
    return Math.round((100 * parts.reduce((sum, part) => sum + part, 0)) / TASKS.length);
  }
}
