// Pets in human shape wear items. The server dresses them through their overhead chat, with commands
// that are never shown: "U:" sets animations and any number of slots, "D:" clears a single slot, and
// "F:" asks to equip an item. Their fields are decimal numbers separated by "##".
import type { ItemDefinition } from "../definitions/item";
import type { Npc } from "./Npc";

const HUMAN_PET_NPC_IDS: readonly number[] = [9005, 9997];
/** Stands for a slot that draws nothing. */
export const HUMAN_PET_EMPTY_MODEL = 99414;

const SEPARATOR = "##";
const BODY_SLOT = 4;
/** The second model of the item in the body slot. */
const BODY_SLOT_EXTRA = 14;
/** The body slot as well, but its second model is the pet's own. */
const BODY_SLOT_ALIAS = 20;
const DRESSED_SLOTS = 12;

export interface HumanPetHandlers {
  readonly item?: (id: number) => ItemDefinition | null;
  readonly onEquipRequest?: (npc: Npc, itemId: number) => void;
}

export const isHumanPet = (npcId: number): boolean => HUMAN_PET_NPC_IDS.includes(npcId);

export function applyHumanPetCommand(
  npc: Npc,
  command: string,
  handlers: HumanPetHandlers = {},
): void {
  if (command.includes("F:")) {
    const itemId = toNumber(command.replace("F:", ""));
    if (!Number.isNaN(itemId)) handlers.onEquipRequest?.(npc, itemId);
  } else if (command.includes("D:")) {
    applyUnequip(npc, command.replace("D:", ""), handlers);
  } else if (command.includes("U:")) {
    applyUpdate(npc, command.replace("U:", ""), handlers);
  }
}

/** Stand, walk and run animations, then pairs of an item and its slot. */
function applyUpdate(npc: Npc, body: string, handlers: HumanPetHandlers): void {
  const [stand, walk, run, ...pairs] = body.split(SEPARATOR);
  applyAnimations(npc, stand, walk, run);
  for (let i = 0; i + 1 < pairs.length; i += 2) {
    updateSlot(npc, toNumber(pairs[i]), toNumber(pairs[i + 1]), handlers);
  }
  npc.recalculateAppearanceOffset();
}

/** An item and its slot, then the animations. */
function applyUnequip(npc: Npc, body: string, handlers: HumanPetHandlers): void {
  const [itemId, slot, stand, walk, run] = body.split(SEPARATOR);
  applyAnimations(npc, stand, walk, run);
  updateSlot(npc, toNumber(itemId), toNumber(slot), handlers);
  npc.recalculateAppearanceOffset();
}

/** All three change or none does: it depends on the first. */
function applyAnimations(npc: Npc, stand?: string, walk?: string, run?: string): void {
  const standId = toNumber(stand);
  if (Number.isNaN(standId) || standId === -1) return;
  npc.seqStand = standId;
  npc.seqWalk = toAnimation(walk);
  npc.seqRun = toAnimation(run);
  npc.petAnims.set([npc.seqStand, npc.seqWalk, npc.seqRun]);
}

/** Puts an item into a slot, or gives the slot back the pet's own body when there is no such item. */
export function updateSlot(
  npc: Npc,
  itemId: number,
  slot: number,
  handlers: HumanPetHandlers,
): void {
  if (Number.isNaN(itemId) || Number.isNaN(slot)) return;
  if (slot >= DRESSED_SLOTS && slot !== BODY_SLOT_ALIAS) return;
  const { petModels, petItems } = npc;
  const body = npc.definition?.bodyModels ?? [];
  if (petModels[0] <= 0) petModels.set(body.slice(0, petModels.length));
  npc.petDressed = true;

  const item = itemId > 0 ? handlers.item?.(itemId) : null;
  const target = slot === BODY_SLOT_ALIAS ? BODY_SLOT : slot;
  if (target < 0) return;
  petModels[target] = item?.maleModel1 ?? body[target] ?? petModels[target];
  petItems[target] = itemId;
  if (item) {
    npc.petOriColours[target] = item.oldColors;
    npc.petNewColours[target] = item.newColors;
  }

  if (target !== BODY_SLOT) return;
  if (!item || slot === BODY_SLOT_ALIAS) {
    petModels[BODY_SLOT_EXTRA] = body[BODY_SLOT_EXTRA] ?? petModels[BODY_SLOT_EXTRA];
  } else if (item.maleModel2 > 0) {
    petModels[BODY_SLOT_EXTRA] = item.maleModel2;
    petItems[BODY_SLOT_EXTRA] = itemId;
  } else {
    petModels[BODY_SLOT_EXTRA] = HUMAN_PET_EMPTY_MODEL;
  }
}

/** The number at the start of a field; NaN when there is none. */
const toNumber = (field: string | undefined): number => Number.parseInt(field ?? "", 10);

function toAnimation(field: string | undefined): number {
  const id = toNumber(field);
  return Number.isNaN(id) ? -1 : id;
}
