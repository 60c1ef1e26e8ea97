// Fits a loc's model to the ground. Models are made level, at the height under their centre; on a slope
// they are bent or tilted, hung from the ground of the plane above, or stretched up to it.
//
// Heights grow downward, in models as on the ground.
import { ANGLE_MASK } from "../../core/trig";
import { idiv, toVmInt } from "../../core/vmMath";
import { type HeightGrid, heightAt } from "../../map/groundHeight";
import { TILE_SHIFT, TILE_UNITS } from "../../map/sceneSize";
import type { Model } from "../../rendering/models/model";
import {
  calculateBounds,
  calculateDiagonals,
  move,
  rotateX,
  rotateZ,
} from "../../rendering/models/modelTransform";

/** How locs of the middle editions follow the ground. */
const Contour = {
  /** Every vertex goes along with the ground under it. */
  FOLLOW: 1,
  /** The lower a vertex, the more it goes along; above a share of the model's height none does. */
  FOLLOW_BELOW: 2,
  /** The model stays as it is and leans on the corners of a rectangle. */
  TILT: 3,
  /** It hangs from the ground of the plane above. */
  HANG: 4,
  /** It reaches from its own ground to that of the plane above. */
  STRETCH: 5,
} as const;

/** The vintage edition has only the first two: 0, and above it the share in 65536ths. */
const VINTAGE_FOLLOW = 0;

/** From radians to 2048ths of a turn. */
const ATAN_TO_ANGLE = 325.95;
/** A rectangle's sides are stored in steps. */
const FOOTPRINT_STEP = 4;

interface ContourOptions {
  readonly contourAngle?: number;
  /** The ground of the plane above. */
  readonly otherTiles?: HeightGrid | null;
  /** Takes the ground under a middle-era model from its real extent, not from its radius. */
  readonly newerClipping?: boolean;
}

/** Where a loc stands: the centre of its footprint, its height there, and the ground around. */
interface Site {
  readonly x: number;
  readonly y: number;
  readonly height: number;
  readonly ground: HeightGrid;
  readonly above: HeightGrid;
}

interface Footprint {
  readonly lowX: number;
  readonly lowY: number;
  readonly highX: number;
  readonly highY: number;
}

/** Whether a model needs nothing done: on flat ground, and where there is no ground under all of it. */
export function staysLevel(
  model: Model,
  tiles: HeightGrid,
  finalX: number,
  tileHeight: number,
  finalY: number,
  contourType: number,
  newFormat: boolean,
  { otherTiles = null, newerClipping = false }: ContourOptions = {},
): boolean {
  if (newerClipping) calculateBounds(model);
  calculateDiagonals(model);
  const above = needsAbove(contourType, newFormat) ? otherTiles : tiles;
  const footprint = footprintOf(model, finalX, finalY, newFormat && newerClipping);
  if (above === null || !covers(above, footprint) || !covers(tiles, footprint)) return true;
  return isFlat(tiles, footprint, tileHeight);
}

/**
 * Changes the model's vertices, which must be its own, for a loc whose centre is at (`finalX`, `finalY`).
 */
export function contourModel(
  model: Model,
  tiles: HeightGrid,
  finalX: number,
  tileHeight: number,
  finalY: number,
  contourType: number,
  newFormat: boolean,
  options: ContourOptions = {},
): Model {
  if (staysLevel(model, tiles, finalX, tileHeight, finalY, contourType, newFormat, options)) {
    return model;
  }
  const { contourAngle = 0, otherTiles } = options;
  const above = (needsAbove(contourType, newFormat) && otherTiles) || tiles;
  const site: Site = { x: finalX, y: finalY, height: tileHeight, ground: tiles, above };
  if (!newFormat) contourVintage(model, site, contourType);
  else if (contourType === Contour.TILT) levelFootprint(model, site, contourAngle);
  else contourNewFormat(model, site, contourType, contourAngle);
  return model;
}

const needsAbove = (contourType: number, newFormat: boolean): boolean =>
  newFormat && (contourType === Contour.HANG || contourType === Contour.STRETCH);

function footprintOf(model: Model, x: number, y: number, isExact: boolean): Footprint {
  if (isExact) {
    return {
      lowX: x + model.maxX667,
      highX: x + model.minX667,
      lowY: y + model.maxZ667,
      highY: y + model.minZ667,
    };
  }
  const radius = model.diagonal2DAboveOrigin;
  return { lowX: x - radius, highX: x + radius, lowY: y - radius, highY: y + radius };
}

const covers = (grid: HeightGrid, { lowX, lowY, highX, highY }: Footprint): boolean =>
  lowX >= 0 &&
  lowY >= 0 &&
  (highX + TILE_UNITS) >> TILE_SHIFT < grid.length &&
  (highY + TILE_UNITS) >> TILE_SHIFT < grid[0].length;

