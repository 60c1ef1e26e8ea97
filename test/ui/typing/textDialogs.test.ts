/*
 * Covers the dialogs and prompts in which a player types an amount, a name, a command or a
 * message, and what Enter makes of the text. A test picks a dialog by its state number or raises a
 * prompt, types through the shared typist, and compares the text kept and the packets sent. The
 * typist's log is emptied by each reading, so a later check sees just the newer packets. Skill
 * goals and the trading post's search are tested through their own functions.
 */
import { describe, expect, test } from "vitest";
import { nameToLong } from "../../../src/io/base37";
import { ChatType } from "../../../src/ui/chat/chatScrollback";
import { experienceGoal, levelGoal } from "../../../src/ui/player/skillGoals";
import { askForButtonText, PromptAction, raisePrompt } from "../../../src/ui/state/chatPrompt";
import { followTradingPost } from "../../../src/ui/typing/textDialogs";
import { long, newTypist } from "./typist";

const AMOUNT_REPLY = 208;
const POUCH_WITHDRAW = 7;
const CLAN_JOIN = 60;
const COMMAND = 103;
const CHAT_MODES = 95;

function asked(dialog: number, providingLong = false) {
  const typist = newTypist();
  typist.ui.stack.inputDialogState = dialog;
  typist.ui.prompt.providingLong = providingLong;
  return typist;
}

describe("an amount", () => {
  // Keys are judged as they arrive. The k is refused after 2147001 but accepted after 2147000, and
  // b after 3 would pass the 32-bit limit of 2147483647. A t counts for 64 bits alone. A digit
  // after a suffix empties the text, unless Backspace has removed the suffix first, and so does a
  // number beyond 64 bits.
  test.each([
    ["0500", false, "500"],
    ["12345678901", false, "1234567890"],
    ["2147000k", false, "2147000k"],
    ["2147001k", false, "2147001"],
    ["2147483648k", false, "2147483647"],
    ["3b", false, "3"],
    ["5t", false, "5"],
    ["5kk", false, "5k"],
    ["5k5", false, ""],
    ["5k\b5", false, "55"],
    ["9999999999k", true, "9999999999k"],
    ["9999999999999999999", true, ""],
    ["x-1", false, "1"],
  ])("typed as %j (64 bits: %s) reads %j", (keys, isLong, text) => {
    const { type, ui } = asked(1, isLong);
    type(keys);
    expect(ui.prompt.amountOrNameInput).toBe(text);
  });

  test.each([
    ["2b", false, 2_000_000_000n],
    ["9999999999", false, 2_147_483_647n],
    ["5t", true, 5_000_000_000_000n],
  ])("%j (64 bits: %s) goes to the server, and closes the dialog", (keys, isLong, amount) => {
    const { sent, type, ui } = asked(1, isLong);
    ui.prompt.inputTitle = "How many?";
    type(`${keys}\n`);
    // The first byte tells the width. A 32-bit amount fills the upper four of the eight bytes that
    // follow and leaves the lower four zero, hence the shift by 32.
    const body = isLong ? `\x01${long(amount)}` : `\x00${long(amount << 32n)}`;
    expect(sent()).toEqual([[AMOUNT_REPLY, body]]);
    expect(ui.stack.inputDialogState).toBe(0);
    expect(ui.prompt).toMatchObject({ inputTitle: "", savedInt: String(amount) });
  });

  test("that is too much is asked for again", () => {
    const { sent, type, ui } = asked(1, true);
    // 9,999,999,999 billion is about 10^19, above the signed 64-bit limit of about 9.2 * 10^18.
    // The dialog empties and stays open, and a second Enter on the empty text closes it without a
    // packet.
    type("9999999999b\n");
    expect(ui.prompt.amountOrNameInput).toBe("");
    expect(ui.stack.inputDialogState).toBe(1);
    type("\n");
    expect(ui.stack.inputDialogState).toBe(0);
    expect(sent()).toEqual([]);
  });

  test("of money comes out of the pouch", () => {
    const { sentBytes, type, ui } = asked(1);
    ui.interfaceButtonAction = 557;
    ui.withdrawingMoneyFromPouch = true;
    type("1k\n");
    // 1k is 1000, or 3 * 256 + 232, in four bytes with the highest first. The pouch's packet
    // replaces the usual amount reply.
    expect(sentBytes()).toEqual([[POUCH_WITHDRAW, 0, 0, 3, 232]]);
    expect(ui).toMatchObject({ withdrawingMoneyFromPouch: false, interfaceButtonAction: 557 });
    expect(ui.stack.inputDialogState).toBe(0);
  });

  test("that is a PIN is sent, and kept nowhere", () => {
    const { sentBytes, type, ui } = asked(1);
    // The title is what sets this dialog apart from an ordinary amount. The reply still carries
    // 1234 as 4 * 256 + 210, but savedInt stays empty.
    ui.prompt.inputTitle = "Enter your bank PIN";
    type("1234\n");
    expect(sentBytes()).toEqual([[AMOUNT_REPLY, 0, 0, 0, 4, 210, 0, 0, 0, 0]]);
    expect(ui.prompt).toMatchObject({ savedInt: "", amountOrNameInput: "" });
  });
});

