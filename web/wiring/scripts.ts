import { Cs2Hooks } from "../../src/ui/scripts/Cs2Hooks";
import { Cs2State } from "../../src/ui/scripts/cs2State";
import { DelayedState } from "../../src/ui/scripts/delayedState";

/** What the interfaces' scripts keep for the life of the page. */
export interface Scripts {
  /** Their variables, and the server's changes that have not reached these yet. */
  readonly state: Cs2State;
  readonly queue: DelayedState;
  /** The scripts that wait for their turn. */
  readonly hooks: Cs2Hooks;
}

export const newScripts = (): Scripts => ({
  state: new Cs2State(),
  queue: new DelayedState(),
  hooks: new Cs2Hooks(),
});
