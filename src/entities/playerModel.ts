// What a player looks like in a frame: the body, composed once for each look, in its pose, with the
// graphic that plays on it and the aura around it.
import {
  buildNpcModel,
  type NpcModelCache,
  type NpcModelPorts,
  type NpcPose,
} from "../definitions/models/npcModel";
import { mergeSpotAnimation, type SpotSource } from "../definitions/models/spotAnimationModel";
import {
  buildItemBody,
  itemBodyMissing,
  lightBody,
  type WornFault,
} from "../definitions/models/wornModel";
import type { Model } from "../rendering/models/model";
import { buildSharedSequenceModel, entityModel } from "../rendering/models/modelCopy";
import { mergeLitModels } from "../rendering/models/modelMerge";
import { calculateDiagonals, rotateAnimatedHue, scale } from "../rendering/models/modelTransform";
import {
  type FrameLookup,
  type FramePose,
  type PoseStep,
  poseByFrames,
} from "../rendering/models/poses/framePose";
import { COMPOSED_SLOTS } from "./appearance";
import { AURA_SLOT, EQUIPMENT_ITEM_BASE, type Player, RECOLOURABLE_ITEMS } from "./Player";
import type { PlayerModelCache } from "./PlayerModelCache";
import {
  type ComposedBody,
  composeBody,
  type HandItems,
  isBodyMissing,
  lookOf,
  type PlayerBodyPorts,
} from "./playerBody";

const SHRUNK_AURA_ID = 115_014;
const SHRUNK_AURA_SCALE = 90;

export interface PlayerPose extends FramePose, HandItems {
  /** The key of the body. */
  uid: bigint;
  leftHandItem: number;
  rightHandItem: number;
  primarySequenceId: number;
  /** The frames are vintage ones. */
  varnSeq: boolean;
  /** More than standing. */
  movingSequence: boolean;
}

export const PLAYER_REST_POSE: Readonly<PlayerPose> = Object.freeze({
  uid: 0n,
  primaryFrame: -1,
  secondaryFrame: -1,
  nextFrame: -1,
  cycle1: 0,
  cycle2: 0,
  leftHandItem: -1,
  rightHandItem: -1,
  primarySequenceId: -1,
  varnSeq: false,
  movingSequence: false,
});

/** A player is drawn with a body or, in disguise, as an NPC. */
export type PlayerPoseResult =
  { readonly kind: "body"; readonly pose: Readonly<PlayerPose> } | DisguisePose;

interface DisguisePose {
  readonly kind: "npc";
  readonly npcId: number;
  readonly pose: Readonly<NpcPose>;
}

/** Why a player isn't drawn. */
export type PlayerModelMiss =
  "residency" | "disguise-ports" | "disguise-definition" | "disguise-model";

export interface PlayerModelPorts extends PlayerBodyPorts {
  readonly frame?: FrameLookup;
  /** The transforms that a movement keeps while this sequence plays. */
  masks?(sequenceId: number, varn: boolean): ArrayLike<number> | null;
  /** Whether those who just stand move; they do where this is missing. */
  idleAnimations?(): boolean;
  /** Told of what doesn't show as it should. */
  onUnsupported?(step: PoseStep | WornFault, error?: unknown): void;
  onMiss?(cause: PlayerModelMiss, player: Player): void;
  /** What disguises are built with. */
  readonly npc?: { readonly ports: NpcModelPorts; readonly cache: NpcModelCache };
  /** Whether others than the local player are drawn; they are where this is missing. */
  renderPlayers?(): boolean;
  isLocalPlayer?(player: Player): boolean;
  /** Without it, no graphic plays on anybody. */
  readonly spot?: SpotSource;
}

/**
 * The posed body, or null while there is none. It is the one model that all entities share, so use it
 * before the next one is built; for a player left out of the crowd it is the cached body itself.
 */
function buildPlayerModel(
  player: Player,
  shown: PlayerPoseResult,
  ports: PlayerModelPorts,
  cache: PlayerModelCache,
): Model | null {
  if (shown.kind === "npc") return disguiseModel(player, shown, ports);
  const body = bodyOf(player, shown.pose, ports, cache);
  if (body === null) {
    ports.onMiss?.("residency", player);
    return null;
  }
  cache.noteDrawn(player, body);
  if (body.animatedHue) {
    rotateAnimatedHue(body.model, body.animatedHue, ports.animatedHueShift?.() ?? 0);
  }
  return player.invisible ? body.model : posed(body, shown.pose, ports);
}

function disguiseModel(
  player: Player,
  { npcId, pose }: DisguisePose,
  { npc, onMiss }: PlayerModelPorts,
): Model | null {
  const definition = npc?.ports.definition(npcId);
  const model = npc && definition && buildNpcModel(definition, npc.ports, npc.cache, pose);
  if (model) return model;
  if (!npc) onMiss?.("disguise-ports", player);
  else onMiss?.(definition ? "disguise-model" : "disguise-definition", player);
  return null;
}

