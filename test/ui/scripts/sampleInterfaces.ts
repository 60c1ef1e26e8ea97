// The sample world's interfaces with their scripts, as a page has them.
import { interfaces } from "../../../sample/content/interfaces";
import { OutboundWriter } from "../../../src/protocol/OutboundWriter";
import { updateAspectLayout } from "../../../src/ui/components/aspectLayout";
import { loadBuiltInterface } from "../../../src/ui/components/builtInterfaces";
import { processAspect } from "../../../src/ui/pointer/aspectProcess";
import { attachAspectHooks } from "../../../src/ui/scripts/bindings/attachAspectHooks";
import { Cs2State } from "../../../src/ui/scripts/cs2State";
import { executeLoadHook } from "../../../src/ui/scripts/loadHook";
import {
  type InterfaceStackHooks,
  newInterfaceStackState,
  setOpenInterface,
} from "../../../src/ui/state/interfaceStack";
import { pointingAt, scriptsOf } from "./scripting";

/**
 * Puts the components of all sample interfaces in one store and connects them to an interface
 * stack, script state and the aspect hooks, so that a test can open an interface, click in it and
 * let ticks pass. Each call builds its own stack and state.
 */
export function sampleInterfaces(resized = false) {
  const widgets = interfaces.widgets().widgets.map((one) => {
    const { id } = one;
    if (typeof id !== "number") throw new Error("a component has no number");
    return loadBuiltInterface({ ...one, id });
  });
  const { runtime: rt, spriteGroupIdForName, widget } = scriptsOf(widgets);
  const [stack, state] = [newInterfaceStackState(), new Cs2State()];
  // The open interface is looked up at each layout, so the same function serves whichever one
  // `open` has set last.
  const layOut = () => updateAspectLayout(stack.openInterfaceId, [], { widget });
  const hooks: InterfaceStackHooks = {
    widget,
    aspectInitializer: () => null,
    updateLayout: layOut,
    executeLoadHook: (id) => executeLoadHook(id, { widget }),
  };
  const out = new OutboundWriter({ nextInt: () => 0 }, () => undefined);
  const attached = attachAspectHooks({
    rt,
    state,
    widget,
    stack,
    hooks,
    out,
    spriteGroupIdForName,
    resized: () => resized,
  });
  const context = pointingAt(widget);
  return {
    attached,
    state,
    widget,
    widgets,
    open: (id: number) => setOpenInterface(stack, hooks, id),
    // Calls the hook itself, without hit testing or the menu, so hidden or covered components can
    // be clicked too. An unknown number does nothing.
    click(id: number): void {
      const component = widget(id);
      if (component) component.onClickHook?.({ component, mouseX: 0, mouseY: 0 });
    },
    /** A tick with the pointer far away. */
    tick(): void {
      const root = widget(stack.openInterfaceId);
      // The pointer at (-1, -1) lies outside the area of 512 by 334. Hooks are queued during the
      // pass and run after it, and an error that is reported there is thrown on.
      processAspect(root?.children ?? [], context, 0, 0, 512, 334, 0, 0, -1, -1);
      context.hooks.executeQueue(context.report);
    },
  };
}
