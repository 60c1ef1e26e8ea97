// Windows over the middle of the view: all have the same back, a title and a button to close them.
import type { Component, Interface, Looks, Part } from "../../encode/interfaces";
import type { Painting } from "../../paint/Painting";
import { closeButton, windowBack } from "../art/windows";
import { ACTION, GOLD, picture, text } from "./parts";

export const WINDOW = { width: 512, height: 334 } as const;

/** The client writes what a click will do above it. */
export const WINDOW_TOP = 17;
const back: Painting = windowBack(WINDOW.width, WINDOW.height - WINDOW_TOP);

export interface WindowOptions {
  readonly id: number;
  readonly firstPart: number;
  readonly title: string;
  /** The title's own number, for servers that change it. */
  readonly titleId?: number;
  readonly looks?: Looks;
}

export const closing = (painting: Painting): Component =>
  picture(painting, { looks: { atActionType: ACTION.close, tooltip: "Close" } });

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
    [WINDOW.width - 24, WINDOW_TOP + 7, closing(closeButton)],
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
