import { faceAt, flagsOf, IS_HIDDEN, offsetOf } from "./faces";

/** How many depth rows a model may have, and each of them faces. */
const ROW_LIMIT: i32 = 19500;
const ROW_CAPACITY: i32 = 512;

/**
 * Finds the faces that show their front and sorts them by depth, from the last row to the first: the
 * compiled twin of `translateToScreen` in `ModelProjector` and of `push` and `placeByDepth` in
 * `FaceOrder`. `view` is what `project` has written. Answers how many faces there are, or -1 for a
 * model that can't be sorted.
 */
export function order(
  faces: usize,
  count: i32,
  view: usize,
  stride: usize,
  lastX: i32,
  rowLimit: i32,
  originRow: i32,
  reduce: usize,
  restrictEdges: usize,
  rowCounts: usize,
  pushed: usize,
  drawOrder: usize,
  drawRows: usize,
): i32 {
  const x = view;
  const y = view + stride;
  const z = view + 2 * stride;
  memory.fill(rowCounts, 0, (<usize>rowLimit) << 2);
  let end = pushed;
  for (let face = 0; face < count; face++) {
    const corners = faceAt(faces, face);
    if (flagsOf(corners) & IS_HIDDEN) continue;
    const a = offsetOf(corners, 0);
    const b = offsetOf(corners, 1);
    const c = offsetOf(corners, 2);
    const xa = load<i32>(x + a);
    const xb = load<i32>(x + b);
    const xc = load<i32>(x + c);
    const ya = load<i32>(y + a);
    const yb = load<i32>(y + b);
    const yc = load<i32>(y + c);
    if ((xa - xb) * (yc - yb) - (ya - yb) * (xc - xb) <= 0) continue;
    const leaves = min(xa, min(xb, xc)) < 0 || max(xa, max(xb, xc)) > lastX;
    store<u8>(reduce + face, 0);
    store<u8>(restrictEdges + face, <u8>leaves);

    const depths = load<i32>(z + a) + load<i32>(z + b) + load<i32>(z + c);
    const row = depths / 3 + originRow;
    if (row < 0 || row >= ROW_LIMIT) return -1;
    if (row >= rowLimit) continue;
    const inRow = rowCounts + ((<usize>row) << 2);
    const before = load<i32>(inRow);
    if (before === ROW_CAPACITY) return -1;
    store<i32>(inRow, before + 1);
    store<u32>(end, (row << 16) | face);
    end += 4;
  }

  const sorted = <i32>((end - pushed) >> 2);
  let start = 0;
  for (let row = rowLimit - 1; start < sorted; row--) {
    const inRow = rowCounts + ((<usize>row) << 2);
    const faces = load<i32>(inRow);
    store<i32>(inRow, start);
    start += faces;
  }
  for (let next = pushed; next < end; next += 4) {
    const face = load<u32>(next);
    const row = face >> 16;
    const inRow = rowCounts + ((<usize>row) << 2);
    const at = load<i32>(inRow);
    store<i32>(inRow, at + 1);
    store<u32>(drawOrder + ((<usize>at) << 2), face & 0xffff);
    store<u32>(drawRows + ((<usize>at) << 2), row);
  }
  return sorted;
}
