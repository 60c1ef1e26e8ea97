// The whole cache as its server hands it out: every group, every archive's table, and the master
// index that vouches for the tables.
import { crc32 } from "node:zlib";
import { createWhirlpool } from "hash-wasm";
import { type Archive, encodeArchive } from "./archive";
import { ByteWriter } from "./ByteWriter";
import { container } from "./container";

/** The archive whose groups are the other archives' tables, and its group that is the master index. */
export const TABLES = 255;
export const MASTER_INDEX = 255;

export interface Cache {
  /** A group's container, or none when no table lists the group. */
  container(archive: number, group: number): Uint8Array | undefined;
  /** How many bytes the groups of an archive take together. */
  size(archive: number): number;
}

export async function encodeCache(archives: readonly Archive[]): Promise<Cache> {
  const encoded = archives.map(encodeArchive);
  const hasher = await createWhirlpool();
  const whirlpool = (bytes: Uint8Array) => hasher.init().update(bytes).digest("binary");

  const entries = new ByteWriter().byte(encoded.length);
  for (const { table, version } of encoded) {
    entries.int(crc32(table)).int(version).bytes(whirlpool(table));
  }
  const index = entries.toBytes();
  const masterIndex = container(new ByteWriter().bytes(index).bytes(whirlpool(index)).toBytes());

  return {
    container(archive, group) {
      if (archive !== TABLES) return encoded[archive]?.groups.get(group);
      return group === MASTER_INDEX ? masterIndex : encoded[group]?.table;
    },
    size(archive) {
      const groups = encoded[archive]?.groups.values() ?? [];
      return [...groups].reduce((sum, bytes) => sum + bytes.length, 0);
    },
  };
}
