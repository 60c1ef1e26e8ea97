// What the Delving rewards shop sells, in the order of its grid.

export interface Reward {
  /**
   * The item's number. No two rows share one.
   */
  readonly item: number;
  /** The Delving level that it needs. */
  readonly level: number;
  /** In tokens. */
  readonly cost: number;
  /**
   * The finished text: the row's own words and, above level 1, a sentence with the level needed.
   */
  readonly description: string;
}

/**
 * The order of the rows is the order of the grid, so a new row's place matters. It isn't sorted by
 * level: 49 stands before the rows of 45, and the last row drops from 90 to 1. Level and cost are
 * both plain numbers, so the compiler won't notice if they are swapped. The text must end its own
 * sentence and leave out the level, because that is added below. The last row's rate of 1:10 is
 * plain text and doesn't follow its cost if that changes.
 */
const ROWS: readonly (readonly [item: number, level: number, cost: number, use: string])[] = [
  [18337, 21, 340000, "It holds whatever you put in, and would like some more."],
  [19675, 21, 340000, "Gathered on a clear night. It lights up a cellar, or half of a large one."],
  [18338, 25, 20000, "Rub one before you open a door. Whatever is behind it was warned."],
  [18336, 25, 100000, "Hold one in each hand and wait. You will be better at it each time."],
  [18333, 30, 65000, "Makes old armour shine. It has never complained."],
  [19886, 30, 85000, "Open it, and somebody agrees with you. Works once a sentence."],
  [19671, 30, 400000, "For those who need one more day in the week. It is a rather dull one."],
  [18339, 35, 40000, "Keeps your pockets warm, and your soup, if you keep it in your pockets."],
  [19890, 49, 200000, "Good for wood. Very good, in fact."],
  [18330, 45, 100000, "For soup on feast days. Everybody sits up straight."],
  [18365, 45, 400000, "Light enough for a wing. Trees mistake it for a peck."],
  [18367, 45, 400000, "Finds its way in the dark. Let it choose where you dig."],
  [18369, 45, 400000, "Never gets hot, however hard you work. Your fingers will notice, too."],
  [18371, 45, 400000, "Forgives every mistake. Most teachers don't."],
  [18373, 45, 400000, "It tells you the story while you fight. Don't ask how it ends."],
  [18342, 45, 100000, "Lights a lantern without a ladder. It goes out again by itself at dawn."],
  [18346, 48, 430000, "For wizards who work alone. It hums a little flat."],
  [19892, 48, 400000, "Hums along with any spell, and comes in on time."],
  [18334, 50, 155000, "For the last stairs of a long climb. Shake it first, then yourself."],
  [19893, 50, 450000, "For those who spent the second on the way down."],
  [18341, 53, 125000, "Iron that has never seen the sun. Makes good locks."],
  [19670, 55, 200000, "Goes with bread, pears and bad news. The blue is meant to be there."],
  [18340, 60, 440000, "Older than the inn. Too soft for a sword, and too heavy for a hat."],
  [19887, 60, 170000, "Hot enough to keep mice away, and most guests."],
  [19669, 62, 500000, "It was yellow once. Eat it before it asks you anything."],
  [18343, 65, 1070000, "Stops blows, and lets your opponent go first."],
  [18335, 70, 305000, "One sip, and you go down the stairs first. It wears off there."],
  [19889, 70, 650000, "Stops blows, and has something to say about each."],
  [18347, 73, 485000, "Rumbles when you point at somebody. The rain is up to you."],
  [18839, 74, 1400000, "Lights any fire, and won't be put out. Not even by remarks."],
  [18344, 77, 1530000, "It can be heard in the next village. They have asked for it to stop."],
  [18349, 80, 2000000, "Made for fights after bedtime. By day it is merely sharp."],
  [18351, 80, 2000000, "Cuts through mist, dreams and breakfast."],
  [18353, 80, 2000000, "Breaks rock without waking anybody."],
  [18355, 80, 2000000, "Casts shadows as well as spells. The shadows are longer."],
  [18357, 80, 2000000, "Fells a tree before it is quite awake."],
  [18359, 80, 2000000, "Hard to see in the dark, which is half of the trick."],
  [18361, 80, 2000000, "Shines in the eyes of whoever stands to the west."],
  [18363, 80, 2000000, "For those who can't decide between the other two."],
  [19894, 80, 850000, "Ripened under nine floors. It remembers all of them."],
  [
    19888,
    90,
    350000,
    "The hen keeps it for people who know what is good. She will watch you eat it.",
  ],
  [
    18348,
    1,
    10,
    "This option allows you to trade delving tokens for Delving skill XP at a rate of 1:10.",
  ],
];

/**
 * Built once when the module loads, with the order kept, so an index means the same reward in both
 * arrays. The level in the text comes from the same number as the level field, so the two can't
 * disagree. The first row, at level 21, ends in "would like some more. Requires level 21 Delving."
 * The last, at level 1, fails the test of level > 1 and keeps its text unchanged.
 */
export const RAND_REWARDS: readonly Reward[] = ROWS.map(([item, level, cost, use]) => ({
  item,
  level,
  cost,
  description: level > 1 ? `${use} Requires level ${level} Delving.` : use,
}));
