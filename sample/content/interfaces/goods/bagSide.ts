// What the player carries, in place of the side tabs: beside a window that takes things or buys them.
import type { Interface, Looks } from "../../../encode/interfaces";
import { GOLD, grid, text } from "../parts";
import { sidePanel } from "../window";

export const bagSide = (
  id: number,
  firstPart: number,
  title: string,
  slots: { readonly id: number; readonly looks: Looks },
): Interface =>
  sidePanel(id, firstPart, [
    [0, 4, text(title, { font: "bold", colour: GOLD, centred: 190 })],
    [16, 22, grid({ ...slots, columns: 4, rows: 7, gap: [10, 2] })],
  ]);
