// Projects one model at a time: moves its vertices into view space and onto the screen, finds the faces
// that can be seen and the order in which to paint them, and tells whether the pointer is on it.
//
// The result stands in the projector's arrays until the next model. Everything is in 32-bit integers
// that wrap; sines and cosines are times 65536.
import { type PickKeyPair, pickable } from "../../../core/pickKey";
import { ANGLE_MASK, COSINE, mulAddShift16, mulSubShift16, SINE } from "../../../core/trig";
import { HIDDEN_FACE, type Model } from "../model";
import { calculateBoundingBox, calculateDiagonals } from "../modelTransform";
import { FaceOrder, FaceSortAborted } from "./FaceOrder";
import type { KernelModels } from "./KernelModels";
import { cursorOn, mouseOverBox } from "./modelPointer";
import { isFrontFace, NEAR_PLANE, onScreen, type ProjectionContext } from "./projection";
import { renderParticles } from "./renderParticles";

/** The vertices and faces for which a projector begins with room. */
export const POLYGON_LIMIT = 19500;
export const PICK_CAPACITY = 1000;

/** The screen x of a vertex before the near plane. */
const CLIPPED = -5000;

/** Interfaces and icons show models at one size whatever the camera does. */
const SINGLE_FIELD_OF_VIEW = 512;

interface ProjectionOutcome {
  /** False for a model outside of the view. */
  readonly drawn: boolean;
  /** Part of it may lie before the near plane. */
  readonly clipped: boolean;
  /** The pointer was on its box, so its faces were asked. */
  readonly large: boolean;
  /** Its faces could not be sorted, so there is nothing to draw. */
  readonly overflowed: boolean;
}

export class ModelProjector {
  /** By vertex: its place on the screen. */
  vertexScreenX = new Int32Array(POLYGON_LIMIT);
  vertexScreenY = new Int32Array(POLYGON_LIMIT);
  /** Its depth from that of the model's origin. */
  vertexScreenZ = new Int32Array(POLYGON_LIMIT);
  /** Its depth, or 0 without a depth buffer. */
  vertexViewportZ = new Int32Array(POLYGON_LIMIT);
  /** Its place in view space. */
  vertexMovedX = new Int32Array(POLYGON_LIMIT);
  vertexMovedY = new Int32Array(POLYGON_LIMIT);
  vertexMovedZ = new Int32Array(POLYGON_LIMIT);
  /** By face: 1 if it crosses the near plane. */
  reduce = new Uint8Array(POLYGON_LIMIT);
  /** 1 if it leaves the view to the left or right. Not set for faces that cross the near plane. */
  restrictEdges = new Uint8Array(POLYGON_LIMIT);
  private readonly order: FaceOrder;

  /** The keys of what lies under the pointer, from all models since the count was set to 0. */
  readonly pickedLow = new Int32Array(PICK_CAPACITY);
  readonly pickedHigh = new Int32Array(PICK_CAPACITY);
  pickedCount = 0;

  /** Where `renderAtPoint` last placed a model; x and y lie across the ground. */
  lastWorldX = 0;
  lastWorldY = 0;
  lastWorldZ = 0;
  lastOrientation = 0;

  private readonly outcome = { drawn: false, clipped: false, large: false, overflowed: false };

  /** Works on the arrays above in the place of plain script, where it can. */
  compiled: KernelModels | null;

  constructor(compiled: KernelModels | null = null) {
    this.compiled = compiled;
    this.order = new FaceOrder(
      compiled?.capacity ?? POLYGON_LIMIT,
      compiled?.drawOrder,
      compiled?.drawRows,
    );
    if (compiled === null) return;
    this.vertexScreenX = compiled.vertexScreenX;
    this.vertexScreenY = compiled.vertexScreenY;
    this.vertexScreenZ = compiled.vertexScreenZ;
    this.vertexViewportZ = compiled.vertexViewportZ;
    this.vertexMovedX = compiled.vertexMovedX;
    this.vertexMovedY = compiled.vertexMovedY;
    this.vertexMovedZ = compiled.vertexMovedZ;
    this.reduce = compiled.reduce;
    this.restrictEdges = compiled.restrictEdges;
  }

