// The chat box of this page: what it draws with, and what gets into it from other players.
import type { Player } from "../../src/entities/Player";
import { fixName, nameToLong } from "../../src/io/base37";
import {
  type ChatAreaAssets,
  type ChatAreaStages,
  type ChatAreaState,
  chatAreaCoverage,
  drawChatArea,
} from "../../src/ui/chat/chatArea";
import { chatRanksFor, type RankSprites } from "../../src/ui/chat/chatRank";
import { ChatType } from "../../src/ui/chat/chatScrollback";
import { publicChatReachesChatbox } from "../../src/ui/chat/publicChat";
import { isFriendOrSelf, isIgnored } from "../../src/ui/chat/socialLists";
import { drawSplitPrivateChat, type SplitChatState } from "../../src/ui/chat/splitPrivateChat";
import type { Complete } from "../complete";
import type { Host } from "../host";
import { phoneChat } from "../phone/chatPlace";
import { MAIN_STORE } from "../storeSprites";
import { chatLines } from "./chatLines";
import { type ChatPanelsHost, chatPanels } from "./chatPanels";
import { SERVER_NEWS } from "./neverChanges";
import { classicScrollbarSprites } from "./scrollbars";
import { widgetLookup } from "./widgetLookup";

type ChatHost = Pick<
  Host,
  | "boot"
  | "chatPane"
  | "chatView"
  | "fonts"
  | "login"
  | "panels"
  | "phone"
  | "screen"
  | "storeSprite"
  | "textIcons"
  | "ui"
  | "widgets"
  | "world"
>;

/** Draws the chat box with its channels. */
export function chatAreaDraw(host: ChatHost & ChatPanelsHost): () => void {
  const { raster } = host.screen;
  const assets = chatAreaAssets(host);
  const state = chatAreaState(host);
  const stages = chatAreaStages(host, state);
  return () => {
    // The scene leaves the clip on the 3D view.
    raster.resetClip();
    drawChatArea(raster, assets, stages, state);
  };
}

function chatAreaStages(host: ChatHost & ChatPanelsHost, state: ChatAreaState): ChatAreaStages {
  const widget = widgetLookup(host);
  return {
    ...chatPanels(host, state),
    drawInterface(id, x, y) {
      const root = widget(id);
      if (root) host.widgets.drawWidgets(root, x, y);
    },
  } satisfies Complete<ChatAreaStages>;
}

/** What of the box can be drawn by now, for the diagnostics. */
export const chatCoverage = (host: ChatHost & ChatPanelsHost) =>
  chatAreaCoverage(chatAreaAssets(host), chatAreaStages(host, chatAreaState(host)));

/** Draws the private messages that lie over the 3D view. */
export function splitChatDraw(host: ChatHost): () => void {
  const sprites = rankSprites(host);
  const state = chatAreaState(host);
  return () => drawSplitPrivateChat(host.screen.raster, host.fonts.regular, sprites, state);
}

/** Fonts and scrollbar come with the client's load, after this has been made. */
function chatAreaAssets(host: ChatHost): ChatAreaAssets {
  const { storeSprite } = host;
  const scrollbar = classicScrollbarSprites(host);
  return {
    sprite: (id) => storeSprite(MAIN_STORE, id),
    fonts: host.fonts,
    rankSprites: rankSprites(host),
    get scrollbar() {
      return scrollbar();
    },
  };
}

const rankSprites = ({
  storeSprite,
  textIcons,
}: Pick<Host, "storeSprite" | "textIcons">): RankSprites => ({
  forRights: textIcons.rankIcon,
  fromStore: (id) => storeSprite(MAIN_STORE, id),
});

/** Made once: it serves every frame. */
export function chatAreaState(host: ChatHost): ChatAreaState & SplitChatState {
  const { chatPane, chatView, panels, phone, screen, ui, world } = host;
  const { layout } = screen;
  return {
    chatView,
    layout,
    panels,
    ui,
    phone: phone && phoneChat(phone),
    scroll: chatPane,
    transparentChatbox: layout.mobile,
    ...SERVER_NEWS,
    isFriendOrSelf: (name) => isFriendOrSelf(ui.social, name, world.localPlayer.name),
    get speaker() {
      const { name, title } = world.localPlayer;
      return {
        name: name ?? fixName(host.login?.state.username),
        title: title || null,
        ranks: chatRanksFor(ui.session.rights, ui.session.ironman),
      };
    },
  };
}

/** Puts what other players say into the chat box, and silences those whom the player ignores. */
export function publicChat(
  host: Pick<Host, "chatView" | "ui" | "world">,
): (player: Player, message: string, forced: boolean, rights: number, ironman: number) => void {
  const { ui, world } = host;
  const pushLine = chatLines(host);
  return (player, message, _forced, rights, ironman) => {
    const { name, title, visible } = player;
    const isHeard = publicChatReachesChatbox({
      isLocalPlayer: player === world.localPlayer,
      name,
      visible,
      rights,
      isIgnored: (sender) => isIgnored(ui.social, nameToLong(sender)),
    });
    if (!isHeard) {
      // Nor is it read above the head of somebody else.
      if (player !== world.localPlayer) player.chatText = null;
      return;
    }
    const ranks = chatRanksFor(rights, ironman);
    pushLine(message, ChatType.PUBLIC, name ?? "", { ranks, title: title || null });
  };
}
