/*
 * Draws sixty random frames of a small patch of ground with two renderers, one on pixels from
 * allocatePixels and one on an ordinary Int32Array, and demands equal picks, pixels and depth
 * after each frame. Both get the same tiles, heights and camera, so a difference comes from how
 * they draw. Depth is cleared for each frame but pixels are not, so the pictures pile up over the
 * run. One seed feeds all the randomness, which makes a failure repeatable.
 */
import { expect, test } from "vitest";
import { allocatePixels, kernelOf } from "../../../src/rendering/pixels/PixelKernel";
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";
import { Raster3D } from "../../../src/rendering/triangles/Raster3D";
import { newTileContext } from "../../../src/scene/frame/frameContexts";
import { KernelTileRenderer } from "../../../src/scene/ground/KernelTileRenderer";
import { INVISIBLE } from "../../../src/scene/ground/tileModels";
import { firstDifference } from "../../rendering/firstDifference";
import { seededRandom } from "../../rendering/random";

const WIDTH = 201;
const HEIGHT = 143;
const TILES = 12;
/**
 * The x counts fastest: 14 gives [2, 1].
 */
const PLACES = Array.from({ length: TILES * TILES }, (_, at) => [at % TILES, (at / TILES) | 0]);

test("compiled code draws and picks the same ground as plain script", () => {
  const { between, oneIn, word } = seededRandom(5);
  // Odd textures get a 0 in about one texel of nine; otherwise texels are random 24-bit colours.
  const texels = Array.from({ length: 51 }, (_, texture) =>
    Int32Array.from({ length: 128 * 128 }, () => (texture % 2 && oneIn(9) ? 0 : word() >>> 8)),
  );
  const textureLoader = {
    revision: 1,
    // The ground there is only picked.
    getTexturePixels: (id: number) => (id === 7 ? null : texels[id]),
    isTransparent: () => false,
  };
  const [compiled, plain] = [allocatePixels(WIDTH * HEIGHT), new Int32Array(WIDTH * HEIGHT)].map(
    (pixels) => {
      const raster = new Raster3D(new Raster2D(WIDTH, HEIGHT, pixels));
      return Object.assign(new KernelTileRenderer(raster), { pixels });
    },
  );
  // Without a kernel behind the first buffer, two plain renderers would be compared and the test
  // would prove nothing.
  expect(kernelOf(compiled.pixels)).not.toBeNull();

  for (let frame = 0; frame < 60; frame++) {
    const steepness = oneIn(3) ? 0 : between(1, 400);
    // Twelve tiles in a row have thirteen corners. Up is negative, and a steepness of 0 makes the
    // whole patch level.
    const heights = Array.from({ length: TILES + 1 }, () =>
      Int32Array.from({ length: TILES + 1 }, () => -between(0, steepness)),
    );
    const colour = () => (oneIn(20) ? INVISIBLE : between(0, 127));
    // About half the tiles have no texture. The range for the others runs past 50, the last id
    // with texels.
    const tiles = PLACES.map(() => ({
      northEastColour: colour(),
      northColour: between(0, 127),
      centreColour: colour(),
      eastColour: between(0, 127),
      texture: oneIn(2) ? -1 : between(0, 52),
      colourRgb: 0,
      flat: oneIn(2),
    }));
    // Angles count 2048 to a full turn, so the pitch lies between about 22 and 67 degrees. Sines
    // and cosines are fixed-point numbers with 65536 for one.
    const pitch = (between(128, 383) * Math.PI) / 1024;
    const yaw = (between(0, 2047) * Math.PI) / 1024;
    const context = {
      ...newTileContext(),
      cameraX: between(0, TILES * 128),
      cameraY: between(0, TILES * 128),
      cameraZ: -between(100, 1500),
      pitchSin: (65536 * Math.sin(pitch)) | 0,
      pitchCos: (65536 * Math.cos(pitch)) | 0,
      yawSin: (65536 * Math.sin(yaw)) | 0,
      yawCos: (65536 * Math.cos(yaw)) | 0,
      originViewX: WIDTH >> 1,
      originViewY: HEIGHT >> 1,
      fieldOfView: between(100, 900),
      lastX: WIDTH,
      lowMem: oneIn(10),
      clicked: oneIn(2),
      clickScreenX: between(-1, WIDTH),
      clickScreenY: between(-1, HEIGHT),
      mouseX: between(-1, WIDTH),
      mouseY: between(-1, HEIGHT),
      menuOpen: oneIn(4),
    };
    for (const renderer of [compiled, plain]) {
      const { raster } = renderer;
      raster.fieldOfView = context.fieldOfView;
      raster.textureLoader = textureLoader;
      raster.clearDepth();
      renderer.beginFrame(context);
      for (const [at, [x, y]] of PLACES.entries()) {
        renderer.drawUnderlay(tiles[at], context, heights, x, y);
      }
    }
    const picksOf = ({ clickedTileX, clickedTileY, hoverX, hoverY }: KernelTileRenderer) => [
      ...[clickedTileX, clickedTileY],
      ...[hoverX, hoverY],
    ];
    expect(picksOf(compiled)).toEqual(picksOf(plain));
    expect(firstDifference(compiled.pixels, plain.pixels)).toBe("none");
    expect(firstDifference(compiled.raster.depthBuffer, plain.raster.depthBuffer)).toBe("none");
  }
  // Nothing picked and nothing painted would also compare as equal, so the run has to show some of
  // both.
  expect(compiled.hoverX).toBeGreaterThanOrEqual(0);
  expect(new Set(compiled.pixels).size).toBeGreaterThan(100);
});
