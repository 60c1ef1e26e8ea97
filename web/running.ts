import type { DrawRouterState, ScreenName } from "../src/client/drawRouter";
import type { MouseSample } from "../src/input/MouseState";

/** What the player's last input was taken for. */
type InputTarget = "none" | "world" | "world-request" | "widget" | "minimap" | "tab" | "chat";

/** Counters and flags of the running page, written by its ticks and draws. */
export interface Running {
  /** Ticks since the page started; a gap between started and finished says that some threw. */
  ticks: number;
  ticksStarted: number;
  ticksFinished: number;
  /** Ticks of the logged-in client. */
  logicTicks: number;
  /** Those among them in which locs could change. */
  openSceneTicks: number;
  frames: number;
  framesDrawn: number;
  framesPresented: number;
  worldDraws: number;
  fullscreenDraws: number;
  menuDraws: number;
  /** Ticks in a row in which the load failed. */
  failedLoads: number;
  /** The end of the load has been acted on. */
  loadSeen: boolean;
  readonly router: DrawRouterState;
  /** The screen of the last frame. */
  screen: ScreenName | "error";
  /** What the player's last click was taken for, and where it was. */
  readonly lastInput: { target: InputTarget; x: number; y: number };
  /** The rows of the menu that were run, and the last one. */
  menuActions: number;
  lastMenuOpcode: number;
  lastMenuAction: string | null;
  failedPrayers: number;
  /** Developers see where the player is, and where the phone's panels are. */
  debugText: boolean;
  mobileLayoutDebug: boolean;
  /** The walks over the minimap that the last frame knew of. */
  minimapWalks: number;
}

export const newRunning = (gameState: number, debugText: boolean): Running => ({
  ticks: 0,
  ticksStarted: 0,
  ticksFinished: 0,
  logicTicks: 0,
  openSceneTicks: 0,
  frames: 0,
  framesDrawn: 0,
  framesPresented: 0,
  worldDraws: 0,
  fullscreenDraws: 0,
  menuDraws: 0,
  failedLoads: 0,
  loadSeen: false,
  router: {
    loadingError: false,
    genericLoadingError: false,
    isLoading: false,
    loggedIn: false,
    lobbyOpen: false,
    gameState,
    drawCycle: 0,
  },
  screen: "login",
  lastInput: { target: "none", x: -1, y: -1 },
  menuActions: 0,
  lastMenuOpcode: -1,
  lastMenuAction: null,
  failedPrayers: 0,
  debugText,
  mobileLayoutDebug: false,
  minimapWalks: 0,
});

export function recordInput(
  { lastInput }: Pick<Running, "lastInput">,
  target: InputTarget,
  { clickX, clickY }: Readonly<MouseSample>,
): void {
  lastInput.target = target;
  lastInput.x = clickX;
  lastInput.y = clickY;
}
