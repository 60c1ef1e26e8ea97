/*
 * Checks the chat box from the choice of lines to their drawing, their menus and the clicks on
 * them, then the prompts that replace the lines and the private messages split off over the 3D
 * view. The tests push messages into a state made by chatBox, draw it with fonts that note each
 * text with its position, and compare those notes. Menus are asked at the positions just drawn, so
 * drawing and hit testing must agree.
 */
import { describe, expect, it } from "vitest";
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";
import { chatLineAt, isOnQuestion, isQuickChatShown } from "../../../src/ui/chat/chatArea";
import { chatLineVisible } from "../../../src/ui/chat/chatChannels";
import { buildChatAreaMenu, buildSplitPrivateChatMenu } from "../../../src/ui/chat/chatMenu";
import { ChatType } from "../../../src/ui/chat/chatScrollback";
import { drawSplitPrivateChat } from "../../../src/ui/chat/splitPrivateChat";
import { Menu } from "../../../src/ui/menu/menu";
import { InputDialog } from "../../../src/ui/state/prompts";
import { World } from "../../../src/world/World";
import { chatBox, drawTexts, FRIEND, pushLine } from "../chatBox";
import { ADVANCE, NotingFont } from "../widgetDrawing";

/** The top of the fixed layout's chat box. */
const TOP = 338;

describe("the chat's lines", () => {
  const ALL_TYPES = Object.values(ChatType);
  // Gives the types whose lines are visible, in the order of ALL_TYPES, so the expected lists must
  // keep that order too. The default name, Bob, is a stranger.
  const shown = (changes: Parameters<typeof chatBox>[0], name = "Bob") =>
    ALL_TYPES.filter((type) => chatLineVisible(type, name, chatBox(changes)));
  const strict = { publicChatMode: 1, privateChatMode: 1, tradeMode: 1 };
  // Unlike strict, this also shuts out the private types 5 and 6 and the duel types 8, 111 and
  // 137. Type 7 stays visible under both.
  const closed = { ...strict, privateChatMode: 2, duelMode: 2 };

  // Splitting hides types 3, 5, 6 and 7 from the view of everything, but the private view itself
  // loses only type 5.
  it.each([
    ["everything", {}, ALL_TYPES],
    ["the game's", { chatTypeView: 5 }, [0]],
    ["public", { chatTypeView: 1 }, [1, 2]],
    ["private", { chatTypeView: 2 }, [3, 5, 6, 7]],
    ["private, though they are split", { chatTypeView: 2, isSplit: true }, [3, 6, 7]],
    ["all but split ones", { isSplit: true }, [0, 1, 2, 4, 8, 9, 16, 111, 137]],
    ["trade", { chatTypeView: 3 }, [4, 9]],
    ["duels", { chatTypeView: 6 }, [8, 111, 137]],
    ["duels, chosen in the menu", { chatTypeView: 4 }, [8, 111, 137]],
    ["clan", { chatTypeView: 11 }, [16]],
    ["what strangers may say", { modes: strict }, [0, 1, 5, 6, 7, 8, 9, 16, 111, 137]],
    ["what nobody can close", { modes: closed }, [0, 1, 7, 9, 16]],
  ])("%s", (_, changes, types) => expect(shown(changes)).toEqual(types));

  it("of friends pass where strangers' don't", () => {
    expect(shown({ modes: strict }, FRIEND)).toEqual(ALL_TYPES);
  });
});

