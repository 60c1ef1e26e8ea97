import type { Ar5Index } from "./Ar5Index";

export const GROUP_UNKNOWN = 0;
/** Held in the cache files and checked. */
export const GROUP_PRESENT = 1;
/** Not held, or held but no good. */
export const GROUP_INVALID = -1;

/** What a walk reads in one tick at most, so that a row of large groups can't hold up the next. */
const BYTES_PER_TICK = 256 * 1024;

/** The groups of an archive, as the walk reaches them. */
interface WalkedGroups {
  status(group: number): number;
  storedSize(group: number): number;
  /** Takes the check of a group in the files a step further. */
  verify(group: number): void;
  /** Takes the download of a group a step further. */
  download(group: number): void;
  /** Whether there is neither time nor room for another check. */
  checksHeldUp(): boolean;
  /** Whether the archive is to be downloaded at all. */
  mayDownload(): boolean;
  downloadsHeldUp(): boolean;
}

/**
 * Goes through a whole archive in the background: first it has every group in the cache files checked,
 * then every other one downloaded.
 */
export class ArchiveWalk {
  private readonly groups: WalkedGroups;
  private phase: "verify" | "download" | "over" = "verify";
  /** The group that is visited next. */
  private next = 0;
  /** Visited groups that the phase isn't done with. */
  private readonly waiting: number[] = [];

  constructor(groups: WalkedGroups) {
    this.groups = groups;
  }

  get over(): boolean {
    return this.phase === "over";
  }

  /** The group whose check has been under way for longest, 0 for none; null once all are checked. */
  get checkedGroup(): number | null {
    return this.phase === "verify" ? (this.waiting[0] ?? 0) : null;
  }

  /** One tick's part of the way. */
  step(index: Ar5Index): void {
    if (this.over || !this.walk(index)) return;
    const goesOn = this.phase === "verify" && this.groups.mayDownload();
    this.phase = goesOn ? "download" : "over";
  }

  /** True once the current phase is over. */
  private walk(index: Ar5Index): boolean {
    const { waiting } = this;
    let left = 0;
    for (const group of waiting) {
      if (!this.visit(group)) waiting[left++] = group;
    }
    waiting.length = left;

    let bytes = 0;
    for (; this.next < index.groupCapacity; this.next++) {
      const group = this.next;
      if (index.fileCounts[group] === 0 || this.isSettled(group)) continue;
      if (bytes >= BYTES_PER_TICK || this.isHeldUp()) return false;
      if (this.phase === "verify") bytes += this.groups.storedSize(group);
      if (!this.visit(group)) waiting.push(group);
    }
    if (waiting.length > 0) return false;
    this.next = 0;
    return true;
  }

  /** Answers whether the current phase is done with the group. */
  private visit(group: number): boolean {
    if (this.isSettled(group)) return true;
    if (this.phase === "verify") this.groups.verify(group);
    else this.groups.download(group);
    return this.isSettled(group);
  }

  private isSettled(group: number): boolean {
    const status = this.groups.status(group);
    return this.phase === "verify" ? status !== GROUP_UNKNOWN : status === GROUP_PRESENT;
  }

  private isHeldUp(): boolean {
    return this.phase === "verify" ? this.groups.checksHeldUp() : this.groups.downloadsHeldUp();
  }
}
