// The stamp by which a page knows its build, and notices a newer one.
import { execFileSync } from "node:child_process";
import { readFileSync } from "node:fs";
import type { BuildStamp } from "../src/client/bootSurface";

/** Stamps a build of the working tree; `versionFile` is the last build's, if there was one. */
export function buildStamp(versionFile: string, now = new Date()): BuildStamp {
  const commit = git("rev-parse", "--short", "HEAD") || "unversioned";
  const number = lastNumber(versionFile) + 1;
  const builtAt = now.toISOString();
  return {
    commit,
    dirty: git("status", "--porcelain") !== "",
    number,
    builtAt,
    label: `build ${commit} · #${number} · ${builtAt.slice(11, 19)}`,
    id: `${commit}#${number}@${builtAt}`,
  };
}

function git(...args: string[]): string {
  try {
    return execFileSync("git", args, { encoding: "utf8", stdio: "pipe" }).trim();
  } catch {
    return ""; // an unpacked archive has no history
  }
}

function lastNumber(versionFile: string): number {
  try {
    return Number(JSON.parse(readFileSync(versionFile, "utf8")).number) || 0;
  } catch {
    return 0; // the first build here
  }
}
