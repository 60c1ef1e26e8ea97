// One pass over the player's input in each tick of the running game. It decides who is asked, and in which
// order; the stages do the rest, and one that the host hasn't got is left out.
import { MouseButton, type MouseState } from "../../input/MouseState";
import type { ScenePicking } from "../../scene/frame/scenePicking";
import type { ChatViewState } from "../chat/chatView";
import type { ScrollDrag } from "../components/scrollInput";
import type { Menu } from "../menu/menu";
import { DragSurface, type MenuClickState } from "./menuClick";

export interface InteractionState {
  readonly mouse: Pick<MouseState, "sampled" | "consumeClick">;
  readonly menu: Pick<Menu, "open">;
  readonly drag: Pick<MenuClickState, "activeInterfaceType">;
  readonly picking: Pick<ScenePicking, "clickedTileX">;
  readonly scroll: ScrollDrag;
  readonly chatView: Pick<ChatViewState, "dialoguePrompt" | "quickChat">;
  readonly mapsReady: boolean;
}

export interface InteractionStages {
  /** Moves a drag on, or ends it. */
  dragRelease?(): void;
  /** Walks to the tile that the last frame has found. */
  clickedTile?(): void;
  /** Answers whether the click is used up, as does the next one. */
  menuClick?(): boolean;
  /** The buttons of a phone's screen. */
  mobileChrome?(): boolean;
  minimapClick?(): void;
  tabAreaClick?(): void;
  chatModeClick?(): void;
  minimapHovers?(): void;
  /** The ready-made lines in place of the chat. */
  quickChatArea?(): void;
  mapAreaMouse?(): void;
  updateCamera?(): void;
  manageTextInput?(): void;
  /** Builds the menu for the next tick's click. */
  rightClick?(): void;
  wheelTeleport?(): void;
}

export function processInteraction(state: InteractionState, stages: InteractionStages): void {
  const { chatView, drag, menu, mouse, picking, scroll } = state;
  const { clickMode2, clickMode3 } = mouse.sampled;
  const clicked = clickMode3 === MouseButton.Left;
  if (drag.activeInterfaceType !== DragSurface.None) stages.dragRelease?.();
  if (picking.clickedTileX !== -1) stages.clickedTile?.();
  if (clicked && chatView.dialoguePrompt !== null) {
    chatView.dialoguePrompt = null;
    mouse.consumeClick();
  }

  const boxWasOpen = menu.open;
  const linesWereOpen = chatView.quickChat.open;
  const isUsed = stages.menuClick?.() ?? false;
  // What lies under the box must not be pressed as well.
  if (boxWasOpen) mouse.consumeClick();
  if (!isUsed && !stages.mobileChrome?.()) {
    stages.minimapClick?.();
    stages.tabAreaClick?.();
    stages.chatModeClick?.();
    stages.minimapHovers?.();
    // The click that opens them mustn't say one as well.
    if (linesWereOpen) stages.quickChatArea?.();
    stages.mapAreaMouse?.();
  }
  // A click counts for the scrollbars even when it was used.
  if (clicked || clickMode2 === MouseButton.Left) scroll.mouseHeld++;
  if (state.mapsReady) {
    stages.updateCamera?.();
    stages.manageTextInput?.();
  }
  if (!menu.open) stages.rightClick?.();
  stages.wheelTeleport?.();
}
