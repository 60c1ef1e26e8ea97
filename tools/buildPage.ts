import { readdirSync, readFileSync, statSync } from "node:fs";
import { join, relative, resolve, sep } from "node:path";
import { build } from "vite";
import { pageFiles } from "../sample/pageFiles";
import { buildStamp } from "./buildStamp";
import { pagePlugin } from "./pagePlugin";
import { type Environment, pageConfig, SettingError } from "./settings";

const SOURCE = resolve(import.meta.dirname, "../public");
/** Without these the page doesn't start. */
const DATA_FILES = ["built-interfaces.json", "built-sprite-refs.json", "dynamic-buttons.json"];
/** In kilobytes. */
const LARGEST_CHUNK = 2000;
const DARK_THEME = "resources/darktheme/";
/**
 * Has browsers compile the whole client while it loads, beside what else they do. Otherwise the first frame
 * of a game waits for a thousand functions.
 */
const COMPILE_ALL = "//# allFunctionsCalledOnLoad";

/** Builds the page for the settings given, into a folder that any static web server can serve. */
export async function buildPage(settings: Environment, folder: string): Promise<void> {
  const outDir = resolve(folder);
  const ownFiles = settings["VESTREL_PAGE_FILES"];
  const files = ownFiles ? filesBelow(ownFiles) : await pageFiles();
  const missing = DATA_FILES.filter((path) => !files.has(path));
  if (missing.length > 0) throw new SettingError(`VESTREL_PAGE_FILES has no ${missing.join(", ")}`);
  const darkTheme = [...files.keys()].some((path) => path.startsWith(DARK_THEME));
  await build({
    configFile: false,
    root: SOURCE,
    base: "./",
    publicDir: false,
    logLevel: "warn",
    build: {
      outDir,
      emptyOutDir: true,
      target: "es2022",
      sourcemap: settings["VESTREL_SOURCE_MAPS"]?.trim() === "yes",
      // A game is one piece: there is no page without it that could show sooner.
      chunkSizeWarningLimit: LARGEST_CHUNK,
      rolldownOptions: { output: { postBanner: COMPILE_ALL } },
    },
    plugins: [
      pagePlugin({
        source: SOURCE,
        config: { ...pageConfig(settings), darkTheme },
        stamp: buildStamp(join(outDir, "version.json")),
        files,
      }),
    ],
  });
}

function filesBelow(folder: string): Map<string, Uint8Array> {
  if (!statSync(folder, { throwIfNoEntry: false })?.isDirectory()) {
    throw new SettingError(`VESTREL_PAGE_FILES names no folder: "${folder}"`);
  }
  return new Map(
    readdirSync(folder, { recursive: true, withFileTypes: true })
      .filter((entry) => entry.isFile())
      .map((entry) => join(entry.parentPath, entry.name))
      .map((path) => [relative(folder, path).replaceAll(sep, "/"), readFileSync(path)]),
  );
}
