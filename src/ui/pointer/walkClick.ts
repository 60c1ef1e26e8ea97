// Clicks that ask the server to move the player: on the ground, on the minimap, and the staff's shortcuts.
import type { Point } from "../../core/geometry";
import { ANGLE_MASK, COSINE, SINE } from "../../core/trig";
import { MouseButton, type MouseSample, type Pointer } from "../../input/MouseState";
import { sendTeleportCommand, sendWalk, WalkKind } from "../../protocol/movement";
import type { OutboundWriter } from "../../protocol/OutboundWriter";
import type { ScenePicking } from "../../scene/frame/scenePicking";
import type { World } from "../../world/World";
import type { MapHoverState } from "../minimap/mapHover";
import { type ChromeLook, VARN_CHROME } from "../minimap/orbLayout";
import { type ClickCross, CrossType, startCross } from "../state/clickCross";
import type { UiState } from "../state/uiState";

interface WalkContext {
  readonly out: OutboundWriter;
  readonly world: Pick<World, "baseX" | "baseY" | "localPlayer" | "plane">;
  readonly ui: UiState;
  readonly mouse: Readonly<MouseSample>;
  /** Members of the staff appear where they click. */
  readonly controlShiftTeleporting: boolean;
  readonly running: boolean;
}

export interface MinimapClickContext extends WalkContext {
  /** The pointer as the minimap sees it. */
  readonly pointer: Pointer;
  /** There is a minimap to click on. */
  readonly isMinimapReady: boolean;
  readonly chrome: ChromeLook;
  readonly hover: MapHoverState;
  readonly camera: { readonly angles: { readonly yaw: number } };
  /** 0 shows 4 pixels for a tile. */
  readonly minimap: { readonly zoom: number };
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
const NORMAL_SCALE = 256;

/** Walks to the tile that the last frame has found under a click. */
export function processClickedTile(
  context: WalkContext,
  tiles: ScenePicking,
  cross: ClickCross,
): void {
  const { baseX, baseY, clickedTileX, clickedTileY } = tiles;
  if (clickedTileX === -1) return;
  tiles.clickedTileX = -1;
  if (requestMovement(context, WalkKind.World, baseX + clickedTileX, baseY + clickedTileY)) {
    startCross(cross, CrossType.WALK, context.mouse.clickX, context.mouse.clickY);
  }
}

/** Asks for a tile of the world; answers whether the player walks there. */
function requestMovement(context: WalkContext, kind: WalkKind, x: number, y: number): boolean {
  const { out, controlShiftTeleporting, running, ui, world } = context;
  if (controlShiftTeleporting && TELEPORT_RIGHTS.includes(ui.session.rights)) {
    sendTeleportCommand(out, x, y);
    return false;
  }
  sendWalk(out, kind, world.plane, x, y, running);
  return true;
}

export function processMinimapClick(context: MinimapClickContext): void {
  const { camera, isMinimapReady, minimap, pointer, ui, world } = context;
  if (!isMinimapReady || ui.stack.fullscreenInterfaceId !== -1) return;
  if (pointer.clickMode3 !== MouseButton.Left) return;
  const point = minimapPoint(context);
  if (!point) return;

  // The minimap turns with the camera.
  const { x, y } = point;
  const angle = camera.angles.yaw & ANGLE_MASK;
  const scale = NORMAL_SCALE + minimap.zoom;
  const sin = (SINE[angle] * scale) >> 8;
  const cos = (COSINE[angle] * scale) >> 8;
  const east = (y * sin + x * cos) >> 11;
  const south = (y * cos - x * sin) >> 11;
  const tileX = world.baseX + ((world.localPlayer.x + east) >> 7);
  const tileY = world.baseY + ((world.localPlayer.y - south) >> 7);
  requestMovement(context, WalkKind.Minimap, tileX, tileY);
}

/** Where the click is from the player's place on the minimap; null when it is beside the minimap. */
function minimapPoint({ chrome, hover, pointer }: MinimapClickContext): Point | null {
  const { canvasWidth, frameRevision, resized } = chrome;
  const x = pointer.clickX - 3 - (canvasWidth - (resized ? 163 : 214));
  const y = pointer.clickY - (resized ? 6 : 9);
  if (resized || frameRevision !== VARN_CHROME) {
    return inCircle(x, y) ? { x: x - 73, y: y - 75 } : null;
  }
  const isFree = !hover.runHover && !isOnPouchOrb(pointer);
  return isFree && inCircle(x - 17, y) ? { x: x - 93, y: y - 73 } : null;
}

const inCircle = (x: number, y: number): boolean =>
  (MINIMAP_RADIUS - x) ** 2 + (MINIMAP_RADIUS - y) ** 2 < MINIMAP_RADIUS ** 2;

const isOnPouchOrb = ({ x, y }: Pointer): boolean => x >= 676 && x <= 736 && y >= 136 && y <= 170;

/** With control and shift held, the wheel takes members of the staff to another plane. */
export function processWheelTeleport({ out, ui, world }: WalkContext, wheel: WheelState): void {
  const { rotation, ctrlHeld, shiftHeld } = wheel;
  if (ui.session.rights < WHEEL_TELEPORT_RIGHTS || !ctrlHeld || !shiftHeld || rotation === 0)
    return;
  const { baseX, baseY, localPlayer, plane } = world;
  const target = Math.min(Math.max(plane - rotation, 0), TOP_PLANE);
  if (target !== plane) {
    const { pathX, pathY } = localPlayer;
    sendTeleportCommand(out, baseX + pathX[0], baseY + pathY[0], target);
  }
  wheel.rotation = 0;
}
