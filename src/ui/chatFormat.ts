const MAX_LENGTH = 80;

/** Tidies a line of the clan's chat: no shouting, and a capital at the start of each sentence. */
export const processText = (text: string): string =>
  text
    .slice(0, MAX_LENGTH)
    .toLowerCase()
    .replaceAll("_", " ")
    .replace(/[a-z0-9]/, (first) => first.toUpperCase())
    .replace(/[.!?]\s*[a-z]/g, (start) => start.toUpperCase())
    .replace(/^./, (first) => first.toUpperCase());
