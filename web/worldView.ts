// One frame of the 3D world, drawn in software from a camera's pose.

import { ModelProjector } from "../src/rendering/ModelProjector";
import { ModelRenderer } from "../src/rendering/ModelRenderer";
import { DISCARDING_PARTICLES, type ParticleSink } from "../src/rendering/projection";
import type { Raster2D } from "../src/rendering/Raster2D";
import { Raster3D, type TextureSource } from "../src/rendering/Raster3D";
import type { CameraPose } from "../src/scene/cameraPose";
import { RENDER_FIELD_OF_VIEW } from "../src/scene/cameraZoom";
import {
  newProjectionContext,
  newTileContext,
  writeProjectionContext,
  writeTileContext,
} from "../src/scene/frameContexts";
import { FIXED_VIEWPORT, type Point, type Rectangle, type Size } from "../src/scene/frameLayout";
import { backgroundColour } from "../src/scene/frameSetup";
import { KeptSceneRenderer } from "../src/scene/KeptSceneRenderer";
import { modelHeightOf, type ReportThing, renderedModel } from "../src/scene/renderedModel";
import type { SceneGraph } from "../src/scene/SceneGraph";
import type { SceneDrawSink, SceneWalkInput } from "../src/scene/sceneFrame";
import {
  harvestScenePicking,
  idlePicking,
  type ScenePicking,
  seedTilePicking,
} from "../src/scene/scenePicking";
import type { SceneRenderer } from "../src/scene/sceneRender";
import type { Renderable, SceneTile } from "../src/scene/sceneTile";
import { TileRenderer } from "../src/scene/tileRender";
import { DEFAULT_DRAW_DISTANCE, visibilityMapFor } from "../src/scene/visibility";
import { type HeightGrid, heightMapFor } from "../src/world/groundHeight";
import type { Scene } from "../src/world/Scene";

export interface SceneFrameOptions {
  readonly camera: Readonly<CameraPose>;
  /** The top plane to draw. */
  readonly plane: number;
  readonly skyColour: number;
  readonly viewport?: Rectangle;
  /** The focal length in pixels. */
  readonly fieldOfView?: number;
  readonly gpu?: boolean;
  readonly skyboxEnabled?: boolean;
  /** The colours at the player's brightness. */
  readonly palette?: Int32Array;
  readonly textureLoader?: TextureSource | null;
  readonly particles?: ParticleSink;
  /** Takes what a thing throws that can't be shown; the others are drawn all the same. */
  readonly report?: ReportThing;
}

/** Counts of the last frame, for the diagnostics. */
export const sceneWalkStats = {
  emits: 0,
  modelHeightCalls: 0,
  multiTileLocs: 0,
  tilesOffered: 0,
  tilesDrawn: 0,
};

/** Where the view axis meets the view, from its corner. */
const viewportOrigin = ({ width, height }: Size): Point => ({
  x: width >> 1,
  y: height >> 1,
});

/** What frames are drawn with, kept from one to the next. */
export class WorldRenderState implements SceneDrawSink {
  readonly target: Raster2D;
  readonly raster: Raster3D;
  readonly tiles: TileRenderer;
  readonly projector = new ModelProjector();
  readonly tileContext = newTileContext();
  readonly projection = newProjectionContext();
  report: SceneFrameOptions["report"];
  private readonly modelRenderer: ModelRenderer;
  private heightMap: readonly HeightGrid[] = [];
  /** Of the plane whose ground is being drawn. */
  private heights: HeightGrid = [];
  private readonly heightAt = (x: number, y: number): number => this.heights[x][y];
  private readonly renderer = new KeptSceneRenderer(this);

  constructor(target: Raster2D) {
    this.target = target;
    this.raster = new Raster3D(target);
    this.tiles = new TileRenderer(this.raster);
    this.modelRenderer = new ModelRenderer(this.projector, this.raster);
  }

  rendererFor(graph: SceneGraph, heightMap: readonly HeightGrid[]): SceneRenderer {
    this.heightMap = heightMap;
    return this.renderer.of(graph, heightMap);
  }

