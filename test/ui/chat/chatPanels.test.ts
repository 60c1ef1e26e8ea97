/*
 * Drives the panels that open in the chat area: the emoji list, the item search and the quick
 * chat. Each is drawn at the same origin with noting fonts and clicked at fixed pixel rows, and
 * the tests compare the texts drawn with what the click adds, selects or says.
 */
import { describe, expect, test } from "vitest";
import { newUiRootState } from "../../../src/app/uiRoot";
import { Raster2D } from "../../../src/rendering/pixels/Raster2D";
import { newChatPaneScroll } from "../../../src/ui/chat/chatScrollbar";
import {
  drawEmojiPanel,
  type EmojiPanelContext,
  hasEmojiCheck,
  newEmojiPanelState,
} from "../../../src/ui/chat/emojiPanel";
import {
  CHAT_PANEL_CLOSE,
  displayQuickChat,
  newQuickChatSelectionState,
  processQuickChatArea,
} from "../../../src/ui/chat/quickChat";
import { Menu } from "../../../src/ui/menu/menu";
import { itemSearch, newItemSearchResults } from "../../../src/ui/typing/itemSearch";
import {
  buildItemSearchMenu,
  buildSearchCloseMenu,
  displayItemSearch,
} from "../../../src/ui/typing/itemSearchPanel";
import { mouseAt } from "../mouse";
import { NotingFont, notingFonts } from "../widgetDrawing";

const ORIGIN = { x: 1, y: 338 };
const raster = () => new Raster2D(765, 503);

describe("the list of emoji", () => {
  // What counts is the text after the last colon, in lower case and without the exclamation mark.
  // Nothing is looked for when that text is empty, ends in a space or is a number, as in a time of
  // day.
  test.each([
    ["hi", null],
    [":", null],
    ["a :FI", "fi"],
    [":fire!", "fire"],
    [":fire:", null],
    [":fire ", null],
    [":fire:DA", "da"],
    ["at 12:30", null],
  ])("for %j looks for %j", (input, name) => {
    const state = newEmojiPanelState();
    hasEmojiCheck(state, input);
    expect(state.typedName).toBe(name);
  });

  // Runs one frame: the input is checked first, as that sets the name the list is drawn for, and
  // the drawing then handles the click. Rows are 21 pixels high.
  function click(input: string, row: number) {
    const state = newEmojiPanelState();
    const fonts = notingFonts();
    const added: string[] = [];
    hasEmojiCheck(state, input);
    const context: EmojiPanelContext = {
      fonts,
      raster: raster(),
      origin: ORIGIN,
      mouse: { sampled: mouseAt(0, 0), frameClick: { button: 1, x: 20, y: 355 + 21 * row } },
      emoji: () => null,
      appendInput: (text) => added.push(text),
    };
    drawEmojiPanel(context, state);
    // The second check with unchanged input shows whether a list that was closed by a click stays
    // closed.
    hasEmojiCheck(state, input);
    return { added, state, names: fonts.regular.lines.map(([text]) => text) };
  }

  test("completes the name that is clicked, and closes", () => {
    const { added, names, state } = click("a :FI", 0);
    expect(names.slice(0, 2)).toEqual([":fire:", ":fish:"]);
    // Only the rest of the name is added: "fi" is there already, so "re", the closing colon and a
    // space follow.
    expect(added).toEqual(["re: "]);
    expect(state.typedName).toBeNull();
    // A name typed in full gets nothing added.
    expect(click(":fire", 0).added).toEqual([]);
  });

  test("answers no click below itself", () => {
    // Five names fill rows 0 to 4, so row 5 is the first one below the list.
    const { added, names } = click(":s", 5);
    expect(names).toHaveLength(5);
    expect(added).toEqual([]);
  });
});

/**
 * The defaults describe an item that can be bought, so each change shows one reason for leaving an
 * item out.
 */
const item = (name: string | null, changes = {}) => ({
  name,
  note: -1,
  noteTemplate: -1,
  lent: -1,
  value: 1,
  tradeable: true,
  ...changes,
});

