// The client around inbound packets, as far as they reach it.
import { NpcDefinition } from "../../../src/definitions/npc";
import { bindPackets, dispatchInbound } from "../../../src/protocol/inboundDispatcher";
import type { InboundContext } from "../../../src/world/packets/inboundContext";
import { WORLD_PACKETS } from "../../../src/world/packets/worldPackets";
import type { World } from "../../../src/world/World";

/** The client's way of a packet about the world. */
export const receiveWorldPacket = (context: InboundContext, opcode: number, payload: Uint8Array) =>
  dispatchInbound(bindPackets(WORLD_PACKETS, context), opcode, payload);

export const inboundContext = (world: World): InboundContext => ({
  world,
  npcDefinition: () => new NpcDefinition(),
  objectDefinition: () => ({ sizeX: 1, sizeY: 1, clipType: 2, solid: false, disable: false }),
});
