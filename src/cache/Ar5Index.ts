import { ByteBuf } from "../io/ByteBuf";
import { crc32 } from "../io/crc32";
import { WHIRLPOOL_BYTES, whirlpool } from "../io/Whirlpool";
import { sameBytes } from "./sameBytes";

// An archive's table lists its groups and their files, column by column:
//
//   protocol (1) | version (4, from protocol 6 on) | flags (1) | group count
//   for each group: id delta | name hash (4, if named) | crc (4) | whirlpool (64, if given)
//                 | version (4) | file count
//   for each file:  id delta | name hash (4, if named)
//
// Each item above is a whole column: first all id deltas, then all name hashes, and so on. Counts and
// deltas take two bytes, or two to four in protocol 7.
const FLAG_NAMES = 1;
const FLAG_WHIRLPOOLS = 2;

/** A file with this hash is never found. */
const NO_NAME = -1;

/**
 * Arrays go up to the highest id, so a few damaged bytes could ask for all memory. The cache files have
 * room for groups up to 174,761; no group has nearly as many files as this allows.
 */
const MAX_GROUP_ID = (1 << 18) - 1;
const MAX_FILE_ID = (1 << 20) - 1;

export class Ar5IndexError extends Error {
  override name = "Ar5IndexError";

  constructor(message: string) {
    super(`ar5 index: ${message}`);
  }
}

/** The table of an archive. Arrays are indexed by group id; slots of unlisted groups are empty. */
export class Ar5Index {
  readonly protocol: number;
  readonly version: number;
  readonly hasNames: boolean;
  readonly hasWhirlpools: boolean;
  /** The listed groups in ascending order. */
  readonly groupIds: Int32Array;
  /** The highest listed group id + 1. */
  readonly groupCapacity: number;
  readonly groupCrcs: Int32Array;
  readonly groupVersions: Int32Array;
  /** All digests in one array, 64 bytes a group: a table may list a hundred thousand of them. */
  private readonly groupWhirlpools: Uint8Array | null = null;
  readonly fileCounts: Int32Array;
  /** The highest file id + 1 of each group. */
  readonly fileCapacities: Int32Array;
  /** The file ids of a group, or null where they simply count up from 0. */
  readonly fileIds: (Int32Array | null)[];
  /** The CRC-32 of the container that the table came in, if it came in one. */
  containerCrc: number | null = null;

  private groupNameHashes: Int32Array | null = null;
  /** Of all files in the order of the table; `firstFiles` says where each group's begin. */
  private fileNameHashes: Int32Array | null = null;
  private readonly firstFiles: Int32Array;
  // Made when the first name is asked for: few tables ever are.
  private groupsByName: Map<number, number> | null = null;
  private readonly filesByName = new Map<number, Map<number, number>>();
  private groupNamesDropped = false;
  private fileNamesDropped = false;

  constructor(data: Uint8Array) {
    const buf = new ByteBuf(data);
    const protocol = buf.readUByte();
    this.protocol = protocol;
    if (protocol < 5 || protocol > 7) {
      throw new Ar5IndexError(`protocol must be 5..7, got ${protocol}`);
    }
    const readCount = protocol === 7 ? () => buf.readLargeSmart() : () => buf.readUShort();
    this.version = protocol === 5 ? 0 : buf.readInt();
    const flags = buf.readUByte();
    this.hasNames = (flags & FLAG_NAMES) !== 0;
    this.hasWhirlpools = (flags & FLAG_WHIRLPOOLS) !== 0;

    const groupCount = readCount();
    // Reading past the end gives zeros: without this check a cut table could take for ever.
    if (groupCount > data.length) throw new Ar5IndexError("the table ends early");
    const ids = new Int32Array(groupCount);
    for (let i = 0, id = 0; i < groupCount; i++) {
      id = advanceId(id, readCount(), MAX_GROUP_ID);
      ids[i] = id;
    }
    this.groupIds = ids;
    const capacity = ids.length === 0 ? 0 : ids[ids.length - 1] + 1;
    this.groupCapacity = capacity;

    const readColumn = (): Int32Array => {
      const column = new Int32Array(capacity);
      for (const id of ids) column[id] = buf.readInt();
      return column;
    };
    if (this.hasNames) this.groupNameHashes = readColumn();
    this.groupCrcs = readColumn();
    if (this.hasWhirlpools) {
      const digests = new Uint8Array(capacity * WHIRLPOOL_BYTES);
      for (const id of ids) buf.readBytes(digests, id * WHIRLPOOL_BYTES, WHIRLPOOL_BYTES);
      this.groupWhirlpools = digests;
    }
    this.groupVersions = readColumn();
    this.fileCounts = new Int32Array(capacity);
    this.firstFiles = new Int32Array(capacity);
    let fileCount = 0;
    for (const id of ids) {
      this.firstFiles[id] = fileCount;
      this.fileCounts[id] = readCount();
      fileCount += this.fileCounts[id];
    }
    if (fileCount > data.length) {
      throw new Ar5IndexError(`the table has no room for ${fileCount} files`);
    }

    this.fileCapacities = new Int32Array(capacity);
    this.fileIds = new Array(capacity).fill(null);
    for (const id of ids) {
      const count = this.fileCounts[id];
      const start = buf.pos;
      let last = 0;
      for (let i = 0; i < count; i++) last = advanceId(last, readCount(), MAX_FILE_ID);
      this.fileCapacities[id] = count === 0 ? 0 : last + 1;
      if (this.fileCapacities[id] === count) continue;
      // Few groups have gaps, so only theirs are read again and kept.
      buf.pos = start;
      const fileIds = new Int32Array(count);
      for (let i = 0, fileId = 0; i < count; i++) {
        fileId += readCount();
        fileIds[i] = fileId;
      }
      this.fileIds[id] = fileIds;
    }
    if (this.hasNames) {
      this.fileNameHashes = new Int32Array(fileCount).map(() => buf.readInt());
    }
    if (buf.pos > data.length) throw new Ar5IndexError("the table ends early");
  }

