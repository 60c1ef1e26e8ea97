// Draws the triangles of a frame on the GPU, into whatever is bound and cleared.
import { PALETTE_SIZE } from "../triangles/palette";
import { type Batch, planBatches } from "./drawBatches";
import { type GeometryBuffer, POSITION_STRIDE, UV_STRIDE } from "./geometryBuffer";
import { linkProgram, required } from "./glProgram";
import { SCENE_FRAGMENT_SHADER, SCENE_VERTEX_SHADER } from "./sceneShaders";
import { layerBytes, packTextureLayer, type TextureAtlas } from "./textureAtlas";

const PALETTE_SIDE = 256;
const CORNER_TEXTURE_WIDTH = 1024;
/** All vertex values have four bytes. */
const VERTEX_BYTES = 4 * POSITION_STRIDE;

const POSITION = 0;
const UV = 1;
const PALETTE_UNIT = 0;
const TEXTURES_UNIT = 1;
const CORNERS_UNIT = 2;

/** Moves the picture by parts of a pixel, so that both paths agree about the pixels of an edge. */
const PIXEL_SHIFT = { x: -0.25, y: 0.5 };

export interface FrameUniforms {
  /** Times 65536. */
  pitchSin: number;
  pitchCos: number;
  yawSin: number;
  yawCos: number;
  /** The focal length in pixels. */
  fieldOfView: number;
  originViewX: number;
  originViewY: number;
  /** The greatest depth that can be drawn. */
  farPlane: number;
  width: number;
  height: number;
  pixelShiftX?: number;
  pixelShiftY?: number;
}

export class SceneGlRenderer {
  /** Shows where textures are, in place of colours. */
  debugMask = false;
  private readonly gl: WebGL2RenderingContext;
  private readonly program: WebGLProgram;
  private readonly uniforms: ReturnType<typeof findUniforms>;
  private readonly vertexArray: WebGLVertexArrayObject;
  private readonly positionBuffer: WebGLBuffer;
  private readonly uvBuffer: WebGLBuffer;
  private readonly paletteTexture: WebGLTexture;
  private readonly textureArray: WebGLTexture;
  private readonly cornerTexture: WebGLTexture;
  private cornerRows = 0;
  private atlasSize = 0;
  private atlasLayers = 0;
  /** One layer on its way to the atlas. */
  private layer = new Uint8Array();
  private readonly batches: Batch[] = [];

  constructor(gl: WebGL2RenderingContext, palette: Int32Array) {
    this.gl = gl;
    this.program = linkProgram(gl, SCENE_VERTEX_SHADER, SCENE_FRAGMENT_SHADER);
    this.uniforms = findUniforms(gl, this.program);
    this.vertexArray = required(gl.createVertexArray(), "vertex array");
    this.positionBuffer = required(gl.createBuffer(), "position buffer");
    this.uvBuffer = required(gl.createBuffer(), "uv buffer");
    this.paletteTexture = required(gl.createTexture(), "palette texture");
    this.textureArray = required(gl.createTexture(), "texture array");
    this.cornerTexture = required(gl.createTexture(), "corner texture");

    gl.bindVertexArray(this.vertexArray);
    gl.bindBuffer(gl.ARRAY_BUFFER, this.positionBuffer);
    gl.enableVertexAttribArray(POSITION);
    gl.vertexAttribIPointer(POSITION, POSITION_STRIDE, gl.INT, VERTEX_BYTES, 0);
    gl.bindBuffer(gl.ARRAY_BUFFER, this.uvBuffer);
    gl.enableVertexAttribArray(UV);
    gl.vertexAttribPointer(UV, UV_STRIDE, gl.FLOAT, false, VERTEX_BYTES, 0);
    gl.bindVertexArray(null);
    this.uploadPalette(palette);
    // The GPU refuses to draw while the program has no textures at all, even where none is used.
    this.storeAtlas(1, 1, new Uint8Array(layerBytes(1)).fill(0xff));
  }

  uploadTextureAtlas({ size, layers, pixels }: TextureAtlas): void {
    this.storeAtlas(size, layers, pixels);
    this.atlasSize = size;
    this.atlasLayers = layers;
    this.layer = new Uint8Array(layerBytes(size));
  }

