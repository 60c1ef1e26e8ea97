import type { ByteBuf } from "../io/ByteBuf";

const TEXT = 1;
const KEY_SIZE = 3;
const NUMBER_SIZE = 4;

/** Moves past the free parameters of a record, which the client has no use for. */
export function skipParamTable(buf: ByteBuf): void {
  for (let left = buf.readUByte(); left > 0; left--) {
    const kind = buf.readUByte();
    buf.pos += KEY_SIZE;
    if (kind === TEXT) buf.readStringNul();
    else buf.pos += NUMBER_SIZE;
  }
}
