// The container in which every archive table and group travels and is stored: the compression kind,
// the sizes and the packed payload, and on stored groups a version trailer, which is not read here.

import { Bzip2Decoder } from "../io/Bzip2Decoder";
import { Inflater } from "../io/Inflater";
import { MAX_GROUP_SIZE } from "./server/ar5Queue";

const COMPRESSION_NONE = 0;
const COMPRESSION_BZIP2 = 1;

// Any other kind is one gzip member without optional header fields.
const GZIP_HEADER_SIZE = 10;
const GZIP_TRAILER_SIZE = 8;

interface ContainerHeader {
  readonly compression: number;
  readonly compressedSize: number;
  /** -1 when the payload is not compressed. */
  readonly decompressedSize: number;
  readonly payloadOffset: number;
}

export class ContainerError extends Error {
  override readonly name = "ContainerError";

  constructor(text: string) {
    super(`ar5 container: ${text}`);
  }
}

export function readContainerHeader(data: Uint8Array): ContainerHeader {
  if (data.length < 5) throw new ContainerError("truncated header");
  const fields = new DataView(data.buffer, data.byteOffset, data.byteLength);
  const compression = data[0];
  const compressedSize = fields.getInt32(1);
  if (!isGroupSize(compressedSize)) {
    throw new ContainerError(`compressed size out of range: ${compressedSize}`);
  }
  if (compression === COMPRESSION_NONE) {
    return { compression, compressedSize, decompressedSize: -1, payloadOffset: 5 };
  }
  if (data.length < 9) throw new ContainerError("truncated header");
  const decompressedSize = fields.getInt32(5);
  if (!isGroupSize(decompressedSize)) {
    throw new ContainerError(`decompressed size out of range: ${decompressedSize}`);
  }
  return { compression, compressedSize, decompressedSize, payloadOffset: 9 };
}

function isGroupSize(size: number): boolean {
  return size >= 0 && size <= MAX_GROUP_SIZE;
}

/** Unpacks containers; it keeps its decompressors, so each owner has a decoder of its own. */
export class ContainerDecoder {
  private readonly inflater = new Inflater();
  /** Made for the first bzip2 container: they are rare, and the decoder is large. */
  private bzip2: Bzip2Decoder | null = null;

  /** The container's payload as a new array. Bytes after the payload are ignored. */
  decode(data: Uint8Array): Uint8Array {
    const { compression, compressedSize, decompressedSize, payloadOffset } =
      readContainerHeader(data);
    if (compression === COMPRESSION_NONE) {
      const end = payloadOffset + compressedSize;
      if (end > data.length) throw new ContainerError("truncated uncompressed payload");
      return new Uint8Array(data.subarray(payloadOffset, end));
    }

    const isBzip2 = compression === COMPRESSION_BZIP2;
    if (!isBzip2) checkGzip(data, payloadOffset);
    const payload = new Uint8Array(decompressedSize);
    const written = isBzip2
      ? this.expand(data, payloadOffset, payload)
      : this.inflater.inflate(
          data,
          payloadOffset + GZIP_HEADER_SIZE,
          data.length - GZIP_TRAILER_SIZE,
          payload,
        );
    if (written !== decompressedSize) {
      const method = isBzip2 ? "bzip2" : "inflate";
      throw new ContainerError(
        `${method} produced ${written} bytes, header declared ${decompressedSize}`,
      );
    }
    return payload;
  }

  private expand(data: Uint8Array, offset: number, payload: Uint8Array): number {
    this.bzip2 ??= new Bzip2Decoder();
    return this.bzip2.decompress(data, offset, payload, data.length);
  }
}

function checkGzip(data: Uint8Array, offset: number): void {
  if (data[offset] !== 31 || data[offset + 1] !== 139) {
    throw new ContainerError("not a GZip payload");
  }
  if (data.length - GZIP_TRAILER_SIZE < offset + GZIP_HEADER_SIZE) {
    throw new ContainerError("truncated GZip payload");
  }
}