  /** Replaces one texture; one without a place in the atlas is passed over. */
  uploadTextureLayer(id: number, texels: ArrayLike<number>): void {
    const { gl, atlasSize: size, layer } = this;
    if (id < 0 || id >= this.atlasLayers) return;
    packTextureLayer(layer, 0, size, texels);
    gl.bindTexture(gl.TEXTURE_2D_ARRAY, this.textureArray);
    const [level, x, y] = [0, 0, 0];
    // biome-ignore format: the place, then the picture
    gl.texSubImage3D(
      gl.TEXTURE_2D_ARRAY, level, x, y, id, size, size, 1, gl.RGBA, gl.UNSIGNED_BYTE, layer,
    );
  }

  upload({ triangles, positions, uvs, texturePositions }: GeometryBuffer): void {
    const { gl } = this;
    const vertices = 3 * triangles;
    gl.bindBuffer(gl.ARRAY_BUFFER, this.positionBuffer);
    gl.bufferData(gl.ARRAY_BUFFER, positions, gl.STREAM_DRAW, 0, vertices * POSITION_STRIDE);
    gl.bindBuffer(gl.ARRAY_BUFFER, this.uvBuffer);
    gl.bufferData(gl.ARRAY_BUFFER, uvs, gl.STREAM_DRAW, 0, vertices * UV_STRIDE);
    this.uploadCorners(texturePositions, vertices);
  }

  /** Draws what was uploaded last; it must be the same buffer. */
  draw(buffer: GeometryBuffer, frame: FrameUniforms): readonly Batch[] {
    const { gl } = this;
    gl.viewport(0, 0, frame.width, frame.height);
    gl.useProgram(this.program);
    gl.bindVertexArray(this.vertexArray);
    // The walk has left out the backs of things already.
    gl.disable(gl.CULL_FACE);
    gl.enable(gl.DEPTH_TEST);
    gl.blendFunc(gl.SRC_ALPHA, gl.ONE_MINUS_SRC_ALPHA);
    this.setUniforms(frame);

    const batches = planBatches(buffer, this.batches);
    let depthFunction = 0;
    let blend: boolean | null = null;
    for (const batch of batches) {
      const wanted = depthFunctionOf(gl, batch);
      if (wanted !== depthFunction) {
        depthFunction = wanted;
        gl.depthFunc(wanted);
      }
      if (batch.blend !== blend) {
        blend = batch.blend;
        if (blend) gl.enable(gl.BLEND);
        else gl.disable(gl.BLEND);
      }
      gl.drawArrays(gl.TRIANGLES, 3 * batch.first, 3 * batch.count);
    }
    gl.bindVertexArray(null);
    return batches;
  }

  private setUniforms(frame: FrameUniforms): void {
    const { gl, uniforms } = this;
    const { pixelShiftX = PIXEL_SHIFT.x, pixelShiftY = PIXEL_SHIFT.y } = frame;
    gl.uniform4i(uniforms.camera, frame.pitchSin, frame.pitchCos, frame.yawSin, frame.yawCos);
    gl.uniform4i(
      uniforms.viewport,
      frame.fieldOfView,
      frame.originViewX,
      frame.originViewY,
      frame.farPlane,
    );
    gl.uniform2f(uniforms.resolution, frame.width, frame.height);
    gl.uniform2f(uniforms.pixelShift, pixelShiftX, pixelShiftY);
    gl.activeTexture(gl.TEXTURE0 + PALETTE_UNIT);
    gl.bindTexture(gl.TEXTURE_2D, this.paletteTexture);
    gl.uniform1i(uniforms.palette, PALETTE_UNIT);
    gl.activeTexture(gl.TEXTURE0 + TEXTURES_UNIT);
    gl.bindTexture(gl.TEXTURE_2D_ARRAY, this.textureArray);
    gl.uniform1i(uniforms.textures, TEXTURES_UNIT);
    gl.activeTexture(gl.TEXTURE0 + CORNERS_UNIT);
    gl.bindTexture(gl.TEXTURE_2D, this.cornerTexture);
    gl.uniform1i(uniforms.corners, CORNERS_UNIT);
    gl.uniform1i(uniforms.cornerWidth, CORNER_TEXTURE_WIDTH);
    gl.uniform1i(uniforms.debugMask, this.debugMask ? 1 : 0);
  }

