type Numbers = Int32Array | Float32Array;

/** Where two arrays differ first, and how; much quicker than a deep comparison of big arrays. */
export function firstDifference(actual: Numbers, expected: Numbers): string {
  if (actual.length !== expected.length) return `length ${actual.length}, not ${expected.length}`;
  const at = actual.findIndex((value, index) => !Object.is(value, expected[index]));
  return at < 0 ? "none" : `[${at}] is ${actual[at]}, not ${expected[at]}`;
}
