// The stages of a region's load. A load never blocks: each tick asks for all that is still missing, which
// starts its download, and the first tick that misses nothing builds the region.
import type { ResolvedSquare } from "./mapIndex";

export const MAPS_IDLE = 0;
export const MAPS_LOADING = 1;
export const MAPS_READY = 2;

/** A map square of the region that is loaded or on its way. */
export interface MapSquare extends ResolvedSquare {
  readonly dataType: number;
  /** The key of its loc file. */
  readonly keys: readonly number[];
  /** Its files, null until they have arrived. */
  mapData: Uint8Array | null;
  locData: Uint8Array | null;
}

interface MapLoadState {
  /** Whether only one plane is loaded at a time. */
  lowMem: boolean;
  mapsLoadingStage: number;
  plane: number;
  /** The plane at the last completed load. */
  loadedPlane: number;
  lastKnownPlane: number;
  squares: readonly MapSquare[];
  /** Holds the load back though nothing is missing. */
  loadingMap: boolean;
  loggedIn: boolean;
  /** How much was missing at the last check, and for how many checks it has been as much. */
  missing: number;
  idleChecks: number;
}

export const newMapLoadState = (squares: readonly MapSquare[]): MapLoadState => ({
  lowMem: false,
  mapsLoadingStage: MAPS_IDLE,
  plane: 0,
  loadedPlane: -1,
  lastKnownPlane: -1,
  squares,
  loadingMap: false,
  loggedIn: false,
  missing: 0,
  idleChecks: 0,
});

interface MapStages {
  /** Answers whether the load was completed. */
  checkMapsLoading(): boolean;
  drawLoadingMessage?(): void;
  /** The player has come to another plane of the region. */
  changePlane(): void;
}

/** One tick of the load. It may take as long as its downloads do. */
export function processMaps(state: MapLoadState, stages: MapStages): void {
  if (state.lowMem && state.mapsLoadingStage === MAPS_READY && state.loadedPlane !== state.plane) {
    state.mapsLoadingStage = MAPS_LOADING;
  }
  if (state.mapsLoadingStage === MAPS_LOADING) {
    stages.drawLoadingMessage?.();
    stages.checkMapsLoading();
  }
  if (state.mapsLoadingStage === MAPS_READY && state.plane !== state.lastKnownPlane) {
    stages.changePlane();
    state.lastKnownPlane = state.plane;
  }
}

/** How much a region still needs. */
export interface Missing {
  late: number;
  /** Not worth waiting for. */
  damaged: number;
}

interface CheckMapsStages {
  /** Asks for all that isn't there yet. */
  askForMissing(): Readonly<Missing>;
  /** Whether the tick has time left to build the region. */
  hasTime(): boolean;
  loadRegion(): void;
  sendMapsLoaded(): void;
}

/** About 20 seconds without anything new: what hasn't come by then may never come. */
const PATIENCE_CHECKS = 1000;

/** Builds the region once nothing more is to be expected; answers whether it did. */
export function checkMapsLoading(state: MapLoadState, stages: CheckMapsStages): boolean {
  const { late, damaged } = stages.askForMissing();
  const isSame = state.missing === late + damaged;
  state.idleChecks = isSame ? state.idleChecks + 1 : 0;
  state.missing = late + damaged;
  // There may be so much to ask for that no tick ever has time left.
  const isWorthWaiting = state.idleChecks < PATIENCE_CHECKS && (late > 0 || !stages.hasTime());
  if (isWorthWaiting || state.loadingMap) return false;

  state.mapsLoadingStage = MAPS_READY;
  state.loadedPlane = state.plane;
  stages.loadRegion();
  if (state.loggedIn) stages.sendMapsLoaded();
  return true;
}
