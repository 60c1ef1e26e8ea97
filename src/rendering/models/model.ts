// The record that holds every 3D model: scenery, items, bodies, projectiles and what interfaces show.
//
// The counts rule: an array may be longer than its count, with stale entries at the end. Optional
// arrays are null when the model lacks them. In model space y grows downward.
import type { SkeletalWeights } from "./skeletalWeights";

export interface Model {
  verticesCount: number;
  trianglesCount: number;
  /** How many texture triangles there are. */
  texturesCount: number;

  verticesX: Int32Array;
  verticesY: Int32Array;
  verticesZ: Int32Array;

  /** The vertices at the three corners of each face. */
  trianglesX: Int32Array;
  trianglesY: Int32Array;
  trianglesZ: Int32Array;

  modelFileId: number;
  /** Per face: a depth offset that some files carry. The order of painting goes without it. */
  faceZOffsets: Int8Array | null;
  /** Per vertex: 0, or 1 + the particle definition of the emitter on it. */
  verticesParticle: Int32Array | null;

  /** Packed HSL per face, 6, 3 and 7 bits. */
  colours: Int16Array | null;
  /** Per face: 0 smooth, 1 flat, other values as `light` takes them. */
  drawType: Int32Array | null;
  /** Per textured face: which texture triangle maps it (read it unsigned), -1 for its own corners. */
  textures: Int8Array | null;
  /** Texture id per face, -1 for none. */
  materials: Int16Array | null;
  /** 0 to 11 per face; null gives every face `priority`. */
  renderPriorities: Int8Array | null;
  /** Per face, read unsigned: 0 is opaque. -1 and -2 mark hidden and shadow faces. */
  triangleAlpha: Int8Array | null;
  /** Animation groups of the faces and of the vertices, negative for none. */
  faceLabels: Int32Array | null;
  vertexLabels: Int32Array | null;
  skeletal: SkeletalWeights | null;

  /** 1 + the greatest vertex that a face names; 0 where the file's format doesn't tell. */
  highest: number;
  /** Extremes over the vertices below `highest`. Mind the names: `max` holds the least value. */
  minX667: number;
  maxX667: number;
  minY667: number;
  maxY667: number;
  minZ667: number;
  maxZ667: number;

  priority: number;
  /** How high items lie that are dropped on this piece of scenery. */
  myPriority: number;

  /** The vertices at the three corners of each texture triangle. */
  texturesX: Int16Array | null;
  texturesY: Int16Array | null;
  texturesZ: Int16Array | null;
  /** Per texture triangle: 0 simple, 1 to 3 complex, 2 of them a cube. */
  textureTypes: Int8Array | null;

  /** 1 while the height and the radii below fit the vertices, else 0. */
  boundsType: number;
  /** The greatest -y. */
  modelHeight: number;
  maxY: number;
  diagonal2DAboveOrigin: number;
  diagonal3DAboveOrigin: number;
  diagonal3D: number;

  /** The box in which the pointer picks the model; `extremeX` -1 means that it must be measured. */
  centerX: number;
  centerY: number;
  centerZ: number;
  extremeX: number;
  extremeY: number;
  extremeZ: number;
  /** How the model was turned when the box was measured: things turned differently may share a model. */
  boxOrientation: number;

  /** Picked as a whole, by its box. */
  singleTile: boolean;
  /** Drawn only where it is nearer than what the depth buffer holds. */
  depthCheck: boolean;

  vertexNormals: VertexNormals | null;
  faceNormals: FaceNormals | null;
  /** Normals that replace those of `vertexNormals` where present; so far no model has any. */
  vertexNormalsOffsets: VertexNormals | null;

  /**
   * The lit colour at each corner; `coloursZ` may hold `FLAT_FACE` or `HIDDEN_FACE` instead. Other light
   * comes in new arrays: by these, `KernelFaces` tells which faces it has copied.
   */
  coloursX: Int32Array | null;
  coloursY: Int32Array | null;
  coloursZ: Int32Array | null;
}

/** In `coloursZ`: the whole face has the colour in `coloursX`. */
export const FLAT_FACE = -1;
/** In `coloursZ`: the face isn't drawn. */
export const HIDDEN_FACE = -2;

