// The pictures of the cache's sprite archive. One that is missing is asked for again: it may be on its
// way.
import type { Ar5 } from "../src/cache/Ar5";
import { decodePngSprite, type Sprite } from "../src/rendering/sprites/sprite";

export type ArchiveSprite = (id: number) => Sprite | null;

/** For the diagnostics: the pictures found, and how often one was asked for that wasn't there. */
const archiveSpriteStats = { archiveFound: 0, archiveMissing: 0 };

export function archiveSpriteLookup(archive: () => Pick<Ar5, "getFile"> | null): ArchiveSprite {
  const found = new Map<number, Sprite>();
  return (id) => {
    const known = found.get(id);
    if (known) return known;
    const sprite = decodeOrNull(archive()?.getFile(id, 0) ?? null);
    if (sprite) {
      found.set(id, sprite);
      archiveSpriteStats.archiveFound++;
    } else {
      archiveSpriteStats.archiveMissing++;
    }
    return sprite;
  };
}

function decodeOrNull(file: Uint8Array | null): Sprite | null {
  try {
    return file && decodePngSprite(file);
  } catch {
    return null;
  }
}
