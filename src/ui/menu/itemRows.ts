// What the menu rows of items are made from.
import type { ItemOptions } from "../../definitions/item";
import type { Widget } from "../components/widget";
import type { InterfaceStackState } from "../state/interfaceStack";
import type { UiState } from "../state/uiState";
import type { Menu } from "./menu";

/** Interfaces that the player's items can go into; while one is open they offer nothing else. */
export const TRADING_POST = 24700;
export const STORAGE = 2700;

/** How the player wants the menus of items. */
interface ItemMenuSettings {
  readonly viewStats: boolean;
  readonly compareItems: boolean;
  /** A left click with Shift held drops the item. */
  readonly shiftClickDrop: boolean;
  /** The server is a developer's own: "Examine" names the item's id. */
  readonly localGameServer: boolean;
}

export interface ItemRowContext {
  readonly menu: Menu;
  readonly ui: UiState;
  readonly itemSettings: ItemMenuSettings;
}

export interface MenuItem {
  readonly name: string | null;
  readonly actions: ItemOptions;
}

/** The item under the pointer. */
export interface HoveredItem {
  readonly grid: Widget;
  readonly slot: number;
  readonly id: number;
  readonly item: MenuItem;
  /** Its name, as it ends a row. */
  readonly name: string;
}

export function addItemRow(
  { menu }: Pick<ItemRowContext, "menu">,
  { grid, slot, id }: HoveredItem,
  text: string,
  opcode: number,
  componentId = grid.id,
): void {
  menu.addForItem(text, opcode, slot, componentId, id);
}

/** Whether the player's items can only go into what is open. */
export const isStoring = ({ openInterfaceId }: Readonly<InterfaceStackState>): boolean =>
  openInterfaceId === TRADING_POST || openInterfaceId === STORAGE;
