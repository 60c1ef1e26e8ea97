// Collects the faces of models in place of painting them. Those that cross the near plane are cut off
// there first, as in software, and go into the buffer as they lie on the screen.
import { ANGLE_MASK, COSINE, mulAddShift16, mulSubShift16, SINE } from "../../core/trig";
import { type ModelProjector, POLYGON_LIMIT } from "../models/drawing/ModelProjector";
import { ModelRenderer } from "../models/drawing/ModelRenderer";
import type { ProjectionContext } from "../models/drawing/projection";
import type { Model } from "../models/model";
import type { Raster3D } from "../triangles/Raster3D";
import {
  type GeometryBuffer,
  NO_TEXTURE,
  packColour,
  placeTexture,
  type TriangleAttributes,
  TriangleFlag,
} from "./geometryBuffer";

export class ModelGeometryCollector extends ModelRenderer {
  private readonly buffer: GeometryBuffer;
  private readonly attributes: TriangleAttributes = { ...NO_TEXTURE };
  /** The vertices of the model at hand, as offsets from the camera: east, down and north. */
  private vertexX = new Int32Array(POLYGON_LIMIT);
  private vertexY = new Int32Array(POLYGON_LIMIT);
  private vertexZ = new Int32Array(POLYGON_LIMIT);
  /** Where the corners of the face at hand are: pieces of cut faces come here as they lie on the screen. */
  private placement: number = TriangleFlag.ON_SCREEN;

  /** The raster holds the switches of the face at hand and is never painted on. */
  constructor(projector: ModelProjector, raster: Raster3D, buffer: GeometryBuffer) {
    super(projector, raster);
    this.buffer = buffer;
  }

  /** Takes the model that was projected last, with the same orientation and offset. */
  override emitModel(
    model: Model,
    context: ProjectionContext,
    orientation: number,
    offsetX: number,
    offsetY: number,
    offsetZ: number,
  ): void {
    if (this.projector.drawOrderCount === 0) return;
    this.place(model, orientation, offsetX, offsetY, offsetZ);
    this.drawModel(model, context, false);
  }

  private place(
    { verticesCount, verticesX, verticesY, verticesZ }: Model,
    orientation: number,
    offsetX: number,
    offsetY: number,
    offsetZ: number,
  ): void {
    if (verticesCount > this.vertexX.length) {
      this.vertexX = new Int32Array(verticesCount);
      this.vertexY = new Int32Array(verticesCount);
      this.vertexZ = new Int32Array(verticesCount);
    }
    const { vertexX, vertexY, vertexZ } = this;
    const sine = SINE[orientation & ANGLE_MASK];
    const cosine = COSINE[orientation & ANGLE_MASK];
    for (let vertex = 0; vertex < verticesCount; vertex++) {
      let x = verticesX[vertex];
      let z = verticesZ[vertex];
      if (orientation !== 0) {
        const turned = mulAddShift16(z, sine, x, cosine);
        z = mulSubShift16(z, cosine, x, sine);
        x = turned;
      }
      vertexX[vertex] = x + offsetX;
      vertexY[vertex] = verticesY[vertex] + offsetY;
      vertexZ[vertex] = z + offsetZ;
    }
  }

  protected override emit(model: Model, face: number): void {
    this.placement = 0;
    this.paintFace(model, face, this.vertexX, this.vertexY, this.vertexZ);
    this.placement = TriangleFlag.ON_SCREEN;
  }

  protected override paint(
    model: Model,
    face: number,
    isFlat: boolean,
    ya: number,
    yb: number,
    yc: number,
    xa: number,
    xb: number,
    xc: number,
    colourA: number,
    colourB: number,
    colourC: number,
    za: number,
    zb: number,
    zc: number,
  ): void {
    const { attributes, raster } = this;
    const { alpha } = raster;
    attributes.texture = model.materials === null ? NO_TEXTURE.texture : model.materials[face];
    if (attributes.texture !== NO_TEXTURE.texture) this.findTexture(model, face);
    const flags =
      this.placement |
      (isFlat ? TriangleFlag.FLAT : 0) |
      (raster.depthCheck ? TriangleFlag.DEPTH_CHECK : 0) |
      (raster.restrictEdges ? TriangleFlag.RESTRICT_EDGES : 0);
    // biome-ignore format: the corners, then their colours
    this.buffer.push(
      xa, ya, za, xb, yb, zb, xc, yc, zc,
      packColour(colourA, alpha, flags),
      packColour(isFlat ? colourA : colourB, alpha, flags),
      packColour(isFlat ? colourA : colourC, alpha, flags),
      attributes,
    );
  }

  private findTexture(model: Model, face: number): void {
    this.findTextureCorners(model, face);
    const { attributes, textureCorners, vertexX, vertexY, vertexZ } = this;
    const { p, m, n } = textureCorners;
    placeTexture(attributes, vertexX, vertexY, vertexZ, p, m, n);
  }
}
