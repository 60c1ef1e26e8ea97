// A fight with somebody who doesn't mind: the player goes up to the target and strikes it until walking
// away. Every blow shows what it did and teaches something.
import { message } from "../../packets/chat";
import type { NpcHit, NpcNews } from "../../packets/npcs";
import type { GamePacket, Tile } from "../../packets/packet";
import type { PlayerNews } from "../../packets/players";
import { SKILL } from "../../packets/status";
import type { Skills } from "../self/Skills";

export interface Target {
  readonly index: number;
  readonly at: Tile;
  /** How fists strike it. */
  readonly blow: number;
}

export interface Blow {
  readonly animation: number;
  /** What it does for certain; all others are a matter of luck. */
  readonly damage?: number;
  /** The skills that share what there is to learn from it. */
  readonly teaches: readonly number[];
}

/** What the player strikes with now. */
export type Arms = (target: Target) => Blow;

const TICKS_BETWEEN_BLOWS = 4;
/** How long a spell takes to get there. */
const SPELL_FLIES = 2;
const FULL_HEALTH = 20;
/** What the blows do, one after the other. */
const DAMAGES = [2, 0, 3, 1, 5, 0, 4, 2];
const BEST = 5;

const HitType = { ordinary: 0, best: 1 } as const;
const Sign = { melee: 0, magic: 2 } as const;
/** Experience for each point of damage. */
const GAIN = 4;
const HITPOINTS_GAIN = 4 / 3;

/** What a tick of the fight brings. */
export interface Round {
  readonly self?: PlayerNews;
  /** What becomes of the target. */
  readonly hit?: NpcNews;
  readonly shows: readonly GamePacket[];
}

/** The client says so where gains would stand. */
const NOTHING_GAINED = "@CANTADDXP:LOCKED@";

const NOTHING: Round = { shows: [] };

export class Practice {
  private readonly target: Target;
  private readonly skills: Skills;
  private readonly arms: Arms;
  private fighting = false;
  private turnsAway = false;
  private wasBeside = false;
  private blows = 0;
  private rest = 0;
  private health = FULL_HEALTH;
  private ticksToSpell = 0;

  constructor(target: Target, skills: Skills, arms: Arms) {
    this.target = target;
    this.skills = skills;
    this.arms = arms;
  }

  /** Answers the side of the target to which the player has to go. */
  begin(player: Tile): Tile {
    this.fighting = true;
    const { x, y } = this.target.at;
    const [across, up] = [player.x - x, player.y - y];
    return Math.abs(across) > Math.abs(up)
      ? { x: x + Math.sign(across), y }
      : { x, y: y + (Math.sign(up) || 1) };
  }

  /** A spell is on its way, from wherever the player stands. */
  awaitSpell(): void {
    this.ticksToSpell = SPELL_FLIES;
  }

  end(): void {
    this.turnsAway ||= this.fighting;
    this.fighting = false;
  }

  tick(player: Tile): Round {
    if (this.rest > 0) this.rest--;
    if (this.turnsAway) {
      this.turnsAway = false;
      return { self: { turnsTo: "nobody" }, shows: [] };
    }
    if (this.ticksToSpell > 0 && --this.ticksToSpell === 0) return this.take([SKILL.magic]);
    // The player's client is a step behind.
    const hasArrived = this.wasBeside;
    this.wasBeside = this.isBeside(player);
    if (!this.fighting || this.rest > 0 || !hasArrived || !this.wasBeside) return NOTHING;
    this.rest = TICKS_BETWEEN_BLOWS;
    const { animation, damage, teaches } = this.arms(this.target);
    return {
      ...this.take(teaches, damage),
      self: { turnsTo: { npc: this.target.index }, animation: { id: animation } },
    };
  }

  /** Answers what a blow or a spell does to the target. */
  private take(teaches: readonly number[], certain?: number): Round {
    const luck = DAMAGES[this.blows++ % DAMAGES.length];
    const damage = Math.min(certain ?? luck, this.health);
    this.health -= damage;
    const hit: NpcHit = {
      damage,
      type: damage >= BEST ? HitType.best : HitType.ordinary,
      icon: teaches.includes(SKILL.magic) ? Sign.magic : Sign.melee,
      health: this.health,
      fullHealth: FULL_HEALTH,
    };
    // Straw is soon put right.
    const isBeaten = this.health === 0;
    if (isBeaten) this.health = FULL_HEALTH;
    return {
      hit: { hit, ...(isBeaten && { says: "*rustle*" }) },
      shows: damage > 0 ? this.learn(teaches, damage) : [],
    };
  }

  private isBeside({ x, y }: Tile): boolean {
    const { at } = this.target;
    return Math.abs(x - at.x) + Math.abs(y - at.y) === 1;
  }

  private learn(taught: readonly number[], damage: number): GamePacket[] {
    const { skills } = this;
    if (skills.isLocked) return [message(NOTHING_GAINED)];
    return [
      ...taught.flatMap((skill) =>
        skills.learn(skill, Math.round((damage * GAIN) / taught.length)),
      ),
      ...skills.learn(SKILL.hitpoints, Math.round(damage * HITPOINTS_GAIN)),
    ];
  }
}
