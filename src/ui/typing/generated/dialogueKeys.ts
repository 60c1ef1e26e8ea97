// The dialogues of the chat box that keys can answer, by their interfaces.

/** Those that the space bar continues as a click on the text does. */
export const SPACE_CONTINUE_ZERO: ReadonlySet<number> = new Set([
  306, 310, 315, 321, 356, 359, 363, 368, 374, 968, 973, 979, 986, 4882, 4887, 4893, 4900, 6179,
]);

/** Those that want a choice, which the space bar can't make. */
export const SPACE_CONTINUE_ONE_EXCLUSIONS: ReadonlySet<number> = new Set([
  -1, 2459, 2469, 2480, 2492,
]);

/** Those whose options have numbers. */
export const NUMBERED_OPTION_DIALOGUES: ReadonlySet<number> = new Set([
  2459, 2469, 2480, 2492, 14170,
]);
