// Makes the page around the client bundle: puts the inline scripts with the configuration and the
// build stamp into the HTML, and writes the version file and the page's data and art beside it.
import { readFileSync } from "node:fs";
import { resolve } from "node:path";
import type { Plugin } from "vite";
import type { BuildStamp } from "../src/core/bootSurface";
import type { PageConfig } from "../src/core/pageConfig";

export interface PageOptions {
  readonly config: PageConfig;
  readonly stamp: BuildStamp;
  /** Path below the page to content. */
  readonly files: ReadonlyMap<string, Uint8Array>;
}

export function pagePlugin({ config, stamp, files }: PageOptions): Plugin {
  let root = "";
  const inline = (path: string) =>
    readFileSync(resolve(root, path), "utf8")
      .replace("__PAGE_CONFIG__", () => scriptValue(config))
      .replace("__PAGE_BUILD__", () => scriptValue(stamp));
  return {
    name: "vestrel-page",
    configResolved(resolved) {
      root = resolved.root;
    },
    transformIndexHtml: {
      order: "pre",
      handler: (html) =>
        html.replace(
          /<script data-inline="([^"]+)"><\/script>/g,
          (_, path: string) => `<script>\n${inline(path)}</script>`,
        ),
    },
    generateBundle() {
      const emit = (fileName: string, source: string | Uint8Array) =>
        this.emitFile({ type: "asset", fileName, source });
      emit("version.json", JSON.stringify(stamp));
      for (const [path, content] of files) emit(path, content);
    },
  };
}

/** A value as script text that can't end the script element around it. */
function scriptValue(value: unknown): string {
  return JSON.stringify(value).replaceAll("<", "\\u003c");
}
