/** What finishing each stage adds to the load percentage. */
export const LOAD_INCREMENTS = {
  init_system: 10,
  init_archives: 0,
  init_prefetches: 0,
  init_sprites: 10,
  init_sprites_hm2: 6,
  init_misc: 5,
  init_configs: 4,
  clean_up: 0,
} as const;

/** The stages of loading, in order. */
export const LOADING_STAGES = [
  {
    name: "INIT_SYSTEM",
    text: "Initialising Systems",
    body: "init_system",
    callback: "initSystem",
  },
  {
    name: "INIT_ARCHIVES",
    text: "Initialising Archives",
    body: "init_archives",
    callback: "initArchives",
  },
  {
    name: "INIT_PREFETCHES",
    text: "Initialising Prefetches",
    body: "init_prefetches",
    callback: "initPrefetches",
  },
  {
    name: "INIT_SPRITES",
    text: "Initialising Sprites",
    body: "init_sprites",
    callback: "initSprites",
  },
  {
    name: "INIT_SPRITES_HM2",
    text: "Initialising Sprites",
    body: "init_sprites_hm2",
    callback: "initSpritesHm2",
  },
  {
    name: "INIT_MISC",
    text: "Initialising Misc",
    body: "init_misc",
    callback: "initMisc",
  },
  {
    name: "INIT_CONFIGS",
    text: "Initialising Configs",
    body: "init_configs",
    callback: "initConfigs",
  },
  {
    name: "CLEANUP",
    text: "Cleaning Up",
    body: "clean_up",
    callback: "cleanup",
  },
] as const satisfies readonly {
  readonly name: string;
  /** What the player reads while the stage runs. */
  readonly text: string;
  /**
   * Key into `LOAD_INCREMENTS`, read once the stage's work answers true; a row whose key isn't
   * there fails to compile. Finishing `init_sprites` adds 10, while `clean_up` adds 0, so the last
   * stage can go on finishing call after call without moving the percentage.
   */
  readonly body: keyof typeof LOAD_INCREMENTS;
  /**
   * The key under which `loadProcess` looks up the stage's work. It also compares this with
   * "cleanup" to create the particle data first, so that name has to match there.
   */
  readonly callback: string;
}[];

/**
 * A union of the literal names, not plain `string`, because `as const satisfies` checks the rows
 * without widening them. `LoadCallbacks` maps over it, so a new row brings a new optional
 * callback.
 */
export type LoadCallback = (typeof LOADING_STAGES)[number]["callback"];
