// The small pictures in texts: crowns, ranks, emoji and items.

import type { Sprite } from "../src/rendering/sprites/sprite";
import type { FontIcons } from "../src/rendering/text/BitmapFont";
import { ChatItemIcons, parseChatItemTag } from "../src/ui/chat/chatItemIcons";
import { EMOJI_DATA, RANK_ICON_FILES } from "../src/ui/chat/generated/emojiData";
import { resourceSprites } from "./resourceSprites";
import { MAIN_STORE, type StoreSprite } from "./storeSprites";

/** `itemIcon` is asked for the full picture of one item. */
export function chatIcons(
  storeSprite: StoreSprite,
  itemIcon: (itemId: number) => Sprite | null,
): Required<FontIcons> {
  // Both lists become maps once, when the icons are set up, so that drawing a text doesn't search
  // them for each icon. Should a key occur twice, the later entry counts.
  const rankFiles = new Map(RANK_ICON_FILES.map((entry) => [entry.rights, entry]));
  const emojiFiles = new Map(EMOJI_DATA.map((entry) => [entry.name, entry]));
  const ranks = resourceSprites("rank-icons");
  const emoji = resourceSprites("emoji");
  const items = new ChatItemIcons(itemIcon);
  return {
    // The two sides order their arguments differently: the font names the id first, the store the
    // type.
    storeSprite: (id, type) => storeSprite(type, id),
    emoji(name) {
      const entry = emojiFiles.get(name);
      return entry ? emoji.sprite(entry.file, entry.animated) : null;
    },
    rankIcon(rights) {
      const entry = rankFiles.get(rights);
      if (!entry) return null;
      // A rank without a file of its own is drawn from the main store by its sprite id; an unknown
      // rank gave null above.
      return entry.file === null
        ? storeSprite(MAIN_STORE, entry.spriteId)
        : ranks.sprite(entry.file, entry.animated);
    },
    chatItem: (tag) => items.get(parseChatItemTag(tag)),
  };
}
