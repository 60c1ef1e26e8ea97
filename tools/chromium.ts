// Finds the browser that the end-to-end tests play in.
import { accessSync, constants } from "node:fs";
import { delimiter, join } from "node:path";

/**
 * In order of preference within a folder; an earlier folder on the path wins over a better name in
 * a later one.
 */
const NAMES = ["chromium", "chromium-browser", "google-chrome-stable", "google-chrome"];

/** The `CHROMIUM` setting, or the first one on the path. */
export function findChromium(env: NodeJS.ProcessEnv = process.env): string {
  // A `CHROMIUM` setting replaces the search: if it can't be run, the path isn't tried and the
  // error names the setting.
  const candidates = env["CHROMIUM"]
    ? [env["CHROMIUM"]]
    : (env["PATH"] ?? "")
        .split(delimiter)
        .flatMap((folder) => NAMES.map((name) => join(folder, name)));
  const found = candidates.find(isExecutable);
  if (found) return found;
  throw new Error(
    env["CHROMIUM"]
      ? `CHROMIUM names ${env["CHROMIUM"]}, which is no program that can run here.`
      : "The end-to-end tests need a Chromium browser and found none on the PATH. Install one (on " +
          "Debian: apt-get install chromium), or set CHROMIUM to the path of its program.",
  );
}

/**
 * `accessSync` reports by throwing, so a missing file and one without the right to run both become
 * false.
 */
function isExecutable(path: string): boolean {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}
