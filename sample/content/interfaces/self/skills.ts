// The skills: a tab with the levels, and a window that tells more about each.
import type { Component, Part } from "../../../encode/interfaces";
import { skillIcons } from "../../art/skillIcons";
import { board, hollow } from "../../art/windows";
import { ACTION, AMBER, CREAM, GOLD, layer, picture, READ, text } from "../parts";
import { sidePanel, windowOf } from "../window";

/**
 * Shows the skills twice, both times in the order of ORDER: as small cells with levels in a side
 * panel, and as larger rows in a window that scrolls. The skill number picks the icon and the
 * levels that are read, while the place in ORDER decides where a skill stands and which content
 * type its row has.
 */
export const SKILLS_TAB = 36_100;
export const SKILLS_WINDOW = 36_200;

/** In the client's order for the tab: it has a text for each place, and one for the sum at the end. */
const ORDER = [
  ...([
    [0, "Attack"],
    [3, "Hitpoints"],
    [14, "Mining"],
  ] as const),
  ...([
    [2, "Strength"],
    [16, "Agility"],
    [13, "Smithing"],
  ] as const),
  ...([
    [1, "Defence"],
    [15, "Herbcraft"],
    [10, "Fishing"],
  ] as const),
  ...([
    [4, "Ranged"],
    [17, "Thieving"],
    [7, "Cooking"],
  ] as const),
  ...([
    [5, "Prayer"],
    [12, "Crafting"],
    [11, "Firemaking"],
  ] as const),
  ...([
    [6, "Magic"],
    [9, "Fletching"],
    [8, "Woodcutting"],
  ] as const),
  ...([
    [20, "Runeforging"],
    [18, "Slayer"],
    [19, "Farming"],
  ] as const),
  ...([
    [21, "Construction"],
    [22, "Hunter"],
    [23, "Summoning"],
  ] as const),
  ...([
    [24, "Delving"],
    [25, "Heroic Slayer"],
  ] as const),
] as const;
type Skill = (typeof ORDER)[number];

/**
 * Counted by place, not by skill number: Hitpoints is skill 3 but stands at place 1, so its text
 * has content type 206. Moving an entry of ORDER therefore changes which text its row asks for.
 */
const FIRST_DETAIL = 205;
const COLUMNS = 3;
const CELL = { width: 62, height: 28 };
const [LEFT, TOP] = [2, 4];

const cell = board(CELL.width, CELL.height);

/**
 * The positions are measured from the cell's own corner; skillsTab adds where the cell stands.
 * Only the board takes the click, and the two values fill %1 and %2 in the order given.
 */
const skillCell = ([skill, name]: Skill): readonly Part[] => [
  [0, 0, picture(cell, { looks: { atActionType: ACTION.button, tooltip: `View ${name}` } })],
  [4, 5, picture(skillIcons[skill])],
  [
    23,
    9,
    text("%1/%2", {
      font: "small",
      colour: GOLD,
      centred: 38,
      values: [READ.level(skill), READ.fullLevel(skill)],
    }),
  ],
];

const total: readonly Part[] = [
  [0, 0, picture(cell)],
  [0, 4, text("Combat", { font: "small", colour: CREAM, centred: CELL.width })],
  [
    0,
    14,
    text("%1", { font: "small", colour: GOLD, centred: CELL.width, values: [READ.combatLevel] }),
  ],
];

/**
 * The combat cell is put after the 26 skills, so it has place 26: column 2 of row 8, with its
 * corner at 126, 228.
 */
export const skillsTab = sidePanel(
  SKILLS_TAB,
  SKILLS_TAB + 1,
  [...ORDER.map(skillCell), total].flatMap((parts, at) =>
    parts.map(([x, y, part]): Part => {
      const [column, row] = [at % COLUMNS, Math.floor(at / COLUMNS)];
      return [LEFT + column * CELL.width + x, TOP + row * CELL.height + y, part];
    }),
  ),
);

/** Six lines, two of them for a goal. */
const ROW = { width: 228, height: 88 };
/**
 * Four pixels lower than a row is high, which leaves a gap between one row and the next.
 */
const rowBack = hollow(ROW.width, ROW.height - 4);

/**
 * The caller takes these three apart by position, so their order must stay: back, icon, words.
 */
const detail = (skill: number, place: number): readonly Component[] => [
  picture(rowBack),
  picture(skillIcons[skill]),
  text("", {
    colour: AMBER,
    looks: { contentType: FIRST_DETAIL + place, width: ROW.width - 44, height: ROW.height - 8 },
  }),
];

/**
 * The layer shows 274 pixels of its rows. Its scroll height comes from ORDER: 26 skills in two
 * columns make 13 rows of 88, or 1144 pixels.
 */
export const skillsWindow = windowOf(
  { id: SKILLS_WINDOW, firstPart: SKILLS_WINDOW + 1, title: "Your skills" },
  [
    [
      14,
      48,
      layer(
        ROW.width * 2 + 8,
        274,
        ORDER.flatMap(([skill], place): Part[] => {
          // Even places go left and odd ones right: place 3 stands at 234, 88. The 6 pixels are
          // the gap between the columns.
          const [x, y] = [(place % 2) * (ROW.width + 6), Math.floor(place / 2) * ROW.height];
          const [back, icon, words] = detail(skill, place);
          return [
            [x, y, back],
            [x + 8, y + 30, icon],
            [x + 36, y + 4, words],
          ];
        }),
        { scrollHeight: Math.ceil(ORDER.length / 2) * ROW.height },
      ),
    ],
  ],
);
