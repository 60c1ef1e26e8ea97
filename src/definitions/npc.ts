// The types of NPCs. Ids from `NPC_VARN_ID_BASE` on are those of the vintage edition, lower ones those of
// the middle editions.
import type { VarbitDefinition } from "./varbit";

export const NPC_VARN_ID_BASE = 20_000;

/** An NPC that is drawn from what it wears, as a player is. */
export interface EquipmentNpc {
  readonly gender: number;
  readonly equipment: readonly number[];
  /** Parts of the body. */
  readonly kits: readonly number[];
}

/** What the client knows about one type of NPC. Models, sequences and varbits are given by id, -1 for none. */
export class NpcDefinition {
  /** The id that was asked for. */
  type = 0;
  id = 0;
  name: string | null = null;
  bodyModels: Int32Array | null = null;
  headModels: Int32Array | null = null;
  /** Of more than five, only the first five count. */
  options: readonly (string | null)[] | null = null;
  /** Tiles on each side. */
  size = 1;
  /** -1 for none. */
  combatLevel = -1;
  headIcon = -1;
  /** The most that it turns in a tick. */
  turnSpeed = 32;
  /** Movement animations, -1 for none. */
  idle = -1;
  /** It stands animated even where idle animations are off. */
  alwaysAnimateIdle = false;
  walk = -1;
  back = -1;
  left = -1;
  right = -1;
  runAnim = 0;
  /** In 128ths. */
  scaleXZ = 128;
  scaleY = 128;
  scaleZ = 128;
  ambient = 0;
  contrast = 0;
  interactable = true;
  miniMap = true;
  priority = false;
  /** The varbit or, without one, the varp that picks the child it appears as. */
  bit = -1;
  setting = -1;
  /** NPCs, the default one last; -1 shows nothing. */
  children: Int32Array | null = null;
  /** Colours and textures of the models, and what takes their place. */
  oldColors: Int32Array | null = null;
  newColors: Int32Array | null = null;
  oldTextures: Int16Array | null = null;
  newTextures: Int16Array | null = null;
  // Kept as the record has them; nothing reads them.
  field2003 = -1;
  field2004 = -1;
  field2005 = -1;
  field2006 = -1;
  field2007 = -1;
  field2008 = -1;
  field2009 = -1;
  field1989 = -1;
  orientation = 0;
  turnDirection = 0;
  description: string | null = null;
  /** Factors of red, green and blue. */
  colorChange: readonly number[] | null = null;
  equipmentNpc: EquipmentNpc | null = null;
  /** Where its models come from: the game's own, the newest edition, the vintage edition, the newer build. */
  custom = false;
  isHm3 = false;
  varnic = false;
  is718 = false;
  /** It comes from a middle edition, and so does its head icon. */
  isHm2 = false;

  /** Whether there is something to draw in its present shape. */
  hasRenderableChild(
    varps: ArrayLike<number>,
    varbitOf: (id: number, varnic: boolean) => VarbitDefinition | null,
  ): boolean {
    const { children, bit, setting, varnic } = this;
    if (!children) return true;
    const varbit = bit === -1 ? null : varbitOf(bit, varnic);
    let slot = -1;
    if (varbit) slot = varbit.read(varps);
    else if (setting !== -1) slot = varps[setting] ?? 0;
    const isListed = slot >= 0 && slot < children.length;
    return children[isListed ? slot : children.length - 1] !== -1;
  }
}
