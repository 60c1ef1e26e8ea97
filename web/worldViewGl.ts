// One frame of the 3D world for the GPU: the same walk as in software, which collects triangles.
import { GeometryBuffer } from "../src/rendering/gl/geometryBuffer";
import { type GeometryContext, SceneGeometrySink } from "../src/rendering/gl/SceneGeometrySink";
import type { FrameUniforms } from "../src/rendering/gl/SceneGlRenderer";
import { ModelProjector } from "../src/rendering/ModelProjector";
import { DISCARDING_PARTICLES } from "../src/rendering/projection";
import type { Raster2D } from "../src/rendering/Raster2D";
import { Raster3D } from "../src/rendering/Raster3D";
import {
  MODEL_DRAW_DISTANCE,
  newProjectionContext,
  newTileContext,
  writeProjectionContext,
  writeTileContext,
} from "../src/scene/frameContexts";
import { FIXED_VIEWPORT, type Size } from "../src/scene/frameLayout";
import { KeptSceneRenderer } from "../src/scene/KeptSceneRenderer";
import type { SceneGraph } from "../src/scene/SceneGraph";
import type { ResolvedSceneFrame } from "../src/scene/sceneFrame";
import {
  harvestScenePicking,
  idlePicking,
  type ScenePicking,
  seedTilePicking,
} from "../src/scene/scenePicking";
import { heightMapFor } from "../src/world/groundHeight";
import type { Scene } from "../src/world/Scene";
import { prepareRaster, type SceneFrameOptions, walkInput } from "./worldView";

/**
 * Somewhat less than half a pixel: that would put the pixels of level edges on the very edge, where each GPU
 * decides for itself.
 */
const PIXEL_SHIFT_Y = 7 / 16;

/** What the GPU draws a frame from. */
export interface GlFrame {
  readonly buffer: GeometryBuffer;
  readonly uniforms: FrameUniforms;
  /** How many tiles had ground to draw. */
  drawn: number;
}

/** What frames are collected with, kept from one to the next. */
export class GlRenderState {
  readonly target: Raster2D;
  /** Holds the switches of what is collected; nothing is filled. */
  readonly raster: Raster3D;
  readonly projector = new ModelProjector();
  readonly context: GeometryContext = {
    tile: newTileContext(),
    projection: newProjectionContext(),
    heightMap: [],
  };
  readonly frame: GlFrame = { buffer: new GeometryBuffer(), uniforms: newUniforms(), drawn: 0 };
  readonly sink: SceneGeometrySink;
  readonly renderer: KeptSceneRenderer;

  constructor(target: Raster2D) {
    this.target = target;
    this.raster = new Raster3D(target);
    this.sink = new SceneGeometrySink(this.frame.buffer, this.projector, this.context, this.raster);
    this.renderer = new KeptSceneRenderer(this.sink);
  }
}

/**
 * Collects the scene's triangles, finds out what lies under the pointer, and has `draw` draw the frame.
 * Answers how many tiles of ground there are in it.
 */
export function renderSceneFrameGl(
  target: Raster2D,
  graph: SceneGraph,
  scene: Scene,
  options: SceneFrameOptions,
  draw: (frame: GlFrame) => void,
  picking: ScenePicking = idlePicking(),
  kept: GlRenderState | null = null,
): number {
  const state = kept?.target === target ? kept : new GlRenderState(target);
  const { viewport = FIXED_VIEWPORT } = options;
  const { x, y, width, height } = viewport;
  target.setClip(x, y, x + width, y + height);
  const { context, frame, projector, raster, sink } = state;
  // The GPU has a picture for the view alone.
  const view = { x: 0, y: 0, width, height };
  prepareRaster(raster, view, options);

  context.heightMap = heightMapFor(scene);
  const renderer = state.renderer.of(graph, context.heightMap);
  const input = walkInput(graph, view, options);
  const resolved = renderer.resolve(input);
  writeTileContext(context.tile, resolved, raster, view, picking);
  writeProjectionContext(context.projection, resolved, raster, view, picking);
  context.projection.particles = options.particles ?? DISCARDING_PARTICLES;

  frame.buffer.reset();
  sink.tilesDrawn = 0;
  sink.report = options.report;
  seedTilePicking(sink.tiles, picking);
  projector.pickedCount = 0;
  renderer.render(input);
  harvestScenePicking(picking, sink.tiles, projector);

  frame.drawn = sink.tilesDrawn;
  writeUniforms(frame.uniforms, resolved, raster, view);
  draw(frame);
  return frame.drawn;
}

const newUniforms = (): FrameUniforms => ({
  pitchSin: 0,
  pitchCos: 0,
  yawSin: 0,
  yawCos: 0,
  fieldOfView: 0,
  originViewX: 0,
  originViewY: 0,
  farPlane: MODEL_DRAW_DISTANCE,
  width: 0,
  height: 0,
  pixelShiftY: PIXEL_SHIFT_Y,
});

function writeUniforms(
  into: FrameUniforms,
  frame: ResolvedSceneFrame,
  raster: Raster3D,
  { width, height }: Size,
): void {
  into.pitchSin = frame.pitchSin;
  into.pitchCos = frame.pitchCos;
  into.yawSin = frame.yawSin;
  into.yawCos = frame.yawCos;
  into.fieldOfView = raster.fieldOfView;
  into.originViewX = raster.originViewX;
  into.originViewY = raster.originViewY;
  into.width = width;
  into.height = height;
}
