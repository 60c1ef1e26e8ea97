// What a newcomer is shown first: an arrow leads to the trainer, who sends the player on to the straw man.

import { arrowAtTile, noArrow } from "../../packets/guidance";
import type { NpcNews } from "../../packets/npcs";
import type { GamePacket, Tile } from "../../packets/packet";
import type { PlayerNews } from "../../packets/players";
import { multiwayIcon } from "../../packets/status";
import { distance } from "../../world/distance";
import type { Skills } from "../self/Skills";
import { type Arms, Practice, type Target } from "./Practice";

export interface TrainingGround {
  readonly trainer: { readonly index: number; readonly at: Tile; readonly says: string };
  readonly target: Target;
}

/** What a tick brings: to the player, to NPCs by their index, and else. */
export interface Lesson {
  readonly self: PlayerNews | undefined;
  readonly told: ReadonlyMap<number, NpcNews>;
  readonly shows: readonly GamePacket[];
}

/** In half steps of the client; an arrow at an NPC would hide its name. */
export const ABOVE_NAMES = 150;

/** So near does the player have to come for a word. */
const EARSHOT = 2;
/** How far it reaches around the straw man: not to where players arrive, as its sign lies over windows. */
const FIGHTING_GROUND = 1;

export class Training {
  private readonly ground: TrainingGround;
  private readonly practice: Practice;
  private isAmongFighters = false;
  private step: "toTrainer" | "toTarget" | "fighting" = "toTrainer";

  constructor(ground: TrainingGround, skills: Skills, arms: Arms) {
    this.ground = ground;
    this.practice = new Practice(ground.target, skills, arms);
  }

  /** The client shows nothing of it. */
  forget(): void {
    this.isAmongFighters = false;
  }

  /** At whom or what the player was last sent to. */
  arrow(): GamePacket {
    const { trainer, target } = this.ground;
    if (this.step === "fighting") return noArrow();
    return arrowAtTile((this.step === "toTrainer" ? trainer : target).at, ABOVE_NAMES);
  }

  /** Answers where the player has to go to strike this NPC, if that is to be had. */
  attack(index: number, player: Tile): Tile | undefined {
    return index === this.ground.target.index ? this.practice.begin(player) : undefined;
  }

  /** The player has cast a spell at this NPC. */
  awaitSpell(index: number): void {
    if (index === this.ground.target.index) this.practice.awaitSpell();
  }

  walkAway(): void {
    this.practice.end();
  }

  tick(player: Tile): Lesson {
    const { trainer, target } = this.ground;
    const { self, hit, shows } = this.practice.tick(player);
    const told = new Map<number, NpcNews>();
    const arrows: GamePacket[] = [];
    if (hit) {
      told.set(target.index, hit);
      if (this.step !== "fighting") arrows.push(noArrow());
      this.step = "fighting";
    } else if (this.step === "toTrainer" && distance(player, trainer.at) <= EARSHOT) {
      told.set(trainer.index, { says: trainer.says });
      arrows.push(arrowAtTile(target.at, ABOVE_NAMES));
      this.step = "toTarget";
    }
    return { self, told, shows: [...arrows, ...shows, ...this.sign(player)] };
  }

  /** The client shows where several may fight at once. */
  private sign(player: Tile): GamePacket[] {
    const isAmongFighters = distance(player, this.ground.target.at) <= FIGHTING_GROUND;
    if (isAmongFighters === this.isAmongFighters) return [];
    this.isAmongFighters = isAmongFighters;
    return [multiwayIcon(isAmongFighters ? 1 : 0)];
  }
}
