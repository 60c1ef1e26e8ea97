// What changes in the scene: things on the ground, locs, graphics and projectiles. Most of these
// packets name a tile by its distance from the corner that `zoneCorner` or `zoneUpdates` has set.
import type { ByteWriter } from "../../encode/ByteWriter";
import { fields, fixed, type GamePacket, large, type Tile } from "./packet";

/** Sets the tile from which the packets after it count. */
export const zoneCorner = ({ x, y }: Tile): GamePacket => fixed(85, fields().byteNeg(y).byteNeg(x));

/** Sets the corner and makes several changes at once. */
export function zoneUpdates(corner: Tile, changes: readonly GamePacket[]): GamePacket {
  const body = fields().byte(corner.x).byte(corner.y);
  for (const change of changes) body.byte(change.opcode).bytes(change.body);
  return large(60, body);
}

/** Takes all items from 8 x 8 tiles and undoes the changes of their locs; sets the corner, too. */
export const clearZone = ({ x, y }: Tile): GamePacket => fixed(64, fields().byteNeg(x).byteSub(y));

/** A tile up to 7 tiles from the corner, either way. */
function near({ x, y }: Tile): number {
  if (x < 0 || x > 7 || y < 0 || y > 7) throw new RangeError(`${x}, ${y} lies outside the zone`);
  return x * 16 + y;
}

// Items on the ground.

/** An item that a player has dropped, whom the packet doesn't concern. */
export const dropItem = (at: Tile, id: number, amount: number, player: number): GamePacket =>
  fixed(215, fields().shortAdd(id).byteSub(near(at)).shortAdd(player).short(amount));

export const addItem = (at: Tile, id: number, amount: number): GamePacket =>
  fixed(44, fields().int(id).int(amount).byte(near(at)));

export const recountItem = (at: Tile, id: number, from: number, to: number): GamePacket =>
  fixed(84, fields().byte(near(at)).short(id).short(from).short(to));

export const removeItem = (at: Tile, id: number): GamePacket =>
  fixed(156, fields().byteAdd(near(at)).int(id));

// Locs. These packets mean the corner itself.

export interface Loc {
  readonly id: number;
  /** Whether it is a wall, a building, a ground decoration… */
  readonly type: number;
  readonly quarterTurns?: number;
  readonly edition?: number;
}

/** How a loc stands, in one byte. */
const stance = ({ type, quarterTurns = 0 }: Omit<Loc, "id">) => type * 4 + quarterTurns;

/** Without a plane: on the one where the player is. */
export const addLoc = (loc: Loc, plane = 4): GamePacket =>
  fixed(
    151,
    fields()
      .byte(loc.edition ?? 0)
      .byteAdd(plane)
      .shortLE(loc.id)
      .byteSub(stance(loc)),
  );

export const removeLoc = (loc: Omit<Loc, "id">, plane: number): GamePacket =>
  fixed(101, fields().byteNeg(stance(loc)).byte(plane));

/** Forgets the changes of locs in a chunk of 8 tiles. */
export const forgetLocs = (chunk: Tile, plane: number): GamePacket =>
  fixed(153, fields().byte(chunk.x).byte(chunk.y).byte(plane));

const EVERYWHERE = 10;

/** Makes all changes of locs once more. */
export const repeatLocs = (): GamePacket => forgetLocs({ x: 0, y: 0 }, EVERYWHERE);

/** Clients pass over this one. */
export const animateLoc = (at: Tile, loc: Omit<Loc, "id">, animation: number): GamePacket =>
  fixed(160, fields().byteSub(near(at)).byteSub(stance(loc)).shortAdd(animation));

/** Shows a player as a loc for a while. */
interface Disguise {
  readonly at: Tile;
  readonly player: number;
  readonly loc: Loc;
  /** In client ticks from now. */
  readonly starts: number;
  readonly ends: number;
  /** Two opposite corners of the ground that the loc takes, counted from its tile. */
  readonly corner: Tile;
  readonly farCorner: Tile;
}

