// What a player looks like, as the player update carries it.
import { packName } from "../server/names";
import { ByteWriter } from "./ByteWriter";

const SLOTS = 13;
const IDENTITY_KIT = 256;
const NONE = 0xffff;
const NO_BOUNTY = 255;
const MOVEMENTS = 7;

export interface Appearance {
  readonly name: string;
  readonly combatLevel: number;
  /** Identity kits by the equipment slot that shows them. */
  readonly kits: ReadonlyMap<number, number>;
}

export function encodeAppearance({ name, combatLevel, kits }: Appearance): Uint8Array {
  const block = new ByteWriter().byte(0).byte(255).byte(NO_BOUNTY).short(0).byte(0);
  for (let capeColour = 0; capeColour < 8; capeColour++) block.int(0);
  // What the player wears, then what others see of it.
  for (const _ of ["worn", "shown"]) {
    for (let slot = 0; slot < SLOTS; slot++) {
      const kit = kits.get(slot);
      block.int(kit === undefined ? 0 : IDENTITY_KIT + kit);
    }
  }
  for (let colour = 0; colour < 5; colour++) block.byte(0);
  for (let movement = 0; movement < MOVEMENTS; movement++) block.short(NONE);
  return block.byte(0).long(packName(name)).byte(combatLevel).short(0).text("").toBytes();
}
