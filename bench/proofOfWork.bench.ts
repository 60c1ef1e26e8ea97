// The login's search for a nonce against one that hashes each attempt with a plain SHA-256.
import { bench, run, summary } from "mitata";
import { paddedBlockFor16Bytes, sha256Block } from "../src/io/sha256";
import { proofOfWork } from "../src/protocol/proofOfWork";

const BITS = 20;
const NONCE = 3_602_159;

/**
 * The block holds eight bytes of 0xff, the same as -1n in 64 bits, then the nonce with its highest
 * byte first. Bytes 8 to 11 stay 0, as the nonce fits in 32 bits.
 */
function plainSearch(): number {
  const block = paddedBlockFor16Bytes(new Uint8Array(16).fill(0xff, 0, 8));
  const digest = new Int32Array(8);
  for (let nonce = 1; ; nonce++) {
    block[12] = nonce >>> 24;
    block[13] = nonce >>> 16;
    block[14] = nonce >>> 8;
    block[15] = nonce;
    sha256Block(block, digest);
    // The unsigned shift by 12 leaves the top 20 bits, which must all be 0.
    if (digest[0] >>> (32 - BITS) === 0) return nonce;
  }
}

if (plainSearch() !== NONCE || proofOfWork(-1n, BITS) !== BigInt(NONCE)) {
  throw new Error("the searches disagree");
}

summary(() => {
  bench("plain single-block SHA-256", plainSearch);
  bench("proofOfWork", () => proofOfWork(-1n, BITS));
});

const { benchmarks } = await run();
for (const { alias, runs } of benchmarks) {
  const median = runs[0].stats?.p50;
  // The median is in nanoseconds: 360,215,900 would give 10.00.
  if (median) console.log(`${alias}: ${((NONCE / median) * 1000).toFixed(2)} M attempts/s`);
}
