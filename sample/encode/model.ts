// Model files: columns of data for vertices and faces, then a footer with their lengths. Every edition has
// columns in an order of its own, and the newer ones end with a mark.
import { ByteWriter } from "./ByteWriter";

/** East, down and north, in units of 1/128 tile. */
export type Vertex = readonly [x: number, y: number, z: number];

type Corners = readonly [number, number, number];

export interface Face {
  /** Numbers of the vertices, in the order in which the client takes the face for its front. */
  readonly corners: Corners;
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
  readonly corners: Corners;
}

/** How strongly a bone moves a vertex, up to 255. */
export type Pull = readonly [bone: number, strength: number];

export interface Mesh {
  readonly vertices: readonly Vertex[];
  readonly faces: readonly Face[];
  /** For each vertex the group that animations move it with; vertices beyond the list have none. */
  readonly groups?: readonly number[];
  /** For each vertex the bones that move it; only the vintage edition's newer layouts have room for them. */
  readonly pulls?: readonly (readonly Pull[])[];
  /** All faces are of this group, by which animations make them fade; only where there are bones. */
  readonly fades?: number;
}

const ALL_AXES = 7;
const LAYER_OF_EACH_FACE = 255;
const NO_GROUP = 255;
const FLAT = 1;
const TEXTURED = 2;
/** Of a face whose colour is that of its picture. */
const PICTURED = 127;

/** The oldest layout, without a mark: of the vintage edition and of the middle one alike. */
export function encodeModel(mesh: Mesh): Uint8Array {
  const { flags, deltas, strips, corners, layers, groups } = columnsOf(mesh);
  const { paints, colours, pictures, count } = olderPaint(mesh);
  return join(
    [flags, strips, layers, paints, groups, corners, colours, pictures, ...deltas],
    footer(mesh)
      .byte(count)
      .bytes([has(paints), LAYER_OF_EACH_FACE, 0, 0, has(groups)])
      .bytes(lengths(...deltas, corners)),
  );
}

/** The vintage edition's layout for models with bones. */
export function encodeBonedModel(mesh: Mesh): Uint8Array {
  const { flags, deltas, strips, corners, layers, groups } = columnsOf(mesh);
  const { paints, colours, pictures, count } = olderPaint(mesh);
  const { fades, clear, pulls } = skinOf(mesh);
  const labels = new ByteWriter().bytes(groups.toBytes()).bytes(pulls.toBytes());
  return join(
    [flags, strips, layers, fades, paints, labels, clear, corners, colours, pictures, ...deltas],
    footer(mesh)
      .byte(count)
      .bytes([has(paints), LAYER_OF_EACH_FACE, has(clear), has(fades), has(groups), has(pulls)])
      .bytes(lengths(...deltas, corners, labels))
      .short(0xfffe),
  );
}

/** The same with pictures apart from colours. */
export function encodePicturedModel(mesh: Mesh): Uint8Array {
  const { flags, deltas, strips, corners, layers, groups } = columnsOf(mesh);
  const { kinds, flats, colours, materials, places, pictures } = newerPaint(mesh);
  const { fades, clear, pulls } = skinOf(mesh);
  const labels = new ByteWriter().bytes(groups.toBytes()).bytes(pulls.toBytes());
  const nothingMore = new ByteWriter().byte(0);
  return join(
    [
      ...[kinds, flags, flats, strips, layers, fades, labels, clear, corners],
      ...[materials, places, colours, ...deltas, pictures, nothingMore],
    ],
    footer(mesh)
      .byte(kinds.length)
      .bytes([has(flats), LAYER_OF_EACH_FACE, has(clear), has(fades)])
      .bytes([has(materials), has(groups), has(pulls)])
      .bytes(lengths(...deltas, corners, places, labels))
      .short(0xfffd),
  );
}

/** The middle edition's newer layout. The client leaves out most of its pictures. */
export function encodeMiddleModel(mesh: Mesh): Uint8Array {
  const { columns, lengths, has } = newestColumns(mesh);
  return join(
    columns,
    footer(mesh)
      .byte(has.kinds)
      .bytes([has.flats, LAYER_OF_EACH_FACE, 0, 0, has.materials, has.groups])
      .bytes(lengths)
      .short(0xffff),
  );
}

const FIRST_BYTE = 1;
const VERSION = 13;

/** The newest edition's layout, which is four times as fine. */
export function encodeNewestModel({ vertices, ...mesh }: Mesh): Uint8Array {
  // The client rounds up to the next whole unit and adds one more.
  const fine = vertices.map(([x, y, z]): Vertex => [4 * x - 4, 4 * y - 4, 4 * z - 4]);
  const { columns, lengths, has } = newestColumns({ vertices: fine, ...mesh });
  return join(
    [new ByteWriter().bytes([FIRST_BYTE, 0, VERSION]), ...columns],
    footer({ vertices, ...mesh })
      .short(has.kinds)
      .bytes([has.flats, LAYER_OF_EACH_FACE, 0, 0, has.materials, has.groups])
      .bytes(lengths)
      .short(0) // no longer numbers for groups, neither of vertices
      .short(0), // nor of faces
  );
}

function newestColumns(mesh: Mesh) {
  const { flags, deltas, strips, corners, layers, groups } = columnsOf(mesh);
  const { kinds, flats, colours, materials, places, pictures } = newerPaint(mesh);
  return {
    columns: [
      ...[kinds, flags, flats, strips, layers, groups, corners],
      ...[materials, places, colours, ...deltas, pictures],
    ],
    lengths: lengths(...deltas, corners, places),
    has: {
      kinds: kinds.length,
      flats: has(flats),
      materials: has(materials),
      groups: has(groups),
    },
  };
}

