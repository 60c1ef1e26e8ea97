// The minimap's picture of a scene: north is up, a tile is a cell of 4 by 4 pixels, and a border of 48
// pixels lets the disc show what lies around a player at the scene's edge.

import type { FlagGrid } from "../../map/groundHeight";
import { RenderFlag } from "../../map/renderFlag";
import { PLANE_COUNT, SCENE_SIZE } from "../../map/sceneSize";
import type { Raster2D } from "../../rendering/pixels/Raster2D";
import type { SceneGraph } from "../graph/SceneGraph";
import type { SceneTile } from "../graph/sceneTile";
import { TILE_ROTATION_2D, TILE_SHAPE_COVERAGE } from "../ground/generated/tileShapes";
import type { ShapedTile } from "../ground/tileModel";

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

type TileVisitor = (tile: SceneTile, plane: number, x: number, y: number) => void;

/**
 * Visits what the minimap of a plane shows, row by row: the tiles of the plane, and those of the plane
 * above that are seen from it. The scene's outermost tiles stay off the picture.
 */
export function visitShownTiles(
  graph: SceneGraph,
  plane: number,
  flags: readonly FlagGrid[],
  visit: TileVisitor,
): void {
  const above = plane + 1 < PLANE_COUNT ? flags[plane + 1] : null;
  // A deck that is seen from the ground carries a mark that would hide it from whoever stands on it.
  const hidden = plane > 0 ? RenderFlag.HIDE_IN_LOW_MEMORY : RenderFlag.HIDE_FROM_MINIMAP;
  for (let y = 1; y < SCENE_SIZE - 1; y++) {
    for (let x = 1; x < SCENE_SIZE - 1; x++) {
      const own = graph.tile(plane, x, y);
      if (own && (flags[plane][x][y] & hidden) === 0) visit(own, plane, x, y);
      if (above && (above[x][y] & RenderFlag.FORCE_LOGIC_HEIGHT_0) !== 0) {
        const tile = graph.tile(plane + 1, x, y);
        if (tile) visit(tile, plane + 1, x, y);
      }
    }
  }
}

/** Paints the ground over whatever was there. */
export function renderMapScene(
  { pixels, width }: Raster2D,
  graph: SceneGraph,
  plane: number,
  flags: readonly FlagGrid[],
): void {
  pixels.fill(0);
  visitShownTiles(graph, plane, flags, ({ plainTile, shapedTile }, _, x, y) => {
    const cell = cellY(y) * width + cellX(x);
    if (plainTile) paintPlain(pixels, width, cell, plainTile.colourRgb);
    else if (shapedTile) paintShaped(pixels, width, cell, shapedTile);
  });
}

function paintPlain(pixels: Int32Array, width: number, cell: number, colour: number): void {
  if (colour === 0) return;
  for (let row = 0, start = cell; row < CELL; row++, start += width) {
    for (let column = 0; column < CELL; column++) pixels[start + column] = colour;
  }
}

/** Without an underlay, what the overlay doesn't cover stays as it was. */
function paintShaped(
  pixels: Int32Array,
  width: number,
  cell: number,
  { overlayRgb, rotation, shape, underlayRgb }: ShapedTile,
): void {
  const covered = TILE_SHAPE_COVERAGE[shape];
  const turned = TILE_ROTATION_2D[rotation];
  for (let row = 0, start = cell; row < CELL; row++, start += width) {
    for (let column = 0; column < CELL; column++) {
      const isOverlay = covered[turned[row * CELL + column]] !== 0;
      if (isOverlay) pixels[start + column] = overlayRgb;
      else if (underlayRgb !== 0) pixels[start + column] = underlayRgb;
    }
  }
}
