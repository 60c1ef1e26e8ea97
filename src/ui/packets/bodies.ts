// What the bodies of several packets hold.
import type { ByteBuf } from "../../io/ByteBuf";
import { InboundError } from "../../protocol/inboundDispatcher";

export const readFlag = (buf: ByteBuf): boolean => buf.readUByte() === 1;

export const hasMore = (buf: ByteBuf): boolean => buf.pos < buf.capacity;

/** Reads what takes the place of something whole, and must not do so when its end is missing. */
export function readWhole<T>(buf: ByteBuf, decode: (buf: ByteBuf) => T): T {
  const value = decode(buf);
  if (buf.pos > buf.capacity) {
    throw new InboundError(`the body needs ${buf.pos} bytes and has ${buf.capacity}`);
  }
  return value;
}
