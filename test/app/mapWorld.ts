// A map loader on archives in memory, of which single files can be missing, late or damaged.
import { encodePlacements, type Placement } from "../../sample/encode/mapSquare";
import { encodeModel } from "../../sample/encode/model";
import { MapLoader, type MapLoaderPorts } from "../../src/app/MapLoader";
import { ObjectDefinition } from "../../src/definitions/object";
import { regionId } from "../../src/map/mapIndex";
import type { MapSquare } from "../../src/map/mapStages";
import { TerrainSquare } from "../../src/map/terrain";
import { World } from "../../src/world/World";
import { configSource, olderCounts } from "../definitions/records";

/** A file, or why it can't be had: it is on its way, or reading it fails. */
export type Held = Uint8Array | "late" | Error;

/**
 * Stands in for an archive whose groups a test may swap at any time, as each call looks them up
 * afresh. A late group exists but doesn't load and reads as null; an Error counts as loaded and is
 * thrown on reading; a group that was never set doesn't exist.
 */
class TestArchive {
  isListed = true;
  reads = 0;
  readonly groups = new Map<number, Held>();

  /**
   * The methods are arrow functions in fields, so a test can take one off, wrap it and put the
   * wrapper back without losing this.
   */
  isReady = () => this.isListed;
  groupExists = (group: number) => this.isListed && this.groups.has(group);
  fileExists = (group: number) => this.groupExists(group);
  groupProgress = (group: number) => (this.groups.get(group) === "late" ? 40 : 100);
  loadFile = (group: number) => this.groupExists(group) && this.groups.get(group) !== "late";
  getFile = (group: number): Uint8Array | null => {
    // Counted before the outcome is known, so reads that give null or throw count as well.
    this.reads++;
    const held = this.groups.get(group) ?? "late";
    if (held instanceof Error) throw held;
    return held === "late" ? null : held;
  };
  /**
   * Must come after getFile, whose value it copies. A test that replaces getFile later doesn't
   * change this one.
   */
  getFileAmbiguous = this.getFile;
  /**
   * Does nothing by default, so a damaged file stays damaged until a test replaces it.
   */
  discardGroup = (_group: number): void => {};
}

const ARCHIVES = [
  ...(["maps_vn", "maps_742", "anims_667", "anims_742", "vn_frames", "vn_bases"] as const),
  ...(["models_custom", "models_742", "models_718"] as const),
  ...(["models_vn", "models_hm3", "models_667"] as const),
] as const;

/** A square's ground: flat, at the height of the sea, but for tiles whose bytes are given. */
export function terrainFile(tiles: Readonly<Record<number, readonly number[]>> = {}): Uint8Array {
  // Three bytes for each tile of plane 0, two for each on the planes above. Bytes that are given
  // replace a tile's whole entry and may differ in length.
  const flat = [0, 1, 0];
  const storey = [0, 0];
  return Uint8Array.from(
    Array.from(
      { length: 4 * 64 * 64 },
      (_, at) => tiles[at] ?? (at < 64 * 64 ? flat : storey),
    ).flat(),
  );
}
/**
 * Gives the key for terrainFile's tiles, which must match the order of the tiles in the file.
 */
export const tileAt = (plane: number, x: number, y: number) => TerrainSquare.at(plane, x, y);

/** A triangle that stands 100 high. */
const model = encodeModel({
  vertices: [
    [0, 0, 0],
    [64, 0, 0],
    [0, -100, 64],
  ],
  faces: [{ corners: [0, 1, 2], colour: 64 }],
});

/**
 * The scene starts 20 tiles before the square, so the square covers scene tiles 20 to 83 and the
 * rest of the 104 lies outside it.
 */
const BASE = { x: 50 * 64 - 20, y: 50 * 64 - 20 };
export const REGION = regionId(50, 50);
/** The square's first tile in the scene. */
export const OFFSET = 20;
const [MAP, LOCS] = [7, 8];

export interface MapWorldOptions {
  readonly map?: Held;
  readonly locs?: readonly Placement[] | Held;
  /** By loc; all others have model 1 and are one tile large. */
  readonly definitions?: Readonly<Record<number, Partial<ObjectDefinition> | Error>>;
  readonly ports?: Partial<MapLoaderPorts>;
}

export function mapWorld({ map, locs = [], definitions = {}, ports }: MapWorldOptions = {}) {
  // Each name gets an archive of its own, so reads are counted apart. The cast restores the names
  // that fromEntries loses from the type.
  const archives = Object.fromEntries(ARCHIVES.map((name) => [name, new TestArchive()])) as Record<
    (typeof ARCHIVES)[number],
    TestArchive
  >;
  archives.maps_vn.groups.set(MAP, map ?? terrainFile());
  archives.maps_vn.groups.set(LOCS, isHeld(locs) ? locs : encodePlacements(locs));
  archives.models_vn.groups.set(1, model);

  const world = new World();
  const sent: number[] = [];
  const log: string[] = [];
  const clock = { now: 0 };
  const maps = new MapLoader({
    archives: () => archives,
    sizes: () => olderCounts(0),
    configSource: configSource(),
    objectDefinition(file, dataType) {
      // Looked up at every call. An Error is thrown as a damaged record would be; other fields go
      // over the defaults, on a real ObjectDefinition so that its methods work.
      const fields = definitions[file];
      if (fields instanceof Error) throw fields;
      const made = { file, dataType, varnic: true, models: [Int32Array.of(1)], ...fields };
      return Object.assign(new ObjectDefinition(), made);
    },
    varbit: () => null,
    world,
    client: () => ({
      connected: true,
      out: { sendFixed: (opcode) => sent.push(opcode) },
      loop: { loopCycle: 0 },
    }),
    report: (text) => log.push(text),
    tell: () => {},
    // Time stands still unless a test moves it. The ports spread after this line win over every
    // default here, the clock included.
    now: () => clock.now,
    ...ports,
  });

  // Makes a new object each time, with no data yet, so that one load's results can't leak into the
  // next through the square.
  const square = (fields: Partial<MapSquare> = {}): MapSquare => ({
    region: REGION,
    mapFileId: MAP,
    locFileId: LOCS,
    varn: true,
    dataType: 0,
    keys: [],
    mapData: null,
    locData: null,
    ...fields,
  });
  // The default square is made anew at each call, and the plane is the world's at that moment, so
  // set world.plane first.
  const begin = (squares = [square()], chunks: Int32Array | null = null) =>
    maps.begin(squares, BASE.x, BASE.y, world.plane, chunks);
  const ticks = (count: number) => {
    for (let tick = 0; tick < count; tick++) maps.tick();
  };
  return { archives, world, sent, log, clock, maps, square, begin, ticks };
}

/**
 * A Uint8Array is not an Array, so bytes, "late" and errors all count as held, and only a list of
 * placements gets encoded.
 */
const isHeld = (locs: readonly Placement[] | Held): locs is Held => !Array.isArray(locs);
