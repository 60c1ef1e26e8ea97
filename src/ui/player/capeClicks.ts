// The two interfaces in which players dye their capes: four boxes hold the cape's colours, a picker changes
// one of them, and rows of cells keep whole sets. The max cape has its own copy of every component.

import type { SpriteRef } from "../components/spriteRef";
import type { Widget } from "../components/widget";
import {
  CAPE_BOXES,
  CAPE_MODEL,
  CAPE_PANEL_SLOT,
  CAPE_ROOT,
  CAPE_TAB_BUTTONS,
  type CapeKind,
  capeOffset,
  capePresetCells,
  FIRST_CAPE_PANEL,
} from "./capeColours";

/** Where the root holds the cape's model. */
const MODEL_SLOT = 7;
const OTHER_MODEL = 19112;
/**
 * Shares the root's panel slot with the tabs' panels, so opening it takes the open tab's panel
 * off.
 */
const PICKER = 19042;

/**
 * The panel's id is that of the completion cape; the place is where the root puts its panel slot
 * while this tab is open.
 */
interface Tab {
  readonly panel: number;
  readonly x: number;
  readonly y: number;
}
const COLOUR_LIST = 19170;
/**
 * In the order of CAPE_TAB_BUTTONS, since a button's index there picks the entry here.
 */
const TABS: readonly Tab[] = [
  { panel: FIRST_CAPE_PANEL, x: 170, y: 79 },
  { panel: 19155, x: 170, y: 79 },
  { panel: COLOUR_LIST, x: 146, y: 73 },
];
const SELECTED_TAB_SPRITE = 1300;
const TAB_SPRITE = 1301;

/**
 * Accepting sends this many slots, more than the four that have a box.
 */
const PLAYER_COLOURS = 7;
/**
 * One for each box, in the order of CAPE_BOXES.
 */
const RESET_COLOURS: readonly number[] = [-2805961, -5626324, -8643808, -12249823];

/**
 * Ids as the completion cape has them; the max cape's are brought down to these before they are
 * compared. Save and Load are the first of a run, one id for each row of presets.
 */
const Button = {
  Confirm: 19047,
  Cancel: 19051,
  Accept: 19114,
  Reset: 19121,
  ToggleModel: 19140,
  Save: 19255,
  Load: 19258,
} as const;
/**
 * Save's run ends right where Load's begins: 19255 + 3 is 19258. With another row, the first Load
 * button would be taken for a Save.
 */
const PRESET_ROWS = 3;

/** What the picker works on. */
export interface CapePicker {
  /** The colour that it shows. */
  colourSelected: number;
  /** The box that is edited, and the colour that it had. */
  compCapeColourEdit: number;
  oldCapeColour: number;
}

export const newCapePicker = (): CapePicker => ({
  colourSelected: 0,
  compCapeColourEdit: 0,
  oldCapeColour: 0,
});

/**
 * The functions below take these members out of the context and call them bare, so an
 * implementation can't rely on "this".
 */
export interface CapeClickContext {
  widget(id: number): Widget | null;
  capeSprite(id: number): SpriteRef;
  playerColour(kind: CapeKind, slot: number): number;
  /** Dyes the worn cape and the model with the colours of the boxes. */
  updateCapeColours(kind: CapeKind): void;
  openInterfaceId(): number;
  closeInterface(): void;
  sendCommand(text: string): void;
}

/** Does what a button of either interface is for; other components are none of its business. */
export function handleCapeClickToggle(
  context: CapeClickContext,
  picker: CapePicker,
  button: number,
): void {
  if (button === Button.ToggleModel) {
    toggleModel(context);
    return;
  }
  // Button 99047 lies above 80000, so it is the max cape's, and less the offset it is 19047,
  // Confirm. A plain 19047 stays as it is.
  const kind = button > capeOffset("max") ? "max" : "comp";
  const id = button - capeOffset(kind);
  const tab = CAPE_TAB_BUTTONS.indexOf(id);
  if (tab >= 0) applyTabClick(context, tab, kind);
  else if (id === Button.Confirm) confirmPickedColour(context, picker, kind);
  else if (id === Button.Cancel) cancelPickedColour(context, picker, kind);
  else if (id === Button.Accept) acceptCape(context, kind);
  else if (id === Button.Reset) resetCapeColours(context, kind);
  else if (isPreset(id, Button.Save)) saveCapePreset(context, id - Button.Save, kind);
  else if (isPreset(id, Button.Load)) loadCapePreset(context, id - Button.Load, kind);
}

