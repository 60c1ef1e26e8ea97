// The animations of a creature of the newest edition, which no archive holds.

export interface CreatureSequence {
  /**
   * The ids run from 17964 to 17976 in ascending order without a gap. The array index is not the
   * id: 17966 stands at index 2, so a lookup has to search, build a map or subtract 17964.
   */
  readonly id: number;
  /**
   * Each sequence has a frame group of its own, but the groups don't follow the order of the ids:
   * 17964 uses 16531 and 17965 uses 16535. The number therefore can't be computed from the id.
   */
  readonly frameGroup: number;
  /**
   * Left out for 17964 and 17965, so a reader has to handle undefined. Where it is given, it lies
   * between 6 and 100.
   */
  readonly forcedPriority?: number;
  /**
   * Only 17975 gives one, with the value 1. For the others it is undefined, which is not the same
   * as a step of 0.
   */
  readonly frameStep?: number;
  /**
   * Runs parallel to `frameFiles`: entry i belongs to the frame whose file is entry i there. In
   * 17966 the fourth delay, 5, goes with file 2. The type doesn't enforce equal lengths, so an
   * edit must change both lists together.
   */
  readonly delays: readonly number[];
  /** The file of each frame in the frame group. */
  readonly frameFiles: readonly number[];
}

/**
 * A file may occur more than once in a sequence, and each occurrence has its own delay: 17971
 * alternates between files 5 and 6, and 17975 shows file 15 twice in a row, with delays of 11 and
 * 22. Removing duplicates from a list would shift the pairs.
 */
