import { readdirSync, readFileSync } from "node:fs";
import { join, relative, resolve } from "node:path";
import { build } from "vite";
import { pageFiles } from "../sample/pageFiles";
import { buildStamp } from "./buildStamp";
import { pagePlugins } from "./pagePlugin";
import { type Environment, pageConfig } from "./settings";

const SOURCE = resolve(import.meta.dirname, "../public");

/** Builds the page for the settings given, into a folder that any static web server can serve. */
export async function buildPage(settings: Environment, folder: string): Promise<void> {
  const outDir = resolve(folder);
  const art = settings["VESTREL_PAGE_FILES"];
  await build({
    configFile: false,
    root: SOURCE,
    base: "./",
    publicDir: false,
    logLevel: "warn",
    build: { outDir, emptyOutDir: true, target: "es2022", sourcemap: true },
    plugins: pagePlugins({
      source: SOURCE,
      config: pageConfig(settings),
      stamp: buildStamp(join(outDir, "version.json")),
      files: art ? filesBelow(art) : await pageFiles(),
    }),
  });
}

function filesBelow(folder: string): Map<string, Uint8Array> {
  return new Map(
    readdirSync(folder, { recursive: true, withFileTypes: true })
      .filter((entry) => entry.isFile())
      .map((entry) => join(entry.parentPath, entry.name))
      .map((path) => [relative(folder, path), readFileSync(path)]),
  );
}
