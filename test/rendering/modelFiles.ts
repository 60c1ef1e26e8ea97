// Writes model files of all formats from plain lists of vertices, faces and texture triangles. A format is
// a list of columns and a list of footer fields here, written down apart from the decoders.
import { ByteWriter } from "../../sample/encode/ByteWriter";

export type Three = readonly [number, number, number];

export interface ModelContent {
  readonly vertices: readonly {
    readonly at: Three;
    readonly label?: number;
    readonly weights?: readonly (readonly [bone: number, scale: number])[];
  }[];
  readonly faces: readonly {
    readonly corners: Three;
    readonly colour?: number;
    /** The byte of the face's type, which older formats pack the texture triangle into. */
    readonly type?: number;
    readonly priority?: number;
    readonly alpha?: number;
    readonly label?: number;
    /** Newer formats: 1 + the texture, and 1 + the texture triangle. */
    readonly material?: number;
    readonly texture?: number;
  }[];
  readonly textures?: readonly { readonly kind?: number; readonly corners: Three }[];
  /** Of the whole model, where faces have none of their own. */
  readonly priority?: number;
  /** Replaces the strips made from the faces: their types and the steps between corners. */
  readonly strips?: { readonly types: readonly number[]; readonly steps: readonly number[] };
  /** Vintage formats: what lies in front of the footer. */
  readonly tail?: readonly number[];
}

interface Options {
  readonly version?: number;
  /** More bits for the footer's flags. */
  readonly flags?: number;
  /** Writes labels as smarts, in columns whose lengths the footer tells. */
  readonly smartLabels?: boolean;
  /** The number of attachments to faces; their bytes aren't written, as nothing reads them. */
  readonly attachments?: number;
}

// ── The formats. ──

type Field = (footer: ByteWriter, columns: Columns) => void;

/** The bytes of these columns, also where each byte is an entry. */
const length =
  (...names: ColumnName[]): Field =>
  (footer, columns) =>
    footer.short(names.reduce((sum, name) => sum + columns[name].length, 0));
const shortLength =
  (name: ColumnName): Field =>
  (footer, columns) =>
    footer.byte(columns[name].length);
const has =
  (name: ColumnName): Field =>
  (footer, columns) =>
    footer.flag(columns[name].length > 0);
const copy =
  (name: "priority" | "flags"): Field =>
  (footer, columns) =>
    footer.bytes(columns[name]);
const ending =
  (last: number): Field =>
  (footer) =>
    footer.byte(0xff).byte(last);

interface Format {
  readonly columns: readonly ColumnName[];
  readonly footer: readonly Field[];
}

// biome-ignore format: one line for each run of columns
const TYPE2: Format = {
  columns: [
    "axes", "strips", "priorities", "faceLabels", "faceTypes", "vertexLabels", "weights", "alphas",
    "steps", "colours", "corners", "x", "y", "z", "tail",
  ],
  footer: [
    length("axes"), length("strips"), shortLength("kinds"),
    has("faceTypes"), copy("priority"), has("alphas"), has("faceLabels"), has("vertexLabels"), has("weights"),
    length("x"), length("y"), length("z"), length("steps"), length("vertexLabels", "weights"),
    ending(0xfe),
  ],
};

// biome-ignore format: one line for each run of columns
const LEGACY: Format = {
  columns: [
    "axes", "strips", "priorities", "faceLabels", "faceTypes", "vertexLabels", "alphas",
    "steps", "colours", "corners", "x", "y", "z",
  ],
  footer: [
    length("axes"), length("strips"), shortLength("kinds"),
    has("faceTypes"), copy("priority"), has("alphas"), has("faceLabels"), has("vertexLabels"),
    length("x"), length("y"), length("z"), length("steps"),
  ],
};

