// What the scene renderer walks in a frame: a grid of tiles with all that stands on them.
import type { PickKeyPair } from "../../core/pickKey";
import { PLANE_COUNT, SCENE_SIZE, TILE_CENTRE, TILE_UNITS } from "../../map/sceneSize";
import type { PlainTile, ShapedTile } from "../ground/tileModel";
import {
  type InteractableObject,
  MAX_ENTITIES_PER_TILE,
  newTile,
  type Renderable,
  type SceneTile,
} from "./sceneTile";

/** A wall's displacement is counted in 16ths of its decoration's offset. */
const FULL_DISPLACEMENT = 16;

const SPAN_WEST = 1;
const SPAN_NORTH = 2;
const SPAN_EAST = 4;
const SPAN_SOUTH = 8;

/** A loc as its graph fills it. */
type OwnLoc = { -readonly [Field in keyof InteractableObject]: InteractableObject[Field] };

/** Where a thing goes that stays: its tile, the ground's height there, and the key to pick it by. */
export interface Spot extends PickKeyPair {
  readonly plane: number;
  readonly x: number;
  readonly y: number;
  readonly height: number;
}

type IsLoc = (keyLow: number) => boolean;

/** The plane that one must be on, or above, to see a tile: on a bridge it is the one below. */
export type LogicHeight = (plane: number, x: number, y: number) => number;

/**
 * Tiles are made when something is first placed on them. Where nothing can be placed the answer is
 * false, never an error.
 */
export class SceneGraph {
  readonly planes: number;
  readonly width: number;
  readonly length: number;
  /** How many slots there are, and how far it is from one to that of the next plane or column. */
  readonly slotCount: number;
  readonly planeStride: number;
  readonly columnStride: number;
  /** The lowest plane that is drawn. */
  minPlane = 0;
  /** Counts the frames, in 32 bits. */
  cycle = 0;

  private readonly logicHeight: LogicHeight;
  private readonly tiles: (SceneTile | null)[];
  /**
   * What was placed for this frame alone, as far as the count; behind it are records of earlier frames to
   * be used again.
   */
  private readonly multiTileLocs: OwnLoc[] = [];
  private multiTileCount = 0;

  constructor(
    planes = PLANE_COUNT,
    width = SCENE_SIZE,
    length = SCENE_SIZE,
    logicHeight: LogicHeight = () => 0,
  ) {
    this.planes = planes;
    this.width = width;
    this.length = length;
    this.logicHeight = logicHeight;
    this.columnStride = length + 1;
    this.planeStride = (width + 1) * this.columnStride;
    this.slotCount = (planes + 2) * this.planeStride;
    this.tiles = new Array(this.slotCount).fill(null);
  }

  get multiTileLocCount(): number {
    return this.multiTileCount;
  }

  /** Begins a frame. */
  nextCycle(): number {
    this.cycle = (this.cycle + 1) | 0;
    return this.cycle;
  }

  tile(plane: number, x: number, y: number): SceneTile | null {
    const isInside = plane >= 0 && plane < this.planes && this.covers(x, y);
    return isInside ? this.tiles[this.slotOf(plane, x, y)] : null;
  }

  tileIn(slot: number): SceneTile | null {
    return this.tiles[slot];
  }

  /** Every tile has a slot on each side, above and below: at the edges of the scene they stay empty. */
  slotOf(plane: number, x: number, y: number): number {
    return (plane + 1) * this.planeStride + x * this.columnStride + y;
  }

  reset(): void {
    this.tiles.fill(null);
    this.multiTileLocs.length = 0;
    this.multiTileCount = 0;
  }

  /** Makes a plane the lowest one, with all its tiles. */
  initPlane(plane: number): void {
    this.minPlane = plane;
    for (let x = 0; x < this.width; x++) {
      for (let y = 0; y < this.length; y++) this.ensureTile(plane, x, y);
    }
  }

  setPlainTile(plane: number, x: number, y: number, model: PlainTile): void {
    this.ensureColumn(plane, x, y).plainTile = model;
  }

  setShapedTile(plane: number, x: number, y: number, model: ShapedTile): void {
    this.ensureColumn(plane, x, y).shapedTile = model;
  }

