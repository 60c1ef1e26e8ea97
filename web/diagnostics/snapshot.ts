// The one record in which the client shows everything that explains what it does. Numbers and texts are those of
// its making, operations answer for the moment in which they are called.
import { perfTotals } from "../frameTiming";
import type { Games } from "../games";
import { interfaceReaders } from "./interfaceReaders";
import { interfaceReport, itemProbeReport } from "./itemReports";
import { coverage, loadReaders, pictureReaders } from "./loadReaders";
import { loginReaders } from "./loginReaders";
import { menuRecord } from "./menuRecord";
import { modelReaders } from "./modelReaders";
import { pageReaders } from "./pageReaders";
import { phoneReport } from "./phoneReport";
import { probes } from "./probes/probes";
import { runtimeReaders } from "./runtimeReaders";
import { spawnReaders } from "./spawnReaders";
import { switches } from "./switches";
import { viewReaders } from "./viewReaders";
import { worldReaders } from "./worldReaders";

export type Diagnostics = ReturnType<typeof buildDiagnostics>;

/** The keys keep their order, by which whoever lists them finds his way. */
export function buildDiagnostics<Timing>(games: Games, performance: () => Timing) {
  perfTotals.diagBuilds++;
  const { host, page } = games;
  const covered = coverage(host);
  let items: ReturnType<typeof itemProbeReport> | undefined;
  return {
    ...pageReaders(page),
    performance,
    mobile: phoneReport(host),
    ...interfaceReaders(games),
    ...switches(page),
    ...spawnReaders(host),
    runtime: { ...runtimeReaders(host), probe: probes(games), menu: menuRecord(host) },
    ...loadReaders(host),
    ...pictureReaders(host, covered),
    /** Decodes the models of all items that the player carries: only for whoever asks for it. */
    get itemProbe() {
      items ??= itemProbeReport(host);
      return items;
    },
    interfaces: interfaceReport(host),
    ...worldReaders(host),
    ...modelReaders(host),
    ...viewReaders(host, covered),
    ...loginReaders(host),
  };
}
