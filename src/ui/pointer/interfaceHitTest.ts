// Finds out what of an interface is under the pointer: its rows of the menu, what lights up, and what
// scrolls. The last row added is the one that a left click runs.
import { hasAspect } from "../components/aspectLayout";
import { aspectStats, noteRoot } from "../components/aspectStats";
import { LayerPath } from "../components/LayerPath";
import { type ScrollDrag, scrollInterfaceInput } from "../components/scrollInput";
import { reportUiScroll } from "../components/uiScroll";
import { ActionType, type Widget, WidgetType } from "../components/widget";
import { addComponentRows, type ComponentRowContext } from "../menu/componentRows";
import { type InventoryContext, processInventory } from "../menu/inventoryProcess";
import { MenuAction } from "../menu/menu";
import { TOWNHALL_TASK_CONTAINER_ID } from "../panels/townhallCards";
import { DROPDOWN_BOX_HEIGHT, DROPDOWN_LIST_TOP, DROPDOWN_ROW_HEIGHT } from "../settings/dropdown";
import { type AspectContext, processAspect } from "./aspectProcess";

/** What is under the pointer; the drawing lights it up. */
export interface HoverState {
  /** The component to light up in the area that was tested last; 0 for none. */
  hoveredInterface: number;
  /** The last one of any area, -1 for none. */
  hoverSpriteId: number;
  /** The dynamic button. */
  hoveredWidget: Widget | null;
  /** A component that can fill the screen; 0 for none. */
  fullscreenTarget: number;
  /** Those that are lit up. */
  readonly dropdowns: Widget[];
}

export const newHoverState = (): HoverState => ({
  hoveredInterface: 0,
  hoverSpriteId: -1,
  hoveredWidget: null,
  fullscreenTarget: 0,
  dropdowns: [],
});

export interface InterfaceHitContext extends AspectContext, ComponentRowContext, InventoryContext {
  readonly hover: HoverState;
  readonly scroll: ScrollDrag;
  /** The game's view, which clips the interfaces that scripts lay out. */
  readonly viewport: { readonly width: number; readonly height: number };
  isDynamicButton(widget: Widget): boolean;
  /** A click on the townhall's board, whose corner is at (x, y). */
  clickTownhall?(x: number, y: number, clickX: number, clickY: number): void;
}

/** The last of the types whose components can fill the screen; the hover box is the first. */
const LAST_FULLSCREEN_TYPE = 10;

const DROPDOWN_LIST_END = 10;

const path = new LayerPath();

/** Before each pass: the pointer may have gone where nothing of their interface is tested. */
export function putOutLights(hover: HoverState): void {
  hover.hoverSpriteId = -1;
  hover.hoveredWidget = null;
  const { dropdowns } = hover;
  for (const dropdown of dropdowns) {
    dropdown.hovered = false;
    dropdown.dropDownHover = -1;
  }
  dropdowns.length = 0;
}

/** Tests an interface whose top left corner is at (viewportX, viewportY). */
export function processInterface(
  root: Widget | null,
  context: InterfaceHitContext,
  viewportX: number,
  viewportY: number,
  mouseX: number,
  mouseY: number,
): void {
  if (!root?.children) return;
  if (!hasAspect(root)) {
    processChildren(root, context, viewportX, viewportY, mouseX, mouseY, 0);
    return;
  }
  aspectStats.processes++;
  noteRoot(aspectStats.processedRoots, root.id);
  const { width, height } = context.viewport;
  processAspect(
    root.children,
    context,
    viewportX,
    viewportY,
    viewportX + width,
    viewportY + height,
    viewportX,
    viewportY,
    mouseX,
    mouseY,
  );
}

/** Answers whether nothing of this layer may follow what was found. */
function processChildren(
  layer: Widget,
  context: InterfaceHitContext,
  viewportX: number,
  viewportY: number,
  mouseX: number,
  mouseY: number,
  scrollY: number,
): boolean {
  const { children, childX, childY } = layer;
  if (!children || !childX || !childY) return false;
  if (layer.type !== WidgetType.Layer || layer.hide || layer.realHide) return false;
  const x = mouseX - viewportX;
  const y = mouseY - viewportY;
  if (x < 0 || y < 0 || x > layer.width || y > layer.height) return false;

  if (!path.enter(layer.id)) throw new Error("it lies inside itself");
  try {
    for (let i = 0; i < children.length; i++) {
      const child = context.widget(children[i]);
      if (!child || child.realHide || child.tempHide) continue;
      const left = (childX[i] + viewportX + child.xOffset) | 0;
      const top = (childY[i] + viewportY - scrollY + child.yOffset) | 0;
      try {
        if (processChild(child, layer, context, left, top, mouseX, mouseY)) return true;
      } catch (error) {
        context.report(child, error);
      }
    }
  } finally {
    path.leave();
  }
  return false;
}

