// Hands what stands on a tile to the sink, unless it is hidden, at its place before the camera.

import type { PickKeyPair } from "../../core/pickKey";
import type {
  GroundItemPile,
  InteractableObject,
  Renderable,
  SceneTile,
  Wall,
  WallDecoration,
} from "../graph/sceneTile";
import type { Occluder } from "./occlusion";
import type { ResolvedSceneFrame, SceneDrawSink } from "./sceneFrame";

/** What hangs on a diagonal wall, on its one face or on the other. */
const DIAGONAL_FACE = 256;
const OTHER_DIAGONAL_FACE = 512;

export class ScenePainter {
  private readonly occluder: Occluder;
  private readonly sink: SceneDrawSink;
  private readonly frame: ResolvedSceneFrame;

  constructor(occluder: Occluder, sink: SceneDrawSink, frame: ResolvedSceneFrame) {
    this.occluder = occluder;
    this.sink = sink;
    this.frame = frame;
  }

  /** Answers whether the tile has ground to be seen. */
  drawGround(tile: SceneTile, plane: number): boolean {
    const { x, y } = tile;
    if (tile.plainTile === null && tile.shapedTile === null) return false;
    if (this.hides() && this.occluder.tileOccluded(plane, x, y, this.frame.cycle)) return false;
    this.sink.drawTile(tile, plane, x, y);
    return true;
  }

  /** What lies under a bridge is drawn as a whole: the bridge comes over it. */
  drawUnderBridge(under: SceneTile): void {
    this.drawGround(under, 0);
    const { wall, entities, entityCount } = under;
    if (wall !== null) this.drawWallPart(wall, wall.renderableA);
    for (let i = 0; i < entityCount; i++) {
      const loc = entities[i];
      if (loc !== null) this.emitLoc(loc);
    }
  }

  /** Draws part A of a wall if it stands on one of the sides. */
  drawWallA(tile: SceneTile, sides: number): void {
    const { wall } = tile;
    if (wall === null || (wall.orientationA & sides) === 0) return;
    if (!this.isWallHidden(tile, wall.orientationA)) this.drawWallPart(wall, wall.renderableA);
  }

  drawWallB(tile: SceneTile, sides: number): void {
    const { wall } = tile;
    if (wall === null || (wall.orientationB & sides) === 0) return;
    if (!this.isWallHidden(tile, wall.orientationB)) this.drawWallPart(wall, wall.renderableB);
  }

  /** Draws a decoration on one of the sides. One on a diagonal wall may come before or after the locs. */
  drawWallDecoration(tile: SceneTile, sides: number, retiring: boolean): void {
    const decoration = tile.wallDecoration;
    if (decoration === null) return;
    const { orientation, orientationB, renderable } = decoration;
    const hangsHere = (orientation & sides) !== 0 || this.isDueOnDiagonal(decoration, retiring);
    if (!hangsHere) return;
    if (this.hides()) {
      const height = this.sink.modelHeight(renderable);
      if (this.occluder.decorationOccluded(tile.plane, tile.x, tile.y, height, this.frame)) return;
    }
    const x = decoration.x + decoration.offsetX;
    const y = decoration.y + decoration.offsetY;
    this.emit(renderable, orientationB, x, decoration.tileHeight, y, decoration);
  }

  drawGroundDecoration({ groundDecoration: decoration }: SceneTile): void {
    if (decoration === null) return;
    const { renderable, x, y, tileHeight } = decoration;
    this.emit(renderable, 0, x, tileHeight, y, decoration);
  }

  drawGroundItem(pile: GroundItemPile): void {
    const { bottom, middle, top, x, y } = pile;
    const height = pile.tileHeight - pile.dropHeight;
    if (bottom !== null) this.emit(bottom, 0, x, height, y, pile);
    if (middle !== null) this.emit(middle, 0, x, height, y, pile);
    if (top !== null) this.emit(top, 0, x, height, y, pile);
  }

  drawLoc(loc: InteractableObject, plane: number): void {
    if (this.hides()) {
      const { minTileX, maxTileX, minTileY, maxTileY } = loc;
      const height = this.sink.modelHeight(loc.renderable);
      // biome-ignore format: the footprint, then the thing
      const isHidden = this.occluder.footprintOccluded(
        plane, minTileX, maxTileX, minTileY, maxTileY, height, this.frame,
      );
      if (isHidden) return;
    }
    this.emitLoc(loc);
  }

  /** Most scenes have nothing that hides others, and asking how tall a thing is may build its model. */
  private hides(): boolean {
    return this.occluder.processed.length > 0;
  }

  private isWallHidden(tile: SceneTile, orientation: number): boolean {
    return (
      this.hides() &&
      this.occluder.wallOccluded(tile.plane, tile.x, tile.y, orientation, this.frame)
    );
  }

  /** A decoration behind a diagonal wall comes with the ground, one before it when the tile retires. */
  private isDueOnDiagonal(decoration: WallDecoration, retiring: boolean): boolean {
    const { orientation, orientationB } = decoration;
    if ((orientation & (DIAGONAL_FACE | OTHER_DIAGONAL_FACE)) === 0) return false;
    let x = decoration.x - this.frame.cameraX;
    let y = decoration.y - this.frame.cameraY;
    if (orientationB === 1 || orientationB === 2) x = -x;
    if (orientationB === 2 || orientationB === 3) y = -y;
    const isBehind = (orientation & DIAGONAL_FACE) !== 0 ? y < x : y > x;
    return isBehind !== retiring;
  }

  private drawWallPart(wall: Wall, renderable: Renderable | null): void {
    // The models of walls are built facing the right way.
    if (renderable !== null) this.emit(renderable, 0, wall.x, wall.tileHeight, wall.y, wall);
  }

  private emitLoc(loc: InteractableObject): void {
    this.emit(loc.renderable, loc.orientation, loc.x, loc.tileHeight, loc.y, loc);
  }

  private emit(
    renderable: Renderable,
    orientation: number,
    x: number,
    height: number,
    y: number,
    key: PickKeyPair,
  ): void {
    const { cameraX, cameraY, cameraZ } = this.frame;
    this.sink.draw(
      renderable,
      orientation,
      (x - cameraX) | 0,
      (height - cameraZ) | 0,
      (y - cameraY) | 0,
      key,
    );
  }
}
