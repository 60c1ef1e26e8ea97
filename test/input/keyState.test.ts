/*
 * Checks how browser key events become the key codes, characters and event queue that KeyState
 * keeps. press and release send a DOM code and key through virtualCodeFor and charFor, as two
 * independent values: one for the place of the key, one for its character. KeyState then holds
 * keys down in two arrays, queues events until drainEvents, and keeps typed characters in a ring
 * of their own.
 */
import { beforeEach, describe, expect, test } from "vitest";
import { charFor, virtualCodeFor } from "../../src/input/domKeys";
import { KeyEventKind, KeyState } from "../../src/input/KeyState";

const { Pressed, Released, Typed, Focus } = KeyEventKind;

let keys: KeyState;
beforeEach(() => {
  // The helpers read this variable at each call, so a test may also put a KeyState of its own
  // here.
  keys = new KeyState();
});

const press = (code: string, key: string) =>
  keys.keyPressed(virtualCodeFor(code, key), charFor(key));
const release = (code: string, key: string) =>
  keys.keyReleased(virtualCodeFor(code, key), charFor(key));
/**
 * Turns an array of flags into the list of indices that are set, in ascending order.
 */
const held = (flags: ArrayLike<number>) =>
  Array.from(flags).flatMap((flag, i) => (flag === 0 ? [] : [i]));
/**
 * Empties the queue as well, so a second call returns only what came in between.
 */
const events = () => keys.drainEvents().map(({ kind, value }) => [kind, value]);

test.each([
  ["KeyQ", "a", 81],
  ["Digit0", "à", 48],
  ["Numpad7", "7", 103],
  ["F12", "F12", 123],
  ["F13", "F13", -1],
  ["ArrowUp", "ArrowUp", 38],
  ["", "z", 90],
  ["IntlBackslash", "<", 60],
  ["", "Dead", -1],
])("%j typing %j has the virtual code %i", (code, key, expected) => {
  // The place of the key decides where it is known: KeyQ gives 81 although it types an a.
  // Otherwise the character is used, with z giving the 90 of Z, and -1 stands for no code.
  expect(virtualCodeFor(code, key)).toBe(expected);
});

test.each([
  // code, key, client codes held, characters held, characters typed
  ["KeyA", "a", [48], [97], [97]],
  ["KeyA", "A", [48], [65], [65]],
  ["ArrowLeft", "ArrowLeft", [96], [1], []],
  ["ControlLeft", "Control", [82], [5], [5]],
  ["ShiftLeft", "Shift", [81], [], []],
  ["F1", "F1", [1], [], [1008]],
  ["Escape", "Escape", [13], [], []],
  ["Home", "Home", [102], [], [1000]],
  ["Delete", "Delete", [101], [8], [8]],
  ["Numpad5", "5", [], [53], [53]],
  ["", "é", [], [], [233]],
])("%s (%s)", (code, key, codes, chars, typed) => {
  press(code, key);
  expect([held(keys.pressedKeys), held(keys.keyArray), keys.pendingChars()]).toEqual([
    codes,
    chars,
    typed,
  ]);
  // Only client codes are queued as Pressed. Characters go to the ring, so a key without a client
  // code, such as é, leaves no event.
  expect(events()).toEqual(codes.map((value) => [Pressed, value]));
  release(code, key);
  expect([held(keys.pressedKeys), held(keys.keyArray)]).toEqual([[], []]);
});

test("the numpad is only ever released", () => {
  release("Numpad5", "5");
  // Pressing the same key queues nothing, as the table above shows, yet its release carries code
  // 91.
  expect(events()).toEqual([[Released, 91]]);
});

test("losing the focus lets go of every key", () => {
  press("ControlLeft", "Control");
  press("KeyA", "a");
  // Code 0 adds no key to the list and serves only to set both modifiers.
  keys.keyPressed(0, 0, true, true);
  keys.drainEvents();
  keys.focusLost();
  const { shiftDown, controlDown, controlShiftTeleporting } = keys;
  expect([shiftDown, controlDown, controlShiftTeleporting]).toEqual([false, false, false]);
  // Releases come in the order of the codes, not of the presses: 48 before 82, although Control
  // went down first. The Focus event is last.
  expect(events()).toEqual([
    [Released, 48],
    [Released, 82],
    [Focus, 0],
  ]);
  expect([held(keys.pressedKeys), held(keys.keyArray)]).toEqual([[], []]);
});

test("only characters of the game's texts are typed", () => {
  // 8364 is accepted although the smaller 0x100 is not, so a plain upper limit could not replace
  // the check.
  for (const char of [0, 0x81, 0x85, 0x100, 0xffff, 8364, 233]) keys.keyTyped(char);
  expect(events()).toEqual([
    [Typed, 8364],
    [Typed, 233],
  ]);
});

test("idle ticks count from the last new press, not from repeats", () => {
  press("KeyA", "a");
  keys.drainEvents();
  press("KeyA", "a");
  keys.drainEvents();
  // Each drain counts as one tick. The repeated press of A between the two does not reset the
  // count, but B, a new key, does.
  expect(keys.idleCycles).toBe(2);
  press("KeyB", "b");
  expect(keys.idleCycles).toBe(0);
});

test("modifiers last until their own release, teleporting until any without both", () => {
  keys.keyPressed(65, 65, true, true);
  expect([keys.shiftDown, keys.controlDown, keys.controlShiftTeleporting]).toEqual([
    true,
    true,
    true,
  ]);
  // The flags of a release can end teleporting, but controlDown stays until Control itself, code
  // 17, is released.
  keys.keyReleased(65, 65, true, false);
  expect([keys.shiftDown, keys.controlDown, keys.controlShiftTeleporting]).toEqual([
    true,
    true,
    false,
  ]);
  keys.keyReleased(17, 0);
  expect([keys.shiftDown, keys.controlDown]).toEqual([true, false]);
});

describe("the ring of characters", () => {
  test("hands out 127 in order, and starts over with the next", () => {
    const typed = Array.from({ length: 127 }, (_, i) => 32 + (i % 90));
    for (const char of typed) keys.keyPressed(0, char);
    expect(typed.map(() => keys.readChar())).toEqual(typed);
    expect(keys.readChar()).toBe(-1);
    // The 128th character finds the ring full, and after it nothing can be read at all: the
    // backlog is lost, not just the oldest character.
    for (const char of [...typed, 65]) keys.keyPressed(0, char);
    expect(keys.readChar()).toBe(-1);
  });

  test("takes none while the camera has the keys, nor what a shortcut takes", () => {
    const state = { orb: 1 };
    keys = new KeyState({
      cameraOrbState: () => state.orb,
      contentShortcut: (code) => code === 66,
    });
    press("KeyA", "a");
    state.orb = 0;
    press("KeyB", "b");
    // The a is held in both arrays but not typed, because the orb state was 1. The b appears
    // nowhere, since its shortcut took the whole key press.
    expect([keys.readChar(), held(keys.keyArray), held(keys.pressedKeys)]).toEqual([
      -1,
      [97],
      [48],
    ]);
  });
});
