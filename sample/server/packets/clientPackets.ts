// Every packet that a client may send, with the size of its body: a packet of fixed size carries no
// length, so one that is missing here would throw the whole stream out of step.

/** The body's length follows the opcode as one byte. */
const COUNTED = -1;

const COUNTED_OPCODES = [4, 5, 11, 60, 103, 126, 127];

/** Opcodes of fixed size, by the size of their body. */
const OPCODES_BY_SIZE: Readonly<Record<number, readonly number[]>> = {
  0: [0, 78, 121, 130, 136, 148, 225, 240],
  1: [3, 85, 175, 189, 229],
  2: [17, 18, 21, 39, 40, 72, 73, 128, 134, 139, 142, 153, 155, 200, 204, 231, 232],
  3: [95],
  4: [2, 6, 7, 86, 131, 249],
  5: [164, 248],
  6: [23, 70, 79, 132, 140, 141, 156, 228, 234, 252, 253],
  7: [214, 222],
  8: [14, 16, 35, 41, 74, 75, 87, 122, 133, 181, 185, 188, 215, 236, 239],
  9: [208],
  10: [43, 57, 117, 129, 135, 138, 145, 237],
  12: [25, 53],
  14: [192],
};

const SIZES = new Map<number, number>([
  ...COUNTED_OPCODES.map((opcode) => [opcode, COUNTED] as const),
  ...Object.entries(OPCODES_BY_SIZE).flatMap(([size, opcodes]) =>
    opcodes.map((opcode) => [opcode, Number(size)] as const),
  ),
]);

/** The packets that this world acts on. */
export const CLIENT = {
  publicChat: 4,
  walk: 164,
  walkOnMap: 248,
  regionLoaded: 121,
  /** The first thing that one can do with an NPC. */
  npcOption: 155,
} as const;

/** The size of a packet's body; "counted" when its length stands before it; none if unknown. */
export function bodySize(opcode: number): number | "counted" | undefined {
  const size = SIZES.get(opcode);
  return size === COUNTED ? "counted" : size;
}
