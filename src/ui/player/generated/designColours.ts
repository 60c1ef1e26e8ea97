/** What each of the design's colours takes the place of in a preview of the player. */
export const PLAYER_BODY_COLOURS: readonly number[] = [6798, 8741, 25238, 4626, 4550];

/** By the design's colour slot: each begins as the body's palette does. */
export const PLAYER_BODY_RECOLOURS: readonly (readonly number[])[] = [
  [6798, 107, 10283, 16, 4797, 7744, 5799, 4634, 33697, 22433, 2983, 54193],
  [
    8741, 12, 64030, 43162, 7735, 8404, 1701, 38430, 24094, 10153, 56621, 4783, 1341, 16578, 35003,
    25239,
  ],
  [
    25238, 8742, 12, 64030, 43162, 7735, 8404, 1701, 38430, 24094, 10153, 56621, 4783, 1341, 16578,
    35003,
  ],
  [4626, 11146, 6439, 12, 4758, 10270],
  [4550, 4537, 5681, 5673, 5790, 6806, 8076, 4574],
];

/** The first colour is the one that the others replace. */
export const FACE_SKIN_COLOURS: readonly number[] = [9104, 10275, 7595, 3610, 7975, 25486];
export const EYES_SKIN_COLOURS: readonly number[] = [
  4540, 4529, 5674, 5667, 5785, 6802, 8072, 4562,
];
