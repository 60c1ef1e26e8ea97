/*
 * Plays through the login screen as a user would: typing, clicking, logging in, losing the game
 * and drawing. `Screen` joins a `LoginRoot` to a scripted server, a mouse and a queue of keys; one
 * tick samples the mouse and then processes the input. Logging in runs on after the tick that
 * starts it, so the tests wait for its outcome before they look at the state. Pictures are of one
 * colour and the font is blank, which lets the drawing tests judge by single pixels.
 */
import { describe, expect, onTestFinished, test, vi } from "vitest";
import { LoginRoot, type LoginRootPorts } from "../../src/app/loginRoot";
import { MouseState } from "../../src/input/MouseState";
import type { CloseListener } from "../../src/net/transport";
import { Raster2D } from "../../src/rendering/pixels/Raster2D";
import { imageSprite, type Sprite } from "../../src/rendering/sprites/sprite";
import { Font } from "../../src/rendering/text/font";
import type { AccountSlots, SavedAccount } from "../../src/ui/login/accounts";
import { validUserPassChars } from "../../src/ui/login/generated/loginKeys";
import type { HoverPair } from "../../src/ui/login/loginArt";
import { GameServer, PROTOCOL, type ServerScript } from "../protocol/gameServer";
import { fontFiles } from "../rendering/plainFont";

/** A picture of one colour. */
function plain(width: number, height: number, rgb: number): Sprite {
  // The high byte makes the pixels opaque; without it a colour as dark as these would count as
  // see-through.
  const pixels = new Int32Array(width * height).fill(0xff000000 | rgb);
  return imageSprite({ width, height, pixels });
}
const pair = (width: number, height: number, rgb: number): HoverPair => ({
  normal: plain(width, height, rgb),
  hover: plain(width, height, rgb | 0x800000),
});

const BACKGROUND = 0x000010;
const LINK = 0x001000;
const FIELD = 0x002000;
const BAR = 0x003000;

const link = pair(131, 30, LINK);
const chrome = {
  background: plain(765, 503, BACKGROUND),
  surroundings: null,
  links: { website: link, forums: link, vote: link, store: link, community: link },
};
const nothing = plain(0, 0, 0);
const noPair = { normal: nothing, hover: nothing };
const noGlyph = { top: 0, width: 0, height: 0, mask: [] };
/**
 * Text drawn with it leaves no pixels, so it can't disturb the checks on colours.
 */
const font = new Font("blank", ...fontFiles(Array(256).fill(noGlyph)));

const account = (username: string, password: string): SavedAccount => ({
  username,
  password,
  gender: 0,
  kit: [],
  colors: [],
});

const ENTER = 10;
const TAB = 9;
const BACKSPACE = 8;
/**
 * Places on a canvas of 765 by 503, on which the form isn't shifted.
 */
const USERNAME = { x: 300, y: 210 };
const PASSWORD = { x: 300, y: 260 };
const LOGIN_BUTTON = { x: 380, y: 330 };
const SECOND_PLATE = { x: 340, y: 470 };

/** A login screen that a test types and clicks on. */
class Screen {
  readonly server: GameServer;
  readonly root: LoginRoot;
  readonly links: string[] = [];
  readonly reports: string[] = [];
  pointer = { x: 0, y: 0 };
  private readonly mouse = new MouseState();
  private readonly keys: number[] = [];

