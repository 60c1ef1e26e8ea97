// The one way by which models enter the client: reads a model file, decodes it, and evens out what
// differs between the editions, so that one renderer can draw them all. Keeps no models: each call
// decodes anew, and the caller may change what it gets.

import { firstCacheTexture, UNRESOLVED_TEXTURE } from "../../textures/textureProvider";
import { stampParticleAttachments } from "../drawing/particleStamps";
import { type Model, ModelError, ModelFormat, type ModelSourceFlags } from "../model";
import { filter, updatePriorities } from "../modelTransform";
import { decodeModel, modelFormat } from "./modelDecode";
import {
  FORCED_VARN_MODELS,
  type ModelArchive,
  type ModelLocation,
  resolveModelSource,
} from "./modelSource";

const POST_718_FORMATS: ReadonlySet<ModelFormat> = new Set([
  ModelFormat.NEW718,
  ModelFormat.OLD718,
  ModelFormat.HM3,
]);
/** Formats whose textures aren't those that the client has, and the models that keep them anyhow. */
const FOREIGN_TEXTURES: ReadonlySet<ModelFormat> = new Set([ModelFormat.NEW718, ModelFormat.HM3]);
const ALLOW_TEXTURES: ReadonlySet<number> = new Set([2403, 2626, 26902]);
/** Scenery whose faces are painted in one order, as those of all other models are. */
const IGNORE_OBJECT_PRIORITIES: ReadonlySet<number> = new Set([33103]);
/** Worn models that were made for the other hand. */
export const SWITCH_HANDS_CUSTOM_MODELS: ReadonlySet<number> = new Set([
  98645, 98646, 98647, 98648,
]);

interface ModelIdentity {
  /** The number by which the caller knows the model; the file in the archive may have another. */
  readonly file: number;
  /** Scenery keeps the order in which its faces are painted. */
  readonly isObject: boolean;
}

/** Answers null for what isn't there, or not yet; asking for it also requests it. */
export type ModelBytes = (archive: ModelArchive, file: number) => Uint8Array | null;

/** Null while the file is missing, and for a damaged one; both are counted. */
export function fetchModel(
  file: number,
  flags: ModelSourceFlags,
  bytes: ModelBytes,
  isObject = false,
): Model | null {
  const location = resolveModelSource(file, flags);
  const data = bytes(location.archive, location.file);
  if (data === null) {
    countMissing(file, location, flags, isObject);
    return null;
  }
  // Files of the newest edition tell by themselves what they are.
  const source = {
    varn: flags.varn === true || FORCED_VARN_MODELS.has(file),
    custom: flags.custom === true,
    hm3: false,
  };
  const format = modelFormat(data, source);
  modelDecodeStats.byFormat[format]++;
  try {
    return buildModel(data, source, { file, isObject });
  } catch (error) {
    countFailure(file, location, format, data, error);
    return null;
  }
}

/** Throws what the decoder throws. A boolean `source` stands for the flag `varn`. */
export function buildModel(
  data: Uint8Array,
  source: ModelSourceFlags | boolean,
  identity: ModelIdentity,
): Model {
  const { varn = false, custom = false } = typeof source === "boolean" ? { varn: source } : source;
  const model = decodeModel(data, source, {
    switchHandsCustom: custom && SWITCH_HANDS_CUSTOM_MODELS.has(identity.file),
  });
  requireCorners(model);
  return finishDecodedModel(model, modelFormat(data, source), { ...identity, varn });
}

/** A face without its vertices could not be lit, and would spoil every picture that it is in. */
function requireCorners(model: Model): void {
  const { verticesCount, trianglesCount, trianglesX, trianglesY, trianglesZ } = model;
  for (let face = 0; face < trianglesCount; face++) {
    // Read as unsigned numbers, negative ones are too great as well.
    const a = trianglesX[face] >>> 0;
    const b = trianglesY[face] >>> 0;
    const c = trianglesZ[face] >>> 0;
    if (a >= verticesCount || b >= verticesCount || c >= verticesCount) {
      throw new ModelError(
        `face ${face} has a corner that is none of the ${verticesCount} vertices`,
      );
    }
  }
}

function finishDecodedModel(
  model: Model,
  format: ModelFormat,
  { varn, file, isObject }: ModelIdentity & { readonly varn: boolean },
): Model {
  if (POST_718_FORMATS.has(format)) model.depthCheck = true;
  if (!isObject || IGNORE_OBJECT_PRIORITIES.has(file)) updatePriorities(model);
  if (FOREIGN_TEXTURES.has(format) && !ALLOW_TEXTURES.has(file)) dropTextures(model);
  if (!varn && model.materials !== null) forgetCacheTextures(model.materials);
  model.modelFileId = file;
  filter(model);
  stampParticleAttachments(model, file);
  return model;
}

/** The texture triangles stay, since nothing refers to them any more. */
function dropTextures(model: Model): void {
  model.texturesCount = 0;
  model.materials = null;
  model.textures = null;
}

/** Only vintage models mean the cache's own textures by these numbers. */
function forgetCacheTextures(materials: Int16Array): void {
  const first = firstCacheTexture();
  for (let face = 0; face < materials.length; face++) {
    if (materials[face] >= first && materials[face] < UNRESOLVED_TEXTURE) {
      materials[face] = UNRESOLVED_TEXTURE;
    }
  }
}

// ── What was missing or damaged, for the diagnostics. ──

const MISSING_SAMPLES = 12;
const FAILURE_SAMPLES = 8;

interface ModelSample {
  readonly file: number;
  readonly archive: ModelArchive;
  readonly archiveFile: number;
}

interface MissingSample extends ModelSample {
  readonly varn: boolean;
  readonly custom: boolean;
  readonly isObject: boolean;
}

interface FailureSample extends ModelSample {
  readonly format: ModelFormat;
  readonly length: number;
  /** The file's first byte. */
  readonly header: number;
  /** Its last two. */
  readonly trailer: readonly number[];
  readonly message: string;
}

const emptyFormatCounts = (): Record<ModelFormat, number> => ({
  type2: 0,
  type3: 0,
  type1: 0,
  new718: 0,
  old718: 0,
  legacy: 0,
  hm3: 0,
});

/** Counted for the life of the page. */
export const modelDecodeStats = {
  byFormat: emptyFormatCounts(),
  byFormatFailed: emptyFormatCounts(),
  missing: 0,
  missingSamples: [] as MissingSample[],
  failures: 0,
  samples: [] as FailureSample[],
};

function countMissing(
  file: number,
  location: ModelLocation,
  { varn = false, custom = false }: ModelSourceFlags,
  isObject: boolean,
): void {
  const { missingSamples } = modelDecodeStats;
  modelDecodeStats.missing++;
  if (missingSamples.length >= MISSING_SAMPLES) return;
  const { archive, file: archiveFile } = location;
  missingSamples.push({ file, archive, archiveFile, varn, custom, isObject });
}

function countFailure(
  file: number,
  { archive, file: archiveFile }: ModelLocation,
  format: ModelFormat,
  data: Uint8Array,
  error: unknown,
): void {
  const { byFormatFailed, samples } = modelDecodeStats;
  modelDecodeStats.failures++;
  byFormatFailed[format]++;
  if (samples.length >= FAILURE_SAMPLES) return;
  samples.push({
    file,
    archive,
    archiveFile,
    format,
    length: data.length,
    header: data[0],
    trailer: [data[data.length - 2], data[data.length - 1]],
    message: error instanceof Error ? error.message : String(error),
  });
}
