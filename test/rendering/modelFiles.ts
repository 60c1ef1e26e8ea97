// Writes model files of all formats from plain lists of vertices, faces and texture triangles.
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

const PER_FACE = 255;

export function type2File(content: ModelContent): Uint8Array {
  return compactFile(content, true);
}

/** The formats legacy and old718 differ only in how they are read. */
export function legacyFile(content: ModelContent): Uint8Array {
  return compactFile(content, false);
}

function compactFile(content: ModelContent, isType2: boolean): Uint8Array {
  const { faces, textures = [] } = content;
  const columns = columnsOf(content);
  const { x, y, z, steps, labels, weights } = columns;
  const corners = new ByteWriter();
  for (const texture of textures) for (const corner of texture.corners) corners.short(corner);
  const labelBlock = isType2 ? [...labels, ...weights] : labels;
  const file = new ByteWriter()
    .bytes(columns.axes)
    .bytes(columns.types)
    .bytes(columns.priorities)
    .bytes(columns.faceLabels)
    .bytes(columns.faceTypes)
    .bytes(labelBlock)
    .bytes(columns.alphas)
    .bytes(steps)
    .bytes(columns.colours)
    .bytes(corners.toBytes())
    .bytes(x)
    .bytes(y)
    .bytes(z)
    .bytes(content.tail ?? []);
  file.short(content.vertices.length).short(faces.length).byte(textures.length);
  file.byte(flag(columns.faceTypes)).byte(columns.priority).byte(flag(columns.alphas));
  file.byte(flag(columns.faceLabels)).byte(flag(labels));
  if (isType2) file.byte(flag(weights));
  for (const column of [x, y, z, steps]) file.short(column.length);
  if (isType2) file.short(labelBlock.length).bytes([0xff, 0xfe]);
  return file.toBytes();
}

export function type3File(content: ModelContent): Uint8Array {
  const columns = columnsOf(content);
  const { labels, weights } = columns;
  const file = typedBlocks(content, [...labels, ...weights], columns.faceLabels, [6, 6, 2, 1, 2]);
  file.bytes(content.tail ?? [0]);
  file.short(content.vertices.length).short(content.faces.length);
  file.byte(content.textures?.length ?? 0).byte(flag(columns.faceTypes));
  typedFlags(file, content);
  file.byte(flag(weights));
  typedLengths(file, content);
  return file
    .short(labels.length + weights.length)
    .bytes([0xff, 0xfd])
    .toBytes();
}

export function new718File(
  content: ModelContent,
  { version = 0, flags = 0 }: { version?: number; flags?: number } = {},
): Uint8Array {
  const { labels, faceLabels, faceTypes } = columnsOf(content);
  const file = typedBlocks(content, labels, faceLabels, complexSizes(version));
  if (version > 0) file.byte(version);
  file.short(content.vertices.length).short(content.faces.length);
  file.byte(content.textures?.length ?? 0);
  file.byte(flags | flag(faceTypes) | (version > 0 ? 8 : 0));
  typedFlags(file, content);
  typedLengths(file, content);
  return file.bytes([0xff, 0xff]).toBytes();
}

export interface Hm3Options {
  readonly version?: number;
  /** Writes labels as smarts, in blocks whose lengths the footer tells. */
  readonly smartLabels?: boolean;
  /** The number of attachments to faces; their bytes aren't written, as nothing reads them. */
  readonly attachments?: number;
}

export function hm3File(
  content: ModelContent,
  { version = 1, smartLabels = false, attachments }: Hm3Options = {},
): Uint8Array {
  const columns = columnsOf(content);
  const asSmarts = (values: readonly (number | undefined)[]) => {
    const smarts = new ByteWriter();
    for (const value of values) if (value !== undefined) smarts.smart(value + 1);
    return [...smarts.toBytes()];
  };
  const labels = smartLabels
    ? asSmarts(content.vertices.map((vertex) => vertex.label))
    : columns.labels;
  const faceLabels = smartLabels
    ? asSmarts(content.faces.map((face) => face.label))
    : columns.faceLabels;
  const file = new ByteWriter().bytes([1, 99, version]);
  file.bytes(
    typedBlocks(content, labels, faceLabels, complexSizes(version), version >= 16).toBytes(),
  );
  if (attachments !== undefined) file.short(attachments).short(0).short(0).byte(7);
  file.short(content.vertices.length).short(content.faces.length);
  file.short(content.textures?.length ?? 0);
  const extended = smartLabels ? 16 | 32 : 0;
  file.byte(flag(columns.faceTypes) | extended | (attachments !== undefined ? 128 : 0));
  typedFlags(file, content);
  typedLengths(file, content, version >= 16);
  return file.short(labels.length).short(faceLabels.length).toBytes();
}

/** Bytes of the blocks behind the corners, per complex texture; a cube has two more in the last. */
function complexSizes(version: number): number[] {
  return [6, version < 14 ? 6 : version === 14 ? 7 : 9, 1, 1, 1];
}

