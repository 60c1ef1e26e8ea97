/*
 * Checks the lists of friends and ignored players, the packets and messages that changes to them
 * cause, and the menus and prompts of their interfaces. The writer and the stages below record
 * into variables that are renewed before each test, so every test starts with empty lists. Names
 * go through the lists and packets as base-37 numbers and are turned back into text for the
 * comparisons.
 */
import { beforeEach, describe, expect, it } from "vitest";
import { newUiRootState } from "../../../src/app/uiRoot";
import { ByteBuf } from "../../../src/io/ByteBuf";
import { longToName, nameToLong } from "../../../src/io/base37";
import { OutboundWriter } from "../../../src/protocol/OutboundWriter";
import {
  buildFriendsListMenu,
  messageFriend,
  promptFriendsButton,
} from "../../../src/ui/chat/friendsTab";
import {
  addFriend,
  addIgnore,
  applyFriendUpdate,
  deleteFriend,
  deleteIgnore,
  isFriendOrSelf,
  isIgnored,
  MAX_FRIENDS,
  newSocialState,
  type SocialState,
} from "../../../src/ui/chat/socialLists";
import { PromptAction } from "../../../src/ui/state/chatPrompt";

const COMMAND = 103;
const bob = nameToLong("bob_smith");
const ann = nameToLong("ann");

let state: SocialState;
/** Packets: an opcode with the name or the text in it. */
let sent: (readonly [number, string])[];
let said: string[];
let cleared: number[];

/**
 * The zero from nextInt keeps the opcodes as plain numbers. The text of a command lies between one
 * byte before and one byte after it; the other packets hold a name as a long.
 */
const out = new OutboundWriter({ nextInt: () => 0 }, ([opcode, ...body]) => {
  const buffer = ByteBuf.wrap(Uint8Array.from(body));
  const text = opcode === COMMAND ? String.fromCharCode(...body.slice(1, -1)) : null;
  sent.push([opcode, text ?? longToName(buffer.readLong())]);
});
const stages = {
  world: { localPlayer: { name: "Traveller" } },
  // Messages of type 0 are noted bare, others with their type in front, such as "5 C has logged
  // out.".
  pushMessage: (text: string, type: number) =>
    void said.push(type === 0 ? text : `${type} ${text}`),
  // Only ids whose text is emptied are noted.
  setWidgetText: (text: string, id: number) => void (text === "" && cleared.push(id)),
};
/**
 * Only the first friendsCount entries count as friends.
 */
const names = () => state.friendsList.slice(0, state.friendsCount);

beforeEach(() => {
  state = newSocialState();
  sent = [];
  said = [];
  cleared = [];
});

describe("friends", () => {
  it("are added and deleted here and on the server", () => {
    addFriend(state, out, stages, bob);
    addFriend(state, out, stages, ann);
    expect(names()).toEqual(["Bob Smith", "Ann"]);
    // The 800 emptied texts come from both additions together.
    expect([cleared[0], cleared.at(-1), cleared.length]).toEqual([44001, 45000, 800]);
    expect(isFriendOrSelf(state, "BOB SMITH", null)).toBe(true);

    deleteFriend(state, out, bob);
    // Deleting somebody who is no longer listed sends nothing, so only one pair of deletion
    // packets is expected.
    deleteFriend(state, out, bob);
    expect(names()).toEqual(["Ann"]);
    expect(isFriendOrSelf(state, "Bob Smith", null)).toBe(false);
    // An addition sends its own packet before the command, a deletion sends it after.
    expect(sent).toEqual([
      [188, "bob_smith"],
      [COMMAND, "[FRI]Bob Smith"],
      [188, "ann"],
      [COMMAND, "[FRI]Ann"],
      [COMMAND, "[DFR]Bob Smith"],
      [215, "bob_smith"],
    ]);
  });

  it("can't be ignored, nor the ignored befriended", () => {
    addFriend(state, out, stages, ann);
    addIgnore(state, out, stages, bob);
    // Forgets the packets of the setup, so that the six refused calls below can be shown to send
    // none.
    sent = [];
    addFriend(state, out, stages, ann);
    addFriend(state, out, stages, bob);
    addIgnore(state, out, stages, bob);
    addIgnore(state, out, stages, ann);
    // The player's own name and the empty name 0 are refused without a word, which is why six
    // calls give four messages.
    addFriend(state, out, stages, nameToLong("traveller"));
    addFriend(state, out, stages, 0n);
    expect(sent).toEqual([]);
    expect(said).toEqual([
      "Ann is already on your friend list.",
      "Please remove Bob Smith from your ignore list first.",
      "Bob Smith is already on your ignore list.",
      "Please remove Ann from your friend list first.",
    ]);
  });

  it("are no more than two hundred", () => {
    for (let i = 0; i < MAX_FRIENDS; i++) applyFriendUpdate(state, stages, nameToLong(`a${i}`), 0);
    applyFriendUpdate(state, stages, bob, 12);
    // This name is already listed, yet the answer is that the list is full, so that check comes
    // first.
    addFriend(state, out, stages, nameToLong("a1"));
    expect(said).toEqual(["Your friendlist is full."]);
    expect(state.friendsCount).toBe(MAX_FRIENDS);
  });

  it("come and go as the server says, those on this world first", () => {
    const worlds = [0, 12, 10, 12];
    worlds.forEach((world, i) => {
      applyFriendUpdate(state, stages, nameToLong("abcd"[i]), world);
    });
    // The player's own world is 10 here, so C leads. B and D, on another world, keep their order,
    // and A is last because 0 means offline.
    expect(names()).toEqual(["C", "B", "D", "A"]);
    // Entries that are new to the list are not announced.
    expect(said).toEqual([]);
    // Four updates give three messages, as the repeated world 1 is silent. Worlds 0 and 1 are both
    // announced as logged out.
    for (const world of [0, 1, 1, 12]) applyFriendUpdate(state, stages, nameToLong("c"), world);
    // Within this test the name stands for a text and hides the packet writer.
    const out = "5 C has logged out.";
    expect(said).toEqual([out, out, "5 C has logged in."]);
    expect(names()).toEqual(["B", "D", "C", "A"]);
    // The last argument is the player's own world, so A on world 11 now comes first.
    applyFriendUpdate(state, stages, nameToLong("a"), 11, 11);
    expect(names()).toEqual(["A", "B", "D", "C"]);
  });
});