export const CREATURE_SEQUENCES: readonly CreatureSequence[] = [
  {
    id: 17964,
    frameGroup: 16531,
    delays: [4, 3, 4, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 3, 4, 3, 4, 3, 3, 3, 3, 3],
    frameFiles: [
      1, 13, 7, 14, 2, 15, 8, 16, 3, 17, 9, 18, 6, 19, 10, 20, 4, 21, 11, 22, 5, 23, 12, 24,
    ],
  },
  {
    id: 17965,
    frameGroup: 16535,
    delays: [5, 3, 3, 3, 3, 3, 3, 5, 3, 3, 3, 3, 3, 3],
    frameFiles: [1, 5, 9, 3, 11, 7, 14, 2, 6, 10, 4, 12, 8, 13],
  },
  {
    id: 17966,
    frameGroup: 16528,
    forcedPriority: 6,
    delays: [2, 2, 2, 5, 5, 2, 2, 3, 3, 3, 1],
    frameFiles: [1, 4, 6, 2, 7, 3, 10, 5, 9, 8, 1],
  },
  {
    id: 17967,
    frameGroup: 16534,
    forcedPriority: 7,
    delays: [8, 8, 8, 3, 3, 4, 3, 2, 1, 3, 3, 6, 5, 5, 4, 5, 5, 6, 4, 2, 1],
    frameFiles: [1, 4, 5, 9, 20, 3, 19, 10, 16, 2, 17, 11, 8, 18, 14, 6, 15, 7, 12, 13, 1],
  },
  {
    id: 17968,
    frameGroup: 16526,
    forcedPriority: 15,
    delays: [1, 2, 2, 3, 3, 4, 3, 3, 5, 3, 1],
    frameFiles: [1, 11, 8, 3, 5, 7, 2, 9, 4, 6, 10],
  },
  {
    id: 17969,
    frameGroup: 16529,
    forcedPriority: 100,
    delays: [
      5, 5, 6, 6, 12, 12, 12, 12, 12, 12, 12, 12, 12, 12, 12, 12, 12, 12, 12, 12, 11, 12, 3, 2, 5,
      5, 5, 6, 6, 1,
    ],
    frameFiles: [
      1, 24, 23, 25, 2, 3, 4, 5, 16, 10, 7, 6, 15, 11, 8, 12, 17, 13, 9, 14, 20, 18, 19, 29, 28, 21,
      26, 22, 27, 1,
    ],
  },
  {
    id: 17970,
    frameGroup: 16536,
    forcedPriority: 50,
    delays: [3, 4, 4, 4, 4, 4, 8, 9, 6, 6, 5, 6, 6, 5, 4, 4, 4, 4, 4, 4, 6, 8, 4, 3, 1],
    frameFiles: [
      1, 7, 5, 6, 4, 9, 8, 10, 2, 14, 12, 15, 3, 16, 13, 21, 17, 22, 11, 23, 18, 19, 20, 24, 25,
    ],
  },
  {
    id: 17971,
    frameGroup: 16533,
    forcedPriority: 20,
    delays: [
      4, 4, 4, 4, 4, 4, 4, 4, 3, 2, 4, 3, 3, 3, 7, 5, 4, 5, 5, 7, 2, 3, 2, 3, 3, 5, 5, 5, 5, 5, 5,
      5, 5, 5, 5, 5, 5, 5, 5, 5, 5, 4, 6, 6, 9, 8, 1,
    ],
    frameFiles: [
      7, 24, 2, 25, 18, 28, 26, 29, 1, 31, 19, 22, 23, 30, 27, 3, 21, 8, 9, 20, 4, 10, 11, 12, 13,
      5, 6, 5, 6, 5, 6, 5, 6, 5, 6, 5, 6, 5, 6, 5, 6, 5, 17, 14, 15, 16, 7,
    ],
  },
  {
    id: 17972,
    frameGroup: 16530,
    forcedPriority: 20,
    delays: [
      4, 4, 5, 4, 4, 2, 2, 1, 1, 2, 2, 4, 4, 6, 5, 4, 2, 2, 1, 2, 3, 3, 4, 4, 4, 1, 1, 1, 3, 4, 1,
    ],
    frameFiles: [
      1, 14, 15, 2, 16, 3, 23, 26, 27, 4, 25, 5, 6, 7, 8, 21, 9, 22, 10, 11, 12, 20, 18, 13, 24, 17,
      30, 29, 28, 19, 1,
    ],
  },
  {
    id: 17973,
    frameGroup: 16524,
    forcedPriority: 7,
    delays: [3, 3, 3, 5, 4, 2, 1, 1, 4, 4, 4, 4, 4, 4, 4, 5, 4, 1],
    frameFiles: [1, 8, 9, 10, 5, 11, 17, 2, 4, 12, 7, 13, 6, 14, 3, 15, 16, 1],
  },
  {
    id: 17974,
    frameGroup: 16523,
    forcedPriority: 7,
    delays: [3, 2, 2, 2, 4, 3, 4, 4, 2, 2, 6, 5, 5, 5, 5, 5, 1],
    frameFiles: [1, 10, 14, 2, 12, 15, 6, 16, 3, 4, 9, 5, 11, 7, 8, 13, 1],
  },
  {
    id: 17975,
    frameGroup: 16527,
    forcedPriority: 100,
    frameStep: 1,
    delays: [3, 3, 3, 4, 6, 4, 4, 3, 3, 3, 4, 4, 6, 6, 6, 4, 4, 3, 4, 4, 5, 11, 22, 1],
    frameFiles: [
      1, 18, 2, 3, 4, 8, 22, 9, 10, 11, 5, 19, 12, 21, 20, 17, 6, 13, 14, 7, 16, 15, 15, 23,
    ],
  },
  {
    id: 17976,
    frameGroup: 16525,
    forcedPriority: 9,
    delays: [4, 4, 3, 5, 4, 4, 3, 2, 3, 2, 2, 3, 2, 2, 2, 1, 1, 1, 1, 2, 3, 4, 1, 1],
    frameFiles: [
      1, 9, 8, 15, 2, 10, 11, 5, 3, 7, 19, 4, 13, 22, 14, 20, 23, 6, 24, 21, 16, 12, 17, 18,
    ],
  },
];
