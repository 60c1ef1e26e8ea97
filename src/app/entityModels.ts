// Builds the models of the NPCs and the players that the scene draws, and counts what became of them.
import { buildEquipmentNpcModel, type EquipmentNpcCache } from "../definitions/models/equipmentNpc";
import {
  buildNpcModel,
  type NpcModelCache,
  type NpcModelPorts,
  type NpcPose,
} from "../definitions/models/npcModel";
import { mergeSpotAnimation, type SpotSource } from "../definitions/models/spotAnimationModel";
import type { NpcDefinition } from "../definitions/npc";
import { isHumanPet } from "../entities/humanPet";
import type { Npc } from "../entities/Npc";
import { frameAt, type NpcPoseContext, selectNpcPose } from "../entities/npcPose";
import type { Player } from "../entities/Player";
import type { PlayerModelCache } from "../entities/PlayerModelCache";
import {
  buildHumanPetModel,
  buildMiniMePetModel,
  type HumanPetCache,
  type MiniMeCache,
  type PetPorts,
} from "../entities/pets";
import { isHidden, type PlayerModelPorts, rotatedPlayerModel } from "../entities/playerModel";
import { type PlayerPoseContext, selectPlayerPose } from "../entities/playerPose";
import type { Model } from "../rendering/models/model";
import type { World } from "../world/World";
import { countNpcMiss, countPlayerMiss, type EntitySceneStats } from "./entitySceneStats";

export interface EntityModelOptions {
  readonly world: World;
  readonly model: NpcModelPorts;
  readonly pose: NpcPoseContext;
  /** Without these two, players take their place and aren't seen. */
  readonly playerModel?: PlayerModelPorts;
  readonly playerPose?: PlayerPoseContext;
  /** Without it, no graphic plays on anybody. */
  readonly spot?: SpotSource;
  /** Whether others than the local player are drawn; they are where this is missing. */
  renderPlayers?(): boolean;
}

/** Null for those who don't show now. The model holds until the next one is built. */
type ModelBuilder<T> = (entity: T) => Model | null;

// ── NPCs. ──

export function npcModelBuilder(
  { model: host, playerModel: worn, pose: poses, spot }: EntityModelOptions,
  stats: EntitySceneStats,
  cache: NpcModelCache,
): ModelBuilder<Npc> {
  // A miss is counted first and then passed on to the host's own onMiss, if it has one. The copy
  // leaves the host's ports as they were.
  const ports: typeof host = {
    ...host,
    onMiss(cause, definition) {
      countNpcMiss(stats, cause);
      host.onMiss?.(cause, definition);
    },
  };

  // Made once per builder, since the caches for pets and dressed NPCs live inside it; making it
  // for each NPC would start them empty every time.
  const bodyOf = npcBodyBuilder(ports, worn ?? null, stats, cache);

  return (npc) => {
    const { definition } = npc;
    const pose = selectNpcPose(npc, poses);
    // An NPC that lacks both counts once, as "no-definition".
    if (definition === null || pose === null) {
      countNpcMiss(stats, definition === null ? "no-definition" : "no-pose");
      return null;
    }
    const body = bodyOf(npc, definition, pose);
    if (body === null) return null;
    // Taken from the body before a graphic is merged, so a tall graphic doesn't raise the height
    // kept on the NPC.
    npc.height = body.modelHeight;
    const model = spot ? withGraphic(body, npc, definition, spot) : body;
    // withGraphic hands back the same object when there is nothing to merge, so another one means
    // that a graphic was added.
    if (model !== body) stats.spotMerges++;
    // Set last, on the model that is returned, as the merge may have put another object in the
    // body's place.
    if (definition.size === 1) model.singleTile = true;
    return model;
  };
}

