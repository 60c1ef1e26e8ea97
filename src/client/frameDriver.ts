/** What decides when a frame is due and how many logic cycles it owes. */
interface FramePacer {
  isDue(nowNano: number): boolean;
  claimWithoutSleeping(nowNano: number): number;
}

interface FrameHooks {
  tick(): void;
  draw(): void;
}

/**
 * Runs what a display callback owes: its logic cycles, then one draw. A callback that comes before
 * the next cycle runs nothing and answers -1, so the game's speed doesn't follow the display's.
 */
export function pacedFrame(scheduler: FramePacer, nowNano: number, hooks: FrameHooks): number {
  if (!scheduler.isDue(nowNano)) return -1;
  const cycles = scheduler.claimWithoutSleeping(nowNano);
  for (let cycle = 0; cycle < cycles; cycle++) hooks.tick();
  hooks.draw();
  return cycles;
}
