// Draws what the walk through a scene comes to: the ground, and the models of what stands on it.

import type { PickKeyPair } from "../../core/pickKey";
import type { HeightGrid } from "../../map/groundHeight";
import type { ModelProjector } from "../../rendering/models/drawing/ModelProjector";
import type { ModelRenderer } from "../../rendering/models/drawing/ModelRenderer";
import type { Renderable, SceneTile } from "../graph/sceneTile";
import type { TileRenderer } from "../ground/tileRender";
import type { SceneDrawSink } from "../walk/sceneFrame";
import { newProjectionContext, newTileContext } from "./frameContexts";
import { modelHeightOf, type ReportThing, renderedModel } from "./renderedModel";

/** Counts of one frame, for the diagnostics. */
export interface SceneWalkStats {
  emits: number;
  modelHeightCalls: number;
  multiTileLocs: number;
  /**
   * Counts each call of drawTile, so tilesOffered less tilesDrawn is the number of tiles with no
   * ground to draw.
   */
  tilesOffered: number;
  tilesDrawn: number;
}

export const newSceneWalkStats = (): SceneWalkStats => ({
  emits: 0,
  modelHeightCalls: 0,
  multiTileLocs: 0,
  tilesOffered: 0,
  tilesDrawn: 0,
});

export class SceneSink implements SceneDrawSink {
  /** Knows the tiles that were picked. */
  readonly tiles: TileRenderer;
  /** Knows the models that were picked. */
  readonly projector: ModelProjector;
  readonly stats: SceneWalkStats;
  /**
   * Starts with zeros, the field of view among them, so the frame's camera has to be written into
   * it before the first drawTile.
   */
  readonly tileContext = newTileContext();
  readonly projection = newProjectionContext();
  /** The heights of the tile corners, by plane, x and y. */
  heightMap: readonly HeightGrid[] = [];
  report: ReportThing | undefined;
  private readonly models: ModelRenderer;

  constructor(tiles: TileRenderer, models: ModelRenderer, stats = newSceneWalkStats()) {
    this.tiles = tiles;
    this.models = models;
    // The model renderer's own projector, not a second one: draw projects through it just before
    // emitModel gets the same model.
    this.projector = models.projector;
    this.stats = stats;
  }

  drawTile(tile: SceneTile, plane: number, x: number, y: number): void {
    const { stats, tileContext, tiles } = this;
    stats.tilesOffered++;
    // The plain tile wins where a tile has both. Only the underlay is passed the heights of its
    // plane.
    if (tile.plainTile) {
      tiles.drawUnderlay(tile.plainTile, tileContext, this.heightMap[plane], x, y);
    } else if (tile.shapedTile) {
      tiles.drawOverlay(tile.shapedTile, tileContext, x, y);
    } else {
      return;
    }
    stats.tilesDrawn++;
  }

  draw(
    renderable: Renderable,
    orientation: number,
    x: number,
    height: number,
    y: number,
    key: PickKeyPair,
  ): void {
    const model = renderedModel(renderable, this.report);
    // Without a model nothing is projected or emitted, and emits stays as it was.
    if (!model) return;
    const { projection } = this;
    // Projection comes first, and it alone receives the pick key; emitModel then gets the same
    // model, turn and place.
    this.projector.renderAtPoint(model, projection, orientation, x, height, y, key);
    this.models.emitModel(model, projection, orientation, x, height, y);
    this.stats.emits++;
  }

  modelHeight(renderable: Renderable): number {
    this.stats.modelHeightCalls++;
    return modelHeightOf(renderable, this.report);
  }
}
