/** The script variables of the screen at a floor's end; the server sets those without a note. */
export const Varc = {
  /** The party slot whose row is open, 0 for none. The player's clicks set it. */
  OpenSlot: 1184,
  /** How much of the screen is still covered, from 255 down. The screen's own. */
  Fade: 1185,
  /** Ticks of the tally. The screen's own. */
  Clock: 1186,
  Floor: 1187,
  /** 2 and 3 add to the total. */
  Tier: 1188,
  /** What the transparency of the pulsing highlight changes by. The screen's own. */
  PulseStep: 1189,
  /** Two digits that a bonus stands for. */
  Code: 1191,
  /** The tally waits while it is 0. */
  Ready: 1192,
  /** In parts of 10,000, as all that change the total. */
  Ratio: 1195,
  /** 1 lowers the total a little. */
  Reduced: 1196,
  Bonus: 1236,
  FloorAmount: 1237,
  PrestigeAmount: 1238,
  /** The total counts for this one. */
  BaseAmount: 1239,
  HighestFloor: 1319,
  /** 1 to 5 lower the total, the less the higher. */
  Level: 1320,
  Unbalanced: 1321,
} as const;

// Here the game's scripts read variables of the player that this client has no names for.
export const getvarpbit = (): number => 1;
export const getvar = (): number => 1;
