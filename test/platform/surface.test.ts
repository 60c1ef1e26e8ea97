import { expect, it, vi } from "vitest";
import { CanvasSurface } from "../../src/platform/browser/CanvasSurface";
import { toRgbaOpaque } from "../../src/platform/Surface";
import { compiledPixels } from "../../web/screen";

/** A canvas that keeps what is put on it. */
function recordingCanvas() {
  const shown: number[] = [];
  const context = {
    putImageData: ({ data }: ImageData) => shown.splice(0, shown.length, ...data),
  };
  const canvas = { width: 0, height: 0, getContext: () => context };
  return { canvas: canvas as unknown as HTMLCanvasElement, shown };
}

// Node.js has no such class.
vi.stubGlobal(
  "ImageData",
  class {
    readonly data: Uint8ClampedArray;
    constructor(data: Uint8ClampedArray) {
      this.data = data;
    }
  },
);

it.each([
  ["plain", undefined],
  ["compiled", compiledPixels],
])("shows red, green, blue and a full alpha of %s pixels", (_, memory) => {
  const { canvas, shown } = recordingCanvas();
  const surface = new CanvasSurface(canvas, 2, 1, memory);
  surface.pixels.set([0x7f112233, 0x00445566, 0x777777]);
  surface.present();
  expect(shown).toEqual([0x11, 0x22, 0x33, 255, 0x44, 0x55, 0x66, 255]);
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
  expect(short.every((word) => word === 0)).toBe(true);
});
