import type { DrawRouterState } from "../src/client/drawRouter";

/** Counters and flags of the running page, written by its ticks and draws. */
export interface Running {
  /** Ticks since the page started; a gap between started and finished says that some threw. */
  ticks: number;
  ticksStarted: number;
  ticksFinished: number;
  /** Ticks of the logged-in client. */
  logicTicks: number;
  frames: number;
  framesDrawn: number;
  framesPresented: number;
  /** Ticks in a row in which the load failed. */
  failedLoads: number;
  /** The end of the load has been acted on. */
  loadSeen: boolean;
  readonly router: DrawRouterState;
  /** What the player's last click was taken for, and where it was. */
  readonly lastInput: { target: string; x: number; y: number };
  /** The walks over the minimap that the last frame knew of. */
  minimapWalks: number;
}

export const newRunning = (gameState: number): Running => ({
  ticks: 0,
  ticksStarted: 0,
  ticksFinished: 0,
  logicTicks: 0,
  frames: 0,
  framesDrawn: 0,
  framesPresented: 0,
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
  lastInput: { target: "none", x: -1, y: -1 },
  minimapWalks: 0,
});
