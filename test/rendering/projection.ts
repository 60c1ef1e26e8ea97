// A camera for tests, and lit models to put before it.
import { COSINE, SINE } from "../../src/core/trig";
import type { ModelProjector } from "../../src/rendering/models/drawing/ModelProjector";
import {
  DISCARDING_PARTICLES,
  type ProjectionContext,
} from "../../src/rendering/models/drawing/projection";
import { FLAT_FACE, type Model } from "../../src/rendering/models/model";
import { calculateDiagonals } from "../../src/rendering/models/modelTransform";
import type { Three } from "./modelFiles";
import { modelOf } from "./modelOf";
import { product, type Rows, turn } from "./plainMatrix";

export const WIDTH = 512;
export const HEIGHT = 334;

export function contextOf(changes: Partial<ProjectionContext> = {}): ProjectionContext {
  return {
    fieldOfView: 600,
    originViewX: WIDTH / 2,
    originViewY: HEIGHT / 2,
    viewportCenterX: WIDTH / 2,
    viewportCenterY: HEIGHT / 2,
    lastX: WIDTH,
    cameraX: 0,
    cameraY: 0,
    cameraZ: 0,
    unitDrawDistance: 4224,
    depthBuffer: true,
    cursorX: WIDTH / 2,
    cursorY: HEIGHT / 2,
    renderObjects: false,
    particles: DISCARDING_PARTICLES,
    pitchCos: COSINE[0],
    pitchSin: SINE[0],
    yawCos: COSINE[0],
    yawSin: SINE[0],
    ...changes,
  };
}

/** The context of a camera that is turned and tilted by these angles. */
export const cameraAt = (yaw: number, pitch: number, changes: Partial<ProjectionContext> = {}) =>
  contextOf({
    pitchCos: COSINE[pitch],
    pitchSin: SINE[pitch],
    yawCos: COSINE[yaw],
    yawSin: SINE[yaw],
    ...changes,
  });

/** A model whose faces have one colour each, as if it was lit. */
export function litModel(
  vertices: readonly Three[],
  faces: readonly Three[],
  changes: Partial<Model> = {},
): Model {
  const model = modelOf(vertices, faces, {
    coloursX: Int32Array.from(faces, (_, face) => 1000 + face),
    coloursY: new Int32Array(faces.length),
    coloursZ: new Int32Array(faces.length).fill(FLAT_FACE),
    ...changes,
  });
  calculateDiagonals(model);
  return model;
}

/** Projects a model at an offset from the camera: to the right, down and ahead. */
export const project = (
  projector: ModelProjector,
  model: Model,
  context: ProjectionContext,
  [x, y, z]: Three,
  { orientation = 0, key: [keyLow, keyHigh] = [0, 0] as readonly [low: number, high: number] } = {},
) => projector.renderAtPoint(model, context, orientation, x, y, z, { keyLow, keyHigh });

export const orderOf = (projector: ModelProjector): number[] => [
  ...projector.drawOrder.subarray(0, projector.drawOrderCount),
];

/** The way of the view through a camera that is turned and tilted by these angles. */
export const viewOf = (yaw: number, pitch: number): Rows =>
  product(turn(1, radians(yaw)), turn(0, radians(pitch)));

/** An offset from the camera to what lies in the middle of its view. */
export function ahead(yaw: number, pitch: number, distance: number): Three {
  const [x, y, z] = viewOf(yaw, pitch).map((row) => Math.round(row[2] * distance));
  return [x, y, z];
}

export const radians = (angle: number): number => (angle * Math.PI) / 1024;