function processChild(
  child: Widget,
  layer: Widget,
  context: InterfaceHitContext,
  left: number,
  top: number,
  mouseX: number,
  mouseY: number,
): boolean {
  const inside = isInBox(mouseX, mouseY, left, top, child.width, child.height);
  if (inside) noteHover(child, context);
  if (child.id === TOWNHALL_TASK_CONTAINER_ID) clickTownhall(child, context, left, top);

  if (child.type === WidgetType.Layer) {
    processChildren(child, context, left, top, mouseX, mouseY, child.scrollY);
    if (child.scrollHeight > child.height) {
      scrollByBar(child, context.scroll, left + child.width, top, mouseX, mouseY);
    }
    return false;
  }

  child.buttonHovered = inside && isHoverButton(child);
  if (inside && !addComponentRows(child, context)) return false;
  if (child.atActionType === ActionType.Dropdown) {
    processDropdown(child, layer, context, left, top, mouseX, mouseY);
  }
  return (
    child.type === WidgetType.Inventory &&
    processInventory(child, context, left, top, mouseX, mouseY)
  );
}

function scrollByBar(
  layer: Widget,
  drag: ScrollDrag,
  x: number,
  y: number,
  mouseX: number,
  mouseY: number,
): void {
  const { height, id, scrollHeight, scrollY } = layer;
  const source = scrollInterfaceInput(drag, x, height, mouseX, mouseY, layer, y, scrollHeight);
  if (source) reportUiScroll(id, scrollY, layer.scrollY, scrollHeight - height, source);
}

function isInBox(
  x: number,
  y: number,
  left: number,
  top: number,
  width: number,
  height: number,
): boolean {
  return x >= left && y >= top && x < left + width && y < top + height;
}

function noteHover(child: Widget, { hover, isDynamicButton }: InterfaceHitContext): void {
  const { hoverType, id, type } = child;
  if (hoverType >= 0 || child.disabledMouseOverColor !== 0) {
    hover.hoveredInterface = hoverType >= 0 ? hoverType : id;
    hover.hoverSpriteId = hover.hoveredInterface;
  }
  if (isDynamicButton(child)) hover.hoveredWidget = child;
  if (type >= WidgetType.HoverBox && type <= LAST_FULLSCREEN_TYPE) hover.fullscreenTarget = id;
}

/** The click counts where it was made: the pointer may have moved on. */
function clickTownhall(
  board: Widget,
  { clickTownhall: click, mouse }: InterfaceHitContext,
  left: number,
  top: number,
): void {
  const { clickMode3, clickX, clickY } = mouse;
  if (clickMode3 !== 1 || !isInBox(clickX, clickY, left, top, board.width, board.height)) return;
  click?.(left, top, clickX, clickY);
}

function isHoverButton({ atActionType, type }: Widget): boolean {
  if (atActionType === ActionType.Button) return type === WidgetType.HoverButton;
  return atActionType === ActionType.Toggle && type === WidgetType.Sprite;
}

// ── Dropdowns. ──

/** The closed box, and while it is open the list below it. */
function processDropdown(
  child: Widget,
  layer: Widget,
  { hover, menu }: InterfaceHitContext,
  left: number,
  top: number,
  mouseX: number,
  mouseY: number,
): void {
  const { dropDown, id } = child;
  if (!dropDown) return;
  const { height, open, splits, width } = dropDown;
  const x = mouseX - left;
  const y = mouseY - top;
  if (x < 0 || x >= width) return;
  hover.dropdowns.push(child);
  if (open && y >= DROPDOWN_LIST_TOP && y < height + DROPDOWN_LIST_END) {
    const row = Math.trunc((y - DROPDOWN_LIST_TOP) / DROPDOWN_ROW_HEIGHT);
    const column = x > Math.trunc(width / 2) ? 1 : 0;
    child.dropDownHover = splits ? 2 * row + column : row;
    menu.add("Select", MenuAction.DropdownSelect, child.dropDownHover, id, layer.id);
  }
  if (y >= 0 && y < DROPDOWN_BOX_HEIGHT) {
    child.hovered = true;
    const text = open ? "Hide other options" : "Show other options";
    menu.add(text, MenuAction.DropdownToggle, undefined, id, layer.id);
  }
}
