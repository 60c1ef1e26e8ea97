// The flat faces that hide things, and the shadows that they cast away from the camera.
import { idiv } from "../../core/vmMath";
import type { ResolvedSceneFrame } from "./sceneFrame";

/** Which way a face lies: upright at one x, upright at one y, or flat. */
const FACE_ACROSS_X = 1;
const FACE_ACROSS_Y = 2;
const FACE_FLAT = 4;

/** Where a face's shadow falls. */
const SHADOW_WEST = 1;
const SHADOW_EAST = 2;
const SHADOW_SOUTH = 3;
const SHADOW_NORTH = 4;
const SHADOW_BELOW = 5;

/** The camera has to be farther than this from a face. */
const WALL_CLEARANCE = 32;
const FLOOR_CLEARANCE = 128;
/** An edge's slope is how far its shadow moves over so many units behind the face. */
const SLOPE_SHIFT = 8;

export interface OccluderFace {
  /** 1 for an upright face at x = `worldStartX`, 2 for one at y = `worldStartY`, 4 for a flat one. */
  readonly searchMask: number;
  /** The tiles that it covers, the last ones included. */
  readonly tileStartX: number;
  readonly tileEndX: number;
  readonly tileStartY: number;
  readonly tileEndY: number;
  readonly worldStartX: number;
  readonly worldEndX: number;
  readonly worldStartY: number;
  readonly worldEndY: number;
  readonly worldStartZ: number;
  readonly worldEndZ: number;
}

/** A face with its shadow in this frame. */
export interface OccluderCluster extends OccluderFace {
  tileDistanceEnum: number;
  worldDistanceFromCameraStartX: number;
  worldDistanceFromCameraEndX: number;
  worldDistanceFromCameraStartY: number;
  worldDistanceFromCameraEndY: number;
  worldDistanceFromCameraStartZ: number;
  worldDistanceFromCameraEndZ: number;
}

export const newCluster = (face: OccluderFace): OccluderCluster => ({
  ...face,
  tileDistanceEnum: 0,
  worldDistanceFromCameraStartX: 0,
  worldDistanceFromCameraEndX: 0,
  worldDistanceFromCameraStartY: 0,
  worldDistanceFromCameraEndY: 0,
  worldDistanceFromCameraStartZ: 0,
  worldDistanceFromCameraEndZ: 0,
});

/** Answers false for a face that hides nothing: out of sight, or too near to the camera. */
export function castShadow(cluster: OccluderCluster, frame: ResolvedSceneFrame): boolean {
  const { cameraX, cameraY, cameraZ } = frame;
  const { tileStartX, tileStartY } = cluster;
  let { tileEndX, tileEndY } = cluster;
  let offset: number;
  let clearance = WALL_CLEARANCE;
  switch (cluster.searchMask) {
    case FACE_ACROSS_X:
      tileEndX = tileStartX;
      offset = cluster.worldStartX - cameraX;
      cluster.tileDistanceEnum = offset < 0 ? SHADOW_WEST : SHADOW_EAST;
      break;
    case FACE_ACROSS_Y:
      tileEndY = tileStartY;
      offset = cluster.worldStartY - cameraY;
      cluster.tileDistanceEnum = offset < 0 ? SHADOW_SOUTH : SHADOW_NORTH;
      break;
    case FACE_FLAT:
      offset = Math.max(cluster.worldStartZ - cameraZ, 0);
      clearance = FLOOR_CLEARANCE;
      cluster.tileDistanceEnum = SHADOW_BELOW;
      break;
    default:
      return false;
  }
  const distance = Math.abs(offset);
  if (distance <= clearance) return false;
  if (!showsTile(frame, tileStartX, tileEndX, tileStartY, tileEndY)) return false;

  cluster.worldDistanceFromCameraStartX = slope(cluster.worldStartX - cameraX, distance);
  cluster.worldDistanceFromCameraEndX = slope(cluster.worldEndX - cameraX, distance);
  cluster.worldDistanceFromCameraStartY = slope(cluster.worldStartY - cameraY, distance);
  cluster.worldDistanceFromCameraEndY = slope(cluster.worldEndY - cameraY, distance);
  cluster.worldDistanceFromCameraStartZ = slope(cluster.worldStartZ - cameraZ, distance);
  cluster.worldDistanceFromCameraEndZ = slope(cluster.worldEndZ - cameraZ, distance);
  return true;
}

/** The shadow lies behind the face, between its edges, which spread with the distance. */
export function isInShadow(
  cluster: OccluderCluster,
  x: number,
  height: number,
  y: number,
): boolean {
  const { searchMask } = cluster;
  const depth = depthBehind(cluster, x, height, y);
  return (
    depth > 0 &&
    (searchMask === FACE_ACROSS_X ||
      (x >= cluster.worldStartX + spread(cluster.worldDistanceFromCameraStartX, depth) &&
        x <= cluster.worldEndX + spread(cluster.worldDistanceFromCameraEndX, depth))) &&
    (searchMask === FACE_ACROSS_Y ||
      (y >= cluster.worldStartY + spread(cluster.worldDistanceFromCameraStartY, depth) &&
        y <= cluster.worldEndY + spread(cluster.worldDistanceFromCameraEndY, depth))) &&
    (searchMask === FACE_FLAT ||
      (height >= cluster.worldStartZ + spread(cluster.worldDistanceFromCameraStartZ, depth) &&
        height <= cluster.worldEndZ + spread(cluster.worldDistanceFromCameraEndZ, depth)))
  );
}

function depthBehind(cluster: OccluderCluster, x: number, height: number, y: number): number {
  switch (cluster.tileDistanceEnum) {
    case SHADOW_WEST:
      return cluster.worldStartX - x;
    case SHADOW_EAST:
      return x - cluster.worldStartX;
    case SHADOW_SOUTH:
      return cluster.worldStartY - y;
    case SHADOW_NORTH:
      return y - cluster.worldStartY;
    default:
      return height - cluster.worldStartZ;
  }
}

const slope = (offset: number, distance: number): number =>
  idiv(Math.imul(offset, 1 << SLOPE_SHIFT), distance);
const spread = (edgeSlope: number, depth: number): number =>
  Math.imul(edgeSlope, depth) >> SLOPE_SHIFT;

/** Whether the view can show any of these tiles. */
function showsTile(
  frame: ResolvedSceneFrame,
  startX: number,
  endX: number,
  startY: number,
  endY: number,
): boolean {
  const { tileDrawDistance, renderArea } = frame;
  const span = 2 * tileDrawDistance + 1;
  const west = frame.screenCenterX - tileDrawDistance;
  const south = frame.screenCenterZ - tileDrawDistance;
  for (let x = Math.max(startX - west, 0); x <= Math.min(endX - west, span - 1); x++) {
    for (let y = Math.max(startY - south, 0); y <= Math.min(endY - south, span - 1); y++) {
      if (renderArea[x * span + y] !== 0) return true;
    }
  }
  return false;
}
