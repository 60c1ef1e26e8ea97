/** One archive of the cache as the boot mounts it. */
export interface ArchiveMount {
  /** The archive's key in the archives record. */
  readonly field: string;
  readonly archive: string;
  /** Its number on the wire and in the cache files. */
  readonly id: number;
  /** Whether a group's container is dropped once its files have been split out. */
  readonly releaseGroups: boolean;
  /** The release policy of split files: 0 keeps them, 1 drops each file once read. */
  readonly storeType: 0 | 1;
}

/** Every archive, in the order in which they are mounted. */
export const ARCHIVE_MOUNTS = [
  { field: "anims_vn", archive: "ANIMS_VN", id: 0, releaseGroups: false, storeType: 1 },
  { field: "anims_667", archive: "ANIMS_667", id: 1, releaseGroups: false, storeType: 1 },
  { field: "anims_742", archive: "ANIMS_742", id: 2, releaseGroups: false, storeType: 1 },
  { field: "textures", archive: "TEXTURES", id: 3, releaseGroups: false, storeType: 1 },
  { field: "models_vn", archive: "MODELS_VN", id: 4, releaseGroups: false, storeType: 1 },
  { field: "models_667", archive: "MODELS_667", id: 5, releaseGroups: false, storeType: 1 },
  { field: "models_718", archive: "MODELS_718", id: 6, releaseGroups: false, storeType: 1 },
  { field: "models_742", archive: "MODELS_742", id: 7, releaseGroups: false, storeType: 1 },
  { field: "models_custom", archive: "MODELS_CUSTOM", id: 20, releaseGroups: false, storeType: 1 },
  { field: "textures_new", archive: "TEXTURES_NEW", id: 8, releaseGroups: false, storeType: 1 },
  { field: "sprites", archive: "SPRITES", id: 9, releaseGroups: false, storeType: 1 },
  { field: "maps_vn", archive: "MAPS_VN", id: 10, releaseGroups: true, storeType: 1 },
  { field: "maps_742", archive: "MAPS_742", id: 11, releaseGroups: true, storeType: 1 },
  { field: "music", archive: "MUSIC", id: 12, releaseGroups: false, storeType: 1 },
  { field: "config_vn", archive: "CONFIG_VN", id: 13, releaseGroups: true, storeType: 0 },
  { field: "config_667", archive: "CONFIG_667", id: 14, releaseGroups: true, storeType: 0 },
  { field: "config_742", archive: "CONFIG_742", id: 15, releaseGroups: true, storeType: 0 },
  { field: "dats", archive: "DAT", id: 16, releaseGroups: false, storeType: 1 },
  { field: "vn_frames", archive: "VN_FRAMES", id: 17, releaseGroups: false, storeType: 1 },
  { field: "vn_bases", archive: "VN_BASES", id: 18, releaseGroups: false, storeType: 1 },
  { field: "sprites_hm2", archive: "SPRITES_HM2", id: 19, releaseGroups: false, storeType: 1 },
  { field: "models_hm3", archive: "HM3_MODELS", id: 21, releaseGroups: false, storeType: 1 },
  {
    field: "config_items_hm3",
    archive: "CONFIG_ITEMS_HM3",
    id: 22,
    releaseGroups: true,
    storeType: 0,
  },
  { field: "soundEffects", archive: "SOUNDEFFECTS", id: 23, releaseGroups: false, storeType: 1 },
  { field: "musicTracks", archive: "MUSIC_TRACKS", id: 24, releaseGroups: true, storeType: 1 },
  { field: "musicJingles", archive: "MUSIC_JINGLES", id: 25, releaseGroups: false, storeType: 1 },
  { field: "musicSamples", archive: "MUSIC_SAMPLES", id: 26, releaseGroups: false, storeType: 1 },
  { field: "musicPatches", archive: "MUSIC_PATCHES", id: 27, releaseGroups: false, storeType: 1 },
] as const satisfies readonly ArchiveMount[];

/** The keys of the archives record. */
export type ArchiveField = (typeof ARCHIVE_MOUNTS)[number]["field"];

/** The highest archive id: the cache keeps one index file for each id up to it. */
export const LAST_ARCHIVE_ID = Math.max(...ARCHIVE_MOUNTS.map((mount) => mount.id));
