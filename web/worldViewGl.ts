// One frame of the 3D world for the GPU: the same walk as in software, which collects triangles.
import type { Size } from "../src/core/geometry";
import type { Scene } from "../src/map/Scene";
import { GeometryBuffer } from "../src/rendering/gl/geometryBuffer";
import type { FrameUniforms } from "../src/rendering/gl/SceneGlRenderer";
import type { Raster2D } from "../src/rendering/pixels/Raster2D";
import { Raster3D } from "../src/rendering/triangles/Raster3D";
import { MODEL_DRAW_DISTANCE } from "../src/scene/frame/frameContexts";
import { SceneGeometrySink } from "../src/scene/frame/SceneGeometrySink";
import { idlePicking, type ScenePicking } from "../src/scene/frame/scenePicking";
import type { SceneGraph } from "../src/scene/graph/SceneGraph";
import type { ResolvedSceneFrame } from "../src/scene/walk/sceneFrame";
import { FIXED_VIEWPORT } from "../src/ui/state/frameLayout";
import { type SceneFrameOptions, WorldRenderState } from "./worldView";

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
export class GlRenderState extends WorldRenderState {
  readonly frame: GlFrame;

  constructor(target: Raster2D) {
    const raster = new Raster3D(target);
    const buffer = new GeometryBuffer();
    super(target, raster, new SceneGeometrySink(raster, buffer));
    this.frame = { buffer, uniforms: newUniforms(), drawn: 0 };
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
  // The GPU has a picture for the view alone.
  const view = { x: 0, y: 0, width, height };
  const { frame, raster, sink } = state;
  frame.buffer.reset();
  const resolved = state.draw(graph, scene, view, options, picking);
  frame.drawn = sink.stats.tilesDrawn;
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
