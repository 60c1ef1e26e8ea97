// What locs look like: their definitions, models and animations, and whether all of that is there.
import type { Ar5 } from "../cache/Ar5";
import type { ConfigSizes, ConfigSource } from "../definitions/ConfigSource";
import { loadSequence } from "../definitions/loaders/sequenceLoader";
import { contourModel, staysLevel } from "../definitions/models/modelContour";
import {
  buildObjectModel,
  fitToGround,
  type ObjectModelPorts,
  objectModelFor,
} from "../definitions/models/objectModel";
import {
  ObjectModelCache,
  objectParts,
  type PartSource,
  partFor,
  radiusOfParts,
} from "../definitions/models/objectParts";
import {
  getObjectChild,
  type ObjectChildPorts,
  type ObjectDefinition,
} from "../definitions/object";
import type { SeqFrameStore } from "../definitions/seqFrameStore";
import type { SequenceDefinition } from "../definitions/sequence";
import type { VarbitDefinition } from "../definitions/varbit";
import { heightMapFor } from "../map/groundHeight";
import type { Scene } from "../map/Scene";
import { PLANE_COUNT } from "../map/sceneSize";
import { fetchModel } from "../rendering/models/files/modelBuild";
import { type ModelArchive, resolveModelSource } from "../rendering/models/files/modelSource";
import type { Model } from "../rendering/models/model";
import { FRAME_FORMAT_667, FRAME_FORMAT_VARN } from "../rendering/models/poses/seqFrame";
import type { SkeletonStore } from "../rendering/models/poses/skeleton";
import { DynamicObject, type DynamicObjectPorts } from "../scene/graph/DynamicObject";
import type { PlacementPorts } from "../scene/graph/locByType";
import { VARP_COUNT } from "../ui/packets/varps";
import type { Arrival, ArrivalArchive, Arrivals } from "./Arrivals";
import { type AnimationArchives, newFrameStore, newSkeletonStore } from "./animationStores";
import { locCategoryOf, type MapStats, type RegionStats, sample } from "./mapStats";

type ModelArchives = Readonly<
  Record<ModelArchive, ArrivalArchive & Pick<Ar5, "getFile" | "isReady" | "fileExists">>
>;

export interface LocModelSources {
  /** Null until they are mounted. */
  archives(): (AnimationArchives & ModelArchives) | null;
  /** Null until the configs have loaded. */
  sizes(): ConfigSizes | null;
  readonly configSource: ConfigSource;
  objectDefinition(id: number, dataType: number): ObjectDefinition;
  varbit(id: number, varn: boolean): VarbitDefinition | null;
  /** Those that choose how a loc appears; without them all are 0. */
  varps?(): ArrayLike<number>;
  /** Whether locs move that have no reason to; they do where this is missing. */
  idleAnimations?(): boolean;
  loopCycle(): number;
  readonly arrivals: Arrivals;
  /** Told why a loc can't be shown. */
  onError(locId: number, error: unknown): void;
}

/** Several regions full of different locs, at some 20 KB a model. */
const MAX_KEPT_MODELS = 6000;

const EMPTY_VARPS = new Int32Array(VARP_COUNT);

/** Models, frames and skeletons outlast the region: the next one shares most of its locs. */
export class LocModels implements PartSource {
  readonly frames: SeqFrameStore;
  readonly skeletons: SkeletonStore;
  private readonly sources: LocModelSources;
  private readonly stats: MapStats;
  private readonly cache = new ObjectModelCache();
  /** By id, those of the middle editions by its complement. Locs change some, so they have their own. */
  private readonly sequences = new Map<number, SequenceDefinition>();
  /** Tells as what a loc appears that changes its shape. */
  private readonly childPorts: ObjectChildPorts;

  constructor(sources: LocModelSources, stats: MapStats) {
    this.sources = sources;
    this.stats = stats;
    this.childPorts = {
      definition: (id, dataType) => this.guarded(id, () => sources.objectDefinition(id, dataType)),
      varbit: sources.varbit,
      varps: () => sources.varps?.() ?? EMPTY_VARPS,
    };
    this.frames = newFrameStore(() => sources.archives());
    this.skeletons = newSkeletonStore(() => sources.archives());
  }