function isFlat(grid: HeightGrid, footprint: Footprint, height: number): boolean {
  const west = grid[footprint.lowX >> TILE_SHIFT];
  const east = grid[(footprint.highX + TILE_UNITS - 1) >> TILE_SHIFT];
  const south = footprint.lowY >> TILE_SHIFT;
  const north = (footprint.highY + TILE_UNITS - 1) >> TILE_SHIFT;
  return [west[south], east[south], west[north], east[north]].every((corner) => corner === height);
}

function contourVintage(model: Model, site: Site, contourType: number): void {
  const { verticesCount, verticesX, verticesY, verticesZ, modelHeight } = model;
  // What lies flat has no height to take a share of.
  if (contourType !== VINTAGE_FOLLOW && modelHeight === 0) return;
  for (let vertex = 0; vertex < verticesCount; vertex++) {
    const y = verticesY[vertex];
    const worldX = site.x + verticesX[vertex];
    const worldY = site.y + verticesZ[vertex];
    const rise = heightAt(site.ground, worldX, worldY) - site.height;
    if (contourType === VINTAGE_FOLLOW) {
      verticesY[vertex] = y + rise;
      continue;
    }
    const share = idiv(-y << 16, modelHeight);
    if (share >= contourType) continue;
    // The product needs more than 32 bits.
    verticesY[vertex] = y + Math.trunc(((contourType - share) * rise) / contourType);
  }
}

function contourNewFormat(
  model: Model,
  site: Site,
  contourType: number,
  contourAngle: number,
): void {
  calculateBounds(model);
  const { verticesCount, verticesX, verticesY, verticesZ, highest } = model;
  const top = model.maxY667;
  const extent = model.minY667 - top;
  for (let vertex = 0; vertex < verticesCount; vertex++) {
    const worldX = site.x + verticesX[vertex];
    const worldY = site.y + verticesZ[vertex];
    // Vertices that no face uses may lie off the grid.
    if (vertex >= highest && !withinGrid(site.ground, worldX, worldY)) continue;
    const y = verticesY[vertex];
    const rise = heightAt(site.ground, worldX, worldY) - site.height;
    if (contourType === Contour.FOLLOW) {
      verticesY[vertex] = y + rise;
    } else if (contourType === Contour.FOLLOW_BELOW) {
      const share = idiv(y << 16, top);
      if (share >= contourAngle) continue;
      verticesY[vertex] = y + idiv(Math.imul(rise, contourAngle - share), contourAngle);
    } else if (contourType === Contour.HANG) {
      verticesY[vertex] = y + heightAt(site.above, worldX, worldY) - site.height + extent;
    } else if (contourType === Contour.STRETCH) {
      const storey = site.height + rise - heightAt(site.above, worldX, worldY);
      verticesY[vertex] = (Math.imul(idiv(y << 8, extent), storey) >> 8) + rise;
    }
  }
}

/** Tilts a model onto the ground under a rectangle, whose sides are packed into `contourAngle`. */
function levelFootprint(model: Model, site: Site, contourAngle: number): void {
  const width = (contourAngle & 0xff) * FOOTPRINT_STEP;
  const depth = ((contourAngle >> 8) & 0xff) * FOOTPRINT_STEP;
  const [west, east] = [site.x - width / 2, site.x + width / 2];
  const [south, north] = [site.y - depth / 2, site.y + depth / 2];
  const southWest = guardedHeightAt(site.ground, west, south);
  const southEast = guardedHeightAt(site.ground, east, south);
  const northWest = guardedHeightAt(site.ground, west, north);
  const northEast = guardedHeightAt(site.ground, east, north);

  const pitch = angleOf(Math.min(southWest, southEast) - Math.min(northWest, northEast), depth);
  if (pitch !== 0) rotateX(model, pitch);
  const roll = angleOf(Math.min(southWest, northWest) - Math.min(southEast, northEast), width);
  if (roll !== 0) rotateZ(model, roll);
  const centre = Math.min(southWest + northEast, southEast + northWest) >> 1;
  if (centre !== site.height) move(model, 0, centre - site.height, 0);
}

const angleOf = (rise: number, run: number): number =>
  run === 0 ? 0 : toVmInt(Math.atan2(rise, run) * ATAN_TO_ANGLE) & ANGLE_MASK;

/** Whether the point has four corners around it in the grid. */
function withinGrid(grid: HeightGrid, worldX: number, worldY: number): boolean {
  const x = worldX >> TILE_SHIFT;
  const y = worldY >> TILE_SHIFT;
  return x >= 0 && y >= 0 && x < grid.length - 1 && y < grid[0].length - 1;
}

const guardedHeightAt = (grid: HeightGrid, worldX: number, worldY: number): number =>
  withinGrid(grid, worldX, worldY) ? heightAt(grid, worldX, worldY) : 0;
