// The game's screen in one frame: a fullscreen interface, or the world with all that is around it. Every
// frame draws everything anew, so the requests to redraw a part only have to be taken.
import {
  type ChatBarInput,
  type ChatPaneScroll,
  scrollChatLines,
  scrollItemResults,
} from "../chat/chatScrollbar";
import type { Widget } from "../components/widget";
import type { InterfaceStackState } from "../state/interfaceStack";
import { InputDialog } from "../state/prompts";
import { finishWorldFrame, type HostScreen } from "./hostScreen";

const NONE = -1;

export interface GameScreenState {
  readonly stack: InterfaceStackState;
  readonly scroll: ChatPaneScroll;
  readonly mapsReady: boolean;
  /** Ticks since the last frame. */
  readonly cycleTimer: number;
  readonly menu: { readonly open: boolean };
  readonly host?: HostScreen;
}

export interface GameScreenStages {
  interfaceAnimation(cycles: number, interfaceId: number): void;
  drawFullscreenInterface(widget: Widget): void;
  drawTooltip(): void;
  drawMenu(): void;
  renderWorld(): void;
}

export interface GameScreenInput extends ChatBarInput {
  widget(id: number): Widget | null;
}

/** Whether a fullscreen interface stands in the world's place. */
export const showsFullscreen = ({
  stack,
  mapsReady,
}: Pick<GameScreenState, "stack" | "mapsReady">): boolean =>
  stack.fullscreenInterfaceId !== NONE && mapsReady;

export function drawGameScreen(
  state: GameScreenState,
  stages: GameScreenStages,
  input: GameScreenInput,
): void {
  const { host, stack, mapsReady } = state;
  if (showsFullscreen(state)) {
    drawFullscreen(state, stages, input);
    return;
  }
  stack.needDrawTabArea = false;
  stack.inputTaken = false;

  const { invOverlayInterfaceId, backDialogId, inputDialogState } = stack;
  if (invOverlayInterfaceId !== NONE) {
    stages.interfaceAnimation(state.cycleTimer, invOverlayInterfaceId);
  }
  if (backDialogId !== NONE) stages.interfaceAnimation(state.cycleTimer, backDialogId);
  else if (inputDialogState === InputDialog.ITEM_SEARCH) scrollItemResults(state.scroll, input);
  else scrollChatLines(state.scroll, input);
  if (mapsReady) stages.renderWorld();
  if (host) finishWorldFrame(host, stack, state.cycleTimer);
  stack.tabAreaAltered = false;
}

function drawFullscreen(
  state: GameScreenState,
  stages: GameScreenStages,
  input: GameScreenInput,
): void {
  if (state.host) state.host.welcomeScreenRaised = true;
  const { fullscreenInterfaceId } = state.stack;
  stages.interfaceAnimation(state.cycleTimer, fullscreenInterfaceId);
  const widget = input.widget(fullscreenInterfaceId);
  if (widget) {
    takeFullscreenSize(widget);
    stages.drawFullscreenInterface(widget);
  }
  if (state.menu.open) stages.drawMenu();
  else stages.drawTooltip();
}

/** Most interfaces have one size for all places. */
function takeFullscreenSize(widget: Widget): void {
  if (widget.fullScreenWidth > 0) widget.width = widget.fullScreenWidth;
  if (widget.fullScreenHeight > 0) widget.height = widget.fullScreenHeight;
}
