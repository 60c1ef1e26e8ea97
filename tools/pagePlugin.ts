// Makes the page around the client bundle: gives it the scripts that come before the client, with the
// configuration and the build stamp in them, and its security policy; and writes the version file and the
// page's data and art beside it.
import { createHash } from "node:crypto";
import { readFileSync } from "node:fs";
import { join } from "node:path";
import type { Plugin } from "vite";
import type { BuildStamp } from "../src/client/bootSurface";
import { type PageConfig, REPORT_PAGE } from "../src/client/pageConfig";
import { securityPolicy } from "./securityPolicy";

export interface PageOptions {
  /** The folder of the page's source. */
  readonly source: string;
  readonly config: PageConfig;
  readonly stamp: BuildStamp;
  /** Path below the page to content. */
  readonly files: ReadonlyMap<string, Uint8Array>;
}

/** In the order in which they run. */
const START_SCRIPTS = ["configuration.js", "bootSurface.js", "buildCheck.js"];
const OWN_FILES = [REPORT_PAGE, "report.css", "icon.svg"];

export function pagePlugin({ source, config, stamp, files }: PageOptions): Plugin {
  const startScript = START_SCRIPTS.map((name) => readFileSync(join(source, "start", name), "utf8"))
    .join("\n")
    .replace("__PAGE_CONFIG__", () => JSON.stringify(config))
    .replace("__PAGE_BUILD__", () => JSON.stringify(stamp));
  // A browser that has an older one in store must not take it for this.
  const startPath = `assets/start-${createHash("sha256").update(startScript).digest("hex").slice(0, 8)}.js`;
  return {
    name: "vestrel-page",
    transformIndexHtml: {
      order: "post",
      handler: (html) => withPolicy(withScripts(html, startPath), securityPolicy(config)),
    },
    generateBundle() {
      const emit = (fileName: string, content: string | Uint8Array) =>
        this.emitFile({ type: "asset", fileName, source: content });
      emit(startPath, startScript);
      emit("version.json", JSON.stringify(stamp));
      for (const name of OWN_FILES) emit(name, readFileSync(join(source, name)));
      for (const [path, content] of files) emit(path, content);
    },
  };
}

/** The build moves the client's script to the head; it belongs behind those of the start. */
function withScripts(html: string, startPath: string): string {
  const [client = ""] = /<script type="module"[^>]*><\/script>/.exec(html) ?? [];
  const scripts = `<script src="./${startPath}"></script>\n${client}`;
  return html.replace(client, "").replace("</body>", () => `${scripts}\n</body>`);
}

/** The policy holds for what follows it. */
function withPolicy(html: string, policy: string): string {
  const meta = `<meta http-equiv="Content-Security-Policy" content="${policy}" />`;
  return html.replace('<meta charset="utf-8" />', (charset) => `${charset}\n    ${meta}`);
}
