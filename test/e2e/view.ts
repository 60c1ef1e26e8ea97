// Looks at a part of the game's picture, to tell whether something has changed there.
import type { Page } from "playwright-core";
import { picture } from "./picture";

export interface Area {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/** Red, green and blue of each pixel, one after the other. */
export async function coloursIn(page: Page, area: Area): Promise<readonly number[]> {
  const { data, width } = await picture(page);
  return Array.from({ length: area.width * area.height }, (_, at) => {
    const x = area.x + (at % area.width);
    const y = area.y + Math.floor(at / area.width);
    return [...data.subarray(4 * (y * width + x), 4 * (y * width + x) + 3)];
  }).flat();
}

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
