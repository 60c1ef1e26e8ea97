// The game's screen in one frame: a fullscreen interface, or the world with all that is around it. Every
// frame draws everything anew, so the requests to redraw a part only have to be taken.

import type { InterfaceStackState } from "../components/interfaceStack";
import type { Widget } from "../components/widget";
import { type ScrollDrag, scrollInterfaceInput } from "../pointer/scrollInput";
import type { Point } from "../state/frameLayout";
import { InputDialog } from "../state/prompts";

const NONE = -1;

/** How far the contents of the chat box are scrolled. */
export interface ChatPaneScroll {
  /** Of the lines, in pixels, and how far up from the newest one. */
  chatContentHeight: number;
  chatScroll: number;
  /** Of the item search, in its place. */
  totalItemResults: number;
  itemResultScrollPos: number;
}

export const newChatPaneScroll = (): ChatPaneScroll => ({
  chatContentHeight: 0,
  chatScroll: 0,
  totalItemResults: 0,
  itemResultScrollPos: 0,
});

export interface GameScreenState {
  readonly stack: InterfaceStackState;
  readonly scroll: ChatPaneScroll;
  readonly mapsReady: boolean;
  /** Ticks since the last frame. */
  readonly cycleTimer: number;
  readonly menuOpen: boolean;
}

export interface GameScreenStages {
  interfaceAnimation(cycles: number, interfaceId: number): void;
  drawFullscreenInterface(widget: Widget): void;
  drawTooltip(): void;
  drawMenu(): void;
  renderWorld(): void;
}

export interface GameScreenInput {
  readonly mouseX: number;
  readonly mouseY: number;
  readonly canvasHeight: number;
  /** Where phones have the chat box. */
  readonly chatOrigin?: Point;
  readonly drag: ScrollDrag;
  widget(id: number): Widget | null;
}

export function drawGameScreen(
  state: GameScreenState,
  stages: GameScreenStages,
  input: GameScreenInput,
): void {
  const { stack, mapsReady } = state;
  if (stack.fullscreenInterfaceId !== NONE && mapsReady) {
    drawFullscreen(state, stages, input);
    return;
  }
  stack.needDrawTabArea = false;
  stack.tabAreaAltered = false;
  stack.inputTaken = false;

  const { invOverlayInterfaceId, backDialogId, inputDialogState } = stack;
  if (invOverlayInterfaceId !== NONE) {
    stages.interfaceAnimation(state.cycleTimer, invOverlayInterfaceId);
  }
  if (backDialogId !== NONE) stages.interfaceAnimation(state.cycleTimer, backDialogId);
  else if (inputDialogState === InputDialog.ITEM_SEARCH) itemSearchScroll(state.scroll, input);
  else chatPaneScroll(state.scroll, input);
  if (mapsReady) stages.renderWorld();
}

function drawFullscreen(
  state: GameScreenState,
  stages: GameScreenStages,
  input: GameScreenInput,
): void {
  const { fullscreenInterfaceId } = state.stack;
  stages.interfaceAnimation(state.cycleTimer, fullscreenInterfaceId);
  const widget = input.widget(fullscreenInterfaceId);
  if (widget) {
    takeFullscreenSize(widget);
    stages.drawFullscreenInterface(widget);
  }
  if (state.menuOpen) stages.drawMenu();
  else stages.drawTooltip();
}

/** Most interfaces have one size for all places. */
function takeFullscreenSize(widget: Widget): void {
  if (widget.fullScreenWidth > 0) widget.width = widget.fullScreenWidth;
  if (widget.fullScreenHeight > 0) widget.height = widget.fullScreenHeight;
}

// ── The bar beside the chat's lines ──

const PANE_HEIGHT = 110;
const BAR_X = 494;
/** Around the bar, where the pointer may drag it. */
const ZONE_X = 478;
const ZONE_WIDTH = 102;
const ZONE_ABOVE = 6;
const RESULT_HEIGHT = 14;
const RESULTS_PADDING = 7;

const bar = { scrollY: 0 };

/** The lines count from the newest, at the bottom; the bar from the top. */
function chatPaneScroll(scroll: ChatPaneScroll, input: GameScreenInput): void {
  const { chatContentHeight, chatScroll } = scroll;
  const hidden = chatContentHeight - PANE_HEIGHT;
  bar.scrollY = hidden - chatScroll;
  moveBar(input, chatContentHeight);
  scroll.chatScroll = clampScroll(hidden - bar.scrollY, hidden);
}

function itemSearchScroll(scroll: ChatPaneScroll, input: GameScreenInput): void {
  const contentHeight = scroll.totalItemResults * RESULT_HEIGHT + RESULTS_PADDING;
  bar.scrollY = scroll.itemResultScrollPos;
  moveBar(input, contentHeight);
  scroll.itemResultScrollPos = clampScroll(bar.scrollY, contentHeight - PANE_HEIGHT);
}

const clampScroll = (position: number, hidden: number): number =>
  Math.max(0, Math.min(position, hidden));

function moveBar(input: GameScreenInput, contentHeight: number): void {
  const { mouseX, mouseY, canvasHeight, chatOrigin, drag } = input;
  const left = chatOrigin?.x ?? 0;
  const top = chatOrigin ? chatOrigin.y + 10 : canvasHeight - 155;
  const zone = mouseX - left - ZONE_X;
  if (zone <= 0 || zone >= ZONE_WIDTH || mouseY <= top - ZONE_ABOVE) return;
  scrollInterfaceInput(
    drag,
    left + BAR_X,
    PANE_HEIGHT,
    mouseX,
    mouseY - top,
    bar,
    0,
    contentHeight,
  );
}
