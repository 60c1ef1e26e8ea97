/*
 * Types whole strings into the chat line and checks what reaches the server, the chat box and the
 * speaker. Each test gets a new typist, whose `type` takes control characters as keys: \b deletes,
 * \n is Enter and \t is Tab. `said` collects lines of the chat box and `sent` the packets, which
 * shows when a line goes to one but not the other.
 */
import { describe, expect, test } from "vitest";
import { nameToLong } from "../../../src/io/base37";
import { ChatType } from "../../../src/ui/chat/chatScrollback";
import { optimizeTextChat } from "../../../src/ui/typing/publicSpeech";
import { pushLine } from "../chatBox";
import { newTypist } from "./typist";

const PUBLIC = 4;
const CLAN = 5;
const COMMAND = 103;
const CHAT_MODES = 95;

test("the line takes eighty characters, and only those that others can read", () => {
  const { chatView, type } = newTypist();
  // The first \b meets an empty line and does nothing. Of the characters up to the next \b only a,
  // | and z are taken; two deletions leave "a", and then b follows.
  type("\ba{|}~äz\b\bb");
  expect(chatView.inputString).toBe("ab");
  // Two characters and 77 more make 79, so | is the eightieth and y no longer fits.
  type(`${"x".repeat(77)}|y`);
  expect(chatView.inputString).toBe(`ab${"x".repeat(77)}|`);
});

test("the keys that quick chat names choose its rows, and others are typed over it", () => {
  const { chatView, said, type } = newTypist();
  const open = () => {
    chatView.quickChat.open = true;
  };
  open();
  type("gh2");
  expect([said.at(-1)?.[0], chatView.inputString, chatView.quickChat.open]).toEqual([
    "Hey!",
    "",
    false,
  ]);
  // Choosing a phrase closes quick chat, so it has to be opened again for each case.
  open();
  type("\n");
  expect(said.at(-1)?.[0]).toBe("I'm muted and i can only use quick chat.");
  open();
  type("w");
  expect([chatView.inputString, chatView.quickChat.open]).toEqual(["w", false]);
});

describe("Enter", () => {
  test("says the line to everybody near", () => {
    const { chatView, said, sent, speaker, type } = newTypist();
    // Enter on the empty line sends nothing. The prefixes are read in either case, and in the
    // packet the effect, 2, comes before the colour, 1.
    type("\nRED:wave2:hello  THERE\n");
    expect(sent()).toEqual([[PUBLIC, "\x02\x01Hello there\n"]]);
    expect(speaker).toMatchObject({
      chatText: "Hello there",
      chatColour: 1,
      chatEffect: 2,
      chatTicks: 150,
    });
    expect(said).toEqual([["Hello there", ChatType.PUBLIC, "Me"]]);
    expect(chatView.inputString).toBe("");
  });

  test("shows what is no markup as it was typed", () => {
    const { said, sent, speaker, type } = newTypist();
    type("i <3 you\n");
    expect(sent()).toEqual([[PUBLIC, "\x00\x00I <3 you\n"]]);
    // The server gets the plain "<", while the texts shown here carry it as <lt> so that it isn't
    // read as markup.
    expect([speaker.chatText, said[0][0]]).toEqual(["I <lt>3 you", "I <lt>3 you"]);
  });

  // A colour counts only before the effect, so "red:" after "wave:" stays in the text. "::"
  // followed by a bracket is ordinary speech, and a slash or "::" is cut off before sending.
  test.each([
    ["wave:red:hi", PUBLIC, "\x01\x00Red:hi\n"],
    ["::[x]", PUBLIC, "\x00\x00::[x]\n"],
    ["/Hi you", CLAN, "Hi you\n"],
    ["::Yell hi", COMMAND, "Yell hi\n"],
    ["  ::Vote", COMMAND, "Vote\n"],
    ["::CLS", COMMAND, "CLS\n"],
    ["::drawdist 50", COMMAND, "drawdist 50\n"],
  ])("sends %j as packet %d", (line, opcode, body) => {
    const { said, sent, type } = newTypist();
    type(`${line}\n`);
    expect(sent()).toEqual([[opcode, body]]);
    // Clan lines and commands add nothing to the chat box here; only public speech is shown at
    // once.
    expect(said).toHaveLength(opcode === PUBLIC ? 1 : 0);
  });

  test("keeps the client's own commands from the server", () => {
    const { context, sent, type, ui } = newTypist();
    // The same "::drawdist 50" goes to the server when these rights aren't set, as in the table
    // above.
    ui.session.rights = 1;
    pushLine(context, ChatType.GAME, "", "old");
    const told: string[][] = [];
    Object.assign(context, { onUnsupported: (...command: string[]) => told.push(command) });
    type("::Info\n::findhmi 5\n::FPS\n::drawdist 50\n");
    expect(told.at(-1)).toEqual(["setDrawDistance", "drawdist 50"]);
    // The line pushed first is still the newest, so these commands printed nothing.
    expect(ui.chat.messages[0]).toBe("old");
    type("::cls\n");
    expect(ui.chat.messages[0]).toBeNull();
    expect(sent()).toEqual([]);
  });

  test("hides a component by its number", () => {
    const { addWidget, sent, type } = newTypist();
    const widget = addWidget(52);
    type("opacity 52\n");
    // The component is hidden by its type, and the line is said aloud all the same because it has
    // no "::".
    expect(widget.type).toBe(-1);
    expect(sent()).toEqual([[PUBLIC, "\x00\x00Opacity 52\n"]]);
  });

  test("ends the player's silence", () => {
    const { sentBytes, type, ui } = newTypist();
    ui.chatModes.publicChatMode = 2;
    type("a\nb\n");
    // Two lines are said but only the first sends the modes, as the player is no longer silent at
    // the second.
    expect(sentBytes().filter(([opcode]) => opcode === CHAT_MODES)).toEqual([
      [CHAT_MODES, 3, 0, 0],
    ]);
  });
});

