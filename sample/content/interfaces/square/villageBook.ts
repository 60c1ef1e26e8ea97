// The village's book: a list of all who live there, and a page about each with the one it is about.
import type { Component, Part } from "../../../encode/interfaces";
import { circle } from "../../../paint/shapes";
import { crisp, emboss, picture as painted } from "../../art/materials";
import { RED } from "../../art/signColours";
import { hollow, page } from "../../art/windows";
import { LINE_GAP } from "../../fonts/fonts";
import { regular } from "../../fonts/regular";
import { RESIDENTS } from "../../people/residents";
import { CREAM, layer, link, model, picture, written } from "../parts";
import { windowOf } from "../window";

export const VILLAGE_BOOK = 42_600;
export const NAMES = 42_601;
const FIRST_NAME = 42_610;
export const entryOf = (resident: number): number => FIRST_NAME + resident;
/** The client takes away the sign that lies so far above a name when the name comes with a rank. */
const SIGNS = 20_000;

/** The client arranges these by itself, for as many lines as the text has. */
const PAGE = 90_230;
export const PAGE_WORDS = 90_237;
export const PAGE_NOTE = 42_640;
export const PAGE_NAME = 42_641;
export const PAGE_PORTRAIT = 42_642;
export const PAGE_LIKES = 42_643;
/** What the client counts lines in, and how high they are. */
export const PAGE_LINE = 9;
export const LINE_HEIGHT = regular.above + 1 + LINE_GAP.regular;

export const NAME_HEIGHT = 26;
const LIST = { width: 130, height: 264 } as const;
const SHEET = { width: 326, height: 276 } as const;
const TEXT = { width: 274, height: 250 } as const;
/** How far below the name the feet of a portrait are: the client puts them into its middle. */
const STANDS = 92;

const seal = crisp(painted(12, 12, (on) => emboss(on, circle(6, 6, 4.2), RED, 3)));

const names = RESIDENTS.flatMap(({ speaks }, at): Part[] => {
  const y = at * NAME_HEIGHT + 7;
  const name = link("", "Read", { id: entryOf(at), colour: CREAM, width: LIST.width - 26 });
  if (!speaks) return [[22, y, name]];
  return [
    [4, y, picture(seal, { id: entryOf(at) + SIGNS })],
    [22, y, name],
  ];
});

/** In the client's order, which gives each its place. */
const rows: readonly Component[] = [
  written("", TEXT.width, { id: PAGE_NOTE, font: "bold" }),
  written("", TEXT.width, { id: PAGE_NAME, font: "fancy" }),
  model(PAGE_PORTRAIT, TEXT.width, 2 * STANDS, { contentType: 3291 }),
  written("Mila writes:", TEXT.width, { font: "bold" }),
  written("", TEXT.width, { id: PAGE_WORDS }),
  written("Likes:", TEXT.width, { font: "bold" }),
  written("", TEXT.width, { id: PAGE_LIKES }),
];

export const villageBook = windowOf(
  { id: VILLAGE_BOOK, firstPart: 42_650, title: "Everybody in the Village" },
  [
    [12, 48, picture(hollow(LIST.width + 22, LIST.height + 12))],
    [16, 54, layer(LIST.width, LIST.height, names, { id: NAMES })],
    [174, 48, picture(page(SHEET.width, SHEET.height))],
    [
      192,
      62,
      layer(
        TEXT.width,
        TEXT.height,
        rows.map((row): Part => [0, 0, row]),
        { id: PAGE },
      ),
    ],
  ],
);
