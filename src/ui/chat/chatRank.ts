// The ranks whose icons stand before a player's name in the chat: one for what he may do, one for the
// restrictions that he plays under.
import type { Sprite } from "../../rendering/sprites/sprite";

export interface ChatRank {
  readonly name: string;
  /** 0 for a mode of play. */
  readonly rights: number;
  /** 0 for rights. */
  readonly ironman: number;
  /** A mode's icon, in the cache's first sprite store. */
  readonly ironmanSprite: number;
}

const rightsRank = (name: string, rights: number): ChatRank => ({
  name,
  rights,
  ironman: 0,
  ironmanSprite: 0,
});
const ironmanRank = (name: string, ironman: number, ironmanSprite: number): ChatRank => ({
  name,
  rights: 0,
  ironman,
  ironmanSprite,
});

const CHAT_RANKS: readonly ChatRank[] = [
  rightsRank("DONATOR", 5),
  rightsRank("SUPER", 6),
  rightsRank("EXTREME", 7),
  rightsRank("LEGENDARY", 8),
  rightsRank("ULTIMATE", 9),
  rightsRank("VIP", 12),
  rightsRank("DELUXE", 14),
  rightsRank("UBER", 15),
  rightsRank("STREAMER", 11),
  rightsRank("SUPPORT", 10),
  rightsRank("MOD", 1),
  rightsRank("ADMIN", 2),
  rightsRank("MANAGER", 13),
  rightsRank("DEV", 4),
  rightsRank("CO_OWNER", 16),
  rightsRank("OWNER", 3),
  rightsRank("ETERNAL", 17),
  rightsRank("HEAD_ADMIN", 18),
  ironmanRank("IRONMAN", 2, 712),
  ironmanRank("HARDCORE_IRONMAN", 1, 711),
  ironmanRank("GROUP_IRONMAN", 3, 1502),
  ironmanRank("RUTHLESS", 4, 1740),
];

const RIGHTS_MAP = new Map(
  CHAT_RANKS.filter(({ rights }) => rights > 0).map((rank) => [rank.rights, rank]),
);
const IRON_MAP = new Map(
  CHAT_RANKS.filter(({ ironman }) => ironman > 0).map((rank) => [rank.ironman, rank]),
);

/** The ranks of a sender, null for an ordinary player. */
export function chatRanksFor(rights: number, ironman: number): readonly ChatRank[] | null {
  if (rights === 0 && ironman === 0) return null;
  const ranks = [RIGHTS_MAP.get(rights), IRON_MAP.get(ironman)].filter(
    (rank) => rank !== undefined,
  );
  return ranks.length > 0 ? ranks : null;
}

/** Where icons come from; null while one isn't there. */
export interface RankSprites {
  forRights(rights: number): Sprite | null;
  fromStore(id: number): Sprite | null;
}

export const chatRankSprite = (rank: ChatRank, sprites: RankSprites): Sprite | null =>
  rank.rights > 0 ? sprites.forRights(rank.rights) : sprites.fromStore(rank.ironmanSprite);
