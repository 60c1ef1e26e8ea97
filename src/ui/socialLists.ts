// The player's friends, and those whom he doesn't want to hear.

export const MAX_FRIENDS = 200;
export const MAX_IGNORES = 100;

/** A friend's name and world share an index; the counts tell which places are taken. */
export interface SocialState {
  readonly friendsList: string[];
  readonly friendsListAsLongs: BigInt64Array;
  /** The world that each friend plays on, 0 for none. */
  readonly friendsNodeIDs: Int32Array;
  friendsCount: number;
  /** The name that can't be added. */
  myPlayerName: string;
  readonly ignoreListAsLongs: BigInt64Array;
  ignoreCount: number;
}

export const newSocialState = (): SocialState => ({
  friendsList: new Array<string>(MAX_FRIENDS).fill(""),
  friendsListAsLongs: new BigInt64Array(MAX_FRIENDS),
  friendsNodeIDs: new Int32Array(MAX_FRIENDS),
  friendsCount: 0,
  myPlayerName: "",
  ignoreListAsLongs: new BigInt64Array(MAX_IGNORES),
  ignoreCount: 0,
});
