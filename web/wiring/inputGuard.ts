// What a stage of the input pass can't break.
import type { VestrelClient } from "../../src/client/VestrelClient";
import type { ReportFrameError } from "../frameErrors";

export interface InputGuard {
  (what: string, run: () => void): () => void;
  <Result>(what: string, run: () => Result, failed: Result): () => Result;
}

interface Guarded {
  readonly game: { readonly client: Pick<VestrelClient, "state"> | null };
  readonly reportFrameError: ReportFrameError;
}

/** What fails leaves the others their turn, and the tick its packets. */
export const inputGuard =
  ({ game, reportFrameError }: Guarded): InputGuard =>
  <Result>(what: string, run: () => Result, failed?: Result) =>
  () => {
    // The tick that gives up a silent connection goes on to its end, but there is nobody left to tell.
    if (!game.client?.state.loggedIn) return failed;
    try {
      return run();
    } catch (error) {
      reportFrameError(`${what} failed`, error);
      return failed;
    }
  };
