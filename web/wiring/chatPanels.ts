// What this page shows over the chat's lines, or in their place, while the player looks for something.
import {
  type ChatAreaPlace,
  type ChatAreaStages,
  chatAreaOrigin,
} from "../../src/ui/chat/chatArea";
import {
  drawEmojiPanel,
  type EmojiPanelContext,
  hasEmojiCheck,
} from "../../src/ui/chat/emojiPanel";
import { displayQuickChat } from "../../src/ui/chat/quickChat";
import { appendToLine } from "../../src/ui/typing/chatInput";
import { displayItemSearch, type ItemSearchContext } from "../../src/ui/typing/itemSearchPanel";
import type { Host } from "../host";
import { MAIN_STORE } from "../storeSprites";
import { classicScrollbarSprites } from "./scrollbars";

/**
 * Supplies the stages that draw the emoji panel, the item search and the quick chat in the chat
 * area, and the contexts they draw with. The contexts are built once at wiring; what may change
 * later, such as the origin and the scrollbar, sits behind getters and is read anew at each use.
 * The place handed in decides where things lie. The pointer's menus build their item search
 * context with the same function, so rows and picture follow one origin.
 */
export type ChatPanelsHost = Pick<
  Host,
  | "archiveSprite"
  | "boot"
  | "chatPane"
  | "chatView"
  | "definitions"
  | "fonts"
  | "icons"
  | "input"
  | "screen"
  | "storeSprite"
  | "textIcons"
  | "ui"
>;

export function chatPanels(host: ChatPanelsHost, place: ChatAreaPlace) {
  const { chatView, screen, storeSprite } = host;
  const emoji = emojiContext(host, place);
  const search = itemSearchContext(host, place);
  return {
    drawEmojiPanel: () => drawEmojiPanel(emoji, chatView.emojiPanel),
    checkEmoji: (input) => hasEmojiCheck(chatView.emojiPanel, input),
    drawItemSearch() {
      // Drawing the search also closes the quick chat, so that panel does not come back by itself
      // when the search ends.
      chatView.quickChat.open = false;
      displayItemSearch(search);
    },
    drawQuickChat(x, y) {
      const assets = {
        font: host.fonts.regular,
        sprite: (id: number) => storeSprite(MAIN_STORE, id),
      };
      const { raster, layout } = screen;
      displayQuickChat(raster, assets, chatView.quickChat, { x, y }, layout.resized);
    },
  } satisfies ChatAreaStages;
}

function emojiContext(host: ChatPanelsHost, place: ChatAreaPlace): EmojiPanelContext {
  const { chatView, input, screen, textIcons } = host;
  return {
    raster: screen.raster,
    get origin() {
      return chatAreaOrigin(place);
    },
    mouse: input.mouse,
    emoji: textIcons.emoji,
    appendInput: (text) => appendToLine(chatView, text),
    fonts: host.fonts,
  };
}

/** Live: made once, it serves every frame and every menu. */
export function itemSearchContext(host: ChatPanelsHost, place: ChatAreaPlace): ItemSearchContext {
  const { archiveSprite, boot, chatPane, definitions, icons, input, screen, storeSprite, ui } =
    host;
  const scrollbar = classicScrollbarSprites(host);
  return {
    raster: screen.raster,
    get origin() {
      const { x, y } = chatAreaOrigin(place);
      // On a phone the search follows the chat area both ways; elsewhere x is pinned to 0. An
      // origin of (20, 340) stays (20, 340) on a phone and becomes (0, 340) otherwise.
      return { x: place.phone ? x : 0, y };
    },
    pointer: input.mouse.sampled,
    scroll: chatPane,
    storeSprite: (id) => storeSprite(MAIN_STORE, id),
    archiveSprite,
    itemIcon: (id) => icons.icon(id, 1, 0),
    // The sizes may be absent until the configs have loaded. The count is 0 until then, and being
    // asked for by a call it needs no rebuilt context afterwards.
    totalItems: () => boot.sizes?.itemsTotal ?? 0,
    item: definitions.itemDefinition,
    ui,
    fonts: host.fonts,
    get scrollbar() {
      return scrollbar();
    },
  };
}
