// Runs the benchmarks, each file in a process of its own so that none warms up or litters the heap
// of another: `npm run bench` for all, `npm run bench -- cache raster` for those whose name matches.
//
// They run bundled, as the client does in the page. Under a loader that compiles TypeScript on the fly
// Node's engine gives up an optimisation of typed arrays, and the hottest loops run at half speed.
import { spawnSync } from "node:child_process";
import { readdirSync, rmSync } from "node:fs";
import { build } from "vite";

const wanted = process.argv.slice(2);
const files = readdirSync(import.meta.dirname, { recursive: true, encoding: "utf8" })
  .filter((name) => name.endsWith(".bench.ts"))
  .filter((name) => wanted.length === 0 || wanted.some((word) => name.includes(word)))
  .sort();

const root = `${import.meta.dirname}/..`;
const outDir = `${root}/node_modules/.bench/${process.pid}`;

let failed = 0;
for (const name of files) {
  console.log(`\n── ${name}`);
  await build({
    root,
    configFile: false,
    logLevel: "error",
    build: { ssr: `bench/${name}`, target: "node20", outDir, emptyOutDir: true },
  });
  const bundle = `${outDir}/${name.replace(/^.*\//, "").replace(/\.ts$/, ".js")}`;
  const run = spawnSync(process.execPath, ["--expose-gc", bundle], { stdio: "inherit" });
  if (run.status !== 0) failed++;
}
rmSync(outDir, { recursive: true, force: true });
process.exitCode = failed === 0 ? 0 : 1;
