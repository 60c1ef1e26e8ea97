// "Walk here": the next frame looks for the tile that it means.
import type { Point } from "../../core/geometry";
import type { MouseSample } from "../../input/MouseState";
import type { ScenePicking } from "../../scene/frame/scenePicking";
import type { Menu } from "./menu";

export const WALK_HERE_OPCODE = 516;

export interface SceneActionContext {
  readonly scene: ScenePicking;
  readonly mouse: Pick<MouseSample, "clickX" | "clickY">;
  readonly menu: Menu;
  /** The corner of the 3D view. */
  readonly viewport: Point;
}

/** The params are where the pointer was when the menu was made: an open one lies elsewhere. */
export function doSceneAction(
  { menu, mouse, scene, viewport }: SceneActionContext,
  opcode: number,
  param0: number,
  param1: number,
): boolean {
  if (opcode !== WALK_HERE_OPCODE) return false;
  scene.clicked = true;
  scene.clickScreenX = (menu.open ? param0 : mouse.clickX) - viewport.x;
  scene.clickScreenY = (menu.open ? param1 : mouse.clickY) - viewport.y;
  scene.clickedTileX = -1;
  scene.clickedTileY = -1;
  return true;
}
