// Gives the step of a tick that moves the entities what it reads of the world.
import type { AnimationContext } from "../entities/animation";
import type { SequenceLookup } from "../entities/Entity";
import type { EntityTables } from "../entities/entityDriver";
import type { MovementContext } from "../entities/movement";
import { LOCAL_PLAYER_INDEX } from "../world/packets/playerUpdate";
import type { World } from "../world/World";

export interface EntityTickContext {
  tables(): EntityTables;
  movement(): MovementContext;
  animation(): AnimationContext;
}

interface EntityTickDefinitions {
  readonly sequence: SequenceLookup;
  /** The sequence that a spot animation plays. */
  readonly graphicSequence: SequenceLookup;
}

export function entityTickContext(
  world: World,
  tick: () => number,
  { sequence, graphicSequence }: EntityTickDefinitions,
): EntityTickContext {
  // Taken once, so the world must keep these same objects and change them in place; the lookups
  // below wouldn't notice a replacement.
  const { localPlayer, players, npcs } = world;
  const npc = (index: number) => npcs[index] ?? null;
  // The local player's index leads to localPlayer, whatever the array holds there. Empty slots
  // become null.
  const player = (index: number) =>
    index === LOCAL_PLAYER_INDEX ? localPlayer : (players[index] ?? null);
  return {
    tables: () => world,
    // Built anew at each call, so that the tick, the base and localPlayerIndex are current; a kept
    // result would go stale.
    movement: () => ({
      tick: tick(),
      baseX: world.baseX,
      baseY: world.baseY,
      npc,
      player,
      localPlayer,
      localPlayerIndex: LOCAL_PLAYER_INDEX,
      facePlayerId: world.localPlayerIndex,
      sequence,
    }),
    animation: () => ({ tick: tick(), sequence, graphicSequence }),
  };
}
