// One tick of the cache and its load. A load stage that fails is tried again by the next one, as what it
// lacks may still arrive; but a player who waits in vain has to be told.
import type { VestrelBoot } from "../src/app/VestrelBoot";
import { reportHopelessLoad } from "./loadFailure";
import type { Running } from "./running";

/** Five seconds of failures, one after the other. */
export const HOPELESS_TRIES = 250;

export function tickBoot(
  boot: Pick<VestrelBoot, "tick" | "finished">,
  running: Pick<Running, "failedLoads">,
  giveUp = reportHopelessLoad,
): void {
  try {
    boot.tick();
    running.failedLoads = 0;
  } catch (error) {
    running.failedLoads++;
    if (!boot.finished && running.failedLoads === HOPELESS_TRIES) giveUp(error);
    throw error;
  }
}
