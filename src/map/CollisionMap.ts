import { isInScene, SCENE_SIZE } from "./sceneSize";

/** What a collision word says of its tile. A solid wall or object stops projectiles as well. */
export const CollisionFlag = {
  WALL_NORTH_WEST: 0x1,
  WALL_NORTH: 0x2,
  WALL_NORTH_EAST: 0x4,
  WALL_EAST: 0x8,
  WALL_SOUTH_EAST: 0x10,
  WALL_SOUTH: 0x20,
  WALL_SOUTH_WEST: 0x40,
  WALL_WEST: 0x80,
  OBJECT: 0x100,
  SOLID_WALL_NORTH_WEST: 0x200,
  SOLID_WALL_NORTH: 0x400,
  SOLID_WALL_NORTH_EAST: 0x800,
  SOLID_WALL_EAST: 0x1000,
  SOLID_WALL_SOUTH_EAST: 0x2000,
  SOLID_WALL_SOUTH: 0x4000,
  SOLID_WALL_SOUTH_WEST: 0x8000,
  SOLID_WALL_WEST: 0x10000,
  SOLID_OBJECT: 0x20000,
  BLOCKED: 0x200000,
  /** No map data has been loaded for the tile. */
  UNLOADED: 0x1000000,
  /** The scene's border: every wall, object and block at once. */
  OUTSIDE: 0xffffff,
} as const;

/** From a wall's or object's flag to its solid one. */
const SOLID_SHIFT = 9;

const ADD = 0;
const CLEAR = 1;
type CollisionOp = typeof ADD | typeof CLEAR;

/** One closed edge: the flag on the wall's own tile, and the one on the tile it faces. */
interface Edge {
  readonly flag: number;
  readonly x: number;
  readonly y: number;
  readonly mirrored: number;
}

const edge = (flag: number, x: number, y: number, mirrored: number): Edge => ({
  flag,
  x,
  y,
  mirrored,
});
const C = CollisionFlag;
const WEST = edge(C.WALL_WEST, -1, 0, C.WALL_EAST);
const NORTH = edge(C.WALL_NORTH, 0, 1, C.WALL_SOUTH);
const EAST = edge(C.WALL_EAST, 1, 0, C.WALL_WEST);
const SOUTH = edge(C.WALL_SOUTH, 0, -1, C.WALL_NORTH);
const DIAGONALS: readonly (readonly Edge[])[] = [
  [edge(C.WALL_NORTH_WEST, -1, 1, C.WALL_SOUTH_EAST)],
  [edge(C.WALL_NORTH_EAST, 1, 1, C.WALL_SOUTH_WEST)],
  [edge(C.WALL_SOUTH_EAST, 1, -1, C.WALL_NORTH_WEST)],
  [edge(C.WALL_SOUTH_WEST, -1, -1, C.WALL_NORTH_EAST)],
];

/** The edges that a wall closes, by its type and then the way it faces. */
const WALL_EDGES: readonly (readonly (readonly Edge[])[])[] = [
  [[WEST], [NORTH], [EAST], [SOUTH]],
  DIAGONALS,
  [
    [WEST, NORTH],
    [NORTH, EAST],
    [EAST, SOUTH],
    [SOUTH, WEST],
  ],
  DIAGONALS,
];

/** What blocks the way on one plane of the scene: a word of flags for each tile. */
export class CollisionMap {
  /** The words, column by column. */
  readonly flags = new Int32Array(SCENE_SIZE * SCENE_SIZE);

  constructor() {
    this.reset();
  }

  /** Joins what the ground blocks to what its locs do. */
  joinGround(words: Int32Array): void {
    for (let tile = 0; tile < words.length; tile++) {
      this.flags[tile] = (this.flags[tile] & ~C.UNLOADED) | words[tile];
    }
  }

  reset(): void {
    const last = SCENE_SIZE - 1;
    for (let x = 0; x < SCENE_SIZE; x++) {
      for (let y = 0; y < SCENE_SIZE; y++) {
        const onBorder = x === 0 || y === 0 || x === last || y === last;
        this.flags[x * SCENE_SIZE + y] = onBorder ? C.OUTSIDE : C.UNLOADED;
      }
    }
  }

  at(x: number, y: number): number {
    return this.flags[x * SCENE_SIZE + y];
  }

  add(x: number, y: number, flag: number): void {
    if (isInScene(x, y)) this.flags[x * SCENE_SIZE + y] |= flag;
  }

  /** Takes the flag away, whoever set it, and marks the tile as loaded. */
  clear(x: number, y: number, flag: number): void {
    if (isInScene(x, y)) this.flags[x * SCENE_SIZE + y] &= C.OUTSIDE - flag;
  }

  markLoaded(x: number, y: number): void {
    if (isInScene(x, y)) this.flags[x * SCENE_SIZE + y] &= ~C.UNLOADED;
  }

  block(x: number, y: number): void {
    this.add(x, y, C.BLOCKED);
  }

  unblock(x: number, y: number): void {
    this.clear(x, y, C.BLOCKED);
  }

  addObject(x: number, y: number, sizeX: number, sizeY: number, solid: boolean): void {
    this.applyObject(x, y, sizeX, sizeY, solid, ADD);
  }

  removeObject(x: number, y: number, sizeX: number, sizeY: number, solid: boolean): void {
    this.applyObject(x, y, sizeX, sizeY, solid, CLEAR);
  }

  addWall(x: number, y: number, type: number, face: number, solid: boolean): void {
    this.applyWall(x, y, type, face, false, ADD);
    if (solid) this.applyWall(x, y, type, face, true, ADD);
  }

  removeWall(x: number, y: number, type: number, face: number, solid: boolean): void {
    this.applyWall(x, y, type, face, false, CLEAR);
    if (solid) this.applyWall(x, y, type, face, true, CLEAR);
  }

  /** Sets or clears a wall's flags, the plain or the solid ones, on both sides of each edge. */
  applyWall(
    x: number,
    y: number,
    type: number,
    face: number,
    solid: boolean,
    op: CollisionOp,
  ): void {
    const shift = solid ? SOLID_SHIFT : 0;
    for (const closed of WALL_EDGES[type]?.[face] ?? []) {
      this.apply(x, y, closed.flag << shift, op);
      this.apply(x + closed.x, y + closed.y, closed.mirrored << shift, op);
    }
  }

  private applyObject(
    x: number,
    y: number,
    sizeX: number,
    sizeY: number,
    solid: boolean,
    op: CollisionOp,
  ): void {
    const flag = solid ? C.OBJECT | C.SOLID_OBJECT : C.OBJECT;
    for (let tileX = x; tileX < x + sizeX; tileX++) {
      for (let tileY = y; tileY < y + sizeY; tileY++) this.apply(tileX, tileY, flag, op);
    }
  }

  private apply(x: number, y: number, flag: number, op: CollisionOp): void {
    if (op === ADD) this.add(x, y, flag);
    else this.clear(x, y, flag);
  }
}
