// The 3D share of a busy frame: 20,000 small triangles over a cleared depth buffer, then the
// conversion for the canvas. The fills' throughput stands beside that of a plain `fill`, the limit.
import { toRgbaOpaque } from "../src/platform/Surface";
import { allocatePixels, kernelOf } from "../src/rendering/pixels/PixelKernel";
import { Raster2D } from "../src/rendering/pixels/Raster2D";
import { buildPalette } from "../src/rendering/triangles/palette";
import { DEPTH_FAR, Raster3D } from "../src/rendering/triangles/Raster3D";
import { firstDifference } from "../test/rendering/firstDifference";
import * as plain from "../test/rendering/plainRaster3D";
import { seededRandom } from "../test/rendering/random";
import { check, checkHeap, nameOf, time } from "./drawing";

/**
 * Together 20,000 triangles, three of four without a texture.
 */
const GOURAUD = 15000;
const TEXTURED = 5000;
const FRAMES = 1000;
/** What a frame may take of a 20 ms tick at the fixed layout's size; sprites and text need 2 ms. */
const BUDGET_MS = 12;

interface Face {
  triangle: plain.Triangle;
  /** Packed HSL colours, or the light levels of a textured face. */
  colours: plain.Three;
  corners: plain.TextureCorners;
  texture: number;
  alpha: number;
  restrictEdges: boolean;
}

const random = seededRandom(3);
const { between, oneIn } = random;
const three = (value: () => number): plain.Three => [value(), value(), value()];
/**
 * Eight textures of 128 by 128. About one texel in sixteen is 0 and the rest are random colours of
 * 24 bits, so the fills meet holes in no regular pattern.
 */
const textures = Array.from({ length: 8 }, () =>
  Int32Array.from({ length: 128 * 128 }, () => (oneIn(16) ? 0 : random.word() & 0xffffff)),
);
const textureLoader = {
  // The revision never changes, just as the pixels never do.
  revisionOf: () => 1,
  getTexturePixels: (id: number) => textures[id],
  isTransparent: () => false,
};

/**
 * Half the cross product of two sides. The absolute value is needed since random corners may run
 * either way round. Corners (0, 0), (10, 0) and (0, 12) give 120 / 2 = 60.
 */
const areaOf = ({ x, y }: plain.Triangle) =>
  Math.abs((x[1] - x[0]) * (y[2] - y[0]) - (x[2] - x[0]) * (y[1] - y[0])) / 2;

/** Faces of about `area` pixels: a tenth translucent, a tenth across an edge of the raster. */
function randomFaces(count: number, area: number, width: number, height: number): Face[] {
  // How far a corner may lie from the face's middle: 11 pixels for an area of 60, and 59 for 2000.
  const reach = Math.ceil(Math.sqrt(area) * 1.3);
  return Array.from({ length: count }, () => {
    const crosses = oneIn(10);
    // A crossing face has its middle on the left or right edge itself. The others keep a full
    // reach away from the edges, so no corner can leave the raster.
    const left = crosses ? between(0, 1) * width : between(reach, width - reach);
    const top = between(reach, height - reach);
    const near = between(300, 3000);
    let triangle: plain.Triangle;
    // Draws corners again until the area is within a quarter of the one wanted, from 45 to 75 for
    // 60. This also throws out triangles whose corners lie on a line.
    do {
      triangle = {
        x: three(() => left + between(-reach, reach)),
        y: three(() => top + between(-reach, reach)),
        z: three(() => near + between(0, 40)),
      };
    } while (Math.abs(areaOf(triangle) - area) > area / 4);
    return {
      triangle,
      colours: three(() => between(2, 126)),
      corners: {
        x: three(() => between(-200, 200)),
        y: three(() => between(-200, 200)),
        z: three(() => near + between(0, 200)),
      },
      texture: between(0, textures.length - 1),
      alpha: oneIn(10) ? 128 : 0,
      restrictEdges: crosses,
    };
  });
}