  addGroundDecoration(spot: Spot, renderable: Renderable | null, varn: boolean): void {
    if (!renderable) return;
    const { plane, x, y, height, keyLow, keyHigh } = spot;
    this.ensureTile(plane, x, y).groundDecoration = {
      keyLow,
      keyHigh,
      plane,
      tileHeight: height,
      x: centre(x),
      y: centre(y),
      renderable,
      varn,
    };
  }

  /** `surfaceHeight` tells how high a thing on the tile lifts items that lie on it. */
  addGroundItem(
    spot: Spot,
    top: Renderable | null,
    middle: Renderable | null,
    bottom: Renderable | null,
    surfaceHeight: (loc: InteractableObject) => number,
  ): void {
    const { plane, x, y, height, keyLow, keyHigh } = spot;
    const tile = this.ensureTile(plane, x, y);
    let dropHeight = 0;
    for (const loc of tile.entities) {
      if (loc) dropHeight = Math.max(dropHeight, surfaceHeight(loc));
    }
    tile.groundItem = {
      keyLow,
      keyHigh,
      plane,
      tileHeight: height,
      x: centre(x),
      y: centre(y),
      top,
      middle,
      bottom,
      dropHeight,
    };
  }

  addWall(
    spot: Spot,
    renderableA: Renderable | null,
    renderableB: Renderable | null,
    orientationA: number,
    orientationB: number,
  ): void {
    if (!renderableA && !renderableB) return;
    const { plane, x, y, height, keyLow, keyHigh } = spot;
    this.ensureColumn(plane, x, y).wall = {
      keyLow,
      keyHigh,
      plane,
      tileHeight: height,
      x: centre(x),
      y: centre(y),
      orientationA,
      orientationB,
      renderableA,
      renderableB,
      varn: false,
    };
  }

  addWallDecoration(
    spot: Spot,
    renderable: Renderable | null,
    orientation: number,
    orientationB: number,
    offsetX: number,
    offsetY: number,
    varn: boolean,
  ): void {
    if (!renderable) return;
    const { plane, x, y, height, keyLow, keyHigh } = spot;
    this.ensureColumn(plane, x, y).wallDecoration = {
      keyLow,
      keyHigh,
      plane,
      tileHeight: height,
      x: centre(x),
      y: centre(y),
      orientation,
      orientationB,
      offsetX,
      offsetY,
      renderable,
      varn,
    };
  }

  /** Places scenery over a rectangle of tiles, on all of them or on none. */
  addInteractable(
    spot: Spot,
    spanX: number,
    spanY: number,
    renderable: Renderable | null,
    orientation: number,
    varn: boolean,
  ): boolean {
    if (!renderable) return true;
    const { plane, x, y, height, keyLow, keyHigh } = spot;
    const loc = Object.assign(newLoc(renderable), {
      keyLow,
      keyHigh,
      plane,
      tileHeight: height,
      x: x * TILE_UNITS + TILE_CENTRE * spanX,
      y: y * TILE_UNITS + TILE_CENTRE * spanY,
      orientation,
      minTileX: x,
      minTileY: y,
      maxTileX: x + spanX - 1,
      maxTileY: y + spanY - 1,
      varn,
    });
    return this.stand(loc);
  }

  /**
   * Places a thing for this frame on every tile within `radius` of it; `expand` adds a tile to the
   * sides that it faces. It takes plain numbers, as it runs for everybody in each frame.
   */
  addForFrame(
    plane: number,
    worldX: number,
    worldY: number,
    tileHeight: number,
    radius: number,
    renderable: Renderable | null,
    orientation: number,
    expand: boolean,
    keyLow: number,
    keyHigh: number,
  ): boolean {
    if (!renderable) return true;
    let lowX = worldX - radius;
    let lowY = worldY - radius;
    let highX = worldX + radius;
    let highY = worldY + radius;
    if (expand) {
      if (orientation > 640 && orientation < 1408) highY += TILE_UNITS;
      if (orientation > 1152 && orientation < 1920) highX += TILE_UNITS;
      if (orientation > 1664 || orientation < 384) lowY -= TILE_UNITS;
      if (orientation > 128 && orientation < 896) lowX -= TILE_UNITS;
    }
    this.multiTileLocs[this.multiTileCount] ??= newLoc(renderable);
    const loc = this.multiTileLocs[this.multiTileCount];
    loc.keyLow = keyLow;
    loc.keyHigh = keyHigh;
    loc.plane = plane;
    loc.tileHeight = tileHeight;
    loc.x = worldX;
    loc.y = worldY;
    loc.renderable = renderable;
    loc.orientation = orientation;
    loc.minTileX = toTile(lowX);
    loc.minTileY = toTile(lowY);
    loc.maxTileX = toTile(highX);
    loc.maxTileY = toTile(highY);
    loc.drawnOnCycle = 0;
    if (!this.stand(loc)) return false;
    this.multiTileCount++;
    return true;
  }

