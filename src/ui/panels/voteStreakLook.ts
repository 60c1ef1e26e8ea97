// What the sections of the vote streak's panel have in common.
import type { Font } from "../../rendering/text/font";
import { type PanelCanvas, PanelColour, pixelIcon } from "./canvasPanel";
import { type PanelText, textAt } from "./panelText";

/**
 * Supplies the sections with their frame, title, marks and stand-by texts. drawSection paints
 * straight onto the canvas, while sectionTitle takes no canvas and returns the title as a
 * PanelText. Both want the section's own x and y.
 */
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

export function drawSection(
  canvas: PanelCanvas,
  x: number,
  y: number,
  width: number,
  height: number,
): void {
  canvas.inset(x, y, width, height, 45);
  // A dark line over a light one makes a groove, kept 4 pixels off both sides.
  canvas.fill(x + 4, y + 20, width - 8, 1, PanelColour.EdgeDark);
  canvas.fill(x + 4, y + 21, width - 8, 1, PanelColour.EdgeLight);
}

/**
 * The baseline at 15 puts the title 5 pixels above the groove.
 */
export const sectionTitle = (bold: Font, text: string, x: number, y: number): PanelText =>
  textAt(bold, text, x + 8, y + 15, PanelColour.Orange);
