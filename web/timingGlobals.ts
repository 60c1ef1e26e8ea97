import type { Ar5Boot } from "../src/app/Ar5Boot";
import { formatSquare, type MapDiagnostics } from "../src/app/mapDiagnostics";
import type { Ar5State } from "../src/app/VestrelBoot";
import { type PerfSnapshot, perfSnapshot, watchLongTasks } from "./frameTiming";
import type { Games } from "./games";
import type { Running } from "./running";
import { showTimingOverlay } from "./timingOverlay";

declare global {
  interface Window {
    /** For developers: what the client is doing, from the browser's console. */
    vestrel?: {
      ar5(): Ar5State;
      archives(): Ar5Boot["archives"];
      performance(): PerfSnapshot;
      maps(): MapDiagnostics;
      /** The same, a line for each map square. */
      squares(): string;
    };
  }
}

/** Publishes the frame figures, and shows them on the page when asked to. */
export function publishTiming(games: Games, running: Running, overlay: boolean): void {
  const { boot } = games.page;
  const snapshot = () =>
    perfSnapshot({
      loopCycle: () => games.host.game.client?.loop.loopCycle ?? 0,
      clientTicks: () => running.logicTicks,
    });
  window.vestrel = {
    ar5: () => boot.ar5State,
    archives: () => boot.archives,
    performance: snapshot,
    maps: () => games.host.maps.diagnostics(),
    squares: () => games.host.maps.diagnostics().squares.map(formatSquare).join("\n"),
  };
  watchLongTasks();
  if (overlay) showTimingOverlay(snapshot);
}
