// Models in a kernel: compiled code projects, sorts and paints them as the plain script of
// `ModelProjector` and `ModelRenderer` does, and leaves to that what is rare. Each step can be done
// either way, as the arrays between them lie in the kernel's memory.
import { ANGLE_MASK, COSINE, SINE } from "../../../core/trig";
import { kernelOf, type PixelKernel } from "../../pixels/PixelKernel";
import type { Raster3D } from "../../triangles/Raster3D";
import type { Model } from "../model";
import { ROW_LIMIT } from "./FaceOrder";
import { KernelFaces } from "./KernelFaces";
import type { ProjectionContext } from "./projection";

/** The vertices and faces for which there is room: as many as 16 bits can tell apart. */
const CAPACITY = 65536;
/**
 * How far apart the columns of 32-bit values lie. At a power of two, all values of a vertex would
 * compete for one place in the processor's cache.
 */
const STRIDE = (CAPACITY + 80) * 4;
const COLUMNS = 14;
const FLAG_COLUMNS = 3;

/** Paints what compiled code leaves out. */
interface FacePainter {
  drawFace(model: Model, context: ProjectionContext, face: number): void;
}

const kept = new WeakMap<PixelKernel, KernelModels>();

/** Null where the raster's pixels are not those of a kernel. */
export function kernelModelsFor({ target }: Raster3D): KernelModels | null {
  const kernel = kernelOf(target.pixels);
  if (kernel === null) return null;
  const models = kept.get(kernel) ?? new KernelModels(kernel);
  kept.set(kernel, models);
  return models;
}

export class KernelModels {
  readonly capacity = CAPACITY;

  // As `ModelProjector` describes them.
  readonly vertexScreenX: Int32Array<ArrayBuffer>;
  readonly vertexScreenY: Int32Array<ArrayBuffer>;
  readonly vertexScreenZ: Int32Array<ArrayBuffer>;
  readonly vertexViewportZ: Int32Array<ArrayBuffer>;
  readonly vertexMovedX: Int32Array<ArrayBuffer>;
  readonly vertexMovedY: Int32Array<ArrayBuffer>;
  readonly vertexMovedZ: Int32Array<ArrayBuffer>;
  readonly reduce: Uint8Array<ArrayBuffer>;
  readonly restrictEdges: Uint8Array<ArrayBuffer>;
  readonly drawOrder: Int32Array<ArrayBuffer>;
  readonly drawRows: Int32Array<ArrayBuffer>;

  private readonly kernel: PixelKernel;
  private readonly faces: KernelFaces;
  /** The model's own vertices and transparencies. */
  private readonly verticesX: Int32Array;
  private readonly verticesY: Int32Array;
  private readonly verticesZ: Int32Array;
  private readonly alphas: Uint8Array;
  /** Scratch for sorting. */
  private readonly pushed: Int32Array;
  private readonly rowCounts: Int32Array;

  constructor(kernel: PixelKernel) {
    const { buffer, byteOffset, byteLength } = kernel.modelMemory;
    const flagsAt = byteOffset + COLUMNS * STRIDE;
    const facesAt = flagsAt + FLAG_COLUMNS * CAPACITY;
    const column = (at: number) => new Int32Array(buffer, byteOffset + at * STRIDE, CAPACITY);
    const flags = (at: number) => new Uint8Array(buffer, flagsAt + at * CAPACITY, CAPACITY);
    this.kernel = kernel;
    this.faces = new KernelFaces(buffer, facesAt, byteOffset + byteLength - facesAt);
    // The compiled code knows the order of these three and of the next seven.
    this.verticesX = column(0);
    this.verticesY = column(1);
    this.verticesZ = column(2);
    this.vertexScreenX = column(3);
    this.vertexScreenY = column(4);
    this.vertexScreenZ = column(5);
    this.vertexViewportZ = column(6);
    this.vertexMovedX = column(7);
    this.vertexMovedY = column(8);
    this.vertexMovedZ = column(9);
    this.drawOrder = column(10);
    this.drawRows = column(11);
    this.pushed = column(12);
    this.rowCounts = column(13);
    this.reduce = flags(0);
    this.restrictEdges = flags(1);
    this.alphas = flags(2);
  }