function bodyOf(
  player: Player,
  pose: Readonly<PlayerPose>,
  ports: PlayerModelPorts,
  cache: PlayerModelCache,
): ComposedBody | null {
  const known = hasNewColours(player, ports) ? null : cache.get(pose.uid, lookOf(player, pose));
  if (known) return known;
  // While new clothes are on their way, the player wears the old ones.
  if (isBodyMissing(player, pose, ports)) {
    return cache.drawnFor(player) ?? cache.get(player.lastUid);
  }
  const body = composeBody(player, pose, ports);
  cache.put(pose.uid, body);
  player.lastUid = pose.uid;
  return body;
}

/** Whether the player wears a cape whose colours are due to be applied again. */
function hasNewColours({ equipment, recolourableRefresh }: Player, ports: PlayerModelPorts) {
  for (let slot = 0; slot < COMPOSED_SLOTS; slot++) {
    const id = equipment[slot] - EQUIPMENT_ITEM_BASE;
    if (!RECOLOURABLE_ITEMS.includes(id) || recolourableRefresh.get(id) === false) continue;
    if (ports.item(id)?.animatedColor === false) return true;
  }
  return false;
}

function posed(
  { model: body, skeleton }: ComposedBody,
  pose: Readonly<PlayerPose>,
  ports: PlayerModelPorts,
): Model {
  const model = entityModel;
  const { primaryFrame, secondaryFrame, primarySequenceId, varnSeq } = pose;
  buildSharedSequenceModel(model, body, primaryFrame === -1 && secondaryFrame === -1);
  if (ports.frame && (pose.movingSequence || (ports.idleAnimations?.() ?? true))) {
    const isMixed = secondaryFrame !== -1;
    const interleave = isMixed ? (ports.masks?.(primarySequenceId, varnSeq) ?? null) : null;
    const fault = poseByFrames(model, skeleton, pose, interleave, ports.frame, varnSeq);
    if (fault) ports.onUnsupported?.(fault.step, fault.error);
  }
  calculateDiagonals(model);
  return model;
}

// ── In the scene. ──

/** The model that the scene draws, or null for a player who doesn't show. */
export function rotatedPlayerModel(
  player: Player,
  shown: PlayerPoseResult,
  ports: PlayerModelPorts,
  cache: PlayerModelCache,
): Model | null {
  if (isHidden(player, ports)) return null;
  const body = buildPlayerModel(player, shown, ports, cache);
  if (body === null) return null;
  player.height = body.modelHeight;
  body.singleTile = true;
  if (player.invisible) return body;
  const model = withAura(withGraphic(body, player, ports), player, ports, cache);
  model.singleTile = true;
  return model;
}

/** The local player shows even where the others are switched off. */
export const isHidden = (player: Player, ports: PlayerModelPorts): boolean =>
  !player.visible || (ports.renderPlayers?.() === false && ports.isLocalPlayer?.(player) !== true);

function withGraphic(body: Model, player: Player, { spot }: PlayerModelPorts): Model {
  const { graphicId, graphicFrame, graphicHeight, varnGraphic } = player;
  if (graphicId === -1 || graphicFrame === -1 || !spot) return body;
  const graphic = spot.definition(graphicId, !varnGraphic);
  if (!graphic) return body;
  const options = {
    cursor: graphicFrame,
    graphicHeight,
    shareColours: true,
    shareMaterials: false,
    shareAlpha: false,
    fixedLift: true,
    allowSkeletal: true,
  };
  return mergeSpotAnimation(body, graphic, options, spot.ports, spot.cache);
}

function withAura(
  body: Model,
  { equipment, gender }: Player,
  ports: PlayerModelPorts,
  { auras }: PlayerModelCache,
): Model {
  const id = equipment[AURA_SLOT] - EQUIPMENT_ITEM_BASE;
  if (id <= 0) return body;
  const key = `${id} ${gender}`;
  const aura = auras.get(key) ?? buildAura(id, gender, ports);
  if (aura === null) return body;
  auras.set(key, aura);
  const model = mergeLitModels(body, aura);
  calculateDiagonals(model);
  return model;
}

function buildAura(id: number, gender: number, ports: PlayerModelPorts): Model | null {
  const item = ports.item(id);
  if (item === null || itemBodyMissing(item, gender, ports)) return null;
  const aura = buildItemBody(item, gender, ports);
  if (aura === null) return null;
  if (id === SHRUNK_AURA_ID) scale(aura, SHRUNK_AURA_SCALE, SHRUNK_AURA_SCALE, SHRUNK_AURA_SCALE);
  lightBody(aura);
  return aura;
}
