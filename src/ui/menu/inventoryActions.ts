// Menu rows of items in a grid: in the inventory, what the player wears, the bank, shops and the like.
import type { OutboundWriter } from "../../protocol/OutboundWriter";
import type { Widget } from "../components/widget";
import type { InterfaceActionState, Selection } from "../state/selection";
import type { UiState } from "../state/uiState";
import { type ActionPacket, type PacketTable, sendAction } from "./actionPacket";
import { type AntiBotState, countAction } from "./antiBot";

/** Options of the item itself, then those of its grid. */
const ContainerAction = {
  FIRST: 74,
  SECOND: 454,
  THIRD: 539,
  FOURTH: 493,
  DROP: 847,
  USE_ON_ITEM: 870,
  USE_ON_ITEM_SOURCE_PAGE_2: 876,
  USE_ON_ITEM_TARGET_PAGE_2: 877,
  CAST_ON_ITEM: 543,
  BANK_1: 632,
  BANK_2: 78,
  BANK_3: 867,
  BANK_4: 431,
  BANK_5: 53,
  BANK_6: 54,
  WITHDRAW_10: 291,
  WITHDRAW_X: 300,
  EXAMINE: 1125,
  OPERATE: 1126,
} as const;

/** The slot that an item action was last sent for, and where its grid stands. */
export interface InventoryLatch {
  /**
   * Starts again from 0 with each latch.
   */
  loopCycle: number;
  componentId: number;
  slot: number;
  /**
   * One of LatchType, or 0 as long as nothing was latched.
   */
  type: number;
}

export const newInventoryLatch = (): InventoryLatch => ({
  loopCycle: 0,
  componentId: 0,
  slot: 0,
  type: 0,
});

/**
 * OTHER is the fallback when the grid's parent is neither the open interface nor the back dialog.
 */
const LatchType = { OPEN_INTERFACE: 1, OTHER: 2, BACK_DIALOG: 3 } as const;

/**
 * Split off from the larger context so that `latch` can be called without a writer or a selection.
 */
interface LatchContext {
  readonly latch: InventoryLatch;
  readonly ui: UiState;
  widget(id: number): Widget | null;
}

export interface InventoryActionContext extends LatchContext {
  readonly out: OutboundWriter;
  readonly selection: Selection;
  readonly antiBot: AntiBotState;
  readonly spells: InterfaceActionState;
}

/** An item in its slot, and what is used or cast on it. */
interface SlotTarget {
  /**
   * `slot` and `component` hold the place after any rewriting, which may differ from what the menu
   * row carried.
   */
  readonly slot: number;
  readonly component: number;
  readonly item: number;
  readonly spell: number;
  /**
   * The item chosen earlier with "Use"; the fields outside `source` describe the one it is used
   * on.
   */
  readonly source: { readonly item: number; readonly slot: number; readonly component: number };
}

/** What the sixth option of a grid has in place of the component. */
const SIXTH_OPTION = 11;

/**
 * Has a name of its own because "Examine" on one grid sends it too.
 */
const FIRST_OPTION: ActionPacket<SlotTarget> = [
  122,
  (body, { slot, component, item }) => body.writeShort(component).writeShort(slot).writeInt(item),
];
/** The slots of an item's second page are counted on from those of the first. */
const PAGE_SLOTS = 50;
/**
 * Builds the three variants of one packet. With a source offset of 50 and a target offset of 0,
 * source slot 3 goes out as 53 and target slot 7 stays 7. Opcodes 876 and 877, which choose the
 * offsets, are also those of the "Compare" and "View Stats" rows in inventoryProcess, so the
 * numbers must be changed in both places.
 */
const useOnItem = (sourceOffset: number, targetOffset: number): ActionPacket<SlotTarget> => [
  53,
  (body, { slot, component, item, source }) =>
    body
      .writeShort(slot + targetOffset)
      .writeShortAdd(source.slot + sourceOffset)
      .writeShortLEAdd(item)
      .writeShort(source.component)
      .writeShortLE(source.item)
      .writeShort(component),
];
/**
 * Takes the bare item id as its target, so it can be sent without a slot or a grid.
 */
const EXAMINE_ITEM: ActionPacket<number> = [2, (body, item) => body.writeInt(item)];

/**
 * EXAMINE is left out because it is answered before the lookup. BANK_5 and BANK_6 share packet
 * 135, and the sixth option differs only by the constant 11 where the fifth has the component.
 * WITHDRAW_10 and WITHDRAW_X write equal bodies under different packet numbers.
 */
