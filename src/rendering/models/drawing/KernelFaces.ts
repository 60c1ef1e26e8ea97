// The copies of models' faces in a kernel's memory, which is all that its compiled code can read. They
// stay there from frame to frame: even models that move keep their faces.
import { FLAT_FACE, HIDDEN_FACE, type Model } from "../model";
import { isUniform } from "./FaceOrder";
import { findTextureCorners } from "./textureCorners";

/** What kernel/faces.ts reads: three corners and these flags, 16 bits each, and three colours. */
const IS_HIDDEN = 1;
const IS_FLAT = 2;
const IS_TEXTURED = 4;
const CORNER_BYTES = 8;
const COLOUR_BYTES = 12;
/** Of models with textures: the vertices that the texture of a face lies on, and its id. */
const TEXTURE_BYTES = 8;

export interface CopiedFaces {
  /** The addresses of the corners with their flags, and of the colours. */
  readonly corners: number;
  readonly colours: number;
  /** The address of where the textures lie; 0 without any. */
  readonly textures: number;
  /** How many vertices the model must have. */
  readonly vertices: number;
  /** Null where depth alone tells in which order the faces come. */
  readonly priorities: Int8Array | null;
  /** The one that the colours come from. */
  palette: Int32Array | null;
}

const UNUSABLE: CopiedFaces = {
  corners: 0,
  colours: 0,
  textures: 0,
  vertices: Number.POSITIVE_INFINITY,
  priorities: null,
  palette: null,
};

export class KernelFaces {
  private readonly start: number;
  private readonly corners: Uint16Array;
  private readonly colours: Int32Array;
  /** By `coloursX`: light comes last, and with new arrays. */
  private copies = new WeakMap<Int32Array, CopiedFaces>();
  private used = 0;
  private readonly textureCorners = { p: 0, m: 0, n: 0 };
  /** What was asked for last: each model is, several times in a row. */
  private latestKey: Int32Array | null = null;
  private latest = UNUSABLE;

  constructor(memory: ArrayBuffer, address: number, size: number) {
    this.start = address;
    this.corners = new Uint16Array(memory, address, size / 2);
    this.colours = new Int32Array(memory, address, size / 4);
  }

  /** The faces of a model, copied when they are new; null for damaged ones and for too many. */
  of(model: Model): CopiedFaces | null {
    const { coloursX } = model;
    if (coloursX === null) return null;
    if (coloursX !== this.latestKey) {
      let faces = this.copies.get(coloursX);
      if (!faces) {
        faces = this.copy(model);
        this.copies.set(coloursX, faces);
      }
      this.latest = faces;
      this.latestKey = coloursX;
    }
    return this.latest.vertices <= model.verticesCount ? this.latest : null;
  }

  /** Gives the copy the model's colours, unless it has them from the same palette. */
  colour(faces: CopiedFaces, model: Model, palette: Int32Array): void {
    const { trianglesCount, coloursX, coloursY, coloursZ, materials } = model;
    if (faces.palette === palette || !coloursX || !coloursY || !coloursZ) return;
    const { colours } = this;
    let at = (faces.colours - this.start) / 4;
    for (let face = 0; face < trianglesCount; face++) {
      const isFlat = coloursZ[face] === FLAT_FACE;
      const a = coloursX[face];
      const b = isFlat ? a : coloursY[face];
      const c = isFlat ? a : coloursZ[face];
      // Textures have light levels in place of colours.
      const isTextured = materials !== null && materials[face] !== -1;
      colours[at++] = isTextured ? a : palette[a];
      colours[at++] = isTextured ? b : palette[b];
      colours[at++] = isTextured ? c : palette[c];
    }
    faces.palette = palette;
  }

  private copy(model: Model): CopiedFaces {
    const { trianglesCount, trianglesX, trianglesY, trianglesZ, materials } = model;
    const { coloursX, coloursY, coloursZ } = model;
    const columns = [trianglesX, trianglesY, trianglesZ, coloursX, coloursY, coloursZ];
    if (coloursZ === null || columns.some((column) => !column || column.length < trianglesCount)) {
      return UNUSABLE;
    }
    const isTextured = materials?.some((texture) => texture !== -1) ?? false;
    const faceBytes = CORNER_BYTES + COLOUR_BYTES + (isTextured ? TEXTURE_BYTES : 0);
    const address = this.reserve(trianglesCount * faceBytes);
    if (address === 0) return UNUSABLE;

    const textures = address + trianglesCount * (CORNER_BYTES + COLOUR_BYTES);
    const { corners, textureCorners } = this;
    let at = (address - this.start) / 2;
    let textureAt = (textures - this.start) / 2;
    let vertices = 0;
    for (let face = 0; face < trianglesCount; face++) {
      const a = trianglesX[face];
      const b = trianglesY[face];
      const c = trianglesZ[face];
      // As unsigned numbers, negative corners are too great as well.
      vertices = Math.max(vertices, (a >>> 0) + 1, (b >>> 0) + 1, (c >>> 0) + 1);
      corners[at++] = a;
      corners[at++] = b;
      corners[at++] = c;
      corners[at++] =
        (coloursZ[face] === HIDDEN_FACE ? IS_HIDDEN : 0) |
        (coloursZ[face] === FLAT_FACE ? IS_FLAT : 0) |
        (materials !== null && materials[face] !== -1 ? IS_TEXTURED : 0);
      if (materials === null || !isTextured) continue;
      findTextureCorners(model, face, textureCorners);
      const { p, m, n } = textureCorners;
      vertices = Math.max(vertices, p + 1, m + 1, n + 1);
      corners[textureAt++] = p;
      corners[textureAt++] = m;
      corners[textureAt++] = n;
      corners[textureAt++] = materials[face];
    }
    return {
      corners: address,
      colours: address + trianglesCount * CORNER_BYTES,
      textures: isTextured ? textures : 0,
      vertices,
      priorities: isUniform(model.renderPriorities, trianglesCount) ? null : model.renderPriorities,
      palette: null,
    };
  }

  /** The address of free memory, for which all copies are given up when it runs out; 0 for too much. */
  private reserve(size: number): number {
    const { byteLength } = this.colours;
    if (size > byteLength) return 0;
    if (this.used + size > byteLength) {
      this.copies = new WeakMap();
      this.used = 0;
    }
    const address = this.start + this.used;
    this.used += Math.ceil(size / CORNER_BYTES) * CORNER_BYTES;
    return address;
  }
}
