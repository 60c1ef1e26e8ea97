// Draws the ground with compiled code, which takes the floors of one piece whole: there are over a thousand
// in a frame. All else, and all of it where there is no such code, is drawn by plain script.
import type { HeightGrid } from "../../map/groundHeight";
import { TILE_UNITS } from "../../map/sceneSize";
import { kernelOf, type PixelKernel } from "../../rendering/pixels/PixelKernel";
import type { PlainTile } from "./tileModel";
import { INVISIBLE } from "./tileModels";
import { MAX_TILE_TEXTURE, NO_TEXTURE, type TileContext, TileRenderer } from "./tileRender";

/** What the compiled code answers, as bits: what lies on the tile. */
const CLICK = 1;
const POINTER = 2;

export class KernelTileRenderer extends TileRenderer {
  /** Draws this frame. */
  private kernel: PixelKernel | null = null;

  override beginFrame(context: TileContext): void {
    const { raster } = this;
    const { target } = raster;
    const kernel = kernelOf(target.pixels);
    const depths = kernel === null ? 0 : raster.depthsIn(kernel);
    const draws = depths !== 0 && !context.lowMem && context.fieldOfView >= 1;
    this.kernel = draws ? kernel : null;
    // biome-ignore format: the raster, the view, the camera, then what picks
    this.kernel?.run.view(
      depths, target.width, target.width * target.height, target.clipRight, target.clipBottom,
      context.lastX, context.originViewX, context.originViewY, context.fieldOfView,
      context.pitchSin, context.pitchCos, context.yawSin, context.yawCos,
      context.clickScreenX, context.clickScreenY, context.mouseX, context.mouseY,
    );
  }

  override drawUnderlay(
    tile: PlainTile,
    context: TileContext,
    heights: HeightGrid,
    x: number,
    y: number,
  ): void {
    if (!this.drawCompiled(tile, context, heights, x, y)) {
      super.drawUnderlay(tile, context, heights, x, y);
    }
  }

  /** Answers false for a tile that is left to plain script. */
  private drawCompiled(
    tile: PlainTile,
    context: TileContext,
    heights: HeightGrid,
    x: number,
    y: number,
  ): boolean {
    const { kernel, raster } = this;
    const { northEastColour, northColour, centreColour, eastColour, texture } = tile;
    if (kernel === null || texture > MAX_TILE_TEXTURE) return false;
    if (northEastColour === INVISIBLE || centreColour === INVISIBLE) return false;
    const { palette, textureLoader } = raster;
    const isTextured = texture !== NO_TEXTURE;
    let texels = 0;
    let drawsHoles = false;
    if (isTextured) {
      const pixels = textureLoader?.getTexturePixels(texture);
      if (!textureLoader || !pixels) return false;
      texels = kernel.textures.addressOf(pixels, texture, textureLoader);
      drawsHoles = textureLoader.isTransparent() || !kernel.textures.hasHoles(texture);
      if (texels === 0) return false;
    }
    const western = heights[x];
    const eastern = heights[x + 1];
    const { cameraX, cameraY, cameraZ } = context;
    // biome-ignore format: the place, the heights, then the colours or light levels
    const hits = kernel.run.plain(
      x * TILE_UNITS - cameraX, y * TILE_UNITS - cameraY,
      western[y] - cameraZ, eastern[y] - cameraZ, eastern[y + 1] - cameraZ, western[y + 1] - cameraZ,
      isTextured ? northEastColour : palette[northEastColour],
      isTextured ? northColour : palette[northColour],
      isTextured ? centreColour : palette[centreColour],
      isTextured ? eastColour : palette[eastColour],
      texels, drawsHoles ? 1 : 0, tile.flat ? 1 : 0,
    );
    if (hits !== 0) this.pickTile(context, x, y, (hits & CLICK) !== 0, (hits & POINTER) !== 0);
    return true;
  }
}
