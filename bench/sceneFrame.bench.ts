// Frames of a busy scene, with the camera on its way around the player. A tick has 20 ms for a frame and
// for all else that the client does.

import { heightAt, heightMapFor } from "../src/map/groundHeight";
import { allocatePixels, kernelOf } from "../src/rendering/pixels/PixelKernel";
import { Raster2D } from "../src/rendering/pixels/Raster2D";
import { orbit } from "../src/scene/camera/cameraFrame";
import { newCameraPose, writePose } from "../src/scene/camera/cameraPose";
import { idlePicking } from "../src/scene/frame/scenePicking";
import { Occluder } from "../src/scene/walk/occlusion";
import type { SceneDrawSink } from "../src/scene/walk/sceneFrame";
import { SceneRenderer } from "../src/scene/walk/sceneRender";
import { DEFAULT_DRAW_DISTANCE, visibilityMapFor } from "../src/scene/walk/visibility";
import { renderSceneFrame, sceneWalkStats, WorldRenderState } from "../web/worldView";
import { busyScene } from "./busyScene";
import { checkHeap, nameOf, time } from "./drawing";

const FRAMES = 1000;
const PITCH = 160;
/** What the camera turns by in a frame, in 2048ths of a turn. */
const TURN = 8;
const WHOLE_TURN = 2048;

const { scene, graph, textures, centre, insertCrowd } = busyScene();
const heights = heightMapFor(scene);
const focal = { x: centre, y: centre };
const ground = heightAt(heights[0], centre, centre);
/** A pose for each frame of a turn, so that the measured code is the client's alone. */
const poses = Array.from({ length: WHOLE_TURN / TURN }, (_, at) =>
  orbit(focal, ground - 50, PITCH, at * TURN),
);
let frame = 0;
let lastFrame = () => {};
const nextPose = () => poses[frame++ % poses.length];

for (const [width, height, zoom] of [
  [765, 503, 600],
  [1920, 1080, 850],
]) {
  console.log(`${width} x ${height}`);
  const raster = new Raster2D(width, height, allocatePixels(width * height));
  const state = new WorldRenderState(raster);
  const picking = idlePicking();
  picking.mouseX = width >> 1;
  picking.mouseY = height >> 1;
  const options = {
    camera: newCameraPose(),
    plane: 3,
    skyColour: 0,
    fieldOfView: zoom,
    viewport: { x: 0, y: 0, width, height },
    textureLoader: textures,
  };

  let counted = 0;
  const counter: SceneDrawSink = {
    drawTile: () => counted++,
    draw: () => counted++,
    modelHeight: () => 0,
  };
  const walker = new SceneRenderer(graph, new Occluder(heights), counter, heights);
  const input = {
    cameraX: 0,
    cameraY: 0,
    cameraZ: 0,
    pitch: 0,
    yaw: 0,
    cycle: 0,
    plane: options.plane,
    tileDrawDistance: DEFAULT_DRAW_DISTANCE,
    visibilityMap: visibilityMapFor(width, height),
  };
  const walk = () => {
    const pose = nextPose();
    input.cameraX = pose.x;
    input.cameraY = pose.y;
    input.cameraZ = pose.z;
    input.pitch = pose.pitch;
    input.yaw = pose.yaw;
    input.cycle = graph.nextCycle();
    walker.render(input);
  };
  const drawScene = () => {
    writePose(options.camera, nextPose());
    renderSceneFrame(raster, graph, scene, options, picking, state);
  };
  const drawFrame = () => {
    insertCrowd();
    drawScene();
    graph.clearMultiTileLocs();
    kernelOf(raster.pixels)?.present(0, raster.pixels.length);
  };

  frame = 0;
  drawFrame();
  const { tilesDrawn, emits } = sceneWalkStats;
  console.log(`  ${tilesDrawn} tiles, ${emits} things, pixels ${nameOf(raster.pixels)}`);
  await time("walk", walk);
  await time("walk, tiles and models", drawScene);
  await time("whole frame, with the crowd", drawFrame);
  lastFrame = drawFrame;
}
// By now all code is compiled, which takes room of its own.
checkHeap(FRAMES, lastFrame);
