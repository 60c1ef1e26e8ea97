// Paints the model that its projector has just projected, face by face through the triangle rasteriser.
// Faces that cross the near plane are cut off there first.
import { RECIPROCAL_16 } from "../../../core/trig";
import { hasPixels } from "../../triangles/hasPixels";
import type { Raster3D } from "../../triangles/Raster3D";
import { FLAT_FACE, type Model } from "../model";
import type { ModelProjector } from "./ModelProjector";
import { isFrontFace, NEAR_PLANE, onScreen, type ProjectionContext } from "./projection";

/** The lower bits of `drawType`. Faces cut off at the near plane of another type are left out. */
const DRAW_TYPE = 3;
const GOURAUD = 0;
const FLAT = 1;

/** A triangle that loses a corner gains two. */
const CLIP_POINTS = 4;

/**
 * Which texture triangle maps the texture of a face, or -1 if the face's own corners do: because the
 * model says so, or because it names a texture triangle that it doesn't have.
 */
function textureTriangleOf({ textures, texturesCount }: Model, face: number): number {
  if (textures === null || textures[face] === -1) return -1;
  const triangle = textures[face] & 0xff;
  return triangle < texturesCount ? triangle : -1;
}

export class ModelRenderer {
  readonly projector: ModelProjector;
  readonly raster: Raster3D;

  /** The vertices that the texture found last lies on. */
  protected readonly textureCorners = { p: 0, m: 0, n: 0 };

  /** What is left of a face behind the near plane. */
  private clipCount = 0;
  private readonly clipX = new Int32Array(CLIP_POINTS);
  private readonly clipY = new Int32Array(CLIP_POINTS);
  private readonly clipZ = new Int32Array(CLIP_POINTS);
  private readonly clipHue = new Int32Array(CLIP_POINTS);

  constructor(projector: ModelProjector, raster: Raster3D) {
    this.projector = projector;
    this.raster = raster;
  }

  /** `varn` paints each face over what is there, without the depth buffer. */
  drawModel(model: Model, context: ProjectionContext, varn: boolean): void {
    const { projector, raster } = this;
    const { compiled, drawOrder, drawOrderCount } = projector;
    if (drawOrderCount === 0) return;
    // Where nothing has a depth, every face would lie behind the one before it.
    raster.depthCheck = model.depthCheck && context.depthBuffer;
    if (varn) raster.skipDepthBuffering = true;
    if (!compiled?.paint(model, context, drawOrderCount, raster, this)) {
      for (let i = 0; i < drawOrderCount; i++) this.drawFace(model, context, drawOrder[i]);
    }
    if (varn) raster.skipDepthBuffering = false;
  }

  drawFace(model: Model, context: ProjectionContext, face: number): void {
    const { projector, raster } = this;
    const { triangleAlpha } = model;
    raster.alpha = triangleAlpha === null ? 0 : triangleAlpha[face] & 0xff;
    if (projector.reduce[face] === 1) {
      this.reduce(model, context, face);
    } else {
      raster.restrictEdges = projector.restrictEdges[face] === 1;
      this.emit(model, face);
    }
  }

  /** The same for a model of the scene, which stands turned at an offset from the camera. */
  emitModel(
    model: Model,
    context: ProjectionContext,
    _orientation: number,
    _offsetX: number,
    _offsetY: number,
    _offsetZ: number,
  ): void {
    this.drawModel(model, context, false);
  }

  /** Paints a face that lies behind the near plane as a whole. */
  protected emit(model: Model, face: number): void {
    const { projector, raster } = this;
    const { vertexScreenX: x, vertexScreenY: y, vertexViewportZ: z } = projector;
    const { materials, coloursX, coloursY, coloursZ } = model;
    if (coloursX === null || coloursY === null || coloursZ === null) return;
    if (materials !== null && materials[face] !== -1) {
      this.paintFace(model, face, x, y, z);
      return;
    }
    const a = model.trianglesX[face];
    const b = model.trianglesY[face];
    const c = model.trianglesZ[face];
    const ya = y[a];
    const yb = y[b];
    const yc = y[c];
    const xa = x[a];
    const xb = x[b];
    const xc = x[c];
    if (!hasPixels(raster, ya, yb, yc, xa, xb, xc)) return;
    const colour = coloursX[face];
    if (coloursZ[face] === FLAT_FACE) {
      raster.drawFlatTriangle(ya, yb, yc, xa, xb, xc, raster.palette[colour], z[a], z[b], z[c]);
    } else {
      // biome-ignore format: the corners, then their colours and depths
      raster.drawGouraudTriangle(
        ya, yb, yc, xa, xb, xc,
        colour, coloursY[face], coloursZ[face], z[a], z[b], z[c],
      );
    }
  }

