// The keyboard as the game sees it: the characters and keys that are held, and a ring of typed
// characters that text input reads one by one. Page events change it between ticks.
import { HIGH_RANGE } from "../io/cp1252";
import { KEY_CODES } from "./generated/keyCodes";

const KEY_ARRAY_SIZE = 128;
const PRESSED_KEYS_SIZE = 112;
const CHAR_QUEUE_SIZE = 128;
const CHAR_QUEUE_MASK = CHAR_QUEUE_SIZE - 1;

const RELEASE_ONLY = 128;

export const KeyEventKind = { Pressed: 1, Released: 2, Typed: 3, Focus: 4 } as const;
export type KeyEventKind = (typeof KeyEventKind)[keyof typeof KeyEventKind];

/** The value is the client's key code, the character, or whether the focus came (1) or went (0). */
interface KeyEvent {
  readonly kind: KeyEventKind;
  readonly value: number;
}

export interface KeyContext {
  /** While it is not 0, typed characters move the camera and are no text. */
  cameraOrbState(): number;
  /** Whether a shortcut takes the press. */
  contentShortcut(virtualCode: number, controlHeld: boolean, shiftHeld: boolean): boolean;
}

const NO_CONTEXT: KeyContext = { cameraOrbState: () => 0, contentShortcut: () => false };
const NO_EVENTS: readonly KeyEvent[] = [];

const KEY_SHIFT = 16;
const KEY_CONTROL = 17;

/** The characters of keys that type none. Those of the arrows stay out of the text. */
const LAST_ARROW_CHAR = 4;
const KEY_CHARS: ReadonlyMap<number, number> = new Map([
  [37, 1], // Left
  [39, 2], // Right
  [38, 3], // Up
  [40, LAST_ARROW_CHAR], // Down
  [KEY_CONTROL, 5],
  [8, 8], // Backspace
  [127, 8], // Delete
  [9, 9], // Tab
  [10, 10], // Enter
]);

/** Those of keys that no one holds: they count as typed, and only when pressed. */
const COMMAND_CHARS: ReadonlyMap<number, number> = new Map([
  [36, 1000], // Home
  [35, 1001], // End
  [33, 1002], // Page Up
  [34, 1003], // Page Down
  ...Array.from({ length: 12 }, (_, i): [number, number] => [112 + i, 1008 + i]), // F1 to F12
]);

export class KeyState {
  /** 1 for each held key, by its character: 1 to 4 the arrows (left, right, up, down), 5 control. */
  readonly keyArray = new Int32Array(KEY_ARRAY_SIZE);
  /** 1 for each held key, by the client's key code. */
  readonly pressedKeys = new Uint8Array(PRESSED_KEYS_SIZE);
  /** Ticks since a key was last pressed anew. */
  idleCycles = 0;
  shiftDown = false;
  controlDown = false;
  controlShiftTeleporting = false;
  /** Characters ever put into the ring, and ever read from it. */
  queuedChars = 0;
  drainedChars = 0;

  private readonly context: KeyContext;
  private events: KeyEvent[] = [];
  private readonly charQueue = new Int32Array(CHAR_QUEUE_SIZE);
  private readIndex = 0;
  private writeIndex = 0;

  constructor(context = NO_CONTEXT) {
    this.context = context;
  }

  keyPressed(virtualCode: number, rawChar: number, shiftHeld = false, controlHeld = false): void {
    if (this.context.contentShortcut(virtualCode, controlHeld, shiftHeld)) return;
    if (shiftHeld) this.shiftDown = true;
    if (controlHeld) this.controlDown = true;
    if (shiftHeld && controlHeld) this.controlShiftTeleporting = true;

    const code = pressCode(virtualCode);
    if (code >= 0) {
      if (this.pressedKeys[code] === 0) this.idleCycles = 0;
      this.pressedKeys[code] = 1;
      this.events.push({ kind: KeyEventKind.Pressed, value: code });
    }
    const char = pressChar(virtualCode, rawChar);
    if (char > 0 && char < KEY_ARRAY_SIZE) this.keyArray[char] = 1;
    if (char > LAST_ARROW_CHAR && this.context.cameraOrbState() === 0) this.queueChar(char);
  }

