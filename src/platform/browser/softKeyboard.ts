// The phone's own keyboard. It rises only for a text field of the page, so there is a hidden one that takes
// what is typed, and whatever changes in it is typed into the game as keys.
import type { KeyState } from "../../input/KeyState";

/** How typed text reaches the game. */
export interface KeySink {
  char(character: string): void;
  backspace(): void;
  enter(): void;
}

/** What the hidden field edits, as it is for the game. */
export interface SoftKeyboardProfile {
  readonly kind: string;
  /** "password" hides the text from the phone's keyboard, which would learn and suggest it. */
  readonly inputType?: "password";
  readonly inputMode?: string;
  readonly maxLength?: number;
  value(): string;
  /** Whether the game still takes text there. */
  active(): boolean;
  /** What Enter leads on to; without it the same text stays. */
  next?(): SoftKeyboardProfile;
}

interface TextDelta {
  readonly backspaces: number;
  readonly typed: string;
}

const FIELD_ID = "vestrel-soft-keyboard";
const FIELD_STYLE: Partial<CSSStyleDeclaration> = {
  position: "fixed",
  left: "0",
  top: "0",
  width: "1px",
  height: "1px",
  border: "0",
  padding: "0",
  opacity: "0",
  // Phones zoom in on fields with smaller letters.
  fontSize: "16px",
  pointerEvents: "none",
};

/** In place of a code guessed from the character: the guess for `(` is an arrow's. */
const NO_KEY = 0;
const KEY_BACKSPACE = 8;
const KEY_ENTER = 10;

/** What a keyboard says of a key that it has used up itself, as for choosing a word. */
const USED_BY_KEYBOARD = 229;

/** Among the strokes, which no line of text holds. */
const BACKSPACE = "\b";
const ENTER = "\n";
/**
 * The game forgets what it hasn't read when more than 127 characters wait. Those of two ticks may: some are
 * typed before a tick, others in it.
 */
const STROKES_PER_TICK = 60;

export function keySinkFor(keys: KeyState): KeySink {
  const press = (keyCode: number, character = 0) => {
    keys.keyPressed(keyCode, character);
    keys.keyReleased(keyCode, character);
  };
  return {
    char: (character) => press(NO_KEY, character.length === 1 ? character.charCodeAt(0) : 0),
    backspace: () => press(KEY_BACKSPACE),
    enter: () => press(KEY_ENTER),
  };
}

/** The keys that make one text of another, typed at its end. */
function mirrorDelta(previous: string, next: string): TextDelta {
  const shorter = Math.min(previous.length, next.length);
  let same = 0;
  while (same < shorter && previous[same] === next[same]) same++;
  return { backspaces: previous.length - same, typed: next.slice(same) };
}

export class SoftKeyboardBridge {
  private readonly page: Document;
  private readonly sink: KeySink;
  private element: HTMLInputElement | undefined;
  private current: SoftKeyboardProfile | null = null;
  /** The field's text as the game knows it. */
  private mirror = "";
  private composing = false;
  private focused = false;
  /** The profile before the current one. */
  private replaced: SoftKeyboardProfile | null = null;
  /** Keys that the game has yet to be given, and how many it can take before the next tick. */
  private strokes = "";
  private room = STROKES_PER_TICK;
  /** The game has yet to read some of what was typed. */
  private unread = false;

  constructor(page: Document, sink: KeySink) {
    this.page = page;
    this.sink = sink;
  }

  profile(): SoftKeyboardProfile | null {
    return this.current;
  }

  ownsEvent(target: EventTarget | null): boolean {
    return this.element !== undefined && target === this.element;
  }

  /** Within the event of the player's touch, or the phone won't show its keyboard. */
  open(profile: SoftKeyboardProfile): void {
    this.commitRest();
    // What was typed since the last tick belongs to the text already, though the game hasn't read it yet.
    const goesOn = this.unread && this.current?.kind === profile.kind;
    this.edit(profile, goesOn ? this.mirror : profile.value());
  }

  private edit(profile: SoftKeyboardProfile, text: string): void {
    const element = this.ensureElement();
    this.replaced = this.current;
    this.current = profile;
    const type = profile.inputType ?? "text";
    // A password must not be there any more when the field shows its text.
    if (element.type !== type) element.value = "";
    element.type = type;
    element.inputMode = profile.inputMode ?? "text";
    if (profile.maxLength === undefined) element.removeAttribute("maxlength");
    else element.maxLength = profile.maxLength;
    this.mirror = text;
    if (element.value !== text) element.value = text;
    this.composing = false;
    element.focus({ preventScroll: true });
    try {
      element.setSelectionRange(text.length, text.length);
    } catch {
      // The caret stays where the browser has put it.
    }
  }

