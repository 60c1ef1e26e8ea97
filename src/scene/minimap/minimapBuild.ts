// What stands on the minimap's ground: walls, things that have a picture of their own there, and the
// icons of places.
import {
  isLocKey,
  type PickKeyPair,
  pickable,
  pickDataType,
  pickOrientation,
  pickType,
  pickUid,
} from "../../core/pickKey";
import type { ObjectDefinition } from "../../definitions/object";
import type { FlagGrid } from "../../map/groundHeight";
import { SCENE_SIZE } from "../../map/sceneSize";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import { drawSprite, type Sprite } from "../../rendering/sprites/sprite";
import type { SceneGraph } from "../graph/SceneGraph";
import { CELL, cellX, cellY, visitShownTiles } from "./minimap";

/** What a loc's definition says of the minimap; the pictures are -1 for none. */
export type MapMarks = Pick<
  ObjectDefinition,
  "mapScene" | "mapFunction" | "varnic" | "dataType" | "sizeX" | "sizeY"
>;

export interface MapMarkSource {
  /** Null when the loc has no sound definition. */
  definition(id: number, dataType: number): MapMarks | null;
  /** A picture by its store's number and its own. */
  sprite(type: number, id: number): Sprite | null;
}

/** The icon of a place, on its tile. */
export interface MapFunctionEntry {
  readonly spriteType: number;
  readonly spriteId: number;
  readonly sprite: Sprite | null;
  readonly x: number;
  readonly y: number;
}

const SURVEYED_IDS = 40;

/** The pictures' stores. */
const MAP_SCENE_TYPE_VARN = 2;
const MAP_SCENE_TYPE_NEW = 3;
const MAP_FUNCTION_TYPE_VARN = 5;
const MAP_FUNCTION_TYPE_NEW = 3;

const WALL_COLOUR = 0xffffff;
const DIAGONAL_COLOUR = 0xeeeeee;
/** Doors and gates. */
const INTERACTIVE_COLOUR = 0xee0000;

/** Loc types, as map files number them. */
const STRAIGHT_WALL = 0;
const WALL_CORNER = 2;
const WALL_PILLAR = 3;
const DIAGONAL_WALL = 9;

const LAST = CELL - 1;

/** Draws what stands on the tiles that the minimap of a plane shows. */
export function drawMapScenes(
  raster: Raster2D,
  graph: SceneGraph,
  plane: number,
  flags: readonly FlagGrid[],
  source: MapMarkSource,
): void {
  visitShownTiles(graph, plane, flags, (tile, tilePlane, x, y) => {
    const { entityCount, groundDecoration, wall } = tile;
    if (wall && !drawPicture(raster, wall, x, y, source)) drawWallMarker(raster, wall, x, y);
    const loc = entityCount > 0 ? graph.interactableKey(tilePlane, x, y, isLocKey) : null;
    if (loc && !drawPicture(raster, loc, x, y, source)) drawDiagonalMarker(raster, loc, x, y);
    if (groundDecoration) drawPicture(raster, groundDecoration, x, y, source);
  });
}

/** The ground decorations of a plane. */
export interface DecorationSurvey {
  /** The icons of places; they may lie beyond what is painted. */
  readonly functions: readonly MapFunctionEntry[];
  /** For the diagnostics: how many decorations there are, also by data type, and the first ids. */
  readonly decorations: number;
  readonly decorationsByType: readonly number[];
  readonly decorationIds: readonly number[];
}

export function surveyDecorations(
  graph: SceneGraph,
  plane: number,
  source: MapMarkSource,
): DecorationSurvey {
  const functions: MapFunctionEntry[] = [];
  const decorationsByType = [0, 0, 0];
  const decorationIds: number[] = [];
  let decorations = 0;
  for (let x = 0; x < SCENE_SIZE; x++) {
    for (let y = 0; y < SCENE_SIZE; y++) {
      const key = graph.floorKey(plane, x, y);
      if (!key) continue;
      decorations++;
      const dataType = pickDataType(key.keyHigh);
      if (dataType < decorationsByType.length) decorationsByType[dataType]++;
      if (decorationIds.length < SURVEYED_IDS) decorationIds.push(pickUid(key.keyHigh));
      const icon = mapFunctionAt(key, x, y, source);
      if (icon) functions.push(icon);
    }
  }
  return { functions, decorations, decorationsByType, decorationIds };
}

