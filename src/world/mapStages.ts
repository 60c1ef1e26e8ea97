// The stages of a region's load. A load never blocks: each tick asks for every file that is still missing,
// which starts its download, and the first tick that misses nothing builds the region.
import { NO_MAP_FILE, type ResolvedSquare } from "./mapIndex";

const MAPS_IDLE = 0;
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

export interface MapLoadState {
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
});

export interface MapStages {
  /** Answers whether the load was completed. */
  checkMapsLoading(): boolean;
  drawLoadingMessage?(): void;
  renderMinimap?(plane: number): void;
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
    stages.renderMinimap?.(state.plane);
    state.lastKnownPlane = state.plane;
  }
}

export type SquareFile = "map" | "loc";

export interface CheckMapsStages {
  /** Both answer null while the file is on its way, and throw for one that can't be read. */
  fetchMapFile(square: MapSquare): Uint8Array | null;
  fetchLocFile(square: MapSquare): Uint8Array | null;
  /** The file that stands in for the square's own loc file. */
  regionPatch(region: number): Uint8Array | null;
  /** Whether all that the square's loc file places can be drawn. */
  landLoaded(square: MapSquare): boolean;
  loadRegion(): void;
  sendMapsLoaded(): void;
  onFetchError(square: MapSquare, file: SquareFile, error: unknown): void;
}

/**
 * Asks for all that is missing, and builds the region once nothing is. A file that can't be read is asked
 * for again, but holds nobody up.
 */
export function checkMapsLoading(state: MapLoadState, stages: CheckMapsStages): boolean {
  let isComplete = true;
  for (const square of state.squares) {
    const hasMap = fetchOnce(square, "map", stages);
    const hasLocs = fetchOnce(square, "loc", stages);
    isComplete &&= hasMap && hasLocs;
  }
  if (!isComplete) return false;

  // Every square is asked, so that all downloads start at once.
  for (const square of state.squares) {
    if (square.locData !== null && !stages.landLoaded(square)) isComplete = false;
  }
  if (!isComplete || state.loadingMap) return false;

  state.mapsLoadingStage = MAPS_READY;
  state.loadedPlane = state.plane;
  stages.loadRegion();
  if (state.loggedIn) stages.sendMapsLoaded();
  return true;
}

/** Answers false while the file is on its way. */
function fetchOnce(square: MapSquare, file: SquareFile, stages: CheckMapsStages): boolean {
  try {
    if (file === "map") {
      if (square.mapData !== null || square.mapFileId === NO_MAP_FILE) return true;
      square.mapData = stages.fetchMapFile(square);
      return square.mapData !== null;
    }
    if (square.locData !== null || square.locFileId === NO_MAP_FILE) return true;
    const fetched = stages.fetchLocFile(square);
    square.locData = stages.regionPatch(square.region) ?? fetched;
    return fetched !== null;
  } catch (error) {
    stages.onFetchError(square, file, error);
    return true;
  }
}