// biome-ignore format: one line for each run of columns
const TYPE3: Format = {
  columns: [
    "kinds", "axes", "faceTypes", "strips", "priorities", "faceLabels", "vertexLabels", "weights", "alphas",
    "steps", "materials", "textureIndices", "colours", "x", "y", "z",
    "simpleCorners", "vintageMapping", "tail",
  ],
  footer: [
    length("axes"), length("strips"), shortLength("kinds"),
    has("faceTypes"), copy("priority"), has("alphas"), has("faceLabels"), has("materials"),
    has("vertexLabels"), has("weights"),
    length("x"), length("y"), length("z"), length("steps"), length("textureIndices"),
    length("vertexLabels", "weights"), ending(0xfd),
  ],
};

// biome-ignore format: one line for each run of columns
const NEW718: Format = {
  columns: [
    "kinds", "axes", "faceTypes", "strips", "priorities", "faceLabels", "vertexLabels", "alphas",
    "steps", "materials", "textureIndices", "colours", "x", "y", "z",
    "simpleCorners", "complexCorners", "mapping", "version",
  ],
  footer: [
    length("axes"), length("strips"), shortLength("kinds"), copy("flags"),
    copy("priority"), has("alphas"), has("faceLabels"), has("materials"), has("vertexLabels"),
    length("x"), length("y"), length("z"), length("steps"), length("textureIndices"), ending(0xff),
  ],
};

// biome-ignore format: one line for each run of columns
const HM3: Format = {
  columns: [
    "header", "kinds", "axes", "faceTypes", "strips", "priorities", "faceLabels", "vertexLabels", "alphas",
    "steps", "materials", "textureIndices", "colours", "x", "y", "z",
    "simpleCorners", "complexCorners", "mapping", "attachments",
  ],
  footer: [
    length("axes"), length("strips"), length("kinds"), copy("flags"),
    copy("priority"), has("alphas"), has("faceLabels"), has("materials"), has("vertexLabels"),
    length("x"), length("y"), length("z"), length("steps"), length("textureIndices"),
    length("vertexLabels"), length("faceLabels"),
  ],
};

export const type2File = (content: ModelContent) => write(TYPE2, columnsOf(content));
/** The formats legacy and old718 differ only in how they are read. */
export const legacyFile = (content: ModelContent) => write(LEGACY, columnsOf(content));
export const type3File = (content: ModelContent) =>
  write(TYPE3, columnsOf({ tail: [0], ...content }));
export const new718File = (
  content: ModelContent,
  options: Pick<Options, "version" | "flags"> = {},
) => write(NEW718, columnsOf(content, options));
export const hm3File = (content: ModelContent, options: Omit<Options, "flags"> = {}) =>
  write(HM3, columnsOf(content, { version: 1, ...options }));

function write(format: Format, columns: Columns): Uint8Array {
  const file = new ByteWriter();
  for (const name of format.columns) file.bytes(columns[name]);
  for (const field of format.footer) field(file, columns);
  return file.toBytes();
}

// ── The columns. ──

type Columns = ReturnType<typeof columnsOf>;
type ColumnName = keyof Columns;

const PER_FACE = 255;
const Flag = { FACE_TYPES: 1, VERSION: 8, SMART_LABELS: 16 | 32, ATTACHMENTS: 128 } as const;
const SMART_INDICES_VERSION = 16;