  /**
   * Projects the vertices of a model in the scene, whose origin lies at a depth. Answers false for one
   * that must be projected in plain script: above all, if a vertex lies before the near plane.
   */
  project(
    model: Model,
    context: ProjectionContext,
    orientation: number,
    offsetX: number,
    offsetY: number,
    offsetZ: number,
    depth: number,
  ): boolean {
    const { verticesCount } = model;
    if (!context.depthBuffer || this.faces.of(model) === null) return false;
    copyVertices(model.verticesX, this.verticesX, verticesCount);
    copyVertices(model.verticesY, this.verticesY, verticesCount);
    copyVertices(model.verticesZ, this.verticesZ, verticesCount);
    const isBehindPlane = this.kernel.run.project(
      this.verticesX.byteOffset,
      this.vertexScreenX.byteOffset,
      STRIDE,
      verticesCount,
      orientation === 0 ? 0 : 1,
      SINE[orientation & ANGLE_MASK],
      COSINE[orientation & ANGLE_MASK],
      offsetX,
      offsetY,
      offsetZ,
      depth,
      context.pitchSin,
      context.pitchCos,
      context.yawSin,
      context.yawCos,
      context.fieldOfView,
      context.originViewX,
      context.originViewY,
    );
    return isBehindPlane !== 0;
  }

  /**
   * Puts the faces that can be seen of the model projected last into `drawOrder`, by depth alone. Answers
   * how many there are, or -1 for a model that must be sorted in plain script.
   */
  order(model: Model, lastX: number): number {
    const faces = this.faces.of(model);
    if (faces === null) return -1;
    return this.kernel.run.order(
      faces.corners,
      model.trianglesCount,
      this.vertexScreenX.byteOffset,
      STRIDE,
      lastX,
      Math.max(0, Math.min(model.diagonal3D, ROW_LIMIT)),
      model.diagonal3DAboveOrigin,
      this.reduce.byteOffset,
      this.restrictEdges.byteOffset,
      this.rowCounts.byteOffset,
      this.pushed.byteOffset,
      this.drawOrder.byteOffset,
      this.drawRows.byteOffset,
    );
  }

  /** The priorities of a model's faces, or null where depth alone tells their order. */
  prioritiesOf(model: Model): Int8Array | null {
    return this.faces.of(model)?.priorities ?? null;
  }

  /**
   * Paints the first `count` faces of `drawOrder`; those with a texture or across the near plane are left
   * to `plain`. Answers false for a model or a raster that needs plain script for all faces.
   */
  paint(
    model: Model,
    context: ProjectionContext,
    count: number,
    raster: Raster3D,
    plain: FacePainter,
  ): boolean {
    const { kernel, drawOrder } = this;
    const { trianglesCount, triangleAlpha } = model;
    const { target } = raster;
    const faces = this.faces.of(model);
    const depths = raster.depthsIn(kernel);
    if (faces === null || depths === 0) return false;
    this.faces.colour(faces, model, raster.palette);
    if (triangleAlpha !== null) copyAlphas(triangleAlpha, this.alphas, trianglesCount);
    for (let place = 0; place < count; place++) {
      place = kernel.run.paint(
        depths,
        target.width,
        target.width * target.height,
        target.clipRight,
        target.clipBottom,
        raster.depthCheck ? 1 : 0,
        drawOrder.byteOffset,
        place,
        count,
        faces.corners,
        faces.colours,
        triangleAlpha === null ? 0 : this.alphas.byteOffset,
        this.reduce.byteOffset,
        this.restrictEdges.byteOffset,
        this.vertexScreenX.byteOffset,
        STRIDE,
      );
      if (place < count) plain.drawFace(model, context, drawOrder[place]);
    }
    return true;
  }
}

// Posed models lie in much longer arrays, and a view of their start would be litter in every frame.

function copyVertices(from: Int32Array, into: Int32Array, count: number): void {
  if (from.length === count) into.set(from);
  else for (let vertex = 0; vertex < count; vertex++) into[vertex] = from[vertex];
}

function copyAlphas(from: Int8Array, into: Uint8Array, count: number): void {
  if (from.length === count) into.set(from);
  else for (let face = 0; face < count; face++) into[face] = from[face];
}
