// Whether the pointer is on a model: its ray is tried against the model's box, then its place on the
// screen against the bounds of each face.
import { mulAddShift16, mulSubShift16 } from "../../../core/trig";
import { idiv } from "../../../core/vmMath";
import type { Model } from "../model";
import { NEAR_PLANE, type ProjectionContext } from "./projection";

/** How far from the camera the pointer picks. */
const RAY_END = 3500;

interface Point {
  x: number;
  y: number;
  z: number;
}

/** The ends of the pointer's ray. */
const near: Point = { x: 0, y: 0, z: 0 };
const far: Point = { x: 0, y: 0, z: 0 };

/** Whether the pointer's ray passes through the box of a model at this offset from the camera. */
export function mouseOverBox(
  model: Model,
  context: ProjectionContext,
  x: number,
  y: number,
  z: number,
): boolean {
  if (!context.renderObjects || context.fieldOfView === 0) return false;
  findOnRay(context, NEAR_PLANE, near);
  findOnRay(context, RAY_END, far);
  const rayX = idiv(far.x - near.x, 2);
  const rayY = idiv(far.y - near.y, 2);
  const rayZ = idiv(far.z - near.z, 2);
  const lengthX = Math.abs(rayX);
  const lengthY = Math.abs(rayY);
  const lengthZ = Math.abs(rayZ);
  const { extremeX, extremeY, extremeZ } = model;
  const dx = idiv(far.x + near.x, 2) - x - model.centerX;
  const dy = idiv(far.y + near.y, 2) - y - model.centerY;
  const dz = idiv(far.z + near.z, 2) - z - model.centerZ;
  // Box and ray are apart if they are so along an axis of the box, or across such an axis and the ray.
  return (
    Math.abs(dx) <= extremeX + lengthX &&
    Math.abs(dy) <= extremeY + lengthY &&
    Math.abs(dz) <= extremeZ + lengthZ &&
    Math.abs(dz * rayY - dy * rayZ) <= extremeY * lengthZ + extremeZ * lengthY &&
    Math.abs(dx * rayZ - dz * rayX) <= extremeZ * lengthX + extremeX * lengthZ &&
    Math.abs(dy * rayX - dx * rayY) <= extremeX * lengthY + extremeY * lengthX
  );
}

/** Whether the pointer is within the bounds of a face, its edges included. */
export function cursorOn(
  { cursorX, cursorY }: ProjectionContext,
  ya: number,
  yb: number,
  yc: number,
  xa: number,
  xb: number,
  xc: number,
): boolean {
  return (
    (cursorY >= ya || cursorY >= yb || cursorY >= yc) &&
    (cursorY <= ya || cursorY <= yb || cursorY <= yc) &&
    (cursorX >= xa || cursorX >= xb || cursorX >= xc) &&
    (cursorX <= xa || cursorX <= xb || cursorX <= xc)
  );
}

/** The point under the pointer at a depth, as an offset from the camera: the view's turns undone. */
function findOnRay(context: ProjectionContext, depth: number, point: Point): void {
  const { fieldOfView, pitchCos, pitchSin, yawCos, yawSin } = context;
  const x = idiv(Math.imul(context.cursorX - context.originViewX, depth), fieldOfView);
  const y = idiv(Math.imul(context.cursorY - context.originViewY, depth), fieldOfView);
  const z = mulSubShift16(pitchCos, depth, pitchSin, y);
  point.x = mulSubShift16(x, yawCos, yawSin, z);
  point.y = mulAddShift16(y, pitchCos, pitchSin, depth);
  point.z = mulAddShift16(yawSin, x, yawCos, z);
}