function mapFunctionAt(
  key: PickKeyPair,
  x: number,
  y: number,
  source: MapMarkSource,
): MapFunctionEntry | null {
  const marks = marksOf(key, source);
  if (!marks || marks.mapFunction < 0) return null;
  const spriteType = marks.dataType === 0 ? MAP_FUNCTION_TYPE_VARN : MAP_FUNCTION_TYPE_NEW;
  const spriteId = marks.mapFunction;
  return { spriteType, spriteId, sprite: source.sprite(spriteType, spriteId), x, y };
}

const marksOf = ({ keyHigh }: PickKeyPair, source: MapMarkSource): MapMarks | null =>
  source.definition(pickUid(keyHigh), pickDataType(keyHigh));

/** Answers false for a loc without a picture; one whose picture is missing isn't drawn at all. */
function drawPicture(
  raster: Raster2D,
  key: PickKeyPair,
  x: number,
  y: number,
  source: MapMarkSource,
): boolean {
  const marks = marksOf(key, source);
  if (!marks || marks.mapScene === -1) return false;
  const { mapScene, sizeX, sizeY, varnic } = marks;
  const sprite = source.sprite(varnic ? MAP_SCENE_TYPE_VARN : MAP_SCENE_TYPE_NEW, mapScene);
  if (sprite) {
    const left = cellX(x) + Math.trunc((CELL * sizeX - sprite.width) / 2);
    const top = cellY(y + sizeY - 1) + Math.trunc((CELL * sizeY - sprite.height) / 2);
    drawSprite(raster, sprite, left, top);
  }
  return true;
}

// ── Strokes. ──

function drawWallMarker(
  raster: Raster2D,
  { keyHigh, keyLow }: PickKeyPair,
  x: number,
  y: number,
): void {
  const colour = pickable(keyLow, keyHigh) ? INTERACTIVE_COLOUR : WALL_COLOUR;
  const orientation = pickOrientation(keyLow);
  const left = cellX(x);
  const top = cellY(y);
  switch (pickType(keyLow)) {
    case STRAIGHT_WALL:
      strokeEdge(raster, left, top, orientation, colour);
      break;
    case WALL_CORNER:
      strokeEdge(raster, left, top, orientation, colour);
      strokeEdge(raster, left, top, (orientation + 1) & 3, colour);
      break;
    case WALL_PILLAR: {
      const isEast = orientation === 1 || orientation === 2;
      const isSouth = orientation >= 2;
      raster.fillRect(left + (isEast ? LAST : 0), top + (isSouth ? LAST : 0), 1, 1, colour);
    }
  }
}

/** The cell's west, north, east or south edge. */
function strokeEdge(
  raster: Raster2D,
  left: number,
  top: number,
  edge: number,
  colour: number,
): void {
  if (edge === 0) raster.verticalLine(left, top, CELL, colour);
  else if (edge === 1) raster.horizontalLine(left, top, CELL, colour);
  else if (edge === 2) raster.verticalLine(left + LAST, top, CELL, colour);
  else raster.horizontalLine(left, top + LAST, CELL, colour);
}

function drawDiagonalMarker(
  { pixels, width }: Raster2D,
  { keyHigh, keyLow }: PickKeyPair,
  x: number,
  y: number,
): void {
  if (pickType(keyLow) !== DIAGONAL_WALL) return;
  const colour = pickable(keyLow, keyHigh) ? INTERACTIVE_COLOUR : DIAGONAL_COLOUR;
  const rises = (pickOrientation(keyLow) & 1) === 0;
  for (let column = 0; column < CELL; column++) {
    const row = rises ? LAST - column : column;
    pixels[(cellY(y) + row) * width + cellX(x) + column] = colour;
  }
}
