// Builds the scene of a region once all of its files and models are there, in steps that are short enough to
// lie between two frames. What is damaged is reported and left out; it costs the region nothing else.
import { isLocKey } from "../core/pickKey";
import type { ConfigSizes, ConfigSource } from "../definitions/ConfigSource";
import { FloorCache } from "../definitions/floors";
import type { ObjectDefinition } from "../definitions/object";
import { CollisionMap } from "../map/CollisionMap";
import { heightMapFor } from "../map/groundHeight";
import { reconstructInstancedRegion } from "../map/instancedRegion";
import { LocGrid, layerForLocType } from "../map/LocGrid";
import { regionSquareX, regionSquareY } from "../map/mapIndex";
import type { MapSquare } from "../map/mapStages";
import { forEachPlacedLoc } from "../map/placedLocs";
import { buildCollisionFlags, placeSquare, Scene, setupMissingHeights } from "../map/Scene";
import { CHUNK_TILES, PLANE_COUNT, SCENE_CHUNKS, SCENE_SIZE, sceneIndex } from "../map/sceneSize";
import type { SquareContents } from "../map/squareContents";
import { SQUARE_SIZE } from "../map/terrain";
import { sharedNormalPalette } from "../rendering/triangles/palette";
import type { PlacementPorts, PlacementState } from "../scene/graph/locByType";
import { addObject } from "../scene/graph/locPlacement";
import { SceneGraph } from "../scene/graph/SceneGraph";
import { averageTextureColour } from "../scene/ground/generated/tileShapes";
import { blendUnderlays, computeLighting, type TerrainStages } from "../scene/ground/terrainLight";
import { buildTiles, type TileSink } from "../scene/ground/tileModels";
import { newRegionStats, type RegionStats } from "./mapStats";

/** From this row of chunks on, the world has no open country, and squares without terrain stay flat. */
const FIRST_INDOOR_ROW = 800;

/** What a region packet asks for. */
export interface RegionLayout {
  readonly squares: readonly MapSquare[];
  readonly contents: SquareContents;
  /** The world tile of scene tile (0, 0). */
  readonly baseX: number;
  readonly baseY: number;
  /** An instanced region's chunk descriptors. */
  readonly chunks: Int32Array | null;
}

interface AssemblyPorts {
  readonly configSource: ConfigSource;
  readonly sizes: Pick<ConfigSizes, "floorUnderlayHm2" | "floorOverlayHm2">;
  objectDefinition(id: number, dataType: number): ObjectDefinition;
  /** For locs on the ground of `scene`, once that is there, and counted in `stats`. */
  placementPorts(scene: Scene, stats: RegionStats): PlacementPorts;
  /** Told what is left out, and why. */
  onError(what: string, error: unknown): void;
}

export interface BuiltRegion {
  readonly scene: Scene;
  readonly graph: SceneGraph;
  readonly collision: CollisionMap[];
  readonly locs: LocGrid;
  readonly stats: RegionStats;
  readonly tilesBuilt: number;
  readonly locsPlaced: number;
  /** The squares whose ground lies in the scene as a whole. */
  readonly placedRegions: ReadonlySet<number>;
}

/** Ends each of its steps with a yield. */
export type Assembly = Generator<undefined, BuiltRegion, undefined>;

export function* assembleRegion(layout: RegionLayout, ports: AssemblyPorts): Assembly {
  const scene = new Scene(layout.baseX, layout.baseY);
  const graph = new SceneGraph(PLANE_COUNT, SCENE_SIZE, SCENE_SIZE, (plane, x, y) =>
    scene.collisionPlane(plane, x, y),
  );
  const collision = Array.from({ length: PLANE_COUNT }, () => new CollisionMap());
  const locs = new LocGrid();
  const stats = newRegionStats();
  yield;

  // All ground comes before any loc, as locs stand on their neighbours' ground as well. The locs in turn
  // shade the ground before it is lit.
  const placeLoc = locPlacer({ scene, graph, collision, locs, stats }, ports);
  const { chunks } = layout;
  const placedRegions = chunks === null ? placeGround(scene, layout) : new Set<number>();
  yield;
  const locsPlaced =
    chunks === null
      ? yield* placeLocs(scene, layout, placeLoc)
      : placeChunks(scene, chunks, layout, ports, placeLoc);
  yield;
  // The first frame reads these, and would have to make them otherwise.
  heightMapFor(scene);
  yield;
  const tilesBuilt = yield* layFloors(scene, graph, ports);
  lowerBridges(scene, graph);
  yield;
  for (const [plane, words] of buildCollisionFlags(scene).entries()) {
    collision[plane].joinGround(words);
  }
  return { scene, graph, collision, locs, stats, tilesBuilt, locsPlaced, placedRegions };
}

