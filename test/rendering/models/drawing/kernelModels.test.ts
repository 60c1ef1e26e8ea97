/*
 * Draws the same models through two renderers, one over pixels from allocatePixels and one over an
 * ordinary array, and expects the same outcome from both. Each test goes through draw, which
 * projects, paints and then compares face order, picks, pixels and depths. A spy counts the models
 * that compiled code painted, because two renderers that both took the plain way would agree as
 * well. All tests take their random values from one stream, so a new draw from it shifts the data
 * of what follows.
 */
import { beforeEach, expect, test, vi } from "vitest";
import {
  KernelModels,
  kernelModelsFor,
} from "../../../../src/rendering/models/drawing/KernelModels";
import { ModelProjector } from "../../../../src/rendering/models/drawing/ModelProjector";
import { ModelRenderer } from "../../../../src/rendering/models/drawing/ModelRenderer";
import { FLAT_FACE, HIDDEN_FACE, type Model } from "../../../../src/rendering/models/model";
import { resetBounds, rotateAnimatedHue } from "../../../../src/rendering/models/modelTransform";
import { allocatePixels } from "../../../../src/rendering/pixels/PixelKernel";
import { Raster2D } from "../../../../src/rendering/pixels/Raster2D";
import { buildPalette } from "../../../../src/rendering/triangles/palette";
import { Raster3D } from "../../../../src/rendering/triangles/Raster3D";
import { firstDifference } from "../../firstDifference";
import type { Three } from "../../modelFiles";
import { ahead, cameraAt, HEIGHT, litModel, orderOf, project, WIDTH } from "../../projection";
import { seededRandom } from "../../random";

const { between, oneIn, word } = seededRandom(71);
const threeBetween = (low: number, high: number): Three => [
  between(low, high),
  between(low, high),
  between(low, high),
];

const texels = Int32Array.from({ length: 128 * 128 }, () => word() & 0xffffff);
const textures = {
  // One image serves for all texture ids, and its revision stays the same throughout.
  getTexturePixels: () => texels,
  isTransparent: () => false,
  revisionOf: () => 1,
};

/**
 * The spy sits on the prototype, as the instances are made out of reach inside kernelModelsFor. It
 * still calls the real method.
 */
const paint = vi.spyOn(KernelModels.prototype, "paint");
/** How many models compiled code has painted. */
const painted = () => paint.mock.results.filter(({ value }) => value).length;

function rendererOver(pixels: Int32Array): ModelRenderer {
  const raster = new Raster3D(new Raster2D(WIDTH, HEIGHT, pixels));
  raster.textureLoader = textures;
  return new ModelRenderer(new ModelProjector(kernelModelsFor(raster)), raster);
}
let compiled: ModelRenderer;
let plain: ModelRenderer;
// Clearing drops the recorded calls but leaves the spy in place, so painted counts within one
// test.
beforeEach(() => {
  compiled = rendererOver(allocatePixels(WIDTH * HEIGHT));
  plain = rendererOver(new Int32Array(WIDTH * HEIGHT));
  paint.mockClear();
});

/** Draws a model both ways and tells what came of it, once that is the same. */
function draw(model: Model, context: ReturnType<typeof cameraAt>, at: Three, orientation = 0) {
  // Chosen once, outside the loop, so that both renderers get the same key. Its high half varies
  // in bits 29 and 30 alone.
  const key = [word(), between(0, 3) << 29] as const;
  const results = [compiled, plain].map((renderer) => {
    const { projector, raster } = renderer;
    // Picks add up from one projection to the next, and depths would hide later faces; both start
    // afresh here. The pixels are not cleared by draw, so they build up alike on both sides.
    projector.pickedCount = 0;
    raster.clearDepth();
    const outcome = { ...project(projector, model, context, at, { orientation, key }) };
    // Paints what the projection just before left in the projector, so the two calls must stay in
    // this order.
    renderer.drawModel(model, context, false);
    return { ...outcome, order: orderOf(projector), picked: projector.pickedCount };
  });
  expect(results[0]).toEqual(results[1]);
  const [found, expected] = [compiled.raster, plain.raster];
  expect(firstDifference(found.target.pixels, expected.target.pixels)).toBe("none");
  expect(firstDifference(found.depthBuffer, expected.depthBuffer)).toBe("none");
  return results[0];
}

const FACES = 150;
const perFace = (value: (face: number) => number) =>
  Array.from({ length: FACES }, (_, k) => value(k));
/**
 * Corners go up to 49 and there are at least 50 vertices, so each corner exists. About a third of
 * the faces are flat and a third hidden. Optional arrays are null half of the time, to take the
 * ways without them too.
 */
