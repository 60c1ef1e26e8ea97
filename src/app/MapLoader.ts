// Owns the map around the player, for as long as one game lasts: loads the region that the server names,
// builds its scene, and changes it as the server says.
import type { SeqFrameStore } from "../definitions/seqFrameStore";
import { CollisionMap } from "../map/CollisionMap";
import {
  checkMapsLoading,
  MAPS_IDLE,
  MAPS_LOADING,
  MAPS_READY,
  type MapSquare,
  newMapLoadState,
  processMaps,
} from "../map/mapStages";
import { Scene } from "../map/Scene";
import { PLANE_COUNT } from "../map/sceneSize";
import type { OutboundWriter } from "../protocol/OutboundWriter";
import type { SkeletonStore } from "../rendering/models/poses/skeleton";
import { SceneGraph } from "../scene/graph/SceneGraph";
import type { LocRender } from "../world/locSpawnRequests";
import { clearLocSpawnRequests } from "../world/locSpawnRequests";
import { updateWorld } from "../world/packets/worldUpdate";
import type { World } from "../world/World";
import { Arrivals } from "./Arrivals";
import { type GroundItemPorts, showGroundItems } from "./groundItems";
import { type LocModelSources, LocModels } from "./locModels";
import {
  describeLoad,
  formatSquare,
  type MapDiagnostics,
  mapArchiveName,
  squareCoords,
} from "./mapDiagnostics";
import { newMapStats } from "./mapStats";
import { RegionAhead, type RegionAheadPorts } from "./RegionAhead";
import { RegionBuild } from "./RegionBuild";
import { type Assembly, assembleRegion, type RegionLayout } from "./regionAssembly";
import { type MapArchive, RegionFiles } from "./regionFiles";
import { runtimeLocs } from "./runtimeLocs";

/** Tells the server that the player can see where they are. */
const MAPS_LOADED_OPCODE = 121;
/** What a tick spends on reading what has arrived, and on building ahead, before it leaves the rest to the next. */
const WORKING_MILLIS = 5;
/** The same before there is a game to be seen. */
const FIRST_MILLIS = 10;
/** Between two builds of a region, the second of which has more of it. */
const MENDING_TICKS = 250;
/** Between two looks for what a region was built without, as long as nothing comes. */
const ASKING_TICKS = 50;
const INCOMPLETE = "Part of the map here could not be loaded. It appears as soon as it arrives.";

type MapArchives = Readonly<Record<"maps_vn" | "maps_742", MapArchive>>;

/** The running game, as far as the map talks to it. */
interface MapClient {
  readonly connected: boolean;
  readonly out: Pick<OutboundWriter, "sendFixed">;
  readonly loop: { readonly loopCycle: number };
}

