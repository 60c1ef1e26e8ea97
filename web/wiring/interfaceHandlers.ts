// What the server's packets about interfaces, messages and the player's own state reach in this page.
import type { Player } from "../../src/entities/Player";
import { bindPackets, type InboundHandlers } from "../../src/protocol/inboundDispatcher";
import { newWidget } from "../../src/ui/components/widget";
import { addXpGain } from "../../src/ui/hud/xpCounter";
import {
  INTERFACE_PACKETS,
  type InterfacePacketContext,
} from "../../src/ui/packets/interfacePackets";
import type { Complete } from "../complete";
import { type Host, requireClient } from "../host";
import { launchUrl } from "../launchUrl";
import { status } from "../page";
import { alertDisplay } from "./alerts";
import { applyCameraShake, runCameraLookAt } from "./cameraState";
import { capePorts } from "./capes";
import { chatLines } from "./chatLines";
import { applyOption } from "./clientOptions";
import { interfaceHooks } from "./interfaceHooks";
import { searchRefreshes } from "./searches";

/**
 * Joins the table of interface packets to one context object, which packetContext gathers from the
 * host. Shared objects such as the ui and the panels go in as they are, while the loaded
 * interfaces and the client's output are looked up when a handler uses them. Handlers change the
 * host's own state through it, for instance the session's experience total or the local player's
 * outfit. A failure goes to the page's packet error report with its opcode and interface.
 */
export const interfacePackets = (host: Host): InboundHandlers =>
  bindPackets(INTERFACE_PACKETS, packetContext(host));

function packetContext(host: Host): InterfacePacketContext {
  const { actions, boot, camera, definitions, panels, reportPacketError, scripts, storeSprite } =
    host;
  const { ui, world } = host;
  const hooks = interfaceHooks(host);
  const pushLine = chatLines(host);
  return {
    ...searchRefreshes(host),
    ...capePorts(host),
    showAlert: alertDisplay(host),
    ui,
    panels,
    hooks,
    autocast: actions.spells,
    varc: scripts,
    // Looked up at each read, so a client that the host gets later is the one written to.
    // Spreading this context into another object would run the getter once and freeze its value.
    get out() {
      return requireClient(host).out;
    },
    now: Date.now,
    onFailure: (opcode, id, error) =>
      reportPacketError(`opcode ${opcode} failed on interface ${id}`, error),

    widget: hooks.widget,
    widgets: () => boot.assets.interfaces?.all() ?? [],
    // The widget is returned even while no interfaces are loaded, but then it is installed
    // nowhere.
    replaceWidget(id) {
      const widget = newWidget(id, id);
      boot.assets.interfaces?.install([widget]);
      return widget;
    },
    adjustDynamicButton: (...change) => boot.assets.interfaces?.applyAdjustment(...change),
    lookupSprite: storeSprite,
    itemMedia: definitions.itemDefinition,
    varbit: (id) => definitions.varbit(id, true),
    handleActions: (varp) => applyOption(host, varp),

    addXpGain(skill, gained) {
      // This calls the imported function, not the method around it: a method's short name isn't in
      // scope in its own body. The same holds for the two camera entries below.
      ui.session.totalXp += addXpGain(actions.xp, skill, gained, !ui.session.blockXpGain);
    },

    playerHeadMedia: () => headKey(world.localPlayer),
    setTempOutfit(slot, value) {
      world.localPlayer.tempOutfit[slot] = value;
    },
    applyCameraShake: (shake) => applyCameraShake(camera, shake),
    runCameraLookAt: () => runCameraLookAt(host),

    pushMessage: pushLine,
    launchUrl,
    // No server may write into what the player has copied.
    setClipboardText: (text) => status(`the server set the clipboard to ${text}`),
  } satisfies Complete<
    InterfacePacketContext,
    "orbReceivedExperience" | "saveInput" | "startVengeanceTimer" | "varpObserver"
  >;
}

const NPC_HEAD = 305_419_896;

/** Tells the looks of the local player's head from all others. */
function headKey({ npcId, colours, equipment }: Player): number {
  // A player who looks like an npc is told apart by the npc alone, without colours or equipment:
  // npcId 5 gives 305419901.
  if (npcId !== -1) return (NPC_HEAD + npcId) | 0;
  // Each part is weighted by its shift and the sum is brought back to 32 bits. With colours[0] =
  // 1, colours[4] = 2, equipment[0] = 3 and the rest 0, it is 33554432 + 2097152 + 98304 =
  // 35749888.
  return (
    ((colours[0] << 25) +
      (colours[4] << 20) +
      (equipment[0] << 15) +
      (equipment[8] << 10) +
      (equipment[11] << 5) +
      equipment[1]) |
    0
  );
}
