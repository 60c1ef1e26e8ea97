// The model formats of the middle editions.
import { type Model, ModelError } from "../model";
import { ModelBlocks } from "./modelBlocks";
import { decodeCompact, dropNeedlessTextures } from "./modelCompact";
import {
  decodeTyped,
  NULLABLE_BYTES,
  quarterSize,
  readCounts,
  readLengths,
  readPresence,
  TypedFlag,
} from "./modelTyped";

const NEW718_FOOTER_SIZE = 23;
/**
 * Six values of two bytes (two counts, four lengths) and six single bytes, as `decodeCompact`
 * reads them.
 */
const OLD718_FOOTER_SIZE = 18;

export function decodeNew718(data: Uint8Array): Model {
  const blocks = new ModelBlocks(data, NEW718_FOOTER_SIZE);
  const { footer } = blocks;
  // Each read moves the footer's cursor on, so the order of these calls is the file's layout;
  // `readLengths` comes last, within the literal below.
  const counts = readCounts(footer);
  const texturesCount = footer.readUByte();
  const flags = footer.readUByte();
  const presence = readPresence(footer);
  if (
    (presence.hasVertexLabels && flags & TypedFlag.EXTENDED_VERTEX_LABELS) ||
    (presence.hasFaceLabels && flags & TypedFlag.EXTENDED_FACE_LABELS)
  ) {
    // This footer has no room for the lengths of such blocks, so what follows them can't be found.
    throw new ModelError("extended labels in a model format that can't hold them");
  }
  const model = decodeTyped(blocks, {
    ...counts,
    texturesCount,
    hasFaceTypes: (flags & TypedFlag.FACE_TYPES) !== 0,
    ...presence,
    ...readLengths(footer),
    faceLabels: NULLABLE_BYTES,
    vertexLabels: NULLABLE_BYTES,
    indexBits: 16,
    readsComplexTextures: true,
  });
  if (flags & TypedFlag.VERSION) quarterSize(model);
  return model;
}

/** `switchHands` moves the model to the animation groups of the other hand. */
export function decodeOld718(data: Uint8Array, switchHands = false): Model {
  const blocks = new ModelBlocks(data, OLD718_FOOTER_SIZE);
  // Without `skeletal` no weights are read, and a vertex label of 255 becomes -1.
  const model = decodeCompact(blocks, { skeletal: false, indexBits: 16 });
  // `decodeCompact` reads no particle ids; zeros make `renderParticles` pass over every vertex.
  model.verticesParticle = new Int32Array(model.verticesCount);
  if (switchHands) {
    model.vertexLabels = model.vertexLabels?.map(switchHandsVertexLabel) ?? null;
    model.faceLabels = model.faceLabels?.map(switchHandsFaceLabel) ?? null;
  }
  // Needs the decoded corners: a face on vertices 4, 5, 6 whose texture triangle is also 4, 5, 6
  // gets -1 in `textures`. Throws if a face names a triangle in a model without any.
  dropNeedlessTextures(model);
  return model;
}

/**
 * Labels 161 and 163 have counterparts of their own; whatever else comes in ends up in group 50.
 */
function switchHandsVertexLabel(label: number): number {
  if (label === 161) return 196;
  if (label === 163) return 200;
  return 50;
}

function switchHandsFaceLabel(label: number): number {
  return label === 55 ? 64 : 29;
}
