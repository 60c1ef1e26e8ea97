/*
 * Checks the container decoder by packing sample data, or by writing headers by hand, and
 * comparing what comes out or which error is thrown. One decoder serves the whole run, so a test
 * also relies on earlier failures having left nothing behind in it. Errors are compared by their
 * text, which pins down which check refuses a container that has several faults.
 */
import { gzipSync } from "node:zlib";
import { describe, expect, test } from "vitest";
import { type Compression, container } from "../../sample/encode/container";
import { ContainerDecoder, ContainerError, readContainerHeader } from "../../src/cache/container";
import { MAX_GROUP_SIZE } from "../../src/cache/server/ar5Queue";
import { mixedData } from "./sampleData";

const decoder = new ContainerDecoder();

/**
 * Writes the sizes as given, without comparing them with the payload, so that a header can lie.
 * Kind 0 has a header of 5 bytes and drops `decompressed`; the other kinds have 9, with that size
 * at offset 5.
 */
function withSizes(kind: number, compressed: number, decompressed: number, payload: Uint8Array) {
  const header = Buffer.alloc(kind === 0 ? 5 : 9);
  header.writeUInt8(kind, 0);
  header.writeInt32BE(compressed, 1);
  if (kind !== 0) header.writeInt32BE(decompressed, 5);
  return Buffer.concat([header, payload]);
}

test.each<Compression>(["none", "bzip2", "gzip"])("unpacks %s containers of any size", (kind) => {
  for (const size of [0, 1, 1000, 150_000]) {
    const data = mixedData(size);
    const packed = container(data, kind);
    const withTrailer = Buffer.concat([packed, Buffer.from([1, 2])]);
    expect(Buffer.compare(decoder.decode(packed), data), `${size} bytes`).toBe(0);
    expect(Buffer.compare(decoder.decode(withTrailer), data), `${size}, trailer`).toBe(0);
  }
});

test("a plain payload is a copy of exactly the declared bytes", () => {
  const packed = withSizes(0, 2, 0, Buffer.from([7, 8, 9]));
  const payload = decoder.decode(packed);
  // Wiping the source after decoding shows that the payload doesn't share its memory.
  packed.fill(0);
  expect([...payload]).toEqual([7, 8]);
});

test("any kind but 0 and 1 is gzip", () => {
  const data = mixedData(100);
  // The compressed size is 0 here and the data still comes out, so for gzip that field doesn't
  // bound the input.
  expect(decoder.decode(withSizes(3, 0, 100, gzipSync(data)))).toEqual(data);
});

describe("sizes", () => {
  test("up to the limit are accepted", () => {
    expect(readContainerHeader(withSizes(2, MAX_GROUP_SIZE, MAX_GROUP_SIZE, Buffer.of()))).toEqual({
      compression: 2,
      compressedSize: MAX_GROUP_SIZE,
      decompressedSize: MAX_GROUP_SIZE,
      payloadOffset: 9,
    });
    expect(readContainerHeader(withSizes(0, 0, 0, Buffer.of())).decompressedSize).toBe(-1);
  });

  test.each([-1, MAX_GROUP_SIZE + 1])("of %i are refused", (size) => {
    expect(() => decoder.decode(withSizes(0, size, 0, Buffer.of()))).toThrow(
      new ContainerError(`compressed size out of range: ${size}`),
    );
    // A compressed size of 0 passes the first check, so that the error comes from the second one.
    expect(() => decoder.decode(withSizes(2, 0, size, Buffer.of()))).toThrow(
      new ContainerError(`decompressed size out of range: ${size}`),
    );
  });
});

const gzipped = gzipSync(mixedData(100));

test.each<[string, Uint8Array]>([
  ["truncated header", Buffer.alloc(4)],
  ["truncated header", Buffer.from([2, 0, 0, 0, 0, 0, 0, 0])],
  ["truncated uncompressed payload", withSizes(0, 3, 0, Buffer.alloc(2))],
  ["bzip2 produced 100 bytes, header declared 101", declared(container(mixedData(100), "bzip2"))],
  ["not a GZip payload", withSizes(2, 0, 0, Buffer.of(31))],
  ["not a GZip payload", withSizes(3, 0, 0, Buffer.alloc(40))],
  ["truncated GZip payload", withSizes(2, 0, 0, gzipped.subarray(0, 17))],
  ["inflate produced 100 bytes, header declared 101", declared(container(mixedData(100), "gzip"))],
])("%s", (text, packed) => {
  expect(() => decoder.decode(packed)).toThrow(new ContainerError(text));
});

/** The container with one byte more declared than it holds. */
function declared(packed: Uint8Array): Uint8Array {
  // Byte 8 is the lowest of the big-endian size at offsets 5 to 8, so 100 becomes 101. It changes
  // the array passed in, and a low byte of 255 would wrap to 0 without a carry.
  packed[8]++;
  return packed;
}

test("a failed decode leaves the decoder usable", () => {
  const data = mixedData(5000);
  for (const kind of ["bzip2", "gzip"] as const) {
    const packed = container(data, kind);
    // Cutting the input at 500 bytes leaves the header whole, so the failure comes while unpacking
    // and not before it starts.
    expect(() => decoder.decode(packed.subarray(0, 500))).toThrow();
    expect(Buffer.compare(decoder.decode(packed), data)).toBe(0);
  }
});
