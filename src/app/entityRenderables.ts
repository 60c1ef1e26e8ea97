import type { Entity } from "../entities/Entity";
import { Npc } from "../entities/Npc";
import type { Player } from "../entities/Player";
import type { Model } from "../rendering/models/model";
import { posesMade } from "../rendering/models/modelCopy";
import type { Renderable } from "../scene/graph/sceneTile";
import type { EntitySceneStats } from "./entitySceneStats";

interface ModelBuilders {
  npc(npc: Npc): Model | null;
  /** Without it, players aren't seen. */
  readonly player: ((player: Player) => Model | null) | null;
  /** Told once of each type of NPC and each look of a player that can't be drawn. */
  onDamaged(subject: string, error: unknown): void;
}

/** Gives each entity a renderable for life, which builds its model when the scene asks for it. */
export class EntityRenderables {
  private readonly builders: ModelBuilders;
  private readonly stats: EntitySceneStats;
  private readonly renderables = new WeakMap<Entity, Renderable>();
  private readonly damaged = new Set<string>();
  // The last answer, and how many poses had been made by then.
  private asked: Entity | null = null;
  private answer: Model | null = null;
  private poses = 0;

  constructor(builders: ModelBuilders, stats: EntitySceneStats) {
    this.builders = builders;
    this.stats = stats;
  }

  /** Entities may have moved on. */
  beginFrame(): void {
    this.asked = null;
  }

  /** For an entity that is being placed in the scene. */
  of(entity: Npc | Player): Renderable | null {
    if (entity instanceof Npc) this.stats.npcsInserted++;
    else if (this.builders.player === null) return null;
    else this.stats.playersInserted++;
    const known = this.renderables.get(entity);
    if (known) return known;
    const renderable = () => this.modelOf(entity);
    this.renderables.set(entity, renderable);
    return renderable;
  }

  /** The scene asks for the model's height first and then for the model: that is one pose, not two. */
  private modelOf(entity: Npc | Player): Model | null {
    if (entity !== this.asked || this.answer === null || this.poses !== posesMade()) {
      this.answer = this.build(entity);
      this.asked = entity;
      this.poses = posesMade();
    }
    if (this.answer !== null) {
      const kind = entity instanceof Npc ? "npcModels" : "playerModels";
      this.stats[kind]++;
      this.stats.totals[kind]++;
    }
    return this.answer;
  }

  /** A damaged model or record costs its owner the picture, not everybody the frame. */
  private build(entity: Npc | Player): Model | null {
    try {
      if (entity instanceof Npc) return this.builders.npc(entity);
      return this.builders.player?.(entity) ?? null;
    } catch (error) {
      const subject =
        entity instanceof Npc ? `NPC ${entity.definition?.type}` : `player look ${entity.modelUid}`;
      if (!this.damaged.has(subject)) this.builders.onDamaged(subject, error);
      this.damaged.add(subject);
      return null;
    }
  }
}
