import { readdirSync, readFileSync } from "node:fs";
import { join, resolve } from "node:path";
import { build, type InlineConfig } from "vite";
import { pageFiles } from "../sample/pageFiles";
import { buildStamp } from "./buildStamp";
import { pagePlugin } from "./pagePlugin";
import { type Environment, pageConfig } from "./settings";

const ROOT = resolve(import.meta.dirname, "..");

/** The whole build of the page, for the settings given. */
export async function pageBuild(env: Environment, outDir: string): Promise<InlineConfig> {
  const art = env["VESTREL_PAGE_FILES"];
  return {
    configFile: false,
    root: join(ROOT, "public"),
    base: "./",
    publicDir: false,
    logLevel: "warn",
    build: { outDir, emptyOutDir: true, target: "es2022", sourcemap: true },
    plugins: [
      pagePlugin({
        config: pageConfig(env),
        stamp: buildStamp(join(outDir, "version.json")),
        files: art ? folderFiles(art) : await pageFiles(),
      }),
    ],
  };
}

/** Builds the page into a folder that any static web server can serve. */
export async function buildPage(env: Environment, outDir: string): Promise<void> {
  await build(await pageBuild(env, resolve(outDir)));
}

function folderFiles(folder: string): Map<string, Uint8Array> {
  return new Map(
    readdirSync(folder, { recursive: true, withFileTypes: true })
      .filter((entry) => entry.isFile())
      .map((entry) => join(entry.parentPath, entry.name))
      .map((path) => [path.slice(join(folder, "/").length), readFileSync(path)]),
  );
}
