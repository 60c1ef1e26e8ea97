// Decodes the cache's classic interfaces: one file of widget records back to back, each a common head
// and then the blocks that its type and action type call for.
import { ByteBuf } from "../../io/ByteBuf";
import type { SpriteRef } from "./spriteRef";
import { ActionType, allocateSlots, newWidget, type Widget, WidgetType } from "./widget";

/** Stands where an id is expected and announces the parent of this and all later records. */
const PARENT_MARKER = 0xffff;
const SHOP_PARENT_ID = 3824;
const INVENTORY_SPRITES = 20;
const GRID_ACTIONS = 5;

/** What a button's menu row says, by action type, when the file leaves it open. */
const DEFAULT_TOOLTIPS: ReadonlyMap<number, string> = new Map([
  [ActionType.Button, "Ok"],
  [ActionType.Toggle, "Select"],
  [ActionType.Select, "Select"],
  [ActionType.Continue, "Continue"],
]);

/**
 * Records carry no length, so each reader must consume exactly the bytes of its blocks, or every
 * later record is read from the wrong place. When an id occurs twice, the later record replaces
 * the earlier one.
 */
export function decodeWidgets(data: Uint8Array): Map<number, Widget> {
  const buf = ByteBuf.wrap(data);
  const widgets = new Map<number, Widget>();
  buf.readUShort();
  // Records before the first marker get -1 as their parent.
  let parent = -1;
  while (buf.pos < data.length) {
    let id = buf.readUShort();
    // The values 65535, 100, 101 start widget 101 with parent 100; a following record that starts
    // with 102 belongs to 100 as well.
    if (id === PARENT_MARKER) {
      parent = buf.readUShort();
      id = buf.readUShort();
    }
    const widget = newWidget(id, parent);
    readHead(buf, widget);
    readBody(buf, widget);
    widgets.set(id, widget);
  }
  return widgets;
}

/**
 * Runs before readBody, which picks its blocks by the type and action type set here and sizes item
 * grids by the width and height.
 */
function readHead(buf: ByteBuf, widget: Widget): void {
  widget.type = buf.readUByte();
  widget.atActionType = buf.readUByte();
  widget.contentType = buf.readUShort();
  widget.width = buf.readUShort();
  widget.height = buf.readUShort();
  widget.trans = buf.readByte();
  widget.hoverType = readOptionalId(buf);

  const comparisons = buf.readUByte();
  // Without comparisons the two lists keep what newWidget gave them; otherwise they run in
  // parallel, one required value for each comparison type.
  if (comparisons > 0) {
    widget.valueCompareType = [];
    widget.requiredValues = [];
    for (let i = 0; i < comparisons; i++) {
      widget.valueCompareType.push(buf.readUByte());
      widget.requiredValues.push(buf.readUShort());
    }
  }
  const scripts = buf.readUByte();
  if (scripts > 0) {
    // Each script is preceded by its own length: 2, then 3 values, then 1, then 1 value gives two
    // scripts of three and one entries.
    widget.valueIndexArray = times(scripts, () => times(buf.readUShort(), () => buf.readUShort()));
  }
}

/**
 * The blocks after the switch follow the type's own block in the file, so their order is fixed. A
 * type without a case reads nothing in the switch but may still have those later blocks.
 */
function readBody(buf: ByteBuf, widget: Widget): void {
  const { type, atActionType } = widget;
  switch (type) {
    case WidgetType.Layer:
      readLayer(buf, widget);
      break;
    case 1:
      // These two values are not kept, but reading them moves the buffer on to the text style.
      buf.readUShort();
      buf.readUByte();
      readTextStyle(buf, widget);
      widget.disabledColor = buf.readInt();
      break;
    case WidgetType.Inventory:
      readInventory(buf, widget);
      break;
    case WidgetType.Rectangle:
      widget.fill = readFlag(buf);
      readColours(buf, widget);
      break;
    case WidgetType.Text:
      readTextStyle(buf, widget);
      widget.text = buf.readStringLF().replaceAll("Harrowmere", "Vestrel");
      widget.enabledMessage = buf.readStringLF();
      readColours(buf, widget);
      break;
    case WidgetType.Sprite:
      widget.disabledSprite = parseSpriteRef(buf.readStringLF());
      widget.enabledSprite = parseSpriteRef(buf.readStringLF());
      break;
    case WidgetType.Model:
      readModel(buf, widget);
      break;
    case WidgetType.ItemText:
      readItemText(buf, widget);
      break;
  }
  // The block is there once even when both conditions hold.
  if (atActionType === ActionType.Spell || type === WidgetType.Inventory) {
    widget.selectedActionName = buf.readStringLF();
    widget.spellName = buf.readStringLF();
    widget.spellUsableOn = buf.readUShort();
  }
  if (type === WidgetType.HoverBox) widget.text = buf.readStringLF();
  const defaultTooltip = DEFAULT_TOOLTIPS.get(atActionType);
  // The text is read only for action types in the table, since other records have none here. An
  // empty text is consumed too, then replaced by the default.
  if (defaultTooltip !== undefined) widget.tooltip = buf.readStringLF() || defaultTooltip;
}

