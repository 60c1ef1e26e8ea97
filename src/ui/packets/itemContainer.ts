// The packets that fill grids of items.
import type {
  InterfaceContext,
  ItemContainerUpdate,
  SlottedItemsUpdate,
} from "../../protocol/interfaceContext";
import type { InterfaceStackState } from "../components/interfaceStack";
import type { Widget } from "../components/widget";

const SET_CONTAINER_OPCODE = 53;
const UPDATE_SLOTS_OPCODE = 34;

/** The item that the player offers at the trading post. */
const CINDERMART_WIDGET = 24_680;
/** The items that the player can sell again, which a search field filters. */
const SEARCH_SOURCE_WIDGET = 81_056;
const NO_ITEM = -1;

export interface ItemContainerContext {
  readonly state: {
    readonly stack: Pick<InterfaceStackState, "needDrawTabArea">;
    currentCindermartItem: number;
  };
  widget(id: number): Widget | null;
  /** Filters the items to sell again once more. */
  refreshSearchBox?(): void;
  onFailure(opcode: number, interfaceId: number, error: unknown): void;
}

class NotAnItemContainer extends TypeError {
  override readonly name = "NotAnItemContainer";
  readonly widgetId: number;
  /** Null when there is no such component. */
  readonly widgetType: number | null;

  constructor(widgetId: number, widgetType: number | null) {
    super(
      widgetType === null
        ? `interface ${widgetId} is not in the store`
        : `interface ${widgetId} is type ${widgetType} and has no item arrays`,
    );
    this.widgetId = widgetId;
    this.widgetType = widgetType;
  }
}

class ContainerOverflow extends RangeError {
  override readonly name = "ContainerOverflow";
  readonly widgetId: number;
  readonly index: number;
  readonly length: number;

  constructor(widgetId: number, index: number, length: number) {
    super(`interface ${widgetId} has ${length} slots and the server sent index ${index}`);
    this.widgetId = widgetId;
    this.index = index;
    this.length = length;
  }
}

export const itemContainers = (
  context: ItemContainerContext,
): Pick<InterfaceContext, "setItemContainer" | "updateSlottedItems"> => ({
  setItemContainer(update) {
    context.state.stack.needDrawTabArea = true;
    try {
      fill(context, update);
    } catch (error) {
      context.onFailure(SET_CONTAINER_OPCODE, update.widgetId, error);
    }
  },
  updateSlottedItems(update) {
    context.state.stack.needDrawTabArea = true;
    try {
      changeSlots(context, update);
    } catch (error) {
      context.onFailure(UPDATE_SLOTS_OPCODE, update.widgetId, error);
    }
  },
});

/** Items beyond the last slot are an error, but the others stay. */
function fill(context: ItemContainerContext, update: ItemContainerUpdate): void {
  const { widgetId, ids, amounts, opacity } = update;
  const { inv, invStackSizes, transparencyItems } = requireSlots(context, widgetId);
  const count = Math.min(ids.length, inv.length);
  inv.set(ids.subarray(0, count));
  invStackSizes.set(amounts.subarray(0, count));
  transparencyItems.fill(opacity, 0, count);
  if (ids.length > count) throw new ContainerOverflow(widgetId, count, inv.length);
  inv.fill(0, count);
  invStackSizes.fill(0, count);
  transparencyItems.fill(opacity, count);
  if (widgetId === CINDERMART_WIDGET) {
    context.state.currentCindermartItem = ids.at(-1) ?? NO_ITEM;
  }
  if (widgetId === SEARCH_SOURCE_WIDGET) context.refreshSearchBox?.();
}

/** Slots that the container doesn't have are passed over. */
function changeSlots(context: ItemContainerContext, update: SlottedItemsUpdate): void {
  const { widgetId, slots, ids, amounts } = update;
  const { inv, invStackSizes } = requireSlots(context, widgetId);
  // Writes beyond a typed array's end have no effect.
  for (let i = 0; i < slots.length; i++) {
    inv[slots[i]] = ids[i];
    invStackSizes[slots[i]] = amounts[i];
  }
}

/** A container has all three arrays, each with a place for every slot. */
function requireSlots(context: ItemContainerContext, id: number) {
  const widget = context.widget(id);
  if (!widget) throw new NotAnItemContainer(id, null);
  const { inv, invStackSizes, transparencyItems } = widget;
  if (!inv || !invStackSizes || !transparencyItems) throw new NotAnItemContainer(id, widget.type);
  return { inv, invStackSizes, transparencyItems };
}
