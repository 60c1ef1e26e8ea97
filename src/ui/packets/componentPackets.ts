// The packets that change single components in place.
import type { ByteBuf } from "../../io/ByteBuf";
import type { PacketTable } from "../../protocol/inboundDispatcher";
import {
  ADJUST_BACKGROUND_SPRITES,
  ADJUST_SPRITES,
  ADJUST_TEXT,
  ADJUST_TEXT_AND_COLOUR,
} from "../components/DynamicButtons";
import { INTERFACE_CACHE_SIZE, type InterfaceStore } from "../components/InterfaceStore";
import { storeSprite } from "../components/spriteRef";
import { type Widget, WidgetType } from "../components/widget";
import { hasMore, readFlag, readWhole } from "./bodies";
import { applyTextPacket, type TextPacketContext } from "./textPacket";

/** In place of a sprite or an item. */
const NOTHING = 65_535;
const NONE = -1;

const MediaType = { NONE: 0, MODEL: 2, PLAYER_HEAD: 3, ITEM: 4 } as const;

/** Packets say how near a head is where this leaves room, and otherwise how far away. */
const HEAD_ZOOM_LIMIT = 5000;
const ITEM_ZOOM_LIMIT = 10_000;
const ANIMATION_ZOOM = 1600;

/** It starts a timer in place of showing the player's head. */
const VENGEANCE_TIMER_WIDGET = 9410;

/** Lists whose rows a search filters: the first component, the search field, and the rows. */
const SEARCHED_LISTS: ReadonlyMap<number, readonly [field: number, first: number, last: number]> =
  new Map([
    [79_038, [79_499, 79_044, 79_388]],
    [135_601, [135_599, 135_601, 135_900]],
  ]);

export interface ComponentPacketContext extends TextPacketContext {
  /** For a host that shows how long vengeance rests. */
  startVengeanceTimer?(): void;
  /** How an item is turned, and from how far it is seen. */
  itemMedia(
    id: number,
  ): { readonly rotationX: number; readonly rotationY: number; readonly zoom: number } | null;
  /** What tells the looks of the player's head from all others. */
  playerHeadMedia(): number;
  /** Filters the rows of a list once more. */
  refreshListSearch?(fieldId: number, firstRow: number, lastRow: number): void;
  adjustDynamicButton: InterfaceStore["applyAdjustment"];
}

export const COMPONENT_PACKETS: PacketTable<ComponentPacketContext> = {
  // A component's place
  70: (buf, context) => {
    const id = buf.readInt();
    const x = buf.readUShort();
    const y = buf.readUShort();
    move(requireWidget(context, 70, id), x, y);
  },
  79: (buf, { widget }) => {
    const layer = widget(buf.readInt());
    const position = hasMore(buf) ? buf.readUShortAdd() : 0;
    if (layer?.type === WidgetType.Layer) layer.scrollHeight = Math.max(position, 0);
  },
  129: (buf, context) => change(context, buf.readUShort(), { scrollHeight: buf.readUShort() }),
  213: (buf, context) =>
    change(context, buf.readInt(), { width: buf.readUShort(), height: buf.readUShort() }),

  // Whether it is there
  171: (buf, { widget }) => {
    const hidden = readFlag(buf);
    const shown = widget(buf.readInt());
    if (shown) setHidden(shown, hidden);
  },
  191: hideRange,

  // Its texts and colours
  126: (buf, context) => applyTextPacket(context, buf.readStringLF(), buf.readInt()),
  204: adjustDynamicButtons,
  212: (buf, context) => change(context, buf.readInt(), { colour: buf.readInt() }),
  247: (buf, context) => change(context, buf.readUShortLE(), { tooltip: buf.readStringLF() }),

  // Its picture
  75: showModel,
  185: showPlayerHead,
  190: (buf, context) => {
    const id = buf.readInt();
    const npcDisplay = buf.readInt();
    const zoom = buf.readShort();
    // A preview finds the right distance for each NPC anew.
    Object.assign(requireWidget(context, 190, id), { npcDisplay, zoom, fittedNpc: NONE });
  },
  200: (buf, context) => {
    const id = buf.readUShort();
    const animation = buf.readShort();
    const widget = requireWidget(context, 200, id);
    widget.disabledAnimation = animation;
    widget.zoom = ANIMATION_ZOOM;
    if (animation !== NONE) return;
    widget.currentFrame = 0;
    widget.frameTimer = 0;
  },
  209: (buf, context) => {
    const id = buf.readInt();
    const spriteId = buf.readUShort();
    const sprite = spriteId === NOTHING ? null : storeSprite(spriteId);
    change(context, id, { displayedSprite: sprite, disabledSprite: sprite, enabledSprite: sprite });
  },
  246: showItem,
};

