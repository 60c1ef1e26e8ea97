// Collects the triangles of a scene for the GPU in place of filling them. What is left out, the order and
// the picking are those of the software path.

import type { GeometryBuffer } from "../../rendering/gl/geometryBuffer";
import { ModelGeometryCollector } from "../../rendering/gl/ModelGeometryCollector";
import { ModelProjector } from "../../rendering/models/drawing/ModelProjector";
import type { Raster3D } from "../../rendering/triangles/Raster3D";
import { SceneSink } from "./SceneSink";
import { TileGeometryCollector } from "./TileGeometryCollector";

export class SceneGeometrySink extends SceneSink {
  /** The raster holds the switches of the triangle at hand and is never painted on. */
  constructor(raster: Raster3D, buffer: GeometryBuffer) {
    super(
      new TileGeometryCollector(raster, buffer),
      new ModelGeometryCollector(new ModelProjector(), raster, buffer),
    );
  }
}
