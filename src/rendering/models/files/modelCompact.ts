// The older family of model formats: type2, old718 and legacy. A byte for each face says whether it is
// flat and, for a textured one, which texture triangle maps it; the texture then takes the colour's
// place.
import { emptyModel, type Model, ModelError } from "../model";
import {
  type ModelBlocks,
  readFaces,
  readFlag,
  readLabels,
  readPriorities,
  readTextureTriangles,
  readVertices,
  readWeights,
} from "./modelBlocks";

const FLAT = 1;
const TEXTURED = 2;
/** What stands in `colours` for a textured face. */
const TEXTURED_COLOUR = 127;
const OWN_CORNERS = -1;

interface CompactFormat {
  /** The vertices may have bone weights, and 255 is a vertex label like any other. */
  readonly skeletal: boolean;
  readonly indexBits: 16 | 32;
}

/** Reads all blocks but what type2 has behind them. */
export function decodeCompact(blocks: ModelBlocks, format: CompactFormat): Model {
  const { footer } = blocks;
  const verticesCount = footer.readUShort();
  const trianglesCount = footer.readUShort();
  const texturesCount = footer.readUByte();
  const hasFaceTypes = readFlag(footer);
  const priority = footer.readUByte();
  const hasAlpha = readFlag(footer);
  const hasFaceLabels = readFlag(footer);
  const hasVertexLabels = readFlag(footer);
  const hasWeights = format.skeletal && readFlag(footer);
  const deltaXLength = footer.readUShort();
  const deltaYLength = footer.readUShort();
  const deltaZLength = footer.readUShort();
  const faceDataLength = footer.readUShort();
  const ownLabelsLength = hasVertexLabels ? verticesCount : 0;
  const labelsLength = format.skeletal ? footer.readUShort() : ownLabelsLength;

  const model = emptyModel();
  model.verticesCount = verticesCount;
  model.trianglesCount = trianglesCount;
  model.texturesCount = texturesCount;

  const axes = blocks.bytes(verticesCount);
  const strips = blocks.bytes(trianglesCount);
  readPriorities(model, blocks, priority);
  if (hasFaceLabels) model.faceLabels = new Int32Array(blocks.bytes(trianglesCount));
  const faceTypes = hasFaceTypes ? blocks.bytes(trianglesCount) : null;
  const labels = blocks.cursor(labelsLength);
  if (hasVertexLabels) {
    const coding = format.skeletal ? "byte" : "nullableByte";
    model.vertexLabels = readLabels(labels, verticesCount, coding);
  }
  if (hasWeights) model.skeletal = readWeights(labels, verticesCount);
  if (hasAlpha) model.triangleAlpha = new Int8Array(blocks.bytes(trianglesCount));
  readFaces(model, strips, blocks.cursor(faceDataLength), format.indexBits);
  model.colours = blocks.shorts(trianglesCount);
  if (faceTypes !== null) readFaceTypes(model, model.colours, faceTypes);
  if (texturesCount > 0) {
    model.textureTypes = new Int8Array(texturesCount);
    readTextureTriangles(model, model.textureTypes, blocks.cursor(6 * texturesCount), null);
  }
  readVertices(
    model,
    axes,
    blocks.cursor(deltaXLength),
    blocks.cursor(deltaYLength),
    // The last block of most formats: its length matters only to what may follow.
    blocks.cursor(format.skeletal ? deltaZLength : 0),
  );
  blocks.finish();
  return model;
}

function readFaceTypes(model: Model, colours: Int16Array, faceTypes: Uint8Array): void {
  const count = faceTypes.length;
  const drawType = new Int32Array(count);
  const textures = new Int8Array(count).fill(OWN_CORNERS);
  const materials = new Int16Array(count).fill(-1);
  for (let face = 0; face < count; face++) {
    const type = faceTypes[face];
    drawType[face] = type & FLAT;
    if ((type & TEXTURED) === 0) continue;
    textures[face] = type >> 2;
    materials[face] = colours[face];
    colours[face] = TEXTURED_COLOUR;
  }
  model.drawType = drawType;
  model.textures = textures;
  model.materials = materials;
}

/** Lets faces that their texture triangle equals map themselves, and drops arrays that say nothing. */
export function dropNeedlessTextures(model: Model): void {
  const { textures, materials, drawType } = model;
  if (textures === null) return;
  for (let face = 0; face < model.trianglesCount; face++) {
    if (textures[face] !== OWN_CORNERS && isOwnTriangle(model, face, textures[face])) {
      textures[face] = OWN_CORNERS;
    }
  }
  if (textures.every((texture) => texture === OWN_CORNERS)) model.textures = null;
  if (materials?.every((material) => material === -1)) model.materials = null;
  if (drawType?.every((type) => type === 0)) model.drawType = null;
}

function isOwnTriangle(model: Model, face: number, texture: number): boolean {
  const { texturesX, texturesY, texturesZ } = model;
  if (texturesX === null || texturesY === null || texturesZ === null) {
    throw new ModelError(`face ${face} has a texture, but the model has no texture triangles`);
  }
  // A triangle that the file doesn't have counts as (0, 0, 0).
  return (
    model.trianglesX[face] === (texturesX[texture] & 0xffff) &&
    model.trianglesY[face] === (texturesY[texture] & 0xffff) &&
    model.trianglesZ[face] === (texturesZ[texture] & 0xffff)
  );
}
