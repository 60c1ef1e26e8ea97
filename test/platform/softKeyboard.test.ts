/*
 * Plays a phone's keyboard against SoftKeyboardBridge: a test changes the fake field as a phone
 * would, and `tick` lets the bridge pass its keys into KeyState, from which a small game reads
 * them. The game can only add or delete at the end of its line, so the bridge has to turn a change
 * of the field into deletions and characters. A line counts as said once the game reads the line
 * feed.
 */
import { expect, test } from "vitest";
import { KeyState } from "../../src/input/KeyState";
import {
  keySinkFor,
  SoftKeyboardBridge,
  type SoftKeyboardProfile,
} from "../../src/platform/browser/softKeyboard";

/** As much of the page's text field as the bridge asks for. */
class FakeField extends EventTarget {
  value = "";
  type = "text";
  inputMode = "";
  maxLength = -1;
  readonly style = {};
  caret = 0;
  setAttribute() {}
  removeAttribute() {}
  setSelectionRange = (start: number) => {
    this.caret = start;
  };
  focus = () => void this.dispatchEvent(new Event("focus"));
  blur = () => void this.dispatchEvent(new Event("blur"));
}

/** A phone's keyboard on a game that reads a line. */
function phone() {
  const field = new FakeField();
  const page = { createElement: () => field, body: { append() {} } };
  const keys = new KeyState();
  const bridge = new SoftKeyboardBridge(page as unknown as Document, keySinkFor(keys));
  const said: string[] = [];
  const game = { line: "" };
  const tick = () => {
    bridge.tick();
    for (let char = keys.readChar(); char !== -1; char = keys.readChar()) {
      // Must come first: the same line feed empties the line below.
      if (char === 10) said.push(game.line);
      if (char === 8) game.line = game.line.slice(0, -1);
      else game.line = char === 10 ? "" : game.line + String.fromCharCode(char);
    }
  };
  const fire = (type: string, fields: object = {}) => {
    const event = new Event(type, { cancelable: true });
    field.dispatchEvent(Object.assign(event, fields));
  };
  /** What the field holds after the keyboard has changed it. */
  const becomes = (text: string) => {
    field.value = text;
    fire("input");
  };
  // Leaves the composition open, for the test to end.
  const composes = (...texts: string[]) => {
    fire("compositionstart");
    texts.forEach(becomes);
  };
  return { becomes, bridge, composes, field, fire, game, said, tick };
}

const line = (value: () => string, more: Partial<SoftKeyboardProfile> = {}) => ({
  kind: "line",
  value,
  active: () => true,
  ...more,
});

// From "teh cat" to "the cat" only the first t can stay: at least six deletions and six
// characters. Eighty letters replaced by eighty others take 160 keys, which may be spread over
// both ticks.
test.each<[string, string, string[], string]>([
  ["letters, one by one", "", ["h", "ho", "h", "hi!("], "hi!("],
  ["a correction in what is there already", "teh cat", ["the cat"], "the cat"],
  ["a long line that is replaced at once", "x".repeat(80), ["y".repeat(80)], "y".repeat(80)],
])("the game gets %s", (_, before, texts, after) => {
  const { becomes, bridge, field, game, tick } = phone();
  game.line = before;
  bridge.open(line(() => game.line));
  expect([field.value, field.caret]).toEqual([before, before.length]);
  texts.forEach(becomes);
  for (let i = 0; i < 2; i++) tick();
  expect(game.line).toBe(after);
});

test("a composed word arrives whole, and before whatever ends it early", () => {
  const { becomes, bridge, composes, field, fire, game, said, tick } = phone();
  // `next` can name `profile` because it runs only after the assignment.
  const profile: SoftKeyboardProfile = line(() => game.line, {
    next: () => ({ ...profile, value: () => "" }),
  });
  bridge.open(profile);
  composes("t", "te", "teh");
  tick();
  expect(game.line).toBe("");
  becomes("the ");
  fire("compositionend");
  composes("the c", "the cat");
  // Enter comes before compositionend: the word must be handed over ahead of the line feed, and
  // the late compositionend must not type it again.
  fire("keydown", { key: "Enter" });
  fire("compositionend");
  tick();
  expect([said, game.line, field.value]).toEqual([["the cat"], "", ""]);

  // Another touch on the same text leaves it as it is.
  composes("m", "mo");
  bridge.open(profile);
  becomes("mouse");
  bridge.open(profile);
  expect(field.value).toBe("mouse");
  composes("mouse t", "mouse trap");
  bridge.close();
  tick();
  expect([game.line, field.value]).toEqual(["mouse trap", ""]);
});

test.each([
  ["keydown", { key: "Enter" }],
  ["keydown", { key: "Tab" }],
  // A keyboard that names no key.
  ["beforeinput", { inputType: "insertLineBreak" }],
])("after the name, %s %o leads to the password, which is hidden", (type, fields) => {
  const { becomes, bridge, field, fire, said, tick } = phone();
  const password = line(() => "", { kind: "password", inputType: "password" });
  bridge.open(line(() => "", { next: () => password }));
  becomes("traveller");
  fire(type, fields);
  // The field changes over at once, while the game hears of the name only at its next tick.
  expect([field.value, field.type, bridge.profile()]).toEqual(["", "password", password]);
  tick();
  expect(said).toEqual(["traveller"]);
});

test("the keyboard closes with what was typed into, and nobody gets the rest", () => {
  const { bridge, composes, field, game, tick } = phone();
  let isAsked = true;
  bridge.open(line(() => "", { active: () => isAsked }));
  composes("secr");
  // Unlike close(), which hands over an open composition, a game that no longer asks gets nothing
  // of it: the tick drops the text and closes.
  isAsked = false;
  tick();
  expect([bridge.profile(), field.value, game.line]).toEqual([null, "", ""]);
});

test("a touch that was no tap leaves the keyboard as it was", () => {
  const { bridge } = phone();
  const [name, password] = [line(() => "name"), line(() => "password")];
  // The keyboard opens when the finger goes down, before it is known to be a tap; `touched` tells
  // afterwards. false brings back the state before the last open: none at first, then `name`,
  // which touched(true) had confirmed.
  bridge.open(name);
  bridge.touched(false);
  expect(bridge.profile()).toBeNull();
  bridge.open(name);
  bridge.touched(true);
  bridge.open(password);
  bridge.touched(false);
  expect(bridge.profile()).toBe(name);
});
