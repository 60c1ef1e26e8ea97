// Draws the scene without sorting it: the walk visits the tiles from the far edges of the view to the
// camera, and draws on each its ground, its far walls, what stands on it, and its near walls.
import { clamp } from "../../core/clamp";
import { EXACT_COSINE, EXACT_SINE } from "../../core/trig";
import type { HeightGrid } from "../../map/groundHeight";
import { TILE_SHIFT, TILE_UNITS } from "../../map/sceneSize";
import type { SceneGraph } from "../graph/SceneGraph";
import type { SceneTile } from "../graph/sceneTile";
import { LocPass } from "./LocPass";
import type { Occluder } from "./occlusion";
import { ScenePainter } from "./ScenePainter";
import type { ResolvedSceneFrame, SceneDrawSink, SceneWalkInput } from "./sceneFrame";
import { NO_SLOT, TileQueue } from "./tileQueue";
import { TileSide } from "./tileSides";
import {
  ALL_SIDES,
  BARE,
  GROUND_DUE,
  heldSides,
  nearerSides,
  releasedWall,
  sharedSides,
  THINGS_DUE,
  UNFINISHED,
} from "./tileState";
import { PITCH_LOWER_LIMIT, PITCH_UPPER_LIMIT } from "./visibility";
import { WALK_DISTANCE, WalkWindow } from "./WalkWindow";
import {
  ALL_WALL_SIDES,
  cameraClass,
  holdWall,
  isWallHeld,
  WALL_DEFERRED_MASK,
  WALL_DRAW_MASK,
} from "./wallOrder";

const NO_SIDES = 0;

/** Draws one scene through one sink, frame after frame. */
export class SceneRenderer {
  /** The same record for every frame. */
  private readonly frame: ResolvedSceneFrame = {
    cameraX: 0,
    cameraY: 0,
    cameraZ: 0,
    screenCenterX: 0,
    screenCenterZ: 0,
    tileDrawDistance: 0,
    cycle: 0,
    plane: 0,
    renderArea: new Uint8Array(),
    pitchSin: 0,
    pitchCos: 0,
    yawSin: 0,
    yawCos: 0,
  };
  private readonly scene: SceneGraph;
  private readonly occluder: Occluder;
  private readonly queue: TileQueue;
  private readonly window: WalkWindow;
  private readonly painter: ScenePainter;
  private readonly locs: LocPass;

  constructor(
    scene: SceneGraph,
    occluder: Occluder,
    sink: SceneDrawSink,
    heightMap: readonly HeightGrid[],
  ) {
    this.scene = scene;
    this.occluder = occluder;
    this.queue = new TileQueue(scene.slotCount);
    this.window = new WalkWindow(scene, heightMap, this.frame);
    this.painter = new ScenePainter(occluder, sink, this.frame);
    this.locs = new LocPass(scene, this.frame, this.painter, this.queue, this.window);
  }

  /** What a frame is drawn with. The record holds until the next call. */
  resolve(input: SceneWalkInput): ResolvedSceneFrame {
    const { frame, scene } = this;
    const { visibilityMap, yaw } = input;
    const pitch = clamp(input.pitch, PITCH_LOWER_LIMIT, PITCH_UPPER_LIMIT);
    frame.cameraX = clamp(input.cameraX, 0, scene.width * TILE_UNITS - 1);
    frame.cameraY = clamp(input.cameraY, 0, scene.length * TILE_UNITS - 1);
    frame.cameraZ = input.cameraZ;
    frame.screenCenterX = frame.cameraX >> TILE_SHIFT;
    frame.screenCenterZ = frame.cameraY >> TILE_SHIFT;
    frame.tileDrawDistance = input.tileDrawDistance;
    frame.cycle = input.cycle;
    frame.plane = input.plane;
    frame.renderArea = visibilityMap.renderArea(pitch, yaw);
    frame.pitchSin = EXACT_SINE[pitch];
    frame.pitchCos = EXACT_COSINE[pitch];
    frame.yawSin = EXACT_SINE[yaw];
    frame.yawCos = EXACT_COSINE[yaw];
    return frame;
  }

  render(input: SceneWalkInput): ResolvedSceneFrame {
    const frame = this.resolve(input);
    this.occluder.processCulling(frame.plane, frame);
    this.queue.clear();
    this.window.begin();
    try {
      if (!this.sweep(true)) this.sweep(false);
    } finally {
      this.window.end();
    }
    return frame;
  }

  /**
   * Starts a fill at every tile, from the corners of the window inwards. Answers whether all tiles are
   * finished. Unless they are `deferred`, fills start even where tiles farther away are pending.
   */
  private sweep(deferred: boolean): boolean {
    const { scene, window } = this;
    const { minTileX, maxTileX, minTileY, maxTileY } = window;
    const { screenCenterX, screenCenterZ } = this.frame;
    for (let plane = scene.minPlane; plane < scene.planes; plane++) {
      for (let distanceX = WALK_DISTANCE; distanceX >= 0; distanceX--) {
        const west = screenCenterX - distanceX;
        const east = screenCenterX + distanceX;
        if (west < minTileX && east >= maxTileX) continue;
        for (let distanceY = WALK_DISTANCE; distanceY >= 0; distanceY--) {
          const south = screenCenterZ - distanceY;
          const north = screenCenterZ + distanceY;
          if (west >= minTileX) {
            if (south >= minTileY) this.start(plane, west, south, deferred);
            if (north < maxTileY) this.start(plane, west, north, deferred);
          }
          if (east < maxTileX) {
            if (south >= minTileY) this.start(plane, east, south, deferred);
            if (north < maxTileY) this.start(plane, east, north, deferred);
          }
          if (window.tileUpdateCount === 0) return true;
        }
      }
    }
    return false;
  }

