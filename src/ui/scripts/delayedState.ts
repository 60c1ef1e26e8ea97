// The server's changes of script variables wait here until they are applied: then the components that
// show a variable learn of it, once for all its changes.
import { type Cs2Hooks, TRANSMIT_TRIGGERS_MASK } from "./Cs2Hooks";
import type { Cs2State } from "./cs2State";

/** Numbers and texts have ids of their own. */
type Change =
  { readonly id: number; readonly value: number } | { readonly id: number; readonly text: string };

export class DelayedState {
  /** In the order in which the variables were last changed. */
  private readonly changes = new Map<string, Change>();

  addVarcChange(id: number, value: number): void {
    this.add(`int ${id}`, { id, value });
  }

  addVarcstrChange(id: number, text: string): void {
    this.add(`string ${id}`, { id, text });
  }

  /** Applies all that waits. A change that can't be applied is lost; those after it wait on. */
  process(state: Cs2State, hooks: Cs2Hooks): void {
    for (const [key, change] of this.changes) {
      this.changes.delete(key);
      if ("text" in change) {
        state.setString(change.id, change.text);
        recordTrigger(
          hooks.varcstrTransmitTriggers,
          hooks.varcstrTransmitTriggersCount++,
          change.id,
        );
      } else {
        state.setInt(change.id, change.value);
        recordTrigger(hooks.varcTransmitTriggers, hooks.varcTransmitTriggersCount++, change.id);
      }
    }
  }

  private add(key: string, change: Change): void {
    this.changes.delete(key);
    this.changes.set(key, change);
  }
}

function recordTrigger(ring: Int32Array, count: number, id: number): void {
  ring[count & TRANSMIT_TRIGGERS_MASK] = id;
}
