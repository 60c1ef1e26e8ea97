// Owns the map around the player, for as long as the page lives: loads the region that the server names,
// builds its scene, and changes it as the server says.
import type { SeqFrameStore } from "../definitions/seqFrameStore";
import type { SkeletonStore } from "../definitions/skeleton";
import type { OutboundWriter } from "../protocol/OutboundWriter";
import { SceneGraph } from "../scene/SceneGraph";
import { CollisionMap } from "../world/CollisionMap";
import type { LocRender } from "../world/locSpawnRequests";
import { clearLocSpawnRequests } from "../world/locSpawnRequests";
import {
  checkMapsLoading,
  MAPS_LOADING,
  MAPS_READY,
  type MapSquare,
  newMapLoadState,
  processMaps,
} from "../world/mapStages";
import { takesLocs } from "../world/placedLocs";
import { regionPatch } from "../world/regionPatches";
import { Scene } from "../world/Scene";
import { PLANE_COUNT } from "../world/sceneSize";
import { SquareContents } from "../world/squareContents";
import type { World } from "../world/World";
import { type GroundItemPorts, showGroundItems } from "./groundItems";
import { type LocModelSources, LocModels } from "./locModels";
import {
  describeLoad,
  formatSquare,
  type MapDiagnostics,
  mapArchiveName,
  squareCoords,
} from "./mapDiagnostics";
import { newMapStats, resetRegionStats } from "./mapStats";
import { assembleRegion, type RegionLayout, squareOffset } from "./regionAssembly";
import { runtimeLocs } from "./runtimeLocs";
import { type MapArchive, SquareFiles } from "./squareFiles";

/** Tells the server that the player can see where they are. */
const MAPS_LOADED_OPCODE = 121;
/** The squares of an instanced region lie anywhere in it: all of their locs count as inside. */
const RECONSTRUCT_OFFSET = 10;

type MapArchives = Readonly<Record<"maps_vn" | "maps_742", MapArchive>>;

/** The running game, as far as the map talks to it. */
export interface MapClient {
  readonly connected: boolean;
  readonly out: Pick<OutboundWriter, "sendFixed">;
  readonly loop: { readonly loopCycle: number };
}

/** All are asked when they are needed. */
export interface GameRootPorts
  extends Omit<LocModelSources, "archives" | "loopCycle" | "onError">,
    GroundItemPorts {
  /** Null until they are mounted. */
  archives(): (NonNullable<ReturnType<LocModelSources["archives"]>> & MapArchives) | null;
  readonly world: World;
  /** Null while nobody is logged in. */
  client(): MapClient | null;
  report?(text: string): void;
  /** Milliseconds. */
  now?(): number;
}

export class MapLoader {
  /** What the last load has built, replaced as a whole by the next one. */
  scene = new Scene(0, 0);
  graph = new SceneGraph();
  collision = Array.from({ length: PLANE_COUNT }, () => new CollisionMap());
  tilesBuilt = 0;
  locsPlaced = 0;
  /** Counts the builds. */
  sceneGeneration = 0;
  readonly squares: MapSquare[] = [];
  readonly stats = newMapStats();

  private readonly ports: GameRootPorts;
  private readonly state = newMapLoadState(this.squares);
  private readonly files: SquareFiles;
  private readonly models: LocModels;
  private readonly runtime: LocRender;
  private layout: RegionLayout = this.newLayout(0, 0, null);
  /** For each square the locs whose models are still on their way. */
  private readonly awaited = new Map<number, readonly number[]>();
  private placedRegions: ReadonlySet<number> = new Set();
  private lastReason = "";
  private readonly reported = new Set<string>();

  constructor(ports: GameRootPorts) {
    this.ports = ports;
    this.files = new SquareFiles(
      (varn) => this.mapArchive(varn),
      () => ports.now?.() ?? Date.now(),
    );
    const sources: LocModelSources = {
      ...ports,
      loopCycle: () => ports.client()?.loop.loopCycle ?? 0,
      onError: (locId, error) => this.reportOnce(`loc ${locId} can't be shown: ${error}`),
    };
    this.models = new LocModels(sources, this.stats);
    this.runtime = runtimeLocs({
      scene: () => this.scene,
      graph: () => this.graph,
      placementPorts: (scene) => this.models.placementPorts(scene),
      stats: this.stats,
    });
  }

  /** Whether the region is there to be drawn. */
  get ready(): boolean {
    return this.state.mapsLoadingStage === MAPS_READY;
  }

  /** The frames and skeletons that everybody shares. */
  sequenceFrames(): SeqFrameStore {
    return this.models.frames;
  }

  skeletonStore(): SkeletonStore {
    return this.models.skeletons;
  }

  // ── Loading a region. ──

  /** Starts to load a region, in place of any other. `chunks` describes an instanced one. */
  begin(
    squares: readonly MapSquare[],
    baseX: number,
    baseY: number,
    plane: number,
    chunks: Int32Array | null = null,
  ): void {
    this.squares.splice(0, this.squares.length, ...squares);
    this.layout = this.newLayout(baseX, baseY, chunks);
    this.state.mapsLoadingStage = MAPS_LOADING;
    this.files.reset();
    this.awaited.clear();
    this.placedRegions = new Set();
    this.lastReason = "";
    this.reported.clear();

    this.report(`loading ${squares.length} map squares at ${baseX}, ${baseY} on plane ${plane}`);
    for (const { region, varn, mapFileId, locFileId, dataType, keys } of squares) {
      const { squareX, squareY } = squareCoords(region);
      this.report(
        `  request region ${region} (${squareX},${squareY}) ${mapArchiveName(varn)} map ${mapFileId} loc ${locFileId} type ${dataType} keys ${keys.length}`,
      );
    }
  }

