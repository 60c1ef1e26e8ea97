/*
 * Drives attachEventBridge with made-up DOM events and looks at what reaches the input state:
 * pointer, wheel and touch events go to the fake canvas, key events to the fake window, and the
 * results are read from the mouse, keys and touch objects or from mocks. Fresh objects are made
 * before each test, and the globals are stubbed before the bridge is attached, since Node has no
 * window or elements of its own. Whether an event was cancelled is often checked too, because that
 * decides if the browser also acts on it.
 */
import { setMaxListeners } from "node:events";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { KeyEventKind, KeyState } from "../../src/input/KeyState";
import { MouseState } from "../../src/input/MouseState";
import { TouchInput } from "../../src/input/TouchInput";
import { attachEventBridge, type EventTargets } from "../../src/platform/browser/eventBridge";

/** As much of a canvas as the bridge asks for, shown at twice its size. */
class FakeCanvas extends EventTarget {
  width = 765;
  height = 503;
  readonly captured = new Set<number>();
  getBoundingClientRect = () => ({ left: 100, top: 50, width: 1530, height: 1006 });
  setPointerCapture = (id: number) => this.captured.add(id);
  hasPointerCapture = (id: number) => this.captured.has(id);
  releasePointerCapture = (id: number) => this.captured.delete(id);
}

class FakeInput extends EventTarget {}

// One signal ends all of the bridge's listeners, more than Node expects of one.
setMaxListeners(20);

let canvas: FakeCanvas;
let page: EventTarget;
let keys: KeyState;
let mouse: MouseState;

beforeEach(() => {
  canvas = new FakeCanvas();
  page = new EventTarget();
  vi.stubGlobal("window", page);
  vi.stubGlobal("WheelEvent", { DOM_DELTA_LINE: 1, DOM_DELTA_PAGE: 2 });
  for (const name of ["HTMLElement", "HTMLTextAreaElement", "HTMLSelectElement"]) {
    vi.stubGlobal(name, class extends EventTarget {});
  }
  vi.stubGlobal("HTMLInputElement", FakeInput);
  keys = new KeyState();
  mouse = new MouseState();
});
afterEach(() => vi.unstubAllGlobals());

function attach(more: Partial<EventTargets<string>> = {}) {
  const touch = new TouchInput(mouse);
  const targets: EventTargets<string> = { keys, mouse, touch, ...more };
  // The clock stands at 7, which is the clickTime that the table of buttons expects.
  return attachEventBridge(canvas as unknown as HTMLCanvasElement, targets, () => 7);
}

/** Fires an event with those fields; answers whether the page's own reaction was cancelled. */
function fire(target: EventTarget, type: string, fields: object = {}): boolean {
  const event = new Event(type, { cancelable: true });
  // Defined rather than assigned, because some fields, such as `target`, are read-only getters on
  // Event and an assignment would throw in a module.
  for (const [name, value] of Object.entries(fields)) Object.defineProperty(event, name, { value });
  return !target.dispatchEvent(event);
}

/**
 * On the canvas this is (5, 3): (110 - 100) * 765 / 1530 = 5, and (57 - 50) * 503 / 1006 = 3.5,
 * cut to 3. A clientX of 200 gives 50.
 */
const pointer = { pointerId: 1, isPrimary: true, pointerType: "mouse", clientX: 110, clientY: 57 };
const finger = { ...pointer, pointerType: "touch", button: 0 };

// The modifiers change the button the game sees, not the mode: Meta turns left (1) into 2 but the
// mode stays 1, and Alt turns right (2) into 4 with the mode still 2.
test.each([
  // button, alt, meta, button of the game, click mode
  [0, false, false, 1, 1],
  [1, false, false, 4, 1],
  [2, false, false, 2, 2],
  [0, false, true, 2, 1],
  [2, true, false, 4, 2],
  [4, false, false, 1, 1],
])("button %i (Alt %s, Meta %s) is %i in mode %i", (button, altKey, metaKey, expected, mode) => {
  attach();
  fire(canvas, "pointerdown", { ...pointer, button, altKey, metaKey });
  expect(mouse.sample()).toMatchObject({
    currentButton: expected,
    clickMode2: mode,
    clickMode3: expected,
    clickX: 5,
    clickY: 3,
    clickTime: 7,
  });
  fire(canvas, "pointerup", pointer);
  expect(mouse.sample().currentButton).toBe(0);
  expect(canvas.captured.size).toBe(0);
});

// A click shows in the sample after the press and is gone from the next, while currentButton lasts
// as long as the hold. `buttons` is a bit set, 1 for left and 4 for middle, so 5 means both.
test("a button pressed while another is held clicks, and gives the hold back", () => {
  attach();
  const [left, middle] = [0, 1];
  const buttonsNow = () => {
    const { clickMode3, currentButton } = mouse.sample();
    return [clickMode3, currentButton];
  };
  fire(canvas, "pointerdown", { ...pointer, button: middle, buttons: 4 });
  expect(buttonsNow()).toEqual([4, 4]);
  // Browsers send pointerdown for the first button only; a further press or release while one is
  // held comes as a pointermove whose `button` isn't -1.
  fire(canvas, "pointermove", { ...pointer, button: left, buttons: 5 });
  expect(buttonsNow()).toEqual([1, 1]);
  fire(canvas, "pointermove", { ...pointer, button: -1, buttons: 5 });
  fire(canvas, "pointermove", { ...pointer, button: left, buttons: 4 });
  expect(buttonsNow()).toEqual([0, 4]);
});

