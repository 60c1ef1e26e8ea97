/*
 * Draws single particles into a tiny canvas and checks which pixels, depths and ages come out. The
 * tests make particles with born and a target with canvas, then pass both to blendParticles, which
 * in one call ages the particles, paints them and drops the ended ones from the list. Calling it
 * again is therefore one more step of time. The canvas starts black, so drawn knows painted pixels
 * by their being non-zero.
 */
import { describe, expect, test } from "vitest";
import { ModelProjector } from "../../../src/rendering/models/drawing/ModelProjector";
import {
  definitionForParticleId,
  newParticle,
  type Particle,
} from "../../../src/rendering/models/drawing/particles";
import { blendParticles } from "../../../src/scene/frame/particleBlend";
import { ahead, cameraAt, litModel, project } from "../../rendering/projection";

const WIDTH = 64;
const HEIGHT = 48;
const ENABLED = { particleOffset: 0, particlesEnabled: false, hasRasterProvider: true };
/** Looks north from the middle of the scene. */
const view = {
  camera: { x: 6000, y: 6000, z: -300, pitch: 0, yaw: 0 },
  fieldOfView: 512,
  unitDrawDistance: 4224,
  originViewX: 32,
  originViewY: 24,
};

const canvas = () => ({
  width: WIDTH,
  height: HEIGHT,
  pixels: new Int32Array(WIDTH * HEIGHT),
  depthBuffer: new Float32Array(WIDTH * HEIGHT).fill(1000),
});
/** One that doesn't move, 500 units before the camera unless said otherwise. */
function born(id: number, [x, y, z]: readonly number[] = [6000, -300, 6500]): Particle {
  const definition = definitionForParticleId(id);
  if (!definition) throw new Error(`no particle ${id}`);
  // Without velocity or gravity the particle stays put however often it ages.
  const still = { ...definition, startVelocity: { x: 0, y: 0, z: 0 }, gravity: null };
  return newParticle(still, { x, y, z }, 0, () => 0.5);
}
/** The pixels that were drawn, row by row. */
const drawn = ({ pixels }: { pixels: Int32Array }) =>
  [...pixels.keys()].filter((at) => pixels[at] !== 0);

test("a particle lies on the vertex that gave it off", () => {
  const [yaw, pitch] = [300, 150];
  const spawned: Particle[] = [];
  const sink = { addParticle: (one: Particle) => spawned.push(one), random: () => 0 };
  const context = cameraAt(yaw, pitch, {
    cameraX: 6000,
    cameraY: 6000,
    cameraZ: -300,
    fieldOfView: 512,
    particles: sink,
    originViewX: 32,
    originViewY: 24,
  });
  const corners = [
    [12, -9, 0],
    [0, -40, 0],
    [0, 0, 30],
  ] as const;
  const model = litModel(corners, [[0, 1, 2]], {
    renderPriorities: Int8Array.of(10),
    verticesParticle: Int32Array.of(1, 0, 0),
  });
  const projector = new ModelProjector();
  expect(
    project(projector, model, context, ahead(yaw, pitch, 600), { orientation: 77 }).drawn,
  ).toBe(true);
  // Vertex 0 is the one with a non-zero entry in verticesParticle, so the first spawned position
  // is compared with the screen place of that vertex.
  const [{ position }] = spawned;
  const particle = born(0, [position.x, position.y, position.z]);
  // Small enough to cover a single pixel, so that the place can be compared exactly.
  particle.size = 0.1;
  const target = canvas();
  blendParticles([particle], ENABLED, target, { ...view, camera: { ...view.camera, yaw, pitch } });
  const pixel = projector.vertexScreenY[0] * WIDTH + projector.vertexScreenX[0];
  expect(drawn(target)).toEqual([pixel]);
  expect(target.depthBuffer[pixel]).toBe(projector.vertexViewportZ[0] - 15);
});