test("a name joins its clan chat; none joins nothing", () => {
  const { sent, type, ui } = asked(2);
  type("\n");
  expect(ui.stack.inputDialogState).toBe(0);
  ui.stack.inputDialogState = 2;
  type("The Guild\n");
  // The log was not read after the empty Enter, so this single packet also proves that the empty
  // name sent none.
  expect(sent()).toEqual([[CLAN_JOIN, "The Guild\n"]]);
});

// Command 1 keeps one letter and command 2 twelve characters, so "Bob Smith the Third" ends at
// "th". An empty name or command 3 sends nothing, yet the dialog closes.
test.each([
  [1, "ab\n", [[COMMAND, "hangmana\n"]]],
  [2, "Bob Smith the Third\n", [[COMMAND, "popE158Bob Smith th\n"]]],
  [2, "\n", []],
  [3, "a\n", []],
])("command %d is completed with %j", (command, keys, packets) => {
  const { sent, type, ui } = asked(5);
  ui.prompt.playerCommand = command;
  type(keys);
  expect(sent()).toEqual(packets);
  expect(ui.stack.inputDialogState).toBe(0);
});

describe("the prompt", () => {
  function prompted(action: number, caption = "?") {
    const typist = newTypist();
    raisePrompt(typist.ui, action, caption);
    return typist;
  }

  test("takes eighty characters; the name of a clan only letters, digits and spaces", () => {
    const { type, ui } = prompted(PromptAction.JOIN_CLAN, "Enter a name for the clan chat:");
    type("a-b");
    expect(ui.prompt.promptInput).toBe("ab");
    // The caption decides what is allowed, not the action: once it changes, the hyphen is
    // accepted. The third Backspace meets an empty text and does no harm, and 3 + 77 characters
    // make up the eighty.
    ui.prompt.promptMessage = "?";
    type(`\b\b\ba-b${"x".repeat(80)}`);
    expect(ui.prompt.promptInput).toBe(`a-b${"x".repeat(77)}`);
  });

  test("sends a private message, and lets friends answer it", () => {
    const { said, sent, type, ui } = prompted(PromptAction.PRIVATE_MESSAGE);
    const bob = nameToLong("bob_smith");
    ui.prompt.messageRecipient = bob;
    ui.chatModes.privateChatMode = 2;
    type("HI bob. how_are you?\n");
    // Capitals are set anew at the start of each sentence and the underscore turns into a space,
    // both in the packet and in the player's own chat box.
    const text = "Hi bob. How are you?";
    expect(sent()).toEqual([
      [126, `${long(bob)}${text}\n`],
      [CHAT_MODES, "\x00\x01\x00"],
    ]);
    expect(said).toEqual([[text, ChatType.PRIVATE_SENT, "Bob Smith"]]);
    expect(ui.prompt.showInput).toBe(false);
  });

  test("adds and deletes friends and ignored players", () => {
    const { sent, type, ui } = newTypist();
    // Order matters, since each deletion needs the Bob that the step before it added. Every action
    // gets an empty Enter first, and the private message gets nothing else.
    for (const action of [
      PromptAction.ADD_FRIEND,
      PromptAction.DELETE_FRIEND,
      PromptAction.ADD_IGNORE,
      PromptAction.DELETE_IGNORE,
      PromptAction.PRIVATE_MESSAGE,
    ]) {
      raisePrompt(ui, action, "?");
      type("\n");
      raisePrompt(ui, action, "?");
      if (action !== PromptAction.PRIVATE_MESSAGE) type("Bob\n");
    }
    const opcodes = sent().map(([opcode]) => opcode);
    expect(opcodes).toEqual([188, COMMAND, COMMAND, 215, 133, 74]);
  });

  test("gives a button its text, which is no friend's name then", () => {
    const { sent, type, ui } = prompted(PromptAction.ADD_FRIEND);
    // A waiting button takes precedence over the prompt's action, so the text becomes a command
    // and the friend list stays empty. It is set after raisePrompt, which starts a new question.
    ui.interfaceButtonAction = 6651;
    type("milk\n");
    expect(sent()).toEqual([[COMMAND, "notemilk\n"]]);
    expect(ui.social.friendsCount).toBe(0);
  });
});

