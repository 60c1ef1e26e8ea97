// Serves the built page: the files that exist in its folder and nothing else, so that the client
// learns of a missing picture by a 404 and never takes the page itself for one.
import { open } from "node:fs/promises";
import type { IncomingMessage, ServerResponse } from "node:http";
import { extname, resolve, sep } from "node:path";
import { pipeline } from "node:stream/promises";

const MIME_TYPES: Readonly<Record<string, string>> = {
  ".css": "text/css",
  ".gif": "image/gif",
  ".html": "text/html; charset=utf-8",
  ".ico": "image/x-icon",
  ".js": "text/javascript",
  ".json": "application/json",
  ".map": "application/json",
  ".png": "image/png",
  ".svg": "image/svg+xml",
  ".txt": "text/plain; charset=utf-8",
  ".webmanifest": "application/manifest+json",
};

export async function servePage(
  folder: string | undefined,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  if (request.method !== "GET" && request.method !== "HEAD") {
    response.writeHead(405, { Allow: "GET, HEAD" }).end();
    return;
  }
  const path = folder === undefined ? undefined : pathOf(folder, request.url ?? "/");
  const file = path === undefined ? undefined : await openFile(path);
  if (path === undefined || file === undefined) {
    response.writeHead(404, { "Content-Type": "text/plain" }).end("Not found\n");
    return;
  }
  response.writeHead(200, {
    "Cache-Control": "no-cache",
    "Content-Length": file.size,
    "Content-Type": MIME_TYPES[extname(path)] ?? "application/octet-stream",
    "X-Content-Type-Options": "nosniff",
  });
  if (request.method === "GET") await pipeline(file.handle.createReadStream(), response);
  else {
    await file.handle.close();
    response.end();
  }
}

/** The path behind an address, if it lies in the folder. */
function pathOf(folder: string, address: string): string | undefined {
  let path: string;
  try {
    path = decodeURIComponent(address.split(/[?#]/, 1)[0]);
  } catch {
    return undefined; // a broken escape
  }
  const root = resolve(folder);
  const file = resolve(root, `.${path.endsWith("/") ? `${path}index.html` : path}`);
  return file.startsWith(root + sep) ? file : undefined;
}

/** Nothing if there is no such file, or can't be: an address may hold whatever somebody thinks of. */
async function openFile(path: string) {
  const handle = await open(path).catch(() => undefined);
  const found = await handle?.stat();
  if (handle && found?.isFile()) return { handle, size: found.size };
  await handle?.close();
  return undefined;
}