  /** Moves the load on by a tick. */
  tick(): void {
    this.state.plane = this.ports.world.plane;
    this.state.loggedIn = this.ports.client() !== null;
    processMaps(this.state, { checkMapsLoading: () => this.check() });
  }

  private newLayout(baseX: number, baseY: number, chunks: Int32Array | null): RegionLayout {
    const { squares } = this;
    const contents = new SquareContents(squares, chunks !== null, (region, error) =>
      this.reportOnce(`Bad Region: ${region} — ${error}`),
    );
    return { squares, contents, baseX, baseY, chunks };
  }

  /** Asks for all that is missing; answers whether the region is complete now. */
  private check(): boolean {
    const isComplete = checkMapsLoading(this.state, {
      fetchMapFile: (square) => this.files.fetch(square, "map"),
      fetchLocFile: (square) => this.files.fetch(square, "loc"),
      regionPatch,
      landLoaded: (square) => this.landLoaded(square),
      loadRegion: () => this.loadRegion(),
      sendMapsLoaded: () => {
        const client = this.ports.client();
        if (client?.connected) client.out.sendFixed(MAPS_LOADED_OPCODE, () => {});
      },
      onFetchError: ({ region, keys }, file, error) =>
        this.reportOnce(`region ${region} ${file} fetch failed (${keys.length} keys): ${error}`),
    });
    if (!isComplete) this.layout.contents.prepare();
    this.reportDiagnostics();
    return isComplete;
  }

  /** Whether every loc of a square that lies in the scene could be drawn. */
  private landLoaded(square: MapSquare): boolean {
    const { region, dataType } = square;
    const locs = this.awaited.get(region) ?? this.locsInScene(square);
    const awaited = locs.filter((id) => !this.locModelReady(id, dataType));
    this.awaited.set(region, awaited);
    return awaited.length === 0;
  }

  private locsInScene(square: MapSquare): readonly number[] {
    const { contents, chunks } = this.layout;
    const { offsetX, offsetY } =
      chunks === null
        ? squareOffset(this.layout, square)
        : { offsetX: RECONSTRUCT_OFFSET, offsetY: RECONSTRUCT_OFFSET };
    const inScene = (contents.locs(square.region) ?? []).filter(({ x, y }) =>
      takesLocs(x + offsetX, y + offsetY),
    );
    return [...new Set(inScene.map(({ id }) => id))];
  }

  private loadRegion(): void {
    const { ports, models, stats, layout } = this;
    const { world, configSource, objectDefinition } = ports;
    const sizes = ports.sizes();
    if (sizes === null) throw new Error("a region was built before the configs had loaded");
    resetRegionStats(stats);
    const built = assembleRegion(layout, {
      world,
      configSource,
      sizes,
      objectDefinition,
      placementPorts: (scene) => models.placementPorts(scene),
      stats,
      onError: (what, error) => this.reportOnce(`${what} is left out: ${error}`),
    });
    this.scene = built.scene;
    this.graph = built.graph;
    this.collision = built.collision;
    this.tilesBuilt = built.tilesBuilt;
    this.locsPlaced = built.locsPlaced;
    this.placedRegions = built.placedRegions;

    clearLocSpawnRequests(world);
    world.groundItems.forEachNonEmpty(world.plane, (x, y) => {
      this.spawnGroundItem(world.plane, x, y);
    });
    this.sceneGeneration++;
    const squares = layout.chunks === null ? built.placedRegions.size : layout.squares.length;
    this.report(
      `scene rebuilt: ${squares} squares, ${built.locsPlaced} locs, ${built.tilesBuilt} tiles, plane ${world.plane}, generation ${this.sceneGeneration}`,
    );
  }

  // ── Changing the region. ──

  /** Shows locs that change after the region has loaded. */
  locRenderPorts(): LocRender {
    return this.runtime;
  }

  /** Whether a loc could be drawn at once; asking sends for what it lacks. */
  locModelReady(id: number, dataType: number): boolean {
    return this.models.isReady(id, dataType);
  }

  /** Draws a tile's pile of items anew. */
  spawnGroundItem(plane: number, x: number, y: number): void {
    const { scene, graph, ports, stats } = this;
    showGroundItems(plane, x, y, ports.world.groundItems, scene, graph, ports, stats);
  }

  // ── Saying how far it is. ──

  diagnostics(): MapDiagnostics {
    const { awaited, files, placedRegions, ready } = this;
    return describeLoad(this.squares, {
      archive: (varn) => this.mapArchive(varn),
      error: (region, file) => files.error(region, file),
      landLoaded(region) {
        const locs = awaited.get(region);
        return locs ? locs.length === 0 : null;
      },
      placed: (region) => placedRegions.has(region),
      loadingMap: this.state.loadingMap,
      ready,
    });
  }

  /** Reports where the load stands, whenever it waits for something else. */
  private reportDiagnostics(): void {
    const { squares, settled, total, reason } = this.diagnostics();
    if (reason === this.lastReason) return;
    this.lastReason = reason;
    this.report(`map squares ${settled}/${total} settled — ${reason}`);
    for (const square of squares) this.report(formatSquare(square));
  }

  private mapArchive(varn: boolean): MapArchive | undefined {
    return this.ports.archives()?.[mapArchiveName(varn)];
  }

  /** A load says the same thing only once, however often it is tried. */
  private reportOnce(text: string): void {
    if (this.reported.has(text)) return;
    this.reported.add(text);
    this.report(text);
  }

  private report(text: string): void {
    this.ports.report?.(text);
  }
}
