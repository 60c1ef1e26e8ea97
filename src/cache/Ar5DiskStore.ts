import { ByteBuf } from "../io/ByteBuf";
import { type DataSource, isWritable, type WritableDataSource } from "./dataSource";

// The data file is a row of 520-byte sectors, and a group is a chain of them. Each sector starts with
// a header that says whose it is:
//
//   group id (2 bytes, or 4 above 65535) | chunk number (2) | next sector (3) | archive id (1)
//
// The archive's index file holds one record for each group id: stored size (3) | first sector (3).
// Sector 0 is never used, so a first or next sector of 0 means that there is none.
const DATA_BLOCK_SIZE = 520;
const INDEX_BLOCK_SIZE = 6;
const LARGE_GROUP_THRESHOLD = 65_535;
const SMALL_BLOCK_HEADER_SIZE = 8;
const LARGE_BLOCK_HEADER_SIZE = 10;

const DEFAULT_MAX_SIZE = 2 ** 31 - 1;
/** What the index record's three size bytes can hold. */
const MAX_RECORDED_SIZE = 2 ** 24 - 1;

interface IndexRecord {
  readonly size: number;
  readonly firstBlock: number;
}

/** Why a load found nothing. */
type LoadMiss = "absent" | "bad-size" | "bad-block" | "truncated" | "header-mismatch";

/** One archive's view of the cache files. */
export class Ar5DiskStore {
  readonly archiveId: number;
  lastMiss: LoadMiss | null = null;
  private readonly dataFile: DataSource;
  private readonly indexFile: DataSource;
  private readonly maxSize: number;
  /** Headers and index records pass through here. */
  private readonly scratch = new ByteBuf(DATA_BLOCK_SIZE);

  constructor(
    archiveId: number,
    dataFile: DataSource,
    indexFile: DataSource,
    maxSize = DEFAULT_MAX_SIZE,
  ) {
    this.archiveId = archiveId;
    this.dataFile = dataFile;
    this.indexFile = indexFile;
    this.maxSize = maxSize;
  }

  get groupCount(): number {
    return Math.floor(this.indexFile.size / INDEX_BLOCK_SIZE);
  }

  readIndexRecord(groupId: number): IndexRecord | null {
    if (groupId < 0 || groupId >= this.groupCount) return null;
    const { scratch } = this;
    const offset = groupId * INDEX_BLOCK_SIZE;
    if (this.indexFile.read(offset, scratch.data, 0, INDEX_BLOCK_SIZE) < INDEX_BLOCK_SIZE) {
      return null;
    }
    scratch.reset();
    return { size: scratch.readUMedium(), firstBlock: scratch.readUMedium() };
  }

  /** The stored bytes of a group, or null with the reason in `lastMiss`. */
  load(groupId: number): Uint8Array | null {
    this.lastMiss = null;
    const record = this.readIndexRecord(groupId);
    if (!record) return this.miss("absent");
    const { size, firstBlock } = record;
    if (size > this.maxSize) return this.miss("bad-size");
    if (firstBlock === 0) return this.miss("absent");
    if (firstBlock > this.lastBlock()) return this.miss("bad-block");

    const headerSize = headerSizeOf(groupId);
    const data = new Uint8Array(size);
    let block = firstBlock;
    let copied = 0;
    for (let chunk = 0; copied < size; chunk++) {
      if (block === 0) return this.miss("truncated");
      const count = Math.min(size - copied, DATA_BLOCK_SIZE - headerSize);
      const offset = block * DATA_BLOCK_SIZE;
      if (
        !this.readHeader(block, headerSize) ||
        this.dataFile.read(offset + headerSize, data, copied, count) < count
      ) {
        return this.miss("truncated");
      }
      const next = this.nextOf(groupId, chunk);
      if (next === null) return this.miss("header-mismatch");
      if (next > this.lastBlock()) return this.miss("bad-block");
      copied += count;
      block = next;
    }
    return data;
  }

  /** Writes a group over its old sectors where it has any, else at the end of the data file. */
  store(groupId: number, data: Uint8Array, size = data.length): void {
    if (size < 0 || size > Math.min(this.maxSize, MAX_RECORDED_SIZE)) {
      throw new RangeError(`group size limit exceeded: ${size}`);
    }
    const dataFile = writable(this.dataFile, "data");
    const indexFile = writable(this.indexFile, "index");
    if (!this.tryStore(groupId, data, size, true, dataFile, indexFile)) {
      this.tryStore(groupId, data, size, false, dataFile, indexFile);
    }
  }

