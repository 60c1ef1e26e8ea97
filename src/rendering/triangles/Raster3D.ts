// The software triangle rasteriser: everything that the client shows in 3D ends here as flat,
// gouraud or textured triangles, drawn over a `Raster2D` with a depth buffer of its own.
import type { TextureSource } from "../pixels/KernelTextures";
import { type DepthBuffer, kernelOf, type PixelKernel } from "../pixels/PixelKernel";
import type { Raster2D } from "../pixels/Raster2D";
import { flatTriangle, flatTriangleOld } from "./flatFill";
import { gouraudTriangle, gouraudTriangleHD } from "./gouraudFill";
import { gouraudTriangleLD } from "./hslFill";
import { sharedNormalPalette } from "./palette";
import { RasterAborted } from "./RasterAborted";
import { texturedTriangle } from "./texturedFill";

/** The depth of an empty pixel. */
export const DEPTH_FAR = Math.fround(2147483650);

/** The field of view of drawings that are not part of the scene. */
const FIXED_FIELD_OF_VIEW = 512;

/**
 * Every field may change between triangles; a fill reads them as they are when it begins. Vertices
 * are given by their screen rows first, then their columns, in whole pixels.
 */
export class Raster3D {
  readonly target: Raster2D;
  /** The index of each row's first pixel. */
  readonly scanOffsets: Int32Array;
  /** The screen position of the view axis, which textures are projected around. */
  originViewX: number;
  originViewY: number;
  /** Clamps every span to the columns from 0 to the target's right clip edge. */
  restrictEdges = false;
  /** 0 draws opaque; from 1 to 255 it is what the old pixel keeps, out of 256. */
  alpha = 0;
  /** False lets every pixel pass the depth test; its depth is still stored. */
  depthCheck = true;
  /** Draws without the depth buffer, each triangle over the ones before it. */
  skipDepthBuffering = false;
  textureLoader: TextureSource | null = null;
  transparentTexture = false;
  drawTexturized = true;
  smoothShading = true;
  /** The projection's focal length in pixels. */
  fieldOfView = 512;
  /** Packed HSL to packed RGB. Replaced as a whole when the brightness changes, never written to. */
  palette = sharedNormalPalette();
  private depths: DepthBuffer | null = null;

  constructor(target: Raster2D) {
    const { width, height } = target;
    this.target = target;
    this.scanOffsets = Int32Array.from({ length: height }, (_, row) => row * width);
    this.originViewX = Math.trunc(width / 2);
    this.originViewY = Math.trunc(height / 2);
  }

  /** One view depth for each pixel, smaller being nearer; made when it is first needed. */
  get depthBuffer(): Float32Array {
    return this.prepareDepths().depths;
  }

  /** Where the depths lie in the kernel's memory, or 0 when it doesn't draw here. */
  depthsIn(kernel: PixelKernel): number {
    const { depths, kernel: owner } = this.prepareDepths();
    return owner === kernel && !this.skipDepthBuffering ? depths.byteOffset : 0;
  }

  clearDepth(): void {
    const { depths } = this;
    // A drawing begins: depths that had to make room for another raster's go back among the pixels.
    if (depths?.kernel) depths.kernel.keepDepths(depths);
    else if (depths && kernelOf(this.target.pixels)) this.depths = null;
    this.depthBuffer.fill(DEPTH_FAR);
  }

  /** `rgb` is a colour from the palette; the depths are distances along the view axis. */
  drawFlatTriangle(
    yA: number,
    yB: number,
    yC: number,
    xA: number,
    xB: number,
    xC: number,
    rgb: number,
    zA: number,
    zB: number,
    zC: number,
  ): void {
    const { target, skipDepthBuffering } = this;
    const { depths, kernel } = this.prepareDepths();
    if (kernel && !skipDepthBuffering) {
      // biome-ignore format: the raster, then the triangle
      kernel.run.flat(
        depths.byteOffset, target.width, depths.length,
        target.clipRight, target.clipBottom, this.restrictEdges ? 1 : 0, this.depthCheck ? 1 : 0,
        this.alpha,
        yA, yB, yC, xA, xB, xC, rgb, zA, zB, zC,
      );
      return;
    }
    try {
      if (skipDepthBuffering) flatTriangleOld(this, yA, yB, yC, xA, xB, xC, rgb);
      else flatTriangle(this, yA, yB, yC, xA, xB, xC, rgb, zA, zB, zC);
    } catch (error) {
      endTriangle(error);
    }
  }

