// Whom the camera follows.
import type { Entity } from "../../entities/Entity";

interface FocusTables {
  npc(slot: number): Entity | null;
  player(slot: number): Entity | null;
  readonly localPlayer: Entity;
}

/** The one whom the server names, while there is one; else the local player. */
export function focusTarget(
  focusNpcIndex: number,
  focusPlayerIndex: number,
  tables: FocusTables,
): Entity {
  const npc = focusNpcIndex > 0 ? tables.npc(focusNpcIndex) : null;
  const player = focusPlayerIndex > 0 ? tables.player(focusPlayerIndex) : null;
  return npc ?? player ?? tables.localPlayer;
}
