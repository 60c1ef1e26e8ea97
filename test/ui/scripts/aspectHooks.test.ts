/*
 * Hooks from the generated bindings are attached to bare widgets, then called by hand to see what
 * they change. `gameWith` builds the script context around the given widgets, with a real writer
 * whose packets are kept. `attachAspectHooks` must run on that context before any hook is called,
 * since it is what fills the widgets' hook fields. The results are read off the widgets, the
 * interface stack and the packets.
 */
import { expect, test } from "vitest";
import { OutboundWriter } from "../../../src/protocol/OutboundWriter";
import type { Widget } from "../../../src/ui/components/widget";
import { attachAspectHooks } from "../../../src/ui/scripts/bindings/attachAspectHooks";
import { aspectBindings } from "../../../src/ui/scripts/bindings/generated/aspectBindings";
import { Cs2State } from "../../../src/ui/scripts/cs2State";
import { executeLoadHook } from "../../../src/ui/scripts/loadHook";
import type { ScriptContext } from "../../../src/ui/scripts/scriptContext";
import { newInterfaceStackState } from "../../../src/ui/state/interfaceStack";
import { layerOf, widgetOf } from "../widgetDrawing";
import { scriptsOf } from "./scripting";

function gameWith(components: readonly Widget[]) {
  const { runtime, spriteGroupIdForName, sprites, widget } = scriptsOf(components);
  const packets: number[][] = [];
  // Interface 1 is open from the start, so that closing it is visible as -1.
  const stack = { ...newInterfaceStackState(), openInterfaceId: 1 };
  const context: ScriptContext = {
    rt: runtime,
    state: new Cs2State(),
    widget,
    stack,
    hooks: {
      widget,
      // No initializer is offered, so what a load does here comes from the attached hooks.
      aspectInitializer: () => null,
      updateLayout: () => {},
      executeLoadHook: (id) => executeLoadHook(id, { widget }),
    },
    out: new OutboundWriter({ nextInt: () => 0 }, (packet) => packets.push([...packet])),
    resized: () => false,
    spriteGroupIdForName,
  };
  return { context, packets, sprites, stack };
}

/**
 * The bindings are made for an empty game just to read their keys, the component ids. Keys of an
 * object are strings, hence the conversion.
 */
const bound = Object.keys(aspectBindings(gameWith([]).context)).map(Number);

test("every script finds its component, and one that is missing keeps nobody from theirs", () => {
  const components = bound.map((id) => widgetOf(id));
  const whole = attachAspectHooks(gameWith(components).context);
  // 134 components share 181 hooks, as some have several. The counts by kind below add up to the
  // same 181, so no attached hook is of a kind that isn't listed.
  expect([bound.length, whole]).toEqual([134, { attached: 181, missingComponents: [] }]);
  // Looks at the widgets themselves and not at the reported number: a field counts when its name
  // ends in "Hook" and it isn't null.
  const hooks = components.flatMap((widget) =>
    Object.entries(widget).filter(([name, value]) => name.endsWith("Hook") && value !== null),
  );
  const count = (name: string) => hooks.filter(([hook]) => hook === name).length;
  expect({
    load: count("onLoadHook"),
    over: count("onMouseOverHook"),
    leave: count("onMouseLeaveHook"),
    op: count("onOpHook"),
    click: count("onClickHook"),
    timer: count("onTimerHook"),
    varc: count("onVarcTransmitHook"),
    varcstr: count("onVarcstrTransmitHook"),
  }).toEqual({ load: 13, over: 86, leave: 26, op: 4, click: 6, timer: 1, varc: 40, varcstr: 5 });

  const rest = components.filter(({ id }) => id !== 59223);
  const partial = attachAspectHooks(gameWith(rest).context);
  // The missing component has three hooks, and 181 - 3 = 178 shows that the others got theirs.
  expect(partial).toEqual({ attached: 178, missingComponents: [59223] });
});

test("the close button lights up and closes what is open", () => {
  const component = widgetOf(59223);
  const { context, packets, sprites, stack } = gameWith([component]);
  attachAspectHooks(context);
  const event = { component, mouseX: 0, mouseY: 0 };
  // Should the hook be missing, the optional call does nothing and the check after it fails.
  component.onMouseOverHook?.(event);
  expect(sprites[component.spriteGroup]).toBe("v2_stone_close_button,1");
  component.onOpHook?.(event);
  expect([packets, stack.openInterfaceId]).toEqual([[[130]], -1]);
});

test("a member's button and marks stand for the same member", () => {
  // 76324 is added by hand because it has no binding of its own to bring it into `bound`, yet the
  // button's scripts change it.
  const components = [...bound, 76324, 76328].map((id) => widgetOf(id));
  const { context } = gameWith(components);
  attachAspectHooks(context);
  const [button, mark] = [76323, 76324].map((id) => context.widget(id) ?? widgetOf(0));
  const event = { component: button, mouseX: 0, mouseY: 0 };
  // The value has to be set before the transmit hook is called, which reads it to choose the
  // colour.
  context.state.setInt(1397, 1);
  button.onVarcTransmitHook?.(event);
  button.onMouseOverHook?.(event);
  expect([mark.colour, button.spriteGroup]).toEqual([0x00ff00, 3894]);
});

test("load hooks run from the root down, and the floor list builds its bar once for each opening", () => {
  const bar = widgetOf(75749, { height: 200 });
  const button = widgetOf(59295, { width: 20, height: 20 });
  const inner = layerOf(2, [[bar.id, 0, 0]]);
  const root = layerOf(1, [
    [inner.id, 0, 0],
    [button.id, 0, 0],
  ]);
  // The last two widgets hang in no layer and are there to be looked up by id.
  const { context } = gameWith([root, inner, bar, button, widgetOf(75037), widgetOf(75741)]);
  attachAspectHooks(context);
  // Starts at the root, and the bar lies two levels down, so its children prove that the walk goes
  // through the inner layer. If an opening added to what the last one built, the bar would end
  // with 400 × 6 = 2400 children instead of 6.
  for (let opening = 0; opening < 400; opening++) executeLoadHook(root.id, context);
  expect([bar.cc?.length, button.cc?.length]).toEqual([6, 8]);
});
