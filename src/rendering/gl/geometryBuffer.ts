// The triangles of one frame, in the order in which they are drawn, as the GPU reads them.

/** Integers for each vertex in `positions` and `texturePositions`. */
export const POSITION_STRIDE = 4;
/** Floats for each vertex in `uvs`. */
export const UV_STRIDE = 4;
const INITIAL_TRIANGLES = 4096;

/** Where flags and alpha lie in a vertex's colour word; a colour or a light level has the lower bits. */
export const FLAG_SHIFT = 16;
export const ALPHA_SHIFT = 24;
const COLOUR_MASK = 0xffff;
const BYTE_MASK = 0xff;

export const TriangleFlag = {
  /** Drawn only where it is nearer than what is there. */
  DEPTH_CHECK: 1,
  /** Of one colour. */
  FLAT: 2,
  /** It reaches past the left or the right edge of the view. */
  RESTRICT_EDGES: 4,
  /** Its positions are points of the view with their depth, not offsets from the camera. */
  ON_SCREEN: 8,
} as const;

/** A triangle's texture, -1 for none, and the three points that it lies on. */
export interface TriangleAttributes {
  texture: number;
  textureAX: number;
  textureAY: number;
  textureAZ: number;
  textureBX: number;
  textureBY: number;
  textureBZ: number;
  textureCX: number;
  textureCY: number;
  textureCZ: number;
}

export const NO_TEXTURE: Readonly<TriangleAttributes> = Object.freeze({
  texture: -1,
  textureAX: 0,
  textureAY: 0,
  textureAZ: 0,
  textureBX: 0,
  textureBY: 0,
  textureBZ: 0,
  textureCX: 0,
  textureCY: 0,
  textureCZ: 0,
});

/** Lays a triangle's texture on three of the vertices. */
export function placeTexture(
  into: TriangleAttributes,
  vertexX: Int32Array,
  vertexY: Int32Array,
  vertexZ: Int32Array,
  a: number,
  b: number,
  c: number,
): void {
  into.textureAX = vertexX[a];
  into.textureAY = vertexY[a];
  into.textureAZ = vertexZ[a];
  into.textureBX = vertexX[b];
  into.textureBY = vertexY[b];
  into.textureBZ = vertexZ[b];
  into.textureCX = vertexX[c];
  into.textureCY = vertexY[c];
  into.textureCZ = vertexZ[c];
}

export const packColour = (hsl: number, alpha: number, flags = 0): number =>
  ((alpha & BYTE_MASK) << ALPHA_SHIFT) | ((flags & BYTE_MASK) << FLAG_SHIFT) | (hsl & COLOUR_MASK);

export const unpackFlags = (packed: number): number => (packed >>> FLAG_SHIFT) & BYTE_MASK;

/** What the old pixel keeps, out of 256. */
export const unpackAlpha = (packed: number): number => packed >>> ALPHA_SHIFT;

/**
 * Positions are offsets from the camera (east, down and north) that the camera's turn has yet to be
 * applied to. Three vertices in a row make a triangle.
 */
export class GeometryBuffer {
  capacity = INITIAL_TRIANGLES;
  /** By vertex: x, y, z and the colour word. */
  positions = new Int32Array(INITIAL_TRIANGLES * 3 * POSITION_STRIDE);
  /** By vertex: 1 + the texture, 0 for none, and three floats that stay 0. */
  uvs = new Float32Array(INITIAL_TRIANGLES * 3 * UV_STRIDE);
  /** By vertex: one of the three points that the triangle's texture lies on, and a 0. */
  texturePositions = new Int32Array(INITIAL_TRIANGLES * 3 * POSITION_STRIDE);
  triangles = 0;
  texturedTriangles = 0;

  /** Begins a frame. */
  reset(): void {
    this.triangles = 0;
    this.texturedTriangles = 0;
  }

  /** The texture of a triangle, or -1. */
  textureOf(triangle: number): number {
    return this.uvs[triangle * 3 * UV_STRIDE] - 1;
  }

  push(
    ax: number,
    ay: number,
    az: number,
    bx: number,
    by: number,
    bz: number,
    cx: number,
    cy: number,
    cz: number,
    colourA: number,
    colourB: number,
    colourC: number,
    attributes: Readonly<TriangleAttributes>,
  ): void {
    if (this.triangles === this.capacity) this.grow();
    const { positions, uvs, texturePositions } = this;
    const { texture } = attributes;
    const a = this.triangles * 3 * POSITION_STRIDE;
    const b = a + POSITION_STRIDE;
    const c = b + POSITION_STRIDE;
    positions[a] = ax;
    positions[a + 1] = ay;
    positions[a + 2] = az;
    positions[a + 3] = colourA;
    positions[b] = bx;
    positions[b + 1] = by;
    positions[b + 2] = bz;
    positions[b + 3] = colourB;
    positions[c] = cx;
    positions[c + 1] = cy;
    positions[c + 2] = cz;
    positions[c + 3] = colourC;

    const uv = this.triangles * 3 * UV_STRIDE;
    uvs[uv] = texture + 1;
    uvs[uv + UV_STRIDE] = texture + 1;
    uvs[uv + 2 * UV_STRIDE] = texture + 1;
    this.triangles++;
    if (texture < 0) return;
    this.texturedTriangles++;
    texturePositions[a] = attributes.textureAX;
    texturePositions[a + 1] = attributes.textureAY;
    texturePositions[a + 2] = attributes.textureAZ;
    texturePositions[b] = attributes.textureBX;
    texturePositions[b + 1] = attributes.textureBY;
    texturePositions[b + 2] = attributes.textureBZ;
    texturePositions[c] = attributes.textureCX;
    texturePositions[c + 1] = attributes.textureCY;
    texturePositions[c + 2] = attributes.textureCZ;
  }

  private grow(): void {
    const { positions, uvs, texturePositions } = this;
    this.capacity *= 2;
    this.positions = new Int32Array(2 * positions.length);
    this.positions.set(positions);
    this.uvs = new Float32Array(2 * uvs.length);
    this.uvs.set(uvs);
    this.texturePositions = new Int32Array(2 * texturePositions.length);
    this.texturePositions.set(texturePositions);
  }
}
