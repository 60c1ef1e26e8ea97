import { describe, expect, it } from "vitest";
import { CanvasSurface } from "../../src/platform/browser/CanvasSurface";
import {
  PixelSurface,
  type Region,
  regionToRgbaOpaque,
  toRgbaOpaque,
} from "../../src/platform/Surface";

/** A canvas that keeps what is put on it, one 32-bit word for each pixel. */
function recordingCanvas(width: number, height: number) {
  const shown = new Uint32Array(width * height);
  const context = {
    createImageData: (w: number, h: number) => ({ data: new Uint8ClampedArray(w * h * 4) }),
    putImageData(
      image: ImageData,
      _x: number,
      _y: number,
      left = 0,
      top = 0,
      w = width,
      h = height,
    ) {
      const words = new Uint32Array(image.data.buffer);
      for (let y = top; y < top + h; y++) {
        shown.set(words.subarray(y * width + left, y * width + left + w), y * width + left);
      }
    },
  };
  const canvas = { width, height, style: {}, getContext: () => context };
  return { canvas: canvas as unknown as HTMLCanvasElement, shown };
}

describe("CanvasSurface", () => {
  it("shows red, green, blue and a full alpha, whatever the raster's top byte", () => {
    const { canvas, shown } = recordingCanvas(2, 1);
    const surface = new CanvasSurface(canvas);
    surface.pixels.set([0x7f112233, 0x00445566, 0x777777]);
    surface.present();
    expect([...new Uint8Array(shown.buffer)]).toEqual([
      0x11, 0x22, 0x33, 255, 0x44, 0x55, 0x66, 255,
    ]);
  });

  it.each<[string, Region, number]>([
    ["trims a region that reaches past a corner", { x: -10, y: -10, width: 12, height: 13 }, 6],
    ["shows nothing of a region past the edge", { x: 8, y: 0, width: 4, height: 4 }, 0],
    ["shows all of a region larger than the surface", { x: -1, y: -1, width: 99, height: 99 }, 48],
  ])("%s", (_, region, changed) => {
    const { canvas, shown } = recordingCanvas(8, 6);
    const surface = new CanvasSurface(canvas);
    surface.pixels.fill(1);
    surface.present(region);
    expect(shown.filter((word) => word !== 0)).toHaveLength(changed);
    const { x, y, width, height } = surface.clampRegion(region);
    expect(width * height).toBe(changed);
    if (changed > 0) expect(shown[y * 8 + x]).not.toBe(0);
  });

  it("needs a canvas that can be drawn on", () => {
    const canvas = { width: 1, height: 1, getContext: () => null } as unknown as HTMLCanvasElement;
    expect(() => new CanvasSurface(canvas)).toThrow("the canvas has no 2d context");
  });
});

it("packs a region's rows one after another and refuses too small a destination", () => {
  const { pixels } = new PixelSurface(4, 3);
  pixels.forEach((_, at) => {
    pixels[at] = at;
  });
  const out = new Int32Array(4);
  regionToRgbaOpaque(pixels, out, 4, { x: 1, y: 1, width: 2, height: 2 });
  expect([...new Uint8Array(out.buffer)].filter((_, at) => at % 4 === 2)).toEqual([5, 6, 9, 10]);

  const short = new Int32Array(11);
  expect(() => toRgbaOpaque(pixels, short, 4, 3)).toThrow(
    new RangeError("destination holds 11 pixels, need 12"),
  );
  expect(short.every((word) => word === 0)).toBe(true);
});