  constructor(script: ServerScript = {}, change: Partial<LoginRootPorts> = {}) {
    this.server = new GameServer(script);
    // The ports read `this` each time they are called, so a test can move the pointer or queue
    // keys after the root is made.
    this.root = new LoginRoot({
      loadingAssets: { ...chrome, logo: nothing, bar: nothing, barEmpty: plain(10, 10, BAR) },
      fadeAssets: {
        ...chrome,
        musicOn: pair(32, 32, 1),
        musicOff: pair(32, 32, 2),
        logoSmall: nothing,
        boxSaves: nothing,
      },
      formAssets: {
        community: link,
        plate: nothing,
        plateHover: nothing,
        deletion: nothing,
        deletionHover: nothing,
        checkbox: [noPair, noPair],
        usernameField: pair(278, 36, FIELD),
        passwordField: noPair,
        loginButton: noPair,
      },
      fonts: { small: font, regular: font, bold: font },
      pointer: () => this.pointer,
      // Ticks and frames see a click separately: this one holds for the tick that sampled it, the
      // one below until a frame has been drawn.
      clicked: () => this.mouse.sampled.clickMode3 === 1,
      frameClick: () => (this.mouse.frameClick.button === 1 ? this.mouse.frameClick : null),
      // -1 says that the queue is empty and ends the reading of keys.
      readChar: () => this.keys.shift() ?? -1,
      widget: () => null,
      drawWidgets: () => {},
      advanceAnimation: () => {},
      resetAnimation: () => {},
      accounts: () => Array(5).fill(null),
      // Fails a test in which an account is removed unexpectedly; a test that wants it passes its
      // own.
      removeAccount: () => expect.unreachable(),
      transport: this.server,
      host: "game",
      environment: { protocol: PROTOCOL, serial: "s", mac: "m", proofOfWorkBits: 1 },
      style: "HALLOWEEN",
      canvasWidth: 765,
      canvasHeight: 503,
      report: (line) => void this.reports.push(line),
      openLink: (name) => void this.links.push(name),
      ...change,
    });
  }

  /** One tick with the pointer pressed at `place`, and perhaps moved on since. */
  press(place: { x: number; y: number }, pointer = place): void {
    this.pointer = pointer;
    this.mouse.submitPress(place.x, place.y, 1, 0);
    this.tick();
  }

  tick(): void {
    // Has to come before `process`, or the press just submitted would only be seen in the next
    // tick.
    this.mouse.sample();
    this.root.process();
  }

  /** One tick that finds these keys typed. */
  type(...typed: (string | number)[]): void {
    for (const keys of typed) {
      // Numbers are keys without a letter, such as ENTER; strings are queued letter by letter.
      if (typeof keys === "number") this.keys.push(keys);
      else for (const key of keys) this.keys.push(key.charCodeAt(0));
    }
    this.tick();
  }

  logIn(username: string, password: string): void {
    this.press(USERNAME);
    // The first ENTER moves on to the password and the second submits, all within one tick.
    this.type(username, ENTER, password, ENTER);
  }

  /** The state once the exchange has ended. */
  async outcome() {
    // That message stands for as long as the exchange runs, whether it ends in success or refusal.
    await vi.waitFor(() => expect(this.root.state.message).not.toBe("Connecting to server..."));
    return this.root.state;
  }

  frames(raster: Raster2D, count: number) {
    let shown = "";
    for (let i = 0; i < count; i++) {
      shown = this.root.draw(raster, { text: "", percentage: 0 });
      // Ends the frame for the mouse; without it the same click would be seen again by the next
      // frame.
      this.mouse.frameDrawn();
    }
    // The stage drawn last, such as "fade" or "form".
    return shown;
  }
}

describe("typing", () => {
  // Names are kept with a capital at the start of each word and small letters after it, and end at
  // 12 characters: of the 14 typed, "m" and "n" are lost.
  test.each<[string, (string | number)[], string]>([
    ["letters, without the underscore", ["joHN_smith"], "Johnsmith"],
    ["two words", ["john smith"], "John Smith"],
    ["more than fits", ["abcdefghijklmn"], "Abcdefghijkl"],
    ["a correction", ["bob", BACKSPACE, "x"], "Box"],
    ["keys without a character", ["b", 5, 1000, 1019], "B"],
  ])("a user name: %s", (_, keys, name) => {
    const screen = new Screen();
    screen.press(USERNAME);
    screen.type(...keys);
    expect(screen.root.state.username).toBe(name);
  });

  test("a password takes all its characters, 20 at a time", () => {
    // The 95 characters make four pieces of 20 and one of 15. Each gets a new screen, as a
    // password holds no more than 20.
    for (let at = 0; at < validUserPassChars.length; at += 20) {
      const part = validUserPassChars.slice(at, at + 20);
      const screen = new Screen();
      screen.press(PASSWORD);
      // The backtick isn't accepted and must take up no room. With the padding 21 characters
      // follow it, so the last one has to be cut off.
      screen.type("`", part.padEnd(21, "x"));
      expect(screen.root.state.password).toBe(part.padEnd(20, "x"));
    }
    expect(validUserPassChars).toHaveLength(95);
  });

  test("nothing without a focused field; tab and enter move between the fields", () => {
    const screen = new Screen();
    screen.type("abc");
    expect(screen.root.state).toMatchObject({ username: "", password: "" });
    screen.press(USERNAME);
    // The letters show where the focus was: "a" in the name, "b" in the password, "c" in the name
    // again, "d" in the password. ENTER in the name field only moves on, so nothing is sent.
    screen.type("a", TAB, "b", TAB, "c", ENTER, "d");
    expect(screen.root.state).toMatchObject({ username: "Ac", password: "bd" });
    expect(screen.server.connects).toEqual([]);
  });
});

