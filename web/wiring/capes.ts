// The interfaces of this page in which players dye their capes.
import { buildItemBody, MALE } from "../../src/definitions/models/wornModel";
import { sendCommand } from "../../src/protocol/command";
import { storeSprite } from "../../src/ui/components/spriteRef";
import type { InterfacePacketContext } from "../../src/ui/packets/interfacePackets";
import {
  type CapeClickContext,
  clickCapeBox,
  handleCapeClickToggle,
} from "../../src/ui/player/capeClicks";
import {
  applyCapeTab,
  type CapeColourContext,
  type CapeKind,
  setCapePresets,
  setCapeRecolours,
  updateCapeColours,
} from "../../src/ui/player/capeColours";
import type { DoActionContext } from "../../src/ui/pointer/doAction";
import { setOpenInterface } from "../../src/ui/state/interfaceStack";
import { type Host, requireClient } from "../host";
import { interfaceHooks } from "./interfaceHooks";
import { widgetLookup } from "./widgetLookup";

/**
 * The colour operations that the server's packets and the player's clicks have in common. Both
 * work on the local player's own colour arrays, so a change made through one is seen by the other.
 */
function colourContext(host: Host): CapeColourContext {
  const { definitions, entities, models, world } = host;
  // Looks the array up at each call and keeps no reference to it. Any kind but "max" means the
  // component colours.
  const coloursOf = (kind: CapeKind) =>
    kind === "max" ? world.localPlayer.maxColours : world.localPlayer.componentColours;
  return {
    widget: widgetLookup(host),
    // The preview uses the male body whatever the player's gender, and an item without a
    // definition gives no model.
    buildCapeModel(itemId) {
      const item = definitions.itemDefinition(itemId);
      return item && buildItemBody(item, MALE, models);
    },
    capeSprite: storeSprite,
    // A slot that has no colour yet reads as 0.
    playerColour: (kind, slot) => coloursOf(kind)[slot] ?? 0,
    setPlayerColour(kind, slot, colour) {
      coloursOf(kind)[slot] = colour;
    },
    // Empties the whole store of player models, not just the local player's entry.
    clearPlayerModels: () => entities.playerModels.clear(),
  };
}

/** What the server's packets change of them. */
export function capePorts(host: Host) {
  const context = colourContext(host);
  return {
    applyCapeTab: (kind) => applyCapeTab(context, kind),
    setCapeColours({ max, recolours, presets }) {
      // The packet's flag picks the kind for all three calls below. The update runs last, once the
      // recolours and presets are in place.
      const kind = max ? "max" : "comp";
      setCapeRecolours(context.widget, kind, recolours);
      setCapePresets(context.widget, kind, presets);
      updateCapeColours(context, kind);
    },
  } satisfies Partial<InterfacePacketContext>;
}

/**
 * Both click handlers share one picker state and one context, so what a toggle leaves in the
 * picker is there for the next colour box.
 */
export function capeActions(host: Host): NonNullable<DoActionContext["capes"]> {
  const { capePicker, stack } = host.ui;
  const colours = colourContext(host);
  const context: CapeClickContext = {
    ...colours,
    updateCapeColours: (kind) => updateCapeColours(colours, kind),
    openInterfaceId: () => stack.openInterfaceId,
    // Opening interface -1 leaves none open.
    closeInterface: () => setOpenInterface(stack, interfaceHooks(host), -1),
    sendCommand: (text) => sendCommand(requireClient(host).out, text),
  };
  return {
    clickToggle: (componentId) => handleCapeClickToggle(context, capePicker, componentId),
    clickColourBox: (button, action, isMaxCape) =>
      clickCapeBox(context, capePicker, button, action, isMaxCape),
  };
}