// ── Normal regions: whole map squares. ──

function placeGround(scene: Scene, { squares, contents }: RegionLayout): Set<number> {
  const placed = new Set<number>();
  const missing: MapSquare[] = [];
  for (const square of squares) {
    const terrain = contents.terrain(square.region);
    if (terrain === null) {
      missing.push(square);
      continue;
    }
    const { offsetX, offsetY } = squareOffset(scene, square);
    placeSquare(scene, terrain, offsetX, offsetY);
    placed.add(square.region);
  }
  if (centreRow(scene) < FIRST_INDOOR_ROW) {
    for (const square of missing) {
      const { offsetX, offsetY } = squareOffset(scene, square);
      setupMissingHeights(scene, offsetX, offsetY);
    }
  }
  return placed;
}

const centreRow = ({ baseY }: Scene): number => baseY / CHUNK_TILES + (SCENE_CHUNKS >> 1);

/** The scene tile of a square's first tile. */
export const squareOffset = (
  { baseX, baseY }: { readonly baseX: number; readonly baseY: number },
  { region }: { readonly region: number },
) => ({
  offsetX: regionSquareX(region) * SQUARE_SIZE - baseX,
  offsetY: regionSquareY(region) * SQUARE_SIZE - baseY,
});

/** How many locs are placed in one step. */
const LOCS_PER_STEP = 250;

/** Answers how many locs the squares have, be they in the scene or not. */
function* placeLocs(
  scene: Scene,
  { squares, contents }: RegionLayout,
  placeLoc: PlaceLoc,
): Generator<undefined, number, undefined> {
  let count = 0;
  for (const square of squares) {
    const placements = contents.locs(square.region) ?? [];
    count += placements.length;
    for (let first = 0; first < placements.length; first += LOCS_PER_STEP) {
      forEachPlacedLoc(
        placements.slice(first, first + LOCS_PER_STEP),
        scene,
        squareOffset(scene, square),
        ({ id, type, rotation }, x, y, renderPlane, collisionPlane) =>
          placeLoc(id, type, rotation, square.dataType, x, y, renderPlane, collisionPlane),
      );
      yield;
    }
  }
  return count;
}

// ── Instanced regions: chunks from anywhere. ──

const ONE_TILE = { sizeX: 1, sizeY: 1 };

function placeChunks(
  scene: Scene,
  chunks: Int32Array,
  { contents }: RegionLayout,
  ports: AssemblyPorts,
  placeLoc: PlaceLoc,
): number {
  let count = 0;
  reconstructInstancedRegion(scene, chunks, contents, {
    setupHeights: (x, y) => setupMissingHeights(scene, x, y, CHUNK_TILES, CHUNK_TILES),
    resolve(id, dataType) {
      try {
        return ports.objectDefinition(id, dataType);
      } catch {
        // Placing it will fail as well, and be reported.
        return ONE_TILE;
      }
    },
    placeLoc({ placement, startX, startY, renderPlane, collisionPlane, rotation, dataType }) {
      count++;
      const { id, type } = placement;
      placeLoc(id, type, rotation, dataType, startX, startY, renderPlane, collisionPlane);
    },
  });
  return count;
}

// ── What both have in common. ──

