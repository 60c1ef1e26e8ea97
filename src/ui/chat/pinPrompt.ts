const PIN_LENGTH = 4;

/** How many digits a question for a PIN wants; null for any other question. */
export const pinPromptLength = (title: string): number | null =>
  /\bpin\b/i.test(title) ? PIN_LENGTH : null;
