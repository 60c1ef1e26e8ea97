// Puts what flies and what plays on tiles into the scene, anew for each frame.
import { EffectModels } from "../../src/app/EffectModels";
import { sceneHeightAt } from "../../src/map/groundHeight";
import {
  type EffectContext,
  processAreaGraphics,
  processProjectiles,
} from "../../src/scene/graph/effectInsertion";
import type { Host } from "../host";

const NONE = -1;

interface EffectsHost extends Pick<Host, "reportFrameError" | "world"> {
  readonly definitions: Pick<Host["definitions"], "graphicSequence" | "itemDefinition">;
  readonly maps: Pick<Host["maps"], "ready" | "graph" | "scene">;
  readonly models: Pick<Host["models"], "spots" | "effectPorts" | "groundItem">;
}

export interface Effects {
  /** Runs after the entities' insertion, with the client's cycles since the last frame. */
  insertEffects(elapsed: number): void;
  /** Of the last frame: what is still live, and how many of them had no model. */
  readonly stats: { projectiles: number; areaGraphics: number; modelMisses: number };
}

export function wireEffects(host: EffectsHost): Effects {
  const { definitions, maps, models, reportFrameError, world } = host;
  const stats = { projectiles: 0, areaGraphics: 0, modelMisses: 0 };
  const effectModels = new EffectModels({
    spots: { ...models.spots, ports: models.effectPorts },
    item: definitions.itemDefinition,
    itemModel: (id) => models.groundItem(id, 1)?.() ?? null,
    report: (error) => reportFrameError("an effect of the scene threw", error),
  });

  const context: EffectContext = {
    world,
    maps,
    // Items that fly have no spot animation.
    sequence: (id, varn) => (id === NONE ? null : definitions.graphicSequence(id, varn)),
    renderable(effect) {
      const renderable = effectModels.renderable(effect);
      if (renderable === null) stats.modelMisses++;
      return renderable;
    },
    tileHeight: (plane, x, y) => sceneHeightAt(maps.scene, plane, x, y),
  };

  return {
    stats,
    insertEffects(elapsed) {
      if (!maps.ready) return;
      const { projectiles, areaGraphics } = world.effects;
      stats.modelMisses = 0;
      effectModels.nextFrame();
      processProjectiles(projectiles, context, elapsed);
      stats.projectiles = projectiles.length;
      processAreaGraphics(areaGraphics, context, elapsed);
      stats.areaGraphics = areaGraphics.length;
    },
  };
}
