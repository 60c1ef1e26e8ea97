// What makes the player ill, and well again.
import type { PlayerNews } from "../../packets/players";
import { poison, SKILL } from "../../packets/status";
import type { Player } from "../Player";

/** In server ticks. */
const BETWEEN_PAINS = 5;
const BETWEEN_RECOVERIES = 10;
const PAINS = 6;

const NO_ICON = 255;
const POISON_MARK = 2;

export class Health {
  private readonly player: Player;
  private painsLeft = 0;
  private ticks = 0;

  constructor(player: Player) {
    this.player = player;
  }

  poison(): void {
    if (this.painsLeft === 0) {
      this.player.send(poison(1));
      this.ticks = 0;
    }
    this.painsLeft += PAINS;
  }

  cure(): void {
    if (this.painsLeft > 0) this.player.send(poison(0));
    this.painsLeft = 0;
  }

  change(points: number): void {
    const { skills } = this.player;
    const before = skills.health;
    skills.health += points;
    if (skills.health !== before) this.player.send(skills.show(SKILL.hitpoints));
  }

  /** Nobody stays dead here. */
  restore(): void {
    this.cure();
    this.change(this.player.skills.levelOf(SKILL.hitpoints));
  }

  /** Answers what others see of it. */
  tick(): PlayerNews {
    const isIll = this.painsLeft > 0;
    if (++this.ticks < (isIll ? BETWEEN_PAINS : BETWEEN_RECOVERIES)) return {};
    this.ticks = 0;
    this.change(isIll ? -1 : 1);
    return isIll ? this.ache() : {};
  }

  private ache(): PlayerNews {
    const { player } = this;
    const { health } = player.skills;
    if (--this.painsLeft === 0 && health > 0) {
      player.send(poison(0));
      player.say("You feel better. You won't do that again.");
    }
    const fullHealth = player.skills.levelOf(SKILL.hitpoints);
    return { hit: { damage: 1, type: POISON_MARK, icon: NO_ICON, soaked: 0, health, fullHealth } };
  }
}
