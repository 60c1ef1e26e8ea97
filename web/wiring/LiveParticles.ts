// The particles in the air: models of the scene give them off, and each frame moves them on.
import { TILE_UNITS } from "../../src/map/sceneSize";
import type { Particle } from "../../src/rendering/models/drawing/particles";
import type { ParticleSink } from "../../src/rendering/models/drawing/projection";
import type { Raster3D } from "../../src/rendering/triangles/Raster3D";
import type { CameraPose } from "../../src/scene/camera/cameraPose";
import { MODEL_DRAW_DISTANCE } from "../../src/scene/frame/frameContexts";
import { blendParticles } from "../../src/scene/frame/particleBlend";

const EVERY_FRAME = { particleOffset: 0, particlesEnabled: false, hasRasterProvider: true };

export class LiveParticles implements ParticleSink {
  readonly random = Math.random;
  private readonly isWanted: () => boolean;
  private readonly live: Particle[] = [];
  /** The world tile that their places count from. */
  private baseX = 0;
  private baseY = 0;

  constructor(isWanted: () => boolean) {
    this.isWanted = isWanted;
  }

  addParticle(particle: Particle): void {
    if (this.isWanted()) this.live.push(particle);
  }

  /** Keeps them where they are in the world when the scene begins at another tile. */
  rebase(baseX: number, baseY: number): void {
    const east = (baseX - this.baseX) * TILE_UNITS;
    const north = (baseY - this.baseY) * TILE_UNITS;
    this.baseX = baseX;
    this.baseY = baseY;
    if (east === 0 && north === 0) return;
    for (const { position } of this.live) {
      position.x -= east;
      position.z -= north;
    }
  }

  /** Draws them into a scene that was just drawn from the camera. */
  blend(raster: Raster3D, camera: CameraPose): void {
    if (this.live.length === 0) return;
    const { target, depthBuffer, fieldOfView, originViewX, originViewY } = raster;
    const { width, height, pixels } = target;
    blendParticles(
      this.live,
      EVERY_FRAME,
      { width, height, pixels, depthBuffer },
      {
        camera,
        fieldOfView,
        originViewX,
        originViewY,
        unitDrawDistance: MODEL_DRAW_DISTANCE,
      },
    );
  }
}
