// The player's choices: the client keeps them, and asks for a box to tick for each under a number of its
// own. A variable tells the box whether it is ticked.
import type { Component, Interface, Part } from "../../encode/interfaces";
import { buttonPair, hollow, lamp, tickBoxes } from "../art/windows";
import { ACTION, AMBER, button, CREAM, dropDown, GOLD, isOn, picture, text } from "./parts";
import { sidePanel, windowOf } from "./window";

export const SETTINGS_WINDOW = 41_800;
export const OPTIONS_TAB = 37_600;
export const ALL_SETTINGS = 37_601;

/** What the player sees change; these stand in the window. */
const SEEN = {
  picture: [
    [41_819, "Moving water and flags"],
    [41_861, "Smooth movements"],
    [41_870, "Players move while they stand"],
    [41_873, "Villagers move while they stand"],
    [41_891, "Show other players"],
    [41_876, "The mill turns"],
  ],
  fights: [
    [41_816, "Hits in tens"],
    [41_900, "Painted hit marks"],
  ],
} as const;

/** The client wants a box for each of its settings, even where none changes anything. */
const UNSEEN = [
  41_807, 41_810, 41_813, 41_822, 41_825, 41_828, 41_831, 41_834, 41_837, 41_840, 41_843, 41_846,
  41_849, 41_852, 41_855, 41_858, 41_864, 41_867, 41_879, 41_882, 41_885, 41_888, 41_894, 41_897,
  35_826,
];

const ROW = 18;
const [empty, ticked] = tickBoxes;

/** Each box has a variable of its own. */
const variables = new Map(
  [...SEEN.picture, ...SEEN.fights]
    .map(([id]) => id as number)
    .concat(UNSEEN)
    .map((id, at) => [id, 8000 + at]),
);

const tickBox = (id: number, label: string): Component =>
  picture(empty, {
    id,
    lit: ticked,
    conditions: isOn(variables.get(id) ?? 0),
    looks: { atActionType: ACTION.toggle, tooltip: `Toggle ${label.toLowerCase()}`, width: 220 },
  });

const boxes = (
  x: number,
  y: number,
  rows: readonly (readonly [id: number, label: string])[],
): readonly Part[] =>
  rows.flatMap(([id, label], at): Part[] => [
    [x, y + at * ROW, tickBox(id, label)],
    [x + 22, y + at * ROW + 3, text(label, { colour: CREAM })],
  ]);

/** Variables that the client acts upon. */
const VARIABLE = {
  brightness: 166,
  leftClickMenu: 170,
  noChatEffects: 171,
  splitChat: 287,
  runs: 173,
} as const;

/** The textures are this bright from the beginning. */
const USUAL_BRIGHTNESS = 2;
export const USUAL_OPTIONS: ReadonlyMap<number, number> = new Map([
  [VARIABLE.brightness, USUAL_BRIGHTNESS],
]);

/** Stands in the tab and in the window, so that each option has two buttons. */
const FIRST_OPTION = { tab: 37_660, window: 37_680 } as const;
type Place = keyof typeof FIRST_OPTION;

/** What a button sets: one without a value switches its variable over. */
interface Option {
  readonly variable: number;
  readonly value?: number;
}

const STRENGTHS = [1, 2, 3, 4];
const OPTIONS: readonly Option[] = [
  ...STRENGTHS.map((value) => ({ variable: VARIABLE.brightness, value })),
  { variable: VARIABLE.leftClickMenu },
  { variable: VARIABLE.noChatEffects },
  { variable: VARIABLE.splitChat },
];

export const optionOf = (component: number): Option | undefined =>
  OPTIONS[component - FIRST_OPTION.tab] ?? OPTIONS[component - FIRST_OPTION.window];

const optionId = (place: Place, variable: number): number =>
  FIRST_OPTION[place] + OPTIONS.findIndex((option) => option.variable === variable);

