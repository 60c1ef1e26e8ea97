// Says where each file of a region stands while it loads, and in one sentence what the load waits for.
import type { Ar5 } from "../cache/Ar5";
import { NO_MAP_FILE, regionSquareX, regionSquareY } from "../map/mapIndex";
import type { MapSquare } from "../map/mapStages";
import type { SquareFile } from "./regionFiles";

/**
 * Works as a pure query: describeLoad asks the load's callbacks about each square, describeSlot
 * turns the answers for its map and loc file into one state each, and blockingReason picks a
 * single sentence from the finished pictures. Nothing is kept between calls, so each result is a
 * snapshot. The state strings serve both as tags to compare and as text, since formatSlot prints
 * some of them unchanged.
 */
const SLOT_NOT_NEEDED = "not-needed";
const SLOT_DECODED = "decoded";
const SLOT_FAILED = "failed";
const SLOT_TABLE_PENDING = "table-pending";
const SLOT_ABSENT = "absent";
const SLOT_DOWNLOADING = "downloading";

type SlotState =
  | typeof SLOT_NOT_NEEDED
  | typeof SLOT_DECODED
  | typeof SLOT_FAILED
  | typeof SLOT_TABLE_PENDING
  | typeof SLOT_ABSENT
  | typeof SLOT_DOWNLOADING;

/** One file of a square. */
interface SquareSlot {
  readonly state: SlotState;
  readonly group: number;
  /** From 0 to 100. */
  readonly progress: number;
  /**
   * Length of the data in hand, 0 as long as there is none.
   */
  readonly bytes: number;
  /**
   * Null in every state but failed.
   */
  readonly error: string | null;
}

interface SquarePicture {
  readonly region: number;
  readonly squareX: number;
  readonly squareY: number;
  readonly varn: boolean;
  readonly dataType: number;
  readonly keyWords: number;
  readonly map: SquareSlot;
  readonly loc: SquareSlot;
  /** Whether all of its locs could be drawn; null until that has been asked. */
  readonly landLoaded: boolean | null;
  /** Its ground is in the scene. */
  readonly placed: boolean;
}

export interface MapDiagnostics {
  readonly squares: readonly SquarePicture[];
  /**
   * Squares with neither file outstanding. A failed file counts as settled, so this can reach the
   * total although something is broken.
   */
  readonly settled: number;
  readonly total: number;
  readonly reason: string;
}

type SlotArchive = Pick<Ar5, "isReady" | "groupExists" | "groupProgress">;

/**
 * The order of the checks decides the state. A file that isn't needed comes first, then data in
 * hand, which outranks an error reported for the same file; the archive's table is consulted last.
 * With no data, no error, a ready table that has the group and a progress of 40, the slot is
 * downloading at 40.
 */
function describeSlot(
  archive: SlotArchive | undefined,
  group: number,
  data: Uint8Array | null,
  error: string | null,
): SquareSlot {
  const slot = (state: SlotState, progress: number): SquareSlot => ({
    state,
    group,
    progress,
    bytes: data?.length ?? 0,
    error: state === SLOT_FAILED ? error : null,
  });
  if (group === NO_MAP_FILE) return slot(SLOT_NOT_NEEDED, 100);
  if (data !== null) return slot(SLOT_DECODED, 100);
  // Read before the error check so that a failed slot keeps the progress it had reached; without
  // an archive it is 0.
  const progress = archive?.groupProgress(group) ?? 0;
  if (error !== null) return slot(SLOT_FAILED, progress);
  // An archive that isn't there counts as one whose table is pending. This must precede
  // groupExists, or a group would be called absent before the table could tell.
  if (!archive?.isReady()) return slot(SLOT_TABLE_PENDING, 0);
  return archive.groupExists(group) ? slot(SLOT_DOWNLOADING, progress) : slot(SLOT_ABSENT, 0);
}

interface LoadPicture {
  archive(varn: boolean): SlotArchive | undefined;
  /** Why a file couldn't be read. */
  error(region: number, file: SquareFile): string | null;
  landLoaded(region: number): boolean | null;
  placed(region: number): boolean;
  readonly loadingMap: boolean;
  readonly ready: boolean;
}

