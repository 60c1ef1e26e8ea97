// Draws the world on the GPU, into a picture of its own, and copies that into the client's raster: the
// rest of the frame is drawn over it in software.
import type { Rectangle, Size } from "../src/core/geometry";
import type { Scene } from "../src/map/Scene";
import { toBase64 } from "../src/platform/native/base64";
import { type GeometryBuffer, POSITION_STRIDE } from "../src/rendering/gl/geometryBuffer";
import { type FrameUniforms, SceneGlRenderer } from "../src/rendering/gl/SceneGlRenderer";
import { buildTextureAtlas } from "../src/rendering/gl/textureAtlas";
import { probeTexturedTriangles, type TextureProbe } from "../src/rendering/gl/textureProbe";
import type { Raster2D } from "../src/rendering/pixels/Raster2D";
import type { TextureProvider } from "../src/rendering/textures/textureProvider";
import { sharedNormalPalette } from "../src/rendering/triangles/palette";
import { backgroundColour } from "../src/scene/frame/frameSetup";
import { idlePicking, type ScenePicking } from "../src/scene/frame/scenePicking";
import type { SceneGraph } from "../src/scene/graph/SceneGraph";
import { FIXED_VIEWPORT } from "../src/ui/state/frameLayout";
import type { SceneFrameOptions } from "./worldView";
import { type GlFrame, GlRenderState, renderSceneFrameGl } from "./worldViewGl";

const CONTEXT: WebGLContextAttributes = {
  antialias: false,
  preserveDrawingBuffer: true,
  alpha: false,
  depth: true,
  premultipliedAlpha: false,
};
const REPORTED_ERRORS = 8;
const PIXEL_BYTES = 4;

type TextureSupply = Pick<
  TextureProvider,
  "getTexturePixels" | "texture" | "textureCount" | "textureSize"
>;

interface FrameDump {
  readonly triangles: number;
  /** The buffer's arrays, as base64 of their bytes. */
  readonly positions: string;
  readonly uvs: string;
  readonly texturePositions: string;
  readonly uniforms: FrameUniforms;
}

export class GlSceneSurface {
  /** Of the last frame. */
  readonly diagnostics = {
    atlasLayers: 0,
    texturedTriangles: 0,
    triangles: 0,
    tilesDrawn: 0,
    animatedRefreshed: 0,
    glErrors: [] as number[],
    drew: false,
  };
  private readonly provider: TextureSupply;
  private readonly width: number;
  private readonly height: number;
  private readonly gl: WebGL2RenderingContext;
  private readonly renderer: SceneGlRenderer;
  private readonly readback: Uint8Array;
  /** The same bytes, a pixel each: red is lowest. */
  private readonly pixels: Uint32Array;
  private state: GlRenderState | null = null;
  private lastFrame: GlFrame | null = null;
  /** By texture: whether the atlas may be out of date, and the frame that last looked. */
  private readonly stale: Uint8Array;
  private readonly seenIn: Uint32Array;
  private frames = 0;

  constructor(provider: TextureSupply, { width, height }: Size = FIXED_VIEWPORT) {
    this.provider = provider;
    this.width = width;
    this.height = height;
    const canvas = document.createElement("canvas");
    canvas.width = width;
    canvas.height = height;
    const gl = canvas.getContext("webgl2", CONTEXT);
    if (!gl) throw new Error("GlSceneSurface: no GPU context could be had");
    this.gl = gl;
    this.renderer = new SceneGlRenderer(gl, sharedNormalPalette());
    this.readback = new Uint8Array(width * height * PIXEL_BYTES);
    this.pixels = new Uint32Array(this.readback.buffer);
    const atlas = buildTextureAtlas(provider);
    this.renderer.uploadTextureAtlas(atlas);
    this.diagnostics.atlasLayers = atlas.layers;
    this.stale = Uint8Array.from({ length: atlas.layers }, (_, id) =>
      this.isAnimated(id) || !provider.texture(id)?.pixels ? 1 : 0,
    );
    this.seenIn = new Uint32Array(atlas.layers);
  }

  /**
   * Draws a frame into the raster, where its viewport must be as large as the surface. Answers how many
   * tiles of ground there are in it. With `mask`, textures are white and all else is black.
   */
  render(
    target: Raster2D,
    graph: SceneGraph,
    scene: Scene,
    options: SceneFrameOptions,
    mask = false,
    picking: ScenePicking = idlePicking(),
  ): number {
    this.renderer.debugMask = mask;
    this.diagnostics.drew = false;
    if (this.state?.target !== target) this.state = new GlRenderState(target);
    const draw = (frame: GlFrame) => this.drawFrame(frame, target, options);
    return renderSceneFrameGl(target, graph, scene, options, draw, picking, this.state);
  }

