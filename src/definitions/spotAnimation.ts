// Spot animations: animated models on a body, on a tile or in flight.
import type { ByteBuf } from "../io/ByteBuf";
import {
  CONFIG_VN,
  type ConfigSizes,
  type ConfigSource,
  defaultSequenceResolver,
  GROUP_SPOT_ANIM,
  middleFile,
  type SequenceRef,
  type SequenceResolver,
} from "./ConfigSource";
import { readColours, readFields, readId, readTextures, unusedFields } from "./recordFields";

const SHADOW_BIG_PROJECTILE = 32_126;

export class SpotAnimationDefinition {
  id = 0;
  mesh = 0;
  /** The sequence that the record names. What is played is `sequences`, which a patch may replace. */
  sequenceId = 0;
  sequences: SequenceRef | null = null;
  /** Colours and textures of the model, and what takes their place. */
  oldColors: Int32Array | null = null;
  newColors: Int32Array | null = null;
  oldTextures: Int16Array | null = null;
  newTextures: Int16Array | null = null;
  /** In 128ths: along x and z, and along y. */
  scaleX = 128;
  scaleY = 128;
  rotation = 0;
  ambient = 0;
  contrast = 0;
  /** Its model and its sequence are vintage ones. */
  varnic = false;
  /** It comes from the newer build of the middle editions, whose ids are wider. */
  is718 = false;
}

/** Loads from the middle editions when `newFormat` is set, else from the vintage one. */
export function loadSpotAnimation(
  id: number,
  newFormat: boolean,
  source: ConfigSource,
  sizes: Pick<ConfigSizes, "spotAnimHm2">,
  resolveSequence: SequenceResolver = defaultSequenceResolver,
): SpotAnimationDefinition {
  const definition = new SpotAnimationDefinition();
  definition.id = id;
  if (newFormat) {
    const { bytes, is718 } = middleFile(source, GROUP_SPOT_ANIM, id, sizes.spotAnimHm2);
    definition.is718 = is718;
    if (bytes) decodeSpotAnimation(definition, bytes, true, resolveSequence);
    return definition;
  }
  const bytes = source.file(CONFIG_VN, GROUP_SPOT_ANIM, id);
  if (bytes) decodeSpotAnimation(definition, bytes, false, resolveSequence);
  const loadOther = (other: number): SpotAnimationDefinition =>
    loadSpotAnimation(other, false, source, sizes, resolveSequence);
  applySpotAnimationPatches(definition, loadOther, resolveSequence);
  definition.varnic = true;
  return definition;
}

export const decodeSpotAnimation = (
  definition: SpotAnimationDefinition,
  data: Uint8Array,
  newFormat: boolean,
  resolveSequence: SequenceResolver = defaultSequenceResolver,
): SpotAnimationDefinition =>
  readFields(definition, data, (_, buf, field) => {
    if (field === 2) {
      const id = readId(buf, definition.is718);
      definition.sequenceId = id;
      definition.sequences = id === -1 ? null : resolveSequence(id, !newFormat);
    } else if (newFormat || !readVintageField(definition, buf, field)) {
      readSharedField(definition, buf, field);
    }
  });

/** Answers whether the field is one that only the vintage format has. */
function readVintageField(
  definition: SpotAnimationDefinition,
  buf: ByteBuf,
  field: number,
): boolean {
  switch (field) {
    case 3:
      definition.mesh = buf.readInt();
      return true;
    case 9:
      buf.readStringNul();
      return true;
    case 42:
      buf.pos += 2;
      return true;
    default:
      return false;
  }
}

const UNUSED = unusedFields({ 1: [14], 2: [15], 4: [16] });

function readSharedField(definition: SpotAnimationDefinition, buf: ByteBuf, field: number): void {
  switch (field) {
    case 1:
      definition.mesh = readId(buf, definition.is718);
      break;
    case 4:
      definition.scaleX = buf.readUShort();
      break;
    case 5:
      definition.scaleY = buf.readUShort();
      break;
    case 6:
      definition.rotation = buf.readUShort();
      break;
    case 7:
      definition.ambient = buf.readUByte();
      break;
    case 8:
      definition.contrast = buf.readUByte();
      break;
    case 40:
      readColours(definition, buf);
      break;
    case 41:
      readTextures(definition, buf);
      break;
    default:
      buf.pos += UNUSED[field];
  }
}

// ── Corrections of vintage spot animations ──

interface SpotAnimationPatch {
  readonly sequence?: number;
  /** Takes these fields from another one, which has had its own patch. */
  readonly from?: number;
  readonly fields?: readonly (keyof SpotAnimationDefinition)[];
  readonly scaleBy?: readonly [numerator: number, denominator: number];
}

const COLOURS = ["oldColors", "newColors"] as const;
const TEXTURES = ["oldTextures", "newTextures"] as const;
const BODY = [
  ...(["sequences", "mesh", "scaleX", "scaleY"] as const),
  ...(["rotation", "ambient", "contrast"] as const),
];

const SPOT_ANIMATION_PATCHES: ReadonlyMap<number, SpotAnimationPatch> = new Map<
  number,
  SpotAnimationPatch
>([
  [1352, { sequence: 5 }],
  [1353, { sequence: 5 }],
  [1357, { sequence: 5 }],
  [1374, { from: 1377, fields: BODY }],
  [
    SHADOW_BIG_PROJECTILE,
    { from: 2126, fields: [...BODY, "sequenceId", ...COLOURS, ...TEXTURES], scaleBy: [21, 10] },
  ],
  [249, { from: 1611, fields: COLOURS }],
]);

function applySpotAnimationPatches(
  definition: SpotAnimationDefinition,
  loadOther: (id: number) => SpotAnimationDefinition,
  resolveSequence: SequenceResolver,
): void {
  const patch = SPOT_ANIMATION_PATCHES.get(definition.id);
  if (!patch) return;
  const { sequence, from, fields = [], scaleBy } = patch;
  if (sequence !== undefined) definition.sequences = resolveSequence(sequence, true);
  if (from !== undefined) {
    const other = loadOther(from);
    for (const field of fields) Object.assign(definition, { [field]: other[field] });
  }
  if (scaleBy) {
    const [numerator, denominator] = scaleBy;
    definition.scaleX = Math.trunc((definition.scaleX * numerator) / denominator);
    definition.scaleY = Math.trunc((definition.scaleY * numerator) / denominator);
  }
}
