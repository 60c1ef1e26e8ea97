// What the interfaces in which players dye their capes reach in this page.
import { buildItemBody, MALE } from "../../src/definitions/wornModel";
import { sendCommand } from "../../src/protocol/command";
import type { CapeKind } from "../../src/ui/capeClicks";
import { setOpenInterface } from "../../src/ui/interfaceStack";
import { storeSprite } from "../../src/ui/spriteRef";
import { type Host, requireClient } from "../host";
import { interfaceHooks } from "./interfaceHooks";

export function capeContext({ boot, definitions, entities, models, world }: Host) {
  const coloursOf = (kind: CapeKind) =>
    kind === "max" ? world.localPlayer.maxColours : world.localPlayer.componentColours;
  return {
    widget: (id: number) => boot.assets.interfaces?.widget(id) ?? null,
    /** The cape as a man wears it; a new model on each call. */
    buildCapeModel(itemId: number) {
      const item = definitions.itemDefinition(itemId);
      return item && buildItemBody(item, MALE, models);
    },
    capeSprite: storeSprite,
    playerColour: (kind: CapeKind, slot: number) => coloursOf(kind)[slot] ?? 0,
    setPlayerColour(kind: CapeKind, slot: number, colour: number) {
      coloursOf(kind)[slot] = colour;
    },
    /** Composed players wear the colours that they were composed with. */
    clearPlayerModels: () => entities.playerModels.clear(),
  };
}

export function capeClickContext(host: Host) {
  const { stack } = host.ui;
  return {
    ...capeContext(host),
    openInterfaceId: () => stack.openInterfaceId,
    closeInterface: () => setOpenInterface(stack, interfaceHooks(host), -1),
    sendCommand: (text: string) => sendCommand(requireClient(host).out, text),
  };
}
