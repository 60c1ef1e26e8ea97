// The skills by their numbers, and the places of the skill tab, each with its skill.

export const HITPOINTS = 3;
export const PRAYER = 5;
export const SLAYER = 18;
export const SUMMONING = 23;
export const DELVING = 24;

/** The skills in the order of the tab, by rows. */
export const SKILL_SLOTS: readonly (readonly [name: string, skill: number])[] = [
  ["Attack", 0],
  ["Hitpoints", HITPOINTS],
  ["Mining", 14],
  ["Strength", 2],
  ["Agility", 16],
  ["Smithing", 13],
  ["Defence", 1],
  ["Herbcraft", 15],
  ["Fishing", 10],
  ["Ranged", 4],
  ["Thieving", 17],
  ["Cooking", 7],
  ["Prayer", PRAYER],
  ["Crafting", 12],
  ["Firemaking", 11],
  ["Magic", 6],
  ["Fletching", 9],
  ["Woodcutting", 8],
  ["Runeforging", 20],
  ["Slayer", SLAYER],
  ["Farming", 19],
  ["Construction", 21],
  ["Hunter", 22],
  ["Summoning", SUMMONING],
  ["Delving", DELVING],
  ["Heroic Slayer", 25],
];

/** Components that tell of a skill have this content type and those after it. */
export const FIRST_SKILL_CONTENT = 205;

/** The skill that a component tells of, -1 for none. */
export const skillOfContent = (contentType: number): number =>
  SKILL_SLOTS[contentType - FIRST_SKILL_CONTENT]?.[1] ?? -1;
