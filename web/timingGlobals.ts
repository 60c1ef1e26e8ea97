import type { Ar5Boot } from "../src/app/Ar5Boot";
import type { Ar5State } from "../src/app/VestrelBoot";
import { type PerfSnapshot, perfSnapshot, watchLongTasks } from "./frameTiming";
import type { Host } from "./host";
import type { Running } from "./running";
import { showTimingOverlay } from "./timingOverlay";

declare global {
  interface Window {
    /** For developers: what the client is doing, from the browser's console. */
    vestrel?: {
      ar5(): Ar5State;
      archives(): Ar5Boot["archives"];
      performance(): PerfSnapshot;
    };
  }
}

/** Publishes the frame figures, and shows them on the page when asked to. */
export function publishTiming({ boot, game }: Host, running: Running, overlay: boolean): void {
  const snapshot = () =>
    perfSnapshot({
      loopCycle: () => game.client?.loop.loopCycle ?? 0,
      clientTicks: () => running.logicTicks,
    });
  window.vestrel = {
    ar5: () => boot.ar5State,
    archives: () => boot.archives,
    performance: snapshot,
  };
  watchLongTasks();
  if (overlay) showTimingOverlay(snapshot);
}
