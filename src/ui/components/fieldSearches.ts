// The text fields that search the interface in which they stand. A search reads its field and arranges the
// rest: it throws when components are missing, and what it has changed by then stays.
import type { ButtonComponent } from "./DynamicButtons";
import { TELEPORT_ROW_PARTS } from "./generated/teleportOffsets";
import type { Widget } from "./widget";

/** The items that can be sold again as the server sent them, before a search moved them together. */
export interface ResellSnapshot {
  readonly inv: Int32Array;
  readonly invStackSizes: Int32Array;
}

export interface FieldSearchContext {
  widget(id: number): Widget | null;
  itemName(id: number): string | null;
  /** What a dynamic button is drawn from. */
  dynamicButton(id: number): readonly ButtonComponent[] | null;
  resellSnapshot: ResellSnapshot | null;
}

type FieldSearch = (context: FieldSearchContext) => void;

export const RESELL_SEARCH_FIELD = 81052;

/** By field. */
export const FIELD_SEARCHES: ReadonlyMap<number, FieldSearch> = new Map([
  [RESELL_SEARCH_FIELD, resellSearch],
  [79499, teleportSearch],
  [135599, upgradeSearch],
  [26310, graphicIdPreview],
]);

/** What is typed finds every text that has it somewhere; nothing finds everything. */
function searchOf({ secondaryText }: Widget): (text: string) => boolean {
  const wanted = (secondaryText ?? "").toLowerCase();
  return (text) => text.toLowerCase().includes(wanted);
}

// ── Layers whose children a search chooses. ──

/** Gives a layer that many children, none of which is anything yet. */
export function setTotalChildren(layer: Widget, count: number): void {
  layer.children = Array<number>(count).fill(0);
  layer.childX = Array<number>(count).fill(0);
  layer.childY = Array<number>(count).fill(0);
}

function setChild(
  { children, childX, childY }: Widget,
  index: number,
  id: number,
  x: number,
  y: number,
): void {
  const length = children?.length ?? 0;
  if (!children || !childX || !childY || !(index >= 0 && index < length)) {
    throw new RangeError(`Index ${index} out of bounds for length ${length}`);
  }
  children[index] = id;
  childX[index] = x;
  childY[index] = y;
}

// ── Items to sell again: a grid that closes up around those that are found. ──

const RESELL_SCROLL = 81055;
const RESELL_ITEM_GROUP = 81056;
const RESELL_COLUMNS = 8;
const RESELL_CELL_X = 53;
const RESELL_CELL_Y = 57;
const RESELL_ORIGIN = 5;
const EMPTY_SLOT = -1;

function resellSearch(context: FieldSearchContext): void {
  const field = context.widget(RESELL_SEARCH_FIELD);
  const scroll = context.widget(RESELL_SCROLL);
  const group = context.widget(RESELL_ITEM_GROUP);
  if (!field || !scroll || !group) {
    throw new TypeError("the resell search reaches a widget the cache does not hold");
  }
  const { children, childX, childY } = scroll;
  const { inv, invStackSizes } = group;
  if (!inv || !invStackSizes || !children || !childX || !childY) {
    throw new TypeError("the resell search reaches an array the widget does not have");
  }
  context.resellSnapshot ??= { inv: inv.slice(), invStackSizes: invStackSizes.slice() };
  const { resellSnapshot: all } = context;
  const matches = searchOf(field);
  let shown = 0;
  for (let slot = 0; slot < all.inv.length; slot++) {
    const itemId = all.inv[slot] - 1;
    if (itemId < 0) continue;
    const button = context.widget(children[slot]);
    if (!button) {
      throw new TypeError(`the resell search reaches button ${children[slot]}, which is missing`);
    }
    const name = context.itemName(itemId);
    button.realHide = name === null || !matches(name);
    if (button.realHide) continue;
    inv[shown] = all.inv[slot];
    invStackSizes[shown] = all.invStackSizes[slot];
    childX[slot] = RESELL_ORIGIN + (shown % RESELL_COLUMNS) * RESELL_CELL_X;
    childY[slot] = RESELL_ORIGIN + Math.trunc(shown / RESELL_COLUMNS) * RESELL_CELL_Y;
    button.itemIdx = shown;
    shown++;
  }
  inv.fill(EMPTY_SLOT, shown);
  invStackSizes.fill(0, shown);
}

// ── Teleports: a list that is made anew of the rows that are found. ──

const TELEPORT_SEARCH_FIELD = 79499;
const TELEPORT_SCROLL = 79037;
const TELEPORT_FIRST_LABEL = 79044;
const TELEPORT_LAST_LABEL = 79388;
const TELEPORT_ROW_STRIDE = 7;
const TELEPORT_ROW_HEIGHT = 20;
const TELEPORT_MIN_SCROLL = 200;