describe("the search for items", () => {
  // An item's id is its index here. Only 0 and 2 are found: the others lack a name or a word, or
  // are ruled out by a changed field, and the name with "coins" is left out although it has both
  // words.
  const ITEMS = [
    item("Rune sword"),
    null,
    item("Sword of RUNES"),
    item(null),
    item("Rune sword", { note: 1 }),
    item("Rune sword", { lent: 1 }),
    item("Rune sword", { noteTemplate: 18786 }),
    item("Rune sword", { value: 0 }),
    item("Rune sword", { tradeable: false }),
    item("Rune sword coins"),
    item("Rune"),
  ];
  const ports = { totalItems: () => ITEMS.length, item: (id: number) => ITEMS[id] };

  test("finds what can be bought and has all the words", () => {
    const results = newItemSearchResults();
    // The order of the words, their case and extra blanks don't matter, and "rune" may be just a
    // part of "runes".
    itemSearch(results, ports, " rune  SWORD");
    expect(results).toMatchObject({ ids: [0, 2], names: ["rune sword", "sword of runes"] });
    // A blank search also empties the results of the one before.
    itemSearch(results, ports, " ");
    expect(results.ids).toEqual([]);
  });

  test("finds no more than a hundred", () => {
    const results = newItemSearchResults();
    itemSearch(results, { totalItems: () => 200, item: () => item("a") }, "a");
    expect(results.ids).toHaveLength(100);
  });

  test("shows them, and offers the one under the pointer", () => {
    const fonts = notingFonts();
    const ui = newUiRootState();
    ui.buttonClicked = true;
    ui.prompt.amountOrNameInput = "sword";
    const context = {
      ...ports,
      fonts,
      raster: raster(),
      scrollbar: null,
      origin: ORIGIN,
      scroll: newChatPaneScroll(),
      ui,
      pointer: { x: 100, y: ORIGIN.y + 21 + 14 + 6 },
      storeSprite: () => null,
      archiveSprite: () => null,
      itemIcon: () => null,
    };
    displayItemSearch(context);
    expect(fonts.bold.lines.map(([text]) => text)).toEqual([
      "Rune sword",
      "Sword of runes",
      "sword*",
    ]);
    // The pointer is in the second row, but what is kept is the item's id, 2, not the row.
    expect(ui.currentCindermartItem).toBe(2);

    const menu = new Menu();
    // 27 pixels below the origin is 6 pixels into the first row, which starts at 21 and is 14
    // high.
    buildItemSearchMenu(menu, { ...context, pointer: { ...context.pointer, y: ORIGIN.y + 27 } });
    expect([menu.actions[menu.count - 1], ui.currentCindermartItem]).toEqual(["Rune sword", 0]);
    expect(context.scroll.totalItemResults).toBe(2);
  });

  // The cross reaches to x 25 and starts at y 121, both included; one pixel further is outside.
  test.each([
    [25, 121, true],
    [26, 121, false],
    [25, 120, false],
  ])("closes at its cross: a pointer at (%i, %i)", (x, y, isOffered) => {
    const menu = new Menu();
    const pointer = { x: ORIGIN.x + x, y: ORIGIN.y + y };
    const place = { origin: ORIGIN, pointer, scroll: newChatPaneScroll(), ui: newUiRootState() };
    buildSearchCloseMenu(menu, place);
    // This menu was never reset, so it starts without any row and is compared from 0.
    const rows = menu.actions.slice(0, menu.count).map((row, at) => [row, menu.opcodes[at]]);
    expect(rows).toEqual(isOffered ? [["Close", CHAT_PANEL_CLOSE]] : []);
  });
});

test("the quick chat leads to a line and says it", () => {
  const state = newQuickChatSelectionState();
  const said: string[] = [];
  // The three columns are hit at x 20, 130 and 300, with rows 14 pixels apart.
  const click = (x: number, row: number) =>
    processQuickChatArea(state, {
      origin: ORIGIN,
      pointer: { x: ORIGIN.x + x, y: ORIGIN.y + 30 + 14 * row },
      clicked: true,
      quickSay: (line) => said.push(line),
    });
  // A click in the last column does nothing before a group is chosen, and this path through the
  // second group says nothing either.
  click(300, 1);
  click(20, 1);
  click(130, 1);
  click(300, 1);
  expect(said).toEqual([]);
  click(20, 0);
  click(130, 1);
  click(300, 1);
  // This entry of the first column speaks at once. It leaves the selection alone, as the heading
  // below still leads to Hello.
  click(20, 6);
  expect(said).toEqual(["Hey!", "I'm muted and I can only use quick chat."]);

  const font = new NotingFont();
  displayQuickChat(raster(), { font, sprite: () => null }, state, ORIGIN, false);
  const texts = font.lines.map(([text]) => text);
  expect(texts[0]).toBe("Quick Chat <col=0>-> <col=ff0000>General <col=0>-> <col=ff0000>Hello");
  expect(texts).toEqual(expect.arrayContaining(["General ->", "I'm muted.", "Hello ->", "Sup?"]));
});
