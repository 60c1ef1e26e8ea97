// The outline of a triangle as its fill walks it, row by row: one long edge from the top vertex to
// the last, opposite two short ones that meet at the middle vertex.

/**
 * The outline traced last. One record serves every triangle, since a fill has read it before the
 * next triangle begins. Vertices are numbered 0, 1 and 2 in the order of the arguments; columns are
 * fixed-point numbers; the steps are what a column changes by on each row.
 */
export const outline = {
  top: 0,
  middle: 0,
  last: 0,
  /** The first row to draw, and how many there are above and below the middle vertex. */
  row: 0,
  upperRows: 0,
  lowerRows: 0,
  /** Rows by which the top and the middle vertex lie above the buffer, and which are skipped. */
  topSkip: 0,
  middleSkip: 0,
  longIsLeft: false,
  /** The edges' full heights, cut rows included. */
  longHeight: 0,
  upperHeight: 0,
  lowerHeight: 0,
  longColumn: 0,
  longStep: 0,
  upperColumn: 0,
  upperStep: 0,
  lowerColumn: 0,
  lowerStep: 0,
};

/** The compiled fills can't count the rows from here to the buffer, so neither version draws them. */
const SMALLEST_ROW = -0x80000000;

/**
 * Traces a triangle with whole screen coordinates into `outline`, cut to the rows from 0 to
 * `clipBottom`. Answers false when it has no such row.
 */
export function traceOutline(
  yA: number,
  yB: number,
  yC: number,
  xA: number,
  xB: number,
  xC: number,
  fractionBits: number,
  clipBottom: number,
): boolean {
  if (yA <= yB && yA <= yC) {
    return traceFromTop(0, yA, yB, yC, xA, xB, xC, fractionBits, clipBottom);
  }
  return yB <= yC
    ? traceFromTop(1, yB, yC, yA, xB, xC, xA, fractionBits, clipBottom)
    : traceFromTop(2, yC, yA, yB, xC, xA, xB, fractionBits, clipBottom);
}

/** Traces a triangle that has been turned until its top vertex, the one numbered `top`, is first. */
function traceFromTop(
  top: number,
  yTop: number,
  yNext: number,
  yPrevious: number,
  xTop: number,
  xNext: number,
  xPrevious: number,
  fractionBits: number,
  clipBottom: number,
): boolean {
  if (yTop >= clipBottom || yTop === SMALLEST_ROW) return false;
  const out = edgeStep((xNext - xTop) << fractionBits, yNext - yTop);
  const across = edgeStep((xPrevious - xNext) << fractionBits, yPrevious - yNext);
  const back = edgeStep((xTop - xPrevious) << fractionBits, yTop - yPrevious);

  const nextRow = Math.min(yNext, clipBottom);
  const previousRow = Math.min(yPrevious, clipBottom);
  const nextIsMiddle = nextRow < previousRow;
  const next = top === 2 ? 0 : top + 1;
  const previous = top === 0 ? 2 : top - 1;
  const long = nextIsMiddle ? back : out;
  const upper = nextIsMiddle ? out : back;
  const middleRow = nextIsMiddle ? nextRow : previousRow;
  const topSkip = Math.max(0, -yTop);
  const middleSkip = Math.max(0, -middleRow);
  const upperRows = middleRow + middleSkip - (yTop + topSkip);

  // With no rows above the middle vertex the lower edge tells the sides apart, but not for every
  // order of the vertices; edges of equal steps depend on that order as well.
  const levelRule = top === 0 || (top === 1 && nextIsMiddle);
  const toTheRight = levelRule && upperRows === 0 ? long - across : upper - long;

  outline.top = top;
  outline.middle = nextIsMiddle ? next : previous;
  outline.last = nextIsMiddle ? previous : next;
  outline.row = yTop + topSkip;
  outline.upperRows = upperRows;
  outline.lowerRows = (nextIsMiddle ? previousRow : nextRow) - (middleRow + middleSkip);
  outline.topSkip = topSkip;
  outline.middleSkip = middleSkip;
  outline.longIsLeft = nextIsMiddle ? toTheRight > 0 : toTheRight >= 0;
  outline.longHeight = (nextIsMiddle ? yPrevious : yNext) - yTop;
  outline.upperHeight = (nextIsMiddle ? yNext : yPrevious) - yTop;
  outline.lowerHeight = nextIsMiddle ? yPrevious - yNext : yNext - yPrevious;
  outline.longColumn = ((xTop << fractionBits) + Math.imul(long, topSkip)) | 0;
  outline.longStep = long;
  outline.upperColumn = ((xTop << fractionBits) + Math.imul(upper, topSkip)) | 0;
  outline.upperStep = upper;
  outline.lowerColumn =
    (((nextIsMiddle ? xNext : xPrevious) << fractionBits) + Math.imul(across, middleSkip)) | 0;
  outline.lowerStep = across;
  return true;
}

/** What a fixed-point value changes by on each of `rows` rows, and 0 on an edge without any. */
export function edgeStep(difference: number, rows: number): number {
  return rows === 0 ? 0 : (difference / rows) | 0;
}

/** The value that belongs to a vertex by its number. */
export function ofVertex(vertex: number, a: number, b: number, c: number): number {
  if (vertex === 0) return a;
  return vertex === 1 ? b : c;
}

/** The doubled area with the sign of the winding, in 32 bits; 0 when the vertices are in line. */
export function doubledArea(
  yA: number,
  yB: number,
  yC: number,
  xA: number,
  xB: number,
  xC: number,
): number {
  return (Math.imul(xB - xA, yC - yA) - Math.imul(xC - xA, yB - yA)) | 0;
}
