// Where the buttons of the side tabs stand. A slot is a place for a button: eight in the first row, eight
// in the second. The tables go by slot, their numbers count from the left or top end of the strip.

/** The tab of each slot. */
export const TAB_ORDER: readonly number[] = [
  ...[0, 1, 2, 14, 3, 4, 5, 6],
  ...[15, 8, 9, 7, 11, 12, 13, 16],
];

// ── Icons of the fixed layout, in the present look and the old one ──

export const SIDE_ICON_X: readonly number[] = [
  ...[8, 37, 67, 97, 127, 159, 187, 217],
  ...[7, 38, 69, 97, 127, 157, 189, 217],
];
export const SIDE_ICON_Y: readonly number[] = [
  ...[9, 9, 8, 8, 8, 8, 8, 8],
  ...[307, 306, 306, 307, 306, 306, 304, 308],
];
export const SIDE_ICON_OLD_X: readonly number[] = [
  ...[13, 46, 80, 111, 111, 144, 178, 212],
  ...[9, 46, 81, 112, 145, 178, 212, 217],
];
export const SIDE_ICON_OLD_Y: readonly number[] = [
  ...[9, 8, 8, 7, 5, 3, 4, 8],
  ...[304, 306, 306, 307, 306, 306, 306, 308],
];

// ── Buttons of the resizable layout ──

export const TAB_POSITION_X: readonly number[] = [
  ...[8, 37, 67, 97, 127, 159, 187, 217],
  ...[7, 38, 69, 97, 127, 157, 187, 217],
];
export const TAB_ICON_Y: readonly number[] = [
  ...[9, 9, 8, 8, 8, 8, 8, 8],
  ...[8, 8, 8, 9, 8, 8, 8, 9],
];

/** The old look in two rows, of seven buttons each. */
export const TAB_POSITION_X_VARN: readonly number[] = [
  ...[0, 33, 66, 97, 130, 164, 198, 0],
  ...[33, 66, 99, 132, 165, 198, 231, 7],
];
/** The old look in one row. */
export const TAB_POSITION_X_VARN_SMALL: readonly number[] = [
  ...[0, 33, 66, 97, 130, 164, 198, 231],
  ...[0, 33, 66, 99, 132, 165, 198, 231, 7],
];
export const TAB_ICON_Y_VARN: readonly number[] = [
  ...[9, 9, 8, 8, 4, 6, 8, 8],
  ...[8, 9, 8, 6, 8, 9],
];