test("the page neither scrolls, zooms, drags nor opens its menu over the canvas", () => {
  attach();
  const types = ["contextmenu", "dragstart", "touchstart", "touchmove", "touchend"];
  expect(types.map((type) => fire(canvas, type))).toEqual(types.map(() => true));
});

test.each(["mousedown", "mouseup"])(
  "of the %ss on the canvas the page has the left ones",
  (type) => {
    attach();
    // Cancelling mousedown would also stop the browser from moving the focus, so the left button
    // is let through.
    expect([0, 1, 2, 3, 4].map((button) => fire(canvas, type, { button }))).toEqual([
      ...[false, true, true, true, true],
    ]);
  },
);

// A notch is 100 pixels, 3 lines or 1 page, and what is left over carries on. Four times 25 make
// the first notch; 150 gives one and leaves 50, the next 150 makes 200 and gives two, and 250
// gives two again. Backwards the rest is cut towards zero: -150 is -1, not -2.
test.each([
  ["pixels", 0, [25, 25, 25, 25, 150, 150, 250], [1, 1, 2, 2]],
  ["pixels back", 0, [-150, -150], [-1, -2]],
  ["lines", 1, [3, 1], [1]],
  ["pages", 2, [1], [1]],
])("a wheel in %s", (_, deltaMode, deltas, notches) => {
  const wheel = vi.fn();
  attach({ wheel });
  for (const deltaY of deltas) expect(fire(canvas, "wheel", { deltaMode, deltaY })).toBe(true);
  expect(wheel.mock.calls.flat()).toEqual(notches);
});

test("a press on the on-screen keypad reaches nothing else", () => {
  attach({ keypad: { pressAt: (x, y) => (x === 5 && y === 3 ? 1 : -1) } });
  expect(fire(canvas, "pointerdown", finger)).toBe(true);
  expect(mouse.sample().x).toBe(0);
  expect(fire(canvas, "pointerdown", { ...finger, clientX: 200 })).toBe(false);
  expect(mouse.sample().x).toBe(50);
});

test("a touch on a text field opens the phone's keyboard, one elsewhere closes it", () => {
  const bridge = { open: vi.fn(), close: vi.fn(), ownsEvent: () => false };
  attach({ softKeys: { bridge, targetAt: (x) => (x === 5 ? "username" : null) } });
  expect(fire(canvas, "pointerdown", finger)).toBe(true);
  expect(bridge.open).toHaveBeenCalledWith("username");
  expect(fire(canvas, "pointerdown", { ...finger, clientX: 200 })).toBe(false);
  expect(bridge.close).toHaveBeenCalledOnce();
});

test.each([
  ["lifts", "pointerup", 1],
  ["is taken back by the phone for a gesture of its own", "pointercancel", 0],
])("a finger that %s makes so many taps", (_, end, taps) => {
  const touch = new TouchInput(mouse);
  attach({ touch });
  fire(canvas, "pointerdown", finger);
  fire(canvas, end, finger);
  expect(touch.queued).toBe(taps);
});

const key = (code: string, text: string, more = {}) => ({
  code,
  key: text,
  altKey: false,
  shiftKey: false,
  ctrlKey: false,
  metaKey: false,
  ...more,
});

test("keys that would move the page's focus are cancelled, unless they are its shortcuts", () => {
  attach();
  expect(fire(page, "keydown", key("Tab", "Tab"))).toBe(true);
  // The game still gets a shortcut's key: Ctrl+F5 queues 1012 though the page is left to act on
  // it.
  expect(fire(page, "keydown", key("F5", "F5", { ctrlKey: true }))).toBe(false);
  expect(fire(page, "keydown", key("KeyA", "a"))).toBe(false);
  expect(keys.pendingChars()).toEqual([9, 1012, 97]);
});

test("the page gets its keys back when there is no game to play", () => {
  const keepsKeys = vi.fn(() => false);
  attach({ keepsKeys });
  expect(fire(page, "keydown", key("F5", "F5"))).toBe(false);
  // The answer changes after attach, so it has to be asked for at each key and not remembered.
  keepsKeys.mockReturnValue(true);
  expect(fire(page, "keydown", key("F5", "F5"))).toBe(true);
});

// On Windows AltGr arrives as Ctrl and Alt held together, so that pair types text where Ctrl alone
// doesn't.
test.each([
  ["Ctrl", { ctrlKey: true }, ""],
  ["Meta", { metaKey: true }, ""],
  ["AltGr", { ctrlKey: true, altKey: true }, "v"],
])("with %s a key types %j", (_, modifiers, typed) => {
  attach();
  fire(page, "keydown", key("KeyV", "v", modifiers));
  expect(String.fromCharCode(...keys.pendingChars())).toBe(typed);
  expect(keys.drainEvents().filter(({ kind }) => kind === KeyEventKind.Typed)).toHaveLength(
    typed.length,
  );
});

