// Collects the triangles of a scene for the GPU in place of filling them. What is left out, the order and
// the picking are those of the software path.
import { SceneSink } from "../../scene/SceneSink";
import { ModelProjector } from "../ModelProjector";
import type { Raster3D } from "../Raster3D";
import type { GeometryBuffer } from "./geometryBuffer";
import { ModelGeometryCollector } from "./ModelGeometryCollector";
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
