// What became of the locs and items of the region, for diagnostics.

/** Of what went wrong, only the first few are kept. */
const MAX_SAMPLES = 8;

type LocCategory = "wall" | "wallDecoration" | "groundDecoration" | "scenery";

export function locCategoryOf(type: number): LocCategory {
  if (type === 22) return "groundDecoration";
  if (type <= 3) return "wall";
  return type <= 8 ? "wallDecoration" : "scenery";
}

interface LocMissSample {
  readonly file: number;
  readonly type: number;
  readonly modelsType: readonly number[] | null;
  readonly varnic: boolean;
  /** Its first model, and where that should come from. */
  readonly model: number | null;
  readonly archive: string | null;
  readonly archiveFile: number | null;
}

interface AnimatedNullSample {
  readonly file: number;
  readonly type: number;
  readonly modelsType: readonly number[] | null;
  readonly sequence: number;
  readonly morphs: boolean;
}

interface RuntimeLocSample {
  readonly id: number;
  readonly type: number;
  readonly rotation: number;
  readonly dataType: number;
  readonly x: number;
  readonly y: number;
  readonly plane: number;
}

interface GroundItemSample {
  readonly id: number;
  readonly amount: number;
  readonly x: number;
  readonly y: number;
  readonly plane: number;
}

/** Since the region was built. */
export const newRegionStats = () => ({
  /** The locs that lay inside the scene's border. */
  locsWalked: 0,
  /** By category, the locs that asked for a model and those that got one. */
  locCategories: {
    wall: { placed: 0, built: 0 },
    wallDecoration: { placed: 0, built: 0 },
    groundDecoration: { placed: 0, built: 0 },
    scenery: { placed: 0, built: 0 },
  } satisfies Record<LocCategory, unknown>,
  locAnimated: 0,
  locMorphing: 0,
  locAnimatedNull: 0,
  locAnimatedNullSamples: [] as AnimatedNullSample[],
  /** Locs that the server has placed and removed since. */
  runtimeLocs: {
    applied: 0,
    inserted: 0,
    removed: 0,
    failedInsertions: 0,
    failedModels: 0,
    failedSamples: [] as RuntimeLocSample[],
  },
  groundItemsBuilt: 0,
  groundItemModelMisses: 0,
  groundItemMissSamples: [] as GroundItemSample[],
});

export type RegionStats = ReturnType<typeof newRegionStats>;

export const newMapStats = () => ({
  ...newRegionStats(),
  /** Locs that stand still and had no model, in all regions of the game. */
  locModelMisses: 0,
  locMissSamples: [] as LocMissSample[],
});

export type MapStats = ReturnType<typeof newMapStats>;

export function sample<T>(samples: T[], make: () => T): void {
  if (samples.length < MAX_SAMPLES) samples.push(make());
}
