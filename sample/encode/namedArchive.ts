// The older archive format inside the cache's data archive: named files, packed with bzip2 either
// together or one by one.
import { ByteWriter } from "./ByteWriter";
import { bzip2 } from "./bzip2";

export type NamedFiles = Readonly<Record<string, Uint8Array>>;

export function encodeNamedArchive(
  files: NamedFiles,
  packed: "together" | "one by one" = "together",
): Uint8Array {
  const together = packed === "together";
  const members = Object.entries(files).map(([name, bytes]) => ({
    name,
    size: bytes.length,
    stored: together ? bytes : bzip2(bytes),
  }));
  const body = new ByteWriter().short(members.length);
  for (const { name, size, stored } of members) {
    body.int(upperNameHash(name)).medium(size).medium(stored.length);
  }
  for (const { stored } of members) body.bytes(stored);

  const plain = body.toBytes();
  const sent = together ? bzip2(plain) : plain;
  if (together && sent.length === plain.length) {
    // Equal lengths would tell the reader that the members are packed one by one.
    return encodeNamedArchive(files, "one by one");
  }
  return new ByteWriter().medium(plain.length).medium(sent.length).bytes(sent).toBytes();
}

/** The hash under which such an archive lists a name, whatever its case. */
export function upperNameHash(name: string): number {
  let hash = 0;
  for (const character of name.toUpperCase()) {
    hash = (Math.imul(hash, 61) + character.charCodeAt(0) - 32) | 0;
  }
  return hash;
}
