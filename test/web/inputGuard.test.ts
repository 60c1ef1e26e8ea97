/*
 * Wraps a handler that throws and checks that the guard reports the error and returns the
 * fallback, and that it skips the handler once the player is logged out.
 */
import { expect, test } from "vitest";
import { inputGuard } from "../../web/wiring/inputGuard";

test("a failed stage is reported, and none runs in the tick that has lost its session", () => {
  const reports: string[] = [];
  const state = {
    loadingError: false,
    genericLoadingError: false,
    isLoading: false,
    loggedIn: true,
  };
  const guard = inputGuard({
    game: { client: { state } },
    reportFrameError: (phase, error) => reports.push(`${phase}: ${error}`),
  });
  // The last argument is the answer for a stage that failed or wasn't run.
  const click = guard(
    "a click",
    (): boolean => {
      throw new Error("nothing to write with");
    },
    true,
  );
  expect(click()).toBe(true);
  expect(reports).toEqual(["a click failed: Error: nothing to write with"]);

  state.loggedIn = false;
  expect(click()).toBe(true);
  // The handler would have thrown again, so the unchanged count shows that it wasn't called.
  expect(reports).toHaveLength(1);
});
