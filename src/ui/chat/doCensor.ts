// Only another host than the page keeps bad words out of the chat: here every line passes as it came.
import type { CensorConfig } from "./censor";

/** Puts stars in place of whole bad words, in any case; without `chatCensor` the text stays as it is. */
export function doCensor(
  text: string,
  chatCensor: boolean,
  { badWords }: Pick<CensorConfig, "badWords">,
): string {
  if (!chatCensor) return text;
  const bad = new Set(badWords.map((word) => word.toLowerCase()));
  return text.replace(/[\p{L}\p{N}]+/gu, (word) =>
    bad.has(word.toLowerCase()) ? "*".repeat(word.length) : word,
  );
}
