// Stands where the software path draws tiles and models, and collects their triangles for the GPU. What
// is left out, the order and the picking are the same.
import { modelHeightOf, type ReportThing, renderedModel } from "../../scene/renderedModel";
import type { SceneDrawSink } from "../../scene/sceneFrame";
import type { Renderable, SceneTile } from "../../scene/sceneTile";
import type { TileContext } from "../../scene/tileRender";
import type { HeightGrid } from "../../world/groundHeight";
import type { ModelProjector } from "../ModelProjector";
import type { ProjectionContext } from "../projection";
import type { Raster3D } from "../Raster3D";
import type { GeometryBuffer } from "./geometryBuffer";
import { ModelGeometryCollector } from "./ModelGeometryCollector";
import { TileGeometryCollector } from "./TileGeometryCollector";

export interface GeometryContext {
  readonly tile: TileContext;
  readonly projection: ProjectionContext;
  /** The heights of the tile corners, by plane, x and y. */
  heightMap: readonly HeightGrid[];
}

export class SceneGeometrySink implements SceneDrawSink {
  /** Knows the tiles that were picked. */
  readonly tiles: TileGeometryCollector;
  /** How many tiles had ground to draw. */
  tilesDrawn = 0;
  report: ReportThing | undefined;
  private readonly projector: ModelProjector;
  private readonly models: ModelGeometryCollector;
  private readonly context: GeometryContext;
  /** Of the plane whose ground is being drawn. */
  private heights: HeightGrid = [];
  private readonly heightAt = (x: number, y: number): number => this.heights[x][y];

  constructor(
    buffer: GeometryBuffer,
    projector: ModelProjector,
    context: GeometryContext,
    raster: Raster3D,
  ) {
    this.projector = projector;
    this.context = context;
    this.tiles = new TileGeometryCollector(raster, buffer);
    this.models = new ModelGeometryCollector(projector, raster, buffer);
  }

  drawTile(tile: SceneTile, plane: number, x: number, y: number): void {
    const { context, tiles } = this;
    if (tile.plainTile) {
      this.heights = context.heightMap[plane];
      tiles.drawUnderlay(tile.plainTile, context.tile, this.heightAt, x, y);
    } else if (tile.shapedTile) {
      tiles.drawOverlay(tile.shapedTile, context.tile, x, y);
    } else {
      return;
    }
    this.tilesDrawn++;
  }

  draw(
    renderable: Renderable,
    orientation: number,
    x: number,
    height: number,
    y: number,
    keyLow: number,
    keyHigh: number,
  ): void {
    const model = renderedModel(renderable, this.report);
    if (!model) return;
    const { projection } = this.context;
    const { camUpDownX, camUpDownY, camLeftRightX, camLeftRightY } = projection;
    // biome-ignore format: the model, the camera's turn, then the place
    this.projector.renderAtPoint(
      model, projection, orientation,
      camUpDownY, camUpDownX, camLeftRightY, camLeftRightX,
      x, height, y, keyLow, keyHigh,
    );
    this.models.emitModel(model, projection, orientation, x, height, y);
  }

  modelHeight(renderable: Renderable): number {
    return modelHeightOf(renderable, this.report);
  }
}
