// The journal: what there is to do in the village, and a page to read about it. The server colours the
// titles and writes the page.
import type { Part } from "../../../encode/interfaces";
import { hollow, page } from "../../art/windows";
import { barParts } from "../bars";
import { AMBER, CREAM, GOLD, layer, link, picture, text, written } from "../parts";
import { closing, sidePanel, WINDOW, WINDOW_TOP } from "../window";

export const JOURNAL_TAB = 38_000;
export const FIRST_TITLE = 38_001;
/** The stories in the order of the journal. */
export const STORIES = {
  pie: "A Pie for the Baker",
  hens: "Where the Hens Sleep",
  cellar: "Below the Inn",
  stones: "The Standing Stones",
  mill: "Against the Wind",
} as const;
const TITLES = Object.values(STORIES);
export const POINTS = 38_020;
/** How much of the journal is told. */
export const TOLD = { id: 38_021, width: 35, height: 4 } as const;

const LIST = { width: 164, height: 186 } as const;
const ROW = 17;

export const journalTab = sidePanel(JOURNAL_TAB, 38_030, [
  [0, 8, text("Journal", { font: "fancy", colour: GOLD, centred: 190 })],
  [0, 28, text("", { id: POINTS, font: "small", colour: AMBER, centred: 150 })],
  ...barParts(149, 34, TOLD),
  [3, 44, picture(hollow(LIST.width + 20, LIST.height + 8))],
  [
    5,
    46,
    layer(
      LIST.width,
      LIST.height + 4,
      TITLES.map(
        (title, at): Part => [
          6,
          at * ROW + 4,
          link(title, `Read "${title}"`, {
            id: FIRST_TITLE + at,
            colour: CREAM,
            width: LIST.width - 10,
          }),
        ],
      ),
      { scrollHeight: TITLES.length * ROW + 8 },
    ),
  ],
]);

export const JOURNAL_PAGE = 38_100;
export const PAGE_TITLE = 38_101;
export const FIRST_LINE = 38_102;
export const LINES = 14;

export const journalPage = {
  type: 0,
  id: JOURNAL_PAGE,
  firstPart: 38_130,
  looks: WINDOW,
  parts: [
    [56, WINDOW_TOP, picture(page(400, WINDOW.height - WINDOW_TOP))],
    [56, WINDOW_TOP + 20, written("", 400, { id: PAGE_TITLE, font: "fancy" })],
    ...closing(426, WINDOW_TOP + 12),
    ...Array.from(
      { length: LINES },
      (_, at): Part => [56, 66 + at * 17, written("", 400, { id: FIRST_LINE + at })],
    ),
  ],
} as const;