describe("logging in", () => {
  test("hands the session over, once", async () => {
    const onLoggedIn = vi.fn();
    // The first byte comes back as the session's code, the second as its rights.
    const screen = new Screen({ reply: [2, 7, 0] }, { onLoggedIn });
    screen.logIn("bob", "hunter2");
    expect(screen.root.state.message).toBe("Connecting to server...");
    // Pressed while the first attempt is still running; the single connection counted below shows
    // that it starts no second one.
    screen.press(LOGIN_BUTTON);
    expect(await screen.outcome()).toMatchObject({ loggedIn: true, message: "" });
    expect(onLoggedIn.mock.calls).toEqual([[screen.root.session]]);
    expect(screen.root.session).toMatchObject({ code: 2, rights: 7 });
    expect(screen.server.connects).toHaveLength(1);
    // What is reported may end up in a log, so the password must not be in it.
    expect(screen.reports.join()).not.toContain("hunter2");
  });

  test("shows all of a refusal, and lets the player try again", async () => {
    const screen = new Screen({ reply: [7] });
    screen.logIn("bob", "hunter2");
    // Both fields keep what was typed, which is why the button alone is enough for the second
    // attempt.
    expect(await screen.outcome()).toMatchObject({
      message: "Vestrel is currently busy.\nPlease try again.",
      username: "Bob",
      password: "hunter2",
      loggingIn: false,
      loginFailures: 1,
    });
    screen.press(LOGIN_BUTTON);
    await screen.outcome();
    expect(screen.server.connects).toHaveLength(2);
  });

  test("shows why nothing was sent", async () => {
    const screen = new Screen();
    screen.press(LOGIN_BUTTON);
    const { message } = await screen.outcome();
    expect(message).toBe("Please enter a valid username and password.");
  });

  test.each([
    ["hangs up", { hangUp: true }, {}, "The server closed the connection."],
    [
      "can't be reached",
      {},
      { transport: { connect: () => Promise.reject(new Error("no route")) } },
      "Error connecting to server.",
    ],
  ])("tells that the server %s", async (_, script, change, text) => {
    const screen = new Screen(script, change);
    screen.logIn("bob", "hunter2");
    expect((await screen.outcome()).message).toBe(text);
  });

  test("comes back to the login screen when the game can't start", async () => {
    const onLoggedIn = () => {
      throw new Error("no world");
    };
    const screen = new Screen({}, { onLoggedIn });
    screen.logIn("bob", "hunter2");
    // The server has accepted the player by now and it is the handler that fails, so the attempt
    // is over only when `submitting` ends.
    await vi.waitFor(() => expect(screen.root.submitting).toBe(false));
    expect(screen.root.loggedIn).toBe(false);
    expect(screen.root.state).toMatchObject({
      loggedIn: false,
      message: "Error connecting to server.",
    });
    // Waited for separately: the connection to the server must not be left open once the screen is
    // back.
    await vi.waitFor(() => expect(screen.server.connection?.closed).toBe(true));
  });

  test("takes the account whose plate is clicked, or forgets it", async () => {
    const accounts: AccountSlots = [account("Bob", "one"), account("Eve", "two"), null, null, null];
    // Records the call without touching the list, so Eve's plate is still there to be clicked
    // afterwards.
    const removeAccount = vi.fn();
    const screen = new Screen({}, { accounts: () => accounts, removeAccount });
    screen.press({ x: 435, y: 425 });
    screen.press({ x: 500, y: 470 });
    // Accounts are named by their slot, counted from 0, so 1 is Eve's. Forgetting her must not log
    // her in as well.
    expect(removeAccount.mock.calls).toEqual([[1]]);
    expect(screen.server.connects).toEqual([]);
    screen.press(SECOND_PLATE);
    expect(await screen.outcome()).toMatchObject({ username: "Eve", password: "two" });
    expect(screen.root.loggedIn).toBe(true);
  });
});

