// The models of a busy scene: 600 of 300 faces each, projected and drawn from another side every frame.
import { kernelModelsFor } from "../src/rendering/models/drawing/KernelModels";
import { ModelProjector } from "../src/rendering/models/drawing/ModelProjector";
import { ModelRenderer } from "../src/rendering/models/drawing/ModelRenderer";
import type { ProjectionContext } from "../src/rendering/models/drawing/projection";
import type { Model } from "../src/rendering/models/model";
import { light } from "../src/rendering/models/modelLight";
import { allocatePixels } from "../src/rendering/pixels/PixelKernel";
import { Raster2D } from "../src/rendering/pixels/Raster2D";
import { Raster3D } from "../src/rendering/triangles/Raster3D";
import type { Three } from "../test/rendering/modelFiles";
import { modelOf } from "../test/rendering/modelOf";
import { plainOrder } from "../test/rendering/plainFaceOrder";
import { ahead, cameraAt, orderOf } from "../test/rendering/projection";
import { seededRandom } from "../test/rendering/random";
import { check, checkHeap, time } from "./drawing";

const MODELS = 600;
const WIDTH = 765;
const HEIGHT = 503;
const FRAMES = 300;
const PITCH = 128;
/** Rings and sides of a ball with 300 faces. */
const RINGS = 11;
/**
 * Eleven rings of 15 give 165 vertices; the ten bands between them hold 15 squares of two faces
 * each, which makes 300.
 */
const SIDES = 15;

const { between } = seededRandom(8);

/** A bumpy ball; every third model has priorities. */
function ball(at: number): Model {
  const vertices = Array.from({ length: RINGS * SIDES }, (_, vertex): Three => {
    // The half step keeps the first and last ring off the poles, where all their vertices would
    // fall together. Heights run from -119 at the first ring to -1 at the last.
    const down = ((Math.floor(vertex / SIDES) + 0.5) / RINGS) * Math.PI;
    const round = ((vertex % SIDES) / SIDES) * 2 * Math.PI;
    const radius = between(45, 55) * Math.sin(down);
    const [x, z] = [radius * Math.cos(round), radius * Math.sin(round)];
    return [Math.round(x), Math.round(-60 * (1 + Math.cos(down))), Math.round(z)];
  });
  const faces: Three[] = [];
  for (let vertex = 0; vertex < (RINGS - 1) * SIDES; vertex++) {
    // The last vertex of a ring joins its first: vertex 14 gives the faces 14, 29, 0 and 0, 29,
    // 15.
    const next = vertex % SIDES === SIDES - 1 ? vertex + 1 - SIDES : vertex + 1;
    faces.push([vertex, vertex + SIDES, next], [next, vertex + SIDES, next + SIDES]);
  }
  // Colours go up to 64960, beyond a signed 16-bit number. Int16Array keeps the low 16 bits, so
  // that one is stored as -576.
  const model = modelOf(vertices, faces, {
    colours: Int16Array.from(faces, () => between(0, 63) * 1024 + 3 * 128 + 64),
    depthCheck: true,
    renderPriorities: at % 3 === 0 ? Int8Array.from(faces, () => between(0, 11)) : null,
  });
  // Lit once while the model is built, so lighting is no part of the measured frames.
  light(model, 64, 768, -50, -10, -50);
  return model;
}

const models = Array.from({ length: MODELS }, (_, at) => ball(at));
/** Turns from the middle of the view and distances; every tenth model stands around the camera. */
const places = models.map((_, at) => ({
  turn: between(-150, 150),
  distance: at % 10 === 0 ? 70 : between(400, 3500),
}));

/**
 * Both renderers are set up alike and differ only in the array of pixels, from which the choice of
 * kernel follows. A setting made for just one of them would spoil the comparison of their times.
 */
function rendererOver(pixels: Int32Array): ModelRenderer {
  const raster = new Raster3D(new Raster2D(WIDTH, HEIGHT, pixels));
  raster.fieldOfView = 600;
  return new ModelRenderer(new ModelProjector(kernelModelsFor(raster)), raster);
}
const compiled = rendererOver(allocatePixels(WIDTH * HEIGHT));
const scripted = rendererOver(new Int32Array(WIDTH * HEIGHT));
const { raster, projector } = compiled;
/**
 * Taken from the first renderer but used for both, which holds because their rasters have the same
 * size.
 */
const view = {
  originViewX: raster.originViewX,
  originViewY: raster.originViewY,
  viewportCenterX: raster.originViewX,
  viewportCenterY: raster.originViewY,
  lastX: WIDTH,
  renderObjects: true,
};

/**
 * A circle has 2048 steps, so 32 views lie 64 apart; the mask wraps a yaw of 0 with a turn of -100
 * to 1948. Offsets are worked out here for every view, which keeps that work out of the timed
 * frames and the models in front of the camera from each side.
 */
const yaws = Array.from({ length: 32 }, (_, at) => {
  const yaw = at * 64;
  const offsets = places.map(({ turn, distance }) => ahead((yaw + turn) & 2047, PITCH, distance));
  return { yaw, context: cameraAt(yaw, PITCH, view), offsets };
});
/**
 * One key for all models, so that a frame creates no object for each of them.
 */
const KEY = { keyLow: 0, keyHigh: 5 };

/**
 * Shared by all walks: each call takes the next view, and after 32 the first returns.
 */
let frame = 0;
/**
 * Projects each model and visits it at once. The projector is reused for the next model, so a
 * visitor must read or draw the result before it returns.
 */
function walk(
  { projector }: ModelRenderer,
  visit: (model: Model, context: ProjectionContext) => void,
): void {
  const { context, offsets } = yaws[frame++ % yaws.length];
  // Starts each frame without picks; otherwise those of earlier frames would add up.
  projector.pickedCount = 0;
  for (let at = 0; at < MODELS; at++) {
    projector.renderAtPoint(
      models[at],
      context,
      (at * 40) & 2047,
      offsets[at][0],
      offsets[at][1],
      offsets[at][2],
      KEY,
    );
    visit(models[at], context);
  }
}
const projectAll = () => walk(compiled, () => {});
const drawAll = (renderer = compiled) => {
  // The models test depth, so values left from the previous frame would hide parts of this one.
  renderer.raster.clearDepth();
  walk(renderer, (model, context) => renderer.drawModel(model, context, false));
};

let faces = 0;
let clipped = 0;
walk(compiled, (model) => {
  const order = orderOf(projector);
  faces += order.length;
  clipped += order.filter((face) => projector.reduce[face] === 1).length;
  // The order is compared only for models with no face across the near plane; the others are just
  // counted.
  if (!order.some((face) => projector.reduce[face] === 1)) {
    // Joining both lists into text compares length and sequence in one step.
    check(`${order}` === `${plainOrder(projector, model)}`, "faces are out of order");
  }
});
console.log(`${MODELS} models, ${faces} faces in view, ${clipped} of them across the near plane`);

await time("project", projectAll);
// Wrapped in a function of its own, so that drawAll gets no argument and falls back to the first
// renderer.
await time("project and draw", () => drawAll());
await time("project and draw in plain script", () => drawAll(scripted));

checkHeap(FRAMES, () => drawAll(), false);