function teleportSearch({ widget }: FieldSearchContext): void {
  const field = widget(TELEPORT_SEARCH_FIELD);
  if (!field) throw new TypeError("the teleport search field is missing");
  const matches = searchOf(field);
  const found: number[] = [];
  for (let id = TELEPORT_FIRST_LABEL; id <= TELEPORT_LAST_LABEL; id += TELEPORT_ROW_STRIDE) {
    const label = widget(id);
    // A row without a text is none of the destinations.
    if (!label || label.text === null || label.realHide) continue;
    const isFound = matches(label.text);
    for (let part = id - TELEPORT_ROW_STRIDE + 1; part <= id; part++) {
      const component = widget(part);
      if (component) component.tempHide = !isFound;
    }
    if (isFound) found.push(id);
  }

  const scroll = widget(TELEPORT_SCROLL);
  if (!scroll) throw new TypeError("the teleport scroll area is missing");
  setTotalChildren(scroll, found.length * TELEPORT_ROW_PARTS.length);
  found.forEach((label, row) => {
    TELEPORT_ROW_PARTS.forEach(({ offset, x, y }, part) => {
      const index = row * TELEPORT_ROW_PARTS.length + part;
      setChild(scroll, index, label + offset, x, y + row * TELEPORT_ROW_HEIGHT);
    });
  });
  scroll.scrollHeight = Math.max(found.length * TELEPORT_ROW_HEIGHT, TELEPORT_MIN_SCROLL);
}

// ── Upgrades: buttons that close up, each with its item. ──

const UPGRADE_SEARCH_FIELD = 135599;
const UPGRADE_SCROLL = 135600;
const UPGRADE_FIRST_BUTTON = 135601;
const UPGRADE_FIRST_ITEM = 135751;
const UPGRADE_COUNT = 150;
const UPGRADE_ROW_HEIGHT = 44;
const UPGRADE_ITEM_DROP = 6;
const UPGRADE_MIN_SCROLL = 160;
/** The part of an upgrade's button that says its name. */
const UPGRADE_NAME_COMPONENT = 3;

function upgradeSearch(context: FieldSearchContext): void {
  const { widget } = context;
  const field = widget(UPGRADE_SEARCH_FIELD);
  const scroll = widget(UPGRADE_SCROLL);
  if (!field || !scroll) {
    throw new TypeError("the upgrade search reaches a widget the cache does not hold");
  }
  const { childY } = scroll;
  if (!childY) throw new TypeError("the upgrade scroll area has no child positions");
  const matches = searchOf(field);
  let found = 0;
  for (let i = 0; i < UPGRADE_COUNT; i++) {
    const button = widget(UPGRADE_FIRST_BUTTON + i);
    const item = widget(UPGRADE_FIRST_ITEM + i);
    if (!button) throw new TypeError(`upgrade button ${UPGRADE_FIRST_BUTTON + i} is missing`);
    if (!item) throw new TypeError(`upgrade item ${UPGRADE_FIRST_ITEM + i} is missing`);
    button.tempHide = false;
    item.tempHide = false;
    const name = button.realHide ? "" : upgradeName(context, button.id);
    // Rows without a name stay where they are.
    if (name === "") continue;
    if (matches(name)) {
      childY[i] = found * UPGRADE_ROW_HEIGHT;
      childY[UPGRADE_COUNT + i] = childY[i] + UPGRADE_ITEM_DROP;
      found++;
    } else {
      button.tempHide = true;
      item.tempHide = true;
    }
  }
  scroll.scrollHeight = Math.max(found * UPGRADE_ROW_HEIGHT, UPGRADE_MIN_SCROLL);
}

function upgradeName({ dynamicButton }: FieldSearchContext, id: number): string {
  const components = dynamicButton(id);
  if (!components) return "";
  const component = components[UPGRADE_NAME_COMPONENT];
  if (!component) {
    throw new RangeError(`upgrade button ${id} has no component ${UPGRADE_NAME_COMPONENT}`);
  }
  if (component.kind !== "text") return "";
  // The data file may leave it out.
  const text: string | null | undefined = component.text;
  if (typeof text !== "string") {
    throw new TypeError(`upgrade button ${id} has a caption with no text`);
  }
  return text;
}

// ── A graphic by its number. ──

const GFX_SEARCH_FIELD = 26310;
const GFX_PREVIEW_WIDGET = 26309;
const DECIMAL = /^[+-]?\d+$/;

function graphicIdPreview({ widget }: FieldSearchContext): void {
  const field = widget(GFX_SEARCH_FIELD);
  if (!field) throw new TypeError("the graphic-id field is missing");
  const text = field.secondaryText ?? "";
  if (!DECIMAL.test(text)) throw new RangeError(`"${text}" is no graphic id`);
  const preview = widget(GFX_PREVIEW_WIDGET);
  if (!preview) throw new TypeError("the graphic-id preview widget is missing");
  preview.npcDisplay = Number(text) | 0;
}