describe("the chat box", () => {
  it("shows every line somewhere between the newest and the oldest, and its menu knows them", () => {
    const state = chatBox();
    const count = 20;
    // The clan lines stand between the players' lines, so a menu that is one line off would not
    // name the expected player.
    for (let i = 1; i <= count; i++) {
      pushLine(state, ChatType.CLAN, "Cid", "between");
      pushLine(state, ChatType.PUBLIC, `Player${i}`, "hello");
    }
    // The first drawing sets chatContentHeight, which the loop below needs for its end.
    drawTexts(state);
    const { scroll } = state;
    const seen = new Set<string>();
    const menu = new Menu();
    const social = { menu, ui: state.ui, world: new World(), isFriendOrSelf: () => false };
    // The step of 31 is no multiple of the 14 pixels between lines, so the lines are met at
    // changing offsets. It is also much shorter than the box, so no line is jumped over.
    for (scroll.chatScroll = 0; scroll.chatScroll <= scroll.chatContentHeight - 110; ) {
      for (const [name, , baseline] of drawTexts(state).lines) {
        // The middle of a line that lies in the box as a whole.
        const y = baseline - 4 - TOP;
        // Lines cut off by an edge are left out, since the point tested might lie outside the box.
        if (!name.startsWith("Player") || y < 12 || y > 116) continue;
        seen.add(name);
        menu.reset();
        buildChatAreaMenu(social, state, y);
        expect(menu.actions[1]).toBe(`Add ignore <col=ffffff>${name}`);
      }
      scroll.chatScroll += 31;
    }
    // Without this count the loop could pass by never meeting a name.
    expect(seen.size).toBe(count);
  });

  it("keeps a question that is clicked itself", () => {
    const state = chatBox();
    const isAnswering = (clickX: number, clickY: number) =>
      isOnQuestion(state, state.ui, { clickX, clickY });
    expect(isAnswering(260, 400)).toBe(false);
    state.ui.stack.inputDialogState = InputDialog.AMOUNT;
    // The box starts at 338, so a click at 337 is just above it.
    expect([isAnswering(260, 400), isAnswering(260, 337)]).toEqual([true, false]);
    // The item search is an input dialog too, but has no question to click on.
    state.ui.stack.inputDialogState = InputDialog.ITEM_SEARCH;
    expect(isAnswering(260, 400)).toBe(false);
    // An interface that fills the screen covers the question.
    Object.assign(state.ui.stack, {
      inputDialogState: InputDialog.AMOUNT,
      fullscreenInterfaceId: 5,
    });
    expect(isAnswering(260, 400)).toBe(false);
  });

  it("fills its pane, and ends with the line that the player types", () => {
    const state = chatBox();
    for (let i = 0; i < 9; i++) pushLine(state, ChatType.GAME, "", `line ${i}`);
    const { lines } = drawTexts(state);
    const rows = lines.map(([text, , y]) => [text, y - TOP]);
    expect(rows.slice(0, 8)).toEqual(
      [8, 7, 6, 5, 4, 3, 2, 1].map((i) => [`line ${i}`, 6 + 14 * i]),
    );
    expect(rows.slice(-3)).toEqual([
      ["Me", 133],
      [": ", 133],
      ["hi*", 133],
    ]);
    // Nine lines of 14 pixels and 12 more make 138.
    expect(state.scroll.chatContentHeight).toBe(138);
    // What is left of the ninth line isn't drawn, and answers no click.
    expect([121, 11, 10, 8].map((y) => chatLineAt(state, y))).toEqual([0, 7, -1, -1]);
  });

  it.each([
    ["Sir ", ["Sir ", "Bob", ":", "hello"]],
    [" the Brave##4", ["Bob", " the Brave", ":", "hello"]],
  ])("puts the title %o where it belongs", (title, texts) => {
    const state = chatBox();
    pushLine(state, ChatType.PUBLIC, "@glo12@Bob", "hello", title);
    const { lines } = drawTexts(state);
    expect(lines.slice(0, 4).map(([text]) => text)).toEqual(texts);
    const xs = lines.slice(0, 4).map(([, x]) => x);
    // The copy matters, as sort works in place and would otherwise compare the array with itself.
    // The comparator is needed because the default order is that of strings.
    expect(xs).toEqual([...xs].sort((a, b) => a - b));
  });

  it("says whose messages get through", () => {
    // A trade mode of 99 has no label, so "Trade" is followed directly by "Duel".
    const modes = {
      gameChatMode: 4,
      publicChatMode: 3,
      duelMode: 2,
      tradeMode: 99,
    };
    const labels = drawTexts(chatBox({ modes })).strip.map(([text]) => text);
    expect(labels.join()).toBe(
      "Report Abuse,All,Game,Filtered,Public,Filter,Private,On,Clan,All,Trade,Duel,Off",
    );
  });
});

it("keeps the end of a long line and the cursor inside the box while it is typed", () => {
  const state = chatBox();
  state.chatView.inputString = `${"a".repeat(40)}${"b".repeat(40)}`;
  // The fallback lets the next check fail with a readable message if nothing was drawn.
  const [text, x] = drawTexts(state).lines.at(-1) ?? ["", 0];
  expect(text).toMatch(/^a+b{40}\*$/);
  const end = x + text.length * ADVANCE;
  expect(end).toBeLessThanOrEqual(509);
  // Together with the limit of 509, this says that not one more character would have fitted, so no
  // more of the start is cut than needed.
  expect(end).toBeGreaterThan(509 - ADVANCE);
});

