// Windows over the middle of the view: all have the same back, a title and a button to close them.
import type { Interface, Looks, Part } from "../../encode/interfaces";
import type { Painting } from "../../paint/Painting";
import { closeButton, windowBack } from "../art/windows";
import { ACTION, GOLD, hotspot, picture, text } from "./parts";

export const WINDOW = { width: 512, height: 334 } as const;

/** The client writes what a click will do above it. */
export const WINDOW_TOP = 17;
/**
 * Here the fixed layout shows, over any window, what the player has learned and what is in the purse. It is no
 * place for buttons.
 */
export const WRITTEN_OVER = { x: 420, y: 50, width: 95, height: 62 } as const;
const back: Painting = windowBack(WINDOW.width, WINDOW.height - WINDOW_TOP);

export interface WindowOptions {
  readonly id: number;
  readonly firstPart: number;
  readonly title: string;
  /** The title's own number, for servers that change it. */
  readonly titleId?: number;
  readonly looks?: Looks;
}

/** What answers a click on a cross is larger than its picture, for those who play with their fingers. */
export const CROSS = { width: 30, height: 24, left: 7, top: 4, size: 16 } as const;

/** Answers around a cross whose picture has its corner here. */
export const closingAround = (x: number, y: number): Part => [
  x - CROSS.left,
  y - CROSS.top,
  hotspot(CROSS.width, CROSS.height, "Close", { atActionType: ACTION.close }),
];

export const closing = (x: number, y: number): readonly Part[] => [
  [x, y, picture(closeButton)],
  closingAround(x, y),
];

export const windowOf = (
  { id, firstPart, title, titleId, looks }: WindowOptions,
  parts: readonly Part[],
): Interface => ({
  type: 0,
  id,
  firstPart,
  looks: { ...WINDOW, ...looks },
  parts: [
    [0, WINDOW_TOP, picture(back)],
    [
      0,
      WINDOW_TOP + 7,
      text(title, {
        font: "fancy",
        colour: GOLD,
        centred: WINDOW.width,
        ...(titleId !== undefined && { id: titleId }),
      }),
    ],
    ...closing(WINDOW.width - 24, WINDOW_TOP + 7),
    ...parts,
  ],
});

/** What a side tab shows. */
export const sidePanel = (id: number, firstPart: number, parts: readonly Part[]): Interface => ({
  type: 0,
  id,
  firstPart,
  looks: { width: 190, height: 261 },
  parts,
});
