// The packets that move the scene over the world. A normal region is a block of whole map squares around
// a centre; an instanced one is put together from chunks of 8 by 8 tiles copied from anywhere.
import { vmHashSetOrder } from "../../core/vmHashSet";
import type { ByteBuf } from "../../io/ByteBuf";
import { chunkSourceRegion, decodeChunkDescriptor, NO_CHUNK } from "../../map/chunkDescriptor";
import { regionId, regionSquareX, regionSquareY } from "../../map/mapIndex";
import { CHUNK_TILES, PLANE_COUNT, SCENE_CHUNKS } from "../../map/sceneSize";
import type { SceneTilePosition } from "../World";

export const RegionOp = {
  LOAD: 73,
  CONSTRUCT: 241,
  CLEAR_ZONE: 64,
  PLANE: 86,
  DESTINATION: 78,
} as const;

/** From the scene's centre to its first and its last chunk. */
const RADIUS_CHUNKS = 6;
const CHUNKS_PER_SQUARE = 8;
const DESCRIPTOR_BITS = 26;
/** A square's data type and the four words of its key. */
const SQUARE_BLOCK_BYTES = 17;

interface RegionSquare {
  readonly regionId: number;
  readonly squareX: number;
  readonly squareY: number;
  /** The edition of its map data. */
  readonly dataType: number;
  /** The key of its loc file. */
  readonly keys: readonly number[];
}

export interface RegionLoad {
  readonly opcode: number;
  /** The scene's centre in chunks. */
  readonly regionX: number;
  readonly regionY: number;
  /** The world tile of scene tile (0, 0). */
  readonly baseX: number;
  readonly baseY: number;
  /** The width of the positions of new NPCs in their update. */
  readonly npcViewBits: number;
  readonly squares: readonly RegionSquare[];
  /** An instanced region's chunk descriptors by `chunkIndex`; null for a normal region. */
  readonly chunks: Int32Array | null;
}

export class RegionUpdateError extends Error {
  override readonly name = "RegionUpdateError";
}

export const chunkIndex = (plane: number, x: number, y: number): number =>
  (plane * SCENE_CHUNKS + x) * SCENE_CHUNKS + y;

/** Reads either region packet. */
export function decodeRegionLoad(buf: ByteBuf, opcode: number): RegionLoad {
  const isInstanced = opcode === RegionOp.CONSTRUCT;
  const regionX = isInstanced ? buf.readUShort() : buf.readUShortAdd();
  const regionY = buf.readUShort();
  const npcViewBits = buf.readUByte();
  const chunks = isInstanced ? readChunks(buf) : null;
  const blocks = countBlocks(buf.capacity - buf.pos);
  const ids = chunks === null ? gridSquareIds(regionX, regionY) : dynamicSquareIds(chunks);
  return {
    opcode,
    regionX,
    regionY,
    baseX: (regionX - RADIUS_CHUNKS) * CHUNK_TILES,
    baseY: (regionY - RADIUS_CHUNKS) * CHUNK_TILES,
    npcViewBits,
    squares: readSquares(buf, blocks, ids),
    chunks,
  };
}

/** A bit for each chunk, and behind each set one its descriptor. */
function readChunks(buf: ByteBuf): Int32Array {
  const chunks = new Int32Array(PLANE_COUNT * SCENE_CHUNKS * SCENE_CHUNKS);
  buf.initBitAccess();
  for (let i = 0; i < chunks.length; i++) {
    chunks[i] = buf.readBits(1) === 1 ? buf.readBits(DESCRIPTOR_BITS) : NO_CHUNK;
  }
  buf.finishBitAccess();
  return chunks;
}

function countBlocks(remaining: number): number {
  if (remaining < 0 || remaining % SQUARE_BLOCK_BYTES !== 0) {
    throw new RegionUpdateError(
      `${remaining} bytes of key blocks is not a multiple of ${SQUARE_BLOCK_BYTES}`,
    );
  }
  return remaining / SQUARE_BLOCK_BYTES;
}

/** A block for each square, in the order of their ids. There may be fewer of them, or more. */
function readSquares(buf: ByteBuf, blocks: number, ids: readonly number[]): RegionSquare[] {
  const squares: RegionSquare[] = [];
  for (let block = 0; block < blocks; block++) {
    const dataType = buf.readUByte();
    const keys = [buf.readInt(), buf.readInt(), buf.readInt(), buf.readInt()];
    const id = ids[block];
    if (id === undefined) continue;
    const squareX = regionSquareX(id) & 0xff;
    squares.push({ regionId: id, squareX, squareY: regionSquareY(id), dataType, keys });
  }
  return squares;
}

/** The map squares that a normal region touches, column by column. */
export function gridSquareIds(regionX: number, regionY: number): number[] {
  const squareOf = (chunk: number) => Math.trunc(chunk / CHUNKS_PER_SQUARE);
  const ids: number[] = [];
  for (let x = squareOf(regionX - RADIUS_CHUNKS); x <= squareOf(regionX + RADIUS_CHUNKS); x++) {
    for (let y = squareOf(regionY - RADIUS_CHUNKS); y <= squareOf(regionY + RADIUS_CHUNKS); y++) {
      ids.push(regionId(x, y));
    }
  }
  return ids;
}

/** The map squares that an instanced region copies from, in the order in which the server keeps them. */
function dynamicSquareIds(chunks: Int32Array): number[] {
  const sources: number[] = [];
  for (const packed of chunks) {
    const chunk = decodeChunkDescriptor(packed);
    if (chunk !== null) sources.push(chunkSourceRegion(chunk));
  }
  return vmHashSetOrder(sources);
}

/** The plane that the packet names, or the current one if there is no such plane. */
export function decodePlane(buf: ByteBuf, current: number): number {
  const plane = buf.readUByte();
  return plane < PLANE_COUNT ? plane : current;
}

/** The tile that the local player is walking to. Nobody gets to the scene's corner: it stands for none. */
export function decodeDestination(buf: ByteBuf): SceneTilePosition | null {
  const x = buf.readUByte();
  const y = buf.readUByte();
  return x === 0 && y === 0 ? null : { x, y };
}

/** The first tile of the zone to clear. */
export function decodeClearZone(buf: ByteBuf): { zoneX: number; zoneY: number } {
  return { zoneX: buf.readUByteNeg(), zoneY: buf.readUByteSub() };
}
