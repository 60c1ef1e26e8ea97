// How long the body of each packet from the game server is. Either both ends know the length, or it
// follows the opcode in one or two bytes.

/** The length follows in one byte. */
export const VAR_BYTE = -1;
/** The length follows in two bytes, the high one first. */
export const VAR_SHORT = -2;

/** The base table, 16 opcodes a row. */
// biome-ignore format: a table
const INCOMING_PACKET_SIZES = Int8Array.of(
  0, 0, -2, 1, 6, 0, 0, 0, 4, 1, 0, 2, -1, 1, 1, -1,
  1, 0, 0, 0, 0, 0, 0, 0, 1, 0, 0, -1, 1, 1, 6, 0,
  0, 0, -2, 4, 3, 0, 2, 0, -1, -2, 3, 6, 9, 8, -2, 6,
  0, 0, 9, 0, 0, -2, 7, 4, 0, 0, 0, 0, -2, 1, -1, 0,
  2, -2, 0, 0, 0, 0, 8, 3, 2, -1, 2, 6, 0, 0, 2, 4,
  3, -2, 0, 0, 7, 2, 1, 6, 6, 0, 2, 2, 3, 6, 0, 0,
  0, 2, 0, 1, 2, 2, 0, 1, -1, 4, 1, 0, 1, 0, 1, 1,
  1, 1, 2, 1, 0, 15, 0, 0, 0, 4, 4, -1, 9, -2, -2, 1,
  0, 4, -1, 4, -2, 0, 9, 0, 0, 0, 0, 0, 3, 10, 2, 0,
  0, 0, 0, 15, 0, 0, 0, 5, 0, 3, 0, 0, 5, 0, 0, 26,
  4, 5, 0, 0, 3, 0, 6, 0, 0, 0, 0, 5, -2, -2, 5, 5,
  10, 6, 5, -2, 0, 0, 0, 0, 0, 2, 0, -1, 0, 0, 10, 9,
  0, 0, 0, 2, -1, 0, -1, 0, 4, 0, 9, -2, -2, -1, 3, 9,
  6, 6, 0, 0, 8, 8, -1, 7, 0, -2, 2, 0, 0, 1, -2, -2,
  0, 13, -1, 0, 0, 0, 8, -2, 0, 4, 0, 15, 0, 0, 0, 0,
  2, -2, 0, 0, -1, 0, 12, -2, 6, 3, -1, 0, 0, -2, 6, 0,
);

/** Opcodes whose length differs from the base table's: here it takes the table's place… */
const SIZE_SET: ReadonlyMap<number, number> = new Map([
  [4, 7],
  [97, 4],
  [117, 16],
]);

/** …and here it is added to the table's. */
const SIZE_ADD: ReadonlyMap<number, number> = new Map([
  [71, 2],
  [79, 2],
  [248, 2],
]);

const FRAMED_LENGTHS = INCOMING_PACKET_SIZES.map(
  (size, opcode) => SIZE_SET.get(opcode) ?? size + (SIZE_ADD.get(opcode) ?? 0),
);

/** The length of an opcode's body in bytes, or `VAR_BYTE` or `VAR_SHORT`. */
export const framedLength = (opcode: number): number => FRAMED_LENGTHS[opcode];
