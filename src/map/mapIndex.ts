// Finds the two files of a map square, its terrain and its locs, in the map archive of the edition
// that the server names for it.
import type { ByteBuf } from "../io/ByteBuf";
import { LEGACY_REGION_ID_LIST } from "./generated/regionSets";

/** The edition that a square comes from, as region packets give it. */
export const MapDataType = { VARN: 0, HM667: 1, HM742: 2 } as const;

const MAP_FILE_TERRAIN = 0;
const MAP_FILE_LOCS = 1;
type MapFileType = typeof MAP_FILE_TERRAIN | typeof MAP_FILE_LOCS;

/** The group id of a file that a square doesn't have. */
export const NO_MAP_FILE = -1;

/** Three columns: a region id, and the groups of its terrain file and its loc file. */
interface MapIndexTable {
  readonly regions: Int32Array;
  readonly maps: Int32Array;
  readonly lands: Int32Array;
}

export interface MapIndex {
  readonly hm667: MapIndexTable;
  readonly hm742: MapIndexTable;
}

export interface MapArchives {
  /** The group that the vintage map archive lists under a name, or -1. */
  varnGroupId(name: string): number;
  /** Whether the vintage (`varn`) or the middle-era map archive holds a group. */
  groupExists(varn: boolean, group: number): boolean;
}

export interface ResolvedSquare {
  readonly region: number;
  readonly mapFileId: number;
  readonly locFileId: number;
  /** Both files are in the vintage map archive. */
  readonly varn: boolean;
}

class MapIndexError extends Error {
  override readonly name = "MapIndexError";
}

const ROW_BYTES = 6;

function decodeTable(buf: ByteBuf): MapIndexTable {
  const count = buf.readUShort();
  const held = buf.capacity - buf.pos;
  if (held < count * ROW_BYTES) {
    throw new MapIndexError(`${count} map index rows need ${count * ROW_BYTES} bytes, not ${held}`);
  }
  const regions = new Int32Array(count);
  const maps = new Int32Array(count);
  const lands = new Int32Array(count);
  for (let row = 0; row < count; row++) {
    regions[row] = buf.readUShort();
    maps[row] = buf.readUShort();
    lands[row] = buf.readUShort();
  }
  return { regions, maps, lands };
}

/** Vintage squares are found by name, so of their index only the leading count is read. */
export function decodeMapIndex(varn: ByteBuf, data667: ByteBuf, data742: ByteBuf): MapIndex {
  varn.readUShort();
  return { hm667: decodeTable(data667), hm742: decodeTable(data742) };
}

export const regionId = (squareX: number, squareY: number): number => (squareX << 8) + squareY;
export const regionSquareX = (id: number): number => id >> 8;
export const regionSquareY = (id: number): number => id & 0xff;

const LEGACY_REGIONS: ReadonlySet<number> = new Set(LEGACY_REGION_ID_LIST);

/** Whether a square's terrain file is in the older form, with one-byte opcodes and overlay ids. */
export const isLegacyRegion = (id: number): boolean => LEGACY_REGIONS.has(id);

/** The group of one file of a square, or -1. */
function mapFileId(
  index: MapIndex,
  type: MapFileType,
  squareX: number,
  squareY: number,
  varn: boolean,
  modern: boolean,
  nameLookup: (name: string) => number,
): number {
  if (varn) return nameLookup(`${type === MAP_FILE_TERRAIN ? "m" : "l"}${squareX}_${squareY}`);
  const table = modern ? index.hm742 : index.hm667;
  const row = table.regions.indexOf(regionId(squareX, squareY));
  if (row < 0) return NO_MAP_FILE;
  return type === MAP_FILE_TERRAIN ? table.maps[row] : table.lands[row];
}

const isStartAreaExclusion = (squareX: number, squareY: number): boolean =>
  squareY === 49 ||
  squareY === 147 ||
  squareY === 149 ||
  squareX === 50 ||
  (squareX === 49 && squareY === 47);

export function resolveSquare(
  index: MapIndex,
  archives: MapArchives,
  region: number,
  dataType: number,
  inStartArea = false,
): ResolvedSquare {
  const x = regionSquareX(region);
  const y = regionSquareY(region);
  if (inStartArea && isStartAreaExclusion(x, y)) {
    return { region, mapFileId: NO_MAP_FILE, locFileId: NO_MAP_FILE, varn: false };
  }
  const varn = dataType === MapDataType.VARN;
  const modern = dataType === MapDataType.HM742;
  const held = (type: MapFileType) => {
    const group = mapFileId(index, type, x, y, varn, modern, (name) => archives.varnGroupId(name));
    return archives.groupExists(varn, group) ? group : NO_MAP_FILE;
  };
  return { region, mapFileId: held(MAP_FILE_TERRAIN), locFileId: held(MAP_FILE_LOCS), varn };
}

export function resolveSquares(
  index: MapIndex,
  archives: MapArchives,
  regions: readonly number[],
  dataTypes: readonly number[],
  inStartArea = false,
): ResolvedSquare[] {
  if (regions.length !== dataTypes.length) {
    throw new MapIndexError(
      `the packet described ${dataTypes.length} squares and the grid walked ${regions.length}`,
    );
  }
  return regions.map((region, i) =>
    resolveSquare(index, archives, region, dataTypes[i], inStartArea),
  );
}
