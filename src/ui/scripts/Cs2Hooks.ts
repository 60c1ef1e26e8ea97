import { LinkedList, type LinkedNode } from "../../core/LinkedList";
import type { HookEvent, HookHandler, Widget } from "../components/widget";

/** A power of two: the changes are counted on, and the count's low bits are the place of the next one. */
export const TRANSMIT_TRIGGERS_COUNT = 32;
export const TRANSMIT_TRIGGERS_MASK = TRANSMIT_TRIGGERS_COUNT - 1;

/** A script that a component's hook names, waiting for its turn. It is the event that the script gets. */
interface Hook extends LinkedNode, HookEvent {
  component: Widget;
  handler: HookHandler;
  /** It answers the pointer, so a solid component that lies above can withdraw it. */
  mouseEvent: boolean;
  mouseX: number;
  mouseY: number;
}

/** The scripts that wait for the end of the tick's input, and the latest changes of script variables. */
export class Cs2Hooks {
  /** Timers. */
  readonly high = new LinkedList<Hook>();
  /** The pointer has let go of a component, or left it. */
  readonly normal = new LinkedList<Hook>();
  /** Everything else that the pointer does, and changed variables. */
  readonly low = new LinkedList<Hook>();
  private readonly queues = [this.high, this.normal, this.low];
  /** Those that have had their turn: timers wait anew each tick. */
  private readonly spare = new LinkedList<Hook>();

  /** The ids of the variables changed last; change number n is at n modulo the ring's size. */
  readonly varcTransmitTriggers = new Int32Array(TRANSMIT_TRIGGERS_COUNT);
  readonly varcstrTransmitTriggers = new Int32Array(TRANSMIT_TRIGGERS_COUNT);
  /** All changes ever. */
  varcTransmitTriggersCount = 0;
  varcstrTransmitTriggersCount = 0;

  /** Lets a component's script wait in one of the queues, if it has one. */
  add(
    queue: LinkedList<Hook>,
    component: Widget,
    handler: HookHandler | null,
    mouseEvent = false,
    mouseX = 0,
    mouseY = 0,
  ): void {
    if (!handler) return;
    const hook: Hook = this.spare.removeFirst() ?? {
      previous: null,
      next: null,
      component,
      handler,
      mouseEvent,
      mouseX,
      mouseY,
    };
    hook.component = component;
    hook.handler = handler;
    hook.mouseEvent = mouseEvent;
    hook.mouseX = mouseX;
    hook.mouseY = mouseY;
    queue.addLast(hook);
  }

  /** Runs all that wait. What a script queues runs as well, unless its queue has had its turn. */
  executeQueue(report: (component: Widget, error: unknown) => void): void {
    for (const queue of this.queues) {
      for (let hook = queue.removeFirst(); hook; hook = queue.removeFirst()) {
        try {
          hook.handler(hook);
        } catch (error) {
          report(hook.component, error);
        }
        this.spare.addLast(hook);
      }
    }
  }

  /** Withdraws what the components beneath a solid one have queued in this pass. */
  cancelMouseHooks(): void {
    for (let hook = this.low.first(); hook; hook = this.low.next()) {
      if (!hook.mouseEvent) continue;
      this.spare.addLast(hook);
      hook.component.mouseOver = false;
    }
  }

  /** Forgets what waits, and every change. */
  clear(): void {
    for (const queue of this.queues) queue.clear();
    this.varcTransmitTriggers.fill(0);
    this.varcstrTransmitTriggers.fill(0);
    this.varcTransmitTriggersCount = 0;
    this.varcstrTransmitTriggersCount = 0;
  }
}
