// What a player does with the pointer, and reads in the picture.
import { expect } from "vitest";
import type { Point } from "../../src/core/geometry";
import { frames, PATIENTLY, type Visit } from "./play";
import { placeOfText, REGULAR, showsText } from "./textOnScreen";

/** On the map, where nobody can be under the pointer. */
export const THREE_TILES_LEFT = { x: 614, y: 85 };

/** One finds out what is under the pointer, the next one's ticks act on it, and the last one shows that. */
const FRAMES_TO_ACT = 3;

/** The view's first line says what a click would do. */
const FIRST_LINE_BOTTOM = 15;

/** Somebody at a page. */
type Player = Pick<Visit, "page">;

/** Waits until the client shows what is there. */
export async function pointAt({ page }: Player, position: Point): Promise<void> {
  await page.locator("#game").hover({ position });
  await frames(page, FRAMES_TO_ACT);
}

/** Waits until the client has acted on it: another click could take its place before. */
export async function click(
  { page }: Player,
  position: Point,
  button: "left" | "right" = "left",
): Promise<void> {
  await page.locator("#game").click({ position, button });
  await frames(page, FRAMES_TO_ACT);
}

export async function isOffered({ page }: Player, words: string, colour: number): Promise<boolean> {
  const place = await placeOfText(page, words, colour);
  return place !== null && place.y < FIRST_LINE_BOTTOM;
}

export async function offers(
  player: Player,
  place: Point,
  words: string,
  colour: number,
): Promise<void> {
  await pointAt(player, place);
  await expect.poll(() => isOffered(player, words, colour), PATIENTLY).toBe(true);
}

/** Clicks on what comes to be there. */
export async function choose(
  player: Player,
  place: Point,
  words: string,
  colour: number,
): Promise<void> {
  await offers(player, place, words, colour);
  await click(player, place);
}

export const reads = ({ page }: Player, line: string, colour: number, font = REGULAR) =>
  expect.poll(() => showsText(page, line, colour, font), PATIENTLY).toBe(true);

/** Clicks where something comes to be written. */
export async function clickOn(
  player: Player,
  words: string,
  colour: number,
  font = REGULAR,
): Promise<void> {
  const find = () => placeOfText(player.page, words, colour, font);
  await expect.poll(find, PATIENTLY).not.toBeNull();
  const place = await find();
  if (!place) throw new Error(`"${words}" is gone again`);
  await click(player, { x: place.x + 5, y: place.y + 5 });
}
