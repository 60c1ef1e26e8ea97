/*
 * Checks how a canvas surface turns packed 0xRRGGBB pixels into opaque RGBA and puts them on a
 * canvas, whole or by region. A recording canvas and a stub ImageData take the browser's place, so
 * a test can fill the surface, present it and read back one word for each pixel. The first group
 * of cases runs twice, on the surface's default memory and on compiledPixels.
 */
import { describe, expect, it, vi } from "vitest";
import { CanvasSurface } from "../../src/platform/browser/CanvasSurface";
import { regionToRgbaOpaque } from "../../src/platform/regionConversion";
import { type PixelMemory, toRgbaOpaque } from "../../src/platform/Surface";
import { compiledPixels } from "../../web/screen";

/** A canvas that keeps what is put on it, a word for each pixel. */
function recordingCanvas() {
  const canvas = {
    width: 0,
    height: 0,
    style: { width: "", height: "" },
    shown: new Uint32Array(0),
    getContext: () => context,
  };
  const context = {
    putImageData(
      image: ImageData,
      x: number,
      y: number,
      left = 0,
      top = 0,
      width = image.width,
      height = image.height,
    ) {
      const count = canvas.width * canvas.height;
      // Setting width or height does not clear the store as on a real canvas. It is replaced at
      // the next put if the pixel count differs, as from 12 to 4 when 4x3 becomes 2x2.
      if (canvas.shown.length !== count) canvas.shown = new Uint32Array(count);
      const { buffer, byteOffset, byteLength } = image.data;
      // A view on the same bytes, not a copy. The offset counts when the image data lies inside a
      // larger buffer, and must be a multiple of 4 or the constructor throws.
      const words = new Uint32Array(buffer, byteOffset, byteLength / 4);
      for (let row = top; row < top + height; row++) {
        const from = row * image.width + left;
        // On a canvas and image 4 wide, left 2, top 1 and width 2 copy words 6 and 7 to places 6
        // and 7. Nothing is clipped here, unlike on a real canvas.
        canvas.shown.set(words.subarray(from, from + width), (y + row) * canvas.width + x + left);
      }
    },
  };
  return canvas;
}

const surfaceOn = (
  canvas: ReturnType<typeof recordingCanvas>,
  width: number,
  height: number,
  memory?: PixelMemory,
) => new CanvasSurface(canvas as unknown as HTMLCanvasElement, width, height, false, memory);

// Node.js has no such class.
vi.stubGlobal(
  "ImageData",
  class {
    readonly data: Uint8ClampedArray;
    readonly width: number;
    readonly height: number;
    constructor(data: Uint8ClampedArray, width: number) {
      this.data = data;
      this.width = width;
      this.height = data.length / 4 / width;
    }
  },
);

describe.each([
  ["plain", undefined],
  ["compiled", compiledPixels],
])("a surface of %s pixels", (_, memory) => {
  it("shows red, green, blue and a full alpha", () => {
    const canvas = recordingCanvas();
    const surface = surfaceOn(canvas, 2, 1, memory);
    // The 0x7f on top must give way to an alpha of 255. The third word lies past the 2x1 picture
    // and must not be shown.
    surface.pixels.set([0x7f112233, 0x00445566, 0x777777]);
    surface.present();
    const bytes = new Uint8Array(canvas.shown.buffer);
    expect([...bytes]).toEqual([0x11, 0x22, 0x33, 255, 0x44, 0x55, 0x66, 255]);
  });

  // Places count row by row in a picture 4 wide. The first region is cut to column 0 of rows 0 and
  // 1, hence 0 and 4; the third starts just past the right edge.
  it.each([
    { region: { x: -1, y: -1, width: 2, height: 3 }, changed: [0, 4] },
    { region: { x: 2, y: 1, width: 9, height: 1 }, changed: [6, 7] },
    { region: { x: 4, y: 0, width: 2, height: 2 }, changed: [] },
    {
      region: { x: -5, y: -5, width: 50, height: 50 },
      changed: [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11],
    },
  ])("shows only the region $region", ({ region, changed }) => {
    const canvas = recordingCanvas();
    const surface = surfaceOn(canvas, 4, 3, memory);
    surface.present();
    // A copy, because later puts write into the same store. The present before it makes that
    // store; without it each place would count as changed.
    const before = canvas.shown.slice();
    surface.pixels.fill(0xffffff);
    surface.present(region);
    const places = [...canvas.shown.keys()];
    expect(places.filter((at) => canvas.shown[at] !== before[at])).toEqual(changed);
  });

  it("shows a picture of many rows, and a region across them", () => {
    const [width, height] = [2, 120];
    const canvas = recordingCanvas();
    const surface = surfaceOn(canvas, width, height, memory);
    // Blue is the third byte of RGBA, so bits 16 to 23 of a little-endian word.
    const shown = () => Array.from(canvas.shown, (word) => (word >>> 16) & 0xff);
    // The 240 indices all fit into the blue byte.
    const first = Array.from({ length: width * height }, (_, at) => at);
    surface.pixels.set(first);
    surface.present();
    expect(shown()).toEqual(first);
    surface.pixels.fill(0xff);
    // Changes the odd places from 41 to 199; the others must keep their old value although all
    // pixels were filled.
    surface.present({ x: 1, y: 20, width: 1, height: 80 });
    expect(shown()).toEqual(
      first.map((at) => (at % width === 1 && at >= 20 * width && at < 100 * width ? 0xff : at)),
    );
  });

  it("goes on in another size, shown as large as one likes", () => {
    const canvas = recordingCanvas();
    const surface = surfaceOn(canvas, 4, 3, memory);
    surface.resize(2, 2);
    surface.setDisplaySize(40, 30);
    surface.pixels.fill(0xffffff);
    surface.present();
    expect([canvas.width, canvas.height, canvas.style]).toEqual([
      2,
      2,
      { width: "40px", height: "30px" },
    ]);
    expect([...canvas.shown]).toEqual(new Array(4).fill(0xffffffff));
  });
});

it("packs a region row after row", () => {
  // The index goes into red, the first of each four output bytes. Columns 1 and 2 of rows 1 and 2
  // are 5, 6, 9 and 10, packed without gaps.
  const pixels = Int32Array.from({ length: 12 }, (_, at) => at << 16);
  const out = new Int32Array(4);
  regionToRgbaOpaque(pixels, out, 4, { x: 1, y: 1, width: 2, height: 2 });
  expect([...new Uint8Array(out.buffer)].filter((_, at) => at % 4 === 0)).toEqual([5, 6, 9, 10]);
});

it("needs a canvas that can be drawn on", () => {
  const canvas = { getContext: () => null } as unknown as HTMLCanvasElement;
  expect(() => new CanvasSurface(canvas, 1, 1)).toThrow("the canvas has no 2d context");
});

it("refuses too small a destination", () => {
  const short = new Int32Array(11);
  expect(() => toRgbaOpaque(new Int32Array(12).fill(1), short, 4, 3)).toThrow(
    new RangeError("destination holds 11 pixels, need 12"),
  );
  // The size must be checked before the first word is written.
  expect(short.every((word) => word === 0)).toBe(true);
});
