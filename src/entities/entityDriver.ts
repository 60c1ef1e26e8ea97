// Moves all entities on by a tick: the local player first, then the other players and the NPCs in the
// server's order.
import { AnimationAbandoned, type AnimationContext, updateEntityAnimation } from "./animation";
import type { Entity } from "./Entity";
import { type MovementContext, updateEntityMovement } from "./movement";
import type { Npc } from "./Npc";
import type { Player } from "./Player";

export interface EntityTables {
  readonly localPlayer: Player;
  /** By the server's index; the lists hold the indices in sight. */
  readonly players: readonly (Player | null)[];
  readonly playerIndices: readonly number[];
  readonly npcs: readonly (Npc | null)[];
  readonly npcIndices: readonly number[];
}

export function updateEntities(
  tables: EntityTables,
  movement: MovementContext,
  animation: AnimationContext,
): void {
  visitAll(tables, (entity) => {
    updateEntityMovement(entity, movement);
    try {
      updateEntityAnimation(entity, animation);
    } catch (error) {
      // Its next tick tries again; the others go on.
      if (!(error instanceof AnimationAbandoned)) throw error;
    }
  });
}

/** Overhead chat goes away when its time is up. */
export function processTextCycles(tables: EntityTables): void {
  visitAll(tables, ageChat);
}

function ageChat(entity: Entity): void {
  if (entity.chatTicks <= 0) return;
  entity.chatTicks--;
  if (entity.chatTicks === 0) entity.chatText = null;
}

function visitAll(tables: EntityTables, visit: (entity: Entity) => void): void {
  const { players, playerIndices, npcs, npcIndices } = tables;
  visit(tables.localPlayer);
  for (const index of playerIndices) {
    const player = players[index];
    if (player) visit(player);
  }
  for (const index of npcIndices) {
    const npc = npcs[index];
    if (npc) visit(npc);
  }
}
