/*
 * Exercises the order in which manageTextInput offers typed keys to the console, fields,
 * questions, dialogues and the chat line. Each test sets the interface state on a fresh typist,
 * feeds characters through one or more passes, then looks at the packets, buttons and texts that
 * came out.
 */
import { describe, expect, test } from "vitest";
import { newTypist } from "./typist";

const CONTINUE = 40;

describe("a dialogue", () => {
  test.each([
    ["one that the client knows", 4882, 0],
    ["any other", 5000, 1],
  ])("%s goes on with the space bar, not too often", (_, dialogue, value) => {
    const { clock, sentBytes, type, ui } = newTypist();
    ui.stack.backDialogId = dialogue;
    clock.now = 600;
    type("   ");
    // The last accepted space was at 600, so 1199 is one millisecond too early and 1200 is just
    // enough. sentBytes empties the log, which is why the last check counts one packet again.
    clock.now = 1199;
    type(" ");
    expect(sentBytes()).toEqual([[CONTINUE, 0, value]]);
    expect(ui.stack.awaitingServer).toBe(value === 1);
    clock.now = 1200;
    type(" ");
    expect(sentBytes()).toHaveLength(1);
  });

  test("digits choose, and nothing reaches the chat line", () => {
    const { buttons, chatView, clock, sent, type, ui } = newTypist();
    ui.stack.backDialogId = 2469;
    clock.now = 1000;
    type("a36 ");
    expect(buttons).toEqual([2473]);
    expect(sent()).toEqual([]);
    expect(chatView.inputString).toBe("");
  });

  test("isn't answered by what the player types into a question over it", () => {
    const { buttons, clock, sent, type, ui } = newTypist();
    clock.now = 1000;
    ui.stack.backDialogId = 2459;
    ui.prompt.showInput = true;
    // The text holds spaces and a digit, keys that would otherwise continue or answer dialogue
    // 2459 beneath the prompt.
    type("meet at 2");
    ui.prompt.showInput = false;
    ui.stack.inputDialogState = 2;
    ui.stack.backDialogId = 4882;
    type("a b");
    expect(ui.prompt).toMatchObject({ promptInput: "meet at 2", amountOrNameInput: "a b" });
    expect([buttons, sent()]).toEqual([[], []]);
  });
});

test("a question closed by Enter keeps the rest of what came with it", () => {
  const { chatView, type, ui } = newTypist();
  ui.stack.inputDialogState = 1;
  // The x comes in the same pass as the Enter and must not slip into the chat line; the x of the
  // next pass does.
  type("5\nx");
  expect(ui.stack.inputDialogState).toBe(0);
  expect(chatView.inputString).toBe("");
  type("x");
  expect(chatView.inputString).toBe("x");
});

test("the keys of the console end the pass, and so does a field that takes a key", () => {
  const taken: number[] = [];
  const { chatView, context, pass, type, ui } = newTypist({
    // push returns the new length, so this stage notes and takes every key it is offered, while
    // the report form takes just the "1" (49).
    searchFields: (key) => taken.push(key) > 0,
    reportForm: (key) => key === 49,
  });
  // The backtick ends the pass with b still waiting, and the next pass reads it.
  type("a`b");
  expect(chatView.inputString).toBe("a");
  pass();
  expect(chatView.inputString).toBe("ab");
  ui.stack.openInterfaceId = 10000;
  type("12");
  pass();
  expect(chatView.inputString).toBe("ab2");
  ui.stack.openInterfaceId = 32600;
  type("12");
  // Under 10000 the report form took the "1", so the one entry here comes from 32600. There the
  // pass ended at once and left the "2" (50) unread.
  expect(taken).toEqual([49]);
  expect(context.readChar()).toBe(50);
});
