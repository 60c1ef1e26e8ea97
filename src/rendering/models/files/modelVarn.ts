// The newer model formats of the vintage edition, the ones with bone weights and depth offsets.
import type { Model } from "../model";
import { isComplex, ModelBlocks, readFlag } from "./modelBlocks";
import { decodeCompact, dropNeedlessTextures } from "./modelCompact";
import { decodeTyped, readCounts, readLengths, readPresence } from "./modelTyped";

const TYPE2_FOOTER_SIZE = 23;
const TYPE3_FOOTER_SIZE = 26;

const CUBE = 2;

export function decodeType2(data: Uint8Array): Model {
  const blocks = new ModelBlocks(data, TYPE2_FOOTER_SIZE);
  const model = decodeCompact(blocks, { skeletal: true, indexBits: 32 });
  decodeFaceZOffsets(model, data, blocks.pos, blocks.footerStart);
  dropNeedlessTextures(model);
  return model;
}

export function decodeType3(data: Uint8Array): Model {
  const blocks = new ModelBlocks(data, TYPE3_FOOTER_SIZE);
  const { footer } = blocks;
  const counts = readCounts(footer);
  const texturesCount = footer.readUByte();
  const hasFaceTypes = readFlag(footer);
  const presence = readPresence(footer);
  const hasWeights = readFlag(footer);
  const lengths = readLengths(footer);
  const model = decodeTyped(blocks, {
    ...counts,
    texturesCount,
    hasFaceTypes,
    ...presence,
    hasWeights,
    ...lengths,
    faceLabels: { coding: "byte" },
    vertexLabels: { coding: "byte", length: footer.readUShort() },
    indexBits: 32,
    readsComplexTextures: false,
  });
  skipComplexTextures(blocks, model.textureTypes);
  const hasMore = blocks.bytes(1)[0] !== 0;
  if (hasMore) blocks.advance(10);
  decodeFaceZOffsets(model, data, blocks.pos, blocks.footerStart);
  return model;
}

/** How complex textures lie on their faces, which this client doesn't draw. */
function skipComplexTextures(blocks: ModelBlocks, kinds: Int8Array | null): void {
  if (kinds === null) return;
  const complex = kinds.filter(isComplex).length;
  const cubes = kinds.filter((kind) => kind === CUBE).length;
  blocks.advance(11 * complex + 2 * cubes);
}

/** Takes the offsets between `at` and the footer, if a flag of 1 and one byte for each face are there. */
function decodeFaceZOffsets(model: Model, data: Uint8Array, at: number, footerPos: number): void {
  const start = at + 1;
  const end = start + model.trianglesCount;
  if (at >= footerPos || data[at] !== 1 || end > footerPos) return;
  model.faceZOffsets = new Int8Array(data.subarray(start, end));
}
