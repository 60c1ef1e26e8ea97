// Menu rows that name a player, of the chat box and of the friends and ignore lists; and the rows of the
// familiar and of the trading post.
import { fixName, longToName, nameToLong } from "../../io/base37";
import type { OutboundWriter } from "../../protocol/OutboundWriter";
import type { World } from "../../world/World";
import { CLAIMED, CLAIMED_AND_KEPT, DECLINED, type FamilyOutcome } from "../menu/actionOutcome";
import { type ActionPacket, sendAction } from "../menu/actionPacket";
import { countAction } from "../menu/antiBot";
import type { EntityActionContext } from "../menu/entityActions";
import { type InventoryActionContext, latch } from "../menu/inventoryActions";
import type { Menu } from "../menu/menu";
import type { ChatUiState } from "./chatView";
import { messageFriend } from "./friendsTab";
import { addFriend, addIgnore, deleteFriend, deleteIgnore } from "./socialLists";
import { NAMED_PLAYER_PACKETS, SocialAction } from "./socialPackets";

export interface SocialActionContext extends EntityActionContext, InventoryActionContext {
  /** The lists, and the item that the trading post is asked about. */
  readonly ui: ChatUiState & { currentCindermartItem: number };
  readonly menu: Pick<Menu, "actions" | "baseX" | "baseY">;
  readonly world: EntityActionContext["world"] & Pick<World, "localPlayer" | "playerIndices">;
  /** A game message, unless told otherwise. */
  pushMessage(text: string, type?: number, sender?: string): void;
  setWidgetText(text: string, componentId: number): void;
  /** For a host whose familiars have scrolls that need a target, which the next click then chooses. */
  readonly familiarScroll?: {
    familiarUseableOn(pouchId: number): boolean;
    selectFamiliar(): void;
  };
}

/** Stands before the name in a row's text. */
const NAME_MARKER = "<col=ffffff>";

const COUNTED_ACTIONS: readonly number[] = [
  SocialAction.ACCEPT_CHALLENGE,
  SocialAction.VIEW_INVITE,
  SocialAction.VIEW_INVITE_AGAIN,
];

/** Names are base-37 numbers. */
const FRIEND_ACTIONS: Readonly<
  Partial<Record<number, (context: SocialActionContext, name: bigint) => void>>
> = {
  [SocialAction.ADD_FRIEND]: (context, name) =>
    addFriend(context.ui.social, context.out, context, name),
  [SocialAction.ADD_IGNORE]: (context, name) =>
    addIgnore(context.ui.social, context.out, context, name),
  [SocialAction.REMOVE_FRIEND]: ({ out, ui }, name) => deleteFriend(ui.social, out, name),
  [SocialAction.REMOVE_IGNORE]: ({ out, ui }, name) => deleteIgnore(ui.social, out, name),
  [SocialAction.MESSAGE_FRIEND]: ({ ui }, name) => messageFriend(ui, name),
};

const FAMILIAR_CAST_OPCODE = 239;
const FAMILIAR_USE_OPCODE = 240;
const TRADING_POST_OPCODE = 204;

export function doSocialAction(
  context: SocialActionContext,
  opcode: number,
  param0: number,
  param1: number,
  id: number,
  menuRow: number,
): FamilyOutcome {
  const packet = NAMED_PLAYER_PACKETS[opcode];
  const friendAction = FRIEND_ACTIONS[opcode];
  const { out, ui } = context;
  if (packet) {
    const isCounted = COUNTED_ACTIONS.includes(opcode);
    playerByName(context, packet, menuRow, isCounted ? id : null);
  } else if (friendAction) {
    const name = nameFromMenuAction(context.menu.actions[menuRow]);
    if (name !== null) friendAction(context, nameToLong(name));
  } else if (opcode === SocialAction.FAMILIAR_CAST_ON_ITEM) {
    out.sendFixed(FAMILIAR_CAST_OPCODE, (body) =>
      body.writeShort(param0).writeInt(id).writeShort(param1),
    );
    latch(context, param1, param0);
  } else if (opcode === SocialAction.FAMILIAR_USE_ON) {
    const { familiarScroll, selection } = context;
    if (familiarScroll?.familiarUseableOn(selection.pouchId)) familiarScroll.selectFamiliar();
    else out.sendFixed(FAMILIAR_USE_OPCODE, () => {});
    return CLAIMED_AND_KEPT;
  } else if (opcode === SocialAction.TRADING_POST_ITEM) {
    sendTradingPostItem(out, ui.currentCindermartItem);
  } else {
    return DECLINED;
  }
  return CLAIMED;
}

export function sendTradingPostItem(out: OutboundWriter, item: number): void {
  out.sendFixed(TRADING_POST_OPCODE, (body) => body.writeShort(item));
}

/** `counted` is what the action adds to its count, null for one that isn't counted. */
function playerByName(
  context: SocialActionContext,
  packet: ActionPacket<number>,
  menuRow: number,
  counted: number | null,
): void {
  const name = nameFromMenuAction(context.menu.actions[menuRow]);
  if (name === null) return;
  const wanted = name.toLowerCase();
  const { players, playerIndices } = context.world;
  const index = playerIndices.find((other) => players[other]?.name?.toLowerCase() === wanted);
  if (index === undefined) {
    context.pushMessage(`Unable to find ${name}.`);
    return;
  }
  const { out, antiBot } = context;
  if (counted !== null) countAction(out, antiBot, "playerAction", counted);
  sendAction(out, packet, index);
}

/** A crown may stand before a name. */
const TAG = /<[^>]*>/g;

/** The name in a row's text, as names are shown; null without one. */
function nameFromMenuAction(text: string): string | null {
  const marker = text.indexOf(NAME_MARKER);
  if (marker === -1) return null;
  const name = text
    .slice(marker + NAME_MARKER.length)
    .replace(TAG, "")
    .trim();
  return fixName(longToName(nameToLong(name)));
}
