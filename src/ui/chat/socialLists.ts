// The player's friends, and those whom he doesn't want to hear.
import { fixName, longToName } from "../../io/base37";
import { sendCommand } from "../../protocol/command";
import type { OutboundWriter } from "../../protocol/OutboundWriter";
import { ChatType } from "./chatScrollback";

export const MAX_FRIENDS = 200;
export const MAX_IGNORES = 100;

const OFFLINE = 0;
/** The world of this client. */
export const OWN_WORLD = 10;
/** Worlds below it count as offline for the notice. */
const FIRST_WORLD = 2;

/** A friend's name and world share an index; the counts tell which places are taken. */
export interface SocialState {
  readonly friendsList: string[];
  readonly friendsListAsLongs: BigInt64Array;
  /** The world that each friend plays on, 0 for none. */
  readonly friendsNodeIDs: Int32Array;
  friendsCount: number;
  /** The friends' names in lower case, as each line of the chat asks for them in each frame. */
  readonly friendNames: Set<string>;
  readonly ignoreListAsLongs: BigInt64Array;
  ignoreCount: number;
}

export const newSocialState = (): SocialState => ({
  friendsList: new Array<string>(MAX_FRIENDS).fill(""),
  friendsListAsLongs: new BigInt64Array(MAX_FRIENDS),
  friendsNodeIDs: new Int32Array(MAX_FRIENDS),
  friendsCount: 0,
  friendNames: new Set(),
  ignoreListAsLongs: new BigInt64Array(MAX_IGNORES),
  ignoreCount: 0,
});

/** What the operations need beside the lists themselves. */
export interface SocialStages {
  readonly world: { readonly localPlayer: { readonly name: string | null } };
  pushMessage(text: string, type: number, sender: string): void;
  setWidgetText(text: string, componentId: number): void;
}

const ADD_FRIEND_OPCODE = 188;
const DELETE_FRIEND_OPCODE = 215;
const ADD_IGNORE_OPCODE = 133;
const DELETE_IGNORE_OPCODE = 74;
const ADD_FRIEND_PREFIX = "[FRI]";
const DELETE_FRIEND_PREFIX = "[DFR]";

/** The clan's copy of the friends list, from the first component to the last: names, and their ranks. */
const CLEARED_WIDGET_RANGES: readonly (readonly [number, number])[] = [
  [44001, 44200],
  [44801, 45000],
];

/** Names are base-37 numbers here and below, 0 for none. */
export function addFriend(
  state: SocialState,
  out: OutboundWriter,
  stages: SocialStages,
  name: bigint,
): void {
  if (name === 0n) return;
  const say = (text: string) => stages.pushMessage(text, ChatType.GAME, "");
  const shown = shownName(name);
  if (state.friendsCount >= MAX_FRIENDS) say("Your friendlist is full.");
  else if (isFriend(state, name)) say(`${shown} is already on your friend list.`);
  else if (isIgnored(state, name)) say(`Please remove ${shown} from your ignore list first.`);
  else if (shown !== stages.world.localPlayer.name) {
    appendFriend(state, name, OFFLINE);
    sendName(out, ADD_FRIEND_OPCODE, name);
    sendCommand(out, ADD_FRIEND_PREFIX + shown);
    for (const [first, last] of CLEARED_WIDGET_RANGES) {
      for (let id = first; id <= last; id++) stages.setWidgetText("", id);
    }
  }
}

export function deleteFriend(state: SocialState, out: OutboundWriter, name: bigint): void {
  if (!isFriend(state, name)) return;
  const { friendsList, friendsListAsLongs, friendsNodeIDs, friendNames } = state;
  const place = friendsListAsLongs.indexOf(name);
  const shown = friendsList[place];
  const last = --state.friendsCount;
  for (const column of [friendsList, friendsListAsLongs, friendsNodeIDs]) {
    column.copyWithin(place, place + 1, last + 1);
  }
  friendsList[last] = "";
  friendNames.delete(shown.toLowerCase());
  sendCommand(out, DELETE_FRIEND_PREFIX + shown);
  sendName(out, DELETE_FRIEND_OPCODE, name);
}