  private start(plane: number, x: number, y: number, deferred: boolean): void {
    const slot = this.scene.slotOf(plane, x, y);
    if ((this.window.states[slot] & GROUND_DUE) !== 0) this.fill(slot, deferred);
  }

  /** Draws a tile, and then all that were waiting for it. */
  private fill(first: number, deferred: boolean): void {
    const { queue, scene, window } = this;
    const { states } = window;
    let deferring = deferred;
    queue.insertHead(first);
    for (let slot = queue.popHead(); slot !== NO_SLOT; slot = queue.popHead()) {
      const state = states[slot];
      if ((state & UNFINISHED) === 0) continue;
      if ((state & GROUND_DUE) !== 0 && deferring && window.mustWait(slot)) continue;
      const tile = scene.tileIn(slot);
      if (tile === null) continue;
      if ((state & BARE) !== 0 && deferring) {
        // Most tiles: nothing can come between their ground and their end.
        this.painter.drawGround(tile, tile.plane);
        this.finish(slot);
        continue;
      }
      if ((state & GROUND_DUE) !== 0) {
        deferring = true;
        states[slot] &= ~(GROUND_DUE | BARE);
        this.drawGround(tile, slot);
      }
      if (heldSides(states[slot]) !== 0) this.releaseWall(tile, slot);
      if ((states[slot] & THINGS_DUE) !== 0) {
        const progress = this.locs.drawEntities(tile, slot);
        if (progress === "abandoned") return;
        if (progress === "waiting") continue;
      }
      if (heldSides(states[slot]) !== 0 || window.isFartherPending(slot, NO_SIDES)) continue;
      this.retire(tile, slot);
    }
  }

  /** The ground, with all that comes before the things on it. */
  private drawGround(tile: SceneTile, slot: number): void {
    const { painter, frame, window } = this;
    const { wall, wallDecoration, bridgeUnder, groundItem } = tile;
    if (bridgeUnder !== null) painter.drawUnderBridge(bridgeUnder);
    const showsGround = painter.drawGround(tile, tile.plane);
    if (wall !== null || wallDecoration !== null) {
      const camera = cameraClass(tile, frame);
      const farSides = WALL_DRAW_MASK[camera];
      if (wall !== null) {
        window.states[slot] |= holdWall(wall.orientationA, camera);
        painter.drawWallA(tile, farSides);
        painter.drawWallB(tile, farSides);
      }
      painter.drawWallDecoration(tile, farSides, false);
    }
    if (showsGround) {
      painter.drawGroundDecoration(tile);
      if (groundItem?.dropHeight === 0) painter.drawGroundItem(groundItem);
    }
    this.queueNearer(slot, sharedSides(window.states[slot]));
  }

  /** Draws a held wall as soon as everything behind it is drawn. */
  private releaseWall(tile: SceneTile, slot: number): void {
    const { states } = this.window;
    if (isWallHeld(tile, states[slot], this.frame.cycle)) return;
    states[slot] = releasedWall(states[slot]);
    this.painter.drawWallA(tile, ALL_WALL_SIDES);
  }

  /** Finishes a tile with what comes after the things on it. */
  private retire(tile: SceneTile, slot: number): void {
    const { painter } = this;
    const { groundItem, wall, wallDecoration } = tile;
    if (groundItem !== null && groundItem.dropHeight !== 0) painter.drawGroundItem(groundItem);
    if (wall !== null || wallDecoration !== null) {
      const nearSides = WALL_DEFERRED_MASK[cameraClass(tile, this.frame)];
      if (nearSides !== 0) {
        painter.drawWallDecoration(tile, nearSides, true);
        painter.drawWallB(tile, nearSides);
        painter.drawWallA(tile, nearSides);
      }
    }
    this.finish(slot);
  }

  /** Lets the tiles go on that may have waited for this one. */
  private finish(slot: number): void {
    const { queue, scene, window } = this;
    const above = slot + scene.planeStride;
    if ((window.states[above] & UNFINISHED) !== 0) queue.insertHead(above);
    this.queueNearer(slot, ALL_SIDES);
    window.states[slot] = 0;
    window.tileUpdateCount--;
  }

  /** Queues the neighbours between the tile and the camera, on these sides. */
  private queueNearer(slot: number, sides: number): void {
    const { WEST, NORTH, EAST, SOUTH } = TileSide;
    const { columnStride } = this.scene;
    const nearer = nearerSides(this.window.states[slot]) & sides;
    if ((nearer & EAST) !== 0) this.queueUnfinished(slot + columnStride);
    if ((nearer & NORTH) !== 0) this.queueUnfinished(slot + 1);
    if ((nearer & WEST) !== 0) this.queueUnfinished(slot - columnStride);
    if ((nearer & SOUTH) !== 0) this.queueUnfinished(slot - 1);
  }

  private queueUnfinished(slot: number): void {
    if ((this.window.states[slot] & UNFINISHED) !== 0) this.queue.insertHead(slot);
  }
}