/** All are asked when they are needed. */
export interface MapLoaderPorts
  extends Omit<LocModelSources, "archives" | "arrivals" | "loopCycle" | "onError">,
    GroundItemPorts,
    RegionAheadPorts {
  /** Null until they are mounted. */
  archives(): (NonNullable<ReturnType<LocModelSources["archives"]>> & MapArchives) | null;
  readonly world: World;
  /** Null while nobody is logged in. */
  client(): MapClient | null;
  report(text: string): void;
  /** Tells the player. */
  tell(text: string): void;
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

  private readonly ports: MapLoaderPorts;
  private readonly state = newMapLoadState(this.squares);
  private readonly models: LocModels;
  private readonly runtime: LocRender;
  private build = this.newBuild([], 0, 0, null);
  private readonly ahead: RegionAhead;
  /** How long ago the region was built. */
  private ticksSinceBuild = 0;
  private ticksToAsking = 0;
  /** Squares of which the player knows that they have holes. */
  private readonly toldOf = new Set<number>();
  /** When the load has to stop reading in this tick. */
  private readUntil = Number.POSITIVE_INFINITY;
  private placedRegions: ReadonlySet<number> = new Set();
  private lastReason = "";
  private readonly reported = new Set<string>();

  constructor(ports: MapLoaderPorts) {
    this.ports = ports;
    const sources: LocModelSources = {
      ...ports,
      loopCycle: () => ports.client()?.loop.loopCycle ?? 0,
      arrivals: this.newArrivals(),
      onError: (locId, error) => this.reportOnce(`loc ${locId} can't be shown: ${error}`),
    };
    this.models = new LocModels(sources, this.stats);
    this.runtime = runtimeLocs({
      scene: () => this.scene,
      graph: () => this.graph,
      placementPorts: (scene) => this.models.placementPorts(scene, this.stats),
      stats: this.stats,
    });
    this.ahead = new RegionAhead(ports, (squares, baseX, baseY) =>
      this.nextBuild(squares, baseX, baseY, null),
    );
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
    const prepared = chunks === null ? this.ahead.take(squares, baseX, baseY) : null;
    this.build = prepared ?? this.nextBuild(squares, baseX, baseY, chunks);
    this.squares.splice(0, this.squares.length, ...this.build.files.layout.squares);
    this.models.makeRoom();
    this.state.mapsLoadingStage = MAPS_LOADING;
    this.state.idleChecks = 0;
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

  /** Shows no region until the next one has been built. */
  leave(): void {
    this.state.mapsLoadingStage = MAPS_IDLE;
  }

  /** Ends the loader with its game, and lets go of all that is large, whatever still holds the loader itself. */
  close(): void {
    this.leave();
    this.models.clear();
    this.ahead.clear();
    this.build = this.newBuild([], 0, 0, null);
    this.graph.reset();
  }

  /** Moves the load on by a tick. */
  tick(): void {
    this.state.plane = this.ports.world.plane;
    this.state.loggedIn = this.ports.client() !== null;
    this.readUntil = this.now() + (this.sceneGeneration === 0 ? FIRST_MILLIS : WORKING_MILLIS);
    try {
      if (this.ready && this.state.missing > 0) this.mend();
      processMaps(this.state, {
        checkMapsLoading: () => this.check(),
        changePlane: () => this.showAllGroundItems(),
      });
      const isWalkable = this.ready && this.build.files.layout.chunks === null;
      if (isWalkable) this.ahead.advance(this.ports.world, () => this.hasTime());
    } finally {
      this.readUntil = Number.POSITIVE_INFINITY;
    }
  }

  /** Keeps what was read for the region before: who walks on finds most of its squares again. */
  private nextBuild(
    squares: readonly MapSquare[],
    baseX: number,
    baseY: number,
    chunks: Int32Array | null,
  ): RegionBuild {
    const next = this.newBuild(squares, baseX, baseY, chunks);
    next.files.keepFrom(this.build.files);
    return next;
  }

  private newBuild(
    squares: readonly MapSquare[],
    baseX: number,
    baseY: number,
    chunks: Int32Array | null,
  ): RegionBuild {
    const files = new RegionFiles(squares, baseX, baseY, chunks, {
      arrivals: this.newArrivals(),
      archive: (varn) => this.mapArchive(varn),
      locReady: (id, dataType) => this.models.isReady(id, dataType),
      onError: (text) => this.reportOnce(text),
    });
    return new RegionBuild(files, (layout) => this.assemble(layout));
  }

  private newArrivals(): Arrivals {
    return new Arrivals(
      () => this.now(),
      () => this.hasTime(),
    );
  }

  private now(): number {
    return this.ports.now?.() ?? performance.now();
  }

  private hasTime(): boolean {
    return this.now() < this.readUntil;
  }

  /** Asks for all that is missing; answers whether the region is complete now. */
  private check(): boolean {
    const isComplete = checkMapsLoading(this.state, {
      askForMissing: () => this.build.files.askForMissing(),
      // Nobody sees anything yet that could stand still, so the first region may take several ticks.
      hasTime: () =>
        this.hasTime() && (this.sceneGeneration > 0 || this.build.advance(() => this.hasTime())),
      loadRegion: () => this.loadRegion(),
      sendMapsLoaded: () => {
        const client = this.ports.client();
        if (client?.connected) client.out.sendFixed(MAPS_LOADED_OPCODE, () => {});
      },
    });
    // While there is more to read, nothing is waited for.
    if (isComplete || this.hasTime()) this.reportDiagnostics();
    return isComplete;
  }

  /** Asks for what the region was built without, and builds it anew once more of it is there. */
  private mend(): void {
    this.ticksSinceBuild++;
    if (--this.ticksToAsking > 0) return;
    const { files, builtFrom } = this.build;
    const { arrived } = files;
    const { late, damaged } = files.askForMissing();
    // What comes seldom comes alone.
    this.ticksToAsking = files.arrived === arrived ? ASKING_TICKS : 1;
    if (files.arrived === builtFrom || this.ticksSinceBuild < MENDING_TICKS) return;
    this.state.missing = late + damaged;
    this.loadRegion();
  }

  private assemble(layout: RegionLayout): Assembly {
    const { configSource, objectDefinition, ...ports } = this.ports;
    const sizes = ports.sizes();
    if (sizes === null) throw new Error("a region was built before the configs had loaded");
    return assembleRegion(layout, {
      configSource,
      sizes,
      objectDefinition,
      placementPorts: (scene, stats) => this.models.placementPorts(scene, stats),
      onError: (what, error) => this.reportOnce(`${what} is left out: ${error}`),
    });
  }

  private loadRegion(): void {
    const { world } = this.ports;
    this.ticksSinceBuild = 0;
    this.ticksToAsking = ASKING_TICKS;
    const built = this.build.finish();
    const { layout } = this.build.files;
    world.resetScene(built.scene, built.locs, built.collision);
    Object.assign(this.stats, built.stats);
    this.scene = built.scene;
    this.graph = built.graph;
    this.collision = built.collision;
    this.tilesBuilt = built.tilesBuilt;
    this.locsPlaced = built.locsPlaced;
    this.placedRegions = built.placedRegions;

    clearLocSpawnRequests(world);
    this.applyLocChanges();
    this.showAllGroundItems();
    this.sceneGeneration++;
    this.tellOfHoles();
    const squares = layout.chunks === null ? built.placedRegions.size : layout.squares.length;
    this.report(
      `scene rebuilt: ${squares} squares, ${built.locsPlaced} locs, ${built.tilesBuilt} tiles, plane ${world.plane}, generation ${this.sceneGeneration}`,
    );
  }

  /** Makes the server's changes before anybody sees the region: an opened door must not flicker. */
  private applyLocChanges(): void {
    const { objectDefinition, world } = this.ports;
    // The build has taken longer than a tick may read, but here are only a few models.
    this.readUntil = Number.POSITIVE_INFINITY;
    try {
      updateWorld({
        world,
        objectDefinition,
        locRender: this.runtime,
        locModelReady: (id, dataType) => this.models.isReady(id, dataType),
      });
    } catch (error) {
      this.reportOnce(`a changed loc is left out: ${error}`);
    }
  }

  /** A hole that the player hasn't heard of yet would look like the end of the world. */
  private tellOfHoles(): void {
    const holes = this.squares.filter((square) => !this.build.files.isWhole(square));
    if (holes.some(({ region }) => !this.toldOf.has(region))) this.ports.tell(INCOMPLETE);
    for (const { region } of holes) this.toldOf.add(region);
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

  /** Draws the piles of the player's plane, some of which may lie there from before the region was built. */
  private showAllGroundItems(): void {
    const { groundItems, plane } = this.ports.world;
    groundItems.forEachNonEmpty(plane, (x, y) => this.spawnGroundItem(plane, x, y));
  }

  // ── Saying how far it is. ──

  diagnostics(): MapDiagnostics {
    const { placedRegions, ready } = this;
    const { files } = this.build;
    return describeLoad(this.squares, {
      archive: (varn) => this.mapArchive(varn),
      error: (region, file) => files.error(region, file),
      landLoaded: (region) => files.landLoaded(region),
      placed: (region) => placedRegions.has(region),
      loadingMap: this.state.loadingMap,
      ready,
    });
  }

  /** Reports where the load stands, whenever it waits for something else, or at once if `force` is set. */
  reportDiagnostics(force = false): void {
    const { squares, settled, total, reason } = this.diagnostics();
    if (reason === this.lastReason && !force) return;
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
    this.ports.report(text);
  }
}
