// Region ids whose terrain files are in the older form, by the edition that they came from. A pair
// stands for every id from its first to its second.
type Run = number | readonly [first: number, last: number];

const expand = (runs: readonly Run[]): number[] =>
  runs.flatMap((run) => {
    if (typeof run === "number") return run;
    const [first, last] = run;
    return Array.from({ length: last - first + 1 }, (_, i) => first + i);
  });

const REGIONS_667_IDS: readonly number[] = expand([
  [286, 343],
  [542, 599],
  [798, 855],
  [1054, 1111],
  [1310, 1367],
  [1566, 1623],
  [1822, 1879],
  [2078, 2135],
  [2334, 2391],
  [2590, 2647],
  5190,
  5961,
  [6961, 6963],
  6976,
  [7473, 7475],
  [7728, 7731],
  [7985, 7987],
  8787,
  9804,
  [10073, 10074],
  [10329, 10330],
  11601,
  12176,
  12374,
  12633,
  13403,
  [13625, 13626],
  13656,
  [13881, 13882],
  [14415, 14416],
  [14671, 14672],
  16279,
  16729,
  [19260, 19261],
  [23372, 23373],
  [23628, 23629],
]);

const REGIONS_742_IDS: readonly number[] = expand([
  3663,
  [5475, 5476],
  5731,
  14161,
  14686,
  14948,
  14950,
  15202,
  [18515, 18518],
  [18768, 18769],
  [19023, 19025],
  19538,
]);

const OLD_REGION_IDS: readonly number[] = expand([
  5190,
  5961,
  6708,
  6976,
  7730,
  8151,
  8503,
  8787,
  [9287, 9288],
  9792,
  [10321, 10322],
  10566,
  11662,
  [12085, 12086],
  12341,
  12374,
  [13204, 13205],
  [13460, 13461],
  13656,
  [14415, 14416],
  [14671, 14672],
]);

/** All of them, ascending. */
export const LEGACY_REGION_ID_LIST: readonly number[] = [
  ...new Set([...REGIONS_667_IDS, ...REGIONS_742_IDS, ...OLD_REGION_IDS]),
].sort((a, b) => a - b);
