// The icons of what wears off, with the time that is left.

interface EffectTimer {
  /** The negated id of a sprite, or an item whose icon is shown. One timer has each. */
  readonly sprite: number;
  /** False for a mere marker, which stays until the server removes it. */
  readonly isTimer: boolean;
  /** In seconds, from `timestamp` on. */
  duration: number;
  /** In milliseconds. */
  timestamp: number;
}

export interface EffectTimerState {
  timers: EffectTimer[];
}

export const newEffectTimerState = (): EffectTimerState => ({ timers: [] });

/** Begins a timer, or begins it anew; `now` is the time in milliseconds. */
export function addEffectTimer(
  { timers }: EffectTimerState,
  sprite: number,
  isTimer: boolean,
  duration: number,
  now: number,
): void {
  const running = timers.find((timer) => timer.sprite === sprite);
  if (!running) {
    timers.push({ sprite, isTimer, duration, timestamp: now });
    return;
  }
  running.duration = duration;
  running.timestamp = now;
}

export function removeEffectTimer(state: EffectTimerState, sprite: number): void {
  state.timers = state.timers.filter((timer) => timer.sprite !== sprite);
}

export const effectTimerSecondsLeft = (
  { duration, timestamp }: Pick<EffectTimer, "duration" | "timestamp">,
  now: number,
): number => duration - Math.floor((now - timestamp) / 1000);

/** Minutes and seconds. */
export const formatEffectTimer = (seconds: number): string =>
  [Math.floor(seconds / 60), seconds % 60].map((part) => String(part).padStart(2, "0")).join(":");
