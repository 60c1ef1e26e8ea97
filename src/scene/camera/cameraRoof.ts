// How many planes a frame shows: all of them in the open, and none above the player where a roof would
// hide them.
import { idiv } from "../../core/vmMath";
import { type FlagGrid, type HeightGrid, tileHeightAt } from "../../map/groundHeight";
import { RenderFlag } from "../../map/renderFlag";
import { isInScene, PLANE_COUNT, TILE_SHIFT } from "../../map/sceneSize";

const EVERY_PLANE = PLANE_COUNT - 1;
/** From this pitch on the camera looks so steeply down that only a roof over the focus is in its way. */
const STEEP_PITCH = 310;
/** A locked camera this far above the ground is above the roofs. */
const ROOF_CLEARANCE = 800;

/** A line of tiles in 16.16 fixed point. */
const ONE = 65536;
const HALF = 32768;

/** The top plane for a camera that follows somebody. */
export function determineRoofPlane(
  plane: number,
  cameraX: number,
  cameraY: number,
  pitch: number,
  focusX: number,
  focusY: number,
  flags: readonly FlagGrid[],
  roofsEnabled = true,
): number {
  if (!roofsEnabled) return plane;
  const tileX = focusX >> TILE_SHIFT;
  const tileY = focusY >> TILE_SHIFT;
  if (!isInScene(tileX, tileY)) return plane;
  const roofs = flags[plane];
  if (isRoofed(roofs, tileX, tileY)) return plane;
  if (pitch >= STEEP_PITCH) return EVERY_PLANE;

  const fromX = cameraX >> TILE_SHIFT;
  const fromY = cameraY >> TILE_SHIFT;
  if (!isInScene(fromX, fromY)) return plane;
  return isRoofOnLine(roofs, fromX, fromY, tileX, tileY) ? plane : EVERY_PLANE;
}

/** The top plane for a camera that the server holds. */
export function cameraRoofPlane(
  plane: number,
  cameraX: number,
  cameraY: number,
  cameraZ: number,
  heights: readonly HeightGrid[],
  flags: readonly FlagGrid[],
  roofsEnabled = true,
): number {
  if (!roofsEnabled) return plane;
  const tileX = cameraX >> TILE_SHIFT;
  const tileY = cameraY >> TILE_SHIFT;
  if (!isInScene(tileX, tileY)) return plane;
  const clearance = tileHeightAt(plane, cameraY, cameraX, heights, flags) - cameraZ;
  return clearance < ROOF_CLEARANCE && isRoofed(flags[plane], tileX, tileY) ? plane : EVERY_PLANE;
}

const isRoofed = (flags: FlagGrid, x: number, y: number): boolean =>
  (flags[x][y] & RenderFlag.ROOF) !== 0;

/** Whether a roof stands on any tile of the line, its first one included. */
function isRoofOnLine(
  flags: FlagGrid,
  fromX: number,
  fromY: number,
  toX: number,
  toY: number,
): boolean {
  const stepX = Math.sign(toX - fromX);
  const stepY = Math.sign(toY - fromY);
  const spanX = Math.abs(toX - fromX);
  const spanY = Math.abs(toY - fromY);
  const alongX = spanX > spanY;
  const steps = Math.max(spanX, spanY);
  const slope = steps === 0 ? 0 : idiv(Math.min(spanX, spanY) * ONE, steps);

  let x = fromX;
  let y = fromY;
  let across = HALF;
  if (isRoofed(flags, x, y)) return true;
  for (let step = 0; step < steps; step++) {
    if (alongX) x += stepX;
    else y += stepY;
    if (isRoofed(flags, x, y)) return true;
    across += slope;
    if (across < ONE) continue;
    across -= ONE;
    if (alongX) y += stepY;
    else x += stepX;
    if (isRoofed(flags, x, y)) return true;
  }
  return false;
}
