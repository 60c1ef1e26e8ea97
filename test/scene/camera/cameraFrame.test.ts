/*
 * Checks the pose from which a frame is drawn: the orbit around the focus, camera locks, and
 * quakes on top of either. A frame yields two poses, restore, which is kept for the next frame,
 * and camera, which has the shake added and is used for drawing. Feeding restore back in is how a
 * locked camera stays still. Randomness is passed in as a function, so the jolts can be foretold
 * exactly.
 */
import { expect, test } from "vitest";
import { EXACT_COSINE, EXACT_SINE, mulAddShift16, mulSubShift16 } from "../../../src/core/trig";
import { heightMapFor, tileFlagsFor } from "../../../src/map/groundHeight";
import { Scene } from "../../../src/map/Scene";
import {
  type CameraFrameInputs,
  deriveCameraFrame,
  orbit,
} from "../../../src/scene/camera/cameraFrame";
import { cameraLockAngles, lookAt } from "../../../src/scene/camera/cameraLock";
import { newCameraPose } from "../../../src/scene/camera/cameraPose";
import {
  advanceQuakes,
  applyQuake,
  beginQuake,
  clearQuakes,
  newQuakeState,
  QUAKE_ALTITUDE,
  QUAKE_PITCH,
  QUAKE_YAW,
  quakeOffset,
} from "../../../src/scene/camera/cameraShake";
import { newCameraControl } from "../../../src/world/cameraControl";

const scene = new Scene(3200, 3200);

/**
 * Describes an unlocked, unshaken camera over flat land. Pose and quake are made anew at each
 * call, so a frame that alters them can't affect another.
 */
const inputs = (changed: Partial<CameraFrameInputs> = {}): CameraFrameInputs => ({
  camAngleX: 280,
  camAngleY: 100,
  altitudeAdjustment: 32768,
  focal: { x: 6464, y: 6464 },
  focalAltitude: -50,
  locked: false,
  camera: newCameraPose(),
  quake: newQuakeState(),
  plane: 0,
  heights: heightMapFor(scene),
  flags: tileFlagsFor(scene),
  focusX: 6464,
  focusY: 6464,
  roofsEnabled: false,
  pitchRelaxed: false,
  lastPitch: 0,
  random: () => 0.5,
  ...changed,
});

test.each([
  [128, 0],
  [280, 300],
  [383, 1024],
  [200, 1900],
])("at pitch %i and yaw %i the camera looks straight at its focus", (pitch, yaw) => {
  const focal = { x: 6464, y: 5000 };
  const pose = orbit(focal, -300, pitch, yaw);
  const [x, y, z] = [focal.x - pose.x, focal.y - pose.y, -300 - pose.z];
  // Undoes the orbit by turning the offset back, first by the yaw and then by the pitch. A camera
  // that looks straight at its focus has it neither across nor down, just ahead.
  const across = mulAddShift16(y, EXACT_SINE[yaw], x, EXACT_COSINE[yaw]);
  const ahead = mulSubShift16(y, EXACT_COSINE[yaw], x, EXACT_SINE[yaw]);
  const down = mulSubShift16(z, EXACT_COSINE[pitch], ahead, EXACT_SINE[pitch]);
  const depth = mulAddShift16(z, EXACT_SINE[pitch], ahead, EXACT_COSINE[pitch]);
  expect(Math.abs(across)).toBeLessThan(4);
  expect(Math.abs(down)).toBeLessThan(4);
  // The distance grows with the pitch: 984 at 128 and 1440 at 280. The margin of 4 allows for the
  // rounding of the fixed-point products.
  expect(Math.abs(depth - (600 + 3 * pitch))).toBeLessThan(4);
});

test("a locked camera keeps its pose whatever the controls say, and still shakes", () => {
  const held = { x: 6000, y: 6100, z: -900, pitch: 300, yaw: 5 };
  const quake = newQuakeState();
  // A jolt of 10 with a roll of 0.999 gives the full 10, since 0.999 * 21 - 10 is cut to 10; hence
  // z goes from -900 to -890.
  beginQuake(quake, QUAKE_ALTITUDE, 10, 0, 0);
  const frame = deriveCameraFrame(
    inputs({ locked: true, camera: held, quake, camAngleY: 700, random: () => 0.999 }),
  );
  expect(frame.restore).toEqual(held);
  expect(frame.camera).toEqual({ ...held, z: -890 });
  // The controls aren't lost during a lock: target has the view they ask for, though the frame
  // doesn't use it.
  expect(frame.target).toMatchObject({ yaw: 700, pitch: 280 });
});

test.each([
  ["before the first frame", newCameraPose()],
  ["with a journey", { x: -9000, y: 6100, z: -900, pitch: 300, yaw: 5 }],
])("a lock that comes %s holds what the next frame shows", (_, camera) => {
  // Neither pose is usable, the second being outside the scene, so the lock takes over the pose
  // that an unlocked frame would have.
  const { restore } = deriveCameraFrame(inputs({ locked: true, camera }));
  expect(restore).toEqual(deriveCameraFrame(inputs()).camera);
  // From then on the held pose stands, even though the yaw asked for has changed to 700.
  const next = deriveCameraFrame(inputs({ locked: true, camera: restore, camAngleY: 700 }));
  expect(next.camera).toEqual(restore);
});