  /** The colours are packed HSL. */
  drawGouraudTriangle(
    yA: number,
    yB: number,
    yC: number,
    xA: number,
    xB: number,
    xC: number,
    hslA: number,
    hslB: number,
    hslC: number,
    zA: number,
    zB: number,
    zC: number,
  ): void {
    const { target, palette, skipDepthBuffering } = this;
    const { depths, kernel } = this.prepareDepths();
    if (kernel && !skipDepthBuffering) {
      if (zA < 0 || zB < 0 || zC < 0) return;
      // biome-ignore format: the raster, then the triangle
      kernel.run.gouraud(
        depths.byteOffset, target.width, depths.length,
        target.clipRight, target.clipBottom, this.restrictEdges ? 1 : 0, this.depthCheck ? 1 : 0,
        this.alpha,
        yA, yB, yC, xA, xB, xC, palette[hslA], palette[hslB], palette[hslC], zA, zB, zC,
      );
      return;
    }
    try {
      if (!skipDepthBuffering) {
        gouraudTriangle(this, yA, yB, yC, xA, xB, xC, hslA, hslB, hslC, zA, zB, zC);
      } else if (this.drawTexturized && this.smoothShading) {
        gouraudTriangleHD(this, yA, yB, yC, xA, xB, xC, hslA, hslB, hslC);
      } else {
        gouraudTriangleLD(this, yA, yB, yC, xA, xB, xC, hslA, hslB, hslC);
      }
    } catch (error) {
      endTriangle(error);
    }
  }

  /**
   * Vertices have a light level each. The texture lies on the view-space points P, M and N: its
   * columns run from P to M and its rows from P to N, whatever the triangle's own vertices are.
   */
  drawTexturedTriangle(
    yA: number,
    yB: number,
    yC: number,
    xA: number,
    xB: number,
    xC: number,
    shadeA: number,
    shadeB: number,
    shadeC: number,
    xP: number,
    xM: number,
    xN: number,
    yP: number,
    yM: number,
    yN: number,
    zP: number,
    zM: number,
    zN: number,
    textureId: number,
    zA: number,
    zB: number,
    zC: number,
  ): void {
    const { textureLoader } = this;
    const texels = textureLoader?.getTexturePixels(textureId);
    if (!textureLoader || !texels) return;
    this.transparentTexture = textureLoader.isTransparent();
    const fieldOfView = this.drawTexturized ? this.fieldOfView | 0 : FIXED_FIELD_OF_VIEW;
    // Without a focal length there is no picture, and the compiled fill can't divide by it.
    if (fieldOfView < 1) return;

    const { target, skipDepthBuffering } = this;
    const { depths, kernel } = this.prepareDepths();
    const copied = skipDepthBuffering
      ? 0
      : kernel?.textures.addressOf(texels, textureId, textureLoader);
    if (kernel && copied) {
      // biome-ignore format: the raster, then the triangle
      kernel.run.textured(
        depths.byteOffset, target.width, depths.length,
        target.clipRight, target.clipBottom, this.restrictEdges ? 1 : 0, this.depthCheck ? 1 : 0,
        this.originViewX, this.originViewY, fieldOfView,
        copied, this.transparentTexture || !kernel.textures.hasHoles(textureId) ? 1 : 0,
        yA, yB, yC, xA, xB, xC, shadeA, shadeB, shadeC,
        xP, xM, xN, yP, yM, yN, zP, zM, zN, zA, zB, zC,
      );
      return;
    }
    try {
      // biome-ignore format: the raster, then the triangle
      texturedTriangle(
        this, texels, fieldOfView, !skipDepthBuffering,
        yA, yB, yC, xA, xB, xC, shadeA, shadeB, shadeC,
        xP, xM, xN, yP, yM, yN, zP, zM, zN, zA, zB, zC,
      );
    } catch (error) {
      endTriangle(error);
    }
  }

  /** Settles where the depths lie, and with that whether compiled code or plain script draws. */
  private prepareDepths(): DepthBuffer {
    if (this.depths) return this.depths;
    const { width, height, pixels } = this.target;
    const size = width * height;
    const kernel = kernelOf(pixels);
    this.depths = kernel?.takeDepths(size) ?? { depths: new Float32Array(size), kernel: null };
    this.depths.depths.fill(DEPTH_FAR);
    return this.depths;
  }
}

/** A triangle that leaves the buffer keeps what it has drawn; any other error is the caller's. */
function endTriangle(error: unknown): void {
  if (!(error instanceof RasterAborted)) throw error;
}
