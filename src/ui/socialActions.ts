// Menu rows that name a player, of the chat box and of the friends and ignore lists; and the rows of the
// familiar and of the trading post.
import { fixName, longToName, nameToLong } from "../io/base37";
import type { OutboundWriter } from "../protocol/OutboundWriter";
import type { World } from "../world/World";
import { CLAIMED, CLAIMED_AND_KEPT, DECLINED, type FamilyOutcome } from "./actionOutcome";
import { type ActionPacket, type PacketTable, sendAction } from "./actionPacket";
import { countAction } from "./antiBot";
import type { EntityActionContext } from "./entityActions";
import { type InventoryActionContext, latch } from "./inventoryActions";
import type { Menu } from "./menu";

export const SocialAction = {
  ACCEPT_TRADE: 484,
  ACCEPT_GAMBLE: 485,
  ACCEPT_CHALLENGE: 6,
  VIEW_INVITE: 486,
  VIEW_INVITE_AGAIN: 487,
  FAMILIAR_CAST_ON_ITEM: 1200,
  FAMILIAR_USE_ON: 1016,
  TRADING_POST_ITEM: 1251,
  ADD_FRIEND: 337,
  ADD_IGNORE: 42,
  REMOVE_FRIEND: 792,
  REMOVE_IGNORE: 322,
  MESSAGE_FRIEND: 639,
} as const;

/** What the friends and ignore lists do with a name as it is shown. */
export interface FriendActions {
  addFriend(name: string): void;
  addIgnore(name: string): void;
  deleteFriend(name: string): void;
  deleteIgnore(name: string): void;
  messageFriend(name: string): void;
}

/**
 * `friends` may be absent: the friend rows are then claimed but do nothing.
 */
export interface SocialActionContext extends EntityActionContext, InventoryActionContext {
  readonly friends?: FriendActions | undefined;
  /** The item that the trading post is asked about. */
  readonly ui: { currentCindermartItem: number };
  readonly menu: Pick<Menu, "actions">;
  readonly world: EntityActionContext["world"] & Pick<World, "playerIndices">;
}

/** Stands before the name in a row's text. */
const NAME_MARKER = "<col=ffffff>";

/** The bodies are the player's index. */
const PLAYER_PACKETS: PacketTable<number> = {
  [SocialAction.ACCEPT_TRADE]: [139, (body, index) => body.writeShortLE(index)],
  [SocialAction.ACCEPT_GAMBLE]: [142, (body, index) => body.writeShortLE(index)],
  [SocialAction.ACCEPT_CHALLENGE]: [128, (body, index) => body.writeShort(index)],
  [SocialAction.VIEW_INVITE]: [134, (body, index) => body.writeShort(index)],
  [SocialAction.VIEW_INVITE_AGAIN]: [134, (body, index) => body.writeShort(index)],
};
/**
 * For these the row's `id` is added to the "playerAction" count before the packet goes out; the
 * two other player packets skip that step.
 */
const COUNTED_ACTIONS: readonly number[] = [
  SocialAction.ACCEPT_CHALLENGE,
  SocialAction.VIEW_INVITE,
  SocialAction.VIEW_INVITE_AGAIN,
];

const FRIEND_ACTIONS: Readonly<Partial<Record<number, keyof FriendActions>>> = {
  [SocialAction.ADD_FRIEND]: "addFriend",
  [SocialAction.ADD_IGNORE]: "addIgnore",
  [SocialAction.REMOVE_FRIEND]: "deleteFriend",
  [SocialAction.REMOVE_IGNORE]: "deleteIgnore",
  [SocialAction.MESSAGE_FRIEND]: "messageFriend",
};

const FAMILIAR_CAST_OPCODE = 239;
const FAMILIAR_USE_OPCODE = 240;
const TRADING_POST_OPCODE = 204;

/**
 * Tries the player packets, then the friend actions, then the three single opcodes, and declines
 * anything else. CLAIMED means that the opcode belongs here, not that something was sent: a row
 * without a name, or with a player who isn't found, is claimed too.
 */
export function doSocialAction(
  context: SocialActionContext,
  opcode: number,
  param0: number,
  param1: number,
  id: number,
  menuRow: number,
): FamilyOutcome {
  const packet = PLAYER_PACKETS[opcode];
  const friendAction = FRIEND_ACTIONS[opcode];
  const { out, ui } = context;
  if (packet) {
    const isCounted = COUNTED_ACTIONS.includes(opcode);
    // The packet's index comes from the name in the row's text, not from `id`, which serves only
    // for the count.
    playerByName(context, packet, menuRow, isCounted ? id : null);
  } else if (friendAction) {
    const name = nameFromMenuAction(context.menu.actions[menuRow]);
    if (name !== null) context.friends?.[friendAction](name);
  } else if (opcode === SocialAction.FAMILIAR_CAST_ON_ITEM) {
    out.sendFixed(FAMILIAR_CAST_OPCODE, (body) =>
      body.writeShort(param0).writeInt(id).writeShort(param1),
    );
    // Takes the two parameters in the opposite order to the packet above, which starts with
    // `param0`.
    latch(context, param1, param0);
  } else if (opcode === SocialAction.FAMILIAR_USE_ON) {
    // The opcode is the whole message; its body is empty. This is the one branch that answers
    // CLAIMED_AND_KEPT.
    out.sendFixed(FAMILIAR_USE_OPCODE, () => {});
    return CLAIMED_AND_KEPT;
  } else if (opcode === SocialAction.TRADING_POST_ITEM) {
    // The item comes from the interface state, so it must be set before the row is chosen; the
    // row's own parameters are ignored.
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
  // `find` answers the entry itself, which is the player's index in `players`, not its place in
  // `playerIndices`. Entries without a player or a name are passed over, case is ignored and the
  // first match wins.
  const index = playerIndices.find((other) => players[other]?.name?.toLowerCase() === wanted);
  // Compared with undefined because 0 would be a valid index.
  if (index === undefined) {
    context.pushMessage(`Unable to find ${name}.`);
    return;
  }
  const { out, antiBot } = context;
  // Runs only once the player is found, and before the action's own packet. The test is for null,
  // so an `id` of 0 still counts.
  if (counted !== null) countAction(out, antiBot, "playerAction", counted);
  sendAction(out, packet, index);
}

/** The name in a row's text, as names are shown; null without one. */
export function nameFromMenuAction(text: string): string | null {
  // In "Add friend <col=ffffff>Bob" the marker stands at 11 and is 12 long, so the name is what
  // follows from 23 on. Everything after the marker is taken as the name.
  const marker = text.indexOf(NAME_MARKER);
  if (marker === -1) return null;
  const name = text.slice(marker + NAME_MARKER.length).trim();
  return fixName(longToName(nameToLong(name)));
}
