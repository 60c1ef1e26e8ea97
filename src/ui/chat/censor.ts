// The data of the chat word filter: bad words, domains, top-level domains and text fragments, read
// from the word-filter archive. The client keeps it but filters nothing: every chat line passes as
// it came.
import { ByteBuf } from "../../io/ByteBuf";

export interface CensorConfig {
  readonly fragments: Int32Array;
  readonly badWords: readonly string[];
  /** Per word its pairs of signed bytes; null for a word without any. */
  readonly badWordCodes: readonly (readonly CodePair[] | null)[];
  readonly domains: readonly string[];
  readonly tlds: readonly string[];
  readonly tldTypes: Int32Array;
}

type CodePair = readonly [number, number];

class CensorError extends Error {
  override readonly name = "CensorError";
}

export function loadCensorConfig(archive: {
  getFile(name: string): Uint8Array | null;
}): CensorConfig {
  const member = (name: string) => {
    const bytes = archive.getFile(name);
    if (!bytes) throw new CensorError(`the wordenc archive has no ${name}`);
    return ByteBuf.wrap(bytes);
  };
  const fragmentsFile = member("fragmentsenc.txt");
  const badFile = member("badenc.txt");
  const domainFile = member("domainenc.txt");
  const tldFile = member("tldlist.txt");
  return {
    ...readBadEnc(badFile),
    domains: readDomainEnc(domainFile),
    fragments: readFragmentsEnc(fragmentsFile),
    ...readTldList(tldFile),
  };
}

function readBadEnc(buffer: ByteBuf): Pick<CensorConfig, "badWords" | "badWordCodes"> {
  const count = readCount(buffer);
  const badWords: string[] = [];
  const badWordCodes: (CodePair[] | null)[] = [];
  for (let i = 0; i < count; i++) {
    badWords.push(readChars(buffer));
    const pairs: CodePair[] = [];
    for (let left = buffer.readUByte(); left > 0; left--) {
      pairs.push([buffer.readByte(), buffer.readByte()]);
    }
    badWordCodes.push(pairs.length > 0 ? pairs : null);
  }
  return { badWords, badWordCodes };
}

function readDomainEnc(buffer: ByteBuf): string[] {
  return Array.from({ length: readCount(buffer) }, () => readChars(buffer));
}

function readFragmentsEnc(buffer: ByteBuf): Int32Array {
  return Int32Array.from({ length: readCount(buffer) }, () => buffer.readUShort());
}

function readTldList(buffer: ByteBuf): Pick<CensorConfig, "tlds" | "tldTypes"> {
  const tldTypes = new Int32Array(readCount(buffer));
  const tlds: string[] = [];
  for (let i = 0; i < tldTypes.length; i++) {
    tldTypes[i] = buffer.readUByte();
    tlds.push(readChars(buffer));
  }
  return { tlds, tldTypes };
}

/** A text of one byte a character behind its length. */
function readChars(buffer: ByteBuf): string {
  let text = "";
  for (let left = buffer.readUByte(); left > 0; left--) {
    text += String.fromCharCode(buffer.readUByte());
  }
  return text;
}

/** The count that heads each file. An entry takes a byte at least, so no count can pass what's left. */
function readCount(buffer: ByteBuf): number {
  const count = buffer.readInt();
  const left = buffer.capacity - buffer.pos;
  if (count < 0 || count > left) {
    throw new CensorError(`a word filter file lists ${count} entries in ${left} bytes`);
  }
  return count;
}