  drawTile(tile: SceneTile, plane: number, x: number, y: number): void {
    sceneWalkStats.tilesOffered++;
    if (tile.plainTile) {
      this.heights = this.heightMap[plane];
      this.tiles.drawUnderlay(tile.plainTile, this.tileContext, this.heightAt, x, y);
    } else if (tile.shapedTile) {
      this.tiles.drawOverlay(tile.shapedTile, this.tileContext, x, y);
    } else {
      return;
    }
    sceneWalkStats.tilesDrawn++;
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
    const { projection } = this;
    this.projector.renderAtPoint(
      model,
      projection,
      orientation,
      projection.camUpDownY,
      projection.camUpDownX,
      projection.camLeftRightY,
      projection.camLeftRightX,
      x,
      height,
      y,
      keyLow,
      keyHigh,
    );
    this.modelRenderer.drawModel(model, projection, false);
    sceneWalkStats.emits++;
  }

  modelHeight(renderable: Renderable): number {
    sceneWalkStats.modelHeightCalls++;
    return modelHeightOf(renderable, this.report);
  }
}

/**
 * Draws the scene into its part of the raster and finds out what lies under the pointer. Answers how many
 * tiles of ground were drawn.
 */
export function renderSceneFrame(
  target: Raster2D,
  graph: SceneGraph,
  scene: Scene,
  options: SceneFrameOptions,
  picking: ScenePicking = idlePicking(),
  kept: WorldRenderState | null = null,
): number {
  const state = kept?.target === target ? kept : new WorldRenderState(target);
  const { viewport = FIXED_VIEWPORT, gpu = false, skyboxEnabled = false } = options;
  const { x, y, width, height } = viewport;
  target.setClip(x, y, x + width, y + height);
  target.fillRect(x, y, width, height, backgroundColour(gpu, skyboxEnabled, options.skyColour));
  state.raster.clearDepth();
  prepareRaster(state.raster, viewport, options);
  state.report = options.report;

  const renderer = state.rendererFor(graph, heightMapFor(scene));
  const input = walkInput(graph, viewport, options);
  const frame = renderer.resolve(input);
  const { tiles, projector, tileContext, projection } = state;
  writeTileContext(tileContext, frame, state.raster, viewport, picking);
  writeProjectionContext(projection, frame, state.raster, viewport, picking);
  projection.particles = options.particles ?? DISCARDING_PARTICLES;

  resetStats(graph);
  seedTilePicking(tiles, picking);
  projector.pickedCount = 0;
  renderer.render(input);
  harvestScenePicking(picking, tiles, projector);
  return sceneWalkStats.tilesDrawn;
}

/** Where the view lies on the raster, and how the scene is painted there. */
export function prepareRaster(
  raster: Raster3D,
  viewport: Rectangle,
  options: SceneFrameOptions,
): void {
  const origin = viewportOrigin(viewport);
  raster.fieldOfView = options.fieldOfView ?? RENDER_FIELD_OF_VIEW;
  if (options.palette) raster.palette = options.palette;
  raster.originViewX = viewport.x + origin.x;
  raster.originViewY = viewport.y + origin.y;
  raster.skipDepthBuffering = false;
  raster.drawTexturized = true;
  raster.smoothShading = true;
  raster.depthCheck = true;
  raster.alpha = 0;
  raster.restrictEdges = false;
  raster.textureLoader = options.textureLoader ?? null;
}

export const walkInput = (
  graph: SceneGraph,
  { width, height }: Size,
  { camera, plane }: SceneFrameOptions,
): SceneWalkInput => ({
  cameraX: camera.x,
  cameraY: camera.y,
  cameraZ: camera.z,
  pitch: camera.pitch,
  yaw: camera.yaw,
  plane,
  cycle: graph.nextCycle(),
  tileDrawDistance: DEFAULT_DRAW_DISTANCE,
  visibilityMap: visibilityMapFor(width, height),
});

function resetStats(graph: SceneGraph): void {
  sceneWalkStats.emits = 0;
  sceneWalkStats.modelHeightCalls = 0;
  sceneWalkStats.tilesOffered = 0;
  sceneWalkStats.tilesDrawn = 0;
  sceneWalkStats.multiTileLocs = graph.multiTileLocCount;
}
