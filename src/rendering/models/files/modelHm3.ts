// The model format of the newest edition: that of new718 with a header, more room in its footer and
// attachments to faces, which this client doesn't draw.
import { type Model, ModelError } from "../model";
import { ModelBlocks } from "./modelBlocks";
import {
  decodeTyped,
  NULLABLE_BYTES,
  quarterSize,
  readCounts,
  readLengths,
  readPresence,
  TypedFlag,
} from "./modelTyped";

const HEADER_SIZE = 3;
const FOOTER_SIZE = 26;
const MARKER = 1;

const SMART_TEXTURE_INDICES_VERSION = 16;

/** This edition's number of an animation group that the other editions call by another one. */
const LABEL_HERE = 41;
const LABEL_ELSEWHERE = 29;

export function decode876(data: Uint8Array): Model {
  const marker = data[0];
  if (marker !== MARKER) throw new ModelError(`expected an HM3 marker of 1, got ${marker}`);
  const version = data[2];
  const blocks = new ModelBlocks(data, FOOTER_SIZE, HEADER_SIZE);
  const { footer } = blocks;
  const counts = readCounts(footer);
  const texturesCount = footer.readUShort();
  const flags = footer.readUByte();
  const presence = readPresence(footer);
  const lengths = readLengths(footer);
  const vertexLabelsLength = footer.readUShort();
  const faceLabelsLength = footer.readUShort();
  const model = decodeTyped(blocks, {
    ...counts,
    texturesCount,
    hasFaceTypes: (flags & TypedFlag.FACE_TYPES) !== 0,
    ...presence,
    ...lengths,
    faceLabels:
      flags & TypedFlag.EXTENDED_FACE_LABELS
        ? { coding: "smart", length: faceLabelsLength }
        : NULLABLE_BYTES,
    vertexLabels:
      flags & TypedFlag.EXTENDED_VERTEX_LABELS
        ? { coding: "smart", length: vertexLabelsLength }
        : NULLABLE_BYTES,
    hasAttachments: (flags & TypedFlag.ATTACHMENTS) !== 0 && hasAttachments(blocks),
    hasStripFlags: true,
    smartTextureIndices: version >= SMART_TEXTURE_INDICES_VERSION,
    indexBits: 16,
    readsComplexTextures: true,
  });
  const labels = model.vertexLabels;
  labels?.forEach((label, vertex) => {
    if (label === LABEL_HERE) labels[vertex] = LABEL_ELSEWHERE;
  });
  quarterSize(model);
  return model;
}

/** The byte in front of the footer tells how far in front of it the number of attachments is. */
function hasAttachments(blocks: ModelBlocks): boolean {
  const distance = blocks.beforeFooter(1).readByte();
  return blocks.beforeFooter(distance).readUShort() > 0;
}
