/** Splits at each separator. Empty pieces at the end are left out, unless the text has no separator. */
export function vmSplit(text: string, separator: string): string[] {
  const pieces = text.split(separator);
  if (pieces.length === 1) return pieces;
  return pieces.slice(0, pieces.findLastIndex((piece) => piece !== "") + 1);
}
