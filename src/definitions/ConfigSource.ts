// The port through which every definition is read, and the rules by which an id finds its edition.
//
// The cache holds the config archives of several editions of the game. Names tell them apart: `varn` or
// `vn` is the vintage edition, `hm2` stands for the middle ones, builds 667 and 742 (with the models of
// 718), and `hm3` for the newest. A missing file is no error anywhere: the definition keeps its defaults.

/** The vintage edition. */
export const CONFIG_VN = 13;
/** The middle editions: the older build, and the newer one that has what the older lacks. */
export const CONFIG_667 = 14;
export const CONFIG_742 = 15;
/** The newest edition, of which there are only items. */
export const CONFIG_ITEMS_HM3 = 22;

// The kinds of definition: each is a group, in which a definition's id is its file.
export const GROUP_UNDERLAY = 1;
export const GROUP_IDENTITY_KIT = 3;
export const GROUP_OVERLAY = 4;
export const GROUP_OBJECT = 6;
export const GROUP_NPC = 9;
export const GROUP_ITEM = 10;
export const GROUP_SEQUENCE = 12;
export const GROUP_SPOT_ANIM = 13;
export const GROUP_VARBIT = 14;
export const GROUP_ENTITY_DATA = 32;

/**
 * How many ids each kind of definition has in each edition: one past the highest, gaps included; 0 for a
 * kind that an edition lacks.
 */
export interface ConfigSizes {
  readonly floorOverlayVarn: number;
  readonly floorOverlayHm2: number;
  readonly floorUnderlayVarn: number;
  readonly floorUnderlayHm2: number;
  readonly itemsVarn: number;
  readonly itemsHm2: number;
  /** The vintage items and those of the newer middle edition. */
  readonly itemsTotal: number;
  readonly npcsVarn: number;
  readonly npcsHm2: number;
  readonly objectsVarn: number;
  readonly objectsHm2: number;
  readonly seqVarn: number;
  readonly seqHm2: number;
  readonly spotAnimVarn: number;
  readonly spotAnimHm2: number;
  readonly varbitVarn: number;
  readonly varbitHm2: number;
  readonly entityData667: number;
  readonly entityData742: number;
}

export interface ConfigSource {
  /** The bytes of a file, which the caller must not change; null when they can't be had. */
  file(archive: number, group: number, file: number): Uint8Array | null;
}

interface MiddleFile {
  readonly bytes: Uint8Array | null;
  /** The newer build was asked, whose records hold wider ids. */
  readonly is718: boolean;
}

/** Reads a record of the middle editions, given how many of its kind the older build has. */
export function middleFile(
  source: ConfigSource,
  group: number,
  id: number,
  olderCount: number,
): MiddleFile {
  const older = id > olderCount ? null : source.file(CONFIG_667, group, id);
  if (older) return { bytes: older, is718: false };
  return { bytes: source.file(CONFIG_742, group, id), is718: true };
}

/** A sequence of which only the id is known; whoever plays it loads the rest. */
export interface SequenceRef {
  readonly id: number;
}

export type SequenceResolver = (id: number, varn: boolean) => SequenceRef | null;

export const defaultSequenceResolver: SequenceResolver = (id) => ({ id });
