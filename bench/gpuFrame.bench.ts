// The frames of the busy scene on the way through the GPU, until their pixels are back. Without a GPU the
// browser does its work, and Node.js only collects the triangles.

import { heightAt, heightMapFor } from "../src/map/groundHeight";
import { allocatePixels } from "../src/rendering/pixels/PixelKernel";
import { Raster2D } from "../src/rendering/pixels/Raster2D";
import { orbit } from "../src/scene/camera/cameraFrame";
import { GlSceneSurface } from "../web/glScene";
import { GlRenderState, renderSceneFrameGl } from "../web/worldViewGl";
import { busyScene } from "./busyScene";
import { check, time } from "./drawing";

const PITCH = 160;
/** What the camera turns by in a frame, in 2048ths of a turn. */
const TURN = 8;

const { scene, graph, textures, centre, insertCrowd } = busyScene();
const focal = { x: centre, y: centre };
const ground = heightAt(heightMapFor(scene)[0], centre, centre);
const supply = {
  textureSize: 128,
  textureCount: 8,
  getTexturePixels: textures.getTexturePixels,
  texture: () => undefined,
};

for (const [width, height, fieldOfView] of [
  [765, 503, 600],
  [1920, 1080, 850],
]) {
  console.log(`${width} x ${height}`);
  const raster = new Raster2D(width, height, allocatePixels(width * height));
  const viewport = { x: 0, y: 0, width, height };
  let yaw = 0;
  const nextOptions = () => {
    yaw = (yaw + TURN) & 2047;
    const camera = orbit(focal, ground - 50, PITCH, yaw);
    return { camera, plane: 3, skyColour: 0, fieldOfView, viewport };
  };
  const withCrowd = (draw: () => void) => () => {
    insertCrowd();
    draw();
    graph.clearMultiTileLocs();
  };

  const state = new GlRenderState(raster);
  const collect = () =>
    renderSceneFrameGl(raster, graph, scene, nextOptions(), () => {}, undefined, state);
  await time("collecting the triangles", withCrowd(collect));
  console.log(`  ${state.frame.buffer.triangles} triangles`);

  if (typeof document === "undefined") continue;
  const surface = new GlSceneSurface(supply, viewport);
  const draw = () => surface.render(raster, graph, scene, nextOptions());
  await time("whole frame, read-back included", withCrowd(draw));
  check(surface.diagnostics.glErrors.length === 0, "the GPU reports errors");
}
