// What a click does with the menu that the last tick has built: it runs a row, opens the box, or lifts an
// item to drag it.
import { type Rectangle, rectContains } from "../../core/geometry";
import { MouseButton, type MouseSample } from "../../input/MouseState";
import type { Fonts } from "../../rendering/text/fonts";
import type { Widget } from "../components/widget";
import type { Menu } from "../menu/menu";
import { clickedRow, determineMenuSize } from "../menu/menuBox";
import { OptionVarp } from "../settings/settingsActions";
import type { FrameLayout } from "../state/frameLayout";
import type { Selection } from "../state/selection";
import type { UiState } from "../state/uiState";
import { TAB_NAME_OPCODE } from "../tabs/tabHover";

/** Where the grid stands that an item is dragged from. */
export const DragSurface = { None: 0, OpenInterface: 1, Other: 2, BackDialogue: 3 } as const;
export type DragSurface = (typeof DragSurface)[keyof typeof DragSurface];

export interface MenuClickState {
  /** `None` while nothing is dragged. */
  activeInterfaceType: DragSurface;
  dragWidgetId: number;
  dragSlot: number;
  dragStartX: number;
  dragStartY: number;
  /** For how many ticks. */
  dragCycles: number;
  /** The pointer has been away from where it began. */
  dragMoved: boolean;
}

export const newMenuClickState = (): MenuClickState => ({
  activeInterfaceType: DragSurface.None,
  dragWidgetId: 0,
  dragSlot: 0,
  dragStartX: 0,
  dragStartY: 0,
  dragCycles: 0,
  dragMoved: false,
});

export interface MenuClickContext {
  readonly menu: Menu;
  readonly drag: MenuClickState;
  readonly selection: Pick<Selection, "itemSelected" | "spellSelected">;
  readonly ui: UiState;
  readonly mouse: Readonly<MouseSample>;
  readonly layout: FrameLayout;
  readonly fonts: Fonts;
  readonly mobile?: { readonly tabs: Rectangle };
  widget(id: number): Widget | null;
  runAction(row: number): void;
}

/** How far from the open box the pointer may go. */
const BOX_MARGIN = 10;

const RIGHT_CLICK_MARKER = 2000;
const ADD_FRIEND_OPCODE = 337;
/** Rows of items: all that a press on one of them may start with. */
const DRAG_OPCODES: readonly number[] = [
  ...[632, 78, 867, 431, 53],
  ...[74, 454, 539, 493, 847],
  ...[447, 1125],
];

/** Answers whether the click is used up; while the box is open, every tick is. */
export function processMenuClick(context: MenuClickContext): boolean {
  const { menu, drag, mouse } = context;
  if (drag.activeInterfaceType !== DragSurface.None) return false;
  if (menu.open) {
    // A finger that comes down beside the box has yet to tap, and that tap is to close it and do no more.
    const isTapping = context.mobile !== undefined && mouse.clickMode3 === MouseButton.None;
    if (mouse.clickMode3 === MouseButton.Left) runRowUnderClick(context);
    else if (!isTapping && isFarFrom(menu, mouse.x, mouse.y)) menu.open = false;
    return true;
  }
  if (keepsChoice(context)) return false;
  const click = mouse.clickMode3;
  if (click === MouseButton.Left && startDrag(context)) return true;
  if (click === MouseButton.Left && !opensBox(context)) runTopRow(context);
  else if (click === MouseButton.Left || click === MouseButton.Right) openBox(context);
  return false;
}

/**
 * A chosen spell stays chosen while the player opens another side tab. On a phone he may have to close the side
 * panel to see what he has chosen an item for.
 */
function keepsChoice({ menu, mobile, mouse, selection }: MenuClickContext): boolean {
  const { itemSelected, spellSelected } = selection;
  if (!mobile) return spellSelected === 1 && menu.opcodes[menu.leftClickRow()] === TAB_NAME_OPCODE;
  const isAiming = itemSelected === 1 || spellSelected === 1;
  return isAiming && rectContains(mobile.tabs, mouse.clickX, mouse.clickY);
}

const isFarFrom = ({ x, y, width, height }: Menu, mouseX: number, mouseY: number): boolean =>
  mouseX < x - BOX_MARGIN ||
  mouseX > x + width + BOX_MARGIN ||
  mouseY < y - BOX_MARGIN ||
  mouseY > y + height + BOX_MARGIN;

/** Closes the open box, after running the row that was clicked. */
function runRowUnderClick(context: MenuClickContext): void {
  const { menu, mouse } = context;
  try {
    runRow(context, clickedRow(menu, mouse.clickX, mouse.clickY));
  } finally {
    menu.open = false;
  }
}

/** Whether a left click opens the box in place of running the top row. */
export function opensBox({ menu, ui }: MenuClickContext): boolean {
  if (menu.count <= 2) return false;
  const opcode = menu.opcodes[menu.leftClickRow()];
  const folded = opcode >= RIGHT_CLICK_MARKER ? opcode - RIGHT_CLICK_MARKER : opcode;
  return ui.settings[OptionVarp.LeftClickOpensMenu] === 1 || folded === ADD_FRIEND_OPCODE;
}

export const runTopRow = (context: MenuClickContext): void =>
  runRow(context, context.menu.leftClickRow());

function runRow({ menu, runAction }: MenuClickContext, row: number): void {
  if (row === -1) return;
  // The server is told this row; the one that a frame has lit up may be another.
  menu.highlightedRow = row;
  runAction(row);
}

export function openBox({ fonts, layout, menu, mouse }: MenuClickContext): void {
  if (menu.count === 0) return;
  menu.takeAsides();
  const { clickX, clickY } = mouse;
  determineMenuSize(menu, fonts.bold, clickX, clickY, layout.canvasWidth, layout.canvasHeight);
}

/** Whether a press on what is under the pointer may become a drag. */
export function topRowDraggable(menu: Menu, widgetOf: (id: number) => Widget | null): boolean {
  const row = menu.leftClickRow();
  if (row < 0 || !DRAG_OPCODES.includes(menu.opcodes[row])) return false;
  const grid = widgetOf(menu.arguments2[row]);
  return grid !== null && (grid.deleteOnDrag2 || grid.dragDeletes);
}

/** Lifts the item of the top row. The row itself waits for the release. */
function startDrag({ drag, menu, mouse, ui, widget }: MenuClickContext): boolean {
  if (!topRowDraggable(menu, widget)) return false;
  const row = menu.leftClickRow();
  drag.dragMoved = false;
  drag.dragCycles = 0;
  drag.dragWidgetId = menu.arguments2[row];
  drag.dragSlot = menu.arguments1[row];
  drag.dragStartX = mouse.clickX;
  drag.dragStartY = mouse.clickY;
  const parentID = widget(drag.dragWidgetId)?.parentID;
  if (parentID === ui.stack.backDialogId) drag.activeInterfaceType = DragSurface.BackDialogue;
  else if (parentID === ui.stack.openInterfaceId)
    drag.activeInterfaceType = DragSurface.OpenInterface;
  else drag.activeInterfaceType = DragSurface.Other;
  return true;
}
