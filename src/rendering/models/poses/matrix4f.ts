// Matrices and quaternions of skeletal animation, in single precision.
//
// A matrix is made for row vectors: (x, y, z, 1) × M, so the translation stands in its last row and
// A × B does A first.
import type { ByteBuf } from "../../../io/ByteBuf";
import {
  matrixDeterminant,
  matrixFromQuaternion,
  matrixInvert,
  matrixMultiply,
  quaternionMultiply,
} from "./generated/floatMath";

/** A pool takes objects back while it holds fewer than this less one. */
export const POOL_LIMIT = 100;

/** Below this cosine the second and third angle turn about the same axis. */
const GIMBAL_COSINE = 0.005;

const f = Math.fround;

export class Matrix4f {
  static readonly pool: Matrix4f[] = [];
  readonly values = new Float32Array(16);

  constructor() {
    this.identity();
  }

  /** An identity matrix, to be given back by one `release`. */
  static take(): Matrix4f {
    return Matrix4f.pool.pop()?.identity() ?? new Matrix4f();
  }

  release(): void {
    if (Matrix4f.pool.length < POOL_LIMIT - 1) Matrix4f.pool.push(this);
  }

  identity(): this {
    return this.setScale(1, 1, 1);
  }

  zero(): this {
    this.values.fill(0);
    return this;
  }

  setFrom(other: Matrix4f): this {
    this.values.set(other.values);
    return this;
  }

  setScale(x: number, y: number, z: number): this {
    const { values } = this.zero();
    values[0] = x;
    values[5] = y;
    values[10] = z;
    values[15] = 1;
    return this;
  }

  setUniformScale(scale: number): this {
    return this.setScale(scale, scale, scale);
  }

  add(other: Matrix4f): this {
    for (let i = 0; i < 16; i++) this.values[i] += other.values[i];
    return this;
  }

  /** this = this × other */
  multiply(other: Matrix4f): this {
    matrixMultiply(this.values, this.values, other.values);
    return this;
  }

  /** Replaces the rotation and keeps the rest, the translation included. */
  setFromQuaternion(rotation: Quaternionf): this {
    matrixFromQuaternion(this.values, rotation);
    return this;
  }

  determinant(): number {
    return matrixDeterminant(this.values);
  }

  invert(): this {
    matrixInvert(this.values, this.values);
    return this;
  }

  readFloats(buffer: ByteBuf): this {
    for (let i = 0; i < 16; i++) this.values[i] = buffer.readFloat();
    return this;
  }

  /** Writes the rotation as angles about x, y and z, in radians. */
  eulerAngles(out: Float32Array): Float32Array {
    const m = this.values;
    out[0] = -Math.asin(m[6]);
    if (Math.abs(Math.cos(out[0])) > GIMBAL_COSINE) {
      out[1] = Math.atan2(m[2], m[10]);
      out[2] = Math.atan2(m[4], m[5]);
    } else {
      const angle = Math.atan2(m[1], m[0]);
      out[1] = m[6] < 0 ? angle : -angle;
      out[2] = 0;
    }
    return out;
  }

  /** Writes how much the matrix stretches x, y and z. */
  scales(out: Float32Array): Float32Array {
    const m = this.values;
    out[0] = vectorLength(m[0], m[1], m[2]);
    out[1] = vectorLength(m[4], m[5], m[6]);
    out[2] = vectorLength(m[8], m[9], m[10]);
    return out;
  }
}

export class Quaternionf {
  static readonly pool: Quaternionf[] = [];
  x = 0;
  y = 0;
  z = 0;
  w = 1;

  /** A quaternion that turns nothing, to be given back by one `release`. */
  static take(): Quaternionf {
    return Quaternionf.pool.pop()?.identity() ?? new Quaternionf();
  }

  release(): void {
    if (Quaternionf.pool.length < POOL_LIMIT - 1) Quaternionf.pool.push(this);
  }

  identity(): this {
    this.x = 0;
    this.y = 0;
    this.z = 0;
    this.w = 1;
    return this;
  }

  /** The axis must have the length 1. */
  fromAxisAngle(axisX: number, axisY: number, axisZ: number, radians: number): this {
    const half = f(radians * 0.5);
    const sine = f(Math.sin(half));
    this.x = f(sine * axisX);
    this.y = f(axisY * sine);
    this.z = f(sine * axisZ);
    this.w = f(Math.cos(half));
    return this;
  }

  /** Turns further by `other`. */
  multiply(other: Quaternionf): this {
    quaternionMultiply(this, other);
    return this;
  }
}

function vectorLength(x: number, y: number, z: number): number {
  return f(Math.sqrt(f(f(f(z * z) + f(x * x)) + f(y * y))));
}
