// Puts the players and the NPCs into the scene, anew for every frame and in the order in which they may
// claim a tile: the local player, the other players, the NPCs that matter most, and the others.
import { NPC_KIND_LOW, npcPickKeyHigh, playerPickKeyHigh } from "../../core/pickKey";
import type { Entity } from "../../entities/Entity";
import type { Npc } from "../../entities/Npc";
import type { Player } from "../../entities/Player";
import { isInScene, SCENE_SIZE, TILE_CENTRE, TILE_SHIFT, TILE_UNITS } from "../../map/sceneSize";
import type { SceneGraph } from "./SceneGraph";
import type { Renderable } from "./sceneTile";

const BASE_RADIUS = 60;
/** With more players than this in sight, those who just stand are drawn without animation. */
const CROWD = 200;
const LOW_MEMORY_CROWD = 50;
const PLAYER_KEY_LOW = 0;

/** Who stands exactly on a tile's centre hides whoever else does: only the first is drawn. */
export class TileClaims {
  /** By tile: the frame in which it was last claimed. */
  private readonly stamps = new Int32Array(SCENE_SIZE * SCENE_SIZE);
  private frame = 0;

  /** Releases all tiles. */
  nextFrame(): number {
    this.frame = (this.frame + 1) | 0;
    return this.frame;
  }

  /** Answers whether the tile was still free. */
  claim(tileX: number, tileY: number): boolean {
    const at = tileX * SCENE_SIZE + tileY;
    if (this.stamps[at] === this.frame) return false;
    this.stamps[at] = this.frame;
    return true;
  }
}

/** All but the claims is read at each use. */
export interface EntityInsertionContext {
  readonly scene: Pick<SceneGraph, "addForFrame">;
  readonly claims: TileClaims;
  readonly plane: number;
  /** Of the ground, at a fine position. */
  tileHeight(plane: number, x: number, y: number): number;
  /** The other players in sight. */
  readonly playerCount: number;
  readonly lowMemory: boolean;
  readonly loopCycle: number;
  /** Without one, the entity takes its place and isn't seen. */
  renderable(entity: Player | Npc): Renderable | null;
  /** Whether there is something to draw in the NPC's present shape. */
  npcDrawable(npc: Npc): boolean;
  npcInteractable(npc: Npc): boolean;
  npcPriority(npc: Npc): boolean;
  /** Whom the local player is busy with: an NPC's index, or a player's plus 32768; -1 for nobody. */
  readonly interactingEntity: number;
}

type Slots<T> = readonly (T | null)[];

export function insertEntities(
  context: EntityInsertionContext,
  localPlayer: Player,
  localIndex: number,
  players: Slots<Player>,
  playerIndices: readonly number[],
  playerCount: number,
  npcs: Slots<Npc>,
  npcIndices: readonly number[],
  npcCount: number,
): void {
  showPrioritisedPlayers(context, localPlayer, localIndex);
  showOtherPlayers(context, players, playerIndices, playerCount);
  showPrioritisedNpcs(context, npcs, npcIndices, npcCount);
  showOtherNpcs(context, npcs, npcIndices, npcCount);
}

export function showPrioritisedPlayers(
  context: EntityInsertionContext,
  localPlayer: Player,
  localIndex: number,
): void {
  showPlayer(context, localPlayer, playerPickKeyHigh(localIndex), true);
}

export function showOtherPlayers(
  context: EntityInsertionContext,
  players: Slots<Player>,
  indices: readonly number[],
  count: number,
): void {
  for (let i = 0; i < count; i++) {
    showPlayer(context, players[indices[i]], playerPickKeyHigh(indices[i]), false);
  }
}

export function showOtherNpcs(
  context: EntityInsertionContext,
  npcs: Slots<Npc>,
  indices: readonly number[],
  count: number,
): void {
  showNpcs(context, npcs, indices, count, false);
}

/** Whom the local player is busy with must not be hidden by somebody else on the same tile. */
export function showPrioritisedNpcs(
  context: EntityInsertionContext,
  npcs: Slots<Npc>,
  indices: readonly number[],
  count: number,
): void {
  showNpcs(context, npcs, indices, count, true);
}

function showNpcs(
  context: EntityInsertionContext,
  npcs: Slots<Npc>,
  indices: readonly number[],
  count: number,
  priority: boolean,
): void {
  const target = context.interactingEntity;
  for (let i = 0; i < count; i++) {
    const index = indices[i];
    const npc = npcs[index];
    if (!npc) continue;
    const hasPriority = target === index || context.npcPriority(npc);
    if (hasPriority === priority) showNpc(context, npc, index);
  }
}

/** Answers whether the player was handed to the scene. */
function showPlayer(
  context: EntityInsertionContext,
  player: Player | null | undefined,
  keyHigh: number,
  priority: boolean,
): boolean {
  if (!player?.visible) return false;
  const crowd = context.lowMemory ? LOW_MEMORY_CROWD : CROWD;
  const isIdle = player.secondarySeqId === player.seqStand;
  player.invisible = context.playerCount > crowd && !priority && isIdle;
  if (!takesPlace(context, player, true)) return false;
  const { plane, loopCycle } = context;
  const { x, y, orientation, dynamic } = player;
  player.z = context.tileHeight(plane, x, y) - player.floatOffset(loopCycle);
  const renderable = context.renderable(player);
  // biome-ignore format: side by side
  context.scene.addForFrame(plane, x, y, player.z, BASE_RADIUS, renderable, orientation, dynamic, PLAYER_KEY_LOW, keyHigh);
  return true;
}

/** Answers whether the NPC was handed to the scene. */
function showNpc(context: EntityInsertionContext, npc: Npc, index: number): boolean {
  if (!npc.definition || !context.npcDrawable(npc)) return false;
  if (!takesPlace(context, npc, npc.size === 1)) return false;
  const { plane } = context;
  const { x, y, orientation, dynamic } = npc;
  const height = context.tileHeight(plane, x, y);
  const radius = (npc.size - 1) * TILE_CENTRE + BASE_RADIUS;
  const keyHigh = npcPickKeyHigh(index, context.npcInteractable(npc));
  const renderable = context.renderable(npc);
  // biome-ignore format: side by side
  context.scene.addForFrame(plane, x, y, height, radius, renderable, orientation, dynamic, NPC_KIND_LOW, keyHigh);
  return true;
}

/** Whether the entity is in the scene and, if it must, gets the tile that it stands on. */
function takesPlace(
  { claims }: EntityInsertionContext,
  { x, y }: Entity,
  mustClaim: boolean,
): boolean {
  const tileX = x >> TILE_SHIFT;
  const tileY = y >> TILE_SHIFT;
  if (!isInScene(tileX, tileY)) return false;
  const isOnCentre = x % TILE_UNITS === TILE_CENTRE && y % TILE_UNITS === TILE_CENTRE;
  return !mustClaim || !isOnCentre || claims.claim(tileX, tileY);
}
