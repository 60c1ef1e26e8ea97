// Why the loading bar stands still, for whoever waits for it.
import type { VestrelBoot } from "../src/app/VestrelBoot";

/** The cache server's answers when it takes no more clients. */
const STATUS_FULL: readonly number[] = [7, 9];
const STATUS_BAD_DATA = -1;
const LONG_SILENCE_MILLIS = 5000;

const FULL = "The cache server is full, trying again";
export const UNREACHABLE = "The cache server can't be reached, trying again";
const SILENT = "The cache server doesn't answer";

/** What keeps the cache from arriving, null while all goes well. Asked in every tick of the load. */
export function cacheTrouble({
  queue,
  handshake,
  clock,
}: Pick<VestrelBoot, "queue" | "handshake" | "clock">): string | null {
  // A good group sets the attempts back.
  if (queue.connectAttempts > 0 && queue.connectStatus !== STATUS_BAD_DATA) {
    return STATUS_FULL.includes(queue.connectStatus) ? FULL : UNREACHABLE;
  }
  const awaited = queue.urgentsActive.length + queue.normalsActive.length;
  const silence = queue.streamOpen
    ? awaited > 0 && queue.latency > LONG_SILENCE_MILLIS
    : handshake.socketOpen && clock() - handshake.headerSentAt > LONG_SILENCE_MILLIS;
  return silence ? SILENT : null;
}
