// A container is how the cache stores and sends everything: compression kind, length, payload.
import { gzipSync } from "node:zlib";
import { ByteWriter } from "./ByteWriter";
import { bzip2 } from "./bzip2";

export type Compression = "none" | "bzip2" | "gzip";

export function container(payload: Uint8Array, compression: Compression = "none"): Uint8Array {
  switch (compression) {
    case "none":
      return new ByteWriter().byte(0).int(payload.length).bytes(payload).toBytes();
    case "bzip2":
      return compressed(1, bzip2(payload), payload.length);
    case "gzip":
      return compressed(2, gzipSync(payload, { level: 9 }), payload.length);
  }
}

function compressed(kind: number, packed: Uint8Array, length: number): Uint8Array {
  return new ByteWriter().byte(kind).int(packed.length).int(length).bytes(packed).toBytes();
}

/** Joins a group's files, given in the order of their ids; a single file is the whole payload. */
export function joinFiles(files: readonly Uint8Array[]): Uint8Array {
  const payload = new ByteWriter();
  for (const file of files) payload.bytes(file);
  if (files.length > 1) {
    let previous = 0;
    for (const file of files) {
      payload.int(file.length - previous);
      previous = file.length;
    }
    payload.byte(1); // all files lie in one run of chunks
  }
  return payload.toBytes();
}
