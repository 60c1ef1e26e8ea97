// The packets that the game server sends, one function each. A packet names how its length travels:
// not at all, as one byte, or as two.
import { BitWriter } from "../encode/BitWriter";
import { ByteWriter } from "../encode/ByteWriter";
import type { Key } from "../encode/xtea";

export interface GamePacket {
  readonly opcode: number;
  readonly length: "fixed" | "byte" | "short";
  readonly body: Uint8Array;
}

/** A tile of the scene, counted from its south-western corner. */
export interface Tile {
  readonly x: number;
  readonly y: number;
}

const packet = (opcode: number, length: GamePacket["length"], body: ByteWriter): GamePacket => ({
  opcode,
  length,
  body: body.toBytes(),
});

export const memberAndIndex = (member: boolean, playerIndex: number): GamePacket =>
  packet(249, "fixed", new ByteWriter().byteAdd(member ? 1 : 0).shortLEAdd(playerIndex));

const VINTAGE_MAP = 0;
const NPC_DELTA_BITS = 5;

/**
 * Moves the scene around a centre given in chunks of 8 tiles. For each of its map squares, column by
 * column, a key tells how to read the things placed there; four zeros mean that they aren't encrypted.
 */
export function loadRegion(centreX: number, centreY: number, keys: readonly Key[]): GamePacket {
  const body = new ByteWriter().shortAdd(centreX).short(centreY).byte(NPC_DELTA_BITS);
  for (const key of keys) {
    body.byte(VINTAGE_MAP);
    for (const word of key) body.int(word);
  }
  return packet(73, "byte", body);
}

/** What happened to the player in this tick; steps are directions from `DIRECTIONS`. */
export type Movement =
  | { readonly kind: "none" }
  | { readonly kind: "steps"; readonly steps: readonly number[] }
  | { readonly kind: "placed"; readonly tile: Tile; readonly plane: number };

/** One step in each of the eight directions, in the order of their numbers. */
export const DIRECTIONS: readonly Tile[] = [
  { x: -1, y: 1 },
  { x: 0, y: 1 },
  { x: 1, y: 1 },
  { x: -1, y: 0 },
  { x: 1, y: 0 },
  { x: -1, y: -1 },
  { x: 0, y: -1 },
  { x: 1, y: -1 },
];

const APPEARANCE = 16;
const END_OF_NEW_PLAYERS = 2047;

/** The player's own movement and, when it changed, its looks; this world has no other players. */
export function playerUpdate(movement: Movement, appearance?: Uint8Array): GamePacket {
  const bits = new BitWriter();
  const changed = appearance !== undefined;
  switch (movement.kind) {
    case "none":
      bits.flag(changed);
      if (changed) bits.write(2, 0);
      break;
    case "steps":
      bits.flag(true).write(2, movement.steps.length);
      for (const step of movement.steps) bits.write(3, step);
      bits.flag(changed);
      break;
    case "placed": {
      const { plane, tile } = movement;
      bits.flag(true).write(2, 3).write(2, plane).flag(true).flag(changed);
      bits.write(7, tile.y).write(7, tile.x);
    }
  }
  bits.write(8, 0); // players in sight
  if (changed) bits.write(11, END_OF_NEW_PLAYERS);

  const body = new ByteWriter().bytes(bits.toBytes());
  if (changed) body.byte(APPEARANCE).byteNeg(appearance.length).bytes(appearance);
  return packet(81, "short", body);
}

/** Shown in the chat box. */
export const message = (text: string): GamePacket =>
  packet(253, "short", new ByteWriter().text(text));

export const runEnergy = (percent: number): GamePacket =>
  packet(110, "fixed", new ByteWriter().byte(percent));

export const SKILL = { hitpoints: 3, prayer: 5 } as const;

export const skillLevel = (skill: number, level: number, experience: number): GamePacket =>
  packet(134, "fixed", new ByteWriter().byte(skill).intMixed(experience).short(level).short(level));

export const logout = (): GamePacket => packet(109, "fixed", new ByteWriter());