  private uploadPalette(palette: Int32Array): void {
    const { gl } = this;
    const image = new Uint8Array(PALETTE_SIZE * 4);
    for (let colour = 0; colour < Math.min(palette.length, PALETTE_SIZE); colour++) {
      const rgb = palette[colour];
      image.set([rgb >> 16, rgb >> 8, rgb, 0xff], colour * 4);
    }
    gl.bindTexture(gl.TEXTURE_2D, this.paletteTexture);
    // biome-ignore format: the size, then the picture
    gl.texImage2D(
      gl.TEXTURE_2D, 0, gl.RGBA8, PALETTE_SIDE, PALETTE_SIDE, 0, gl.RGBA, gl.UNSIGNED_BYTE, image,
    );
    readTexelsAsTheyAre(gl, gl.TEXTURE_2D);
  }

  private storeAtlas(size: number, layers: number, pixels: Uint8Array): void {
    const { gl } = this;
    gl.bindTexture(gl.TEXTURE_2D_ARRAY, this.textureArray);
    // biome-ignore format: the size, then the picture
    gl.texImage3D(
      gl.TEXTURE_2D_ARRAY, 0, gl.RGBA8, size, size, layers, 0, gl.RGBA, gl.UNSIGNED_BYTE, pixels,
    );
    readTexelsAsTheyAre(gl, gl.TEXTURE_2D_ARRAY);
  }

  /** One texel for each vertex. The buffer has room for whole rows of them. */
  private uploadCorners(corners: Int32Array, vertices: number): void {
    const { gl } = this;
    const width = CORNER_TEXTURE_WIDTH;
    const rows = Math.ceil(vertices / width);
    const room = corners.length / POSITION_STRIDE / width;
    gl.bindTexture(gl.TEXTURE_2D, this.cornerTexture);
    if (this.cornerRows !== room) {
      this.cornerRows = room;
      // biome-ignore format: the size, then the picture
      gl.texImage2D(
        gl.TEXTURE_2D, 0, gl.RGBA32I, width, room, 0, gl.RGBA_INTEGER, gl.INT, null,
      );
      readTexelsAsTheyAre(gl, gl.TEXTURE_2D);
    }
    if (rows === 0) return;
    // biome-ignore format: the size, then the picture
    gl.texSubImage2D(
      gl.TEXTURE_2D, 0, 0, 0, width, rows, gl.RGBA_INTEGER, gl.INT, corners, 0,
    );
  }
}

/** The software fills differ likewise in what they draw at the very depth that is there. */
function depthFunctionOf(gl: WebGL2RenderingContext, { depthCheck, strictDepth }: Batch): number {
  if (!depthCheck) return gl.ALWAYS;
  return strictDepth ? gl.LESS : gl.LEQUAL;
}

function readTexelsAsTheyAre(gl: WebGL2RenderingContext, target: number): void {
  gl.texParameteri(target, gl.TEXTURE_MIN_FILTER, gl.NEAREST);
  gl.texParameteri(target, gl.TEXTURE_MAG_FILTER, gl.NEAREST);
  gl.texParameteri(target, gl.TEXTURE_WRAP_S, gl.CLAMP_TO_EDGE);
  gl.texParameteri(target, gl.TEXTURE_WRAP_T, gl.CLAMP_TO_EDGE);
}

const findUniforms = (gl: WebGL2RenderingContext, program: WebGLProgram) => ({
  camera: gl.getUniformLocation(program, "uCamera"),
  viewport: gl.getUniformLocation(program, "uViewport"),
  resolution: gl.getUniformLocation(program, "uResolution"),
  pixelShift: gl.getUniformLocation(program, "uPixelShift"),
  palette: gl.getUniformLocation(program, "uPalette"),
  textures: gl.getUniformLocation(program, "uTextures"),
  corners: gl.getUniformLocation(program, "uCorners"),
  cornerWidth: gl.getUniformLocation(program, "uCornerWidth"),
  debugMask: gl.getUniformLocation(program, "uDebugMask"),
});
