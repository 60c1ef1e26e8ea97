// How a choir looks to its singers, and to somebody who sings alone.
import {
  CHAIRS,
  CHOIR_NAME,
  FIRST_RANK,
  FIRST_SINGER,
  FRIENDS_LIST,
  heightOf,
  OWNER,
  SINGERS,
} from "../content/interfaces/together/choir";
import { RANKS, type Rank, ranked, rankFriends, rankList } from "./packets/clan";
import { componentScrollHeight, componentText, hideComponents } from "./packets/components";
import type { GamePacket } from "./packets/packet";

export interface Singer {
  readonly name: string;
  readonly rank: Rank;
  readonly isHere: boolean;
  /** Villagers and those who are away have none. */
  readonly index: number | undefined;
}

/**
 * The empty list still goes through `chairs`, so every chair is hidden and each rank is sent a
 * list without names, which clears what an earlier choir had put there.
 */
export const aloneTab = (): GamePacket[] => [
  componentText(CHOIR_NAME, "No choir"),
  componentText(OWNER, 'Join "Village", or name your own.'),
  ...chairs([]),
];

/**
 * The first singer is named as the owner, so the list has to begin with them and can't be empty.
 */
export const choirTab = (name: string, singers: readonly Singer[]): GamePacket[] => [
  componentText(CHOIR_NAME, `${name} Choir`),
  componentText(OWNER, `Owner: ${singers[0].name}`),
  ...chairs(singers),
];

/**
 * Singers who are here take the chairs from the first on, without gaps. With 3 here, offsets 0 to
 * 2 are shown and 3 to `CHAIRS - 1` hidden, for names and ranks alike. The rank lists are built
 * from all singers, so those who are away keep their rank.
 */
function chairs(singers: readonly Singer[]): GamePacket[] {
  const here = singers.filter(({ isHere }) => isHere);
  return [
    componentScrollHeight(SINGERS, heightOf(here.length)),
    ...here.flatMap(({ name, rank }, chair) => [
      ranked(FIRST_SINGER + chair, rank, name),
      componentText(FIRST_RANK + chair, rank),
    ]),
    ...[FIRST_SINGER, FIRST_RANK].flatMap((first) => [
      hideComponents(first, first + here.length - 1, false),
      hideComponents(first + here.length, first + CHAIRS - 1, true),
    ]),
    ...(Object.keys(RANKS) as Rank[]).map((rank) =>
      rankList(
        rank,
        singers.filter((singer) => singer.rank === rank).map(({ name }) => name.toLowerCase()),
      ),
    ),
    rankFriends(),
  ];
}

/** The register of a player with so many friends. */
export const friendsWhoSing = (friends: number): GamePacket[] => [
  componentScrollHeight(FRIENDS_LIST, heightOf(friends)),
  rankFriends(),
];
