// What the boot costs in every tick once loading is over and nothing is asked for.
import assert from "node:assert/strict";
import { bench, run } from "mitata";
import { VestrelBoot } from "../src/app/VestrelBoot";
import { memoryCacheFiles } from "../src/cache/persistence";
import { cacheServer, smallDats } from "../test/app/smallCache";

const LOAD_TICKS = 2000;

const { transport, requests } = await cacheServer(smallDats());
const boot = await VestrelBoot.start({
  host: "cache",
  transport,
  files: memoryCacheFiles(),
  load: {},
});
for (let tick = 0; tick < LOAD_TICKS; tick++) {
  boot.tick();
  await new Promise(setImmediate);
}
assert.equal(boot.loaded, true);
const asked = requests.length;

bench("an idle boot tick", () => boot.tick()).gc("inner");
await run();
assert.equal(requests.length, asked);
