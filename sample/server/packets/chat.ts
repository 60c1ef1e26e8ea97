// What others say to the player. Names travel as numbers.
import { packName } from "./names";
import { fields, fixed, type GamePacket, large, small } from "./packet";

/** Shown in the chat box. */
export const message = (text: string): GamePacket => large(253, fields().text(text));

export interface PrivateMessage {
  readonly from: string;
  readonly id: number;
  readonly rights?: number;
  readonly ironman?: number;
  readonly text: string;
}

export const privateMessage = (sent: PrivateMessage): GamePacket => {
  const { from, id, rights = 0, ironman = 0, text } = sent;
  const head = fields().long(packName(from)).int(id).byte(rights).byte(ironman);
  return small(196, head.textUtf8(text));
};

export const clanMessage = (from: string, text: string, clan: string, rights = 0): GamePacket =>
  large(217, fields().text(from).text(text).text(clan).short(rights));

/** World 0 means that the friend is away. */
/** A line that nobody says. */
export const clanNews = (text: string): GamePacket => message(`@clan:A@${text}`);

export const friend = (name: string, world: number): GamePacket =>
  fixed(50, fields().long(packName(name)).byte(world));

/** The only names that travel as the digits of their numbers. */
export function ignoreList(names: readonly string[]): GamePacket {
  const body = fields().text(String(names.length));
  for (const name of names) body.text(String(packName(name)));
  return small(214, body);
}

export const FRIENDS_LOADED = 2;

export const friendsState = (state: number): GamePacket => fixed(221, fields().byte(state));

/** Who may speak to the player: in public, in private, and with an offer to trade. */
export const chatModes = (all: number, friends: number, trade: number): GamePacket =>
  fixed(206, fields().byte(all).byte(friends).byte(trade));
