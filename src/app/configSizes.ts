/*
 * Reads group sizes from three config archives into one flat record of plain numbers. The record
 * is a snapshot: nothing in it refers back to the archives, so a size that changes after the call
 * doesn't show until the function is called again.
 */
import {
  type ConfigSizes,
  GROUP_ENTITY_DATA,
  GROUP_ITEM,
  GROUP_NPC,
  GROUP_OBJECT,
  GROUP_OVERLAY,
  GROUP_SEQUENCE,
  GROUP_SPOT_ANIM,
  GROUP_UNDERLAY,
  GROUP_VARBIT,
} from "../definitions/ConfigSource";

interface ConfigArchive {
  groupSize(group: number): number;
}

interface ConfigArchives {
  readonly config_vn: ConfigArchive;
  readonly config_667: ConfigArchive;
  readonly config_742: ConfigArchive;
}

/** Counts the definitions of each kind, once the archives are whole. */
export function initConfigSizes(archives: ConfigArchives): ConfigSizes {
  // The fields ending in Hm2 count config_667; config_742 supplies only entityData742 and a part
  // of itemsTotal.
  const { config_vn: varn, config_667: hm2, config_742: hm742 } = archives;
  // Held because it is used twice, alone and inside itemsTotal: 100 items here and 250 in
  // config_742 give 350, whatever config_667 holds.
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
