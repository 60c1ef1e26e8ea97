// The player's choices: the client keeps them, and asks for a box to tick for each under a number of its
// own. A variable tells the box whether it is ticked.
import type { Part } from "../../encode/interfaces";
import { buttonPair, hollow, lamp, tickBoxes } from "../art/windows";
import {
  ACTION,
  AMBER,
  button,
  CREAM,
  DIM,
  dropDown,
  GOLD,
  isOn,
  layer,
  picture,
  text,
} from "./parts";
import { sidePanel, windowOf } from "./window";

export const SETTINGS_WINDOW = 41_800;
export const OPTIONS_TAB = 37_600;
export const ALL_SETTINGS = 37_601;

const SETTINGS: readonly (readonly [id: number, label: string])[] = [
  [41813, "Blend the colours of the ground"],
  [41819, "Moving water and other textures"],
  [41843, "Particles"],
  [41861, "Smooth movements"],
  [41870, "Players move while they stand"],
  [41873, "Villagers move while they stand"],
  [41876, "Things move"],
  [41879, "Flowers and grass"],
  [41891, "Show other players"],
  [41882, "See farther"],
  [41888, "Sky"],
  [41807, "Fog"],
  [41810, "Detailed minimap"],
  [41831, "Names over players"],
  [41834, "Names over villagers"],
  [41837, "Names over things on the ground"],
  [41849, "Hitpoints over fighters"],
  [41816, "Hits in tens"],
  [41900, "Painted hit marks"],
  [41885, "Bars beside the inventory"],
  [41840, "Orbs for experience"],
  [41846, "Count experience"],
  [41897, "Show the slayer's task"],
  [41822, "Tips under the pointer"],
  [41852, "Look at an item's worth in a fight"],
  [41855, "Compare items"],
  [41825, "Drop things with shift and a click"],
  [41858, "Options of your companion"],
  [41894, "Chat box that lets the view through"],
  [41828, "Hide swear words"],
  [41864, "Remember what was typed"],
  [41867, "Close a tab by a second click"],
  [35826, "Close windows with Escape"],
];

const FIRST_VARIABLE = 8000;
const ROW = 19;
const LIST = { width: 268, height: 272 } as const;
const [empty, ticked] = tickBoxes;

const rows = SETTINGS.flatMap(([id, label], at): Part[] => [
  [
    6,
    at * ROW + 4,
    picture(empty, {
      id,
      lit: ticked,
      conditions: isOn(FIRST_VARIABLE + at),
      looks: {
        atActionType: ACTION.toggle,
        tooltip: `Toggle ${label.toLowerCase()}`,
        width: LIST.width - 12,
      },
    }),
  ],
  [28, at * ROW + 5, text(label, { colour: CREAM })],
]);

/** Lists to choose from, from the top down. */
const CHOICES = [
  ["Frame of the screen", "FRAME", ["Walnut", "Old walnut", "Old with a new map"]],
  ["Hit marks", "SPLATS", ["First", "Second", "Third"]],
] as const;

const choices = CHOICES.map(([label, kind, options], at) => {
  const [x, y] = [312, 52 + at * 44];
  const list = dropDown(SETTINGS_WINDOW + 101 + at, kind, options, { width: 180 });
  return {
    label: [x, y, text(label, { font: "small", colour: AMBER })],
    list: [x, y + 13, list],
  } as const;
});

export const settingsWindow = windowOf(
  { id: SETTINGS_WINDOW, firstPart: SETTINGS_WINDOW + 110, title: "Settings" },
  [
    [14, 48, picture(hollow(LIST.width + 20, LIST.height + 4))],
    [16, 50, layer(LIST.width, LIST.height, rows, { scrollHeight: SETTINGS.length * ROW + 6 })],
    ...choices.map(({ label }): Part => label),
    [
      312,
      270,
      text("What you choose here counts at\\nonce, and for your next visits.", {
        font: "small",
        colour: DIM,
      }),
    ],
    // An open list hangs over the ones below, which therefore come first.
    ...choices.map(({ list }): Part => list).reverse(),
  ],
);

const wide = buttonPair(166, 26);
const lamps = [1, 2, 3, 4].map((strength) => lamp(strength));

/** Variables that the client acts upon. */
const VARIABLE = {
  brightness: 166,
  leftClickMenu: 170,
  noChatEffects: 171,
  splitChat: 287,
  runs: 173,
} as const;

const toggle = (
  label: string,
  variable: number,
  at: number,
  number: { readonly id?: number } = {},
): readonly Part[] => [
  [
    14,
    86 + at * 24,
    picture(empty, {
      lit: ticked,
      ...number,
      conditions: isOn(variable),
      looks: { atActionType: ACTION.toggle, tooltip: `Toggle ${label.toLowerCase()}`, width: 160 },
    }),
  ],
  [36, 87 + at * 24, text(label, { colour: CREAM })],
];

/** The run orb beside the minimap presses this one, too. */
export const RUNNING = 19_158;

const brightness = lamps.map(
  ([plain, chosen], at): Part => [
    14 + at * 42,
    44,
    picture(plain, {
      lit: chosen,
      conditions: isOn(VARIABLE.brightness, at + 1),
      looks: { atActionType: ACTION.choose, tooltip: "Adjust brightness" },
    }),
  ],
);

export const optionsTab = sidePanel(OPTIONS_TAB, OPTIONS_TAB + 2, [
  [0, 6, text("Options", { font: "fancy", colour: GOLD, centred: 190 })],
  [0, 28, text("Brightness", { font: "small", colour: AMBER, centred: 190 })],
  ...brightness,
  ...toggle("Run", VARIABLE.runs, 0, { id: RUNNING }),
  ...toggle("Menu on left click", VARIABLE.leftClickMenu, 1),
  ...toggle("Chat without effects", VARIABLE.noChatEffects, 2),
  ...toggle("Split private chat", VARIABLE.splitChat, 3),
  [12, 204, button(wide, "All settings", { id: ALL_SETTINGS, tooltip: "Open settings" })],
]);
