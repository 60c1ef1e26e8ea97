// What developers and whoever drives the page from outside find in the browser's console. The client itself
// reads none of it.
import type { Ar5Boot } from "../../src/app/Ar5Boot";
import { formatSquare, type MapDiagnostics } from "../../src/app/mapDiagnostics";
import type { Ar5State } from "../../src/app/VestrelBoot";
import { type PerfSnapshot, perfSnapshot, watchLongTasks } from "../frameTiming";
import type { Games } from "../games";
import { showTimingOverlay } from "../timingOverlay";
import { buildDiagnostics, type Diagnostics } from "./snapshot";
import { type SnapshotView, snapshotCache, snapshotView } from "./view";

declare global {
  interface Window {
    readonly vestrel?: {
      ar5(): Ar5State;
      maps(): MapDiagnostics;
      /** The same, a line for each map square. */
      squares(): string;
      archives(): Ar5Boot["archives"];
      performance(): PerfSnapshot;
    };
    /** The state of the whole client. */
    readonly __vestrel?: SnapshotView<Diagnostics>;
  }
}

/** Publishes both, and with `overlay` shows the frame figures on the page. */
export function publishDiagnostics(games: Games, overlay: boolean): void {
  const { boot, running } = games.page;
  const performance = () =>
    perfSnapshot({
      loopCycle: () => games.host.game.client?.loop.loopCycle ?? 0,
      clientTicks: () => running.logicTicks,
    });
  const cache = snapshotCache(
    () => running.frames,
    () => buildDiagnostics(games, performance),
  );
  const operations: Window["vestrel"] = {
    ar5: () => boot.ar5State,
    maps: () => games.host.maps.diagnostics(),
    squares: () => games.host.maps.diagnostics().squares.map(formatSquare).join("\n"),
    archives: () => boot.archives,
    performance,
  };
  Object.defineProperty(window, "vestrel", { value: operations });
  Object.defineProperty(window, "__vestrel", { value: snapshotView(cache) });
  watchLongTasks();
  if (overlay) showTimingOverlay(performance);
}
