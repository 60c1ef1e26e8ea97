/*
 * Builds the four binary files of the word filter by hand, loads them, and checks both the decoded
 * tables and the filtering done with them. The damaged cases replace single files of the same good
 * set.
 */
import { expect, it } from "vitest";
import { loadCensorConfig } from "../../../src/ui/chat/censor";
import { doCensor } from "../../../src/ui/chat/doCensor";

const bytes = (...parts: (number | string)[]) =>
  Uint8Array.from(
    parts.flatMap((part) => (typeof part === "string" ? [...Buffer.from(part)] : part)),
  );
/**
 * A big-endian 32-bit count, good for values up to 255 as only the last byte is filled.
 */
const count = (n: number) => [0, 0, 0, n];

/**
 * Each file starts with its count. The bytes 0xff, 0xfe are read as the unsigned 65534, while the
 * code bytes 0xff and 0x80 are signed and become -1 and -128. The 99 after the last code is left
 * over and must not matter.
 */
const FILES: Record<string, Uint8Array> = {
  "fragmentsenc.txt": bytes(...count(2), 0xff, 0xfe, 0, 3),
  "badenc.txt": bytes(...count(2), 3, "bad", 0, 2, "ow", 2, 0xff, 1, 2, 0x80, 99),
  "domainenc.txt": bytes(...count(1), 1, 0xe9),
  "tldlist.txt": bytes(...count(2), 3, 3, "com", 200, 2, "uk"),
};
const archive = (files: Record<string, Uint8Array | null>) => ({
  getFile: (name: string) => files[name] ?? null,
});

it("reads the four files", () => {
  expect(loadCensorConfig(archive(FILES))).toEqual({
    fragments: Int32Array.of(0xfffe, 3),
    badWords: ["bad", "ow"],
    badWordCodes: [
      null,
      [
        [-1, 1],
        [2, -128],
      ],
    ],
    domains: ["é"],
    tlds: ["com", "uk"],
    tldTypes: Int32Array.of(3, 200),
  });
});

// With two files gone, the fragments are the ones reported. A count is checked before its entries
// are read: four 0xff bytes give -1, and 0x7f000000 can't fit in the one byte that follows.
it.each([
  [{ "badenc.txt": null, "fragmentsenc.txt": null }, "the wordenc archive has no fragmentsenc.txt"],
  [{ "tldlist.txt": null }, "the wordenc archive has no tldlist.txt"],
  [{ "domainenc.txt": bytes(0xff, 0xff, 0xff, 0xff, 0) }, "lists -1 entries"],
  [{ "domainenc.txt": bytes(0x7f, 0, 0, 0, 0) }, "entries in 1 bytes"],
])("refuses missing and damaged files (%#)", (files, message) => {
  expect(() => loadCensorConfig(archive({ ...FILES, ...files }))).toThrow(message);
});

it("a host can keep bad words out of the chat, but not out of good ones", () => {
  const config = loadCensorConfig(archive(FILES));
  expect(doCensor("Bad luck, ow: a badger!", true, config)).toBe("*** luck, **: a badger!");
  expect(doCensor("Bad luck", false, config)).toBe("Bad luck");
});
