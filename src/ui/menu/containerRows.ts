// What the container offers that an item lies in: a bank, a shop, the player's worn items and the like.
import { addItemRow, type HoveredItem, type ItemRowContext, isStoring, STORAGE } from "./itemRows";
import { CANCEL_OPCODE } from "./menu";

const NONE = -1;
const STAFF_RIGHTS = 4;

const Opcode = { View: 54, Examine: 1125, SellAll: 1126, Release: 633 } as const;
const ACTION_OPCODES = [632, 78, 867, 431, 53, 54] as const;
/** The sixth option is offered by some of the bank's grids alone. */
const ACTIONS = 5;
const BANK_ACTIONS = 6;

const WORN_ITEMS = 1688;
const DEPOSIT_GRID = 5064;
const BANK = 5292;
const TRADE = 24600;
const TRADE_INVENTORY = 3323;
const OFFERING_INVENTORY = 3321;
const SHOP = 3824;
const SHOP_INVENTORY = 3822;
const PRICE_CHECKER = 42000;
const PRICE_CHECKER_INVENTORY = 2100;

/** Grids whose items have no "Examine". */
const isUnexamined = (parentID: number): boolean => parentID >= 2901 && parentID <= 2904;
/** Jewellery that takes its wearer to places. */
const isTeleportJewellery = (id: number): boolean => id >= 1706 && id <= 1712;
/** Containers that can be looked into from the bank. */
const VIEWABLE_ITEMS: readonly number[] = [41941, 52586];

type Rows = readonly (readonly [label: string, opcode: number])[];

const TELEPORT_TAB: Rows = [
  ["Al Tharid", 53],
  ["Dunmoor Village", 431],
  ["Kalamba", 867],
  ["Edgeham", 78],
  ["Remove", 632],
];
const SHOP_COUNTER: Rows = [
  ["Buy X", 431],
  ["Buy 10", 300],
  ["Buy 5", 291],
  ["Buy 1", 867],
  ["Value", 632],
];
const PRICE_STALL: Rows = [
  ["Set price", 78],
  ["Withdraw X", 431],
  ["Withdraw 10", 300],
  ["Withdraw 5", 291],
  ["Withdraw 1", 867],
  ["Value", 632],
];
const COLLECTION_BOX: Rows = [
  ["Withdraw all", 431],
  ["Withdraw X", 300],
  ["Withdraw 10", 867],
  ["Withdraw 1", 632],
];
const ROWS_BY_GRID: ReadonlyMap<number, Rows> = new Map([
  [50001, SHOP_COUNTER],
  [32621, SHOP_COUNTER],
  [33621, PRICE_STALL],
  [41710, COLLECTION_BOX],
]);

const AMOUNT_VARP = 1301;
const OWN_AMOUNT_VARP = 1302;
const OWN_AMOUNT = 3;
const AMOUNTS = ["1", "5", "10"] as const;

/** How many items a click moves at the bank. */
function amountLabel({ ui }: ItemRowContext): string {
  const amount = ui.settings[AMOUNT_VARP];
  return amount === OWN_AMOUNT ? String(ui.settings[OWN_AMOUNT_VARP]) : (AMOUNTS[amount] ?? "All");
}

/** Answers whether it has added any. */
export function addContainerRows(context: ItemRowContext, hovered: HoveredItem): boolean {
  const { grid, id } = hovered;
  const before = context.menu.count;
  if (grid.id === WORN_ITEMS && isTeleportJewellery(id)) {
    addRows(context, hovered, TELEPORT_TAB);
  } else if (grid.id === DEPOSIT_GRID) {
    addDepositRows(context, hovered);
  } else {
    addActionRows(context, hovered);
  }
  return context.menu.count > before;
}

function addRows(context: ItemRowContext, hovered: HoveredItem, rows: Rows): void {
  for (const [label, opcode] of rows) addItemRow(context, hovered, label + hovered.name, opcode);
}

