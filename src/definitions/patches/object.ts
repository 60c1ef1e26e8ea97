// What the client itself knows better about single things on the map than the cache does.
import type { ObjectDefinition } from "../object";
import { OBJECT_NEW_PATCH_TABLE, OBJECT_VARN_PATCH_TABLE } from "./generated/objectPatches";
import { assignPatch, type Patch } from "./patch";

export const OBJECT_PATCH_COUNTS = {
  varn: OBJECT_VARN_PATCH_TABLE.length,
  new: OBJECT_NEW_PATCH_TABLE.length,
} as const;

const SINKHOLE = 9295;

/** Vintage ids that the map names but that must not be placed. */
export const OBJECT_DISABLE_IDS: ReadonlySet<number> = new Set([
  1727, 1728, 14233, 14235, 17009, 17100, 19206, 19207, 23653, 23654, 23727, 23728, 29088,
]);

/** Read from the newer build of the middle editions, whichever edition's map they stand on. */
export const OBJECT_FORCE_NEW_IDS: ReadonlySet<number> = new Set([SINKHOLE, 10441]);

const COPY_IDS: ReadonlySet<number> = new Set([
  ...[41435, 41437, 41441, 41444, 41916, 41919, 41922],
  ...[44839, 44840, 44841, 44842, 44843, 44844, 44845],
]);

/** Whether it looks like the one whose id is `OBJECT_COPY_OFFSET` lower. */
export const isObjectCopyId = (file: number): boolean => COPY_IDS.has(file);
export const OBJECT_COPY_OFFSET = 30_000;

const VINTAGE = new Map(OBJECT_VARN_PATCH_TABLE);
const MIDDLE = new Map(OBJECT_NEW_PATCH_TABLE);

/** The patch for squares of the middle editions or for vintage ones. */
export const objectPatchFor = (
  file: number,
  newFormat: boolean,
): Patch<ObjectDefinition> | undefined => (newFormat ? MIDDLE : VINTAGE).get(file);

export function applyObjectPatch(
  definition: ObjectDefinition,
  file: number,
  newFormat: boolean,
): void {
  const patch = objectPatchFor(file, newFormat);
  if (patch) assignPatch(definition, patch);
}

/** The last word, after all else about the definition is settled. */
export function applyObjectPostPatch(definition: ObjectDefinition, file: number): void {
  if (file === SINKHOLE) definition.name = "Sinkhole";
}
