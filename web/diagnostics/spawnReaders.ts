// What the server has put into the world since the region was built.
import type { Host } from "../host";

/**
 * Reports on changed objects, ground items and effects, mostly from counters that other parts of
 * the client keep. What still waits is measured here, by the length of the queues.
 */
const SAMPLES = 8;

export function spawnReaders({ effects, maps, running, world }: Host) {
  const { groundItemMissSamples, groundItemModelMisses, groundItemsBuilt, runtimeLocs } =
    maps.stats;
  const { applied, inserted, removed, failedInsertions, failedModels, failedSamples } = runtimeLocs;
  // `pending` counts all requests, the sample shows the first eight. Each is copied, so that later
  // changes to its own fields don't alter a record already made.
  return {
    customObjects: {
      gateOpenTicks: running.openSceneTicks,
      pending: world.requests.length,
      pendingSample: world.requests.slice(0, SAMPLES).map((request) => ({ ...request })),
      applied,
      inserted,
      removed,
      failedInsertions,
      failedModels,
      failedSamples: [...failedSamples],
    },
    groundItems: {
      built: groundItemsBuilt,
      modelMisses: groundItemModelMisses,
      missSamples: [...groundItemMissSamples],
    },
    worldEffects: {
      ...effects.stats,
      pendingProjectiles: world.effects.projectiles.length,
      pendingAreaGraphics: world.effects.areaGraphics.length,
    },
  };
}
