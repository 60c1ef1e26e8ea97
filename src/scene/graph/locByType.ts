// What a loc of each type becomes in the scene: what is seen of it, the shade and the cover that it gives,
// and what it blocks.
import { pickDataType, pickUid } from "../../core/pickKey";
import type { ObjectDefinition } from "../../definitions/object";
import type { CollisionMap } from "../../map/CollisionMap";
import { applyLocCollision } from "../../map/placedLocs";
import { cornerIndex, type Scene } from "../../map/Scene";
import { SCENE_SIZE } from "../../map/sceneSize";
import type { SceneGraph, Spot } from "./SceneGraph";
import type { Renderable } from "./sceneTile";

/** How a loc is placed: the types that this module tells apart. */
const Type = {
  WALL: 0,
  WALL_CORNER: 2,
  LAST_WALL: 3,
  DECORATION: 4,
  DECORATION_OFF_WALL: 5,
  /** On the far side of its tile. */
  DECORATION_INSIDE: 7,
  LAST_DECORATION: 8,
  DIAGONAL_WALL: 9,
  SCENERY: 10,
  DIAGONAL_SCENERY: 11,
  GROUND_DECORATION: 22,
} as const;

/** Roofs, which cover what lies under them when they are above the ground. */
const COVERING_TYPES: readonly number[] = [12, 14, 15, 16, 17];

// By quarter turns: the edge of its tile on which a wall stands, the corner on which a pillar does, and
// where a decoration goes when its wall is thick.
const FACES: readonly number[] = [1, 2, 4, 8];
const CORNERS: readonly number[] = [16, 32, 64, 128];
const STRAIGHT_STEPS = [
  [1, 0],
  [0, -1],
  [-1, 0],
  [0, 1],
] as const;
const DIAGONAL_STEPS = [
  [1, -1],
  [-1, -1],
  [-1, 1],
  [1, 1],
] as const;
/** In place of an edge: the decoration hangs across its tile. */
const DIAGONAL = 256;
/** Added to a face, it asks for the mirrored or diagonal form of a model. */
const OTHER_FORM = 4;

const WALL_SHADE = 50;
const ENTITY_SHADE_DIVISOR = 4;
const MAX_ENTITY_SHADE = 30;
const DEFAULT_ENTITY_SHADE = 15;
const DEFAULT_DISPLACEMENT = 16;

/** The edges that hide what is behind them, by the axis along which they lie. */
const CULL_X = 0x249;
const CULL_Y = 0x492;
const CULL_ALL = 0x924;

/** By quarter turns, as offsets from the tile: the corner that a pillar shades. */
const SHADED_CORNERS = [
  [0, 1],
  [1, 1],
  [1, 0],
  [0, 0],
] as const;
/** By quarter turns: which corner keeps a wall's cover, and the cover itself. */
const COVERS = [
  [0, 0, CULL_X],
  [0, 1, CULL_Y],
  [1, 0, CULL_X],
  [0, 0, CULL_Y],
] as const;

export interface PlacementState {
  readonly scene: Scene;
  readonly graph: SceneGraph;
  /** Null: the loc blocks nothing. */
  readonly collision: CollisionMap | null;
}

export interface PlacementPorts {
  definition(id: number, dataType: number): ObjectDefinition;
  model(
    definition: ObjectDefinition,
    type: number,
    face: number,
    x: number,
    height: number,
    y: number,
    heightPlane: number,
  ): Renderable | null;
  /** A loc that moves or changes its looks. */
  animated(
    definition: ObjectDefinition,
    type: number,
    face: number,
    heightPlane: number,
    x: number,
    y: number,
  ): Renderable;
  /** How far from its centre a loc reaches. */
  radius(
    definition: ObjectDefinition,
    type: number,
    face: number,
    renderable: Renderable,
  ): number | null;
  lowMemory?(): boolean;
  /** The only plane that is shown in low memory. */
  basePlane?(): number;
  sound?(plane: number, x: number, y: number, definition: ObjectDefinition, face: number): void;
  /** Whether those that are mere ornament are wanted. */
  groundDecorations?(): boolean;
}

/** A loc on its way into the scene. */
interface Placing extends Spot {
  readonly state: PlacementState;
  readonly ports: PlacementPorts;
  readonly definition: ObjectDefinition;
  readonly type: number;
  readonly face: number;
  /** The footprint as it lies. */
  readonly width: number;
  readonly depth: number;
  readonly isRuntime: boolean;
  renderable(modelType: number, face: number): Renderable | null;
}

/** Answers whether the loc stands in the scene now. */
export function placeByType(loc: Placing): boolean {
  const { type } = loc;
  if (type < 0) return false;
  if (type <= Type.LAST_WALL) return placeWall(loc);
  if (type <= Type.LAST_DECORATION) return placeWallDecoration(loc);
  if (type === Type.GROUND_DECORATION) return placeGroundDecoration(loc);
  if (type === Type.SCENERY || type === Type.DIAGONAL_SCENERY) return placeScenery(loc);
  return placeOnOneTile(loc);
}

// ── Walls, and what hangs on them. ──

function placeWall(loc: Placing): boolean {
  const { state, definition, type, face } = loc;
  const isCorner = type === Type.WALL_CORNER;
  const next = (face + 1) & 3;
  const first = loc.renderable(type, isCorner ? face + OTHER_FORM : face);
  const second = isCorner ? loc.renderable(type, next) : null;
  const stands = type === Type.WALL || isCorner ? FACES : CORNERS;
  const other = isCorner ? FACES[next] : 0;
  state.graph.addWall(loc, first, second, stands[face], other);

  if (!loc.isRuntime) {
    if (definition.shading && !isCorner) {
      shadeCorner(loc, face);
      if (type === Type.WALL) shadeCorner(loc, (face + 3) & 3);
    }
    if (definition.culling && (type === Type.WALL || isCorner)) {
      cover(loc, face);
      if (isCorner) cover(loc, next);
    }
  }
  collide(loc);
  if (type === Type.WALL || isCorner) pushDecoration(loc);
  return true;
}

