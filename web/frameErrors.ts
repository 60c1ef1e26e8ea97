// Failures inside ticks and draws: the game goes on, and each distinct one is reported now and then
// instead of fifty times a second.

const FRAME_ERROR_KEY_CAP = 100;
export const FRAME_ERROR_OVERFLOW_KEY = "(more distinct frame errors — key cap reached)";

const REPORTED_EVERY = 600;

/** Errors of one `kind` are counted together; by default those that read the same. */
export type ReportFrameError = (phase: string, error: unknown, kind?: string) => void;

/** The page's reporter of frame errors; `ticks` is the host's tick count. */
export function frameErrorReporter(
  status: (message: string) => void,
  ticks: () => number,
  counts: Map<string, number> = new Map(),
): ReportFrameError {
  return (phase, error, kind = String(error)) => {
    const key = `${phase}: ${kind}`;
    const isUncounted = !counts.has(key) && counts.size >= FRAME_ERROR_KEY_CAP;
    const counted = isUncounted ? FRAME_ERROR_OVERFLOW_KEY : key;
    const count = (counts.get(counted) ?? 0) + 1;
    counts.set(counted, count);
    if (count !== 1 && count !== 10 && count % REPORTED_EVERY !== 0) return;
    const text = isUncounted ? counted : `${phase}: ${error}`;
    status(`frame ${ticks()} ${text}${count === 1 ? "" : ` (x${count})`}`);
    console.error(`[vestrel] frame ${ticks()} ${phase}`, error);
  };
}
