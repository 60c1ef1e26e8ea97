// The load stages that open the sprite stores and fetch the prayer icons shown over heads.
import { decodeMorvikSpriteGroup, type MorvikSprite } from "../../rendering/sprites/morvikSprite";
import type { Ar5 } from "../Ar5";
import { SPRITE_STORE_NAMES, type SpriteOverride, SpriteStore, SpriteStores } from "./SpriteStore";

/** The data archive's groups that hold the stores' files, the data file before the index. */
export const SPRITE_FILE_NAMES = SPRITE_STORE_NAMES.flatMap((name) => [
  `${name}.dat`,
  `${name}.idx`,
]);

const HEADICONS_PRAYER_GROUP = "headicons_prayer";
const HEADICONS_PRAYER_UNRESOLVED = -2;

export class SpriteBootError extends Error {
  override readonly name = "SpriteBootError";
}

interface SpriteHm2State {
  groupId: number;
  headiconsPrayer: MorvikSprite[] | null;
}

export function newSpriteHm2State(): SpriteHm2State {
  return { groupId: HEADICONS_PRAYER_UNRESOLVED, headiconsPrayer: null };
}

/** Reads all stores out of the data archive; `onFile` hears of each file, `override` serves the first. */
export function initSpriteStores(
  dats: Pick<Ar5, "getFileFromNamedGroup">,
  onFile?: () => void,
  override: SpriteOverride | null = null,
): SpriteStores {
  const files = SPRITE_FILE_NAMES.map((name) => {
    const file = dats.getFileFromNamedGroup(name, 0);
    if (file === null) throw new SpriteBootError(`Missing sprites data: ${name}`);
    onFile?.();
    return file;
  });
  return new SpriteStores(
    SPRITE_STORE_NAMES.map(
      (name, i) => new SpriteStore(name, files[2 * i + 1], files[2 * i], i === 0 ? override : null),
    ),
  );
}

/** One poll of the prayer icons: whether they are there now. */
export function initSpriteHm2(
  state: SpriteHm2State,
  spritesHm2: Pick<Ar5, "isReady" | "groupId" | "loadGroup" | "getFile">,
  decode: (data: Uint8Array) => MorvikSprite[] = decodeMorvikSpriteGroup,
): boolean {
  if (state.groupId < 0) {
    if (!spritesHm2.isReady()) return false;
    state.groupId = spritesHm2.groupId(HEADICONS_PRAYER_GROUP);
    if (state.groupId < 0) {
      throw new SpriteBootError(`the sprite archive has no group ${HEADICONS_PRAYER_GROUP}`);
    }
  }
  if (!spritesHm2.loadGroup(state.groupId)) return false;
  const file = spritesHm2.getFile(state.groupId, 0);
  if (file === null) {
    throw new SpriteBootError(
      `${HEADICONS_PRAYER_GROUP} group ${state.groupId} loaded but has no file 0`,
    );
  }
  state.headiconsPrayer = decode(file);
  return true;
}
