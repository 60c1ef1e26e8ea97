// What developers switch on and off in the running page, and what the GPU has drawn.
import type { PageHost } from "../host";

export function switches({ gpu, running }: PageHost) {
  return {
    setGl(on?: unknown): void {
      gpu.enabled = Boolean(on);
    },
    setMobileLayoutDebug(on?: unknown): void {
      running.mobileLayoutDebug = Boolean(on);
    },
    setDebugOverlay(on?: unknown): void {
      running.debugText = Boolean(on);
    },
    setGlMask(on?: unknown): void {
      gpu.mask = Boolean(on);
    },
    glScene() {
      const { enabled, error, mask, surface } = gpu;
      return { enabled, error, mask, built: surface !== null, ...surface?.diagnostics };
    },
    glTexProbe: (limit?: number) => gpu.surface?.texProbe(limit) ?? null,
    glFrameDump: () => gpu.surface?.frameDump() ?? null,
  };
}
