import { ByteBuf } from "../io/ByteBuf";
import type { Ar5Index } from "./Ar5Index";
import { ContainerDecoder } from "./container";
import { splitGroup } from "./groupSplit";
import type { DemandArmCounts, ResourceProvider } from "./ResourceProvider";

/** Files stay once they have been split out of their group. */
export const STORE_PACKED = 0;
/** A file is dropped once it has been read. */
export const STORE_RELEASE_FILE = 1;
/** All files of a group are dropped once one has been read. */
export const STORE_RELEASE_GROUP = 2;

export type StoreType =
  typeof STORE_PACKED | typeof STORE_RELEASE_FILE | typeof STORE_RELEASE_GROUP;

/** The four key words of an encrypted group. */
type XteaKeys = ArrayLike<number>;

/** Kept files up to this size are handed out as they are; of a larger one each reader gets a copy. */
const SHARED_FILE_SIZE = 136;

/** Encrypted groups keep their compression byte and length in the clear. */
const XTEA_START = 5;

export class Ar5Error extends Error {
  override name = "Ar5Error";
}

/**
 * One archive of the cache. Nothing here waits: an answer that isn't there yet is null, false, -1 or
 * 0, what will bring it has been asked for, and the caller asks again in a later tick.
 */
export class Ar5 {
  private readonly provider: ResourceProvider;
  private readonly storeType: StoreType;
  private readonly releaseGroups: boolean;
  private readonly decoder: ContainerDecoder;
  private index: Ar5Index | null = null;
  /** By group id: the container, followed by its version trailer. */
  private groups: (Uint8Array | null)[] = [];
  /** By group id, then by file id. */
  private files: ((Uint8Array | null)[] | null)[] = [];

  constructor(
    provider: ResourceProvider,
    storeType: StoreType,
    releaseGroups: boolean,
    decoder = new ContainerDecoder(),
  ) {
    this.provider = provider;
    this.storeType = storeType;
    this.releaseGroups = releaseGroups;
    this.decoder = decoder;
  }

  /** Whether the archive's table has arrived. */
  isReady(): boolean {
    return this.table() !== null;
  }

  table(): Ar5Index | null {
    if (this.index) return this.index;
    const index = this.provider.getIndex();
    if (!index) return null;
    this.index = index;
    this.groups = new Array(index.groupCapacity).fill(null);
    this.files = new Array(index.groupCapacity).fill(null);
    return index;
  }

  // ── What the table lists ──

  groupExists(groupId: number): boolean {
    return this.table()?.hasGroup(groupId) ?? false;
  }

  /** A test of bounds: a gap between the group's files passes. */
  fileExists(groupId: number, fileId: number): boolean {
    return fileId >= 0 && fileId < this.groupSize(groupId);
  }

  groupId(groupName: string): number {
    return this.listedGroup(this.table()?.groupIdForName(groupName));
  }

  /** The group's file ids, or null for a group that isn't listed. */
  groupFiles(groupId: number): Int32Array | null {
    const index = this.table();
    if (!index?.hasGroup(groupId)) return null;
    return (
      index.fileIds[groupId] ??
      Int32Array.from({ length: index.fileCounts[groupId] }, (_, fileId) => fileId)
    );
  }

  /** The group's highest file id + 1. */
  groupSize(groupId: number): number {
    return this.table()?.fileCapacities[groupId] ?? 0;
  }

  /** The archive's highest group id + 1; -1 before the table is there. */
  groupCapacity(): number {
    return this.table()?.groupCapacity ?? -1;
  }

  // ── Loading ──

  loadGroup(groupId: number): boolean {
    if (!this.groupExists(groupId)) return false;
    if (!this.groups[groupId]) this.cacheGroup(groupId);
    return this.groups[groupId] !== null;
  }

  /** Whether the file can be had at once, though it may yet have to be split out of its group. */
  loadFile(groupId: number, fileId: number): boolean {
    if (!this.listsFile(groupId, fileId)) return false;
    return Boolean(this.files[groupId]?.[fileId]) || this.loadGroup(groupId);
  }

  /** Hints that a group will be wanted. */
  requestGroup(groupId: number): void {
    this.provider.request(groupId);
  }

  /** Asks the provider for a listed group and keeps what it has. */
  cacheGroup(groupId: number): void {
    this.groups[groupId] = this.provider.data(groupId);
  }

  // ── Reading ──

  getFile(groupId: number, fileId: number, keys: XteaKeys | null = null): Uint8Array | null {
    if (!this.listsFile(groupId, fileId)) return null;
    if (!this.files[groupId]?.[fileId] && !this.deserialise(groupId, fileId, keys)) {
      this.cacheGroup(groupId);
      if (!this.deserialise(groupId, fileId, keys)) return null;
    }
    const file = this.files[groupId]?.[fileId];
    if (!file) return null;
    this.releaseFile(groupId, fileId);
    return this.storeType === STORE_PACKED && file.length > SHARED_FILE_SIZE ? file.slice() : file;
  }

