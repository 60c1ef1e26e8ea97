import type { Npc } from "../entities/Npc";
import { Player } from "../entities/Player";
import { CollisionMap } from "../map/CollisionMap";
import { LocGrid } from "../map/LocGrid";
import type { Scene } from "../map/Scene";
import { isInScene, PLANE_COUNT, TILE_SHIFT, TILE_UNITS } from "../map/sceneSize";
import { WorldEffects } from "./effects";
import { GroundItemMap } from "./GroundItemMap";
import type { LocSpawnRequest } from "./locSpawnRequests";

const MAX_PLAYERS = 2048;
const MAX_NPCS = 16384;

/** The width of positions in NPC updates before the first region load says otherwise. */
const INITIAL_NPC_VIEW_BITS = 5;

export interface SceneTilePosition {
  readonly x: number;
  readonly y: number;
}

/**
 * The game world as the server describes it. Each game has a new one: packets write it, everything that
 * moves and draws reads it.
 */
export class World {
  /** The loop cycle of the current game tick. */
  tick = 0;
  /** The local player's plane. */
  plane = 0;
  /** The centre of the scene in chunks of 8 tiles. */
  regionX = 0;
  regionY = 0;
  /** The world tile of scene tile (0, 0). */
  baseX = 0;
  baseY = 0;
  /** The width of the positions of new NPCs in their update. */
  npcViewBits = INITIAL_NPC_VIEW_BITS;
  /** The server's index of the local player, -1 until it is known. */
  localPlayerIndex = -1;
  /** The scene tile that zone packets count from. */
  zoneX = 0;
  zoneY = 0;
  /** The scene tile that the local player is walking to. */
  destination: SceneTilePosition | null = null;

  /** The terrain, from the first region load on. */
  scene: Scene | null = null;
  /** By plane; each region load brings its own. */
  collision = newCollision();
  locs = new LocGrid();
  readonly groundItems = new GroundItemMap();
  readonly effects = new WorldEffects();
  /** Changes of single locs, the oldest first. */
  requests: LocSpawnRequest[] = [];

  readonly localPlayer = new Player();
  /** By the server's index, with those of the occupied slots beside them in the server's order. */
  readonly players: (Player | null)[] = new Array(MAX_PLAYERS).fill(null);
  readonly playerIndices: number[] = [];
  readonly npcs: (Npc | null)[] = new Array(MAX_NPCS).fill(null);
  readonly npcIndices: number[] = [];

  /**
   * Moves the scene to another origin, and with it all that stands or is due on its tiles. Only effects
   * stay where they are until they end.
   */
  rebase(baseX: number, baseY: number): void {
    const deltaX = baseX - this.baseX;
    const deltaY = baseY - this.baseY;
    this.baseX = baseX;
    this.baseY = baseY;
    if (deltaX === 0 && deltaY === 0) return;

    for (const npc of this.npcs) if (npc !== null) shift(npc, deltaX, deltaY);
    for (const player of this.players) if (player !== null) shift(player, deltaX, deltaY);
    // Once the server has named its index, the local player is in the table as well.
    if (this.localPlayerIndex < 0) shift(this.localPlayer, deltaX, deltaY);

    this.groundItems.rebase(deltaX, deltaY);
    for (const request of this.requests) {
      request.x -= deltaX;
      request.y -= deltaY;
    }
    this.requests = this.requests.filter(({ x, y }) => isInScene(x, y));
    if (this.destination !== null) {
      const { x, y } = this.destination;
      this.destination = { x: x - deltaX, y: y - deltaY };
    }
  }

  /** Forgets where the local player was walking to once he is there: he may be led away from it again. */
  forgetReachedDestination(): void {
    const { destination, localPlayer } = this;
    if (destination === null) return;
    const isThere =
      localPlayer.x >> TILE_SHIFT === destination.x &&
      localPlayer.y >> TILE_SHIFT === destination.y;
    if (isThere) this.destination = null;
  }

  /** Takes a new region's terrain, with what stands on it, and forgets the old one. */
  resetScene(scene: Scene, locs = new LocGrid(), collision = newCollision()): void {
    this.scene = scene;
    this.locs = locs;
    this.collision = collision;
    this.effects.clear();
  }
}

const newCollision = (): CollisionMap[] =>
  Array.from({ length: PLANE_COUNT }, () => new CollisionMap());

function shift(entity: Player | Npc, deltaX: number, deltaY: number): void {
  for (let i = 0; i < entity.pathX.length; i++) {
    entity.pathX[i] -= deltaX;
    entity.pathY[i] -= deltaY;
  }
  entity.forcedStartX -= deltaX;
  entity.forcedStartY -= deltaY;
  entity.forcedEndX -= deltaX;
  entity.forcedEndY -= deltaY;
  entity.x -= deltaX * TILE_UNITS;
  entity.y -= deltaY * TILE_UNITS;
}
