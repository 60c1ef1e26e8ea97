// What makes the player ill, and well again.
import type { PlayerNews } from "../../packets/players";
import { poison, SKILL, venom } from "../../packets/status";
import type { Player } from "../Player";

/** In server ticks. */
const BETWEEN_PAINS = 5;
const BETWEEN_RECOVERIES = 10;
const PAINS = 6;

const NO_ICON = 255;
/** What others see of each illness. */
const MARK = { poison: 2, venom: 7 } as const;
type Illness = keyof typeof MARK;

export class Health {
  private readonly player: Player;
  private painsLeft = 0;
  private illness: Illness | undefined;
  private ticks = 0;

  constructor(player: Player) {
    this.player = player;
  }

  /** Who isn't over the last mushroom is worse off. */
  poison(): void {
    if (this.painsLeft === 0) this.ticks = 0;
    this.suffer(this.painsLeft === 0 ? "poison" : "venom");
    this.painsLeft += PAINS;
  }

  cure(): void {
    this.suffer();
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
    const { illness } = this;
    if (++this.ticks < (illness ? BETWEEN_PAINS : BETWEEN_RECOVERIES)) return {};
    this.ticks = 0;
    this.change(illness ? -1 : 1);
    return illness ? this.ache(illness) : {};
  }

  /** The client can show only one illness at a time. */
  private suffer(illness?: Illness): void {
    if (illness === this.illness) return;
    this.illness = illness;
    this.show();
  }

  show(): void {
    const { illness } = this;
    this.player.send(poison(illness === "poison" ? 1 : 0), venom(illness === "venom" ? 1 : 0));
  }

  private ache(illness: Illness): PlayerNews {
    const { player } = this;
    const { health } = player.skills;
    if (--this.painsLeft === 0 && health > 0) {
      this.suffer();
      player.say("You feel better. You won't do that again.");
    }
    const fullHealth = player.skills.levelOf(SKILL.hitpoints);
    return {
      hit: { damage: 1, type: MARK[illness], icon: NO_ICON, soaked: 0, health, fullHealth },
    };
  }
}
