// What all packets of the game server have in common. A packet names how its length travels: not at
// all, as one byte, or as two.
import { ByteWriter } from "../../encode/ByteWriter";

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

/** For animations, graphics and all else that packets name by number. */
export const NONE = -1;

/** Begins a packet's body. */
export const fields = (): ByteWriter => new ByteWriter();

const LONGEST = { fixed: Infinity, byte: 0xff, short: 0xffff } as const;

/** Whoever asks for too long a packet hears of it here, before any stream has begun to carry it. */
const packetOf =
  (length: GamePacket["length"]) =>
  (opcode: number, content = fields()): GamePacket => {
    const body = content.toBytes();
    if (body.length > LONGEST[length]) {
      throw new RangeError(`packet ${opcode} has no room for ${body.length} bytes`);
    }
    return { opcode, length, body };
  };

/** A packet whose length both sides know. */
export const fixed = packetOf("fixed");
/** A packet with its length in one byte. */
export const small = packetOf("byte");
/** A packet with its length in two bytes. */
export const large = packetOf("short");

/** The packet as it travels. A word of the session's key stream masks its opcode. */
export function framed({ opcode, length, body }: GamePacket, keyWord: number): Uint8Array {
  const frame = fields().byte((opcode + keyWord) & 255);
  if (length === "byte") frame.byte(body.length);
  if (length === "short") frame.short(body.length);
  return frame.bytes(body).toBytes();
}
