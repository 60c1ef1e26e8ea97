// A model file in the oldest layout, which the client reads for the vintage edition's models and for
// body parts alike: columns of data for vertices and faces, then a footer with their lengths.
import { ByteWriter } from "./ByteWriter";

/** East, down and north, in units of 1/128 tile. */
export type Vertex = readonly [x: number, y: number, z: number];

export interface Face {
  /** Numbers of the vertices, in the order in which the client takes the face for its front. */
  readonly corners: readonly [number, number, number];
  /** Packed as `packColour` does. */
  readonly colour: number;
  /** Lit evenly. Other faces are shaded softly into those that share their vertices. */
  readonly flat?: boolean;
  /** Faces of a higher layer are drawn over those of lower ones, however far away they are. */
  readonly layer?: number;
  readonly texture?: FaceTexture;
}

/** Three vertices stretch the picture: its upper left, upper right and lower left corner. */
interface FaceTexture {
  readonly id: number;
  readonly corners: readonly [number, number, number];
}

export interface Mesh {
  readonly vertices: readonly Vertex[];
  readonly faces: readonly Face[];
  /** For each vertex the group that animations move it with; vertices beyond the list have none. */
  readonly groups?: readonly number[];
}

const ALL_AXES = 7;
const SEPARATE_FACE = 1;
const LAYER_OF_EACH_FACE = 255;
const NO_GROUP = 255;
const FLAT = 1;
const TEXTURED = 2;

export function encodeModel({ vertices, faces, groups = [] }: Mesh): Uint8Array {
  const flags = new ByteWriter();
  const deltas = [new ByteWriter(), new ByteWriter(), new ByteWriter()];
  let previous: Vertex = [0, 0, 0];
  for (const vertex of vertices) {
    const moved = vertex.map((place, axis) => place - previous[axis]);
    // The first vertex names every axis, since a file that begins with 1 counts as a newer format.
    const axes = flags.length > 0 ? movedAxes(moved) : ALL_AXES;
    flags.byte(axes);
    deltas.forEach((column, axis) => {
      if (axes & (1 << axis)) column.signedSmart(moved[axis]);
    });
    previous = vertex;
  }

  const textures = texturesOf(faces);
  const hasPaints = faces.some(({ flat, texture }) => flat || texture);
  const paints = new ByteWriter();
  const kinds = new ByteWriter();
  const corners = new ByteWriter();
  const layers = new ByteWriter();
  const colours = new ByteWriter();
  let last = 0;
  for (const face of faces) {
    kinds.byte(SEPARATE_FACE);
    layers.byte(face.layer ?? 0);
    colours.short(face.texture?.id ?? face.colour);
    if (hasPaints) paints.byte(paintOf(face, textures));
    for (const corner of face.corners) {
      if (corner >= vertices.length) throw new Error(`a face names vertex ${corner}`);
      corners.signedSmart(corner - last);
      last = corner;
    }
  }

  const groupOf = new ByteWriter();
  if (groups.length > 0) groupOf.bytes(vertices.map((_, at) => groups[at] ?? NO_GROUP));
  const pictures = new ByteWriter();
  for (const corner of textures.flat()) pictures.short(corner);

  const file = new ByteWriter();
  const columns = [flags, kinds, layers, paints, groupOf, corners, colours, pictures, ...deltas];
  for (const column of columns) file.bytes(column.toBytes());
  file.short(vertices.length).short(faces.length).byte(textures.length);
  file.byte(Math.min(paints.length, 1)).byte(LAYER_OF_EACH_FACE);
  file.byte(0).byte(0).byte(Math.min(groups.length, 1)); // no transparency, no groups of faces
  for (const column of [...deltas, corners]) file.short(column.length);
  return file.toBytes();
}

const movedAxes = (moved: readonly number[]) =>
  moved.reduce((axes, distance, axis) => (distance === 0 ? axes : axes | (1 << axis)), 0);

type Corners = FaceTexture["corners"];
const same = (a: Corners, b: Corners) => a.every((corner, at) => corner === b[at]);

/** The places of all textures, each once. */
const texturesOf = (faces: readonly Face[]): Corners[] =>
  faces
    .flatMap(({ texture }) => (texture ? [texture.corners] : []))
    .filter((corners, at, all) => all.findIndex((other) => same(other, corners)) === at);

const paintOf = ({ flat, texture }: Face, textures: readonly Corners[]): number =>
  (flat ? FLAT : 0) |
  (texture ? TEXTURED | (textures.findIndex((place) => same(place, texture.corners)) << 2) : 0);
