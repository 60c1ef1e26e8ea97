// The outline of a triangle, walked row by row: one long edge from the top vertex to the last,
// opposite two short ones that meet at the middle vertex. The compiled twin of `triangleOutline`.

/** Vertices are numbered 0, 1 and 2; columns have `fractionBits` fraction bits. */
export let top: i32 = 0;
export let middle: i32 = 0;
export let last: i32 = 0;
/** The first row to draw, and how many there are above and below the middle vertex. */
export let row: i32 = 0;
export let upperRows: i32 = 0;
export let lowerRows: i32 = 0;
/** Rows by which the top and the middle vertex lie above the raster, and which are skipped. */
export let topSkip: i32 = 0;
export let middleSkip: i32 = 0;
export let longIsLeft: bool = false;
/** The edges' full heights, cut rows included. */
export let longHeight: i32 = 0;
export let upperHeight: i32 = 0;
export let lowerHeight: i32 = 0;
export let longColumn: i32 = 0;
export let longStep: i32 = 0;
export let upperColumn: i32 = 0;
export let upperStep: i32 = 0;
export let lowerColumn: i32 = 0;
export let lowerStep: i32 = 0;

/** Traces a triangle, cut to the rows from 0 to `clipBottom`; false when it has no such row. */
export function trace(
  yA: i32,
  yB: i32,
  yC: i32,
  xA: i32,
  xB: i32,
  xC: i32,
  fractionBits: i32,
  clipBottom: i32,
): bool {
  // Turned until the top vertex comes first, which keeps the direction of every edge.
  let yTop = yA;
  let yNext = yB;
  let yPrevious = yC;
  let xTop = xA;
  let xNext = xB;
  let xPrevious = xC;
  top = 0;
  if (yA > yB || yA > yC) {
    if (yB <= yC) {
      top = 1;
      yTop = yB;
      yNext = yC;
      yPrevious = yA;
      xTop = xB;
      xNext = xC;
      xPrevious = xA;
    } else {
      top = 2;
      yTop = yC;
      yNext = yA;
      yPrevious = yB;
      xTop = xC;
      xNext = xA;
      xPrevious = xB;
    }
  }
  // The smallest number has no opposite, so the rows above the raster couldn't be counted.
  if (yTop >= clipBottom || yTop === i32.MIN_VALUE) return false;
  const out = edgeStep((xNext - xTop) << fractionBits, yNext - yTop);
  const across = edgeStep((xPrevious - xNext) << fractionBits, yPrevious - yNext);
  const back = edgeStep((xTop - xPrevious) << fractionBits, yTop - yPrevious);

  const nextRow = min(yNext, clipBottom);
  const previousRow = min(yPrevious, clipBottom);
  const nextIsMiddle = nextRow < previousRow;
  const next = top === 2 ? 0 : top + 1;
  const previous = top === 0 ? 2 : top - 1;
  const long = nextIsMiddle ? back : out;
  const upper = nextIsMiddle ? out : back;
  const middleRow = nextIsMiddle ? nextRow : previousRow;
  topSkip = max(0, -yTop);
  middleSkip = max(0, -middleRow);
  row = yTop + topSkip;
  upperRows = middleRow + middleSkip - row;
  lowerRows = (nextIsMiddle ? previousRow : nextRow) - (middleRow + middleSkip);

  const levelRule = top === 0 || (top === 1 && nextIsMiddle);
  const right = levelRule && upperRows === 0 ? long : upper;
  const left = levelRule && upperRows === 0 ? across : long;
  longIsLeft = nextIsMiddle ? right > left : right >= left;

  middle = nextIsMiddle ? next : previous;
  last = nextIsMiddle ? previous : next;
  longHeight = (nextIsMiddle ? yPrevious : yNext) - yTop;
  upperHeight = (nextIsMiddle ? yNext : yPrevious) - yTop;
  lowerHeight = nextIsMiddle ? yPrevious - yNext : yNext - yPrevious;
  longColumn = (xTop << fractionBits) + long * topSkip;
  longStep = long;
  upperColumn = (xTop << fractionBits) + upper * topSkip;
  upperStep = upper;
  lowerColumn = ((nextIsMiddle ? xNext : xPrevious) << fractionBits) + across * middleSkip;
  lowerStep = across;
  return true;
}

/** What a fixed-point value changes by on each of `rows` rows, and 0 on an edge without any. */
export function edgeStep(difference: i32, rows: i32): i32 {
  return rows === 0 ? 0 : quotient(difference, rows);
}

/** A quotient that wraps where the machine's own division would trap. */
export function quotient(value: i32, by: i32): i32 {
  return by === -1 ? -value : value / by;
}

export function ofVertex(vertex: i32, a: i32, b: i32, c: i32): i32 {
  return vertex === 0 ? a : vertex === 1 ? b : c;
}
