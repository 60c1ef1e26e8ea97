// Looks at a part of the game's picture, to tell whether something has changed there.
import type { Page } from "playwright-core";

export interface Area {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/** Red, green and blue of each pixel, one after the other. */
export const coloursIn = (page: Page, area: Area): Promise<readonly number[]> =>
  page.evaluate(({ x, y, width, height }) => {
    const context = document.querySelector<HTMLCanvasElement>("#game")?.getContext("2d");
    if (!context) throw new Error("the game has no picture");
    const { data } = context.getImageData(x, y, width, height);
    return Array.from(data).filter((_, at) => at % 4 < 3);
  }, area);

/** Shading may differ a little from frame to frame. */
const SLIGHT = 12;

/** How many pixels of an area look different now. */
export async function changesIn(
  page: Page,
  area: Area,
  before: readonly number[],
): Promise<number> {
  const now = await coloursIn(page, area);
  let changes = 0;
  for (let at = 0; at < now.length; at += 3) {
    if ([0, 1, 2].some((part) => Math.abs(now[at + part] - before[at + part]) > SLIGHT)) changes++;
  }
  return changes;
}
