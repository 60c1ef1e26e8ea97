// The friends and ignore lists as the player uses them: the rows of a name's menu, and the buttons and
// rows that ask for a name or a message first.

import type { Widget } from "../components/widget";
import { PromptAction, raisePrompt } from "../state/chatPrompt";
import type { ChatUiState } from "./chatView";
import type { SocialState } from "./socialLists";
import { SocialAction } from "./socialPackets";

/** The friends server has loaded the lists. */
const LISTS_LOADED = 2;

/** Content types of the friends' names and worlds: the first and last of each column, and its first friend. */
const FRIEND_COLUMNS: readonly (readonly [first: number, last: number, friend: number])[] = [
  [1, 100, 0],
  [101, 200, 0],
  [701, 800, 100],
  [801, 900, 100],
];
const FIRST_IGNORED = 401;
const LAST_IGNORED = 500;

const NAME_COLOUR = "<col=ffffff>";

/** Answers whether the component shows a name of either list. */
export function buildFriendsListMenu(
  { contentType, text }: Pick<Widget, "contentType" | "text">,
  { friendsList }: Pick<SocialState, "friendsList">,
  addRow: (text: string, opcode: number) => void,
): boolean {
  const column = FRIEND_COLUMNS.find(
    ([first, last]) => contentType >= first && contentType <= last,
  );
  if (column) {
    const [first, , friend] = column;
    const name = NAME_COLOUR + friendsList[friend + contentType - first];
    addRow(`Remove ${name}`, SocialAction.REMOVE_FRIEND);
    addRow(`Message ${name}`, SocialAction.MESSAGE_FRIEND);
    return true;
  }
  if (contentType < FIRST_IGNORED || contentType > LAST_IGNORED) return false;
  addRow(`Remove ${NAME_COLOUR}${text ?? ""}`, SocialAction.REMOVE_IGNORE);
  return true;
}

/** Content types of the buttons under the lists. */
const BUTTON_PROMPTS: Readonly<
  Partial<Record<number, readonly [action: number, caption: string, needsFriends: boolean]>>
> = {
  201: [PromptAction.ADD_FRIEND, "Enter name of friend to add to list", true],
  202: [PromptAction.DELETE_FRIEND, "Enter name of friend to delete from list", true],
  501: [PromptAction.ADD_IGNORE, "Enter name of player to add to list", false],
  502: [PromptAction.DELETE_IGNORE, "Enter name of player to delete from list", false],
};

/** Asks for the name that a button needs. Answers whether the server has to hear of the button instead. */
export function promptFriendsButton(state: ChatUiState, contentType: number): boolean {
  const button = BUTTON_PROMPTS[contentType];
  if (!button) return true;
  const [action, caption, needsFriends] = button;
  if (needsFriends && state.session.inputTextType !== LISTS_LOADED) return true;
  raisePrompt(state, action, caption);
  return false;
}

/** Asks for a message to a friend who is online. `name` is a base-37 number. */
export function messageFriend(state: ChatUiState, name: bigint): void {
  const { friendsCount, friendsList, friendsListAsLongs, friendsNodeIDs } = state.social;
  const place = friendsListAsLongs.indexOf(name);
  if (place < 0 || place >= friendsCount || friendsNodeIDs[place] === 0) return;
  const caption = `Enter message to send to ${friendsList[place]}`;
  raisePrompt(state, PromptAction.PRIVATE_MESSAGE, caption);
  state.prompt.messageRecipient = name;
}