describe("the end of a game", () => {
  async function inGame(script: ServerScript = {}, change: Partial<LoginRootPorts> = {}) {
    const screen = new Screen(script, change);
    // Set before logging in, so that a test can tell what outlasts the game.
    screen.root.state.rememberMe = true;
    screen.logIn("bob", "hunter2");
    await screen.outcome();
    return screen;
  }

  test("leaves a screen for the next player, who reads why", async () => {
    const screen = await inGame();
    screen.root.leave("You have been logged out.");
    const { state } = screen.root;
    expect(state).toMatchObject({ message: "You have been logged out.", rememberMe: true });
    // Looks through the whole state and the credentials, whatever field the name or password might
    // have stayed in; `rememberMe` is the setting that is kept.
    expect(JSON.stringify([state, screen.root.credentials])).not.toMatch(/bob|hunter2/i);
    screen.logIn("eve", "hunter3");
    expect(await screen.outcome()).toMatchObject({ loggedIn: true, username: "Eve" });
  });

  test("is put off while the lost game can be found again, for the player who was in it", async () => {
    // Only setTimeout is replaced, so the pauses between attempts pass at the test's command while
    // promises run on as usual.
    vi.useFakeTimers({ toFake: ["setTimeout"] });
    onTestFinished(() => void vi.useRealTimers());
    const onLoggedIn = vi.fn();
    const screen = await inGame({}, { onLoggedIn });
    // What has been typed since belongs to nobody.
    screen.root.state.username = "Eve";
    const { connect } = screen.server;
    let refused = 0;
    screen.server.connect = () => {
      refused++;
      return Promise.reject(new Error("no route"));
    };
    // Not awaited yet: the attempts wait on the replaced timer, which the lines below have to
    // advance first.
    const back = screen.root.reconnect();
    await vi.advanceTimersByTimeAsync(5000);
    // Three attempts have failed within five seconds, and the player still counts as logged in.
    expect([refused, screen.root.loggedIn]).toEqual([3, true]);
    screen.server.connect = connect;
    await vi.advanceTimersByTimeAsync(5000);
    await back;
    // Once for the first login and once more for the game found again.
    expect(onLoggedIn).toHaveBeenCalledTimes(2);
    expect(screen.root.loggedIn).toBe(true);
  });

  test("comes within a minute when the server stays connected but silent", async () => {
    // The clock of `performance` is replaced as well, so that time measured with it passes
    // together with the timers.
    vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "performance"] });
    onTestFinished(() => void vi.useRealTimers());
    const screen = await inGame();
    // Takes whatever is written and never calls back with data, so only a time limit can end the
    // wait.
    const silent = { writable: true, write: () => {}, onData: () => {} };
    screen.server.connect = async () => {
      let closed = () => {};
      const onClose = (listener: CloseListener) => {
        closed = () => listener(null);
      };
      // Closing tells the listener, as a real connection would; before one is set it does nothing.
      return { ...silent, onClose, close: () => closed() };
    };
    const back = screen.root.reconnect();
    await vi.advanceTimersByTimeAsync(30_000);
    expect(screen.root.loggedIn).toBe(true);
    // That makes 45.1 seconds in all: the game is still held at 30 seconds and given up by now.
    await vi.advanceTimersByTimeAsync(15_100);
    expect(screen.root.loggedIn).toBe(false);
    expect(screen.root.state.message).toBe("Connection lost. The server doesn't answer.");
    await back;
  });

  test("comes at once when the server refuses the player", async () => {
    const script = { reply: [2, 0, 0] };
    const screen = await inGame(script);
    // The server was given this same object, so the new reply holds for the next connection.
    script.reply = [4];
    // Can be awaited without moving a clock, since a refusal isn't tried again.
    await screen.root.reconnect();
    expect(screen.root.loggedIn).toBe(false);
    const { message } = screen.root.state;
    // The reason for the refusal is put behind the words that tell of the lost game.
    expect(message).toBe("Connection lost. Your account has been disabled.");
  });
});

