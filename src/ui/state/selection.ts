// What the next click is meant for: the item to use, the spell to cast or the familiar to send.

/** The kinds of targets that a spell may have, as bits. */
export const SpellTarget = { GROUND_ITEM: 1, NPC: 2, LOC: 4, PLAYER: 8, ITEM: 16 } as const;

/** A value of `familiarSelected`. */
export const AIMED_AT_SOMEBODY = 2;

export interface Selection {
  /** 1 while an item waits for what it is used on. */
  itemSelected: number;
  selectedItemId: number;
  selectedItemName: string;
  /** Where that item lies. */
  lastItemSelectedInterface: number;
  lastItemSelectedSlot: number;
  /** 1 while a spell waits for its target, -1 after a click has dropped it. */
  spellSelected: number;
  spellUsableOn: number;
  /** What the rows of its targets begin with. */
  spellTooltip: string;
  /** 1 while the familiar is sent to an item, 2 while to somebody. */
  familiarSelected: number;
  pouchId: number;
}

export const newSelection = (): Selection => ({
  itemSelected: 0,
  selectedItemId: -1,
  selectedItemName: "",
  lastItemSelectedInterface: -1,
  lastItemSelectedSlot: -1,
  spellSelected: 0,
  spellUsableOn: 0,
  spellTooltip: "",
  familiarSelected: 0,
  pouchId: 0,
});

/** The row that does so. */
export const AIM_FAMILIAR_OPCODE = 1323;

/** Sends the familiar to whomever the next click hits. */
export function aimFamiliar(selection: Selection): void {
  selection.familiarSelected = AIMED_AT_SOMEBODY;
  selection.itemSelected = 0;
  selection.spellSelected = 0;
}

export interface InterfaceActionState {
  autoCast: boolean;
  /** Components of spells: the one that is cast by itself, and the one that was last chosen. */
  autocastId: number;
  spellId: number;
}

export const newInterfaceActionState = (): InterfaceActionState => ({
  autoCast: false,
  autocastId: 0,
  spellId: 0,
});
