/*
 * Loads the client from end to end over real web sockets, from a sample world started for the
 * test: once undisturbed and twice with a fault set on the server. visit ticks a boot until its
 * progress is finished, closes it and hands it back for the checks. A fault may cost one more
 * socket, but the outcome has to be the same.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { WebSocket } from "ws";
import { interfaces } from "../../sample/content/interfaces";
import { type SampleWorld, startSampleWorld } from "../../sample/SampleWorld";
import type { Faults } from "../../sample/server/network/faults";
import { VestrelBoot } from "../../src/app/VestrelBoot";
import { memoryCacheFiles } from "../../src/cache/persistence";
import { WebSocketTransport } from "../../src/platform/browser/WebSocketTransport";
import type { BuiltInterfacesDump } from "../../src/ui/components/builtInterfaces";
import { defaultSettings } from "../../src/ui/settings/settingsFile";

const HOST = "127.0.0.1";
/**
 * The archive of data files; group 16 of archive 255 is the table that lists them.
 */
const DATS = 16;

let world: SampleWorld;
beforeEach(async () => {
  // Has to be in place before visit makes a transport, as Node's global may differ from the ws
  // class wanted here.
  vi.stubGlobal("WebSocket", WebSocket);
  world = await startSampleWorld();
});
afterEach(async () => {
  vi.unstubAllGlobals();
  await world.close();
});

/** Loads everything from the sample world, as a page does at a visit. */
async function visit(): Promise<VestrelBoot> {
  const { port } = world;
  const boot = await VestrelBoot.start({
    host: HOST,
    port,
    files: memoryCacheFiles(),
    transport: new WebSocketTransport({
      url: `ws://${HOST}:${port}/bridge`,
      upstream: { host: HOST, port },
    }),
    load: {
      builtInterfaces: JSON.parse(JSON.stringify(interfaces.widgets())) as BuiltInterfacesDump,
      settings: defaultSettings().flags,
      reportLoadFailure: (error) => {
        throw error;
      },
    },
  });
  // waitFor runs this again after a failed expectation, so it serves as the tick loop, with 1 ms
  // between ticks and 20 seconds at most.
  await vi.waitFor(
    () => {
      boot.tick();
      expect(boot.progress).toMatchObject({ finished: true });
    },
    { timeout: 20_000, interval: 1 },
  );
  boot.close();
  return boot;
}

describe("loading from the sample world", () => {
  it.each<{ what: string; faults: Partial<Faults>; sockets: number }>([
    { what: "a calm server", faults: {}, sockets: 1 },
    {
      what: "a connection that breaks",
      faults: { cut: { stream: "cache", after: 9000 } },
      sockets: 2,
    },
    {
      what: "a damaged answer",
      faults: { corrupt: { archive: 255, group: DATS, times: 1 } },
      sockets: 2,
    },
  ])("gets through with $what", async ({ faults, sockets }) => {
    // Must come before visit, which runs the whole load. The world is new for each test, so a
    // fault doesn't reach the next one.
    Object.assign(world.faults, faults);
    const boot = await visit();
    expect(boot.loaded).toBe(true);
    expect(boot.progress.percentage).toBe(131);
    expect(boot.ar5State.sockets).toBe(sockets);
    expect(boot.assets.settingVarps).toHaveLength(20);
    expect(world.violations).toEqual([]);
  });
});
