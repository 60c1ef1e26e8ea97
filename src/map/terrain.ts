// The terrain file of a map square, 64 by 64 tiles on four planes. Each tile is a run of opcodes, some
// with an operand:
//
//   0       ends the tile, which lies a storey above the plane below; on plane 0 on rolling land
//   1       ends the tile, with its height above the plane below in a byte
//   2-49    overlay: 4 rotations of 12 shapes, then the id of the floor
//   50-81   render flags
//   82-     underlay
//
// Opcodes and overlay ids take one byte each in the older form, and two in the newer one.
import { ByteBuf } from "../io/ByteBuf";
import { proceduralHeight } from "./heightNoise";
import { isLegacyRegion, MapDataType } from "./mapIndex";
import { PLANE_COUNT } from "./sceneSize";
import { TerrainTiles } from "./TerrainTiles";

/** Tiles on each side of a map square. */
export const SQUARE_SIZE = 64;
const TILES = PLANE_COUNT * SQUARE_SIZE * SQUARE_SIZE;

const OP_HEIGHT_DEFAULT = 0;
const OP_HEIGHT = 1;
const OP_OVERLAY = 2;
const OP_RENDER_FLAGS = 50;
const OP_UNDERLAY = 82;

const STOREY_HEIGHT = 240;
const HEIGHT_STEP = 8;
/** In place of a height in steps. */
const NO_HEIGHT = -1;

const ROTATIONS = 4;

interface TerrainOptions {
  readonly regionId: number;
  readonly dataType: number;
  /** The world tile of the square's south-west corner. */
  readonly regionX: number;
  readonly regionY: number;
}

/** The tiles of a map square, by `TerrainSquare.at`. */
export class TerrainSquare extends TerrainTiles {
  readonly regionId: number;
  readonly dataType: number;

  constructor(regionId: number, dataType: number) {
    super(TILES);
    this.regionId = regionId;
    this.dataType = dataType;
  }

  static at(plane: number, x: number, y: number): number {
    return (plane * SQUARE_SIZE + x) * SQUARE_SIZE + y;
  }
}

export class TerrainDecodeError extends Error {
  override readonly name = "TerrainDecodeError";
}

export function decodeTerrain(data: Uint8Array, options: TerrainOptions): TerrainSquare {
  const { regionId, dataType, regionX, regionY } = options;
  const square = new TerrainSquare(regionId, dataType);
  const isLegacy = isLegacyRegion(regionId);
  const buf = ByteBuf.wrap(data);
  for (let plane = 0; plane < PLANE_COUNT; plane++) {
    for (let x = 0; x < SQUARE_SIZE; x++) {
      for (let y = 0; y < SQUARE_SIZE; y++) {
        const tile = TerrainSquare.at(plane, x, y);
        const steps = readTile(buf, square, tile, plane === 0, isLegacy);
        // Reads past the end give 0, which ends the tile.
        if (buf.pos > data.length) {
          const form = isLegacy ? "legacy, 1-byte opcodes" : "modern, 2-byte opcodes";
          throw new TerrainDecodeError(
            `terrain file ran out at plane ${plane} (${x}, ${y}) of region ${regionId} (decoded as ${form})`,
          );
        }
        const below = plane === 0 ? 0 : square.heights[TerrainSquare.at(plane - 1, x, y)];
        if (steps !== NO_HEIGHT) square.heights[tile] = below - steps * HEIGHT_STEP;
        else if (plane > 0) square.heights[tile] = below - STOREY_HEIGHT;
        else square.heights[tile] = proceduralHeight(x, y, regionX, regionY);
      }
    }
  }
  return square;
}

/** Reads a tile's floors and flags into the square; the answer is its height in steps, if it has one. */
function readTile(
  buf: ByteBuf,
  square: TerrainSquare,
  tile: number,
  isGround: boolean,
  isLegacy: boolean,
): number {
  for (;;) {
    const opcode = isLegacy ? buf.readUByte() : buf.readUShort();
    if (opcode === OP_HEIGHT_DEFAULT) return NO_HEIGHT;
    if (opcode === OP_HEIGHT) {
      const steps = buf.readUByte();
      return steps === 1 ? 0 : steps;
    }
    if (opcode >= OP_UNDERLAY) {
      square.underlays[tile] = opcode - OP_UNDERLAY + 1;
    } else if (opcode >= OP_RENDER_FLAGS) {
      square.renderFlags[tile] = opcode - OP_RENDER_FLAGS + 1;
    } else {
      const overlay = isLegacy ? buf.readByte() : buf.readShort();
      const shape = ((opcode - OP_OVERLAY) / ROTATIONS) | 0;
      square.overlays[tile] = overlay;
      square.overlayShapes[tile] = shape;
      square.overlayRotations[tile] = (opcode - OP_OVERLAY) % ROTATIONS;
      const mayBeSea = isGround && !isLegacy && shape === 0 && square.dataType === MapDataType.VARN;
      square.seaBlocked[tile] = mayBeSea && isSeaOverlay((overlay & 0xffff) - 1) ? 1 : 0;
    }
  }
}

const FIRST_SEA_OVERLAY = 441;
const LAST_SEA_OVERLAY = 624;

/** Of the vintage edition's floors; every third in the range is a shore that can be walked on. */
const isSeaOverlay = (overlayId: number): boolean =>
  overlayId >= FIRST_SEA_OVERLAY &&
  overlayId <= LAST_SEA_OVERLAY &&
  (overlayId - FIRST_SEA_OVERLAY) % 3 !== 1;