/** The sum of the normals of the faces around each vertex. */
export interface VertexNormals {
  readonly x: Int32Array;
  readonly y: Int32Array;
  readonly z: Int32Array;
  /** How many normals were summed. */
  readonly magnitude: Int32Array;
  readonly present: Uint8Array;
}

export interface FaceNormals {
  readonly x: Int32Array;
  readonly y: Int32Array;
  readonly z: Int32Array;
  readonly present: Uint8Array;
}

/** Which edition's archive a model file comes from; without any flag, that of the middle editions. */
export interface ModelSourceFlags {
  /** The vintage edition. */
  readonly varn?: boolean;
  /** The newer build of the middle editions. */
  readonly is718?: boolean;
  /** The game's own models. */
  readonly custom?: boolean;
  /** The newest edition. */
  readonly hm3?: boolean;
}

/** Where those who build models get them. */
export interface ModelFetch {
  /**
   * A model, decoded anew on each call, since it will be changed. Null while its file is missing, and for a
   * damaged one.
   */
  fetch(file: number, flags: ModelSourceFlags): Model | null;
}

/** For those who wait until all parts of a model are there. */
export interface ModelArrivals {
  /** Whether the file is there; asking also requests it. Without this, all files count as there. */
  cached?(file: number, flags: ModelSourceFlags): boolean;
}

export const ModelFormat = {
  TYPE2: "type2",
  TYPE3: "type3",
  TYPE1: "type1",
  NEW718: "new718",
  OLD718: "old718",
  LEGACY: "legacy",
  HM3: "hm3",
} as const;
export type ModelFormat = (typeof ModelFormat)[keyof typeof ModelFormat];

export class ModelError extends Error {
  override readonly name = "ModelError";
}

export function emptyModel(): Model {
  return {
    verticesCount: 0,
    trianglesCount: 0,
    texturesCount: 0,
    verticesX: new Int32Array(0),
    verticesY: new Int32Array(0),
    verticesZ: new Int32Array(0),
    trianglesX: new Int32Array(0),
    trianglesY: new Int32Array(0),
    trianglesZ: new Int32Array(0),
    modelFileId: -5,
    faceZOffsets: null,
    verticesParticle: null,
    colours: new Int16Array(0),
    drawType: null,
    textures: null,
    materials: null,
    renderPriorities: null,
    triangleAlpha: null,
    faceLabels: null,
    vertexLabels: null,
    skeletal: null,
    highest: 0,
    minX667: 0,
    maxX667: 0,
    minY667: 0,
    maxY667: 0,
    minZ667: 0,
    maxZ667: 0,
    priority: 0,
    myPriority: 0,
    texturesX: null,
    texturesY: null,
    texturesZ: null,
    textureTypes: null,
    boundsType: 0,
    modelHeight: 1000,
    maxY: 0,
    diagonal2DAboveOrigin: 0,
    diagonal3DAboveOrigin: 0,
    diagonal3D: 0,
    centerX: 0,
    centerY: 0,
    centerZ: 0,
    extremeX: -1,
    extremeY: -1,
    extremeZ: -1,
    boxOrientation: 0,
    singleTile: false,
    depthCheck: false,
    vertexNormals: null,
    faceNormals: null,
    vertexNormalsOffsets: null,
    coloursX: null,
    coloursY: null,
    coloursZ: null,
  };
}

export function emptyVertexNormals(count: number): VertexNormals {
  return {
    x: new Int32Array(count),
    y: new Int32Array(count),
    z: new Int32Array(count),
    magnitude: new Int32Array(count),
    present: new Uint8Array(count),
  };
}

export function emptyFaceNormals(count: number): FaceNormals {
  return {
    x: new Int32Array(count),
    y: new Int32Array(count),
    z: new Int32Array(count),
    present: new Uint8Array(count),
  };
}

/** The vertex's entry of `verticesParticle`, 0 for a model without emitters. */
export function particleAt(model: Model, vertex: number): number {
  return model.verticesParticle === null ? 0 : model.verticesParticle[vertex];
}
