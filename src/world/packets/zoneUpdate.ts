// The packets that change the scene tile by tile: items on the ground, locs, effects. Each counts its
// tile from the zone cursor, which packets of its own move. A change comes either alone or, with others,
// in a container that moves the cursor first.
import type { ByteBuf } from "../../io/ByteBuf";
import { layerForLocType } from "../../map/LocGrid";
import { CHUNK_TILES, isInScene, PLANE_COUNT, SCENE_SIZE } from "../../map/sceneSize";
import {
  clearLocSpawnRequests,
  clearLocSpawnRequestsInChunk,
  createLocSpawnRequest,
} from "../locSpawnRequests";
import type { InboundContext } from "./inboundContext";
import { tileX, tileY, type ZoneContext } from "./zoneContext";
import { addAreaGraphic, addAreaGraphics, launchItem, launchSpotAnimation } from "./zoneEffects";

const ZoneOp = {
  GROUND_ITEM_COUNT: 84,
  DEAD_REGION_SOUND: 105,
  GROUND_ITEM_ADD: 215,
  GROUND_ITEM_REMOVE: 156,
  LOC_ANIMATE: 160,
  PLAYER_LOC_TRANSFORM: 147,
  LOC_ADD: 151,
  LOC_CLEAR: 153,
  AREA_GRAPHIC: 4,
  AREA_GRAPHIC_EXTENDED: 225,
  AREA_GRAPHIC_RECT: 30,
  GROUND_ITEM_ADD_WIDE: 44,
  LOC_REMOVE: 101,
  PROJECTILE: 117,
  PROJECTILE_RECOLOURED: 235,
  PROJECTILE_ITEM: 159,
} as const;

export const ZONE_SUB_OPCODES: readonly number[] = Object.values(ZoneOp);

const NONE = -1;
/** The plane that stands for all of them when requests are dropped. */
const EVERY_PLANE = 10;

export class ZoneUpdateError extends Error {
  override readonly name = "ZoneUpdateError";
}

/** Reads a container: the cursor, then changes to the end of the packet. */
export function decodeZoneUpdates(buf: ByteBuf, zone: ZoneContext): void {
  zone.zoneX = buf.readUByte();
  zone.zoneY = buf.readUByte();
  while (buf.pos < buf.capacity) decodeZoneUpdate(buf, buf.readUByte(), zone);
}

/** Reads a cursor that comes alone: y first. */
export function decodeZoneOrigin(buf: ByteBuf, zone: ZoneContext): void {
  zone.zoneY = buf.readUByteNeg();
  zone.zoneX = buf.readUByteNeg();
}

/** Reads and applies one change. Those outside the scene are read and dropped. */
export function decodeZoneUpdate(buf: ByteBuf, opcode: number, zone: ZoneContext): void {
  const change = CHANGES[opcode];
  if (change === undefined) throw new ZoneUpdateError(`unknown zone sub-opcode ${opcode}`);
  change(buf, zone);
}

const CHANGES: Partial<Record<number, (buf: ByteBuf, zone: ZoneContext) => void>> = {
  [ZoneOp.GROUND_ITEM_COUNT]: resizeGroundItem,
  [ZoneOp.GROUND_ITEM_ADD]: addGroundItem,
  [ZoneOp.GROUND_ITEM_ADD_WIDE]: addWideGroundItem,
  [ZoneOp.GROUND_ITEM_REMOVE]: removeGroundItem,
  [ZoneOp.LOC_ADD]: addLoc,
  [ZoneOp.LOC_REMOVE]: removeLoc,
  [ZoneOp.LOC_CLEAR]: clearLocs,
  [ZoneOp.PLAYER_LOC_TRANSFORM]: transformPlayer,
  [ZoneOp.AREA_GRAPHIC]: (buf, zone) => addAreaGraphic(buf, zone, false),
  [ZoneOp.AREA_GRAPHIC_EXTENDED]: (buf, zone) => addAreaGraphic(buf, zone, true),
  [ZoneOp.AREA_GRAPHIC_RECT]: addAreaGraphics,
  [ZoneOp.PROJECTILE]: (buf, zone) => launchSpotAnimation(buf, zone, false),
  [ZoneOp.PROJECTILE_RECOLOURED]: (buf, zone) => launchSpotAnimation(buf, zone, true),
  [ZoneOp.PROJECTILE_ITEM]: launchItem,
  // Nothing plays these two. Both have four bytes.
  [ZoneOp.DEAD_REGION_SOUND]: (buf) => buf.readInt(),
  [ZoneOp.LOC_ANIMATE]: (buf) => buf.readInt(),
};

// ── Items on the ground. ──

function resizeGroundItem(buf: ByteBuf, zone: ZoneContext): void {
  const tile = buf.readUByte();
  const id = buf.readUShort() & 0x7fff;
  const oldAmount = buf.readUShort();
  const newAmount = buf.readUShort();
  const x = tileX(zone, tile);
  const y = tileY(zone, tile);
  if (!isInScene(x, y)) return;
  zone.groundItems.changeAmount(zone.plane, x, y, id, oldAmount, newAmount);
  zone.onGroundItemChange?.(x, y);
}