  /** One attempt; fails only when it is to reuse the group's old sectors and they don't line up. */
  tryStore(
    groupId: number,
    data: Uint8Array,
    size: number,
    reuse: boolean,
    dataFile: WritableDataSource,
    indexFile: WritableDataSource,
  ): boolean {
    const firstBlock = reuse ? this.reusableFirstBlock(groupId) : this.appendBlock();
    if (firstBlock === 0) return false;
    this.writeIndexRecord(indexFile, groupId, size, firstBlock);

    const headerSize = headerSizeOf(groupId);
    const dataSize = DATA_BLOCK_SIZE - headerSize;
    let followsOldChain = reuse;
    let block = firstBlock;
    let written = 0;
    for (let chunk = 0; written < size; chunk++) {
      let next = 0;
      if (followsOldChain) {
        const link = this.readHeader(block, headerSize) ? this.nextOf(groupId, chunk) : null;
        if (link === null || link > this.lastBlock()) return false;
        next = link;
      }
      if (next === 0) {
        followsOldChain = false;
        next = this.appendBlock();
        if (next === block) next++;
      }
      const count = Math.min(size - written, dataSize);
      if (written + count === size) next = 0;

      this.writeHeader(dataFile, block, groupId, chunk, next);
      dataFile.write(block * DATA_BLOCK_SIZE + headerSize, data, written, count);
      written += count;
      block = next;
    }
    return true;
  }

  private miss(reason: LoadMiss): null {
    this.lastMiss = reason;
    return null;
  }

  /** The last sector that may hold anything: the file can end inside it. */
  private lastBlock(): number {
    return Math.floor(this.dataFile.size / DATA_BLOCK_SIZE);
  }

  private appendBlock(): number {
    return Math.max(1, Math.ceil(this.dataFile.size / DATA_BLOCK_SIZE));
  }

  private reusableFirstBlock(groupId: number): number {
    const firstBlock = this.readIndexRecord(groupId)?.firstBlock ?? 0;
    return firstBlock > this.lastBlock() ? 0 : firstBlock;
  }

  /** Reads a sector's header into the scratch buffer, if the file holds all of it. */
  private readHeader(block: number, headerSize: number): boolean {
    const offset = block * DATA_BLOCK_SIZE;
    return this.dataFile.read(offset, this.scratch.data, 0, headerSize) === headerSize;
  }

  /** The next sector by the header in the scratch buffer, or null if that is another chunk's. */
  private nextOf(groupId: number, chunk: number): number | null {
    const { scratch } = this;
    scratch.reset();
    const owner = groupId > LARGE_GROUP_THRESHOLD ? scratch.readInt() : scratch.readUShort();
    const number = scratch.readUShort();
    const next = scratch.readUMedium();
    const archive = scratch.readUByte();
    return owner === groupId && number === chunk && archive === this.archiveId ? next : null;
  }

  private writeHeader(
    dataFile: WritableDataSource,
    block: number,
    groupId: number,
    chunk: number,
    next: number,
  ): void {
    const { scratch } = this;
    scratch.reset();
    if (groupId > LARGE_GROUP_THRESHOLD) scratch.writeInt(groupId);
    else scratch.writeShort(groupId);
    scratch.writeShort(chunk).writeMedium(next).writeByte(this.archiveId);
    dataFile.write(block * DATA_BLOCK_SIZE, scratch.data, 0, scratch.pos);
  }

  private writeIndexRecord(
    indexFile: WritableDataSource,
    groupId: number,
    size: number,
    firstBlock: number,
  ): void {
    const { scratch } = this;
    scratch.reset();
    scratch.writeMedium(size).writeMedium(firstBlock);
    indexFile.write(groupId * INDEX_BLOCK_SIZE, scratch.data, 0, INDEX_BLOCK_SIZE);
  }
}

function headerSizeOf(groupId: number): number {
  return groupId > LARGE_GROUP_THRESHOLD ? LARGE_BLOCK_HEADER_SIZE : SMALL_BLOCK_HEADER_SIZE;
}

function writable(source: DataSource, file: string): WritableDataSource {
  if (isWritable(source)) return source;
  throw new TypeError(`the ${file} file is read-only; storing needs a WritableDataSource`);
}
