// What tiles and models are projected with in one frame. The records are made once and written anew for
// each frame.
import type { Rectangle } from "../../core/geometry";
import { TILE_UNITS } from "../../map/sceneSize";
import { ICON_PROJECTION, type ProjectionContext } from "../../rendering/models/drawing/projection";
import type { Raster3D } from "../../rendering/triangles/Raster3D";
import type { TileContext } from "../ground/tileRender";
import type { ResolvedSceneFrame } from "../walk/sceneFrame";
import { DEFAULT_DRAW_DISTANCE } from "../walk/visibility";
import { collectingPointer, type ScenePicking } from "./scenePicking";

/** How far models are drawn, in fine units: somewhat farther than the ground that they stand on. */
export const MODEL_DRAW_DISTANCE = (DEFAULT_DRAW_DISTANCE + 3) * TILE_UNITS;

export const newTileContext = (): TileContext => ({
  cameraX: 0,
  cameraY: 0,
  cameraZ: 0,
  pitchSin: 0,
  pitchCos: 0,
  yawSin: 0,
  yawCos: 0,
  originViewX: 0,
  originViewY: 0,
  fieldOfView: 0,
  lastX: 0,
  lowMem: false,
  clicked: false,
  clickScreenX: 0,
  clickScreenY: 0,
  mouseX: 0,
  mouseY: 0,
  menuOpen: false,
});

export const newProjectionContext = (): ProjectionContext => ({
  ...ICON_PROJECTION,
  unitDrawDistance: MODEL_DRAW_DISTANCE,
  depthBuffer: true,
});

/**
 * The pointer and the click count from the view's corner, and the raster from its own: `view` says where
 * the one lies in the other.
 */
export function writeTileContext(
  into: TileContext,
  frame: ResolvedSceneFrame,
  raster: Raster3D,
  view: Rectangle,
  picking: ScenePicking,
): void {
  into.cameraX = frame.cameraX;
  into.cameraY = frame.cameraY;
  into.cameraZ = frame.cameraZ;
  into.pitchSin = frame.pitchSin;
  into.pitchCos = frame.pitchCos;
  into.yawSin = frame.yawSin;
  into.yawCos = frame.yawCos;
  into.originViewX = raster.originViewX;
  into.originViewY = raster.originViewY;
  into.fieldOfView = raster.fieldOfView;
  into.lastX = view.x + view.width;
  into.clicked = picking.clicked;
  into.clickScreenX = picking.clickScreenX + view.x;
  into.clickScreenY = picking.clickScreenY + view.y;
  into.mouseX = picking.mouseX + view.x;
  into.mouseY = picking.mouseY + view.y;
  into.menuOpen = picking.menuOpen;
}

export function writeProjectionContext(
  into: ProjectionContext,
  frame: ResolvedSceneFrame,
  raster: Raster3D,
  view: Rectangle,
  picking: ScenePicking,
): void {
  const collecting = collectingPointer(picking, view.width, view.height);
  into.fieldOfView = raster.fieldOfView;
  into.originViewX = raster.originViewX;
  into.originViewY = raster.originViewY;
  into.viewportCenterX = view.width >> 1;
  into.viewportCenterY = view.height >> 1;
  into.lastX = view.x + view.width;
  into.cameraX = frame.cameraX;
  into.cameraY = frame.cameraY;
  into.cameraZ = frame.cameraZ;
  into.cursorX = collecting ? picking.mouseX + view.x : raster.originViewX;
  into.cursorY = collecting ? picking.mouseY + view.y : raster.originViewY;
  into.renderObjects = collecting;
  into.pitchCos = frame.pitchCos;
  into.pitchSin = frame.pitchSin;
  into.yawCos = frame.yawCos;
  into.yawSin = frame.yawSin;
}