test("without a shake the frame is drawn from the pose that it keeps", () => {
  const { camera, restore, target, roofPlane } = deriveCameraFrame(inputs({ plane: 1 }));
  expect(camera).toEqual(restore);
  expect(target).toBeNull();
  expect(roofPlane).toBe(1);
});

test("hills and shakes raise the pitch before the camera is placed", () => {
  const quake = newQuakeState();
  beginQuake(quake, QUAKE_PITCH, 0, 200, 0);
  // The adjustment is in 256ths of the pitch, so this one asks for 300, which wins over the 280 of
  // the controls.
  expect(deriveCameraFrame(inputs({ altitudeAdjustment: 300 * 256 })).camera.pitch).toBe(300);
  // The wave's height of 200 is added to the least pitch of 128. It counts in full although the
  // wave, with a speed of 0, doesn't swing.
  expect(deriveCameraFrame(inputs({ quake })).camera.pitch).toBe(328);
});

test("jolts are even around the rest, and the wave swings once it is advanced", () => {
  const quake = newQuakeState();
  beginQuake(quake, QUAKE_YAW, 2, 0, 0);
  const rolls = Array.from({ length: 5 }, (_, i) => (i + 0.5) / 5);
  // A jolt of 2 spreads the roll over five units, takes 2 off and cuts towards zero: a roll of 0.1
  // gives -1.5, so -1, and 0.9 gives 2.5, so 2.
  expect(rolls.map((roll) => quakeOffset(quake, QUAKE_YAW, () => roll))).toEqual([-1, 0, 0, 1, 2]);

  beginQuake(quake, QUAKE_YAW, 0, 100, 50);
  expect(quakeOffset(quake, QUAKE_YAW, () => 0)).toBe(0);
  for (let tick = 0; tick < 3; tick++) advanceQuakes(quake);
  // The counter times the speed is taken in hundredths: 3 * 50 / 100 is 1.5, whose sine gives 99.
  // Before the first advance the sine is of 0, hence no offset.
  expect(quakeOffset(quake, QUAKE_YAW, () => 0)).toBe(Math.trunc(100 * Math.sin(1.5)));
  clearQuakes(quake);
  advanceQuakes(quake);
  // A cleared quake no longer counts, so the counter stays at 3.
  expect(quake.counter[QUAKE_YAW]).toBe(3);
});

test("a shaken pitch stays within the camera's, a shaken yaw goes round", () => {
  const quake = newQuakeState();
  beginQuake(quake, QUAKE_YAW, 10, 0, 0);
  beginQuake(quake, QUAKE_PITCH, 20, 0, 0);
  const pose = { ...newCameraPose(), pitch: 380, yaw: 2045 };
  // The pitch of 380 + 20 is capped at 383, while the yaw of 2045 + 10 wraps to 7. The pose is
  // changed in place and the pitch is returned as well.
  expect(applyQuake(pose, quake, () => 0.999, false, 7)).toBe(383);
  expect(pose).toMatchObject({ pitch: 383, yaw: 7 });
  // A relaxed camera goes back to the steepness that it had.
  pose.pitch = 380;
  // The earlier pitch of 600 outweighs the shaken 400, but is held at 512, the higher limit of a
  // relaxed camera.
  expect(applyQuake(pose, quake, () => 0.999, true, 600)).toBe(512);
});

test.each([
  ["below", 0, 0, 100, 511, 0],
  ["ahead", 0, 1000, 100, 32, 0],
  ["west", -1000, 0, 0, 0, 511],
  ["south", 0, -1000, 0, 0, 1025],
  ["east", 1000, 0, 0, 0, 1537],
])("the way to a point %s", (_, x, y, z, pitch, yaw) => {
  // A full turn is 2048, and results are cut to whole numbers just short of the quarter turns,
  // which is why west is 511 and not 512, and south 1025.
  expect(lookAt({ x: 0, y: 0, z: 0 }, { x, y, z })).toEqual({ pitch, yaw });
});

test("a camera lock looks at the middle of its tile, so far above the ground", () => {
  const camera = { ...newCameraControl(), staticX: 50, staticY: 60, staticAltitudeOffset: 200 };
  const context = {
    cameraX: 50 * 128 + 64,
    cameraY: 50 * 128 + 64,
    cameraZ: -1000,
    plane: 1,
    // The land slopes away from the middle of tile (50, 60), and differs by plane, so a wrong
    // point or plane would show in the altitude.
    tileHeight: (plane: number, x: number, y: number) => -plane * 100 - (x - 6464) - (y - 7744),
  };
  const { pitch, yaw, altitude } = cameraLockAngles(camera, context);
  expect({ yaw, altitude }).toEqual({ yaw: 0, altitude: -300 });
  // The point lies at -100 - 200 = -300, so it is 700 below the camera and ten tiles, or 1280,
  // away.
  expect(pitch).toBe(Math.trunc((Math.atan2(700, 1280) * 1024) / Math.PI));
});