/** The faces' numbers in one array, as a model has them: no time goes into finding them. */
const FACE_SIZE = 24;
/**
 * A face takes 24 places: y at 0, x at 3, z at 6, colours at 9, the texture's corners at 12, 15
 * and 18, then texture, alpha and the edge flag at 21, 22 and 23. The drawing functions read by
 * these offsets, so order and FACE_SIZE must change together with them.
 */
function packed(faces: Face[]): Int32Array {
  return Int32Array.from(
    faces.flatMap(({ triangle, colours, corners, texture, alpha, restrictEdges }) => [
      ...[...triangle.y, ...triangle.x, ...triangle.z, ...colours],
      ...[...corners.x, ...corners.y, ...corners.z],
      ...[texture, alpha, Number(restrictEdges)],
    ]),
  );
}

function drawGouraud(raster: Raster3D, faces: Int32Array): void {
  for (let f = 0; f < faces.length; f += FACE_SIZE) {
    // Both settings belong to the raster and stay until set again, so each face has to set its own
    // before it is drawn.
    raster.alpha = faces[f + 22];
    raster.restrictEdges = faces[f + 23] === 1;
    // biome-ignore format: one line for each kind of argument
    raster.drawGouraudTriangle(
      faces[f], faces[f + 1], faces[f + 2], faces[f + 3], faces[f + 4], faces[f + 5],
      faces[f + 9], faces[f + 10], faces[f + 11],
      faces[f + 6], faces[f + 7], faces[f + 8],
    );
  }
}

function drawTextured(raster: Raster3D, faces: Int32Array): void {
  for (let f = 0; f < faces.length; f += FACE_SIZE) {
    // Alpha, at place 22, isn't read here, and the plain version leaves it out for textured faces
    // too.
    raster.restrictEdges = faces[f + 23] === 1;
    // biome-ignore format: one line for each kind of argument
    raster.drawTexturedTriangle(
      faces[f], faces[f + 1], faces[f + 2], faces[f + 3], faces[f + 4], faces[f + 5],
      faces[f + 9], faces[f + 10], faces[f + 11],
      faces[f + 12], faces[f + 13], faces[f + 14], faces[f + 15], faces[f + 16], faces[f + 17],
      faces[f + 18], faces[f + 19], faces[f + 20],
      faces[f + 21],
      faces[f + 6], faces[f + 7], faces[f + 8],
    );
  }
}

/** The same faces by the slow second version. */
function drawPlainly(raster: Raster3D, gouraud: Face[], textured: Face[]): Int32Array {
  const { width, height, clipRight, clipBottom } = raster.target;
  const scene: plain.Scene = {
    width,
    height,
    pixels: new Int32Array(width * height),
    depths: new Float32Array(width * height).fill(DEPTH_FAR),
    clipRight,
    clipBottom,
    originX: raster.originViewX,
    originY: raster.originViewY,
    fieldOfView: raster.fieldOfView,
    palette: raster.palette,
    restrictEdges: false,
    alpha: 0,
    depthCheck: true,
    drawHoles: false,
    withDepth: true,
  };
  // Each face gets a copy of the scene with its own settings, but the copies share the arrays of
  // pixels and depths. So every face is tested against those already drawn.
  for (const { triangle, colours, alpha, restrictEdges } of gouraud) {
    plain.gouraud({ ...scene, alpha, restrictEdges }, triangle, colours);
  }
  for (const { triangle, colours, corners, texture, restrictEdges } of textured) {
    const own = { ...scene, restrictEdges };
    plain.textured(own, triangle, colours, corners, textures[texture]);
  }
  return scene.pixels;
}

