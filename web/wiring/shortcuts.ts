// Keys that act at once, wherever the player types.
import { clearTopInterfaces } from "../../src/ui/state/interfaceStack";
import { closeByEscape } from "../../src/ui/typing/escapeKey";
import type { Host } from "../host";
import { interfaceHooks } from "./interfaceHooks";

const ESCAPE = 27;

/** Answers whether the key, by its virtual code, is nobody else's. */
export function pressShortcut(host: Host, key: number): boolean {
  const { game, settings, ui } = host;
  const { client } = game;
  if (key !== ESCAPE || !client?.state.loggedIn || !settings.flags.ESC_EXIT_INTERFACE) return false;
  const hooks = interfaceHooks(host);
  return closeByEscape({
    stack: ui.stack,
    widget: hooks.widget,
    closeTopInterfaces: () => clearTopInterfaces(ui.stack, hooks, client.out),
  });
}
