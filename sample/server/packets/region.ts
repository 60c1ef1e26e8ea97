// The packets that move the scene over the world and load its map.
import { BitWriter } from "../../encode/BitWriter";
import type { ByteWriter } from "../../encode/ByteWriter";
import type { Key } from "../../encode/xtea";
import { fields, fixed, type GamePacket, large, small, type Tile } from "./packet";

/** Which of the three maps of the world a square comes from. */
export const EDITION = { vintage: 0, middle: 1, late: 2 } as const;

/** A map square's key tells how to read the things placed there; four zeros: they aren't encrypted. */
export interface Square {
  readonly key: Key;
  readonly edition?: number;
}

/** How many bits tell where a new NPC stands, counted from the player. */
export const NPC_DISTANCE_BITS = 5;

function writeSquares(body: ByteWriter, squares: readonly Square[]): ByteWriter {
  for (const { key, edition = EDITION.vintage } of squares) {
    body.byte(edition);
    for (const word of key) body.int(word);
  }
  return body;
}

/**
 * Moves the scene around a centre given in chunks of 8 tiles. Names each of its map squares, column
 * by column.
 */
export function loadRegion(
  centre: Tile,
  squares: readonly Square[],
  npcDistanceBits = NPC_DISTANCE_BITS,
): GamePacket {
  const body = fields().shortAdd(centre.x).short(centre.y).byte(npcDistanceBits);
  return small(73, writeSquares(body, squares));
}

/** A chunk of 8 x 8 tiles that is copied from elsewhere in the world, and may be turned. */
export interface CopiedChunk {
  /** In chunks of the scene. */
  readonly to: Tile & { readonly plane: number };
  /** In chunks of the world. */
  readonly from: Tile & { readonly plane: number };
  readonly quarterTurns?: number;
}

const PLANES = 4;
const SCENE_CHUNKS = 13;
const CHUNKS_PER_SQUARE = 8;

/** Moves the scene to a place that is put together from copied chunks. */
export function buildRegion(
  centre: Tile,
  chunks: readonly CopiedChunk[],
  squareAt: (x: number, y: number) => Square,
  npcDistanceBits = NPC_DISTANCE_BITS,
): GamePacket {
  const layout = new BitWriter();
  const sources: number[] = [];
  for (let plane = 0; plane < PLANES; plane++) {
    for (let x = 0; x < SCENE_CHUNKS; x++) {
      for (let y = 0; y < SCENE_CHUNKS; y++) {
        const chunk = chunks.find(({ to }) => to.plane === plane && to.x === x && to.y === y);
        layout.flag(chunk !== undefined);
        if (chunk === undefined) continue;
        const { from, quarterTurns = 0 } = chunk;
        layout.write(2, from.plane).write(10, from.x).write(11, from.y);
        layout.write(2, quarterTurns).write(1, 0);
        const [squareX, squareY] = [from.x, from.y].map((at) => Math.floor(at / CHUNKS_PER_SQUARE));
        sources.push(squareX * 256 + squareY);
      }
    }
  }
  const body = fields().short(centre.x).short(centre.y).byte(npcDistanceBits);
  const squares = asClientsList(sources).map((id) => squareAt(id >> 8, id & 255));
  return large(241, writeSquares(body.bytes(layout.toBytes()), squares));
}

/**
 * Clients collect the squares in a hash set and expect the keys in the order in which it lists them:
 * by the low bits of their numbers, as many as the set's size asks for, then as they came.
 */
function asClientsList(squares: readonly number[]): number[] {
  const different = [...new Set(squares)];
  let buckets = 16;
  while (different.length > buckets * 0.75) buckets *= 2;
  return different.sort((a, b) => (a % buckets) - (b % buckets));
}

export const changePlane = (plane: number): GamePacket => fixed(86, fields().byte(plane));

/** Marks where the player is going. */
export const markDestination = ({ x, y }: Tile): GamePacket => fixed(78, fields().byte(x).byte(y));
export const noDestination = (): GamePacket => markDestination({ x: 0, y: 0 });
