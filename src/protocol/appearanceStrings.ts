// Finds the texts of an appearance block without applying it, for tools that inspect packets.
import { EQUIPMENT_SLOTS } from "../entities/Player";
import { ByteBuf } from "../io/ByteBuf";

const INT = 4;
const NAME = 8;
/** What lies around the lists of equipment and the optional colour; see `decodeAppearance`. */
const ICONS = 3 + 2;
const CAPE_COLOURS = 8 * INT;
const COLOURS_AND_ANIMATIONS = 5 + 7 * 2 + 1;
const LEVEL_AND_RIGHTS = 1 + 2;
const DISGUISE = -1;

/** Reports the packed name and the title of a block that begins at `offset` of its packet. */
export function reportAppearanceStrings(
  block: Uint8Array,
  offset: number,
  report: (name: string, start: number, end: number) => void,
): void {
  const buf = ByteBuf.wrap(block);
  buf.pos = ICONS;
  if (buf.readUByte() === 1) buf.pos += INT;
  buf.pos += CAPE_COLOURS;
  if (!skipEquipment(buf)) skipEquipment(buf);
  buf.pos += COLOURS_AND_ANIMATIONS;

  const name = offset + buf.pos;
  report("name", name, name + NAME);
  buf.pos += NAME + LEVEL_AND_RIGHTS;
  const title = offset + buf.pos;
  buf.readStringLF();
  report("title", title, offset + buf.pos - 1);
}

/** Answers whether a disguise ended the list. */
function skipEquipment(buf: ByteBuf): boolean {
  const isDisguise = buf.readInt() === DISGUISE;
  buf.pos += isDisguise ? INT : (EQUIPMENT_SLOTS - 1) * INT;
  return isDisguise;
}