  /** The faces to paint, from first to last. */
  get drawOrder(): Int32Array {
    return this.order.drawOrder;
  }

  get drawOrderCount(): number {
    return this.order.count;
  }

  /**
   * Projects a model that stands in the scene, at an offset from the camera: `offsetY` goes down,
   * `offsetZ` north. The answer is valid until the next call.
   */
  renderAtPoint(
    model: Model,
    context: ProjectionContext,
    orientation: number,
    offsetX: number,
    offsetY: number,
    offsetZ: number,
    key: PickKeyPair,
  ): ProjectionOutcome {
    const { outcome } = this;
    this.order.count = 0;
    this.lastWorldX = (offsetX + context.cameraX) | 0;
    this.lastWorldY = (offsetZ + context.cameraY) | 0;
    this.lastWorldZ = (offsetY + context.cameraZ) | 0;
    this.lastOrientation = orientation;
    outcome.drawn = false;
    outcome.clipped = false;
    outcome.large = false;
    outcome.overflowed = false;

    calculateDiagonals(model);
    const { fieldOfView, viewportCenterX, viewportCenterY } = context;
    const { pitchSin, pitchCos, yawSin, yawCos } = context;
    const { modelHeight, diagonal2DAboveOrigin: radius } = model;
    const lateral = mulSubShift16(offsetZ, yawCos, offsetX, yawSin);
    const depth = mulAddShift16(offsetY, pitchSin, lateral, pitchCos);
    const radiusDepth = Math.imul(radius, pitchCos) >> 16;
    const farDepth = depth + radiusDepth;
    if (farDepth <= NEAR_PLANE || farDepth > context.unitDrawDistance) return outcome;

    const across = mulAddShift16(offsetZ, yawSin, offsetX, yawCos);
    const down = mulSubShift16(offsetY, pitchCos, lateral, pitchSin);
    const radiusDown = Math.imul(radius, pitchSin) >> 16;
    const above = radiusDown + (Math.imul(modelHeight, pitchCos) >> 16);
    if (
      onScreen(across - radius, fieldOfView, farDepth) >= viewportCenterX ||
      onScreen(across + radius, fieldOfView, farDepth) <= -viewportCenterX ||
      onScreen(down - above, fieldOfView, farDepth) >= viewportCenterY ||
      onScreen(down + radiusDown, fieldOfView, farDepth) <= -viewportCenterY
    ) {
      return outcome;
    }

    outcome.drawn = true;
    if (context.renderObjects && pickable(key.keyLow, key.keyHigh)) {
      calculateBoundingBox(model, orientation);
      if (mouseOverBox(model, context, offsetX, offsetY, offsetZ)) {
        if (model.singleTile) this.pushPicked(key);
        else outcome.large = true;
      }
    }

    this.reserve(model);
    const nearest = depth - radiusDepth - (Math.imul(modelHeight, pitchSin) >> 16);
    // biome-ignore format: the model, then its place
    const crossesNearPlane =
      !this.compiled?.project(model, context, orientation, offsetX, offsetY, offsetZ, depth) &&
      this.projectPlaced(model, context, orientation, offsetX, offsetY, offsetZ, depth);
    outcome.clipped = crossesNearPlane || nearest <= NEAR_PLANE;
    try {
      this.translateToScreen(model, context, outcome.clipped, outcome.large ? key : null);
      if (model.renderPriorities !== null && model.verticesParticle !== null) {
        renderParticles(model, this, context.particles);
      }
    } catch (error) {
      if (!(error instanceof FaceSortAborted)) throw error;
      outcome.overflowed = true;
    }
    return outcome;
  }

