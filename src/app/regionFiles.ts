// All that a region is built from: the files of its map squares and the models of their locs. Each is
// read as soon as it arrives, so that little is left to do once the last one has.
import type { Ar5 } from "../cache/Ar5";
import { LocDecodeError } from "../map/locFile";
import { NO_MAP_FILE } from "../map/mapIndex";
import type { MapSquare, Missing } from "../map/mapStages";
import { takesLocs } from "../map/placedLocs";
import { regionPatch } from "../map/regionPatches";
import { SquareContents } from "../map/squareContents";
import { TerrainDecodeError } from "../map/terrain";
import type { Arrival, ArrivalArchive, Arrivals } from "./Arrivals";
import { type RegionLayout, squareOffset } from "./regionAssembly";

export type SquareFile = "map" | "loc";
export type MapArchive = ArrivalArchive &
  Pick<Ar5, "getFile" | "isReady" | "groupExists" | "groupProgress">;

/** Where the squares of an instanced region count as lying: they may come to lie anywhere. */
const RECONSTRUCT_OFFSET = { offsetX: 10, offsetY: 10 };
const KEY_WORDS = 4;

interface RegionFilePorts {
  readonly arrivals: Arrivals;
  archive(varn: boolean): MapArchive | undefined;
  /** Whether a loc could be drawn at once; asking sends for what it lacks. */
  locReady(id: number, dataType: number): boolean;
  onError(text: string): void;
}

export class RegionFiles {
  readonly layout: RegionLayout;
  /** Counts what has come. */
  arrived = 0;
  private readonly contents: SquareContents;
  private readonly ports: RegionFilePorts;
  /** For each square the locs whose models are still missing. */
  private readonly awaited = new Map<number, readonly number[]>();

  constructor(
    squares: readonly MapSquare[],
    baseX: number,
    baseY: number,
    chunks: Int32Array | null,
    ports: RegionFilePorts,
  ) {
    this.contents = new SquareContents(squares, chunks !== null);
    this.layout = { squares, contents: this.contents, baseX, baseY, chunks };
    this.ports = ports;
  }

  /** Keeps what was read for the region before: who walks on finds most of its squares again. */
  keepFrom({ layout, contents }: RegionFiles): void {
    // Locs of instanced regions are read in another way.
    if ((layout.chunks === null) !== (this.layout.chunks === null)) return;
    for (const square of this.layout.squares) {
      const known = layout.squares.find((other) => haveSameFiles(square, other));
      if (!known) continue;
      this.contents.share(square.region, contents);
      square.mapData = known.mapData;
      square.locData = known.locData;
    }
  }

  /** Asks for everything that isn't there yet, so that all downloads start at once. */
  askForMissing(): Missing {
    const missing: Missing = { late: 0, damaged: 0 };
    const isMissing = (arrival: Arrival): boolean => {
      if (arrival === "there") return false;
      missing[arrival]++;
      return true;
    };
    for (const square of this.layout.squares) {
      isMissing(this.askForMap(square));
      if (isMissing(this.askForLocs(square))) continue;
      const { region, dataType } = square;
      const wanted = this.awaited.get(region) ?? this.locsInScene(square);
      const awaited = wanted.filter((id) => !this.ports.locReady(id, dataType));
      missing.late += awaited.length;
      this.arrived += wanted.length - awaited.length;
      this.awaited.set(region, awaited);
    }
    return missing;
  }

  /** Whether everything that a square needs is there. */
  isWhole({ region, mapFileId, locFileId, mapData, locData }: MapSquare): boolean {
    const hasFiles =
      (mapFileId === NO_MAP_FILE || mapData !== null) &&
      (locFileId === NO_MAP_FILE || locData !== null);
    return hasFiles && this.landLoaded(region) !== false;
  }

  /** Whether all of a square's locs could be drawn; null until that is known. */
  landLoaded(region: number): boolean | null {
    const awaited = this.awaited.get(region);
    return awaited ? awaited.length === 0 : null;
  }

  /** Why a file couldn't be read. */
  error(region: number, file: SquareFile): string | null {
    const error = this.ports.arrivals.error(nameOf(region, file));
    return error === null ? null : String(error);
  }

  private askForMap(square: MapSquare): Arrival {
    if (square.mapData !== null) return "there";
    return this.ask(square, "map", square.mapFileId, (data) => {
      this.contents.takeTerrain(square.region, data);
      square.mapData = data;
    });
  }

  private askForLocs(square: MapSquare): Arrival {
    if (square.locData !== null) return "there";
    return this.ask(square, "loc", square.locFileId, (read) => {
      const data = regionPatch(square.region) ?? read;
      this.contents.takeLocs(square.region, data);
      square.locData = data;
    });
  }

  private ask(
    { region, varn, keys }: MapSquare,
    file: SquareFile,
    group: number,
    take: (data: Uint8Array) => void,
  ): Arrival {
    if (group === NO_MAP_FILE) return "there";
    const { arrivals, onError } = this.ports;
    const archive = this.ports.archive(varn);
    if (!archive) return "late";
    const key = file === "loc" && keys.length === KEY_WORDS ? keys : null;
    return arrivals.take(nameOf(region, file), archive, group, () => {
      try {
        const data = archive.getFile(group, 0, key);
        if (data === null) throw new Error(`group ${group} is empty`);
        take(data);
        this.arrived++;
      } catch (error) {
        const isRead = error instanceof TerrainDecodeError || error instanceof LocDecodeError;
        const what = isRead
          ? `Bad Region: ${region} —`
          : `region ${region} ${file} fetch failed (${keys.length} keys):`;
        onError(`${what} ${error}`);
        throw error;
      }
    });
  }

  private locsInScene(square: MapSquare): readonly number[] {
    const { layout, contents } = this;
    const { offsetX, offsetY } =
      layout.chunks === null ? squareOffset(layout, square) : RECONSTRUCT_OFFSET;
    const inScene = (contents.locs(square.region) ?? []).filter(({ x, y }) =>
      takesLocs(x + offsetX, y + offsetY),
    );
    return [...new Set(inScene.map(({ id }) => id))];
  }
}

/** An empty square is the same in every edition. */
export const haveSameFiles = (one: MapSquare, other: MapSquare): boolean =>
  one.region === other.region &&
  one.mapFileId === other.mapFileId &&
  one.locFileId === other.locFileId &&
  (one.dataType === other.dataType || isEmpty(one));

const isEmpty = ({ mapFileId, locFileId }: MapSquare): boolean =>
  mapFileId === NO_MAP_FILE && locFileId === NO_MAP_FILE;

const nameOf = (region: number, file: SquareFile): string => `${file} ${region}`;