  /** What the GPU makes of the textures in the last frame. */
  texProbe(limit = 8): TextureProbe | null {
    if (!this.lastFrame) return null;
    const { buffer, uniforms } = this.lastFrame;
    const { atlasLayers } = this.diagnostics;
    return probeTexturedTriangles(buffer, uniforms, uniforms.fieldOfView, atlasLayers, limit);
  }

  /** All that it takes to draw the last frame again. */
  frameDump(): FrameDump | null {
    if (!this.lastFrame) return null;
    const { buffer, uniforms } = this.lastFrame;
    const { triangles } = buffer;
    const encode = ({ buffer: bytes }: Int32Array | Float32Array) =>
      toBase64(new Uint8Array(bytes, 0, triangles * 3 * POSITION_STRIDE * 4));
    return {
      triangles,
      positions: encode(buffer.positions),
      uvs: encode(buffer.uvs),
      texturePositions: encode(buffer.texturePositions),
      uniforms: { ...uniforms },
    };
  }

  private drawFrame(frame: GlFrame, target: Raster2D, options: SceneFrameOptions): void {
    const { gl, renderer, diagnostics, width, height } = this;
    const { buffer, uniforms } = frame;
    diagnostics.texturedTriangles = buffer.texturedTriangles;
    diagnostics.triangles = buffer.triangles;
    diagnostics.tilesDrawn = frame.drawn;
    this.lastFrame = frame;
    this.refreshTextures(buffer);

    const { gpu = false, skyboxEnabled = false, skyColour, viewport = FIXED_VIEWPORT } = options;
    this.clear(backgroundColour(gpu, skyboxEnabled, skyColour));
    this.takeErrors();
    renderer.upload(buffer);
    renderer.draw(buffer, uniforms);
    gl.readPixels(0, 0, width, height, gl.RGBA, gl.UNSIGNED_BYTE, this.readback);
    // A lost context answers black pixels, not an error.
    if (gl.isContextLost()) throw new Error("GlSceneSurface: the GPU context was lost");
    diagnostics.glErrors = this.takeErrors();
    this.copyTo(target, viewport);
    diagnostics.drew = true;
  }

  /** Uploads the textures of the frame that move, and those that had not arrived yet. */
  private refreshTextures(buffer: GeometryBuffer): void {
    const { provider, renderer, seenIn, stale } = this;
    const frame = ++this.frames;
    let refreshed = 0;
    for (let triangle = 0; triangle < buffer.triangles; triangle++) {
      const id = buffer.textureOf(triangle);
      if (id < 0 || id >= stale.length || stale[id] === 0 || seenIn[id] === frame) continue;
      seenIn[id] = frame;
      const texels = provider.getTexturePixels(id);
      if (!texels) continue;
      renderer.uploadTextureLayer(id, texels);
      if (this.isAnimated(id)) refreshed++;
      else stale[id] = 0;
    }
    this.diagnostics.animatedRefreshed = refreshed;
  }

  private isAnimated(id: number): boolean {
    return (this.provider.texture(id)?.animationDirection ?? 0) !== 0;
  }

  private clear(rgb: number): void {
    const { gl, width, height } = this;
    gl.viewport(0, 0, width, height);
    gl.clearColor(((rgb >> 16) & 0xff) / 255, ((rgb >> 8) & 0xff) / 255, (rgb & 0xff) / 255, 1);
    gl.clearDepth(1);
    gl.clear(gl.COLOR_BUFFER_BIT | gl.DEPTH_BUFFER_BIT);
  }

  private takeErrors(): number[] {
    const { gl } = this;
    const errors: number[] = [];
    while (errors.length < REPORTED_ERRORS) {
      const error = gl.getError();
      if (error === gl.NO_ERROR) break;
      errors.push(error);
    }
    return errors;
  }

  /** The GPU's rows begin at the bottom. */
  private copyTo({ pixels: out, width: stride }: Raster2D, { x, y }: Rectangle): void {
    const { pixels, width, height } = this;
    for (let row = 0; row < height; row++) {
      let from = (height - 1 - row) * width;
      let to = (y + row) * stride + x;
      for (const end = from + width; from < end; from++, to++) {
        const pixel = pixels[from];
        out[to] = ((pixel & 0xff) << 16) | (pixel & 0xff00) | ((pixel >> 16) & 0xff);
      }
    }
  }
}
