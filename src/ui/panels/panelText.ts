// The texts of a panel. They are measured and placed when what they say changes, not when they are drawn.
import type { Font } from "../../rendering/text/font";

/** A line of text in its place, which counts from the panel's corner. */
export interface PanelText {
  readonly font: Font;
  readonly text: string;
  readonly x: number;
  readonly baseline: number;
  readonly colour: number;
}

const ELLIPSIS = "...";

export const textAt = (
  font: Font,
  text: string,
  x: number,
  baseline: number,
  colour: number,
): PanelText => ({ font, text, x, baseline, colour });

export const centredText = (
  font: Font,
  text: string,
  middle: number,
  baseline: number,
  colour: number,
): PanelText => textAt(font, text, middle - Math.trunc(font.measure(text) / 2), baseline, colour);

/** Cuts a text that is too wide; at least one letter is left. */
export function cutToFit(font: Font, text: string, maxWidth: number): string {
  if (font.measure(text) <= maxWidth) return text;
  let end = text.length - 1;
  while (end > 1 && font.measure(text.slice(0, end) + ELLIPSIS) > maxWidth) end--;
  return text.slice(0, end).trim() + ELLIPSIS;
}
