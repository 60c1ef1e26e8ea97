/*
 * Pins down the numbers that steer the following camera: how it glides after its focus, how land,
 * keys, drags, wheel and pinch change its angles and distance, and which floors are drawn. The
 * helpers take a state and return the next one, so the tests feed results back in or compare a
 * single step. Positions are in units of 128 to a tile, and heights grow downwards, so a hill is a
 * negative number. Scenes are flat and roofless until a test changes a tile.
 */
import { expect, test } from "vitest";
import { heightMapFor, tileFlagsFor } from "../../../src/map/groundHeight";
import { RenderFlag } from "../../../src/map/renderFlag";
import { Scene } from "../../../src/map/Scene";
import { sceneIndex } from "../../../src/map/sceneSize";
import {
  applyAngleDeltas,
  type CameraAngles,
  easeFocalPoint,
  keyboardAngleVelocities,
  mouseAngleVelocities,
  newFollowCamera,
  terrainAltitudeAdjustment,
  updateFollowCamera,
} from "../../../src/scene/camera/camera";
import { cameraRoofPlane, determineRoofPlane } from "../../../src/scene/camera/cameraRoof";
import { stepZoom } from "../../../src/scene/camera/cameraZoom";
import { applyPinchZoom } from "../../../src/scene/camera/pinchZoom";

const still: CameraAngles = { pitch: 280, yaw: 0, pitchVelocity: 0, yawVelocity: 0 };
/**
 * The middle of a tile, so centre(50) is 6464.
 */
const centre = (tile: number) => tile * 128 + 64;

/** Flat ground with a hill on one tile. */
function hill(x: number, y: number, height: number) {
  const scene = new Scene(3200, 3200);
  // Stored negative, because up is the negative direction; a height of 200 becomes -200.
  scene.heights[sceneIndex(0, x, y)] = -height;
  return { heights: heightMapFor(scene), flags: tileFlagsFor(scene) };
}

test("the camera glides after its focus, and jumps when it is far away", () => {
  // A sixteenth of the way is covered per step, cut to whole units: 500 gives 31, while the 15
  // units on the other axis give 0 and leave it where it was.
  expect(easeFocalPoint({ x: 1000, y: 1000 }, 1500, 985)).toEqual({ x: 1031, y: 1000 });
  // One unit beyond 500 on a single axis makes both axes jump.
  expect(easeFocalPoint({ x: 1000, y: 1000 }, 1501, 985)).toEqual({ x: 1501, y: 985 });
});

test.each([
  ["low land", 54, 50, 100, 128 * 256],
  ["a hill", 54, 54, 200, 38400],
  ["a mountain", 46, 46, 600, 383 * 256],
  ["a mountain out of reach", 55, 50, 600, 128 * 256],
])("behind %s the camera looks down accordingly", (_, x, y, height, adjustment) => {
  const { heights, flags } = hill(x, y, height);
  const focal = { x: centre(50), y: centre(50) };
  // The rise counts 192 times: 200 gives 38400. A rise of 100 would give 19200 and is lifted to
  // the least value, 128 * 256, and one of 600 is held at 383 * 256. Land four tiles away still
  // counts, land five away doesn't.
  expect(terrainAltitudeAdjustment(0, focal, heights, flags)).toBe(adjustment);
});

test("near the edge of the scene the land doesn't raise the camera", () => {
  const { heights, flags } = hill(7, 50, 600);
  const adjustment = (tileX: number) =>
    terrainAltitudeAdjustment(0, { x: centre(tileX), y: centre(50) }, heights, flags);
  expect(adjustment(4)).toBe(383 * 256);
  // The hill is four tiles away, which would be within reach further in, so it is the nearness to
  // the edge that rules it out.
  expect(adjustment(3)).toBe(128 * 256);
});

test("the camera rises faster than it sinks, and looks at a point above its focus", () => {
  const { heights, flags } = hill(54, 54, 600);
  const focus = [centre(50), centre(50)] as const;
  // A new camera starts from an adjustment of 0 and covers a 24th of the way up, 98048 / 24, cut
  // to 4085. Its altitude of -50 is 50 above the flat ground at the focus.
  const risen = updateFollowCamera(newFollowCamera(), ...focus, 0, heights, flags);
  expect(risen).toEqual({
    focal: { x: focus[0], y: focus[1] },
    altitudeAdjustment: Math.trunc((383 * 256) / 24),
    altitude: -50,
  });
  const high = { ...risen, altitudeAdjustment: 90000 };
  const { heights: flat } = hill(0, 0, 0);
  // On the way down it is an 80th: 57232 / 80 is cut to 715, which leaves 89285.
  expect(updateFollowCamera(high, ...focus, 0, flat, flags).altitudeAdjustment).toBe(
    90000 - Math.trunc((90000 - 32768) / 80),
  );
});

