// Draws the world on the GPU while that works. What fails there is for developers to read: the player
// sees the same frame, drawn in software.
import { GlSceneSurface } from "../glScene";
import type { Host } from "../host";
import { prepareRaster, type SceneFrameOptions } from "../worldView";

/** Kept for the page's life, whoever plays. */
export interface GpuDraw {
  /** Whether the next frame is for the GPU. */
  enabled: boolean;
  /** What went wrong last. */
  error: string | null;
  /** Show where textures are. */
  mask: boolean;
  surface: GlSceneSurface | null;
}

export const newGpuDraw = (enabled: boolean): GpuDraw => ({
  enabled,
  error: null,
  mask: false,
  surface: null,
});

/** Answers false if the frame has yet to be drawn. */
export function drawSceneOnGpu(host: Host, options: SceneFrameOptions): boolean {
  const { gpu, maps, screen, worldDraw } = host;
  const surface = gpu.enabled ? surfaceOf(host) : null;
  if (!surface) return false;
  // What is drawn into the scene afterwards finds its place by this raster.
  prepareRaster(worldDraw.render.raster, screen.layout.viewport, options);
  try {
    surface.render(screen.raster, maps.graph, maps.scene, options, gpu.mask, worldDraw.picking);
    return true;
  } catch (error) {
    gpu.error = String(error);
    gpu.enabled = false;
    return false;
  }
}

/** Made once the textures are there. If that fails, there is no other attempt. */
function surfaceOf({ boot, gpu, screen }: Host): GlSceneSurface | null {
  const { textures } = boot.assets;
  if (gpu.surface || gpu.error !== null || !textures) return gpu.surface;
  try {
    gpu.surface = new GlSceneSurface(textures, screen.layout.viewport);
  } catch (error) {
    gpu.error = String(error);
  }
  return gpu.surface;
}
