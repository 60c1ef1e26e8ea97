// What the interfaces' scripts are called with. Those in `generated/` take (runtime, state, widget) before
// their own arguments, always all three; the others take in this order only what they use.
import type { OutboundWriter } from "../../protocol/OutboundWriter";
import type { Widget } from "../components/widget";
import type { InterfaceStackHooks, InterfaceStackState } from "../state/interfaceStack";
import type { Cs2Runtime } from "./Cs2Runtime";
import type { Cs2State } from "./cs2State";

export type ComponentLookup = (id: number) => Widget | null;

/** What the hooks of an interface's components pass on to their scripts. */
export interface ScriptContext {
  readonly rt: Cs2Runtime;
  readonly state: Cs2State;
  readonly widget: ComponentLookup;
  readonly stack: InterfaceStackState;
  readonly hooks: InterfaceStackHooks;
  /** That of the present connection. */
  readonly out: OutboundWriter;
  /** Whether the canvas can have any size, as it is when the hook runs. */
  resized(): boolean;
  /** -1 when there is no such sprite. */
  spriteGroupIdForName(name: string): number;
}

/** A component that a script can't do without. */
export function requireComponent(widget: ComponentLookup, id: number): Widget {
  const component = widget(id);
  if (!component) throw new RangeError(`component ${id} is not in the cache`);
  return component;
}
