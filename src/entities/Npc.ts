import type { NpcDefinition } from "../definitions/npc";
import { Entity } from "./Entity";

/** The slots in which a pet in human shape wears items. */
const PET_SLOTS = 15;

/** A bar above an NPC; sizes are pixels. */
export interface ProgressBar {
  readonly backColour: number;
  readonly progressColour: number;
  readonly borderColour: number;
  readonly width: number;
  readonly height: number;
  readonly currentWidth: number;
  readonly render: boolean;
}

/** The looks of a pet that copies a player. */
export interface MiniMePetAppearance {
  readonly gender: number;
  /** As in a player's equipment, but without its last slot. */
  readonly equipment: Int32Array;
  readonly colours: Int32Array;
  readonly standAnimation: number;
  readonly walkAnimation: number;
  readonly runAnimation: number;
  /** It belongs to the local player. */
  readonly localOwner: boolean;
}

export class Npc extends Entity {
  definition: NpcDefinition | null = null;
  /** These start as the definition's, and updates may change them. */
  combatLevel = 0;
  name: string | null = null;
  id = -1;

  /** The icon above its head, -1 for none. */
  overheadPrayer = -1;
  overheadProgressBars: readonly ProgressBar[] | null = null;
  miniMe: MiniMePetAppearance | null = null;

  /** What a pet in human shape wears: the item and the model of each slot, with its new colours. */
  readonly petItems = new Int32Array(PET_SLOTS);
  readonly petModels = new Int32Array(PET_SLOTS);
  readonly petOriColours: (ArrayLike<number> | null)[] = new Array(PET_SLOTS).fill(null);
  readonly petNewColours: (ArrayLike<number> | null)[] = new Array(PET_SLOTS).fill(null);
  /** How the pet stands, walks and runs. */
  readonly petAnims = new Int32Array(3);
  /** Tells the pet's looks from all others. */
  appearanceOffset = 0n;
  /** The looks have changed since its model was built. */
  petModelDirty = false;
  /** Until it is dressed for the first time, it looks as its definition says. */
  petDressed = false;

  /** Takes the shape of that NPC. */
  setDefinition(definition: NpcDefinition): void {
    this.definition = definition;
    this.combatLevel = definition.combatLevel;
    this.name = definition.name;
    this.id = definition.id;
    this.size = definition.size;
    this.turnSpeed = definition.turnSpeed;
    this.seqWalk = definition.walk;
    this.seqRun = definition.runAnim;
    this.seqTurnAround = definition.back;
    this.seqTurnLeft = definition.left;
    this.seqTurnRight = definition.right;
    this.seqStand = definition.idle;
    this.varnSeq = definition.varnic;
  }

  /** Item ids are wider than the 4 bits that each slot shifts by, so the exact key may pass 64 bits. */
  recalculateAppearanceOffset(): void {
    let offset = 0n;
    for (const item of this.petItems) offset = offset * 16n + BigInt(item);
    this.appearanceOffset = offset * 2n;
    this.petModelDirty = true;
  }
}