  /** Lets go of the models of a long way. The next region builds those that it needs anew. */
  makeRoom(): void {
    if (this.cache.size > MAX_KEPT_MODELS) this.cache.clear();
  }

  clear(): void {
    this.cache.clear();
    this.frames.clear();
    this.skeletons.clear();
  }

  // ── Whether models are there. ──

  /** Whether a loc could be drawn at once; asking sends for what it lacks, and reads what has come. */
  isReady(id: number, dataType: number): boolean {
    const definition = this.guarded(id, () =>
      getObjectChild(this.sources.objectDefinition(id, dataType), this.childPorts),
    );
    // Neither one without a shape nor a damaged one has anything to wait for.
    if (definition === null) return true;
    let isReady = true;
    for (const group of definition.models ?? []) {
      for (const model of group) {
        if (this.take(model, definition) === "late") isReady = false;
      }
    }
    return isReady;
  }

  private take(model: number, definition: ObjectDefinition): Arrival {
    const { varnic, is718, custom, mirrored } = definition;
    const { archive: name, file } = resolveModelSource(model, { varn: varnic, is718, custom });
    const archive = this.sources.archives()?.[name];
    if (archive === undefined) return "late";
    // A model that its archive doesn't have will never come, so nobody must wait for it.
    if (archive.isReady() && !archive.fileExists(file, 0)) return "there";
    return this.sources.arrivals.take(`${name} ${file}`, archive, file, () => {
      try {
        partFor(model, definition, mirrored, this, this.cache);
      } catch (error) {
        this.sources.onError(definition.file, error);
        throw error;
      }
    });
  }

  /** Reads a model anew. */
  fetch(model: number, { varnic, is718, custom }: ObjectDefinition): Model | null {
    const archives = this.sources.archives();
    const bytes = (archive: ModelArchive, file: number) =>
      archives?.[archive].getFile(file, 0) ?? null;
    return fetchModel(model, { varn: varnic, is718, custom }, bytes, true);
  }

  // ── What the scene shows. ──

  /** For locs that are placed on the ground of `scene`, once that is there, and counted in `stats`. */
  placementPorts(scene: Scene, stats: RegionStats): PlacementPorts {
    const ports = this.modelPorts(scene);
    const { sources } = this;
    return {
      definition: sources.objectDefinition,
      model: (definition, type, face, x, height, y, plane) => {
        const counts = stats.locCategories[locCategoryOf(type)];
        counts.placed++;
        const parts = this.guarded(definition.file, () =>
          objectParts(definition, type, face, ports, this.cache),
        );
        if (parts === null) {
          this.countMiss(definition, type);
          return null;
        }
        counts.built++;
        // Most locs are out of sight at first, so each model is built when the scene asks for it.
        return once(() =>
          this.guarded(definition.file, () =>
            objectModelFor(definition, type, face, x, height, y, plane, ports, this.cache),
          ),
        );
      },
      animated: (definition, type, face, plane, x, y) => {
        const heights = (at: number) => heightMapFor(scene)[at];
        const loc = new DynamicObject(this.dynamicPorts(ports), definition, {
          type,
          face,
          plane,
          x,
          y,
          heights,
          randomStart: true,
        });
        const renderable = loc.renderable();
        countAnimated(stats, definition, type, renderable() !== null);
        return renderable;
      },
      radius: (definition, type, face, renderable) => {
        const parts = objectParts(definition, type, face, ports, this.cache);
        const radius = parts && radiusOfParts(definition, parts);
        return radius ?? renderable()?.diagonal2DAboveOrigin ?? null;
      },
    };
  }

