import type { ByteBuf } from "../io/ByteBuf";
import { readId } from "./recordFields";

/** What changes its shape with the player's variables: a varbit or, failing that, a varp picks the child. */
interface Transforming {
  /** -1 for none. */
  bit: number;
  setting: number;
  /** The default child comes last; -1 shows nothing. */
  children: Int32Array | null;
}

const NONE = 0xffff;

export function readTransformSet(
  definition: Transforming,
  buf: ByteBuf,
  hasDefaultChild: boolean,
  wideChildren: boolean,
  sentinelToMinusOne: boolean,
): void {
  const readChild = (): number => {
    const id = readId(buf, wideChildren);
    return sentinelToMinusOne ? orNone(id) : id;
  };
  definition.bit = orNone(buf.readUShort());
  definition.setting = orNone(buf.readUShort());
  const defaultChild = hasDefaultChild ? readChild() : -1;
  const last = buf.readUByte();
  const children = new Int32Array(last + 2);
  for (let i = 0; i <= last; i++) children[i] = readChild();
  children[last + 1] = defaultChild;
  definition.children = children;
}

const orNone = (id: number): number => (id === NONE ? -1 : id);
