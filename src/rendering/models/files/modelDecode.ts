// Tells the format of a model file and decodes it. The file's first and last bytes don't settle it
// alone: the edition that it comes from counts too.
import { type Model, ModelError, ModelFormat, type ModelSourceFlags } from "../model";
import { decodeNew718, decodeOld718 } from "./model718";
import { decode876 } from "./modelHm3";
import { decodeLegacy } from "./modelLegacy";
import { decodeType2, decodeType3 } from "./modelVarn";

/** A boolean `source` stands for the flag `varn`. */
export function modelFormat(data: Uint8Array, source: ModelSourceFlags | boolean): ModelFormat {
  const flags = typeof source === "boolean" ? { varn: source } : source;
  const { varn = false, custom = false, hm3 = false } = flags;
  const ending = data[data.length - 2] === 0xff ? data[data.length - 1] : undefined;
  if (hm3 || (data[0] === 1 && ending !== 0xff && !varn && !custom)) return ModelFormat.HM3;
  if (!varn) return ending === 0xff ? ModelFormat.NEW718 : ModelFormat.OLD718;
  if (ending === 0xfd) return ModelFormat.TYPE3;
  if (ending === 0xfe) return ModelFormat.TYPE2;
  if (ending === 0xff) return ModelFormat.TYPE1;
  return ModelFormat.LEGACY;
}

interface DecodeOptions {
  /** Moves a model of the format old718 to the animation groups of the other hand. */
  readonly switchHandsCustom?: boolean;
}

export function decodeModel(
  data: Uint8Array,
  source: ModelSourceFlags | boolean,
  { switchHandsCustom = false }: DecodeOptions = {},
): Model {
  const format = modelFormat(data, source);
  switch (format) {
    case ModelFormat.TYPE2:
      return decodeType2(data);
    case ModelFormat.TYPE3:
      return decodeType3(data);
    case ModelFormat.NEW718:
      return decodeNew718(data);
    case ModelFormat.OLD718:
      return decodeOld718(data, switchHandsCustom);
    case ModelFormat.HM3:
      return decode876(data);
    case ModelFormat.LEGACY:
      return decodeLegacy(data);
    case ModelFormat.TYPE1:
      throw new ModelError(`model format ${format} is not implemented yet`);
  }
}
