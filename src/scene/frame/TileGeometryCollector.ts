// Collects the triangles of the ground in place of filling them.

import {
  type GeometryBuffer,
  NO_TEXTURE,
  packColour,
  placeTexture,
  type TriangleAttributes,
  TriangleFlag,
} from "../../rendering/gl/geometryBuffer";
import type { Raster3D } from "../../rendering/triangles/Raster3D";
import { TILE_CORNERS, TileRenderer } from "../ground/tileRender";

export class TileGeometryCollector extends TileRenderer {
  private readonly buffer: GeometryBuffer;
  private readonly attributes: TriangleAttributes = { ...NO_TEXTURE };

  constructor(raster: Raster3D, buffer: GeometryBuffer) {
    super(raster);
    this.buffer = buffer;
  }

  protected override emitTriangle(
    a: number,
    b: number,
    c: number,
    hslA: number,
    hslB: number,
    hslC: number,
    texture: number,
    textureA: number,
    textureB: number,
    textureC: number,
  ): boolean {
    const { attributes, worldX, worldY, worldZ } = this;
    attributes.texture = texture;
    placeTexture(attributes, worldX, worldY, worldZ, textureA, textureB, textureC);

    // Vertices between the corners were moved on the screen, to close the gaps between tiles.
    const onScreen = a >= TILE_CORNERS || b >= TILE_CORNERS || c >= TILE_CORNERS;
    const x = onScreen ? this.screenX : worldX;
    const y = onScreen ? this.screenY : worldY;
    const z = onScreen ? this.viewZ : worldZ;
    const flags =
      (this.raster.restrictEdges ? TriangleFlag.RESTRICT_EDGES : 0) |
      (onScreen ? TriangleFlag.ON_SCREEN : 0);
    // biome-ignore format: the corners, then their colours
    this.buffer.push(
      x[a], y[a], z[a], x[b], y[b], z[b], x[c], y[c], z[c],
      packColour(hslA, 0, flags), packColour(hslB, 0, flags), packColour(hslC, 0, flags),
      attributes,
    );
    return false;
  }
}
