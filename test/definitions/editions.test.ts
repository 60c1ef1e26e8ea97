/*
 * Checks three helpers that definitions of different editions share: the mapping of item ids, the
 * choice of the build to read a record from, and the skipping of a parameter table.
 */
import { expect, test } from "vitest";
import { ByteWriter } from "../../sample/encode/ByteWriter";
import {
  CONFIG_667,
  CONFIG_742,
  GROUP_VARBIT,
  middleFile,
} from "../../src/definitions/ConfigSource";
import { localItemToVarn, varnItemToLocal, varnLinkToLocal } from "../../src/definitions/itemIds";
import { skipParamTable } from "../../src/definitions/paramTable";
import { ByteBuf } from "../../src/io/ByteBuf";
import { configSource } from "./records";

test("vintage items have two windows of the client's ids", () => {
  // Ids up to 30494 move up by 30000, those from 30495 on by 110000. The pairs are the edges of
  // both windows; ids outside them answer -1 in either direction.
  const pairs = [
    [0, 30000],
    [30494, 60494],
    [30495, 140495],
    [39999, 149999],
  ];
  for (const [varn, local] of pairs) {
    expect(varnItemToLocal(varn)).toBe(local);
    expect(localItemToVarn(local)).toBe(varn);
  }
  expect([-1, 40000].map(varnItemToLocal)).toEqual([-1, -1]);
  expect([29999, 60495, 140494, 150000].map(localItemToVarn)).toEqual([-1, -1, -1, -1]);
  // Links just add 30000 and know no windows, so even 40000 gets an answer.
  expect([0, 40000].map(varnLinkToLocal)).toEqual([30000, 70000]);
});

test("records of the middle editions come from the older build, failing that from the newer", () => {
  const file = Uint8Array.of(0);
  const source = configSource({
    [CONFIG_667]: { [GROUP_VARBIT]: { 1: file, 11: file } },
    [CONFIG_742]: { [GROUP_VARBIT]: { 1: file, 2: file, 10: file, 11: file } },
  });
  const read = (id: number) => {
    // Empties the shared list, so that asked holds the lookups of this read alone.
    source.asked.length = 0;
    const { bytes, is718 } = middleFile(source, GROUP_VARBIT, id, 10);
    return { found: bytes !== null, is718, asked: source.asked.map((name) => name.slice(0, 2)) };
  };
  expect(read(1)).toEqual({ found: true, is718: false, asked: ["14"] });
  expect(read(2)).toEqual({ found: true, is718: true, asked: ["14", "15"] });
  // The count itself is no id of the older build, but is looked for there.
  expect(read(10)).toEqual({ found: true, is718: true, asked: ["14", "15"] });
  // The older build has a record 11 as well, but ids above the count of 10 go straight to the
  // newer one.
  expect(read(11)).toEqual({ found: true, is718: true, asked: ["15"] });
  expect(read(3)).toEqual({ found: false, is718: true, asked: ["14", "15"] });
});

test("a parameter table is skipped to its last byte", () => {
  // Three entries, each a kind, a 3-byte key and a value: kind 1 is a string ending in zero, the
  // other two take four bytes. Stopping short would make the rest of the table read as fields.
  const table = new ByteWriter().byte(3);
  table.byte(1).medium(7).textNul("ab");
  table.byte(0).medium(8).int(-1);
  table.byte(2).medium(9).int(5);
  for (const bytes of [table.toBytes(), Uint8Array.of(0)]) {
    const buf = ByteBuf.wrap(bytes);
    skipParamTable(buf);
    expect(buf.pos).toBe(bytes.length);
  }
});
