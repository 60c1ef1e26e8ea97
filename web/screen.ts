// The canvas and what draws on it, in the layout that the page has chosen.
import { CanvasSurface } from "../src/platform/browser/CanvasSurface";
import { type DeviceStatus, watchDeviceStatus } from "../src/platform/browser/deviceStatus";
import { type PixelMemory, SCRIPT_MEMORY } from "../src/platform/Surface";
import { allocatePixels, kernelOf } from "../src/rendering/pixels/PixelKernel";
import { Raster2D } from "../src/rendering/pixels/Raster2D";
import { NO_SAFE_AREA, type SafeArea } from "../src/ui/phone/mobileLayout";
import { type FrameLayout, frameLayoutForMode, type LayoutMode } from "../src/ui/state/frameLayout";
import {
  fitCanvasToBounds,
  fitMobileCanvasToViewport,
  frameContentBounds,
  mobileContentBounds,
} from "./canvasBounds";
import { readMobileSafeArea } from "./phone/safeArea";

export interface Screen {
  readonly layout: FrameLayout;
  /** What the phone itself covers of the canvas. */
  readonly safeArea: SafeArea;
  /** The phone's battery and connection; null in the other layouts. */
  readonly device: DeviceStatus | null;
  readonly surface: CanvasSurface;
  /** Draws into the surface's own pixels. */
  readonly raster: Raster2D;
}

/** Pixels that the compiled drawing can reach, where the browser has it. */
export const compiledPixels: PixelMemory = {
  allocate: allocatePixels,
  allocateImage: (pixels, count) =>
    kernelOf(pixels)?.image.subarray(0, count) ?? new Int32Array(count),
  toRgba(pixels, from, count, image) {
    const kernel = kernelOf(pixels);
    if (kernel) kernel.present(from, count);
    else SCRIPT_MEMORY.toRgba(pixels, from, count, image);
  },
};

export function openScreen(canvas: HTMLCanvasElement, mode: LayoutMode): Screen {
  const mobile = mode === "mobile";
  if (mobile) document.body.classList.add("layout-mobile");
  const bounds = mobile ? mobileContentBounds(window) : frameContentBounds(canvas);
  const layout = frameLayoutForMode(mode, bounds);
  const size = { width: layout.canvasWidth, height: layout.canvasHeight };
  if (mobile) {
    const letterbox = () => fitMobileCanvasToViewport(canvas, size);
    canvas.style.maxWidth = "none";
    letterbox();
    window.addEventListener("resize", letterbox);
    window.visualViewport?.addEventListener("resize", letterbox);
  } else {
    fitCanvasToBounds(canvas, size);
  }
  const surface = new CanvasSurface(canvas, size.width, size.height, false, compiledPixels);
  return {
    layout,
    safeArea: mobile ? readMobileSafeArea(canvas, size) : NO_SAFE_AREA,
    device: mobile ? watchDeviceStatus() : null,
    surface,
    raster: new Raster2D(size.width, size.height, surface.pixels),
  };
}
