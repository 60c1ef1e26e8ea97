// The world's camera: what the player's input and the server's packets make of it between two frames.
import type { Point } from "../../src/core/geometry";
import { heightMapFor, sceneHeightAt, tileFlagsFor } from "../../src/map/groundHeight";
import { TILE_UNITS } from "../../src/map/sceneSize";
import {
  applyAngleDeltas,
  type CameraAngles,
  type FollowCamera,
  keyboardAngleVelocities,
  mouseAngleVelocities,
  newFollowCamera,
  updateFollowCamera,
} from "../../src/scene/camera/camera";
import { focusTarget } from "../../src/scene/camera/cameraFocus";
import { cameraLockAngles } from "../../src/scene/camera/cameraLock";
import { type CameraPose, newCameraPose } from "../../src/scene/camera/cameraPose";
import {
  advanceQuakes,
  beginQuake,
  clearQuakes,
  newQuakeState,
  QUAKE_AXES,
  type QuakeState,
} from "../../src/scene/camera/cameraShake";
import { RENDER_FIELD_OF_VIEW } from "../../src/scene/camera/cameraZoom";
import { type CameraShake, newCameraControl } from "../../src/world/cameraControl";
import type { Host } from "../host";

const START_PITCH = 280;
/** The middle mouse button, or any with Alt held. */
const DRAG_BUTTON = 4;
/** The places of the arrows among the held keys. */
const Arrow = { Left: 1, Right: 2, Up: 3, Down: 4 } as const;

export interface CameraState {
  /** The world tile that its positions count from, null until there is a region. */
  base: Point | null;
  /** How the player has turned the camera, and how fast it still turns. */
  angles: CameraAngles;
  /** A pinch may leave a fraction. */
  zoom: number;
  /** What the pointer of a drag has moved away from. */
  dragAnchor: Point | null;
  /** Two fingers that turn the camera. */
  readonly touch: { active: boolean; x: number; y: number };
  follow: FollowCamera;
  /** Where the one stands whom the camera follows. */
  focus: Point;
  readonly quake: QuakeState;
  /** The pose of the last frame before it was shaken, and the one that the frame was drawn from. */
  readonly held: CameraPose;
  readonly drawn: CameraPose;
  lastPitch: number;
  /** What the server has done to the camera. */
  readonly stats: Record<CameraEvent, number>;
}

type CameraEvent = "shaken" | "cleared" | "shakeOutOfRange" | "lookAts" | "lookAtsRun";

export const newCameraState = (): CameraState => ({
  base: null,
  angles: { pitch: START_PITCH, yaw: 0, pitchVelocity: 0, yawVelocity: 0 },
  zoom: RENDER_FIELD_OF_VIEW,
  dragAnchor: null,
  touch: { active: false, x: 0, y: 0 },
  follow: newFollowCamera(),
  focus: { x: 0, y: 0 },
  quake: newQuakeState(),
  held: newCameraPose(),
  drawn: newCameraPose(),
  lastPitch: 0,
  stats: { shaken: 0, cleared: 0, shakeOutOfRange: 0, lookAts: 0, lookAtsRun: 0 },
});

/** One tick of the camera, while there is a world to look at. */
export function updateCamera(host: Host): void {
  if (!host.maps.ready) return;
  updateFollowState(host);
  updateCameraAngles(host);
  advanceQuakes(host.camera.quake);
}

type FollowHost = Pick<Host, "camera" | "ui" | "world"> & {
  readonly maps: Pick<Host["maps"], "ready" | "scene">;
};

export function updateFollowState({ camera, maps, ui, world }: FollowHost): void {
  if (!maps.ready) return;
  moveWithScene(camera, world);
  const { focusNpcIndex, focusPlayerIndex } = ui.camera;
  const { x, y } = focusTarget(focusNpcIndex, focusPlayerIndex, {
    npc: (slot) => world.npcs[slot] ?? null,
    player: (slot) => world.players[slot] ?? null,
    localPlayer: world.localPlayer,
  });
  const heights = heightMapFor(maps.scene);
  const flags = tileFlagsFor(maps.scene);
  camera.focus = { x, y };
  camera.follow = updateFollowCamera(camera.follow, x, y, world.plane, heights, flags);
}

/** Keeps the camera where it is in the world when the scene takes another part of it. */
function moveWithScene(camera: CameraState, { baseX: x, baseY: y }: Host["world"]): void {
  const { base, follow, held } = camera;
  if (base?.x === x && base.y === y) return;
  camera.base = { x, y };
  if (base === null) return;
  const movedX = (x - base.x) * TILE_UNITS;
  const movedY = (y - base.y) * TILE_UNITS;
  const { focal } = follow;
  camera.follow = { ...follow, focal: { x: focal.x - movedX, y: focal.y - movedY } };
  held.x -= movedX;
  held.y -= movedY;
}

interface TurnInput {
  readonly input: Pick<Host["input"], "keys" | "mouse">;
}

export function updateCameraAngles({ camera, input }: Pick<Host, "camera"> & TurnInput): void {
  const { keyArray } = input.keys;
  const isHeld = (key: number) => keyArray[key] === 1;
  camera.angles = keyboardAngleVelocities(
    camera.angles,
    isHeld(Arrow.Left),
    isHeld(Arrow.Right),
    isHeld(Arrow.Up),
    isHeld(Arrow.Down),
  );
  const pointer = dragPointer(camera, input);
  if (pointer) {
    const dragged = mouseAngleVelocities(
      camera.angles,
      camera.dragAnchor ?? pointer,
      pointer.x,
      pointer.y,
    );
    camera.angles = dragged.angles;
    camera.dragAnchor = dragged.anchor;
  } else {
    camera.dragAnchor = null;
  }
  camera.angles = applyAngleDeltas(camera.angles);
}

function dragPointer({ touch }: CameraState, { mouse }: TurnInput["input"]): Point | null {
  // Fingers lie between pixels, but angles are whole.
  if (touch.active) return { x: Math.trunc(touch.x), y: Math.trunc(touch.y) };
  const { x, y, currentButton } = mouse.sampled;
  return currentButton === DRAG_BUTTON ? { x, y } : null;
}

// ── The server's hold on the camera. ──

/** Null ends every shake. */
export function applyCameraShake({ quake, stats }: CameraState, shake: CameraShake | null): void {
  if (shake === null) {
    clearQuakes(quake);
    stats.cleared++;
  } else if (shake.axis >= QUAKE_AXES) {
    stats.shakeOutOfRange++;
  } else {
    beginQuake(quake, shake.axis, shake.magnitude, shake.amplitude, shake.period);
    stats.shaken++;
  }
}

/** Back to the player, with nothing left of what the server has done. */
export function takeCameraBack({ camera, ui }: Pick<Host, "camera" | "ui">): void {
  Object.assign(ui.camera, newCameraControl());
  clearQuakes(camera.quake);
}

/** Turns the controls to the point of a camera lock; they are obeyed once the lock is released. */
export function runCameraLookAt({ camera, maps, ui, world }: FollowHost): void {
  moveWithScene(camera, world);
  const { held, stats } = camera;
  stats.lookAts++;
  const { pitch, yaw } = cameraLockAngles(ui.camera, {
    cameraX: held.x,
    cameraY: held.y,
    cameraZ: held.z,
    plane: world.plane,
    tileHeight: (plane, x, y) => (maps.ready ? sceneHeightAt(maps.scene, plane, x, y) : 0),
  });
  camera.angles = { ...camera.angles, pitch, yaw };
  stats.lookAtsRun++;
}
