// The copies of models' faces in a kernel's memory, which is all that its compiled code can read. They
// stay there from frame to frame: even models that move keep their faces.
import { FLAT_FACE, HIDDEN_FACE, type Model } from "../model";
import { isUniform } from "./FaceOrder";

/** What kernel/faces.ts reads: three corners and these flags, 16 bits each, and three colours. */
const IS_HIDDEN = 1;
const IS_FLAT = 2;
const IS_TEXTURED = 4;
const CORNER_BYTES = 8;
const COLOUR_BYTES = 12;

export interface CopiedFaces {
  /** The addresses of the corners with their flags, and of the colours. */
  readonly corners: number;
  readonly colours: number;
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
    const { trianglesCount, coloursX, coloursY, coloursZ } = model;
    if (faces.palette === palette || !coloursX || !coloursY || !coloursZ) return;
    const { colours } = this;
    let at = (faces.colours - this.start) / 4;
    for (let face = 0; face < trianglesCount; face++) {
      colours[at++] = palette[coloursX[face]];
      colours[at++] = palette[coloursY[face]];
      colours[at++] = palette[coloursZ[face]];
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
    const address = this.reserve(trianglesCount * (CORNER_BYTES + COLOUR_BYTES));
    if (address === 0) return UNUSABLE;

    const { corners } = this;
    let at = (address - this.start) / 2;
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
    }
    return {
      corners: address,
      colours: address + trianglesCount * CORNER_BYTES,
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
