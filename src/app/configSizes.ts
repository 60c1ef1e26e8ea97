// How many ids each kind of definition has in each edition's config archive.

const GROUP_UNDERLAY = 1;
const GROUP_OVERLAY = 4;
const GROUP_OBJECT = 6;
const GROUP_NPC = 9;
const GROUP_ITEM = 10;
const GROUP_SEQUENCE = 12;
const GROUP_SPOT_ANIM = 13;
const GROUP_VARBIT = 14;
const GROUP_ENTITY_DATA = 32;

/** One past the highest id of each group; 0 for a group that doesn't exist. */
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

interface ConfigArchive {
  groupSize(group: number): number;
}

export interface ConfigArchives {
  readonly config_vn: ConfigArchive;
  readonly config_667: ConfigArchive;
  readonly config_742: ConfigArchive;
}

export function initConfigSizes(archives: ConfigArchives): ConfigSizes {
  const { config_vn: varn, config_667: hm2, config_742: hm742 } = archives;
  const itemsVarn = varn.groupSize(GROUP_ITEM);
  return {
    floorOverlayVarn: varn.groupSize(GROUP_OVERLAY),
    floorOverlayHm2: hm2.groupSize(GROUP_OVERLAY),
    floorUnderlayVarn: varn.groupSize(GROUP_UNDERLAY),
    floorUnderlayHm2: hm2.groupSize(GROUP_UNDERLAY),
    itemsVarn,
    itemsHm2: hm2.groupSize(GROUP_ITEM),
    itemsTotal: hm742.groupSize(GROUP_ITEM) + itemsVarn,
    npcsVarn: varn.groupSize(GROUP_NPC),
    npcsHm2: hm2.groupSize(GROUP_NPC),
    objectsVarn: varn.groupSize(GROUP_OBJECT),
    objectsHm2: hm2.groupSize(GROUP_OBJECT),
    seqVarn: varn.groupSize(GROUP_SEQUENCE),
    seqHm2: hm2.groupSize(GROUP_SEQUENCE),
    spotAnimVarn: varn.groupSize(GROUP_SPOT_ANIM),
    spotAnimHm2: hm2.groupSize(GROUP_SPOT_ANIM),
    varbitVarn: varn.groupSize(GROUP_VARBIT),
    varbitHm2: hm2.groupSize(GROUP_VARBIT),
    entityData667: hm2.groupSize(GROUP_ENTITY_DATA),
    entityData742: hm742.groupSize(GROUP_ENTITY_DATA),
  };
}
