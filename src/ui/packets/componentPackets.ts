// The packets that change single components in place.
import type { InterfaceContext } from "../../protocol/interfaceContext";
import { INTERFACE_CACHE_SIZE } from "../components/InterfaceStore";
import { storeSprite } from "../components/spriteRef";
import { type Widget, WidgetType } from "../components/widget";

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

export interface ComponentPacketContext {
  widget(id: number): Widget | null;
  /** How an item is turned, and from how far it is seen. */
  itemMedia(
    id: number,
  ): { readonly rotationX: number; readonly rotationY: number; readonly zoom: number } | null;
  /** What tells the looks of the player's head from all others. */
  playerHeadMedia(): number;
  /** Filters the rows of a list once more. */
  refreshListSearch?(fieldId: number, firstRow: number, lastRow: number): void;
}

type ComponentOperations = Pick<
  InterfaceContext,
  | "setComponentMedia"
  | "setComponentScroll"
  | "setComponentScrollHeight"
  | "setComponentHidden"
  | "setComponentSprite"
  | "setComponentNpc"
  | "moveComponent"
  | "setComponentAnimation"
  | "setComponentColour"
  | "setComponentSize"
  | "setComponentTooltip"
  | "setComponentItem"
  | "hideComponentRange"
  | "setPlayerHead"
>;

export const componentPackets = (context: ComponentPacketContext): ComponentOperations => ({
  setComponentMedia(mediaId, id, zoom) {
    const widget = requireWidget(context, 75, id);
    widget.disabledMediaType = MediaType.MODEL;
    widget.disabledMedia = mediaId;
    widget.headZoom = zoom < HEAD_ZOOM_LIMIT ? zoom : HEAD_ZOOM_LIMIT - zoom;
  },
  setComponentScroll(id, position) {
    const widget = context.widget(id);
    if (widget?.type === WidgetType.Layer) widget.scrollHeight = Math.max(position, 0);
  },
  setComponentScrollHeight: (id, scrollHeight) => change(context, id, { scrollHeight }),
  setComponentHidden(id, hidden) {
    const widget = context.widget(id);
    if (widget) setHidden(widget, hidden);
  },
  setComponentSprite(id, spriteId) {
    const sprite = spriteId === NOTHING ? null : storeSprite(spriteId);
    change(context, id, { displayedSprite: sprite, disabledSprite: sprite, enabledSprite: sprite });
  },
  setComponentNpc(id, npcId, zoom) {
    const widget = requireWidget(context, 190, id);
    widget.npcDisplay = npcId;
    widget.zoom = zoom;
    // A preview finds the right distance for each NPC anew.
    widget.fittedNpc = NONE;
  },
  moveComponent: (id, x, y) => move(requireWidget(context, 70, id), x, y),
  setComponentAnimation(id, animationId) {
    const widget = requireWidget(context, 200, id);
    widget.disabledAnimation = animationId;
    widget.zoom = ANIMATION_ZOOM;
    if (animationId !== NONE) return;
    widget.currentFrame = 0;
    widget.frameTimer = 0;
  },
  setComponentColour: (id, colour) => change(context, id, { colour }),
  setComponentSize: (id, width, height) => change(context, id, { width, height }),
  setComponentTooltip: (id, tooltip) => change(context, id, { tooltip }),
  setComponentItem(id, zoomScale, itemId, offsetX, offsetY) {
    const widget = context.widget(id);
    if (widget) showItem(context, widget, zoomScale, itemId, offsetX, offsetY);
  },
  hideComponentRange(firstId, lastId, hidden) {
    const end = Math.min(lastId, INTERFACE_CACHE_SIZE - 1);
    for (let id = Math.max(firstId, 0); id <= end; id++) {
      const widget = context.widget(id);
      if (widget) setHidden(widget, hidden);
    }
    const list = SEARCHED_LISTS.get(firstId);
    if (list) context.refreshListSearch?.(...list);
  },
  setPlayerHead(id) {
    if (id === VENGEANCE_TIMER_WIDGET) return;
    const widget = requireWidget(context, 185, id);
    widget.disabledMediaType = MediaType.PLAYER_HEAD;
    widget.disabledMedia = context.playerHeadMedia();
  },
});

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

function showItem(
  { itemMedia }: ComponentPacketContext,
  widget: Widget,
  zoomScale: number,
  itemId: number,
  offsetX: number,
  offsetY: number,
): void {
  if (itemId === NOTHING) {
    widget.disabledMediaType = MediaType.NONE;
    return;
  }
  const item = itemMedia(itemId);
  if (!item) return;
  widget.disabledMediaType = MediaType.ITEM;
  widget.disabledMedia = itemId;
  widget.rotationX = item.rotationX;
  widget.rotationY = item.rotationY;
  widget.xOffset = offsetX;
  widget.yOffset = offsetY;
  if (zoomScale !== 0) widget.zoom = Math.trunc((item.zoom * 100) / zoomScale);
  widget.headZoom = zoomScale < ITEM_ZOOM_LIMIT ? 0 : ITEM_ZOOM_LIMIT - zoomScale;
}