/** Every column of every format, byte by byte. One that no vertex or face has anything for is empty. */
function columnsOf(content: ModelContent, options: Options = {}) {
  const { vertices, faces, textures = [], priority = 0, tail = [] } = content;
  const { version = 0, smartLabels = false, attachments, flags = 0 } = options;
  const { types, steps } = content.strips ?? stripsOf(faces.map(({ corners }) => corners));
  const moves = vertices.map(({ at }, vertex) =>
    at.map((place, axis) => place - (vertices[vertex - 1]?.at[axis] ?? 0)),
  );
  const along = (axis: number) => column(moves, (move) => move[axis] || undefined, signedSmart);
  const label: Put = (file, value) => (smartLabels ? file.smart(value + 1) : file.byte(value));
  const index: Put = version >= SMART_INDICES_VERSION ? smart : byte;
  const hasWeights = vertices.some(({ weights }) => weights);
  const priorities = column(faces, (face) => face.priority, byte);
  const faceTypes = column(faces, (face) => face.type, byte);
  const simple = textures.filter(({ kind = 0 }) => kind === 0);
  const complex = textures.filter(({ kind = 0 }) => kind >= 1 && kind <= 3);
  const cubes = complex.filter(({ kind }) => kind === 2);
  const cornersOf = (triangles: typeof textures) =>
    column(
      triangles.flatMap(({ corners }) => corners),
      (corner) => corner,
      short,
    );
  const unread = (size: number) => new Array<number>(size).fill(0xaa);
  const mappingWidth = version < 14 ? 6 : version === 14 ? 7 : 9;

  return {
    header: [1, 99, version],
    version: version > 0 ? [version] : [],
    axes: moves.map(([x, y, z]) => (x && 1) | (y && 2) | (z && 4)),
    x: along(0),
    y: along(1),
    z: along(2),
    vertexLabels: column(vertices, (vertex) => vertex.label, label),
    weights: hasWeights
      ? vertices.flatMap(({ weights = [] }) => [weights.length, ...weights.flat()])
      : [],
    strips: types,
    steps: column(steps, (step) => step, signedSmart),
    colours: column(faces, ({ colour = 0 }) => colour, short),
    faceTypes,
    faceLabels: column(faces, (face) => face.label, label),
    alphas: column(faces, (face) => face.alpha, byte),
    priorities,
    priority: [priorities.length > 0 ? PER_FACE : priority & 255],
    materials: column(faces, (face) => face.material, short),
    textureIndices: column(faces, (face) => face.texture, index),
    kinds: textures.map(({ kind = 0 }) => kind & 255),
    corners: cornersOf(textures),
    simpleCorners: cornersOf(simple),
    complexCorners: cornersOf(complex),
    /** How complex textures lie on their faces; cubes have two bytes more. */
    mapping: unread((mappingWidth + 3) * complex.length + 2 * cubes.length),
    vintageMapping: unread(17 * complex.length + 2 * cubes.length),
    /** The last byte tells how far in front of the footer the number stands. */
    attachments: attachments === undefined ? [] : [0, attachments, 0, 0, 0, 0, 7],
    tail,
    flags: [
      flags |
        (faceTypes.length > 0 ? Flag.FACE_TYPES : 0) |
        (version > 0 ? Flag.VERSION : 0) |
        (smartLabels ? Flag.SMART_LABELS : 0) |
        (attachments === undefined ? 0 : Flag.ATTACHMENTS),
    ],
  } as const;
}

type Put = (file: ByteWriter, value: number) => ByteWriter;
const byte: Put = (file, value) => file.byte(value);
const short: Put = (file, value) => file.short(value);
const smart: Put = (file, value) => file.smart(value);
const signedSmart: Put = (file, value) => file.signedSmart(value);

/** The bytes of those values that there are. */
function column<T>(rows: readonly T[], pick: (row: T) => number | undefined, put: Put): number[] {
  const file = new ByteWriter();
  for (const row of rows) {
    const value = pick(row);
    if (value !== undefined) put(file, value);
  }
  return [...file.toBytes()];
}

/** Lets a face take over two corners of the one before it where the format has a way to say so. */
function stripsOf(faces: readonly Three[]): { types: number[]; steps: number[] } {
  const types: number[] = [];
  const steps: number[] = [];
  let [a, b, c] = [0, 0, 0];
  for (const [first, second, third] of faces) {
    let type = 1;
    if (first === a && second === c) type = 2;
    else if (first === c && second === b) type = 3;
    else if (first === b && second === a) type = 4;
    types.push(type);
    if (type === 1) steps.push(first - c, second - first, third - second);
    else steps.push(third - c);
    [a, b, c] = [first, second, third];
  }
  return { types, steps };
}