  /** Paints a face between vertices that lie at these places. */
  protected paintFace(
    model: Model,
    face: number,
    x: Int32Array,
    y: Int32Array,
    z: Int32Array,
  ): void {
    const { coloursX, coloursY, coloursZ } = model;
    if (coloursX === null || coloursY === null || coloursZ === null) return;
    const a = model.trianglesX[face];
    const b = model.trianglesY[face];
    const c = model.trianglesZ[face];
    this.paint(
      model,
      face,
      coloursZ[face] === FLAT_FACE,
      y[a],
      y[b],
      y[c],
      x[a],
      x[b],
      x[c],
      coloursX[face],
      coloursY[face],
      coloursZ[face],
      z[a],
      z[b],
      z[c],
    );
  }

  /** Chooses the filler. A flat face has the first of its colours only. */
  protected paint(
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
    const { raster } = this;
    if (model.materials !== null && model.materials[face] !== -1) {
      const { vertexMovedX, vertexMovedY, vertexMovedZ } = this.projector;
      this.findTextureCorners(model, face);
      const { p, m, n } = this.textureCorners;
      raster.drawTexturedTriangle(
        ya,
        yb,
        yc,
        xa,
        xb,
        xc,
        colourA,
        isFlat ? colourA : colourB,
        isFlat ? colourA : colourC,
        vertexMovedX[p],
        vertexMovedX[m],
        vertexMovedX[n],
        vertexMovedY[p],
        vertexMovedY[m],
        vertexMovedY[n],
        vertexMovedZ[p],
        vertexMovedZ[m],
        vertexMovedZ[n],
        model.materials[face],
        za,
        zb,
        zc,
      );
    } else if (isFlat) {
      raster.drawFlatTriangle(ya, yb, yc, xa, xb, xc, raster.palette[colourA], za, zb, zc);
    } else {
      raster.drawGouraudTriangle(ya, yb, yc, xa, xb, xc, colourA, colourB, colourC, za, zb, zc);
    }
  }

  protected findTextureCorners(model: Model, face: number): void {
    const { textureCorners: corners } = this;
    const { texturesX, texturesY, texturesZ, verticesCount } = model;
    corners.p = model.trianglesX[face];
    corners.m = model.trianglesY[face];
    corners.n = model.trianglesZ[face];
    const triangle = textureTriangleOf(model, face);
    if (triangle === -1 || texturesX === null || texturesY === null || texturesZ === null) return;
    const p = texturesX[triangle] & 0xffff;
    const m = texturesY[triangle] & 0xffff;
    const n = texturesZ[triangle] & 0xffff;
    // Past the model's own vertices lie those of the model before it.
    if (p >= verticesCount || m >= verticesCount || n >= verticesCount) return;
    corners.p = p;
    corners.m = m;
    corners.n = n;
  }

  // ── Faces that cross the near plane. ──

