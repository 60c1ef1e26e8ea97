// What a player does with the pointer, and reads in the picture.
import { expect } from "vitest";
import type { Point } from "../../src/scene/frameLayout";
import type { Visit } from "./play";
import { placeOfText, REGULAR, showsText } from "./textOnScreen";

const TICK_MILLIS = 100;
/** A busy machine takes its time. */
export const PATIENTLY = { timeout: 15_000 };

/** The view's first line says what a click would do. */
const FIRST_LINE_BOTTOM = 15;

export async function pointAt({ page }: Visit, position: Point): Promise<void> {
  await page.locator("#game").hover({ position });
  // What is under the pointer is known a tick later.
  await page.waitForTimeout(2 * TICK_MILLIS);
}

export async function click(player: Visit, position: Point): Promise<void> {
  await pointAt(player, position);
  await player.page.locator("#game").click({ position });
}

export async function isOffered({ page }: Visit, words: string, colour: number): Promise<boolean> {
  const place = await placeOfText(page, words, colour);
  return place !== null && place.y < FIRST_LINE_BOTTOM;
}

export async function offers(
  player: Visit,
  place: Point,
  words: string,
  colour: number,
): Promise<void> {
  await pointAt(player, place);
  await expect.poll(() => isOffered(player, words, colour), PATIENTLY).toBe(true);
}

/** Others may stand in the way for a moment. */
export async function choose(
  player: Visit,
  place: Point,
  words: string,
  colour: number,
): Promise<void> {
  await offers(player, place, words, colour);
  await player.page.locator("#game").click({ position: place });
}

export const reads = ({ page }: Visit, line: string, colour: number, font = REGULAR) =>
  expect.poll(() => showsText(page, line, colour, font), PATIENTLY).toBe(true);
