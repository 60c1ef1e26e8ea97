// The oldest model format of the vintage edition.
import type { Model } from "../model";
import { ModelBlocks } from "./modelBlocks";
import { decodeCompact } from "./modelCompact";

const LEGACY_FOOTER_SIZE = 18;

export function decodeLegacy(data: Uint8Array): Model {
  const blocks = new ModelBlocks(data, LEGACY_FOOTER_SIZE);
  const model = decodeCompact(blocks, { skeletal: false, indexBits: 32 });
  // Vertex numbers are summed up in full, and only the results are shorts.
  model.trianglesX = Int32Array.from(new Int16Array(model.trianglesX));
  model.trianglesY = Int32Array.from(new Int16Array(model.trianglesY));
  model.trianglesZ = Int32Array.from(new Int16Array(model.trianglesZ));
  return model;
}