type PlaceLoc = (
  id: number,
  type: number,
  rotation: number,
  dataType: number,
  x: number,
  y: number,
  renderPlane: number,
  /** -1 for a loc that collides nowhere. */
  collisionPlane: number,
) => void;

function locPlacer(
  built: Pick<BuiltRegion, "scene" | "graph" | "collision" | "locs" | "stats">,
  ports: AssemblyPorts,
): PlaceLoc {
  const { scene, graph, locs, stats } = built;
  const { onError } = ports;
  const placement = ports.placementPorts(scene, stats);
  const states = built.collision.map((collision): PlacementState => ({ scene, graph, collision }));
  const nowhere: PlacementState = { scene, graph, collision: null };
  return (id, type, rotation, dataType, x, y, renderPlane, collisionPlane) => {
    stats.locsWalked++;
    const state = states[collisionPlane] ?? nowhere;
    try {
      if (!addObject(state, placement, dataType, x, y, renderPlane, type, id, rotation)) return;
    } catch (error) {
      onError(`loc ${id}`, error);
      return;
    }
    // Players on a bridge are on the plane below the one that it was drawn on.
    const plane = scene.isBridge(x, y) ? renderPlane - 1 : renderPlane;
    const layer = layerForLocType(type);
    if (plane >= 0 && layer >= 0) locs.set(layer, plane, x, y, { id, type, rotation, dataType });
  };
}

/** How many columns of tiles get their floors in one step. */
const FLOOR_COLUMNS = 13;

/** Answers how many tiles have a floor. */
function* layFloors(
  scene: Scene,
  graph: SceneGraph,
  ports: AssemblyPorts,
): Generator<undefined, number, undefined> {
  const stages = terrainStages(ports);
  const sink: TileSink = {
    plain: (plane, x, y, tile) => graph.setPlainTile(plane, x, y, tile),
    shaped: (plane, x, y, tile) => graph.setShapedTile(plane, x, y, tile),
  };
  let built = 0;
  for (let plane = 0; plane < PLANE_COUNT; plane++) {
    if (!hasFloors(scene, plane)) continue;
    const lighting = computeLighting(scene, plane);
    yield;
    const palette = blendUnderlays(scene, plane, stages);
    yield;
    for (let first = 0; first < SCENE_SIZE; first += FLOOR_COLUMNS) {
      const columns = { first, end: first + FLOOR_COLUMNS };
      built += buildTiles(scene, plane, lighting, palette, stages, sink, columns);
      yield;
    }
  }
  return built;
}

/** Most regions have none on their upper planes. */
function hasFloors({ underlays, overlays }: Scene, plane: number): boolean {
  const [first, end] = [sceneIndex(plane, 0, 0), sceneIndex(plane + 1, 0, 0)];
  for (let tile = first; tile < end; tile++) {
    if (underlays[tile] !== 0 || overlays[tile] !== 0) return true;
  }
  return false;
}

function terrainStages({ configSource, sizes, onError }: AssemblyPorts): TerrainStages {
  const floors = new FloorCache(configSource, {
    underlayHm2: sizes.floorUnderlayHm2,
    overlayHm2: sizes.floorOverlayHm2,
  });
  const colours = sharedNormalPalette();
  const guarded = <T>(what: string, id: number, read: () => T): T | null => {
    try {
      return read();
    } catch (error) {
      onError(`${what} ${id}`, error);
      return null;
    }
  };
  return {
    underlay: (id, hm2) => guarded("underlay", id, () => floors.underlay(id, hm2)),
    overlay: (id, hm2) => guarded("overlay", id, () => floors.overlay(id, hm2)),
    textureColour: averageTextureColour,
    hslToRgb: (hsl) => colours[hsl & 0xffff],
  };
}

/** Brings bridges, which map files have one plane up, down to the plane on which they are walked. */
function lowerBridges(scene: Scene, graph: SceneGraph): void {
  for (let x = 0; x < SCENE_SIZE; x++) {
    for (let y = 0; y < SCENE_SIZE; y++) {
      if (scene.isBridge(x, y)) graph.applyBridge(x, y, isLocKey);
    }
  }
}