/** For each keyboard its keys, and what is on their caps: alone, with Shift and with AltGr. */
const CODES = [
  ...["Backquote", "Digit1", "Digit2", "Digit3", "Digit4", "Digit5", "Digit6", "Digit7", "Digit8"],
  ...["Digit9", "Digit0", "Minus", "Equal", "BracketLeft", "BracketRight", "Semicolon", "Quote"],
  ...["Backslash", "IntlBackslash", "Comma", "Period", "Slash", "KeyQ", "KeyE", "KeyM", "Numpad1"],
  ...["NumpadDecimal", "NumpadDivide", "NumpadMultiply", "NumpadSubtract", "NumpadAdd"],
];
/**
 * Holds the column of a key that types nothing with that modifier, so a row stays aligned with
 * CODES.
 */
const NO_CAP = "·";

test.each([
  [
    "US",
    "`1234567890-=[];'\\·,./qem1./*-+",
    '~!@#$%^&*()_+{}:"|·<>?QEM······',
    "·".repeat(CODES.length),
  ],
  [
    "German",
    "·1234567890ß·ü+öä#<,.-qem1,/*-+",
    "°!\"§$%&/()=?·Ü*ÖÄ'>;:_QEM······",
    "··²³···{[]}\\··~···|···@€µ······",
  ],
  [
    "French",
    "²&é\"'(-è_çà)=·$mù*<;:!aem1./*-+",
    "·1234567890°+·£M%µ>./§AEM······",
    "··~#{[|`\\^@]}·¤········€·······",
  ],
])("every key of the %s keyboard types what is on its cap", (_, ...caps) => {
  attach();
  caps.forEach((row, modifier) => {
    const held = { shiftKey: modifier === 1, ctrlKey: modifier === 2, altKey: modifier === 2 };
    expect(row).toHaveLength(CODES.length);
    Array.from(row).forEach((cap, at) => {
      if (cap === NO_CAP) return;
      fire(page, "keydown", key(CODES[at], cap, held));
      fire(page, "keyup", key(CODES[at], cap, held));
    });
  });
  const typed = String.fromCharCode(...keys.pendingChars());
  expect(typed).toBe(caps.join("").replaceAll(NO_CAP, ""));
});

test("an accent joins the next key, or stands alone with the space bar", () => {
  attach();
  // Plays the browser's part: `typed` is what it would enter for the key, sent as one keypress per
  // character, and only if the keydown wasn't cancelled. An accent key sends none; the key after
  // it carries the result, so Space after the accent types "^" although its `key` is a plain
  // space.
  const type = (code: string, text: string, typed: string) => {
    const isCancelled = fire(page, "keydown", key(code, text));
    for (const one of isCancelled ? "" : typed) {
      fire(page, "keypress", { ...key(code, text), charCode: one.charCodeAt(0) });
    }
    fire(page, "keyup", key(code, text));
  };
  type("Backquote", "Dead", "");
  // Shift comes between the accent and its letter, so a modifier must not end the wait for the
  // letter.
  type("ShiftLeft", "Shift", "");
  type("KeyE", "E", "Ê");
  type("Backquote", "Dead", "");
  type("Space", " ", "^");
  type("Space", " ", " ");
  type("KeyE", "e", "e");
  expect(String.fromCharCode(...keys.pendingChars())).toBe("Ê^ e");
});

test("key events of scripts that name no key are nobody's", () => {
  attach();
  fire(page, "keydown");
  fire(page, "keyup");
  fire(page, "keydown", key("KeyA", "a"));
  expect(keys.pendingChars()).toEqual([97]);
});

test("what is typed into the page's own fields stays there", () => {
  attach();
  fire(page, "keydown", { ...key("KeyA", "a"), target: new FakeInput() });
  expect(keys.pendingChars()).toEqual([]);
});

test("characters without a physical key are typed, never taken for arrows or function keys", () => {
  attach();
  // Their character codes, 33, 37 to 40 and 123, are also the key codes of Page Up, the arrows and
  // F12, so the two must not be mixed up.
  for (const text of "!%&'({") {
    fire(page, "keydown", key("", text));
    fire(page, "keyup", key("", text));
  }
  expect(String.fromCharCode(...keys.pendingChars())).toBe("!%&'({");
  expect([...keys.keyArray, ...keys.pressedKeys]).not.toContain(1);
});

test("a window that loses the focus lets go of everything", () => {
  attach();
  fire(canvas, "pointerdown", { ...pointer, button: 0 });
  fire(page, "keydown", key("KeyA", "a"));
  // A key released in another window sends no keyup here, so without this it would stay held.
  fire(page, "blur");
  expect([mouse.sample().currentButton, keys.keyArray[97]]).toEqual([0, 0]);
});

test("a detached bridge hears nothing", () => {
  attach().detach();
  fire(canvas, "pointerdown", { ...pointer, button: 0 });
  fire(page, "keydown", key("KeyA", "a"));
  expect([mouse.sample().clickMode3, keys.pendingChars()]).toEqual([0, []]);
});
