// Where the script-driven interfaces get their sprites: groups of the sprite archive, item icons, and
// plain sprites for the dungeon's art. What was made once is kept; what is missing is asked for again,
// as it may still be on its way.
import type { Ar5 } from "../cache/Ar5";
import type { Ev5Sprite } from "../rendering/sprites/ev5Sprite";
import {
  createEv5FromMorvikSprite,
  decodeMorvikSpriteGroup,
  MorvikArgbSprite,
  type MorvikSprite,
} from "../rendering/sprites/morvikSprite";
import {
  decodeSprite,
  flipSpriteHorizontally,
  flipSpriteVertically,
  type Sprite,
} from "../rendering/sprites/sprite";

/** The outline with which item icons are asked for: none but their drop shadow. */
export const ASPECT_ITEM_OUTLINE = 0;

const MISSING_IDS_KEPT = 24;

type SpriteArchive = Pick<Ar5, "getFile" | "getFileAmbiguous">;

/** Counters for the diagnostics. */
interface Ev5SpriteStats {
  groupRequested: number;
  groupHits: number;
  groupDecoded: number;
  /** Ids that were missing at some time, delivered since or not. */
  groupsOutstanding: number;
  groupMissing: number;
  /** The first ids that were missing, in that order. */
  groupMissingIds: number[];
  itemRequested: number;
  itemHits: number;
  itemMissing: number;
}

export interface Ev5Sprites {
  groupSprite(group: number, flipHorizontally: boolean, flipVertically: boolean): Ev5Sprite | null;
  itemSprite(id: number, count: number): Ev5Sprite | null;
  legacySprite(id: number, flipHorizontally: boolean, flipVertically: boolean): Sprite | null;
  readonly stats: Ev5SpriteStats;
}

/** An undecodable picture is the caller's error, at every request anew. */
export function ev5Sprites(
  sprites: () => SpriteArchive | null,
  icon: (id: number, count: number, outline: number) => Sprite | null,
  decode: (data: Uint8Array) => MorvikSprite[] = decodeMorvikSpriteGroup,
  decodeLegacy: (data: Uint8Array) => Sprite = decodeSprite,
): Ev5Sprites {
  const groups = new Map<number, Ev5Sprite>();
  const outstanding = new Set<number>();
  const items = new Map<number, { count: number; sprite: Ev5Sprite }>();
  const legacy = new Map<number, Sprite>();
  const stats: Ev5SpriteStats = {
    groupRequested: 0,
    groupHits: 0,
    groupDecoded: 0,
    groupsOutstanding: 0,
    groupMissing: 0,
    groupMissingIds: [],
    itemRequested: 0,
    itemHits: 0,
    itemMissing: 0,
  };

  function noteMissingGroup(group: number): void {
    stats.groupMissing++;
    const ids = stats.groupMissingIds;
    if (ids.length < MISSING_IDS_KEPT && !ids.includes(group)) ids.push(group);
  }

  return {
    stats,

    groupSprite(group, flipHorizontally, flipVertically) {
      stats.groupRequested++;
      const key = flipKey(group, flipHorizontally, flipVertically);
      const known = groups.get(key);
      if (known) {
        stats.groupHits++;
        return known;
      }
      const data = sprites()?.getFileAmbiguous(group) ?? null;
      if (!data) {
        noteMissingGroup(group);
        if (group >= 0) outstanding.add(group);
        stats.groupsOutstanding = outstanding.size;
        return null;
      }
      const frame = decode(data)[0];
      if (!frame) {
        noteMissingGroup(group);
        return null;
      }
      if (flipVertically) frame.flipVertically();
      if (flipHorizontally) frame.flipHorizontally();
      const sprite = createEv5FromMorvikSprite(frame);
      stats.groupDecoded++;
      groups.set(key, sprite);
      return sprite;
    },

    itemSprite(id, count) {
      stats.itemRequested++;
      const known = items.get(id);
      if (known?.count === count) {
        stats.itemHits++;
        return known.sprite;
      }
      const picture = icon(id, count, ASPECT_ITEM_OUTLINE);
      if (!picture) {
        stats.itemMissing++;
        return null;
      }
      const pixels = picture.pixels.map((pixel) => (pixel === 0 ? 0 : pixel | 0xff000000));
      const sprite = createEv5FromMorvikSprite(
        new MorvikArgbSprite(picture.width, picture.height, pixels),
      );
      items.set(id, { count, sprite });
      return sprite;
    },

    legacySprite(id, flipHorizontally, flipVertically) {
      const key = flipKey(id, flipHorizontally, flipVertically);
      const known = legacy.get(key);
      if (known) return known;
      const data = sprites()?.getFile(id, 0) ?? null;
      if (!data) return null;
      const sprite = decodeLegacy(data);
      if (flipVertically) flipSpriteVertically(sprite);
      if (flipHorizontally) flipSpriteHorizontally(sprite);
      legacy.set(key, sprite);
      return sprite;
    },
  };
}

function flipKey(id: number, flipHorizontally: boolean, flipVertically: boolean): number {
  return (id << 2) | (flipHorizontally ? 2 : 0) | (flipVertically ? 1 : 0);
}
