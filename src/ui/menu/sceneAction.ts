// "Walk here": the next frame looks for the tile that it means.

import type { ScenePicking } from "../../scene/frame/scenePicking";
import type { Point } from "../state/frameLayout";

export const WALK_HERE_OPCODE = 516;

export interface SceneActionContext {
  readonly scene: ScenePicking;
  readonly clickX: number;
  readonly clickY: number;
  /** The row was chosen in the open menu. */
  readonly menuOpen: boolean;
  /** The corner of the 3D view. */
  readonly viewport: Point;
}

/** The params are where the pointer was when the menu was made: an open one lies elsewhere. */
export function doSceneAction(
  { scene, clickX, clickY, menuOpen, viewport }: SceneActionContext,
  opcode: number,
  param0: number,
  param1: number,
): boolean {
  if (opcode !== WALK_HERE_OPCODE) return false;
  scene.clicked = true;
  scene.clickScreenX = (menuOpen ? param0 : clickX) - viewport.x;
  scene.clickScreenY = (menuOpen ? param1 : clickY) - viewport.y;
  scene.clickedTileX = -1;
  scene.clickedTileY = -1;
  return true;
}
