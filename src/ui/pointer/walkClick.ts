// Clicks that ask the server to move the player: on the ground, on the minimap, and the staff's shortcuts.
import { ANGLE_MASK, COSINE, SINE } from "../../core/trig";
import { sendTeleportCommand, sendWalk, WalkKind } from "../../protocol/movement";
import type { OutboundWriter } from "../../protocol/OutboundWriter";
import type { ScenePicking } from "../../scene/frame/scenePicking";
import type { World } from "../../world/World";
import { type OrbFrame, VARN_FRAME } from "../minimap/orbLayout";
import { type ClickCross, CrossType, startCross } from "../state/clickCross";

export interface WalkContext {
  readonly out: OutboundWriter;
  readonly world: Pick<World, "baseX" | "baseY" | "plane">;
  readonly rights: number;
  /** Members of the staff appear where they click. */
  readonly controlShiftTeleporting: boolean;
  readonly running: boolean;
}

export interface MinimapClickContext extends OrbFrame {
  /** There is a minimap to click on. */
  readonly isMinimapReady: boolean;
  /** -1 for none. */
  readonly fullscreenInterfaceID: number;
  /** The left button has just been pressed, here. */
  readonly clicked: boolean;
  readonly clickX: number;
  readonly clickY: number;
  readonly mouseX: number;
  readonly mouseY: number;
  /** The pointer is on the run orb, which lies over the minimap. */
  readonly runHover: boolean;
  /** In 2048ths of a turn. */
  readonly camAngleY: number;
  /** In 128ths of a tile. */
  readonly playerX: number;
  readonly playerY: number;
}

interface WheelState {
  /** Notches, positive ones toward the player. */
  rotation: number;
  readonly ctrlHeld: boolean;
  readonly shiftHeld: boolean;
}

const TELEPORT_RIGHTS: readonly number[] = [3, 4, 13];
const WHEEL_TELEPORT_RIGHTS = 2;
const TOP_PLANE = 3;
const MINIMAP_RADIUS = 76;

/** Walks to the tile that the last frame has found under a click. */
export function processClickedTile(
  context: WalkContext,
  tiles: ScenePicking,
  cross: ClickCross,
  clickX: number,
  clickY: number,
): void {
  const { clickedTileX, clickedTileY } = tiles;
  if (clickedTileX === -1) return;
  tiles.clickedTileX = -1;
  if (requestMovement(context, WalkKind.World, clickedTileX, clickedTileY)) {
    startCross(cross, CrossType.WALK, clickX, clickY);
  }
}

/** Asks for a tile of the scene; answers whether the player walks there. */
function requestMovement(
  context: WalkContext,
  kind: WalkKind,
  localX: number,
  localY: number,
): boolean {
  const { out, controlShiftTeleporting, rights, running, world } = context;
  const x = world.baseX + localX;
  const y = world.baseY + localY;
  if (controlShiftTeleporting && TELEPORT_RIGHTS.includes(rights)) {
    sendTeleportCommand(out, x, y);
    return false;
  }
  sendWalk(out, kind, world.plane, x, y, running);
  return true;
}

export function processMinimapClick(context: WalkContext, minimap: MinimapClickContext): void {
  const { isMinimapReady, fullscreenInterfaceID, clicked } = minimap;
  if (!isMinimapReady || fullscreenInterfaceID !== -1 || !clicked) return;
  const point = minimapPoint(minimap);
  if (!point) return;

  // The minimap turns with the camera, and four of its pixels are a tile.
  const { x, y } = point;
  const sin = SINE[minimap.camAngleY & ANGLE_MASK];
  const cos = COSINE[minimap.camAngleY & ANGLE_MASK];
  const east = (y * sin + x * cos) >> 11;
  const south = (y * cos - x * sin) >> 11;
  const tileX = (minimap.playerX + east) >> 7;
  const tileY = (minimap.playerY - south) >> 7;
  requestMovement(context, WalkKind.Minimap, tileX, tileY);
}

/** Where the click is from the player's place on the minimap; null when it is beside the minimap. */
function minimapPoint(minimap: MinimapClickContext): { x: number; y: number } | null {
  const { canvasWidth, clickX, clickY, frameRevision, resized, runHover } = minimap;
  const x = clickX - 3 - (canvasWidth - (resized ? 163 : 214));
  const y = clickY - (resized ? 6 : 9);
  if (resized || frameRevision !== VARN_FRAME) {
    return inCircle(x, y) ? { x: x - 73, y: y - 75 } : null;
  }
  const isFree = !runHover && !isOnPouchOrb(minimap);
  return isFree && inCircle(x - 17, y) ? { x: x - 93, y: y - 73 } : null;
}

const inCircle = (x: number, y: number): boolean =>
  (MINIMAP_RADIUS - x) ** 2 + (MINIMAP_RADIUS - y) ** 2 < MINIMAP_RADIUS ** 2;

const isOnPouchOrb = ({ mouseX, mouseY }: MinimapClickContext): boolean =>
  mouseX >= 676 && mouseX <= 736 && mouseY >= 136 && mouseY <= 170;

/** With control and shift held, the wheel takes members of the staff to another plane. */
export function processWheelTeleport(
  { out, rights, world }: WalkContext,
  wheel: WheelState,
  localX: number,
  localY: number,
): void {
  const { rotation, ctrlHeld, shiftHeld } = wheel;
  if (rights < WHEEL_TELEPORT_RIGHTS || !ctrlHeld || !shiftHeld || rotation === 0) return;
  const { baseX, baseY, plane } = world;
  const target = Math.min(Math.max(plane - rotation, 0), TOP_PLANE);
  if (target !== plane) sendTeleportCommand(out, baseX + localX, baseY + localY, target);
  wheel.rotation = 0;
}
