// What a world frame settles before its scene is drawn: where it may draw, where it picks, and its sky.
import type { Point, Size } from "../../core/geometry";
import { idiv } from "../../core/vmMath";
import { TILE_UNITS } from "../../map/sceneSize";

/** What the 3D view is cleared with. */
export function backgroundColour(gpu: boolean, skybox: boolean, skyColour: number): number {
  return skybox && !gpu ? skyColour : 0;
}

export const SKY_CLEAR_DISABLED = backgroundColour(false, false, 0);

export interface FrameViewport extends Size {
  readonly xOffset: number;
  readonly yOffset: number;
}

/** The rectangle that a frame may draw in; a resized view needs none, as it fills the canvas. */
export function viewportClip(resized: boolean, viewport: FrameViewport) {
  if (resized) return null;
  const { xOffset, yOffset, width, height } = viewport;
  return { left: xOffset, top: yOffset, right: xOffset + width, bottom: yOffset + height };
}

/** The pointer's place within the view, or null outside it. */
export function cursorPickWindow(pointerX: number, pointerY: number, viewport: FrameViewport) {
  const x = pointerX - viewport.xOffset;
  const y = pointerY - viewport.yOffset;
  return x >= 0 && x < viewport.width && y >= 0 && y < viewport.height ? { x, y } : null;
}

/**
 * Where the sky's colour is sampled, in tiles of the world: half the camera's distance beyond the
 * player, on the far side of the camera. The camera and the player are in fine units of the scene.
 */
export function skyboxSamplePoint(
  camera: Point,
  playerX: number,
  playerY: number,
  baseX: number,
  baseY: number,
) {
  return {
    x: beyondPlayer(camera.x, playerX, baseX),
    y: beyondPlayer(camera.y, playerY, baseY),
    playerTileX: baseX + idiv(playerX, TILE_UNITS),
    playerTileY: baseY + idiv(playerY, TILE_UNITS),
  };
}

function beyondPlayer(camera: number, player: number, base: number): number {
  const sampled = player - ((camera - player) >> 1);
  return Math.fround(base + Math.fround(sampled / TILE_UNITS));
}
