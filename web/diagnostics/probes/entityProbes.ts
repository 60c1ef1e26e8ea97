// Who is around the player, and how he moves.
import type { Entity } from "../../../src/entities/Entity";
import { TILE_SHIFT } from "../../../src/map/sceneSize";
import type { Games } from "../../games";

/**
 * Reads the player and those around him from the world's tables, changing nothing. The index lists
 * name slots, and the tables hold the entities in those slots; both functions allow for a listed
 * slot that is empty.
 */
const POSED_NPCS = 8;
const NONE = -1;

export function entityPoses({ host }: Games) {
  const { localPlayer, npcIndices, npcs } = host.world;
  return {
    player: pose(localPlayer),
    npcs: npcIndices.slice(0, POSED_NPCS).flatMap((slot) => {
      // The list was cut to eight slots before this check, so empty slots make the answer shorter
      // instead of letting later NPCs move up.
      const npc = npcs[slot];
      return npc ? [pose(npc)] : [];
    }),
  };
}

/**
 * Standing and walking are told by the secondary sequence alone; the primary one can play at the
 * same time without changing either.
 */
const pose = (entity: Entity) => ({
  x: entity.x,
  y: entity.y,
  seq: entity.primarySeqId,
  frame: entity.primarySeqFrame,
  cycle: entity.primarySeqCycle,
  seq2: entity.secondarySeqId,
  frame2: entity.secondarySeqFrame,
  cycle2: entity.secondarySeqCycle,
  next2: entity.nextSecondaryFrame,
  nextGate: entity.nextPrimaryFrame,
  standing: entity.secondarySeqId === entity.seqStand,
  walking: entity.secondarySeqId === entity.seqWalk,
});

/** Whom the hint could point at. */
export function hintTargets({ host }: Games) {
  const { baseX, baseY, localPlayer, npcIndices, npcs, playerIndices, players } = host.world;
  // Tiles are the region's base plus the local position in whole tiles: base 3200 and 22 tiles
  // give 3222. Each kind is counted twice, by its index list and by its filled slots, so that a
  // difference between the two shows.
  return {
    baseX,
    baseY,
    playerTileX: baseX + (localPlayer.x >> TILE_SHIFT),
    playerTileY: baseY + (localPlayer.y >> TILE_SHIFT),
    npcSlot: npcIndices.find((slot) => npcs[slot]) ?? NONE,
    npcCount: npcIndices.length,
    playerSlot: playerIndices.find((slot) => players[slot]) ?? NONE,
    playerCount: playerIndices.length,
    npcsInTable: npcs.filter(Boolean).length,
    playersInTable: players.filter(Boolean).length,
  };
}
