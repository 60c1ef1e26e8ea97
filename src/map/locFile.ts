// The loc file of a map square: all that stands on it, grouped by loc.
//
//   groups:      smart  how much higher the loc's id is than the last one, from -1; 0 ends the file
//     placements:  smart  how far on its place lies, plus 1, from 0; 0 ends the group
//                  byte   its type in the upper 6 bits, its quarter turns in the lower 2
//
// A place is the plane, x and y in 6 bits each. Only the squares of normal regions have places that lie
// too far on for one smart.
import { ByteBuf } from "../io/ByteBuf";
import { PLANE_COUNT } from "./sceneSize";

/** One loc on its square, in tiles. */
export interface LocPlacement {
  readonly id: number;
  readonly x: number;
  readonly y: number;
  readonly plane: number;
  readonly type: number;
  /** Quarter turns. */
  readonly rotation: number;
}

export class LocDecodeError extends Error {
  override readonly name = "LocDecodeError";
}

export const decodeLocs = (data: Uint8Array): LocPlacement[] => decodeLocList(data, false);

/** For the squares that an instanced region copies from. */
export const decodeInstancedLocs = (data: Uint8Array): LocPlacement[] => decodeLocList(data, true);

function decodeLocList(data: Uint8Array, instanced: boolean): LocPlacement[] {
  const buf = ByteBuf.wrap(data);
  const placements: LocPlacement[] = [];
  // Reads past the end give 0, so only the position tells that the file was cut off.
  const requireMore = (where: () => string) => {
    if (buf.pos > data.length) throw new LocDecodeError(`loc file ran out ${where()}`);
  };
  let id = -1;
  for (;;) {
    const idDelta = buf.readUSmartAccum();
    requireMore(() => `after ${placements.length} placements`);
    if (idDelta === 0) return placements;
    id += idDelta;
    let place = 0;
    for (;;) {
      const placeDelta = instanced ? buf.readUSmart() : buf.readUSmartAccum();
      requireMore(() => `inside object ${id}`);
      if (placeDelta === 0) break;
      place += placeDelta - 1;
      const settings = buf.readUByte();
      requireMore(() => `before object ${id}'s settings byte`);
      placements.push({
        id,
        x: (place >> 6) & 63,
        y: place & 63,
        plane: Math.min(place >> 12, PLANE_COUNT - 1),
        type: settings >> 2,
        rotation: settings & 3,
      });
    }
  }
}
