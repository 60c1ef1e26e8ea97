// Decides what follows a failure of the cache stream: another try, a longer and longer wait before
// it, or the end.
const PASSES_PER_FAILURE = 250;
const MAX_WAIT_PASSES = 3000;

const STATUS_SERVER_FULL = [7, 9];

export interface Ar5StatusState {
  /** The failures that this machine has dealt with. */
  connectAttempts: number;
  /** Passes still to wait before the next handshake step. */
  nextAttempt: number;
  queueAttempts: number;
  queueStatus: number;
  isLoading: boolean;
}

interface Ar5StatusStages {
  crash(reason: string): void;
  advanceHandshake?(): void;
}

export function processAr5Status(state: Ar5StatusState, stages: Ar5StatusStages): void {
  if (state.queueAttempts > state.connectAttempts) {
    state.nextAttempt = Math.min((state.queueAttempts - 1) * PASSES_PER_FAILURE, MAX_WAIT_PASSES);
    const reason = fatalReason(state);
    if (reason) {
      // The failure stays undealt with, so every later pass ends here as well.
      stages.crash(reason);
      return;
    }
  }
  state.connectAttempts = state.queueAttempts;
  if (state.nextAttempt > 0) state.nextAttempt--;
  else stages.advanceHandshake?.();
}

function fatalReason({ queueAttempts, queueStatus, isLoading }: Ar5StatusState): string | null {
  if (queueAttempts >= 2 && queueStatus === 6) return "ar5connect_outofdate";
  if (queueAttempts >= 1 && queueStatus === 48) return "sessionexpired";
  if (queueAttempts < 4) return null;
  if (queueStatus === -1) return "ar5crc";
  if (!isLoading) return null;
  if (STATUS_SERVER_FULL.includes(queueStatus)) return "ar5connect_full";
  return queueStatus > 0 ? "ar5connect" : "ar5io";
}
