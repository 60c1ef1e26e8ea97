// Makes the page around the client bundle: puts the inline scripts with the configuration and the
// build stamp into the HTML, and writes the version file and the page's data and art beside it.
import { readFileSync } from "node:fs";
import { join } from "node:path";
import type { Plugin } from "vite";
import type { BuildStamp } from "../src/client/bootSurface";
import { type PageConfig, REPORT_PAGE } from "../src/client/pageConfig";

export interface PageOptions {
  /** The folder of the page's source. */
  readonly source: string;
  readonly config: PageConfig;
  readonly stamp: BuildStamp;
  /** Path below the page to content. */
  readonly files: ReadonlyMap<string, Uint8Array>;
}

/** Said on the boot surface when the client never arrives; no page-wide handler hears of that. */
const ON_BUNDLE_ERROR =
  "__vestrelBoot.fail('The client bundle failed to load or parse. " +
  "The remote console of the web view says more.')";

export function pagePlugins({ source, config, stamp, files }: PageOptions): Plugin[] {
  const inlineScript = (path: string) =>
    readFileSync(join(source, path), "utf8")
      .replace("__PAGE_CONFIG__", () => scriptValue(config))
      .replace("__PAGE_BUILD__", () => scriptValue(stamp));
  return [
    {
      name: "vestrel-inline-scripts",
      transformIndexHtml: {
        order: "pre",
        handler: (html) =>
          html.replace(
            /<script data-inline="([^"]+)"><\/script>/g,
            (_, path: string) => `<script>\n${inlineScript(path)}</script>`,
          ),
      },
    },
    {
      name: "vestrel-client-last",
      transformIndexHtml: { order: "post", handler: clientLast },
    },
    {
      name: "vestrel-files",
      generateBundle() {
        const emit = (fileName: string, content: string | Uint8Array) =>
          this.emitFile({ type: "asset", fileName, source: content });
        emit("version.json", JSON.stringify(stamp));
        emit(REPORT_PAGE, readFileSync(join(source, REPORT_PAGE)));
        for (const [path, content] of files) emit(path, content);
      },
    },
  ];
}

/** The build moves the client's script to the head; it belongs behind the boot surface's. */
function clientLast(html: string): string {
  const [client = ""] = /<script type="module"[^>]*><\/script>/.exec(html) ?? [];
  const guarded = client.replace("<script", () => `<script onerror="${ON_BUNDLE_ERROR}"`);
  return html.replace(client, "").replace("</body>", () => `${guarded}\n</body>`);
}

/** A value as script text that can't end the script element around it. */
function scriptValue(value: unknown): string {
  return JSON.stringify(value).replaceAll("<", "\\u003c");
}