export function describeLoad(squares: readonly MapSquare[], load: LoadPicture): MapDiagnostics {
  const pictures = squares.map((square): SquarePicture => {
    const { region, varn, dataType, keys, mapFileId, locFileId, mapData, locData } = square;
    const archive = load.archive(varn);
    return {
      region,
      ...squareCoords(region),
      varn,
      dataType,
      keyWords: keys.length,
      map: describeSlot(archive, mapFileId, mapData, load.error(region, "map")),
      loc: describeSlot(archive, locFileId, locData, load.error(region, "loc")),
      landLoaded: load.landLoaded(region),
      placed: load.placed(region),
    };
  });
  return {
    squares: pictures,
    settled: pictures.filter(({ map, loc }) => !isOutstanding(map) && !isOutstanding(loc)).length,
    total: pictures.length,
    reason: blockingReason(pictures, load.loadingMap, load.ready),
  };
}

/**
 * An absent group is outstanding too, so its square never settles while that state lasts. Of three
 * squares, one decoded, one with a failed loc and one with an absent map, two are settled.
 */
const OUTSTANDING: readonly SlotState[] = [SLOT_TABLE_PENDING, SLOT_DOWNLOADING, SLOT_ABSENT];
const isOutstanding = ({ state }: SquareSlot): boolean => OUTSTANDING.includes(state);

export const squareCoords = (region: number) => ({
  squareX: regionSquareX(region),
  squareY: regionSquareY(region),
});

export const mapArchiveName = (varn: boolean) => (varn ? "maps_vn" : "maps_742");

export function formatSquare(square: SquarePicture): string {
  const { region, squareX, squareY, varn, dataType, keyWords, landLoaded, placed } = square;
  const land = landLoaded === null ? "-" : landLoaded ? "ok" : "waiting";
  return [
    `  region ${region} (${squareX},${squareY}) ${mapArchiveName(varn)} type ${dataType} keys ${keyWords}`,
    formatSlot("map", square.map),
    formatSlot("loc", square.loc),
    `land ${land}`,
    placed ? "in scene" : "not placed",
  ].join(" · ");
}

/**
 * The last line serves the three outstanding states and prints the state's own text, as in "map
 * 812 downloading 40%".
 */
function formatSlot(name: string, { state, group, bytes, error, progress }: SquareSlot): string {
  if (state === SLOT_NOT_NEEDED) return `${name} none`;
  if (state === SLOT_DECODED) return `${name} ${group} ok ${bytes}b`;
  if (state === SLOT_FAILED) return `${name} ${group} FAILED ${error}`;
  return `${name} ${group} ${state} ${progress}%`;
}

/**
 * The first condition that holds wins, so the order ranks the causes: absent groups come before a
 * pending table and running downloads, because waiting doesn't cure them. Failures never become
 * the reason themselves and are only appended as a note.
 */
function blockingReason(
  squares: readonly SquarePicture[],
  loadingMap: boolean,
  ready: boolean,
): string {
  const list = (picked: readonly SquarePicture[]) =>
    picked.map(({ squareX, squareY }) => `${squareX},${squareY}`).join(" ");
  // A square counts once even if both its files are in the state, but it can turn up under two
  // different states.
  const having = (state: SlotState) =>
    squares.filter(({ map, loc }) => map.state === state || loc.state === state);
  const failed = having(SLOT_FAILED);
  const note =
    failed.length === 0 ? "" : ` (${failed.length} square(s) failed to decode: ${list(failed)})`;

  if (ready) return `ready${note}`;
  if (squares.length === 0) return "no region packet yet — nothing to load";
  const absent = having(SLOT_ABSENT);
  if (absent.length > 0) {
    return `${absent.length} square(s) name a group the archive table does not contain — this cannot resolve by waiting: ${list(absent)}${note}`;
  }
  const pending = having(SLOT_TABLE_PENDING);
  if (pending.length > 0) {
    return `the map archive table has not downloaded yet (${pending.length} square(s) waiting)${note}`;
  }
  const downloading = having(SLOT_DOWNLOADING);
  if (downloading.length > 0) {
    return `${downloading.length} square(s) still downloading: ${list(downloading)}${note}`;
  }
  // Only an explicit false counts; null means the question hasn't been asked yet.
  const waiting = squares.filter(({ landLoaded }) => landLoaded === false);
  if (waiting.length > 0) {
    return `${waiting.length} square(s) fetched but landLoaded is still false: ${list(waiting)}${note}`;
  }
  if (loadingMap) return `every square is in hand but loadingMap is still set${note}`;
  return "every square is in hand and no gate is unmet — the next tick should complete the load";
}
