// Varbits: player variables that take up some of the bits of a varp.
import type { ByteBuf } from "../io/ByteBuf";
import {
  CONFIG_VN,
  type ConfigSizes,
  type ConfigSource,
  GROUP_VARBIT,
  middleFile,
} from "./ConfigSource";
import { readFields } from "./recordFields";

/** Entry i has the low i + 1 bits set. */
export const VARBIT_MASKS = Int32Array.from({ length: 32 }, (_, i) => 2 ** (i + 1) - 1);

export class VarbitDefinition {
  /** The varp that holds it. */
  setting = 0;
  /** The lowest and the highest of its bits. */
  start = 0;
  end = 0;

  static decode(bytes: Uint8Array): VarbitDefinition {
    return readFields(new VarbitDefinition(), bytes, readField);
  }

  /** A field that lies outside the varps, or ends before it starts, reads 0. */
  read(varps: ArrayLike<number>): number {
    const { setting, start, end } = this;
    const size = end - start;
    if (setting >= varps.length || size < 0 || size >= VARBIT_MASKS.length) return 0;
    return (varps[setting] >> start) & VARBIT_MASKS[size];
  }
}

function readField(varbit: VarbitDefinition, buf: ByteBuf, field: number): void {
  if (field !== 1) return;
  varbit.setting = buf.readUShort();
  varbit.start = buf.readUByte();
  varbit.end = buf.readUByte();
}

export function loadVarbit(
  id: number,
  varn: boolean,
  source: ConfigSource,
  sizes: Pick<ConfigSizes, "varbitHm2">,
): VarbitDefinition {
  const bytes = varn
    ? source.file(CONFIG_VN, GROUP_VARBIT, id)
    : middleFile(source, GROUP_VARBIT, id, sizes.varbitHm2).bytes;
  return bytes ? VarbitDefinition.decode(bytes) : new VarbitDefinition();
}
