/**
 * The minimap's picture of a scene: north is up, a tile is a cell of 4 by 4 pixels, and a border of 48
 * pixels lets the disc show what lies around a player at the scene's edge.
 */
import { TILE_ROTATION_2D, TILE_SHAPE_COVERAGE } from "../rendering/generated/tileShapes";
import type { Raster2D } from "../rendering/Raster2D";
import type { PlainTile, ShapedTile } from "../rendering/tileModel";
import type { FlagGrid } from "../world/groundHeight";
import { RenderFlag } from "../world/renderFlag";
import { PLANE_COUNT, SCENE_SIZE } from "../world/sceneSize";
import type { SceneGraph } from "./SceneGraph";

export const CELL = 4;
const BORDER = 48;
/** World units to a pixel. */
const PIXEL_UNITS = 32;

/** The left column of a tile's cell, and its top row. */
export const cellX = (x: number): number => BORDER + CELL * x;
export const cellY = (y: number): number => BORDER + CELL * (SCENE_SIZE - 1 - y);

/** The pixel of a place in world units. */
export const imageX = (x: number): number => BORDER + Math.trunc(x / PIXEL_UNITS);
export const imageY = (y: number): number =>
  BORDER + CELL * SCENE_SIZE - Math.trunc(y / PIXEL_UNITS);

/**
 * Visits what the minimap of a plane shows, row by row: the tiles of the plane, and those of the plane
 * above that are seen from it. The scene's outermost tiles stay off the picture.
 */
export function visitShownTiles(
  plane: number,
  flags: readonly FlagGrid[],
  visit: (plane: number, x: number, y: number) => void,
): void {
  const own = flags[plane];
  const above = plane + 1 < PLANE_COUNT ? flags[plane + 1] : null;
  for (let y = 1; y < SCENE_SIZE - 1; y++) {
    for (let x = 1; x < SCENE_SIZE - 1; x++) {
      if ((own[x][y] & RenderFlag.HIDE_FROM_MINIMAP) === 0) visit(plane, x, y);
      if (above && (above[x][y] & RenderFlag.FORCE_LOGIC_HEIGHT_0) !== 0) visit(plane + 1, x, y);
    }
  }
}

/** Paints the ground over whatever was there. */
export function renderMapScene(
  raster: Raster2D,
  graph: SceneGraph,
  plane: number,
  flags: readonly FlagGrid[],
): void {
  raster.pixels.fill(0);
  visitShownTiles(plane, flags, (tilePlane, x, y) => {
    const tile = graph.tile(tilePlane, x, y);
    if (tile?.plainTile) paintPlain(raster, tile.plainTile, cellX(x), cellY(y));
    else if (tile?.shapedTile) paintShaped(raster, tile.shapedTile, cellX(x), cellY(y));
  });
}

function paintPlain(raster: Raster2D, { colourRgb }: PlainTile, left: number, top: number): void {
  if (colourRgb !== 0) raster.fillRect(left, top, CELL, CELL, colourRgb);
}

/** Without an underlay, what the overlay doesn't cover stays as it was. */
function paintShaped(
  { pixels, width }: Raster2D,
  { overlayRgb, rotation, shape, underlayRgb }: ShapedTile,
  left: number,
  top: number,
): void {
  const covered = TILE_SHAPE_COVERAGE[shape];
  const turned = TILE_ROTATION_2D[rotation];
  for (let row = 0; row < CELL; row++) {
    const start = (top + row) * width + left;
    for (let column = 0; column < CELL; column++) {
      const isOverlay = covered[turned[row * CELL + column]] !== 0;
      if (isOverlay) pixels[start + column] = overlayRgb;
      else if (underlayRgb !== 0) pixels[start + column] = underlayRgb;
    }
  }
}