// ── What the layouts are made of ──

const join = (columns: readonly ByteWriter[], footer: ByteWriter): Uint8Array => {
  const file = new ByteWriter();
  for (const column of [...columns, footer]) file.bytes(column.toBytes());
  return file.toBytes();
};

const footer = ({ vertices, faces }: Pick<Mesh, "vertices" | "faces">) =>
  new ByteWriter().short(vertices.length).short(faces.length);

const has = (column: ByteWriter): number => Math.min(column.length, 1);

const lengths = (...columns: readonly ByteWriter[]): Uint8Array => {
  const list = new ByteWriter();
  for (const { length } of columns) list.short(length);
  return list.toBytes();
};

function columnsOf({ vertices, faces, groups: listed = [] }: Mesh) {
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

  const strips = new ByteWriter();
  const corners = new ByteWriter();
  let last: Corners = [0, 0, 0];
  for (const face of faces) {
    const stray = face.corners.find((corner) => corner >= vertices.length);
    if (stray !== undefined) throw new Error(`a face names vertex ${stray}`);
    const { kind, corners: turned } = continued(last, face.corners);
    strips.byte(kind);
    let from = last[2];
    for (const corner of kind === SEPARATE ? turned : turned.slice(2)) {
      corners.signedSmart(corner - from);
      from = corner;
    }
    last = turned;
  }

  const layers = new ByteWriter().bytes(faces.map(({ layer = 0 }) => layer));
  const groups = new ByteWriter();
  if (listed.length > 0) groups.bytes(vertices.map((_, at) => listed[at] ?? NO_GROUP));
  return { flags, deltas, strips, corners, layers, groups };
}

const movedAxes = (moved: readonly number[]) =>
  moved.reduce((axes, distance, axis) => (distance === 0 ? axes : axes | (1 << axis)), 0);

const SEPARATE = 1;

/** A face that shares an edge with the last one names only its third corner. */
function continued([a, b, c]: Corners, face: Corners): { kind: number; corners: Corners } {
  const shared = [
    [a, c],
    [c, b],
    [b, a],
  ];
  for (const turn of [0, 1, 2]) {
    const corners: Corners = [face[turn], face[(turn + 1) % 3], face[(turn + 2) % 3]];
    const edge = shared.findIndex(([from, to]) => from === corners[0] && to === corners[1]);
    if (edge >= 0) return { kind: SEPARATE + 1 + edge, corners };
  }
  return { kind: SEPARATE, corners: face };
}

/** Bones, and how faces fade: for that they need to be transparent, if only a little. */
function skinOf({ vertices, faces, pulls: listed, fades: group }: Mesh) {
  const pulls = new ByteWriter();
  if (listed) {
    for (const at of vertices.keys()) {
      const bones = listed[at] ?? [];
      pulls.byte(bones.length).bytes(bones.flat());
    }
  }
  const [fades, clear] = [new ByteWriter(), new ByteWriter()];
  if (group !== undefined) {
    fades.bytes(faces.map(() => group));
    clear.bytes(faces.map(() => 0));
  }
  return { pulls, fades, clear };
}

// ── Colours and pictures ──

/** The older way: one byte says how a face is painted, and its picture takes the place of its colour. */
function olderPaint({ faces }: Mesh) {
  const stretched = texturesOf(faces);
  const paints = new ByteWriter();
  if (faces.some(({ flat, texture }) => flat || texture)) {
    paints.bytes(faces.map((face) => paintOf(face, stretched)));
  }
  const colours = new ByteWriter();
  for (const { texture, colour } of faces) colours.short(texture?.id ?? colour);
  return { paints, colours, pictures: cornersOf(stretched), count: stretched.length };
}

function newerPaint({ faces }: Mesh) {
  const stretched = texturesOf(faces);
  const flats = new ByteWriter();
  if (faces.some(({ flat }) => flat)) flats.bytes(faces.map(({ flat }) => (flat ? FLAT : 0)));
  const [colours, materials, places] = [new ByteWriter(), new ByteWriter(), new ByteWriter()];
  for (const { texture, colour } of faces) {
    colours.short(texture ? PICTURED : colour);
    if (stretched.length > 0) materials.short(texture ? texture.id + 1 : 0);
    if (texture) places.byte(placeOf(texture, stretched) + 1);
  }
  // Pictures that lie flat on three corners are of kind 0.
  const kinds = new ByteWriter().bytes(stretched.map(() => 0));
  return { kinds, flats, colours, materials, places, pictures: cornersOf(stretched) };
}

const same = (a: Corners, b: Corners) => a.every((corner, at) => corner === b[at]);

/** The places of all textures, each once. */
const texturesOf = (faces: readonly Face[]): Corners[] =>
  faces
    .flatMap(({ texture }) => (texture ? [texture.corners] : []))
    .filter((corners, at, all) => all.findIndex((other) => same(other, corners)) === at);

const placeOf = ({ corners }: FaceTexture, textures: readonly Corners[]): number =>
  textures.findIndex((place) => same(place, corners));

const paintOf = ({ flat, texture }: Face, textures: readonly Corners[]): number =>
  (flat ? FLAT : 0) | (texture ? TEXTURED | (placeOf(texture, textures) << 2) : 0);

function cornersOf(textures: readonly Corners[]): ByteWriter {
  const column = new ByteWriter();
  for (const corner of textures.flat()) column.short(corner);
  return column;
}