const isPreset = (id: number, first: number): boolean => id >= first && id < first + PRESET_ROWS;

/** A click on one of the boxes; the action 0 opens the picker. */
export function clickCapeBox(
  context: CapeClickContext,
  picker: CapePicker,
  button: number,
  action: number,
  max: boolean,
): void {
  const kind = max ? "max" : "comp";
  if (action === 0) {
    // The box's id follows from the button's by a fixed step, which is smaller above 19155. Button
    // 19141 gives 19149, the first of CAPE_BOXES; for the max cape, 99141 gives 99149.
    const box = button + (button > 19155 + capeOffset(kind) ? 6 : 8);
    showInRoot(context, kind, CAPE_PANEL_SLOT, PICKER + capeOffset(kind));
    // Kept with the cape's offset in it, so editedBox looks it up without adding one.
    picker.compCapeColourEdit = box;
    const widget = context.widget(box);
    if (!widget) return;
    picker.oldCapeColour = widget.colourCompCape;
    // Who confirms without a choice keeps the colour.
    picker.colourSelected = widget.colourCompCape;
  }
  // Reached by every other action too, which then only dyes the cape again.
  context.updateCapeColours(kind);
}

/**
 * Replaces whatever the slot held. The root is returned even if it has no children, and null if
 * there is no root, so that a caller can go on to place the child.
 */
function showInRoot(
  { widget }: CapeClickContext,
  kind: CapeKind,
  slot: number,
  id: number,
): Widget | null {
  const root = widget(CAPE_ROOT + capeOffset(kind));
  if (root?.children) root.children[slot] = id;
  return root;
}

function toggleModel(context: CapeClickContext): void {
  // Anything but the usual model in the slot, a missing root included, makes the usual one the
  // next to show.
  const shown = context.widget(CAPE_ROOT)?.children?.[MODEL_SLOT];
  showInRoot(context, "comp", MODEL_SLOT, shown === CAPE_MODEL ? OTHER_MODEL : CAPE_MODEL);
}

function applyTabClick(context: CapeClickContext, tab: number, kind: CapeKind): void {
  const { capeSprite, widget } = context;
  const offset = capeOffset(kind);
  CAPE_TAB_BUTTONS.forEach((button, i) => {
    const component = widget(button + offset);
    if (component) component.sprite1 = capeSprite(i === tab ? SELECTED_TAB_SPRITE : TAB_SPRITE);
  });
  const { panel, x, y } = TABS[tab];
  const root = showInRoot(context, kind, CAPE_PANEL_SLOT, panel + offset);
  if (root?.childX) root.childX[CAPE_PANEL_SLOT] = x;
  if (root?.childY) root.childY[CAPE_PANEL_SLOT] = y;
  // Compared without the offset, as the table has it; only the list is scrolled back to its top.
  const list = panel === COLOUR_LIST ? widget(panel + offset) : null;
  if (list) list.scrollY = 0;
}

function confirmPickedColour(context: CapeClickContext, picker: CapePicker, kind: CapeKind): void {
  const box = editedBox(context, picker, kind);
  if (!box) return;
  // Must come before the box is overwritten. A cancel that arrives after this would bring back the
  // colour replaced here.
  picker.oldCapeColour = box.colourCompCape;
  box.colourCompCape = picker.colourSelected;
  showInRoot(context, kind, CAPE_PANEL_SLOT, FIRST_CAPE_PANEL + capeOffset(kind));
}

