// The menu rows of the item under the pointer. The last row with an opcode below 1000 is the one that a
// left click runs.

import { slotAt } from "../components/itemGrid";
import type { Widget } from "../components/widget";
import { type Selection, SpellTarget } from "../state/selection";
import {
  addContainerRows,
  addExamineRow,
  addGridRows,
  replaceByPlaceholderRows,
} from "./containerRows";
import { drawItemPanel, type ItemPanelContext, tellItemPanel } from "./hostItemPanel";
import {
  addItemRow,
  type HoveredItem,
  type ItemRowContext,
  isStoring,
  type MenuItem,
  STORAGE,
  TRADING_POST,
} from "./itemRows";

/** The slot that was last under the pointer; a dragged item is dropped there. */
export interface InventoryHover {
  slot: number;
  componentId: number;
  /** The item that a host's panel was last told of. */
  lastItemHover: number;
}

export const newInventoryHover = (): InventoryHover => ({
  slot: -1,
  componentId: -1,
  lastItemHover: -1,
});

export interface InventoryContext extends ItemRowContext, ItemPanelContext {
  readonly inventoryHover: InventoryHover;
  readonly selection: Selection;
  readonly shiftDown: boolean;
  /** What the familiar from a pouch does to items. */
  familiarScrollName(pouchId: number): string;
  widget(id: number): Widget | null;
  item(id: number): MenuItem | null;
}

const NONE = -1;

const Opcode = {
  Use: 447,
  Withdraw: 493,
  Cast: 543,
  Drop: 847,
  UseWith: 870,
  Compare: 876,
  ViewStats: 877,
  SendFamiliar: 1200,
} as const;
/** By the item's own options. */
const ACTION_OPCODES = [74, 454, 539, 493, 847] as const;
const DROP = 4;

const WITHDRAWAL_GRID = 18822;
/** Grids that no item is dropped on. */
const isNoTarget = (id: number): boolean => id >= 22035 && id <= 22042;

/**
 * Adds the rows of the slot under the pointer, for a grid whose top left corner is at (left, top). Answers
 * whether nothing may follow them.
 */
export function processInventory(
  grid: Widget,
  context: InventoryContext,
  left: number,
  top: number,
  mouseX: number,
  mouseY: number,
): boolean {
  const slot = slotAt(grid, mouseX - left, mouseY - top);
  if (slot === NONE) return false;
  if (!isNoTarget(grid.id)) {
    context.inventoryHover.slot = slot;
    context.inventoryHover.componentId = grid.id;
  }
  // A slot holds the item's id plus 1.
  const id = (grid.inv?.[slot] ?? 0) - 1;
  const item = id < 0 ? null : context.item(id);
  if (!item) return false;
  const hovered = { grid, slot, id, item, name: ` <col=ff9040>${item.name ?? ""}` };
  tellItemPanel(context, hovered);
  return !addTargetRows(context, hovered) && addRows(context, hovered);
}

/** Answers whether the player is looking for an item to use something on. */
function addTargetRows(context: InventoryContext, hovered: HoveredItem): boolean {
  const { selection } = context;
  const { grid, name, slot } = hovered;
  if (!grid.isInventoryInterface) return false;
  if (selection.itemSelected === 1) {
    const { lastItemSelectedInterface, lastItemSelectedSlot, selectedItemName } = selection;
    const isItself = lastItemSelectedInterface === grid.id && lastItemSelectedSlot === slot;
    if (!isItself) {
      if (context.itemSettings.compareItems && bothWieldable(context, hovered)) {
        addItemRow(context, hovered, `Compare ${selectedItemName} with${name}`, Opcode.Compare);
      }
      addItemRow(context, hovered, `Use ${selectedItemName} with${name}`, Opcode.UseWith);
    }
  } else if (selection.spellSelected === 1) {
    if ((selection.spellUsableOn & SpellTarget.ITEM) !== 0) {
      addItemRow(context, hovered, selection.spellTooltip + name, Opcode.Cast);
    }
  } else if (selection.familiarSelected === 1) {
    const scroll = context.familiarScrollName(selection.pouchId);
    const text = `Cast <col=65280>${scroll}<col=ffffff> ->${name}`;
    addItemRow(context, hovered, text, Opcode.SendFamiliar);
  } else {
    return false;
  }
  return true;
}

const bothWieldable = ({ item, selection }: InventoryContext, hovered: HoveredItem): boolean =>
  wieldable(hovered.item) && wieldable(item(selection.selectedItemId));

const wieldable = (item: MenuItem | null): boolean =>
  /^(wear|wield)$/i.test(item?.actions[1] ?? "");

function addRows(context: InventoryContext, hovered: HoveredItem): boolean {
  const { itemSettings, ui } = context;
  const { stack } = ui;
  const { grid, name } = hovered;
  const open = stack.openInterfaceId === NONE ? null : context.widget(stack.openInterfaceId);
  const offersOwn = !open?.inventoryItemActions;
  const isInventory = grid.isInventoryInterface;

  if (isInventory && offersOwn) {
    if (itemSettings.viewStats && wieldable(hovered.item)) {
      addItemRow(context, hovered, `View Stats${name}`, Opcode.ViewStats);
    }
    if (itemSettings.shiftClickDrop && context.shiftDown) {
      addItemRow(context, hovered, `Drop${name}`, Opcode.Drop);
      return true;
    }
    if (!isStoring(stack)) addOwnActions(context, hovered, [4, 3]);
  }
  if (grid.id === WITHDRAWAL_GRID) addItemRow(context, hovered, `Withdraw${name}`, Opcode.Withdraw);
  if (grid.usableItemInterface && offersOwn) addUseRow(context, hovered);
  if (isInventory && offersOwn && !isStoring(stack)) addOwnActions(context, hovered, [2, 1, 0]);
  drawItemPanel(context, hovered);
  const hasContainerRows = addContainerRows(context, hovered);
  addExamineRow(context, hovered, hasContainerRows);
  if (isInventory && open) addOpenInterfaceRows(context, hovered, open);
  addGridRows(context, hovered);
  replaceByPlaceholderRows(context, hovered);
  return false;
}

function addOwnActions(
  context: InventoryContext,
  hovered: HoveredItem,
  options: readonly number[],
): void {
  const { item, name } = hovered;
  for (const option of options) {
    const action = item.actions[option] || (option === DROP ? "Drop" : null);
    if (action) addItemRow(context, hovered, action + name, ACTION_OPCODES[option]);
  }
}

function addUseRow(context: InventoryContext, hovered: HoveredItem): void {
  const { name } = hovered;
  switch (context.ui.stack.openInterfaceId) {
    case TRADING_POST:
      addItemRow(context, hovered, `Offer${name}`, TRADING_POST);
      break;
    case STORAGE:
      addItemRow(context, hovered, `Store${name}`, STORAGE);
      break;
    default:
      addItemRow(context, hovered, `Use${name}`, Opcode.Use);
  }
}

/** What the open interface offers for the player's items in place of their own options. */
function addOpenInterfaceRows(
  context: InventoryContext,
  hovered: HoveredItem,
  { inventoryItemActions, inventoryItemActionIDs }: Widget,
): void {
  inventoryItemActions?.forEach((action, i) => {
    const opcode = inventoryItemActionIDs?.[i];
    if (action && opcode !== undefined) {
      addItemRow(context, hovered, action + hovered.name, opcode);
    }
  });
}
