/*
 * Tests the small text fields that take keys outside the chat line: item and player searches, an
 * interface's own field, the report form and the console. Keys go straight to each handler as
 * character codes, one call per key, without a pass of manageTextInput. The results are read from
 * the packets, the changed state, and the returned booleans that tell whether a key was taken.
 */
import { describe, expect, test } from "vitest";
import { newWidget } from "../../../src/ui/components/widget";
import { consoleKey, newConsoleState, toggleConsole } from "../../../src/ui/typing/console";
import { inputFieldKey, MissingTabInterfaceError } from "../../../src/ui/typing/inputField";
import { searchFieldKey } from "../../../src/ui/typing/nameFields";
import { newReportForm, reportFormKey } from "../../../src/ui/typing/reportForm";
import { newTypist } from "./typist";

const codes = (text: string) => Array.from(text, (character) => character.charCodeAt(0));

test("the server hears each state of an item search, and none of a search for players", () => {
  const { addWidget, context, sent } = newTypist();
  const items = addWidget(32611);
  const players = addWidget(32612);
  const search = (searchingPlayers: boolean, text: string) => {
    for (const key of codes(text)) {
      searchFieldKey({ ...context, searchingPlayers, searchingItems: true }, key, context.out);
    }
  };
  // Four keys give four packets, Enter repeating the text as it stands. The a and 19 of the x's
  // fill the limit of 20 characters; the last x is dropped but still sends, which makes 24.
  search(false, `ax\b\n${"x".repeat(20)}`);
  // Both search flags are set here, and the one for players wins: its text grows in widget 32612
  // and no packet is added.
  search(true, "bob");
  const texts = sent().map(([, body]) => body);
  expect(texts.slice(0, 4)).toEqual(["32611,a\n", "32611,ax\n", "32611,a\n", "32611,a\n"]);
  expect(texts).toHaveLength(24);
  expect([items.text, players.text]).toEqual([`a${"x".repeat(19)}`, "bob"]);
});

describe("the text field of an interface", () => {
  function field() {
    const root = Object.assign(newWidget(1, 1), { hasInputField: true });
    const selected = Object.assign(newWidget(2, 1), { toggled: true, text: "Search", width: 50 });
    const searches: (string | null)[] = [];
    const context = {
      selection: { selected, selectedIn: 1 },
      openInterfaceId: 1,
      tabInterfaceId: -1,
      widget: (id: number) => (id === 1 ? root : null),
      // Ten units a character let "abc" into the width of 50 but not "abcd". The refused d still
      // counts as taken, though it starts no search.
      measure: (_: unknown, text: string) => 10 * text.length,
      handleInput: () => searches.push(selected.secondaryText),
    };
    const type = (text: string) => codes(text).map((key) => inputFieldKey(context, key));
    return { context, searches, selected, type };
  }

  test("takes what is as wide as itself, searches at every change, and gets its caption back", () => {
    const { searches, selected, type } = field();
    expect(type("abcd\b")).not.toContain(false);
    expect(searches).toEqual(["a", "ab", "abc", "ab"]);
    // Two Backspaces empty the field, so Enter puts the caption from text back and switches the
    // field off; the next key is then left to others.
    type("\b\b\n");
    expect(selected).toMatchObject({ toggled: false, secondaryText: "Search" });
    expect(type("a")).toEqual([false]);
  });

  test("can't be told without its side tab", () => {
    const { context } = field();
    // No widget answers to 9, and the handler throws instead of treating the key as not its own.
    const broken = { ...context, tabInterfaceId: 9 };
    expect(() => inputFieldKey(broken, 97)).toThrow(MissingTabInterfaceError);
  });
});

test("the report form takes a name and a reason, and says when they are full", () => {
  const { chatView, context, said } = newTypist();
  const form = newReportForm();
  // Text left in the chat line beforehand shows at the end that the form clears it.
  chatView.inputString = "hi";
  const type = (text: string) =>
    codes(text).map((key) =>
      reportFormKey({ form, chatView, pushMessage: context.pushMessage }, key),
    );
  // These are exactly 12 characters, so no message appears until the c. After the Tab the x's land
  // in the reason, where the 66th brings the second message.
  type("bob smith ab");
  expect(said).toEqual([]);
  type("c");
  expect(type("\t!")).toEqual([false, false]);
  type("x".repeat(66));
  expect(form).toMatchObject({ playerReporting: "Bob Smith Ab", reasonForReport: "x".repeat(65) });
  expect(said.map(([text]) => text)).toEqual([
    "A player name can only contain 12 characters.",
    "A report can only contain 65 characters.",
  ]);
  expect(chatView.inputString).toBe("");
});

test("the console is for staff, and remembers seventeen lines", () => {
  const state = newConsoleState();
  for (const rights of [0, 5, 17, 19]) toggleConsole(state, rights);
  expect(state.consoleOpen).toBe(false);
  // Of the rights tried here, 18 is the one that opens the console; its neighbours 17 and 19 do
  // not.
  toggleConsole(state, 18);
  expect(state.consoleOpen).toBe(true);
  const sent: string[] = [];
  const type = (text: string) => {
    for (const key of codes(text)) consoleKey(state, key, (line) => sent.push(line));
  };
  // Enter on an empty line sends nothing, as the count of 18 below confirms.
  type("\n");
  for (let line = 1; line <= 18; line++) type(`::${line}\n`);
  expect(sent).toHaveLength(18);
  expect(state.consoleMessages).toHaveLength(17);
  // The newest line stands first, so after eighteen lines "::1" has dropped off the end.
  expect([state.consoleMessages[0], state.consoleMessages[16]]).toEqual(["--> ::18", "--> ::2"]);
});
