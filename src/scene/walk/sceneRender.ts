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
import { TileQueue } from "./tileQueue";
import { TileSide } from "./tileSides";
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
const ALL_SIDES = TileSide.WEST | TileSide.NORTH | TileSide.EAST | TileSide.SOUTH;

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
  private readonly queue = new TileQueue();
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
    this.window = new WalkWindow(scene, heightMap, this.frame);
    this.painter = new ScenePainter(occluder, sink, this.frame);
    this.locs = new LocPass(scene, this.frame, this.painter, this.queue);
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
    const tile = this.scene.tile(plane, x, y);
    if (tile?.draw) this.fill(tile, deferred);
  }

  /** Draws a tile, and then all that were waiting for it. */
  private fill(first: SceneTile, deferred: boolean): void {
    const { queue, window } = this;
    let deferring = deferred;
    queue.insertHead(first);
    for (let tile = queue.popHead(); tile !== null; tile = queue.popHead()) {
      if (!tile.visible) continue;
      if (tile.draw) {
        if (deferring && window.mustWait(tile)) continue;
        deferring = true;
        tile.draw = false;
        this.drawGround(tile);
      }
      this.releaseWall(tile);
      if (tile.drawEntities) {
        const progress = this.locs.drawEntities(tile);
        if (progress === "abandoned") return;
        if (progress === "waiting") continue;
      }
      if (tile.wallCullDirection !== 0 || window.isFartherPending(tile, NO_SIDES)) continue;
      this.retire(tile);
    }
  }

  /** The ground, with all that comes before the things on it. */
  private drawGround(tile: SceneTile): void {
    const { painter, frame } = this;
    const { wall, wallDecoration, bridgeUnder, groundItem } = tile;
    if (bridgeUnder !== null) painter.drawUnderBridge(bridgeUnder);
    const showsGround = painter.drawGround(tile, tile.plane);
    if (wall !== null || wallDecoration !== null) {
      const camera = cameraClass(tile, frame);
      const farSides = WALL_DRAW_MASK[camera];
      tile.wallDrawFlags = WALL_DEFERRED_MASK[camera];
      if (wall !== null) {
        holdWall(tile, wall.orientationA, camera);
        painter.drawWallA(tile, farSides);
        painter.drawWallB(tile, farSides);
      }
      painter.drawWallDecoration(tile, farSides, false);
    }
    if (showsGround) {
      painter.drawGroundDecoration(tile);
      if (groundItem?.dropHeight === 0) painter.drawGroundItem(groundItem);
    }
    this.queueNearer(tile, tile.combinedEntityMask);
  }

  /** Draws a held wall as soon as everything behind it is drawn. */
  private releaseWall(tile: SceneTile): void {
    if (tile.wallCullDirection === 0 || isWallHeld(tile, this.frame.cycle)) return;
    tile.wallCullDirection = 0;
    this.painter.drawWallA(tile, ALL_WALL_SIDES);
  }

  /** Finishes a tile with what comes after the things on it, and lets the next ones go on. */
  private retire(tile: SceneTile): void {
    const { painter, queue, scene } = this;
    const { groundItem, wallDrawFlags } = tile;
    tile.visible = false;
    this.window.tileUpdateCount--;
    if (groundItem !== null && groundItem.dropHeight !== 0) painter.drawGroundItem(groundItem);
    if (wallDrawFlags !== 0) {
      painter.drawWallDecoration(tile, wallDrawFlags, true);
      painter.drawWallB(tile, wallDrawFlags);
      painter.drawWallA(tile, wallDrawFlags);
    }
    const above = scene.tile(tile.renderPlane + 1, tile.x, tile.y);
    if (above?.visible) queue.insertHead(above);
    this.queueNearer(tile, ALL_SIDES);
  }

  /** Queues the neighbours between the tile and the camera, on these sides. */
  private queueNearer({ x, y, renderPlane }: SceneTile, sides: number): void {
    const { screenCenterX, screenCenterZ } = this.frame;
    const { WEST, NORTH, EAST, SOUTH } = TileSide;
    if (x < screenCenterX && (sides & EAST) !== 0) this.queueVisible(renderPlane, x + 1, y);
    if (y < screenCenterZ && (sides & NORTH) !== 0) this.queueVisible(renderPlane, x, y + 1);
    if (x > screenCenterX && (sides & WEST) !== 0) this.queueVisible(renderPlane, x - 1, y);
    if (y > screenCenterZ && (sides & SOUTH) !== 0) this.queueVisible(renderPlane, x, y - 1);
  }

  private queueVisible(plane: number, x: number, y: number): void {
    const tile = this.scene.tile(plane, x, y);
    if (tile?.visible) this.queue.insertHead(tile);
  }
}