const PACKETS: PacketTable<SlotTarget> = {
  [ContainerAction.FIRST]: FIRST_OPTION,
  [ContainerAction.SECOND]: [
    41,
    (body, { slot, component, item }) =>
      body.writeInt(item).writeShortAdd(slot).writeShortAdd(component),
  ],
  [ContainerAction.THIRD]: [
    16,
    (body, { slot, component, item }) =>
      body.writeInt(item).writeShortLEAdd(slot).writeShortLEAdd(component),
  ],
  [ContainerAction.FOURTH]: [
    75,
    (body, { slot, component, item }) =>
      body.writeShortLEAdd(component).writeShortLE(slot).writeInt(item),
  ],
  [ContainerAction.DROP]: [
    87,
    (body, { slot, component, item }) =>
      body.writeInt(item).writeShort(component).writeShortAdd(slot),
  ],
  [ContainerAction.USE_ON_ITEM]: useOnItem(0, 0),
  [ContainerAction.USE_ON_ITEM_SOURCE_PAGE_2]: useOnItem(PAGE_SLOTS, 0),
  [ContainerAction.USE_ON_ITEM_TARGET_PAGE_2]: useOnItem(0, PAGE_SLOTS),
  [ContainerAction.CAST_ON_ITEM]: [
    237,
    (body, { slot, component, item, spell }) =>
      body.writeShort(slot).writeInt(item).writeShort(component).writeShortAdd(spell),
  ],
  [ContainerAction.BANK_1]: [
    145,
    (body, { slot, component, item }) =>
      body.writeInt(component).writeShortAdd(slot).writeInt(item),
  ],
  [ContainerAction.BANK_2]: [
    117,
    (body, { slot, component, item }) => body.writeInt(component).writeInt(item).writeShortLE(slot),
  ],
  [ContainerAction.BANK_3]: [
    43,
    (body, { slot, component, item }) =>
      body.writeInt(component).writeInt(item).writeShortAdd(slot),
  ],
  [ContainerAction.BANK_4]: [
    129,
    (body, { slot, component, item }) =>
      body.writeShortAdd(slot).writeInt(component).writeInt(item),
  ],
  [ContainerAction.BANK_5]: [
    135,
    (body, { slot, component, item }) => body.writeShortLE(slot).writeInt(component).writeInt(item),
  ],
  [ContainerAction.BANK_6]: [
    135,
    (body, { slot, item }) => body.writeShortLE(slot).writeInt(SIXTH_OPTION).writeInt(item),
  ],
  [ContainerAction.WITHDRAW_10]: [
    140,
    (body, { slot, component, item }) =>
      body.writeShortLE(component).writeShortAdd(item).writeShortAdd(slot),
  ],
  [ContainerAction.WITHDRAW_X]: [
    141,
    (body, { slot, component, item }) =>
      body.writeShortLE(component).writeShortAdd(item).writeShortAdd(slot),
  ],
  [ContainerAction.OPERATE]: [
    138,
    (body, { slot, component, item }) =>
      body.writeInt(component).writeShortAdd(slot).writeInt(item),
  ],
};

const EXAMINE_AS_CLICK_WIDGET = 38274;

/**
 * REWRITE applies only while one of these is open; a new interface needs an entry in both.
 */
const REWRITE_INTERFACES: readonly number[] = [53700, 54700];
/** Components of these interfaces that stand for single slots of a grid. */
const REWRITE: Readonly<Partial<Record<number, { component: number; slot: number }>>> = {
  53781: { component: 2901, slot: 0 },
  53782: { component: 2901, slot: 1 },
  54781: { component: 2902, slot: 0 },
  54782: { component: 2902, slot: 1 },
};

/** `param0` is the slot, `param1` the grid and `id` the item. */
export function doInventoryAction(
  context: InventoryActionContext,
  opcode: number,
  param0: number,
  param1: number,
  id: number,
): boolean {
  const { out, antiBot, selection, spells, ui } = context;
  // Only the first bank option is rewritten; the other options on the same components send them as
  // they are.
  const isRewritten =
    opcode === ContainerAction.BANK_1 && REWRITE_INTERFACES.includes(ui.stack.openInterfaceId);
  // With 53700 open, BANK_1 on component 53782 becomes component 2901, slot 1, and `param0` is
  // dropped. A component that REWRITE does not list falls back to the row's own values.
  const { component, slot } = (isRewritten && REWRITE[param1]) || {
    component: param1,
    slot: param0,
  };
  // Filled in the same way for every opcode, even if no spell or item is chosen. That does no
  // harm, since only CAST_ON_ITEM reads `spell` and only the use-on-item packets read `source`.
  const target: SlotTarget = {
    slot,
    component,
    item: id,
    spell: spells.spellId,
    source: {
      item: selection.selectedItemId,
      slot: selection.lastItemSelectedSlot,
      component: selection.lastItemSelectedInterface,
    },
  };
  // Returns before the latch, so examining an item leaves the last noted slot in place.
  if (opcode === ContainerAction.EXAMINE) {
    if (param1 === EXAMINE_AS_CLICK_WIDGET) sendAction(out, FIRST_OPTION, target);
    else sendExamineItem(out, id);
    return true;
  }
  const packet = PACKETS[opcode];
  // Nothing has been sent or changed up to here, so on false the caller is free to treat the
  // opcode as another kind of action.
  if (!packet) return false;
  if (opcode === ContainerAction.BANK_3) {
    // Passes 1 for item ids divisible by four and 0 for the rest: 4152 gives 1, 4153 gives 0.
    countAction(out, antiBot, "withdrawAll", (id & 3) === 0 ? 1 : 0);
  }
  // Must come before the latch, which throws when the grid is unknown. The latch gets the
  // rewritten component, so that one has to exist as a widget.
  sendAction(out, packet, target);
  if (opcode !== ContainerAction.WITHDRAW_X) latch(context, component, slot);
  return true;
}

/** For items on the ground as well. */
export const sendExamineItem = (out: OutboundWriter, item: number): void =>
  sendAction(out, EXAMINE_ITEM, item);

/** Notes the slot that was clicked. The packet has gone out by now, whatever becomes of this. */
export function latch(context: LatchContext, componentId: number, slot: number): void {
  const { latch: noted, ui } = context;
  noted.loopCycle = 0;
  noted.componentId = componentId;
  noted.slot = slot;
  // Set before the widget is looked up, so if that fails the latch still describes this click and
  // keeps no type from an earlier one.
  noted.type = LatchType.OTHER;
  const widget = context.widget(componentId);
  if (!widget) throw new Error(`no widget ${componentId} to latch against`);
  if (widget.parentID === ui.stack.openInterfaceId) noted.type = LatchType.OPEN_INTERFACE;
  // Checked last and without an else: if both ids match the parent, BACK_DIALOG wins.
  if (widget.parentID === ui.stack.backDialogId) noted.type = LatchType.BACK_DIALOG;
}