  /** Enters a thing on all its tiles, unless one of them has no room. */
  private stand(loc: InteractableObject): boolean {
    const { plane, minTileX, minTileY, maxTileX, maxTileY } = loc;
    if (!this.hasRoom(plane, minTileX, minTileY, maxTileX, maxTileY)) return false;
    for (let x = minTileX; x <= maxTileX; x++) {
      for (let y = minTileY; y <= maxTileY; y++) {
        const mask =
          (x > minTileX ? SPAN_WEST : 0) |
          (x < maxTileX ? SPAN_EAST : 0) |
          (y > minTileY ? SPAN_SOUTH : 0) |
          (y < maxTileY ? SPAN_NORTH : 0);
        const tile = this.ensureColumn(plane, x, y);
        if (tile.entities.length === 0) {
          tile.entities = [];
          tile.entityMasks = [];
        }
        tile.entities[tile.entityCount] = loc;
        tile.entityMasks[tile.entityCount] = mask;
        tile.combinedEntityMask |= mask;
        tile.entityCount++;
      }
    }
    return true;
  }

  removeWall(plane: number, x: number, y: number): void {
    const tile = this.tile(plane, x, y);
    if (tile) tile.wall = null;
  }

  removeWallDecoration(plane: number, x: number, y: number): void {
    const tile = this.tile(plane, x, y);
    if (tile) tile.wallDecoration = null;
  }

  removeGroundDecoration(plane: number, x: number, y: number): void {
    const tile = this.tile(plane, x, y);
    if (tile) tile.groundDecoration = null;
  }

  removeGroundItem(plane: number, x: number, y: number): void {
    const tile = this.tile(plane, x, y);
    if (tile) tile.groundItem = null;
  }

  /** Removes the loc whose footprint begins on this tile. */
  removeEntity(plane: number, x: number, y: number, isLoc: IsLoc): void {
    const loc = this.locAt(plane, x, y, isLoc);
    if (loc) this.detach(loc);
  }

  /** Takes a thing off every tile that it covers; the others there keep their order. */
  detach(loc: InteractableObject): void {
    for (let x = loc.minTileX; x <= loc.maxTileX; x++) {
      for (let y = loc.minTileY; y <= loc.maxTileY; y++) {
        if (this.detachAt(loc.plane, x, y, loc)) continue;
        // Half on a bridge, a thing stands on two planes: only the bridge has been lowered.
        if (!this.detachAt(loc.plane + 1, x, y, loc)) this.detachAt(loc.plane - 1, x, y, loc);
      }
    }
  }

  /** Ends a frame: takes away what was placed for it alone. */
  clearMultiTileLocs(): void {
    for (let i = 0; i < this.multiTileCount; i++) this.detach(this.multiTileLocs[i]);
    this.multiTileCount = 0;
  }

  wallKey(plane: number, x: number, y: number): PickKeyPair | null {
    return keyOf(this.tile(plane, x, y)?.wall);
  }

  floorKey(plane: number, x: number, y: number): PickKeyPair | null {
    return keyOf(this.tile(plane, x, y)?.groundDecoration);
  }

  interactableKey(plane: number, x: number, y: number, isLoc: IsLoc): PickKeyPair | null {
    return keyOf(this.locAt(plane, x, y, isLoc));
  }

  /** Whether anything on the tile but its items has this key. */
  matches(plane: number, x: number, y: number, keyLow: number, keyHigh: number): boolean {
    const tile = this.tile(plane, x, y);
    if (!tile) return false;
    const hasKey = (placed: PickKeyPair | null) =>
      placed !== null && placed.keyLow === keyLow && placed.keyHigh === keyHigh;
    return (
      hasKey(tile.wall) ||
      hasKey(tile.wallDecoration) ||
      hasKey(tile.groundDecoration) ||
      tile.entities.some(hasKey)
    );
  }

