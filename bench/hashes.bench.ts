// The cache's checksums beside other implementations: plain JavaScript ones, which they must match,
// and WebAssembly, which shows what is left.
import assert from "node:assert/strict";
import { randomBytes } from "node:crypto";
import { createRequire } from "node:module";
import referenceCrc32 from "crc-32";
import { createCRC32, createWhirlpool } from "hash-wasm";
import { bench, do_not_optimize, run, summary } from "mitata";
import { crc32 } from "../src/io/crc32";
import { whirlpool } from "../src/io/Whirlpool";

// Node finds no names in this package when it is imported.
const { Whirlpool: PlainWhirlpool }: typeof import("whirlpool-hash") = createRequire(
  import.meta.url,
)("whirlpool-hash");

const MEGABYTE = 2 ** 20;
const group = new Uint8Array(randomBytes(MEGABYTE));
const binaryText = Buffer.from(group).toString("latin1");

const whirlpoolWasm = await createWhirlpool();
const digest = Buffer.from(whirlpool(group)).toString("hex");
assert.equal(digest, whirlpoolWasm.init().update(group).digest());
const plainDigest = new PlainWhirlpool().getHash(binaryText).toString();
assert.equal(digest, Buffer.from(plainDigest, "latin1").toString("hex"));

summary(() => {
  bench("Whirlpool of 1 MiB", () => do_not_optimize(whirlpool(group)));
  bench("  hash-wasm", () => whirlpoolWasm.init().update(group).digest());
  bench("  whirlpool-hash", () => new PlainWhirlpool().getHash(binaryText));
});
await run();

// Only now: this module's memory grows, after which Node's engine checks every typed-array access
// anew and runs Whirlpool at a quarter of its speed. Browsers don't.
const crcWasm = await createCRC32();
const checksum = crc32(group);
assert.equal(checksum, referenceCrc32.buf(group));
assert.equal(checksum, Number.parseInt(crcWasm.init().update(group).digest(), 16) | 0);

summary(() => {
  bench("CRC-32 of 1 MiB", () => do_not_optimize(crc32(group)));
  bench("  crc-32", () => do_not_optimize(referenceCrc32.buf(group)));
  bench("  hash-wasm", () => crcWasm.init().update(group).digest());
});
await run();
