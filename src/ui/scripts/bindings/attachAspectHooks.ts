import type { ScriptContext } from "../scriptContext";
import { aspectBindings, type ComponentBindings } from "./generated/aspectBindings";

export interface AttachResult {
  /** How many hooks have got their scripts. */
  readonly attached: number;
  /** Components that have scripts and aren't in the cache. */
  readonly missingComponents: readonly number[];
}

/** Gives the components of all interfaces their scripts, in place of those that they had. */
export function attachAspectHooks(context: ScriptContext): AttachResult {
  const missingComponents: number[] = [];
  let attached = 0;
  for (const [id, bindings] of Object.entries<ComponentBindings>(aspectBindings(context))) {
    const component = context.widget(Number(id));
    if (!component) {
      missingComponents.push(Number(id));
      continue;
    }
    Object.assign(component, bindings);
    attached += Object.keys(bindings).length;
  }
  return { attached, missingComponents };
}