describe("in place of the lines", () => {
  const typed = { amountOrNameInput: "1234" };
  // Each row gives the dialog state, the answers put into the prompt, the dialogue text and the
  // expected texts. In a PIN the four digits become stars and the fifth star is the cursor. A
  // private message wins over both the amount dialog and the news. A typed "<" is escaped, so that
  // it can't start a tag. Of the long answer 19 + 60 characters and the cursor are left.
  it.each([
    ["an amount", 1, typed, null, ["Enter amount:", "1234*"]],
    ["a titled amount", 1, { ...typed, inputTitle: "How many?" }, null, ["How many?", "1234*"]],
    ["a PIN", 1, { ...typed, inputTitle: "Enter your PIN" }, null, ["Enter your PIN", "*****"]],
    ["a name", 2, typed, null, ["Enter name:", "1234*"]],
    ["a command", 5, { ...typed, playerCommand: 1 }, null, ["Enter character", "1234*"]],
    [
      "a private message",
      1,
      { showInput: true, promptMessage: "To Bob", promptInput: "hey" },
      "news",
      ["To Bob", "hey*"],
    ],
    ["the game's news", 0, {}, "news", ["news", "Click to continue"]],
    ["a typed tag", 2, { amountOrNameInput: "a<b>" }, null, ["Enter name:", "a<lt>b>*"]],
    [
      "the end of a long answer",
      2,
      { amountOrNameInput: `${"a".repeat(40)}${"b".repeat(60)}` },
      null,
      ["Enter name:", `${"a".repeat(19)}${"b".repeat(60)}*`],
    ],
  ])("%s", (_, inputDialogState, answers, dialoguePrompt, texts) => {
    const state = chatBox();
    state.chatView.dialoguePrompt = dialoguePrompt;
    state.ui.stack.inputDialogState = inputDialogState;
    // A dialogue interface and a chat line are present in each case, and neither may be drawn
    // beside the prompt.
    state.ui.stack.backDialogId = 77;
    Object.assign(state.ui.prompt, answers);
    pushLine(state, ChatType.PUBLIC, "Bob", "hidden");
    const drawn = drawTexts(state);
    expect([drawn.prompt, drawn.lines, drawn.interfaces]).toEqual([texts, [], []]);
  });

  it("a dialogue, which a closed box shows too", () => {
    const state = chatBox();
    state.panels.showChat = false;
    expect(drawTexts(state).lines).toEqual([]);
    state.ui.stack.backDialogId = 77;
    // The dialogue is placed 20 pixels below the top of the box.
    expect(drawTexts(state).interfaces).toEqual([[77, 21, 358]]);
  });

  it("ready-made lines, which answer no click meant for a dialogue over them", () => {
    const { chatView, ui } = chatBox();
    chatView.quickChat.open = true;
    expect(isQuickChatShown(ui, chatView)).toBe(true);
    ui.stack.backDialogId = 77;
    expect(isQuickChatShown(ui, chatView)).toBe(false);
  });
});

describe("private messages over the 3D view", () => {
  // The game's lines between the private ones must not use up any of the places. With
  // updateMinutes above 0, the server's news is shown as well.
  const split = (updateMinutes = 0) => {
    const state = { ...chatBox({ isSplit: true }), updateMinutes, broadcastMinutes: 0 };
    for (let i = 1; i <= 4; i++) {
      pushLine(state, ChatType.PRIVATE, `Player${i}`, "hello");
      pushLine(state, ChatType.GAME, "", "between");
    }
    pushLine(state, ChatType.FRIEND_STATUS, "", "Ann has logged in.");
    pushLine(state, ChatType.PRIVATE_SENT, FRIEND, "hi");
    return state;
  };
  const texts = (state: ReturnType<typeof split>) => {
    const font = new NotingFont();
    const noRanks = { forRights: () => null, fromStore: () => null };
    drawSplitPrivateChat(new Raster2D(765, 503), font, noRanks, state);
    // "From" is noted as a text of its own before a received message, so it is dropped to leave
    // one entry for each line.
    return font.lines.filter(([text]) => text !== "From");
  };

  it("are the latest five, or four above the server's news", () => {
    const lines = texts(split());
    expect(lines.map(([text]) => text)).toEqual([
      "To Ann: hi",
      "Ann has logged in.",
      "Player4: hello",
      "Player3: hello",
      "Player2: hello",
    ]);
    expect(lines.map(([, , y]) => y)).toEqual([328, 315, 302, 289, 276]);
    // The news takes the lowest place, 328, so the messages start one line of 13 pixels higher and
    // the oldest gives way.
    expect(texts(split(3)).map(([, , y]) => y)).toEqual([315, 302, 289, 276]);
  });

  it("have menus of their own", () => {
    const state = split();
    const menu = new Menu();
    // Nobody counts as a friend here, so the rows missing below are due to the kind of line, not
    // to Ann being a friend.
    const social = { menu, ui: state.ui, world: new World(), isFriendOrSelf: () => false };
    state.ui.session.rights = 1;
    for (const [text, x, y] of texts(state)) {
      menu.reset();
      // The point lies a little right of and above the noted position, which puts it on the text.
      buildSplitPrivateChatMenu(social, state, new NotingFont(), { x: x + 5, y: y - 3 });
      const [name] = text.split(":");
      // Sent messages and login notices get no rows; only what another player said does.
      const rows = name.startsWith("Player") ? ["Report abuse", "Add ignore", "Add friend"] : [];
      expect(menu.actions.slice(1, menu.count)).toEqual(
        rows.map((row) => `${row} <col=ffffff>${name}`),
      );
    }
  });
});
