// Runs the benchmarks, each file in a process of its own so that none warms up or litters the heap
// of another: `npm run bench` for all, `npm run bench -- cache raster` for those whose name matches.
import { spawnSync } from "node:child_process";
import { readdirSync } from "node:fs";

const wanted = process.argv.slice(2);
const files = readdirSync(import.meta.dirname, { recursive: true, encoding: "utf8" })
  .filter((name) => name.endsWith(".bench.ts"))
  .filter((name) => wanted.length === 0 || wanted.some((word) => name.includes(word)))
  .sort();

let failed = 0;
for (const name of files) {
  console.log(`\n── ${name}`);
  const run = spawnSync(
    process.execPath,
    ["--expose-gc", "--import", "tsx", `${import.meta.dirname}/${name}`],
    { stdio: "inherit" },
  );
  if (run.status !== 0) failed++;
}
process.exitCode = failed === 0 ? 0 : 1;
