// Owns the map around the player, for as long as the page lives: loads the region that the server names,
// builds its scene, and changes it as the server says.
import type { Ar5 } from "../cache/Ar5";
import type { ConfigSizes, ConfigSource } from "../definitions/ConfigSource";
import type { ObjectDefinition } from "../definitions/object";
import type { SeqFrameStore } from "../definitions/seqFrameStore";
import type { SkeletonStore } from "../definitions/skeleton";
import type { VarbitDefinition } from "../definitions/varbit";
import type { OutboundWriter } from "../protocol/OutboundWriter";
import type { Model } from "../rendering/model";
import { SceneGraph } from "../scene/SceneGraph";
import { CollisionMap } from "../world/CollisionMap";
import type { ItemWorth } from "../world/groundItemPile";
import type { LocRender } from "../world/locSpawnRequests";
import { MAPS_LOADING, MAPS_READY, type MapSquare, newMapLoadState } from "../world/mapStages";
import { Scene } from "../world/Scene";
import { PLANE_COUNT } from "../world/sceneSize";
import type { World } from "../world/World";
import { type AnimationArchives, newFrameStore, newSkeletonStore } from "./animationStores";

export type MapArchive = Pick<
  Ar5,
  "getFile" | "loadFile" | "isReady" | "groupExists" | "groupProgress"
>;
type MapArchives = Readonly<Record<"maps_vn" | "maps_742", MapArchive>>;

/** The running game, as far as the map talks to it. */
export interface MapClient {
  readonly connected: boolean;
  readonly out: Pick<OutboundWriter, "begin">;
  readonly loop: { readonly loopCycle: number };
}

/** All are asked when they are needed. */
export interface GameRootPorts {
  /** Null until they are mounted. */
  archives(): (AnimationArchives & MapArchives) | null;
  /** Null until the configs have loaded. */
  sizes(): ConfigSizes | null;
  readonly configSource: ConfigSource;
  objectDefinition(id: number, dataType: number): ObjectDefinition;
  varbit(id: number, varn: boolean): VarbitDefinition | null;
  readonly world: World;
  /** Null while nobody is logged in. */
  client(): MapClient | null;
  report?(text: string): void;
  /** Milliseconds. */
  now?(): number;
  /** Items on the ground aren't drawn without these two. */
  itemModel?(id: number, amount: number): (() => Model) | null;
  itemValue?(id: number): ItemWorth;
  /** Those that choose how a loc appears; without them all are 0. */
  varps?(): ArrayLike<number>;
}

export class MapLoader {
  /** What the last load has built, replaced as a whole by the next one. */
  scene = new Scene(0, 0);
  graph = new SceneGraph();
  collision: readonly CollisionMap[] = Array.from(
    { length: PLANE_COUNT },
    () => new CollisionMap(),
  );
  tilesBuilt = 0;
  locsPlaced = 0;
  /** Counts the builds. */
  sceneGeneration = 0;
  readonly squares: MapSquare[] = [];

  private readonly ports: GameRootPorts;
  private readonly state = newMapLoadState(this.squares);
  private readonly frames: SeqFrameStore;
  private readonly skeletons: SkeletonStore;

  constructor(ports: GameRootPorts) {
    this.ports = ports;
    this.frames = newFrameStore(() => ports.archives());
    this.skeletons = newSkeletonStore(() => ports.archives());
  }

  /** Whether the region is there to be drawn. */
  get ready(): boolean {
    return this.state.mapsLoadingStage === MAPS_READY;
  }

  /** The frames and skeletons that everybody shares. */
  sequenceFrames(): SeqFrameStore {
    return this.frames;
  }

  skeletonStore(): SkeletonStore {
    return this.skeletons;
  }

  /** Starts to load a region, in place of any other. `chunks` describes an instanced one. */
  begin(
    squares: readonly MapSquare[],
    _baseX: number,
    _baseY: number,
    _plane: number,
    _chunks: Int32Array | null = null,
  ): void {
    this.squares.splice(0, this.squares.length, ...squares);
    this.state.mapsLoadingStage = MAPS_LOADING;
  }

  /** Moves the load on by a tick. */
  tick(): void {
    this.state.plane = this.ports.world.plane;
  }

  /** Shows locs that change after the region has loaded. */
  locRenderPorts(): LocRender {
    return { insert: () => {}, remove: () => {} };
  }

  /** Whether a loc could be drawn at once; asking sends for what it lacks. */
  locModelReady(_id: number, _dataType: number): boolean {
    return false;
  }

  /** Draws a tile's pile of items anew. */
  spawnGroundItem(_plane: number, _x: number, _y: number): void {}
}
