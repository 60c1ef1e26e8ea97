import { ByteBuf } from "../io/ByteBuf";
import { crc32 } from "../io/crc32";
import { WHIRLPOOL_BYTES } from "../io/Whirlpool";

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
  private readonly groupsByName = new Map<number, number>();

  constructor(data: Uint8Array) {
    const buf = new ByteBuf(data);
    const protocol = buf.readUByte();
    if (protocol < 5 || protocol > 7) {
      throw new Ar5IndexError(`protocol must be 5..7, got ${protocol}`);
    }
    const readCount = protocol === 7 ? () => buf.readLargeSmart() : () => buf.readUShort();
    if (protocol > 5) buf.pos += 4;
    const flags = buf.readUByte();
    const hasNames = (flags & FLAG_NAMES) !== 0;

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
    if (hasNames) for (const id of ids) this.groupsByName.set(buf.readInt(), id);
    this.groupCrcs = readColumn();
    if (flags & FLAG_WHIRLPOOLS) {
      const digests = new Uint8Array(capacity * WHIRLPOOL_BYTES);
      for (const id of ids) buf.readBytes(digests, id * WHIRLPOOL_BYTES, WHIRLPOOL_BYTES);
      this.groupWhirlpools = digests;
    }
    this.groupVersions = readColumn();
    this.fileCounts = new Int32Array(capacity);
    let fileCount = 0;
    for (const id of ids) {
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
    // Nobody asks for a file by its name.
    if (hasNames) for (const id of ids) buf.pos += 4 * this.fileCounts[id];
    if (buf.pos > data.length) throw new Ar5IndexError("the table ends early");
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
    return this.groupsByName.get(ar5NameHash(name)) ?? -1;
  }
}

function advanceId(id: number, delta: number, max: number): number {
  if (id + delta > max) throw new Ar5IndexError(`id ${id + delta} is above ${max}`);
  return id + delta;
}

/** Decodes a table container, once it has the checksum that the master index promises. */
export function decodeVerifiedIndex(
  container: Uint8Array,
  crc: number,
  decompress: (container: Uint8Array) => Uint8Array,
): Ar5Index {
  const actual = crc32(container);
  if (actual !== (crc | 0)) {
    throw new Ar5IndexError(`Invalid CRC - expected:${crc}, got:${actual}`);
  }
  return new Ar5Index(decompress(container));
}

/** The hash under which tables list a name, whatever its case. */
export function ar5NameHash(name: string): number {
  const lower = name.toLowerCase();
  let hash = 0;
  for (let i = 0; i < lower.length; i++) hash = (Math.imul(hash, 31) + lower.charCodeAt(i)) | 0;
  return hash;
}
