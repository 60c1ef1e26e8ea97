// A duel with wooden swords. Blows cost points, not health; who has none left has lost.

import { sequence } from "../../../content/people/sequences";
import type { Stack } from "../../packets/items";
import type { Tile } from "../../packets/packet";
import { distance } from "../../world/distance";
import type { Fellow } from "./Fellow";

const POINTS = 10;
/**
 * A blow takes 0 to 3 points, each equally likely.
 */
const HARDEST_BLOW = 3;
const CALLS = ["3", "2", "1", "Have at you!"] as const;
/** In server ticks. */
const BETWEEN_CALLS = 2;
const BETWEEN_BLOWS = 3;

/** In tiles. */
const ELBOW_ROOM = 2;

const MELEE = 0;

/**
 * Both fighters report through tick(), and the fight moves on once both have done so. Every ending
 * goes through giveUp(), be it by blows, by distance or by leaving.
 */
export class Fight {
  private readonly fighters: readonly [Fellow, Fellow];
  private readonly pot: readonly Stack[];
  /**
   * In the order of the fighters, so one index serves both.
   */
  private readonly left: [number, number] = [POINTS, POINTS];
  /** Who is there in this tick: nobody is struck while away. */
  private readonly present = new Set<Fellow>();
  /** Where each has begun: who is somewhere else has left, by whatever means. */
  private readonly places: readonly Tile[];
  /**
   * Counts the rounds in which both were present, which can be fewer than the server ticks.
   */
  private age = 0;
  private striker: 0 | 1;

  constructor(fighters: readonly [Fellow, Fellow], pot: readonly Stack[]) {
    this.fighters = fighters;
    this.pot = pot;
    this.places = fighters.map((fighter) => fighter.spot());
    this.striker = Math.random() < 0.5 ? 0 : 1;
  }

  /**
   * The places are already noted by now, so a step aside counts towards the elbow room.
   */
  begin(): void {
    const [one, other] = this.fighters;
    for (const fighter of this.fighters) fighter.fight(this);
    if (distance(one.spot(), other.spot()) === 0) one.stepAside();
  }

  opponentOf(fighter: Fellow): Fellow {
    const [one, other] = this.fighters;
    return fighter === one ? other : one;
  }

  /**
   * Two tiles from the starting place are still allowed; at three the fight is lost.
   */
  tick(fighter: Fellow): void {
    const place = this.places[this.fighters.indexOf(fighter)];
    if (distance(fighter.spot(), place) > ELBOW_ROOM) this.giveUp(fighter);
    else this.fight(fighter);
  }

  private fight(fighter: Fellow): void {
    this.present.add(fighter);
    if (this.present.size < this.fighters.length) return;
    this.present.clear();
    // Between calls the index is a fraction and finds nothing: ages 0, 2, 4 and 6 call, 1 gives
    // 0.5. The calls take 4 * 2 = 8 rounds, so blows fall at ages 8, 11, 14 and so on.
    const call = CALLS[this.age / BETWEEN_CALLS];
    const fought = this.age++ - CALLS.length * BETWEEN_CALLS;
    if (call) for (const one of this.fighters) one.show({ exclaims: call });
    else if (fought >= 0 && fought % BETWEEN_BLOWS === 0) this.strike();
  }

  giveUp(loser: Fellow): void {
    const winner = this.opponentOf(loser);
    for (const fighter of this.fighters) {
      fighter.fight(undefined);
      // Merged into the news of the same tick: the last hit stays visible, only the turning is
      // replaced.
      fighter.show({ turnsTo: "nobody" });
    }
    winner.receive(this.pot);
    winner.tell(`You have won against ${loser.name}.`);
    loser.tell(`${winner.name} has won. There will be other days.`);
  }

  private strike(): void {
    const struck = this.striker === 0 ? 1 : 0;
    const [striker, victim] = [this.fighters[this.striker], this.fighters[struck]];
    // Capped by what is left: a 3 against 2 remaining points counts as 2, so the points end at
    // exactly 0, which the check below relies on.
    const damage = Math.min(Math.floor(Math.random() * (HARDEST_BLOW + 1)), this.left[struck]);
    this.left[struck] -= damage;
    this.striker = struck;
    striker.show({ animation: { id: sequence("punch") }, turnsTo: { player: victim.index } });
    victim.show({
      turnsTo: { player: striker.index },
      hit: {
        damage,
        type: 0,
        icon: MELEE,
        soaked: 0,
        health: this.left[struck],
        fullHealth: POINTS,
      },
    });
    if (this.left[struck] === 0) this.giveUp(victim);
  }
}
