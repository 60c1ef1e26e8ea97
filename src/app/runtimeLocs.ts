// Shows in the scene what the server changes about its locs once the region is there: doors that open,
// fires that burn down.
import { isLocKey } from "../core/pickKey";
import { groundPlane, tileFlagsFor } from "../map/groundHeight";
import { LocLayer } from "../map/LocGrid";
import type { Scene } from "../map/Scene";
import { PLANE_COUNT } from "../map/sceneSize";
import type { PlacementPorts } from "../scene/graph/locByType";
import { addObject } from "../scene/graph/locPlacement";
import type { SceneGraph } from "../scene/graph/SceneGraph";
import type { LocRender } from "../world/locSpawnRequests";
import { type MapStats, sample } from "./mapStats";

/**
 * Scene and graph are functions because the stages outlive a region: a reference kept from an
 * earlier call could point to a scene that is no longer shown.
 */
interface RuntimeLocContext {
  /** The scene at the moment: another region brings another one. */
  scene(): Scene;
  graph(): SceneGraph;
  placementPorts(scene: Scene): PlacementPorts;
  readonly stats: MapStats;
}

export function runtimeLocs(context: RuntimeLocContext): LocRender {
  const { stats } = context;
  return {
    remove(layer, plane, x, y) {
      const graph = context.graph();
      // Planes from `PLANE_COUNT` on wrap round: `PLANE_COUNT + 1` is drawn on plane 1.
      const drawn = plane % PLANE_COUNT;
      if (layer === LocLayer.WALL) graph.removeWall(drawn, x, y);
      else if (layer === LocLayer.WALL_DECORATION) graph.removeWallDecoration(drawn, x, y);
      else if (layer === LocLayer.INTERACTABLE) graph.removeEntity(drawn, x, y, isLocKey);
      else graph.removeGroundDecoration(drawn, x, y);
      // Counts the requests: it goes up whether or not something stood on the tile.
      stats.runtimeLocs.removed++;
    },
    insert(plane, x, y, slot) {
      const counts = stats.runtimeLocs;
      counts.applied++;
      const scene = context.scene();
      const { id, type, rotation, dataType } = slot;
      // The count before placing, to be compared afterwards: if it goes from 7 to 8, a missing
      // model was behind the failure; if it stays at 7, the cause was another one. This works only
      // for misses that are counted before `addObject` returns.
      const misses = stats.locModelMisses;
      // The loc goes on the wrapped plane, but its height is found from the plane as sent,
      // together with the flags of the tile.
      const isPlaced = addObject(
        // What it blocks has been written already.
        { scene, graph: context.graph(), collision: null },
        context.placementPorts(scene),
        dataType,
        x,
        y,
        plane % PLANE_COUNT,
        type,
        id,
        rotation,
        { heightPlane: groundPlane(plane, x, y, tileFlagsFor(scene)) },
      );
      if (isPlaced) {
        counts.inserted++;
        return;
      }
      counts.failedInsertions++;
      if (stats.locModelMisses > misses) counts.failedModels++;
      // Spread first, so the position of the request wins over fields of the same name in the
      // slot. The plane is noted as sent, not wrapped.
      sample(counts.failedSamples, () => ({ ...slot, x, y, plane }));
    },
  };
}