it("ignored players are let go in any order", () => {
  addIgnore(state, out, stages, ann);
  addIgnore(state, out, stages, bob);
  deleteIgnore(state, out, ann);
  // The second deletion finds nothing and must not lower the count again.
  deleteIgnore(state, out, ann);
  expect([isIgnored(state, ann), isIgnored(state, bob), state.ignoreCount]).toEqual([
    false,
    true,
    1,
  ]);
  expect(sent.at(-1)).toEqual([74, "ann"]);
});

describe("the lists' interfaces", () => {
  // Type 150 stands for entry 49 of the list, while 750 and 850 both lead to entry 149. The row
  // for an ignored player takes the name from the widget's own text.
  it.each([
    [150, ["Remove <col=ffffff>49", 792, "Message <col=ffffff>49", 639]],
    [750, ["Remove <col=ffffff>149", 792, "Message <col=ffffff>149", 639]],
    [850, ["Remove <col=ffffff>149", 792, "Message <col=ffffff>149", 639]],
    [401, ["Remove <col=ffffff>Bad Man", 322]],
    [203, null],
  ])("type %i offers %o", (contentType, expected) => {
    const rows: (string | number)[] = [];
    // Each friend is named after his index, so the menu text tells which entry was picked.
    const friendsList = Array.from({ length: MAX_FRIENDS }, (_, i) => String(i));
    const widget = { contentType, text: "Bad Man" };
    const isListed = buildFriendsListMenu(widget, { friendsList }, (...row) => rows.push(...row));
    expect(isListed ? rows : null).toEqual(expected);
  });

  it("ask for a name once the server is ready, and for a message to those who are there", () => {
    // The prompts work on the same lists as the updates below, since the state is shared and not
    // copied.
    const ui = { ...newUiRootState(), social: state };
    const { prompt, session, stack } = ui;
    session.inputTextType = 1;
    stack.inputDialogState = 1;
    // The click counts as handled although the prompt stays closed, because inputTextType is still
    // 1.
    expect(promptFriendsButton(ui, 201)).toBe(true);
    expect(prompt.showInput).toBe(false);
    session.inputTextType = 2;
    expect(promptFriendsButton(ui, 201)).toBe(false);
    // Asking for the name also ends the amount dialog that was open.
    expect([prompt.friendsListAction, stack.inputDialogState]).toEqual([1, 0]);

    applyFriendUpdate(state, stages, bob, 12);
    applyFriendUpdate(state, stages, ann, 0);
    messageFriend(ui, ann);
    // Ann is offline, so the earlier prompt is left as it was.
    expect(prompt.friendsListAction).toBe(PromptAction.ADD_FRIEND);
    messageFriend(ui, bob);
    expect(prompt).toMatchObject({
      showInput: true,
      promptInput: "",
      promptMessage: "Enter message to send to Bob Smith",
      friendsListAction: PromptAction.PRIVATE_MESSAGE,
      messageRecipient: bob,
    });
  });
});
