/** The parts of a teleport's row, counted from its label, and where each stands in the row. */
export const TELEPORT_ROW_PARTS: readonly {
  readonly offset: number;
  readonly x: number;
  readonly y: number;
}[] = [
  { offset: -6, x: 0, y: 0 },
  { offset: -5, x: 110, y: 3 },
  { offset: -4, x: 110, y: 3 },
  { offset: -2, x: 110, y: 3 },
  { offset: -1, x: 112, y: 3 },
  { offset: 0, x: 3, y: 4 },
];
