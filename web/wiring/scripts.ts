// The scripts of the interfaces in this page's games.
import type { Widget } from "../../src/ui/components/widget";
import {
  type AttachResult,
  attachAspectHooks,
} from "../../src/ui/scripts/bindings/attachAspectHooks";
import { Cs2Hooks } from "../../src/ui/scripts/Cs2Hooks";
import { Cs2Runtime } from "../../src/ui/scripts/Cs2Runtime";
import { Cs2State } from "../../src/ui/scripts/cs2State";
import { DelayedState } from "../../src/ui/scripts/delayedState";
import { type Host, requireClient } from "../host";
import { interfaceHooks } from "./interfaceHooks";

/** What the scripts keep for as long as the game goes on. */
export interface Scripts {
  /** Their variables, and the server's changes that have not reached these yet. */
  readonly state: Cs2State;
  readonly queue: DelayedState;
  /** The scripts that wait for their turn. */
  readonly hooks: Cs2Hooks;
  /** What became of the binding, for the diagnostics; null before the login. */
  attached: AttachResult | null;
}

export const newScripts = (): Scripts => ({
  state: new Cs2State(),
  queue: new DelayedState(),
  hooks: new Cs2Hooks(),
  attached: null,
});

/** Gives the interfaces of a game their scripts. Once for each game: what scripts have built counts on it. */
export function attachScripts(host: Host): void {
  const { boot, definitions, screen, scripts, ui } = host;
  const hooks = interfaceHooks(host);
  const { widget } = hooks;
  const spriteGroupIdForName = (name: string) => boot.archives?.sprites_hm2.groupId(name) ?? -1;
  const rt = new Cs2Runtime({
    widget,
    register: (created) => boot.assets.interfaces?.install([created]),
    maximumLevel: (skill) => ui.skills.maximumLevels[skill] ?? 0,
    item: definitions.itemDefinition,
    spriteGroupIdForName,
  });
  scripts.attached = attachAspectHooks({
    rt,
    state: scripts.state,
    widget,
    stack: ui.stack,
    hooks,
    get out() {
      return requireClient(host).out;
    },
    resized: () => screen.layout.resized,
    spriteGroupIdForName,
  });
}

export const scriptReporter =
  ({ reportFrameError }: Pick<Host, "reportFrameError">) =>
  ({ id }: Widget, error: unknown): void =>
    reportFrameError(`a script of component ${id} failed`, error);