/** NPCs that look like people are built with what players are built with. */
function npcBodyBuilder(
  ports: NpcModelPorts,
  worn: PetPorts | null,
  { totals }: EntitySceneStats,
  cache: NpcModelCache,
): (npc: Npc, definition: NpcDefinition, pose: NpcPose) => Model | null {
  // Null without the player's ports, which rules out the equipment case below. It spreads the
  // counting ports, so misses that are reported through it still reach the NPC counts.
  const dressed = worn && { ...ports, item: worn.item, identityKit: worn.identityKit };
  const equipmentNpcs: EquipmentNpcCache = new Map();
  const humanPets: HumanPetCache = new WeakMap();
  const miniMes: MiniMeCache = new WeakMap();
  return (npc, definition, pose) => {
    const { miniMe, petDressed, secondarySeqId: moving, seqStand: stand } = npc;
    const { equipmentNpc, id } = definition;
    // The first case that fits wins. An NPC with both a miniMe and pose.equipment, for example, is
    // built from the miniMe.
    if (worn && petDressed && isHumanPet(id)) {
      return buildHumanPetModel(npc, definition, pose, worn, humanPets);
    }
    if (worn && miniMe) {
      return buildMiniMePetModel(miniMe, definition, pose, stand, moving, worn, miniMes);
    }
    if (dressed && equipmentNpc && pose.equipment) {
      return buildEquipmentNpcModel(equipmentNpc, definition, pose, stand, dressed, equipmentNpcs);
    }
    // Equipment gets this far only when the player's ports or the definition's equipmentNpc are
    // missing. The NPC still gets its ordinary body, and the count rises with each such build, not
    // once per NPC.
    if (pose.equipment) totals.equipmentUnwired++;
    return buildNpcModel(definition, ports, cache, pose);
  };
}

function withGraphic(
  body: Model,
  { graphicId, graphicFrame, graphicHeight, varnGraphic }: Npc,
  { oldColors, oldTextures }: NpcDefinition,
  { definition, ports, cache }: SpotSource,
): Model {
  // Either field at -1 means that no graphic plays, and the body goes back untouched.
  if (graphicId === -1 || graphicFrame === -1) return body;
  const graphic = definition(graphicId, !varnGraphic);
  if (graphic === null) return body;
  const { sequences, varnic } = graphic;
  const sequence = sequences && ports.sequence?.(sequences.id, varnic);
  // Colours and materials are shared only where the definition has no oldColors or oldTextures,
  // and alpha only where frameAt answers -1 for the graphic's present frame.
  const options = {
    cursor: graphicFrame,
    graphicHeight,
    shareColours: oldColors === null,
    shareMaterials: oldTextures === null,
    shareAlpha: frameAt(sequence ?? null, graphicFrame) === -1,
    fixedLift: false,
    allowSkeletal: false,
  };
  return mergeSpotAnimation(body, graphic, options, ports, cache);
}

// ── Players. ──

export function playerModelBuilder(
  options: EntityModelOptions,
  stats: EntitySceneStats,
  npcCache: NpcModelCache,
  cache: PlayerModelCache,
): ModelBuilder<Player> | null {
  const { playerPose: poses } = options;
  const ports = playerPorts(options, stats, npcCache);
  // No builder at all, rather than one that answers null: EntityRenderables then gives players no
  // renderable and doesn't count them as inserted.
  if (ports === null) return null;
  return (player) => {
    if (!poses) {
      countPlayerMiss(stats, "no-pose-ports");
      return null;
    }
    // Growth of the cache during the call shows that a body was composed: 12 entries before and 13
    // after add one to playerBodies.
    const composed = cache.size;
    const model = rotatedPlayerModel(player, selectPlayerPose(player, poses), ports, cache);
    // A null model alone doesn't say why it is missing, so only players who are hidden as well
    // count as gated.
    if (model === null && isHidden(player, ports)) stats.playersGated++;
    if (cache.size > composed) stats.playerBodies++;
    return model;
  };
}

/** The host's ports, with what the scene adds to them. */
function playerPorts(
  { playerModel: host, model, spot, world, renderPlayers }: EntityModelOptions,
  stats: EntitySceneStats,
  npcCache: NpcModelCache,
): PlayerModelPorts | null {
  if (!host) return null;
  // Misses of players in an NPC's shape are kept apart in disguiseMissCauses, so they don't swell
  // the NPC misses.
  const disguisePorts: typeof model = {
    ...model,
    onMiss(cause, definition) {
      stats.totals.disguiseMissCauses[cause]++;
      model.onMiss?.(cause, definition);
    },
  };
  // The order of the spreads decides who wins: the host may replace npc, but isLocalPlayer and
  // onMiss come last and override its own.
  return {
    npc: { ports: disguisePorts, cache: npcCache },
    ...host,
    ...(spot && { spot }),
    ...(renderPlayers && { renderPlayers }),
    // Looks at the world at each call, so it follows a change of localPlayer.
    isLocalPlayer: (player) => player === world.localPlayer,
    onMiss(cause, player) {
      countPlayerMiss(stats, cause);
      host.onMiss?.(cause, player);
    },
  };
}
