// An archive: numbered groups of numbered files, and the table that lists them with their sums.
import { crc32 } from "node:zlib";
import { ByteWriter } from "./ByteWriter";
import { type Compression, container, joinFiles } from "./container";
import { encrypt, type Key } from "./xtea";

export interface Group {
  /** Looked up by this name, in an archive whose groups have names. */
  readonly name?: string;
  readonly files: ReadonlyMap<number, Uint8Array>;
  readonly compression?: Compression;
  /** Encrypts the group; who reads it needs the same four words. */
  readonly key?: Key;
}

/** A container's kind and length stay readable. */
const ENCRYPTED_FROM = 5;

export type Archive = ReadonlyMap<number, Group>;

export interface EncodedArchive {
  readonly version: number;
  readonly table: Uint8Array;
  readonly groups: ReadonlyMap<number, Uint8Array>;
}

/** A group of a single file. */
export function oneFile(bytes: Uint8Array, name?: string): Group {
  return { files: new Map([[0, bytes]]), ...(name !== undefined && { name }) };
}

const PROTOCOL = 6;
const VERSION = 1; // a changed group or table is noticed by its sums
const HAS_NAMES = 1;

export function encodeArchive(archive: Archive): EncodedArchive {
  const listed = [...archive].sort(([a], [b]) => a - b);
  const groups = new Map(listed.map(([id, group]) => [id, encodeGroup(group)]));
  return { version: VERSION, table: container(encodeTable(listed, groups), "gzip"), groups };
}

function encodeGroup({ files, compression = "gzip", key }: Group): Uint8Array {
  const packed = container(joinFiles(inOrder(files).map(([, bytes]) => bytes)), compression);
  return key ? encrypt(packed, key, ENCRYPTED_FROM) : packed;
}

function encodeTable(
  listed: readonly [number, Group][],
  containers: ReadonlyMap<number, Uint8Array>,
): Uint8Array {
  const named = listed.some(([, group]) => group.name !== undefined);
  const table = new ByteWriter();
  const deltas = (ids: readonly number[]) => {
    ids.forEach((id, at) => {
      table.short(id - (ids[at - 1] ?? 0));
    });
  };
  const groups = listed.map(([, group]) => group);
  const fileIds = groups.map((group) => inOrder(group.files).map(([id]) => id));

  table
    .byte(PROTOCOL)
    .int(VERSION)
    .byte(named ? HAS_NAMES : 0);
  table.short(listed.length);
  deltas(listed.map(([id]) => id));
  if (named) for (const group of groups) table.int(nameHash(group.name ?? ""));
  for (const [id] of listed) table.int(crc32(containers.get(id) ?? new Uint8Array()));
  for (const _ of listed) table.int(VERSION);
  for (const ids of fileIds) table.short(ids.length);
  for (const ids of fileIds) deltas(ids);
  if (named) for (const _ of fileIds.flat()) table.int(nameHash(""));
  return table.toBytes();
}

/** The hash under which a table lists a name, whatever its case. */
export function nameHash(name: string): number {
  let hash = 0;
  for (const character of name.toLowerCase()) {
    hash = (Math.imul(hash, 31) + character.charCodeAt(0)) | 0;
  }
  return hash;
}

function inOrder<T>(byId: ReadonlyMap<number, T>): [number, T][] {
  return [...byId].sort(([a], [b]) => a - b);
}