export const disguisePlayer = (disguise: Disguise): GamePacket => {
  const { at, player, loc, starts, ends, corner, farCorner } = disguise;
  return fixed(
    147,
    fields()
      .byte(loc.edition ?? 0)
      .byteSub(near(at))
      .short(player)
      .byteSub(farCorner.x)
      .shortLE(starts)
      .byteNeg(farCorner.y)
      .short(ends)
      .byteSub(stance(loc))
      .byte(corner.x)
      .short(loc.id)
      .byteNeg(corner.y),
  );
};

// Effects. Times are in client ticks from now.

interface AreaGraphic {
  readonly id: number;
  readonly height?: number;
  readonly delay?: number;
  readonly vintage?: boolean;
}

const writeGraphic = (at: Tile, { id, height = 0, delay = 0, vintage }: AreaGraphic): ByteWriter =>
  fields().byte(near(at)).short(id).byte(height).short(delay).flag(vintage);

export const areaGraphic = (at: Tile, graphic: AreaGraphic): GamePacket =>
  fixed(4, writeGraphic(at, graphic));

interface ShapedGraphic extends AreaGraphic {
  readonly turned: number;
  readonly firstFrame: number;
  /** Comes on top of the height, which is small. */
  readonly extraHeight: number;
  /** 128 is its own size. */
  readonly scale: number;
}

export const shapedGraphic = (at: Tile, graphic: ShapedGraphic): GamePacket => {
  const { turned, firstFrame, extraHeight, scale } = graphic;
  const body = writeGraphic(at, graphic);
  return fixed(225, body.byte(turned).byte(firstFrame).short(extraHeight).short(scale));
};

/** The same graphic on every tile from the corner to one so many tiles further, both included. */
export const graphicField = (id: number, further: Tile): GamePacket =>
  fixed(30, fields().short(id).short(further.x).short(further.y));

/** Heights are in steps of 4 units. */
export interface Flight {
  readonly from: Tile;
  /** Counted from where it starts. */
  readonly to: Tile;
  /** Whom it follows. */
  readonly target?: { readonly npc: number } | { readonly player: number };
  readonly startHeight: number;
  readonly endHeight: number;
  readonly starts: number;
  readonly arrives: number;
}

/** How a projectile leaves: how steeply, and how far from the middle of the one who sends it. */
interface Launch {
  readonly slope: number;
  readonly distance: number;
}

function followed({ target }: Flight): number {
  if (target === undefined) return 0;
  return "npc" in target ? target.npc + 1 : -target.player - 1;
}

const writeFlight = (flight: Flight, what: (body: ByteWriter) => ByteWriter): ByteWriter => {
  const { from, to } = flight;
  const body = fields().byte(near(from)).byte(to.x).byte(to.y).short(followed(flight));
  return what(body)
    .byte(flight.startHeight)
    .byte(flight.endHeight)
    .short(flight.starts)
    .short(flight.arrives);
};

export const projectile = (
  id: number,
  flight: Flight,
  { slope, distance }: Launch,
  vintage = false,
): GamePacket => {
  const body = writeFlight(flight, (head) => head.short(id));
  return fixed(117, body.byte(slope).byte(distance).flag(vintage));
};

export const colouredProjectile = (id: number, flight: Flight, colour: number): GamePacket =>
  fixed(235, writeFlight(flight, (head) => head.short(id)).short(colour));

interface ThrownItem extends Launch {
  readonly item: number;
  readonly scale: number;
  /** How fast it turns about each axis. */
  readonly spin: readonly [x: number, y: number, z: number];
  readonly colour: number;
}

export const throwItem = (flight: Flight, thrown: ThrownItem): GamePacket => {
  const { item, slope, distance, scale, spin, colour } = thrown;
  const body = writeFlight(flight, (head) => head.int(item))
    .byte(slope)
    .byte(distance);
  return fixed(159, body.short(scale).bytes(spin).int(colour));
};

/** Once played a sound; clients pass over it. */
export const regionSound = (): GamePacket => fixed(105, fields().byte(0).short(0).byte(0));

/** Once reloaded the region in full detail; clients pass over it. */
export const fullDetail = (): GamePacket => fixed(3, fields().byte(0));