  private reduce(model: Model, context: ProjectionContext, face: number): void {
    const { coloursX, coloursY, coloursZ } = model;
    if (coloursX === null || coloursY === null || coloursZ === null) return;
    const a = model.trianglesX[face];
    const b = model.trianglesY[face];
    const c = model.trianglesZ[face];
    const colourA = coloursX[face];
    const colourB = coloursY[face];
    const colourC = coloursZ[face];
    this.clipCount = 0;
    this.clipCorner(context, a, c, b, colourA, colourC, colourB);
    this.clipCorner(context, b, a, c, colourB, colourA, colourC);
    this.clipCorner(context, c, b, a, colourC, colourB, colourA);

    const { clipCount, clipX, clipY } = this;
    if (clipCount < 3) return;
    if (!isFrontFace(clipX[0], clipY[0], clipX[1], clipY[1], clipX[2], clipY[2])) return;
    this.raster.restrictEdges = false;
    for (let i = 0; i < clipCount; i++) {
      if (clipX[i] < 0 || clipX[i] > context.lastX) this.raster.restrictEdges = true;
    }
    this.emitClipped(model, context, face, 1, 2);
    if (clipCount === 4) this.emitClipped(model, context, face, 2, 3);
  }

  /** Keeps a corner behind the near plane, or puts a point on each edge that leads there from it. */
  private clipCorner(
    context: ProjectionContext,
    corner: number,
    previous: number,
    next: number,
    colour: number,
    previousColour: number,
    nextColour: number,
  ): void {
    const { vertexMovedZ, vertexScreenX, vertexScreenY } = this.projector;
    if (vertexMovedZ[corner] >= NEAR_PLANE) {
      const at = this.clipCount++;
      this.clipX[at] = vertexScreenX[corner];
      this.clipY[at] = vertexScreenY[corner];
      this.clipZ[at] = vertexMovedZ[corner];
      this.clipHue[at] = colour;
      return;
    }
    if (vertexMovedZ[previous] >= NEAR_PLANE) {
      this.clipEdge(context, corner, previous, colour, previousColour);
    }
    if (vertexMovedZ[next] >= NEAR_PLANE) this.clipEdge(context, corner, next, colour, nextColour);
  }

  private clipEdge(
    { fieldOfView }: ProjectionContext,
    from: number,
    to: number,
    fromColour: number,
    toColour: number,
  ): void {
    const { vertexMovedX, vertexMovedY, vertexMovedZ } = this.projector;
    const { originViewX, originViewY } = this.raster;
    const span = vertexMovedZ[to] - vertexMovedZ[from];
    const perUnit = span < RECIPROCAL_16.length ? RECIPROCAL_16[span] : (65536 / span) | 0;
    const share = Math.imul(NEAR_PLANE - vertexMovedZ[from], perUnit);
    const x = partWay(vertexMovedX[from], vertexMovedX[to], share);
    const y = partWay(vertexMovedY[from], vertexMovedY[to], share);
    const at = this.clipCount++;
    this.clipX[at] = originViewX + onScreen(x, fieldOfView, NEAR_PLANE);
    this.clipY[at] = originViewY + onScreen(y, fieldOfView, NEAR_PLANE);
    this.clipZ[at] = NEAR_PLANE;
    this.clipHue[at] = partWay(fromColour, toColour, share);
  }

  /** Paints the triangle between the first point and two others. */
  private emitClipped(
    model: Model,
    { depthBuffer }: ProjectionContext,
    face: number,
    b: number,
    c: number,
  ): void {
    const { clipX, clipY, clipZ, clipHue } = this;
    const { drawType, materials, coloursX, coloursZ } = model;
    if (coloursX === null || coloursZ === null) return;
    const type = drawType === null ? GOURAUD : drawType[face] & DRAW_TYPE;
    const isTextured = materials !== null && materials[face] !== -1;
    if (!isTextured && type !== GOURAUD && type !== FLAT) return;
    const isFlat = coloursZ[face] === FLAT_FACE || (!isTextured && type === FLAT);
    this.paint(
      model,
      face,
      isFlat,
      clipY[0],
      clipY[b],
      clipY[c],
      clipX[0],
      clipX[b],
      clipX[c],
      isFlat ? coloursX[face] : clipHue[0],
      clipHue[b],
      clipHue[c],
      depthBuffer ? clipZ[0] : 0,
      depthBuffer ? clipZ[b] : 0,
      depthBuffer ? clipZ[c] : 0,
    );
  }
}

/** `share` of the way between two values, in 65536ths. */
const partWay = (from: number, to: number, share: number): number =>
  from + (Math.imul(to - from, share) >> 16);