function shadeCorner({ state, plane, x, y }: Placing, corner: number): void {
  const [dx, dy] = SHADED_CORNERS[corner];
  state.scene.shading[cornerIndex(plane, x + dx, y + dy)] = WALL_SHADE;
}

function cover({ state, plane, x, y }: Placing, edge: number): void {
  const [dx, dy, cull] = COVERS[edge];
  state.scene.culling[cornerIndex(plane, x + dx, y + dy)] |= cull;
}

/** A decoration that came before its wall moves with the wall's thickness. */
function pushDecoration({ state, definition, plane, x, y, isRuntime }: Placing): void {
  const { decorationDisplacement: displacement } = definition;
  if (isRuntime || displacement === DEFAULT_DISPLACEMENT) return;
  state.graph.displace(plane, x, y, displacement);
}

function placeWallDecoration(loc: Placing): boolean {
  const { type, face } = loc;
  if (type === Type.DECORATION) {
    hang(loc, face, FACES[face], 0, NO_STEP, 0);
  } else if (type === Type.DECORATION_OFF_WALL) {
    hang(loc, face, FACES[face], 0, STRAIGHT_STEPS[face], wallDisplacement(loc));
  } else if (type === Type.DECORATION_INSIDE) {
    const opposite = (face + 2) & 3;
    hang(loc, opposite + OTHER_FORM, DIAGONAL, opposite, NO_STEP, 0);
  } else {
    const distance = wallDisplacement(loc) >> 1;
    hang(loc, face + OTHER_FORM, DIAGONAL, face, DIAGONAL_STEPS[face], distance);
  }
  return true;
}

const NO_STEP = [0, 0] as const;

function hang(
  loc: Placing,
  modelFace: number,
  orientation: number,
  rotation: number,
  [stepX, stepY]: readonly [number, number],
  distance: number,
): void {
  loc.state.graph.addWallDecoration(
    loc,
    loc.renderable(Type.DECORATION, modelFace),
    orientation,
    rotation,
    stepX * distance,
    stepY * distance,
    loc.definition.varnic,
  );
}

/** How far the tile's wall keeps a decoration off its edge. */
function wallDisplacement({ state, ports, plane, x, y }: Placing): number {
  const wall = state.graph.wallKey(plane, x, y);
  if (wall === null) return DEFAULT_DISPLACEMENT;
  const { keyHigh } = wall;
  return ports.definition(pickUid(keyHigh), pickDataType(keyHigh)).decorationDisplacement;
}

// ── All others. ──

function placeGroundDecoration(loc: Placing): boolean {
  const { state, ports, definition, face } = loc;
  const isMoreThanOrnament =
    !loc.isRuntime &&
    (definition.interactive !== 0 || definition.clipType === 1 || definition.obstructs);
  if (ports.groundDecorations?.() === false && !isMoreThanOrnament) return false;
  const renderable = loc.renderable(Type.GROUND_DECORATION, face);
  state.graph.addGroundDecoration(loc, renderable, definition.varnic);
  collide(loc);
  return true;
}

function placeScenery(loc: Placing): boolean {
  const { definition, type, face, width, depth } = loc;
  const renderable = loc.renderable(Type.SCENERY, face);
  const orientation = type === Type.DIAGONAL_SCENERY ? DIAGONAL : 0;
  const isPlaced = renderable !== null && stand(loc, renderable, width, depth, orientation);
  if (isPlaced && definition.shading && !loc.isRuntime) shadeFootprint(loc, renderable);
  collide(loc);
  return isPlaced;
}

function shadeFootprint(loc: Placing, renderable: Renderable): void {
  const { state, ports, definition, plane, x, y, face, width, depth } = loc;
  const { shading } = state.scene;
  const radius = ports.radius(definition, Type.SCENERY, face, renderable);
  const cast = radius === null ? DEFAULT_ENTITY_SHADE : Math.trunc(radius / ENTITY_SHADE_DIVISOR);
  const shade = Math.min(cast, MAX_ENTITY_SHADE);
  const endX = Math.min(x + width, SCENE_SIZE);
  const endY = Math.min(y + depth, SCENE_SIZE);
  for (let cornerX = x; cornerX <= endX; cornerX++) {
    for (let cornerY = y; cornerY <= endY; cornerY++) {
      const corner = cornerIndex(plane, cornerX, cornerY);
      shading[corner] = Math.max(shading[corner], shade);
    }
  }
}

/** Diagonal walls and roofs. */
function placeOnOneTile(loc: Placing): boolean {
  const { state, plane, x, y, type, face } = loc;
  const isPlaced = stand(loc, loc.renderable(type, face), 1, 1, 0);
  if (!loc.isRuntime && plane > 0 && COVERING_TYPES.includes(type)) {
    state.scene.culling[cornerIndex(plane, x, y)] |= CULL_ALL;
  }
  collide(loc);
  if (type === Type.DIAGONAL_WALL) pushDecoration(loc);
  return isPlaced;
}

function stand(
  loc: Placing,
  renderable: Renderable | null,
  width: number,
  depth: number,
  orientation: number,
): boolean {
  const { graph } = loc.state;
  return graph.addInteractable(loc, width, depth, renderable, orientation, loc.definition.varnic);
}

function collide({ state, definition, type, face, x, y }: Placing): void {
  if (state.collision === null) return;
  applyLocCollision(state.collision, definition, { type, rotation: face }, x, y);
}
