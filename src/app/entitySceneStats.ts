// What became of the entities that were to be drawn, for the diagnostics.
import type { NpcModelMiss } from "../definitions/models/npcModel";
import type { PlayerModelMiss } from "../entities/playerModel";

/** Of the current frame. A model that is asked for twice counts twice. */
interface FrameCounts {
  npcsInserted: number;
  npcModels: number;
  npcModelMisses: number;
  playersInserted: number;
  playerModels: number;
  playerModelMisses: number;
  /** Players who don't show, be it that their looks aren't known yet. */
  playersGated: number;
  /** Bodies that were composed. */
  playerBodies: number;
  /** Graphics that were drawn on NPCs. */
  spotMerges: number;
}

const newFrameCounts = (): FrameCounts => ({
  npcsInserted: 0,
  npcModels: 0,
  npcModelMisses: 0,
  playersInserted: 0,
  playerModels: 0,
  playerModelMisses: 0,
  playersGated: 0,
  playerBodies: 0,
  spotMerges: 0,
});

const newNpcCauses = () => ({
  child: 0,
  "no-body-models": 0,
  "not-resident": 0,
  "fetch-null": 0,
  "no-parts": 0,
  "equipment-item": 0,
});

type NpcMissCause = NpcModelMiss | "no-definition" | "no-pose";
type PlayerMissCause = PlayerModelMiss | "no-pose-ports";

export interface EntitySceneStats extends FrameCounts {
  /** Since the game was laid out. */
  readonly totals: {
    npcModels: number;
    npcModelMisses: number;
    playerModels: number;
    playerModelMisses: number;
    frames: number;
    /** NPCs whose clothes nobody could draw. */
    equipmentUnwired: number;
    readonly npcMissCauses: Record<NpcMissCause, number>;
    readonly playerMissCauses: Record<PlayerMissCause, number>;
    /** Why players in an NPC's shape had no model. */
    readonly disguiseMissCauses: Record<NpcModelMiss, number>;
  };
}

export const newEntitySceneStats = (): EntitySceneStats => ({
  ...newFrameCounts(),
  totals: {
    npcModels: 0,
    npcModelMisses: 0,
    playerModels: 0,
    playerModelMisses: 0,
    frames: 0,
    equipmentUnwired: 0,
    npcMissCauses: { "no-definition": 0, "no-pose": 0, ...newNpcCauses() },
    playerMissCauses: {
      "no-pose-ports": 0,
      residency: 0,
      "disguise-ports": 0,
      "disguise-definition": 0,
      "disguise-model": 0,
    },
    disguiseMissCauses: newNpcCauses(),
  },
});

const NO_COUNTS: Readonly<FrameCounts> = newFrameCounts();

export function beginFrame(stats: EntitySceneStats): void {
  Object.assign(stats, NO_COUNTS);
  stats.totals.frames++;
}

export function countNpcMiss(stats: EntitySceneStats, cause: NpcMissCause): void {
  stats.npcModelMisses++;
  stats.totals.npcModelMisses++;
  stats.totals.npcMissCauses[cause]++;
}

export function countPlayerMiss(stats: EntitySceneStats, cause: PlayerMissCause): void {
  stats.playerModelMisses++;
  stats.totals.playerModelMisses++;
  stats.totals.playerMissCauses[cause]++;
}