  /** Projects the vertices of a placed model, and tells whether one lies before the near plane. */
  private projectPlaced(
    model: Model,
    context: ProjectionContext,
    orientation: number,
    offsetX: number,
    offsetY: number,
    offsetZ: number,
    depth: number,
  ): boolean {
    const { verticesCount, verticesX, verticesY, verticesZ } = model;
    const { fieldOfView, originViewX, originViewY, depthBuffer } = context;
    const { pitchSin, pitchCos, yawSin, yawCos } = context;
    const { vertexScreenX, vertexScreenY, vertexScreenZ, vertexViewportZ } = this;
    const { vertexMovedX, vertexMovedY, vertexMovedZ } = this;
    const sine = SINE[orientation & ANGLE_MASK];
    const cosine = COSINE[orientation & ANGLE_MASK];
    let crossesNearPlane = false;
    for (let vertex = 0; vertex < verticesCount; vertex++) {
      let x = verticesX[vertex];
      let y = verticesY[vertex];
      let z = verticesZ[vertex];
      if (orientation !== 0) {
        const turned = mulAddShift16(z, sine, x, cosine);
        z = mulSubShift16(z, cosine, x, sine);
        x = turned;
      }
      x = (x + offsetX) | 0;
      y = (y + offsetY) | 0;
      z = (z + offsetZ) | 0;
      const viewX = mulAddShift16(z, yawSin, x, yawCos);
      z = mulSubShift16(z, yawCos, x, yawSin);
      const viewY = mulSubShift16(y, pitchCos, z, pitchSin);
      const viewZ = mulAddShift16(y, pitchSin, z, pitchCos);

      vertexMovedX[vertex] = viewX;
      vertexMovedY[vertex] = viewY;
      vertexMovedZ[vertex] = viewZ;
      vertexScreenZ[vertex] = viewZ - depth;
      if (viewZ >= NEAR_PLANE) {
        vertexScreenX[vertex] = originViewX + onScreen(viewX, fieldOfView, viewZ);
        vertexScreenY[vertex] = originViewY + onScreen(viewY, fieldOfView, viewZ);
        if (depthBuffer) vertexViewportZ[vertex] = viewZ;
      } else {
        vertexScreenX[vertex] = CLIPPED;
        crossesNearPlane = true;
      }
    }
    return crossesNearPlane;
  }

  /**
   * Projects a model that an interface or an icon shows: turned about z, then y, then moved, then
   * turned about x. It must lie behind the near plane as a whole.
   */
  renderSingle(
    model: Model,
    context: ProjectionContext,
    rotationX: number,
    rotationY: number,
    rotationZ: number,
    offsetX: number,
    offsetY: number,
    offsetZ: number,
  ): void {
    this.order.count = 0;
    this.reserve(model);
    const { verticesCount, verticesX, verticesY, verticesZ } = model;
    const { originViewX, originViewY, depthBuffer } = context;
    const { vertexScreenX, vertexScreenY, vertexScreenZ, vertexViewportZ } = this;
    const { vertexMovedX, vertexMovedY, vertexMovedZ } = this;
    const sineX = SINE[rotationX];
    const cosineX = COSINE[rotationX];
    const sineY = SINE[rotationY];
    const cosineY = COSINE[rotationY];
    const sineZ = SINE[rotationZ];
    const cosineZ = COSINE[rotationZ];
    const depth = mulAddShift16(offsetY, sineX, offsetZ, cosineX);
    for (let vertex = 0; vertex < verticesCount; vertex++) {
      let x = verticesX[vertex];
      let y = verticesY[vertex];
      let z = verticesZ[vertex];
      if (rotationZ !== 0) {
        const turned = mulAddShift16(y, sineZ, x, cosineZ);
        y = mulSubShift16(y, cosineZ, x, sineZ);
        x = turned;
      }
      if (rotationY !== 0) {
        const turned = mulAddShift16(z, sineY, x, cosineY);
        z = mulSubShift16(z, cosineY, x, sineY);
        x = turned;
      }
      const viewX = (x + offsetX) | 0;
      y = (y + offsetY) | 0;
      z = (z + offsetZ) | 0;
      const viewY = mulSubShift16(y, cosineX, z, sineX);
      const viewZ = mulAddShift16(y, sineX, z, cosineX);
      // A vertex in the eye itself has no place on the screen, and the model no order.
      if (viewZ === 0) return;

      vertexMovedX[vertex] = viewX;
      vertexMovedY[vertex] = viewY;
      vertexMovedZ[vertex] = viewZ;
      vertexScreenZ[vertex] = viewZ - depth;
      vertexScreenX[vertex] = originViewX + onScreen(viewX, SINGLE_FIELD_OF_VIEW, viewZ);
      vertexScreenY[vertex] = originViewY + onScreen(viewY, SINGLE_FIELD_OF_VIEW, viewZ);
      if (depthBuffer) vertexViewportZ[vertex] = viewZ;
    }
    // The scene is never seen from below. Here, what stands up may lead away from the eye as well.
    const above = model.diagonal3DAboveOrigin;
    const reach = Math.max(above, model.diagonal3D - above);
    try {
      this.translateToScreen(model, context, false, null, reach, 2 * reach);
    } catch (error) {
      if (!(error instanceof FaceSortAborted)) throw error;
    }
  }

