// What another host than the page can learn to inspect packets: where their texts lie.
import { EQUIPMENT_SLOTS } from "../../entities/Player";
import { ByteBuf } from "../../io/ByteBuf";

/** Hears of a field's name and its place in the payload, without what ends a text. */
export type StringFieldObserver = (name: string, start: number, end: number) => void;

const INT = 4;
const NAME = 8;
/** What lies around the lists of equipment and the optional colour; see `decodeAppearance`. */
const ICONS = 3 + 2;
const CAPE_COLOURS = 8 * INT;
const COLOURS_AND_ANIMATIONS = 5 + 7 * 2 + 1;
const LEVEL_AND_RIGHTS = 1 + 2;
const DISGUISE = -1;

/** Reads a text as `readStringLF` does. */
export function readStringField(
  buf: ByteBuf,
  name: string,
  observer: StringFieldObserver | undefined,
): string {
  const start = buf.pos;
  const text = buf.readStringLF();
  observer?.(name, start, buf.pos - 1);
  return text;
}

/** Reports the packed name and the title of an appearance that begins at `offset` of its payload. */
export function reportAppearanceStrings(
  block: Uint8Array,
  offset: number,
  observer: StringFieldObserver,
): void {
  const buf = ByteBuf.wrap(block);
  buf.pos = ICONS;
  if (buf.readUByte() === 1) buf.pos += INT;
  buf.pos += CAPE_COLOURS;
  if (!skipEquipment(buf)) skipEquipment(buf);
  buf.pos += COLOURS_AND_ANIMATIONS;

  const name = offset + buf.pos;
  observer("name", name, name + NAME);
  buf.pos += NAME + LEVEL_AND_RIGHTS;
  const title = offset + buf.pos;
  buf.readStringLF();
  observer("title", title, offset + buf.pos - 1);
}

/** Answers whether a disguise ended the list. */
function skipEquipment(buf: ByteBuf): boolean {
  const isDisguise = buf.readInt() === DISGUISE;
  buf.pos += isDisguise ? INT : (EQUIPMENT_SLOTS - 1) * INT;
  return isDisguise;
}
