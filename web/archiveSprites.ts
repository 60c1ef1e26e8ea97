// The pictures of the cache's sprite archive. One that is missing is asked for again, as it may be on its
// way; a damaged one isn't.
import type { Ar5 } from "../src/cache/Ar5";
import { decodePngSprite, type Sprite } from "../src/rendering/sprites/sprite";

export type ArchiveSprite = (id: number) => Sprite | null;

/** Pictures that were found, and how often one was missing, for the diagnostics. */
export const archiveSpriteStats = { found: 0, missing: 0 };

export function archiveSpriteLookup(archive: () => Pick<Ar5, "getFile"> | null): ArchiveSprite {
  const read = new Map<number, Sprite | null>();
  return (id) => {
    let sprite = read.get(id);
    if (sprite === undefined) {
      sprite = readSprite(archive(), id);
      if (sprite !== undefined) read.set(id, sprite);
      if (sprite) archiveSpriteStats.found++;
      else archiveSpriteStats.missing++;
    }
    return sprite ?? null;
  };
}

/** Undefined while it isn't there, null for a damaged one. */
function readSprite(archive: Pick<Ar5, "getFile"> | null, id: number): Sprite | null | undefined {
  try {
    const file = archive?.getFile(id, 0);
    return file ? decodePngSprite(file) : undefined;
  } catch {
    return null;
  }
}
