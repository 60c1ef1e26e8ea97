// Puts the players and NPCs into the scene on every frame. Their models are built when the scene asks for
// them, so nobody is built who isn't seen.
import { NpcModelCache } from "../definitions/models/npcModel";
import type { NpcDefinition } from "../definitions/npc";
import { PlayerModelCache } from "../entities/PlayerModelCache";
import {
  type EntityInsertionContext,
  insertEntities,
  TileClaims,
} from "../scene/graph/entityInsertion";
import type { SceneGraph } from "../scene/graph/SceneGraph";
import { LOCAL_PLAYER_INDEX } from "../world/packets/playerUpdate";
import { type EntityModelOptions, npcModelBuilder, playerModelBuilder } from "./entityModels";
import { EntityRenderables } from "./entityRenderables";
import { beginFrame, type EntitySceneStats, newEntitySceneStats } from "./entitySceneStats";

export interface EntitySceneOptions extends EntityModelOptions {
  /** Each region load brings another one. */
  scene(): Pick<SceneGraph, "addForFrame">;
  /** Of the ground, at a fine position. */
  tileHeight(plane: number, x: number, y: number): number;
  /** Read once. */
  lowMemory?(): boolean;
  /** Whether there is something to draw in the NPC's present shape. */
  drawable(definition: NpcDefinition): boolean;
  loopCycle(): number;
  /** Told once of each type of NPC and each look of a player that can't be drawn. */
  onDamaged(subject: string, error: unknown): void;
}

export interface EntityScene {
  readonly stats: EntitySceneStats;
  readonly models: NpcModelCache;
  readonly playerModels: PlayerModelCache;
  /** Places everybody for a new frame. */
  insert(): void;
}

export function entityScene(options: EntitySceneOptions): EntityScene {
  const { world } = options;
  const stats = newEntitySceneStats();
  const models = new NpcModelCache();
  const playerModels = new PlayerModelCache();
  const claims = new TileClaims();
  const renderables = new EntityRenderables(
    {
      npc: npcModelBuilder(options, stats, models),
      player: playerModelBuilder(options, stats, models, playerModels),
      ...(options.onDamaged && { onDamaged: options.onDamaged }),
    },
    stats,
  );
  const context = insertionContext(options, claims, renderables);
  return {
    stats,
    models,
    playerModels,
    insert() {
      claims.nextFrame();
      beginFrame(stats);
      renderables.beginFrame();
      const { localPlayer, players, playerIndices, npcs, npcIndices } = world;
      insertEntities(
        context,
        localPlayer,
        LOCAL_PLAYER_INDEX,
        players,
        playerIndices,
        playerIndices.length,
        npcs,
        npcIndices,
        npcIndices.length,
      );
    },
  };
}

function insertionContext(
  options: EntitySceneOptions,
  claims: TileClaims,
  renderables: EntityRenderables,
): EntityInsertionContext {
  const { world } = options;
  return {
    get scene() {
      return options.scene();
    },
    get plane() {
      return world.plane;
    },
    get playerCount() {
      return world.playerIndices.length;
    },
    get interactingEntity() {
      return world.localPlayer.interactingEntity;
    },
    get loopCycle() {
      return options.loopCycle();
    },
    claims,
    lowMemory: options.lowMemory?.() ?? false,
    tileHeight: (plane, x, y) => options.tileHeight(plane, x, y),
    renderable: (entity) => renderables.of(entity),
    npcDrawable: ({ definition }) => definition !== null && options.drawable(definition),
    npcInteractable: ({ definition }) => definition?.interactable ?? false,
    npcPriority: ({ definition }) => definition?.priority ?? false,
  };
}
