// The round windows of the compass and the minimap, read off the picture that frames them: for each
// of its rows, where the transparent span begins and how long it is.
import type { PaletteSprite } from "../rendering/sprites/paletteSprite";
import { ClientLoadError } from "./ClientLoadError";

interface EdgeMask {
  readonly start: Int32Array;
  readonly length: Int32Array;
}

export interface EdgeMasks {
  readonly compass: EdgeMask;
  readonly minimap: EdgeMask;
}

/** The start of a row that has no transparent pixel; its length is then below zero. */
const MASK_UNSET = 999;

const COMPASS_MASK_ROWS = 33;
const COMPASS_MASK_COLUMNS = 34;

const MINIMAP_MASK_ROWS = 158;
const MINIMAP_MASK_FIRST_ROW = 3;
const MINIMAP_MASK_LAST_ROW = 160;
const MINIMAP_MASK_FIRST_COLUMN = 20;
const MINIMAP_MASK_LAST_COLUMN = 172;
/** The compass lies in the top left corner, up to this row and column; the minimap ends there. */
const MINIMAP_MASK_CORNER = 34;
/** The length of a row that is open from its first column to the end of the scan, and its stand-in. */
const MINIMAP_EMPTY_ROW = -20;
const MINIMAP_FULL_ROW_LENGTH = 154;

/** Both masks; a picture too small for the compass leaves them all zero. */
export function edgeMasks(mapBack: PaletteSprite): EdgeMasks {
  try {
    return { compass: compassEdgeMask(mapBack), minimap: minimapEdgeMask(mapBack) };
  } catch (error) {
    if (!(error instanceof ClientLoadError)) throw error;
    return { compass: newMask(COMPASS_MASK_ROWS), minimap: newMask(MINIMAP_MASK_ROWS) };
  }
}

export function compassEdgeMask({ pixels, width }: PaletteSprite): EdgeMask {
  const mask = newMask(COMPASS_MASK_ROWS);
  for (let row = 0; row < COMPASS_MASK_ROWS; row++) {
    writeSpan(mask, row, 0, COMPASS_MASK_COLUMNS, (column) => {
      const index = column + row * width;
      if (index >= pixels.length) {
        throw new ClientLoadError(
          `mapback is ${pixels.length} pixels; the compass mask reads index ${index}`,
        );
      }
      return pixels[index] === 0;
    });
  }
  return mask;
}

/** Starts are counted from the scan's first column. */
export function minimapEdgeMask({ pixels, width }: PaletteSprite): EdgeMask {
  const mask = newMask(MINIMAP_MASK_ROWS);
  for (let row = MINIMAP_MASK_FIRST_ROW; row < MINIMAP_MASK_LAST_ROW; row++) {
    const slot = row - MINIMAP_MASK_FIRST_ROW;
    // Pixels past the picture's end are neither open nor closed.
    const inPicture = Math.min(MINIMAP_MASK_LAST_COLUMN, pixels.length - row * width);
    writeSpan(mask, slot, MINIMAP_MASK_FIRST_COLUMN, inPicture, (column) => {
      const inCorner = column <= MINIMAP_MASK_CORNER && row <= MINIMAP_MASK_CORNER;
      return pixels[column + row * width] === 0 && !inCorner;
    });
    mask.start[slot] -= MINIMAP_MASK_FIRST_COLUMN;
    if (mask.length[slot] === MINIMAP_EMPTY_ROW) mask.length[slot] = MINIMAP_FULL_ROW_LENGTH;
  }
  return mask;
}

const newMask = (rows: number): EdgeMask => ({
  start: new Int32Array(rows),
  length: new Int32Array(rows),
});

/** Writes the first open span between two columns; one that doesn't close there ends at column 0. */
function writeSpan(
  mask: EdgeMask,
  slot: number,
  firstColumn: number,
  endColumn: number,
  isOpen: (column: number) => boolean,
): void {
  let start = MASK_UNSET;
  let end = 0;
  for (let column = firstColumn; column < endColumn; column++) {
    if (isOpen(column)) {
      if (start === MASK_UNSET) start = column;
    } else if (start !== MASK_UNSET) {
      end = column;
      break;
    }
  }
  mask.start[slot] = start;
  mask.length[slot] = end - start;
}