  /** Brings a wall decoration nearer to the tile's centre, by 16ths of its offset. */
  displace(plane: number, x: number, y: number, amount: number): void {
    const decoration = this.tile(plane, x, y)?.wallDecoration;
    if (!decoration) return;
    decoration.offsetX = Math.trunc((amount * decoration.offsetX) / FULL_DISPLACEMENT);
    decoration.offsetY = Math.trunc((amount * decoration.offsetY) / FULL_DISPLACEMENT);
  }

  /** Moves a column of tiles down by one plane and keeps its lowest tile under the new one. */
  applyBridge(x: number, y: number, isLoc: IsLoc): void {
    const ground = this.tiles[this.slotOf(0, x, y)];
    const top = PLANE_COUNT - 1;
    for (let plane = 0; plane < top; plane++) {
      const above = this.tiles[this.slotOf(plane + 1, x, y)];
      this.tiles[this.slotOf(plane, x, y)] = above;
      if (!above) continue;
      for (const loc of above.entities) {
        if (loc && startsOn(loc, x, y) && isLoc(loc.keyLow)) loc.plane--;
      }
    }
    this.ensureTile(0, x, y).bridgeUnder = ground;
    this.tiles[this.slotOf(top, x, y)] = null;
  }

  private detachAt(plane: number, x: number, y: number, loc: InteractableObject): boolean {
    const tile = this.tile(plane, x, y);
    return tile !== null && detachFrom(tile, loc);
  }

  private covers(x: number, y: number): boolean {
    return x >= 0 && x < this.width && y >= 0 && y < this.length;
  }

  private ensureTile(plane: number, x: number, y: number): SceneTile {
    const slot = this.slotOf(plane, x, y);
    let tile = this.tiles[slot];
    if (!tile) {
      tile = newTile(plane, x, y);
      tile.logicHeight = this.logicHeight(plane, x, y);
      this.tiles[slot] = tile;
    }
    return tile;
  }

  /** The tile, once it and all tiles below it exist. */
  private ensureColumn(plane: number, x: number, y: number): SceneTile {
    for (let below = 0; below < plane; below++) this.ensureTile(below, x, y);
    return this.ensureTile(plane, x, y);
  }

  private hasRoom(plane: number, x: number, y: number, maxX: number, maxY: number): boolean {
    for (let tileX = x; tileX <= maxX; tileX++) {
      for (let tileY = y; tileY <= maxY; tileY++) {
        if (!this.covers(tileX, tileY)) return false;
        const tile = this.tile(plane, tileX, tileY);
        if (tile && tile.entityCount >= MAX_ENTITIES_PER_TILE) return false;
      }
    }
    return true;
  }

  private locAt(plane: number, x: number, y: number, isLoc: IsLoc): InteractableObject | null {
    const entities = this.tile(plane, x, y)?.entities ?? [];
    return entities.find((loc) => loc && isLoc(loc.keyLow) && startsOn(loc, x, y)) ?? null;
  }
}

const centre = (tile: number): number => tile * TILE_UNITS + TILE_CENTRE;
const toTile = (world: number): number => Math.trunc(world / TILE_UNITS);
const startsOn = (loc: InteractableObject, x: number, y: number): boolean =>
  loc.minTileX === x && loc.minTileY === y;
const keyOf = (placed: PickKeyPair | null | undefined): PickKeyPair | null =>
  placed ? { keyLow: placed.keyLow, keyHigh: placed.keyHigh } : null;

const newLoc = (renderable: Renderable): OwnLoc => ({
  keyLow: 0,
  keyHigh: 0,
  plane: 0,
  tileHeight: 0,
  x: 0,
  y: 0,
  renderable,
  orientation: 0,
  minTileX: 0,
  minTileY: 0,
  maxTileX: 0,
  maxTileY: 0,
  varn: false,
  drawnOnCycle: 0,
  sortKey: 0,
});

/** Answers whether it stood there. */
function detachFrom(tile: SceneTile, loc: InteractableObject): boolean {
  const { entities, entityMasks } = tile;
  const slot = entities.indexOf(loc);
  if (slot < 0) return false;
  const last = --tile.entityCount;
  for (let i = slot; i < last; i++) {
    entities[i] = entities[i + 1];
    entityMasks[i] = entityMasks[i + 1];
  }
  entities[last] = null;
  entityMasks[last] = 0;
  tile.combinedEntityMask = 0;
  for (let i = 0; i < last; i++) tile.combinedEntityMask |= entityMasks[i];
  return true;
}
