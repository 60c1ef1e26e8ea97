// What the pointer does on the chat box of this page.
import { REPORT_PAGE } from "../../src/client/pageConfig";
import { MouseButton } from "../../src/input/MouseState";
import { rightClickChatButtons } from "../../src/ui/chat/channelMenu";
import {
  channelStripOrigin,
  chatAreaOrigin,
  isOnSpeaker,
  isQuickChatShown,
} from "../../src/ui/chat/chatArea";
import {
  buildChatAreaMenu,
  buildSplitPrivateChatMenu,
  type SocialMenu,
} from "../../src/ui/chat/chatMenu";
import { type ChatModeClickContext, processChatModeClick } from "../../src/ui/chat/chatModeClick";
import { isOverEmojiPanel } from "../../src/ui/chat/emojiPanel";
import {
  CHAT_PANEL_CLOSE,
  isOnCloseButton,
  processQuickChatArea,
  QUICK_CHAT_OPEN,
} from "../../src/ui/chat/quickChat";
import type { MenuBuilders } from "../../src/ui/pointer/rightClick";
import { isItemSearchShown } from "../../src/ui/state/prompts";
import { buildItemSearchMenu, buildSearchCloseMenu } from "../../src/ui/typing/itemSearchPanel";
import { type SpeechContext, sendChat } from "../../src/ui/typing/publicSpeech";
import { type Host, requireClient } from "../host";
import { launchUrl } from "../launchUrl";
import { recordInput } from "../running";
import { chatAreaState } from "./chatBox";
import { chatLines } from "./chatLines";
import { itemSearchContext } from "./chatPanels";
import { widgetLookup } from "./widgetLookup";

/**
 * Answers the pointer on the chat area: it builds the right-click rows, handles clicks on the
 * channel strip, and lets a quick chat line be picked and said. Each exported function takes the
 * host once and gives back functions that run later, all reading the same live mouse object, so
 * positions are those of the moment. Origins are worked out again at each call, which keeps the
 * hit tests right when the layout moves the box. For the lines and the typed line, an item search
 * comes before the usual rows.
 */
const QUICK_CHAT = { action: "Quick chat", opcode: QUICK_CHAT_OPEN };
const REPORT_MESSAGE = "We've attempted to open report abuse section for you.";

/** The rows of the chat's lines and of its channels. */
export function chatMenuBuilders(host: Host) {
  const { chatView, input, menu, ui, world } = host;
  const mouse = input.mouse.sampled;
  const state = chatAreaState(host);
  const search = itemSearchContext(host, state);
  const social: SocialMenu = {
    menu,
    isFriendOrSelf: state.isFriendOrSelf,
    ui,
    world,
  };
  return {
    buildChatAreaMenu() {
      // The order decides who gets the pointer: an item search replaces the whole menu, then the
      // emoji panel blocks what lies under it, and the lines or the quick chat come last.
      if (isItemSearchShown(ui)) {
        buildItemSearchMenu(menu, search);
        return;
      }
      const box = chatAreaOrigin(state);
      // This test takes the origin and the screen position separately, while those below want
      // offsets inside the box. With the box at (10, 340) and the mouse at (60, 400), they get
      // (50, 60).
      if (isOverEmojiPanel(chatView.emojiPanel, box, mouse)) return;
      const [x, y] = [mouse.x - box.x, mouse.y - box.y];
      // The quick chat covers the lines, so they give no rows while it is shown; its close button
      // is then the one spot here that adds a row.
      if (!isQuickChatShown(ui, chatView)) buildChatAreaMenu(social, state, y);
      else if (isOnCloseButton(x, y)) menu.add("Close", CHAT_PANEL_CLOSE);
    },
    buildTypedLineMenu() {
      const { x, y } = chatAreaOrigin(state);
      if (isItemSearchShown(ui)) buildSearchCloseMenu(menu, search);
      else if (isOnSpeaker(state, mouse.x - x, mouse.y - y)) menu.addAside(QUICK_CHAT);
    },
    buildSplitPrivateChatMenu: () =>
      buildSplitPrivateChatMenu(social, state, host.fonts.regular, mouse),
    rightClickChatButtons() {
      const strip = channelStripOrigin(state);
      rightClickChatButtons(menu, mouse.x - strip.x, mouse.y - strip.y);
    },
  } satisfies MenuBuilders;
}

/** Where players tell of others who spoil the game. */
export function reportPage(host: Pick<Host, "chatView" | "page" | "ui">): () => void {
  const pushLine = chatLines(host);
  return () => {
    // A configured link wins. Without one, REPORT_PAGE is resolved against the address of this
    // page, so it may be a relative path.
    launchUrl(host.page.config.links.report ?? new URL(REPORT_PAGE, location.href).href);
    pushLine(REPORT_MESSAGE);
  };
}

/** Lights up the channels under the chat box, and answers a click on them. */
export function channelClick(host: Host): () => void {
  const { chatView, input, panels, running, screen, ui } = host;
  const mouse = input.mouse.sampled;
  const state = chatAreaState(host);
  const context: ChatModeClickContext = {
    chatView,
    panels,
    mouse,
    get strip() {
      return channelStripOrigin(state);
    },
    ui,
    layout: screen.layout,
    openReportPage: reportPage(host),
  };
  return () => {
    // Both values are copied first because the click changes these objects in place. A click that
    // leaves the channel and showChat as they were is not recorded.
    const { channel } = chatView;
    const { showChat } = panels;
    processChatModeClick(context);
    if (chatView.channel !== channel || panels.showChat !== showChat) {
      recordInput(running, "chat", mouse);
    }
  };
}

/** Follows the pointer over the ready-made lines, and says the one that is clicked. */
export function quickChatClick(host: Host): () => void {
  const { chatView, input, ui, world } = host;
  const mouse = input.mouse.sampled;
  const state = chatAreaState(host);
  const speech: SpeechContext = {
    ui,
    world,
    widget: widgetLookup(host),
    pushMessage: chatLines(host),
    // Looked up at each read, so a line goes out through the client of that moment, not one held
    // since wiring.
    get out() {
      return requireClient(host).out;
    },
  };
  return () => {
    if (!isQuickChatShown(ui, chatView)) return;
    // A click is judged by the position stored with it, a hover by where the pointer is now. If
    // the click was at (60, 350) and the pointer has since moved to (60, 380), the line at 350 is
    // still the one tested.
    const clicked = mouse.clickMode3 === MouseButton.Left;
    processQuickChatArea(chatView.quickChat, {
      origin: chatAreaOrigin(state),
      pointer: clicked ? { x: mouse.clickX, y: mouse.clickY } : mouse,
      clicked,
      quickSay: (line) => sendChat(speech, line),
    });
  };
}