  keyReleased(virtualCode: number, rawChar: number, shiftHeld = false, controlHeld = false): void {
    const code = releaseCode(virtualCode);
    if (code >= 0) {
      this.pressedKeys[code] = 0;
      this.events.push({ kind: KeyEventKind.Released, value: code });
    }
    if (virtualCode === KEY_CONTROL) this.controlDown = false;
    if (virtualCode === KEY_SHIFT) this.shiftDown = false;
    if (!(controlHeld && shiftHeld)) this.controlShiftTeleporting = false;

    const char = releaseChar(virtualCode, rawChar);
    if (char > 0 && char < KEY_ARRAY_SIZE) this.keyArray[char] = 0;
  }

  /** Only characters that the game's texts can hold count. */
  keyTyped(rawChar: number): void {
    if (isTextChar(rawChar)) this.events.push({ kind: KeyEventKind.Typed, value: rawChar });
  }

  focusGained(): void {
    this.events.push({ kind: KeyEventKind.Focus, value: 1 });
  }

  /** Lets go of every key: their releases will go elsewhere. */
  focusLost(): void {
    for (let code = 0; code < PRESSED_KEYS_SIZE; code++) {
      if (this.pressedKeys[code] === 0) continue;
      this.pressedKeys[code] = 0;
      this.events.push({ kind: KeyEventKind.Released, value: code });
    }
    this.events.push({ kind: KeyEventKind.Focus, value: 0 });
    this.keyArray.fill(0);
    // A shift that stayed down would turn the next click on an item into a drop.
    this.shiftDown = false;
    this.controlDown = false;
    this.controlShiftTeleporting = false;
  }

  /** Once a tick: what happened since the last one. */
  drainEvents(): readonly KeyEvent[] {
    this.idleCycles++;
    if (this.events.length === 0) return NO_EVENTS;
    const { events } = this;
    this.events = [];
    return events;
  }

  /** The next typed character, or -1. */
  readChar(): number {
    if (this.readIndex === this.writeIndex) return -1;
    const char = this.charQueue[this.readIndex];
    this.readIndex = (this.readIndex + 1) & CHAR_QUEUE_MASK;
    this.drainedChars++;
    return char;
  }

  /** Nobody will read what has been typed so far. */
  discardChars(): void {
    this.readIndex = this.writeIndex;
  }

  /** The typed characters that wait, oldest first; they stay. */
  pendingChars(): number[] {
    const count = (this.writeIndex - this.readIndex) & CHAR_QUEUE_MASK;
    return Array.from(
      { length: count },
      (_, i) => this.charQueue[(this.readIndex + i) & CHAR_QUEUE_MASK],
    );
  }

  /** A ring that no one reads goes round and starts over empty. */
  private queueChar(char: number): void {
    this.charQueue[this.writeIndex] = char;
    this.writeIndex = (this.writeIndex + 1) & CHAR_QUEUE_MASK;
    this.queuedChars++;
  }
}

/** The client's code of a pressed key, or -1. */
function pressCode(virtualCode: number): number {
  const code = KEY_CODES[virtualCode] ?? -1;
  return (code & RELEASE_ONLY) === 0 ? code : -1;
}

/** The client's code of a released key; negative for none. */
function releaseCode(virtualCode: number): number {
  const code = KEY_CODES[virtualCode] ?? -1;
  return code < 0 ? -1 : code & ~RELEASE_ONLY;
}

function pressChar(virtualCode: number, rawChar: number): number {
  return COMMAND_CHARS.get(virtualCode) ?? releaseChar(virtualCode, rawChar);
}

function releaseChar(virtualCode: number, rawChar: number): number {
  return KEY_CHARS.get(virtualCode) ?? (rawChar < 30 ? 0 : rawChar);
}

function isTextChar(char: number): boolean {
  if (char < 128) return char > 0;
  return (char >= 160 && char <= 255) || HIGH_RANGE.includes(char);
}
