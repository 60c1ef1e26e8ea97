// What running costs. It comes back to whoever walks or stands, and sooner to whoever rests.
import { runEnergy, running } from "../../packets/status";
import type { Player } from "../Player";

const FULL = 100;
/** A tick of running costs four times what a tick without it gives back. */
const COST = 1;
const RECOVERY = 0.25;
const RECOVERY_AT_REST = 2;

export class Breath {
  /** The player rests. */
  rests = false;
  private readonly player: Player;
  private energy = FULL;

  constructor(player: Player) {
    this.player = player;
  }

  get isLeft(): boolean {
    return this.energy >= COST;
  }

  show(): void {
    this.player.send(runEnergy(Math.floor(this.energy)));
  }

  /** Lets the player run from now on, or walk. The client has switched that over already. */
  switch(): void {
    const { player } = this;
    player.runs = !player.runs && this.isLeft;
    if (!this.isLeft) this.stop("You would like to run. Your legs would not.");
  }

  /** Takes what the last step has cost. */
  tick(ran: boolean): void {
    const before = Math.floor(this.energy);
    const change = ran ? -COST : this.rests ? RECOVERY_AT_REST : RECOVERY;
    this.energy = Math.min(Math.max(this.energy + change, 0), FULL);
    if (Math.floor(this.energy) !== before) this.show();
    if (ran && !this.isLeft) this.stop("You are out of breath. Walking is nice, too.");
  }

  private stop(why: string): void {
    this.player.runs = false;
    this.player.send(running(0));
    this.player.say(why);
  }
}
