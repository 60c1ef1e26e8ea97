// Puts the faces of a model in the order in which they are painted: the farthest first, unless their
// priorities say otherwise.
//
// Depths are whole numbers, one row of faces for each, so sorting means counting.

/** How many depth rows a model may have. */
export const ROW_LIMIT = 19500;
const ROW_CAPACITY = 512;

const PRIORITIES = 12;
/** From this priority on, faces float: they go in between the others by their depth. */
const FLOATING = 10;

export class FaceSortAborted extends Error {
  override readonly name = "FaceSortAborted";
}

export class FaceOrder {
  /** The faces from first to last, as far as `count`. */
  drawOrder: Int32Array;
  count = 0;

  /** The depth rows of `drawOrder`. */
  private drawRows: Int32Array;
  /** The faces and rows that are sorted into the above. */
  private faces: Int32Array;
  private rows: Int32Array;
  private pushed = 0;

  /** By row: how many faces it has; later, where its next face goes. */
  private readonly rowCounts = new Int32Array(ROW_LIMIT);
  private rowLimit = 0;
  private readonly priorityCounts = new Int32Array(PRIORITIES);
  private readonly priorityEnds = new Int32Array(PRIORITIES);
  private readonly depthSums = new Int32Array(PRIORITIES);

  /** The arrays may be those that compiled code writes to. */
  constructor(
    capacity: number,
    drawOrder = new Int32Array(capacity),
    drawRows = new Int32Array(capacity),
  ) {
    this.drawOrder = drawOrder;
    this.drawRows = drawRows;
    this.faces = new Int32Array(capacity);
    this.rows = new Int32Array(capacity);
  }

  grow(capacity: number): void {
    this.drawOrder = new Int32Array(capacity);
    this.drawRows = new Int32Array(capacity);
    this.faces = new Int32Array(capacity);
    this.rows = new Int32Array(capacity);
  }

  /** Begins with a model whose faces lie in the rows below `rowLimit`. */
  begin(rowLimit: number): void {
    this.count = 0;
    this.pushed = 0;
    this.rowLimit = Math.min(rowLimit, ROW_LIMIT);
    this.rowCounts.fill(0, 0, this.rowLimit);
  }

  /** Adds a face in its depth row. Faces beyond the last row are left out. */
  push(row: number, face: number): void {
    if (row < 0 || row >= this.rowLimit) {
      if (row >= 0 && row < ROW_LIMIT) return;
      throw new FaceSortAborted(`face depth bucket ${row} is outside 0..${ROW_LIMIT - 1}`);
    }
    if (this.rowCounts[row] === ROW_CAPACITY) {
      throw new FaceSortAborted(`depth bucket ${row} holds more than ${ROW_CAPACITY} faces`);
    }
    this.rowCounts[row]++;
    this.faces[this.pushed] = face;
    this.rows[this.pushed++] = row;
  }

  /** Sorts what was pushed. Without priorities, only the depth counts. */
  sort(priorities: Int8Array | null, faceCount: number): void {
    this.placeByDepth();
    this.sortPlaced(this.pushed, isUniform(priorities, faceCount) ? null : priorities);
  }

  /**
   * Sorts faces that lie in `drawOrder` by depth, from the last row to the first: by priority, from 0 to
   * 9, and within each by depth. The faces of 10 and then of 11 go in between: before 0, 3 and 5 all that
   * lie farther than the faces of certain priorities do on average.
   */
  sortPlaced(count: number, priorities: Int8Array | null): void {
    this.pushed = count;
    if (priorities !== null) this.sortByPriority(priorities);
    this.count = count;
  }

  private sortByPriority(priorities: Int8Array): void {
    this.countPriorities(priorities);
    const { drawOrder, faces, rows, priorityCounts, priorityEnds, pushed } = this;
    this.groupByPriority(priorities);
    let next = priorityEnds[FLOATING - 1];
    let placed = 0;
    for (let priority = 0; priority < FLOATING; priority++) {
      const depth = this.depthBefore(priority);
      while (next < pushed && rows[next] > depth) drawOrder[placed++] = faces[next++];
      const start = priorityEnds[priority] - priorityCounts[priority];
      for (let i = start; i < priorityEnds[priority]; i++) drawOrder[placed++] = faces[i];
    }
    while (next < pushed) drawOrder[placed++] = faces[next++];
  }

  /** From the last row to the first; those of one row in the order in which they came. */
  private placeByDepth(): void {
    const { rowCounts, drawOrder, drawRows, faces, rows, pushed } = this;
    let start = 0;
    for (let row = this.rowLimit - 1; start < pushed; row--) {
      const inRow = rowCounts[row];
      rowCounts[row] = start;
      start += inRow;
    }
    for (let i = 0; i < pushed; i++) {
      const at = rowCounts[rows[i]]++;
      drawOrder[at] = faces[i];
      drawRows[at] = rows[i];
    }
  }

  private countPriorities(priorities: Int8Array): void {
    const { drawOrder, drawRows, priorityCounts, depthSums, pushed } = this;
    priorityCounts.fill(0);
    depthSums.fill(0);
    for (let i = 0; i < pushed; i++) {
      const priority = priorities[drawOrder[i]];
      if (priority < 0 || priority >= PRIORITIES) {
        throw new FaceSortAborted(
          `face ${drawOrder[i]} has priority ${priority}, outside 0..${PRIORITIES - 1}`,
        );
      }
      priorityCounts[priority]++;
      depthSums[priority] += drawRows[i];
    }
  }

  /** Sorts from `drawOrder` back into `faces`, where each priority then has a range of its own. */
  private groupByPriority(priorities: Int8Array): void {
    const { drawOrder, drawRows, faces, rows, priorityCounts, priorityEnds, pushed } = this;
    priorityEnds[0] = 0;
    for (let priority = 1; priority < PRIORITIES; priority++) {
      priorityEnds[priority] = priorityEnds[priority - 1] + priorityCounts[priority - 1];
    }
    for (let i = 0; i < pushed; i++) {
      const at = priorityEnds[priorities[drawOrder[i]]]++;
      faces[at] = drawOrder[i];
      rows[at] = drawRows[i];
    }
  }

  /** Floating faces that lie farther than this go before the faces of the priority. */
  private depthBefore(priority: number): number {
    if (priority === 0) return this.averageDepth(1, 2);
    if (priority === 3) return this.averageDepth(3, 4);
    if (priority === 5) return this.averageDepth(6, 8);
    return Number.POSITIVE_INFINITY;
  }

  private averageDepth(a: number, b: number): number {
    const { depthSums, priorityCounts } = this;
    const count = priorityCounts[a] + priorityCounts[b];
    return count === 0 ? 0 : ((depthSums[a] + depthSums[b]) / count) | 0;
  }
}

/** Most models have one priority for all faces, which leaves their order to the depth. */
export function isUniform(priorities: Int8Array | null, count: number): boolean {
  if (priorities === null) return true;
  const first = priorities[0];
  if (first < 0 || first >= PRIORITIES) return false;
  for (let face = 1; face < count; face++) if (priorities[face] !== first) return false;
  return true;
}