/** Passes over components that aren't there. */
function change({ widget }: ComponentPacketContext, id: number, fields: Partial<Widget>): void {
  const changed = widget(id);
  if (changed) Object.assign(changed, fields);
}

function setHidden(widget: Widget, hidden: boolean): void {
  widget.hide = hidden;
  widget.realHide = hidden;
}

function requireWidget({ widget }: ComponentPacketContext, opcode: number, id: number): Widget {
  const found = widget(id);
  if (!found) {
    throw new TypeError(`opcode ${opcode} reaches widget ${id}, which the cache does not hold`);
  }
  return found;
}

/** Components that place themselves get another place there, others are moved away from theirs. */
function move(widget: Widget, x: number, y: number): void {
  if (widget.xMode === NONE) {
    widget.xOffset = x;
    widget.yOffset = y;
    return;
  }
  widget.xMode = 0;
  widget.yMode = 0;
  widget.aspectX = x;
  widget.aspectY = y;
  widget.layoutX = x;
  widget.layoutY = y;
}

function hideRange(buf: ByteBuf, context: ComponentPacketContext): void {
  const hidden = readFlag(buf);
  const firstId = buf.readInt();
  const end = Math.min(buf.readInt(), INTERFACE_CACHE_SIZE - 1);
  for (let id = Math.max(firstId, 0); id <= end; id++) {
    const widget = context.widget(id);
    if (widget) setHidden(widget, hidden);
  }
  const list = SEARCHED_LISTS.get(firstId);
  if (list) context.refreshListSearch?.(...list);
}

function showModel(buf: ByteBuf, context: ComponentPacketContext): void {
  const model = buf.readUShortLEAdd();
  const id = buf.readUShortLEAdd();
  const zoom = buf.readUShort();
  const widget = requireWidget(context, 75, id);
  widget.disabledMediaType = MediaType.MODEL;
  widget.disabledMedia = model;
  widget.headZoom = zoom < HEAD_ZOOM_LIMIT ? zoom : HEAD_ZOOM_LIMIT - zoom;
}

function showPlayerHead(buf: ByteBuf, context: ComponentPacketContext): void {
  const id = buf.readUShortLEAdd();
  if (id === VENGEANCE_TIMER_WIDGET) {
    context.startVengeanceTimer?.();
    return;
  }
  const widget = requireWidget(context, 185, id);
  widget.disabledMediaType = MediaType.PLAYER_HEAD;
  widget.disabledMedia = context.playerHeadMedia();
}

function showItem(buf: ByteBuf, context: ComponentPacketContext): void {
  const id = buf.readUShortLE();
  const zoomScale = buf.readUShort();
  const itemId = buf.readInt();
  const xOffset = buf.readUShort();
  const yOffset = buf.readUShort();
  const widget = context.widget(id);
  if (!widget) return;
  if (itemId === NOTHING) {
    widget.disabledMediaType = MediaType.NONE;
    // The number of a late item, without its type, would name another model.
    widget.disabledMedia = 0;
    return;
  }
  const item = context.itemMedia(itemId);
  if (!item) return;
  widget.disabledMediaType = MediaType.ITEM;
  widget.disabledMedia = itemId;
  widget.rotationX = item.rotationX;
  widget.rotationY = item.rotationY;
  widget.xOffset = xOffset;
  widget.yOffset = yOffset;
  if (zoomScale !== 0) widget.zoom = Math.trunc((item.zoom * 100) / zoomScale);
  widget.headZoom = zoomScale < ITEM_ZOOM_LIMIT ? 0 : ITEM_ZOOM_LIMIT - zoomScale;
}

/** Each change to a button is made as soon as it is read. */
function adjustDynamicButtons(buf: ByteBuf, context: ComponentPacketContext): void {
  const interfaceId = buf.readInt();
  const count = buf.readUShort();
  for (let i = 0; i < count; i++) {
    const { index, type, text, disabled, enabled, colour } = readWhole(buf, decodeAdjustment);
    context.adjustDynamicButton(interfaceId, index, type, text, disabled, enabled, colour);
  }
}

function decodeAdjustment(buf: ByteBuf) {
  const index = buf.readUByte();
  const type = buf.readUByte();
  const hasText = type === ADJUST_TEXT || type === ADJUST_TEXT_AND_COLOUR;
  const hasSprites = type === ADJUST_SPRITES || type === ADJUST_BACKGROUND_SPRITES;
  return {
    index,
    type,
    text: hasText ? buf.readStringLFUtf8() : "",
    disabled: hasSprites ? buf.readUShort() : 0,
    enabled: hasSprites ? buf.readUShort() : 0,
    colour: type === ADJUST_TEXT_AND_COLOUR ? buf.readInt() : 0,
  };
}
