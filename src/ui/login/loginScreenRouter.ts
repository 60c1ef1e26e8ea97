// Chooses what the login screen shows in a frame.

interface LoginScreenState {
  readonly lobbyOpen: boolean;
  readonly isLoading: boolean;
}

export interface FadeResult {
  readonly fadeValue: number;
  /** Where the art starts on the raster. */
  readonly originX: number;
  readonly originY: number;
}

interface LoginScreenStages {
  lobbyScreen?(): void;
  initDrawingArea?(): void;
  loadingScreen?(): void;
  fadeIn?(): FadeResult | undefined;
  form?(originX: number, originY: number): void;
}

export type LoginScreenArm = "lobby" | "loading" | "fade" | "form";

/** The form appears once the screen has faded in this far. */
const FORM_FADE_THRESHOLD = 255;

/** Draws a frame and answers what it showed. */
export function drawLoginScreen(
  state: LoginScreenState,
  stages: LoginScreenStages,
): LoginScreenArm {
  if (state.lobbyOpen) {
    stages.lobbyScreen?.();
    return "lobby";
  }
  stages.initDrawingArea?.();
  if (state.isLoading) {
    stages.loadingScreen?.();
    return "loading";
  }
  const fade = stages.fadeIn?.();
  if (!fade || fade.fadeValue < FORM_FADE_THRESHOLD) return "fade";
  stages.form?.(fade.originX, fade.originY);
  return "form";
}
