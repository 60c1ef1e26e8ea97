// Locs: the things that stand on the map, from walls and doors to trees. A loc's id means another one on
// a vintage map square than on a square of the middle editions, so each is asked for with the square's
// data type.
import type { VarbitDefinition } from "./varbit";

/** Not said; it follows from other fields. */
export const UNSET = -1;
const NO_OPTIONS: readonly (string | null)[] = [null, null, null, null, null];

/** Unless said otherwise, -1 stands for none. */
export class ObjectDefinition {
  /** The loc's id, and the data type of the square that it was asked for. */
  file = -1;
  dataType = 0;
  /** "null" for a nameless one. */
  name = "null";
  /** Each group of models makes up one; `modelsType` names the placement type that it serves. */
  models: readonly Int32Array[] | null = null;
  /** Null: all groups together serve ordinary scenery. */
  modelsType: Int32Array | null = null;
  /** Tiles before it is turned. */
  sizeX = 1;
  sizeY = 1;
  /** 0: in nobody's way, 1: also blocks the tile of a ground decoration, 2: as its placement has it. */
  clipType = 2;
  /** It stops projectiles as well. */
  solid = true;
  /** 1: it has a place in the menu, 0: it has none. */
  interactive = UNSET;
  culling = false;
  sequence = -1;
  /** How far a wall decoration stands off its wall. */
  decorationDisplacement = 16;
  ambient = 0;
  contrast = 0;
  /** Five options, or none at all. */
  options: readonly (string | null)[] | null = NO_OPTIONS;
  /** Sprites on the minimap. */
  mapFunction = -1;
  mapScene = -1;
  mirrored = false;
  /** It darkens the ground around it. */
  shading = true;
  /** In 128ths. */
  scaleX = 128;
  scaleY = 128;
  scaleZ = 128;
  face = 0;
  moveX = 0;
  moveY = 0;
  moveZ = 0;
  /** A ground decoration that stays in scenes of low detail. */
  obstructs = false;
  hollow = false;
  /** 1: items on its tile lie on top of it. */
  supportsItems = UNSET;
  /** The varbit or, without one, the varp that picks the child it appears as. */
  bit = -1;
  setting = -1;
  /** Locs, the default one last; -1 shows nothing. */
  children: Int32Array | null = null;
  /**
   * How the model follows the ground. Vintage: -1 not, 0 as a whole, else up to that share of its height in
   * 65536ths. Middle editions: 0 not, else one of five ways, some of them with `contourAngle`.
   */
  contourType = -1;
  contourAngle = -1;
  /** The map's own locs of this kind aren't placed. */
  disable = false;
  /** Colours and textures of the models, and what takes their place. */
  oldColors: Int32Array | null = null;
  newColors: Int32Array | null = null;
  oldTextures: Int16Array | null = null;
  newTextures: Int16Array | null = null;
  soundId = -1;
  soundRange = 0;
  soundMin = 0;
  soundMax = 0;
  soundEffectIds: Int32Array | null = null;
  /** Where its models come from: the vintage edition, the newer build of the middle ones, the game's own. */
  varnic = false;
  is718 = false;
  custom = false;
  /** The colour and the alpha of the whole model. */
  fullModelRecolor = -1;
  opacity = -1;
  /** In 2048ths of a turn. */
  rotateX = 0;
}

export interface ObjectChildPorts {
  varps(): ArrayLike<number>;
  varbit(id: number, varnic: boolean): VarbitDefinition | null;
  definition(id: number, dataType: number): ObjectDefinition | null;
}

/** What a loc appears as now; null for nothing. */
export function getObjectChild(
  definition: ObjectDefinition,
  ports: ObjectChildPorts,
): ObjectDefinition | null {
  const { children, dataType } = definition;
  if (!children) return definition;
  const slot = childSlot(definition, ports);
  const isListed = slot >= 0 && slot < children.length - 1;
  const child = children[isListed ? slot : children.length - 1];
  return child === -1 ? null : ports.definition(child, dataType);
}

function childSlot({ bit, setting, varnic }: ObjectDefinition, ports: ObjectChildPorts): number {
  if (bit !== -1) return ports.varbit(bit, varnic)?.read(ports.varps()) ?? -1;
  return setting === -1 ? -1 : (ports.varps()[setting] ?? -1);
}
