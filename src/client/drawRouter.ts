// Picks the screen of a frame and draws it through the stages that its host supplies.

export interface DrawRouterState {
  loadingError: boolean;
  genericLoadingError: boolean;
  isLoading: boolean;
  loggedIn: boolean;
  lobbyOpen: boolean;
  gameState: number;
  /** Frames drawn, wrapping at 32 bits. */
  drawCycle: number;
}

/** Each stage is optional; one that is missing draws nothing. */
export interface DrawStages {
  errorScreen?(): void;
  sound?(): void;
  hostFrame?(): void;
  updateCamera?(): void;
  gameScreen?(): void;
  lobbyScreen?(): void;
  loginScreen?(): void;
  present?(): void;
  /** Takes what the screen throws. */
  report?(error: unknown): void;
}

/** The ticks for which the mouse has dragged a scroll bar since the last frame. */
export interface HeldMouse {
  mouseHeld: number;
}

export type ScreenName = "game" | "lobby" | "login";

function chooseScreen(state: DrawRouterState): ScreenName {
  if (state.isLoading) return "login";
  if (state.loggedIn) return "game";
  return state.lobbyOpen ? "lobby" : "login";
}

/** Draws one frame and answers what it showed. A screen that throws is reported and not presented. */
export function runDraw(
  state: DrawRouterState,
  stages: DrawStages,
  held: HeldMouse,
  _fullRedraw: boolean,
): ScreenName | "error" {
  if (state.loadingError || state.genericLoadingError) {
    stages.errorScreen?.();
    return "error";
  }
  stages.sound?.();
  stages.hostFrame?.();
  stages.updateCamera?.();
  const screen = chooseScreen(state);
  try {
    state.drawCycle = (state.drawCycle + 1) | 0;
    drawScreen(screen, stages);
    held.mouseHeld = 0;
    if (state.gameState > 0) stages.present?.();
  } catch (error) {
    stages.report?.(error);
  }
  return screen;
}

function drawScreen(screen: ScreenName, stages: DrawStages): void {
  switch (screen) {
    case "game":
      stages.gameScreen?.();
      break;
    case "lobby":
      stages.lobbyScreen?.();
      break;
    case "login":
      stages.loginScreen?.();
      break;
  }
}