/** The player's own name can be ignored too. */
export function addIgnore(
  state: SocialState,
  out: OutboundWriter,
  stages: Pick<SocialStages, "pushMessage">,
  name: bigint,
): void {
  if (name === 0n) return;
  const say = (text: string) => stages.pushMessage(text, ChatType.GAME, "");
  const shown = shownName(name);
  if (state.ignoreCount >= MAX_IGNORES) say("Your ignore list is full.");
  else if (isIgnored(state, name)) say(`${shown} is already on your ignore list.`);
  else if (isFriend(state, name)) say(`Please remove ${shown} from your friend list first.`);
  else {
    state.ignoreListAsLongs[state.ignoreCount++] = name;
    sendName(out, ADD_IGNORE_OPCODE, name);
  }
}

export function deleteIgnore(state: SocialState, out: OutboundWriter, name: bigint): void {
  if (!isIgnored(state, name)) return;
  const { ignoreListAsLongs } = state;
  const place = ignoreListAsLongs.indexOf(name);
  ignoreListAsLongs.copyWithin(place, place + 1, state.ignoreCount--);
  sendName(out, DELETE_IGNORE_OPCODE, name);
}

/** The server says on which world a friend plays now. */
export function applyFriendUpdate(
  state: SocialState,
  stages: Pick<SocialStages, "pushMessage">,
  name: bigint,
  world: number,
  ownWorld = OWN_WORLD,
): void {
  const { friendsListAsLongs, friendsNodeIDs } = state;
  if (isFriend(state, name)) {
    const place = friendsListAsLongs.indexOf(name);
    if (friendsNodeIDs[place] === world) return;
    friendsNodeIDs[place] = world;
    const change = world >= FIRST_WORLD ? "in" : "out";
    stages.pushMessage(`${shownName(name)} has logged ${change}.`, ChatType.FRIEND_STATUS, "");
  } else if (state.friendsCount < MAX_FRIENDS) {
    appendFriend(state, name, world);
  }
  sortFriends(state, ownWorld);
}

/** Puts friends on this world first and those who are offline last, and otherwise keeps their order. */
function sortFriends(state: SocialState, ownWorld: number): void {
  const { friendsList, friendsListAsLongs, friendsNodeIDs, friendsCount } = state;
  const group = ({ world }: { world: number }) =>
    world === ownWorld ? 0 : world === OFFLINE ? 2 : 1;
  Array.from({ length: friendsCount }, (_, i) => ({
    shown: friendsList[i],
    name: friendsListAsLongs[i],
    world: friendsNodeIDs[i],
  }))
    .sort((a, b) => group(a) - group(b))
    .forEach(({ shown, name, world }, i) => {
      friendsList[i] = shown;
      friendsListAsLongs[i] = name;
      friendsNodeIDs[i] = world;
    });
}

function appendFriend(state: SocialState, name: bigint, world: number): void {
  const place = state.friendsCount++;
  const shown = shownName(name);
  state.friendsList[place] = shown;
  state.friendsListAsLongs[place] = name;
  state.friendsNodeIDs[place] = world;
  state.friendNames.add(shown.toLowerCase());
}

/** Takes names as they are shown, in any case. */
export function isFriendOrSelf(
  { friendNames }: Pick<SocialState, "friendNames">,
  name: string | null,
  ownName: string | null,
): boolean {
  if (name === null) return false;
  const lower = name.toLowerCase();
  return friendNames.has(lower) || lower === ownName?.toLowerCase();
}

const isFriend = ({ friendsListAsLongs, friendsCount }: SocialState, name: bigint): boolean =>
  holds(friendsListAsLongs, friendsCount, name);

export const isIgnored = (
  { ignoreListAsLongs, ignoreCount }: Pick<SocialState, "ignoreListAsLongs" | "ignoreCount">,
  name: bigint,
): boolean => holds(ignoreListAsLongs, ignoreCount, name);

function holds(names: BigInt64Array, count: number, name: bigint): boolean {
  const place = names.indexOf(name);
  return place >= 0 && place < count;
}

const shownName = (name: bigint): string => fixName(longToName(name));

function sendName(out: OutboundWriter, opcode: number, name: bigint): void {
  out.sendFixed(opcode, (body) => body.writeLong(name));
}