test("an arrow key speeds the turn up, and the camera comes to rest when it is let go", () => {
  const yaws: number[] = [];
  let angles = still;
  // While held, the speed covers half the way to -24 per tick, cut towards zero, so it sticks at
  // -23. Let go after six ticks, it halves until it is 0.
  for (let tick = 0; tick < 11; tick++) {
    angles = keyboardAngleVelocities(angles, tick < 6, tick < 6, false, false);
    yaws.push(angles.yawVelocity);
  }
  // Both keys are held: left wins.
  expect(yaws).toEqual([-12, -18, -21, -22, -23, -23, -11, -5, -2, -1, 0]);
});

test("the pitch stops at its ends, the yaw goes round", () => {
  // Half of each velocity is added: 380 + 5 is capped at 383, and 2040 + 11 wraps at 2048 to 3.
  const turned = applyAngleDeltas({ pitch: 380, yaw: 2040, pitchVelocity: 11, yawVelocity: 22 });
  expect(turned).toMatchObject({ pitch: 383, yaw: 3 });
});

test("a drag turns the camera by the pointer's lead over its anchor", () => {
  const dragged = mouseAngleVelocities(still, { x: 100, y: 100 }, 110, 99);
  expect(dragged.angles).toMatchObject({ yawVelocity: -20, pitchVelocity: -2 });
  // The anchor trails the pointer: it covers half of the lead of 10, but catches up at once with
  // the lead of a single pixel.
  expect(dragged.anchor).toEqual({ x: 105, y: 99 });
});

test("upper floors are hidden when a roof covers the focus or stands in the way", () => {
  const flags = tileFlagsFor(new Scene(0, 0));
  const top = (pitch: number, cameraX = 40, cameraY = 44) =>
    determineRoofPlane(
      ...([0, centre(cameraX), centre(cameraY), pitch, centre(50), centre(50)] as const),
      flags,
    );
  expect(top(200)).toBe(3);
  // This tile lies on the straight line from the camera at (40, 44) to the focus at (50, 50), so
  // its roof would hide the player.
  flags[0][45][47] = RenderFlag.ROOF;
  expect(top(200)).toBe(0);
  // Looking down this steeply, the camera sees over roofs between itself and the focus, so they
  // aren't considered.
  expect(top(310)).toBe(3);
  expect(top(200, 60, 44)).toBe(3);
  // A roof right above the focus counts even at the steepest pitch.
  flags[0][50][50] = RenderFlag.ROOF;
  expect(top(383)).toBe(0);
  expect(top(200, -1)).toBe(0);
});

test("a locked camera shows every floor from above the roofs only", () => {
  const { heights, flags } = hill(0, 0, 0);
  flags[0][50][50] = RenderFlag.ROOF;
  const top = (x: number, z: number) =>
    cameraRoofPlane(0, centre(x), centre(50), z, heights, flags);
  // The roof is on the camera's own tile: 799 above the ground hides the upper floors, 800 shows
  // them. Tile 51 has no roof, and tile 200 is outside the scene, where the camera's plane is the
  // answer.
  expect([top(50, -799), top(50, -800), top(51, -100), top(200, -100)]).toEqual([0, 3, 3, 0]);
});

test.each([
  ["nearer", 600, -2, false, 645],
  ["away", 600, 1, false, 555],
  ["past its limit by less than a step", 780, -1, false, 825],
  ["no farther", 195, 1, false, 195],
  ["farther in the larger layouts", 870, -1, true, 915],
])("a turn of the wheel takes the camera %s", (_, zoom, notches, resized, next) => {
  // A turn is worth 45 however many notches it has. The limit is checked before the step, so 780
  // may still go on to 825.
  expect(stepZoom(zoom, notches, resized)).toBe(next);
});

test.each([
  [600, 11, false, 583.5],
  [250, 20, true, 240],
  [790, -20, false, 800],
])("a pinch from %i by %i stays within the limits", (zoom, delta, resized, next) => {
  // The distance changes by 1.5 per unit, so 11 takes off 16.5. Here the result itself is clamped,
  // unlike with the wheel: 220 becomes 240 and 820 becomes 800.
  expect(applyPinchZoom(zoom, delta, resized)).toBe(next);
});
