// The menu rows of what others have said: who said it can be befriended or ignored, and what he offers
// accepted.
import type { Font } from "../../rendering/text/font";
import type { World } from "../../world/World";
import type { Menu } from "../menu/menu";
import { type ChatAreaState, chatLineAt, isChatFree, shownSender } from "./chatArea";
import type { ChatFilter } from "./chatChannels";
import { ChatType } from "./chatScrollback";
import { SocialAction } from "./socialPackets";
import { SPLIT_CHAT_X, type SplitChatState, splitChatLines } from "./splitPrivateChat";

export interface SocialMenu extends Pick<ChatFilter, "isFriendOrSelf" | "ui"> {
  readonly menu: Menu;
  readonly world: Pick<World, "localPlayer">;
}

const REPORT_ABUSE = 606;
/** Keeps the rows of lines over the 3D view below those of the world. */
const SPLIT_OFFSET = 2000;
const NAME_COLOUR = "<col=ffffff>";

/** By the type of the line. */
const REQUESTS: Readonly<Partial<Record<number, readonly [text: string, opcode: number]>>> = {
  [ChatType.TRADE]: ["Accept trade", SocialAction.ACCEPT_TRADE],
  [ChatType.GAMBLE]: ["Accept gamble", SocialAction.ACCEPT_GAMBLE],
  [ChatType.DUEL]: ["Accept challenge", SocialAction.ACCEPT_CHALLENGE],
  [ChatType.DUNGEON]: ["View invite", SocialAction.VIEW_INVITE],
  [ChatType.PARTY]: ["View invite", SocialAction.VIEW_INVITE_AGAIN],
};
const PUBLIC_TYPES: readonly number[] = [ChatType.PUBLIC, ChatType.PUBLIC_ALWAYS];
const PRIVATE_TYPES: readonly number[] = [ChatType.PRIVATE, ChatType.PRIVATE_ALWAYS];

/** Adds the rows of the line under the pointer; `cursorY` counts from the top of the chat box. */
export function buildChatAreaMenu(social: SocialMenu, lines: ChatAreaState, cursorY: number): void {
  const line = isChatFree(lines.ui, lines.chatView) ? chatLineAt(lines, cursorY) : -1;
  if (line === -1) return;
  const type = lines.ui.chat.types[line];
  const name = shownSender(lines.ui.chat.names[line]);
  const request = REQUESTS[type];
  if (request) {
    const [text, opcode] = request;
    social.menu.add(`${text} ${NAME_COLOUR}${name}`, opcode);
  } else if (
    PRIVATE_TYPES.includes(type) ||
    (PUBLIC_TYPES.includes(type) && name !== social.world.localPlayer.name)
  ) {
    addSocialOptions(social, name);
  }
}

// Private messages over the 3D view.
const ABOVE_BASELINE = 10;
const BELOW_BASELINE = 3;
const WIDTH_PADDING = 25;
const MAX_WIDTH = 450;

/** Adds the rows of the private message under the pointer, if it lies over the 3D view. */
export function buildSplitPrivateChatMenu(
  social: SocialMenu,
  lines: SplitChatState,
  font: Font,
  { x, y }: { readonly x: number; readonly y: number },
): void {
  const { names, messages, types } = lines.ui.chat;
  for (const { line, baseline } of splitChatLines(lines)) {
    if (!PRIVATE_TYPES.includes(types[line])) continue;
    if (y <= baseline - ABOVE_BASELINE || y > baseline + BELOW_BASELINE) continue;
    const name = names[line] ?? "";
    const width = font.measure(`From:  ${name}${messages[line]}`) + WIDTH_PADDING;
    if (x > SPLIT_CHAT_X && x < SPLIT_CHAT_X + Math.min(width, MAX_WIDTH)) {
      addSocialOptions(social, name, SPLIT_OFFSET);
    }
  }
}

function addSocialOptions(
  { isFriendOrSelf, menu, ui }: SocialMenu,
  name: string,
  offset = 0,
): void {
  const add = (text: string, opcode: number) =>
    menu.add(`${text} ${NAME_COLOUR}${name}`, opcode + offset);
  if (ui.session.rights >= 1) add("Report abuse", REPORT_ABUSE);
  if (isFriendOrSelf(name)) {
    add("Message", SocialAction.MESSAGE_FRIEND);
  } else {
    add("Add ignore", SocialAction.ADD_IGNORE);
    add("Add friend", SocialAction.ADD_FRIEND);
  }
}
