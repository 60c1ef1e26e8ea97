// The legacy archive of named files: a table of name hashes and sizes, then the files. It is packed
// with bzip2 either as a whole, the files inside then lying plain, or file by file.
import { ByteBuf } from "../io/ByteBuf";
import { Bzip2Decoder } from "../io/Bzip2Decoder";

const HEADER_SIZE = 6;

interface Entry {
  readonly nameHash: number;
  readonly size: number;
  readonly storedSize: number;
  readonly offset: number;
}

/** The archive's signed 32-bit hash of a file name; capitals and small letters are the same to it. */
export function mrvNameHash(name: string): number {
  const upper = name.toUpperCase();
  let hash = 0;
  for (let i = 0; i < upper.length; i++) hash = (hash * 61 + upper.charCodeAt(i) - 32) | 0;
  return hash;
}

export class FileArchive {
  private readonly data: Uint8Array;
  private readonly entries: readonly Entry[];
  private readonly isArchiveCompressed: boolean;
  private readonly bzip2 = new Bzip2Decoder();

  constructor(bytes: Uint8Array) {
    const header = ByteBuf.wrap(bytes);
    const size = header.readUMedium();
    const storedSize = header.readUMedium();
    this.isArchiveCompressed = storedSize !== size;
    this.data = this.isArchiveCompressed
      ? this.expand(bytes, HEADER_SIZE, size)
      : bytes.subarray(HEADER_SIZE);
    this.entries = readEntries(this.data);
  }

  get fileCount(): number {
    return this.entries.length;
  }

  /** In the order of the table. */
  nameHashes(): number[] {
    return this.entries.map((entry) => entry.nameHash);
  }

  has(name: string): boolean {
    return this.find(name) !== undefined;
  }

  /** The file's bytes as a new array, or null when the archive has no file of that name. */
  getFile(name: string): Uint8Array | null {
    const entry = this.find(name);
    if (entry === undefined) return null;
    const { offset, size } = entry;
    return this.isArchiveCompressed
      ? new Uint8Array(this.data.subarray(offset, offset + size))
      : this.expand(this.data, offset, size);
  }

  private find(name: string): Entry | undefined {
    const hash = mrvNameHash(name);
    return this.entries.find((entry) => entry.nameHash === hash);
  }

  private expand(packed: Uint8Array, start: number, size: number): Uint8Array {
    const expanded = new Uint8Array(size);
    this.bzip2.decompress(packed, start, expanded);
    return expanded;
  }
}

function readEntries(data: Uint8Array): Entry[] {
  const table = ByteBuf.wrap(data);
  const count = table.readUShort();
  const fields = Array.from({ length: count }, () => ({
    nameHash: table.readInt(),
    size: table.readUMedium(),
    storedSize: table.readUMedium(),
  }));
  let next = table.pos;
  return fields.map((entry) => {
    const offset = next;
    next += entry.storedSize;
    return { ...entry, offset };
  });
}