for (const [width, height] of [
  [765, 503],
  [1920, 1080],
] as const) {
  // Lets the same frame be drawn over two kinds of memory: pixels with a kernel and a plain array.
  const rasterOver = (pixels: Int32Array) => {
    const raster = new Raster3D(new Raster2D(width, height, pixels));
    raster.textureLoader = textureLoader;
    return raster;
  };
  const raster = rasterOver(allocatePixels(width * height));
  const { target } = raster;
  // Without a kernel the frame would still be drawn, only more slowly, and the measurement would
  // be of something else.
  check(kernelOf(target.pixels) !== null, "the compiled fills are not in use");
  const shown = new Int32Array(width * height);
  const gouraud = randomFaces(GOURAUD, 60, width, height);
  const textured = randomFaces(TEXTURED, 60, width, height);
  const [gouraudFaces, texturedFaces] = [packed(gouraud), packed(textured)];
  const drawFrameOn = (raster: Raster3D) => {
    // Depths left from the last frame would decide which faces are seen in this one.
    raster.clearDepth();
    drawGouraud(raster, gouraudFaces);
    drawTextured(raster, texturedFaces);
    const { pixels } = raster.target;
    // The conversion for the canvas is part of the frame's time. The kernel does it for its own
    // pixels; a plain array is converted into `shown`.
    const kernel = kernelOf(pixels);
    if (kernel) kernel.present(0, width * height);
    else toRgbaOpaque(pixels, shown, width, height);
  };
  const drawFrame = () => drawFrameOn(raster);

  // The comparison uses the very first frame, as the plain version also draws just once over new
  // pixels.
  drawFrame();
  const difference = firstDifference(target.pixels, drawPlainly(raster, gouraud, textured));
  check(difference === "none", `not as the plain version draws it: ${difference}`);
  console.log(
    `${width} x ${height}: picture ${nameOf(target.pixels)}, as the plain version draws it`,
  );
  const frame = await time("frame", drawFrame);
  // Only the fixed layout has a budget; for the large raster the time is just printed.
  if (width === 765) check(frame < BUDGET_MS, `over the budget of ${BUDGET_MS} ms`);

  // A plain array has no kernel, so this raster draws the same faces by script. The pictures must
  // then agree, which ties the second way of drawing to the plain version as well.
  const scripted = rasterOver(new Int32Array(width * height));
  await time("frame without compiled fills", () => drawFrameOn(scripted));
  check(nameOf(scripted.target.pixels) === nameOf(target.pixels), "the two pictures differ");
  checkHeap(FRAMES, drawFrame);

  // Back to front, so that every pixel is drawn.
  const byDepth = (faces: Face[]) => faces.toSorted((a, b) => b.triangle.z[0] - a.triangle.z[0]);
  // This overwrites the picture, so it has to come after all comparisons. It gives the highest
  // rate at which pixels can be written.
  const fill = await time("fill of the pixels", () => target.pixels.fill(1));
  // In pixels per millisecond: 384,795 pixels in 0.05 ms would be about 7.7 million.
  const fillRate = (width * height) / fill;
  for (const area of [60, 2000]) {
    // 5000 faces of 60 pixels or 150 of 2000, about 300,000 pixels either way. The difference
    // between the two rates thus shows what each triangle costs beyond its pixels.
    const faces = byDepth(randomFaces(300000 / area, area, width, height));
    const numbers = packed(faces);
    // Adds up the true areas, as each may be a quarter off. Faces across an edge count in full,
    // with the part outside too.
    const pixels = faces.reduce((sum, { triangle }) => sum + areaOf(triangle), 0);
    for (const [name, draw] of Object.entries({ drawGouraud, drawTextured })) {
      const rate =
        pixels /
        (await time(`${name}, ${area} pixels each`, () => {
          // Needed before each pass, or the nearest faces of the last one would hide those now
          // drawn first. Its time counts towards the rate.
          raster.clearDepth();
          draw(raster, numbers);
        }));
      const share = (100 * rate) / fillRate;
      // Pixels per millisecond divided by 1000 are millions per second: 2,000,000 prints as 2000.
      console.log(
        `    ${(rate / 1000).toFixed(0)} million pixels/s, ${share.toFixed(1)} % of fill`,
      );
    }
  }
}

await time("buildPalette", () => buildPalette());