  private modelPorts(scene: Scene): ObjectModelPorts {
    const heights = (plane: number) => heightMapFor(scene)[plane];
    const options = ({ contourAngle }: ObjectDefinition, plane: number) => ({
      contourAngle,
      otherTiles: plane < PLANE_COUNT - 1 ? heights(plane + 1) : null,
    });
    return {
      fetch: (model, definition) => this.fetch(model, definition),
      staysLevel: (model, definition, x, height, y, plane) =>
        staysLevel(
          model,
          heights(plane),
          x,
          height,
          y,
          definition.contourType,
          !definition.varnic,
          options(definition, plane),
        ),
      contour: (model, definition, x, height, y, plane) =>
        contourModel(
          model,
          heights(plane),
          x,
          height,
          y,
          definition.contourType,
          !definition.varnic,
          options(definition, plane),
        ),
      frame: (frameId, varnic) =>
        this.frames.get(frameId, varnic ? FRAME_FORMAT_VARN : FRAME_FORMAT_667),
      skeleton: (skeletalId) => this.skeletons.get(skeletalId),
      idleAnimations: () => this.sources.idleAnimations?.() ?? true,
    };
  }

  private dynamicPorts(ports: ObjectModelPorts): DynamicObjectPorts {
    const { sources } = this;
    // A frame is drawn many times, and fitting its model to the ground takes longer than finding it.
    let built: Model | null = null;
    let fitted: Model | null = null;
    return {
      ...this.childPorts,
      sequence: (id, varn) => this.sequenceFor(id, varn),
      loopCycle: sources.loopCycle,
      model: (definition, type, face, x, height, y, plane, frameId, sequence, frame) =>
        this.guarded(definition.file, () => {
          const { cache } = this;
          const now = buildObjectModel(
            definition,
            type,
            face,
            ports,
            cache,
            frameId,
            sequence,
            frame,
          );
          if (now !== built) {
            fitted = now && fitToGround(now, definition, x, height, y, plane, ports);
            built = now;
          }
          return fitted;
        }),
    };
  }

  /** A damaged loc isn't seen, and costs the scene nothing else. */
  private guarded<T>(locId: number, build: () => T | null): T | null {
    try {
      return build();
    } catch (error) {
      this.sources.onError(locId, error);
      return null;
    }
  }

  private sequenceFor(id: number, varn: boolean): SequenceDefinition | null {
    const key = varn ? id : ~id;
    const held = this.sequences.get(key);
    if (held) return held;
    const { configSource, sizes } = this.sources;
    const counts = sizes();
    if (counts === null) return null;
    const sequence = loadSequence(id, varn, configSource, counts);
    this.sequences.set(key, sequence);
    return sequence;
  }

  private countMiss(
    { file, models, modelsType, varnic, is718, custom }: ObjectDefinition,
    type: number,
  ): void {
    this.stats.locModelMisses++;
    sample(this.stats.locMissSamples, () => {
      const model = models?.[0]?.[0] ?? null;
      const from =
        model === null ? null : resolveModelSource(model, { varn: varnic, is718, custom });
      return {
        file,
        type,
        modelsType: modelsType && [...modelsType],
        varnic,
        model,
        archive: from?.archive ?? null,
        archiveFile: from?.file ?? null,
      };
    });
  }
}

function countAnimated(
  stats: RegionStats,
  definition: ObjectDefinition,
  type: number,
  isBuilt: boolean,
): void {
  const { file, modelsType, sequence, children } = definition;
  const counts = stats.locCategories[locCategoryOf(type)];
  counts.placed++;
  if (sequence !== -1) stats.locAnimated++;
  if (children !== null) stats.locMorphing++;
  if (isBuilt) {
    counts.built++;
    return;
  }
  stats.locAnimatedNull++;
  sample(stats.locAnimatedNullSamples, () => ({
    file,
    type,
    modelsType: modelsType && [...modelsType],
    sequence,
    morphs: children !== null,
  }));
}

function once<T>(make: () => T): () => T {
  let made: { readonly value: T } | null = null;
  return () => {
    made ??= { value: make() };
    return made.value;
  };
}
