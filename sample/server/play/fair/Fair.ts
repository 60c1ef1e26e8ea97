// What there is to win, to earn and to buy at the fair.
import type { ItemClick } from "../clicks";
import type { Player } from "../Player";
import { DealStore } from "./DealStore";
import { Fortune } from "./Fortune";
import { KeshWheel } from "./KeshWheel";
import { Prizes } from "./Prizes";
import { SlotMachine } from "./SlotMachine";
import { Strip } from "./Strip";
import { TaskBoard } from "./TaskBoard";
import { Votes } from "./Votes";

export class Fair {
  readonly tasks: TaskBoard;
  readonly fortune: Fortune;
  readonly strip: Strip;
  readonly machine: SlotMachine;
  readonly wheel: KeshWheel;
  readonly store: DealStore;
  readonly votes: Votes;

  constructor(player: Player) {
    const prizes = new Prizes(player);
    this.tasks = new TaskBoard(player);
    this.fortune = new Fortune(player, prizes);
    this.strip = new Strip(player, prizes);
    this.machine = new SlotMachine(player, prizes);
    this.wheel = new KeshWheel(player, prizes);
    this.store = new DealStore(player, prizes);
    this.votes = new Votes(player, prizes);
  }

  /** Answers whether it was a button of one of them. */
  press(button: number): boolean {
    const { fortune, machine, store, strip, tasks, votes, wheel } = this;
    return [tasks, fortune, strip, machine, wheel, store, votes].some((one) => one.press(button));
  }

  /** Answers whether it was a thing that the fair sells. */
  look(click: ItemClick): boolean {
    return this.store.look(click);
  }

  tick(): void {
    for (const one of [this.tasks, this.machine, this.wheel]) one.tick();
  }
}