test("a clan's buttons ask for a name, which no later question gives them", () => {
  const { sent, type, ui } = newTypist();
  askForButtonText(ui, 6199);
  type("La-rks\n");
  expect(sent()).toEqual([[103, "[CN] Larks\n"]]);
  askForButtonText(ui, 6200);
  // Raising another prompt must detach the text from button 6200, or Bob would go out as a clan
  // command.
  raisePrompt(ui, PromptAction.ADD_FRIEND, "");
  type("Bob\n");
  expect(JSON.stringify(sent())).not.toContain("[NC]");
});

describe("a goal", () => {
  function goalOf(set: typeof levelGoal, text: string) {
    const { ui } = newTypist();
    const { goals, skills } = ui;
    goals.selectedSkillId = 3;
    // 1154 experience belongs to level 10 here, so a goal has to lie above both to be set;
    // otherwise the result is null.
    skills.currentExp[3] = 1154;
    skills.maximumLevels[3] = 10;
    set(goals, skills, text);
    return goals.goalData[3]?.[1] ?? null;
  }

  test.each([
    ["120", 13_034_432],
    ["11", 1359],
    ["10", null],
    ["x", null],
  ])("for the level %j lies at %j", (text, target) => expect(goalOf(levelGoal, text)).toBe(target));

  // Suffixes work in either case. 2b is lowered to the cap of one billion, while 3b, a fraction
  // and the experience already reached set no goal.
  test.each([
    ["15K", 15_000],
    ["2b", 1_000_000_000],
    ["3b", null],
    ["1.5m", null],
    ["1154", null],
  ])("for the experience %j lies at %j", (text, target) =>
    expect(goalOf(experienceGoal, text)).toBe(target),
  );
});

test("the trading post's search comes with a click there, waits for amounts, and leaves buttons their own questions", () => {
  const { type, ui } = newTypist();
  const { stack } = ui;
  const dialogAfter = (change: () => void) => {
    change();
    followTradingPost(ui);
    return stack.inputDialogState;
  };
  const open = () => {
    stack.openInterfaceId = 24600;
  };
  const click = () => {
    ui.buttonClicked = true;
  };
  // Opening the interface is not enough; the click brings up dialog 3.
  expect([open, click].map(dialogAfter)).toEqual([0, 3]);
  type("axe");
  expect(ui.prompt.amountOrNameInput).toBe("axe");
  expect(dialogAfter(() => Object.assign(stack, { inputDialogState: 1 }))).toBe(1);
  // An amount dialog holds the search back, and once its Enter closes it, the search returns
  // without a new click. Enter in the search itself closes it until the next click.
  expect(dialogAfter(() => type("5\n"))).toBe(3);
  expect(dialogAfter(() => type("\n"))).toBe(0);
  expect(dialogAfter(click)).toBe(3);
  expect(dialogAfter(() => Object.assign(stack, { openInterfaceId: -1 }))).toBe(0);
  open();
  // With a button's own question pending, the click must not open the search over it.
  ui.interfaceButtonAction = 1557;
  expect(dialogAfter(click)).toBe(0);
});
