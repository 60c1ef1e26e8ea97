// The order in which a growing hash set hands out integers. The server sends the keys of an instanced
// region's map squares in that order, so the client has to arrive at the same one.

const INITIAL_CAPACITY = 16;
const LOAD_FACTOR = 0.75;
/** A bucket of this many entries turns into a tree, once the table is large enough. */
const TREE_BIN_ENTRIES = 9;
const TREE_BIN_MIN_CAPACITY = 64;

/** A bucket would become a tree, and a tree's order is not modelled here. */
export class VmHashOrderError extends Error {
  override readonly name = "VmHashOrderError";
}

/** The distinct values in the iteration order of a hash set that received them in list order. */
export function vmHashSetOrder(values: readonly number[]): number[] {
  let buckets = emptyBuckets(INITIAL_CAPACITY);
  let count = 0;
  for (const value of values) {
    const bucket = buckets[vmHashSpread(value) & (buckets.length - 1)] as number[];
    if (bucket.includes(value)) continue;
    bucket.push(value);
    if (bucket.length >= TREE_BIN_ENTRIES) {
      if (buckets.length >= TREE_BIN_MIN_CAPACITY) {
        throw new VmHashOrderError(
          `bucket of ${bucket.length} at capacity ${buckets.length} would become a tree bin, whose iteration order this does not model`,
        );
      }
      buckets = grow(buckets);
    }
    count++;
    if (count > buckets.length * LOAD_FACTOR) buckets = grow(buckets);
  }
  return buckets.flat();
}

/** Folds the high half of the value into the low bits that choose the bucket. */
function vmHashSpread(value: number): number {
  return value ^ (value >>> 16);
}

function grow(buckets: readonly number[][]): number[][] {
  const grown = emptyBuckets(buckets.length * 2);
  for (const value of buckets.flat()) {
    grown[vmHashSpread(value) & (grown.length - 1)]?.push(value);
  }
  return grown;
}

function emptyBuckets(capacity: number): number[][] {
  return Array.from({ length: capacity }, () => []);
}
