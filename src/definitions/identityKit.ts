// Identity kits: the parts of the body that players choose, such as heads, beards and legs.
import type { ByteBuf } from "../io/ByteBuf";
import { CONFIG_667, type ConfigSource, GROUP_IDENTITY_KIT } from "./ConfigSource";
import { readColours, readFields, readIds, readTextures } from "./recordFields";

const HEAD_MODEL_SLOTS = 5;

export class IdentityKitDefinition {
  /** Which part of the body this is. */
  part = -1;
  /** The character design leaves those out that have it set. */
  shown = false;
  bodyModels: Int32Array | null = null;
  /** Colours and textures of the body, and what takes their place. */
  oldColors: Int32Array | null = null;
  newColors: Int32Array | null = null;
  oldTextures: Int16Array | null = null;
  newTextures: Int16Array | null = null;
  /** Vintage models of the head that speaks, -1 for none. */
  readonly headModels = new Int32Array(HEAD_MODEL_SLOTS).fill(-1);
}

/** A kit without a file keeps its defaults; a damaged file throws. */
export function loadIdentityKit(id: number, source: ConfigSource): IdentityKitDefinition {
  const kit = new IdentityKitDefinition();
  const bytes = source.file(CONFIG_667, GROUP_IDENTITY_KIT, id);
  return bytes ? readFields(kit, bytes, readField) : kit;
}

const FIRST_HEAD_MODEL = 60;
/** Fields up to this one are kept for more head models than a kit can have. */
const LAST_HEAD_MODEL = 69;

function readField(kit: IdentityKitDefinition, buf: ByteBuf, field: number): void {
  if (field === 1) kit.part = buf.readUByte();
  else if (field === 2) kit.bodyModels = readIds(buf, buf.readUByte());
  else if (field === 3) kit.shown = true;
  else if (field === 40) readColours(kit, buf, false);
  else if (field === 41) readTextures(kit, buf);
  else if (field >= FIRST_HEAD_MODEL && field <= LAST_HEAD_MODEL) {
    const slot = field - FIRST_HEAD_MODEL;
    if (slot >= HEAD_MODEL_SLOTS) {
      throw new RangeError(`an identity kit has no head model ${slot} (field ${field})`);
    }
    kit.headModels[slot] = buf.readUShort();
  }
}
