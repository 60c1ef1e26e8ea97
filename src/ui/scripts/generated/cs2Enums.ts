// What client scripts look up by number.

/**
 * What members of a party are called at the end of a dungeon floor. A title is a disgrace (0), says
 * nothing (1) or is an honour (2); the first stands for none.
 */
const TITLES: readonly (readonly [title: string | null, category: number])[] = [
  [null, 1],
  ["M.V.P.", 2],
  ["Leecher", 0],
  ["Berserker", 2],
  ["Sharpshooter", 2],
  ["Battle-mage", 2],
  ["Against All Odds", 1],
  ["Least Harmful", 0],
  ["Nine Lives", 1],
  ["Spontaneous Combustion", 0],
  ["Crafting Catastrophe", 0],
  ["D.I.Y. Disaster", 0],
  ["Fishing Folly", 0],
  ["Meat-shield", 1],
  ["Survivor", 2],
  ["Most Deaths", 0],
  ["Vengeance is Mine!", 2],
  ["Double K.O.", 2],
  ["Jack-of-all-trades", 2],
  ["Kill Stealer", 0],
  ["Knuckle Sandwich", 1],
  ["Gatherer", 2],
  ["David", 2],
  ["Goliath", 0],
  ["Master-of-none", 0],
  ["Untouchable", 2],
  ["Glutton", 0],
  ["Master Chef", 2],
  ["Party Magician", 1],
  ["'A' for Effort", 1],
  ["Culinary Disaster", 0],
  ["Uneconomical Gilder", 0],
  ["Pickaxe Gilder", 0],
  ["Nothing Special", 1],
  ["Clever Girl", 0],
  ["Handyman", 2],
  ["I Can Has Deep Crab", 1],
  ["It's a Trap!", 0],
  ["Medic!", 2],
  ["Rest in Peace", 2],
  ["Tele-fail", 0],
  ["Too Little, Too Late", 1],
  ["Least I Ain't Chicken", 1],
  ["The Gate Escape", 2],
  ["Balanced!", 1],
  ["Ha-Trick!", 1],
  ["I Choose You!", 1],
  ["Beast Mode", 1],
  ["The Chief", 1],
  ["WoopWoopWoop!", 1],
  ["It's Too Easy!", 1],
];

export const CS2_TITLES: readonly (string | null)[] = TITLES.map(([title]) => title);
export const CS2_TITLE_CATEGORIES: readonly number[] = TITLES.map(([, category]) => category);

/** The theme of each floor of the dungeon; there is no floor 0. */
export const FLOOR_THEMES: readonly number[] = [
  -1,
  ...themed(11, 1),
  ...themed(6, 2),
  ...themed(12, 3),
  ...themed(6, 2),
  ...themed(12, 4),
  ...themed(13, 5),
];

function themed(floors: number, theme: number): number[] {
  return new Array<number>(floors).fill(theme);
}

export const FLOOR_THEME_NAMES: Readonly<Record<number, string>> = {
  1: "Frozen",
  2: "Abandoned",
  3: "Furnished",
  4: "Occult",
  5: "Warped",
};
