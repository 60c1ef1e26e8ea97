// The components of the screen at the end of a dungeon floor (interface 933). Its scripts count them as
// the game's cache did; in ours they have other ids, in another order.

/** First and last id of each run, in the order of the numbers that scripts use. */
const RUNS: readonly (readonly [first: number, last: number])[] = [
  [76001, 76001],
  [76003, 76014],
  [76024, 76028],
  [76096, 76096],
  [76230, 76230],
  [76247, 76247],
  [76249, 76249],
  [76251, 76252],
  [76250, 76250],
  [76248, 76248],
  [76231, 76246],
  [76097, 76119],
  [76134, 76135],
  [76160, 76176],
  [76187, 76198],
  [76226, 76229],
  [76199, 76208],
  [76224, 76225],
  [76209, 76223],
  [76177, 76186],
  [76136, 76159],
  [76120, 76129],
  [76133, 76133],
  [76130, 76132],
  [76029, 76041],
  [76055, 76055],
  [76069, 76069],
  [76083, 76095],
  [76070, 76082],
  [76056, 76068],
  [76042, 76054],
  [76015, 76023],
  [76002, 76002],
  [76253, 76253],
  [76317, 76318],
  [76254, 76264],
  [76274, 76304],
  [76313, 76316],
  [76305, 76312],
  [76265, 76273],
  [76319, 76332],
];

/** The id of each component by its number. */
export const IF_933: readonly number[] = RUNS.flatMap(([first, last]) =>
  Array.from({ length: last - first + 1 }, (_, i) => first + i),
);
