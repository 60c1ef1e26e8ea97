// The newer family of model formats: type3, new718 and hm3. Texture triangles are of several kinds, and
// a face names its texture apart from its colour.
import type { ByteBuf } from "../../../io/ByteBuf";
import { emptyModel, type Model } from "../model";
import {
  isComplex,
  type LabelCoding,
  type ModelBlocks,
  readFaces,
  readFlag,
  readLabels,
  readPriorities,
  readTextureTriangles,
  readVertices,
  readWeights,
} from "./modelBlocks";

/** Bits of the flags in the footers of new718 and hm3. */
export const TypedFlag = {
  FACE_TYPES: 1,
  VERSION: 8,
  EXTENDED_VERTEX_LABELS: 16,
  EXTENDED_FACE_LABELS: 32,
  ATTACHMENTS: 128,
} as const;

const STRIP_TYPE = 7;

export const NULLABLE_BYTES: LabelBlock = { coding: "nullableByte" };

/** The runs of fields that all footers of this family have in common. */
interface Counts {
  readonly verticesCount: number;
  readonly trianglesCount: number;
}
interface Presence {
  readonly priority: number;
  readonly hasAlpha: boolean;
  readonly hasFaceLabels: boolean;
  readonly hasMaterials: boolean;
  readonly hasVertexLabels: boolean;
}
interface Lengths {
  readonly deltaXLength: number;
  readonly deltaYLength: number;
  readonly deltaZLength: number;
  readonly faceDataLength: number;
  readonly textureIndicesLength: number;
}

interface LabelBlock {
  readonly coding: LabelCoding;
  /** In bytes. Without it the block has a byte for each label, if there are any. */
  readonly length?: number;
}

/** What a footer tells about the blocks in front of it. */
interface TypedLayout extends Counts, Presence, Lengths {
  readonly texturesCount: number;
  readonly hasFaceTypes: boolean;
  readonly faceLabels: LabelBlock;
  readonly vertexLabels: LabelBlock;
  readonly hasWeights?: boolean;
  readonly hasAttachments?: boolean;
  /** The types of strips are in the low bits, below flags. */
  readonly hasStripFlags?: boolean;
  readonly smartTextureIndices?: boolean;
  readonly indexBits: 16 | 32;
  readonly readsComplexTextures: boolean;
}

export const readCounts = (footer: ByteBuf): Counts => ({
  verticesCount: footer.readUShort(),
  trianglesCount: footer.readUShort(),
});

export const readPresence = (footer: ByteBuf): Presence => ({
  priority: footer.readUByte(),
  hasAlpha: readFlag(footer),
  hasFaceLabels: readFlag(footer),
  hasMaterials: readFlag(footer),
  hasVertexLabels: readFlag(footer),
});

export const readLengths = (footer: ByteBuf): Lengths => ({
  deltaXLength: footer.readUShort(),
  deltaYLength: footer.readUShort(),
  deltaZLength: footer.readUShort(),
  faceDataLength: footer.readUShort(),
  textureIndicesLength: footer.readUShort(),
});

/** Reads the blocks up to the corners of the texture triangles; what follows is left to the caller. */
export function decodeTyped(blocks: ModelBlocks, layout: TypedLayout): Model {
  const { verticesCount, trianglesCount, texturesCount } = layout;
  const { hasFaceLabels, hasVertexLabels, faceLabels, vertexLabels } = layout;
  const model = emptyModel();
  model.verticesCount = verticesCount;
  model.trianglesCount = trianglesCount;
  model.texturesCount = texturesCount;

  const textureTypes = new Int8Array(blocks.bytes(texturesCount));
  const axes = blocks.bytes(verticesCount);
  if (layout.hasFaceTypes) {
    model.drawType = new Int32Array(new Int8Array(blocks.bytes(trianglesCount)));
  }
  const strips = blocks.bytes(trianglesCount);
  const stripTypes = layout.hasStripFlags ? strips.map((strip) => strip & STRIP_TYPE) : strips;
  readPriorities(model, blocks, layout.priority);
  const ownFaceLabels = hasFaceLabels ? trianglesCount : 0;
  const labelsOfFaces = blocks.cursor(faceLabels.length ?? ownFaceLabels);
  if (hasFaceLabels) {
    model.faceLabels = readLabels(labelsOfFaces, trianglesCount, faceLabels.coding);
  }
  const ownVertexLabels = hasVertexLabels ? verticesCount : 0;
  const labelsOfVertices = blocks.cursor(vertexLabels.length ?? ownVertexLabels);
  if (hasVertexLabels) {
    model.vertexLabels = readLabels(labelsOfVertices, verticesCount, vertexLabels.coding);
  }
  if (layout.hasWeights) model.skeletal = readWeights(labelsOfVertices, verticesCount);
  if (layout.hasAlpha) model.triangleAlpha = new Int8Array(blocks.bytes(trianglesCount));
  readFaces(model, stripTypes, blocks.cursor(layout.faceDataLength), layout.indexBits);
  if (layout.hasMaterials) model.materials = blocks.shorts(trianglesCount).map((id) => id - 1);
  const textureIndices = blocks.cursor(layout.textureIndicesLength);
  if (model.materials !== null && (texturesCount > 0 || layout.hasAttachments)) {
    const smart = layout.smartTextureIndices ?? false;
    model.textures = readTextureIndices(textureIndices, model.materials, smart);
  }
  model.colours = blocks.shorts(trianglesCount);
  readVertices(
    model,
    axes,
    blocks.cursor(layout.deltaXLength),
    blocks.cursor(layout.deltaYLength),
    blocks.cursor(layout.deltaZLength),
  );
  if (texturesCount > 0) {
    model.textureTypes = textureTypes;
    const simple = blocks.cursor(6 * textureTypes.filter((kind) => kind === 0).length);
    const complex = blocks.cursor(6 * textureTypes.filter(isComplex).length);
    readTextureTriangles(model, textureTypes, simple, layout.readsComplexTextures ? complex : null);
  }
  blocks.finish();
  return model;
}

/** For each textured face 1 + the texture triangle; 0 lets the face map itself. */
function readTextureIndices(indices: ByteBuf, materials: Int16Array, smart: boolean): Int8Array {
  const textures = new Int8Array(materials.length).fill(-1);
  for (let face = 0; face < textures.length; face++) {
    if (materials[face] === -1) continue;
    textures[face] = smart ? indices.readUSmartSub() : indices.readUByte() - 1;
  }
  return textures;
}

/** Brings the coordinates of formats that store them four times as large to the client's units. */
export function quarterSize({ verticesX, verticesY, verticesZ }: Model): void {
  for (const axis of [verticesX, verticesY, verticesZ]) {
    for (let vertex = 0; vertex < axis.length; vertex++) axis[vertex] = (axis[vertex] + 7) >> 2;
  }
}
