// Tells from a model's number and its edition in which of the six model archives the model lies.
import type { ModelSourceFlags } from "../model";

export type ModelArchive =
  "models_custom" | "models_742" | "models_718" | "models_vn" | "models_hm3" | "models_667";

/** A model is file 0, and the only file, of its group. */
export interface ModelLocation {
  readonly archive: ModelArchive;
  /** The group's number. */
  readonly file: number;
}

/** The number under which the definitions know the first model of the archive "models_742". */
const MODELS_742_BASE = 65501;

/** Vintage models that definitions of other editions name too. */
export const FORCED_VARN_MODELS: ReadonlySet<number> = new Set([
  9631, 9638, 9640, 1570, 8040, 1637,
]);

/** The first edition that claims the model has it. */
export function resolveModelSource(file: number, flags: ModelSourceFlags): ModelLocation {
  if (flags.custom) return { archive: "models_custom", file };
  if (flags.is718) {
    return file >= MODELS_742_BASE
      ? { archive: "models_742", file: file - MODELS_742_BASE }
      : { archive: "models_718", file };
  }
  if (flags.varn || FORCED_VARN_MODELS.has(file)) return { archive: "models_vn", file };
  return { archive: flags.hm3 === true ? "models_hm3" : "models_667", file };
}