/** What the newer formats have between header and tail. */
function typedBlocks(
  content: ModelContent,
  vertexLabels: readonly number[],
  faceLabels: readonly number[],
  complexSize: readonly number[],
  smartTextures = false,
): ByteWriter {
  const { textures = [] } = content;
  const columns = columnsOf(content);
  const file = new ByteWriter().bytes(textures.map(({ kind = 0 }) => kind & 255));
  file.bytes(columns.axes).bytes(columns.faceTypes).bytes(columns.types).bytes(columns.priorities);
  file.bytes(faceLabels).bytes(vertexLabels).bytes(columns.alphas).bytes(columns.steps);
  file.bytes(columns.materials).bytes(textureIndices(content, smartTextures));
  file.bytes(columns.colours).bytes(columns.x).bytes(columns.y).bytes(columns.z);
  const simple = textures.filter(({ kind = 0 }) => kind === 0);
  const complex = textures.filter(({ kind = 0 }) => kind >= 1 && kind <= 3);
  const cubes = complex.filter(({ kind }) => kind === 2);
  for (const { corners } of simple) for (const corner of corners) file.short(corner);
  for (const { corners } of complex) for (const corner of corners) file.short(corner);
  const mapping = complexSize.slice(1).reduce((sum, size) => sum + size * complex.length, 0);
  return file.bytes(new Array(mapping + 2 * cubes.length).fill(0xaa));
}

function typedFlags(file: ByteWriter, content: ModelContent): void {
  const { priority, alphas, faceLabels, materials, labels } = columnsOf(content);
  file.byte(priority);
  for (const column of [alphas, faceLabels, materials, labels]) file.byte(flag(column));
}

function typedLengths(file: ByteWriter, content: ModelContent, smartTextures = false): void {
  const { x, y, z, steps } = columnsOf(content);
  const indices = textureIndices(content, smartTextures);
  for (const column of [x, y, z, steps, indices]) file.short(column.length);
}

function textureIndices({ faces }: ModelContent, smart: boolean): number[] {
  const indices = new ByteWriter();
  for (const { texture } of faces) {
    if (texture === undefined) continue;
    if (smart) indices.smart(texture);
    else indices.byte(texture);
  }
  return [...indices.toBytes()];
}

const flag = (column: ArrayLike<number>): number => (column.length > 0 ? 1 : 0);

/** The columns that all formats write alike; one that no vertex or face fills is empty. */
function columnsOf({ vertices, faces, priority = 0, strips }: ModelContent) {
  const present = (values: readonly (number | undefined)[]) =>
    values.flatMap((value) => (value === undefined ? [] : [value & 255]));
  const shorts = (values: readonly (number | undefined)[]) =>
    values.flatMap((value) => (value === undefined ? [] : [(value >> 8) & 255, value & 255]));
  const smarts = (values: readonly number[]) => {
    const bytes = new ByteWriter();
    for (const value of values) bytes.signedSmart(value);
    return [...bytes.toBytes()];
  };

  const moves = vertices.map(({ at }, i) =>
    at.map((place, axis) => place - (vertices[i - 1]?.at[axis] ?? 0)),
  );
  const along = (axis: number) => smarts(moves.map((move) => move[axis]).filter((move) => move));
  const { types, steps } = strips ?? stripsOf(faces.map((face) => face.corners));
  const priorities = present(faces.map((face) => face.priority));
  const weighted = vertices.some((vertex) => vertex.weights !== undefined);
  return {
    axes: moves.map(([x, y, z]) => (x ? 1 : 0) | (y ? 2 : 0) | (z ? 4 : 0)),
    x: along(0),
    y: along(1),
    z: along(2),
    labels: present(vertices.map((vertex) => vertex.label)),
    weights: weighted
      ? vertices.flatMap(({ weights = [] }) => [weights.length, ...weights.flat()])
      : [],
    types,
    steps: smarts(steps),
    priorities,
    priority: priorities.length > 0 ? PER_FACE : priority & 255,
    alphas: present(faces.map((face) => face.alpha)),
    faceLabels: present(faces.map((face) => face.label)),
    faceTypes: present(faces.map((face) => face.type)),
    colours: shorts(faces.map((face) => face.colour ?? 0)),
    materials: shorts(faces.map((face) => face.material)),
  };
}

/** Chains each face to the one before it wherever two corners allow it. */
function stripsOf(corners: readonly Three[]): { types: number[]; steps: number[] } {
  const types: number[] = [];
  const steps: number[] = [];
  let [a, b, c] = [0, 0, 0];
  for (const [x, y, z] of corners) {
    const chained = [
      [a, c],
      [c, b],
      [b, a],
    ].findIndex(([first, second]) => x === first && y === second);
    types.push(chained < 0 ? 1 : chained + 2);
    steps.push(...(chained < 0 ? [x - c, y - x, z - y] : [z - c]));
    [a, b, c] = [x, y, z];
  }
  return { types, steps };
}
