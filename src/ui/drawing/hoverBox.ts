// A pale yellow box with a hint in it.

import type { Raster2D } from "../../rendering/pixels/Raster2D";
import type { Font } from "../../rendering/text/font";

const PANEL_COLOUR = 0xffffa0;
const BLACK = 0;
const LINE_PITCH = 16;
const FIRST_BASELINE = 14;

/** The small font writes the text; the box is as wide as it would be in bold. */
export function drawHoverBox(
  raster: Raster2D,
  boldFont: Font,
  smallFont: Font,
  x: number,
  y: number,
  text: string,
): void {
  const lines = splitVmLines(text);
  if (lines.length === 0) return;
  const height = lines.length * LINE_PITCH + 6;
  const width = boxWidth(lines.map((line) => boldFont.measure(line)));
  raster.fillRect(x, y, width, height, PANEL_COLOUR);
  raster.drawRect(x, y, width, height, BLACK);
  for (const [row, line] of lines.entries()) {
    smallFont.draw(raster, line, x + 3, y + FIRST_BASELINE + 1 + row * LINE_PITCH, BLACK);
  }
}

function boxWidth([first = 0, ...others]: readonly number[]): number {
  let width = first - 3;
  for (const line of others) {
    if (width <= line + 6) width = line + 2;
  }
  return width;
}

/** The lines of a text, without the empty ones that follow the last. */
function splitVmLines(text: string): string[] {
  if (!text.includes("\n")) return [text];
  const lines = text.split("\n");
  while (lines.at(-1) === "") lines.pop();
  return lines;
}
