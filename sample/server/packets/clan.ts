// What the client is told of clans. There are no packets for it: some texts for components are commands.
import { componentText } from "./components";
import type { GamePacket } from "./packet";

/** The mark before a name in the clan's list, and the component whose text lists all who have the rank. */
export const RANKS = {
  Recruit: { mark: "REC", list: 47_997 },
  Corporal: { mark: "COR", list: 47_996 },
  Sergeant: { mark: "SER", list: 47_995 },
  Lieutenant: { mark: "LIE", list: 47_994 },
  Captain: { mark: "MOD", list: 47_993 },
  General: { mark: "OWN", list: 47_992 },
} as const;
export type Rank = keyof typeof RANKS;

export const ranked = (component: number, rank: Rank, name: string): GamePacket =>
  componentText(component, `[${RANKS[rank].mark}]${name}`);

/** The names are in lower case. */
export const rankList = (rank: Rank, names: readonly string[]): GamePacket =>
  componentText(RANKS[rank].list, `[${names.join(", ")}]`);

const MEMBERS = 1;

export const clanMembers = (names: readonly string[]): GamePacket[] => [
  componentText(MEMBERS, "[CLEAR]"),
  ...names.map(addMember),
];
export const addMember = (name: string): GamePacket => componentText(MEMBERS, `[CLAN]-${name}`);
export const removeMember = (name: string): GamePacket =>
  componentText(MEMBERS, `[REMOVE]-${name}`);

const FRIEND_NAMES = 44_001;
const FRIEND_RANKS = 44_801;

/** Lists the player's friends with their ranks. */
export const rankFriends = (): GamePacket => componentText(FRIEND_NAMES, "[UPDATE]");

/** The client leaves the row of somebody who is a friend no more. */
export const forgetLastFriend = (friendsLeft: number): GamePacket[] => [
  componentText(FRIEND_NAMES + friendsLeft, ""),
  componentText(FRIEND_RANKS + friendsLeft, ""),
];

/** Asks whom to befriend or to ignore, and proposes somebody. */
export const proposeFriend = (name: string): GamePacket => componentText(57_025, name);
export const proposeIgnored = (name: string): GamePacket => componentText(57_028, name);

/** Whom the player has to do with, by the index. */
export const otherPlayer = (index: number): GamePacket => componentText(0, `[FI]${index}`);

/** Closes what is open, as the form for reports does that this client doesn't have. */
export const reportBug = (): GamePacket => componentText(0, "[BUGREPORT]");