  /**
   * The end of a touch. Only then does it count for most phones as the player's wish to type; one that has
   * scrolled or opened a menu was none.
   */
  touched(isTap: boolean): void {
    if (!this.current) return;
    if (isTap) this.element?.focus({ preventScroll: true });
    else if (this.replaced) this.open(this.replaced);
    else this.close();
  }

  close(): void {
    this.commitRest();
    this.current = null;
    this.mirror = "";
    this.composing = false;
    if (!this.element) return;
    this.element.value = "";
    this.element.blur();
  }

  /** Once a tick, before the game reads its keys. */
  tick(): void {
    this.room = STROKES_PER_TICK;
    this.type("");
    this.unread = this.strokes !== "";
    if (this.current && !this.current.active()) this.close();
  }

  diagnostics() {
    return {
      open: this.current !== null,
      focused: this.focused,
      kind: this.current?.kind ?? null,
      inputMode: this.element?.inputMode ?? null,
      mirrorLength: this.mirror.length,
      composing: this.composing,
      ownerActive: this.current?.active() ?? false,
    };
  }

  /** Types what has changed in the field; a word that is being composed waits until it is done. */
  commit(): void {
    if (this.composing || !this.element || !this.current) return;
    const { value } = this.element;
    const { backspaces, typed } = mirrorDelta(this.mirror, value);
    this.mirror = value;
    this.type(BACKSPACE.repeat(backspaces) + typed);
  }

  ensureElement(): HTMLInputElement {
    if (this.element) return this.element;
    const element = this.page.createElement("input");
    element.id = FIELD_ID;
    element.type = "text";
    element.autocomplete = "off";
    element.spellcheck = false;
    element.setAttribute("autocapitalize", "none");
    element.setAttribute("autocorrect", "off");
    Object.assign(element.style, FIELD_STYLE);
    this.listenTo(element);
    this.page.body.append(element);
    this.element = element;
    return element;
  }

  private listenTo(element: HTMLInputElement): void {
    element.addEventListener("input", () => this.commit());
    element.addEventListener("compositionstart", () => {
      this.composing = true;
    });
    element.addEventListener("compositionend", () => {
      this.composing = false;
      this.commit();
    });
    element.addEventListener("keydown", (event) => {
      if (event.keyCode === USED_BY_KEYBOARD) return;
      if (event.key === "Enter") {
        event.preventDefault();
        this.enter();
      } else if (event.key === "Tab") {
        // Nothing else on the page is to be typed into.
        event.preventDefault();
        if (this.leadsOn()) this.enter();
      } else if (event.key === "Escape") {
        this.close();
      }
    });
    // Some keyboards name no key, and only tell what it would do.
    element.addEventListener("beforeinput", (event) => {
      if (event.inputType !== "insertLineBreak") return;
      event.preventDefault();
      this.enter();
    });
    element.addEventListener("focus", () => {
      this.focused = true;
    });
    element.addEventListener("blur", () => {
      this.focused = false;
    });
  }

  private enter(): void {
    this.composing = false;
    this.commit();
    this.type(ENTER);
    const next = this.current?.next?.();
    if (next) this.edit(next, next.value());
  }

  /** Whether Enter leads to another field. */
  private leadsOn(): boolean {
    const next = this.current?.next?.();
    return next !== undefined && next.kind !== this.current?.kind;
  }

  /**
   * Types the word that is being composed before the field gets another text: the player has seen it there.
   */
  private commitRest(): void {
    if (!this.composing || !this.current?.active()) return;
    this.composing = false;
    this.commit();
  }

  private type(strokes: string): void {
    const waiting = this.strokes + strokes;
    if (waiting !== "") this.unread = true;
    const now = waiting.slice(0, this.room);
    this.strokes = waiting.slice(now.length);
    this.room -= now.length;
    for (let at = 0; at < now.length; at++) {
      const stroke = now[at];
      if (stroke === BACKSPACE) this.sink.backspace();
      else if (stroke === ENTER) this.sink.enter();
      else this.sink.char(stroke);
    }
  }
}
