// Decides whether the bytes of a group may be used. On disk a group is its container, exactly as the
// server sent it, and two more bytes: the low half of its version, by which an outdated copy shows.
import { crc32 } from "../io/crc32";
import type { Ar5Index } from "./Ar5Index";
import { DigestCheck } from "./DigestCheck";

export const VERSION_TRAILER_SIZE = 2;

type GroupFault = "absent" | "too-short" | "crc" | "whirlpool" | "version";

type CrcReport = (received: number, expected: number) => void;

/** A check that can be spread over several ticks. */
export class GroupCheck {
  private readonly digest: DigestCheck | null;
  private readonly otherFault: GroupFault | null;

  constructor(digest: DigestCheck | null, otherFault: GroupFault | null) {
    this.digest = digest;
    this.otherFault = otherFault;
  }

  get finished(): boolean {
    return this.digest?.finished ?? true;
  }

  /** What is wrong with the group; null when it may be used. Valid once the check has finished. */
  get fault(): GroupFault | null {
    return this.digest?.matches === false ? "whirlpool" : this.otherFault;
  }

  advance(hasTime: () => boolean): void {
    this.digest?.advance(hasTime);
  }

  finish(): GroupFault | null {
    this.advance(() => true);
    return this.fault;
  }
}

/**
 * Checks a group that was read from the cache files. When its digest has already proved right in
 * this visit, the CRC is enough to see that the files still hold the same bytes.
 */
export function checkStoredGroup(
  index: Ar5Index,
  group: number,
  stored: Uint8Array | null,
  digestKnown = false,
): GroupCheck {
  if (!stored) return new GroupCheck(null, "absent");
  if (stored.length <= VERSION_TRAILER_SIZE) return new GroupCheck(null, "too-short");
  const body = groupBody(stored);
  if (groupCrcMismatch(index, group, body)) return new GroupCheck(null, "crc");
  const trailer = (stored[stored.length - 2] << 8) | stored[stored.length - 1];
  const isCurrent = trailer === ((index.groupVersions[group] ?? 0) & 0xffff);
  return new GroupCheck(
    digestKnown ? null : digestCheck(index, group, body),
    isCurrent ? null : "version",
  );
}

/** Checks a group that came from the server. A wrong CRC alone is reported but accepted. */
export function checkDownloadedGroup(
  index: Ar5Index,
  group: number,
  data: Uint8Array | null,
  reportCrcMismatch?: CrcReport,
): GroupCheck {
  if (!data || data.length <= VERSION_TRAILER_SIZE) return new GroupCheck(null, "too-short");
  const body = groupBody(data);
  const received = crc32(body);
  const expected = index.groupCrcs[group] ?? 0;
  if (received !== expected) reportCrcMismatch?.(received, expected);
  return new GroupCheck(digestCheck(index, group, body), null);
}

export function verifyStoredGroup(
  index: Ar5Index,
  group: number,
  stored: Uint8Array | null,
): GroupFault | null {
  return checkStoredGroup(index, group, stored).finish();
}

export function verifyDownloadedGroup(
  index: Ar5Index,
  group: number,
  data: Uint8Array | null,
  reportCrcMismatch?: CrcReport,
): GroupFault | null {
  return checkDownloadedGroup(index, group, data, reportCrcMismatch).finish();
}

/** Whether a group without its trailer isn't the one that the archive's table means. */
export function groupCrcMismatch(index: Ar5Index, group: number, body: Uint8Array): boolean {
  return crc32(body) !== (index.groupCrcs[group] ?? 0);
}

/** The same by the digest, which not every table has. */
export function groupWhirlpoolMismatch(index: Ar5Index, group: number, body: Uint8Array): boolean {
  return new GroupCheck(digestCheck(index, group, body), null).finish() !== null;
}

/** Writes the group's version into the two bytes that the download left free. */
export function writeVersionTrailer(index: Ar5Index, group: number, data: Uint8Array): void {
  const version = index.groupVersions[group] ?? 0;
  data[data.length - 2] = version >> 8;
  data[data.length - 1] = version;
}

function groupBody(data: Uint8Array): Uint8Array {
  return data.subarray(0, data.length - VERSION_TRAILER_SIZE);
}

function digestCheck(index: Ar5Index, group: number, body: Uint8Array): DigestCheck | null {
  const expected = index.groupWhirlpool(group);
  return expected && new DigestCheck(body, expected);
}
