/*
 * Follows a chat message on its way into the history: the filter, the text shown in an open
 * dialog, the replacement of emoji and the shifting of older lines. It also checks the functions
 * that tidy typed text and the gate that decides whose public chat is heard. The history is a set
 * of parallel arrays with the newest entry at index 0.
 */
import { describe, expect, it } from "vitest";
import { newUiRootState } from "../../../src/app/uiRoot";
import { chatRanksFor } from "../../../src/ui/chat/chatRank";
import {
  CHAT_HISTORY,
  ChatType,
  pushMessage,
  substituteEmoji,
} from "../../../src/ui/chat/chatScrollback";
import { newChatViewState } from "../../../src/ui/chat/chatView";
import { EMOJI_DATA } from "../../../src/ui/chat/generated/emojiData";
import { publicChatReachesChatbox } from "../../../src/ui/chat/publicChat";
import { codecProcessText, processText } from "../../../src/ui/typing/chatFormat";

describe("a new line", () => {
  // A dialogId of -1 means that no dialog is open.
  function contextOf({ filters = false, dialogId = -1 } = {}) {
    const ui = newUiRootState();
    ui.chatModes.filterMessages = filters;
    ui.stack.dialogId = dialogId;
    const state = { isClickCleared: false };
    const context = {
      ui,
      chatView: newChatViewState(),
      clearClickMode() {
        state.isClickCleared = true;
      },
    };
    // Gathers what a message can alter besides the history, so that a test can show that nothing
    // or all of it has changed.
    const changes = () => [
      context.chatView.dialoguePrompt,
      state.isClickCleared,
      ui.stack.inputTaken,
    ];
    return { context, changes, messages: ui.chat.messages };
  }

  it("moves all older ones, and drops the oldest", () => {
    const { context } = contextOf();
    const ranks = chatRanksFor(2, 1);
    pushMessage(context, "first", ChatType.PUBLIC, "Bob", { ranks, title: "Sir" });
    for (let i = 2; i <= CHAT_HISTORY; i++) pushMessage(context, `${i}`, ChatType.GAME, "");
    // The arrays are shifted in place, so these variables also show the message pushed later.
    const { types, names, titles, messages, ranks: rankLists } = context.ui.chat;
    expect(messages[0]).toBe("500");
    // The last entry of each column must belong to the same message; a column that isn't shifted
    // with the others would mix up names and texts.
    const oldest = [types, names, titles, messages, rankLists].map((column) => column.at(-1));
    expect(oldest).toEqual([ChatType.PUBLIC, "Bob", "Sir", "first", ranks]);
    pushMessage(context, "501", ChatType.GAME, "");
    // The 501st message pushes out "first", which leaves "2" as the oldest.
    expect(messages.at(-1)).toBe("2");
    expect(messages).toHaveLength(CHAT_HISTORY);
  });

  it("changes nothing at all when it is filtered, whoever says it", () => {
    // A dialog is open, so a message that got past the filter would show in all three changes.
    const { context, changes, messages } = contextOf({ filters: true, dialogId: 5 });
    // The capitals show that the filter ignores case.
    pushMessage(context, "You MINE some copper ore.", ChatType.GAME, "");
    pushMessage(context, "dig and bury it", ChatType.PUBLIC, "Bob");
    expect(messages[0]).toBeNull();
    expect(changes()).toEqual([null, false, false]);
  });

  it("takes a dialog's place as it came", () => {
    const { context, changes, messages } = contextOf({ dialogId: 5 });
    pushMessage(context, "it is :fire:", ChatType.GAME, "");
    // The dialog gets the text as it was sent, while the history gets the emoji tag.
    expect(changes()).toEqual(["it is :fire:", true, true]);
    expect(messages[0]).toBe("it is <emi=fire>");
  });
});

describe("emoji", () => {
  // Names are found whatever their case, but the tag has the spelling of the emoji table, as "YES"
  // shows. Unknown names and empty pairs of colons are left as they are.
  it.each([
    [":fire: and :FIRE:", "<emi=fire> and <emi=fire>"],
    [":yes:", "<emi=YES>"],
    // The lone colon takes the next one for its partner.
    ["hi :) :fire:", "hi :) :fire:"],
    [":fire: : :fire:", "<emi=fire> : <emi=fire>"],
    ["::", "::"],
    [":unheard:", ":unheard:"],
  ])("%s becomes %s", (text, shown) => expect(substituteEmoji(text)).toBe(shown));

  it("can all be typed and told apart", () => {
    // Typed names are matched without regard to case, so two names that differ only in case would
    // count as one.
    const names = EMOJI_DATA.map(({ name }) => name.toLowerCase());
    expect(new Set(names).size).toBe(38);
    expect(names.filter((name) => !/^\w+$/.test(name))).toEqual([]);
  });
});

describe("tidied messages", () => {
  // Both functions start sentences with a capital, and processText also lowers capitals within
  // them. Colour tags are passed over, so the first letter behind one is raised. The codec's
  // variant turns "~", "<" and ">" into spaces, as well as the underscore.
  it.each([
    ["hello. how ARE you?fine", processText, "Hello. How are you?Fine"],
    ["__a", processText, "  A"],
    ["1st", processText, "1st"],
    ["<col=ff0000>red</col>", processText, "<col=ff0000>Red</col>"],
    ["<col=ff0000>!!</col>", processText, "<col=ff0000>!!</col>"],
    ["<trans=100>t", processText, "<Trans=100>t"],
    ["hi there! 1st ~", codecProcessText, "Hi there! 1St  "],
    ["a_<b>", codecProcessText, "A  b "],
  ])("%s", (text, tidy, tidied) => expect(tidy(text)).toBe(tidied));
});

it.each([
  ["an ignored player", { rights: 1 }, false],
  ["an ignored one with more rights", { rights: 2 }, true],
  ["somebody else", { name: "Cid", rights: 0 }, true],
  ["the player himself", { name: "Cid", isLocalPlayer: true }, false],
  ["somebody out of sight", { name: "Cid", visible: false }, false],
  ["somebody without a name", { name: null }, false],
])("public chat of %s", (_, changes, isHeard) => {
  // By default a visible stranger named Bob speaks, who is on the ignore list. Rights of 2 get
  // past that list, rights of 1 don't.
  const gate = { isLocalPlayer: false, name: "Bob", visible: true, rights: 0, ...changes };
  expect(publicChatReachesChatbox({ ...gate, isIgnored: (name) => name === "Bob" })).toBe(isHeard);
});
