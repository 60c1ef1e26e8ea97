/*
 * Runs the draw step with stages that write their names to a list, and checks which screen is
 * chosen and what is called in which order. The list, the stages and `held.mouseHeld` are set anew
 * before each test.
 */
import { beforeEach, expect, test } from "vitest";
import { type DrawStages, runDraw } from "../../src/client/drawRouter";

const newState = () => ({
  loadingError: false,
  genericLoadingError: false,
  isLoading: false,
  loggedIn: false,
  lobbyOpen: false,
  gameState: 10,
  drawCycle: 0,
});

let calls: string[];
let stages: DrawStages;
const held = { mouseHeld: 0 };
beforeEach(() => {
  calls = [];
  // A value other than 0, so that a reset by the draw can be seen.
  held.mouseHeld = 5;
  const names = ["errorScreen", "sound", "hostFrame", "updateCamera", "gameScreen"] as const;
  const more = ["lobbyScreen", "loginScreen", "present"] as const;
  stages = Object.fromEntries([...names, ...more].map((name) => [name, () => calls.push(name)]));
  stages.report = (error) => calls.push(`${error}`);
});

const before = ["sound", "hostFrame", "updateCamera"];

// The cases fix the precedence: an error beats being logged in, loading sends a logged-in player
// back to the login screen, and the game beats an open lobby. Game state 0 draws but doesn't
// present.
test.each([
  [{}, "login", [...before, "loginScreen", "present"]],
  [{ loggedIn: true, lobbyOpen: true }, "game", [...before, "gameScreen", "present"]],
  [{ loggedIn: true, isLoading: true }, "login", [...before, "loginScreen", "present"]],
  [{ lobbyOpen: true }, "lobby", [...before, "lobbyScreen", "present"]],
  [{ gameState: 0 }, "login", [...before, "loginScreen"]],
  [{ genericLoadingError: true, loggedIn: true }, "error", ["errorScreen"]],
])("%j shows the %s screen", (flags, screen, expected) => {
  const state = { ...newState(), ...flags };
  expect(runDraw(state, stages, held, false)).toBe(screen);
  expect(calls).toEqual(expected);
  const isDrawn = screen !== "error";
  // The error screen neither counts as a draw cycle nor clears the held mouse.
  expect([state.drawCycle, held.mouseHeld]).toEqual(isDrawn ? [1, 0] : [0, 5]);
});

test("a screen that throws is reported and not presented", () => {
  stages.gameScreen = () => {
    throw new Error("no scene");
  };
  expect(runDraw({ ...newState(), loggedIn: true }, stages, held, false)).toBe("game");
  // The three steps before the screen have run already. The error takes the place of `present`,
  // and the held mouse stays uncleared.
  expect(calls).toEqual([...before, "Error: no scene"]);
  expect(held.mouseHeld).toBe(5);
});
