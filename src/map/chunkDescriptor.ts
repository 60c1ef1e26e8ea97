// One chunk of an instanced region: 8 by 8 tiles copied from somewhere else in the world. The server
// packs each into a word:
//
//   bits 24 and 25  source plane
//   bits 14 to 23   source chunk x
//   bits  3 to 13   source chunk y
//   bits  1 and 2   quarter turns
import { regionId } from "./mapIndex";

export interface ChunkDescriptor {
  readonly sourcePlane: number;
  /** In chunks of the whole world. */
  readonly sourceChunkX: number;
  readonly sourceChunkY: number;
  readonly rotation: number;
}

/** The word of a chunk that isn't there. */
export const NO_CHUNK = -1;

const CHUNKS_PER_SQUARE_SHIFT = 3;

export function decodeChunkDescriptor(packed: number): ChunkDescriptor | null {
  if (packed === NO_CHUNK) return null;
  return {
    sourcePlane: (packed >> 24) & 0x3,
    sourceChunkX: (packed >> 14) & 0x3ff,
    sourceChunkY: (packed >> 3) & 0x7ff,
    rotation: (packed >> 1) & 0x3,
  };
}

/** The id of the map square that the chunk is copied from. */
export const chunkSourceRegion = (chunk: ChunkDescriptor): number =>
  regionId(
    chunk.sourceChunkX >> CHUNKS_PER_SQUARE_SHIFT,
    chunk.sourceChunkY >> CHUNKS_PER_SQUARE_SHIFT,
  );
