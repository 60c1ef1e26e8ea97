// Builds the page once for all end-to-end tests, for the sample world's servers.
import { mkdtempSync, rmSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import type { TestProject } from "vitest/node";
import { startSampleWorld } from "../../sample/SampleWorld";
import { buildPage } from "../../tools/buildPage";
import { findChromium } from "../../tools/chromium";

/**
 * Gives the two provided values their types, so that provide here and inject in the tests agree on
 * names and on strings.
 */
declare module "vitest" {
  interface ProvidedContext {
    pageDir: string;
    chromium: string;
  }
}

/**
 * Vitest calls the returned function once all tests are done, and that removes the page's
 * directory.
 */
export default async function setup(project: TestProject): Promise<() => void> {
  const chromium = findChromium();
  const pageDir = mkdtempSync(join(tmpdir(), "vestrel-page-"));
  const world = await startSampleWorld();
  // The build needs just the settings of the world, not a running server, so the world is closed
  // first.
  await world.close();
  await buildPage(world.buildSettings, pageDir);
  project.provide("pageDir", pageDir);
  project.provide("chromium", chromium);
  return () => rmSync(pageDir, { recursive: true });
}
