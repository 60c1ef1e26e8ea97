// What each packet about the world does: where the scene lies, who is in it and what changes there.
import { decodeAppearance } from "../../entities/appearance";
import { Npc } from "../../entities/Npc";
import { Player } from "../../entities/Player";
import { ByteBuf } from "../../io/ByteBuf";
import type { PacketHandler, PacketTable } from "../../protocol/inboundDispatcher";
import type { InboundContext } from "./inboundContext";
import { decodeNpcUpdate } from "./npcUpdate";
import { decodePlayerUpdate, LOCAL_PLAYER_INDEX } from "./playerUpdate";
import {
  decodeClearZone,
  decodeDestination,
  decodePlane,
  decodeRegionLoad,
  RegionOp,
} from "./regionUpdate";
import { withZoneContext } from "./zoneContext";
import {
  clearZone,
  decodeZoneOrigin,
  decodeZoneUpdate,
  decodeZoneUpdates,
  ZONE_SUB_OPCODES,
} from "./zoneUpdate";

/**
 * Handlers are keyed by opcode. Those named here are function declarations further down, usable
 * already through hoisting; changeTile even runs while the table is being built, so as a const
 * arrow it would fail at load. The spread stands last, so a tile change would win over an earlier
 * entry with the same opcode.
 */
export const WORLD_PACKETS: PacketTable<InboundContext> = {
  1: stopAnimations,
  3: ignoreDetailLevel,
  60: (buf, context) => withZoneContext(context, (zone) => decodeZoneUpdates(buf, zone)),
  65: updateNpcs,
  81: updatePlayers,
  // The new cursor outlives this packet: withZoneContext copies it back to the world, where
  // changes that come alone find it.
  85: (buf, context) => withZoneContext(context, (zone) => decodeZoneOrigin(buf, zone)),
  88: faceNpc,
  249: nameLocalPlayer,
  [RegionOp.LOAD]: (buf, context) => loadRegion(buf, context, RegionOp.LOAD),
  [RegionOp.CONSTRUCT]: (buf, context) => loadRegion(buf, context, RegionOp.CONSTRUCT),
  [RegionOp.CLEAR_ZONE]: clearOneZone,
  [RegionOp.PLANE]: (buf, { world }) => {
    world.plane = decodePlane(buf, world.plane);
  },
  [RegionOp.DESTINATION]: (buf, { world }) => {
    world.destination = decodeDestination(buf);
  },
  ...Object.fromEntries(ZONE_SUB_OPCODES.map((opcode) => [opcode, changeTile(opcode)])),
};

// ── The scene. ──

function loadRegion(buf: ByteBuf, context: InboundContext, opcode: number): void {
  const { world } = context;
  // Decoding comes before the first write, so a packet that fails to decode leaves the world as it
  // was.
  const load = decodeRegionLoad(buf, opcode);
  world.regionX = load.regionX;
  world.regionY = load.regionY;
  world.npcViewBits = load.npcViewBits;
  world.rebase(load.baseX, load.baseY);
  // Told last, so that a listener finds the world already rebased onto the new region.
  context.onRegionLoad?.(load);
}

/** The server offers more detail. The client always shows all of it. */
function ignoreDetailLevel(buf: ByteBuf): void {
  buf.readUByte();
}

/** A change that comes alone. */
function changeTile(opcode: number): PacketHandler<InboundContext> {
  // Tiles count from the cursor that an earlier packet left in the world: at 40, 48 a decoded tile
  // of 0x25 means 42, 53.
  return (buf, context) => withZoneContext(context, (zone) => decodeZoneUpdate(buf, opcode, zone));
}

function clearOneZone(buf: ByteBuf, context: InboundContext): void {
  const { zoneX, zoneY } = decodeClearZone(buf);
  // Clearing a zone moves the cursor too, so lone changes that follow count from this corner.
  context.world.zoneX = zoneX;
  context.world.zoneY = zoneY;
  clearZone(context, zoneX, zoneY);
}

// ── Who is in it. ──

function updatePlayers(buf: ByteBuf, context: InboundContext): void {
  const { world, evictPlayerModel, onPublicChat } = context;
  const { plane } = decodePlayerUpdate(buf, {
    tick: world.tick,
    players: world.players,
    indices: world.playerIndices,
    localPlayer: world.localPlayer,
    createPlayer: () => new Player(),
    // The block gets a buffer of its own, so decoding it doesn't move the packet's position.
    applyAppearance: (player, block) =>
      decodeAppearance(
        player,
        ByteBuf.wrap(block),
        evictPlayerModel && { evict: evictPlayerModel },
      ),
    ...(onPublicChat && { onChat: onPublicChat }),
  });
  // Null leaves the plane alone. The test must be against null, since plane 0 is a real one.
  if (plane !== null) world.plane = plane;
}

function updateNpcs(buf: ByteBuf, context: InboundContext): void {
  const { world, npcDefinition, itemDefinition } = context;
  // Read when the packet is handled, so a player update that moves the local player has to be
  // handled first to count here.
  const { pathX, pathY } = world.localPlayer;
  decodeNpcUpdate(buf, {
    tick: world.tick,
    npcs: world.npcs,
    indices: world.npcIndices,
    localPathX: pathX[0],
    localPathY: pathY[0],
    npcViewBits: world.npcViewBits,
    createNpc: () => new Npc(),
    definition: npcDefinition,
    ...(itemDefinition && { humanPet: { item: itemDefinition } }),
  });
  // Whatever follows the last block belongs to nobody.
  buf.pos = buf.capacity;
}

/** The server's index of the local player, behind a flag for membership that nothing needs. */
function nameLocalPlayer(buf: ByteBuf, { world }: InboundContext): void {
  buf.readUByteAdd();
  world.localPlayerIndex = buf.readUShortLEAdd();
  // The local player sits in this fixed slot, not under the server's index. That index is for
  // comparisons, as when addGroundItem skips the local player's own drops.
  world.players[LOCAL_PLAYER_INDEX] = world.localPlayer;
}

function stopAnimations(_: ByteBuf, { world }: InboundContext): void {
  // Set apart from the list, which holds the local player only once something has put it there.
  world.localPlayer.primarySeqId = -1;
  for (const player of world.players) if (player !== null) player.primarySeqId = -1;
  for (const npc of world.npcs) if (npc !== null) npc.primarySeqId = -1;
}

function faceNpc(buf: ByteBuf, { world }: InboundContext): void {
  const faceX = buf.readShort();
  const faceY = buf.readShort();
  // An index past the end gives undefined, an empty slot null. Either way the packet is read in
  // full and changes nothing.
  const npc = world.npcs[buf.readUShortLE()];
  if (npc === undefined || npc === null) return;
  npc.faceX = faceX;
  npc.faceY = faceY;
}
