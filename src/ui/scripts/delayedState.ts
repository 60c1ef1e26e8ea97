// The server's changes of script variables wait here until they are applied: then the components that
// show a variable learn of it, once for all its changes.
import { LinkedList, type LinkedNode } from "../../core/LinkedList";
import { type Cs2Hooks, TRANSMIT_TRIGGERS_MASK } from "./Cs2Hooks";
import type { Cs2State } from "./cs2State";

export const VARC_INT_CHANGE = 1;
export const VARC_STRING_CHANGE = 2;

type ChangeType = typeof VARC_INT_CHANGE | typeof VARC_STRING_CHANGE;

// A change's `queueUid`: a flag for "may be applied", and below it the time before which it may not.
const QUEUE_READY = 1n << 63n;
const QUEUE_DEADLINE = QUEUE_READY - 1n;
const DELAY_MS = 500;

/** What will become of one variable. */
export class DelayedStateChange implements LinkedNode {
  readonly type: ChangeType;
  readonly id: number;
  previous: LinkedNode | null = null;
  next: LinkedNode | null = null;
  intArg = 0;
  stringArg: string | null = null;
  queueUid = 0n;

  constructor(type: ChangeType, id: number) {
    this.type = type;
    this.id = id;
  }

  /** In milliseconds; 0 for none. */
  deadline(): bigint {
    return this.queueUid & QUEUE_DEADLINE;
  }
}

export class DelayedState {
  private readonly now: () => number;
  /** By variable. */
  private readonly changes = new Map<number, DelayedStateChange>();
  /** In the order in which the variables were last changed. */
  private readonly ready = new LinkedList<DelayedStateChange>();
  /** Those that another host than the page has put off. All wait equally long: the first is due first. */
  private readonly timed = new LinkedList<DelayedStateChange>();

  constructor(now: () => number = Date.now) {
    this.now = now;
  }

  addVarcChange(id: number, value: number): void {
    const change = this.findAdd(VARC_INT_CHANGE, id);
    this.markReady(change);
    change.intArg = value | 0;
  }

  addVarcstrChange(id: number, value: string | null): void {
    const change = this.findAdd(VARC_STRING_CHANGE, id);
    this.markReady(change);
    change.stringArg = value;
  }

  /** The change that waits for this variable, or a new one. */
  findAdd(type: ChangeType, id: number): DelayedStateChange {
    const key = changeKey(type, id);
    const known = this.changes.get(key);
    if (known) return known;
    const change = new DelayedStateChange(type, id);
    this.changes.set(key, change);
    return change;
  }

  /** Lets a change be applied: after all others, or when its time has come if it was put off. */
  markReady(change: DelayedStateChange): void {
    change.queueUid |= QUEUE_READY;
    if (change.deadline() === 0n) this.ready.addLast(change);
  }

  /** Puts a change off. If it isn't marked ready by its time, it is dropped. */
  push(change: DelayedStateChange): void {
    const deadline = BigInt(Math.trunc(this.now() + DELAY_MS));
    change.queueUid = (change.queueUid & QUEUE_READY) | deadline;
    this.timed.addLast(change);
  }

  /** Takes out the next change that is to be applied now. */
  nextChange(): DelayedStateChange | null {
    const ready = this.ready.removeFirst();
    if (ready) {
      this.forget(ready);
      return ready;
    }
    for (;;) {
      const first = this.timed.first();
      if (!first || first.deadline() > this.now()) return null;
      this.timed.removeFirst();
      this.forget(first);
      if (first.queueUid & QUEUE_READY) return first;
    }
  }

  /** Applies all that is ready. A change that can't be applied is lost; those after it wait on. */
  process(state: Cs2State, hooks: Cs2Hooks): void {
    for (let change = this.nextChange(); change; change = this.nextChange()) {
      const { type, id } = change;
      if (type === VARC_INT_CHANGE) {
        state.setInt(id, change.intArg);
        recordTrigger(hooks.varcTransmitTriggers, hooks, "varcTransmitTriggersCount", id);
      } else {
        state.setString(id, change.stringArg);
        recordTrigger(hooks.varcstrTransmitTriggers, hooks, "varcstrTransmitTriggersCount", id);
      }
    }
  }

  /** For a host that keeps this over a logout. */
  reset(): void {
    this.changes.clear();
    this.timed.clear();
    this.ready.clear();
  }

  forget({ type, id }: DelayedStateChange): void {
    this.changes.delete(changeKey(type, id));
  }
}

/** Numbers and texts have ids of their own, of 16 bits. */
const changeKey = (type: ChangeType, id: number): number => (type << 16) | id;

function recordTrigger(
  ring: Int32Array,
  hooks: Cs2Hooks,
  counter: "varcTransmitTriggersCount" | "varcstrTransmitTriggersCount",
  id: number,
): void {
  ring[hooks[counter]++ & TRANSMIT_TRIGGERS_MASK] = id;
}