describe("discs", () => {
  const MIDDLE = 24 * WIDTH + 32;

  test("blend with what is there, whether it is nearer or not", () => {
    const target = canvas();
    target.pixels.fill(0x406080);
    // The neighbour already holds something at depth 100, nearer than the particle's 500, yet it
    // must be tinted as well.
    target.depthBuffer[MIDDLE + 1] = 100;
    blendParticles([born(0)], ENABLED, target, view);
    // 23 of 256 parts white.
    const mixed = [0x40, 0x60, 0x80].map((part) => (255 * 23 + part * 233) >> 8);
    // For 0x40 the sum is (5865 + 14912) >> 8 = 81; the other two parts give 110 and 139.
    const colour = (mixed[0] << 16) | (mixed[1] << 8) | mixed[2];
    expect([target.pixels[MIDDLE], target.pixels[MIDDLE + 1]]).toEqual([colour, colour]);
    // The smaller depth stays: 482 replaces the 1000, but the 100 is left.
    expect([target.depthBuffer[MIDDLE], target.depthBuffer[MIDDLE + 1]]).toEqual([482, 100]);
  });

  test("shrink to a pixel, and then end", () => {
    const particle = born(0);
    // The same particle goes through 19 calls, each on a new canvas. Its width in row 24 is twice
    // the radius plus one, so 7, 5, 3 and 1 mean radii of 3 down to 0, and the last 0 means that
    // nothing was drawn. The null is an empty slot that must be passed over.
    const widths = Array.from({ length: 19 }, () => {
      const target = canvas();
      blendParticles([null, particle], ENABLED, target, view);
      return drawn(target).filter((at) => Math.floor(at / WIDTH) === 24).length;
    });
    expect(widths).toEqual([7, 5, 5, 5, 5, 5, 5, 3, 3, 3, 3, 3, 3, 1, 1, 1, 1, 1, 0]);
  });

  test("end at the canvas", () => {
    const target = canvas();
    const atCorner = { ...view, originViewX: WIDTH - 1, originViewY: HEIGHT - 1 };
    blendParticles([born(0)], ENABLED, target, atCorner);
    const last = WIDTH * HEIGHT - 1;
    // A quarter of a disc with a radius of 3.
    const rows = [last, last - WIDTH, last - 2 * WIDTH, last - 3 * WIDTH];
    // Going up, half is 3, 2, 2 and 0, which makes 4 + 3 + 3 + 1 = 11 pixels.
    const quarter = rows.flatMap((end, up) => {
      const half = Math.floor(Math.sqrt(9 - up * up));
      return Array.from({ length: half + 1 }, (_, back) => end - back);
    });
    expect(drawn(target)).toEqual(quarter.sort((a, b) => a - b));
  });

  // Along the view the first three lie at -1000, 40 and 5000, the last of these beyond the draw
  // distance of 4224.
  test.each([
    ["behind the camera", [6000, -300, 5000]],
    ["too near", [6000, -300, 6040]],
    ["too far", [6000, -300, 11_000]],
    ["at the edge of the scene", [100, -300, 6500]],
  ])("aren't drawn %s, but age", (_, place) => {
    const target = canvas();
    const particle = born(0, place);
    blendParticles([particle], ENABLED, target, view);
    expect([drawn(target), particle.age]).toEqual([[], 1]);
    expect(target.depthBuffer.every((depth) => depth === 1000)).toBe(true);
  });
});

test("without a picture to draw into, time stands still", () => {
  const particle = born(0);
  const state = { ...ENABLED, hasRasterProvider: false };
  blendParticles([particle], state, canvas(), view);
  expect(particle.age).toBe(0);
});

test("the dead leave the list", () => {
  const [a, b, c] = [born(0), born(1), born(2)];
  b.age = b.definition.lifeSpan - 1;
  const particles = [a, null, b, c];
  blendParticles(particles, ENABLED, canvas(), view);
  // The array is changed in place: b goes, while the null keeps its slot.
  expect(particles).toEqual([a, null, c]);
});
