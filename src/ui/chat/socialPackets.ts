// What the server is told of the players whom menu rows name.
import type { PacketTable } from "../menu/actionPacket";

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

/** The bodies are the player's index. */
export const NAMED_PLAYER_PACKETS: PacketTable<number> = {
  [SocialAction.ACCEPT_TRADE]: [139, (body, index) => body.writeShortLE(index)],
  [SocialAction.ACCEPT_GAMBLE]: [142, (body, index) => body.writeShortLE(index)],
  [SocialAction.ACCEPT_CHALLENGE]: [128, (body, index) => body.writeShort(index)],
  [SocialAction.VIEW_INVITE]: [134, (body, index) => body.writeShort(index)],
  [SocialAction.VIEW_INVITE_AGAIN]: [134, (body, index) => body.writeShort(index)],
};
