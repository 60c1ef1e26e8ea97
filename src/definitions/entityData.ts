// Render animations: movement animations that NPCs of the middle editions share.
import type { ByteBuf } from "../io/ByteBuf";
import { type ConfigSource, GROUP_ENTITY_DATA, middleFile } from "./ConfigSource";
import { readFields, readId, skipList, unusedFields } from "./recordFields";

/** The ids of sequences, -1 for those that it doesn't give. */
export class EntityDataDefinition {
  idle = -1;
  walk = -1;
  back = -1;
  left = -1;
  right = -1;
  /** It comes from the newer build, whose ids are wider. */
  is718 = false;
}

/** `size667` is how many the older build has. */
export function loadEntityData(
  id: number,
  source: ConfigSource,
  size667: number,
): EntityDataDefinition {
  const definition = new EntityDataDefinition();
  const { bytes, is718 } = middleFile(source, GROUP_ENTITY_DATA, id, size667);
  definition.is718 = is718;
  return bytes ? decodeEntityData(definition, bytes) : definition;
}

export const decodeEntityData = (
  definition: EntityDataDefinition,
  bytes: Uint8Array,
): EntityDataDefinition => readFields(definition, bytes, readField);

const UNUSED = unusedFields({
  1: [29, 31, 34, 37],
  2: [26, 30, 32, 33, 35, 36, 43, 44, 45, 54],
  3: [55],
  7: [56],
  13: [27],
});

function readField(definition: EntityDataDefinition, buf: ByteBuf, field: number): void {
  const { is718 } = definition;
  switch (field) {
    case 1:
      definition.idle = readId(buf, is718);
      definition.walk = readId(buf, is718);
      break;
    case 40:
      definition.back = readId(buf, is718);
      break;
    case 41:
      definition.right = readId(buf, is718);
      break;
    case 42:
      definition.left = readId(buf, is718);
      break;
    case 28:
      skipList(buf, 1);
      break;
    case 52:
      for (let left = buf.readUByte(); left > 0; left--) {
        readId(buf, is718);
        buf.pos++;
      }
      break;
    default:
      if (isOtherAnimation(field)) readId(buf, is718);
      else buf.pos += UNUSED[field];
  }
}

/** Animations that the client doesn't show. */
const isOtherAnimation = (field: number): boolean =>
  (field >= 2 && field <= 9) || field === 38 || field === 39 || (field >= 46 && field <= 51);
