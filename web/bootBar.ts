// The loading bar on the canvas, which stays until the login screen takes over.

import type { Raster2D } from "../src/rendering/pixels/Raster2D";
import type { Font } from "../src/rendering/text/font";

const WIDTH = 304;
const HEIGHT = 34;
const BORDER = 2;
const COLOUR = 0x8c1111;
const TEXT_COLOUR = 0xffffff;
const TEXT_BELOW = 20;

/** `font` is null until the load has brought it. */
export function drawBootBar(
  raster: Raster2D,
  font: Font | null,
  text: string,
  percentage: number,
): void {
  const x = (raster.width - WIDTH) >> 1;
  const y = (raster.height - HEIGHT) >> 1;
  const fill = Math.floor(((WIDTH - 2 * BORDER) * percentage) / 100);
  raster.resetClip();
  raster.fillRect(0, 0, raster.width, raster.height, 0);
  raster.drawRect(x, y, WIDTH, HEIGHT, COLOUR);
  raster.fillRect(x + BORDER, y + BORDER, fill, HEIGHT - 2 * BORDER, COLOUR);
  if (!font) return;
  const line = `${text} ${percentage}%`;
  font.draw(
    raster,
    line,
    Math.trunc((raster.width - font.measure(line)) / 2),
    y + HEIGHT + TEXT_BELOW,
    TEXT_COLOUR,
  );
}