// A capital follows a full stop, question mark or exclamation mark, even with no space between. A
// digit in that place uses it up, so "3 PEARS" becomes "3 pears".
test.each([
  ["  HELLO  there.  how ARE you?fine!! ok ", "Hello there. How are you?Fine!! Ok"],
  ["5 apples. 3 PEARS", "5 apples. 3 pears"],
  ["...and", "...And"],
  ["", ""],
])("%j is said as %j", (typed, text) => expect(optimizeTextChat(typed)).toBe(text));

test("an interface can have the keyboard, until Enter gives it back", () => {
  const { buttons, chatView, clock, sent, type, ui } = newTypist();
  type("hi");
  ui.stack.disableChatting = true;
  for (const key of "a7hg") {
    // The clock moves on before each of these keys but not before the "a" after the loop, and that
    // last one presses no button.
    clock.now += 100;
    type(key);
  }
  type("a");
  expect(buttons).toEqual([140010, 140023, 140016]);
  expect(chatView.inputString).toBe("hi");
  // Enter hands the keyboard back, and one packet goes out.
  type("\n");
  expect(sent()).toHaveLength(1);
});

describe("Tab", () => {
  test("answers the newest private message", () => {
    const { context, type, ui } = newTypist();
    pushLine(context, ChatType.PRIVATE, "Ann", "old");
    pushLine(context, ChatType.PRIVATE, "Bob Smith", "hello");
    // The newest line of all is a game message, which Tab must pass over to reach Bob Smith, and
    // Ann's older message must not win.
    pushLine(context, ChatType.GAME, "", "news");
    type("\t");
    expect(ui.prompt).toMatchObject({
      showInput: true,
      promptMessage: "Enter message to send to Bob Smith",
      messageRecipient: nameToLong("bob_smith"),
    });
  });

  test("keeps what is typed right after it from everybody else", () => {
    const { context, pass, said, type } = newTypist();
    pushLine(context, ChatType.PRIVATE, "Ann", "hello");
    // Everything is typed in one go, before the prompt has been answered. The first pass delivers
    // only the private reply; the public line waits for the second, so the two can't be mixed up.
    type("\tmy secret\naloud\n");
    pass();
    expect(said).toEqual([["My secret", ChatType.PRIVATE_SENT, "Ann"]]);
    pass();
    expect(said.slice(1)).toEqual([["Aloud", ChatType.PUBLIC, "Me"]]);
  });

  test("looks no further back than a hundred lines", () => {
    const { context, said, type, ui } = newTypist();
    pushLine(context, ChatType.PRIVATE, "Ann", "old");
    // A hundred newer lines push Ann's message just out of reach, so no prompt opens and a single
    // line is said instead.
    for (let line = 0; line < 100; line++) pushLine(context, ChatType.GAME, "", "news");
    type("\t");
    expect(ui.prompt.showInput).toBe(false);
    expect(said).toHaveLength(1);
  });
});
