import type { Ar5Index } from "./Ar5Index";

/** How often a demand for a group took each path, for diagnostics. */
export interface DemandArmCounts {
  /** A background request was overtaken by an urgent one. */
  promoted: number;
  reusedActive: number;
  reusedDownloading: number;
  diskUrgent: number;
  networkUrgent: number;
  urgentsFull: number;
  diskRejectedRequeued: number;
  diskRejectedDropped: number;
}

/** Where an archive gets its table and its groups from. Every answer is for now: ask again later. */
export interface ResourceProvider {
  /** Lets the provider download what nobody has asked for. */
  start(): void;
  // One tick of what the provider does of its own: first what it was given hints of, then all the rest.
  process(): void;
  fetch(): void;
  getIndex(): Ar5Index | null;
  /** A group's container with its version trailer, or null while it is being fetched. */
  data(group: number): Uint8Array | null;
  /** The same for a caller that can wait, which must not hold up the tick with a long check. */
  dataInTime(group: number): Uint8Array | null;
  /** Hints that a group will be wanted. */
  request(group: number): void;
  /** How much of the group has arrived, from 0 to 100. */
  progress(group: number): number;
  demandArms?(): DemandArmCounts;
}
