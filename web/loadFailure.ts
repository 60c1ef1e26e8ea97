// The ways in which the start can fail, each said on the boot surface with all that is known.
import { bootSurface, status } from "./page";

declare global {
  interface Window {
    /** The failed client load, for whoever looks into it. */
    __vestrelLoadFailure?: { message: string; stack: string; at: string };
  }
}

/** The cache has arrived, but what it holds can't be loaded. The game shows its error screen. */
export function reportLoadFailure(error: unknown): void {
  const stack = errorDetail(error);
  const message = error instanceof Error ? error.message : String(error);
  window.__vestrelLoadFailure = { message, stack, at: new Date().toISOString() };
  status(`Client.load failed: ${stack.split("\n", 1)[0]}`);
  bootSurface()?.fail(`Client.load failed: ${stack}`);
  console.error("[vestrel] Client.load failed", error);
}

/** The client never got to its first frame. */
export function reportStartFailure(error: unknown): void {
  status(`startup failed: ${error}`);
  bootSurface()?.fail(`startup failed: ${errorDetail(error)}`);
  console.error("[vestrel] startup failed", error);
}

/** The load doesn't get any further, however often it tries. */
export function reportHopelessLoad(error: unknown): void {
  const text = `the game could not be loaded: ${error}`;
  status(text);
  bootSurface()?.fail(text);
}

/** The game runs, but nobody can log in. */
export function reportLoginScreenFailure(error: unknown): void {
  const text = `the login screen could not be built: ${error}`;
  status(text);
  bootSurface()?.fail(text);
  console.error(`[vestrel] ${text}`, error);
}

function errorDetail(error: unknown): string {
  return (error instanceof Error && error.stack) || String(error);
}
