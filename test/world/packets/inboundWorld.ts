// The client around inbound packets, as far as they reach it.
import { NpcDefinition } from "../../../src/definitions/npc";
import type { InboundContext } from "../../../src/world/packets/inboundContext";
import type { World } from "../../../src/world/World";

export const inboundContext = (world: World): InboundContext => ({
  world,
  npcDefinition: () => new NpcDefinition(),
  objectDefinition: () => ({ sizeX: 1, sizeY: 1, clipType: 2, solid: false, disable: false }),
});