  get groupCount(): number {
    return this.groupIds.length;
  }

  /** The id of the file at a position of a listed group. */
  fileIdAt(groupId: number, position: number): number {
    return this.fileIds[groupId]?.[position] ?? position;
  }

  /** The digest that a group's container must have, if the table gives one. */
  groupWhirlpool(groupId: number): Uint8Array | null {
    if (!this.groupWhirlpools || !this.hasGroup(groupId)) return null;
    const start = groupId * WHIRLPOOL_BYTES;
    return this.groupWhirlpools.subarray(start, start + WHIRLPOOL_BYTES);
  }

  hasGroup(groupId: number): boolean {
    return groupId >= 0 && groupId < this.groupCapacity && this.fileCapacities[groupId] > 0;
  }

  /** Whether a file is listed, and not merely a gap between listed ones. */
  hasFile(groupId: number, fileId: number): boolean {
    const ids = this.fileIds[groupId];
    if (!ids) return fileId >= 0 && fileId < (this.fileCounts[groupId] ?? 0);
    let low = 0;
    let high = ids.length - 1;
    while (low < high) {
      const middle = (low + high) >> 1;
      if (ids[middle] < fileId) low = middle + 1;
      else high = middle;
    }
    return ids[low] === fileId;
  }

  groupIdForName(name: string): number {
    return this.groupIdForNameHash(ar5NameHash(name));
  }

  groupIdForNameHash(nameHash: number): number {
    if (this.groupNamesDropped) {
      throw new Ar5IndexError("the group names were dropped by reset_names");
    }
    const hashes = this.groupNameHashes;
    if (!hashes) return -1;
    let byName = this.groupsByName;
    if (!byName) {
      byName = new Map();
      for (const id of this.groupIds) byName.set(hashes[id], id);
      this.groupsByName = byName;
    }
    return byName.get(nameHash) ?? -1;
  }

  fileIdForName(groupId: number, name: string): number {
    if (this.fileNamesDropped) {
      throw new Ar5IndexError("the file names were dropped by reset_names");
    }
    const hashes = this.fileNameHashes;
    if (!hashes || !this.hasGroup(groupId)) return -1;
    let byName = this.filesByName.get(groupId);
    if (!byName) {
      byName = new Map();
      for (let position = 0; position < this.fileCounts[groupId]; position++) {
        const hash = hashes[this.firstFiles[groupId] + position];
        if (hash !== NO_NAME) byName.set(hash, this.fileIdAt(groupId, position));
      }
      this.filesByName.set(groupId, byName);
    }
    return byName.get(ar5NameHash(name)) ?? -1;
  }

  /** Frees the names. Asking for one afterwards is an error, unlike in a table that never had any. */
  dropNames(groupNames: boolean, fileNames: boolean): void {
    if (groupNames) {
      this.groupNameHashes = null;
      this.groupsByName = null;
      this.groupNamesDropped = true;
    }
    if (fileNames) {
      this.fileNameHashes = null;
      this.filesByName.clear();
      this.fileNamesDropped = true;
    }
  }
}

function advanceId(id: number, delta: number, max: number): number {
  if (id + delta > max) throw new Ar5IndexError(`id ${id + delta} is above ${max}`);
  return id + delta;
}

/**
 * Decodes a table container, once it has the checksum that the master index promises, and the digest
 * unless the caller has checked that.
 */
export function decodeVerifiedIndex(
  container: Uint8Array,
  crc: number,
  expectedWhirlpool: Uint8Array | null,
  decompress: (container: Uint8Array) => Uint8Array,
): Ar5Index {
  const actual = crc32(container);
  if (actual !== (crc | 0)) {
    throw new Ar5IndexError(`Invalid CRC - expected:${crc | 0}, got:${actual}`);
  }
  if (expectedWhirlpool) checkWhirlpool(container, expectedWhirlpool);
  const index = new Ar5Index(decompress(container));
  index.containerCrc = actual;
  return index;
}

function checkWhirlpool(container: Uint8Array, expected: Uint8Array): void {
  if (expected.length !== WHIRLPOOL_BYTES) {
    throw new Ar5IndexError(
      `Error checksum - whirlpool length must be ${WHIRLPOOL_BYTES} bytes long, ` +
        `but received: ${expected.length}`,
    );
  }
  if (!sameBytes(whirlpool(container), expected)) throw new Ar5IndexError("Invalid Whirlpool");
}

/** The hash under which tables list a name, whatever its case. */
export function ar5NameHash(name: string): number {
  const lower = name.toLowerCase();
  let hash = 0;
  for (let i = 0; i < lower.length; i++) hash = (Math.imul(hash, 31) + lower.charCodeAt(i)) | 0;
  return hash;
}
