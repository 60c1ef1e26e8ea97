// The notice board: what the villagers ask for, on slips of paper. Each slip is one button; the server writes
// upon it, and changes its look with what has become of the matter.
import type { ButtonPart } from "../../../encode/dynamicButtons";
import type { Interface, Part } from "../../../encode/interfaces";
import { boards, PIN, pins, RULES, rulesSheet, SLIP, slips } from "../../art/notices";
import { CREAM, dynamicButton, FONTS, INK, picture, written } from "../parts";
import { WINDOW, windowOf } from "../window";

export const NOTICES = 39_200;
export const NOTICE_SLOTS = 4;
/**
 * Slots count from 0, so the four slips are 39_201 to 39_204 and their askers 39_211 to 39_214.
 * The ranges leave room for ten slots: slot 10 would give a slip the number of the first asker,
 * and an asker the window's firstPart, 39_221.
 */
export const slipOf = (slot: number): number => NOTICES + 1 + slot;
/** Lies on the slip, and shows whose it is. */
export const askerOf = (slot: number): number => NOTICES + 11 + slot;

/** The parts of a slip that the server changes, by their numbers. */
export const SLIP_PART = { paper: 0, pin: 1, title: 2, firstLine: 4, state: 6, reward: 7 } as const;
/**
 * A place in askerParts, counted from 0: the plate is 0, the name 1.
 */
export const ASKER_NAME = 1;

const MIDDLE = SLIP.width / 2;
const FAINT = 0x6a5030;
const WAX = 0x8a3322;

/**
 * Leaves out kind and font, which lettered fills in, so that no caller can pass them a second
 * time.
 */
type Lettering = Omit<Extract<ButtonPart, { kind: "text" }>, "kind" | "font">;

const lettered = (font: keyof typeof FONTS, lettering: Lettering): ButtonPart => ({
  kind: "text",
  font: FONTS[font],
  ...lettering,
});
const inTheMiddle = { x: MIDDLE, centred: true } as const;

/**
 * SLIP_PART counts by place in this array, so a part added, removed or moved here shifts the
 * numbers after it. The rule between title and text is 3 and the second line of text is 5; neither
 * is named there, the latter being firstLine + 1.
 */
const slipParts: readonly ButtonPart[] = [
  { kind: "picture", plain: slips.free[0], hovered: slips.free[1] },
  { kind: "sign", painting: pins.free, x: MIDDLE - PIN / 2, y: 3 },
  lettered("bold", { ...inTheMiddle, y: 22, colour: WAX }),
  { kind: "line", x: 38, y: 40, width: SLIP.width - 76, height: 1, colour: FAINT, opacity: 150 },
  lettered("regular", { ...inTheMiddle, y: 45, colour: INK }),
  lettered("regular", { ...inTheMiddle, y: 61, colour: INK }),
  lettered("bold", { ...inTheMiddle, y: 83, colour: INK }),
  lettered("small", { x: 10, y: 109, colour: FAINT }),
];

const NAME = { width: 70, height: 17 } as const;
/**
 * A filled rectangle first, then an outline of the same size, so that the edge stays visible upon
 * the filling.
 */
const plate = (colour: number, opacity: number) =>
  [
    { x: 0, y: 0, ...NAME, colour, opacity },
    { x: 0, y: 0, ...NAME, colour: INK, hollow: true },
  ] as const;

const askerParts: readonly ButtonPart[] = [
  { kind: "plate", plain: plate(WAX, 200), hovered: plate(0xb04a30, 256) },
  lettered("small", { x: NAME.width / 2, y: 1, colour: CREAM, centred: true, shadow: true }),
];

/**
 * The pictures for the other states of a matter. slipParts names just the free ones, so these are
 * handed to dynamicButton separately.
 */
const spares = [slips.taken, slips.done, [pins.taken, pins.done]].flat();

const [LEFT, TOP, GAP] = [13, 49, 6];

/**
 * The rules take the third column of the second row, beside the two columns of slips. They use the
 * same steps as the slips, so a change to SLIP or GAP moves them along.
 */
const [RULES_LEFT, RULES_TOP] = [LEFT + 2 * (SLIP.width + GAP), TOP + SLIP.height + GAP];
const rules = ["Read one.", "Take it on.", "Bring it.", "Get paid."].map(
  (line, at): Part => [
    RULES_LEFT,
    RULES_TOP + 34 + at * 22,
    written(line, RULES.width, { font: "small", colour: INK }),
  ],
);

export const noticeBoard: Interface = windowOf(
  { id: NOTICES, firstPart: NOTICES + 21, title: "Notice board" },
  [
    [9, 45, picture(boards(WINDOW.width - 18, WINDOW.height - 52))],
    ...Array.from({ length: NOTICE_SLOTS }, (_, slot): Part[] => {
      // Slots fill the board row by row, two to a row: slot 3 has the remainder 1 and the quotient
      // 1, so it hangs in the second column of the second row.
      const x = LEFT + (slot % 2) * (SLIP.width + GAP);
      const y = TOP + Math.floor(slot / 2) * (SLIP.height + GAP);
      return [
        [x, y, dynamicButton(slipOf(slot), [SLIP.width, SLIP.height], "Read", slipParts, spares)],
        [
          x + SLIP.width - NAME.width - 8,
          y + SLIP.height - NAME.height - 7,
          dynamicButton(askerOf(slot), [NAME.width, NAME.height], "Look for", askerParts),
        ],
      ];
    }).flat(),
    [RULES_LEFT, RULES_TOP, picture(rulesSheet)],
    ...rules,
  ],
);
