// What each packet about the world does: where the scene lies, who is in it and what changes there.
import { decodeAppearance } from "../../entities/appearance";
import { Npc } from "../../entities/Npc";
import { Player } from "../../entities/Player";
import { ByteBuf } from "../../io/ByteBuf";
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

export const NPC_UPDATE = 65;

type PacketHandler = (
  context: InboundContext,
  buf: ByteBuf,
  payload: Uint8Array,
  opcode: number,
) => void;

/** By opcode. */
export const WORLD_HANDLERS: Readonly<Partial<Record<number, PacketHandler>>> = {
  1: stopAnimations,
  3: ignoreDetailLevel,
  60: changeZone,
  81: updatePlayers,
  85: moveZoneCursor,
  88: faceNpc,
  249: nameLocalPlayer,
  [NPC_UPDATE]: updateNpcs,
  [RegionOp.LOAD]: loadRegion,
  [RegionOp.CONSTRUCT]: loadRegion,
  [RegionOp.CLEAR_ZONE]: clearOneZone,
  [RegionOp.PLANE]: changePlane,
  [RegionOp.DESTINATION]: markDestination,
  ...Object.fromEntries(ZONE_SUB_OPCODES.map((opcode) => [opcode, changeTile])),
};

// ── The scene. ──

function loadRegion(
  context: InboundContext,
  buf: ByteBuf,
  payload: Uint8Array,
  opcode: number,
): void {
  const { world } = context;
  const load = decodeRegionLoad(buf, payload.length, opcode);
  world.regionX = load.regionX;
  world.regionY = load.regionY;
  world.npcViewBits = load.npcViewBits;
  world.rebase(load.baseX, load.baseY);
  context.onRegionLoad?.(load);
}

function changePlane({ world }: InboundContext, buf: ByteBuf): void {
  world.plane = decodePlane(buf, world.plane);
}

function markDestination({ world }: InboundContext, buf: ByteBuf): void {
  world.destination = decodeDestination(buf);
}

/** The server offers more detail. The client always shows all of it. */
function ignoreDetailLevel(_: InboundContext, buf: ByteBuf): void {
  buf.readUByte();
}

// ── Its zones. ──

function changeZone(context: InboundContext, buf: ByteBuf, payload: Uint8Array): void {
  withZoneContext(context, (zone) => decodeZoneUpdates(buf, payload.length, zone));
}

function changeTile(context: InboundContext, buf: ByteBuf, _: Uint8Array, opcode: number): void {
  withZoneContext(context, (zone) => decodeZoneUpdate(buf, opcode, zone));
}

function moveZoneCursor(context: InboundContext, buf: ByteBuf): void {
  withZoneContext(context, (zone) => decodeZoneOrigin(buf, zone));
}

function clearOneZone(context: InboundContext, buf: ByteBuf): void {
  const { zoneX, zoneY } = decodeClearZone(buf);
  context.world.zoneX = zoneX;
  context.world.zoneY = zoneY;
  clearZone(context, zoneX, zoneY);
}

// ── Who is in it. ──

function updatePlayers(context: InboundContext, buf: ByteBuf, payload: Uint8Array): void {
  const { world, evictPlayerModel, onPublicChat } = context;
  const { plane } = decodePlayerUpdate(buf, payload, {
    tick: world.tick,
    players: world.players,
    indices: world.playerIndices,
    localPlayer: world.localPlayer,
    createPlayer: () => new Player(),
    applyAppearance: (player, block) =>
      decodeAppearance(
        player,
        ByteBuf.wrap(block),
        evictPlayerModel && { evict: evictPlayerModel },
      ),
    ...(onPublicChat && { onChat: onPublicChat }),
  });
  if (plane !== null) world.plane = plane;
}

function updateNpcs(context: InboundContext, buf: ByteBuf, payload: Uint8Array): void {
  const { world, npcDefinition, itemDefinition } = context;
  const { pathX, pathY } = world.localPlayer;
  decodeNpcUpdate(buf, payload, {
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
}

/** The server's index of the local player, behind a flag for membership that nothing needs. */
function nameLocalPlayer({ world }: InboundContext, buf: ByteBuf): void {
  buf.readUByteAdd();
  world.localPlayerIndex = buf.readUShortLEAdd();
  world.players[LOCAL_PLAYER_INDEX] = world.localPlayer;
}

function stopAnimations({ world }: InboundContext): void {
  world.localPlayer.primarySeqId = -1;
  for (const player of world.players) if (player !== null) player.primarySeqId = -1;
  for (const npc of world.npcs) if (npc !== null) npc.primarySeqId = -1;
}

function faceNpc({ world }: InboundContext, buf: ByteBuf): void {
  const faceX = buf.readShort();
  const faceY = buf.readShort();
  const npc = world.npcs[buf.readUShortLE()];
  if (npc === undefined || npc === null) return;
  npc.faceX = faceX;
  npc.faceY = faceY;
}