function addGroundItem(buf: ByteBuf, zone: ZoneContext): void {
  const id = buf.readUShortAdd();
  const tile = buf.readUByteSub();
  const sourcePlayer = buf.readUShortAdd();
  const amount = buf.readUShort();
  // What the local player drops comes in a packet of its own.
  if (sourcePlayer !== zone.localPlayerIndex) dropItem(zone, tile, id, amount);
}

function addWideGroundItem(buf: ByteBuf, zone: ZoneContext): void {
  const id = buf.readInt();
  const amount = buf.readInt();
  dropItem(zone, buf.readUByte(), id, amount);
}

function dropItem(zone: ZoneContext, tile: number, id: number, amount: number): void {
  const x = tileX(zone, tile);
  const y = tileY(zone, tile);
  if (!isInScene(x, y)) return;
  zone.groundItems.add(zone.plane, x, y, { id, amount });
  zone.onGroundItemChange?.(x, y);
}

function removeGroundItem(buf: ByteBuf, zone: ZoneContext): void {
  const tile = buf.readUByteAdd();
  const id = groundItemId(buf.readInt());
  const x = tileX(zone, tile);
  const y = tileY(zone, tile);
  if (!isInScene(x, y)) return;
  zone.groundItems.remove(zone.plane, x, y, id);
  zone.onGroundItemChange?.(x, y);
}

/** Ids above 32000 may arrive without their 16th bit. */
function groundItemId(raw: number): number {
  if (raw >= 60000) return raw;
  return (raw & 0x7fff) + (raw > 32000 ? 0x8000 : 0);
}

// ── Locs. They stand on the cursor itself. ──

const locType = (settings: number): number => settings >> 2;
const locFace = (settings: number): number => settings & 3;

function addLoc(buf: ByteBuf, zone: ZoneContext): void {
  const dataType = buf.readUByte();
  const plane = buf.readUByteAdd();
  const id = buf.readUShortLE();
  const settings = buf.readUByteSub();
  requestLoc(zone, plane < PLANE_COUNT ? plane : zone.plane, settings, id, dataType);
}

function removeLoc(buf: ByteBuf, zone: ZoneContext): void {
  const settings = buf.readUByteNeg();
  const plane = buf.readUByte() % PLANE_COUNT;
  requestLoc(zone, plane, settings, NONE, 0);
}

/** Has a loc placed by the next world update, for good. */
function requestLoc(
  zone: ZoneContext,
  plane: number,
  settings: number,
  id: number,
  dataType: number,
): void {
  const { zoneX: x, zoneY: y } = zone;
  const type = locType(settings);
  const layer = layerForLocType(type);
  if (!isInScene(x, y) || layer < 0) return;
  const face = locFace(settings);
  const spawnTime = 0;
  const removeTime = NONE;
  const change = { plane, layer, x, y, id, type, face, dataType, spawnTime, removeTime };
  createLocSpawnRequest(zone, change);
}

function clearLocs(buf: ByteBuf, zone: ZoneContext): void {
  const chunkX = buf.readUByte();
  const chunkY = buf.readUByte();
  const plane = buf.readByte();
  if (plane === EVERY_PLANE) clearLocSpawnRequests(zone);
  else clearLocSpawnRequestsInChunk(zone, chunkX, chunkY, plane);
}

function transformPlayer(buf: ByteBuf, zone: ZoneContext): void {
  const dataType = buf.readUByte();
  const tile = buf.readUByteSub();
  const playerIndex = buf.readUShort();
  const farX = buf.readByteSub();
  const startDelay = buf.readUShortLE();
  const farY = buf.readByteNeg();
  const endDelay = buf.readUShort();
  const settings = buf.readUByteSub();
  const nearX = buf.readByte();
  const locId = buf.readUShort();
  const nearY = buf.readByteNeg();
  zone.onPlayerLocTransform?.({
    playerIndex,
    x: tileX(zone, tile),
    y: tileY(zone, tile),
    plane: zone.plane,
    locId,
    dataType,
    type: locType(settings),
    face: locFace(settings),
    startTick: zone.tick + startDelay,
    endTick: zone.tick + endDelay,
    minX: Math.min(nearX, farX),
    maxX: Math.max(nearX, farX),
    minY: Math.min(nearY, farY),
    maxY: Math.max(nearY, farY),
  });
}

// ── What acts on many tiles at once. ──

/** Takes the items off a zone of the current plane, and has its changed locs put back. */
export function clearZone(context: InboundContext, zoneX: number, zoneY: number): void {
  const { world } = context;
  const { plane } = world;
  const lastX = Math.min(zoneX + CHUNK_TILES, SCENE_SIZE) - 1;
  const lastY = Math.min(zoneY + CHUNK_TILES, SCENE_SIZE) - 1;
  for (let x = zoneX; x <= lastX; x++) {
    for (let y = zoneY; y <= lastY; y++) {
      world.groundItems.clearTile(plane, x, y);
      context.spawnGroundItem?.(plane, x, y);
    }
  }
  for (const request of world.requests) {
    const { x, y } = request;
    const isInside = x >= zoneX && x <= lastX && y >= zoneY && y <= lastY;
    if (isInside && request.plane === plane) request.removeTime = 0;
  }
}
