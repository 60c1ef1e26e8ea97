// Failures inside ticks and draws: the game goes on, and each distinct one is reported now and then
// instead of fifty times a second.

export const FRAME_ERROR_KEY_CAP = 100;
export const FRAME_ERROR_OVERFLOW_KEY = "(more distinct frame errors — key cap reached)";

const REPORTED_EVERY = 600;

export type ReportFrameError = (phase: string, error: unknown) => void;

/** The page's reporter of frame errors; `ticks` is the host's tick count. */
export function frameErrorReporter(
  status: (message: string) => void,
  ticks: () => number,
  counts: Map<string, number> = new Map(),
): ReportFrameError {
  return (phase, error) => {
    let key = `${phase}: ${error}`;
    if (!counts.has(key) && counts.size >= FRAME_ERROR_KEY_CAP) key = FRAME_ERROR_OVERFLOW_KEY;
    const count = (counts.get(key) ?? 0) + 1;
    counts.set(key, count);
    if (count !== 1 && count !== 10 && count % REPORTED_EVERY !== 0) return;
    status(`frame ${ticks()} ${key}${count === 1 ? "" : ` (x${count})`}`);
    console.error(`[vestrel] frame ${ticks()} ${phase}`, error);
  };
}
