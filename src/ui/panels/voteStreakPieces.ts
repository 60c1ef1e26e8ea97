// What the sections of the vote streak's panel have in common.
import type { Font } from "../../rendering/text/font";
import { amountColour, intToKOrMil } from "../components/numberFormat";
import { type PanelCanvas, PanelColour, pixelIcon } from "./canvasPanel";
import type { ItemPicture } from "./panelSprites";

export const DARK_GREY = 0x6f6a5e;
/** Of milestones that lie behind the player. */
export const CLAIMED_EDGE = 0x8c6a1c;
export const LOADING = "Loading rewards...";
export const UNNAMED_REWARD = "Reward";

export const CHECK = pixelIcon(
  ".......#",
  "......##",
  "#....##.",
  "##..##..",
  ".####...",
  "..##....",
);
export const LOCK = pixelIcon(
  "..###..",
  ".#...#.",
  ".#...#.",
  "#######",
  "###.###",
  "###.###",
  "#######",
);
export const STAR = pixelIcon(
  "...#...",
  "..###..",
  "#######",
  ".#####.",
  "..###..",
  ".##.##.",
  ".#...#.",
);

export function paintSection(
  canvas: PanelCanvas,
  x: number,
  y: number,
  width: number,
  height: number,
  title: string,
  bold: Font,
): void {
  canvas.inset(x, y, width, height, 45);
  canvas.write(bold, title, x + 8, y + 15, PanelColour.Orange);
  canvas.fill(x + 4, y + 20, width - 8, 1, PanelColour.EdgeDark);
  canvas.fill(x + 4, y + 21, width - 8, 1, PanelColour.EdgeLight);
}

/** How many of an item, where it is more than one. */
export function writeAmount(
  canvas: PanelCanvas,
  { amount }: ItemPicture,
  small: Font,
  x: number,
  baseline: number,
): void {
  if (amount > 1) canvas.write(small, intToKOrMil(amount), x, baseline, amountColour(amount));
}