function readLayer(buf: ByteBuf, widget: Widget): void {
  widget.scrollHeight = buf.readUShort();
  widget.hide = readFlag(buf);
  widget.children = [];
  widget.childX = [];
  widget.childY = [];
  // The count is read once, before the first child. The three lists grow together, so one index
  // gives a child's id and its position.
  for (let left = buf.readUShort(); left > 0; left--) {
    widget.children.push(buf.readUShort());
    widget.childX.push(buf.readShort());
    widget.childY.push(buf.readShort());
  }
}

function readInventory(buf: ByteBuf, widget: Widget): void {
  // Width and height count slots here: 4 by 7 makes 28.
  allocateSlots(widget, Math.imul(widget.width, widget.height));
  widget.deleteOnDrag2 = readFlag(buf);
  widget.isInventoryInterface = readFlag(buf);
  widget.usableItemInterface = readFlag(buf);
  widget.dragDeletes = readFlag(buf);
  widget.invSpritePadX = buf.readUByte();
  widget.invSpritePadY = buf.readUByte();
  widget.spritesX = [];
  widget.spritesY = [];
  widget.sprites = [];
  // Absent entries are filled with 0, 0 and null, so that an index in the three lists remains the
  // slot number.
  for (let slot = 0; slot < INVENTORY_SPRITES; slot++) {
    const present = readFlag(buf);
    widget.spritesX.push(present ? buf.readShort() : 0);
    widget.spritesY.push(present ? buf.readShort() : 0);
    widget.sprites.push(present ? parseSpriteRef(buf.readStringLF()) : null);
  }
  widget.actions = readActions(buf);
  // Replaces the last of the five actions, whatever the file gave for it.
  if (widget.parentID === SHOP_PARENT_ID) widget.actions[GRID_ACTIONS - 1] = "Buy X";
}

function readItemText(buf: ByteBuf, widget: Widget): void {
  allocateSlots(widget, Math.imul(widget.width, widget.height));
  readTextStyle(buf, widget);
  widget.disabledColor = buf.readInt();
  // Padding is signed and two bytes wide here, unlike the single unsigned bytes of an inventory.
  widget.invSpritePadX = buf.readShort();
  widget.invSpritePadY = buf.readShort();
  widget.isInventoryInterface = readFlag(buf);
  widget.actions = readActions(buf);
}

function readModel(buf: ByteBuf, widget: Widget): void {
  const disabled = readOptionalId(buf);
  // Model 0 is valid, so only -1 leaves the media type and id at their defaults.
  if (disabled >= 0) {
    widget.disabledMediaType = 1;
    widget.disabledMedia = disabled;
  }
  const enabled = readOptionalId(buf);
  if (enabled >= 0) {
    widget.enabledMediaType = 1;
    widget.enabledMedia = enabled;
  }
  widget.disabledAnimation = readOptionalId(buf);
  widget.enabledAnimation = readOptionalId(buf);
  widget.zoom = buf.readUShort();
  widget.rotationX = buf.readUShort();
  widget.rotationY = buf.readUShort();
}

function readTextStyle(buf: ByteBuf, widget: Widget): void {
  widget.centerText = readFlag(buf);
  widget.font = buf.readUByte();
  widget.textShadow = readFlag(buf);
}

function readColours(buf: ByteBuf, widget: Widget): void {
  widget.disabledColor = buf.readInt();
  widget.enabledColor = buf.readInt();
  widget.disabledMouseOverColor = buf.readInt();
  widget.enabledMouseOverColor = buf.readInt();
}

/**
 * Any byte other than 1 counts as false, including 2 and above.
 */
const readFlag = (buf: ByteBuf): boolean => buf.readUByte() === 1;

const readActions = (buf: ByteBuf): (string | null)[] =>
  times(GRID_ACTIONS, () => buf.readStringLF() || null);

/** A zero byte for none (-1), else two bytes, of which the first counts from 1. */
function readOptionalId(buf: ByteBuf): number {
  // The bytes 2 and 5 give (2 - 1) * 256 + 5 = 261, while 1 and 0 give id 0. After a zero there is
  // no second byte to read.
  const high = buf.readUByte();
  return high === 0 ? -1 : (high - 1) * 256 + buf.readUByte();
}

/**
 * Calls read in ascending order, one result after another, which keeps the values in file order.
 */
const times = <T>(count: number, read: () => T): T[] => Array.from({ length: count }, read);

/** Turns "name,index" into a reference to an image of the media archive; empty text means none. */
export function parseSpriteRef(text: string): SpriteRef | null {
  if (text === "") return null;
  // The name runs to the last comma, so "a,b,3" gives the name "a,b" and index 3. Without a match
  // the empty list leaves name undefined, which leads to the error below.
  const [, name, index] = /^(.*),([+-]?\d+)$/s.exec(text) ?? [];
  if (name === undefined) throw new RangeError(`sprite reference "${text}" has no integer index`);
  return { kind: "archive", name, index: Number(index) };
}
