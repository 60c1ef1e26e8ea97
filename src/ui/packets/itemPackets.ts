// The packets that fill grids of items: one replaces a whole container, the other one single slots.
import type { ByteBuf } from "../../io/ByteBuf";
import type { PacketTable } from "../../protocol/inboundDispatcher";
import type { Widget } from "../components/widget";
import type { InterfaceStackState } from "../state/interfaceStack";
import { hasMore, readWhole } from "./bodies";

const SET_CONTAINER_OPCODE = 53;
const UPDATE_SLOTS_OPCODE = 34;

/** The item that the player offers at the trading post. */
const CINDERMART_WIDGET = 24_680;
/** The items that the player can sell again, which a search field filters. */
const SEARCH_SOURCE_WIDGET = 81_056;
const NO_ITEM = -1;

/** In place of an item's id or amount: the real one follows with 32 bits. */
const ITEM_ID_ESCAPE = 65535;
const ITEM_AMOUNT_ESCAPE = 255;

/** Ids are one more than the item's; 0 is an empty slot. */
interface ItemContainerUpdate {
  readonly widgetId: number;
  readonly opacity: number;
  /** From the first slot on; the rest is empty. */
  readonly ids: Int32Array;
  readonly amounts: Int32Array;
}

/** Ids are one more than the item's; 0 is an empty slot. */
interface SlottedItemsUpdate {
  readonly widgetId: number;
  readonly slots: readonly number[];
  readonly ids: readonly number[];
  readonly amounts: readonly number[];
}

export interface ItemPacketContext {
  readonly ui: {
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

export const ITEM_PACKETS: PacketTable<ItemPacketContext> = {
  [SET_CONTAINER_OPCODE]: (buf, context) => {
    const update = readWhole(buf, decodeContainer);
    context.ui.stack.needDrawTabArea = true;
    try {
      fill(context, update);
    } catch (error) {
      context.onFailure(SET_CONTAINER_OPCODE, update.widgetId, error);
    }
  },
  [UPDATE_SLOTS_OPCODE]: (buf, context) => {
    const update = readWhole(buf, decodeSlots);
    context.ui.stack.needDrawTabArea = true;
    try {
      changeSlots(context, update);
    } catch (error) {
      context.onFailure(UPDATE_SLOTS_OPCODE, update.widgetId, error);
    }
  },
};

function decodeContainer(buf: ByteBuf): ItemContainerUpdate {
  const widgetId = buf.readInt();
  const total = buf.readUShort();
  const opacity = buf.readInt();
  const ids = new Int32Array(total);
  const amounts = new Int32Array(total);
  for (let slot = 0; slot < total; slot++) {
    const amount = buf.readUByte();
    amounts[slot] = amount === ITEM_AMOUNT_ESCAPE ? buf.readIntME2() : amount;
    const id = buf.readUShortLEAdd();
    ids[slot] = id === ITEM_ID_ESCAPE ? buf.readIntME2() : id;
  }
  return { widgetId, opacity, ids, amounts };
}

function decodeSlots(buf: ByteBuf): SlottedItemsUpdate {
  const widgetId = buf.readUShort();
  const slots: number[] = [];
  const ids: number[] = [];
  const amounts: number[] = [];
  while (hasMore(buf)) {
    slots.push(buf.readUSmart());
    const id = buf.readUShort();
    ids.push(id === ITEM_ID_ESCAPE ? buf.readInt() : id);
    const amount = buf.readUByte();
    amounts.push(amount === ITEM_AMOUNT_ESCAPE ? buf.readInt() : amount);
  }
  return { widgetId, slots, ids, amounts };
}

/** Items beyond the last slot are an error, but the others stay. */
function fill(context: ItemPacketContext, update: ItemContainerUpdate): void {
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
    context.ui.currentCindermartItem = ids.at(-1) ?? NO_ITEM;
  }
  if (widgetId === SEARCH_SOURCE_WIDGET) context.refreshSearchBox?.();
}

/** Slots that the container doesn't have are passed over. */
function changeSlots(context: ItemPacketContext, update: SlottedItemsUpdate): void {
  const { widgetId, slots, ids, amounts } = update;
  const { inv, invStackSizes } = requireSlots(context, widgetId);
  // Writes beyond a typed array's end have no effect.
  for (let i = 0; i < slots.length; i++) {
    inv[slots[i]] = ids[i];
    invStackSizes[slots[i]] = amounts[i];
  }
}

/** A container has all three arrays, each with a place for every slot. */
function requireSlots(context: ItemPacketContext, id: number) {
  const widget = context.widget(id);
  if (!widget) throw new NotAnItemContainer(id, null);
  const { inv, invStackSizes, transparencyItems } = widget;
  if (!inv || !invStackSizes || !transparencyItems) throw new NotAnItemContainer(id, widget.type);
  return { inv, invStackSizes, transparencyItems };
}
