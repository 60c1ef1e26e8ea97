// The land as a map shows it: large patches of one kind, found by looking at three tiles at once.
import { FLOOR, SOIL } from "./floors";
import { groundAt } from "./ground";
import type { Area } from "./Place";
import { LAND } from "./places";

/**
 * Samples the ground in cells of three by three tiles, gives each its commonest kind, and joins
 * equal cells into rectangles, starting from the south-west. Cells are blanked once a rectangle
 * takes them, so none is used twice. Tiles whose floor or soil is in neither table have no kind
 * and yield no patch.
 */
const CELL = 3;
const CELLS = LAND / CELL;

export type Kind = "water" | "shore" | "woods" | "heath" | "rock" | "road" | "square" | "field";

const OF_FLOOR: Readonly<Record<number, Kind>> = {
  [FLOOR.gravel]: "road",
  [FLOOR.field]: "field",
  [FLOOR.water]: "water",
  [FLOOR.cobbles]: "square",
  [FLOOR.flagstones]: "square",
};
const OF_SOIL: Readonly<Record<number, Kind>> = {
  [SOIL.woodland]: "woods",
  [SOIL.shore]: "shore",
  [SOIL.heath]: "heath",
  [SOIL.rock]: "rock",
};

export interface Patch {
  readonly kind: Kind;
  /** In tiles. */
  readonly area: Area;
}

/** Meadows are what is left between the patches. */
export function patches(): Patch[] {
  // Row by row from the south, 64 cells to a row: index 130 is column 2, row 2.
  const cells = Array.from({ length: CELLS * CELLS }, (_, at) =>
    kindAt(at % CELLS, Math.floor(at / CELLS)),
  );
  const found: Patch[] = [];
  cells.forEach((kind, at) => {
    // What a patch has taken in is gone.
    if (kind === undefined || cells[at] === undefined) return;
    const [x, y] = [at % CELLS, Math.floor(at / CELLS)];
    // Without the check of the column, a patch at the eastern edge would run on into the next row.
    const isFree = (column: number, row: number) =>
      column < CELLS && row < CELLS && cells[row * CELLS + column] === kind;
    let width = 1;
    while (isFree(x + width, y)) width++;
    const columns = Array.from({ length: width }, (_, column) => x + column);
    let depth = 1;
    // The width is settled first, so only whole rows are added and the patch stays a rectangle.
    while (columns.every((column) => isFree(column, y + depth))) depth++;
    for (let row = y; row < y + depth; row++) {
      for (const column of columns) cells[row * CELLS + column] = undefined;
    }
    const [west, south] = [x * CELL, y * CELL];
    found.push({
      kind,
      area: { x: west, y: south, width: width * CELL, depth: depth * CELL },
    });
  });
  return found;
}

/** What most of a cell's tiles are. */
function kindAt(column: number, row: number): Kind | undefined {
  const counts = new Map<Kind | undefined, number>();
  for (let tile = 0; tile < CELL * CELL; tile++) {
    const x = column * CELL + (tile % CELL);
    const ground = groundAt(0, x, row * CELL + Math.floor(tile / CELL));
    // A floor hides the soil beneath it.
    const kind = ground?.overlay
      ? OF_FLOOR[ground.overlay.floor]
      : OF_SOIL[ground?.underlay ?? SOIL.meadow];
    counts.set(kind, (counts.get(kind) ?? 0) + 1);
  }
  // Sorting is stable, so a tie goes to the kind met first.
  return [...counts].sort(([, a], [, b]) => b - a)[0][0];
}
