// The page around the interface state, with a few components, as far as packets reach it.
import type { GamePacket } from "../../../sample/server/packets/packet";
import { newUiRootState } from "../../../src/app/uiRoot";
import { VarbitDefinition } from "../../../src/definitions/varbit";
import { bindPackets, dispatchInbound } from "../../../src/protocol/inboundDispatcher";
import { OutboundWriter } from "../../../src/protocol/OutboundWriter";
import { InterfaceStore } from "../../../src/ui/components/InterfaceStore";
import { allocateSlots, newWidget, type Widget } from "../../../src/ui/components/widget";
import {
  INTERFACE_PACKETS,
  type InterfacePacketContext,
} from "../../../src/ui/packets/interfacePackets";
import { Cs2Hooks } from "../../../src/ui/scripts/Cs2Hooks";
import { Cs2State } from "../../../src/ui/scripts/cs2State";
import { DelayedState } from "../../../src/ui/scripts/delayedState";
import { newPanelState } from "../../../src/ui/state/panels";
import { newInterfaceActionState } from "../../../src/ui/state/selection";

/**
 * The page's clock stands still at this time, so stamps can be compared exactly, and a test that
 * draws later adds to it.
 */
export const NOW = 1_000_000;
const ITEMS: readonly number[] = [4151, 90_001];

export type UiPage = ReturnType<typeof uiPage>;

/** Notes what the page is asked for, in `said` (with the `ranks` of who says it), `sent` and `done`. */
export function uiPage() {
  const store = InterfaceStore.load(new Map(), { widgets: [] });
  const router = { type2: -1 };
  const ui = newUiRootState(router);
  const panels = newPanelState("fixed");
  const autocast = newInterfaceActionState();
  const varc = { queue: new DelayedState(), state: new Cs2State(), hooks: new Cs2Hooks() };
  const varbits = new Map<number, VarbitDefinition>();
  const said: (readonly [text: string, type: number, sender: string])[] = [];
  // Filled together with `said`, so the same index in both belongs to the same message.
  const ranks: unknown[] = [];
  const sent: Uint8Array[] = [];
  const done: unknown[][] = [];
  const note =
    (what: string) =>
    (...details: unknown[]) => {
      done.push([what, ...details]);
    };

  const context: InterfacePacketContext = {
    ui,
    panels,
    autocast,
    varc,
    out: new OutboundWriter({ nextInt: () => 0 }, (packet) => sent.push(packet)),
    hooks: {
      widget: (id) => store.widget(id),
      aspectInitializer: () => null,
      updateLayout: () => {},
      executeLoadHook: note("load hook"),
    },
    widget: (id) => store.widget(id),
    widgets: () => store.all(),
    // The new component takes over the id, so a `Widget` that a test got earlier from `add` is no
    // longer the one in the store and has to be looked up again.
    replaceWidget(id) {
      const widget = newWidget(id, id);
      store.install([widget]);
      return widget;
    },
    // An unknown id gets a blank definition that isn't kept in the map; a test that needs a
    // certain one puts it into `varbits` first.
    varbit: (id) => varbits.get(id) ?? new VarbitDefinition(),
    handleActions: note("setting"),
    itemMedia: (id) => (ITEMS.includes(id) ? { rotationX: 1, rotationY: 2, zoom: 900 } : null),
    playerHeadMedia: () => 77,
    lookupSprite: () => ({ width: 100, height: 50 }),
    now: () => NOW,
    pushMessage(text, type, sender, options) {
      said.push([text, type, sender]);
      ranks.push(options?.ranks);
    },
    // The error is noted as a string, so that it can be compared without the error object.
    onFailure: (opcode, id, error) => done.push(["failure", opcode, id, String(error)]),
    adjustDynamicButton: note("button"),
    applyCameraShake: note("shake"),
    runCameraLookAt: note("look at"),
    setCapeColours: note("cape colours"),
    applyCapeTab: note("cape tab"),
    addXpGain: note("experience"),
    setClipboardText: note("clipboard"),
    setTempOutfit: note("outfit"),
    launchUrl: note("link"),
  };
  const handlers = bindPackets(INTERFACE_PACKETS, context);
  return {
    ...{
      handlers,
      context,
      ui,
      panels,
      autocast,
      varc,
      varbits,
      router,
      said,
      ranks,
      sent,
      done,
    },
    /** Adds a component. */
    add(id: number, fields: Partial<Widget> = {}, slots = 0): Widget {
      const widget = Object.assign(newWidget(id, id), fields);
      // Without slots the component has no inventory, which some commands refuse, so tests of
      // items have to ask for them.
      if (slots > 0) allocateSlots(widget, slots);
      store.install([widget]);
      return widget;
    },
    // Throws where `context.widget` would answer with nothing. It uses `store` and not `this`, so
    // it can be handed on as a plain function, as the tests of the spinners do.
    component(id: number): Widget {
      const widget = store.widget(id);
      if (!widget) throw new Error(`there is no component ${id}`);
      return widget;
    },
    receive(...packets: readonly GamePacket[]): void {
      // Packets are handled in the order given; if one throws, those after it are not handled and
      // the error reaches the test.
      for (const { opcode, body } of packets) dispatchInbound(handlers, opcode, body);
    },
  };
}