const randomModel = (changes: Partial<Model> = {}): Model =>
  litModel(
    Array.from({ length: between(50, 53) }, () => threeBetween(-120, 120)),
    Array.from({ length: FACES }, () => threeBetween(0, 49)),
    {
      coloursX: Int32Array.from(perFace(() => between(0, 65535))),
      coloursY: Int32Array.from(perFace(() => between(0, 65535))),
      coloursZ: Int32Array.from(
        perFace(() => [FLAT_FACE, HIDDEN_FACE, between(0, 65535)][between(0, 2)]),
      ),
      materials: oneIn(2) ? null : Int16Array.from(perFace(() => (oneIn(9) ? 5 : -1))),
      triangleAlpha: oneIn(2) ? null : Int8Array.from(perFace(() => between(-128, 127))),
      renderPriorities: oneIn(2) ? null : Int8Array.from(perFace(() => between(0, 11))),
      depthCheck: oneIn(2),
      ...changes,
    },
  );

test("models are drawn and picked as in plain script", () => {
  const seen = { clipped: 0, large: 0, picked: 0 };
  for (let round = 0; round < 200; round++) {
    const [yaw, pitch] = [between(0, 2047), between(0, 380)];
    const context = cameraAt(yaw, pitch, { renderObjects: oneIn(3) });
    // The mask wraps the angle into one turn of 2048: 2000 + 150 becomes 102, and -50 becomes
    // 1998.
    const place = ahead((yaw + between(-150, 150)) & 2047, pitch, between(60, 1500));
    const { clipped, large, picked } = draw(randomModel(), context, place, between(0, 2047));
    seen.clipped += clipped ? 1 : 0;
    seen.large += large ? 1 : 0;
    seen.picked += picked;
  }
  // Guards the random data: each case must have come up more than ten times, or the comparisons
  // above would say little about it.
  expect(Math.min(seen.clipped, seen.large, seen.picked)).toBeGreaterThan(10);
  expect(painted()).toBeGreaterThan(180);
});

const front = cameraAt(0, 0);
const AHEAD: Three = [0, 0, 600];

test("what changes from frame to frame shows: vertices, transparencies, light and brightness", () => {
  // Given outright, since randomModel may leave the transparencies null and the fill below would
  // then do nothing.
  const model = randomModel({ triangleAlpha: new Int8Array(FACES) });
  draw(model, front, AHEAD);
  // Poses are made in arrays that are long enough for any model.
  for (const axis of ["verticesX", "verticesY", "verticesZ"] as const) {
    model[axis] = Int32Array.from({ length: 70000 }, () => between(-120, 120));
  }
  // The vertices were replaced by hand, so bounds worked out from the old ones no longer hold.
  resetBounds(model);
  model.triangleAlpha?.fill(100);
  draw(model, front, AHEAD);
  const state = { faces: [0, FACES], base: 0 };
  rotateAnimatedHue(model, state, 9);
  draw(model, front, AHEAD);
  for (const { raster } of [compiled, plain]) raster.palette = buildPalette(0.6);
  draw(model, front, AHEAD);
  // Four draws through two renderers are eight drawings, of which one in each pair counts.
  expect(painted()).toBe(4);
});

test("copies of faces make room for new ones", () => {
  const first = randomModel();
  draw(first, front, AHEAD);
  const many = Array.from({ length: 60000 }, () => threeBetween(0, 2));
  for (let round = 0; round < 5; round++) draw(litModel([AHEAD, AHEAD, AHEAD], many), front, AHEAD);
  draw(first, front, AHEAD);
  // Of the seven draws, the first and the last count; the five with 60000 faces are compared but
  // not painted by compiled code.
  expect(painted()).toBe(2);
});

// The changes are functions, so that each round makes its own arrays. In the second row faces 130
// to 149 have no second corner, and 12 is one more than the highest priority used above.
test.each<[string, () => Partial<Model>]>([
  [
    "vertices that are missing",
    () => ({ trianglesX: Int32Array.from(perFace(() => between(-1, 3000))) }),
  ],
  ["fewer corners than faces", () => ({ trianglesY: new Int32Array(FACES - 20) })],
  ["no colours", () => ({ coloursX: null })],
  ["priorities out of range", () => ({ renderPriorities: new Int8Array(FACES).fill(12) })],
])("damage shows as in plain script: %s", (_, changes) => {
  for (let round = 0; round < 5; round++) draw(randomModel(changes()), front, AHEAD);
});

test("a model of any size is drawn", () => {
  // Cut to 16 bits, corner 69999 would turn into 4463 and show another face. The ordinary model
  // afterwards checks that the renderers still work after such a large one.
  const far = Array.from({ length: 70000 }, () => threeBetween(-120, 120));
  draw(
    litModel(far, [
      [0, 1, 2],
      [69999, 5, 1],
      [5, 69999, 1],
    ]),
    front,
    AHEAD,
  );
  draw(randomModel(), front, AHEAD);
});