function cancelPickedColour(context: CapeClickContext, picker: CapePicker, kind: CapeKind): void {
  const box = editedBox(context, picker, kind);
  if (!box) return;
  box.colourCompCape = picker.oldCapeColour;
  showInRoot(context, kind, CAPE_PANEL_SLOT, FIRST_CAPE_PANEL + capeOffset(kind));
}

/**
 * Null unless the interface of this very cape is open, so a late confirm or cancel changes
 * nothing.
 */
function editedBox(
  { openInterfaceId, widget }: CapeClickContext,
  { compCapeColourEdit }: CapePicker,
  kind: CapeKind,
): Widget | null {
  return openInterfaceId() === CAPE_ROOT + capeOffset(kind) ? widget(compCapeColourEdit) : null;
}

/** Without one of its boxes the interface stays as it is. */
function capeBoxes({ widget }: CapeClickContext, kind: CapeKind): readonly Widget[] | null {
  return allOf(CAPE_BOXES.map((id) => widget(id + capeOffset(kind))));
}

function presetCells(
  { widget }: CapeClickContext,
  row: number,
  kind: CapeKind,
): readonly Widget[] | null {
  // The lookup is handed to map as it is and so also receives an index and the array; it must
  // ignore further arguments.
  return allOf(capePresetCells(row, kind).map(widget));
}

/**
 * All or nothing, in the order given, so that callers can pair boxes and cells by index.
 */
function allOf(widgets: readonly (Widget | null)[]): readonly Widget[] | null {
  const found = widgets.filter((widget) => widget !== null);
  return found.length === widgets.length ? found : null;
}

function acceptCape(context: CapeClickContext, kind: CapeKind): void {
  const { closeInterface, playerColour, sendCommand } = context;
  const prefix = kind === "max" ? "max" : "";
  const worn = Array.from({ length: PLAYER_COLOURS }, (_, slot) => playerColour(kind, slot));
  // Goes out before the boxes are looked up, so it is sent even if one of them is missing; the
  // second command and the closing are not.
  sendCommand(`send${prefix}caperecolour_${worn.join("_")}`);
  const boxes = capeBoxes(context, kind);
  if (!boxes) return;
  // Here an underscore follows the last colour as well, as in maxcapergbcolours_1_2_3_4_, while
  // the command above only has them in between.
  sendCommand(`${prefix}capergbcolours_${boxes.map((box) => `${box.colourCompCape}_`).join("")}`);
  closeInterface();
}

function resetCapeColours(context: CapeClickContext, kind: CapeKind): void {
  const boxes = capeBoxes(context, kind);
  if (!boxes) return;
  boxes.forEach((box, i) => {
    box.colourCompCape = RESET_COLOURS[i];
  });
  // After the loop, because it reads all the boxes at once. The server hears of the colours only
  // on accepting.
  context.updateCapeColours(kind);
}

function saveCapePreset(context: CapeClickContext, row: number, kind: CapeKind): void {
  const boxes = capeBoxes(context, kind);
  const cells = presetCells(context, row, kind);
  // Checked before anything is written, so a row is never left half saved.
  if (!boxes || !cells) return;
  cells.forEach((cell, i) => {
    cell.colourCompCape = boxes[i].colourCompCape;
  });
  const colours = boxes.map((box) => box.colourCompCape);
  const command = kind === "max" ? "setMaxPreset" : "setCompPreset";
  // Row 1 of the max cape gives setMaxPreset_1_ and then the four colours, with rows counted from
  // 0.
  context.sendCommand([command, row, ...colours].join("_"));
}

/**
 * The reverse of saving, but without a command: the boxes take the row's colours and the cape is
 * dyed from them.
 */
function loadCapePreset(context: CapeClickContext, row: number, kind: CapeKind): void {
  const boxes = capeBoxes(context, kind);
  const cells = presetCells(context, row, kind);
  if (!boxes || !cells) return;
  boxes.forEach((box, i) => {
    box.colourCompCape = cells[i].colourCompCape;
  });
  context.updateCapeColours(kind);
}
