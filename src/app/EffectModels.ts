// Gives the scene's effects their models. They are built anew for each frame, but only those that come
// into view, and only once for all effects that look alike: a single packet may start thousands.

import type { ItemDefinition } from "../definitions/item";
import { type SpotSource, spotAnimationModel } from "../definitions/models/spotAnimationModel";
import type { Model } from "../rendering/models/model";
import type { Effect } from "../scene/graph/effectInsertion";
import {
  buildAreaGraphicModel,
  buildItemProjectileModel,
  buildProjectileModel,
} from "../scene/graph/effectModel";
import type { Renderable } from "../scene/graph/sceneTile";
import type { AreaGraphic, Projectile } from "../world/effects";

const NONE = -1;

export interface EffectModelSource {
  readonly spots: SpotSource;
  item(id: number): ItemDefinition | null;
  /** The lit model of one piece of an item. */
  itemModel(id: number): Model | null;
  /** Told of an effect that can't be built; it isn't shown. */
  report(error: unknown): void;
}

type Build = () => Model | null;

interface ShownEffect {
  readonly effect: Effect;
  readonly renderable: Renderable | null;
}

export class EffectModels {
  private readonly source: EffectModelSource;
  /** This frame's, by what is shown. */
  private shown = new Map<number, ShownEffect[]>();

  constructor(source: EffectModelSource) {
    this.source = source;
  }

  /** Forgets the models of the last frame. */
  nextFrame(): void {
    // A map that is cleared again and again keeps what it held for the next full collection.
    this.shown = new Map();
  }

  /** Null while the effect's model is missing. The effect must not change until the next frame. */
  renderable(effect: Effect): Renderable | null {
    const key = keyOf(effect);
    let alike = this.shown.get(key);
    if (!alike) {
      alike = [];
      this.shown.set(key, alike);
    }
    for (const known of alike) if (looksAlike(known.effect, effect)) return known.renderable;
    const renderable = this.newRenderable(effect);
    alike.push({ effect, renderable });
    return renderable;
  }

  private newRenderable(effect: Effect): Renderable | null {
    const build = this.attempt(() => this.builderOf(effect));
    if (build === null) return null;
    let model: Model | null | undefined;
    return () => {
      if (model === undefined) model = this.attempt(build);
      return model;
    };
  }

  private builderOf(effect: Effect): Build | null {
    return isThrownItem(effect) ? this.itemBuilder(effect) : this.spotBuilder(effect);
  }

  private itemBuilder(projectile: Projectile): Build | null {
    const definition = this.source.item(projectile.itemId);
    const item = this.source.itemModel(projectile.itemId);
    return definition && item && (() => buildItemProjectileModel(projectile, definition, item));
  }

  private spotBuilder(effect: Effect): Build | null {
    const { definition: find, ports, cache } = this.source.spots;
    const definition = find(effect.spotAnimId, !effect.varn);
    if (!definition || !spotAnimationModel(definition, definition.varnic, ports, cache))
      return null;
    return () =>
      isProjectile(effect)
        ? buildProjectileModel(effect, definition, ports, cache)
        : buildAreaGraphicModel(effect, definition, ports, cache);
  }

  private attempt<T>(work: () => T): T | null {
    try {
      return work();
    } catch (error) {
      this.source.report(error);
      return null;
    }
  }
}

const isProjectile = (effect: Effect): effect is Projectile => "arriveTick" in effect;
const isThrownItem = (effect: Effect): effect is Projectile =>
  isProjectile(effect) && effect.itemId !== NONE;

/** A number for each item, and for each spot animation of both editions. */
const keyOf = (effect: Effect): number =>
  isThrownItem(effect) ? -1 - effect.itemId : effect.spotAnimId * 2 + (effect.varn ? 1 : 0);

/** Whether two effects with one key have the same model now. */
function looksAlike(a: Effect, b: Effect): boolean {
  if (isProjectile(a)) return isProjectile(b) && fliesAlike(a, b);
  return !isProjectile(b) && playsAlike(a, b);
}

const fliesAlike = (a: Projectile, b: Projectile): boolean =>
  a.frame === b.frame &&
  a.rotationX === b.rotationX &&
  a.recolour === b.recolour &&
  a.scale === b.scale;

const playsAlike = (a: AreaGraphic, b: AreaGraphic): boolean =>
  a.flow === b.flow && a.scale === b.scale && a.rotation === b.rotation;