  /**
   * Sorts the faces that can be seen. With a key, each is asked whether the pointer is on it. The model
   * comes nearer than its origin by `reach` and takes up `depth` in all.
   */
  private translateToScreen(
    model: Model,
    context: ProjectionContext,
    clipped: boolean,
    key: PickKeyPair | null,
    reach = model.diagonal3DAboveOrigin,
    depth = model.diagonal3D,
  ): void {
    const { trianglesCount, trianglesX, trianglesY, trianglesZ, coloursZ } = model;
    const { renderPriorities } = model;
    const { vertexScreenX, vertexScreenY, vertexScreenZ, reduce, restrictEdges, order } = this;
    const { lastX } = context;
    if (coloursZ === null) return;
    if (!clipped && key === null) {
      const { compiled } = this;
      const sorted = compiled?.order(model, lastX) ?? -1;
      if (compiled && sorted !== -1) {
        order.sortPlaced(sorted, compiled.prioritiesOf(model));
        return;
      }
    }
    let asked = key;
    order.begin(depth);
    for (let face = 0; face < trianglesCount; face++) {
      if (coloursZ[face] === HIDDEN_FACE) continue;
      const a = trianglesX[face];
      const b = trianglesY[face];
      const c = trianglesZ[face];
      const xa = vertexScreenX[a];
      const xb = vertexScreenX[b];
      const xc = vertexScreenX[c];
      if (clipped && (xa === CLIPPED || xb === CLIPPED || xc === CLIPPED)) {
        reduce[face] = 1;
      } else {
        const ya = vertexScreenY[a];
        const yb = vertexScreenY[b];
        const yc = vertexScreenY[c];
        if (asked !== null && cursorOn(context, ya, yb, yc, xa, xb, xc)) {
          this.pushPicked(asked);
          asked = null;
        }
        if (!isFrontFace(xa, ya, xb, yb, xc, yc)) continue;
        reduce[face] = 0;
        const leaves = xa < 0 || xb < 0 || xc < 0 || xa > lastX || xb > lastX || xc > lastX;
        restrictEdges[face] = leaves ? 1 : 0;
      }
      const depths = (vertexScreenZ[a] + vertexScreenZ[b] + vertexScreenZ[c]) | 0;
      order.push(((depths / 3) | 0) + reach, face);
    }
    order.sort(renderPriorities, trianglesCount);
  }

  /** Makes room for models that are larger than any should be, which compiled code can't reach. */
  private reserve({ verticesCount, trianglesCount }: Model): void {
    if (verticesCount > this.vertexScreenX.length || trianglesCount > this.reduce.length) {
      this.compiled = null;
    }
    if (verticesCount > this.vertexScreenX.length) {
      this.vertexScreenX = new Int32Array(verticesCount);
      this.vertexScreenY = new Int32Array(verticesCount);
      this.vertexScreenZ = new Int32Array(verticesCount);
      this.vertexViewportZ = new Int32Array(verticesCount);
      this.vertexMovedX = new Int32Array(verticesCount);
      this.vertexMovedY = new Int32Array(verticesCount);
      this.vertexMovedZ = new Int32Array(verticesCount);
    }
    if (trianglesCount > this.reduce.length) {
      this.reduce = new Uint8Array(trianglesCount);
      this.restrictEdges = new Uint8Array(trianglesCount);
      this.order.grow(trianglesCount);
    }
  }

  /** Keeps the first thousand keys. */
  pushPicked({ keyLow, keyHigh }: PickKeyPair): void {
    if (this.pickedCount >= PICK_CAPACITY) return;
    this.pickedLow[this.pickedCount] = keyLow;
    this.pickedHigh[this.pickedCount++] = keyHigh;
  }
}
