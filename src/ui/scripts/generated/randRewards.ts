// What the Delving rewards shop sells, in the order of its grid.

export interface Reward {
  readonly item: number;
  /** The Delving level that it needs. */
  readonly level: number;
  /** In tokens. */
  readonly cost: number;
  readonly description: string;
}

const ROWS: readonly (readonly [
  item: number,
  level: number,
  cost: number,
  description?: string,
])[] = [
  [18337, 21, 340000],
  [19675, 21, 340000],
  [18338, 25, 20000],
  [18336, 25, 100000],
  [18333, 30, 65000],
  [19886, 30, 85000],
  [19671, 30, 400000],
  [18339, 35, 40000],
  [19890, 49, 200000],
  [18330, 45, 100000],
  [18365, 45, 400000],
  [18367, 45, 400000],
  [18369, 45, 400000],
  [18371, 45, 400000],
  [18373, 45, 400000],
  [18342, 45, 100000],
  [18346, 48, 430000],
  [19892, 48, 400000],
  [18334, 50, 155000],
  [19893, 50, 450000],
  [18341, 53, 125000],
  [19670, 55, 200000],
  [18340, 60, 440000],
  [19887, 60, 170000],
  [19669, 62, 500000],
  [18343, 65, 1070000],
  [18335, 70, 305000],
  [19889, 70, 650000],
  [18347, 73, 485000],
  [18839, 74, 1400000],
  [18344, 77, 1530000],
  [18349, 80, 2000000],
  [18351, 80, 2000000],
  [18353, 80, 2000000],
  [18355, 80, 2000000],
  [18357, 80, 2000000],
  [18359, 80, 2000000],
  [18361, 80, 2000000],
  [18363, 80, 2000000],
  [19894, 80, 850000],
  [19888, 90, 350000],
  [
    18348,
    1,
    10,
    "This option allows you to trade delving tokens for Delving skill XP at a rate of 1:10.",
  ],
];

export const RAND_REWARDS: readonly Reward[] = ROWS.map(([item, level, cost, description]) => ({
  item,
  level,
  cost,
  description: description ?? `Requires level ${level} Delving.`,
}));
