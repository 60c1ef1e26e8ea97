// Runs the benchmarks, each file in a process of its own so that none warms up or litters the heap
// of another: `npm run bench` for all, `npm run bench -- cache raster` for those whose name matches.
// What draws runs in Chromium too, where players have it: its engine is not Node's.
//
// They run bundled, as the client does in the page. Under a loader that compiles TypeScript on the fly
// Node's engine gives up an optimisation of typed arrays, and the hottest loops run at half speed.
import { spawnSync } from "node:child_process";
import { readdirSync, readFileSync, rmSync } from "node:fs";
import { chromium } from "playwright-core";
import { build } from "vite";
import { findChromium } from "../tools/chromium";
import { measureVillage } from "./villagePage";

const DRAWING = [
  "canvasPanels",
  "chatArea",
  "gpuFrame",
  "interfaces",
  "modelScene",
  "overlays",
  "panels",
  "phone",
  "raster",
  "sceneFrame",
  "text",
].map((name) => `${name}.bench.ts`);

const wanted = process.argv.slice(2);
const isWanted = (name: string) =>
  wanted.length === 0 || wanted.some((word) => name.includes(word));
const files = readdirSync(import.meta.dirname, { recursive: true, encoding: "utf8" })
  .filter((name) => name.endsWith(".bench.ts"))
  .filter(isWanted)
  .sort();

const root = `${import.meta.dirname}/..`;
const outDir = `${root}/node_modules/.bench/${process.pid}`;

/** Answers the path of the bundle. */
async function bundle(name: string, isForNode: boolean): Promise<string> {
  const input = `${import.meta.dirname}/${name}`;
  const file = `${name.replace(/^.*\//, "").replace(/\.ts$/, "")}.js`;
  await build({
    root,
    configFile: false,
    logLevel: "error",
    publicDir: false,
    build: {
      ...(isForNode && { ssr: true }),
      // The last is an optional part of the measuring package.
      rollupOptions: {
        input,
        output: { entryFileNames: file },
        external: ["@mitata/counters"],
      },
      target: isForNode ? "node20" : "esnext",
      outDir,
      emptyOutDir: true,
    },
  });
  return `${outDir}/${file}`;
}

async function runInNode(name: string): Promise<void> {
  const path = await bundle(name, true);
  const run = spawnSync(process.execPath, ["--expose-gc", path], { stdio: "inherit" });
  if (run.status !== 0) throw new Error(`${name} failed`);
}

const ISOLATED = {
  "Cross-Origin-Opener-Policy": "same-origin",
  "Cross-Origin-Embedder-Policy": "require-corp",
};

async function runInChromium(name: string): Promise<void> {
  const code = readFileSync(await bundle(name, false), "utf8");
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const page = await browser.newPage();
    page.on("console", (message) => console.log(message.text()));
    // Only pages that are cut off from all others get a clock that is fine enough.
    await page.route("**", (route) =>
      route.fulfill({ contentType: "text/html", headers: ISOLATED }),
    );
    await page.goto("http://localhost/");
    await page.evaluate(async (text) => {
      await import(URL.createObjectURL(new Blob([text], { type: "text/javascript" })));
    }, code);
  } finally {
    await browser.close();
  }
}

let failed = 0;
async function run(title: string, work: () => Promise<void>): Promise<void> {
  console.log(`\n── ${title}`);
  try {
    await work();
  } catch (error) {
    console.error(String(error));
    failed++;
  }
}

for (const name of files) {
  await run(name, () => runInNode(name));
  if (DRAWING.includes(name)) await run(`${name} in Chromium`, () => runInChromium(name));
}
if (isWanted("villagePage")) await run("villagePage in Chromium", measureVillage);
rmSync(outDir, { recursive: true, force: true });
process.exitCode = failed === 0 ? 0 : 1;
