// A client that has loaded the sample world, for tools that draw what is in it.
import { setTimeout as pause } from "node:timers/promises";
import { WebSocket } from "ws";
import { startSampleWorld } from "../sample/SampleWorld";
import { VestrelBoot } from "../src/app/VestrelBoot";
import { memoryCacheFiles } from "../src/cache/persistence";
import { WebSocketTransport } from "../src/platform/browser/WebSocketTransport";

const LOADING_TIMEOUT = 20_000;

export interface SampleClient {
  readonly boot: VestrelBoot;
  /** What the cache hands out is on its way for a while after it has been asked for. */
  whenThere<T>(find: () => T | null): Promise<T>;
  close(): Promise<void>;
}

/** Starts the client up to the point where it would show its login screen. */
export async function startSampleClient(): Promise<SampleClient> {
  Object.assign(globalThis, { WebSocket });
  const world = await startSampleWorld();
  const [host, port] = ["127.0.0.1", world.port];
  const boot: VestrelBoot = await VestrelBoot.start({
    host,
    port,
    files: memoryCacheFiles(),
    transport: new WebSocketTransport({
      url: `ws://${host}:${port}/bridge`,
      upstream: { host, port },
    }),
    load: {
      cacheTextures: {
        groupCapacity: () => boot.archives?.textures.groupCapacity() ?? -1,
        fileExists: (group, file) => boot.archives?.textures.fileExists(group, file) ?? false,
        file: (group, file) => boot.archives?.textures.getFile(group, file) ?? null,
      },
    },
  });
  const whenThere = async <T>(find: () => T | null): Promise<T> => {
    const end = Date.now() + LOADING_TIMEOUT;
    while (Date.now() < end) {
      const found = find();
      if (found !== null) return found;
      boot.tick();
      await pause(1);
    }
    throw new Error("the sample world's cache doesn't have it");
  };
  await whenThere(() => boot.finished || null);
  return {
    boot,
    whenThere,
    async close() {
      boot.close();
      await world.close();
    },
  };
}