const toggle = (
  [x, y]: readonly [number, number],
  label: string,
  variable: number,
  id: number,
): readonly Part[] => [
  [
    x,
    y,
    picture(empty, {
      id,
      lit: ticked,
      conditions: isOn(variable),
      looks: { atActionType: ACTION.toggle, tooltip: `Toggle ${label.toLowerCase()}`, width: 160 },
    }),
  ],
  [x + 22, y + 3, text(label, { colour: CREAM })],
];

/** What can be chosen both in the tab and in the window. */
const mouseAndChat = (place: Place, x: number, y: number, row: number): readonly Part[] =>
  (
    [
      ["Menu on left click", VARIABLE.leftClickMenu],
      ["Chat without effects", VARIABLE.noChatEffects],
      ["Split private chat", VARIABLE.splitChat],
    ] as const
  ).flatMap(([label, variable], at) =>
    toggle([x, y + at * row], label, variable, optionId(place, variable)),
  );

const lamps = STRENGTHS.map((strength) => lamp(strength));
const brightness = (place: Place, x: number, y: number, gap: number): readonly Part[] =>
  lamps.map(([plain, chosen], at) => [
    x + at * (plain.width + gap),
    y,
    picture(plain, {
      id: optionId(place, VARIABLE.brightness) + at,
      lit: chosen,
      conditions: isOn(VARIABLE.brightness, STRENGTHS[at]),
      looks: { atActionType: ACTION.choose, tooltip: "Adjust brightness" },
    }),
  ]);

const heading = (words: string): Component => text(words, { font: "bold", colour: GOLD });
const plate = hollow(236, 266);
const [LEFT, RIGHT, TOP] = [14, 262, 54];

const frames = dropDown(
  SETTINGS_WINDOW + 101,
  "FRAME",
  ["Walnut", "Old walnut", "Old, with a new map"],
  { width: 200 },
);
const hitMarks = dropDown(
  SETTINGS_WINDOW + 102,
  "SPLATS",
  ["Rising, with the weapon", "Plain", "By kind of hit"],
  { width: 200 },
);

export const settingsWindow = windowOf(
  { id: SETTINGS_WINDOW, firstPart: SETTINGS_WINDOW + 110, title: "Settings" },
  [
    [LEFT, TOP, picture(plate)],
    [RIGHT, TOP, picture(plate)],
    [LEFT + 14, TOP + 12, heading("Picture")],
    ...boxes(LEFT + 14, TOP + 32, SEEN.picture),
    [LEFT + 14, TOP + 152, heading("Fights")],
    ...boxes(LEFT + 14, TOP + 214, SEEN.fights),
    [RIGHT + 14, TOP + 12, heading("Brightness")],
    ...brightness("window", RIGHT + 14, TOP + 30, 0),
    [RIGHT + 14, TOP + 76, heading("Frame of the screen")],
    [RIGHT + 14, TOP + 152, heading("Mouse and chat")],
    ...mouseAndChat("window", RIGHT + 14, TOP + 172, 20),
    [RIGHT + 14, TOP + 94, frames],
    [LEFT + 14, TOP + 170, text("Look of the hit marks", { font: "small", colour: AMBER })],
    [LEFT + 14, TOP + 184, hitMarks],
  ],
);

export const unseenSettings: Interface = {
  type: 0,
  id: SETTINGS_WINDOW + 200,
  parts: UNSEEN.map((id) => [0, 0, tickBox(id, "this")]),
};

const wide = buttonPair(166, 26);

/** The run orb beside the minimap presses this one, too. */
export const RUNNING = 19_158;

export const optionsTab = sidePanel(OPTIONS_TAB, OPTIONS_TAB + 2, [
  [0, 6, text("Options", { font: "fancy", colour: GOLD, centred: 190 })],
  [0, 28, text("Brightness", { font: "small", colour: AMBER, centred: 190 })],
  ...brightness("tab", 14, 44, 6),
  ...toggle([14, 86], "Run", VARIABLE.runs, RUNNING),
  ...mouseAndChat("tab", 14, 110, 24),
  [12, 204, button(wide, "All settings", { id: ALL_SETTINGS, tooltip: "Open settings" })],
]);