function addDepositRows(context: ItemRowContext, hovered: HoveredItem): void {
  const { actions } = hovered.grid;
  if (actions?.some(Boolean)) {
    for (let i = ACTIONS - 1; i >= 0; i--) {
      const action = i === 0 ? `Deposit-${amountLabel(context)}` : actions[i];
      if (!action) continue;
      const text = withRights(context, hovered, action.replaceAll("Store ", "Deposit-"));
      addItemRow(context, hovered, text, ACTION_OPCODES[i]);
    }
  }
  if (VIEWABLE_ITEMS.includes(hovered.id)) {
    addItemRow(context, hovered, `View${hovered.name}`, Opcode.View);
  }
}

function addActionRows(context: ItemRowContext, hovered: HoveredItem): void {
  const { actions, id, parentID } = hovered.grid;
  if (!actions?.some(Boolean)) return;
  const isBank = parentID === BANK;
  const last = isBank && actions.length === BANK_ACTIONS ? BANK_ACTIONS - 1 : ACTIONS - 1;
  // What the player offers here goes to the interface that is open.
  const { openInterfaceId } = context.ui.stack;
  const offering = parentID === OFFERING_INVENTORY ? openInterfaceId : NONE;
  const [verb, componentId] =
    offering === PRICE_CHECKER
      ? ["Pricecheck", PRICE_CHECKER_INVENTORY]
      : offering === STORAGE
        ? ["Store", STORAGE]
        : ["Offer", id];
  for (let i = last; i >= 0; i--) {
    const action = isBank && i === 0 ? `Withdraw-${amountLabel(context)}` : actions[i];
    if (!action) continue;
    const text = withRights(context, hovered, action.replaceAll("Offer", verb));
    addItemRow(context, hovered, text, ACTION_OPCODES[i], componentId);
  }
}

/** Staff see the item's id as well. */
function withRights({ ui }: ItemRowContext, { id, name }: HoveredItem, action: string) {
  return action + name + (ui.session.rights === STAFF_RIGHTS ? ` ${id}` : "");
}

export function addExamineRow(
  context: ItemRowContext,
  hovered: HoveredItem,
  hasContainerRows: boolean,
): void {
  const { stack } = context.ui;
  const { grid, name } = hovered;
  const { parentID } = grid;
  if (parentID === SHOP_INVENTORY && stack.openInterfaceId === SHOP) {
    addItemRow(context, hovered, `Sell All${name}`, Opcode.SellAll);
    return;
  }
  const isLeftOut =
    isStoring(stack) ||
    (stack.openInterfaceId === TRADE && parentID === TRADE_INVENTORY) ||
    isUnexamined(parentID) ||
    (hasContainerRows && parentID === BANK && stack.openInterfaceId === BANK);
  if (isLeftOut || !grid.examine || stack.fullscreenInterfaceId !== NONE) return;
  const label = context.itemSettings.localGameServer ? ` (${hovered.id})` : "";
  addItemRow(context, hovered, `Examine${name}${label}`, Opcode.Examine);
}

/** The options of shops and the like that the client itself knows. */
export function addGridRows(context: ItemRowContext, hovered: HoveredItem): void {
  const rows = ROWS_BY_GRID.get(hovered.grid.id);
  if (rows) addRows(context, hovered, rows);
}

/** A place that the bank keeps for an item offers nothing else, whatever was under the pointer before. */
export function replaceByPlaceholderRows(context: ItemRowContext, hovered: HoveredItem): void {
  const { grid, slot, name } = hovered;
  if (grid.parentID !== BANK || grid.invStackSizes?.[slot] !== 0) return;
  context.menu.count = 0;
  addItemRow(context, hovered, "Cancel", CANCEL_OPCODE);
  addItemRow(context, hovered, `Examine${name}`, Opcode.Examine);
  addItemRow(context, hovered, `Release${name}`, Opcode.Release);
}
