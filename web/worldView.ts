// One frame of the 3D world, drawn in software from a camera's pose.
import type { Point, Rectangle, Size } from "../src/core/geometry";
import { heightMapFor } from "../src/map/groundHeight";
import type { Scene } from "../src/map/Scene";
import { kernelModelsFor } from "../src/rendering/models/drawing/KernelModels";
import { ModelProjector } from "../src/rendering/models/drawing/ModelProjector";
import { ModelRenderer } from "../src/rendering/models/drawing/ModelRenderer";
import {
  DISCARDING_PARTICLES,
  type ParticleSink,
} from "../src/rendering/models/drawing/projection";
import type { TextureSource } from "../src/rendering/pixels/KernelTextures";
import type { Raster2D } from "../src/rendering/pixels/Raster2D";
import { Raster3D } from "../src/rendering/triangles/Raster3D";
import type { CameraPose } from "../src/scene/camera/cameraPose";
import { RENDER_FIELD_OF_VIEW } from "../src/scene/camera/cameraZoom";
import { writeProjectionContext, writeTileContext } from "../src/scene/frame/frameContexts";
import { backgroundColour } from "../src/scene/frame/frameSetup";
import { KeptSceneRenderer } from "../src/scene/frame/KeptSceneRenderer";
import type { ReportThing } from "../src/scene/frame/renderedModel";
import { newSceneWalkStats, SceneSink, type SceneWalkStats } from "../src/scene/frame/SceneSink";
import {
  harvestScenePicking,
  idlePicking,
  type ScenePicking,
  seedTilePicking,
} from "../src/scene/frame/scenePicking";
import type { SceneGraph } from "../src/scene/graph/SceneGraph";
import { KernelTileRenderer } from "../src/scene/ground/KernelTileRenderer";
import type { ResolvedSceneFrame, SceneWalkInput } from "../src/scene/walk/sceneFrame";
import { DEFAULT_DRAW_DISTANCE, visibilityMapFor } from "../src/scene/walk/visibility";
import { FIXED_VIEWPORT } from "../src/ui/state/frameLayout";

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

/** Counts of the last frame that was drawn in software. */
export const sceneWalkStats = newSceneWalkStats();

/** Where the view axis meets the view, from its corner. */
const viewportOrigin = ({ width, height }: Size): Point => ({
  x: width >> 1,
  y: height >> 1,
});

/** What frames are drawn with, kept from one to the next. */
export class WorldRenderState {
  readonly target: Raster2D;
  readonly raster: Raster3D;
  readonly sink: SceneSink;
  private readonly renderer: KeptSceneRenderer;

  constructor(target: Raster2D, raster = new Raster3D(target), sink = softwareSink(raster)) {
    this.target = target;
    this.raster = raster;
    this.sink = sink;
    this.renderer = new KeptSceneRenderer(sink);
  }

  /** Draws the scene into a part of the raster, and finds out what lies under the pointer. */
  draw(
    graph: SceneGraph,
    scene: Scene,
    view: Rectangle,
    options: SceneFrameOptions,
    picking: ScenePicking,
  ): ResolvedSceneFrame {
    const { raster, sink } = this;
    const { projection, projector, stats, tileContext, tiles } = sink;
    prepareRaster(raster, view, options);
    sink.heightMap = heightMapFor(scene);
    sink.report = options.report;

    const renderer = this.renderer.of(graph, sink.heightMap);
    const input = walkInput(graph, view, options);
    const frame = renderer.resolve(input);
    writeTileContext(tileContext, frame, raster, view, picking);
    writeProjectionContext(projection, frame, raster, view, picking);
    projection.particles = options.particles ?? DISCARDING_PARTICLES;

    resetStats(stats, graph);
    seedTilePicking(tiles, picking);
    tiles.beginFrame(tileContext);
    projector.pickedCount = 0;
    renderer.render(input);
    harvestScenePicking(picking, tiles, projector);
    return frame;
  }
}

const softwareSink = (raster: Raster3D): SceneSink =>
  new SceneSink(
    new KernelTileRenderer(raster),
    new ModelRenderer(new ModelProjector(kernelModelsFor(raster)), raster),
    sceneWalkStats,
  );

/** Draws a frame in software. Answers how many tiles of ground were drawn. */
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
  state.draw(graph, scene, viewport, options, picking);
  return state.sink.stats.tilesDrawn;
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

const walkInput = (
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

function resetStats(stats: SceneWalkStats, graph: SceneGraph): void {
  stats.emits = 0;
  stats.modelHeightCalls = 0;
  stats.tilesOffered = 0;
  stats.tilesDrawn = 0;
  stats.multiTileLocs = graph.multiTileLocCount;
}
