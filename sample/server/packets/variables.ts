// Numbers and texts that the client's interfaces look at. A packet takes as little room as the value
// allows.
import { fields, fixed, type GamePacket, large, small } from "./packet";

export const setting = (index: number, value: number): GamePacket =>
  value >= -128 && value < 128
    ? fixed(36, fields().shortLE(index).byte(value))
    : fixed(87, fields().shortLE(index).intMixed(value));

/** A few bits of a setting. */
export const partOfSetting = (id: number, value: number): GamePacket =>
  value >= 0 && value < 256
    ? fixed(92, fields().short(id).byte(value))
    : fixed(93, fields().short(id).int(value));

/** Variables of the interfaces' scripts. */
export const scriptNumber = (id: number, value: number): GamePacket =>
  value >= 0 && value < 256
    ? fixed(42, fields().short(id).byte(value))
    : fixed(43, fields().short(id).int(value));

const LONGEST_SHORT_TEXT = 252; // the id and the text's end also count

export const scriptText = (id: number, text: string): GamePacket => {
  const body = fields().short(id).textNul(text);
  return text.length > LONGEST_SHORT_TEXT ? large(41, body) : small(40, body);
};

/** Fades the shadow over the screen to this strength; 0 and 250 count as 255. */
export const screenShadow = (strength: number): GamePacket => fixed(29, fields().byte(strength));