describe("the pointer", () => {
  test("acts where it is, not where the press was", () => {
    const screen = new Screen();
    screen.press(LOGIN_BUTTON, USERNAME);
    // The cursor is in the name field, under the pointer. An empty message shows that the button,
    // where the press was, did nothing.
    expect(screen.root.state).toMatchObject({ cursor: 0, message: "" });
  });

  test("finds the form in the middle of a larger canvas, edges included", () => {
    const screen = new Screen({}, { canvasWidth: 1000, canvasHeight: 600 });
    const focusAt = (x: number, y: number) => {
      // Cleared first, so that a 0 can only come from this press.
      screen.root.state.cursor = -1;
      screen.press({ x, y });
      return screen.root.state.cursor;
    };
    // The form is shifted by half the spare room, rounded up: 235 / 2 gives 118 and 97 / 2 gives
    // 49. The field, 278 by 36, then reaches from 363 to 640 and from 249 to 284, both ends
    // included.
    expect([focusAt(363, 249), focusAt(640, 284)]).toEqual([0, 0]);
    // One pixel too far left, right and down.
    expect([focusAt(362, 249), focusAt(641, 284), focusAt(363, 285)]).toEqual([-1, -1, -1]);
  });
});

describe("drawing", () => {
  const at = (raster: Raster2D, x: number, y: number) => raster.pixels[y * raster.width + x];

  test("fades in for 63 frames, then shows the form in the middle", () => {
    const screen = new Screen();
    const raster = new Raster2D(1000, 600);
    expect(screen.frames(raster, 63)).toBe("fade");
    // 118 and 49 are the shift of the form on this raster; 250, 210 lies within the name field, so
    // its colour changes once the form appears.
    const before = at(raster, 118 + 250, 49 + 210);
    expect(screen.frames(raster, 1)).toBe("form");
    expect(at(raster, 118 + 250, 49 + 210)).not.toBe(before);
    expect(screen.root.state.fadeValue).toBe(256);
  });

  test("opens a link once, however many ticks and frames follow the click", () => {
    const screen = new Screen();
    const raster = new Raster2D(765, 503);
    screen.press({ x: 170, y: 20 });
    screen.tick();
    // The click is noticed by a frame and not by a tick; the second frame must no longer find it.
    screen.frames(raster, 2);
    screen.tick();
    screen.frames(raster, 1);
    expect(screen.links).toEqual(["forums"]);
  });

  test("keeps all links on a canvas that cuts the background off", () => {
    const screen = new Screen({}, { canvasWidth: 640, canvasHeight: 480 });
    const raster = new Raster2D(640, 480);
    // Five links of 131 pixels need 655, more than the 640 there are, yet the first and the last
    // can both be reached.
    for (const x of [3, 630]) {
      screen.press({ x, y: 20 });
      screen.frames(raster, 1);
    }
    expect(screen.links).toEqual(["website", "community"]);
  });

  // The full bar is 702 pixels, twice the 351 at half. 131 percent is held to that, and 0 percent
  // still shows 7 pixels, which is what one percent comes to.
  test.each([
    [0, 7],
    [50, 351],
    [131, 702],
  ])("at %i percent the loading bar is filled over %i pixels", (percentage, width) => {
    const screen = new Screen();
    screen.root.state.isLoading = true;
    const raster = new Raster2D(765, 503);
    expect(screen.root.draw(raster, { text: "Loading", percentage })).toBe("loading");
    const row = raster.pixels.subarray(460 * 765, 461 * 765);
    // The background has one colour, so a pixel that differs from the first one in the row belongs
    // to the bar.
    const ground = row[0];
    expect(row.findIndex((pixel) => pixel !== ground)).toBe(35);
    expect(row.findLastIndex((pixel) => pixel !== ground)).toBe(35 + width - 1);
  });
});
