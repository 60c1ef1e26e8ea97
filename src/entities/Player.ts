import { Entity } from "./Entity";

export const EQUIPMENT_SLOTS = 13;
const TEMP_OUTFIT_SLOTS = 14;
export const COLOUR_SLOTS = 5;
export const RIGHT_HAND_SLOT = 3;
export const LEFT_HAND_SLOT = 5;
const BOOTS_SLOT = 10;
export const AURA_SLOT = 12;

/** Where the kinds of equipment values begin: parts of the body, then items; 0 is an empty slot. */
export const EQUIPMENT_MODEL_BASE = 256;
export const EQUIPMENT_ITEM_BASE = 512;

const FLOAT_BOOTS = 115488;
const FLOAT_HEIGHT = 45;
const FLOAT_RANGE = 8;

/** Capes that players recolour. */
export const RECOLOURABLE_ITEMS: readonly number[] = [20769, 20767, 20770, 22546, 22547];
const DEFAULT_CAPE_COLOURS: readonly number[] = [65214, 65200, 65186, 62995, 64639, 961, 5683];

export class Player extends Entity {
  name: string | null = null;
  title = "";
  combatLevel = 0;
  rights = 0;
  gender = 0;
  headIcon = 0;
  bountyIcon = 0;
  skulled = false;
  /** One colour for the whole body, -1 for none. */
  modelColourOverride = -1;
  /** The colours of the two capes that players recolour. */
  readonly componentColours = Int32Array.from(DEFAULT_CAPE_COLOURS);
  readonly maxColours = Int32Array.from(DEFAULT_CAPE_COLOURS);
  /** For each slot, the colours that take the place of the item's own. */
  readonly modifiedColours: (readonly number[] | null)[] = new Array(EQUIPMENT_SLOTS).fill(null);

  /** Players with the same key look the same and share a model; `lastUid` is the last one built. */
  modelUid = 0n;
  lastUid = -1n;
  /** Whether an item's colours are due to be applied again; a missing item's are. */
  readonly recolourableRefresh = new Map<number, boolean>();

  /** What the player wears, and what shows of it. */
  readonly realEquipment = new Int32Array(EQUIPMENT_SLOTS);
  readonly equipment = new Int32Array(EQUIPMENT_SLOTS);
  /** The choice from each body part's palette. */
  readonly colours = new Int32Array(COLOUR_SLOTS);
  /** Equipment to try on in a preview. */
  readonly tempOutfit = new Int32Array(TEMP_OUTFIT_SLOTS);

  /** The NPC as which the player is disguised, -1 for none. */
  npcId = -1;
  team = 0;
  /** Nothing is drawn before the looks are known. */
  visible = false;
  /** Left out of a crowded scene for the moment. */
  invisible = false;

  /** How high the player hovers above the ground: certain boots do that. */
  floatOffset(tick: number): number {
    const boots = this.realEquipment[BOOTS_SLOT] - EQUIPMENT_ITEM_BASE;
    if (this.npcId !== -1 || boots !== FLOAT_BOOTS) return 0;
    return FLOAT_HEIGHT + Math.trunc(Math.sin(tick / 25) * FLOAT_RANGE);
  }
}
