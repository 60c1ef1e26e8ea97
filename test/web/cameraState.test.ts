/*
 * Tests how the camera's state follows the mouse, the touch screen, the player and the server.
 * Each test takes a fresh page, changes its input or world, runs one of the update functions and
 * reads the camera. The updates keep state between calls, such as the drag's anchor and the last
 * scene base, so the order of the steps matters.
 */
import { expect, test } from "vitest";
import { newUiRootState } from "../../src/app/uiRoot";
import { KeyState } from "../../src/input/KeyState";
import { MouseState } from "../../src/input/MouseState";
import { TouchInput } from "../../src/input/TouchInput";
import { Scene } from "../../src/map/Scene";
import { newScrollDrag } from "../../src/ui/components/scrollInput";
import { World } from "../../src/world/World";
import {
  applyCameraShake,
  newCameraState,
  runCameraLookAt,
  updateCameraAngles,
  updateFollowState,
} from "../../web/wiring/cameraState";

const MIDDLE_BUTTON = 4;

function page() {
  const mouse = new MouseState();
  const input = {
    keys: new KeyState(),
    mouse,
    touch: new TouchInput(mouse),
    wheel: { notches: 0, state: { rotation: 0, ctrlHeld: false, shiftHeld: false } },
    scrollDrag: newScrollDrag(),
  };
  const maps = { ready: true, scene: new Scene(3200, 3200) };
  return { camera: newCameraState(), input, maps, ui: newUiRootState(), world: new World() };
}

test("a drag turns the camera from where it begins, and a touch between two pixels does so too", () => {
  const host = page();
  const { camera, input } = host;
  const drag = (x: number, y: number) => {
    input.mouse.submitMove(x, y, 0);
    input.mouse.sample();
    updateCameraAngles(host);
    return [camera.angles.yaw, camera.angles.pitch];
  };
  input.mouse.submitPress(300, 200, MIDDLE_BUTTON, 0);
  // The first sample after the press sets the anchor and turns nothing. From there 10 pixels left
  // add 10 to the yaw, and 4 down add 4 to the pitch.
  expect(drag(300, 200)).toEqual([0, 280]);
  expect(drag(290, 204)).toEqual([10, 284]);
  input.mouse.submitRelease();
  drag(290, 204);
  expect(camera.dragAnchor).toBeNull();

  Object.assign(camera.touch, { active: true, x: 100.5, y: 80.25 });
  drag(0, 0);
  // The finger moves by 9.75 pixels, yet the yaw has to stay a whole number.
  camera.touch.x = 90.75;
  drag(0, 0);
  expect(Number.isInteger(camera.angles.yaw)).toBe(true);
});

test("the camera follows whom the server names, and the player once they are gone", () => {
  const host = page();
  const { camera, ui, world } = host;
  Object.assign(world.localPlayer, { x: 6464, y: 6464 });
  // The new world has no NPC 7, so the focus falls back to the player. While the maps are not
  // ready, his jump to 0 is ignored.
  ui.camera.focusNpcIndex = 7;
  updateFollowState(host);
  expect(camera.focus).toEqual({ x: 6464, y: 6464 });
  expect(camera.follow.focal).toEqual({ x: 6464, y: 6464 });
  host.maps.ready = false;
  world.localPlayer.x = 0;
  updateFollowState(host);
  expect(camera.focus.x).toBe(6464);
});

test("the camera stays where it is when the scene moves on over the world, also while it is locked", () => {
  const host = page();
  const { camera, world } = host;
  world.rebase(3200, 3200);
  Object.assign(world.localPlayer, { x: 6464, y: 6464 });
  updateFollowState(host);
  // The player walks ahead of the camera into the next region.
  world.localPlayer.x += 96;
  Object.assign(camera.held, { x: 7000, y: 6000, z: -1000 });
  // The base moves 24 tiles east and 8 south at 128 units a tile, so x drops by 3072 and y grows
  // by 1024. Without that shift the camera would seem to fly across the map.
  world.rebase(3224, 3192);
  updateFollowState(host);
  const [movedX, movedY] = [24 * 128, -8 * 128];
  // The 6 is a sixteenth of the 96 that the player walked: the camera glides after him.
  expect(camera.follow.focal).toEqual({ x: 6464 + 6 - movedX, y: 6464 - movedY });
  expect(camera.held).toMatchObject({ x: 7000 - movedX, y: 6000 - movedY, z: -1000 });

  // This distance is too great to glide over, so the focal point jumps straight to the player.
  world.localPlayer.x = 1000;
  updateFollowState(host);
  expect(camera.follow.focal.x).toBe(1000);
});

test("the server shakes and turns the camera, and what can't be shaken is only counted", () => {
  const host = page();
  const { camera, ui } = host;
  const shake = { axis: 3, magnitude: 5, amplitude: 0, period: 0 };
  applyCameraShake(camera, shake);
  // There are five axes, 0 to 4, so axis 5 changes nothing but its counter. A null shake stops
  // them all.
  applyCameraShake(camera, { ...shake, axis: 5 });
  expect(camera.quake.active).toEqual([false, false, false, true, false]);
  applyCameraShake(camera, null);
  expect(camera.quake.active).not.toContain(true);
  expect(camera.stats).toMatchObject({ shaken: 1, shakeOutOfRange: 1, cleared: 1 });

  Object.assign(camera.held, { x: 6464, y: 6464, z: -1000 });
  // The middle of tile 40 is 40 * 128 + 64 = 5184 and that of tile 50 is 6464, so the camera looks
  // straight along x.
  Object.assign(ui.camera, { staticX: 40, staticY: 50 });
  runCameraLookAt(host);
  expect(camera.angles).toMatchObject({ yaw: 511, pitch: 216 });
});