  getFileFromNamedGroup(groupName: string, fileId: number): Uint8Array | null {
    return this.getFile(this.groupId(groupName), fileId);
  }

  /** Reads by the one id that tells a file in an archive of one group or of one-file groups. */
  getFileAmbiguous(id: number): Uint8Array | null {
    const groupId = this.groupOfAmbiguous(id);
    return groupId < 0 ? null : this.getFile(groupId, this.fileOfAmbiguous(id));
  }

  /** Drops a group's files but keeps its container. */
  uncacheFiles(groupId: number): void {
    if (this.groupExists(groupId)) this.files[groupId] = null;
  }

  /** Drops what is held of a group that has proved damaged, so that the next reader sends for it anew. */
  discardGroup(groupId: number): void {
    this.groups[groupId] = null;
    this.files[groupId] = null;
  }

  /** The group that such an id stands for, or -1. */
  groupOfAmbiguous(id: number): number {
    const capacity = this.groupCapacity();
    if (capacity === 1) return 0;
    if (!this.groupExists(id)) return -1;
    if (this.groupSize(id) === 1) return id;
    throw new Ar5Error("Unable to determine if id is groupid or fileid");
  }

  fileOfAmbiguous(id: number): number {
    return this.groupCapacity() === 1 ? id : 0;
  }

  /** Splits a held group into its files; answers whether they are there now. */
  deserialise(groupId: number, fileId: number, keys: XteaKeys | null): boolean {
    const index = this.table();
    const container = this.groups[groupId];
    if (!index?.hasGroup(groupId) || !container) return false;
    const count = index.fileCounts[groupId];
    const files = this.files[groupId] ?? new Array(index.fileCapacities[groupId]).fill(null);
    this.files[groupId] = files;
    if (holdsAll(index, groupId, files)) return true;

    const payload = this.decoder.decode(keys ? deciphered(container, keys) : container);
    if (this.releaseGroups) this.groups[groupId] = null;
    const onlyAsked = this.storeType === STORE_RELEASE_GROUP && count > 1;
    splitGroup(payload, count).forEach((file, position) => {
      const id = index.fileIdAt(groupId, position);
      if (!onlyAsked || (id === fileId && file.length > 0)) files[id] = file;
    });
    return true;
  }

  // ── Progress ──

  /** From 0 to 100. */
  groupProgress(groupId: number): number {
    if (!this.groupExists(groupId)) return 0;
    return this.groups[groupId] ? 100 : this.provider.progress(groupId);
  }

  /** 100 once every listed group is there, 0 until then. */
  archiveProgress(): number {
    const index = this.table();
    if (!index) return 0;
    for (const groupId of index.groupIds) {
      if (index.fileCounts[groupId] > 0 && this.groupProgress(groupId) < 100) return 0;
    }
    return 100;
  }

  /** Whether every listed group is held. Asking also requests those that are missing. */
  isComplete(): boolean {
    const index = this.table();
    if (!index) return false;
    let complete = true;
    for (const groupId of index.groupIds) {
      if (this.groups[groupId] || !index.hasGroup(groupId)) continue;
      this.groups[groupId] = this.provider.dataInTime(groupId);
      if (!this.groups[groupId]) complete = false;
    }
    return complete;
  }

  /** How demands for groups were served, for diagnostics. */
  demandArms(): DemandArmCounts | null {
    return this.provider.demandArms?.() ?? null;
  }

  /** Unlike `fileExists` false for a gap: that must not bring a group back that has been dropped. */
  private listsFile(groupId: number, fileId: number): boolean {
    return this.table()?.hasFile(groupId, fileId) ?? false;
  }

  private listedGroup(groupId = -1): number {
    return this.groupExists(groupId) ? groupId : -1;
  }

  private releaseFile(groupId: number, fileId: number): void {
    const files = this.files[groupId];
    if (!files || this.storeType === STORE_PACKED) return;
    files[fileId] = null;
    if (this.storeType === STORE_RELEASE_GROUP || files.length === 1) this.files[groupId] = null;
  }
}

function holdsAll(index: Ar5Index, groupId: number, files: readonly unknown[]): boolean {
  for (let position = 0; position < index.fileCounts[groupId]; position++) {
    if (!files[index.fileIdAt(groupId, position)]) return false;
  }
  return true;
}

/** A deciphered copy, so that the container survives a wrong key. Four zeros mean no encryption. */
function deciphered(container: Uint8Array, keys: XteaKeys): Uint8Array {
  if (!keys[0] && !keys[1] && !keys[2] && !keys[3]) return container;
  const copy = ByteBuf.wrap(container.slice());
  copy.xteaDecrypt(keys, XTEA_START, copy.capacity);
  return copy.data;
}
