// What the travellers are like: what they carry, what they are up for, and what they say to the rest.
import type { ItemName } from "../../../content/items/items";
import { inWorld } from "../../../content/land/squares";
import type { Request, Wish } from "./Fellow";

export interface Character {
  /**
   * Finds the traveller's body and later the traveller, so no two characters may share one.
   */
  readonly index: number;
  readonly name: string;
  /**
   * Only for show: these don't go into the bag, so they can't be traded.
   */
  readonly wears: readonly ItemName[];
  /**
   * Pairs of a name and how many of it go into the bag.
   */
  readonly goods: readonly (readonly [ItemName, number])[];
  /**
   * Go into the same bag, and limit what the traveller can pay in a trade or stake in a duel.
   */
  readonly coins: number;
  /**
   * A wish with an entry is turned down in these words. One without is answered with the same wish
   * in return, so leaving it out means consent.
   */
  readonly refuses: Partial<Readonly<Record<Wish, string>>>;
  /** One after the other, of whoever stays near. */
  readonly asks: readonly Request[];
}

/**
 * By their gaps in the refusals, the first is open to trade and dice, the second to duels alone.
 */
export const characters: readonly Character[] = [
  {
    index: 2,
    name: "Wanderer",
    wears: ["strawHat", "cape", "staff", "boots"],
    goods: [
      ["dyedCape", 1],
      ["wisdom", 2],
      ["pointedHat", 1],
      ["coal", 3],
      ["carrot", 2],
    ],
    coins: 180,
    refuses: {
      duel: "My knees say no.",
      party: "I have only just arrived.",
      dungeon: "I have only just arrived.",
    },
    asks: [
      { wish: "trade" },
      { wish: "dice" },
      {
        wish: "dungeon",
        at: inWorld({ x: 106, y: 102 }),
        leads: "It's under the inn. I'll hold your coat.",
      },
    ],
  },
  {
    index: 3,
    name: "Rowena",
    wears: ["sword", "shield", "cape", "boots"],
    goods: [],
    coins: 120,
    refuses: {
      trade: "I travel light.",
      dice: "I don't leave things to luck.",
      party: "To the ruin or not at all.",
      dungeon: "Not with these boots.",
    },
    asks: [
      { wish: "duel", words: "says you stand like a heron." },
      {
        wish: "party",
        party: "ruin",
        at: inWorld({ x: 151, y: 153 }),
        leads: "After you.",
      },
      { wish: "duel" },
    ],
  },
];
