/** Counts of the last frame, of all frames, and what ended one early, for the diagnostics. */
export const overheadStats = {
  frames: 0,
  visited: 0,
  names: 0,
  icons: 0,
  balloons: 0,
  chatEffects: 0,
  threw: 0,
  lastError: "",
};
